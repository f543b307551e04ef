// Plays the people behind the local back end: sends mail, sells currency, and makes things go wrong.
#include <algorithm>
#include <iostream>
#include <map>
#include <optional>
#include <regex>
#include <string>
#include <vector>

#include "backend/backend_store.h"
#include "backend/mail.h"
#include "backend/settings.h"
#include "backend/version_check.h"
#include "economy/mail_gifts.h"
#include "start/game.h"
#include "start/program.h"

namespace mirewell {
namespace {

// Carries out one command for each start of the program. read splits the arguments into options
// and command words, run finds the command in a table and checks the number of its words, and only
// then opens the store that the handler changes. The handlers index their words without looking at
// the count, so they rely on that check. What they refuse themselves they throw as Misuse before
// they change the store.
constexpr const char* usage = R"(backend [--save DIR] [--to USER] COMMAND

  players                    lists the accounts
  mail ITEM AMOUNT TEXT      sends a mail; without --to everyone gets it, with the next start of the game.
                             ITEM: RC rainbow crystals, ST stamina, GD gold and SN stones (both in ten thousands),
                             RH rokkahoju, PS protection stones, DS dragon sand, OM oblivion mushrooms,
                             BS blue spirit stones. AMOUNT: up to 99999
  pay WALLET AMOUNT          sells paid currency; without --to every player gets it.
                             WALLET: RainbowCrystal, Paid_Gold, Paid_OblivionMushroom, Paid_DragonSand,
                             Paid_ProtectionStone
  offline | online           cuts the connection, and mends it
  fail OPERATION             has the next call of an operation refused: signIn, withdraw, deleteMessage ...
  clock SECONDS              sets how far the back end's clock is ahead of this machine's
  version 1.2.3              asks players with an older game to update; 999 is maintenance, 0 lets everyone in

  --to USER   one player, by the id that `players` lists
  --save DIR  the game's save folder, where it is not the usual one. MIREWELL_BACKEND names a back end elsewhere.
)";

// An empty player means everyone, and each handler settles what that is: pay goes through the
// accounts, while mail passes the empty value on to the store.
struct CommandLine {
  std::string saveFolder = userSaveFolder();
  std::optional<std::string> player;
  std::vector<std::string> words;  // the command and what belongs to it
};

// Options count only before the command, since the loop ends at the first word without two dashes.
// "--to 7 mail GD 5 hi" gives the player 7 and the words mail, GD, 5, hi. What follows the command
// is taken as it stands, so "clock -60" keeps its minus.
CommandLine read(const Words& words) {
  CommandLine line;
  auto word = words.begin();
  for (; word != words.end() && word->starts_with("--"); ++word) {
    if (*word != "--save" && *word != "--to") throw Misuse("unknown option " + *word);
    // The target must be chosen before valueOf gets the iterator. The loop steps on once for each
    // option, so it counts on valueOf leaving word at the value. emplace makes an empty string to
    // be filled, and a second --to replaces the first.
    std::string& value = *word == "--save" ? line.saveFolder : line.player.emplace();
    value = valueOf(word, words);
  }
  if (word == words.end()) throw Misuse("no command");
  line.words.assign(word, words.end());
  return line;
}

// Gives the ids that a command is for, and never an empty list: a store without accounts and an
// unknown id both throw. Emptiness comes first, so that a store without accounts is named as the
// reason even with --to.
std::vector<std::string> players(BackendStore& store, const CommandLine& line) {
  const auto all = store.userIds();
  if (all.empty()) {
    throw std::runtime_error("nobody has an account in " + backendFolder(line.saveFolder) +
                             " yet: the first start of the game makes one");
  }
  if (!line.player) return all;
  if (!std::ranges::count(all, *line.player)) throw Misuse("nobody has the id " + *line.player);
  return {*line.player};
}

void list(BackendStore& store, const CommandLine& line) {
  for (const std::string& player : players(store, line)) std::cout << player << '\n';
}

void mail(BackendStore& store, const CommandLine& line) {
  // Zero is allowed here, unlike in pay.
  const int amount = static_cast<int>(numberIn(line.words[2], 0, 99'999));
  const Mail mail{.item = line.words[1], .amount = amount, .text = line.words[3]};
  if (!giftOf(mail)) throw Misuse("no mail brings " + mail.item);
  // Called only for its throw on an unknown id. Without --to it is skipped, so a mail to everyone
  // can be sent before there is an account.
  if (line.player) players(store, line);
  store.sendMail(mailNamespace, line.player, writeMail(mail), Clock().now() + mailThatStays);
}

// The wallet, the amount and the players are all checked before the first wallet is filled, so a
// mistyped command does not pay some players and leave out others. Wallet names must match to the
// letter.
void pay(BackendStore& store, const CommandLine& line) {
  constexpr const char* wallets[] = {"RainbowCrystal", "Paid_Gold", "Paid_OblivionMushroom", "Paid_DragonSand",
                                     "Paid_ProtectionStone"};
  if (!std::ranges::count(wallets, line.words[1])) throw Misuse("there is no wallet " + line.words[1]);
  // The upper limit fits an int, so the cast loses nothing.
  const int amount = static_cast<int>(numberIn(line.words[2], 1, 1'000'000'000));
  for (const std::string& player : players(store, line)) {
    store.fillWallet(line.words[1], player, 0, {.paid = amount});
  }
}

void setClock(BackendStore& store, const CommandLine& line) {
  // In seconds: 3650 days of 86,400 each. A negative value sets the clock behind.
  constexpr int64_t tenYears = 315'360'000;
  store.setClockAhead(numberIn(line.words[1], -tenYears, tenYears) * msPerSecond);
}

void version(BackendStore& store, const CommandLine& line) {
  static const std::regex numbers(R"(\d{1,9}(\.\d{1,9}){0,2})");
  if (!std::regex_match(line.words[1], numbers)) throw Misuse(line.words[1] + " is no version");
  store.requireVersion(versionNamespace, {versionName, parseVersion(line.words[1])});
}

struct Command {
  size_t words;  // its name and what must follow
  void (*run)(BackendStore&, const CommandLine&);
};
// A new command needs only an entry here, but its count must cover the highest index that its
// handler reads: mail reads words[3] and so has 4.
const std::map<std::string, Command> commands{
    {"players", {1, list}},
    {"mail", {4, mail}},
    {"pay", {3, pay}},
    {"offline", {1, [](BackendStore& store, const CommandLine&) { store.setOffline(true); }}},
    {"online", {1, [](BackendStore& store, const CommandLine&) { store.setOffline(false); }}},
    {"fail",
     {2, [](BackendStore& store, const CommandLine& line) { store.failNext(line.words[1], Trouble::Refused); }}},
    {"clock", {2, setClock}},
    {"version", {2, version}},
};

int run(const Words& words) {
  const CommandLine line = read(words);
  const auto command = commands.find(line.words.front());
  if (command == commands.end()) throw Misuse("unknown command " + line.words.front());
  // The count must be exact. An unquoted text of two words makes five words of a mail, which is
  // refused instead of sending only the first.
  if (line.words.size() != command->second.words) throw Misuse("too few or too many words; quote a text with blanks");
  BackendStore store(backendFolder(line.saveFolder));
  command->second.run(store, line);
  return 0;
}

}  // namespace
}  // namespace mirewell

int main(int count, char** words) { return mirewell::runProgram(count, words, mirewell::usage, mirewell::run); }
