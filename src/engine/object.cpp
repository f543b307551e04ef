#include "engine/object.h"

#include <algorithm>
#include <map>

#include "engine/world.h"

namespace mirewell {
namespace {

std::map<std::string_view, ComponentMaker>& makers() {
  static std::map<std::string_view, ComponentMaker> all;
  return all;
}

// How many parents up from `object` stands `ancestor`; -1 when it is none.
int heightOf(const Object& ancestor, const Object* object) {
  int height = 0;
  for (; object && object != &ancestor; object = object->parent()) ++height;
  return object ? height : -1;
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

void Component::routine(Task<> task) {
  if (!shown()) {
    world().tasks.end(std::move(task));
    return;
  }
  std::erase_if(routines_, [](const Task<>& old) { return old.done(); });
  routines_.push_back(logged(std::move(task)));
}

WiredBase::WiredBase(Component* owner, std::string id) : id_(std::move(id)) { owner->wires_.push_back(this); }

Object::Object(World& world, Object* parent, std::string id) : world_(world), id_(std::move(id)), parent_(parent) {
  if (!id_.empty()) world_.named_[id_].push_back(this);
}

Object::~Object() {
  for (const auto& component : components_) {
    component->onDestroy();
    world_.forget(*component);
  }
  children_.clear();
  if (!id_.empty()) std::erase(world_.named_[id_], this);
}

void Object::show(bool on) {
  on_ = on;
  refreshLive();
}

void Object::refreshLive() { setLive(on_ && !removed_ && (!parent_ || parent_->live_)); }

// Components may show, hide and add things while they hear of it, so nothing here holds on to an iterator, and a change
// that overtakes this one ends it.
void Object::setLive(bool live) {
  if (live == live_) return;
  live_ = live;
  for (size_t i = 0; i < components_.size() && live_ == live; ++i) {
    Component& component = *components_[i];
    if (live) {
      if (!component.started_) world_.starting_.push_back(&component);
      component.onEnable();
    } else {
      component.onDisable();
      for (Task<>& routine : std::exchange(component.routines_, {})) world_.tasks.end(std::move(routine));
    }
  }
  for (size_t i = 0; i < children_.size() && live_ == live; ++i) children_[i]->refreshLive();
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
  std::rotate(self, self + 1, siblings.end());
}

void Object::toBack() {
  auto& siblings = parent_->children_;
  const auto self = std::ranges::find(siblings, this, &std::unique_ptr<Object>::get);
  std::rotate(siblings.begin(), self, self + 1);
}

std::unique_ptr<Object> Object::takeChild(Object& child) {
  const auto found = std::ranges::find(children_, &child, &std::unique_ptr<Object>::get);
  auto taken = std::move(*found);
  children_.erase(found);
  return taken;
}

void Object::moveTo(Object& parent, bool keepPlace) {
  const Box stood = box;
  parent.children_.push_back(parent_->takeChild(*this));
  parent_ = &parent;
  if (keepPlace && parent.box.w > 0 && parent.box.h > 0) {
    place.at = {(stood.x - parent.box.x) / parent.box.w, (stood.y - parent.box.y) / parent.box.h,
                stood.w / parent.box.w, stood.h / parent.box.h};
    place.shift = {};
  }
  refreshLive();
}

void Object::add(std::unique_ptr<Component> made) {
  Component& component = *made;
  component.object_ = this;
  components_.push_back(std::move(made));
  if (component.updates_) world_.updating_.push_back(&component);
  if (!live_) return;
  world_.starting_.push_back(&component);
  component.awake();
  component.onEnable();
}

void Object::removeComponent(Component& component) {
  if (live_) component.onDisable();
  component.onDestroy();
  world_.forget(component);
  std::erase_if(components_, [&](const auto& own) { return own.get() == &component; });
}

Object* Object::find(std::string_view id) {
  const auto named = world_.named_.find(std::string(id));
  if (named == world_.named_.end()) return nullptr;
  for (Object* candidate : named->second) {
    if (heightOf(*this, candidate) >= 0) return candidate;
  }
  return nullptr;
}

Object* nearest(Object& from, const std::string& id) {
  const auto named = from.world().named_.find(id);
  if (named == from.world().named_.end()) return nullptr;
  for (Object* around = &from; around; around = around->parent()) {
    for (Object* candidate : named->second) {
      if (heightOf(*around, candidate) >= 0) return candidate;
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

bool Object::act(std::string_view operation) {
  for (Object* object = this; object; object = object->parent_) {
    for (const auto& component : object->components_) {
      if (const Action* action = offered(*component, operation)) {
        action->run(*component);
        return true;
      }
    }
  }
  return false;
}

void markUpdating(Component& component) { World::markUpdating(component); }

}  // namespace mirewell
