/*
 * Sells instant harvests, instant production and vitality through one window with two purchase
 * cards. Each offer method packs its texts, a function that describes a card for a size and a
 * function that buys that size into an `Offer`, which `open` keeps and draws. A tap on a card runs
 * the kept purchase through `buy`, so an offer must have been opened before. Instant production is
 * bought through `produce`, which also fills the result screen.
 */
#include "food/boost_windows.h"

#include "core/number_text.h"
#include "economy/notice.h"
#include "food/food_texts.h"
#include "frame/balance_label.h"

namespace mirewell {

void FoodBoostWindow::offerInstantHarvest(const FoodAmounts& oneHarvest) {
  // The first entry alone decides between the wording for research points and that for crops, so
  // `oneHarvest` must not be empty.
  const bool points = oneHarvest.front().name == researchPointName;
  const auto choice = [=](BoostSize size) {
    const std::string hours = std::to_string(instantHarvestHours(size));
    Choice made{hours + (points ? "時間分の生産物を\n手に入れる" : "時間分の収穫物を\n手に入れる"), {}};
    for (const auto& [name, amount] : instantHarvest(oneHarvest, size)) {
      made.goods.push_back({foodPicture(name), name, numberText(amount)});
    }
    return made;
  };
  // Both functions carry their own copy of `oneHarvest`, because the purchase runs after this
  // method has returned, when the caller's amounts may be gone.
  open({points ? "即時生産" : "即時収穫",
        points ? "即時生産で手に入る研究ポイントは\n選択している施設レベルに応じて増加します"
               : "即時収穫で手に入るアイテム量は\n選択している施設レベルに応じて増加します",
        choice, [=](BoostSize size) { return buyInstantHarvest(oneHarvest, size); }});
}

void FoodBoostWindow::offerInstantProduction() {
  if (!anythingProduces()) {
    return showNotice("生産している施設がありません。\n作業台を建てるか、畑に種を植えましょう。");
  }
  // Asked second, because advice to harvest first makes sense only once something is known to
  // produce.
  if (!anythingWouldGain()) {
    return showNotice("どの施設も収穫を待っています。\n先に吹き出しをタップして、収穫しましょう。");
  }
  const auto choice = [](BoostSize size) {
    return Choice{"すべての施設の\n時間を進める",
                  {{"icon_clock", "生産時間", std::to_string(instantProductionHours(size)) + "時間"}}};
  };
  open({"全体即時生産", "自動収穫のない施設は\n1回分の収穫を待つところで止まります", choice,
        [this](BoostSize size) { return produce(size); }});
}

void FoodBoostWindow::offerVitality() {
  const auto choice = [](BoostSize size) {
    return Choice{size == BoostSize::Once ? "最大値の分だけ\n回復する" : "最大値の10倍\n回復する",
                  {{"icon_vitality", "回復後の体力", vitalityText(vitalityAfterRefill(size))}}};
  };
  open({"体力回復",
        "いまの体力は <b>" + vitalityText(foodData().currentVitality) + "</b> です\n最大値を超えて回復できます", choice,
        buyVitality});
}

void FoodBoostWindow::open(Offer offer) {
  offer_ = std::move(offer);
  present(object(), {{"boostTitle", offer_.title}, {"instantInfo_TMP", offer_.text}});
  for (const BoostSize size : {BoostSize::Once, BoostSize::TenTimes}) {
    Object& card = cardOf(size);
    const Choice choice = offer_.choice(size);
    present(card, {{"boostCaption", choice.caption}});
    part<PriceLabel>(card, "boostPrice").set(boostPrice(size));
    part<Rows>(card, "boostGoods").fill(choice.goods.size(), [&](Object& row, size_t i) {
      const Goods& goods = choice.goods[i];
      present(row, {{"goodsImage", goods.picture}, {"goodsName", goods.name}, {"goodsAmount", goods.amount}});
    });
  }
  object().show();
}

Task<> FoodBoostWindow::buy(BoostSize size) {
  // The purse may be busy with its wallets, and nothing covers the window while a payment waits for its turn.
  const auto once = cardOf(size).findComponent<Button>()->lock();
  // A purchase that does not go through leaves the window open with its offer, so the player can
  // choose again.
  if (!co_await offer_.buy(size)) co_return;
  object().hide();
  foodChanged("SE_StaminaRecovery");
}

Task<bool> FoodBoostWindow::produce(BoostSize size) {
  const auto gains = co_await buyInstantProduction(size);
  // No value means that nothing was bought. An empty list still counts as a purchase: the result
  // screen opens with `onlyHandHarvest` instead of goods.
  if (!gains) co_return false;
  Rows& items = part<Rows>(*result_, "instantProductionItems");
  items.object().arrangement.columns = gains->size() > 1 ? 2 : 1;
  items.fill(gains->size(), [&](Object& row, size_t i) {
    const auto& [name, amount] = (*gains)[i];
    present(row, {{"goodsImage", foodPicture(name)}, {"goodsName", name}, {"itemValue_TMP", numberText(amount)}});
  });
  present(*result_, {{"onlyHandHarvest", gains->empty()}});
  result_->show();
  foodChanged("SE_Harvest");
  co_return true;
}

}  // namespace mirewell
