// Plays the sound groups through SDL. A piece is read from disk when it is asked for, away from the main thread.
// Effects stay in memory; what loops takes a lot of it, and goes when it has fallen silent.
#pragma once

#include <atomic>
#include <string>
#include <unordered_map>

#include "engine/sound_groups.h"
#include "engine/sounds.h"
#include "engine/task.h"

struct Mix_Chunk;

namespace mirewell {

class SoundBoard final : public Sounds {
 public:
  // `soundFolder` holds an Ogg Vorbis file for every piece.
  SoundBoard(const std::string& dataFolder, std::string soundFolder);
  ~SoundBoard() override;

  void play(const std::string& group) override;
  void fadeOut(const std::string& group, float seconds) override;
  void setVolume(const std::string& group, float volume) override;
  bool sounding(const std::string& group) const override;
  void pauseAll(bool paused) override;
  bool knows(const std::string& group) const override { return groups_.contains(group); }

 private:
  struct Group {
    SoundGroup about;
    bool reading = false;
    bool wanted = false;  // to be played as soon as it is read
    float volume = 1;
    Mix_Chunk* piece = nullptr;     // its own, also where two groups play one file
    size_t opening = 0;             // the byte of the piece that `piece` begins with
    size_t next = 0;                // the one with which it goes on
    std::atomic<size_t> heard = 0;  // bytes since it began
  };
  Task<> read(Group& group);
  static void start(Group& group);
  static Task<> release(Group& group, double seconds);
  static bool sounding(const Group& group);

  const std::string soundFolder_;
  std::unordered_map<std::string, Group> groups_;
  bool open_ = false;
};

}  // namespace mirewell
