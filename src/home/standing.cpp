/*
 * Works out who appears at home and what they say. standingAtHome reads the chosen name and level,
 * linesOf picks the LineSet for them, and LineWalker hands out its lines with accent and voice.
 * The sets come from home/lines.json and are checked as lineSets reads them. standingAtHome also
 * writes: a skin level out of range is corrected in OthersData itself.
 */
#include "home/standing.h"

#include "core/catalogue.h"
#include "core/log_sink.h"
#include "engine/log.h"
#include "records/character_data.h"

namespace mirewell {
namespace {

// A voice has no words, so a line's punctuation chooses its tune.
std::string voiceFor(const LineSet& set, const std::string& line) {
  // The first mark in this order that occurs anywhere in the line decides, so "……！" is soft, not
  // bright.
  constexpr std::pair<const char*, const char*> moods[] = {
      {"……", "_Soft"}, {"（", "_Soft"}, {"？", "_Asking"}, {"！", "_Bright"}};
  if (set.voice.empty()) return "";
  for (const auto& [mark, mood] : moods) {
    if (line.find(mark) != std::string::npos) return set.voice + mood;
  }
  return set.voice;
}

}  // namespace

Standing standingAtHome(OthersData& others, const SkinData& skins) {
  const std::string& name = others.standingCharaName;
  const auto skin = skinNamed(name);
  // Without a skin the level stays 0. A name that is neither the Christmas skin nor a known
  // character gives way to the heroine.
  if (!skin) return {name == christmasSkin2022 || characterRow(name) ? name : heroine};
  int& level = others.skinHomeLevels[static_cast<size_t>(*skin)];
  // A stored 0 is normal for an owned skin that has not stood here yet and becomes 1 without a log
  // entry. Other values out of range are logged first.
  const bool firstTime = level == 0 && skins.level(*skin) > 0;
  if (!firstTime && (level < 1 || level > highestSkinLevel)) {
    logError(fill("{0}のレベルが不正です、レベル：{1}、ユーザーIDは{2}",
                  {skinRow(*skin).logName, std::to_string(skins.level(*skin)), logIdentity().userId}));
  }
  // level is a reference into the record, so this stores the corrected value.
  level = std::clamp(level, 1, highestSkinLevel);
  return {name, skin, level};
}

int nextHomeLevel(int shown, int owned) {
  // With level 2 owned the display goes 1, 2, 1. A level above the owned one stays as it is,
  // unless it is the highest, which goes back to 1.
  if (shown == highestSkinLevel || shown == owned) return 1;
  return shown < owned ? shown + 1 : shown;
}

// --- lines -----------------------------------------------------------------------------------------------------------

void fields(Fields& f, LineAccent& accent) {
  f("line", accent.line);
  f("size", accent.size);
  f("volume", accent.volume);
}

void fields(Fields& f, LineSet& set) {
  f("name", set.name);
  f("level", set.level);
  f("onceJoined", set.onceJoined);
  f("voice", set.voice);
  f("accents", set.accents);
  f("lines", set.lines);
}

const std::vector<LineSet>& lineSets() {
  return masterTable([] {
    const std::string file = "home/lines.json";
    auto sets = readTable<LineSet>(file, "sets");
    for (const LineSet& set : sets) {
      needKnown(characterRow(set.name) || skinNamed(set.name) || set.name == christmasSkin2022, file, set.name,
                set.name, "the characters or skins");
      needKnown(set.onceJoined.empty() || characterRow(set.onceJoined), file, set.name, set.onceJoined,
                "the characters");
      // LineWalker::next takes a remainder by the number of lines, which must not be zero.
      needThat(!set.lines.empty(), file, set.name, "\"lines\" is missing or empty");
      for (const LineAccent& accent : set.accents) {
        needThat(accent.line >= 1 && accent.line <= std::ssize(set.lines), file, set.name,
                 "an accent is for a line that it does not have");
      }
    }
    return sets;
  });
}

const LineSet* linesOf(const Standing& standing, CharacterData& characters) {
  const LineSet* found = nullptr;
  for (const LineSet& set : lineSets()) {
    if (set.name != standing.name || set.level != standing.level) continue;
    // The search goes on after a match, so the last fitting set wins. One with onceJoined must
    // therefore come after the set that it replaces.
    if (set.onceJoined.empty() || characters.GetCharacterDataWithName(set.onceJoined)->is_Character_Get) found = &set;
  }
  return found;
}

bool canStandAtHome(const CharacterModel& character) {
  // Any set with the name will do; its level and onceJoined are not looked at.
  return lookUp(lineSets(), &LineSet::name, character.characterName) != nullptr;
}

LineWalker::Line LineWalker::next(const LineSet& set) {
  // next_ may come from a longer set, so it is brought into range before use. With three lines the
  // places run 0, 1, 2, 0.
  const size_t place = next_ % set.lines.size();
  next_ = (place + 1) % set.lines.size();
  // Places count from 0 and accents from 1, hence the added one.
  const LineAccent* accent = lookUp(set.accents, &LineAccent::line, static_cast<int>(place) + 1);
  return {set.lines[place], accent ? *accent : LineAccent{}, voiceFor(set, set.lines[place])};
}

}  // namespace mirewell
