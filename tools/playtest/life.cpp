/*
 * Plays one simulated life: every day runs the visits of visitHours, each visit goes through the
 * habits table from top to bottom, and the evening's state is written to the day's page of the
 * diary. The state of the game itself is not passed around but read through saved<>() and
 * World::current(), so both entry points create a NewGame before they call liveHere. The Regular
 * carries what belongs to the player: the day, the seconds left and today's page. That page is
 * moved into the diary only after noteEvening has filled it.
 */
#include "life.h"

#include "camp/buildings.h"
#include "characters/skins.h"
#include "food/production.h"
#include "habits.h"
#include "mirewell/well.h"
#include "records/limitation_data.h"
#include "records/party_member.h"
#include "records/scarecrow_data.h"
#include "records/stamina_data.h"
#include "summon/lottery.h"
#include "total_war/war_attacks.h"
#include "wishes.h"

namespace mirewell {
namespace {

constexpr Moment firstMorning = 1768431600LL * msPerSecond;  // 2026-01-15, 8 o'clock in Japan

// Days count from 1 and hours from the first morning: day 1 with 0 hours is firstMorning itself,
// day 3 with 5 hours lies 53 hours after it. The count becomes a Moment before it is multiplied,
// so the product is not computed in int.
Moment timeOf(int day, int hours) { return firstMorning + Moment{(day - 1) * 24 + hours} * hour * msPerSecond; }

struct Habit {
  const char* mode;
  void (*play)(Regular&);
  bool canWait = false;  // until the evening, for who is in a hurry
};

// At every visit, in this order.
constexpr Habit habits[] = {{"Gifts", collectGifts},
                            {"Expedition", collectAutoExpedition},
                            {"Camp", tendCamp},
                            {"Sale", sellSurplus},
                            {"Missions", collectMissionRewards, true},
                            {"Summoning", spendCrystals, true},
                            {"Growth", chooseParties},
                            {"Growth", fulfilWishes, true},
                            {"Growth", chooseParties},
                            {"Growth", buyLevels, true},
                            {"Food", farm, true},
                            {"Food", cookAndEat, true},
                            {"Mirewell", dress},
                            {"Total war", fightTotalWar},
                            {"Dungeon", runDungeons},
                            {"Expedition", travel}};

// --- the evening's entry in the diary --------------------------------------------------------------------------------

// Further levels of anything are no news.
void noteNews(Regular& player) {
  // Each evening passes in all that has been reached so far, not just what changed that day.
  // Telling old from new is left to noteFirst.
  const auto note = [&](const std::string& what) { player.noteFirst("News", what); };
  const int rearFloor = saved<DungeonAttackData>().rearHighestReachedFloor;
  if (totalWarIsOpen(saved<DungeonAttackData>())) note("total war");
  // Counts up from 100 each time, so a day that climbs past several hundreds misses none: from
  // floor 190 to 310 it notes floors 200 and 300.
  for (int floor = 100; floor <= highestFloor(); floor += 100) note("floor " + std::to_string(floor));
  for (int floor = 100; floor <= rearFloor; floor += 100) note("rear floor " + std::to_string(floor));
  // Compared with a newly made record, so the rank that a game starts with is no news. The rank is
  // part of the text, which makes each higher rank an item of its own.
  if (const int rank = saved<ScarecrowNewData>().scarecrow_Rank; rank > ScarecrowNewData().scarecrow_Rank) {
    note("scarecrows " + std::to_string(rank));
  }
  if (saved<LimitationData>().clear_Difficulty_Limitation > 0) note("limitation");
  if (std::ranges::any_of(party(), &CharacterModel::arousalCount)) note("option slots");
  for (const CharacterModel* c : companions()) note(c->characterName);
  for (const Well* well : {&artifactWell(), &equipmentWell()}) {
    for (const WellItem& item : well->owned()) note(item.name);
  }
  for (const Skin skin : ownedSkins(saved<SkinData>())) note(skinRow(skin).name);
  // Takes the released areas to be the first rows of the table, in its order.
  for (size_t area = 0; area < saved<CampData>().releasedAreas(); ++area) note(campAreaTable()[area].name);
  for (const Building building : allBuildings) {
    if (levelOf(saved<CampData>(), building) > 0) note(buildingRow(building).name);
  }
}

// Adds up shares, so that most figures end as the party's average, while the ★5 count stays a sum.
// It relies on a page without these keys, which liveHere provides by emptying today after each
// evening. The size is a double, so the divisions keep their fractions, and an empty party never
// reaches them.
void noteParty(std::map<std::string, double>& figures) {
  const std::vector<CharacterModel*> members = party();
  const auto size = static_cast<double>(members.size());
  for (const CharacterModel* c : members) {
    figures["★5 in the party"] += c->rarity == 5;
    figures["Level"] += c->stat(StatKind::Attack).level / size;
    // Averages over both skills: in a party of four, someone with levels 10 and 6 adds 16 / 4 / 2
    // = 2.
    figures["Skills"] += (c->main_Skill_Level + c->sub_Skill_Level) / size / 2;
    figures["Limit breaks"] += c->limit_Break_Count / size;
    figures["Option slots"] += c->arousalCount / size;
    figures["Food level"] += c->foodLevel / size;
  }
}

void noteEvening(Regular& player) {
  player.keepBooks();
  noteNews(player);
  // The tables of plan.cpp and refills.cpp look these figures up by their text, so a key renamed
  // here has to be renamed there too.
  auto& figures = player.today.figures;
  noteParty(figures);
  figures["Floor"] = highestFloor();
  figures["Stamina of a refill"] = saved<StaminaNewData>().staminaMaxValue;
  figures["Rear floor"] = saved<DungeonAttackData>().rearHighestReachedFloor;
  figures["Rear frames"] = saved<PartyMember>().openRearFrames();
  figures["Limitation"] = saved<LimitationData>().clear_Difficulty_Limitation;
  figures["Ranks"] = saved<TotalWarData>().totalPurificationRank;
  figures["Lands"] = clearedLands();
  figures["Companions"] = static_cast<double>(companions().size());
  figures["Artifacts"] = artifactWell().ownedCount();
  figures["Equipment"] = equipmentWell().ownedCount();
  figures["Gems"] = static_cast<double>(saved<OthersData>().totalForgeCount);
  figures["Maps"] = static_cast<double>(saved<CampData>().releasedAreas());
  figures["Scarecrows"] = saved<ScarecrowNewData>().scarecrow_Rank;
  for (const Building building : allBuildings)
    figures[buildingRow(building).key] = levelOf(saved<CampData>(), building);
  for (const Skin skin : ownedSkins(saved<SkinData>())) figures["Skin levels"] += saved<SkinData>().level(skin);
  for (const CurrencyRow& row : currencyTable()) figures[row.key] = static_cast<double>(owned(row.currency));
  for (const FoodMasterDataModel& food : foodMasters()) {
    // Dishes are made from ingredients and would count them twice; research points are a currency
    // of their own.
    if (food.isDish() || food.foodName == researchPointName) continue;
    figures["Ingredients"] += static_cast<double>(stockOf(food.foodName));
  }
  for (const Currency currency : {Currency::Gold, Currency::Stone}) {
    const auto price = cheapestWish(player, currency);
    // Without a wish the key stays off the page. eveningsWithoutAWish counts a page that lacks it,
    // while a stored zero would pass for a wish that costs nothing.
    if (price) figures[std::string(currencyRow(currency).key) + " wished"] = static_cast<double>(*price);
  }
  figures["RainbowCrystal wished"] = static_cast<double>(summonOffer("RCSummon").priceOf(1).amount);
}

// --- the days --------------------------------------------------------------------------------------------------------

// Time that a visit leaves over or takes too much goes to the next one; what a day leaves over is not played.
void visit(Regular& player, int hours) {
  // Negative if the clock is already past the hour; the visit then begins at once.
  const Moment wait = timeOf(player.day, hours) - World::current().clock.now();
  if (wait > 0) player.stayAway(static_cast<double>(wait) / msPerSecond);
  // Taken from the list itself, so other visiting hours need no change here. They must stand in
  // ascending order, as the clock is only ever moved forward to them.
  player.morning = hours == std::ranges::min(visitHours);
  player.evening = hours == std::ranges::max(visitHours);
  player.secondsLeft += player.secondsAVisit();
  for (const Habit& habit : habits) {
    // From day 2 on, a player in a hurry leaves these habits to the evening visit. On day 1 nobody
    // skips any, whatever the hour.
    if (habit.canWait && player.inAHurry() && !player.evening && player.day > 1) continue;
    player.turnTo(habit.mode);
    habit.play(player);
  }
  readTutorials();
  // Only a surplus is dropped: 120 seconds left become 0, but an overrun of 90 stays at -90 and
  // shortens the next morning's visit.
  if (player.evening) player.secondsLeft = std::min(player.secondsLeft, 0.0);
}

Diary liveHere(uint64_t seed, const Manner& manner, int days) {
  Regular player(seed, manner);
  beginGame(player);
  Diary diary;
  // The player's own day is the loop's counter, because visit reads it to find the hour on the
  // clock.
  for (; player.day <= days; ++player.day) {
    for (const int hours : visitHours) visit(player, hours);
    noteEvening(player);
    diary.pages.push_back(std::exchange(player.today, {}));
  }
  player.stayAway(0);
  return diary;
}

}  // namespace

Diary live(uint64_t seed, const Manner& manner, int days) {
  // Not used by name, but it has to exist before the player begins and until the diary is
  // finished.
  const NewGame game(seed, firstMorning);
  return liveHere(seed, manner, days);
}

Moment liveAndKeep(uint64_t seed, int days, const std::string& folder) {
  NewGame game(seed, firstMorning);
  liveHere(seed, {}, days);
  // Has to come after the last evening and while the game still exists. The diary of this life is
  // thrown away.
  game.keepIn(folder);
  return timeOf(days + 1, 0);
}

}  // namespace mirewell
