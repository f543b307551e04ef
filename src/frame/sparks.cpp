/*
 * Keeps a short list of flying pictures: move() ages them and drops the finished ones, draw()
 * places them by age.
 */
#include "frame/sparks.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/animation.h"

namespace mirewell {

void Sparks::add(const Spark& spark) {
  constexpr size_t most = 60;  // more would hide the fight
  if (sparks_.size() < most) sparks_.push_back(spark);
}

void Sparks::scatter(const char* picture, int count, Vec at, Colour tint) {
  for (; count > 0; --count) {
    // Sizes lie around 60, from 40 to 80, and times from 0.35 to 0.65 seconds. The shift by 60
    // makes most of them rise.
    add({picture, 60 + spread(40), 0.5f + spread(0.3f), at, at + Vec{spread(270), spread(160) - 60}, tint});
  }
}

void Sparks::move(float seconds) {
  for (Spark& spark : sparks_) spark.age += seconds / spark.seconds;
  std::erase_if(sparks_, [](const Spark& spark) { return spark.age >= 1; });
}

void Sparks::draw(Painter& painter, Vec origin) const {
  for (const Spark& spark : sparks_) {
    const Vec way = spark.to - spark.from, at = origin + spark.from + way * eased(Ease::Out, spark.age);
    const float turn = spark.aims ? std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float> : 0;
    // Full until age 0.6, then fading evenly: 0.5 at age 0.8.
    painter.picture(spark.picture, around(at, spark.size), {.tint = spark.tint, .turn = turn},
                    std::min(1.0f, 2.5f * (1 - spark.age)));
  }
}

}  // namespace mirewell
