/*
 * Marks are turned into objects by markedObject() and into boxes by frames(), at each drawing.
 * draw() shades all that lies outside these boxes, frames them and lets an arrow nod at the first.
 * pointAt() only stores the marks and scrolls to them, so a mark whose object appears later is
 * still picked up.
 */
#include "frame/spotlight.h"

#include <algorithm>
#include <cctype>
#include <cmath>

#include "engine/widgets.h"
#include "engine/world.h"

namespace mirewell {
namespace {

constexpr float margin = 10, arrowSize = 100, nodUnits = 12, nodPerStep = 0.11f;

// Searches depth first and carries along the innermost button around the text. Words outside a
// button give the button passed in, null at the start, and the search goes on. Hidden branches are
// skipped.
Object* buttonSaying(Object& within, const std::string& words, Object* button) {
  if (!within.shown()) return nullptr;
  if (within.get<Button>()) button = &within;
  if (const auto* text = within.get<Text>(); text && text->text() == words) return button;
  for (const auto& child : within.children()) {
    if (Object* found = buttonSaying(*child, words, button)) return found;
  }
  return nullptr;
}

// Goes on to the outermost parent, so lists within lists are scrolled too, each to bring the
// object towards its middle.
void scrollIntoSight(Object& object) {
  for (Object* around = object.parent(); around; around = around->parent()) {
    auto* list = around->get<Scroll>();
    if (list && !list->horizontal) list->scrollBy(object.box.centre().y - around->box.centre().y);
  }
}

Box enclosing(const std::vector<Box>& boxes) {
  // Starts inside out, so that the first box sets all four sides. An empty list would give a
  // negative size; area() returns before that.
  float left = screenWidth, top = screenHeight, right = 0, bottom = 0;
  for (const Box& box : boxes) {
    left = std::min(left, box.x);
    top = std::min(top, box.y);
    right = std::max(right, box.x + box.w);
    bottom = std::max(bottom, box.y + box.h);
  }
  return {left, top, right - left, bottom - top};
}

// What remains of the areas when a hole is cut out of each: the strips above, beside and below it.
std::vector<Box> without(const std::vector<Box>& areas, Box hole) {
  std::vector<Box> rest;
  for (const Box& area : areas) {
    const Box cut = overlap(area, hole);
    if (cut.w <= 0 || cut.h <= 0) {
      rest.push_back(area);
      continue;
    }
    const float right = cut.x + cut.w, bottom = cut.y + cut.h;
    // A hole at 20, 30 of 40 by 50 in an area of 100 by 100 leaves 100×30 above, 20×50 and 40×50
    // beside, 100×20 below. The strips do not overlap, or the shade would be darker there.
    rest.insert(rest.end(), {{area.x, area.y, area.w, cut.y - area.y},
                             {area.x, cut.y, cut.x - area.x, cut.h},
                             {right, cut.y, area.x + area.w - right, cut.h},
                             {area.x, bottom, area.w, area.y + area.h - bottom}});
  }
  return rest;
}

// Above what it points at, and below where the screen ends there.
Box arrowFor(Box target) {
  // Above only if the target starts lower than 200, twice the arrow's size.
  const float y = target.y > 2 * arrowSize ? target.y - arrowSize : target.y + target.h;
  return {target.centre().x - arrowSize / 2, y, arrowSize, arrowSize};
}

}  // namespace

// Splits at the first bar and tries the left part, then the rest in the same way, so the earliest
// mark on the screen wins.
Object* markedObject(World& world, const std::string& mark) {
  if (const size_t bar = mark.find('|'); bar != std::string::npos) {
    Object* first = markedObject(world, mark.substr(0, bar));
    return first ? first : markedObject(world, mark.substr(bar + 1));
  }
  const size_t slash = mark.find('/');
  Object* found = world.find(mark.substr(0, slash));
  if (found && slash != std::string::npos) {
    const std::string which = mark.substr(slash + 1);
    // A leading digit means a position, so words that begin with one cannot be searched for.
    if (!std::isdigit(static_cast<unsigned char>(which[0]))) return buttonSaying(*found, which, nullptr);
    // Positions count from 1. A 0 wraps around to a huge index and ends as null, like any position
    // past the last child.
    const size_t index = std::stoul(which) - 1;
    found = index < found->children().size() ? found->children()[index].get() : nullptr;
  }
  return found && found->shown() ? found : nullptr;
}

void Spotlight::configure(Attributes& attributes) {
  frame_ = attributes.look("frame", "chosen");
  shade_ = attributes.colour("shade", {});
}

void Spotlight::pointAt(std::vector<std::string> marks) {
  marks_ = std::move(marks);
  for (const std::string& mark : marks_) {
    // Scrolling for one mark moves the boxes of others, so the layout is renewed before each and
    // once more at the end.
    world().layOut();
    if (Object* marked = markedObject(world(), mark)) scrollIntoSight(*marked);
  }
  world().layOut();
}

// Asked anew at every drawing, so a frame follows a screen that is still moving in.
std::vector<Box> Spotlight::frames() const {
  // Marks out of sight are left out and the order is kept, so the first box is that of the first
  // visible mark.
  std::vector<Box> boxes;
  for (const std::string& mark : marks_) {
    if (const Object* marked = markedObject(world(), mark)) {
      boxes.push_back(overlap(marked->box.inset(-margin), object().box));
    }
  }
  return boxes;
}

std::optional<Box> Spotlight::area() const {
  const std::vector<Box> boxes = frames();
  if (boxes.empty()) return std::nullopt;
  return enclosing({enclosing(boxes), arrowFor(boxes.front())});
}

void Spotlight::draw(Painter& painter) {
  const std::vector<Box> boxes = frames();
  std::vector<Box> dark{object().box};
  // The hole's corners lie under the frame, which is round.
  for (const Box& box : boxes) dark = without(dark, box.inset(frame_.borderWidth / 2));
  for (const Box& area : dark) painter.rectangle(area, shade_);
  if (boxes.empty()) return;
  for (const Box& box : boxes) painter.plate(box, frame_, 1);
  Box arrow = arrowFor(boxes.front());
  // Decided before the nod moves the arrow by up to 12 units.
  const bool above = arrow.y < boxes.front().y;
  arrow.y += nodUnits * std::sin(static_cast<float>(steps_) * nodPerStep);
  painter.picture(above ? "icon_arrowDown" : "icon_arrowUp", arrow, {}, 1);
}

}  // namespace mirewell
