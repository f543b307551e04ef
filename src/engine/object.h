// The tree that a scene is made of. An object has a place on the screen and carries components; what it looks like and
// does comes from them.
//
// A component's life: `awake` once when it is made; `onEnable` at every showing, that is when the object and all its
// parents are shown; `start` once, before its first `update` and after every `onEnable` of that step; `update` each
// step while shown; `onDisable`; `onDestroy` at the end of the step in which it was removed. Its
// memory stays until all launched work has ended, so an operation that waits may go on using its screen.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/geometry.h"
#include "engine/task.h"

namespace mirewell {

class Attributes;
class Component;
class Object;
class Painter;
class World;

// An operation that a scene file can name.
struct Action {
  std::string_view name;
  std::function<void(Component&)> run;
};
using Actions = std::vector<Action>;

class Component {
 public:
  Component() = default;
  Component(const Component&) = delete;
  virtual ~Component();

  virtual void awake() {}
  // A failure in one of the following is logged and leaves the other components alone.
  virtual void onEnable() {}
  virtual void start() {}
  virtual void update() {}
  virtual void onDisable() {}
  virtual void onDestroy() {}

  // Takes the attributes that the scene file gives this component.
  virtual void configure(Attributes&) {}
  virtual void draw(Painter&) {}
  virtual void drawOver(Painter&) {}  // after the object's children
  // The height the component would like at this width, for places with size="auto".
  virtual float naturalHeight(float width) const;
  virtual const Actions& actions() const;

  Object& object() const { return *object_; }
  World& world() const;
  bool shown() const;

  // Work that ends for good when the object or one of its parents is hidden. It begins in `onEnable` or later, since a
  // component that is only awake is not shown yet.
  void routine(Task<> task);

 private:
  friend class Object;
  friend class World;
  friend class WiredBase;
  friend class SceneBuilder;
  void enable(bool on);

  Object* object_ = nullptr;
  std::vector<class WiredBase*> wires_;
  std::vector<Task<>> routines_;
  int64_t newSince_ = 0;  // the frame in which the player first sees it, as it is now
  bool updates_ = false, started_ = false, enabled_ = false;
};

// A link from a component to something in its scene, found by id when the scene is loaded: among the component's own
// children first, then further and further out. Without an id it finds the nearest component of the type.
class WiredBase {
 public:
  WiredBase(const WiredBase&) = delete;
  const std::string& id() const { return id_; }
  virtual bool connect(Object& from) = 0;

 protected:
  WiredBase(Component* owner, std::string id);
  ~WiredBase() = default;

 private:
  std::string id_;
};

template <class T>
class Wired final : public WiredBase {
 public:
  explicit Wired(Component* owner, std::string id = {}) : WiredBase(owner, std::move(id)) {}
  T* operator->() const { return found_; }
  T& operator*() const { return *found_; }
  bool connect(Object& from) override;

 private:
  T* found_ = nullptr;
};

// How an object shares its space among its children.
struct Arrangement {
  enum class Kind { Free, Row, Column, Grid };
  Kind kind = Kind::Free;
  float gap = 0, pad = 0;
  int columns = 1;
  float cellHeight = 0;  // a grid's rows; 0 shares the height
};

// An object's place among its siblings, and what animations do to it.
struct Place {
  Box at{0, 0, 1, 1};    // shares of the parent's box, where the parent arranges nothing
  float size = 0;        // a fixed length along a row or column
  float weight = 1;      // else its share of what is left
  bool natural = false;  // else as high as its content

  Vec shift;
  float zoom = 1, turn = 0, opacity = 1;
};

class Object {
 public:
  Object(World& world, Object* parent, std::string id);
  Object(const Object&) = delete;
  ~Object();

  World& world() const { return world_; }
  const std::string& id() const { return id_; }
  Object* parent() const { return parent_; }
  const std::vector<std::unique_ptr<Object>>& children() const { return children_; }

  void show(bool on = true);
  void hide() { show(false); }
  bool shown() const { return live_; }     // this and all its parents
  bool switchedOn() const { return on_; }  // this alone

  // Removal happens at the end of the step; until then the object is hidden.
  void remove();
  bool removed() const { return removed_; }
  void toFront();  // drawn last among its siblings
  // What it stands for: the thing that a row shows, the kind of price behind a button. When that changes under a finger
  // the tap is void, and the next one counts once the player has had time to see the new meaning.
  void standFor(const std::string& meaning);
  const std::string& meaning() const { return meaning_; }
  // Gives the object another parent; `keepPlace` leaves it where it stands on the screen.
  void moveTo(Object& parent, bool keepPlace);

  template <class T>
  T& add();
  template <class T>
  T* get() const;
  // For a maker that wakes the component itself, once everything around it stands.
  void add(std::unique_ptr<Component> component);
  const std::vector<std::unique_ptr<Component>>& components() const { return components_; }

  // The first object with this id, or component of this type, in this part of the tree.
  Object* find(std::string_view id);
  template <class T>
  T* findComponent(bool onlyShown = false);

  // Runs the operation on the nearest component upward that offers it. That none does is a fault: a caller who can do
  // without asks `offers` first.
  void act(std::string_view operation);
  bool offers(std::string_view operation) const;
  void expect(std::string_view operation) const;  // reports now what `act` would miss later; an empty name is none

  std::string tag;
  Place place;
  Arrangement arrangement;
  bool blocksTaps = false;
  bool clips = false;
  bool floats = false;  // covers the whole screen, above the tree, wherever it stands in it

