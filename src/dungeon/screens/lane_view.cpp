/*
 * Shows a dungeon run as a stack of floors with the party and its foes on them. show() binds the
 * view to a run; after that tell() turns events into time stamps, sparks and shakes, update()
 * moves the camera and the walkers after the run's figures, and draw() derives the pictures from
 * the age of those stamps. walkers_ runs parallel to stage().party and foes_ to stage().enemies,
 * index by index, so meetFoes() has to run when the floor's enemies change. The clock time_ is the
 * view's own and stands still while the time scale is 0.
 */
#include "dungeon/screens/lane_view.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numeric>

#include "dungeon/run/dungeon_attack_data.h"
#include "engine/animation.h"
#include "engine/text_layout.h"
#include "engine/world.h"

namespace mirewell {
namespace {

// time_ grows by this much in an update(), so the durations below are true seconds when update()
// runs stepsPerSecond times a second.
constexpr float step = 1.0f / stepsPerSecond;

constexpr float figureSize = 228, figureFeet = 0.94f;  // where they are in the picture, from its top
constexpr float figureHeight = 130, hoverHeight = 120, hopHeight = 56, behindHeight = 7;
constexpr float apartTouching = 9, apartShooting = 22;
// The heights are in drawing units, but servantsBehind and servantWay are distances along the
// lane, in the unit of body.x.
constexpr float smallHeight = 124, bigHeight = 216, servantHeight = 170, servantsBehind = 1.4f, servantWay = 0.7f;

// Compared with the age of the stamps that events leave: a foe or figure stays tinted, for
// instance, while since(hurt) is below hurtSeconds.
constexpr float strikeSeconds = 0.28f, healSeconds = 0.45f, hurtSeconds = 0.1f, secondsToVanish = 1;
constexpr float leapSeconds = 0.2f, leapWay = 22;
constexpr float secondsPerStride = 0.17f;
constexpr float secondsToArrive = 0.4f, arrivalHeight = 500, arrivalShake = 18;
constexpr float bannerSeconds = 1.7f;

constexpr Colour physics{255, 236, 160, 255}, magic{205, 170, 255, 255};
constexpr Colour hurtTint{255, 176, 176, 255}, golden{255, 222, 120, 255}, white{255, 255, 255, 255};
constexpr Colour night{44, 33, 69, 255}, gold{247, 203, 98, 255}, life{122, 220, 150, 255}, danger{240, 110, 110, 255};

// The hundred to which a floor belongs, by its last floor: pictures are called so.
int hundredOf(int floor) { return std::clamp((floor + 99) / 100, 1, lastDungeonFloor / 100) * 100; }

// The same place in another light, so that one floor does not look like the next.
Colour lightOf(int floor) {
  constexpr std::array<Colour, 6> lights{{{255, 255, 255, 255},
                                          {255, 240, 226, 255},
                                          {226, 240, 255, 255},
                                          {255, 228, 236, 255},
                                          {232, 255, 238, 255},
                                          {236, 226, 255, 255}}};
  // Round hundreds keep the plain light and the rest cycle through the six: floor 7 gets
  // lights[1], floor 101 gets lights[5].
  return floor % 100 == 0 ? lights[0] : lights[static_cast<size_t>(floor) % lights.size()];
}

void drawBar(Painter& painter, const Box& box, float share, Colour ink) {
  painter.rectangle(box, night);
  // The ink goes on the inset box, so a rim of night stays round it; the clamp keeps a share below
  // 0 or above 1 within that rim.
  Box full = box.inset(2);
  full.w *= std::clamp(share, 0.0f, 1.0f);
  painter.rectangle(full, ink);
}

void drawShadow(Painter& painter, Vec feet, float width) {
  Look soft;
  soft.top = soft.bottom = {30, 15, 50, 70};
  soft.radius = 10;
  painter.plate({feet.x - width / 2, feet.y - 10, width, 20}, soft, 1);
}

Box standing(Vec feet, float height) {  // wide enough for every picture to be as high as this
  return {feet.x - height, feet.y - height, 2 * height, height};
}

// Between `lowest` and 1, there and back in two legs of so many seconds.
float breath(float time, float lowest, float seconds) {
  // A cosine wave from 1 down to lowest and back: with lowest 0.96 and seconds 0.35 it gives 1 at
  // 0 s, 0.96 at 0.35 s and 1 again at 0.7 s.
  return 1 - (1 - lowest) * (0.5f - 0.5f * std::cos(time / seconds * 3.1416f));
}

}  // namespace

// --- what happens ----------------------------------------------------------------------------------------------------

void LaneView::show(const DungeonRun* run) {
  // A null run just empties the view, and update() and draw() then return at once. The banner is
  // cleared before meetFoes() at the end, which may raise a new one for the first foes.
  run_ = run;
  sparks_.emplace(*world().fonts);
  walkers_.clear();
  foes_.clear();
  banner_ = {};
  glow_ = {};
  shake_ = 0;
  if (!run_) return;
  // Camera and walkers start right on their places instead of gliding there from where the last
  // run left them.
  camera_ = static_cast<float>(stage().floor);
  for (const PartyFigure& figure : stage().party) {
    walkers_.push_back({.x = figure.body.x, .floor = static_cast<float>(figure.floor)});
  }
  // Party indices by rising depth, the order in which draw() paints the figures: depths 3, 1, 2
  // give 1, 2, 0.
  order_.resize(walkers_.size());
  std::iota(order_.begin(), order_.end(), size_t{0});
  std::ranges::sort(order_, {}, [&](size_t i) { return stage().party[i].kit().depth; });
  meetFoes();
}

// sparks_ holds nothing until the first show(). What was still flying when the view was hidden is
// swept away on its return.
void LaneView::onEnable() {
  if (sparks_) sparks_->clear();
}

void LaneView::tell(const RunEvent& event) {
  if (!shown()) {  // nobody watches, as under the energy-saving cover
    // The new foes must be taken over even unseen, or foes_ would no longer match stage().enemies
    // when the view comes back. Other events are dropped.
    if (std::holds_alternative<FloorReached>(event)) meetFoes();
    return;
  }
  std::visit([this](const auto& what) { on(what); }, event);
}

// Keeps the order of stage().enemies, because hits and falls name a foe by its place there.
// servants_ and rage_ belong to one boss and start afresh.
void LaneView::meetFoes() {
  foes_.clear();
  servants_ = 0;
  rage_ = false;
  for (const Enemy& enemy : stage().enemies) {
    Foe& foe = foes_.emplace_back();
    foe.at = {enemy.body.x, static_cast<float>(stage().floor)};
    foe.picture = enemy.row->picture;
    if (enemy.boss) {
      const BossLook& look = bossLook(enemy.boss->floor);
      foe.height = look.height;
      foe.breath = look.breath;
      foe.breathSeconds = look.breathSeconds;
      // update() recognises a landing boss by this danger ink, so a banner for anything else needs
      // another colour.
      banner_ = {enemy.row->name, danger, time_};
    } else {
      // The cast relies on the row of an enemy without a boss entry being a MonsterRow.
      const bool big = static_cast<const MonsterRow&>(*enemy.row).big;
      foe.height = big ? bigHeight : smallHeight;
      foe.breath = 0.96f;
      foe.breathSeconds = big ? 0.9f : 0.35f;
      if (enemy.rare) banner_ = {"レアステージ！", gold, time_};
    }
  }
}

// The frame must belong to the party: a miss yields the party's size, which is one past the last
// walker.
size_t LaneView::indexOf(int frame) const {
  const auto figure = std::ranges::find(stage().party, frame, &PartyFigure::frame);
  return static_cast<size_t>(figure - stage().party.begin());
}

// Where numbers and smoke appear: 130 above the ground on foot, 250 for a flyer. It follows the
// smoothed walker, as the drawing does, and leaves hops out.
Spot LaneView::headOf(size_t index) const {
  const bool flies = stage().party[index].row().reach == "Flying";
  return {walkers_[index].x, walkers_[index].floor, figureHeight + (flies ? hoverHeight : 0)};
}

float LaneView::merge() const {
  const int speed = stage().setup.speed;
  return speed >= 20 ? 0.4f : speed >= 5 ? 0.2f : 0;
}

void LaneView::on(const EnemyHit& hit) {
  const size_t index = indexOf(hit.frame);
  Foe& foe = foes_[static_cast<size_t>(hit.place)];
  walkers_[index].struck = time_;
  foe.hurt = time_;
  // From speed 20 on, a critical hit is counted like an ordinary one.
  const bool big = hit.critical && stage().setup.speed < 20;
  sparks_->count(big ? Tally::Critical : Tally::Dealt, hit.place, hit.loss, {foe.at.x, foe.at.floor, foe.height * 0.8f},
                 merge());
  // Those who fight by touch send no shot. For the others it leaves from the middle of the body,
  // 65 high on foot and 185 in the air, and aims at the middle of the foe.
  if (stage().party[index].kit().way == Way::Touches) return;
  Spot hand = headOf(index);
  hand.height -= figureHeight / 2;
  sparks_->shoot(hand, {foe.at.x, foe.at.floor, foe.height / 2}, hit.kind == HitKind::Magic ? magic : physics);
}

// No loss is counted here; the stamp on the first foe is what makes drawFoe() show the shield at
// full strength for a moment.
void LaneView::on(const ShieldHit& hit) {
  walkers_[indexOf(hit.frame)].struck = time_;
  foes_.front().hurt = time_;
}

void LaneView::on(const FigureHit& hit) {
  const size_t index = indexOf(hit.frame);
  // Comes before the barrier test, so the enemy still leaps and shoots at a figure that takes no
  // harm.
  strikeBack(*hit.enemy, index);
  if (hit.way == FigureHit::Way::Barrier) return;
  walkers_[index].hurt = time_;
  // Taking the larger value keeps a deadly hit from weakening a stronger shake, such as the 18 of
  // a landing boss.
  if (hit.way == FigureHit::Way::Deadly) shake_ = std::max(shake_, 10.0f);
  sparks_->count(Tally::Taken, hit.frame, hit.loss, headOf(index), merge());
}

// Two small monsters are of one kind: the one whose turn it seems to be leaps.
void LaneView::strikeBack(const EnemyRow& enemy, size_t index) {
  // Among the foes whose picture begins with the enemy's, the one with the oldest struck stamp is
  // taken: of 3.1 and 2.4 the second. On a tie the first in the list wins. The prefix test lets
  // "boss_600_2" still match "boss_600".
  Foe* striker = nullptr;
  for (Foe& foe : foes_) {
    if (foe.picture.starts_with(enemy.picture) && (!striker || foe.struck < striker->struck)) striker = &foe;
  }
  if (!striker) return;
  striker->struck = time_;
  Spot target = headOf(index);
  target.height -= figureHeight / 2;
  sparks_->shoot({striker->at.x, striker->at.floor, striker->height / 2}, target, danger);
}

void LaneView::on(const FigureHealed& healed) {
  walkers_[indexOf(healed.frame)].healed = time_;
  for (size_t i = 0; i < walkers_.size(); ++i) {
    const int frame = stage().party[i].frame;
    // targets is a bit mask by frame number, not by party index: 5 is binary 101 and means frames
    // 0 and 2.
    if ((healed.targets >> frame & 1) != 0) sparks_->count(Tally::Healed, frame, healed.amount, headOf(i), merge());
  }
}

void LaneView::on(const FigureFell& fell) {
  const size_t index = indexOf(fell.frame);
  // The fade is measured from here. The stamp may outlive a rise, because drawFigure() uses it
  // only while the figure is fallen.
  walkers_[index].fell = time_;
  sparks_->scatter("particle_smoke", 4, headOf(index));
}

void LaneView::on(const FigureRose& rose) {
  sparks_->scatter("particle_star", 12, headOf(indexOf(rose.frame)), golden);
}

void LaneView::on(const EnemyFell& fell) {
  Foe& foe = foes_[static_cast<size_t>(fell.place)];
  foe.fell = time_;
  sparks_->scatter("particle_smoke", 3, {foe.at.x, foe.at.floor, foe.height / 3});
  if (fell.gold > 0) sparks_->drop("drop_gold", foe.at, goldGoal->box.centre());
  if (fell.stone > 0) sparks_->drop("drop_stone", foe.at, stoneGoal->box.centre());
  // Monsters are 124 or 216 high, so only a boss taller than bigHeight gets past this line to the
  // shake and the stars.
  if (foe.height <= bigHeight) return;
  shake_ = arrivalShake;
  sparks_->scatter("particle_star", 24, {foe.at.x, foe.at.floor, foe.height / 2}, golden);
}

void LaneView::on(const CrystalsFound& found) {
  if (found.floor != stage().floor || foes_.empty()) return;  // of a skipped floor
  sparks_->drop("drop_crystal", foes_.front().at, crystalGoal->box.centre());
}

void LaneView::on(const BossMoved& moved) {
  const MoveShow* show = moveShow(moved.effect);
  if (!show) return;
  glow_ = {show, time_};
  // The boss keeps the changed picture until the next meetFoes(): on floor 600, figure 2 gives
  // "boss_600_2".
  if (show->figure > 0) {
    foes_.front().picture = "boss_" + std::to_string(stage().floor) + "_" + std::to_string(show->figure);
  }
  // Servants and rage can only grow during a fight; a later move that names fewer sends none away.
  servants_ = std::max(servants_, show->servants);
  rage_ = rage_ || show->rage;
}

void LaneView::on(const FloorReached&) {
  meetFoes();
  sparks_->leaveFloor();
}

// --- movement --------------------------------------------------------------------------------------------------------

void LaneView::update() {
  // At time scale 0 the whole view freezes, stamps included, so effects go on where they stopped.
  if (!run_ || world().clock.timeScale() == 0) return;
  const float before = time_;
  time_ += step;
  // Fades before the shakes below are set, so a new one is drawn once at full strength: 18, then
  // 15.84, then about 13.9.
  shake_ *= 0.88f;
  // The camera heads no further than the goal, whatever stage().floor says. It covers 13% of the
  // remaining way in an update, or 30% from speed 20: from 4 towards 5 it reaches 4.13, then about
  // 4.24.
  const float floor = static_cast<float>(std::min(stage().floor, stage().setup.goal));
  camera_ += (floor - camera_) * (stage().setup.speed >= 20 ? 0.3f : 0.13f);
  followParty();
  sparks_->move(step, [this](const Spot& at) { return visited(at); });

  // True only in the update that steps across the moment, so the effect starts once: for 2.40, a
  // step from 2.39 to 2.41 passes and the one after it does not.
  const auto passes = [&](float moment) { return before < moment && time_ >= moment; };
  if (glow_.move && passes(glow_.since + glow_.move->seconds)) shake_ = std::max(shake_, glow_.move->shake);
  if (banner_.ink == danger && passes(banner_.since + secondsToArrive)) {
    shake_ = arrivalShake;
    sparks_->scatter("particle_smoke", 10, foes_.front().at);
  }
}

void LaneView::followParty() {
  const int speed = stage().setup.speed;
  // The share of the remaining distance a walker covers in an update. At 1 it sits exactly on its
  // figure; at higher speeds the lower share smooths the larger jumps.
  const float calm = speed >= 20 ? 0.35f : speed >= 5 ? 0.6f : 1;
  for (size_t i = 0; i < walkers_.size(); ++i) {
    const PartyFigure& figure = stage().party[i];
    Walker& walker = walkers_[i];
    const float floor = static_cast<float>(figure.floor);
    // A greater floor number lies further down. The way down is drawn out, a fifth of the gap at a
    // time: 3, 3.2, 3.36 towards 4. Once the gap is 0.03 or less, or the figure's floor is above,
    // the walker takes the floor at once; without that the slide would never quite end.
    const bool climbsDown = floor - walker.floor > 0.03f;
    const float pull = climbsDown ? std::min(calm, 0.2f) : calm;
    walker.x += (figure.body.x - walker.x) * pull;
    walker.floor = climbsDown ? walker.floor + (floor - walker.floor) * pull : floor;
  }
}

// Handed to sparks_->move() as its test of a spot. Floors already left count as visited; on the
// present one a standing figure must be within 0.4 along the lane.
bool LaneView::visited(const Spot& at) const {
  constexpr float near = 0.4f;
  return at.floor < static_cast<float>(stage().floor) || std::ranges::any_of(stage().party, [&](const auto& figure) {
           return !figure.fallen && std::abs(figure.body.x - at.x) < near;
         });
}

// --- drawing ---------------------------------------------------------------------------------------------------------

LaneSight LaneView::sight() const {
  // Sideways the swing reaches at most shake_, up and down half of it. The two different rates
  // keep the picture from rocking along one line.
  const float swing = std::sin(time_ * 70) * shake_;
  return {object().box, camera_, {swing, std::cos(time_ * 53) * shake_ / 2}};
}

void LaneView::draw(Painter& painter) {
  if (!run_) return;
  const LaneSight sight = this->sight();
  painter.clip(object().box);
  // The nearest floor is painted last, over the edges of its neighbours: at camera_ 4.6 the order
  // is 4, 6, 5. Foes come before the party and sparks after both, so numbers are not hidden behind
  // bodies.
  const int middle = static_cast<int>(std::lround(camera_));
  for (const int floor : {middle - 1, middle + 1, middle}) drawFloor(painter, sight, floor);
  for (size_t i = 0; i < foes_.size(); ++i) drawFoe(painter, sight, i);
  for (const size_t i : order_) drawFigure(painter, sight, i);
  sparks_->draw(painter, sight);
  drawGlow(painter);
  drawBossPlate(painter);
  drawBanner(painter);
  painter.unclip();
}

void LaneView::drawFloor(Painter& painter, const LaneSight& sight, int floor) const {
  constexpr float sheetWidth = 1080, sheetHeight = 700, fromTop = 0.255f, overlap = 20, slab = 14;
  constexpr float deepest = 150;  // shade of the floors that the party is not on
  const Box strip = sight.strip(static_cast<float>(floor));
  const float width = strip.w + 2 * overlap, height = width * sheetHeight / sheetWidth;
  const bool rare = floor == stage().floor && !stage().enemies.empty() && stage().enemies.front().rare;
  PictureStyle style;
  style.tint = rare ? golden : lightOf(floor);
  // The picture is taller than the strip and starts 25.5% of its height above it; this clip cuts
  // off what would spill onto the neighbouring floors.
  painter.clip({strip.x - overlap, strip.y, width, strip.h});
  painter.picture("floor_" + std::to_string(hundredOf(floor)),
                  {strip.x - overlap, strip.y - height * fromTop, width, height}, style, 1);
  painter.unclip();
  // The shade grows with the distance from the camera: a quarter of a floor away gives alpha 37, a
  // whole floor or more 150. The slab and its gold edge are painted afterwards and stay undimmed.
  const float away = std::min(1.0f, std::abs(static_cast<float>(floor) - camera_));
  painter.rectangle(strip, {night.r, night.g, night.b, static_cast<uint8_t>(away * deepest)});
  painter.rectangle({strip.x - overlap, strip.y + strip.h - slab, width, slab}, night);
  painter.rectangle({strip.x - overlap, strip.y + strip.h - slab, width, 3}, gold);
}

void LaneView::drawFoe(Painter& painter, const LaneSight& sight, size_t place) const {
  const Foe& foe = foes_[place];
  const Enemy& enemy = stage().enemies[place];
  const float gone = since(foe.fell) / secondsToVanish;
  if (enemy.dying && gone >= 1) return;
  // Servants are painted first so that they stand behind the boss.
  if (enemy.boss) drawServants(painter, sight);

  Vec feet = sight.ground(foe.at.x, foe.at.floor);
  // Drawn before feet is shifted, so the shadow waits on the ground while the boss drops from 500
  // above it and stays put during a leap.
  drawShadow(painter, feet, foe.height * 0.8f);
  if (enemy.boss) {
    const float arrived = std::min(1.0f, since(banner_.since) / secondsToArrive);
    feet.y -= arrivalHeight * (1 - eased(Ease::In, arrived));
  }
  const bool hurt = since(foe.hurt) < hurtSeconds;
  // The leap starts at its full 22 and dies away within 0.2 s. A fresh hit takes 0.4 off, which
  // alone pushes the foe back by 8.8 and in mid-leap shortens the way.
  const float leap = std::clamp(1 - since(foe.struck) / leapSeconds, 0.0f, 1.0f) - (hurt ? 0.4f : 0);
  feet.x += static_cast<float>(enemy.body.facing) * leap * leapWay;
  PictureStyle style;
  style.mirrored = enemy.body.facing > 0;
  if (hurt) style.tint = hurtTint;
  const float opacity = enemy.dying ? 1 - gone : 1;
  // Only the height changes with the breath; standing() keeps the lower edge in place, so the feet
  // do not move.
  const float squeezed = breath(static_cast<float>(world().clock.gameSeconds()), foe.breath, foe.breathSeconds);
  painter.picture(foe.picture, standing(feet + Vec{0, 6}, std::round(foe.height * squeezed)), style, opacity);
  if (enemy.boss && enemy.state.shielded) {
    const float size = foe.height * 1.25f;
    painter.picture("boss_700_shield", {feet.x - size / 2, feet.y - size * 0.9f, size, size}, {}, hurt ? 1 : 0.7f);
  }
  // A boss has its bar on the plate above, and an unhurt or dying monster shows none.
  if (!enemy.boss && !enemy.dying && enemy.hpShare() < 1) {
    drawBar(painter, {feet.x - 45, feet.y - foe.height - 16, 90, 12}, enemy.hpShare(), danger);
  }
}

void LaneView::drawServants(Painter& painter, const LaneSight& sight) const {
  PictureStyle style;
  style.mirrored = true;
  for (int i = 0; i < servants_; ++i) {
    const Spot& boss = foes_.front().at;
    // They line up towards smaller x: with the boss at 10, the first stands at 8.6 and the second
    // at 7.9.
    const float x = boss.x - servantsBehind - servantWay * static_cast<float>(i);
    painter.picture(rage_ ? "boss_600_servant_2" : "boss_600_servant",
                    standing(sight.ground(x, boss.floor), servantHeight), style, 1);
  }
}

std::string LaneView::pictureOf(const PartyFigure& figure, const Walker& walker) const {
  const std::string name = "figure_" + figure.row().key;
  // The order of these tests is the order of importance: a fall hides a heal, a heal hides a
  // strike, and any of them hides the walk.
  if (figure.fallen) return name + "_fall";
  if (since(walker.healed) < healSeconds) return name + "_heal";
  if (since(walker.struck) < strikeSeconds) return name + "_strike";
  const bool walks = !figure.fighting && stage().now >= figure.hop.end;
  // The two walking pictures change every 0.17 s. The frame number shifts the beat, by 0.15 s for
  // frame 3, so the party does not march in step.
  const bool foot =
      std::fmod(time_ + static_cast<float>(figure.frame) * 0.05f, 2 * secondsPerStride) < secondsPerStride;
  return walks && foot ? name + "_walk" : name;
}

void LaneView::drawFigure(Painter& painter, const LaneSight& sight, size_t index) const {
  const PartyFigure& figure = stage().party[index];
  const Walker& walker = walkers_[index];
  const float gone = since(walker.fell) / secondsToVanish;
  if (figure.fallen && gone >= 1) return;
  const bool flies = figure.row().reach == "Flying" && !figure.fallen;

  // The party often stands on one spot: those behind are drawn a little higher and further back.
  const auto rank = static_cast<float>(std::ranges::find(order_, index) - order_.begin());
  // With three figures the first painted is raised by 21, the next by 14 and the last by 7.
  Vec feet = sight.ground(walker.x, walker.floor, (static_cast<float>(order_.size()) - rank) * behindHeight);
  const float apart = figure.kit().way == Way::Touches ? apartTouching : apartShooting;
  // Higher frames stand further back, against the way they face: frame 2 by 18 when it touches, by
  // 44 when it shoots.
  feet.x -= static_cast<float>(figure.frame * figure.body.facing) * apart;
  drawShadow(painter, feet, 80);
  // The lift enters only the picture's box, so shadow and life bar stay at ground level. A fallen
  // flyer loses its hover and lies on the floor.
  float lift = figure.height(stage().now) * hopHeight;
  if (flies) lift += hoverHeight + 8 * std::sin(time_ * 3);

  PictureStyle style;
  style.mirrored = figure.body.facing < 0;
  if (since(walker.hurt) < hurtSeconds) style.tint = hurtTint;
  painter.picture(pictureOf(figure, walker),
                  {feet.x - figureSize / 2, feet.y - lift - figureSize * figureFeet, figureSize, figureSize}, style,
                  figure.fallen ? 1 - gone : 1);
  if (!figure.fallen && figure.hpShare() < 1) {
    drawBar(painter, {feet.x - 32, feet.y + 14, 64, 10}, figure.hpShare(), life);
  }
}

// Brightest when the move works, then it fades.
void LaneView::drawGlow(Painter& painter) const {
  if (!glow_.move) return;
  const float age = since(glow_.since) / glow_.move->seconds;
  // Rises with the square of the age until the move works at age 1, then falls evenly to 0 at age
  // 2: a quarter at 0.5, half at 1.5. Later values would be negative and must not reach the cast
  // to uint8_t.
  const float strength = age < 1 ? age * age : 2 - age;
  if (strength <= 0) return;
  Colour colour = glow_.move->glow;
  colour.a = static_cast<uint8_t>(static_cast<float>(colour.a) * strength);
  painter.rectangle(object().box, colour);
}

void LaneView::drawBossPlate(Painter& painter) const {
  if (foes_.empty() || !stage().enemies.front().boss) return;
  const Enemy& boss = stage().enemies.front();
  const Box& lane = object().box;
  const float top = lane.centre().y - LaneSight::stripHeight / 2;
  writeMiddle(painter, boss.row->name, {lane.centre().x, top + 34}, {34, true, white, night, 4}, 1);
  drawBar(painter, {lane.centre().x - 320, top + 60, 640, 24}, boss.hpShare(), danger);
}

void LaneView::drawBanner(Painter& painter) const {
  const float age = since(banner_.since) / bannerSeconds;
  if (banner_.text.empty() || age >= 1) return;
  // Fades in over the first eighth of 1.7 s and out over the last quarter. Meanwhile the text
  // slides in from 200 to the right and rests after a fifth of the time.
  const float opacity = std::min({1.0f, age * 8, (1 - age) * 4});
  const Box& lane = object().box;
  const Box band{lane.x, lane.centre().y - LaneSight::stripHeight / 2, lane.w, 130};
  painter.rectangle(band, {night.r, night.g, night.b, static_cast<uint8_t>(190 * opacity)});
  const float slide = (1 - eased(Ease::Out, std::min(1.0f, age * 5))) * 200;
  writeMiddle(painter, banner_.text, band.centre() + Vec{slide, 0}, {76, true, banner_.ink, night, 6}, opacity);
}

void LaneView::writeMiddle(Painter& painter, const std::string& text, Vec at, const Writing& writing,
                           float opacity) const {
  // breakText only measures here; at.x is the middle of the text, while at.y is passed on as it
  // is.
  const float width = breakText(text, writing, 0, *world().fonts, world().theme).width;
  painter.write(text, at.x - width / 2, at.y, writing, opacity);
}

}  // namespace mirewell
