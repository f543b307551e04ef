/*
 * Holds the tables of how bosses and their special moves look, and finds an entry by its picture
 * or effect name. The check handed over at start-up goes through the bosses of both dungeons, so
 * that a name in their tables without an entry here is noticed there and not in the middle of a
 * fight.
 */
#include "dungeon/screens/boss_show.h"

#include "core/tables.h"
#include "dungeon/run/rules.h"

namespace mirewell {
namespace {

// The box counts from the feet with y pointing down: -420 and a height of 440 reach from 420 above
// the feet to 20 below them.
constexpr Aura crawlingChaos{"boss_500_chaos", {-300, -420, 600, 440}, 2.5f};
constexpr Aura breakingSky{"boss_1000_sky", {-370, -464, 1080, 500}, 3};  // as wide as the floor

// Above 1 a boss stretches, where the default of 0.97 squeezes it.
constexpr float swell = 1.035f, swellSeconds = 0.92f;
// Keyed by picture. Designated fields skip the breath, which then keeps its defaults.
constexpr BossLook looks[] = {
    {"boss_100", 210},
    {"boss_200", 330},
    {.picture = "boss_300", .height = 290, .ground = "boss_300_ground"},
    {"boss_400", 320},
    {"boss_500", 330},
    {"boss_600", 330, 0.99f, 3, "boss_600_ground"},
    {"boss_700", 320},
    {"boss_800", 320},
    {"boss_900", 340},
    {.picture = "boss_1000", .height = 350, .ground = "boss_1000_ground", .aura = &breakingSky},
    {"rearBoss_100", 300, swell, swellSeconds},
    {"rearBoss_200", 320, swell, swellSeconds},
    {"rearBoss_300", 330, swell, swellSeconds},
    {"rearBoss_400", 330, swell, swellSeconds},
    {"rearBoss_500", 340, swell, swellSeconds},
    {"rearBoss_600", 350, swell, swellSeconds},
};

constexpr Colour blood{170, 30, 60, 110}, healing{120, 230, 170, 80}, darkness{30, 15, 60, 170}, anger{230, 90, 60, 90};
constexpr Colour barrier{200, 150, 230, 110}, dust{230, 200, 140, 90};

// Whatever an entry leaves out keeps the default of MoveShow: "shield" glows for 0.5 seconds until
// it is brightest, without a shake or servants.
constexpr MoveShow shows[] = {
    {.effect = "recovery", .glow = healing},
    {.effect = "strikeAll", .glow = blood, .shake = 16},
    {.effect = "stage1", .glow = darkness, .shake = 6, .figure = 2},
    {.effect = "stage2", .glow = darkness, .shake = 8, .figure = 3},
    {.effect = "stage3", .glow = darkness, .shake = 10, .figure = 4, .aura = &crawlingChaos},
    {.effect = "servant1", .glow = dust, .servants = 1},
    {.effect = "servant2", .glow = dust, .servants = 2},
    {.effect = "servant3", .glow = dust, .servants = 3},
    {.effect = "servantsRage", .glow = anger, .servants = 3, .rage = true},
    {.effect = "servantsAttack", .glow = anger, .shake = 6, .servants = 3, .rage = true},
    {.effect = "shield", .glow = barrier},
    {.effect = "shieldBreak", .glow = blood, .shake = 16},
    {.effect = "trueShape", .glow = darkness, .shake = 16, .figure = 2},
    {.effect = "buff", .glow = anger},
};

void needLooks(const DungeonRules& rules, const char* file) {
  for (const BossRow& boss : rules.enemies.bosses) {
    needKnown(lookUp(looks, &BossLook::picture, boss.picture), file, boss.key, boss.picture, "the looks of bosses");
    for (const BossMove& move : boss.moves) {
      // A move may have no effect at all, but one that is named must be in the table.
      needKnown(move.effect.empty() || moveShow(move.effect), file, boss.key, move.effect, "the moves that are shown");
    }
  }
}
const bool everyBossIsShown = checkWithTheTables([] {
  needLooks(mainDungeon(), "dungeon/main_dungeon.json");
  needLooks(rearDungeon(), "dungeon/rear_dungeon.json");
});

}  // namespace

// The picture must be in the table, since the result of the search is dereferenced without a test.
const BossLook& bossLook(std::string_view picture) { return *lookUp(looks, &BossLook::picture, picture); }

// Null for an effect that is not in the table, the empty one included, so callers have to test it.
const MoveShow* moveShow(std::string_view effect) { return lookUp(shows, &MoveShow::effect, effect); }

}  // namespace mirewell
