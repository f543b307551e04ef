/*
 * Reads the skins from their table and finds them by name or by level. A row's position is the
 * number of its Skin, so skinNamed and ownedSkins turn an index straight into the enum; skinTable
 * ensures this by ordering the rows by its keys.
 */
#include "characters/skins.h"

#include "core/tables.h"

namespace mirewell {

void fields(Fields& f, SkinPiece& piece) {
  f("picture", piece.picture);
  f("at", piece.at);
  f("from", piece.from);
  f("to", piece.to);
  f("blinks", piece.blinks);
}

void fields(Fields& f, SkinRow& row) {
  f("key", row.key);
  f("name", row.name);
  f("logName", row.logName);
  f("face", row.face);
  f("building", row.building);
  f("bonus", row.bonus);
  f("boxTitle", row.boxTitle);
  f("boxPicture", row.boxPicture);
  f("boxText", row.boxText);
  f("sound", row.sound);
  f("decoratedFrom", row.decoratedFrom);
  f("pieces", row.pieces);
}

const std::vector<SkinRow>& skinTable() {
  return masterTable([] {
    constexpr const char* file = "skins/skins.json";
    // Must stand in the order of Skin, or names and levels would be matched to the wrong skin.
    constexpr std::array<std::string_view, skinCount> keys{
        "ChristmasVavad", "NewYear", "AfternoonTea", "Quenna", "PrauAndMerleAndMomo", "NoelAndMashiro", "EasterAira"};
    auto rows = inOrderOf(keys, readTable<SkinRow>(file, "skins"), &SkinRow::key, file);
    // skinNamed stops at the first match, so a second row of the same name would never be found.
    needUnique(rows, &SkinRow::name, file);
    return rows;
  });
}

std::optional<Skin> skinNamed(const std::string& name) {
  for (size_t i = 0; i < skinCount; ++i) {
    if (skinTable()[i].name == name) return static_cast<Skin>(i);
  }
  return std::nullopt;
}

std::vector<Skin> ownedSkins(const SkinData& skins) {
  std::vector<Skin> owned;
  for (size_t i = 0; i < skinCount; ++i) {
    if (skins.levels[i] > 0) owned.push_back(static_cast<Skin>(i));
  }
  return owned;
}

}  // namespace mirewell
