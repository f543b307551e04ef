#include "display/inker.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <cstring>
#include <numbers>
#include <string_view>

namespace mirewell {
namespace {

constexpr Colour shadowTone{92, 58, 140, 255}, lightTone{255, 252, 240, 255};
constexpr float innerLine = 2.6f, shadeReach = 9, lightReach = 3;
constexpr Vec shadowFall{5, 13};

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
  const char* comma = std::strchr(text, ',');
  return comma ? Vec{std::strtof(text, nullptr), std::strtof(comma + 1, nullptr)} : otherwise;
}

std::string_view tag(const pugi::xml_node& node) { return node.name(); }

}  // namespace

// --- colours ---------------------------------------------------------------------------------------------------------

Colour Palette::tone(const std::string& name) const {
  const size_t end = std::min(name.find_first_of("+-"), name.size());
  const auto found = colours_.find(name.substr(0, end));
  Colour colour{255, 0, 255, 255};
  parseColour(found == colours_.end() ? name.substr(0, end) : found->second, colour);
  for (const char step : name.substr(end)) {
    colour = step == '+' ? mixed(colour, lightTone, 0.4f) : mixed(colour, shadowTone, 0.24f);
  }
  return colour;
}

std::pair<Colour, Colour> Palette::run(const std::string& name) const {
  const Colour top = tone(name);
  if (colours_.contains(name + "2")) return {top, tone(name + "2")};
  return {mixed(top, lightTone, 0.06f), mixed(top, shadowTone, 0.07f)};
}

// --- shapes ----------------------------------------------------------------------------------------------------------

void Inker::open(Vec at, float turn, Vec size) {
  const Frame& from = frames_.back();
  const float angle = turn * std::numbers::pi_v<float> / 180;
  const Vec x = Vec{std::cos(angle), std::sin(angle)} * size.x;
  const Vec y = Vec{-std::sin(angle), std::cos(angle)} * size.y;
  frames_.push_back({from.across * x.x + from.down * x.y, from.across * y.x + from.down * y.y, from.place(at)});
}

Contour Inker::placed(const Contour& contour) const {
  Contour points;
  points.reserve(contour.size());
  for (const Vec at : contour) points.push_back(frames_.back().place(at));
  return points;
}

Contour Inker::outline(const pugi::xml_node& node) const {
  const std::string_view kind = tag(node);
  const Touches touches = readTouches(node.attribute("p").value());
  if (kind == "shape") return closedLine(touches, steps());
  if (kind == "lock" || kind == "line") return strokeOutline(along(touches, steps()));
  // A dot.
  const Vec at = pair(node.attribute("at").value(), {});
  const float size = node.attribute("r").as_float(5);
  const Vec r = pair(node.attribute("r").value(), {size, size});
  Contour round;
  const int corners = std::clamp(static_cast<int>(std::max(r.x, r.y) * scale_ * 0.7f), 12, 64);
  for (int i = 0; i < corners; ++i) {
    const float angle = 2 * std::numbers::pi_v<float> * static_cast<float>(i) / static_cast<float>(corners);
    round.push_back(at + Vec{std::cos(angle) * r.x, std::sin(angle) * r.y});
  }
  return round;
}

int Inker::steps() const {
  const Vec across = frames_.back().across;
  return std::clamp(static_cast<int>(2 + 6 * std::hypot(across.x, across.y)), 3, 16);
}

void Inker::fill(const Contour& contour, const std::string& paint, float opacity) {
  const auto [top, bottom] = palette_.run(paint);
  mask_.clear();
  mask_.add(contour);
  mask_.finish();
  canvas.fill(mask_, faded(top, opacity), faded(bottom, opacity));
}

// A shape with a thin line where it lies on others, a shaded side and a light one.
void Inker::solid(const Contour& contour, const std::string& paint) {
  const Colour thin = faded(palette_.tone("ink"), 0.55f);
  mask_.clear();
  mask_.addInked(contour, innerLine * scale_);
  mask_.finish();
  canvas.fill(mask_, thin, thin);
  fill(contour, paint, 1);
  canvas.side(mask_, Vec{shadeReach, shadeReach * 0.7f} * scale_, faded(palette_.tone(paint + "--"), 0.4f));
  canvas.side(mask_, Vec{-lightReach, -lightReach} * scale_, faded(lightTone, 0.45f));
}

