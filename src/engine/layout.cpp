/*
 * Gives boxes to an object and the standing objects below it, from the top down. layOut settles
 * the object's own box, zoom and opacity, then places its children by its kind of arrangement,
 * which calls layOut again for each child. Boxes are in zoomed units, but naturalLength measures
 * without zoom, so its callers divide the width by the zoom and multiply the result by it.
 */
#include "engine/layout.h"

#include <algorithm>
#include <cmath>

#include "engine/widgets.h"

namespace mirewell {
namespace {

using Kind = Arrangement::Kind;

// Keeps the middle where it is: x 0 and width 100 at zoom 0.5 become x 25 and width 50.
Box zoomed(Box box, float zoom) {
  const Vec middle = box.centre();
  return {middle.x - box.w * zoom / 2, middle.y - box.h * zoom / 2, box.w * zoom, box.h * zoom};
}

// Hidden and floating children take up no room and get no box from their parent's layout.
std::vector<Object*> standing(const Object& object) {
  std::vector<Object*> children;
  for (const auto& child : object.children()) {
    if (child->shown() && !child->floats) children.push_back(child.get());
  }
  return children;
}

// The height the content needs at this width, without zoom. It starts from the tallest component;
// a column compares that with the sum of its children, while a grid with children goes by its
// cells alone.
float naturalLength(const Object& object, float width) {
  float height = 0;
  for (const auto& component : object.components()) height = std::max(height, component->naturalHeight(width));
  const Arrangement& arrangement = object.arrangement;
  const auto children = standing(object);
  if (arrangement.kind == Kind::Grid && !children.empty()) {
    // Rounds up: 7 children in 3 columns make 9 / 3 = 3 rows. With cells 100 high, gap 10 and pad
    // 20 that is 40 + 3 * 110 - 10 = 360.
    const auto rows = (static_cast<int>(children.size()) + arrangement.columns - 1) / std::max(1, arrangement.columns);
    return 2 * arrangement.pad + static_cast<float>(rows) * (arrangement.cellHeight + arrangement.gap) -
           arrangement.gap;
  }
  if (arrangement.kind != Kind::Column) return height;
  float content = 2 * object.arrangement.pad;
  for (const Object* child : children) {
    content += child->place.natural ? naturalLength(*child, width - 2 * object.arrangement.pad) : child->place.size;
  }
  if (!children.empty()) content += object.arrangement.gap * static_cast<float>(children.size() - 1);
  return std::max(height, content);
}

struct Line {  // children in a row or column
  const Object& parent;
  Box inner;
  float zoom;
  bool across;  // a row
  Scroll* scroll;
};

float fixedLength(const Line& line, const Object& child) {
  if (child.place.natural) return naturalLength(child, line.inner.w / line.zoom) * line.zoom;
  return child.place.size * line.zoom;
}

// A child that is as high as its content stands in the middle of its place.
Box freePlace(const Line& line, const Object& child) {
  const Box box = line.inner.part(child.place.at);
  if (!child.place.natural) return box;
  // Content higher than the place is held to the place's height.
  const float height = std::min(box.h, naturalLength(child, box.w / line.zoom) * line.zoom);
  return {box.x, box.centre().y - height / 2, box.w, height};
}

// Works in two passes, since what is left to share is known only after all fixed lengths are
// summed. In a row 310 wide with gap 10, a child of 80 and two with weights 1 and 2, fixed is 20 +
// 80 = 100, and the remaining 210 are split into 70 and 140.
void layOutLine(const Line& line, const std::vector<Object*>& children) {
  const float gap = line.parent.arrangement.gap * line.zoom;
  float fixed = children.empty() ? 0 : gap * static_cast<float>(children.size() - 1);
  float weights = 0;
  for (const Object* child : children) {
    const float length = fixedLength(line, *child);
    fixed += length;
    // A length of 0 is what makes a child share the rest, so content that measures 0 does so too.
    if (length == 0) weights += child->place.weight;
  }
  const float whole = line.across ? line.inner.w : line.inner.h;
  // Children that overflow the line leave 0 to share, not a negative length.
  const float rest = std::max(0.0f, whole - fixed);
  float at = line.across ? line.inner.x : line.inner.y;
  // Moves the start back, so the children slide while the line's own box stays.
  if (line.scroll) at -= line.scroll->reach(fixed, whole) * line.zoom;
  for (Object* child : children) {
    float length = fixedLength(line, *child);
    if (length == 0 && weights > 0) length = rest * child->place.weight / weights;
    const Box box =
        line.across ? Box{at, line.inner.y, length, line.inner.h} : Box{line.inner.x, at, line.inner.w, length};
    layOut(*child, box, line.zoom, line.parent.opacity);
    at += length + gap;
  }
}

void layOutGrid(const Line& line, const std::vector<Object*>& children) {
  const Arrangement& grid = line.parent.arrangement;
  const int columns = std::max(1, grid.columns);
  const int rows = (static_cast<int>(children.size()) + columns - 1) / columns;
  const float gap = grid.gap * line.zoom;
  const auto share = [&](float length, int parts) {
    // Takes the gaps off first: 320 in 3 parts with gap 10 gives 300 / 3 = 100.
    return (length - gap * static_cast<float>(parts - 1)) / static_cast<float>(parts);
  };
  const float width = share(line.inner.w, columns);
  // Without a cell height the rows divide the box among them. The 1 keeps an empty grid from
  // dividing by 0.
  const float height = grid.cellHeight > 0 ? grid.cellHeight * line.zoom : share(line.inner.h, std::max(1, rows));
  float top = line.inner.y;
  if (line.scroll) {
    // There is no gap after the last row, and without rows there is none to take off.
    const float content = static_cast<float>(rows) * (height + gap) - (rows ? gap : 0);
    top -= line.scroll->reach(content, line.inner.h) * line.zoom;
  }
  for (size_t i = 0; i < children.size(); ++i) {
    // Fills row by row: with 3 columns, index 7 lands in column 1 of row 2, both counted from 0.
    const auto column = static_cast<float>(i % static_cast<size_t>(columns));
    const auto row = static_cast<float>(i / static_cast<size_t>(columns));
    layOut(*children[i], {line.inner.x + column * (width + gap), top + row * (height + gap), width, height}, line.zoom,
           line.parent.opacity);
  }
}

}  // namespace

void layOut(Object& object, Box box, float zoom, float opacity) {
  const Place& place = object.place;
  // The shift is measured in the parent's zoom; the object's own zoom comes in only afterwards.
  box.x += place.shift.x * zoom;
  box.y += place.shift.y * zoom;
  object.zoom = zoom * place.zoom;
  object.opacity = opacity * place.opacity;
  object.box = place.zoom == 1 ? box : zoomed(box, place.zoom);
  const Line line{object, object.box.inset(object.arrangement.pad * object.zoom), object.zoom,
                  object.arrangement.kind == Kind::Row, object.get<Scroll>()};
  const auto children = standing(object);
  switch (object.arrangement.kind) {
    case Kind::Free:
      for (Object* child : children) layOut(*child, freePlace(line, *child), object.zoom, object.opacity);
      break;
    case Kind::Row:
    case Kind::Column:
      layOutLine(line, children);
      break;
    case Kind::Grid:
      layOutGrid(line, children);
      break;
  }
}

}  // namespace mirewell
