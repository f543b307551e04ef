/*
 * Loads the sound groups of data/sounds.json and keeps each one's loop setting for the silent
 * player. That setting decides whether a repeated play is recorded.
 */
#include "engine/sound_groups.h"

#include "engine/files.h"
#include "engine/json.h"
#include "engine/log.h"
#include "engine/silence.h"

namespace mirewell {

void fields(Fields& f, SoundGroup& group) {
  f("name", group.name);
  f("sound", group.sound);
  f("volume", group.volume);
  f("operation", group.operation);
  f("loop", group.loop);
  f("continues", group.continues);
}

std::vector<SoundGroup> readSoundGroups(const std::string& dataFolder) {
  std::vector<SoundGroup> groups;
  fromJson(readFile(dataFolder + "/data/sounds.json"), groups);
  for (SoundGroup& group : groups) {
    // A group named Tap that gives no operation gets Run_Tap.
    if (group.operation.empty()) group.operation = "Run_" + group.name;
  }
  return groups;
}

Silence::Silence(const std::string& dataFolder) {
  for (const SoundGroup& group : readSoundGroups(dataFolder)) groups_[group.name] = group.loop;
}

void Silence::play(const std::string& group) {
  const auto known = groups_.find(group);
  if (known == groups_.end()) return logError("no sound group is called \"" + group + "\"");
  // Only looping groups enter sounding_, so one that already sounds is not recorded twice, while a
  // one-shot is recorded at each call.
  if (known->second && !sounding_.insert(group).second) return;
  played.push_back(group);
}

}  // namespace mirewell
