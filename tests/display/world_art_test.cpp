// The pictures of places, creatures and signs: whatever the game asks for by name must be there and can be drawn.
#include <fstream>
#include <regex>
#include <set>
#include <sstream>

#include "camp/camp_data.h"
#include "core/master_data.h"
#include "display/pictures.h"
#include "game_test.h"

namespace mirewell {
namespace {

using WorldArt = GameTest;

std::set<std::string> askedForByScenes() {
  std::set<std::string> names;
  const std::regex picture("<picture[^>]* name=\"([^\"]+)\"");
  for (const auto& entry : std::filesystem::recursive_directory_iterator(std::string(GAME_FOLDER) + "/scenes")) {
    if (!entry.is_regular_file()) continue;
    const std::string text = (std::ostringstream() << std::ifstream(entry.path()).rdbuf()).str();
    for (std::sregex_iterator found(text.begin(), text.end(), picture), end; found != end; ++found) {
      names.insert((*found)[1]);
    }
  }
  return names;
}

std::set<std::string> askedForByTables() {
  std::set<std::string> names{"particle_star", "particle_petal", "particle_mote", "particle_smoke"};
  for (const CharacterRow& character : characterTable()) {
    names.insert({"icon_" + character.attribute, "icon_" + character.role});
    for (const std::string& feature : character.features) names.insert(featureRow(feature)->picture);
  }
  for (const CampAreaRow& area : campAreaTable()) names.insert("map_" + area.key);
  for (int floor = 100; floor <= 1000; floor += 100) {
    const std::string number = std::to_string(floor);
    names.insert({"floor_" + number, "boss_" + number, "monster_" + number + "_small", "monster_" + number + "_big"});
  }
  names.insert({"monster_rare_small", "monster_rare_big"});
  return names;
}

TEST_F(WorldArt, HasEveryPictureThatTheGameAsksFor) {
  start();  // the tables are read from the game's folder
  Pictures pictures(std::string(GAME_FOLDER) + "/art");
  const std::regex person("(stand|face|figure)_.*");
  std::set<std::string> names = askedForByScenes();
  names.merge(askedForByTables());
  ASSERT_GT(names.size(), 100u);
  for (const std::string& name : names) {
    if (!std::regex_match(name, person)) EXPECT_TRUE(pictures.draw(name, 16, 16)) << name;
  }
}

}  // namespace
}  // namespace mirewell
