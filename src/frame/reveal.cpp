/*
 * Plays prizes one after another: light gathers in the colour of the rarity, then the prize
 * appears and waits for a tap. Hiding the object ends a show early, so the loops and waits check
 * shown().
 */
#include "frame/reveal.h"

#include <algorithm>
#include <limits>

#include "engine/widgets.h"
#include "engine/world.h"

namespace mirewell {

Task<> reveal(std::vector<Prize> prizes) {
  if (auto* show = World::current().root().findComponent<RevealShow>()) co_await show->play(std::move(prizes));
}

Task<> RevealShow::play(std::vector<Prize> prizes) {
  // Held until play() returns, so a second show waits instead of overwriting the prize on the
  // screen.
  const auto turn = co_await shows_.take();
  present(object(), {{"skipPrizes", prizes.size() > 1}});
  object().show();
  for (size_t i = 0; i < prizes.size() && shown(); ++i) co_await showOne(prizes[i]);
  object().hide();
}

Task<> RevealShow::showOne(const Prize& prize) {
  constexpr const char* lights[] = {"cream", "mint", "sky", "lilac", "gold"};
  // A rarity of 0 counts as 1 and 7 as 5, which keeps the index into lights in range.
  const int rarity = std::clamp(prize.rarity, 1, 5);
  for (const char* light : {"revealRays", "revealGlow"}) {
    part<Picture>(object(), light).style.tint = *world().theme.colour(lights[rarity - 1]);
  }
  part<Plate>(object(), "prizeCard").setLook("rarity" + std::to_string(rarity));
  next_->standFor("its light");
  present(object(), {{"prize", false},
                     {"prizePicture", prize.picture},
                     {"prizeName", prize.name},
                     {"prizeText", prize.text},
                     {"prizeText", !prize.text.empty()},
                     {"prizeIsNew", prize.isNew}});
  stage_->restart("revealGather");
  // From 0.45 seconds for rarity 1 to 1.05 for rarity 5, unless a tap comes first.
  co_await untilTapped(0.3 + 0.15 * rarity);
  if (!shown()) co_return;

  present(object(), {{"prize", true}});
  next_->standFor("the prize");
  stage_->restart("revealBurst");
  stars_->burst(12 * rarity);
  world().sounds->play(rarity >= 4 ? "SE_CircleAndKirakira" : "SE_SkillSuccess");
  co_await untilTapped(std::numeric_limits<double>::infinity());
}

Task<> RevealShow::untilTapped(double mostSeconds) {
  const double end = world().clock.realSeconds() + mostSeconds;
  // The tap is cleared first, so one from before this wait does not end it.
  for (tapped_ = false; !tapped_ && shown() && world().clock.realSeconds() < end;) co_await nextStep();
}

}  // namespace mirewell
