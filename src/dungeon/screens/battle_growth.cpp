/*
 * Shows the party's health and the chosen member's growth while the fight goes on. A tap on a
 * BattleMember calls look(), which selects the member; refresh(), which follows that selection,
 * fills the rows, and update() then keeps their health current. Both read run_ without a test, so
 * accompany() must have set it before the window is shown.
 */
#include "dungeon/screens/battle_growth.h"

#include <algorithm>

#include "dungeon/run/run_records.h"
#include "dungeon/screens/character_panels.h"

namespace mirewell {

void BattleGrowthWindow::awake() {
  selected->follow(*this, [this] { refresh(); });
  status->boosts = [this](const CharacterModel& member) { return boosts(member); };
}

void BattleGrowthWindow::onDisable() {
  skillWindow->hide();
  limitBreakWindow->hide();
}

void BattleGrowthWindow::accompany(DungeonRun* run) {
  run_ = run;
  object().hide();
}

void BattleGrowthWindow::look(const std::string& member) {
  object().show();
  selected->select(member);
}

void BattleGrowthWindow::refresh() {
  refreshParty(*run_);
  features->Get_CharaName(selected->character()->characterName);
  const std::vector<PartyFigure>& party = run_->stage().party;
  // A second row of faces reaches up to the floor on which the party fights.
  const float top = party.size() > frontFrames ? 0.455f : 0.505f, bottom = 0.91f;
  // The bottom edge stays at 0.91: one row of faces leaves a height of 0.405, two rows 0.455.
  object().place.at.y = top;
  object().place.at.h = bottom - top;
  members->fill(party.size(), [&](Object& row, size_t i) {
    row.get<BattleMember>()->show(party[i].row());
    row.find("chosenMember")->show(party[i].values().number == selected->character()->number);
  });
}

void BattleGrowthWindow::update() {
  // Rows and party share their index, so this relies on refresh() having filled one row for each
  // member.
  const std::vector<PartyFigure>& party = run_->stage().party;
  for (size_t i = 0; i < party.size(); ++i) {
    Object& member = members->row(i);
    showHealth(party[i], part<Gauge>(member, "hpBar"), part(member, "fallen"));
  }
}

// Shares, of what the skills of others add at the moment.
StatValues BattleGrowthWindow::boosts(const CharacterModel& member) const {
  const std::vector<PartyFigure>& party = run_->stage().party;
  const auto figure = std::ranges::find(party, member.number, [](const PartyFigure& f) { return f.values().number; });
  // Somebody outside the party gets no boosts from the fight.
  if (figure == party.end()) return {};
  // 25 percent becomes a share of 0.25.
  const auto share = [&](Strength strength) { return static_cast<float>(figure->percentAdded(strength)) / 100; };
  return {.maxHp = share(Strength::MaxHp), .attack = share(Strength::Attack), .defence = share(Strength::Defence)};
}

void BattleMember::show(const CharacterRow& member) {
  object().standFor(member.name);
  name_ = member.name;
  face->set(picture("face", member));
}

}  // namespace mirewell
