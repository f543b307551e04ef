/*
 * Keeps a panel of health, growth mark and log for each member of the party. show() has the
 * derived class lay the panels out, tell() adds the lines of each event to the logs, and follow()
 * brings the widgets up to date once the step's events are in. Panels are matched to the party by
 * index alone, and the run is kept as a pointer, so it must outlive their use.
 */
#include "dungeon/screens/character_panels.h"

#include <algorithm>

#include "characters/growth.h"
#include "core/number_text.h"
#include "dungeon/screens/battle_growth.h"
#include "economy/purse.h"
#include "engine/world.h"

namespace mirewell {
namespace {

// Whether the player could buy a level for the figure.
bool canGrow(const PartyFigure& figure) {
  const CharacterModel* c = saved<CharacterData>().GetCharacterData(figure.values().number);
  // The purse must cover the next level and at least one stat must be below the cap; a figure
  // without a character record cannot grow.
  return c && purse().covers(Currency::Exp, c->expNextLevel) &&
         std::ranges::any_of(c->stats, [&](const Stat& stat) { return stat.level < levelCap(*c); });
}

}  // namespace

// --- the log ---------------------------------------------------------------------------------------------------------

void DamageLogText::configure(Attributes& attributes) {
  const Look look = attributes.look("look", "small");
  writing_ = {attributes.number("letters", look.size), look.bold, look.ink, look.outline, look.outlineWidth};
}

void DamageLogText::set(const std::string& log) {
  text_ = log;
  // Makes the next draw() break the text anew, as the width of the box is read only there.
  width_ = 0;
}

void DamageLogText::draw(Painter& painter) {
  const Box& box = object().box;
  if (width_ != box.w) {
    width_ = box.w;
    // More lines than the first ones never show.
    size_t end = 0;
    // Each pass takes in one more line that ends in '\n' and uses up one letter height: a box 100
    // high with letters of 30 takes four.
    for (float room = box.h; room > 0 && end < text_.size(); room -= writing_.size) end = text_.find('\n', end) + 1;
    lines_ = breakText(text_.substr(0, end), writing_, box.w, *world().fonts, world().theme);
  }
  float top = box.y;
  for (const TextLine& line : lines_.lines) {
    // A line that would cross the lower edge is left out whole, and so are those after it.
    if (top + line.height > box.y + box.h) return;
    for (const TextRun& run : line.runs) {
      painter.write(run.letters, box.x + run.x, top + line.height / 2, run.writing, object().opacity);
    }
    top += line.height;
  }
}

// --- the panels ------------------------------------------------------------------------------------------------------

void showHealth(const PartyFigure& figure, Gauge& hpBar, Object& fallen) {
  hpBar.set(figure.hpShare());
  fallen.show(figure.fallen);
}

void PartyPanels::show(const DungeonRun& run) {
  run_ = &run;
  // layOut() appends through watch(), so the panels of an earlier run have to go first.
  panels_.clear();
  layOut();
  follow();
}

void PartyPanels::watch(Object& panel) {
  panels_.push_back(
      {&part<Text>(panel, "currentHP"), &part<Gauge>(panel, "hpBar"), panel.find("fallen"), panel.find("canGrow")});
}

void PartyPanels::showLog(size_t member, DamageLogText* place) {
  Panel& panel = panels_[member];
  panel.log = place;
  if (place) place->set(panel.text.text());
}

void PartyPanels::tell(const RunEvent& event) {
  const Stage& stage = run_->stage();
  for (size_t i = 0; i < panels_.size(); ++i) {
    const std::string line = battleLine(event, stage.party[i].frame, stage);
    if (line.empty()) continue;
    panels_[i].text.add(line);
    // Several events in a step only mark the log; follow() then sets its text once.
    panels_[i].changed = true;
  }
}

void PartyPanels::follow() {
  for (size_t i = 0; i < panels_.size(); ++i) {
    const PartyFigure& figure = run_->stage().party[i];
    Panel& panel = panels_[i];
    showHealth(figure, *panel.bar, *panel.fallen);
    // A blow can take the HP below zero, which is shown as 0.
    panel.hp->set(numberText(std::max<int64_t>(figure.hp, 0)));
    panel.canGrow->show(canGrow(figure));
    // The mark is cleared even when the log has no place; the text is kept, and showLog() writes
    // it once there is one.
    if (std::exchange(panel.changed, false) && panel.log) panel.log->set(panel.text.text());
  }
}

void CharacterPanels_Battle::layOut() {
  rows->fill(stage().party.size(), [&](Object& row, size_t i) {
    const CharacterRow& character = stage().party[i].row();
    row.get<BattleMember>()->show(character);
    present(row, {{"characterName", character.name}});
    // watch() has to come before showLog(), which reaches for the panel that it adds at index i.
    watch(row);
    showLog(i, &part<DamageLogText>(row, "damageLogText"));
  });
}

}  // namespace mirewell
