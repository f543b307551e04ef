// A headless player: the time that is left, what the player has in mind, and the diary of the day. Habits play through
// it, by the game's own rules:
//
//   void prayToGoddess(Regular& player) {
//     if (receiveGoddessStamina(saved<CampData>()) > 0) player.tap();
//   }
#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

#include "../report.h"
#include "diary.h"
#include "economy/purse.h"
#include "records/character_data.h"
#include "records/dungeon_attack_data.h"
#include "records/others_data.h"
#include "records/player_data.h"

namespace mirewell {

constexpr int minute = 60, hour = 60 * minute;
constexpr int visitHours[] = {0, 5, 12};  // after the morning

struct Manner {
  int minutesADay = 45;
  bool refills = false;  // buys stamina for runs that skip, as long as there are crystals
};

class Regular {
 public:
  Regular(uint64_t seed, const Manner& manner)
      : random(seed), minutesADay(manner.minutesADay), refills(manner.refills) {}

  // Whatever is earned and takes time from now on is written down under this mode.
  void turnTo(const std::string& mode);
  // Writes down how the balances have changed. Needed between earning and spending the same currency.
  void keepBooks();
  void noteFirst(const std::string& kind, const std::string& what);  // nothing for what was noted before

  void takeTime(double seconds);  // it passes for the game too
  void tap(int times = 1) { takeTime(times * secondsATap); }
  void stayAway(double seconds);
  double secondsAVisit() const { return 1.0 * minutesADay * minute / std::size(visitHours); }
  bool isLate() const { return secondsLeft < -minutesADay * minute; }  // has borrowed a whole day's time
  bool inAHurry() const { return minutesADay < 30; }

  Random random;
  const int minutesADay;
  const bool refills;
  int day = 1;
  bool morning = false, evening = false;
  double secondsLeft = 0;
  Day today;

  int nextGoal = 5;
  int limitationFailedAt = 0;  // how deep the player had come by then
  int crystalDraws = 0;        // of ten
  int lastJourneyDay = 0, journeysLostInARow = 0;

 private:
  static constexpr double secondsATap = 3;  // to find a button, press it and see what came of it

  std::string mode_;
  double unpassed_ = 0;
  std::map<Currency, int64_t> balances_;
  std::set<std::string> known_;
};

inline int64_t owned(Currency currency) { return purse().balance(currency); }
inline int highestFloor() { return saved<DungeonAttackData>().highest_Reached_Floor; }
inline bool rearDungeonIsOpen() { return highestFloor() >= lastDungeonFloor; }

std::vector<CharacterModel*> companions();  // everyone who has joined
std::vector<CharacterModel*> party();
std::vector<CharacterModel*> fighters();  // the party, and after it the others of the rear party

}  // namespace mirewell
