// Plays the music that the uppermost screen names, and offers every sound of the game as an operation.
//
// A motion plays a sound by its operation, in a mark: {"at": 0.6, "call": "Run_SummonSE_CircleAndKirakira"}. A button
// names the group: <button sound="SE_Cancel">. Code plays an effect with world().sounds->play("SE_LevelUp"), and asks
// for music with object().act("Run_TD_Boss_BGM").
#pragma once

#include <string>
#include <vector>

#include "frame/canvas_director.h"

namespace mirewell {

class Audio_Director_MainScene : public Component {
 public:
  void start() override;
  void onDestroy() override;
  const Actions& actions() const override;

  // Begins to follow the shown screen. Until the opening comic calls this, the title's music goes on.
  void Run_ActiveCanvasJudgFromOpeningComic();

  // Fades over to a piece of a screen. Of the pieces that a screen can have, the one that was asked for last plays
  // there.
  void change(const std::string& piece);
  // Starts a piece at once, also while the game's time stands still. What a fight or a story plays goes on beside it.
  void playOver(const std::string& piece);
  // The screen goes back to its own music.
  void end(const std::string& piece, float seconds);

  void playEffect(const std::string& group);
  void stopEffects(const std::vector<std::string>& groups);
  void Run_SE_RetreatFromDungeon();
  // Tells how a fight has ended. The fight's music steps back for it and then fades up.
  void playFanfare(const std::string& group);

 private:
  Task<> ActiveCanvasJudg();
  void followScreen();
  void ask(const std::string& piece);
  void switchTo(const std::string& piece);
  Task<> playAfterPause(std::string piece);
  Task<> fadeUp();
  static void setFightMusic(float share);  // of what the player has chosen for music

  Wired<CanvasDirector> screens_{this};
  std::string switchedTo_;          // what `playOver` fades out
  std::vector<std::string> asked_;  // the latest stands last
  Task<> starting_;                 // the one switch under way
  Task<> returning_;                // from under the latest fanfare
  bool following_ = false;
};
COMPONENT(Audio_Director_MainScene);

}  // namespace mirewell
