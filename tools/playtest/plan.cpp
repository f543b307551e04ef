// The plan of docs/progression.md in numbers, and how the diaries compare with it.
#include <cmath>

#include "economy/currency.h"
#include "records/dungeon_attack_data.h"
#include "tables.h"

namespace mirewell {
namespace {

using Measure = std::function<double(const Diary&)>;

// A floor that was never reached gives a day after the diary's last, which the callers compare
// with days() to tell.
int dayOfFloor(const Diary& diary, int floor) { return diary.dayOf("Floor", floor); }

// --- the road --------------------------------------------------------------------------------------------------------

struct Milestone {
  // The figure is a key that noteEvening writes into the page; the name is only what the table
  // shows.
  const char *name, *figure;
  int value, plannedDay;
};
// clang-format off
constexpr Milestone road[] = {
    {"floor 100", "Floor", 100, 2},         {"floor 200", "Floor", 200, 4},
    {"floor 300", "Floor", 300, 11},        {"floor 400", "Floor", 400, 19},
    {"floor 500", "Floor", 500, 30},        {"floor 600", "Floor", 600, 40},
    {"floor 700", "Floor", 700, 50},        {"floor 800", "Floor", 800, 63},
    {"floor 900", "Floor", 900, 98},        {"floor 1,000", "Floor", 1000, 137},
    {"rear floor 100", "Rear floor", 100, 170},
    {"first map", "Maps", 1, 2},            {"second map", "Maps", 2, 12},
    {"third map", "Maps", 3, 21},           {"fourth map", "Maps", 4, 33},
    {"fifth map", "Maps", 5, 53},           {"sixth map", "Maps", 6, 73},
    {"seventh map", "Maps", 7, 98},
    {"goddess 5", "Goddess", 5, 14},        {"goddess 13", "Goddess", 13, 30},
    {"bank 9", "Bank", 9, 21},              {"bank 20", "Bank", 20, 63},
    {"laboratory 42", "Labo", 42, 102},
    {"EASY", "Lands", 1, 3},                {"NORMAL", "Lands", 2, 6},
    {"HARD 1", "Lands", 3, 10},             {"HARD 2", "Lands", 4, 16},
    {"HARD 3", "Lands", 5, 24},             {"TRIAL 1", "Lands", 6, 35},
    {"TRIAL 2", "Lands", 7, 48},            {"TRIAL 3", "Lands", 8, 63},
    {"HELL 1", "Lands", 9, 80},             {"HELL 2", "Lands", 10, 100},
    {"HELL 3", "Lands", 11, 125},
    {"45 ranks of total war", "Ranks", 45, 14},  {"130 ranks", "Ranks", 130, 30},
    {"370 ranks", "Ranks", 370, 60},             {"640 ranks", "Ranks", 640, 90},
    {"10 artifacts", "Artifacts", 10, 5},        {"20 artifacts", "Artifacts", 20, 49},
    {"24 artifacts", "Artifacts", 24, 77},       {"27 artifacts", "Artifacts", 27, 150},
    {"10 pieces of equipment", "Equipment", 10, 77},  {"30 pieces", "Equipment", 30, 150},
    {"five limit breaks each", "Limit breaks", 5, 21}, {"ten limit breaks each", "Limit breaks", 10, 63},
    {"food level 20", "Food level", 20, 40},     {"food level 50", "Food level", 50, 65},
    {"food level 100", "Food level", 100, 128}};
// clang-format on

// --- what must hold --------------------------------------------------------------------------------------------------

// The days between the floor before a boss and its own, for the boss that took most.
Measure longestBeforeABoss(int firstBoss, int lastBoss) {
  return [=](const Diary& diary) {
    int most = 0;
    for (int floor = firstBoss; floor <= lastBoss; floor += 100) {
      // Floor 199 on day 6 and floor 200 on day 9 make 3 days. A boss that still stands when the
      // diary ends counts with the days up to that end.
      most = std::max(most, dayOfFloor(diary, floor) - dayOfFloor(diary, floor - 1));
    }
    return most;
  };
}

Measure spansWithoutNews(int daysASpan, int spans) {
  return [=](const Diary& diary) {
    std::set<int> withNews;
    // A short diary is judged only by the days it has.
    const int lastDay = std::min(daysASpan * spans, diary.days());
    for (int day = 1; day <= lastDay; ++day) {
      // Spans are numbered from 0: with seven days a span, day 7 belongs to span 0 and day 8 to
      // span 1. The set counts a span once, however much news it brings.
      if (diary.on(day).firsts.contains("News")) withNews.insert((day - 1) / daysASpan);
    }
    // Spans begun, less those with news. Ten days in spans of seven are two spans, (10 - 1) / 7 +
    // 1, so one that is cut short counts like a whole one. If only the first brought news, the
    // result is 1.
    return (lastDay - 1) / daysASpan + 1 - static_cast<double>(withNews.size());
  };
}

double idleDaysOfFood(const Diary& diary) {
  const int opening = dayOfFloor(diary, 500);
  int idle = 0;
  // The opening day itself is left out: if floor 500 falls on day 30, days 31 to 43 are looked at.
  // If it was never reached, the loop does not run and nothing counts as idle.
  for (int day = opening + 1; day < opening + 14 && day <= diary.days(); ++day)
    idle += !diary.on(day).firsts.contains("Built");
  return idle;
}

// From the first income on.
Measure eveningsWithoutAWish(const std::string& key) {
  return [=](const Diary& diary) {
    int evenings = 0;
    // Stops three days before the end, because each evening is judged by the income of the three
    // days after it.
    for (int day = diary.dayOf(key + " earned", 1); day + 3 <= diary.days(); ++day) {
      const Day& page = diary.on(day);
      // What lies in hand plus three days of income at their average. With 400 in hand and 200 a
      // day to come, the means are 1000: a cheapest wish of 1000 is within reach, one of 1100
      // makes the evening count. An evening whose page has no wish at all counts as well.
      const double means = page.figure(key) + 3 * diary.mean(key + " earned", day + 1, day + 3);
      evenings += !page.figures.contains(key + " wished") || page.figure(key + " wished") > means;
    }
    return evenings;
  };
}

Measure daysUnspent(const std::string& key) {
  return [=](const Diary& diary) {
    int most = 0;
    // Zero means that no run is under way. Spending ends a run, even on a day that also earns. A
    // day with neither keeps the run going but lengthens it only once more is earned: income on
    // days 3 and 5 with nothing on day 4 gives a run of 3.
    for (int day = 1, growingSince = 0; day <= diary.days(); ++day) {
      if (diary.on(day).figure(key + " spent") > 0) {
        growingSince = 0;
      } else if (diary.on(day).figure(key + " earned") > 0) {
        if (growingSince == 0) growingSince = day;
        most = std::max(most, day - growingSince + 1);
      }
    }
    return most;
  };
}

// From the first income on. What is spent on the day that it comes is not missing.
Measure daysMissing(const std::string& key) {
  return [=](const Diary& diary) {
    // Looks at both the evening's stock and the day's income, so 300 earned and spent on the same
    // day are not missing.
    const auto missing = [&](int day) {
      return diary.on(day).figure(key) + diary.on(day).figure(key + " earned") == 0;
    };
    return diary.longest(missing, diary.dayOf(key + " earned", 1), diary.days());
  };
}

// Adds up the average minutes of the named modes, which must be spelled as the habits spell them.
// With allOthers it gives the rest of the day instead, so an empty list with allOthers gives the
// whole day.
Measure minutesADay(const std::vector<std::string>& modes, bool allOthers = false) {
  return [=](const Diary& diary) {
    double minutes = 0;
    for (const std::string& mode : modes) minutes += diary.mean("Minutes in " + mode, 1, diary.days());
    return allOthers ? diary.mean("Minutes", 1, diary.days()) - minutes : minutes;
  };
}

// How much earlier than the others a player takes a step of the road, in percent of the pace, where the lead is
// greatest. In the first two weeks a single day would count for too much.
double mostHastened(const Players& players, const Diary& diary) {
  double most = 0;
  for (const Milestone& stone : road) {
    // Party averages are sums of fractions, so a limit break average of 5 may be stored as
    // slightly less. The small allowance keeps that day from being missed; roadTable grants the
    // same.
    const auto dayOf = [&](const Diary& d) { return 1.0 * d.dayOf(stone.figure, stone.value - 1e-6); };
    const double usual = spread(players.typical, dayOf).median();
    // A step usually taken on day 60 and by this player on day 40 gives 100 * 60 / 40 = 150, and
    // an equal pace gives 100. Steps that the typical players do not reach within the run have no
    // usual day to compare with and are skipped.
    if (usual > 14 && usual <= players.days()) most = std::max(most, 100 * usual / dayOf(diary));
  }
  return most;
}

// Collects one row for each condition. Measures are taken from the diaries given at the start,
// which are only referred to and must outlive the object; add also accepts values that were
// gathered from other players.
class Conditions {
 public:
  explicit Conditions(const Diaries& diaries) : diaries_(diaries) {}

