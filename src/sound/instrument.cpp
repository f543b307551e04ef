/*
 * Reads the words of an instrument's description into its fields. The tables pair each name with a
 * pointer to a member, so describe needs no branch for every setting: it looks the name up, parses
 * what follows and assigns it through the pointer. Whatever cannot be read ends in refuse, which
 * throws.
 */
#include "sound/instrument.h"

#include <algorithm>
#include <cstdlib>
#include <span>
#include <stdexcept>

#include "sound/harmony.h"

namespace mirewell::sound {
namespace {

using Triples = std::vector<std::array<float, 3>>;

// A new setting of a known type needs only a row in the matching table besides its field.
template <typename Owner, typename Value>
struct Setting {
  std::string_view name;
  Value Owner::*value;
};

constexpr Setting<Instrument, float> ofInstrument[] = {
    {"level", &Instrument::level}, {"pan", &Instrument::pan},     {"room", &Instrument::room},
    {"from", &Instrument::from},   {"strum", &Instrument::strum}, {"slur", &Instrument::slur},
    {"tie", &Instrument::tie},     {"echo", &Instrument::echo},   {"loose", &Instrument::loose}};

constexpr Setting<Layer, float> ofLayer[] = {
    {"gain", &Layer::gain},     {"up", &Layer::up},           {"attack", &Layer::attack},
    {"decay", &Layer::decay},   {"sustain", &Layer::sustain}, {"release", &Layer::release},
    {"bend", &Layer::bend},     {"glide", &Layer::glide},     {"tilt", &Layer::tilt},
    {"even", &Layer::even},     {"shine", &Layer::shine},     {"vibrato", &Layer::vibrato},
    {"spread", &Layer::spread}, {"band", &Layer::band},       {"narrow", &Layer::narrow},
    {"grains", &Layer::grains}};

constexpr Setting<Layer, Triples> listsOfLayer[] = {{"partials", &Layer::partials}, {"peaks", &Layer::peaks}};

struct KindName {
  std::string_view name;
  Layer::Kind kind;
};
constexpr KindName kinds[] = {{"pluck", Layer::Kind::Pluck},
                              {"struck", Layer::Kind::Struck},
                              {"tone", Layer::Kind::Tone},
                              {"ensemble", Layer::Kind::Ensemble},
                              {"noise", Layer::Kind::Noise}};

[[noreturn]] void refuse(std::string_view word, const std::string& why) {
  throw std::invalid_argument("\"" + std::string(word) + "\" " + why);
}

// "2.76:0.1:0.3"
std::array<float, 3> tripleIn(std::string_view word) {
  // Without any colon, first is npos and first + 1 wraps to 0, so the second search fails too and
  // the word is refused. A third colon is left in the last part, where numberIn refuses it.
  const size_t first = word.find(':'), second = word.find(':', first + 1);
  if (second == word.npos) refuse(word, "is not three numbers with colons between them");
  return {numberIn(word.substr(0, first)), numberIn(word.substr(first + 1, second - first - 1)),
          numberIn(word.substr(second + 1))};
}

// A pitch may be written as a note.
float valueIn(std::string_view word) {
  // Octave -1 makes noteNamed turn down a letter without a digit, so "c4" is read as 60 but "c"
  // alone is refused as no number.
  const auto note = noteNamed(word, -1);
  return note ? static_cast<float>(*note) : numberIn(word);
}

// Gives a null member pointer for an unknown name, which describe tests like a bool.
template <typename Owner, typename Value, size_t Size>
Value Owner::*find(const Setting<Owner, Value> (&settings)[Size], std::string_view name) {
  const auto* found = std::ranges::find(settings, name, &Setting<Owner, Value>::name);
  return found == std::end(settings) ? nullptr : found->value;
}

}  // namespace

float numberIn(std::string_view word) {
  // strtof needs a closing zero, which a view does not promise, hence the copy.
  const std::string text(word);
  char* end = nullptr;
  const float number = std::strtof(text.c_str(), &end);
  if (text.empty() || *end) refuse(word, "is no number");
  return number;
}

// When this throws, the settings before the bad word stay in the instrument, and so does a newly
// added layer.
void describe(Instrument& instrument, const std::vector<std::string_view>& words) {
  auto word = words.begin();
  // Without a kind in front, layer settings go to all layers there are so far; with none yet, they
  // are checked but change nothing.
  std::span<Layer> layers = instrument.layers;
  if (word != words.end()) {
    if (const auto* kind = std::ranges::find(kinds, *word, &KindName::name); kind != std::end(kinds)) {
      instrument.layers.push_back({.kind = kind->kind});
      // Has to follow push_back, which may move the layers and leave the old span dangling. From
      // here on only the new layer is changed.
      layers = {&instrument.layers.back(), 1};
      ++word;
    }
  }
  while (word != words.end()) {
    const std::string_view name = *word++;
    if (const auto list = find(listsOfLayer, name)) {
      Triples triples;
      // The list ends at the first word without a colon. It replaces the former one, so a name
      // with no triples behind it clears the list.
      for (; word != words.end() && word->find(':') != word->npos; ++word) triples.push_back(tripleIn(*word));
      for (Layer& layer : layers) layer.*list = triples;
      continue;
    }
    const auto own = find(ofInstrument, name);
    const auto layered = find(ofLayer, name);
    if (!own && !layered) refuse(name, "is no setting of an instrument");
    if (word == words.end()) refuse(name, "needs a value");
    const float value = valueIn(*word++);
    if (own) instrument.*own = value;
    if (layered) {
      for (Layer& layer : layers) layer.*layered = value;
    }
  }
}

}  // namespace mirewell::sound
