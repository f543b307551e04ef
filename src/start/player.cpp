/*
 * Turns a target's name into an object and acts on it through the world as a finger would. Actions
 * go through `reach`, which finds the shown object, scrolls it into sight and makes sure that a
 * touch there would really meet it; what fails on the way is thrown as NotPossible. Reading needs
 * only `findShown`, so covered or dead things can still be read. Finding, reading and listing
 * share one walk over the shown objects, whose order gives "#" its meaning.
 */
#include "start/player.h"

#include <algorithm>
#include <functional>

namespace mirewell {
namespace {

// Visits an object before its children and the children in their order. A hidden object ends the
// walk there, whatever lies below it.
void visitShown(Object& object, const std::function<void(Object&)>& visit) {
  if (!object.shown()) return;
  visit(object);
  for (size_t i = 0; i < object.children().size(); ++i) visitShown(*object.children()[i], visit);
}

// One object can answer to several names: its id and each operation of its touchable.
bool answersTo(const Object& object, const std::string& name) {
  if (object.id() == name) return true;
  const auto* touchable = object.get<Touchable>();
  return touchable && std::ranges::count(touchable->operations(), name) > 0;
}

// Line breaks turn into spaces, since the driven game must answer with one line.
std::string wordsIn(Object& object) {
  std::string words;
  visitShown(object, [&](Object& part) {
    const auto* text = part.get<Text>();
    if (text && !text->text().empty()) words += (words.empty() ? "" : " ") + text->text();
    if (const auto* input = part.get<TextInput>()) words += input->text();
    if (const auto* slider = part.get<Slider>()) words += std::to_string(slider->value());
    if (const auto* toggle = part.get<Toggle>()) words += toggle->on() ? "on" : "off";
  });
  std::ranges::replace(words, '\n', ' ');
  return words;
}

std::string nameOf(const Object& object) {
  if (!object.id().empty()) return object.id();
  const auto* touchable = object.get<Touchable>();
  return touchable && !touchable->operations().empty() ? touchable->operations().front() : "";
}

}  // namespace

Object* Player::find(const std::string& target, bool onlyShown) {
  const size_t mark = target.rfind('#');
  const std::string name = target.substr(0, mark);
  // For "row#3" this starts at 3 and falls by one at each match, so the third match is taken. No
  // number, or one that cannot be read, means the first.
  size_t wanted = mark == std::string::npos ? 1 : static_cast<size_t>(std::max(1, std::atoi(&target[mark + 1])));
  Object* found = nullptr;
  visitShown(world_.root(), [&](Object& object) {
    if (!found && answersTo(object, name) && --wanted == 0) found = &object;
  });
  // The fallback looks for the bare name, without its number, and serves to tell hidden things
  // from unknown ones.
  return found || onlyShown ? found : world_.find(name);
}

Object& Player::findShown(const std::string& target) {
  if (Object* object = find(target, true)) return *object;
  throw NotPossible(find(target, false) ? "\"" + target + "\" is hidden" : "nothing is called \"" + target + "\"");
}

// Scrolls until the object's middle can be seen, as a player would.
Vec Player::bringIntoSight(Object& object) {
  // Boxes are measured below, so the layout has to be current here and again after each scroll.
  world_.layOut();
  // Goes outwards from the nearest list, as an inner list may itself lie out of sight in an outer
  // one. What floats ends the search.
  for (Object* around = object.parent(); around && !around->floats; around = around->parent()) {
    auto* scroll = around->get<Scroll>();
    if (!scroll || around->box.contains(object.box.centre())) continue;
    const Vec way = object.box.centre() - around->box.centre();
    // Boxes are measured after zooming, the scroll before it: a middle 300 too low at a zoom of 2
    // needs a scroll of 150.
    scroll->scrollBy((scroll->horizontal ? way.x : way.y) / around->zoom);
    world_.layOut();
  }
  return object.box.centre();
}

template <class T>
T& Player::reach(const std::string& target) {
  Object& object = findShown(target);
  T* touchable = object.get<T>();
  if (!touchable) throw NotPossible("\"" + target + "\" does nothing when it is touched");
  // Compares what the world finds at the object's middle with the object's own touchable; anything
  // lying on top gives another one.
  if (world_.touchAt(bringIntoSight(object)) != touchable) throw NotPossible("\"" + target + "\" is covered");
  const auto* button = object.get<Button>();
  if (button && !button->pressable()) throw NotPossible("\"" + target + "\" cannot be pressed now");
  return *touchable;
}

Vec Player::place(const std::string& target) { return reach<Touchable>(target).object().box.centre(); }

Vec Player::press(const std::string& target) {
  const Vec at = place(target);
  world_.lookAround();
  world_.press(at);
  return at;
}

void Player::tap(const std::string& target) { world_.release(press(target)); }

// Lets go where it pressed, even if the object has moved during the wait.
void Player::hold(const std::string& target, double seconds) {
  const Vec at = press(target);
  world_.advance(seconds);
  world_.release(at);
}

void Player::type(const std::string& target, const std::string& text) {
  // Refuses a target that is no text field before anything is tapped.
  reach<TextInput>(target);
  tap(target);
  // Moves behind what the field already holds, so that the text is added there.
  world_.key(World::Key::End);
  world_.typed(text);
  world_.key(World::Key::Enter);
}

void Player::slide(const std::string& target, int value) { reach<Slider>(target).slideTo(value); }

std::string Player::text(const std::string& target) { return wordsIn(findShown(target)); }

bool Player::shown(const std::string& target) {
  if (!find(target, false)) throw NotPossible("nothing is called \"" + target + "\"");
  return find(target, true) != nullptr;
}

std::vector<std::string> Player::tappable() {
  // `reach` scrolls lists while it tries each target, so their offsets are noted first and put
  // back at the end.
  std::vector<std::pair<Scroll*, float>> places;
  visitShown(world_.root(), [&](Object& object) {
    if (auto* scroll = object.get<Scroll>()) places.emplace_back(scroll, scroll->offset());
  });
  std::vector<std::string> list;
  std::vector<const Object*> seen;
  visitShown(world_.root(), [&](Object& object) {
    // Noted before the filter below, because objects that are not listed still count towards the
    // numbers.
    seen.push_back(&object);
    const auto* touchable = object.get<Touchable>();
    const std::string name = nameOf(object);
    if (!touchable || name.empty() || dynamic_cast<const Scroll*>(touchable)) return;
    // Counted as `find` counts: a button with an id of its own still answers to "Close".
    const auto number = std::ranges::count_if(seen, [&](const Object* other) { return answersTo(*other, name); });
    const std::string target = number == 1 ? name : name + "#" + std::to_string(number);
    try {
      reach<Touchable>(target);
      list.push_back(target + ": " + wordsIn(object));
    } catch (const NotPossible&) {
      // a player could not press it now
    }
  });
  // A list that went from 40 to 160 is scrolled by -120.
  for (const auto& [scroll, offset] : places)
    scroll->scrollBy(offset - scroll->offset());  // only looked, not gone there
  return list;
}

}  // namespace mirewell