  // Where it stands now, once the world has laid out the screen.
  Box box;
  float zoom = 1, opacity = 0;

 private:
  friend class World;
  friend class SceneBuilder;
  void setLive(bool live);
  void refreshLive();
  void wake(Component& component);
  void sayGoodbye();
  void clear();
  void retire(std::unique_ptr<Object> child);
  std::unique_ptr<Object> takeChild(Object& child);

  World& world_;
  std::string id_, meaning_;
  Object* parent_;
  std::vector<std::unique_ptr<Object>> children_;
  std::vector<std::unique_ptr<Component>> components_;
  bool on_ = true, live_ = false, removed_ = false, leaving_ = false;
};

// Hides it again on whatever way out, also when a routine ends early because its screen was closed.
class ShownForNow {
 public:
  explicit ShownForNow(Object& object) : object_(object) { object_.show(); }
  ShownForNow(const ShownForNow&) = delete;
  ~ShownForNow() { object_.hide(); }

 private:
  Object& object_;
};

// --- what scene files can name ---------------------------------------------------------------------------------------

using ComponentMaker = std::unique_ptr<Component> (*)();
bool registerComponent(std::string_view name, ComponentMaker make);
ComponentMaker componentMaker(std::string_view name);  // null for an unknown name

template <class T>
std::unique_ptr<Component> makeComponent();

#define COMPONENT(Type) \
  [[maybe_unused]] inline const bool registered##Type = ::mirewell::registerComponent(#Type, makeComponent<Type>)

// ACTIONS(Open, Close) lets a scene file's `tap` name these operations. One that returns a Task is launched.
#define ACTIONS(...)                                                                              \
  const ::mirewell::Actions& actions() const override {                                           \
    using Self = std::remove_cvref_t<decltype(*this)>;                                            \
    static const ::mirewell::Actions offeredActions{MIREWELL_EACH(MIREWELL_ACTION, __VA_ARGS__)}; \
    return offeredActions;                                                                        \
  }
#define MIREWELL_ACTION(name) ::mirewell::action<Self>(#name, &Self::name),

#define MIREWELL_PARENS ()
#define MIREWELL_EXPAND(...) MIREWELL_EXPAND3(MIREWELL_EXPAND3(MIREWELL_EXPAND3(MIREWELL_EXPAND3(__VA_ARGS__))))
#define MIREWELL_EXPAND3(...) MIREWELL_EXPAND2(MIREWELL_EXPAND2(MIREWELL_EXPAND2(MIREWELL_EXPAND2(__VA_ARGS__))))
#define MIREWELL_EXPAND2(...) MIREWELL_EXPAND1(MIREWELL_EXPAND1(MIREWELL_EXPAND1(MIREWELL_EXPAND1(__VA_ARGS__))))
#define MIREWELL_EXPAND1(...) __VA_ARGS__
#define MIREWELL_EACH(macro, ...) __VA_OPT__(MIREWELL_EXPAND(MIREWELL_EACH_STEP(macro, __VA_ARGS__)))
#define MIREWELL_EACH_STEP(macro, first, ...) \
  macro(first) __VA_OPT__(MIREWELL_EACH_AGAIN MIREWELL_PARENS(macro, __VA_ARGS__))
#define MIREWELL_EACH_AGAIN() MIREWELL_EACH_STEP

template <class Self, class Result, class Owner>
Action action(std::string_view name, Result (Owner::*operation)()) {
  return {name, [operation](Component& component) {
            auto& self = static_cast<Self&>(component);
            if constexpr (std::is_same_v<Result, Task<>>) {
              launch((self.*operation)());
            } else {
              (self.*operation)();
            }
          }};
}

// --- details ---------------------------------------------------------------------------------------------------------

template <class T>
T& Object::add() {
  auto component = makeComponent<T>();
  auto& made = static_cast<T&>(*component);
  add(std::move(component));
  wake(made);
  return made;
}

template <class T>
T* Object::get() const {
  for (const auto& component : components_) {
    if (auto* match = dynamic_cast<T*>(component.get())) return match;
  }
  return nullptr;
}

template <class T>
T* Object::findComponent(bool onlyShown) {
  if (onlyShown && !live_) return nullptr;
  if (T* own = get<T>()) return own;
  for (const auto& child : children_) {
    if (T* found = child->template findComponent<T>(onlyShown)) return found;
  }
  return nullptr;
}

// The object with this id that is nearest to `from`: below it, else below its parent, and so on outward.
Object* nearest(Object& from, const std::string& id);

template <class T>
bool Wired<T>::connect(Object& from) {
  if constexpr (std::is_same_v<T, Object>) {
    found_ = nearest(from, id());
  } else if (!id().empty()) {
    Object* named = nearest(from, id());
    found_ = named ? named->template get<T>() : nullptr;
  } else {
    for (Object* around = &from; around && !found_; around = around->parent()) {
      found_ = around->template findComponent<T>();
    }
  }
  return found_ != nullptr;
}

// Lets the world know at no cost which components want to be called each step.
template <class T>
constexpr bool hasUpdate = !std::is_same_v<decltype(&T::update), void (Component::*)()>;

void markUpdating(Component& component);

template <class T>
std::unique_ptr<Component> makeComponent() {
  auto component = std::make_unique<T>();
  if constexpr (hasUpdate<T>) markUpdating(*component);
  return component;
}

}  // namespace mirewell
