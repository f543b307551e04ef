/*
 * Gives each character a way of fighting: a constant table row for the plain facts, and a small
 * hook where a row cannot say enough. A Figure finds its row through kit(), and the hooks keep no
 * state of their own but write what must be remembered into that Figure. Strike hooks shape a
 * Strike before its hits are counted; blow hooks change the Blow or the figure that takes it.
 * Skill values in a row are references, turned into numbers for the figure at hand. Fields in a
 * row must follow the order in which Kit declares them, or the designated initialisers do not
 * compile.
 */
#include "battle/kits.h"

#include <algorithm>
#include <string>

#include "battle/figure.h"
#include "core/master_data.h"

namespace mirewell {
namespace {

using enum Way;
using enum HitKind;
using enum SkillValue;
using enum Strength;

constexpr Strengths bothDefences = Defence | MagicDefence;
// More than eleven days, so what is given this time does not run out within a fight.
constexpr int aLifetime = 1'000'000;  // seconds: for what lasts as long as the fight

// Skills that a character works on herself.
constexpr Boost NoelsBlessing{.changes = Attack, .seconds = aLifetime};
// The percentage is still a reference here; it becomes a number when SchneesCloak has the figure
// make the effect.
constexpr Boost SchneesRobe{.changes = Defence, .seconds = 15, .percent = Sub2nd};

// The skill value turns implicitly into a Number with factor 1, which the figure then resolves
// with its own values.
int value(const Figure& who, SkillValue skill) { return who.number(skill); }

// --- strikes ---------------------------------------------------------------------------------------------------------

// Four hits at once for some seconds, again and again after as many seconds of rest.
void BellsQuickBurst(Figure& who, Strike& strike, Ticks now, Random&) {
  // The cycle starts with the rest and is counted from the moment she joined, not from the start
  // of the fight. With 10 seconds of rest and 5 of burst, seconds 0 to 10 are plain, 10 to 15 have
  // four hits, and 15 begins the next rest.
  const Ticks rest = value(who, Sub1st) * ticksPerSecond, burst = value(who, Sub2nd) * ticksPerSecond;
  // The test for a burst comes first because it also keeps the modulo from dividing by 0 when both
  // values are 0.
  if (burst > 0 && (now - who.entered) % (rest + burst) >= rest) strike.count = 4;
}

// A failed roll ends the short wait at once, but no new burst begins before the old one's time is over.
void MomosNightingale(Figure& who, Strike&, Ticks now, Random& random) {
  if (!succeeds(value(who, Sub1st), random)) {
    // The end stays as it was: if a burst began at second 10 and a roll fails at second 11, the
    // speed is gone, yet the branch below stays shut until second 13.
    who.burst.percent = 0;
  } else if (now >= who.burst.end) {
    // A success before that end changes nothing: it neither lengthens a running burst nor brings
    // back a percentage set to 0.
    who.burst = {value(who, Sub2nd), now + 3 * ticksPerSecond};
  }
}

void KoakumasBanana(Figure& who, Strike& strike, Ticks, Random&) {
  // Multiplied before it is divided, so that whole numbers lose less: an attack of 250 at 30 %
  // heals 75. No extra heal is set, so those fields stay 0.
  strike.heals = {.amount = who[Attack] * value(who, Sub2nd) / 100, .targets = value(who, Sub1st)};
}

// Every strike leaves her a little stronger, up to a limit.
void NoelsStack(Figure& who, Strike&, Ticks now, Random&) {
  // Once the limit is reached, the boost already given is left alone and is not renewed.
  if (!who.mode().stacksCount || who.stacks >= value(who, Main2nd)) return;
  ++who.stacks;
  if (who.mode().stacksOfTheMoment) {
    // Adds a share of the attack as it is at this strike, so earlier stacks keep their size when
    // the attack changes later. With an attack of 1000 and 3 % this stack adds 30.
    who.stacked += who[Attack] * value(who, Main1st) / 100;
    return;
  }
  // The old blessing goes before the new one comes, because the new one already carries the sum of
  // all stacks. At 3 % a stack, the fifth strike gives one boost of 15 %, not 3 % on top of 12 %.
  who.lift(&NoelsBlessing);
  Effect blessing = who.effect(NoelsBlessing, now);
  blessing.percent = who.stacks * value(who, Main1st);
  who.receive(blessing);
}

// Strong as long as she is hardly hurt.
void SchneesPride(Figure& who, Strike& strike, Ticks, Random&) {
  // The limit itself still counts as hardly hurt, and the division rounds it down: with 999
  // maximum HP and 80 % it lies at 799. Below it the strike keeps the percentage it came with.
  if (who.hp >= who[MaxHp] * value(who, Main1st) / 100) strike.percent = value(who, Main2nd);
}

// The chance to heal is rolled at every strike, before the counting, so the early return below
// does not skip it.
void TsubakisFlash(Figure& who, Strike& strike, Ticks, Random& random) {
  if (succeeds(value(who, Sub1st), random)) who.heal(value(who, Sub2nd));
  const int every = value(who, Main1st);
  // Counts this touch first, so with a value of 5 the fifth touch is the strong one and the count
  // starts again at 0. A value of 0 or less means that no touch is ever strong.
  if (++who.touches < every || every <= 0) return;
  who.touches = 0;
  // Goes into `lastPercent` and not `percent`, so it applies to each hit after the critical roll
  // instead of to the attack before it.
  strike.lastPercent = value(who, Main2nd);
}

void BoxmansEnd(Figure& who, Strike& strike, Ticks, Random&) { strike.isLast = who.mode().lastStrikeFells; }

// --- blows taken -----------------------------------------------------------------------------------------------------

void GemgelsJelly(Figure& who, Blow& blow, Ticks, Random& random) {
  if (!succeeds(value(who, Main1st), random)) return;
  // A reference, so the cuts below land in the blow itself: in what comes through the defence or,
  // if nothing does, in the least that the blow takes.
  int64_t& taken = blow.through > 0 ? blow.through : blow.least;
  if (who.mode().guardsBeforeDefence) taken /= 10;  // on top of the tenth that such a mode takes of every attack
  // Takes off the rounded-down share, so fractions stay with the blow: 200 at 30 % becomes 140,
  // but 5 becomes 4. In a mode that guards before defence, 200 is first cut to 20 and then to 14.
  taken -= taken * value(who, Main2nd) / 100;
}

// Heals the figure and leaves the blow as it is.
void GolemsMending(Figure& who, Blow&, Ticks, Random& random) {
  if (succeeds(value(who, Main1st), random)) who.heal(value(who, Main2nd));
}

void SchneesCloak(Figure& who, Blow&, Ticks now, Random& random) {
  if (succeeds(value(who, Sub1st), random)) who.receive(who.effect(SchneesRobe, now));
}

// --- everyone --------------------------------------------------------------------------------------------------------

constexpr Kit kits[] = {
    // From a distance, with arrows and blades.
    {.key = "Bell", .way = Shoots, .percent = Main1st, .hastened = true, .depth = -103, .onStrike = BellsQuickBurst},
    {.key = "Maca", .way = Shoots, .percent = Main1st, .depth = -201},
    {.key = "Momo", .way = Shoots, .percent = Main1st, .hits = 3, .depth = -100, .onStrike = MomosNightingale},
    {.key = "Nina", .way = Shoots, .percent = Main1st, .depth = -12},
    {.key = "Ranfa", .way = Shoots, .percent = Main1st, .haste = Sub1st, .depth = -11},
    {.key = "Elze", .way = Shoots, .percent = Main1st, .criticalDamage = Sub1st, .depth = -17},
    {.key = "Yorra", .way = Shoots, .percent = Main1st, .depth = -7},

    // From a distance, with magic.
    {.key = "Clafouti", .way = Shoots, .kind = Magic, .depth = -402},
    {.key = "Hina", .way = Shoots, .kind = Magic, .percent = Main1st, .depth = -203},
    {.key = "Mocoja", .way = Shoots, .kind = Magic, .percent = Main1st, .depth = -300},
    {.key = "Mare", .way = Shoots, .kind = Magic, .percent = Main1st, .depth = -15},
    {.key = "Sitri", .way = Shoots, .kind = Magic, .percent = Main1st, .haste = Sub1st, .depth = -6},
    {.key = "Koakuma", .way = Shoots, .kind = Magic, .percent = Main1st, .depth = -8, .onStrike = KoakumasBanana},
    {.key = "Praline", .way = Shoots, .kind = Magic, .depth = -303},
    {.key = "Noel", .way = Shoots, .kind = Magic, .depth = -101, .onStrike = NoelsStack},
    {.key = "Oriel", .way = Shoots, .kind = Magic, .percent = Main1st, .depth = -1},

    // Hand to hand.
    {.key = "Bilibo", .depth = -301},
    {.key = "Biscuit", .swing = 0.3f, .depth = -400},
    {.key = "Golem", .swing = 0.75f, .depth = -304, .onBlow = GolemsMending},
    {.key = "Prau", .percent = Main1st, .swing = 0.7f, .depth = -105},
    {.key = "Serine", .percent = Main1st, .depth = -16},
    {.key = "Roro", .weakens = {.seconds = Main2nd, .hpPerSecond = Main1st}, .swing = 0.15f, .depth = -202},
    {.key = "Schnee", .swing = 0.55f, .depth = -3, .onStrike = SchneesPride, .onBlow = SchneesCloak},
    {.key = "Tsubaki", .depth = -2, .onStrike = TsubakisFlash},
    {.key = "Boxman", .percent = Main1st, .swing = 0.01f, .depth = -404, .onStrike = BoxmansEnd},

    // Hand to hand, with magic.
    {.key = "Gemgel", .kind = Magic, .swing = 0.32f, .depth = -403, .onBlow = GemgelsJelly},
    {.key = "Sucette", .kind = Magic, .swing = 0.6f, .depth = -401},
    {.key = "Vavad", .kind = Magic, .percent = Main1st, .hits = 2, .swing = 0.4f, .depth = -200},
    {.key = "Fee",
     .kind = Magic,
     .percent = Main1st,
     .weakens = {.changes = Attack, .seconds = Sub1st, .amount = -Sub2nd},
     .swing = 0.25f,
     .depth = -5},
    {.key = "Merle",
     .kind = Magic,
     .percent = Main1st,
     .weakens = {.changes = bothDefences, .seconds = 5, .percent = -Sub1st},
     .depth = -104},
    {.key = "Dovrin",
     .kind = Magic,
     .boosts = {Boost{.changes = Defence, .seconds = 7, .percent = Sub2nd}},
     .boostedNear = Sub1st,
     .barrierEvery = Main1st,
     .swing = 0.45f,
     .depth = -9},

    // Healers of one.
    {.key = "Elena",
     .way = Heals,
     .boosts = {Boost{.changes = Defence, .seconds = Main1st, .percent = Main2nd}},
     .care = {.targets = 1, .anywhere = true},
     .depth = -204},
    {.key = "Aira",
     .way = Heals,
     .boosts = {Boost{.changes = Attack | Defence, .seconds = Main1st, .percent = Main2nd}},
     .care = {.targets = 1, .anywhere = true},
     .depth = -10},
    {.key = "Sethra",
     .way = Heals,
     .boosts = {Boost{.changes = MaxHp, .seconds = Main1st, .percent = Main2nd},
                Boost{.changes = Attack | Defence, .seconds = Sub1st, .percent = Sub2nd}},
     .care = {.targets = 1, .anywhere = true},
     .depth = -14},
    {.key = "Jerrychris",
     .way = Heals,
     .care = {.targets = 1, .anywhere = true, .extraChance = Main1st, .extraPercent = Main2nd},
     .depth = -302},
    {.key = "Mashiro",
     .way = Heals,
     .boosts = {Boost{.changes = Attack, .seconds = Sub1st, .percent = Sub2nd}},
     .care = {.targets = 1, .anywhere = true, .extraChance = Main1st, .extraPercent = Main2nd},
     .depth = -102},

    // Healers of several.
    {.key = "Kanure",
     .way = Heals,
     .boosts = {Boost{.changes = Defence, .seconds = Sub1st, .percent = Sub2nd}},
     .care = {.targets = 2,
              .extraChance = Main1st,
              .extraPercent = 25,
              .extraRoundedLast = true,
              .extraTargets = Main2nd,
              .restless = true},
     .depth = -106},
    {.key = "Quenna",
     .way = Heals,
     .hastened = true,
     .boosts = {Boost{.changes = Defence, .seconds = Sub1st, .percent = Sub2nd}},
     .care =
         {.targets = 2, .extraChance = Main1st, .extraPercent = 30, .extraRoundedLast = true, .extraTargets = Main2nd},
     .depth = -4},
    {.key = "Suu",
     .way = Heals,
     .boosts = {Boost{.changes = Attack, .seconds = Sub1st, .percent = Sub2nd}},
     .care = {.targets = 1,
              .extraChance = Main1st,
              .extraPercent = 50,
              .extraRoundedLast = true,
              .extraTargets = Main2nd,
              .restless = true},
     .depth = -13},
};

// Sends every row of the character table through kit(), so a character without a kit is refused by
// this check and not first when a fight needs it. A kit without a character goes unnoticed here.
const bool everyoneHasAKit = checkWithTheTables([] { std::ranges::for_each(characterTable(), kit); });

}  // namespace

const Kit& kit(const CharacterRow& character) {
  // Keys are compared exactly, and the first match counts if a key stands twice.
  const auto found = std::ranges::find(kits, character.key, &Kit::key);
  if (found == std::end(kits))
    refuseRow("characters/characters.json", character.key, "it has no kit in src/battle/kits.cpp");
  // Relies on refuseRow not returning, since there is no element to refer to without a match. The
  // reference stays valid for the whole run, as the table is static; a Figure can keep a pointer
  // to it.
  return *found;
}

}  // namespace mirewell
