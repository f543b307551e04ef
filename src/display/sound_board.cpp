#include "display/sound_board.h"

#include <SDL_mixer.h>
#include <vorbis/vorbisfile.h>

#include <algorithm>
#include <cmath>
#include <utility>
#include <vector>

#include "engine/log.h"

namespace mirewell {
namespace {

constexpr int fadeIn = 100, fadeInAmidst = 600;  // milliseconds
constexpr int rate = 44100, voices = 32, bufferFrames = 1024;
constexpr size_t bytesAFrame = 4;                      // two ears, two bytes each, as all our sounds are
constexpr size_t oneMoment = rate / 20 * bytesAFrame;  // bytes: an effect that began less than 50 ms ago is not doubled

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

// Counts what a channel plays. The mixer calls it from a thread of its own.
void count(int, void*, int bytes, void* heard) {
  *static_cast<std::atomic<size_t>*>(heard) += static_cast<size_t>(bytes);
}

// The mixer would read it too, but for as long as that takes, nothing else sounds and whoever plays something waits.
// What loops is a ring, so it may as well begin anywhere.
Mix_Chunk* readPiece(const std::string& file, size_t opening) {
  OggVorbis_File source;
  if (ov_fopen(file.c_str(), &source) != 0) return nullptr;
  const auto whole = static_cast<size_t>(ov_pcm_total(&source, -1)) * bytesAFrame;
  auto* const samples = static_cast<Uint8*>(SDL_malloc(whole));
  size_t length = 0;
  const auto read = [&] {
    auto* const free = reinterpret_cast<char*>(samples + length);
    return ov_read(&source, free, static_cast<int>(whole - length), 0, 2, 1, nullptr);
  };
  for (long more; length < whole && (more = read()) > 0;) length += static_cast<size_t>(more);
  ov_clear(&source);
  if (opening < length) std::rotate(samples, samples + opening, samples + length);
  Mix_Chunk* piece = Mix_QuickLoad_RAW(samples, static_cast<Uint32>(length));
  piece->allocated = 1;  // so that the samples go with it
  return piece;
}

}  // namespace

SoundBoard::SoundBoard(const std::string& dataFolder, std::string soundFolder) : soundFolder_(std::move(soundFolder)) {
  for (const SoundGroup& group : readSoundGroups(dataFolder)) groups_[group.name].about = group;
  // Without leave to change anything SDL converts for the device, whatever that takes. Our pieces come in this form
  // alone.
  open_ = Mix_OpenAudioDevice(rate, MIX_DEFAULT_FORMAT, 2, bufferFrames, nullptr, 0) == 0;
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
  if (!open_ || (sounding(group) && (group.about.loop || group.heard < oneMoment))) return;
  group.wanted = true;
  if (group.piece) {
    start(group);
  } else if (!std::exchange(group.reading, true)) {
    launch(read(group));
  }
}

Task<> SoundBoard::read(Group& group) {
  const std::string file = soundFolder_ + "/" + group.about.sound + ".ogg";
  const size_t opening = group.next;
  Mix_Chunk* piece = co_await onPool([file, opening] { return readPiece(file, opening); });
  if (!piece) {
    logError(file + " cannot be read");
    co_return;  // `reading` stays set: the file is not tried again
  }
  group.piece = piece;
  group.opening = opening;
  group.reading = false;
  if (group.wanted) {
    start(group);
  } else if (group.about.loop) {
    launch(release(group, 0));
  }
}

void SoundBoard::start(Group& group) {
  group.wanted = false;
  const int channel = Mix_GroupAvailable(-1);
  if (channel < 0) return;              // every voice is busy: one effect less is no loss
  Mix_Volume(channel, MIX_MAX_VOLUME);  // a piece that ended in mid-fade has left it low
  setPieceVolume(group.piece, group.volume);
  group.heard = 0;
  const int rounds = group.about.loop ? -1 : 0;
  // Music comes in gently: where it repeats, its first notes still carry the echo of its end.
  group.about.isMusic() ? Mix_FadeInChannel(channel, group.piece, rounds, group.opening > 0 ? fadeInAmidst : fadeIn)
                        : Mix_PlayChannel(channel, group.piece, rounds);
  Mix_RegisterEffect(channel, count, nullptr, &group.heard);
}

void SoundBoard::fadeOut(const std::string& name, float seconds) {
  const auto found = groups_.find(name);
  if (found == groups_.end()) return;
  Group& group = found->second;
  group.wanted = false;
  if (!group.piece) return;
  if (group.about.continues && sounding(group)) group.next = (group.opening + group.heard) % group.piece->alen;
  for (const int channel : channelsPlaying(group.piece)) {
    if (seconds > 0) Mix_FadeOutChannel(channel, static_cast<int>(seconds * 1000));
    // The mixer refuses to fade out what has only just begun to fade in.
    if (seconds <= 0 || !fadingOut(channel)) Mix_HaltChannel(channel);
  }
  if (group.about.loop) launch(release(group, seconds));
}

Task<> SoundBoard::release(Group& group, double seconds) {
  co_await realSeconds(seconds + 0.1);
  if (channelsPlaying(group.piece).empty()) Mix_FreeChunk(std::exchange(group.piece, nullptr));
}

void SoundBoard::setVolume(const std::string& name, float volume) {
  const auto found = groups_.find(name);
  if (found == groups_.end()) return;
  found->second.volume = volume;
  setPieceVolume(found->second.piece, volume);
}

bool SoundBoard::sounding(const std::string& name) const {
  const auto found = groups_.find(name);
  return found != groups_.end() && sounding(found->second);
}

// Music on its way out no longer counts, so that it can be asked for again.
bool SoundBoard::sounding(const Group& group) {
  return group.wanted || !std::ranges::all_of(channelsPlaying(group.piece), fadingOut);
}

void SoundBoard::pauseAll(bool paused) {
  if (open_) paused ? Mix_Pause(-1) : Mix_Resume(-1);
}

}  // namespace mirewell
