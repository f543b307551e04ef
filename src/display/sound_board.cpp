#include "display/sound_board.h"

#include <SDL_mixer.h>

#include <algorithm>
#include <cmath>
#include <vector>

#include "engine/log.h"
#include "engine/sound_groups.h"
#include "engine/task.h"

namespace mirewell {
namespace {

constexpr int musicFadeIn = 100;  // milliseconds
constexpr int rate = 44100, voices = 32, bufferFrames = 1024;

// The mixer multiplies a piece's volume by its channel's. Fades overwrite the channel's, so a group's volume is set on
// its piece.
void setPieceVolume(Mix_Chunk* piece, float volume) {
  if (piece) Mix_VolumeChunk(piece, static_cast<int>(std::lround(volume * MIX_MAX_VOLUME)));
}

std::vector<int> channelsPlaying(const Mix_Chunk* piece) {
  std::vector<int> channels;
  for (int channel = 0; piece && channel < voices; ++channel) {
    if (Mix_Playing(channel) && Mix_GetChunk(channel) == piece) channels.push_back(channel);
  }
  return channels;
}

bool fadingOut(int channel) { return Mix_FadingChannel(channel) == MIX_FADING_OUT; }

}  // namespace

SoundBoard::SoundBoard(const std::string& dataFolder, std::string soundFolder) {
  for (const SoundGroup& group : readSoundGroups(dataFolder)) {
    groups_[group.name].file = soundFolder + "/" + group.sound + ".ogg";
    groups_[group.name].loop = group.loop;
  }
  open_ = Mix_OpenAudio(rate, MIX_DEFAULT_FORMAT, 2, bufferFrames) == 0;
  if (open_) {
    Mix_AllocateChannels(voices);
  } else {
    logInfo(std::string("The game stays silent: ") + Mix_GetError());
  }
}

SoundBoard::~SoundBoard() {
  if (!open_) return;
  Mix_HaltChannel(-1);
  for (auto& [name, group] : groups_) Mix_FreeChunk(group.piece);
  Mix_CloseAudio();
}

void SoundBoard::play(const std::string& name) {
  const auto found = groups_.find(name);
  if (found == groups_.end()) return logError("no sound group is called \"" + name + "\"");
  Group& group = found->second;
  if (!open_ || (group.loop && sounding(name))) return;
  group.wanted = true;
  group.piece ? start(group) : read(name, group);
}

void SoundBoard::read(const std::string& name, Group& group) {
  if (group.reading) return;
  group.reading = true;
  launch([](SoundBoard& board, std::string wanted, std::string file) -> Task<> {
    Mix_Chunk* piece = co_await onPool([file] { return Mix_LoadWAV(file.c_str()); });
    if (!piece) {
      logError(file + ": " + Mix_GetError());
      co_return;  // `reading` stays set: the file is not tried again
    }
    Group& ready = board.groups_[wanted];
    ready.piece = piece;
    if (ready.wanted) start(ready);
  }(*this, name, group.file));
}

void SoundBoard::start(Group& group) {
  group.wanted = false;
  const int channel = Mix_GroupAvailable(-1);
  if (channel < 0) return;              // every voice is busy: one effect less is no loss
  Mix_Volume(channel, MIX_MAX_VOLUME);  // a piece that ended in mid-fade has left it low
  setPieceVolume(group.piece, group.volume);
  // Music comes in gently: where it repeats, its first notes still carry the echo of its end.
  group.loop ? Mix_FadeInChannel(channel, group.piece, -1, musicFadeIn) : Mix_PlayChannel(channel, group.piece, 0);
}

void SoundBoard::fadeOut(const std::string& name, float seconds) {
  const auto found = groups_.find(name);
  if (found == groups_.end()) return;
  found->second.wanted = false;
  for (const int channel : channelsPlaying(found->second.piece)) {
    if (seconds > 0) Mix_FadeOutChannel(channel, static_cast<int>(seconds * 1000));
    // The mixer refuses to fade out what has only just begun to fade in.
    if (seconds <= 0 || !fadingOut(channel)) Mix_HaltChannel(channel);
  }
}

void SoundBoard::setVolume(const std::string& name, float volume) {
  const auto found = groups_.find(name);
  if (found == groups_.end()) return;
  found->second.volume = volume;
  setPieceVolume(found->second.piece, volume);
}

// Music on its way out no longer counts, so that it can be asked for again.
bool SoundBoard::sounding(const std::string& name) const {
  const auto found = groups_.find(name);
  if (found == groups_.end()) return false;
  return found->second.wanted || !std::ranges::all_of(channelsPlaying(found->second.piece), fadingOut);
}

void SoundBoard::pauseAll(bool paused) {
  if (open_) paused ? Mix_Pause(-1) : Mix_Resume(-1);
}

}  // namespace mirewell
