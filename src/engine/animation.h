// Movement: named motions from the motions.json of each folder in data/, tweens from code, and a few particle effects.
#pragma once

#include <functional>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/fields.h"
#include "engine/object.h"
#include "engine/random.h"

namespace mirewell {

enum class Ease { Linear, In, Out, InOut, Back, Bounce };
float eased(Ease ease, float share);  // 0..1 to 0..1
Ease easeNamed(const std::string& name);

// Calls `apply` with 0..1 over the given game time, the last time with 1:
//   co_await tween(0.7, Ease::Out, [&](float share) { object.place.opacity = 1 - share; });
Task<> tween(double gameSeconds, Ease ease, std::function<void(float)> apply);
Task<> fade(Object& object, float opacity, double gameSeconds);

// One value of the object, or of a child named by id, over a part of the motion's time.
struct Track {
  std::string child, value;  // opacity, x, y, zoom or turn
  float from = 0, to = 1, at = 0, over = 1;
  std::string ease = "inOut";
};
struct Mark {  // a moment that calls an operation of the screen
  float at = 0;
  std::string call;
};
struct Motion {
  std::string name, next;  // what follows it
  bool loop = false, realTime = false;
  std::vector<Track> tracks;
  std::vector<Mark> marks;
  float length() const;
  // What the marks call that a step from `before` to `now` passes. `now` may lie beyond the end.
  std::vector<std::string> calls(float before, float now) const;
};
void fields(Fields& f, Motion& motion);

// <panel animation="TapToStartWaiting">: plays motions on its object. A motion that is asked for again goes on.
// motions="open close" names those that code plays later, so that they are checked with the scene.
class Animator : public Component {
 public:
  void Play(const std::string& motion);
  void restart(const std::string& motion);
  bool playing(const std::string& motion) const { return motion_ && motion_->name == motion; }
  // Called when a motion without a loop has ended.
  void onEnd(std::function<void()> listener) { ends_.push_back(std::move(listener)); }

  void configure(Attributes& attributes) override;
  void awake() override;
  void onEnable() override;
  void update() override;

 private:
  void apply(float time);
  void check(const std::string& name);

  const Motion* motion_ = nullptr;
  std::string first_, others_;
  float time_ = 0;
  std::vector<std::function<void()>> ends_;
};
COMPONENT(Animator);

// <panel particles="sparkle">: small pictures that rise, fall or fly apart, in real time.
class Particles : public Component {
 public:
  void burst(int count);

  void configure(Attributes& attributes) override;
  void update() override;
  void draw(Painter& painter) override;

 private:
  struct Kind;
  struct Particle {
    Vec at, way;
    float age, life, size, turn;
  };
  static const Kind* kindNamed(const std::string& name);

  const Kind* kind_ = nullptr;
  std::vector<Particle> flying_;
  float due_ = 0;
  Random chance_{7};  // its own, so that what flies about changes no outcome
};
COMPONENT(Particles);

}  // namespace mirewell
