// Takes the pictures of the game that the README shows: a small party meets the first boss.
//   take_pictures FOLDER
#include <unistd.h>

#include <algorithm>
#include <filesystem>
#include <iostream>

#include "battle/fighter.h"
#include "characters/growth.h"
#include "engine/log.h"
#include "records/character_data.h"
#include "records/currency_data.h"
#include "records/dungeon_attack_data.h"
#include "records/others_data.h"
#include "records/party_member.h"
#include "start/game.h"
#include "start/player.h"
#include "tutorials/scripts.h"

namespace {

using namespace mirewell;

// The first two are the pixel size handed to takePicture for each shot. The level goes to three
// stats of each party member, and firstBoss serves as both the highest floor reached and the goal
// floor.
constexpr int width = 540, height = 960, level = 70, firstBoss = 100;
const std::vector<std::string> party = {"Oriel", "Serine", "Yorra", "Fee", "Quenna", "Sitri"};

// The search result is dereferenced at once, so the key must be in the table. A party key missing
// there would read past its end.
const CharacterRow& rowOf(const std::string& key) {
  return *std::ranges::find(characterTable(), key, &CharacterRow::key);
}

// A player who has been at it for some weeks.
void fillTheGuild() {
  // Each name is written through this iterator without a bounds check, so the front party needs at
  // least as many places as the party list has names, six here.
  auto place = saved<PartyMember>().frontParty().begin();
  for (const std::string& key : party) {
    const std::string& name = rowOf(key).name;
    *place++ = name;
    CharacterModel& character = *saved<CharacterData>().GetCharacterDataWithName(name);
    character.is_Character_Get = true;
    for (const StatKind kind : {StatKind::Attack, StatKind::Defence, StatKind::MaxHp})
      character.stat(kind).level = level;
    regrow(character);
  }
  // The loop above trains just the six in the party. This one marks the whole roster as owned and
  // leaves its levels alone.
  for (CharacterModel& character : saved<CharacterData>().CharacterDatas) character.is_Character_Get = true;
  CurrencyExpData& purse = saved<CurrencyExpData>();
  purse.freeGold = 482'150;
  purse.totalStone = 1'260;
  purse.free_RainbowCrystal = 3'400;
  purse.totalExp = 3'000'000;
  saved<OthersData>().standingCharaName = rowOf(party.front()).name;
  DungeonAttackData& dungeon = saved<DungeonAttackData>();
  dungeon.highest_Reached_Floor = dungeon.the_Goal_Floor = firstBoss;
  dungeon.is_DungeonSkipActive = true;
}

void takePictures(const std::string& folder, const std::string& saves) {
  // Seed and clock are fixed numbers, so neither differs from one run to the next.
  Game game({.saveFolder = saves, .seed = 7, .clock = 0}, Game::Mode::Driven);
  World& world = game.world();
  Player player(world);
  const auto shoot = [&](const char* screen) {
    takePicture(world, game.artwork(), folder + "/" + screen + ".png", width, height);
  };
  const auto press = [&](const char* button, double wait) {
    player.tap(button);
    world.advance(wait);
  };
  game.open();
  world.advance(1);
  shoot("title");
  press("tapToStart", 0.5);
  press("AgreeAllTerms", 0.5);
  // The title shot is already taken by now, and the guild is filled before the second tap on
  // tapToStart, so the home, party and battle shots come after the change.
  fillTheGuild();
  passAllTutorials();
  press("tapToStart", 4);
  shoot("home");
  press("partyButton", 1);
  shoot("party");
  press("homeButton", 1);
  press("LetsGoToDungeon", 1);
  press("Run_Entry_The_Dungeon", 4.3);
  shoot("battle");
}

}  // namespace

int main(int count, char** words) {
  if (count != 2) {
    std::cerr << "usage: take_pictures FOLDER\n";
    return 2;
  }
  setLogEcho(false);
  // The process id in the name keeps runs at the same time out of each other's saves.
  const std::string saves = std::filesystem::temp_directory_path() / ("mirewell-pictures-" + std::to_string(getpid()));
  int status = 0;
  try {
    takePictures(words[1], saves);
  } catch (const std::exception& fault) {
    std::cerr << fault.what() << '\n';
    status = 1;
  }
  // By now takePictures has returned or thrown, so its Game is destroyed before the folder goes. A
  // caught failure also gets here, with status 1.
  std::filesystem::remove_all(saves);
  return status;
}
