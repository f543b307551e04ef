#include "display/people.h"

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <pugixml.hpp>
#include <stdexcept>

#include "display/inker.h"

namespace mirewell {
namespace {

constexpr float figureBody = 0.66f;  // small beside the head
constexpr Vec standSize{900, 1170}, faceSize{400, 400}, figureSize{1000, 1000};
constexpr const char* poses[] = {"walk", "strike", "heal", "fall"};

// The skeleton, from the base of the neck.
constexpr float upperArm = 94, lowerArm = 88, upperLeg = 180, lowerLeg = 177;
constexpr float hipHeight = 232, sole = 622, toHead = -164;  // the middle of the face
constexpr Vec chin{0, 150};                                  // the head nods around it

// Where the joint between two bones lies when the limb reaches for `end`; `side` says which way it bends.
Vec joint(Vec start, Vec end, float upper, float lower, float side) {
  const Vec way = end - start;
  const float reach = std::max(1.0f, std::hypot(way.x, way.y)), far = std::min(reach, upper + lower - 1);
  const float forward = (far * far + upper * upper - lower * lower) / (2 * far);
  const float out = std::sqrt(std::max(0.0f, upper * upper - forward * forward));
  const Vec straight = way * (1 / reach);
  return start + straight * forward + Vec{-straight.y, straight.x} * (out * side);
}

}  // namespace

struct People::Sheet {
  pugi::xml_document document;
  pugi::xml_node root;
};

namespace {

// One picture in the making.
class Sitting {
 public:
  Sitting(Mask& mask, const pugi::xml_node& person, const pugi::xml_node& shared, const std::string& pose, int width,
          int height, float scale)
      : person_(person), shared_(shared), pose_(pose), inker_(mask, palette_, shared, width, height, scale) {
    for (const auto& colour : shared.child("colours").attributes()) palette_.set(colour.name(), colour.value());
    for (const auto& colour : person.attributes()) {
      if (colour.value()[0] == '#') palette_.set(colour.name(), colour.value());
    }
  }

  void stand() {
    ground({450, 1095}, 1);
    whole(1);
    leave();
  }
  void figure() {
    inker_.line = 9;
    const float bodySize = person_.attribute("figure").as_float(figureBody);
    toolSize_ = std::max(1.0f, 0.8f / bodySize);
    ground({500, 940}, bodySize);
    effect("behind");
    whole(bodySize);
    effect("before");
    leave();
  }
  // Head and shoulders on a tile with round corners.
  void face() {
    inker_.line = 6;
    const Contour tile = closedLine(readTouches("70,0! 330,0! 379,21 400,70! 400,330! 379,379 330,400! 70,400! 21,379 0,330! 0,70! 21,21"), 8);
    inker_.flat(tile, "tile");
    const Touch at = readTouches(person_.attribute("face").as_string("200,228,0.86"))[0];
    inker_.open(at.at - Vec{0, toHead * at.width}, 0, {at.width, at.width});
    behindHead();
    layer("behind", "dress");
    neck();
    layer("body", "dress");
    head();
    layer("front", "dress");
    inker_.close();
    inker_.cut(tile);
  }

  Surface take() { return inker_.canvas.take(); }

 private:
  // Stands on the ground at this place, and falls and jumps around it.
  void ground(Vec at, float bodySize) {
    inker_.open(at + Vec{number("x"), number("y")}, number("roll"), size());
    inker_.open({0, -person_.attribute("ground").as_float((hipHeight + (sole - hipHeight) * legs()) * bodySize)});
  }
  void leave() {
    inker_.close();
    inker_.close();
  }

  // What the pose says. A person's own words go before the shared ones, and "strike" can be a "swing" or a "shot".
  pugi::xml_attribute word(const char* name) const {
    const auto own = person_.find_child_by_attribute("pose", "name", pose_.c_str());
    if (const auto found = own.attribute(name)) return found;
    std::string kind = person_.attribute(pose_.c_str()).as_string(pose_.c_str());
    for (;;) {
      const auto shared = shared_.find_child_by_attribute("pose", "name", kind.c_str());
      const auto found = shared.attribute(name), like = shared.attribute("like");
      if (found || !like) return found;
      kind = like.value();
    }
  }
  float number(const char* name) const { return word(name).as_float(); }
  Vec place(const char* name) const {
    const Touches touches = readTouches(word(name).value());
    return touches.empty() ? Vec{} : touches[0].at;
  }
  Vec size() const {
    const float size = person_.attribute("size").as_float(1);
    const Vec stretch = place("stretch");
    return stretch == Vec{} ? Vec{size, size} : stretch * size;
  }

