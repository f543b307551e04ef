// The pictures of places, creatures and signs: whatever the game asks for by name must be there and can be drawn.
#include "core/master_data.h"
#include "display/pictures.h"
#include "game_test.h"
#include "records/camp_data.h"
#include "start/folders.h"
#include "written_names.h"

namespace mirewell {
namespace {

using WorldArt = GameTest;

std::set<std::string> askedForByTables() {
  std::set<std::string> names = namesWritten("data", R"re("picture": *"([^"]+)")re");
  for (const CharacterRow& character : characterTable()) {
    names.insert({pictureOf(character.attribute), pictureOf(character.role)});
  }
  for (const CampAreaRow& area : campAreaTable()) names.insert("map_" + area.key);
  for (int floor = 100; floor <= 1000; floor += 100) {
    const std::string number = std::to_string(floor);
    names.insert({"floor_" + number, "boss_" + number});
  }
  return names;
}

TEST_F(WorldArt, HasEveryPictureThatTheGameAsksFor) {
  start();  // the tables are read from the game's folder
  Pictures pictures(gameFolder() + "/art");
  std::set<std::string> names = namesWritten("scenes", "<picture[^>]* name=\"([^\"$]+)\"");
  names.merge(askedForByTables());
  names.merge(namesWritten("src", "\"((?:icon|drop|particle)_[a-z]\\w*|boss_\\d\\w*)\""));
  ASSERT_GT(names.size(), 100u);
  for (const std::string& name : names) EXPECT_TRUE(pictures.draw(name, 16, 16)) << name;
}

}  // namespace
}  // namespace mirewell
