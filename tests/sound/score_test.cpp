// The scores in sound/ and what the synthesiser makes of them.
#include "sound/score.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <complex>
#include <filesystem>
#include <numbers>

#include "engine/files.h"
#include "engine/sound_groups.h"
#include "sound/master.h"
#include "sound/performance.h"
#include "sound/studio.h"
#include "start/folders.h"

namespace mirewell::sound {
namespace {

const std::string folder = gameFolder() + "/sound/";
const std::string bell = "bell struck decay 1 partials 1:1:1\n";

TEST(Score, EveryPieceCanBePlayedAndEverySoundHasOne) {
  const std::string instruments = readFile(folder + "instruments.txt");
  for (const auto& file : std::filesystem::directory_iterator(folder)) {
    // The list of instruments is no piece of its own. It is handed to each score instead.
    if (file.path().extension() != ".txt" || file.path().stem() == "instruments") continue;
    const std::string name = file.path().filename();
    // The outer check catches a score that cannot be read, the inner one a score in which nobody
    // plays.
    EXPECT_NO_THROW(EXPECT_FALSE(perform(readScore(name, readFile(file.path()), instruments)).players.empty()) << name);
  }
  for (const SoundGroup& group : readSoundGroups(gameFolder())) {
    EXPECT_TRUE(std::filesystem::exists(folder + group.sound + ".txt")) << group.name << " plays " << group.sound;
  }
}

TEST(Score, AFaultyLineIsNamed) {
  const struct {
    std::string text, complaint;
  } cases[] = {
      {bell + "bell | c4 h4 |", "x.txt:2: \"h4\" is no note"},
      {bell + "bell | c4 d e |", "x.txt:2: 3 signs do not share a bar of 4 beats evenly"},
      {bell + "bell | [c4 d |", "x.txt:2: a bracket has no partner in its bar"},
      {bell + "chords | C | Hm |", "x.txt:2: \"Hm\" is no chord"},
      {bell + "loop\n\nbell | c | d | e |\nchords | C | G |",
       "x.txt:5: \"chords\" has 2 bars, which do not fit into the 3 of its part"},
      {"gong | x |", "x.txt:1: \"gong\" is no instrument"},
      {"bell struck colour 3", "x.txt:1: \"colour\" is no setting of an instrument"},
      {bell, "x.txt: no notes are written"},
      {bell + "order first", "x.txt:2: \"first\" is no part written so far"},
  };
  for (const auto& [text, complaint] : cases) {
    try {
      readScore("x.txt", text);
      // Reached only if the score was accepted, which would otherwise pass unnoticed.
      ADD_FAILURE() << "accepted: " << text;
    } catch (const std::runtime_error& fault) {
      EXPECT_EQ(fault.what(), complaint);
    }
  }
}

// At tempo 120 a beat lasts half a second, so two bars of four beats last 4. The single bar of the
// bell is played again over the second chord.
TEST(Score, NotesFollowTheChordsAndTheTempo) {
  const Score score =
      readScore("x.txt", bell + "bell from c4 loose 0\nloop\ntempo 120\nchords | C | G/B |\nbell | 0 1 [2 .] 3 |");
  const Performance played = perform(score);
  ASSERT_EQ(played.players.size(), 1u);
  std::vector<std::pair<double, float>> notes;
  for (const Note& note : played.players[0].notes) notes.emplace_back(note.start, note.steps[0].pitch);
  // The 0 is the chord's bass in the octave below c4, here 48 for C and 59 for the B under G. 1 to
  // 3 climb through the chord from c4: 60, 64, 67 for C, and 62, 67, 71 for G. The bracket fits
  // its two signs into one beat.
  const std::vector<std::pair<double, float>> expected = {{0, 48}, {0.5, 60}, {1, 64}, {1.5, 67},
                                                          {2, 59}, {2.5, 62}, {3, 67}, {3.5, 71}};
  EXPECT_EQ(notes, expected);
  EXPECT_DOUBLE_EQ(played.seconds, 4);
}

// The last note still rings when the loop begins again, so a cut would be heard there.
TEST(Studio, LoopsJoinWithoutAClick) {
  // Four beats at tempo 240 last one second. The recording must keep that length although the bell
  // and the hall ring on longer.
  const Measure loop = measure(record(readScore("x.txt", "loop\ntempo 240\nhall 1\n" + bell + "bell | c4 e g c5 |")));
  EXPECT_NEAR(loop.seconds, 1, 0.001);
  EXPECT_LT(loop.seam, 1);
  EXPECT_EQ(loop.silentEnd, 0);
}

TEST(Studio, NothingClipsAndPiecesAreEquallyLoud) {
  const std::string music = "loop\nhall 1\n" + bell;
  // The two pieces are 50 apart in level, and one has single notes where the other has full
  // chords. Both must still come out within 0.5 of each other in loudness.
  const Measure quiet = measure(record(readScore("x.txt", music + "bell level -30\nbell | c5 - e - |")));
  const Measure loud = measure(record(readScore("x.txt", music + "bell level 20\nbell | c3+e+g+c5 c3+e+g+c5 |")));
  EXPECT_LT(std::max(quiet.peak, loud.peak), -6);
  EXPECT_NEAR(quiet.loudness, loud.loudness, 0.5);
}

// How much of this frequency is in the sound.
double share(const Stereo& sound, double hertz) {
  std::complex<double> sum;
  for (size_t i = 0; i < sound.left.size(); ++i) {
    // Turns each sample against the frequency asked for. Parts that keep step with it add up,
    // while others cancel out. The sum is not divided by the length, so only shares of the same
    // sound can be compared.
    const double turned = -2 * std::numbers::pi * hertz * static_cast<double>(i) / rate;
    sum += std::polar(1.0, turned) * static_cast<double>(sound.left[i]);
  }
  return std::abs(sum);
}

TEST(Studio, InstrumentsAreInTune) {
  const std::string instruments = readFile(folder + "instruments.txt");
  for (const std::string name : {"harp", "celesta", "flute", "strings"}) {
    for (const int octave : {4, 5, 6}) {
      // One long note without vibrato, as a wavering pitch would blur the comparison.
      const std::string note =
          "tempo 60\nhall 0.2\n" + name + " vibrato 0\n" + name + " | c#" + std::to_string(octave) + " - - . |";
      const Stereo sound = record(readScore("x.txt", note, instruments));
      // C sharp lies 8 semitones below the a of 440 in the same octave, which makes about 277 for
      // octave 4 and twice that for 5. The little step is 8 hundredths of a semitone.
      const double right = 440 * std::exp2(octave - 4 - 8 / 12.0), little = std::exp2(8 / 1200.0);
      // The right pitch must be stronger than its neighbours on both sides, so an instrument that
      // is sharp or flat by that step fails.
      EXPECT_GT(share(sound, right), share(sound, right * little)) << name << octave;
      EXPECT_GT(share(sound, right), share(sound, right / little)) << name << octave;
    }
  }
}

}  // namespace
}  // namespace mirewell::sound