  void layer(const char* name, const char* paint) {
    for (const auto& node : person_.children(name)) {
      const std::string only = node.attribute("pose").value();
      if (only.empty() || only == pose_) inker_.group(node, paint);
    }
  }

  void effect(const char* name) {
    if (const auto kind = word(name)) inker_.group(part(kind.value()), "glow");
  }

  void whole(float bodySize) {
    behindHead();
    inker_.open({}, number("lean"), {bodySize, bodySize});
    layer("behind", "dress");
    if (word("farBehind").as_bool()) arm("far", 1);
    leg("far", 1);
    leg("near", -1);
    neck();
    layer("body", "dress");
    if (!word("farBehind").as_bool()) arm("far", 1);
    const bool over = word("nearOver").as_bool();
    if (!over) arm("near", -1);
    inker_.close();
    head();
    inker_.open({}, number("lean"), {bodySize, bodySize});
    if (over) arm("near", -1);
    layer("front", "dress");
    inker_.close();
  }

  void neck() {
    if (!person_.child("head")) inker_.group(part("neck"), "skin");
  }
  void openHead() {
    inker_.open(Vec{0, toHead} + chin + place("headAt"), number("head"));
    inker_.open(Vec{} - chin);
  }
  void closeHead() {
    inker_.close();
    inker_.close();
  }
  void behindHead() {
    openHead();
    inker_.open({-number("turn") * 12, 0});
    layer("back", "hair");
    inker_.close();
    closeHead();
  }
  void head() {
    const float turn = number("turn");
    openHead();
    if (!person_.child("head")) {
      inker_.group(part("head"), "skin");
    } else {
      layer("head", "skin");
    }
    for (const auto& node : person_.children("hair")) inker_.shadow(node);
    const Touches face = readTouches(person_.attribute("features").as_string("0,0,1"));
    inker_.open(face[0].at + Vec{turn * 24, 0}, 0, {face[0].width, face[0].width});
    features();
    inker_.close();
    inker_.open({turn * 8, 0});
    inker_.throwsShadows = false;
    layer("hair", "hair");
    inker_.throwsShadows = true;
    inker_.close();
    inker_.open({turn * 6, 0});
    layer("top", "dress");
    inker_.close();
    closeHead();
  }
  void features() {
    for (const char* feature : {"mouth", "eyes", "brows"}) {
      const auto said = word(feature);
      const std::string kind = said ? said.value() : person_.attribute(feature).value();
      if (!kind.empty()) inker_.group(part((std::string(feature) + "_" + kind).c_str()), "skin");
    }
    layer("marks", "skin");
  }
  pugi::xml_node part(const char* name) const { return shared_.find_child_by_attribute("part", "name", name); }

  void limb(const char* kind, const char* side, const Touches& spine) {
    for (const auto& node : person_.children(kind)) {
      const std::string only = node.attribute("side").value();
      if (!only.empty() && only != side) continue;
      for (const auto& child : node.children()) {
        if (std::string_view(child.name()) == "band") {
          band(child, spine);
        } else {
          const Place at = placeOn(spine, child.attribute("t").as_float());
          const bool upright = child.attribute("upright").as_bool();
          const float size = child.attribute("size").as_float(1);
          inker_.open(at.touch.at, upright ? 0 : std::atan2(-at.way.x, at.way.y) * 57.2958f, {size, size});
          inker_.group(child, "dress");
          inker_.close();
        }
      }
    }
  }
  void band(const pugi::xml_node& node, const Touches& spine) {
    const float from = node.attribute("from").as_float(0), to = node.attribute("to").as_float(1);
    const Touches widths = readTouches(node.attribute("w").value());  // "x,width" pairs: share of the band, width
    Touches line;
    constexpr int steps = 8;
    for (int i = 0; i <= steps; ++i) {
      const float share = static_cast<float>(i) / steps;
      Touch touch = placeOn(spine, from + (to - from) * share).touch;
      for (size_t k = 0; k + 1 < widths.size(); ++k) {
        const Vec a = widths[k].at, b = widths[k + 1].at;
        if (share >= a.x && share <= b.x) touch.width = a.y + (b.y - a.y) * (share - a.x) / std::max(0.001f, b.x - a.x);
      }
      line.push_back(touch);
    }
    inker_.shape(strokeOutline(line, 0.12f), node.attribute("fill").as_string("skin"));
  }

