// The running game: its clock, its tasks, the tree of what is on the screen, and the device it runs on.
#pragma once

#include <atomic>
#include <deque>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/clock.h"
#include "engine/object.h"
#include "engine/painter.h"
#include "engine/phone.h"
#include "engine/random.h"
#include "engine/sounds.h"
#include "engine/task.h"
#include "engine/theme.h"

namespace mirewell {

class Dialog;
class Touchable;

// What the world is given to run with.
struct Setting {
  std::string dataFolder;  // holds data/ and scenes/
  std::string saveFolder;
  Clock clock;
  uint64_t seed = 1;
  std::unique_ptr<Phone> phone;
  std::unique_ptr<Sounds> sounds;
  std::shared_ptr<Fonts> fonts;
};

// A scene on its way in. It is read in the background and takes the old one's place only when it is allowed to.
class SceneLoad {
 public:
  explicit SceneLoad(std::string scene) : scene_(std::move(scene)) {}
  const std::string& scene() const { return scene_; }
  void allow() { allowed_ = true; }

 private:
  friend class World;
  std::string scene_;
  std::shared_ptr<struct SceneFile> file_;
  bool ready_ = false, allowed_ = false;
};

class World {
 public:
  explicit World(Setting setting);
  ~World();
  static World& current();

  const std::string dataFolder, saveFolder;
  Clock clock;
  Tasks tasks;
  Random random;
  const Theme theme;
  const std::unique_ptr<Phone> phone;
  const std::unique_ptr<Sounds> sounds;
  const std::shared_ptr<Fonts> fonts;

  // --- scenes ---
  std::shared_ptr<SceneLoad> loadScene(const std::string& name);
  // Reads and shows it at once. For the start of the game: a screen that called this would pull away its own ground.
  void openScene(const std::string& name);
  const std::string& scene() const { return scene_; }
  std::function<void(const std::string& scene)> onSceneLoaded;
  // What scene files and code have named so far, but nothing answers to. Each is also logged.
  const std::vector<std::string>& faults() const { return faults_; }
  void report(const std::vector<std::string>& faults);

  // --- time ---
  void step();
  void advance(double seconds);  // many steps at once, for tests and driven games
  // The phone's pause: nothing moves until the player is back. A computer that has slept gives no such notice, so a
  // step that finds the clock far ahead goes there and back first.
  void toBackground();
  void toFront(double secondsAway = 0);
  void loseFocus();  // the player turns to another window: the game goes on, but the device may sleep
  bool inBackground() const { return background_; }
  // The app's end: components hear it, then saves under way are finished.
  void quit() { quitting_ = true; }
  bool quitting() const { return quitting_ || toldToEnd; }
  static inline std::atomic<bool> toldToEnd = false;  // from outside; a signal's handler may set it
  void close();                                       // what the app does last

  struct AppListener {  // what a component can hear of the app's life
    std::function<void(bool background)> background;
    std::function<void()> lostFocus;
    std::function<void()> quit;
    std::function<bool()> busy;  // true holds the app open a little longer, as a save under way does
  };
  void listen(Component& owner, AppListener listener);

  // --- the player ---
  // A tap means what the player has seen under the finger. So nothing takes one before it has been in sight for a
  // moment: neither what has just appeared or was uncovered, nor what has come to stand for something else. Right where
  // the last tap was that takes longer, since a double tap looks the same there as two that were meant, and longest
  // after a story's last tap. A button that stands can be tapped as fast as one likes.
  void press(Vec at);
  void moveTo(Vec at);
  void release(Vec at);
  void lookAround();                // the player has seen all that is in sight, however new it is
  void wheel(Vec at, float turns);  // scrolls what is under the pointer
  void typed(const std::string& text);
  enum class Key { Back, Enter, NextField, PreviousField, Erase, Delete, Left, Right, Home, End, Paste };
  void key(Key key);
  // The phone's back button closes the uppermost window. Without one it leaves the app, while this is set; a left
  // app lives on behind the others.
  bool backLeavesApp = false;
  std::function<void()> onLeave;
  // What a finger at this place would touch.
  Touchable* touchAt(Vec at);

  // --- finding ---
  Object& root() { return *root_; }
  Object* find(const std::string& id);       // the first shown one, else the first
  Object* findTagged(std::string_view tag);  // the first shown one
  template <class T>
  T* findComponent() {
    return root_->findComponent<T>(true);
  }

  void layOut();
  void draw(Painter& painter);
  void frameShown();  // after each frame that the player gets to see

  static void markUpdating(Component& component) { component.updates_ = true; }

 private:
  friend class Component;
  friend class Object;
  friend class Dialog;
  friend class TextInput;
  friend Object* nearest(Object& from, const std::string& id);

  struct Tap {
    Vec at;
    double when = 0;    // real seconds, at its press
    int64_t frame = 0;  // how many had been shown
    const Touchable* on = nullptr;
    bool readsOn = false, careful = false;
  };

  void noticeSleep();
  void fallAsleep();
  void wakeUp(double secondsAway);
  int64_t inSightSince(const Component& component) const;
  bool slipsOnto(const Touchable& touchable, Vec at);
  void letGo();
  void renew(Object& object);
  void noticeEnd(const Object& cover);
  void edit(Key key);
  void turnToField(int way);
  void bringInNextScene();
  void show(const std::shared_ptr<struct SceneFile>& file, const std::string& name);
  void runStarts();
  void runUpdates();
  void removeLeftovers();
  void loseSightOf(const Component& component);
  void forget(Component& component);
  void forget(Object& object);

  std::unordered_map<std::string, std::vector<Object*>> named_;
  std::vector<Component*> starting_, updating_;
  std::vector<Object*> leaving_;
  std::vector<Dialog*> dialogs_;  // the open ones, the uppermost last
  std::vector<std::unique_ptr<Object>> retired_;
  std::vector<std::pair<Component*, AppListener>> listeners_;
  std::shared_ptr<SceneLoad> next_;
  std::vector<std::string> faults_;
  std::string scene_;
  int64_t frames_ = 0, framesSeen_ = 0;  // shown so far; those of them that the player has had time to take in
  int64_t uncovered_ = 0;                // the frame in which a window or screen last went away from over the others
  std::deque<double> shownAt_;           // the real seconds of the frames in between
  Touchable* touched_ = nullptr;
  Vec pressedAt_;
  double pressedWhen_ = 0;
  std::optional<Tap> lastTap_;
  Moment awakeAt_ = clock.now();
  class TextInput* writing_ = nullptr;
  bool background_ = false, quitting_ = false;
  std::unique_ptr<Object> root_;
  Object* stage_ = nullptr;
};

}  // namespace mirewell
