#include "shop/item_screen.h"

#include "core/number_text.h"
#include "engine/world.h"
#include "frame/question.h"
#include "frame/reveal.h"
#include "records/skin_data.h"
#include "shop/shop_table.h"
#include "shop/special_offers.h"

namespace mirewell {

struct SkinItem {
  Skin skin;
  const char *name, *title, *costume, *effect;
};

namespace {

constexpr Currency ticket = Currency::Rarity5SelectTicket;

constexpr const char* goddess = "女神の祈りの1時間あたりの回復量が+1されます\nスキンLvに応じて上昇します(最大+6)";
constexpr const char* fortune = "幸運の館のドロップ倍率が+0.3されます\nスキンLvに応じて上昇します(最大+1.8)";
constexpr const char* training = "訓練場の経験値獲得量が+10%されます\nスキンLvに応じて上昇します(最大+60%)";
constexpr const char* bank = "銀行のゴールド生産量が+5%されます\nスキンLvに応じて上昇します(最大+30%)";
constexpr const char* effectNote = "\n※建物詳細画面では効果適用後の値が表示されています";

constexpr SkinItem skinItems[] = {
    {Skin::ChristmasVavad, "クリスマスユイナ2023", "クリスマスユイナ", "VavadNight", goddess},
    {Skin::NewYear, "お正月シュネー＆ツバキ2023", "シュネー&ツバキ", "SchneeNewYear", fortune},
    {Skin::AfternoonTea, "アフタヌーンティーフィー＆シトリー2024", "シトリー&フィー", "FeeTea", training},
    {Skin::Quenna, "クェンナスキン2024", "クェンナスキン", "QuennaYukata", goddess},
    {Skin::PrauAndMerleAndMomo, "プラウ&メルル&モモ", "プラウ&メルル&モモスキン", "PrauSea", bank},
    {Skin::NoelAndMashiro, "ノエル&マシロ", "ノエル&マシロスキン", "NoelSnow", bank},
    {Skin::EasterAira, "イースターアイラ", "イースターアイラスキン", "AiraEaster", training},
};

std::string levelText(const SkinItem& skin) { return "Lv" + std::to_string(saved<SkinData>().level(skin.skin)); }

// 1時間45分
std::string durationText(int seconds) {
  std::string text;
  for (const auto& [amount, unit] :
       {std::pair{seconds / 3600, "時間"}, std::pair{seconds / 60 % 60, "分"}, std::pair{seconds % 60, "秒"}}) {
    if (amount > 0) text += std::to_string(amount) + unit;
  }
  return text;
}

}  // namespace

// --- materials -------------------------------------------------------------------------------------------------------

void ItemScreenDirector::update() {
  wares_.clear();
  for (const DragonItemRow& item : shopTable().dragonItems) wares_.push_back(item.name);
  for (const CampMaterialRow& material : campMaterialTable()) wares_.push_back(material.name);
  std::erase_if(wares_, [](const std::string& ware) { return ownedOf(ware) <= 0; });
  rows_->fill(wares_.size(), [&](Object& row, size_t i) {
    present(row, {{"itemPicture", warePicture(wares_[i])},
                  {"itemName", wares_[i]},
                  {"itemValue_TMP", numberText(ownedOf(wares_[i]))}});
  });
  present(object(), {{"noItems", wares_.empty()}});
}

void ItemScreenDirector::Button_OpenItemDetailsScreen() {
  const std::string& ware = wares_[rows_->tapped()];
  const CampMaterialRow* material = lookUp(campMaterialTable(), &CampMaterialRow::name, ware);
  const CampAreaRow* area = areaOfMaterial(ware);
  present(counter_->object(), {{"itemSourcePicture", area ? "map_" + area->key : "icon_totalWar"},
                               {"itemSource", area ? area->name : "総力戦の報酬"},
                               {"itemRepopTimeDetailsScreen_TMP",
                                material ? "採集時間 " + durationText(material->standardRepopSeconds) : ""}});
  const TradeRate rate = saleRate(ware);
  counter_->open(
      {ware, std::to_string(rate.given.count) + "個につき" + numberText(rate.gained.count) + "ゴールド", rate});
}

// --- the item box ----------------------------------------------------------------------------------------------------

void BillingItemScreenDirector::showItems() {
  skins_.clear();
  for (const SkinItem& skin : skinItems) {
    if (saved<SkinData>().level(skin.skin) > 0) skins_.push_back(&skin);
  }
  skinRows_->fill(skins_.size(), [&](Object& row, size_t i) {
    present(row, {{"billingItemPicture", std::string("face_") + skins_[i]->costume},
                  {"billingItemName", skins_[i]->name},
                  {"billingItemLevel", levelText(*skins_[i])}});
  });
  const int64_t tickets = purse().balance(ticket);
  present(object(), {{"rarity5SelectTicket", tickets > 0},
                     {"rarity5SelectTicketCount_TMP", tickets},
                     {"noBillingItems", tickets == 0 && skins_.empty()}});
}

void BillingItemScreenDirector::Button_OpenBillingItemDetailsScreen() {
  const SkinItem& skin = *skins_[skinRows_->tapped()];
  present(object(), {{"billingItemName_TMP", skin.title + levelText(skin)},
                     {"billingItem_Image", std::string("skin_") + skin.costume},
                     {"billingItemDetails_TMP", std::string(skin.effect) + effectNote},
                     {"billingItemDetailsScreenCanvas", true}});
}

Task<> BillingItemScreenDirector::Button_OpenTicketDetailsScreen() {
  const bool use = co_await ask({.title = nameOf(ticket),
                                 .picture = pictureOf(ticket),
                                 .text = selectTicketDetails,
                                 .yes = "仲間を選ぶ",
                                 .no = "閉じる"});
  if (use) Button_OpenCharaSelectScreen();
}

void BillingItemScreenDirector::Button_OpenCharaSelectScreen() {
  candidates_ = selectTicketCandidates();
  candidateRows_->fill(candidates_.size(), [&](Object& row, size_t i) {
    present(row, {{"candidateFace", picture("face", *candidates_[i])},
                  {"candidateAttribute", "icon_" + candidates_[i]->attribute},
                  {"candidateRole", "icon_" + candidates_[i]->role},
                  {"candidateName", candidates_[i]->name}});
  });
  present(object(), {{"noAvailableR5Chara", candidates_.empty()}});
  charaSelectScreenCanvas->show();
}

Task<> BillingItemScreenDirector::Button_CharaSelected() {
  const CharacterRow& chosen = *candidates_[candidateRows_->tapped()];
  const Question question{.title = chosen.name,
                          .picture = picture("face", chosen),
                          .text = "★5選択券を使用して" + chosen.name + "を仲間にしますか？",
                          .price = {{ticket, 1}},
                          .yes = "仲間にする",
                          .no = "選び直す"};
  if (!co_await ask(question) || !co_await useSelectTicket(chosen.name)) co_return;
  charaSelectScreenCanvas->hide();
  showItems();
  world().sounds->play("SE_CircleAndKirakira");
  co_await reveal({{picture("stand", chosen), chosen.name, "仲間になりました！", chosen.rarity, true}});
}

}  // namespace mirewell
