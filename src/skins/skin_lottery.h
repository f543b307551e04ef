// The skin lottery: one skin is on offer each month, and each win raises its level.
#pragma once

#include <optional>
#include <span>
#include <vector>

#include "characters/skins.h"
#include "economy/purse.h"
#include "engine/clock.h"
#include "engine/random.h"

namespace mirewell {

Skin skinOnOffer(Moment now);

struct SkinPrize {
  int percent = 0;
  Amount gift;  // the first prize is the skin, and gives this only when that is at its highest level
};
std::span<const SkinPrize> skinPrizes();
int drawsUntilSureSkin();  // the sure one included

struct SkinDraw {
  int newLevel = 0;  // of the skin, when this draw raised it
  Amount gift = {};  // else
};
// Draws once and gives the prize.
SkinDraw drawSkinLottery(Skin skin, Random& random);

struct SkinOffer {
  int draws, crystals;
  const char* label;
};
constexpr SkinOffer skinGachaOnce{1, 100, "SkinGachaOnce"}, skinGachaTenTimes{10, 1000, "SkinGacha10Time"};
// All draws are made and given at once; none when it was not paid. The caller saves.
Task<std::vector<SkinDraw>> SkinGachaLottery(Skin skin, SkinOffer offer, Random& random);

}  // namespace mirewell
