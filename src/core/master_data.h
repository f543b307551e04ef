// The master tables in data/: what the game's people are before any player has met them.
#pragma once

#include <array>
#include <map>
#include <string>
#include <vector>

#include "engine/files.h"
#include "engine/json.h"

namespace mirewell {

// One of a skill's two values. It runs from the first level's to the twentieth's.
using SkillRange = std::array<int, 2>;
constexpr int highestSkillLevel = 20;
int skillValue(const SkillRange& range, int level);

struct SkillRow {
  std::string name;
  std::string text;      // {1} and {2} stand for the skill's values
  std::string nextText;  // where the next level's text breaks its lines elsewhere
  SkillRange first{}, second{};
};

struct CharacterRow {
  int number = 0;
  std::string key, name;  // "Oriel", "オリエル"
  int rarity = 1;
  std::string attribute;  // Physics, Magic, Heal
  std::string role;       // AvantGarde, Rearguard, Flying
  std::string reach;      // Short, Long, Flying
  int cost = 0, summonDelay = 0;
  int hp = 0, attack = 0, defence = 0, firstExp = 0, expAdd = 0;
  float speed = 1, walkingSpeed = 0.5f, ray = 0;
  float hpGrowth = 0, attackGrowth = 0, attackFactor = 0, defenceGrowth = 0, criticalGrowth = 0;
  std::string characteristic;
  float characteristicMinimum = 0, characteristicStep = 0;
  std::vector<std::string> features;  // keys of FeatureRow
  SkillRow mainSkill, subSkill;
  std::vector<std::string> subSkillRaises;  // hp, attack, defence

  bool has(const std::string& feature) const;
};

struct FeatureRow {
  std::string key, kind, picture, title;
};
struct FeatureKind {
  std::string key, text;
};

// All 39 characters, in the order of their first appearance.
const std::vector<CharacterRow>& characterTable();
const CharacterRow* characterRow(int number);
const CharacterRow* characterRow(const std::string& name);  // the Japanese name
// A feature's title and the text that explains it.
const FeatureRow* featureRow(const std::string& key);
std::string featureText(const FeatureRow& feature);

// The name of a character's picture: "face_Oriel". Kinds: stand, face, figure.
std::string picture(const char* kind, const CharacterRow& character);

// Tables are read once, from a file below data/. A field that is unknown or of the wrong type stops the game with a
// message that names the file, the row and the field.
void readMasterFile(const std::string& file, const std::function<void(Fields&)>& walk);
template <class Table>
Table readMaster(const std::string& file) {  // the whole file
  Table table{};
  readMasterFile(file, [&](Fields& f) { f.visit(table); });
  return table;
}
template <class Row>
std::vector<Row> readTable(const std::string& file, const char* member) {  // one list of it
  std::vector<Row> rows;
  readMasterFile(file, [&](Fields& f) { f.visitMember(member, rows); });
  return rows;
}

// Throws when a row's field names something that is not there.
void needKnown(bool known, const std::string& file, const std::string& row, const std::string& field);

// Throws when two rows of a table share a value that tells them apart.
template <class Row, class Value>
void needUnique(const std::vector<Row>& rows, Value Row::*column, const std::string& table) {
  std::map<Value, int> seen;
  for (const Row& row : rows) {
    if (++seen[row.*column] > 1) {
      throw std::runtime_error("data/" + table + " names the same row twice: " + toJson(row.*column));
    }
  }
}

}  // namespace mirewell
