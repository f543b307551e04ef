#include "display/sound_board.h"

#include <SDL_mixer.h>

#include <cmath>

#include "engine/log.h"
#include "engine/sound_groups.h"
#include "engine/task.h"

namespace mirewell {
namespace {

constexpr int musicFadeIn = 100;  // milliseconds
constexpr int rate = 44100, voices = 32, bufferFrames = 1024;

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
    if (ready.wanted) board.start(ready);
  }(*this, name, group.file));
}

void SoundBoard::start(Group& group) {
  group.wanted = false;
  forgetEnded(group);
  // Music comes in gently: where it repeats, its first notes still carry the echo of its end.
  const int channel =
      group.loop ? Mix_FadeInChannel(-1, group.piece, -1, musicFadeIn) : Mix_PlayChannel(-1, group.piece, 0);
  if (channel < 0) return;  // every voice is busy: one effect less is no loss
  Mix_Volume(channel, static_cast<int>(std::lround(group.volume * MIX_MAX_VOLUME)));
  group.channels.push_back(channel);
}

// A channel that has ended may by now play another group's piece.
void SoundBoard::forgetEnded(Group& group) {
  std::erase_if(group.channels,
                [&](int channel) { return !Mix_Playing(channel) || Mix_GetChunk(channel) != group.piece; });
}

void SoundBoard::fadeOut(const std::string& name, float seconds) {
  const auto found = groups_.find(name);
  if (found == groups_.end() || !open_) return;
  Group& group = found->second;
  group.wanted = false;
  forgetEnded(group);
  for (const int channel : group.channels) {
    if (seconds <= 0) {
      Mix_HaltChannel(channel);
    } else if (Mix_FadingChannel(channel) != MIX_FADING_OUT) {
      Mix_FadeOutChannel(channel, static_cast<int>(seconds * 1000));
    }
  }
}

void SoundBoard::setVolume(const std::string& name, float volume) {
  const auto found = groups_.find(name);
  if (found == groups_.end()) return;
  Group& group = found->second;
  group.volume = volume;
  if (!open_) return;
  forgetEnded(group);
  for (const int channel : group.channels) Mix_Volume(channel, static_cast<int>(std::lround(volume * MIX_MAX_VOLUME)));
}

// Music on its way out no longer counts, so that it can be asked for again.
bool SoundBoard::sounding(const std::string& name) const {
  const auto found = groups_.find(name);
  if (found == groups_.end() || !open_) return false;
  const Group& group = found->second;
  if (group.wanted) return true;
  for (const int channel : group.channels) {
    if (Mix_Playing(channel) && Mix_GetChunk(channel) == group.piece && Mix_FadingChannel(channel) != MIX_FADING_OUT) {
      return true;
    }
  }
  return false;
}

void SoundBoard::pauseAll(bool paused) {
  if (open_) paused ? Mix_Pause(-1) : Mix_Resume(-1);
}

}  // namespace mirewell
