#include "dungeon/screens/boss_show.h"

#include <algorithm>
#include <array>

namespace mirewell {
namespace {

constexpr std::array<BossLook, 10> looks{{
    {100, 210},
    {200, 330},
    {300, 290},
    {400, 320},
    {500, 330},
    {600, 330, 0.99f, 3},
    {700, 320},
    {800, 320},
    {900, 340},
    {1000, 350},
}};

constexpr Colour blood{170, 30, 60, 110}, healing{120, 230, 170, 80}, darkness{30, 15, 60, 170}, anger{230, 90, 60, 90};
constexpr Colour barrier{200, 150, 230, 110}, dust{230, 200, 140, 90};

constexpr std::array<MoveShow, 13> shows{{
    {.effect = "recovery", .glow = healing},
    {.effect = "strikeAll", .glow = blood, .shake = 16},
    {.effect = "stage1", .glow = darkness, .shake = 6, .figure = 2},
    {.effect = "stage2", .glow = darkness, .shake = 8, .figure = 3},
    {.effect = "stage3", .glow = darkness, .shake = 10, .figure = 4},
    {.effect = "servant1", .glow = dust, .servants = 1},
    {.effect = "servant2", .glow = dust, .servants = 2},
    {.effect = "servant3", .glow = dust, .servants = 3},
    {.effect = "servantsRage", .glow = anger, .servants = 3, .rage = true},
    {.effect = "servantsAttack", .glow = anger, .shake = 6, .servants = 3, .rage = true},
    {.effect = "shield", .glow = barrier},
    {.effect = "shieldBreak", .glow = blood, .shake = 16},
    {.effect = "buff", .glow = anger},
}};

}  // namespace

const BossLook& bossLook(int floor) {
  const auto found = std::ranges::find(looks, floor, &BossLook::floor);
  return found == looks.end() ? looks.front() : *found;
}

const MoveShow* moveShow(std::string_view effect) {
  const auto found = std::ranges::find(shows, effect, &MoveShow::effect);
  return found == shows.end() ? nullptr : &*found;
}

}  // namespace mirewell
