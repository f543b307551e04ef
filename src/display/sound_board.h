// Plays the sound groups through SDL. A piece is read from disk the first time it is asked for, away from the main
// thread.
#pragma once

#include <string>
#include <unordered_map>

#include "engine/sounds.h"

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
    std::string file;
    bool loop = false, reading = false;
    bool wanted = false;  // to be played as soon as it is read
    float volume = 1;
    Mix_Chunk* piece = nullptr;  // its own, also where two groups play one file
  };
  void read(const std::string& name, Group& group);
  static void start(Group& group);

  std::unordered_map<std::string, Group> groups_;
  bool open_ = false;
};

}  // namespace mirewell
