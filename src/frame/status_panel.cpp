/*
 * Draws the selected character's stats and sells their levels. A new selection, the panel's
 * opening, a changed balance and a press of the burst button end in ApplyStatusOfSelectedChara,
 * which has prospect work out a StatProspect for one stat after another and gives it to the
 * matching StatRow. A purchase runs through levelUp, which pays, refreshes the selection and
 * saves. shownExp_ holds the balance drawn last, so that update can tell when to draw again.
 */
#include "frame/status_panel.h"

#include <cstdio>
#include <limits>

#include "characters/growth.h"
#include "core/number_text.h"
#include "economy/purse.h"
#include "engine/animation.h"
#include "engine/world.h"
#include "records/menu_data.h"
#include "records/others_data.h"

namespace mirewell {
namespace {

constexpr Colour affordableInk{206, 212, 218}, tooDearInk{101, 107, 112};
constexpr double burstButtonsRest = 0.2;
constexpr float certain = 100;  // the critical ratio from which on every hit is one

int64_t experience() { return purse().balance(Currency::Exp); }
int burst() { return levelUpBurst(saved<OthersData>().levelUpBurst); }

// Whole numbers, but for a critical ratio that leaves something to chance.
std::string valueText(const StatProspect& stat, float value) {
  // The test is on the present value, so at 100 or above the next value reads "100" as well. At
  // 99.5 now and 100.5 next, the two still show with their decimal.
  if (stat.kind == StatKind::CriticalRatio && stat.now >= certain) return "100";
  char text[32];
  std::snprintf(text, sizeof text, stat.kind == StatKind::CriticalRatio ? "%.1f" : "%.0f", value);
  return text;
}

}  // namespace

// --- one stat --------------------------------------------------------------------------------------------------------

void StatRow::show(const StatProspect& stat) {
  levelText->set(mirewell::levelText(stat.level));
  StatusPoint->set(valueText(stat, stat.now));
  NextStatusPoint->set(valueText(stat, stat.next));
  afterPress->show(!stat.atCap());
  showButton(stat);
}

void StatRow::showButton(const StatProspect& stat) {
  // A stat at its cap counts as ready whatever its price, so MAX keeps the default colour and the
  // button stays pressable.
  const bool atCap = stat.atCap(), ready = stat.affordable || atCap;
  levelUpButton->object().get<Plate>()->setLook(atCap ? "strip" : ready ? "ribbon" : "card");
  levelUpButton->setPressable(ready);
  nextLevelText->set(atCap ? "MAX" : mirewell::levelText(stat.nextLevel) + "へ");
  nextLevelText->setColour(ready ? Colour{} : tooDearInk);
  priceTag->show(!atCap);
  NextExpText->set(numberText(stat.price));
  NextExpText->setColour(ready ? affordableInk : tooDearInk);
}

Button::Lock StatRow::lockButton() { return levelUpButton->lock(); }

void StatRow::celebrate() { StatusPoint->object().get<Animator>()->restart("grown"); }

// --- the panel -------------------------------------------------------------------------------------------------------

void LevelUpManager_Character::awake() {
  selected->follow(*this, [this] { ApplyStatusOfSelectedChara(); });
}

void LevelUpManager_Character::onEnable() { ApplyStatusOfSelectedChara(); }

void LevelUpManager_Character::update() {
  // Comparing with the balance drawn last keeps the rows from being worked out again on frames
  // where nothing came in.
  if (shownExp_ != experience()) ApplyStatusOfSelectedChara();
}

void LevelUpManager_Character::ApplyStatusOfSelectedChara() {
  shownExp_ = experience();
  // There is no notation for more than 9999兆; the label then stays at the last one.
  const std::string balance = numberText(shownExp_);
  if (!balance.empty()) nowExpInPossessionText->set(balance);
  burstText->set(std::to_string(burst()));
  const CharacterModel* character = selected->character();
  // Without a character the rows keep what they showed; the balance and the burst above are up to
  // date by then.
  if (!character) return;
  // The index is cast to StatKind, so rows_ must stand in the order of that enum.
  for (size_t i = 0; i < statCount; ++i) rows_[i]->show(prospect(*character, static_cast<StatKind>(i)));
}

StatProspect LevelUpManager_Character::prospect(const CharacterModel& character, StatKind kind) const {
  // The press is tried on a copy with as much experience as an int64_t can hold, so the next value
  // and level appear even when the player cannot pay for them.
  CharacterModel stronger = character;
  int64_t exp = std::numeric_limits<int64_t>::max();
  pressLevelUp(stronger, kind, burst(), exp);
  const int64_t price = priceOfPress(character, kind, burst());
  return {.kind = kind,
          .now = shownValue(character, kind),
          .next = shownValue(stronger, kind),
          .level = character.stat(kind).level,
          .nextLevel = stronger.stat(kind).level,
          .price = price,
          .affordable = price <= experience()};
}

// The menu's switch says whether the boosts of a fight show here.
float LevelUpManager_Character::shownValue(const CharacterModel& character, StatKind kind) const {
  // Outside a fight nobody need set boosts. It is tested first, as calling an empty std::function
  // throws.
  const bool boosted = boosts && saved<MenuData>().is_BuffEffectDisplayActive;
  return battleStatus(character, belongings(), boosted ? boosts(character) : StatValues{})[kind];
}

Task<> LevelUpManager_Character::levelUp(StatKind kind) {
  CharacterModel* character = selected->character();
  if (!character) co_return;
  // The burst is read at the press. Only the sound and the animation depend on success; the
  // refresh and the save below follow a refused purchase too.
  if (co_await buyLevelUp(*character, kind, burst())) {
    world().sounds->play("SE_LevelUp");
    rows_[static_cast<size_t>(kind)]->celebrate();
  }
  selected->refresh();
  co_await save();
}

Task<> LevelUpManager_Character::LevelUpBurstButton() {
  int& stored = saved<OthersData>().levelUpBurst;
  stored = nextLevelUpBurst(levelUpBurst(stored));
  burstText->object().get<Animator>()->restart("appear");
  // Not awaited, so the new figures appear while the buttons are still resting.
  routine(restButtons());
  ApplyStatusOfSelectedChara();
  co_await save();
}

// So that a finger that taps too often does not buy ten levels instead of one.
Task<> LevelUpManager_Character::restButtons() {
  // The vector lives in the coroutine's frame, so the locks are held across the wait and let go
  // together when it ends.
  std::vector<Button::Lock> locks;
  for (const auto& row : rows_) locks.push_back(row->lockButton());
  co_await realSeconds(burstButtonsRest);
}

}  // namespace mirewell
