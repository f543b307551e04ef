// What comes out of the real mixer. SDL's disk driver writes it into a file, in real time; a test waits for what it
// wants to hear, however long a busy machine takes.
#include "display/sound_board.h"

#include <SDL.h>
#include <SDL_mixer.h>
#include <gtest/gtest.h>

#include <array>
#include <cstring>
#include <fstream>
#include <numbers>

#include "engine/clock.h"
#include "engine/files.h"
#include "engine/task.h"
#include "scratch_folder.h"
#include "sound/vorbis.h"

namespace mirewell {
namespace {

// Music is a tone in the left ear and the effect one in the right ear, so that each can be measured alone.
enum Ear { Left, Right };
constexpr float amplitude = 0.5f, tolerance = 0.06f;
constexpr size_t moment = sound::rate / 20;  // frames
constexpr double patience = 30;              // seconds

void record(const std::string& file, Ear ear, int seconds, int silentSeconds = 0) {
  std::vector<float> tone(static_cast<size_t>(sound::rate * seconds)), silence(tone.size());
  for (auto i = static_cast<size_t>(sound::rate * silentSeconds); i < tone.size(); ++i)
    tone[i] = amplitude * std::sin(2 * std::numbers::pi_v<float> * static_cast<float>(i % 100) / 100);
  sound::writeVorbis(file, ear == Left ? sound::Stereo{tone, silence} : sound::Stereo{silence, tone});
}

class SoundBoardTest : public testing::Test {
 protected:
  SoundBoardTest() {
    std::filesystem::create_directory(folder_.path() + "/data");
    std::ofstream(folder_.path() + "/data/sounds.json") << R"([
        {"name": "music", "sound": "left", "loop": true, "volume": "BGMVolume"},
        {"name": "journey", "sound": "late", "loop": true, "volume": "BGMVolume", "continues": true},
        {"name": "effect", "sound": "right"}])";
    record(folder_.path() + "/left.ogg", Left, 1);
    record(folder_.path() + "/right.ogg", Right, 1);
    record(folder_.path() + "/late.ogg", Left, 12, 2);
    setenv("SDL_AUDIODRIVER", "disk", 1);
    setenv("SDL_DISKAUDIOFILE", output_.c_str(), 1);
    board.emplace(folder_.path(), folder_.path());
  }
  ~SoundBoardTest() override {
    board.reset();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
  }

  void play(const std::string& group, float volume) {
    board->setVolume(group, volume);
    board->play(group);
    tasks_.finishPool();
  }
  size_t frames() const { return std::filesystem::file_size(output_) / sizeof(Frame); }
  // The loudest sample since that frame, as a share of the recording's own.
  float peak(Ear ear, size_t since) const {
    const std::string bytes = readFile(output_);
    int loudest = 0;
    for (size_t at = since * sizeof(Frame); at + sizeof(Frame) <= bytes.size(); at += sizeof(Frame)) {
      Frame frame;
      std::memcpy(&frame, &bytes[at], sizeof frame);
      loudest = std::max(loudest, std::abs(frame[ear]));
    }
    return static_cast<float>(loudest) / INT16_MAX / amplitude;
  }
  static bool eventually(const std::function<bool()>& holds) {
    for (const double end = stopwatchSeconds() + patience; stopwatchSeconds() < end; SDL_Delay(10)) {
      if (holds()) return true;
    }
    return false;
  }
  void passSecond() {
    for (int i = 0; i < stepsPerSecond; ++i) {
      clock_.step();
      tasks_.step();
    }
  }
  void listen(size_t moments) const {
    const size_t end = frames() + moments * moment;
    EXPECT_TRUE(eventually([&] { return frames() >= end; }));
  }
  // Whether it gets there, and stays there for longer than music takes to fade in.
  bool settlesAt(Ear ear, float volume) const {
    return eventually([&] {
      const size_t since = frames();
      listen(4);
      return std::abs(peak(ear, since) - volume) < tolerance &&
             std::abs(peak(ear, frames() - moment) - volume) < tolerance;
    });
  }

  std::optional<SoundBoard> board;

 private:
  using Frame = std::array<int16_t, 2>;
  const ScratchFolder folder_;
  const std::string output_ = folder_.path() + "/output.raw";
  Clock clock_{0};
  Tasks tasks_{clock_};
};

TEST_F(SoundBoardTest, MusicHasItsOwnVolumeFromItsFirstSample) {
  for (const auto& [effect, music] : {std::pair(1.f, 0.f), std::pair(1.f, 0.3f), std::pair(0.f, 1.f)}) {
    play("effect", effect);  // on the channel that the music gets next
    board->stop("effect");
    play("music", music);
    ASSERT_TRUE(settlesAt(Left, music)) << music;
    EXPECT_NEAR(peak(Left, 0), music, tolerance);
    board->stop("music");
  }
}

TEST_F(SoundBoardTest, ReadingAPieceHoldsUpNoOther) {
  constexpr SDL_AudioDeviceID mixer = 2;  // the first that is opened by number
  Clock clock;
  Tasks tasks(clock);
  SDL_LockAudioDevice(mixer);  // as the mixer does while it sounds
  board->play("journey");
  EXPECT_TRUE(eventually([&] {
    tasks.step();
    return Mix_Playing(-1) > 0;
  }));
  SDL_UnlockAudioDevice(mixer);
}

TEST_F(SoundBoardTest, AnEffectSoundsOnceAtItsVolumeAndMusicNeverTwice) {
  play("music", 0.3f);
  play("music", 0.3f);
  play("effect", 0.5f);
  play("effect", 0.5f);  // at the same moment: it would only be louder
  ASSERT_TRUE(eventually([&] { return !board->sounding("effect"); }));
  EXPECT_TRUE(settlesAt(Left, 0.3f));
  EXPECT_NEAR(peak(Right, 0), 0.5f, tolerance);
}

TEST_F(SoundBoardTest, AVolumeThatChangesDuringAFadeHolds) {
  play("music", 1);
  board->setVolume("music", 0.3f);
  ASSERT_TRUE(settlesAt(Left, 0.3f));
  board->fadeOut("music", 1000);
  board->setVolume("music", 0);
  EXPECT_TRUE(settlesAt(Left, 0));
}

TEST_F(SoundBoardTest, MusicEndsAlsoWhenItHasOnlyJustBegun) {
  play("music", 1);
  board->fadeOut("music", 0.2f);
  EXPECT_FALSE(board->sounding("music"));
  EXPECT_TRUE(settlesAt(Left, 0));
}

TEST_F(SoundBoardTest, SomeMusicGoesOnWhereItStopped) {
  play("journey", 1);
  ASSERT_TRUE(settlesAt(Left, 1));
  board->stop("journey");
  passSecond();
  const size_t since = frames();
  play("journey", 1);
  listen(20);
  EXPECT_NEAR(peak(Left, since), 1, tolerance) << "it begins with two silent seconds";
}

TEST_F(SoundBoardTest, APauseIsSilent) {
  play("music", 1);
  board->pauseAll(true);
  ASSERT_TRUE(settlesAt(Left, 0));
  board->pauseAll(false);
  EXPECT_TRUE(settlesAt(Left, 1));
}

}  // namespace
}  // namespace mirewell
