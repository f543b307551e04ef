/*
 * Paints the nodes of a drawing sheet in document order, later ones over earlier ones. For a
 * group, collect() gathers the outlines of what lies in it, ink() paints them as one dark
 * silhouette with its shadow, and children() paints the shapes on top through leaf(). frames_ is a
 * stack of transforms from the current units to pixels, and every open() or openRound() needs its
 * close(). All painting goes through the one shared mask_, whose content lasts only until the next
 * step clears it.
 */
#include "display/inker.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <cstring>
#include <numbers>
#include <stdexcept>
#include <string_view>

namespace mirewell {
namespace {

constexpr Colour shadowTone{92, 58, 140, 255}, lightTone{255, 252, 240, 255};
// innerLine is in the picture's units, like the offsets below, and is multiplied by scale_ before
// use; shadowDepth is an opacity.
constexpr float innerLine = 2.6f, shadowDepth = 0.25f;
// The light comes from above left.
constexpr Vec shadowFall{5, 13}, shadedSide{9, 6.3f}, lightSide{-3, -3};

// Keeps the opacity of `a`, so lightening or darkening a colour never makes it more or less solid.
Colour mixed(Colour a, Colour b, float share) {
  const auto one = [&](uint8_t from, uint8_t to) {
    return static_cast<uint8_t>(std::lround(from + (to - from) * share));
  };
  return {one(a.r, b.r), one(a.g, b.g), one(a.b, b.b), a.a};
}

Colour faded(Colour colour, float opacity) {
  colour.a = static_cast<uint8_t>(std::lround(colour.a * opacity));
  return colour;
}

// "3,4", or `otherwise` where there are no two numbers.
Vec pair(const char* text, Vec otherwise) {
  // strtof stops at the comma. A lone "5" has none and gives `otherwise`, which is how a single
  // size or radius comes to count for both directions.
  const char* comma = std::strchr(text, ',');
  return comma ? Vec{std::strtof(text, nullptr), std::strtof(comma + 1, nullptr)} : otherwise;
}

Contour ellipse(Vec middle, Vec r, float scale) {
  // The radii stay in their own units, and `scale` only sets how fine the line is: a radius of 50
  // pixels gets 40 corners.
  const int corners = std::clamp(static_cast<int>(std::max(r.x, r.y) * scale * 0.8f), 16, 64);
  Contour line;
  for (int i = 0; i < corners; ++i) {
    const float angle = 2 * std::numbers::pi_v<float> * static_cast<float>(i) / static_cast<float>(corners);
    line.push_back(middle + Vec{std::cos(angle) * r.x, std::sin(angle) * r.y});
  }
  return line;
}

std::string_view tag(const pugi::xml_node& node) { return node.name(); }

}  // namespace

// --- colours ---------------------------------------------------------------------------------------------------------

void Palette::set(const std::string& name, const std::string& colour) {
  if (!parseColour(colour, colours_[name])) throw std::runtime_error("\"" + colour + "\" is no colour");
}

// Splits the name at the first sign and then applies the signs in order: "skin--" is "skin" mixed
// twice with the shadow tone. A name from the palette goes before a colour written out. One "+"
// takes a channel from 100 to 162 if the light tone has 255 there.
Colour Palette::tone(const std::string& name) const {
  const size_t end = std::min(name.find_first_of("+-"), name.size());
  const std::string plain = name.substr(0, end);
  const auto found = colours_.find(plain);
  Colour colour;
  if (found != colours_.end()) {
    colour = found->second;
  } else if (!parseColour(plain, colour)) {
    throw std::runtime_error("no colour is called \"" + plain + "\"");
  }
  for (const char step : name.substr(end)) {
    colour = step == '+' ? mixed(colour, lightTone, 0.4f) : mixed(colour, shadowTone, 0.24f);
  }
  return colour;
}

std::pair<Colour, Colour> Palette::run(const std::string& name) const {
  const Colour top = tone(name);
  if (colours_.contains(name + "2")) return {top, tone(name + "2")};
  // Without a second colour the shape still runs slightly from light to dark, so that it does not
  // look flat.
  return {mixed(top, lightTone, 0.06f), mixed(top, shadowTone, 0.07f)};
}

// --- shapes ----------------------------------------------------------------------------------------------------------

Inker::Inker(Mask& mask, const Palette& palette, const pugi::xml_node& parts, Vec natural, int width, int height)
    : canvas(width, height),
      mask_(mask),
      palette_(palette),
      parts_(parts),
      scale_(std::min(static_cast<float>(width) / natural.x, static_cast<float>(height) / natural.y)) {
  mask_.fit(width, height);
  const Vec room{static_cast<float>(width), static_cast<float>(height)};
  // Fits the picture in whole and centres it: 100 by 200 units in 300 by 400 pixels get a scale of
  // 2 and start at x = 50. This lowest frame must stay on the stack, as everything reads
  // frames_.back().
  frames_.push_back({{scale_, 0}, {0, scale_}, (room - natural * scale_) * 0.5f, {}});
}

// Puts the new transform inside the current one: size first, then turn, then place. The origin
// goes through flat() and not place(), because the bend is inherited and applied once, to the
// finished point.
void Inker::open(Vec at, float turn, Vec size) {
  const Frame& from = frames_.back();
  const float angle = turn * std::numbers::pi_v<float> / 180;
  const Vec x = Vec{std::cos(angle), std::sin(angle)} * size.x;
  const Vec y = Vec{-std::sin(angle), std::cos(angle)} * size.y;
  frames_.push_back(
      {from.across * x.x + from.down * x.y, from.across * y.x + from.down * y.y, from.flat(at), from.round});
}

// `measure` undoes the frame's transform for the sideways direction, so it turns a distance in
// pixels back into units from the middle. The bend is fixed to the frame that is current now, and
// frames opened later inherit it unchanged. A new bend replaces an older one.
void Inker::openRound(float way, float half) {
  Frame frame = frames_.back();
  const float area = frame.across.x * frame.down.y - frame.across.y * frame.down.x;
  frame.round = {frame.origin, frame.across, Vec{frame.down.y, -frame.down.x} * (1 / area), way, half};
  frames_.push_back(frame);
}

Vec Inker::Round::turned(Vec at) const {
  const Vec from = at - origin;
  // With `half` at 10, a point 5 units from the middle has a share of 0.5 and moves by 0.75 of
  // `way`. Beyond `half` the factor would fall below 0 and is held there.
  const float share = (from.x * measure.x + from.y * measure.y) / half;
  return at + across * (way * std::max(0.0f, 1 - share * share));
}

Contour Inker::placed(Contour contour) const {
  for (Vec& at : contour) at = frames_.back().place(at);
  return contour;
}

// The result is in the node's own units, so callers still have to pass it through placed().
Contour Inker::outline(const pugi::xml_node& node) const {
  const std::string_view kind = tag(node);
  const Touches touches = readTouches(node.attribute("p").value());
  if (kind == "shape") return closedLine(touches, steps());
  if (kind == "lock" || kind == "line") return strokeOutline(along(touches, steps()));
  if (kind != "dot") throw std::runtime_error("nothing draws <" + std::string(kind) + ">");
  const float size = node.attribute("r").as_float();
  return ellipse(pair(node.attribute("at").value(), {}), pair(node.attribute("r").value(), {size, size}), enlarged());
}

// Lines are cut finer when they are drawn larger.
int Inker::steps() const { return std::clamp(static_cast<int>(2 + 8 * enlarged()), 3, 16); }

float Inker::enlarged() const {
  const Vec across = frames_.back().across;
  return std::hypot(across.x, across.y);
}

// Leaves the contour's cover in mask_, which solid() relies on afterwards.
void Inker::fill(const Contour& contour, const std::string& paint, float opacity) {
  const auto [top, bottom] = palette_.run(paint);
  mask_.clear();
  mask_.add(contour);
  mask_.finish();
  canvas.fill(mask_, faded(top, opacity), faded(bottom, opacity));
}

// A shape with a thin line where it lies on others, a shaded side and a light one.
void Inker::solid(const Contour& contour, const std::string& paint) {
  // The thin line is painted as a filled, widened shape, and the fill on top leaves only its rim.
  // That fill also replaces the mask by the bare contour, so both strips of light and shade stay
  // inside the shape.
  const Colour thin = faded(palette_.tone("ink"), 0.55f);
  mask_.clear();
  mask_.addInked(contour, innerLine * scale_);
  mask_.finish();
  canvas.fill(mask_, thin, thin);
  fill(contour, paint, 1);
  canvas.side(mask_, shadedSide * scale_, faded(palette_.tone(paint + "--"), 0.4f));
  canvas.side(mask_, lightSide * scale_, faded(lightTone, 0.45f));
}

// Makes a plain shape look like a lock of hair: a dark strand, and highlights over the ranges in `shine`.
void Inker::hair(const Touches& lock, const std::string& paint, const std::string& shine) {
  // `lock` is still in its own units here, unlike the contours that fill() takes, so each strand
  // is placed first.
  fill(placed(strokeOutline(strand(lock, 0.35f, 0.92f, 0.12f, 0.05f))), paint + "--", 0.6f);
  // A touch in `shine` is no point but a range, with its start in x and its end in y.
  for (const Touch& range : readTouches(shine.c_str())) {
    fill(placed(strokeOutline(strand(lock, range.at.x, range.at.y, -0.08f, 0.55f))), paint + "+++", 0.6f);
  }
}

void Inker::ink(const std::vector<Contour>& contours) {
  if (contours.empty()) return;
  mask_.clear();
  // All contours go into one mask, which gives a single border around the group and none between
  // its shapes.
  for (const Contour& contour : contours) mask_.addInked(contour, line * scale_);
  mask_.finish();
  const Colour dark = palette_.tone("ink");
  // The shadow comes before the ink, so it falls on what was painted earlier and not on the group
  // itself.
  if (throwsShadows) canvas.shadow(mask_, shadowFall * scale_, faded(shadowTone, shadowDepth));
  canvas.fill(mask_, dark, dark);
}

void Inker::shape(const Contour& contour, const std::string& paint) {
  const Contour at = placed(contour);
  // The ink covers the inside too, so the shape has to be painted after it.
  ink({at});
  solid(at, paint);
}

void Inker::flat(const Contour& contour, const std::string& paint) { fill(placed(contour), paint, 1); }

void Inker::cut(const Contour& contour) {
  mask_.clear();
  mask_.add(placed(contour));
  mask_.finish();
  canvas.cut(mask_);
}

// --- groups ----------------------------------------------------------------------------------------------------------

void Inker::group(const pugi::xml_node& node, const std::string& paint) {
  // The node's own place, turn and mirror are not applied here, only those of what is in it; the
  // caller sets the frame with open().
  std::vector<Contour> outlines;
  if (node.attribute("ink").as_bool(true)) collect(node, outlines);
  ink(outlines);
  children(node, {paint, "", true});
}

void Inker::part(const std::string& name, const std::string& paint) { group(find(name), paint); }

void Inker::shadow(const pugi::xml_node& node) {
  std::vector<Contour> outlines;
  // Uses the bare outlines without the ink border, and paints whatever throwsShadows says.
  collect(node, outlines);
  mask_.clear();
  for (const Contour& contour : outlines) mask_.add(contour);
  mask_.finish();
  canvas.shadow(mask_, shadowFall * scale_, faded(shadowTone, shadowDepth));
}

pugi::xml_node Inker::find(const std::string& name) const {
  const auto found = parts_.find_child_by_attribute("part", "name", name.c_str());
  if (!found) throw std::runtime_error("no part is called \"" + name + "\"");
  return found;
}

// Calls `draw` where the node stands, and again for its mirror image if it has one.
template <class Draw>
void Inker::each(const pugi::xml_node& node, Draw draw) {
  // The mirroring frame lies outside the placing one, so the twin is flipped about the x = 0 of
  // the surrounding frame: a node placed at "30,0" appears again at -30, facing the other way.
  const float size = node.attribute("size").as_float(1);
  for (const bool mirrored : {false, true}) {
    if (mirrored && !node.attribute("mirror").as_bool()) return;
    open({}, 0, {mirrored ? -1.0f : 1.0f, 1});
    open(pair(node.attribute("place").value(), {}), node.attribute("turn").as_float(),
         pair(node.attribute("size").value(), {size, size}));
    draw();
    close();
    close();
  }
}

// A group has an ink line of its own; a shared part lies within the line of the group that it is in.
void Inker::collect(const pugi::xml_node& node, std::vector<Contour>& outlines) {
  for (const auto& child : node.children()) {
    if (tag(child) == "g" || tag(child) == "line" || !child.attribute("ink").as_bool(true)) continue;
    each(child, [&] {
      // Runs inside the frames that each() has opened, so the shapes of a shared part land where
      // this use of it stands.
      if (tag(child) == "part") return collect(find(child.attribute("name").value()), outlines);
      outlines.push_back(placed(outline(child)));
    });
  }
}

// The manner is a copy, so what a node sets reaches its contents but not its siblings. For a
// shared part, a fill on the part's own node wins over the one given where it is used.
void Inker::children(const pugi::xml_node& node, Manner manner) {
  if (const auto own = node.attribute("fill")) manner.paint = own.value();
  if (const auto own = node.attribute("ink")) manner.ink = own.as_bool();
  if (const auto own = node.attribute("shine")) manner.shine = own.value();
  for (const auto& child : node.children()) {
    each(child, [&] {
      if (tag(child) == "part") {
        const std::string paint = child.attribute("fill").as_string(manner.paint.c_str());
        const bool inked = child.attribute("ink").as_bool(manner.ink);
        return children(find(child.attribute("name").value()), {paint, manner.shine, inked});
      }
      if (tag(child) != "g") return leaf(child, manner);
      std::vector<Contour> outlines;
      // Gathered and inked before the group's contents are painted, so its border covers earlier
      // siblings and lies beneath its own shapes.
      if (manner.ink && child.attribute("ink").as_bool(true)) collect(child, outlines);
      ink(outlines);
      children(child, manner);
    });
  }
}

void Inker::leaf(const pugi::xml_node& node, const Manner& manner) {
  const bool stroke = tag(node) == "line";
  const std::string paint = node.attribute("fill").as_string(stroke ? "line" : manner.paint.c_str());
  const Contour contour = placed(outline(node));
  // Strokes and shapes without ink are painted flat, and only here does `opacity` count.
  if (stroke || !manner.ink || !node.attribute("ink").as_bool(true)) {
    return fill(contour, paint, node.attribute("opacity").as_float(1));
  }
  solid(contour, paint);
  if (tag(node) != "lock") return;
  const std::string shine = node.attribute("shine").as_string(manner.shine.c_str());
  // The middle line is read again because `contour` holds only the outline, already in pixels.
  hair(along(readTouches(node.attribute("p").value()), steps()), paint, shine);
}

}  // namespace mirewell