  void ofTheMedian(const std::string& what, const Measure& measure, double most, double least = 0) {
    const Spread values = spread(diaries_, measure);
    add(what, values, values.median(), most, least);
  }
  void ofAllButOne(const std::string& what, const Measure& measure, double most) {
    const Spread values = spread(diaries_, measure);
    // The values are in ascending order, so the second from the end leaves out the worst player:
    // of six, the one at index 4. With a single diary the index becomes 0 and that one is judged.
    add(what + ", all players but one", values, values.sorted.at(std::max<size_t>(values.sorted.size(), 2) - 2), most,
        0);
  }
  void add(const std::string& what, const Spread& values, double value, double most, double least) {
    // A least of 0 means no lower limit and is not shown, and a most of 0 is written as a bare 0.
    const std::string aim =
        least > 0 ? decimals(least) + " to " + decimals(most) : decimals(most) + (most > 0 ? " at most" : "");
    // Shown rounded up but judged unrounded: a median of 2.5 against 2 at most reads as 3 and does
    // not hold.
    table.add({what, aim, decimals(std::ceil(value)),
               decimals(std::ceil(values.sorted.front())) + "–" + decimals(std::ceil(values.sorted.back())),
               value >= least && value <= most ? "yes" : "**no**"});
  }

  Table table{{"", "Plan", "Played", "Range", "Holds"}};

