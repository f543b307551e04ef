/*
 * Encodes a stereo sound to an Ogg Vorbis file. The Encoder writes its headers on construction,
 * then takes the samples in blocks: libvorbis turns them into packets, libogg gathers packets into
 * pages, and pages go to the stream. An empty block must come last to end the stream.
 */
#include "sound/vorbis.h"

#include <vorbis/vorbisenc.h>

#include <algorithm>
#include <fstream>
#include <stdexcept>

namespace mirewell::sound {
namespace {

constexpr float quality = 0.5f;
// Bounds the buffer that libvorbis has to offer at a time; it does not affect the length of the
// sound.
constexpr size_t samplesAtOnce = 4096;

class Encoder {
 public:
  // Each step builds on the one before it, and the destructor clears them in reverse. The headers
  // must be out before any samples go in.
  explicit Encoder(std::ostream& out) : out_(out) {
    vorbis_info_init(&info_);
    if (vorbis_encode_init_vbr(&info_, 2, rate, quality) != 0) throw std::runtime_error("Vorbis refuses this rate");
    vorbis_analysis_init(&state_, &info_);
    vorbis_block_init(&state_, &block_);
    ogg_stream_init(&stream_, 1);
    writeHeaders();
  }
  // The libvorbis structs point to one another, so a copy would share and then free the same
  // memory.
  Encoder(const Encoder&) = delete;
  ~Encoder() {
    ogg_stream_clear(&stream_);
    vorbis_block_clear(&block_);
    vorbis_dsp_clear(&state_);
    vorbis_info_clear(&info_);
  }

  // A `count` of 0 ends the stream.
  void add(const Stereo& sound, size_t from, size_t count) {
    float** ears = vorbis_analysis_buffer(&state_, static_cast<int>(count));
    std::copy_n(sound.left.data() + from, count, ears[0]);
    std::copy_n(sound.right.data() + from, count, ears[1]);
    vorbis_analysis_wrote(&state_, static_cast<int>(count));
    // A block may yield no packet yet or several, as the encoder looks ahead; both loops drain
    // whatever is ready.
    while (vorbis_analysis_blockout(&state_, &block_) == 1) {
      vorbis_analysis(&block_, nullptr);
      vorbis_bitrate_addblock(&block_);
      for (ogg_packet packet; vorbis_bitrate_flushpacket(&state_, &packet);) ogg_stream_packetin(&stream_, &packet);
    }
    // pageout waits for a full page, which keeps the file small; at the end flush forces out the
    // partly filled one.
    writePages(count == 0 ? ogg_stream_flush : ogg_stream_pageout);
  }

 private:
  void writeHeaders() {
    vorbis_comment comment;
    vorbis_comment_init(&comment);
    ogg_packet headers[3];
    vorbis_analysis_headerout(&state_, &comment, &headers[0], &headers[1], &headers[2]);
    for (ogg_packet& header : headers) ogg_stream_packetin(&stream_, &header);
    vorbis_comment_clear(&comment);
    // Flushed so that the samples start on a fresh page, as the format demands.
    writePages(ogg_stream_flush);
  }
  void writePages(int (*next)(ogg_stream_state*, ogg_page*)) {
    for (ogg_page page; next(&stream_, &page) != 0;) {
      out_.write(reinterpret_cast<const char*>(page.header), page.header_len);
      out_.write(reinterpret_cast<const char*>(page.body), page.body_len);
    }
  }

  std::ostream& out_;
  vorbis_info info_;
  vorbis_dsp_state state_;
  vorbis_block block_;
  ogg_stream_state stream_;
};

}  // namespace

void writeVorbis(const std::string& path, const Stereo& sound) {
  std::ofstream out(path, std::ios::binary);
  Encoder encoder(out);
  const size_t length = sound.left.size();
  for (size_t at = 0; at < length; at += samplesAtOnce) encoder.add(sound, at, std::min(samplesAtOnce, length - at));
  encoder.add(sound, 0, 0);
  // Also catches a file that could not be opened, since the stream stays failed from then on.
  if (!out.flush()) throw std::runtime_error(path + " could not be written");
}

}  // namespace mirewell::sound
