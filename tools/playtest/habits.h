// What the players do when they look in, by the file that holds it. life.cpp says in which order.
#pragma once

#include "regular.h"

namespace mirewell {

// gifts.cpp
void beginGame(Regular& player);  // from the title to the home screen
void readTutorials();             // of all that is open
void collectGifts(Regular& player);
void collectMissionRewards(Regular& player);

// companions.cpp
void spendCrystals(Regular& player);
void chooseParties(Regular& player);
void buyLevels(Regular& player);

// mirewell.cpp
void dress(Regular& player);

// camp.cpp
void tendCamp(Regular& player);
void sellSurplus(Regular& player);

// food.cpp
void farm(Regular& player);
void cookAndEat(Regular& player);

// fights.cpp
void fightTotalWar(Regular& player);
void runDungeons(Regular& player);

// expedition.cpp
int clearedLands();
void collectAutoExpedition(Regular& player);
void travel(Regular& player);

}  // namespace mirewell
