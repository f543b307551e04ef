// What the local back end still knows after its file was lost or damaged.
#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>
#include <set>

#include "backend/backend_store.h"
#include "engine/files.h"
#include "engine/log.h"
#include "scratch_folder.h"

namespace mirewell {
namespace {

namespace fs = std::filesystem;

const LimitCounter counter{"limits", "takeOvers", "takeOvers"};

// Each helper opens a store of its own and lets it go at the end of the call. Every step therefore
// begins from what is on the disk, like a new start of the game.
class BackendFile : public testing::Test {
 protected:
  BackendFile() { setLogEcho(false); }

  BackendStore store() { return BackendStore(folder_.path()); }
  void signIn() { store().signIn("game", account, 0); }
  void upload(const std::string& bytes) { store().upload("saves", account.userId, "latest", bytes); }
  std::string uploaded() { return store().download("saves", account.userId, "latest"); }

  // One bit of the letter that stands so far behind the beginning of the words.
  static void flipBit(const std::string& path, const std::string& words, size_t distance) {
    std::string bytes = readFile(path);
    // Flipping the lowest bit keeps the length and turns a letter into its neighbour: '5' becomes
    // '4'.
    bytes.at(bytes.find(words) + distance) ^= 1;
    replaceFile(path, bytes);
  }

