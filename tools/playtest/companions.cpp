// How a player comes by companions, chooses among them and makes them stronger.
#include <cmath>

#include "characters/formation.h"
#include "characters/growth.h"
#include "characters/growth_steps.h"
#include "characters/options.h"
#include "characters/skills.h"
#include "habits.h"
#include "records/currency_data.h"
#include "records/main_mission_data.h"
#include "shop/special_offers.h"
#include "skins/skin_lottery.h"
#include "summon/lottery.h"
#include "wishes.h"

namespace mirewell {
namespace {

constexpr int tenDraws = 10, showSeconds = 15, mostGoldDraws = 1000;

// Those outside the parties still fight in total war and on expeditions, and count for missions.
double careFor(const CharacterModel* c, const std::vector<CharacterModel*>& chosen) {
  if (std::ranges::count(chosen, c) > 0) return 1;
  return c->rarity >= 3 ? 1.0 / 20 : 1.0 / 200;
}

// --- parties ---------------------------------------------------------------------------------------------------------

char job(const CharacterModel* c) {
  return c->charaAttribute == Attribute::Heal ? 'H' : c->charaRole == Role::AvantGarde ? 'F' : 'B';
}

// From the second on, the rear dungeon's bosses heal themselves: only damage gets past them.
bool needsDamage() { return saved<DungeonAttackData>().rearHighestReachedFloor >= 150; }

// A letter a frame: in Front, from Behind, or a Healer. The rarest of each, and among those the furthest grown.
void fill(Formation::Side side, const char* jobs) {
  Formation formation(saved<PartyMember>(), saved<CharacterData>());
  formation.turnTo(side);
  std::vector<CharacterModel*> bench = companions();
  std::ranges::stable_sort(bench, std::greater(), [](auto* c) { return std::pair(c->rarity, totalLevel(*c)); });
  for (size_t frame = 0; frame < formation.openFrames() && !bench.empty(); ++frame) {
    auto chosen = std::ranges::find(bench, jobs[frame], job);
    if (chosen == bench.end()) chosen = bench.begin();
    formation.place(frame, (*chosen)->characterName);
    bench.erase(chosen);
  }
}

// --- levels ----------------------------------------------------------------------------------------------------------

// The lowest of the three; the critical ratio comes last.
std::optional<StatKind> nextStat(const CharacterModel& c) {
  using enum StatKind;
  const StatKind lowest =
      std::ranges::min({Attack, Defence, MaxHp}, {}, [&](StatKind kind) { return c.stat(kind).level; });
  if (c.stat(lowest).level < levelCap(c)) return lowest;
  return c.stat(CriticalRatio).level < levelCap(c) ? std::optional(CriticalRatio) : std::nullopt;
}

// Only with the experience at hand to win the levels back.
void reincarnate(Regular& player, CharacterModel& c) {
  if (owned(Currency::Exp) < c.totalConsumeExp * 3 / 2 || !canGrow(GrowthWay::Reincarnation, c)) return;
  atOnce(grow(GrowthWay::Reincarnation, c, player.random));
  player.tap(3);
}

// --- wishes ----------------------------------------------------------------------------------------------------------

// The attempts that the next level takes without protection, with those that win back what failures have taken.
double attemptsFrom(int level) {
  const double chance = std::min(skillChance(level), 100) / 100.0;
  return (1 + (failureTakesLevel(level) ? (1 - chance) * attemptsFrom(level - 1) : 0)) / chance;
}

// One level, with as many attempts as it takes. Stones are kept for the parties' levels where failures cost most.
void wishForSkill(Regular& player, CharacterModel& c, SkillSide side, double care, Wishes& wishes) {
  constexpr int firstProtected = 12;
  constexpr double secondsAnAttempt = 0.15;  // when the screen repeats them
  const int level = skillLevel(c, side);
  if (level >= highestSkillLevel) return;
  const bool protect = level >= firstProtected && care == 1 && owned(Currency::ProtectionStone) > 0;
  const double attempts = protect ? 100.0 / skillChance(level) : attemptsFrom(level);
  const auto gold = static_cast<int64_t>(static_cast<double>(skillGold(c, side).amount) * std::max(attempts, 1.0));
  wishes.push_back({"Growth", {{Currency::Gold, gold}}, care, [&player, &c, side, level, protect] {
                      protectsWithStone(side) = true;
                      int made = 0;
                      while (skillLevel(c, side) <= level &&
                             atOnce(enhanceSkill(c, {side, protect}, player.random)) != SkillOutcome::NotTried) {
                        ++made;
                      }
                      player.takeTime(made * secondsAnAttempt);
                      return made > 0;
                    }});
}

void wishForStep(Regular& player, CharacterModel& c, GrowthWay way, double worth, Wishes& wishes) {
  GrowthOffer offer = offerOf(way, c);
  if (offer.bar != GrowthBar::None) return;
  wishes.push_back({"Growth", std::move(offer.price), worth,
                    [&player, &c, way] { return atOnce(grow(way, c, player.random)) != GrowthOutcome::NotTried; }});
}

// Good types and high ranks are locked, and the rest is drawn again.
void wishForOptions(Regular& player, CharacterModel& c, Wishes& wishes) {
  constexpr int goodRank = 19;
  for (OptionSlot& slot : std::span(c.options).first(openOptions(c).size())) {
    const bool goodType = needsDamage() && job(&c) == 'B' ? slot.type == "攻撃力"
                                                          : !slot.type.starts_with("クリ") && slot.type != "被ダメ減";
    if (isLocked(slot, OptionMode::Change) != goodType) switchLock(slot, OptionMode::Change);
    if (isLocked(slot, OptionMode::Enhance) != (slot.rank >= goodRank)) switchLock(slot, OptionMode::Enhance);
  }
  wishForStep(player, c, GrowthWay::OptionChange, 0.3, wishes);
  wishForStep(player, c, GrowthWay::OptionEnhance, 0.3, wishes);
}

}  // namespace

// Ten draws at a time, and every fourth time for the skin of the month. With the rear dungeon the month's blue stones
// come first.
void spendCrystals(Regular& player) {
  while (owned(Currency::RainbowCrystal) >= skinGachaTenTimes.crystals) {
    if (rearDungeonIsOpen() && !isTaken(SpecialOffer::BlueStones)) {
      player.turnTo("Exchange");
      atOnce(buy(SpecialOffer::BlueStones));
    } else if (++player.crystalDraws % 4 == 0) {
      player.turnTo("Skins");
      atOnce(SkinGachaLottery(skinOnOffer(World::current().clock.now()), skinGachaTenTimes, player.random));
    } else {
      player.turnTo("Summoning");
      atOnce(summon(summonOffer(player.crystalDraws % 4 == 2 ? "PickUpSummon" : "RCSummon"), tenDraws, player.random));
    }
    player.takeTime(showSeconds);
  }
}

// The more draws were made, the less is hoped of the next ones.
void wishForGoldDraws(Regular& player, Wishes& wishes) {
  const SummonOffer& offer = summonOffer("GoldSummon");
  const auto draws = static_cast<double>(saved<MainMissionData>().gold_Gacha_Count_Mission);
  if (draws >= mostGoldDraws) return;
  wishes.push_back({"Summoning", {offer.priceOf(tenDraws)}, 1000 / std::pow(draws + 1, 2), [&] {
                      player.takeTime(showSeconds);
                      return !atOnce(summon(offer, tenDraws, player.random)).empty();
                    }});
}

void chooseParties(Regular& player) {
  const std::vector<CharacterModel*> before = fighters();
  fill(Formation::Side::Front, "FFBBBH");
  if (rearDungeonIsOpen()) fill(Formation::Side::Rear, needsDamage() ? "FFBBHBBBHBBB" : "FFBBHHBBHBFB");
  if (!std::ranges::is_permutation(before, fighters())) player.tap(5);
}

// The cheapest level for what its character matters, or nothing until it can be paid.
void buyLevels(Regular& player) {
  const std::vector<CharacterModel*> chosen = fighters();
  for (CharacterModel* c : chosen) reincarnate(player, *c);
  player.keepBooks();
  const auto felt = [&](const CharacterModel* c) {
    return nextStat(*c) ? static_cast<double>(c->expNextLevel) / careFor(c, chosen) : HUGE_VAL;
  };
  const std::vector<CharacterModel*> everyone = companions();
  std::set<CharacterModel*> raised;
  while (true) {
    CharacterModel* next = std::ranges::min(everyone, {}, felt);
    if (!nextStat(*next) || !pressLevelUp(*next, *nextStat(*next), 1, saved<CurrencyExpData>().totalExp)) break;
    raised.insert(next);
  }
  player.tap(2 * static_cast<int>(raised.size()));
}

void wishForGrowth(Regular& player, Wishes& wishes) {
  using enum GrowthWay;
  const std::vector<CharacterModel*> chosen = fighters();
  for (CharacterModel* c : companions()) {
    const double care = careFor(c, chosen);
    for (const SkillSide side : {SkillSide::Main, SkillSide::Sub}) wishForSkill(player, *c, side, care, wishes);
    for (const GrowthWay way : {LimitBreak, EnhanceCharacteristic, Arousal, LevelCapRelease}) {
      wishForStep(player, *c, way, care, wishes);
    }
    if (care == 1) wishForOptions(player, *c, wishes);
  }
}

}  // namespace mirewell
