// Sound for a game that nobody hears: it only remembers what would be playing.
#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

#include "engine/sounds.h"

namespace mirewell {

class Silence final : public Sounds {
 public:
  explicit Silence(const std::string& dataFolder);

  void play(const std::string& group) override;
  void fadeOut(const std::string& group, float) override { sounding_.erase(group); }
  void setVolume(const std::string& group, float volume) override { volumes[group] = volume; }
  bool sounding(const std::string& group) const override { return sounding_.contains(group); }
  void pauseAll(bool) override {}
  bool knows(const std::string& group) const override { return groups_.contains(group); }

  std::vector<std::string> played;  // everything, in order
  std::map<std::string, float> volumes;

 private:
  std::map<std::string, bool> groups_;  // whether it loops
  std::set<std::string> sounding_;
};

}  // namespace mirewell