  float legs() const { return person_.attribute("legs").as_float(1); }  // their length
  Vec root(const char* name, const char* usual, float out) const {
    const Vec at = readTouches(person_.attribute(name).as_string(usual))[0].at;
    return {at.x * out, at.y};
  }
  void arm(const char* side, float out) {
    const float arms = person_.attribute("arms").as_float(1);
    const Vec start = root("shoulder", "58,34", out), usual{58 * out, 34};
    const Vec hand = start + (place(side) - usual) * arms;
    const float bend = word((std::string(side) + "Bend").c_str()).as_float(1) * -out;
    const Touches spine =
        along(Touches{{start}, {joint(start, hand, upperArm * arms, lowerArm * arms, bend)}, {hand}}, 8);
    limb("arm", side, spine);
    if (!person_.child("arm")) return;
    const Place end = placeOn(spine, 1);
    for (const auto& tool : person_.children("tool")) {
      if (tool.attribute("hand").as_string("near") != std::string(side)) continue;
      inker_.open(end.touch.at, number((std::string(side) + "Tool").c_str()), {toolSize_, toolSize_});
      inker_.group(tool, "tool");
      inker_.close();
    }
    inker_.open(end.touch.at, std::atan2(-end.way.x, end.way.y) * 57.2958f);
    const std::string grip = word((std::string(side) + "Hand").c_str()).as_string("hand");
    inker_.group(part(grip.c_str()), person_.attribute("glove").as_string("skin"));
    inker_.close();
  }
  void leg(const char* side, float out) {
    const Vec start = root("hip", "36,232", out), usual{36 * out, 232};
    const Vec foot = start + (place((std::string(side) + "Foot").c_str()) - usual) * legs();
    const float bend = word((std::string(side) + "Knee").c_str()).as_float(-1);
    limb("leg", side,
         along(Touches{{start}, {joint(start, foot, upperLeg * legs(), lowerLeg * legs(), bend)}, {foot}}, 8));
  }

  pugi::xml_node person_, shared_;
  std::string pose_;
  float toolSize_ = 1;
  Palette palette_;
  Inker inker_;
};

}  // namespace

People::People(std::string folder) : folder_(std::move(folder)), mask_(std::make_unique<Mask>()) {
  if (!std::filesystem::exists(folder_)) return;
  for (const auto& entry : std::filesystem::directory_iterator(folder_)) {
    const std::string key = entry.path().stem();
    if (entry.path().extension() != ".xml" || key == "shared") continue;
    pictures_["stand_" + key] = {key, "stand"};
    pictures_["face_" + key] = {key, "face"};
    pictures_["figure_" + key] = {key, "idle"};
    for (const std::string pose : poses) pictures_["figure_" + key + "_" + pose] = {key, pose};
  }
}

People::~People() = default;

std::vector<std::string> People::names() const {
  std::vector<std::string> all;
  for (const auto& [name, sitting] : pictures_) all.push_back(name);
  return all;
}

Vec People::size(const std::string& name) {
  return name.starts_with("stand_") ? standSize : name.starts_with("face_") ? faceSize : figureSize;
}

const People::Sheet& People::sheet(const std::string& name) {
  auto& sheet = sheets_[name];
  if (sheet) return *sheet;
  auto read = std::make_unique<Sheet>();
  const std::string path = folder_ + "/" + name + ".xml";
  const auto result = read->document.load_file(path.c_str());
  if (!result) throw std::runtime_error(path + ": " + result.description());
  read->root = read->document.document_element();
  sheet = std::move(read);
  return *sheet;
}

Surface People::draw(const std::string& name, int width, int height) {
  const auto& [key, pose] = pictures_.at(name);
  const Vec natural = size(name);
  const float scale = std::min(static_cast<float>(width) / natural.x, static_cast<float>(height) / natural.y);
  Sitting sitting(*mask_, sheet(key).root, sheet("shared").root, pose, width, height, scale);
  pose == "stand" ? sitting.stand() : pose == "face" ? sitting.face() : sitting.figure();
  return sitting.take();
}

}  // namespace mirewell
