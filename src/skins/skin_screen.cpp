/*
 * Runs the skin lottery's screen, from filling its labels to unwrapping the prizes. Enabling it
 * fixes the skin on offer and writes offer and odds; a draw then passes from confirm, or straight
 * from the again button, to run. There the lock running_ is held from the draw until the show is
 * over, and the listener in awake and the return button both look at it.
 */
#include "skins/skin_screen.h"

#include "core/number_text.h"
#include "engine/animation.h"
#include "engine/world.h"
#include "frame/balance_label.h"
#include "frame/question.h"

namespace mirewell {
namespace {

constexpr double secondsPerSlot = 0.22, secondsToFlash = 1.3;
constexpr size_t slotsAcross = 4;

std::string giftText(const Amount& gift) { return nameOf(gift.kind) + ("×" + std::to_string(gift.amount)); }

}  // namespace

void SkinGachaLotteryDirector::awake() {
  // Coming back from the background leads home, unless results are up or a run holds the lock,
  // which also covers the wait before the results appear.
  world().listen(*this, {.background = [this](bool background) {
    if (!background && shown() && !result_->shown() && !running_.taken()) object().act("ReturnToHome");
  }});
}

void SkinGachaLotteryDirector::onEnable() {
  skin_ = skinOnOffer(world().clock.now());
  part<PriceLabel>(object(), "skinOncePrice").set(skinGachaOnce.crystals);
  part<PriceLabel>(object(), "skinTenPrice").set(skinGachaTenTimes.crystals);
  showOffer();
  showOdds();
}

void SkinGachaLotteryDirector::showOffer() {
  const int owned = saved<SkinData>().level(skin_);
  showSkin(*preview_, skin_, previewLevel_);
  present(object(), {{"skinOfferName", skinRow(skin_).name},
                     {"skinOfferBonus", skinRow(skin_).bonus},
                     {"skinOfferOwned", owned > 0 ? "所持 " + levelText(owned) : "未所持"},
                     {"skinPreviewLevel", levelText(previewLevel_) + " ▶"},
                     {"skinLimitCount_TMP", "あと" + std::to_string(drawsUntilSureSkin()) + "回でスキン確定"}});
}

void SkinGachaLotteryDirector::showOdds() {
  // Row 0 stands for the skin itself, so its fallback gift does not appear in the table.
  odds_->fill(skinPrizes().size(), [&](Object& row, size_t i) {
    const auto& [percent, gift] = skinPrizes()[i];
    present(row, {{"oddsPicture", i == 0 ? skinRow(skin_).face : pictureOf(gift.kind)},
                  {"oddsName", i == 0 ? "スキン" : giftText(gift)},
                  {"oddsPercent", std::to_string(percent) + "%"}});
  });
}

void SkinGachaLotteryDirector::Button_PreviewNextLevel() {
  // The remainder is 0 at the highest level, which leads back to 1; below it the level rises by
  // one.
  previewLevel_ = previewLevel_ % highestSkinLevel + 1;
  showOffer();
}

Task<> SkinGachaLotteryDirector::confirm(SkinOffer offer) {
  if (co_await ask({.title = "スキンガチャ",
                    .picture = skinRow(skin_).face,
                    .text = std::to_string(offer.draws) + "回引きますか？",
                    .price = {{Currency::RainbowCrystal, offer.crystals}},
                    .yes = "引く"})) {
    co_await run(offer);
  }
}

Task<> SkinGachaLotteryDirector::run(SkinOffer offer) {
  // A second press during a run ends here and neither pays nor draws.
  if (running_.taken()) co_return;
  const auto turn = co_await running_.take();
  const std::vector<SkinDraw> draws = co_await SkinGachaLottery(skin_, offer, world().random);
  if (draws.empty()) co_return;
  // The prizes are already given, so saving is asked for before the show and does not wait for its
  // end.
  saveSoon();
  // Must precede the show, which prints this offer's price on the again button.
  lastOffer_ = offer;
  co_await showResult(draws);
  showOffer();
}

void SkinGachaLotteryDirector::Button_ReturnFromSkinResult() {
  if (!running_.taken()) result_->hide();
}

// --- the show --------------------------------------------------------------------------------------------------------

Task<> SkinGachaLotteryDirector::showResult(std::vector<SkinDraw> draws) {
  layOutSlots(draws);
  present(*result_, {{"skinResultButtons", false}, {"skinAgainText", "もう" + std::to_string(draws.size()) + "回"}});
  part<PriceLabel>(*result_, "skinAgainPrice").set(lastOffer_.crystals);
  result_->show();
  bool celebrated = false;
  for (size_t i = 0; i < draws.size() && result_->shown(); ++i) {
    // The first slot waits 0.66 seconds and the others 0.22, so ten take 2.64 without the skin's
    // own show.
    co_await realSeconds(i == 0 ? 3 * secondsPerSlot : secondsPerSlot);
    // Only the first raise is celebrated, and for the whole run, since the saved level already
    // counts every draw: raises to 2 and then 3 appear once, as 1 to 3.
    if (draws[i].newLevel > 0 && !std::exchange(celebrated, true)) {
      co_await showSkinGet(draws[i].newLevel - 1, saved<SkinData>().level(skin_));
    }
    world().sounds->play("SE_RepopObjectAcquisition");
    present(slots_->row(i), {{"slotWrapped", false}, {"slotOpened", true}});
  }
  present(*result_, {{"skinResultButtons", true}});
}

// Each row of slots stands in the middle, also a short last one.
void SkinGachaLotteryDirector::layOutSlots(const std::vector<SkinDraw>& draws) {
  constexpr Vec slotStep{248, 316};
  slots_->fill(draws.size(), [&](Object& slot, size_t i) {
    const auto& [level, gift] = draws[i];
    // The division rounds down to the index where the row begins. Of ten slots, i = 9 is in the
    // row from 8, which holds 2, and shifts by 248 * 2 / 2 = 248; a lone slot shifts by 372.
    const size_t inRow = std::min(slotsAcross, draws.size() - i / slotsAcross * slotsAcross);
    const bool alone = draws.size() == 1;
    slot.place.shift = {slotStep.x * static_cast<float>(slotsAcross - inRow) / 2, alone ? slotStep.y : 0};
    slot.place.zoom = alone ? 2 : 1;
    showSkin(part<SkinView>(slot, "slotSkin"), skin_, level);
    part<Plate>(slot, "slotOpened").setLook(level > 0 ? "rarity5" : "card");
    present(slot, {{"slotWrapped", true},
                   {"slotOpened", false},
                   {"slotPicture", level > 0 ? "" : pictureOf(gift.kind)},
                   {"slotName", level > 0 ? "スキン" : nameOf(gift.kind)},
                   {"slotAmount", level > 0 ? levelText(level) : "×" + std::to_string(gift.amount)},
                   {"slotKirakira", level > 0}});
  });
}

// Shows the old level for 1.3 seconds, then the new one. It returns only once skinGet_ is hidden,
// and until then showResult opens no further slot.
Task<> SkinGachaLotteryDirector::showSkinGet(int from, int to) {
  const SkinRow& row = skinRow(skin_);
  auto& view = part<SkinView>(*skinGet_, "skinGetView");
  showSkin(view, skin_, from);
  present(*skinGet_, {{"skinGetName", row.name},
                      {"skinGetLevel", from == 0 ? "NEW!　" + levelText(to) : levelText(from) + " → " + levelText(to)},
                      {"skinGetBonus", row.bonus},
                      {"skinGetWords", false},
                      {"skinAddOnEffect", false}});
  world().sounds->play(row.sound);
  skinGet_->show();
  co_await realSeconds(secondsToFlash);

  showSkin(view, skin_, to);
  present(*skinGet_, {{"skinGetWords", true}, {"skinAddOnEffect", from >= row.decoratedFrom}});
  part<Particles>(*skinGet_, "skinGetStars").burst(60);
  while (skinGet_->shown()) co_await nextStep();
}

}  // namespace mirewell
