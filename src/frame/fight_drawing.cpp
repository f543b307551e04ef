/*
 * Draws the people, creatures, bars and banners of a fight from plain values and the current time.
 * Nothing is stored between frames: a Pose holds the moments of the last strike, heal and hurt,
 * and each drawing works out from now how far the movement has come. A leap starts at 1 and falls
 * to 0 within 0.28 seconds divided by the speed. As gone rises from 0 to 1, figures, creatures and
 * their shadows fade out.
 */
#include "frame/fight_drawing.h"

#include <algorithm>
#include <array>

#include "engine/animation.h"
#include "engine/text_layout.h"
#include "engine/world.h"

namespace mirewell {
namespace {

constexpr float strikeSeconds = 0.28f, healSeconds = 0.45f, hurtSeconds = 0.1f, secondsPerStride = 0.17f;
constexpr float figureFeet = 0.94f;  // where they are in the picture, from its top
constexpr float leapWay = 22, recoil = 0.4f;
constexpr float leapLean = 14, fallLean = 75;  // degrees: into a leap, and over backwards at the end
constexpr Colour hurtTint{255, 176, 176, 255};

// The order of the tests is the priority: a fall hides a strike, a strike hides a heal, and
// walking comes last.
const char* poseName(const DrawnFigure& figure, const Pose& pose, float now) {
  if (figure.gait == Gait::Fallen) return "_fall";
  if (pose.leap(now) > 0) return "_strike";
  if ((now - pose.healed) * pose.speed < healSeconds) return "_heal";
  if (figure.gait == Gait::Stands) return "";
  constexpr std::array strides{"_walk", "", "_step", ""};
  // The beat shifts the walk so that neighbours do not step together. At 0.5 seconds, beat 0 gives
  // 2.94 and so "_step"; beat 1 gives 3.24 and so the plain picture.
  const float stride = now / secondsPerStride + 0.3f * static_cast<float>(figure.beat);
  return strides[static_cast<size_t>(stride) % strides.size()];
}

void drawShadow(Painter& painter, Vec ground, float width, float gone) {
  constexpr Colour shade{30, 15, 50, 70};
  painter.plate(around(ground, {width, 20}), {.top = shade, .bottom = shade, .radius = 10}, 1 - gone);
}

}  // namespace

Colour faint(Colour colour, float opacity) {
  // The opacity has to stay between 0 and 1 to fit the byte. The fraction is cut off: half of 255
  // becomes 127.
  colour.a = static_cast<uint8_t>(static_cast<float>(colour.a) * opacity);
  return colour;
}

// --- people and creatures --------------------------------------------------------------------------------------------

float Pose::leap(float now) const { return std::max(0.0f, 1 - (now - struck) * speed / strikeSeconds); }

bool Pose::flinches(float now) const { return now - hurt < hurtSeconds; }

// The feet, not the lower edge, stand on the ground: with size 100 and ground at 500, the picture
// reaches from 406 to 506.
Box DrawnFigure::box() const { return {ground.x - size / 2, ground.y - lift - size * figureFeet, size, size}; }

void drawFigure(Painter& painter, const DrawnFigure& figure, const Pose& pose, float now) {
  if (figure.grounded) drawShadow(painter, figure.ground, 0.38f * figure.size, figure.gone);
  painter.picture(picture("figure", figure.who) + poseName(figure, pose, now), figure.box(),
                  {.tint = pose.flinches(now) ? hurtTint : inks::white, .mirrored = figure.facing < 0},
                  1 - figure.gone);
}

void askForPoses(Painter& painter, const CharacterRow& who, float size, std::initializer_list<const char*> poses) {
  // Drawn with opacity 0: the painter is asked for each picture, but nothing is seen.
  for (const char* pose : poses) painter.picture(picture("figure", who) + pose, {0, 0, size, size}, {}, 0);
}

void drawCreature(Painter& painter, const DrawnCreature& creature, const Pose& pose, float now) {
  const auto ahead = static_cast<float>(creature.facing);
  // A hurt pushes against the leap. Without a strike it gives -0.4, which is 8.8 back and a lean
  // of 5.6 degrees backwards.
  const float leap = pose.leap(now) - (pose.flinches(now) ? recoil : 0);
  // A rooted creature never leans. Any other falls over backwards by up to 75 degrees once gone is
  // above 0, and the leap no longer tilts it.
  const float lean = creature.rooted     ? 0
                     : creature.gone > 0 ? -eased(Ease::Out, creature.gone) * fallLean
                                         : leap * leapLean;
  const float sunk = creature.rooted ? eased(Ease::In, creature.gone) * creature.height : 0;
  const Vec feet = creature.ground + Vec{ahead * leap * leapWay, 6 - creature.lift + sunk};
  // Drawn before the clip, which would cut off its lower half, and at the ground rather than the
  // feet, so it stays put during a leap.
  drawShadow(painter, creature.ground, 0.75f * creature.height, creature.gone);
  // Hides what has sunk below the ground. The same condition guards unclip() below, so that the
  // two stay paired.
  if (sunk > 0) painter.clip({0, 0, screenWidth, creature.ground.y});
  // Mirrored when facing is above 0, the opposite of drawFigure(): the two kinds of picture look
  // in different directions.
  painter.picture(creature.picture, standing(feet, creature.height),
                  {.tint = pose.flinches(now) ? hurtTint : inks::white,
                   .mirrored = creature.facing > 0,
                   .turn = ahead * lean + creature.sway},
                  1 - creature.gone);
  if (sunk > 0) painter.unclip();
}

// The feet are the middle of the lower edge, and the box is twice as wide as high: feet at (100,
// 300) with height 50 give x 50, y 250, 100 by 50.
Box standing(Vec feet, float height) { return {feet.x - height, feet.y - height, 2 * height, height}; }

// --- bars and words --------------------------------------------------------------------------------------------------

void drawRound(Painter& painter, const Box& box, Colour colour) {
  painter.plate(box, {.top = colour, .bottom = colour, .radius = box.h / 2}, 1);
}

void drawBar(Painter& painter, const Box& box, float share, Colour ink) {
  drawRound(painter, box, inks::night);
  // The whole bar is drawn and cut at the share, so its left end keeps its rounding however little
  // is left.
  painter.clip(box.part({0, 0, std::clamp(share, 0.0f, 1.0f), 1}));
  painter.plate(box, {.top = ink, .bottom = ink, .border = inks::night, .radius = box.h / 2, .borderWidth = 2}, 1);
  painter.unclip();
}

void drawHp(Painter& painter, Vec middle, float share, Colour ink) {
  // Nothing is drawn at full health or at none.
  if (share > 0 && share < 1) drawBar(painter, around(middle, {72, 12}), share, ink);
}

float writtenWidth(std::string_view text, float size) {
  float width = 0;
  while (!text.empty()) width += World::current().fonts->advance(nextCharacter(text), true);
  // The advances are summed for size 1 and scaled once at the end.
  return width * size;
}

void writeCentred(Painter& painter, std::string_view text, Vec middle, float size, Colour ink, float opacity) {
  // The last value grows with the writing but is at least 4: size 72 gives 6, and anything below
  // 48 gives 4.
  const Writing writing{size, true, ink, inks::night, std::max(4.0f, size / 12)};
  painter.write(text, middle.x - writtenWidth(text, size) / 2, middle.y, writing, opacity);
}

void Banner::draw(Painter& painter, float top, float now) const {
  const float age = (now - since) / seconds;
  if (age >= 1) return;
  // Fades in over the first eighth of the time and out over the last quarter. A banner of 2
  // seconds is at full strength from 0.25 to 1.5.
  const float opacity = std::min({1.0f, age * 8, (1 - age) * 4});
  const Box band{0, top, screenWidth, height};
  painter.rectangle(band, faint(inks::night, 0.78f * opacity));
  // The words start 200 to the right and reach the middle after a fifth of the time, while the
  // band stays where it is.
  const float slide = (1 - eased(Ease::Out, std::min(1.0f, age * 5))) * 200;
  writeCentred(painter, text, band.centre() + Vec{slide, 0}, 72, ink, opacity);
}

}  // namespace mirewell
