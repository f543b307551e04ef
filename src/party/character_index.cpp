/*
 * Shows one character's levels, stats and options on a screen that a long press opens.
 * CharaDataForIndex fills a bar during the press and passes the tile's character to open() when
 * the hold completes. display() keeps that character in character_, from which displayStats() and
 * displayOptions() draw, so it has to run before either of them. browse() moves on to a neighbour
 * among the owned characters and displays it the same way.
 */
#include "party/character_index.h"

#include <algorithm>
#include <cstdio>

#include "characters/battle_status.h"
#include "characters/growth.h"
#include "characters/growth_grades.h"
#include "characters/growth_steps.h"
#include "characters/options.h"
#include "core/number_text.h"
#include "engine/animation.h"
#include "engine/world.h"
#include "frame/character_profile.h"
#include "frame/character_tile.h"

namespace mirewell {
namespace {

// Together they make 1 second, the holdSeconds of the tile's button, so the bar is full when the
// index opens. Change them together with it.
constexpr double barAppears = 0.2, barFills = 0.8;

// From the highest number down.
std::vector<const CharacterModel*> ownedCharacters() {
  // These point into the saved list instead of copying it, which lets browse() find character_ by
  // its address.
  std::vector<const CharacterModel*> owned;
  for (const CharacterModel& c : saved<CharacterData>().CharacterDatas) {
    if (c.is_Character_Get) owned.push_back(&c);
  }
  std::ranges::sort(owned, std::greater(), &CharacterModel::number);
  return owned;
}

std::string statusText(StatKind kind, float value) {
  const bool ratio = kind == StatKind::CriticalRatio;
  // From 100 up the ratio is capped and loses its decimal: 99.5 gives 99.5%, while 100 and 130
  // both give 100%.
  if (ratio && value >= 100) return "100%";
  char text[32];
  std::snprintf(text, sizeof text, ratio ? "%.1f%%" : "%.0f", value);
  return text;
}

}  // namespace

void CharaIndexScreenDirector::open(const CharacterModel& character) {
  world().sounds->play("SE_ScreenChange");
  // Filled before it is shown, so the screen does not appear with the previous character's values.
  display(character);
  object().show();
}

void CharaIndexScreenDirector::browse(bool forward) {
  const auto owned = ownedCharacters();
  // Also keeps the remainder below from dividing by zero.
  if (owned.empty()) return;
  const auto place = static_cast<size_t>(std::ranges::find(owned, character_) - owned.begin());
  // A step back is written as size - 1 steps forward, since an unsigned place cannot go below 0.
  // With 5 owned, back from place 0 gives 4 % 5 = 4, and forward from place 4 gives 5 % 5 = 0.
  display(*owned[(place + (forward ? 1 : owned.size() - 1)) % owned.size()]);
}

void CharaIndexScreenDirector::display(const CharacterModel& c) {
  // Set first, because the two calls at the end read character_ and not the parameter.
  character_ = &c;
  introduce(object(), c.row(), c.main_Skill_Level, c.sub_Skill_Level);
  features->Get_CharaName(c.characterName);
  present(object(), {{"indexTotalLevel", "総合Lv." + std::to_string(totalLevel(c))},
                     {"limitBreakCount_TMP", "+" + std::to_string(c.limit_Break_Count)},
                     {"levelCapReleaseCount_TMP", c.levelCapReleaseCount},
                     {"reincarnationCount_TMP", std::to_string(c.reincarnationCount) + "回"},
                     {"characteristicLevel_TMP", c.characteristicLevel},
                     {"characteristicValue_TMP", c.typeOfCharacteristic + "\n+" + characteristicPercent(c)},
                     {"foodLevel_TMP", "食事Lv." + std::to_string(c.foodLevel)}});
  displayStats();
  displayOptions();
}

void CharaIndexScreenDirector::displayStats() {
  const StatValues status = battleStatus(*character_);
  stats_->fill(statCount, [&](Object& row, size_t i) {
    const auto kind = static_cast<StatKind>(i);
    present(row, {{"statName", statName(character_->row(), kind)},
                  {"statLevel", levelText(character_->stat(kind).level)},
                  {"statLevel", !is_GrowthCurveDisplay},
                  {"statValue",
                   is_GrowthCurveDisplay ? growthGrade(character_->row(), kind) : statusText(kind, status[kind])}});
  });
  // The title names the view on display, the button the view it leads to.
  present(object(), {{"indexStatsTitle", is_GrowthCurveDisplay ? "成長率" : "ステータス"},
                     {"Button_StatusInfoChange", is_GrowthCurveDisplay ? "ステータスへ" : "成長率へ"}});
}

void CharaIndexScreenDirector::displayOptions() {
  const auto slots = openOptions(*character_);
  options_->fill(slots.size(), [&](Object& row, size_t i) {
    present(row, {{"optionText", optionText(slots[i])}});
    part<Text>(row, "optionText")
        .setColour(*world().theme.colour(slots[i].rank == enhanceMaxRank ? "deepGold" : "ink"));
  });
  present(object(), {{"indexNoOptions", slots.empty()}});
}

void CharaIndexScreenDirector::Button_StatusInfoChange() {
  // The flag belongs to the screen and not to the character, so browsing keeps the chosen view.
  is_GrowthCurveDisplay = !is_GrowthCurveDisplay;
  displayStats();
}

void CharaIndexScreenDirector::showWords(bool on) {
  present(object(), {{"charaIndex_BG_Parent", on}, {"button_UIOn", !on}});
  // Without the words the portrait gets a larger box; the button that brings them back is shown in
  // just that state.
  part(object(), "introPortrait").place.at = on ? Box{-0.06f, 0.1f, 0.64f, 0.46f} : Box{0, 0.1f, 1, 0.78f};
}

// --- the hold --------------------------------------------------------------------------------------------------------

void CharaDataForIndex::awake() {
  auto* button = object().get<Button>();
  // The task is kept in pressing_ so that letGo() can end it, whether the finger lifts or slides
  // off the tile.
  button->onPress([this] { pressing_ = fillBar(); });
  button->onRelease([this] { letGo(); });
  button->onLeave([this] { letGo(); });
  button->onHold([this] {
    if (character()) index->open(*character());
  });
}

// The tile holds a name and not a pointer, so the character is looked up at each use. The result
// is null for an empty place, where a press then does nothing.
const CharacterModel* CharaDataForIndex::character() const {
  return lookUp(saved<CharacterData>().CharacterDatas, &CharacterModel::characterName,
                object().get<CharacterTile>()->character());
}

Task<> CharaDataForIndex::fillBar() {
  if (!character()) co_return;
  // A short tap ends within this wait and shows no bar.
  co_await seconds(barAppears);
  longPressBarToIndex->object().show();
  co_await tween(barFills, Ease::Linear, [this](float share) { longPressBarToIndex->set(share); });
}

void CharaDataForIndex::letGo() {
  // Drops the running fill before hiding the bar; a fill still waiting would show it again after
  // the finger has gone.
  pressing_ = {};
  longPressBarToIndex->object().hide();
}

}  // namespace mirewell
