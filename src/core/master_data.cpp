#include "core/master_data.h"

#include <algorithm>

#include "engine/world.h"

namespace mirewell {

void fields(Fields& f, SkillRow& row) {
  f("name", row.name);
  f("text", row.text);
  f("nextText", row.nextText);
  f("first", row.first);
  f("second", row.second);
}

void fields(Fields& f, CharacterRow& row) {
  f("number", row.number);
  f("key", row.key);
  f("name", row.name);
  f("rarity", row.rarity);
  f("attribute", row.attribute);
  f("role", row.role);
  f("reach", row.reach);
  f("cost", row.cost);
  f("summonDelay", row.summonDelay);
  f("hp", row.hp);
  f("attack", row.attack);
  f("defence", row.defence);
  f("firstExp", row.firstExp);
  f("expAdd", row.expAdd);
  f("speed", row.speed);
  f("walkingSpeed", row.walkingSpeed);
  f("ray", row.ray);
  f("hpGrowth", row.hpGrowth);
  f("attackGrowth", row.attackGrowth);
  f("attackFactor", row.attackFactor);
  f("defenceGrowth", row.defenceGrowth);
  f("criticalGrowth", row.criticalGrowth);
  f("characteristic", row.characteristic);
  f("characteristicMinimum", row.characteristicMinimum);
  f("characteristicStep", row.characteristicStep);
  f("features", row.features);
  f("mainSkill", row.mainSkill);
  f("subSkill", row.subSkill);
  f("subSkillRaises", row.subSkillRaises);
}

void fields(Fields& f, FeatureRow& row) {
  f("key", row.key);
  f("kind", row.kind);
  f("picture", row.picture);
  f("title", row.title);
}

void fields(Fields& f, FeatureKind& row) {
  f("key", row.key);
  f("text", row.text);
}

namespace {

template <class Row, class Value>
const Row* find(const std::vector<Row>& rows, Value Row::*column, const Value& value) {
  const auto found = std::ranges::find(rows, value, column);
  return found == rows.end() ? nullptr : &*found;
}

const std::vector<FeatureKind>& featureKinds() {
  static const auto table = readTable<FeatureKind>("characters/features.json", "kinds");
  return table;
}

const std::vector<FeatureRow>& featureTable() {
  static const auto table = [] {
    auto rows = readTable<FeatureRow>("characters/features.json", "features");
    needUnique(rows, &FeatureRow::key, "characters/features.json");
    for (const FeatureRow& row : rows) {
      needKnown(find(featureKinds(), &FeatureKind::key, row.kind), "characters/features.json", row.key, "kind");
    }
    return rows;
  }();
  return table;
}

}  // namespace

int skillValue(const SkillRange& range, int level) {
  return range[0] + (range[1] - range[0]) * (std::clamp(level, 1, highestSkillLevel) - 1) / (highestSkillLevel - 1);
}

bool CharacterRow::has(const std::string& feature) const {
  return std::ranges::find(features, feature) != features.end();
}

const std::vector<CharacterRow>& characterTable() {
  static const auto table = [] {
    auto rows = readTable<CharacterRow>("characters/characters.json", "characters");
    needUnique(rows, &CharacterRow::number, "characters/characters.json");
    needUnique(rows, &CharacterRow::key, "characters/characters.json");
    needUnique(rows, &CharacterRow::name, "characters/characters.json");
    for (const CharacterRow& row : rows) {
      for (const std::string& feature : row.features) {
        needKnown(featureRow(feature), "characters/characters.json", row.key, "features");
      }
    }
    return rows;
  }();
  return table;
}

const CharacterRow* characterRow(int number) { return find(characterTable(), &CharacterRow::number, number); }

const CharacterRow* characterRow(const std::string& name) { return find(characterTable(), &CharacterRow::name, name); }

const FeatureRow* featureRow(const std::string& key) { return find(featureTable(), &FeatureRow::key, key); }

std::string featureText(const FeatureRow& feature) {
  return feature.title + find(featureKinds(), &FeatureKind::key, feature.kind)->text;
}

std::string picture(const char* kind, const CharacterRow& character) { return std::string(kind) + "_" + character.key; }

void readMasterFile(const std::string& file, const std::function<void(Fields&)>& walk) {
  readStrictly("data/" + file, readFile(World::current().dataFolder + "/data/" + file), walk);
}

void needKnown(bool known, const std::string& file, const std::string& row, const std::string& field) {
  if (!known) throw std::runtime_error("data/" + file + ": \"" + field + "\" of " + row + " names what is not there");
}

}  // namespace mirewell
