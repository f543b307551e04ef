// Plays a score of sound/ into a file, or tells how scores measure. The build calls it for every piece that
// changed.
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <span>
#include <sstream>
#include <stdexcept>

#include "sound/master.h"
#include "sound/studio.h"
#include "sound/vorbis.h"
#include "sound/wav.h"
#include "start/program.h"

namespace {

using namespace mirewell::sound;
using Path = std::filesystem::path;

// Turns a score into sound or into figures about it. Each mode reads a piece together with the
// instruments.txt of its folder; rendering and measuring then record it, while the balance is
// taken from the score itself. main hands usage and run to runProgram, and run picks the mode by
// the first word.
constexpr const char* usage = R"(render_sounds PIECE.txt OUTPUT.ogg     or OUTPUT.wav, for tools that want plain samples
render_sounds --measure PIECE.txt...   length, peak, loudness, silence and the join of the loop
render_sounds --balance PIECE.txt...   how loud each instrument is in the whole
)";

std::string readText(const Path& path) {
  std::ifstream file(path);
  if (!file) throw std::runtime_error(path.string() + " cannot be read");
  std::ostringstream text;
  text << file.rdbuf();
  return text.str();
}

// The instruments that all pieces share stand beside them.
Score read(const Path& piece) {
  // The instruments are looked up beside the piece, not in the working folder, so a piece without
  // them there fails in readText.
  return readScore(piece.filename(), readText(piece), readText(piece.parent_path() / "instruments.txt"));
}

void printMeasure(const Path& piece) {
  const Score score = read(piece);
  const Measure m = measure(record(score));
  std::printf("%-24s %5.1f s  peak %5.1f dB  loudness %5.1f  silent %4.2f s before, %4.2f s after",
              piece.stem().c_str(), m.seconds, m.peak, m.loudness, m.silentStart, m.silentEnd);
  // Only a piece that loops has a join to judge.
  if (score.loop) std::printf("  join %.2f", m.seam);
  std::printf("\n");
}

void printBalance(const Path& piece) {
  std::printf("%s\n", piece.stem().c_str());
  for (const auto& [instrument, level] : balance(read(piece)))
    std::printf("  %-16s %5.1f\n", instrument.c_str(), level);
}

int run(const mirewell::Words& words) {
  const std::string how = words.empty() ? "" : words[0];
  if (how == "--measure" || how == "--balance") {
    // The first word is the mode and is left out; with no pieces after it nothing is printed.
    for (const Path piece : std::span(words).subspan(1)) {
      if (piece.stem() == "instruments") continue;  // "sound/*.txt" names them too
      how == "--measure" ? printMeasure(piece) : printBalance(piece);
    }
  } else if (words.size() == 2) {
    (words[1].ends_with(".wav") ? writeWav : writeVorbis)(words[1], record(read(words[0])));
  } else {
    // Rendering takes exactly two words. Any output name that does not end in .wav is written as
    // Vorbis.
    throw mirewell::Misuse("too few or too many words");
  }
  return 0;
}

}  // namespace

int main(int count, char** words) { return mirewell::runProgram(count, words, usage, run); }
