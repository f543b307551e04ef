/*
 * Moves things in three ways. Code can await a tween, which follows the game clock step by step.
 * An Animator plays motions read from JSON: each update advances its time, writes the tracks'
 * values into the object or its children, calls the marks it passed, and at the end loops or goes
 * on to the next motion and tells its listeners. Particles keep their own list of flying pictures
 * and move them in real time. The motions are read once and kept, and animators hold plain
 * pointers into that store.
 */
#include "engine/animation.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <filesystem>
#include <limits>
#include <numbers>
#include <sstream>

#include "engine/files.h"
#include "engine/json.h"
#include "engine/log.h"
#include "engine/painter.h"
#include "engine/scene.h"
#include "engine/world.h"

namespace mirewell {

// The curves lead from 0 to 1, but Back overshoots on the way: at 0.5 it gives about 1.09. Bounce
// touches 1 at 0.2, 0.6 and 1, with smaller dips each time.
float eased(Ease ease, float t) {
  switch (ease) {
    case Ease::Linear:
      return t;
    case Ease::In:
      return t * t;
    case Ease::Out:
      return 1 - (1 - t) * (1 - t);
    case Ease::InOut:
      return t < 0.5f ? 2 * t * t : 1 - 2 * (1 - t) * (1 - t);
    case Ease::Back: {
      constexpr float swing = 1.7f;
      const float back = t - 1;
      return 1 + (swing + 1) * back * back * back + swing * back * back;
    }
    case Ease::Bounce:
      return 1 - std::abs(std::cos(t * std::numbers::pi_v<float> * 2.5f)) * (1 - t) * (1 - t);
  }
  return t;
}

Ease easeNamed(const std::string& name) {
  // The position in this list becomes the enum's value, so both must keep the same order.
  constexpr std::array<std::string_view, 6> names{"linear", "in", "out", "inOut", "back", "bounce"};
  const auto found = std::ranges::find(names, name);
  return found == names.end() ? Ease::InOut : static_cast<Ease>(found - names.begin());
}

// A time of 0 or less skips the loop and applies only the final 1. While the game is paused,
// `passed` stands still and the same share is applied again.
Task<> tween(double gameSeconds, Ease ease, std::function<void(float)> apply) {
  const Clock& clock = World::current().clock;
  const double start = clock.gameSeconds();
  for (double passed = 0; passed < gameSeconds; passed = clock.gameSeconds() - start) {
    apply(eased(ease, static_cast<float>(passed / gameSeconds)));
    co_await nextStep();
  }
  apply(1);
}

Task<> fade(Object& object, float opacity, double gameSeconds) {
  // Read when fade() is called, so the fade begins at the opacity of that moment. The object is
  // held by reference and must outlive the task.
  const float from = object.place.opacity;
  return tween(gameSeconds, Ease::Linear,
               [&object, from, opacity](float share) { object.place.opacity = from + (opacity - from) * share; });
}

// --- motions ---------------------------------------------------------------------------------------------------------

void fields(Fields& f, Track& track) {
  f("child", track.child);
  f("value", track.value);
  f("from", track.from);
  f("to", track.to);
  f("at", track.at);
  f("over", track.over);
  f("ease", track.ease);
}
void fields(Fields& f, Mark& mark) {
  f("at", mark.at);
  f("call", mark.call);
}

namespace {

struct MotionFile {
  std::vector<Motion> motions;
};
void fields(Fields& f, MotionFile& file) { f("motions", file.motions); }

float* valueOf(Place& place, const std::string& value) {
  if (value == "opacity") return &place.opacity;
  if (value == "x") return &place.shift.x;
  if (value == "y") return &place.shift.y;
  if (value == "zoom") return &place.zoom;
  if (value == "turn") return &place.turn;
  return nullptr;
}

std::unordered_map<std::string, Motion> readMotions() {
  std::unordered_map<std::string, Motion> byName;
  for (const auto& folder : std::filesystem::directory_iterator(World::current().dataFolder + "/data")) {
    const std::string path = folder.path() / "motions.json";
    if (!folder.is_directory() || !std::filesystem::exists(path)) continue;
    MotionFile file;
    readStrictly(path, readFile(path), [&](Fields& f) { f.visit(file); });
    for (const Motion& motion : file.motions) {
      // The folders share one set of names, since a motion is asked for by its name alone.
      if (!byName.emplace(motion.name, motion).second)
        throw std::runtime_error(path + ": " + motion.name + " is taken");
    }
  }
  return byName;
}

const Motion* motionNamed(const std::string& name) {
  // Read at the first request and unchanged from then on, so the pointers given out stay valid and
  // can be compared to tell motions apart.
  static const auto motions = readMotions();
  const auto found = motions.find(name);
  return found == motions.end() ? nullptr : &found->second;
}

}  // namespace

void fields(Fields& f, Motion& motion) {
  f("name", motion.name);
  f("next", motion.next);
  f("loop", motion.loop);
  f("realTime", motion.realTime);
  f("tracks", motion.tracks);
  f("marks", motion.marks);
}

float Motion::length() const {
  float end = 0;
  for (const Track& track : tracks) end = std::max(end, track.at + track.over);
  for (const Mark& mark : marks) end = std::max(end, mark.at);
  return end;
}

// A mark at the very end belongs to the step that reaches it; a loop then passes those at its beginning again.
std::vector<std::string> Motion::calls(float before, float now) const {
  std::vector<std::string> passed;
  const auto pass = [&](float from, float to) {
    for (const Mark& mark : marks) {
      if (mark.at >= from && mark.at < to) passed.push_back(mark.call);
    }
  };
  const float end = length();
  // A range holds its beginning but not its end, so a mark on the border of two steps is called
  // once. The step that reaches the end is open instead: in a loop of 1 s, a step from 0.99 to
  // 1.01 passes the marks from 0.99 on, then those from 0 to below 0.01.
  pass(before, now < end ? now : std::numeric_limits<float>::infinity());
  if (loop && end > 0 && now >= end) pass(0, std::fmod(now, end));
  return passed;
}

void Animator::configure(Attributes& attributes) {
  first_ = attributes.text("animation");
  others_ = attributes.text("motions");
}

void Animator::awake() {
  std::istringstream names(first_ + " " + others_);
  for (std::string name; names >> name;) check(name);
}

// Reports what is missing and goes on, so one run can name several gaps. Of the following motion
// it checks only that it exists.
void Animator::check(const std::string& name) {
  const auto need = [&](bool there, const std::string& what) {
    if (!there) world().report({"the motion \"" + name + "\" of <" + object().id() + "> finds no \"" + what + "\""});
  };
  const Motion* motion = motionNamed(name);
  if (!motion) return world().report({"no motion is called \"" + name + "\""});
  need(motion->next.empty() || motionNamed(motion->next), motion->next);
  for (const Mark& mark : motion->marks) need(object().offers(mark.call), mark.call);
  for (const Track& track : motion->tracks) {
    need(track.child.empty() || object().find(track.child), track.child);
    need(valueOf(object().place, track.value), track.value);
    // easeNamed() gives InOut for unknown names too, so that result is right only when the name
    // says so.
    need(track.ease == "inOut" || easeNamed(track.ease) != Ease::InOut, track.ease);
  }
}

void Animator::onEnable() {
  if (!first_.empty()) restart(first_);
}

void Animator::Play(const std::string& motion) {
  if (!playing(motion)) restart(motion);
}

void Animator::restart(const std::string& name) {
  // An unknown name leaves this null, which also stops whatever was playing.
  motion_ = motionNamed(name);
  if (!motion_) return world().report({"no motion is called \"" + name + "\""});
  time_ = 0;
  apply(0);
}

void Animator::update() {
  if (!motion_) return;
  const Motion& motion = *motion_;
  const float before = time_, length = motion.length();
  // Real-time motions keep running while the game is paused; the others add nothing then.
  time_ += motion.realTime ? 1.0f / stepsPerSecond : world().clock.gameStep();
  // Cut at the length, so that tracks finish on their last value when the step overshoots.
  apply(std::min(time_, length));
  for (const std::string& call : motion.calls(before, time_)) object().act(call);
  // A call may have started another motion, or this one anew; its time must then not be wrapped or
  // ended here.
  if (motion_ != &motion || time_ < length) return;
  if (motion.loop) {
    // Keeps the overshoot, so a loop loses no time: 1.01 of 1 s goes on at 0.01.
    time_ = length > 0 ? std::fmod(time_, length) : 0;
    return;
  }
  motion_ = nullptr;
  if (!motion.next.empty()) restart(motion.next);
  // Runs on a copy, because a listener may add another one and so move the list. The next motion
  // has already begun by now.
  for (const auto& listener : std::vector(ends_)) listener();
}

// Tracks of one value follow each other: the last one that has begun decides.
void Animator::apply(float time) {
  for (const Track& track : motion_->tracks) {
    // A track that has yet to begin leaves the value to the one before it.
    if (time < track.at && track.at > 0) continue;
    Object* target = track.child.empty() ? &object() : object().find(track.child);
    float* value = target ? valueOf(target->place, track.value) : nullptr;
    if (!value) continue;
    const float share = track.over > 0 ? std::clamp((time - track.at) / track.over, 0.0f, 1.0f) : 1;
    *value = track.from + (track.to - track.from) * eased(easeNamed(track.ease), share);
  }
}

// --- particles -------------------------------------------------------------------------------------------------------

struct Particles::Kind {
  std::string_view name;
  std::string picture;
  float perSecond;  // 0 for those that only burst
  Vec way, spread;  // units a second
  float fall;       // how much faster they fall each second
  float life, size;
  bool fromAll;  // they start anywhere in the object, not in its middle
};

const Particles::Kind* Particles::kindNamed(const std::string& name) {
  static const std::array<Kind, 5> kinds{{
      {"sparkle", "particle_star", 6, {0, -30}, {30, 20}, 0, 1.6f, 44, true},
      {"petals", "particle_petal", 3, {60, 120}, {40, 40}, 0, 9, 40, true},
      {"motes", "particle_mote", 5, {0, -40}, {15, 25}, 0, 5, 26, true},
      {"smoke", "particle_smoke", 8, {0, -90}, {40, 20}, 0, 1.5f, 90, false},
      {"confetti", "particle_confetti", 0, {0, -500}, {450, 350}, 900, 1.8f, 60, false},
  }};
  const auto found = std::ranges::find(kinds, name, &Kind::name);
  return found == kinds.end() ? nullptr : &*found;
}

void Particles::configure(Attributes& attributes) {
  const std::string name = attributes.text("particles");
  kind_ = kindNamed(name);
  if (!kind_) attributes.fault("no particles are called \"" + name + "\"");
}

void Particles::burst(int count) {
  if (object().box.w == 0) world().layOut();  // it was shown only just now
  const Box& box = object().box;
  const auto around = [this] { return chance_.share() * 2 - 1; };
  for (; count > 0; --count) {
    const Vec start =
        kind_->fromAll ? Vec{box.x + chance_.share() * box.w, box.y + chance_.share() * box.h} : box.centre();
    const Vec way = kind_->way + Vec{kind_->spread.x * around(), kind_->spread.y * around()};
    flying_.push_back({start, way, 0, kind_->life * (0.7f + 0.3f * chance_.share()),
                       kind_->size * (0.6f + 0.4f * chance_.share()), 360 * chance_.share()});
  }
}

void Particles::update() {
  if (!kind_) return;
  constexpr float step = 1.0f / stepsPerSecond;
  // Fractions carry over: petals at 3 a second add 0.05 a step, so one starts about every 20
  // steps.
  for (due_ += kind_->perSecond * step; due_ >= 1; --due_) burst(1);
  for (Particle& particle : flying_) {
    particle.way.y += kind_->fall * step;
    particle.at = particle.at + particle.way * step;
    particle.age += step;
  }
  // Leaves only particles whose age is below their life, so draw() gets no negative opacity from
  // them.
  std::erase_if(flying_, [](const Particle& particle) { return particle.age >= particle.life; });
}

void Particles::draw(Painter& painter) {
  for (const Particle& particle : flying_) {
    const float share = particle.age / particle.life;
    // Fades in over the first fifth of the life and out over the last two fifths: shares of 0.1
    // and 0.8 both give 0.5.
    const float opacity = std::min({1.0f, share * 5, (1 - share) * 2.5f});
    const float side = particle.size;
    painter.picture(kind_->picture, around(particle.at, side), {}, opacity * object().opacity);
  }
}

}  // namespace mirewell
