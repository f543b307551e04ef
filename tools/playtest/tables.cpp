/*
 * Condenses the diaries of simulated players into tables. The evening and period tables show the
 * median over the typical players, while the tables of news and food follow the first of them, so
 * there has to be at least one. tablesOf and rearTablesOf put these together with tables built
 * elsewhere, each under the name by which it is asked for. Figures are found by the text of their
 * names, which has to match what was written into the diary.
 */
#include "tables.h"

#include <cmath>

#include "core/number_text.h"
#include "economy/currency.h"

namespace mirewell {
namespace {

using Names = std::vector<std::string>;

// Both days belong to the period. Each period begins on the day after the one before it ends, so
// no day counts twice.
struct Period {
  const char* name;
  int firstDay, lastDay;
};
constexpr Period periods[] = {{"Week 1", 1, 7}, {"Month 1", 8, 30}, {"Months 2–3", 31, 90}, {"Months 4–6", 91, 180}};

// Nothing becomes a dash. A fraction below 10 keeps one decimal, and 12.6 becomes 13.
std::string amountText(double amount) {
  if (amount == 0) return "–";
  return amount < 10 && amount != std::round(amount) ? decimals(amount, 1) : numberText(std::llround(amount));
}

// A row for each of some evenings.
Table eveningsTable(const Players& players, const Names& figures,
                    const std::vector<int>& days = {1, 2, 3, 5, 7, 10, 14, 21, 35, 49, 63, 77, 98, 120, 150, 180}) {
  Names head{"Day"};
  head.insert(head.end(), figures.begin(), figures.end());
  Table table(head);
  for (const int day : days) {
    // The days have to ascend, since the first one beyond the diaries ends the table.
    if (day > players.days()) break;
    Table::Row row{decimals(day)};
    for (const std::string& name : figures) {
      // Rounded before amountText sees it, so these tables show whole numbers, and a median of 0.4
      // becomes a dash.
      row.push_back(amountText(
          std::round(spread(players.typical, [&](const Diary& d) { return d.on(day).figure(name); }).median())));
    }
    table.add(row);
  }
  return table;
}

// A row for each figure that begins so, with its daily mean in each period.
Table periodsTable(const Players& players, const Names& beginnings) {
  Names head{"A day's"};
  for (const Period& period : periods) head.push_back(period.name);
  std::set<std::string> figures;
  // The names come from the first typical player alone, so a figure that only others have gets no
  // row. The set sorts them and drops the repeats of later days.
  for (const Day& page : players.typical.front().pages) {
    for (const auto& [name, value] : page.figures) figures.insert(name);
  }
  Table table(head);
  for (const std::string& beginning : beginnings) {
    for (const std::string& name : figures) {
      if (!name.starts_with(beginning)) continue;
      Table::Row row{name};
      for (const Period& period : periods) {
        // Diaries of 60 days shorten the third period to days 31 to 60. The fourth then ends
        // before its first day and counts as 0, which shows as a dash.
        const int last = std::min(period.lastDay, players.days());
        const auto mean = [&](const Diary& d) {
          return last < period.firstDay ? 0 : d.mean(name, period.firstDay, last);
        };
        row.push_back(amountText(spread(players.typical, mean).median()));
      }
      table.add(row);
    }
  }
  return table;
}

std::string joined(const Names& words) {
  std::string text;
  for (const std::string& word : words) text += (text.empty() ? "" : "、") + word;
  return text;
}

// The first two weeks, without the first day.
Table newsTable(const Players& players) {
  const Diary& diary = players.typical.front();
  Table table({"Day", "Players with something new", "The first player's"});
  for (int day = 2; day <= std::min(14, diary.days()); ++day) {
    // A copy, because looking up a kind with [] adds an empty list when the day has none, and the
    // page itself is const.
    auto firsts = diary.on(day).firsts;
    const auto hasNews = [day](const Diary& one) { return one.on(day).firsts.contains("News"); };
    table.add({decimals(day), std::to_string(std::ranges::count_if(players.typical, hasNews)), joined(firsts["News"])});
  }
  return table;
}

// The first player's, from the day of floor 500: two weeks day by day, then week by week.
Table foodTable(const Players& players) {
  const Diary& diary = players.typical.front();
  Table table(
      {"Day", "Built for the first time", "Researched, planted", "Best new dish", "Ingredients left", "Food level"});
  std::map<std::string, Names> firsts;
  // The day before the floor was reached, so that day 1 of the table is the day of floor 500
  // itself.
  const int eve = diary.dayOf("Floor", 500) - 1;
  for (int day = 1; eve + day <= diary.days() && day <= 15 * 7; ++day) {
    const Day& page = diary.on(eve + day);
    // Gathered on days without a row too, and cleared only after a row. The row of day 21 thus
    // names everything new from day 15 on, while its two figures are those of day 21 alone.
    for (const auto& [kind, names] : page.firsts) firsts[kind].insert(firsts[kind].end(), names.begin(), names.end());
    if (day > 14 && day % 7 != 0) continue;
    const Names& dishes = firsts["Best dish"];
    table.add({decimals(day), joined(firsts["Built"]), joined(firsts["Researched, planted"]),
               dishes.empty() ? "" : dishes.back(), decimals(page.figure("Ingredients")),
               decimals(page.figure("Food level"))});
    firsts.clear();
  }
  return table;
}

}  // namespace

Tables rearTablesOf(const Players& players) {
  const Names figures{"Rear floor", "Rear frames", "Gems", "Level", "Skills", "Limit breaks", "Artifacts", "Equipment"};
  return {{"rear road", rearRoadTable(players)},
          {"rear party", eveningsTable(players, figures, {120, 150, 180, 210, 240, 270, 300, 330, 360})}};
}

Tables tablesOf(const Players& players) {
  Names incomes;
  for (const CurrencyRow& row : currencyTable()) {
    // These are beginnings of names: "Gold from" brings a row for each mode that has earned gold,
    // as Regular::keepBooks names them.
    for (const char* what : {" earned", " from"}) incomes.push_back(row.key + std::string(what));
  }
  return {
      {"conditions", conditionsTable(players)},
      {"road", roadTable(players)},
      {"lands", roadTable(players, "Lands")},
      {"party", eveningsTable(players, {"Floor", "Rear floor", "Companions", "★5 in the party", "Level", "Skills",
                                        "Limit breaks", "Option slots", "Food level", "Artifacts", "Equipment"})},
      {"modes", eveningsTable(players, {"Lands", "Ranks", "Limitation", "Maps", "Scarecrows", "Bank", "Goddess", "Labo",
                                        "Inn", "Training", "Fortune", "Skin levels", "Gems", "Rear frames"})},
      {"minutes", periodsTable(players, {"Minutes", "Journeys"})},
      {"incomes", periodsTable(players, incomes)},
      {"balances", eveningsTable(players, {"Exp", "Gold", "Gold wished", "Stone", "Stone wished", "RainbowCrystal",
                                           "Heart", "Rokkahoju", "ProtectionStone", "BlueSpriteStone",
                                           "EvilDragonScale", "EvilDragonFang", "ResearchPoint"})},
      {"news", newsTable(players)},
      {"refills", refillTable(players)},
      {"refillers", refillersTable(players)},
      {"food", foodTable(players)},
      {"strength", strengthTable()},
      {"rear strength", rearStrengthTable()}};
}

}  // namespace mirewell