  // Members are set up in the order of their declaration: the folder must exist before the paths
  // are built from it, and before createAccount writes there.
  ScratchFolder folder_;
  const std::string file = folder_.path() + "/backend.sqlite", copy = file + ".copy";
  const Account account = store().createAccount("game");
};

TEST_F(BackendFile, ItsCopyFollowsEveryChangeThatAPlayerWouldMiss) {
  const std::string& id = account.userId;
  // The main file is removed before every look, so whatever is found can only come from the copy.
  // A change that did not reach the copy would be missing.
  const auto afterALoss = [&] {
    fs::remove(file);
    return store();
  };
  const auto inbox = [&] { return afterALoss().listMessages("mail", id, 0); };
  const std::string name = store().sendMail("mail", id, "RC1000 welcome", 1000);
  ASSERT_EQ(inbox().size(), 1u);
  store().readMessage("mail", id, name);
  EXPECT_TRUE(inbox().front().isRead);
  store().deleteMessage("mail", id, name);
  EXPECT_TRUE(inbox().empty());
  // Mail without a user is for everyone and gets into an inbox only through receiveGlobalMessages.
  // The earlier message is deleted by now, so the one found is this.
  store().sendMail("mail", std::nullopt, "RC10   to all", 1000);
  store().receiveGlobalMessages("mail", id, 0);
  EXPECT_EQ(inbox().size(), 1u);

  upload("my game");
  EXPECT_EQ(afterALoss().download("saves", id, "latest"), "my game");
  store().countUp(counter, id, 1, 15);
  EXPECT_EQ(afterALoss().readCounter(counter, id), 1);
  store().requireVersion("versions", {"game", {2}});
  EXPECT_EQ(afterALoss().checkVersions("versions", {{"game", {1}}}).size(), 1u);

  const auto paid = [&] { return afterALoss().readWallet("gold", id, 0).paid; };
  store().fillWallet("gold", id, 0, {.paid = 100});
  EXPECT_EQ(paid(), 100);
  // 30 of the 100 are spent on "phone", which leaves 70. Returning what was not delivered brings
  // the 100 back, and the copy must know both steps.
  store().withdraw(id, 0, {{"gold", 30, ""}}, {"phone"}, 0);
  EXPECT_EQ(paid(), 70);
  store().returnUndelivered(id, {"phone"}, 0);
  EXPECT_EQ(paid(), 100);
}

TEST_F(BackendFile, OneFlippedBitLocksNobodyOut) {
  // Distances count from the first place where the words occur. 18 and 46 fall into the header
  // with which every SQLite file begins.
  const std::pair<std::string, size_t> places[] = {{"$argon2id$", 70},    {"game$argon2id$", 0}, {"passwordHash", 3},
                                                   {"tokenHash", 0},      {"isRead", 0},         {"SQLite format", 18},
                                                   {"SQLite format", 46}, {account.userId, 35}};
  for (const auto& [words, distance] : places) {
    for (const std::string& spoilt : {file, copy}) {
      SCOPED_TRACE(words + " in " + spoilt);
      // The content is first the same in both files; then one of them is spoilt, and the next
      // change is made before anyone signs in.
      upload("before");
      flipBit(spoilt, words, distance);
      upload(words);  // renews the copy, as another installation may before the owner is back
      ASSERT_NO_THROW(signIn());
      EXPECT_NO_THROW(store().listMessages("mail", account.userId, 0));
      // Only the file that was spoilt is left now. Signing in and finding the latest upload proves
      // that it was mended, and not merely avoided.
      fs::remove(spoilt == file ? copy : file);
      ASSERT_NO_THROW(signIn()) << "the spoilt one was not mended";
      EXPECT_EQ(uploaded(), words);
    }
  }
}

TEST_F(BackendFile, AFlippedBitInAStoredGameIsMendedFromTheCopy) {
  for (const std::string& spoilt : {file, copy}) {
    upload("gold: 5000");
    flipBit(spoilt, "gold: 5000", 6);
    // A change elsewhere in the file renews the copy. The damage must not be carried along with
    // it.
    store().fillWallet("gold", account.userId, 0, {.paid = 1});  // renews the copy
    EXPECT_EQ(uploaded(), "gold: 5000");
    fs::remove(spoilt == file ? copy : file);
    EXPECT_EQ(uploaded(), "gold: 5000") << "the spoilt one was not mended";
  }
  upload("gold: 5000");
  // With both files spoilt there is nothing to mend from. The game is handed out with its wrong
  // digit, since an error would cost the player all of it.
  for (const std::string& spoilt : {file, copy}) flipBit(spoilt, "gold: 5000", 6);
  EXPECT_EQ(uploaded(), "gold: 4000") << "most of a game is better than none";
}

TEST_F(BackendFile, OneOfTheTimeBeforeChecksumsOpens) {
  upload("my game");
  // A file without this table must open as before: missing checksums are not taken for damage.
  Database(file).run("DROP TABLE checksums");
  EXPECT_EQ(uploaded(), "my game");
}

TEST_F(BackendFile, OnlyItsOwnerCanReadIt) {
  const ScratchFolder shared;
  // Others may enter this folder and list it, so the files have to carry their own protection.
  fs::permissions(shared.path(), fs::perms(0755));
  // The store stays open during the loop, so the files are checked while in use.
  const BackendStore open(shared.path());
  for (const auto& entry : fs::directory_iterator(shared.path())) {
    EXPECT_EQ(fs::status(entry).permissions(), fs::perms::owner_read | fs::perms::owner_write) << entry.path();
  }
}

TEST_F(BackendFile, ADamagedOneIsRestoredOnceHoweverManyStartTogether) {
  upload("my game");
  for (int round = 0; round < 10; ++round) {
    // The file is ruined before the first fork, so that all six processes can meet the damage and
    // try to restore it at the same time.
    replaceFile(file, std::string(50'000, 'x'));
    std::vector<pid_t> games;
    for (int i = 0; i < 6; ++i) {
      games.push_back(fork());
      // fork returns 0 in the child alone; the parent goes on to start the next one.
      if (games.back() != 0) continue;
      try {
        // _Exit leaves without destructors and without writing out buffers. The child must not
        // clean up the fixture or repeat the test output that it took over from its parent. It
        // reports 0 for the right game, 1 for another one and 2 for an exception.
        std::_Exit(uploaded() == "my game" ? 0 : 1);
      } catch (const std::exception&) {
        std::_Exit(2);
      }
    }
    for (const pid_t game : games) {
      // A status of 0 means a normal end with code 0. Starting from -1, a waitpid that fails
      // cannot pass for success.
      int status = -1;
      waitpid(game, &status, 0);
      EXPECT_EQ(status, 0);
    }
    ASSERT_EQ(uploaded(), "my game") << "round " << round;
  }
}

TEST_F(BackendFile, KeepsTheNewestDamagedGamesAlone) {
  const std::string game(100'000, 'x');
  for (int login = 1; login <= 6; ++login) {
    store().upload(damagedGames, account.userId, "Corrupted_" + std::to_string(login), game);
  }
  EXPECT_EQ(store().listObjects(damagedGames, account.userId),
            (std::vector<std::string>{"Corrupted_5", "Corrupted_6"}));
  // Six games take 600,000 bytes and the two that remain take 200,000, so the limit also shows
  // that the space of the removed ones is given back.
  EXPECT_LT(fs::file_size(copy), 500'000u);
}

TEST_F(BackendFile, AWrongPasswordChangesNothing) {
  const std::string olderCopy = readFile(copy);
  upload("newer than the copy");
  // The copy is set back to its state before the upload. Anything restored from it as a whole
  // would lose the newer game, which is how the last check would notice.
  replaceFile(copy, olderCopy);
  for (const bool spoilt : {false, true}) {
    if (spoilt) flipBit(file, "$argon2id$", 70);
    // Read after the flip, so a wrong password may not even set off a repair.
    const std::string before = readFile(file);
    EXPECT_THROW(store().signIn("game", {account.userId, "guess"}, 0), BackendRefusal);
    // Comparing inside EXPECT_TRUE keeps whole database files out of the message when it fails.
    EXPECT_TRUE(readFile(file) == before && readFile(copy) == olderCopy);
  }
  signIn();
  EXPECT_EQ(uploaded(), "newer than the copy") << "the right one mends the account, and takes nothing back";
}

TEST_F(BackendFile, WhatKillsLeftBehindIsRemoved) {
  const std::string unfinished = file + "." + account.userId;
  for (const std::string& left : {unfinished, unfinished + "-journal", copy + unfinishedEnding, file + ".damaged"}) {
    replaceFile(left, "half");
  }
  // Opening a store is enough to clear up. The damaged file is the one exception and stays beside
  // the two in use.
  store();
  std::set<std::string> files;
  for (const auto& entry : fs::directory_iterator(folder_.path())) files.insert(entry.path());
  EXPECT_EQ(files, (std::set{file, copy, file + ".damaged"}));
}

}  // namespace
}  // namespace mirewell
