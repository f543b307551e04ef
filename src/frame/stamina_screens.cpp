/*
 * Shows the saved stamina and sells refills. The labels read the saved data anew at each update(),
 * so nothing has to tell them of a change; only the strip remembers its last total, to notice a
 * rise.
 */
#include "frame/stamina_screens.h"

#include <algorithm>
#include <limits>

#include "economy/stamina_rules.h"
#include "engine/world.h"
#include "frame/balance_label.h"

namespace mirewell {
namespace {

const StaminaNewData& stamina() { return saved<StaminaNewData>(); }

// By the points alone: the minutes stand still until the next point is there.
std::string timeToFull() {
  const int64_t minutes = (int64_t{stamina().staminaMaxValue} - stamina().staminaCurrentValue) * secondsPerStamina / 60;
  // Also reached above the maximum, where the difference is negative.
  if (minutes <= 0) return "全回復";
  // 125 minutes become 2 hours and 5 minutes; 45 are shown without hours.
  const std::string hours = minutes < 60 ? "" : std::to_string(minutes / 60) + "時間";
  return "全回復まで " + hours + std::to_string(minutes % 60) + "分";
}

}  // namespace

void StaminaLabel::update() {
  object().get<Text>()->set(staminaText(stamina().staminaCurrentValue) + " / " +
                            std::to_string(stamina().staminaMaxValue));
}

void LocalStaminaDirector::StaminaValueTextUpdate() {
  staminaRecoveryTime->set(timeToFull());
  // The 1 avoids a division by zero while the maximum is 0.
  stamina_Gauge->set(static_cast<double>(stamina().staminaCurrentValue) / std::max(stamina().staminaMaxValue, 1));
  const int64_t now = int64_t{stamina().staminaCurrentValue} + stamina().staminaMaxValue;
  // Only a rise is answered, not spending. After onEnable() there is no earlier total, so opening
  // the screen is not taken for a rise.
  if (const auto before = std::exchange(shown_, now); before && now > *before) answerRise(object());
}

// --- the refill window -----------------------------------------------------------------------------------------------

void Stamina_Recovery_Director::onEnable() {
  // The prices are fixed and set once for each opening; the amounts follow in update().
  part<PriceLabel>(object(), "oncePrice").set(refillOnce.price);
  part<PriceLabel>(object(), "tenTimesPrice").set(refillTenTimes.price);
  update();
}

void Stamina_Recovery_Director::update() {
  // In 64 bits, so that ten refills on top of the current points do not overflow an int.
  const int64_t current = stamina().staminaCurrentValue, most = stamina().staminaMaxValue;
  constexpr int64_t always = std::numeric_limits<int64_t>::max();
  present(object(), {{"current_Stamina_Value_TMP", staminaText(current, always)},
                     {"once_Stamina_Value_TMP", staminaText(current + refillOnce.times * most, always)},
                     {"temTime_Stamina_Value_TMP", staminaText(current + refillTenTimes.times * most, always)}});
}

Task<> Stamina_Recovery_Director::Run_Stamina_Recovery() { return buy(refillOnce); }
Task<> Stamina_Recovery_Director::Run_10Time_Stamina_Recovery() { return buy(refillTenTimes); }

Task<> Stamina_Recovery_Director::buy(StaminaRefill refill) {
  const Payment payment = co_await buyStamina(refill);
  // The window closes whatever came of the payment; only the sound depends on it.
  object().hide();
  if (payment == Paid) world().sounds->play("SE_StaminaRecovery");
}

}  // namespace mirewell
