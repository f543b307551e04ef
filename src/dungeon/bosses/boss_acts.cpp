/*
 * Carries out a boss's special moves, counted by its strikes or by its seconds. A due move goes
 * through begin, which lets it work at once or puts it on the boss's pending list; passTime
 * finishes what has come due and sends the servants. The times are kept in the boss's state, so
 * startBoss must set them before passTime runs.
 */
#include "dungeon/bosses/boss_acts.h"

#include "dungeon/run/acts.h"

namespace mirewell {
namespace {

// Pictures run in real time; a blow at the whole party lands when its picture has come so far.
constexpr int64_t stepsToLanding = 30;
constexpr float secondAtSpeed20 = 0.5f;
constexpr float fastServants = 0.5f;

// What a boss counts as a second.
Ticks countedSecond(const Stage& stage) { return ticks(stage.setup.isQuick() ? secondAtSpeed20 : 1); }

// One that was beaten in this very step stays beaten.
void regain(Stage& stage, Enemy& boss, int64_t hp) {
  if (!boss.alive()) return;
  // Max HP rises first: at 90 of 100, a heal of 20 makes it 110.
  if (boss.boss->healsBeyondMax && boss.hp + hp > boss[Strength::MaxHp])
    boss.setStrength(Strength::MaxHp, boss.hp + hp);
  const int64_t before = boss.hp;
  boss.heal(hp);
  if (boss.hp > before) stage.events.emplace_back(BossHealed{boss.hp - before});
}

void work(Stage& stage, Enemy& boss, const BossMove& move) {
  BossState& state = boss.state;
  boss.grow(Strength::Attack, move.attack);
  regain(stage, boss, move.heal);
  state.resistance += move.resistance;
  if (move.slow > 0) {
    state.shielded = true;
    state.shield = boss.boss->shield;
    state.slow = move.slow;
  }
  if (move.servants > 0) {
    // Servants already there keep their times; new ones are due now and strike when sendServants
    // next runs.
    state.servants.next.resize(static_cast<size_t>(move.servants), stage.now);
    state.servants.share = move.servantShare;
    state.servants.interval = move.servantInterval;
  }
  for (int i = 0; i < move.strikesAll; ++i) strikeEveryone(stage, boss);
}

// A blow at everyone is announced now and lands 30 steps later, a delayed move is announced only
// when it works, and other moves do both at once. The list keeps a pointer, so the move must
// outlive the wait.
void begin(Stage& stage, Enemy& boss, const BossMove& move) {
  if (move.strikesAll > 0) {
    stage.events.emplace_back(BossMoved{boss.row, move.effect, move.text});
    // A picture that begins anew drops the blow of the one before.
    std::erase_if(boss.state.pending, [](const BossState::Pending& pending) { return pending.step > 0; });
    boss.state.pending.push_back({&move, 0, stage.step + stepsToLanding});
  } else if (move.later > 0) {
    boss.state.pending.push_back({&move, stage.now + ticks(move.later), 0});
  } else {
    stage.events.emplace_back(BossMoved{boss.row, move.effect, move.text});
    work(stage, boss, move);
  }
}

void finishPending(Stage& stage, Enemy& boss) {
  auto& pending = boss.state.pending;
  for (size_t i = 0; i < pending.size();) {
    const BossState::Pending next = pending[i];
    // The limit a move does not use is 0 and so never holds it back.
    if (next.at > stage.now || next.step > stage.step) {
      ++i;
      continue;
    }
    // Erasing brings the next entry to i, so i stays; the copy above outlives the erased entry.
    pending.erase(pending.begin() + static_cast<std::ptrdiff_t>(i));
    if (next.step == 0) stage.events.emplace_back(BossMoved{boss.row, next.move->effect, next.move->text});
    work(stage, boss, *next.move);
  }
}

void sendServants(Stage& stage, Enemy& boss) {
  BossState::Servants& servants = boss.state.servants;
  for (Ticks& next : servants.next) {
    if (stage.now < next) continue;
    strikeSomeone(stage, boss, {.share = servants.share, .servant = true});
    next = stage.now + ticks(servants.interval * (stage.setup.isQuick() ? fastServants : 1));
  }
}

}  // namespace

void startBoss(Stage& stage, Enemy& boss) {
  boss.state.firstHp = boss.hp;
  boss.state.nextHeal = stage.now + ticksPerSecond;
  boss.state.nextSecond = stage.now + countedSecond(stage);
}

void countStrike(Stage& stage, Enemy& boss) {
  const int all = ++boss.state.strikes, period = boss.boss->period;
  // With a period of 10, strike 11 counts as 1 again, while a move marked once goes by the count
  // of all strikes.
  const int counted = period > 0 ? (all - 1) % period + 1 : all;
  for (const BossMove& move : boss.boss->moves) {
    if (move.strike > 0 && move.due(move.once ? all : counted)) begin(stage, boss, move);
  }
}

void passTime(Stage& stage, Enemy& boss) {
  BossState& state = boss.state;
  if (stage.now >= state.nextHeal) {
    regain(stage, boss, boss.boss->healPerSecond);
    state.nextHeal = stage.now + ticksPerSecond;
  }
  if (stage.now >= state.nextSecond) {
    state.nextSecond = stage.now + countedSecond(stage);
    ++state.seconds;
    for (const BossMove& move : boss.boss->moves) {
      if (move.second > 0 && move.due(state.seconds)) begin(stage, boss, move);
    }
  }
  // Pending moves come before servants, so servants called by one of them already strike in this
  // step.
  finishPending(stage, boss);
  sendServants(stage, boss);
}

// A shield of 2 takes two hits, leaving 1 and 0. The third hit lowers it, sets off a blow at the
// whole party and is not taken.
bool shieldTakes(Stage& stage, Enemy& boss, int frame) {
  BossState& state = boss.state;
  if (!state.shielded) return false;
  if (state.shield > 0) {
    --state.shield;
    stage.events.emplace_back(ShieldHit{frame, boss.row, state.shield});
    return true;
  }
  state.shielded = false;
  // Static, because the pending list keeps its address until the blow lands.
  static const BossMove breaking{.strikesAll = 1, .effect = "shieldBreak", .text = ""};
  begin(stage, boss, breaking);
  return false;
}

void releaseParty(Stage& stage) {
  for (PartyFigure& figure : stage.party) {
    figure.slowed = 0;
    figure.stride = 1;
  }
}

}  // namespace mirewell
