/*
 * Plays a battle step by step. warSetup() collects the owned characters with their values for this
 * mode, the constructor makes attackers of them and lets them act at moment zero, and advance()
 * moves the clock and lets those act who are due. Each hit passes through
 * GetDamageFromCharacter(), which keeps the total, the attacker's own sum and the list of hits in
 * agreement.
 */
#include "total_war/war_battle.h"

#include <algorithm>
#include <array>

#include "characters/artifact_buffs.h"
#include "characters/figure_values.h"
#include "core/catalogue.h"

namespace mirewell {
namespace {

constexpr std::array<WarSpeed, 4> speeds{{{1, 0.957f, 1}, {2, 0.977f, 0.8f}, {5, 1.0094f, 0.5f}, {10, 1.045f, 0.3f}}};

constexpr ModeRules warRules{.stacksCount = false};
constexpr float handToHandSeconds = 1, shareOfOwnInterval = 0.5f;
constexpr float runnersWay = 6;  // units; from more than 9 he would come too late at the highest speed

FigureValues warValues(const CharacterModel& character, const Belongings& owned) {
  FigureValues values = figureValues(character, owned, {});
  // Those who touch act at a fixed interval of one second; for the others half their own interval
  // counts.
  values.interval = kit(character.row()).way == Way::Touches ? handToHandSeconds : values.interval * shareOfOwnInterval;
  return values;
}

}  // namespace

const WarSpeed& warSpeed(int times) {
  const WarSpeed* speed = lookUp(speeds, &WarSpeed::times, times);
  return speed ? *speed : speeds.front();
}

const WarSpeed& shifted(const WarSpeed& speed, int by) {
  // The pointer difference is an index because warSpeed() returns an element of speeds. From speed
  // 5, one up gives 10, and two up gives 10 as well.
  const auto place = &warSpeed(speed.times) - speeds.data() + by;
  return speeds[static_cast<size_t>(std::clamp<std::ptrdiff_t>(place, 0, std::ssize(speeds) - 1))];
}

WarSetup warSetup(const CharacterData& characters, const Belongings& owned) {
  WarSetup setup{.army = {}, .Sleipnir = wonArtifact(owned.artifacts, "Sleipnir").current_Buff_Float};
  for (const CharacterModel& character : characters.CharacterDatas) {
    if (character.is_Character_Get && characterRow(character.number)) setup.army.push_back(warValues(character, owned));
  }
  return setup;
}

WarBattle::WarBattle(const WarSetup& setup, const WarSpeed& speed, Random random)
    : speed_(speed), pace_{.Sleipnir = setup.Sleipnir}, random_(random) {
  for (const FigureValues& values : setup.army) {
    const Figure figure(values, warRules);
    attackers_.push_back({.figure = figure, .runs = figure.row().key == "Boxman"});
  }
  letAllAct();
}

void WarBattle::advance() {
  // Cleared before the check, so a call after the end leaves no old hits to be shown again.
  hits_.clear();
  if (over()) return;
  now_ += speed_.times;
  // The run takes 6 / runnersPace seconds of game time: 6 at the lowest speed, 20 of the 30 at the
  // highest.
  const float stride = speed_.runnersPace * static_cast<float>(speed_.times) / ticksPerSecond / runnersWay;
  for (WarAttacker& attacker : attackers_) {
    if (attacker.runs) attacker.way = std::min(1.0f, attacker.way + stride);
  }
  letAllAct();
}

void WarBattle::letAllAct() {
  for (size_t who = 0; who < attackers_.size(); ++who) {
    WarAttacker& attacker = attackers_[who];
    if (now_ < attacker.next || (attacker.runs && attacker.way < 1)) continue;
    act(who);
    // Counted from now and not from the moment the act was due, and with one act a step at most;
    // this is how long steps lose hits.
    attacker.next = attacker.runs ? never : now_ + ticks(attacker.figure.secondsToNext(pace_, now_, random_));
  }
}

// Healing purifies the dragon as a hit does: once, however many it would reach. What a strike heals on the side does
// not.
void WarBattle::act(size_t who) {
  Figure& figure = attackers_[who].figure;
  if (figure.kit().way == Way::Heals) {
    const Healing healing = figure.tend(random_);
    GetDamageFromCharacter(who, healing.amount);
    if (healing.extra > 0) GetDamageFromCharacter(who, healing.extra);
    return;
  }
  const Strike strike = figure.strike(now_, random_);
  for (size_t i = 0; i < static_cast<size_t>(strike.count); ++i) GetDamageFromCharacter(who, strike.hits[i].amount);
}

void WarBattle::GetDamageFromCharacter(size_t who, int64_t value) {
  // The fraction is cut off before adding, so the total equals the sum of the hits: a value of 10
  // at the lowest speed counts as 9.
  const auto counted = static_cast<int64_t>(static_cast<float>(value) * speed_.factor);
  total_ += counted;
  attackers_[who].dealt += counted;
  hits_.push_back({who, counted});
}

}  // namespace mirewell
