// Plays the real game without a window, in a save folder of its own. A test fails when the game reports a fault or
// a failure that nothing handled, unless the test has asked for it by `logged`.
#pragma once

#include <gtest/gtest.h>

#include <filesystem>
#include <memory>
#include <string>
#include <vector>

#include "engine/log.h"
#include "kill.h"
#include "records/others_data.h"
#include "scratch_folder.h"
#include "start/game.h"
#include "start/player.h"
#include "tutorials/scripts.h"

namespace mirewell {

class GameTest : public testing::Test {
 protected:
  GameTest() {
    setLogEcho(false);
    setLogHook([this](LogLevel level, const std::string& line) {
      const std::lock_guard guard(logLock_);
      const bool event = line.find("[ACTION]") != std::string::npos;
      if (level == LogLevel::Error || event) errors_.push_back(line);
    });
  }
  ~GameTest() override {
    end();
    setLogHook(nullptr);
  }

  // Starts the game with what the save folder holds. One that still runs ends first, without a goodbye but with
  // its files written.
  void start() {
    end();
    Options options{.saveFolder = folder_.path(), .seed = 1, .clock = startTime()};
    game_ = std::make_unique<Game>(options, Game::Mode::Driven);
    beforeTitle();
    game_->open();
  }
  // From the title of a new game to the home screen, past the comic and all tutorials.
  void startAndEnter() {
    start();
    passAllTutorials();
    enter();
  }
  // From the title to whatever the main scene opens with.
  void enter() {
    if (!saved<OthersData>().is_AgreedTerms) {
      tap("tapToStart");
      tap("AgreeAllTerms");
    }
    tap("tapToStart");
    advance(3);
    ASSERT_EQ(scene(), "MainScene");
  }
  void close() {
    world().close();
    end();
  }
  // `life` starts a game and plays it, in a process that is killed right after. Only its files are left.
  void killAfter(const std::function<void()>& life) {
    if (game_) close();
    const std::string failed = liveUntilKilled([&](const LastWords& last) {
      life();
      expectNoFaults();
      std::fflush(stdout);
      if (HasFailure()) last.tell("failed");
    });
    EXPECT_EQ(failed, "") << "before the kill";
  }
  void step(int count) {
    while (count-- > 0) world().step();
  }
  virtual void beforeTitle() {}
  // 2026-01-15 12:00 UTC, so that a test means the same on every day.
  virtual Moment startTime() const { return 1768478400LL * msPerSecond; }

  Game& game() { return *game_; }
  World& world() { return game_->world(); }
  LocalPhone& phone() { return game_->phone(); }
  Silence& sounds() { return static_cast<Silence&>(*world().sounds); }
  const std::string& saveFolder() const { return folder_.path(); }

  void tap(const std::string& target) { Player(world()).tap(target); }
  // The first tap is meant. The second one, of the same finger, meets whatever lies there by then.
  void doubleTap(const std::string& target) {
    const Vec at = Player(world()).place(target);
    tap(target);
    advance(0.15);
    world().press(at);
    world().release(at);
  }
  void advance(double seconds) { world().advance(seconds); }
  std::string text(const std::string& target) { return Player(world()).text(target); }
  bool shown(const std::string& target) { return Player(world()).shown(target); }
  const std::string& scene() { return world().scene(); }

  // Lines of errors and events that contain the words.
  size_t logged(const std::string& words) {
    const std::lock_guard guard(logLock_);
    expected_.push_back(words);
    return static_cast<size_t>(
        std::ranges::count_if(errors_, [&](const std::string& line) { return line.find(words) != std::string::npos; }));
  }

 private:
  void end() {
    expectNoFaults();
    game_.reset();
  }
  void expectNoFaults() {
    if (!game_) return;
    const std::lock_guard guard(logLock_);
    for (; checked_ < errors_.size(); ++checked_) {
      const std::string& line = errors_[checked_];
      const auto holds = [&](const std::string& words) { return line.find(words) != std::string::npos; };
      const bool fault = holds("エラー詳細") || holds("no sound group") || std::ranges::any_of(world().faults(), holds);
      if (fault && std::ranges::none_of(expected_, holds)) ADD_FAILURE() << line;
    }
  }

  ScratchFolder folder_;
  std::mutex logLock_;
  std::vector<std::string> errors_, expected_;
  size_t checked_ = 0;
  std::unique_ptr<Game> game_;
};

}  // namespace mirewell
