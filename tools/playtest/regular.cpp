/*
 * Books a simulated player's income, spending and minutes on the page of the day, and passes the
 * same time on to the game world. turnTo settles the balances before it changes the mode, so that
 * income lands on the mode in which it arose. takeTime gathers seconds until a minute is full and
 * then calls stayAway, which books what the absence pays under "Time" and returns to the former
 * mode.
 */
#include "regular.h"

#include <cmath>

#include "records/party_member.h"

namespace mirewell {
namespace {

void addMembers(std::vector<CharacterModel*>& members, std::span<const PartyFrame> frames) {
  for (const PartyFrame& frame : frames) {
    CharacterModel* member = frame ? saved<CharacterData>().GetCharacterDataWithName(*frame) : nullptr;
    if (member && std::ranges::count(members, member) == 0) members.push_back(member);
  }
}

}  // namespace

void Regular::turnTo(const std::string& mode) {
  keepBooks();
  mode_ = mode;
}

void Regular::keepBooks() {
  for (const CurrencyRow& row : currencyTable()) {
    const int64_t now = owned(row.currency);
    // The first look at a currency enters the present balance as the old one, so a starting
    // balance is no income. After that, 500 falling to 420 adds 80 to what is spent.
    const auto change =
        static_cast<double>(now - std::exchange(balances_.try_emplace(row.currency, now).first->second, now));
    const std::string key = row.key;
    if (change < 0) today.figures[key + " spent"] -= change;
    if (change <= 0) continue;
    today.figures[key + " earned"] += change;
    today.figures[key + " from " + mode_] += change;
  }
}

void Regular::noteFirst(const std::string& kind, const std::string& what) {
  // known_ is not emptied with the day, so a thing is first only once in the player's life.
  if (known_.insert(kind + what).second) today.firsts[kind].push_back(what);
}

// Stepping through the seconds would take as long as playing, so they are paid as short absences.
void Regular::takeTime(double seconds) {
  secondsLeft -= seconds;
  today.figures["Minutes"] += seconds / minute;
  today.figures["Minutes in " + mode_] += seconds / minute;
  if (unpassed_ += seconds; unpassed_ >= minute) stayAway(0);
}

void Regular::stayAway(double seconds) {
  const std::string mode = mode_;
  turnTo("Time");
  World& world = World::current();
  world.toBackground();
  world.toFront(seconds + std::exchange(unpassed_, 0));
  if (seconds > 0) world.advance(1);  // for the login, which pays a longer absence and begins the new day
  turnTo(mode);
}

std::vector<CharacterModel*> companions() {
  std::vector<CharacterModel*> joined;
  for (CharacterModel& c : saved<CharacterData>().CharacterDatas) {
    if (c.is_Character_Get) joined.push_back(&c);
  }
  return joined;
}

std::vector<CharacterModel*> party() {
  std::vector<CharacterModel*> members;
  addMembers(members, saved<PartyMember>().frontParty());
  return members;
}

std::vector<CharacterModel*> fighters() {
  std::vector<CharacterModel*> members = party();
  if (rearDungeonIsOpen()) addMembers(members, saved<PartyMember>().rearParty);
  return members;
}

}  // namespace mirewell
