// The title: asks for the terms, warns when storage is short, and brings in the main scene behind a loading screen.
#pragma once

#include "core/player_data.h"
#include "engine/animation.h"
#include "engine/scene_singleton.h"
#include "engine/widgets.h"

namespace mirewell {

class TitleAudioDirector : public SceneSingleton<TitleAudioDirector> {
 public:
  static constexpr const char* typeName = "TitleAudioDirector";
  void start() override;
  void Run_SE_Tap_Title();
  void Run_SE_Cancel_Title();
  void Run_SE_TapToStart_Title();
  void Stop_TitleBGM();
  ACTIONS(Run_SE_Tap_Title, Run_SE_Cancel_Title)
};
COMPONENT(TitleAudioDirector);

class TitleSceneManager : public Component {
 public:
  void onEnable() override;
  void TapToStart();
  void OKButton_ApplicationQuit();
  void Button_CloseWindow();
  ACTIONS(TapToStart, OKButton_ApplicationQuit, Button_CloseWindow)

 private:
  Task<> NowLoading();

  Wired<Object> titleCanvas{this, "TitleCanvas"}, nowLoadingCanvas{this, "nowLoadingCanvas"};
  Wired<Object> titleSomeErrorScreen{this, "TitleSomeError"}, TermsConfirmWindow{this, "TermsConfirmWindow"};
  Wired<Button> tapToStart{this, "tapToStart"};
  Wired<Animator> ani_tapToStart{this, "ani_tapToStart"}, ani_Loading{this, "ani_Loading"};
  bool is_LoadStarting = false;
};
COMPONENT(TitleSceneManager);

class TermsAndPrivacyDirector : public Component {
 public:
  void AgreeAllTerms() { decide(true); }
  void NotAgree() { decide(false); }
  void OpenPrivacyPolicyWindow() { privacyPolicyWindow->show(); }
  void ClosePrivacyPolicyWindow() { privacyPolicyWindow->hide(); }
  void OpenServicesTermsWindow() { servicesTermsWindow->show(); }
  void CloseServicesTermsWindow() { servicesTermsWindow->hide(); }
  ACTIONS(AgreeAllTerms, NotAgree, OpenPrivacyPolicyWindow, ClosePrivacyPolicyWindow, OpenServicesTermsWindow,
          CloseServicesTermsWindow)

 private:
  void decide(bool agreed);

  Wired<Object> TermsConfirmWindow{this, "TermsConfirmWindow"};
  Wired<Object> privacyPolicyWindow{this, "privacyPolicyWindow"}, servicesTermsWindow{this, "servicesTermsWindow"};
};
COMPONENT(TermsAndPrivacyDirector);

class StorageChecker : public Component {
 public:
  void start() override;
  void ButtonCloseScreen() { storageCheckerScreen->hide(); }
  ACTIONS(ButtonCloseScreen)

 private:
  Wired<Object> storageCheckerScreen{this, "storageCheckerScreen"};
};
COMPONENT(StorageChecker);

}  // namespace mirewell