 private:
  const Diaries& diaries_;
};

}  // namespace

Table roadTable(const Players& players, const std::string& onlyFigure) {
  Table table({"", "Planned for day", "Median", "Quickest", "Slowest"});
  // Steps not reached within the run show a dash. In a run of 180 days, day 180 is still a number
  // and anything later is not.
  const auto text = [&](double day) { return day > players.days() ? "–" : decimals(std::ceil(day)); };
  for (const Milestone& stone : road) {
    if (!onlyFigure.empty() && stone.figure != onlyFigure) continue;
    const Spread days =
        spread(players.typical, [&](const Diary& diary) { return diary.dayOf(stone.figure, stone.value - 1e-6); });
    table.add({stone.name, decimals(stone.plannedDay), text(days.median()), text(days.sorted.front()),
               text(days.sorted.back())});
  }
  return table;
}

// A row for each hundred floors that most players get through.
Table rearRoadTable(const Players& players) {
  Table table({"Floor", "Day", "Days for the hundred", "Of these before the boss", "Frames", "Blue stones a day",
               "Of these from the floors"});
  for (int floor = 100; floor <= lastRearFloor; floor += 100) {
    const auto begun = [floor](const Diary& d) {
      // The first hundred begins on the day that the main dungeon's last floor is reached, each
      // later one with the end of the hundred before.
      return floor == 100 ? d.dayOf("Floor", lastDungeonFloor) : d.dayOf("Rear floor", floor - 100);
    };
    const auto done = [floor](const Diary& d) { return d.dayOf("Rear floor", floor); };
    // A copy, since those who did not get through this hundred are removed from it and the next
    // hundred starts again from all players.
    Diaries through = players.typical;
    std::erase_if(through, [&](const Diary& d) { return done(d) > d.days(); });
    // More than half must be through: of six players four give a row, three end the table.
    if (through.size() * 2 <= players.typical.size()) break;
    // Each column takes its own median, so the numbers of one row need not come from the same
    // player.
    const auto median = [&](const auto& measure) { return decimals(spread(through, measure).median()); };
    const auto daily = [&](const char* figure) {
      return median([&](const Diary& d) { return d.mean(figure, begun(d), done(d)); });
    };
    table.add({decimals(floor), median(done), median([&](const Diary& d) { return done(d) - begun(d); }),
               median([&](const Diary& d) { return done(d) - d.dayOf("Rear floor", floor - 1); }),
               median([&](const Diary& d) { return d.on(done(d)).figure("Rear frames"); }),
               daily("BlueSpriteStone earned"), daily("BlueSpriteStone from Rear dungeon")});
  }
  return table;
}

Table conditionsTable(const Players& players) {
  using enum Currency;
  Conditions all(players.typical);
  for (const auto& [floor, day] : {std::pair{100, 2}, {300, 14}, {500, 35}, {700, 55}, {900, 105}, {1000, 150}}) {
    // The pairs are in order of their days, so the first that the run is too short for ends the
    // list. A run of 35 days judges floors 100 and 300 but not 500, which is planned for day 35
    // itself.
    if (day >= players.days()) break;
    all.ofTheMedian(
        "The day of floor " + decimals(floor), [at = floor](const Diary& diary) { return dayOfFloor(diary, at); }, day);
  }
  all.ofAllButOne("Days before one boss up to floor 600", longestBeforeABoss(100, 600), 14);
  all.ofAllButOne("Days before one boss from floor 700", longestBeforeABoss(700, 1000), 45);
  all.ofTheMedian("Days of the first 14 with nothing new", spansWithoutNews(1, 14), 2);
  all.ofTheMedian("Weeks of the first 13 with nothing new", spansWithoutNews(7, 13), 0);
  all.ofTheMedian("Days of food production's first 14 with nothing new to build", idleDaysOfFood, 0);
  for (const Currency currency : {Gold, Stone, RainbowCrystal}) {
    const std::string key = currencyRow(currency).key;
    all.ofTheMedian(key + ": evenings with no wish that three days pay", eveningsWithoutAWish(key), 0);
  }
  for (const Currency currency : {Exp, Gold, Stone, Heart, Rokkahoju, RainbowCrystal, ProtectionStone, BlueSpriteStone,
                                  EvilDragonScale, EvilDragonFang, ResearchPoint}) {
    const std::string key = currencyRow(currency).key;
    // These three are exempt from the limit on days unspent, but must still not run out for long.
    const bool savedUp = currency == BlueSpriteStone || currency == EvilDragonScale || currency == EvilDragonFang;
    if (!savedUp) all.ofTheMedian(key + ": days in a row that it grows unspent", daysUnspent(key), 13);
    if (currency == Heart) continue;  // they are bought at the moment they are needed
    all.ofTheMedian(key + ": days in a row without any", daysMissing(key), 6);
  }
  all.ofTheMedian("Minutes a day in the dungeons", minutesADay({"Dungeon", "Rear dungeon"}), 20, 10);
  all.ofTheMedian("Minutes a day on expeditions", minutesADay({"Expedition"}), 20, 10);
  all.ofTheMedian("Minutes a day for the rest", minutesADay({"Dungeon", "Rear dungeon", "Expedition"}, true), 20, 8);

  const Measure halfway = [](const Diary& diary) { return dayOfFloor(diary, 500); };
  Spread later = spread(players.hurried, halfway);
  // Taking the same number from every value keeps their order, which front, back and the median
  // rely on. With a typical median of 30, hurried players on days 34 and 37 become delays of 4 and
  // 7.
  for (double& days : later.sorted) days -= spread(players.typical, halfway).median();
  // A negative median, from hurried players who were quicker, counts as no delay; it would
  // otherwise fall below the least of 0.
  all.add("Days by which 15 minutes a day delay floor 500", later, std::max(later.median(), 0.0), 10, 0);
  // No modes and all others: the whole of the time played.
  const Spread minutes = spread(players.hurried, minutesADay({}, true));
  all.add("Minutes a day that those players really take", minutes, minutes.median(), 16, 14);

  const Spread hastened = spread(players.refilling, [&](const Diary& diary) { return mostHastened(players, diary); });
  all.add("Refills: the step of the road that they hasten most, in percent of its pace", hastened, hastened.median(),
          200, 0);
  return all.table;
}

}  // namespace mirewell
