/*
 * Turns the events of a run into Japanese log lines. Each event is visited by one of two sets of
 * overloads, one for a frame's battle log and one for the adventure record, and an event that a
 * log does not mention yields an empty string. RecordText then stacks such lines with the newest
 * on top and drops whole lines from the old end when the text grows too long.
 */
#include "dungeon/run/log_texts.h"

#include <algorithm>

#include "engine/log.h"

namespace mirewell {
namespace {

constexpr const char *dealtColour = "5BFFED", *takenColour = "FF7271", *healedColour = "3FB84F";

std::string coloured(int64_t number, const char* colour) {
  return std::string("<color=#") + colour + ">" + std::to_string(number) + "</color>";
}

std::string nameOf(const Stage& stage, int frame) {
  const auto figure = std::ranges::find(stage.party, frame, &PartyFigure::frame);
  return figure == stage.party.end() ? "" : figure->row().name;
}

// Three names would push the amount out of the panel.
std::string names(const Stage& stage, const Frames& frames) {
  const std::string first = nameOf(stage, frames.frames[0]);
  if (frames.count > 2) return first + "たち" + std::to_string(frames.count) + "人";
  return frames.count == 2 ? first + "と" + nameOf(stage, frames.frames[1]) : first;
}

// More than 40 hits left reads as plain damage, 21 to 40 as a crack, 1 to 20 as nearly broken. At
// 0 there is no line.
std::string shieldLine(const ShieldHit& hit) {
  const char* state = hit.left > 40   ? "にダメージを与えた\n"
                      : hit.left > 20 ? "にヒビが入った\n"
                                      : "がもう少しで壊れそうだ\n";
  return hit.left > 0 ? hit.enemy->name + "のシールド" + state : "";
}

std::string takenLine(const Stage& stage, const FigureHit& hit) {
  using enum FigureHit::Way;
  // A servant is named in general words, not by the boss that the event points to.
  const std::string enemy = hit.way == Servant  ? "召喚された従僕"
                            : hit.way == Deadly ? "女神の加護の効力が弱まり" + hit.enemy->name
                                                : hit.enemy->name;
  const std::string begin = nameOf(stage, hit.frame) + "は" + enemy + "から";
  return hit.barrier ? begin + "のダメージを無効化した\n"
                     : begin + coloured(hit.loss, takenColour) + "のダメージを受けた\n";
}

// The battle log's lines, by event.
struct BattleLines {
  const Stage& stage;
  int frame;

  std::string operator()(const EnemyHit& hit) const {
    if (hit.frame != frame) return "";
    return nameOf(stage, frame) + "は" + hit.enemy->name + "に" + coloured(hit.loss, dealtColour) +
           "のダメージを与えた\n";
  }
  std::string operator()(const ShieldHit& hit) const { return hit.frame == frame ? shieldLine(hit) : ""; }
  std::string operator()(const FigureHit& hit) const { return hit.frame == frame ? takenLine(stage, hit) : ""; }
  std::string operator()(const FigureSlowed& slowed) const {
    if (slowed.frame != frame) return "";
    return slowed.enemy->name + "の全体攻撃により行動速度が" + std::to_string(slowed.percent) + "%下がった\n";
  }
  std::string operator()(const FigureHealed& healed) const {
    if (healed.frame != frame) return "";
    return nameOf(stage, frame) + "は" + names(stage, healed.targets) + "のHPを" +
           coloured(healed.amount, healedColour) + (healed.additional ? "追加回復した\n" : "回復した\n");
  }
  // Has no frame to compare, so the line appears in the log of every frame. A move without text
  // stays silent.
  std::string operator()(const BossMoved& moved) const {
    return moved.text.empty() ? "" : fill(std::string(moved.text), {moved.enemy->name}) + "\n";
  }
  // Overload resolution prefers the exact overloads above, so this takes only the other events. A
  // new kind of event also lands here, without a compile error.
  std::string operator()(const auto&) const { return ""; }
};

std::string floorMark(int floor) {
  std::string number = std::to_string(floor);
  // Pads 7 to 007. The test also keeps the unsigned subtraction from wrapping for longer numbers.
  if (number.size() < 3) number.insert(0, 3 - number.size(), '0');
  return number + "層  ";
}

std::string goldText(int64_t gold) {
  // 999,999 is written in full, 1,234,567 becomes 123万 with the rest cut off, and from 100,000,000
  // on the number is written in full again.
  const bool inTenThousands = gold > 999'999 && gold <= 99'999'999;
  return inTenThousands ? std::to_string(gold / 10'000) + "万" : std::to_string(gold);
}

struct AdventureLines {
  const Stage& stage;

  std::string gained(int special) const {
    // The qualified name reaches the namespace's nameOf for drops, which the one for frames in
    // this file would hide.
    return fill("{0}を{1}個手に入れた", {mirewell::nameOf(stage.setup.rules->specialDrop), std::to_string(special)});
  }

  std::string operator()(const FigureFell& fell) const {
    // The event brings no floor, so the line must be made while the stage is still on the floor
    // where the figure fell.
    return floorMark(stage.floor) + nameOf(stage, fell.frame) + "は戦闘不能になった\n";
  }
  std::string operator()(const FigureRose& rose) const {
    return floorMark(stage.floor) + nameOf(stage, rose.frame) + "は復活した！\n";
  }
  std::string operator()(const SpecialFound& found) const {
    return floorMark(found.floor) + (found.Loki ? "ロキのポーチの効果発動 " : "") + gained(found.amount) + "\n";
  }
  std::string operator()(const RareStageFound& found) const {
    const DungeonRules& rules = *stage.setup.rules;
    // Skipped rare stages carry their gold in the event; an amount of 0 selects the other wording.
    // No line break is appended here, so it has to come from the rule's text.
    const std::string& line = found.gold == 0 ? rules.rareLine : rules.skippedRareLine;
    return floorMark(found.floor) + fill(line, {gained(found.special), goldText(found.gold)});
  }
  std::string operator()(const RunEnded& end) const {
    if (end.cleared) return "";
    return floorMark(end.floor) + "全滅してしまった…\n        今回の冒険で手に入れたアイテムを全て失った\n";
  }
  std::string operator()(const auto&) const { return ""; }
};

// Characters, not bytes: those that continue one do not count.
size_t length(const std::string& text) {
  // In UTF-8 a continuing byte has the form 10xxxxxx, so 層 counts once although it takes three
  // bytes. Colour tags count in full.
  return static_cast<size_t>(std::ranges::count_if(text, [](char c) { return (c & 0xc0) != 0x80; }));
}

}  // namespace

void RecordText::add(const std::string& line) {
  text_.insert(0, line);
  while (length(text_) > most_) {
    // Starts before the final line break, so it finds the one that ends the line above: in
    // "b\na\n" it finds index 1, and the resize leaves "b\n". This is why each added line must end
    // with a break. Cutting whole lines also keeps colour tags paired.
    const size_t lastLine = text_.rfind('\n', text_.size() - 2);
    if (lastLine == std::string::npos) return;  // the newest line stays, however long
    text_.resize(lastLine + 1);
  }
}

std::string battleLine(const RunEvent& event, int frame, const Stage& stage) {
  return std::visit(BattleLines{stage, frame}, event);
}

std::string adventureLine(const RunEvent& event, const Stage& stage) {
  return std::visit(AdventureLines{stage}, event);
}

}  // namespace mirewell
