/*
 * Reads the characters, their features and the kinds of features from the JSON tables, checks them
 * and answers look-ups by number, name or key. The tables lean on each other in one direction:
 * checking the characters asks for the features, and checking the features asks for the kinds. The
 * `fields` functions tie each JSON key to its member, and the checks that need a whole table or a
 * second one run after its rows are read.
 */
#include "core/master_data.h"

#include <algorithm>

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
  // The table holds a word here, such as "Magic"; the array of names ties it to the enum's value.
  namedField(f, "attribute", row.attribute, attributeNames);
  namedField(f, "role", row.role, roleNames);
  namedField(f, "reach", row.reach, reachNames);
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
  f("features", row.features);
  f("mainSkill", row.mainSkill);
  f("subSkill", row.subSkill);
  f("subSkillRaises", row.subSkillRaises);
  // These two are plain strings in the row, not enums, so their permitted words are checked here.
  needOneOf({characteristicNames.begin(), characteristicNames.end()}, row.characteristic, "characteristic");
  for (const std::string& stat : row.subSkillRaises) needOneOf({"hp", "attack", "defence"}, stat, "subSkillRaises");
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

constexpr const char *file = "characters/characters.json", *featuresFile = "characters/features.json";

const std::vector<FeatureKind>& featureKinds() {
  return masterTable([] { return readTable<FeatureKind>(featuresFile, "kinds"); });
}

const std::vector<FeatureRow>& featureTable() {
  return masterTable([] {
    auto rows = readTable<FeatureRow>(featuresFile, "features");
    needUnique(rows, &FeatureRow::key, featuresFile);
    for (const FeatureRow& row : rows) {
      // featureText relies on this check: it uses the kind it looks up without asking whether
      // there is one.
      needKnown(lookUp(featureKinds(), &FeatureKind::key, row.kind), featuresFile, row.key, row.kind, "the kinds");
    }
    return rows;
  });
}

}  // namespace

int skillValue(const SkillRange& range, int level) {
  // Runs evenly from the first value at level 1 to the second at level 20. Multiplying before
  // dividing keeps the steps: {10, 48} at level 3 is 10 + 38 * 2 / 19 = 14. Fractions are cut, so
  // {10, 20} is still 10 at level 2. A level outside 1 to 20 counts as the nearest end.
  return range[0] + (range[1] - range[0]) * (std::clamp(level, 1, highestSkillLevel) - 1) / (highestSkillLevel - 1);
}

bool CharacterRow::has(const std::string& feature) const {
  return std::ranges::find(features, feature) != features.end();
}

const std::vector<CharacterRow>& characterTable() {
  return masterTable([] {
    auto rows = readTable<CharacterRow>(file, "characters");
    // Look-ups go by number or by name, and the key makes the names of pictures, so each of the
    // three must point to one character.
    needUnique(rows, &CharacterRow::number, file);
    needUnique(rows, &CharacterRow::key, file);
    needUnique(rows, &CharacterRow::name, file);
    for (const CharacterRow& row : rows) {
      needThat(row.rarity >= 1 && row.rarity <= 5, file, row.key, "\"rarity\" must be from 1 to 5");
      needThat(row.hp > 0 && row.speed > 0, file, row.key, "\"hp\" and \"speed\" must be above 0");
      for (const std::string& feature : row.features) {
        needKnown(featureRow(feature), file, row.key, feature, "the features");
      }
    }
    return rows;
  });
}

const CharacterRow* characterRow(int number) { return lookUp(characterTable(), &CharacterRow::number, number); }

const CharacterRow* characterRow(const std::string& name) {
  return lookUp(characterTable(), &CharacterRow::name, name);
}

const FeatureRow* featureRow(const std::string& key) { return lookUp(featureTable(), &FeatureRow::key, key); }

std::string featureText(const FeatureRow& feature) {
  return feature.title + lookUp(featureKinds(), &FeatureKind::key, feature.kind)->text;
}

std::string picture(const char* kind, const CharacterRow& character) { return std::string(kind) + "_" + character.key; }

std::string pictureOf(Attribute attribute) {
  // The enum's value is the index, so the names must stand in the enum's order: Attribute::Heal is
  // 2 and gives "icon_Heal".
  return "icon_" + std::string(attributeNames[static_cast<size_t>(attribute)]);
}

std::string pictureOf(Role role) { return "icon_" + std::string(roleNames[static_cast<size_t>(role)]); }

}  // namespace mirewell
