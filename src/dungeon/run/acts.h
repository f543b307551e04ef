// The rules of a run, one file a side. They change the stage and tell what happened as its events.
#pragma once

#include "dungeon/run/stage.h"

namespace mirewell {

// --- the party -------------------------------------------------------------------------------------------------------

void placeParty(Stage& stage);
void setReach(Stage& stage);  // by the order of those who stand
void actParty(Stage& stage);  // those who shoot or heal
void strike(Stage& stage, PartyFigure& figure, Enemy& enemy);
void march(Stage& stage);       // everyone walks; those who touch strike on the way
void crossEdges(Stage& stage);  // the first one to leave a floor opens the next
Enemy* nearestAhead(Stage& stage, const PartyFigure& figure);

// --- the enemies -----------------------------------------------------------------------------------------------------

void sendWave(Stage& stage);
void actEnemies(Stage& stage);
void takeHit(Stage& stage, Enemy& enemy, int frame, const Hit& hit);

// One strike at someone in reach. `share` is for the servants of a boss.
struct EnemyStrike {
  float share = 1;
  bool servant = false;
};
void strikeSomeone(Stage& stage, Enemy& enemy, const EnemyStrike& how = {});
void strikeEveryone(Stage& stage, Enemy& boss);

// --- loot ------------------------------------------------------------------------------------------------------------

// The special drop that a fallen enemy leaves, by chance; the same for those on skipped floors.
SpecialFound monsterSpecial(Stage& stage, int floor, int winningNumbers);
SpecialFound bossSpecial(Stage& stage, const BossRow& boss);
void pay(Stage& stage, const SpecialFound& found);

// A floor is a rare stage when a number up to this one is drawn.
int rareStageNumbers(const RunArtifacts& artifacts);

// --- both ------------------------------------------------------------------------------------------------------------

void settle(Stage& stage);  // who has no HP left falls

}  // namespace mirewell
