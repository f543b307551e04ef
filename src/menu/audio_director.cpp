/*
 * Chooses which music sounds, and turns named operations of the scene files into calls on the
 * director. Once the opening comic starts it, a loop looks at the uppermost screen every half
 * second of game time and switches to a piece that the screen lists. Pieces asked for go last into
 * asked_, where the loop prefers the latest; ending a piece takes it out again. A switch fades,
 * pauses and then plays, and starting_ holds the one under way.
 */
#include "menu/audio_director.h"

#include <algorithm>
#include <cmath>

#include "engine/widgets.h"
#include "engine/world.h"
#include "frame/volume.h"

namespace mirewell {
namespace {

// Must stay longer than the pause below: a check that came during the pause would find the new
// piece not yet sounding and start the pause over.
constexpr double choosingInterval = 0.5;  // game seconds
constexpr double pauseBetweenPieces = 0.1;
constexpr float fadeBetweenPieces = 0.7f, fadeUnderPiece = 0.5f;
constexpr double secondsOfFanfare = 4.2;  // real time
constexpr int stepsOfReturn = 2 * stepsPerSecond;
constexpr float shareUnderFanfare = 0.1f;
// What sounds where a fight ends. Whoever leaves under the fanfare hears the next screen's music as it always is.
constexpr const char* piecesOfFights[] = {"BGM_BattleDungeon", "BGM_WorldMap", "BGM_TD_Enemy", "BGM_TD_StrongEnemy",
                                          "BGM_TD_Boss"};

using Director = Audio_Director_MainScene;

// An operation of the scene files that runs one of the director's with these values.
template <class... Values>
Action cue(std::string_view name, void (Director::*run)(Values...),
           std::type_identity_t<std::decay_t<Values>>... values) {
  // The values are captured by copy as decayed types, so a literal becomes a std::string that the
  // action owns. The types come from the signature of run alone.
  return {name, [=](Component& director) { (static_cast<Director&>(director).*run)(values...); }};
}

Actions allOperations() {
  Actions list{
      cue("Run_ActiveCanvasJudgFromOpeningComic", &Director::Run_ActiveCanvasJudgFromOpeningComic),
      cue("Run_MainBGM", &Director::change, "BGM_Home"),
      cue("Run_BattleDungeonBGM", &Director::change, "BGM_BattleDungeon"),
      cue("Run_WorldMap_BGM", &Director::change, "BGM_WorldMap"),
      cue("Run_TD_Enemy_BGM", &Director::change, "BGM_TD_Enemy"),
      cue("Run_TD_StrongEnemy_BGM", &Director::change, "BGM_TD_StrongEnemy"),
      cue("Run_TD_Boss_BGM", &Director::change, "BGM_TD_Boss"),
      cue("Run_BGMforOrielAndVavad", &Director::playOver, "BGM_OrielAndVavad"),
      cue("FadeOut_BGMforOrielAndVavad", &Director::end, "BGM_OrielAndVavad", 1),
      cue("Run_BGM_TWScreenInBattle", &Director::playOver, "BGM_TWScreenInBattle"),
      cue("Run_BGM_TWResult", &Director::playOver, "BGM_TWResult"),
      cue("FadeOut_BGM_TWScreenInBattle", &Director::end, "BGM_TWScreenInBattle", 0.45f),
      cue("Stop_BGM_TWScreenInBattle", &Director::end, "BGM_TWScreenInBattle", 0),
      cue("ReturnToTWResult", &Director::end, "BGM_TWResult", 1),
      cue("Stop_TotalWarLoopSE", &Director::stopEffects, {"SE_TWFireAfter50thRank", "SE_TWBreakEvery10thRank"}),
      cue("Stop_AllSummonSE", &Director::stopEffects,
          {"SE_Door", "SE_DoorAndPromotion", "SE_DoorAndJerryfish", "SE_DoorAndFirework", "SE_CircleAndKirakira"}),
      cue("Run_SE_RetreatFromDungeon", &Director::Run_SE_RetreatFromDungeon),
      cue("Run_SE_BattleResult", &Director::playFanfare, "SE_BattleResult"),
      cue("Run_SE_WipeOut", &Director::playFanfare, "SE_WipeOut"),
      cue("Run_SE_TD_VictoryEffect", &Director::playFanfare, "TD_SE_VictoryEffect"),
  };
  // Effects get their operations from the sound table, so a new group under "SEVolume" needs no
  // line above.
  for (const SoundGroup& sound : soundGroups()) {
    if (sound.volume == "SEVolume") list.push_back(cue(sound.operation, &Director::playEffect, sound.name));
  }
  return list;
}

}  // namespace

const Actions& Audio_Director_MainScene::actions() const {
  static const Actions all = allOperations();
  return all;
}

// --- life ------------------------------------------------------------------------------------------------------------

void Audio_Director_MainScene::start() {
  Touchable::tapSound = "SE_Tap";
  LoadVolumeSet();
}

void Audio_Director_MainScene::onDestroy() { Touchable::tapSound.clear(); }

void Audio_Director_MainScene::Run_ActiveCanvasJudgFromOpeningComic() {
  // A second call finds true and starts no second loop.
  if (!std::exchange(following_, true)) routine(ActiveCanvasJudg());
}

// --- music -----------------------------------------------------------------------------------------------------------

Task<> Audio_Director_MainScene::ActiveCanvasJudg() {
  while (true) {
    followScreen();
    co_await seconds(choosingInterval);
  }
}

void Audio_Director_MainScene::followScreen() {
  const MainScreen* screen = screens_->uppermost();
  if (!screen || screen->music.empty()) return;
  // Searched from the latest request backwards: with A, B and C asked for in this order and a
  // screen that lists A and B, B plays. With no match the screen's first piece does.
  const auto latest = std::find_first_of(asked_.rbegin(), asked_.rend(), screen->music.begin(), screen->music.end());
  switchTo(latest == asked_.rend() ? screen->music.front() : *latest);
}

void Audio_Director_MainScene::change(const std::string& piece) {
  ask(piece);
  switchTo(piece);
}

void Audio_Director_MainScene::playOver(const std::string& piece) {
  ask(piece);
  // Drops a switch still in its pause, whose piece would otherwise come in over this one.
  starting_ = {};
  if (!switchedTo_.empty()) world().sounds->fadeOut(switchedTo_, fadeUnderPiece);
  world().sounds->play(piece);
}

void Audio_Director_MainScene::end(const std::string& piece, float seconds) {
  // Forgotten first, or the next check could choose the piece again.
  std::erase(asked_, piece);
  world().sounds->fadeOut(piece, seconds);
}

void Audio_Director_MainScene::ask(const std::string& piece) {
  // Keeps each name once, so repeated requests do not lengthen the list.
  std::erase(asked_, piece);
  asked_.push_back(piece);
}

void Audio_Director_MainScene::switchTo(const std::string& piece) {
  // Without this, the half-second check would restart the music each time.
  if (world().sounds->sounding(piece)) return;
  // All music is faded, not just switchedTo_, as a piece from playOver is not recorded there.
  for (const SoundGroup& other : soundGroups()) {
    if (other.isMusic()) world().sounds->fadeOut(other.name, fadeBetweenPieces);
  }
  switchedTo_ = piece;
  starting_ = playAfterPause(piece);
}

// The piece is taken by value because the caller's string may be gone or changed when the pause
// ends.
Task<> Audio_Director_MainScene::playAfterPause(std::string piece) {
  co_await seconds(pauseBetweenPieces);
  world().sounds->play(piece);
}

// --- effects ---------------------------------------------------------------------------------------------------------

void Audio_Director_MainScene::playEffect(const std::string& group) { world().sounds->play(group); }

void Audio_Director_MainScene::stopEffects(const std::vector<std::string>& groups) {
  for (const std::string& group : groups) world().sounds->stop(group);
}

void Audio_Director_MainScene::Run_SE_RetreatFromDungeon() {
  change("BGM_Home");
  playEffect("SE_RetreatFromDungeon");
}

void Audio_Director_MainScene::playFanfare(const std::string& group) {
  playEffect(group);
  setFightMusic(shareUnderFanfare);
  // Replaces a rise still under way from an earlier fanfare, which would otherwise lift the music
  // under this one.
  returning_ = fadeUp();
}

Task<> Audio_Director_MainScene::fadeUp() {
  co_await realSeconds(secondsOfFanfare);
  for (int step = 1; step <= stepsOfReturn; ++step) {
    co_await nextStep();
    // The share grows by an equal factor at each step: from 0.1 through about 0.32 halfway to 1 at
    // the last. The cast matters, as an integer quotient would be 0 until the last step.
    setFightMusic(std::pow(shareUnderFanfare, 1 - static_cast<float>(step) / stepsOfReturn));
  }
}

void Audio_Director_MainScene::setFightMusic(float share) {
  for (const char* piece : piecesOfFights) setVolumeShare(piece, share);
}

}  // namespace mirewell
