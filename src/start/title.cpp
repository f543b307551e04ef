/*
 * Runs the title from its music to the change into the main scene. A tap to start passes several
 * gates: no load under way, an undamaged save and accepted terms; only then does the loading
 * coroutine take over. The terms' answer reaches the start through the saved record and not
 * through a call. The storage check stands apart and only warns.
 */
#include "start/title.h"

#include "core/loading_time.h"
#include "core/log_sink.h"
#include "engine/log.h"
#include "engine/world.h"
#include "frame/volume.h"
#include "records/others_data.h"

namespace mirewell {
namespace {

constexpr double secondsToLoadingScreen = 0.9;  // game time: the tap's animation
constexpr double shortestLoading = 1.0;         // real time
constexpr int64_t megabyte = 1 << 20;
// The product is beyond 32 bits, hence int64_t. The message in StorageChecker names 5000MB in its
// own text and has to change with this.
constexpr int64_t neededBytes = 5000 * megabyte;

}  // namespace

// --- sound -----------------------------------------------------------------------------------------------------------

void TitleAudioDirector::start() {
  // Set before the music starts, so that its first notes already have the right volume.
  LoadVolumeSet();
  world().sounds->play("BGM_Title");
  // Shared by all touchables, so it also holds for those made elsewhere until it is set again.
  Touchable::tapSound = "SE_Tap_Title";
}

void TitleAudioDirector::Run_SE_Tap_Title() { world().sounds->play("SE_Tap_Title"); }
void TitleAudioDirector::Run_SE_Cancel_Title() { world().sounds->play("SE_Cancel_Title"); }
void TitleAudioDirector::Run_SE_TapToStart_Title() { world().sounds->play("SE_TapToStart_Title"); }

// --- start -----------------------------------------------------------------------------------------------------------

void TitleSceneManager::onEnable() {
  world().backLeavesApp = true;
  tapToStart->setPressable(true);
  // NowLoading first waits in game time, which another time scale would stretch or stop.
  world().clock.setTimeScale(1);
  ani_tapToStart->Play("TapToStartWaiting");
  if (PlayerDataManager::Instance().IsSaveCorruptionDetected()) TitleSomeError->show();
}

void TitleSceneManager::TapToStart() {
  if (is_LoadStarting) return;
  // Asked before the terms, because with a damaged save the record read below may not have been
  // loaded.
  if (PlayerDataManager::Instance().IsSaveCorruptionDetected()) return TitleSomeError->show();
  if (!saved<OthersData>().is_AgreedTerms) {
    audio->Run_SE_Tap_Title();
    // Agreeing only closes this window and notes the answer; it takes another tap to start.
    TermsConfirmWindow->show();
    return;
  }
  audio->Run_SE_TapToStart_Title();
  ani_tapToStart->Play("TapToStart_StartLoading");
  tapToStart->setPressable(false);
  launch(NowLoading());
}

Task<> TitleSceneManager::NowLoading() {
  LoadingTimeReporter::MarkTitleToHomeStart();
  is_LoadStarting = true;
  co_await seconds(secondsToLoadingScreen);
  titleCanvas->hide();
  nowLoadingCanvas->show();
  ani_Loading->Play("NowLoading");
  // Loading begins before the wait, so the two overlap: a load of 0.4 seconds still shows its
  // screen for a full second, and a longer one is not delayed by a further second.
  const auto load = world().loadScene("MainScene");
  co_await realSeconds(shortestLoading);
  load->allow();
}

void TitleSceneManager::OKButton_ApplicationQuit() { world().quit(); }

// --- terms -----------------------------------------------------------------------------------------------------------

void TermsAndPrivacyDirector::decide(bool agreed) {
  TermsConfirmWindow->hide();
  // A refusal is stored as well and takes back an earlier consent.
  saved<OthersData>().is_AgreedTerms = agreed;
  saveSoon();
}

// --- storage ---------------------------------------------------------------------------------------------------------

void StorageChecker::start() {
  const int64_t free = world().phone->freeBytes();
  // Exactly 5000 MB is enough. The logged figure is rounded down, so just under that reads 4999.
  if (free >= neededBytes) return;
  logError("ユーザーID：" + logIdentity().userId + "さんの端末の空き容量は" + std::to_string(free / megabyte) +
           "MBです。5000MBに満たないため、警告を表示しました");
  storageCheckerScreen->show();
}

}  // namespace mirewell
