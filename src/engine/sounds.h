// Sound by name. A group is one music piece or effect; data/sounds.json says what each is.
#pragma once

#include <string>

namespace mirewell {

class Sounds {
 public:
  virtual ~Sounds() = default;
  // Plays a group once, or keeps it going if it loops. Music that already sounds goes on undisturbed.
  virtual void play(const std::string& group) = 0;
  // Brings every voice of the group to silence; 0 seconds stops it at once.
  virtual void fadeOut(const std::string& group, float seconds) = 0;
  virtual void setVolume(const std::string& group, float volume) = 0;  // 0 to 1
  virtual bool sounding(const std::string& group) const = 0;
  virtual void pauseAll(bool paused) = 0;
  // Whether data/sounds.json knows the group.
  virtual bool knows(const std::string& group) const = 0;

  void stop(const std::string& group) { fadeOut(group, 0); }
};

}  // namespace mirewell
