/*
 * Shows what the player owns: materials with their sale on one screen, and a box of supplies,
 * skins and tickets on the other. Each list is gathered afresh, kept in a member and drawn in the
 * same order, so the index of a tapped row finds its entry again. Details then open in the trade
 * counter, in a panel or as a question. A ticket leads on to a choice of characters, a
 * confirmation and its use, after which the box is drawn anew.
 */
#include "shop/item_screen.h"

#include "core/number_text.h"
#include "engine/world.h"
#include "frame/question.h"
#include "frame/reveal.h"
#include "shop/shop_table.h"
#include "shop/special_offers.h"

namespace mirewell {

namespace {

constexpr Currency ticket = Currency::Rarity5SelectTicket;
constexpr const char* effectNote = "\n※建物詳細画面では効果適用後の値が表示されています";

struct Supply {
  Currency kind;
  const char* use;
};
// Gives both the order of the rows and the text of the details. A new kind of supply needs an
// entry here to appear in the box.
constexpr Supply supplies[] = {
    {Currency::ProtectionStone, "スキル強化の「レベル保護」に使います。\n失敗しても、スキルのレベルが下がりません。"},
    {Currency::OblivionMushroom,
     "潜在解放の「リセット」に使います。\n仲間のレベルをすべて1に戻すと、\n使った経験値が残らず返ってきます。"},
    {Currency::DragonSand,
     "ミレウェルの「還元」に使います。\n捧げた魔石も、強化に使った魔石も、\n残らず返ってきます。"},
    {Currency::BlueSpriteStone, "宝玉の錬成に使います。\n裏編成の枠や、★5選択券とも交換できます。"},
};

std::string levelOf(Skin skin) { return std::to_string(saved<SkinData>().level(skin)); }

}  // namespace

// --- materials -------------------------------------------------------------------------------------------------------

void ItemScreenDirector::update() {
  wares_.clear();
  for (const DragonItemRow& item : shopTable().dragonItems) wares_.push_back(item.name);
  for (const CampMaterialRow& material : campMaterialTable()) wares_.push_back(material.name);
  // Done before the rows are filled, so that row i and wares_[i] stay the same ware. One that is
  // sold out leaves the list at the next update.
  std::erase_if(wares_, [](const std::string& ware) { return ownedOf(ware) <= 0; });
  rows_->fill(wares_.size(), [&](Object& row, size_t i) {
    row.standFor(wares_[i]);
    present(row, {{"itemPicture", warePicture(wares_[i])},
                  {"itemName", wares_[i]},
                  {"itemValue_TMP", numberText(ownedOf(wares_[i]))}});
  });
  present(object(), {{"noItems", wares_.empty()}});
}

void ItemScreenDirector::Button_OpenItemDetailsScreen() {
  const std::string& ware = wares_[rows_->tapped()];
  // The two lookups can fail separately: without an area the source is given as the total war's
  // reward, without a material row there is no gathering time.
  const CampMaterialRow* material = lookUp(campMaterialTable(), &CampMaterialRow::name, ware);
  const CampAreaRow* area = areaOfMaterial(ware);
  // These parts belong to the counter, not to this screen. All of them are written at each tap,
  // the empty time included, or the text of the ware before would remain.
  present(counter_->object(), {{"itemSourcePicture", area ? "map_" + area->key : "icon_totalWar"},
                               {"itemSource", area ? area->name : "総力戦の報酬"},
                               {"itemRepopTimeDetailsScreen_TMP",
                                material ? "採集時間 " + durationText(material->standardRepopSeconds) : ""}});
  const TradeRate rate = saleRate(ware);
  // A rate of 100 pieces for 50 gold reads as 50 gold for each 100 pieces; it is not broken down
  // to a single piece.
  const std::string price = std::to_string(rate.given.count) + "個につき" + numberText(rate.gained.count) + "ゴールド";
  const DragonItemRow* item = lookUp(shopTable().dragonItems, &DragonItemRow::name, ware);
  // Only dragon items bring a use of their own, which goes on a line below the price.
  counter_->open({ware, price + (item ? "\n" + item->use : ""), rate});
}

// --- the item box ----------------------------------------------------------------------------------------------------

void BillingItemScreenDirector::showItems() {
  supplies_.clear();
  for (const Supply& supply : supplies) {
    // A kind with nothing left gets no row, so supplies_ can be shorter than the table and its
    // indexes differ from the table's.
    if (purse().balance(supply.kind) > 0) supplies_.push_back(supply.kind);
  }
  supplyRows_->fill(supplies_.size(), [&](Object& row, size_t i) {
    row.standFor(nameOf(supplies_[i]));
    present(row, {{"supplyPicture", pictureOf(supplies_[i])},
                  {"supplyName", nameOf(supplies_[i])},
                  {"supplyAmount", numberText(purse().balance(supplies_[i]))}});
  });
  skins_ = ownedSkins(saved<SkinData>());
  skinRows_->fill(skins_.size(), [&](Object& row, size_t i) {
    row.standFor(skinRow(skins_[i]).name);
    present(row, {{"billingItemPicture", skinRow(skins_[i]).face},
                  {"billingItemName", skinRow(skins_[i]).name},
                  {"billingItemLevel", "Lv." + levelOf(skins_[i])}});
  });
  const int64_t tickets = purse().balance(ticket);
  // The ticket has a fixed place instead of a row; it is hidden at 0, and its count is written
  // either way.
  present(object(), {{"rarity5SelectTicket", tickets > 0},
                     {"rarity5SelectTicketCount_TMP", tickets},
                     {"noBillingItems", tickets == 0 && skins_.empty()}});
}

void BillingItemScreenDirector::Button_OpenBillingItemDetailsScreen() {
  // Relies on skins_ being as showItems() last drew it; the level is read anew from the record.
  const Skin skin = skins_[skinRows_->tapped()];
  const SkinRow& row = skinRow(skin);
  // The note on effects is added for each skin here, so the texts in the table must not carry it
  // themselves.
  present(object(), {{"billingItemName_TMP", row.boxTitle + "Lv" + levelOf(skin)},
                     {"billingItem_Image", row.boxPicture},
                     {"billingItemDetails_TMP", row.boxText + effectNote},
                     {"billingItemDetailsScreenCanvas", true}});
}

Task<> BillingItemScreenDirector::Button_OpenSupplyDetailsScreen() {
  const Currency kind = supplies_[supplyRows_->tapped()];
  // A question used as a plain notice: yes reads as closing, no has no label, and the answer is
  // ignored. The lookup finds its entry because showItems() takes the kinds from this same table.
  co_await ask({.title = nameOf(kind),
                .picture = pictureOf(kind),
                .text = lookUp(supplies, &Supply::kind, kind)->use,
                .yes = "閉じる",
                .no = ""});
}

Task<> BillingItemScreenDirector::Button_OpenTicketDetailsScreen() {
  const bool use = co_await ask({.title = nameOf(ticket),
                                 .picture = pictureOf(ticket),
                                 .text = selectTicketDetails,
                                 .yes = "仲間を選ぶ",
                                 .no = "閉じる"});
  // A no just closes the details. No ticket is spent by a yes either; that waits for the choice
  // and its own confirmation.
  if (use) Button_OpenCharaSelectScreen();
}

void BillingItemScreenDirector::Button_OpenCharaSelectScreen() {
  candidates_ = selectTicketCandidates();
  candidateRows_->fill(candidates_.size(), [&](Object& row, size_t i) {
    row.standFor(candidates_[i]->name);
    present(row, {{"candidateFace", picture("face", *candidates_[i])},
                  {"candidateAttribute", pictureOf(candidates_[i]->attribute)},
                  {"candidateRole", pictureOf(candidates_[i]->role)},
                  {"candidateName", candidates_[i]->name}});
  });
  // The screen opens even when nobody can be chosen, and then shows this notice in place of rows.
  present(object(), {{"noAvailableR5Chara", candidates_.empty()}});
  charaSelectScreenCanvas->show();
}

Task<> BillingItemScreenDirector::Button_CharaSelected() {
  // Refers to the character's row rather than to the slot in candidates_, so refilling the list
  // during the waits below does not change who was chosen.
  const CharacterRow& chosen = *candidates_[candidateRows_->tapped()];
  const Question question{.title = chosen.name,
                          .picture = picture("face", chosen),
                          .text = "★5選択券を使用して" + chosen.name + "を仲間にしますか？",
                          .price = {{ticket, 1}},
                          .yes = "仲間にする",
                          .no = "選び直す"};
  // First the player's yes, then the use of the ticket. If either fails the selection stays open
  // for another choice, and nothing is redrawn or revealed.
  if (!co_await ask(question) || !co_await useSelectTicket(chosen.name)) co_return;
  charaSelectScreenCanvas->hide();
  // Redrawn before the reveal, so the box behind it is already right: when the last ticket is
  // gone, its entry is hidden here.
  showItems();
  world().sounds->play("SE_CircleAndKirakira");
  co_await reveal({{picture("stand", chosen), chosen.name, "仲間になりました！", chosen.rarity, true}});
}

}  // namespace mirewell
