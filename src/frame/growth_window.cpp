/*
 * Shows one growth step for the selected character and carries it out. refresh works out the
 * offer, the words and the table of now and next; update then checks that stored offer against the
 * purse, so prices and the button follow the balances without a new offer. RunGrowthStep takes the
 * step and keeps a copy of the character from before it, and while that copy exists the cheer
 * stays visible. Sounds, words and table rows come from one list, indexed by the way to grow.
 */
#include "frame/growth_window.h"

#include <cmath>

#include "characters/battle_status.h"
#include "characters/growth.h"
#include "core/number_text.h"
#include "economy/purse.h"
#include "engine/log.h"
#include "engine/world.h"
#include "frame/character_profile.h"
#include "frame/question.h"

namespace mirewell {
namespace {

using std::to_string;
using Character = const CharacterModel&;

// Something about a character that a step changes. It is read twice: as it is, and as it would be.
struct Measure {
  std::string (*name)(Character);
  std::string (*read)(Character);
  bool fallsWithLevels = false;
};
// The lambdas capture nothing, so they turn into the plain function pointers that Measure and
// StepLook hold. The text names its character `c`; fixed labels leave it unused.
#define SAYS(text) []([[maybe_unused]] Character c) -> std::string { return text; }

template <StatKind kind>
constexpr Measure status{SAYS(statName(c.row(), kind)), SAYS(to_string(std::lround(battleStatus(c)[kind]))), true};
constexpr Measure maxHp = status<StatKind::MaxHp>, attack = status<StatKind::Attack>;
constexpr Measure defence = status<StatKind::Defence>;
constexpr Measure breaks{SAYS("限界突破"), SAYS("+" + to_string(c.limit_Break_Count))};
// The buff is a factor: 1.15 becomes 115 after rounding and is shown as 15%. Rounding before the
// subtraction keeps a product just below 115 from losing a percent.
constexpr Measure breakBonus{SAYS("ボーナス"), SAYS(to_string(std::lround(c.limit_Break_Buff * 100) - 100) + "%")};
constexpr Measure characteristic{SAYS("特性"), SAYS(levelText(c.characteristicLevel))};
constexpr Measure characteristicBonus{SAYS(c.typeOfCharacteristic), SAYS("+" + characteristicPercent(c))};
constexpr Measure slots{SAYS("オプション枠"), SAYS(to_string(c.arousalCount))};
constexpr Measure cap{SAYS("レベル上限"), SAYS(to_string(levelCap(c)))};
constexpr Measure releases{SAYS("解放回数"), SAYS(to_string(c.levelCapReleaseCount) + "回")};
constexpr Measure lives{SAYS("転生回数"), SAYS(to_string(c.reincarnationCount) + "回")};
constexpr Measure levels{SAYS("総合Lv."), SAYS(to_string(totalLevel(c))), true};

// Green for a gain, red for a loss, and plain for what stays.
std::string nextText(const Measure& measure, Character now, Character next) {
  // The texts are compared, not the values, so a change that rounding hides stays plain.
  const std::string text = measure.read(next);
  if (text == measure.read(now)) return text;
  // Texts do not say which way a value went, so the total level decides. Only measures marked as
  // falling with levels can turn red; a change in another one is shown as a gain.
  const bool lost = measure.fallsWithLevels && totalLevel(next) < totalLevel(now);
  return fill("<color={0}>{1}</color>", {lost ? "warning" : "deepMint", text});
}

std::string arousalWords(Character c) {
  const std::string most = to_string(maxArousalCount(c));
  if (c.arousalCount >= maxArousalCount(c)) return most + "つのオプション枠が、\nすべて目覚めています。";
  return fill("眠っているオプション枠を開きます（最大{0}枠）。\n<b>成功率 {1}%</b>",
              {most, to_string(arousalSuccessRatio(c))});
}

struct StepLook {
  const char *sound, *cheer;
  std::string (*words)(Character);
  std::vector<Measure> measures;
};
// In the order of GrowthWay, whose value is the index in lookOf. A new way needs its entry at the
// same position, as the assertion below compares only the number of entries. A step without
// measures gets no table.
const StepLook looks[] = {
    {"SE_LimitBreak",
     "限界突破！",
     SAYS(fill("ハートを力に変えて、\n最大HP・{0}・防御力を底上げします。", {attack.name(c)})),
     {breaks, breakBonus, maxHp, attack, defence}},
    {"SE_LimitBreak",
     "特性アップ！",
     SAYS("生まれ持った得意をのばします。\n失敗することはありません。"),
     {characteristic, characteristicBonus}},
    {"SE_SkillSuccess", "覚醒成功！", arousalWords, {slots}},
    {"SE_SkillSuccess", "変更完了！", SAYS("ロックしていない枠の<b>種類</b>を引き直します。"), {}},
    {"SE_SkillSuccess",
     "強化完了！",
     SAYS("ロックしていない枠の<b>ランク</b>を引き直します。\n下がることもあります。"),
     {}},
    {"SE_SkillSuccess", "上限解放！", SAYS("育ちきった仲間のレベル上限を、\nさらに引き上げます。"), {cap, releases}},
    {"SE_Reincarnation",
     "転生！",
     SAYS("Lv.1から生まれ直し、前より大きく育ちます。\n<color=warning>使った経験値は戻りません。</color>"),
     {lives, levels, maxHp, attack, defence}},
    {"SE_OM",
     "リセット！",
     SAYS("すべてのレベルを1に戻します。\n<b>戻る経験値 " + numberText(c.totalConsumeExp) + "</b>"),
     {levels, maxHp, attack, defence}},
};
#undef SAYS
static_assert(std::size(looks) == growthWays);

const StepLook& lookOf(GrowthWay way) { return looks[static_cast<size_t>(way)]; }

// Empty while the step can be taken.
std::string whyNot(const GrowthOffer& offer, Character c) {
  // What bars the step comes before the price, so a player is not sent to collect currency for a
  // step that would still be closed. Of several lacking currencies only the first is named.
  switch (offer.bar) {
    case GrowthBar::AtItsEnd:
      return "これ以上はありません。極めました！";
    case GrowthBar::LevelsBelowCap:
      return "4つのステータスをすべてLv." + to_string(levelCap(c)) + "にしてください";
    case GrowthBar::NoOptions:
      return "まず「覚醒」でオプション枠を開きましょう";
    case GrowthBar::AllLocked:
      return "すべての枠がロックされています";
    case GrowthBar::NoLevels:
      return "まだレベルを上げていません";
    case GrowthBar::None:
      break;
  }
  const auto lack = firstLack(offer);
  return lack ? fill("{0}があと{1}足りません", {nameOf(lack->kind), numberText(lack->amount)}) : "";
}

// A step for another kind of price is another step, and so is each draw: it gives away what the last one has brought.
std::string meaningOf(GrowthWay way, Character c, const GrowthOffer& offer, int steps) {
  std::string meaning = c.characterName;
  // Only the two redraws count the tries: after one more try the same character and price give a
  // new meaning. Amounts are left out, so a price that merely grows keeps the old one.
  if (way == GrowthWay::OptionChange || way == GrowthWay::OptionEnhance) meaning += to_string(steps);
  for (const Amount& price : offer.price) meaning += nameOf(price.kind);
  return meaning;
}

void showPrice(Object& row, const Amount& price) {
  present(row, {{"needPicture", pictureOf(price.kind)},
                {"needName", nameOf(price.kind)},
                {"needed", numberText(price.amount)},
                {"owned", "所持 " + numberText(purse().balance(price.kind, Funds::EarnedGold))}});
  // The balance shown and this test use the same kind of funds; with different ones the warning
  // could contradict the number beside it.
  part<Text>(row, "needed").warn(!purse().covers(price.kind, price.amount, Funds::EarnedGold));
}

}  // namespace

void GrowthStepWindow::configure(Attributes& attributes) {
  const std::string key = attributes.text("way");
  const auto way = growthWayNamed(key);
  if (!way) attributes.fault("no way to grow is called \"" + key + "\"");
  // An unknown name leaves the way as it was, which is LimitBreak at first.
  way_ = way.value_or(way_);
  then_ = attributes.text("then");
}

void GrowthStepWindow::awake() {
  selected->follow(*this, [this] { refresh(); });
}

void GrowthStepWindow::onEnable() {
  // A window that is opened again starts without the cheer of an earlier step.
  before_.reset();
  refresh();
}

void GrowthStepWindow::refresh() {
  const CharacterModel* c = selected->character();
  // The copy goes when another character, or none, is selected. For the same one it stays, so that
  // the refresh after a step does not take the cheer away.
  if (before_ && (!c || c->number != before_->number)) before_.reset();
  present(object(), {{"stepContent", c != nullptr}, {"stepNobody", !c}, {"stepCheer", before_.has_value()}});
  if (!c) return;
  // The offer must be renewed first: the button's meaning, the price rows and the reason are all
  // read from it.
  offer_ = offerOf(way_, *c);
  run_->standFor(meaningOf(way_, *c, offer_, steps_));
  present(object(), {{"stepPortrait", picture("stand", c->row())},
                     {"stepName", c->characterName},
                     {"stepWords", lookOf(way_).words(*c)},
                     {"stepRun", offer_.bar != GrowthBar::AtItsEnd},
                     {"stepAtItsEnd", offer_.bar == GrowthBar::AtItsEnd}});
  showChanges(*c, offer_.bar == GrowthBar::AtItsEnd);
  update();
}

void GrowthStepWindow::showChanges(const CharacterModel& c, bool atItsEnd) {
  // The step is worked out on a separate model, and the same measures then read both, so the two
  // columns differ only by what the step changes.
  const CharacterModel next = afterGrowth(way_, c);
  const std::vector<Measure>& measures = lookOf(way_).measures;
  changes_->object().show(!measures.empty());
  changes_->fill(measures.size(), [&](Object& row, size_t i) {
    present(row, {{"what", measures[i].name(c)},
                  {"now", measures[i].read(c)},
                  {"next", nextText(measures[i], c, next)},
                  {"towardNext", !atItsEnd}});
  });
}

// Uses the offer of the last refresh. Without a character it stops before that offer is read,
// since it may still belong to the one selected earlier.
void GrowthStepWindow::update() {
  const CharacterModel* c = selected->character();
  if (!c) return;
  prices_->fill(offer_.price.size(), [&](Object& row, size_t i) { showPrice(row, offer_.price[i]); });
  const std::string reason = whyNot(offer_, *c);
  present(object(), {{"stepReason", reason}});
  run_->findComponent<Button>()->setPressable(reason.empty());
}

Task<> GrowthStepWindow::RunGrowthStep() {
  CharacterModel* character = selected->character();
  if (!character) co_return;
  // Kept until the coroutine ends, and so through the question, the growth and the saving.
  const auto lock = run_->findComponent<Button>()->lock();
  if (!co_await meansIt(*character)) co_return;
  // Copied after the question and before the growth, because grow works on the selected character
  // itself.
  const CharacterModel was = *character;
  const GrowthOutcome outcome = co_await grow(way_, *character, world().random);
  // A step that was not tried leaves the count, the earlier copy and the saved data alone. A
  // failed one goes on: it is counted, shown and saved too.
  if (outcome == GrowthOutcome::NotTried) co_return;
  // The copy and the count are set before the refresh, so that what is redrawn finds the cheer
  // switched on and the new meaning for a redraw.
  before_ = was;
  ++steps_;
  selected->refresh();
  const bool grown = outcome == GrowthOutcome::Grown;
  world().sounds->play(grown ? lookOf(way_).sound : "SE_SkillFailure");
  if (grown && !then_.empty()) object().act(then_);
  // Asked only after the operation above, which may have put this window away.
  if (shown()) celebrate(way_, grown);
  co_await save();
}

// Only a rebirth takes something that the window's price does not name.
Task<bool> GrowthStepWindow::meansIt(const CharacterModel& c) const {
  if (way_ != GrowthWay::Reincarnation) co_return true;
  const CharacterModel next = afterGrowth(way_, c);
  Question question{.title = "転生",
                    .picture = picture("face", c.row()),
                    .text = fill("{0}がLv.1から生まれ直します。\n<color=warning>使った経験値{1}は戻りません。</color>\n"
                                 "そのかわり、レベルごとの成長が大きくなります。",
                                 {c.characterName, numberText(c.totalConsumeExp)}),
                    .yes = "転生する"};
  // The question lists the same measures as the window, read from the same kind of preview, so
  // both promise the same result.
  for (const Measure& measure : lookOf(way_).measures) {
    question.changes.push_back({measure.name(c), measure.read(c), nextText(measure, c, next)});
  }
  co_return co_await ask(question);
}

// Takes the way as an argument instead of using way_, so that this window can cheer for a step
// taken in another one, with that step's words.
void GrowthStepWindow::celebrate(GrowthWay way, bool grown) {
  present(object(), {{"stepCheer", true}, {"stepCheerText", grown ? lookOf(way).cheer : "失敗…"}});
  part<Plate>(object(), "stepCheer").setLook(grown ? "go" : "quiet");
  stage_->restart(grown ? "growthCheer" : "growthSigh");
  if (grown) stars_->burst(24);
}

}  // namespace mirewell
