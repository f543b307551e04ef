// Measures two waits of the player and reports each once as an event: from the title's tap to the first picture of the
// main scene, and from the start of the back-end client to the first login.
#pragma once

namespace mirewell {

class World;

struct LoadingTimeReporter {
  static void RegisterSceneLoadedHook(World& world);  // once, before the first scene

  static void MarkTitleToHomeStart();
  // At the start of the app, not after a return from the background.
  static void MarkServerConnectStart();
  static void ReportServerConnectComplete();  // at every login
};

}  // namespace mirewell
