// The characters' tables in data/: what the game's people are before any player has met them.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "core/tables.h"
#include "engine/files.h"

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

enum class Attribute { Physics, Magic, Heal };
enum class Role { AvantGarde, Rearguard, Flying };
enum class Reach { Short, Long, Flying };
// As tables and saves write them.
constexpr std::array<std::string_view, 3> attributeNames{"Physics", "Magic", "Heal"},
    roleNames{"AvantGarde", "Rearguard", "Flying"}, reachNames{"Short", "Long", "Flying"};
std::string pictureOf(Attribute attribute);
std::string pictureOf(Role role);

// What a character's characteristic can raise.
constexpr std::array<std::string_view, 6> characteristicNames{"最大HP", "攻撃力",   "回復力",
                                                              "防御力", "攻撃速度", "回復速度"};

struct CharacterRow {
  int number = 0;
  std::string key, name;  // "Oriel", "オリエル"
  int rarity = 1;
  Attribute attribute{};
  Role role{};
  Reach reach{};
  int cost = 0, summonDelay = 0;
  int hp = 0, attack = 0, defence = 0, firstExp = 0, expAdd = 0;
  float speed = 1, walkingSpeed = 0.5f, ray = 0;
  float hpGrowth = 0, attackGrowth = 0, attackFactor = 0, defenceGrowth = 0, criticalGrowth = 0;
  std::string characteristic;
  float characteristicMinimum = 0;    // its effect at level 1; each further level adds as much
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

// In the order of their first appearance.
const std::vector<CharacterRow>& characterTable();
const CharacterRow* characterRow(int number);
const CharacterRow* characterRow(const std::string& name);  // the Japanese name
// A feature's title and the text that explains it.
const FeatureRow* featureRow(const std::string& key);
std::string featureText(const FeatureRow& feature);

// The name of a character's picture: "face_Oriel". Kinds: stand, face, figure.
std::string picture(const char* kind, const CharacterRow& character);

}  // namespace mirewell
