/*
 * Keeps the tree of objects in step with what is shown. Showing, hiding, removing and moving end
 * in refreshLive, which works out whether an object is live and passes a change through setLive to
 * its components and then to its children. Lookups by id start from the world's table of named
 * objects and climb the parents to see who belongs where. Removal goes in stages: an object is
 * hidden first, then hears its goodbye, and its memory goes last, with the world holding the lists
 * of leaving and retired objects.
 */
#include "engine/object.h"

#include <algorithm>
#include <map>

#include "engine/world.h"

namespace mirewell {
namespace {

// Created at the first call, because components register from initialisers in other source files,
// whose order is not fixed. The keys are views, so a registered name must live as long as the
// program, as the literal from COMPONENT does.
std::map<std::string_view, ComponentMaker>& makers() {
  static std::map<std::string_view, ComponentMaker> all;
  return all;
}

// Whether `object` belongs to this part of the tree, and is not on its way out.
bool holds(const Object& part, const Object* object) {
  while (object && object != &part && !object->removed()) object = object->parent();
  return object == &part;
}

}  // namespace

bool registerComponent(std::string_view name, ComponentMaker make) { return makers().emplace(name, make).second; }

ComponentMaker componentMaker(std::string_view name) {
  const auto found = makers().find(name);
  return found == makers().end() ? nullptr : found->second;
}

Component::~Component() = default;

float Component::naturalHeight(float) const { return 0; }

const Actions& Component::actions() const {
  static const Actions none;
  return none;
}

World& Component::world() const { return object_->world(); }

bool Component::shown() const { return object_->shown(); }

// Finished routines are swept out when the next one comes. While the object is hidden, the task
// goes straight to the world to be ended.
void Component::routine(Task<> task) {
  Task<> work = logged(std::move(task));
  if (!shown()) return world().tasks.end(std::move(work));
  std::erase_if(routines_, [](const Task<>& old) { return old.done(); });
  routines_.push_back(std::move(work));
}

void Component::enable(bool on) {
  if (on == enabled_) return;
  enabled_ = on;
  if (on) {
    newSince_ = world().frames_;
    if (!started_) world().starting_.push_back(this);
    logged([this] { onEnable(); });
    return;
  }
  world().loseSightOf(*this);
  // Taken out first, so that this list stays still while onDisable and the ending tasks run code
  // of their own.
  auto routines = std::exchange(routines_, {});
  logged([this] { onDisable(); });
  for (Task<>& routine : routines) world().tasks.end(std::move(routine));
}

WiredBase::WiredBase(Component* owner, std::string id) : id_(std::move(id)) { owner->wires_.push_back(this); }

Object::Object(World& world, Object* parent, std::string id) : world_(world), id_(std::move(id)), parent_(parent) {
  if (!id_.empty()) world_.named_[id_].push_back(this);
}

Object::~Object() {
  sayGoodbye();
  // Left to themselves the members would go in reverse order, components before children. Clearing
  // here lets the children go while this object's components still exist.
  children_.clear();
  world_.forget(*this);
}

// Every component below hears of the end while all the others still stand.
void Object::sayGoodbye() {
  if (std::exchange(leaving_, true)) return;
  std::erase(world_.leaving_, this);
  for (const auto& component : components_) {
    logged([&] { component->onDestroy(); });
    world_.forget(*component);
  }
  for (const auto& child : children_) child->sayGoodbye();
}

void Object::clear() {
  // Separate passes, so that the children are hidden before the first goodbye, and the goodbyes
  // are said before the first child leaves the tree. Indices survive handlers that add children.
  for (size_t i = 0; i < children_.size(); ++i) children_[i]->hide();
  for (size_t i = 0; i < children_.size(); ++i) children_[i]->sayGoodbye();
  for (auto& child : std::exchange(children_, {})) retire(std::move(child));
}

// Takes the object out of the scene but keeps its memory, since launched work may still use it.
void Object::retire(std::unique_ptr<Object> child) {
  child->removed_ = true;
  child->sayGoodbye();
  world_.retired_.push_back(std::move(child));
}

void Object::show(bool on) {
  on_ = on;
  refreshLive();
}

void Object::refreshLive() { setLive(on_ && !removed_ && (!parent_ || parent_->live_)); }

// Components may show, hide, add and reorder things while they hear of it, so nothing here holds on to an iterator, and
// a change that overtakes this one ends it.
void Object::setLive(bool live) {
  if (live == live_) return;
  live_ = live;
  if (live) {
    opacity = 0;  // until the first frame
  } else {
    world_.noticeEnd(*this);
  }
  // If onEnable of the second of three components hides the object, the inner call disables the
  // first two, the third was never enabled, and this loop stops.
  for (size_t i = 0; i < components_.size() && live_ == live; ++i) components_[i]->enable(live);
  std::vector<Object*> children;
  for (const auto& child : children_) children.push_back(child.get());
  for (size_t i = 0; i < children.size() && live_ == live; ++i) children[i]->refreshLive();
}

void Object::remove() {
  if (removed_) return;
  removed_ = true;
  refreshLive();
  world_.leaving_.push_back(this);
}

void Object::toFront() {
  auto& siblings = parent_->children_;
  const auto self = std::ranges::find(siblings, this, &std::unique_ptr<Object>::get);
  if (self != siblings.end()) std::rotate(self, self + 1, siblings.end());
}

void Object::standFor(const std::string& meaning) {
  if (meaning == meaning_) return;
  meaning_ = meaning;
  world_.renew(*this);
}

std::unique_ptr<Object> Object::takeChild(Object& child) {
  const auto found = std::ranges::find(children_, &child, &std::unique_ptr<Object>::get);
  auto taken = std::move(*found);
  children_.erase(found);
  return taken;
}

void Object::moveTo(Object& parent, bool keepPlace) {
  parent.children_.push_back(parent_->takeChild(*this));
  parent_ = &parent;
  // Shares are measured against the new parent's padded box. With that box 1000 by 500 at the
  // origin, and an object at 100, 100 sized 200 by 100 under zoom 2, the middle is 200, 150 and
  // the unzoomed size 100 by 50, so `at` becomes 0.15, 0.25, 0.1, 0.1.
  const Box inner = parent.box.inset(parent.arrangement.pad * parent.zoom);
  if (keepPlace && inner.w > 0 && inner.h > 0 && place.zoom > 0) {
    const Vec middle = box.centre();
    const float width = box.w / place.zoom, height = box.h / place.zoom;  // the layout zooms it again
    place.at = {(middle.x - width / 2 - inner.x) / inner.w, (middle.y - height / 2 - inner.y) / inner.h,
                width / inner.w, height / inner.h};
    place.shift = {};
  }
  refreshLive();
}

void Object::add(std::unique_ptr<Component> made) {
  Component& component = *made;
  component.object_ = this;
  components_.push_back(std::move(made));
  if (component.updates_) world_.updating_.push_back(&component);
}

// Wires come first because awake may already use them; enabling comes last, and only if the object
// is on show.
void Object::wake(Component& component) {
  std::vector<std::string> faults;
  for (WiredBase* wire : component.wires_) {
    if (!wire->connect(*this)) faults.push_back("a component of \"" + id_ + "\" finds no \"" + wire->id() + "\"");
  }
  world_.report(faults);
  logged([&] { component.awake(); });
  if (live_) component.enable(true);
}

Object* Object::find(std::string_view id) {
  const auto named = world_.named_.find(std::string(id));
  if (named == world_.named_.end()) return nullptr;
  for (Object* candidate : named->second) {
    if (holds(*this, candidate)) return candidate;
  }
  return nullptr;
}

// Of two dialogs that each hold a "close", a component finds the one in its own dialog, since a
// wider circle is tried only after the narrower one gave nothing.
Object* nearest(Object& from, const std::string& id) {
  const auto named = from.world().named_.find(id);
  if (named == from.world().named_.end()) return nullptr;
  for (Object* around = &from; around; around = around->parent()) {
    for (Object* candidate : named->second) {
      if (holds(*around, candidate)) return candidate;
    }
  }
  return nullptr;
}

namespace {

const Action* offered(const Component& component, std::string_view operation) {
  const auto& actions = component.actions();
  const auto found = std::ranges::find(actions, operation, &Action::name);
  return found == actions.end() ? nullptr : &*found;
}

}  // namespace

bool Object::offers(std::string_view operation) const {
  for (const Object* object = this; object; object = object->parent_) {
    for (const auto& component : object->components_) {
      if (offered(*component, operation)) return true;
    }
  }
  return false;
}

// The first offer ends the search, even if the operation fails and is logged. The loops touch
// nothing of the tree after it ran, so it may change the tree.
void Object::act(std::string_view operation) {
  for (Object* object = this; object; object = object->parent_) {
    for (const auto& component : object->components_) {
      if (const Action* action = offered(*component, operation)) {
        logged([&] { action->run(*component); });
        return;
      }
    }
  }
  expect(operation);
}

void Object::expect(std::string_view operation) const {
  if (operation.empty() || offers(operation)) return;
  world_.report({"nothing offers the operation \"" + std::string(operation) + "\""});
}

// Lets makeComponent in the header reach World, which is only declared there.
void markUpdating(Component& component) { World::markUpdating(component); }

}  // namespace mirewell
