// The pictures of the game's people.
#include "core/master_data.h"
#include "display/pictures.h"
#include "display/portrait.h"
#include "game_test.h"
#include "start/folders.h"

namespace mirewell {
namespace {

using PeopleTest = GameTest;

// How much of the picture is painted.
float painted(const Surface& picture) {
  int count = 0;
  for (int y = 0; y < picture->h; ++y) {
    // Rows are stepped by `pitch`, which counts bytes and may be more than four times the width.
    const auto* row = reinterpret_cast<const uint32_t*>(static_cast<uint8_t*>(picture->pixels) + y * picture->pitch);
    // The top byte is read as alpha: a pixel counts from 128 up, so faint edges are left out.
    for (int x = 0; x < picture->w; ++x) count += row[x] >> 24 > 127;
  }
  return static_cast<float>(count) / static_cast<float>(picture->w * picture->h);
}

// A sheet that names a part or a colour which is not there cannot be drawn.
TEST_F(PeopleTest, EveryCharacterStandsShowsAFaceAndFights) {
  start();
  Pictures pictures(gameFolder() + "/art");
  for (const CharacterRow& character : characterTable()) {
    std::vector<std::string> names = {picture("stand", character), picture("stand", character) + "_blink",
                                      picture("face", character)};
    // The empty pose stands for the plain figure.
    for (const char* pose : {"", "_walk", "_step", "_strike", "_heal", "_fall"}) {
      names.push_back(picture("figure", character) + pose);
    }
    for (const std::string& name : names) {
      const Surface drawn = pictures.draw(name, 90, 90);
      // This has to stop the test on a null surface, since `painted` reads through it.
      ASSERT_TRUE(drawn) << name << " is drawn from art/people/" << character.key << ".xml";
      EXPECT_GT(painted(drawn), 0.08f) << name;
    }
  }
}

TEST(Portrait, AnElbowHangsBelowAHandThatIsHeldOut) {
  pugi::xml_document shared, person;
  shared.load_file((gameFolder() + "/art/people/shared.xml").c_str());
  person.load_string(R"(<person><head/><arm><band w="0,30 1,30"/></arm>
                        <pose name="stand" near="-160,110" far="160,110" lean="0"/></person>)");
  Mask mask;
  Portrait portrait(mask, person.first_child(), shared.document_element(), Portrait::standSize, 90, 117);
  portrait.stand(false);
  const Surface drawn = portrait.take();
  const auto paintedAt = [&](int x, int y) {  // seen from the base of the neck
    // Ten units go to a pixel and the neck's base lies at (450, 473), so the point (95, 95) is
    // read at column 54, row 56. Dividing by 4 turns the pitch from bytes into pixels.
    return static_cast<uint32_t*>(drawn->pixels)[(473 + y) / 10 * drawn->pitch / 4 + (450 + x) / 10] >> 24 > 127;
  };
  // Both arms are probed. The first point lies inward of the hand at (160, 110), the second far
  // above it, where a raised elbow would paint.
  for (const int side : {-1, 1}) {
    EXPECT_TRUE(paintedAt(side * 95, 95));
    EXPECT_FALSE(paintedAt(side * 145, 25));
  }
}

}  // namespace
}  // namespace mirewell
