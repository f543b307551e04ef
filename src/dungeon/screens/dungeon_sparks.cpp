/*
 * Keeps three short-lived lists, of numbers, flying pieces and loot, and draws them over the
 * floors. Callers add entries at places in the dungeon; move() then ages them, starts loot on its
 * flight, removes what has expired and pushes overlapping numbers apart. draw() changes nothing
 * and works out positions, easing and fading from the ages alone. The lists are bounded: a full
 * list of numbers gives up its oldest, while pieces and loot turn newcomers away.
 */
#include "dungeon/screens/dungeon_sparks.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "core/number_text.h"
#include "engine/animation.h"
#include "engine/text_layout.h"

namespace mirewell {
namespace {

// More of them at once would hide the fight.
constexpr size_t mostNumbers = 24, mostPieces = 60, mostLoot = 24;

constexpr float numberLife = 0.8f, jump = 70, highestPush = 130;
// Turns distances in units of the fight into screen units, so that they can be compared with the
// widths of texts.
constexpr float screenPerUnit = screenWidth / DungeonSight::widthOfFloor;
struct Script {
  float size;
  Colour ink;
};
constexpr Colour outline{44, 33, 69, 255};
// scriptOf() indexes this by the value of Tally, so the rows must stay in the order of that enum.
constexpr std::array<Script, 4> scripts{{
    {36, {255, 255, 255, 255}},  // Dealt
    {58, {255, 214, 92, 255}},   // Critical
    {34, {255, 138, 138, 255}},  // Taken
    {36, {134, 232, 170, 255}},  // Healed
}};
const Script& scriptOf(Tally kind) { return scripts[static_cast<size_t>(kind)]; }

// Up to here all digits are written; from 1,000,000 on numberText() shortens the amount.
constexpr int64_t longestWholeNumber = 999'999;

constexpr float shotSeconds = 0.14f;
constexpr float lootSize = 54, lootJump = 90, secondsToLand = 0.3f, secondsToGoal = 0.45f;

float share(float age, float life) { return std::clamp(age / life, 0.0f, 1.0f); }
Vec between(Vec a, Vec b, float t) { return a + (b - a) * t; }
}  // namespace

void DungeonSparks::count(Tally kind, int target, int64_t amount, const Spot& at, float merge) {
  const auto same = [&](const Number& n) { return n.kind == kind && n.target == target && n.age < merge; };
  if (const auto found = std::ranges::find_if(numbers_, same); found != numbers_.end()) {
    found->amount += amount;
    return write(*found);
  }
  // New numbers are appended, so the first is the oldest.
  if (numbers_.size() >= mostNumbers) numbers_.erase(numbers_.begin());
  Number number{kind, target, amount, at, 0, 0, ""};
  number.at.x += scatter(0.5f);
  number.at.height += scatter(30);
  write(number);
  numbers_.push_back(std::move(number));
}

// Must run after each change of the amount: covers() and the centring in draw() rely on the width
// measured here.
void DungeonSparks::write(Number& number) const {
  number.text = number.amount <= longestWholeNumber ? std::to_string(number.amount) : numberText(number.amount);
  if (number.kind == Tally::Healed) number.text.insert(0, "+");
  number.width = 0;
  for (std::string_view rest = number.text; !rest.empty();) {
    number.width += fonts_.advance(nextCharacter(rest), true) * scriptOf(number.kind).size;
  }
}

// The rise takes the first 0.4 of the life, 0.32 seconds; after that the number hangs still unless
// it is pushed.
float DungeonSparks::Number::height() const {
  return at.height + jump * eased(Ease::Out, std::min(1.0f, share(age, numberLife) * 2.5f)) + pushed;
}

// Compares centres with half the summed sizes: widths of 60 and 40 collide when the centres are
// less than 62 apart, the gap included.
bool DungeonSparks::Number::covers(const Number& other) const {
  constexpr float gap = 12;
  return std::abs(at.floor - other.at.floor) < 0.5f &&
         std::abs(at.x - other.at.x) * screenPerUnit < (width + other.width) / 2 + gap &&
         std::abs(height() - other.height()) < (scriptOf(kind).size + scriptOf(other.kind).size) / 2;
}

// No number lies on another: the older one gives way upward, and goes when it has been pushed too far.
void DungeonSparks::makeRoom() {
  constexpr float nudge = 6;
  // Goes from newest to oldest, so each number is tested only against newer ones that have already
  // settled, and the newest never moves. The loop must end: from 0, the 22nd nudge brings a number
  // to 132, past the limit.
  for (auto number = numbers_.rbegin(); number != numbers_.rend(); ++number) {
    const auto covered = [&](const Number& newer) { return newer.pushed <= highestPush && newer.covers(*number); };
    while (number->pushed <= highestPush && std::any_of(numbers_.rbegin(), number, covered)) number->pushed += nudge;
  }
  std::erase_if(numbers_, [](const Number& number) { return number.pushed > highestPush; });
}

void DungeonSparks::shoot(const Spot& from, const Spot& to, Colour tint) {
  if (pieces_.size() < mostPieces) pieces_.push_back({"particle_star", from, to, shotSeconds, 42, tint});
}

void DungeonSparks::scatter(const char* picture, int count, const Spot& at, Colour tint) {
  for (; count > 0 && pieces_.size() < mostPieces; --count) {
    Spot to = at;
    to.x += scatter(2.4f);
    to.height += 60 + scatter(160);
    pieces_.push_back({picture, at, to, 0.5f + scatter(0.3f), 60 + scatter(40), tint});
  }
}

void DungeonSparks::drop(const char* picture, const Spot& at, Vec goal) {
  if (loot_.size() >= mostLoot) return;
  Spot place = at;
  place.x += scatter(0.7f);
  loot_.push_back({picture, place, goal});
}

// Ages them to at least 0.6 of their 0.8 seconds. Opacity is then 0.75 and falling, so they are
// gone within 0.2 seconds.
void DungeonSparks::leaveFloor() {
  for (Number& number : numbers_) number.age = std::max(number.age, numberLife * 0.75f);
}

void DungeonSparks::clear() {
  numbers_.clear();
  pieces_.clear();
  loot_.clear();
}

void DungeonSparks::move(float seconds, const Visited& visited) {
  for (Number& number : numbers_) number.age += seconds;
  for (Piece& piece : pieces_) piece.age += seconds;
  for (Loot& loot : loot_) {
    loot.age += seconds;
    // Once it flies, loot keeps flying even if nobody stands near it any more.
    if (loot.flying > 0 || (loot.age > secondsToLand && visited(loot.at))) loot.flying += seconds;
  }
  std::erase_if(numbers_, [](const Number& number) { return number.age > numberLife; });
  // Comes after the expired numbers are removed, so that they push nobody.
  makeRoom();
  std::erase_if(pieces_, [](const Piece& piece) { return piece.age > piece.life; });
  std::erase_if(loot_, [](const Loot& loot) { return loot.flying > secondsToGoal; });
}

// --- drawing ---------------------------------------------------------------------------------------------------------

void DungeonSparks::draw(Painter& painter, const DungeonSight& sight) const {
  for (const Loot& loot : loot_) draw(painter, sight, loot);
  for (const Piece& piece : pieces_) draw(painter, sight, piece);
  for (const Number& number : numbers_) draw(painter, sight, number);
}

void DungeonSparks::draw(Painter& painter, const DungeonSight& sight, const Loot& loot) {
  const float landed = share(loot.age, secondsToLand);
  // The fall is a parabola that peaks at 90 halfway through the 0.3 seconds; afterwards the loot
  // hops by up to 6.
  const float bob = landed < 1 ? lootJump * 4 * landed * (1 - landed) : 6 * std::abs(std::sin(loot.age * 6));
  const Vec lying = sight.ground(loot.at.x, loot.at.floor, loot.at.height + bob + lootSize / 2);
  const Vec at = between(lying, loot.goal, eased(Ease::In, share(loot.flying, secondsToGoal)));
  painter.picture(loot.picture, around(at, lootSize), {}, 1);
}

void DungeonSparks::draw(Painter& painter, const DungeonSight& sight, const Piece& piece) {
  const float passed = share(piece.age, piece.life);
  const Vec at = between(sight.ground(piece.from.x, piece.from.floor, piece.from.height),
                         sight.ground(piece.to.x, piece.to.floor, piece.to.height), eased(Ease::Out, passed));
  PictureStyle style;
  style.tint = piece.tint;
  // Full for the first half of the life, then fading evenly to nothing.
  painter.picture(piece.picture, around(at, piece.size), style, std::min(1.0f, 2 * (1 - passed)));
}

void DungeonSparks::draw(Painter& painter, const DungeonSight& sight, const Number& number) {
  const Script& script = scriptOf(number.kind);
  const float passed = share(number.age, numberLife);
  const Vec at = sight.ground(number.at.x, number.at.floor, number.height());
  painter.write(number.text, at.x - number.width / 2, at.y, {script.size, true, script.ink, outline, 4},
                std::min(1.0f, 3 * (1 - passed)));
}

}  // namespace mirewell
