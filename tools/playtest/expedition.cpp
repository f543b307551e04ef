// A player's expeditions: when there is time for one, and where it leads.
#include "expedition/run/journey_rewards.h"
#include "habits.h"
#include "players/sensible_traveller.h"

namespace mirewell {
namespace {

bool isCleared(const Difficulty& difficulty) { return recordOf(difficulty).is_ReceivedMainMissionReward; }

// The first land that is not cleared. After two defeats, once the one before it.
const Difficulty& nextLand(const Regular& player) {
  const std::vector<Difficulty>& lands = difficulties();
  const auto untrodden = std::ranges::find_if_not(lands, isCleared);
  if (untrodden == lands.begin()) return lands.front();
  return untrodden == lands.end() || player.journeysLostInARow >= 2 ? *std::prev(untrodden) : *untrodden;
}

// With the time that the dungeon leaves. Who has not travelled for a while goes in the evening all the same.
bool feelsLikeTravelling(const Regular& player) {
  const bool overdue = player.day - player.lastJourneyDay >= (player.inAHurry() ? 4 : 1);
  return player.secondsLeft > 7 * minute || (player.evening && overdue);
}

std::string outcomeText(JourneyEnd end) {
  if (end == JourneyEnd::Cleared) return "Journeys cleared";
  return end == JourneyEnd::Exhausted ? "Journeys out of action points" : "Journeys lost in battle";
}

}  // namespace

int clearedLands() { return static_cast<int>(std::ranges::count_if(difficulties(), isCleared)); }

void collectAutoExpedition(Regular& player) {
  if (claimAutoExpedition()) player.tap(3);
}

void travel(Regular& player) {
  while (ownedCharacterCount() >= charactersForExpedition && feelsLikeTravelling(player)) {
    const Difficulty& land = nextLand(player);
    const PlayedJourney report = playJourney(land, player.random);
    player.lastJourneyDay = player.day;
    player.journeysLostInARow = report.end == JourneyEnd::Cleared ? 0 : player.journeysLostInARow + 1;
    ++player.today.figures[outcomeText(report.end)];
    player.takeTime(report.seconds);
    if (report.won.front()) player.noteFirst("News", land.title);
  }
}

}  // namespace mirewell
