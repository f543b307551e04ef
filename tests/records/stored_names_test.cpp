// Saves and their cloud copies are read by the names in them, so whoever renames one takes its value from every player.
// saved_game.json is a game with something of everything, and cloud_copy.json its copy. Both only grow: a new field
// joins them, with a value that its neighbours don't have, and only what is dropped for good leaves. A new record joins
// the test's `filesOf<...>` too.
#include <rapidjson/document.h>

#include "backend/cloud_save.h"
#include "engine/files.h"
#include "game_test.h"
#include "records/camp_data.h"
#include "records/character_data.h"
#include "records/christmas_mission_data.h"
#include "records/cloud_copy.h"
#include "records/currency_data.h"
#include "records/dungeon_attack_data.h"
#include "records/equipment_data.h"
#include "records/expedition_data.h"
#include "records/food_production_data.h"
#include "records/limitation_data.h"
#include "records/main_mission_data.h"
#include "records/menu_data.h"
#include "records/others_data.h"
#include "records/party_member.h"
#include "records/phantom_defense_data.h"
#include "records/scarecrow_data.h"
#include "records/shop_data.h"
#include "records/skin_data.h"
#include "records/stamina_data.h"
#include "records/total_war_data.h"
#include "start/folders.h"

namespace mirewell {
namespace {

std::string stored(const std::string& file) { return readFile(gameFolder() + "/tests/records/" + file); }

// Only what its fields read: the repairs of a real start bring values from tables, which may be tuned.
template <class Data>
void file(Fields& f) {
  constexpr RecordNames names = Declared<Data>::names;
  LooseFields record{
      [&](Fields& inner) { names.outer ? inner(names.outer, saved<Data>()) : fields(inner, saved<Data>()); }};
  f((std::string(names.file) + "/" + names.key).c_str(), record);
}
template <class... Data>
LooseFields filesOf() {
  return {[](Fields& f) { (file<Data>(f), ...); }};
}

using Json = rapidjson::Value;

// A null stands for a value that is computed, and may change with a rule.
void expectKept(const Json& before, const Json* now, const std::string& place) {
  if (!now) {
    ADD_FAILURE() << place << " is no longer stored";
  } else if (before.IsObject() && now->IsObject()) {
    for (const auto& member : before.GetObject()) {
      const auto found = now->FindMember(member.name);
      expectKept(member.value, found == now->MemberEnd() ? nullptr : &found->value,
                 place + "/" + member.name.GetString());
    }
  } else if (before.IsArray() && now->IsArray()) {
    for (rapidjson::SizeType i = 0; i < before.Size(); ++i) {
      expectKept(before[i], i < now->Size() ? &(*now)[i] : nullptr, place);
    }
  } else if (!before.IsNull() && before != *now) {
    ADD_FAILURE() << place << " has lost its value";
  }
}
void expectKept(const std::string& before, const std::string& now, const std::string& place) {
  rapidjson::Document one, other;
  one.Parse(before.c_str());
  other.Parse(now.c_str());
  expectKept(one, &other, place);
}

using StoredNames = GameTest;

TEST_F(StoredNames, StayInSavesAndCloudCopies) {
  start();
  auto files = filesOf<CharacterData, ArtifactData, CurrencyExpData, PartyMember, MainMissionData, LimitationData,
                       ScarecrowNewData, StaminaNewData, DungeonAttackData, ShopData, OthersData, MenuData,
                       ExpeditionModelData, CampData, TotalWarData, ChristmasMissionData, SkinData, EquipmentData,
                       FoodProductionData, PhantomDefenseData>();
  fromJson(stored("saved_game.json"), files);
  expectKept(stored("saved_game.json"), toJson(files), "files");
  if (HasFailure()) return;  // what was not read is not in the copy either
  expectKept(stored("cloud_copy.json"), CreateAllSaveDataInstance(), "cloud copy");
  EXPECT_NO_THROW(Deserialize_AllSaveData(stored("cloud_copy.json")));
}

// Nothing else in a save tells who or what is meant: with a renamed character it no longer opens, and a renamed dish
// has lost its stock.
TEST_F(StoredNames, OfCharactersDishesAndFacilitiesStay) {
  start();
  const auto expectAll = [](const auto& table, const std::string& names) {
    std::istringstream stored(names);
    for (std::string name; stored >> name;) {
      EXPECT_EQ(std::ranges::count(table, name, [](const auto& row) { return row.name; }), 1) << name;
    }
  };
  expectAll(characterTable(),
            "オリエル ツバキ シュネー クェンナ フィー シトリー モモ ノエル マシロ ベル メルル ユイナ マカ ロロ ヒナ "
            "エレナ モコジャ ビリボ ジェリークリス プラリネ ゴーレム ビスキュイ シュセット クラフティ ジェムジェル "
            "箱の人 ヨーラ プラウ こあくま ドヴリン アイラ カヌレ ランファ ニーナ スー セスラ メア セリーネ エルゼ");
  expectAll(foodTable(),
            "ニニンジ シュムギ フェリッキビ シュベリー トマット キャベレ ステュリン ドウーブ ココッピの卵 "
            "ココッピの肉 モーギューミルク モーギューの肉 ニニンジジュース シュムギビール フェリッキビ糖 "
            "シュベリーティー ステュリンジュース ドウーブワイン トマットスープ キャベレスープ 焼きステュリン "
            "モーギューチーズ 目玉トースト カルボナーラ ふわふわパン ローストモーギュー フレンチトースト "
            "チーズハンバーグ ほかほかパンケーキ ダブチバーガー モーギューシチュー 虹色スムージー 虹色ゼリー "
            "宝石グミ スペシャルケーキ パーフェクトパフェ 研究ポイント");
  expectAll(facilityTable(),
            "作業台 畑 樽 ステュリンの木 ドウーブの木 調理台 ココッピの小屋 モーギューの小屋 窯 錬金鍋 自動収穫(畑) "
            "自動収穫(ステュリン) 自動収穫(ドウーブ) 自動収穫(ココッピ) 自動収穫(モーギュー) 体力の原理Lv1 "
            "体力の原理Lv2 体力の原理Lv3 体力の原理Lv4 体力の原理Lv5 体力の原理Lv6 体力の原理Lv7 体力の原理Lv8 "
            "体力の原理Lv9 体力の原理Lv10 ニニンジの種 トマットの種 シュムギの種 キャベレの種 フェリッキビの種 "
            "シュベリーの種 椅子");
}

// Earlier versions uploaded each section as an object of its own, beside today's copy.
TEST_F(StoredNames, OfCloudObjectsStay) {
  std::string names;
  for (const auto& [space, name] : {manualCopy, automaticCopies, placeOfCode("あ1")}) names += space + "/" + name + " ";
  for (const OlderObject& object : olderObjects()) names += std::string(object.name) + " ";
  EXPECT_EQ(
      names,
      "SaveDataBackUp/ManualSave_Latest AutoBackUp/AutoSave_Latest TakeOverCode/e3818231 "
      "PartyMember MainMission Limitation Currency Scarecrow Stamina DungeonAttack Shop Menu ChristmasMission2023 "
      "Others TotalWar Skin Expedition Equipment Food CampMaterial Camp Artifact Character ");
}

TEST_F(StoredNames, AreFoundInAFileOfToday) {
  replaceFile(saveFolder() + "/file", "entry key 11 1984038467384795423\n{\"value\":7}\n");
  EXPECT_EQ(SaveFiles(saveFolder()).load("file", "key"), R"({"value":7})");
}

}  // namespace
}  // namespace mirewell
