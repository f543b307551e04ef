#include "display/portrait.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <stdexcept>
#include <string_view>

namespace mirewell {
namespace {

// The skeleton, seen from the base of the neck.
constexpr Vec shoulder{58, 34}, hip{36, 232};
constexpr float upperArm = 94, lowerArm = 88, upperLeg = 180, lowerLeg = 177, sole = 622;
constexpr float palm = 14;                        // so far beyond the wrist a tool is held
constexpr Vec faceMiddle{0, -164}, chin{0, -14};  // the head nods around the chin

// When someone turns sideways: how far the middle of face, hair and body moves, and half the width of head and body.
constexpr float faceTurn = 32, hairTurn = 24, headHalf = 150, bodyTurn = 20, bodyHalf = 80;

constexpr std::string_view layers[] = {"back", "behind", "leg",  "body", "arm",   "tool",
                                       "head", "marks",  "hair", "top",  "front", "pose"};

constexpr float figureBody = 0.66f;  // in the fights, the head is large and the rest small

// Where the joint between two bones lies when the limb reaches for `end`. `side` (-1 to 1) says which way it bends.
Vec joint(Vec start, Vec end, float upper, float lower, float side) {
  const Vec way = end - start;
  const float distance = std::max(1.0f, std::hypot(way.x, way.y)), reach = std::min(distance, upper + lower - 1);
  const float forward = (reach * reach + upper * upper - lower * lower) / (2 * reach);
  const float out = std::sqrt(std::max(0.0f, upper * upper - forward * forward));
  const Vec straight = way * (1 / distance);
  return start + straight * forward + Vec{-straight.y, straight.x} * (out * side);
}

// An elbow points down, a little outward, and back into the picture. This is the share of its bend that shows.
float elbowSide(Vec way, float out) {
  constexpr float aside = 0.55f, back = 0.6f;
  const float across = (way.x - way.y * out * aside) / std::max(1.0f, std::hypot(way.x, way.y));
  return across / std::hypot(across, back);
}

// The angle in degrees that turns a part drawn pointing down so that it points along `way`.
float turnOf(Vec way) { return std::atan2(-way.x, way.y) * 180 / std::numbers::pi_v<float>; }

float outward(const std::string& side) { return side == "near" ? -1.0f : 1.0f; }

// Pairs of a share and a width: how wide a band is at this share of its length.
float widthAt(const Touches& widths, float share) {
  for (size_t i = 0; i + 1 < widths.size(); ++i) {
    const Vec a = widths[i].at, b = widths[i + 1].at;
    if (share <= b.x) return a.y + (b.y - a.y) * (share - a.x) / std::max(0.001f, b.x - a.x);
  }
  return widths.empty() ? 0 : widths.back().at.y;
}

}  // namespace

Portrait::Portrait(Mask& mask, const pugi::xml_node& person, const pugi::xml_node& shared, Vec natural, int width,
                   int height)
    : person_(person), shared_(shared), inker_(mask, palette_, shared, natural, width, height) {
  for (const auto& layer : person.children()) {
    if (std::ranges::find(layers, std::string_view(layer.name())) == std::end(layers)) {
      throw std::runtime_error("no layer is called <" + std::string(layer.name()) + ">");
    }
  }
  for (const auto& sheet : {shared.child("colours"), person}) {
    for (const auto& colour : sheet.attributes()) {
      if (colour.value()[0] == '#') palette_.set(colour.name(), colour.value());
    }
  }
}

// --- the three kinds of picture --------------------------------------------------------------------------------------

void Portrait::stand(bool eyesShut) {
  eyesShut_ = eyesShut;
  pose_ = "stand";
  whole({450, 1095}, trait("size", 1), 1);
}

void Portrait::figure(const std::string& pose) {
  otherFoot_ = pose == "step";
  pose_ = otherFoot_ ? "walk" : pose;
  inker_.line = 9;
  const float bodySize = trait("body", figureBody);
  toolSize_ = std::max(1.0f, 0.8f / bodySize);
  whole({500, 940}, trait("figure", trait("size", 1)), bodySize);
}

// Head and shoulders on a tile with round corners.
void Portrait::face() {
  pose_ = "face";
  inker_.line = 6;
  const Contour tile =
      closedLine(readTouches("70,0! 330,0! 357,5 379,21 395,43 400,70! 400,330! 395,357 379,379 357,395 "
                             "330,400! 70,400! 43,395 21,379 5,357 0,330! 0,70! 5,43 21,21 43,5"),
                 8);
  inker_.flat(tile, "tile");
  const Touch middle = readTouches(person_.attribute("frame").as_string("200,228,0.86"))[0];
  inker_.open(middle.at - faceMiddle * middle.width, 0, {middle.width, middle.width});
  behindHead();
  layer("behind", "dress");
  neck();
  layer("body", "dress");
  head();
  layer("front", "dress");
  inker_.close();
  inker_.cut(tile);
}

// --- what the pose says ----------------------------------------------------------------------------------------------

// An attribute of the current pose: the person's own, else the shared pose's. A person may say which shared pose is
// meant, as in strike="swing".
pugi::xml_attribute Portrait::word(const char* name) const {
  const auto own = person_.find_child_by_attribute("pose", "name", pose_.c_str());
  if (const auto found = own.attribute(name)) return found;
  std::string kind = person_.attribute(pose_.c_str()).as_string(pose_.c_str());
  for (;;) {
    const auto shared = shared_.find_child_by_attribute("pose", "name", kind.c_str());
    if (!shared) throw std::runtime_error("no pose is called \"" + kind + "\"");
    const auto found = shared.attribute(name), like = shared.attribute("like");
    if (found || !like) return found;
    kind = like.value();
  }
}

Vec Portrait::place(const char* name) const {
  const Touches touches = readTouches(word(name).value());
  return touches.empty() ? Vec{} : touches[0].at;
}

// --- from back to front ----------------------------------------------------------------------------------------------

// How high the neck is above the ground. Those without legs say it themselves.
float Portrait::standing() const { return trait("ground", hip.y + (sole - hip.y) * trait("legs", 1)); }

void Portrait::whole(Vec ground, float size, float bodySize) {
  const Vec stretch = word("stretch") ? place("stretch") : Vec{1, 1};
  inker_.open(ground + Vec{number("x"), number("y")}, number("roll"), stretch * size);
  inker_.open({0, -bodySize * standing()});
  const float higher = (figureBody * sole - bodySize * standing()) / 2;  // lowers the effects of short people
  effect("behind", higher);
  behindHead();
  body(bodySize);
  effect("before", higher);
  inker_.close();
  inker_.close();
}

void Portrait::effect(const char* name, float higher) {
  const auto kind = word(name);
  if (!kind || !*kind.value()) return;
  inker_.open({0, -higher});
  inker_.part(kind.value(), "glow");
  inker_.close();
}

void Portrait::body(float bodySize) {
  const auto open = [&] { inker_.open({}, number("lean"), {bodySize, bodySize}); };
  const bool farBehind = word("farBehind").as_bool(), nearOver = word("nearOver").as_bool();
  open();
  layer("behind", "dress");
  if (farBehind) arm("far");
  leg("far");
  leg("near");
  inker_.openRound(number("turn") * bodyTurn, bodyHalf);
  neck();
  layer("body", "dress");
  inker_.close();
  if (!farBehind) arm("far");
  if (!nearOver) arm("near");
  inker_.close();
  head();
  open();
  if (nearOver) arm("near");
  layer("front", "dress");
  inker_.close();
}

void Portrait::layer(const char* name, const char* paint) {
  for (const auto& node : person_.children(name)) inker_.group(node, paint);
}

void Portrait::neck() {
  if (!person_.child("head")) inker_.part("neck", "skin");
}

// --- the head --------------------------------------------------------------------------------------------------------

void Portrait::openHead() {
  inker_.open(chin + place("headAt"), number("head"));
  inker_.open(faceMiddle - chin);
}

void Portrait::closeHead() {
  inker_.close();
  inker_.close();
}

// When the head turns, what lies in front moves further than what lies behind.
void Portrait::behindHead() {
  openHead();
  inker_.open({number("turn") * -12, 0});
  layer("back", "hair");
  inker_.close();
  closeHead();
}

void Portrait::head() {
  const float turn = number("turn");
  openHead();
  inker_.openRound(turn * faceTurn, headHalf);
  if (person_.child("head")) {
    layer("head", "skin");
  } else {
    inker_.part(std::string("head_") + person_.attribute("jaw").as_string("soft"), "skin");
  }
  for (const auto& hair : person_.children("hair")) inker_.shadow(hair);  // below the eyes, which shine through
  features();
  inker_.close();
  inker_.openRound(turn * hairTurn, headHalf);
  inker_.throwsShadows = false;
  layer("hair", "hair");
  inker_.throwsShadows = true;
  layer("top", "dress");
  inker_.close();
  closeHead();
}

void Portrait::features() {
  const Touch face = readTouches(person_.attribute("features").as_string("0,0,1"))[0];
  inker_.open(face.at, 0, {face.width, face.width});
  for (const std::string feature : {"mouth", "eyes", "brows"}) {
    const std::string usual = person_.attribute(feature.c_str()).value();
    const bool shut = eyesShut_ && feature == "eyes";
    const std::string kind = shut ? "shut" : word(feature.c_str()).as_string(usual.c_str());
    if (!usual.empty() && !kind.empty()) inker_.part(feature + "_" + kind, "skin");  // some have no mouth to shout with
  }
  layer("marks", "skin");
  inker_.close();
}

// --- the limbs -------------------------------------------------------------------------------------------------------

void Portrait::arm(const std::string& side) {
  if (!person_.child("arm")) return;
  const float out = outward(side), length = trait("arms", 1) * word("reach").as_float(1);
  const Vec own = readTouches(person_.attribute("shoulder").as_string("58,34"))[0].at;
  const Vec start{own.x * out, own.y},
      hand = start + (place(side.c_str()) - Vec{shoulder.x * out, shoulder.y}) * length;
  const Vec elbow = joint(start, hand, upperArm * length, lowerArm * length, elbowSide(hand - start, out));
  const Touches bones = along(Touches{{start}, {elbow}, {hand}}, 8);
  limb("arm", side, bones);

  // A closed hand is drawn over its tool, an open hand under it.
  const LinePoint wrist = placeOn(bones, 1);
  const std::string whichHand = side + "Hand";
  const std::string grip = person_.attribute(whichHand.c_str()).as_string(word(whichHand.c_str()).as_string("hand"));
  const auto tools = [&](Vec at) {
    for (const auto& tool : person_.children("tool")) {
      if (tool.attribute("hand").value() != side) continue;
      inker_.open(at, number((side + "Tool").c_str()), {toolSize_, toolSize_});
      inker_.group(tool, "tool");
      inker_.close();
    }
  };
  if (grip != "open") tools(wrist.touch.at + wrist.way * palm);
  if (grip == "none") return;
  inker_.open(wrist.touch.at, turnOf(wrist.way), {-out, 1});
  inker_.part(grip, person_.attribute("glove").as_string("skin"));
  inker_.close();
  if (grip == "open") tools(wrist.touch.at + wrist.way * palm + Vec{0, -palm / 2});
}

void Portrait::leg(const std::string& side) {
  const float out = outward(side), length = trait("legs", 1);
  const Vec own = readTouches(person_.attribute("hip").as_string("36,232"))[0].at;
  const Vec start{own.x * out, own.y};
  Vec reach = place((side == "near") == otherFoot_ ? "farFoot" : "nearFoot");
  if (otherFoot_) reach.x = -reach.x;
  const Vec foot = start + (reach - Vec{hip.x * out, hip.y}) * length;
  const Vec knee = joint(start, foot, upperLeg * length, lowerLeg * length, -1);
  limb("leg", side, along(Touches{{start}, {knee}, {foot}}, 8));
}

// Bands wrap the limb from one share of its length to another; groups are tied to a point of it.
void Portrait::limb(const char* kind, const std::string& side, const Touches& bones) {
  for (const auto& sheet : person_.children(kind)) {
    if (sheet.attribute("side").as_string(side.c_str()) != side) continue;
    for (const auto& node : sheet.children()) {
      if (std::string_view(node.name()) == "band") {
        band(node, bones);
        continue;
      }
      const LinePoint at = placeOn(bones, node.attribute("t").as_float());
      const float size = node.attribute("size").as_float(1);
      inker_.open(at.touch.at, node.attribute("upright").as_bool() ? 0 : turnOf(at.way), {size, size});
      inker_.group(node, "dress");
      inker_.close();
    }
  }
}

void Portrait::band(const pugi::xml_node& node, const Touches& bones) {
  constexpr int steps = 8;
  const float from = node.attribute("from").as_float(0), to = node.attribute("to").as_float(1);
  const Touches widths = readTouches(node.attribute("w").value());
  Touches line;
  for (int i = 0; i <= steps; ++i) {
    const float share = static_cast<float>(i) / steps;
    line.push_back({placeOn(bones, from + (to - from) * share).touch.at, widthAt(widths, share), false});
  }
  inker_.shape(strokeOutline(line, 0.12f), node.attribute("fill").as_string("skin"));
}

}  // namespace mirewell