void Inker::hair(const Touches& lock, const std::string& paint, const std::string& shine) {
  fill(placed(strokeOutline(strand(lock, 0.35f, 0.92f, 0.12f, 0.05f))), paint + "--", 0.6f);
  for (const Touch& range : readTouches(shine.c_str())) {
    fill(placed(strokeOutline(strand(lock, range.at.x, range.at.y, -0.08f, 0.55f))), paint + "+++", 0.6f);
  }
}

void Inker::ink(const std::vector<Contour>& contours) {
  if (contours.empty()) return;
  mask_.clear();
  for (const Contour& contour : contours) mask_.addInked(contour, line * scale_);
  mask_.finish();
  const Colour dark = palette_.tone("ink");
  if (throwsShadows) canvas.shadow(mask_, shadowFall * scale_, faded(shadowTone, 0.25f));
  canvas.fill(mask_, dark, dark);
}

void Inker::flat(const Contour& contour, const std::string& paint, float opacity) {
  fill(placed(contour), paint, opacity);
}

void Inker::cut(const Contour& contour) {
  mask_.clear();
  mask_.add(placed(contour));
  mask_.finish();
  canvas.cut(mask_);
}

void Inker::shape(const Contour& contour, const std::string& paint) {
  const Contour at = placed(contour);
  ink({at});
  solid(at, paint);
}

// --- groups ----------------------------------------------------------------------------------------------------------

void Inker::group(const pugi::xml_node& node, const std::string& paint) {
  std::vector<Contour> outlines;
  if (node.attribute("ink").as_bool(true)) collect(node, outlines);
  ink(outlines);
  children(node, {paint, "", true});
}

void Inker::shadow(const pugi::xml_node& node) {
  std::vector<Contour> outlines;
  collect(node, outlines);
  mask_.clear();
  for (const Contour& contour : outlines) mask_.add(contour);
  mask_.finish();
  canvas.shadow(mask_, shadowFall * scale_, faded(shadowTone, 0.25f));
}

pugi::xml_node Inker::part(const pugi::xml_node& node) const {
  return parts_.find_child_by_attribute("part", "name", node.attribute("name").value());
}

template <class Draw>
void Inker::each(const pugi::xml_node& node, Draw draw) {
  for (const bool mirrored : {false, true}) {
    if (mirrored && !node.attribute("mirror").as_bool()) return;
    if (mirrored) open({}, 0, {-1, 1});
    const float size = node.attribute("size").as_float(1);
    open(pair(node.attribute("place").value(), {}), node.attribute("turn").as_float(),
         pair(node.attribute("size").value(), {size, size}));
    draw();
    close();
    if (mirrored) close();
  }
}

// A group has an ink line of its own; a shared part lies within the line of the group that it is in.
void Inker::collect(const pugi::xml_node& node, std::vector<Contour>& outlines) {
  for (const auto& child : node.children()) {
    if (tag(child) == "g" || tag(child) == "line" || !child.attribute("ink").as_bool(true)) continue;
    each(child,
         [&] { tag(child) == "part" ? collect(part(child), outlines) : outlines.push_back(placed(outline(child))); });
  }
}

void Inker::children(const pugi::xml_node& node, Manner manner) {
  if (const auto own = node.attribute("fill")) manner.paint = own.value();
  if (const auto own = node.attribute("ink")) manner.ink = own.as_bool();
  if (const auto own = node.attribute("shine")) manner.shine = own.value();
  for (const auto& child : node.children()) {
    each(child, [&] {
      Manner own = manner;
      if (const auto paint = child.attribute("fill")) own.paint = paint.value();
      if (const auto inked = child.attribute("ink")) own.ink = inked.as_bool();
      if (tag(child) == "part") return children(part(child), own);
      if (tag(child) != "g") return painted(child, manner);
      if (manner.ink && child.attribute("ink").as_bool(true)) {
        std::vector<Contour> outlines;
        collect(child, outlines);
        ink(outlines);
      }
      children(child, manner);
    });
  }
}

void Inker::painted(const pugi::xml_node& node, const Manner& manner) {
  const std::string_view kind = tag(node);
  const std::string paint = node.attribute("fill").as_string(kind == "line" ? "line" : manner.paint.c_str());
  const Contour contour = placed(outline(node));
  if (!manner.ink || kind == "line" || !node.attribute("ink").as_bool(true)) {
    return fill(contour, paint, node.attribute("opacity").as_float(1));
  }
  solid(contour, paint);
  if (kind == "lock") {
    hair(along(readTouches(node.attribute("p").value()), steps()), paint,
         node.attribute("shine").as_string(manner.shine.c_str()));
  }
}

}  // namespace mirewell
