#include "engine/world.h"

#include <algorithm>
#include <cmath>

#include "engine/dialog.h"
#include "engine/layout.h"
#include "engine/log.h"
#include "engine/scene.h"
#include "engine/widgets.h"

namespace mirewell {
namespace {

World* currentWorld = nullptr;

// A finger that moves further than this before it is lifted scrolls instead of pressing.
constexpr float dragThreshold = 24;
// What has been in sight for less was not what the player meant to tap. Who knows the way taps every 0.3 s, and what
// the tap before has opened must be ready by then.
constexpr double secondsToSee = 0.12;
// A press so soon after a tap, and so near it, may be the second half of a double tap.
constexpr double doubleTapSeconds = 0.35;
constexpr float doubleTapReach = 48;
// Who has tapped on through a story taps once too often, in the same place. So may who taps twice on a careful button.
constexpr double readOnSeconds = 1.5;
// A longer gap between two steps means that the computer has slept, not that it was busy.
constexpr Moment shortestSleep = 10 * msPerSecond;
// How long the app waits for its last saves when it closes.
constexpr double longestClosing = 10;

float distance(Vec a, Vec b) { return std::hypot(a.x - b.x, a.y - b.y); }

}  // namespace

World::World(Setting setting)
    : dataFolder(std::move(setting.dataFolder)),
      saveFolder(std::move(setting.saveFolder)),
      clock(setting.clock),
      tasks(clock),
      random(setting.seed),
      theme(Theme::load(dataFolder + "/data/theme.json")),
      phone(std::move(setting.phone)),
      sounds(std::move(setting.sounds)),
      fonts(std::move(setting.fonts)) {
  currentWorld = this;
  root_ = std::make_unique<Object>(*this, nullptr, "");
  root_->children_.push_back(std::make_unique<Object>(*this, root_.get(), ""));
  stage_ = root_->children_.back().get();
  root_->refreshLive();
}

World::~World() {
  tasks.finishPool();
  tasks.stop();
  stage_->clear();  // the screens leave before the managers that they use
  retired_.clear();
  root_.reset();
  currentWorld = nullptr;
}

World& World::current() { return *currentWorld; }

// --- scenes ----------------------------------------------------------------------------------------------------------

std::shared_ptr<SceneLoad> World::loadScene(const std::string& name) {
  next_ = std::make_shared<SceneLoad>(name);
  tasks.launch([](std::shared_ptr<SceneLoad> load, std::string folder) -> Task<> {
    load->file_ = co_await onPool([folder, scene = load->scene_] { return readScene(folder, scene); });
    load->ready_ = true;
  }(next_, dataFolder));
  return next_;
}

void World::openScene(const std::string& name) { show(readScene(dataFolder, name), name); }

void World::bringInNextScene() {
  if (!next_ || !next_->ready_ || !next_->allowed_) return;
  const auto load = std::exchange(next_, nullptr);
  show(load->file_, load->scene_);
}

void World::report(const std::vector<std::string>& faults) {
  for (const std::string& fault : faults) {
    if (std::ranges::find(faults_, fault) != faults_.end()) continue;
    faults_.push_back(fault);
    logError(fault);
  }
}

void World::show(const std::shared_ptr<SceneFile>& file, const std::string& name) {
  stage_->clear();
  stage_->hide();
  clock.setTimeScale(1);
  scene_ = name;
  std::vector<std::string> faults;
  buildScene(file, *stage_, faults);
  report(faults);
  stage_->show();
  if (onSceneLoaded) onSceneLoaded(name);
}

void World::forget(Object& object) {
  std::erase(leaving_, &object);
  if (!object.id_.empty()) std::erase(named_[object.id_], &object);
}

void World::loseSightOf(const Component& component) {
  if (touched_ == &component) letGo();
  if (writing_ == &component) writing_ = nullptr;
}

void World::forget(Component& component) {
  std::erase(starting_, &component);
  std::erase(updating_, &component);
  std::erase_if(listeners_, [&](const auto& listener) { return listener.first == &component; });
  if (touched_ == &component) touched_ = nullptr;  // it hears nothing any more
  loseSightOf(component);
}

// Whatever lay under it comes into sight, unless nobody has seen the cover.
void World::noticeEnd(const Object& cover) {
  const bool large = cover.box.w * cover.box.h > screenWidth * screenHeight / 2;
  if (large && cover.opacity > 0 && (cover.blocksTaps || cover.get<Touchable>())) uncovered_ = frames_;
}

// --- time ------------------------------------------------------------------------------------------------------------

void World::step() {
  if (background_) return;
  noticeSleep();
  clock.step();
  bringInNextScene();
  runStarts();
  tasks.step();
  runUpdates();
  removeLeftovers();
}

void World::noticeSleep() {
  const Moment before = std::exchange(awakeAt_, clock.now());
  if (awakeAt_ - before < shortestSleep) return;
  fallAsleep();
  wakeUp(0);
}

void World::advance(double seconds) {
  for (auto steps = std::lround(seconds * stepsPerSecond); steps > 0 && !quitting(); --steps) {
    step();
    frameShown();
  }
  tasks.finishPool();
}

// Every component that was shown has had its `onEnable` by now. Those that a `start` shows are started in the next
// step.
void World::runStarts() {
  for (Component* component : std::exchange(starting_, {})) {
    if (component->started_ || !component->enabled_) continue;
    component->started_ = true;
    logged([&] { component->start(); });
  }
}

void World::runUpdates() {
  for (size_t i = 0; i < updating_.size(); ++i) {
    Component& component = *updating_[i];
    if (component.started_ && component.enabled_) logged([&] { component.update(); });
  }
}

void World::removeLeftovers() {
  while (!leaving_.empty()) {
    Object& object = *leaving_.back();
    leaving_.pop_back();
    object.parent_->retire(object.parent_->takeChild(object));
  }
  if (!tasks.busy()) retired_.clear();
}

void World::listen(Component& owner, AppListener listener) { listeners_.push_back({&owner, std::move(listener)}); }

void World::toBackground() {
  phone->keepAwake(false);
  fallAsleep();
}

void World::fallAsleep() {
  if (background_) return;
  background_ = true;
  letGo();
  sounds->pauseAll(true);
  for (const auto& [owner, listener] : std::vector(listeners_)) {
    if (listener.background) listener.background(true);
  }
  tasks.collect();  // a save that was just asked for does not wait for the player's return
}

void World::loseFocus() {
  phone->keepAwake(false);
  letGo();
  for (const auto& [owner, listener] : std::vector(listeners_)) {
    if (listener.lostFocus) listener.lostFocus();
  }
}

void World::toFront(double secondsAway) {
  phone->keepAwake(true);
  wakeUp(secondsAway);
}

void World::wakeUp(double secondsAway) {
  if (!background_) return;
  background_ = false;
  clock.away(secondsAway);
  awakeAt_ = clock.now();
  sounds->pauseAll(false);
  tasks.endRealWaits();  // first, so that waits which the listeners begin are not ended too
  for (const auto& [owner, listener] : std::vector(listeners_)) {
    if (listener.background) listener.background(false);
  }
}

void World::close() {
  for (const auto& [owner, listener] : std::vector(listeners_)) {
    if (listener.quit) listener.quit();
  }
  const auto busy = [this] {
    return std::ranges::any_of(listeners_, [](const auto& entry) { return entry.second.busy && entry.second.busy(); });
  };
  for (int steps = 0; busy() && steps < longestClosing * stepsPerSecond; ++steps) {
    clock.step();
    tasks.finishPool();
    tasks.step();
  }
}

// --- the player ------------------------------------------------------------------------------------------------------

namespace {

struct Touched {
  Touchable* what = nullptr;
  bool covered = false;  // something that takes no touch lies on top
};

Touched touchedIn(const Object& object, Vec at) {
  if (!object.shown() || (object.clips && !object.box.contains(at))) return {};
  const auto& children = object.children();
  const auto own = [&]() -> Touchable* {
    auto* touchable = object.get<Touchable>();
    return touchable && touchable->takesTouch() ? touchable : nullptr;
  };
  for (auto child = children.rbegin(); child != children.rend(); ++child) {
    if ((*child)->floats) continue;
    const Touched hit = touchedIn(**child, at);
    if (hit.what) return hit;
    // What decorates a button or a list never takes its touches.
    if (hit.covered) return {own(), true};
  }
  if (!object.box.contains(at)) return {};
  return {own(), object.blocksTaps};
}

Scroll* scrollAround(const Object& object) {
  for (const Object* around = &object; around; around = around->parent()) {
    if (auto* scroll = around->get<Scroll>()) return scroll;
    if (around->floats) break;
  }
  return nullptr;
}

// A panel that is part of its screen marks its closing button with tag="back". Only one that a finger could reach
// counts.
Button* wayBackIn(const Object& object, World& world) {
  if (!object.shown()) return nullptr;
  if (object.tag == "back") {
    world.layOut();
    auto* button = object.get<Button>();
    return world.touchAt(object.box.centre()) == button ? button : nullptr;
  }
  for (const auto& child : object.children()) {
    if (Button* found = wayBackIn(*child, world)) return found;
  }
  return nullptr;
}

// The text fields that a finger could reach, in the order of their scene file.
void collectFields(const Object& object, World& world, std::vector<TextInput*>& fields) {
  if (!object.shown()) return;
  auto* field = object.get<TextInput>();
  if (field && world.touchAt(object.box.centre()) == field) fields.push_back(field);
  for (const auto& child : object.children()) collectFields(*child, world, fields);
}

}  // namespace

Touchable* World::touchAt(Vec at) {
  layOut();
  for (auto dialog = dialogs_.rbegin(); dialog != dialogs_.rend(); ++dialog) {
    if (const Touched hit = touchedIn((*dialog)->object(), at); hit.what || hit.covered) return hit.what;
  }
  return touchedIn(*root_, at).what;
}

void World::frameShown() {
  ++frames_;
  shownAt_.push_back(clock.realSeconds());
  for (; shownAt_.back() - shownAt_.front() >= secondsToSee; shownAt_.pop_front()) ++framesSeen_;
}

void World::lookAround() {
  framesSeen_ = ++frames_;
  shownAt_.clear();
  lastTap_.reset();
}

int64_t World::inSightSince(const Component& component) const { return std::max(component.newSince_, uncovered_); }

void World::letGo() {
  Touchable* touched = std::exchange(touched_, nullptr);
  if (touched) logged([&] { touched->cancelled(); });
}

void World::renew(Object& object) {
  for (const auto& component : object.components_) {
    component->newSince_ = frames_;
    if (touched_ == component.get()) letGo();
  }
  for (const auto& child : object.children_) renew(*child);
}

bool World::slipsOnto(const Touchable& touchable, Vec at) {
  if (!lastTap_ || distance(at, lastTap_->at) >= doubleTapReach) return false;
  if (lastTap_->on == &touchable && inSightSince(touchable) < lastTap_->frame) return false;
  const bool readOn = lastTap_->readsOn && !touchable.readsOn;
  // It costs one tap at most, so nobody meets a dead button.
  const bool strays = std::exchange(lastTap_->careful, false) && !touchable.careful;
  return clock.realSeconds() - lastTap_->when < (readOn || strays ? readOnSeconds : doubleTapSeconds);
}

void World::press(Vec at) {
  Touchable* touchable = touchAt(at);
  Scroll* list = touchable ? scrollAround(touchable->object()) : nullptr;
  if (list && list->flies()) renew(list->object());  // a finger stops it, on whatever row it lands
  const bool meant = touchable && !slipsOnto(*touchable, at) && inSightSince(*touchable) < framesSeen_;
  writing_ = nullptr;
  touched_ = meant ? touchable : list;  // a list can be scrolled by anything in it
  pressedAt_ = at;
  pressedWhen_ = clock.realSeconds();
  if (touched_) touched_->pressed(at);
}

void World::moveTo(Vec at) {
  if (!touched_) return;
  const Vec way = at - pressedAt_;
  Scroll* scroll = touched_->keepsDrag() ? nullptr : scrollAround(touched_->object());
  if (scroll && scroll != touched_ && std::abs(scroll->horizontal ? way.x : way.y) > dragThreshold) {
    touched_->cancelled();
    touched_ = scroll;
    scroll->pressed(pressedAt_);
  }
  touched_->dragged(at);
}

void World::release(Vec at) {
  Touchable* touched = std::exchange(touched_, nullptr);
  if (!touched) return;
  const bool taps = !dynamic_cast<Scroll*>(touched) && distance(pressedAt_, at) < doubleTapReach;
  if (taps) lastTap_ = Tap{at, pressedWhen_, frames_, touched, touched->readsOn, touched->careful};
  touched->released(at);
}

void World::wheel(Vec at, float turns) {
  constexpr float unitsATurn = 160;
  Touchable* touchable = touchAt(at);
  if (touchable && touchable->wheeled(turns)) return;
  if (Scroll* scroll = touchable ? scrollAround(touchable->object()) : nullptr) scroll->scrollBy(-turns * unitsATurn);
}

void World::typed(const std::string& text) {
  if (writing_) writing_->typed(text);
}

void World::key(Key key) {
  if (key == Key::NextField) return turnToField(1);
  if (key == Key::PreviousField) return turnToField(-1);
  if (key != Key::Back) return edit(key);
  if (!dialogs_.empty()) return dialogs_.back()->goBack();
  if (Button* wayBack = wayBackIn(*root_, *this)) return wayBack->tap();
  if (backLeavesApp && onLeave) onLeave();
}

void World::edit(Key key) {
  if (!writing_) return;
  if (key == Key::Erase) writing_->erase(-1);
  if (key == Key::Delete) writing_->erase(1);
  if (key == Key::Left) writing_->moveCaret(-1);
  if (key == Key::Right) writing_->moveCaret(1);
  if (key == Key::Home) writing_->caretToStart();
  if (key == Key::End) writing_->caretToEnd();
  if (key == Key::Paste) writing_->typed(phone->clipboard());
  if (key == Key::Enter) writing_ = nullptr;
}

// The first field follows the last.
void World::turnToField(int way) {
  std::vector<TextInput*> fields;
  layOut();
  collectFields(*root_, *this, fields);
  if (fields.empty()) return;
  if (way < 0) std::ranges::reverse(fields);
  auto next = std::ranges::find(fields, writing_);
  if (next != fields.end()) ++next;
  writing_ = next == fields.end() ? fields.front() : *next;
  writing_->caretToEnd();
}

// --- finding ---------------------------------------------------------------------------------------------------------

Object* World::find(const std::string& id) {
  const auto found = named_.find(id);
  if (found == named_.end() || found->second.empty()) return nullptr;
  const auto shown = std::ranges::find_if(found->second, &Object::shown);
  return shown == found->second.end() ? root_->find(id) : *shown;
}

namespace {

Object* findTag(Object& object, std::string_view tag) {
  if (!object.shown()) return nullptr;
  if (object.tag == tag) return &object;
  for (const auto& child : object.children()) {
    if (Object* found = findTag(*child, tag)) return found;
  }
  return nullptr;
}

}  // namespace

Object* World::findTagged(std::string_view tag) { return findTag(*root_, tag); }

// --- drawing ---------------------------------------------------------------------------------------------------------

void World::layOut() {
  constexpr Box screen{0, 0, screenWidth, screenHeight};
  mirewell::layOut(*root_, screen, 1, 1);
  for (const Dialog* dialog : dialogs_) mirewell::layOut(dialog->object(), screen, 1, 1);
}

namespace {

// A plate keeps its size in whole pixels wherever it stands, so a row may end one beyond its list.
Box clipOf(const Object& object) {
  constexpr float onePixel = 2;  // in a small window
  Box box = object.box;
  if (const auto* scroll = object.get<Scroll>()) (scroll->horizontal ? box.h : box.w) += onePixel;
  return box;
}

void drawTree(const Object& object, Painter& painter) {
  if (!object.shown() || object.opacity <= 0) return;
  for (const auto& component : object.components()) component->draw(painter);
  if (object.clips) painter.clip(clipOf(object));
  for (const auto& child : object.children()) {
    if (child->floats) continue;
    const Box seen = overlap(child->box, object.box);
    if (!object.clips || (seen.w > 0 && seen.h > 0)) drawTree(*child, painter);
  }
  if (object.clips) painter.unclip();
  for (const auto& component : object.components()) component->drawOver(painter);
}

}  // namespace

void World::draw(Painter& painter) {
  layOut();
  drawTree(*root_, painter);
  for (const Dialog* dialog : dialogs_) drawTree(dialog->object(), painter);
}

}  // namespace mirewell
