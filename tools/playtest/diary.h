// What the players write down, and how it is read.
#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

namespace mirewell {

// The page of one day.
struct Day {
  std::map<std::string, double> figures;                   // "Floor", "Gold earned", "Gold from Dungeon"
  std::map<std::string, std::vector<std::string>> firsts;  // by their kind
  double figure(const std::string& name) const { return figures.contains(name) ? figures.at(name) : 0; }
};

// One player's pages. Days count from 1.
struct Diary {
  std::vector<Day> pages;

  int days() const { return static_cast<int>(pages.size()); }
  const Day& on(int day) const { return pages.at(static_cast<size_t>(day - 1)); }
  double mean(const std::string& figure, int firstDay, int lastDay) const;
  int dayOf(const std::string& figure, double least) const;  // one after the last for never
  // The most days in a row of which something is true.
  int longest(const std::function<bool(int day)>& holds, int firstDay, int lastDay) const;
};
using Diaries = std::vector<Diary>;

struct Spread {
  std::vector<double> sorted;
  double median() const { return (sorted[(sorted.size() - 1) / 2] + sorted[sorted.size() / 2]) / 2; }
};
Spread spread(const Diaries& diaries, const std::function<double(const Diary&)>& measure);

// A process holds one game, so each of these is written in a process of its own, and all at the same time.
Diaries writeSideBySide(const std::vector<std::function<Diary()>>& writers);

}  // namespace mirewell
