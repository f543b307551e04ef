// What looks the same in every fight: its colours, bars and banner, and how people and creatures show what they do.
// Times are the seconds of whoever draws the fight; places are on the screen.
#pragma once

#include <string>

#include "core/master_data.h"
#include "engine/painter.h"

namespace mirewell {

namespace inks {
constexpr Colour night{44, 33, 69, 255}, white{255, 255, 255, 255}, gold{247, 203, 98, 255};
constexpr Colour life{122, 220, 150, 255}, danger{240, 110, 110, 255}, magic{205, 160, 255, 255};
}  // namespace inks
Colour faint(Colour colour, float opacity);

constexpr float longAgo = -100;

// When someone last did or suffered something.
struct Pose {
  float struck = longAgo, healed = longAgo, hurt = longAgo;
  float speed = 1;  // of a strike and a heal

  float leap(float now) const;  // 1 at a strike, and 0 when it is over
  bool flinches(float now) const;
};

enum class Gait { Stands, Walks, Fallen };
inline Gait gaitOf(bool fallen, bool moves) { return fallen ? Gait::Fallen : moves ? Gait::Walks : Gait::Stands; }

struct DrawnFigure {
  const CharacterRow& who;
  float size;
  Vec ground;
  float lift = 0;  // of its feet
  int facing = 1;
  Gait gait = Gait::Stands;
  int beat = 0;          // figures with different ones are out of step
  float gone = 0;        // 0 to 1, while it vanishes
  bool grounded = true;  // it has a shadow

  Box box() const;
};
void drawFigure(Painter& painter, const DrawnFigure& figure, const Pose& pose, float now);
// A picture comes in a moment after it is first drawn. Drawn unseen, a character's poses are there in time.
void askForPoses(Painter& painter, const CharacterRow& who, float size,
                 std::initializer_list<const char*> poses = {"", "_walk", "_step", "_strike", "_heal", "_fall"});

struct DrawnCreature {
  const std::string& picture;
  float height;
  Vec ground;
  float lift = 0;
  int facing = -1;
  float sway = 0;       // degrees
  float gone = 0;       // 0 to 1, while it falls over and vanishes
  bool rooted = false;  // in water or sand: it never leans, and sinks instead of falling over
};
void drawCreature(Painter& painter, const DrawnCreature& creature, const Pose& pose, float now);
Box standing(Vec feet, float height);  // wide enough for every picture to be as high as this

void drawRound(Painter& painter, const Box& box, Colour colour);
void drawBar(Painter& painter, const Box& box, float share, Colour ink);
// A small bar, for as long as someone is neither whole nor beaten.
void drawHp(Painter& painter, Vec middle, float share, Colour ink);

// Bold letters with a dark outline.
float writtenWidth(std::string_view text, float size);
void writeCentred(Painter& painter, std::string_view text, Vec middle, float size, Colour ink, float opacity = 1);

// Words that slide in on a dark band, stay for a moment and fade.
struct Banner {
  static constexpr float seconds = 1.6f, height = 124;
  std::string text;
  float since = longAgo;
  Colour ink = inks::gold;

  void draw(Painter& painter, float top, float now) const;
};

}  // namespace mirewell
