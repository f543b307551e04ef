// The title: asks for the terms, warns when storage is short, and brings in the main scene behind a loading screen.
#pragma once

#include "engine/animation.h"
#include "engine/widgets.h"
#include "records/player_data.h"

namespace mirewell {

// Two of the sounds are offered as actions; the third is played from code, by TitleSceneManager
// when the start succeeds.
class TitleAudioDirector : public Component {
 public:
  void start() override;
  void Run_SE_Tap_Title();
  void Run_SE_Cancel_Title();
  void Run_SE_TapToStart_Title();
  ACTIONS(Run_SE_Tap_Title, Run_SE_Cancel_Title)
};
COMPONENT(TitleAudioDirector);

// Guards the start and carries it out. It needs the audio director for its sounds and reads the
// terms' answer afresh at each tap.
class TitleSceneManager : public Component {
 public:
  void onEnable() override;
  void TapToStart();
  void OKButton_ApplicationQuit();
  ACTIONS(TapToStart, OKButton_ApplicationQuit)

 private:
  Task<> NowLoading();

  Wired<TitleAudioDirector> audio{this};
  Wired<Object> titleCanvas{this, "TitleCanvas"}, nowLoadingCanvas{this, "nowLoadingCanvas"};
  Wired<Object> TermsConfirmWindow{this, "TermsConfirmWindow"}, TitleSomeError{this, "TitleSomeError"};
  Wired<Button> tapToStart{this, "tapToStart"};
  Wired<Animator> ani_tapToStart{this, "ani_tapToStart"}, ani_Loading{this, "ani_Loading"};
  // Set as loading begins and not set back, so later taps on this title do nothing.
  bool is_LoadStarting = false;
};
COMPONENT(TitleSceneManager);

// Answers the window that TitleSceneManager opens. Both are wired to the same window but do not
// call each other.
class TermsAndPrivacyDirector : public Component {
 public:
  void AgreeAllTerms() { decide(true); }
  void NotAgree() { decide(false); }
  ACTIONS(AgreeAllTerms, NotAgree)

 private:
  void decide(bool agreed);

  Wired<Object> TermsConfirmWindow{this, "TermsConfirmWindow"};
};
COMPONENT(TermsAndPrivacyDirector);

// Looks at the free space once, at the start; a shortage does not keep the player from going on.
class StorageChecker : public Component {
 public:
  void start() override;

 private:
  Wired<Object> storageCheckerScreen{this, "storageCheckerScreen"};
};
COMPONENT(StorageChecker);

}  // namespace mirewell
