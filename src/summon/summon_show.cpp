/*
 * Plays a batch as a door and then circles, from the lowest rarity to the highest. openDoor and
 * showCircle each dress their stage and leave the waiting to watch. A tap sets tapped_ and ends
 * one stage; skipping hides the whole object, which ends the stage and all that would follow.
 */
#include "summon/summon_show.h"

#include <algorithm>

#include "engine/widgets.h"
#include "engine/world.h"
#include "frame/character_profile.h"

namespace mirewell {
namespace {

struct Opening {
  const char *sound, *door, *light;
  std::string_view extra = {};  // what else happens at the door
};
constexpr Opening plainDoor{"SE_Door", "summon_leafBlue", "sky"}, rareDoor{"SE_Door", "summon_leafViolet", "lilac"};
// For rarity 5. The last one has the leaves of the rarity 4 door and gives itself away by its gold
// light and the promotion.
constexpr Opening bestDoors[] = {{"SE_DoorAndJerryfish", "summon_leafGold", "gold", "jellyfish"},
                                 {"SE_DoorAndFirework", "summon_leafGold", "gold", "firework"},
                                 {"SE_DoorAndPromotion", "summon_leafViolet", "gold", "promotion"}};

int rarityOf(const Summoned& drawn) { return drawn.character->rarity; }

// colour has to be a name the theme knows, because what it finds is dereferenced.
void tint(Object& show, std::initializer_list<const char*> pictures, const char* colour) {
  for (const char* id : pictures) part<Picture>(show, id).style.tint = *show.world().theme.colour(colour);
}

}  // namespace

Task<bool> SummonShow::play(std::vector<Summoned> batch) {
  // Sorts its own copy, so the caller's cards keep the order of the draws. Rarities 5, 3, 4, 4
  // become 3, 4, 4, 5: the door opens for the 5 at the back, and the circles show 4, 4, 5. The
  // batch must not be empty, as back() is read.
  std::ranges::stable_sort(batch, {}, rarityOf);
  object().show();
  co_await openDoor(rarityOf(batch.back()));
  for (const Summoned& drawn : batch) {
    if (shown() && rarityOf(drawn) >= 4) co_await showCircle(drawn);
  }
  // Read before the object is hidden below, or the answer would be false every time.
  const bool watched = shown();
  object().hide();
  co_return watched;
}

// Hiding is the whole signal: watch leaves its loop, play passes over the remaining circles and
// returns false.
void SummonShow::SkipSummonShow() {
  object().act("Stop_AllSummonSE");
  object().hide();
}

Task<> SummonShow::openDoor(int bestRarity) {
  const Opening& opening = bestRarity == 5   ? bestDoors[world().random.between(0, std::size(bestDoors) - 1)]
                           : bestRarity == 4 ? rareDoor
                                             : plainDoor;
  tint(object(), {"doorRays", "doorGlow"}, opening.light);
  present(object(), {{"leftLeaf", opening.door},
                     {"rightLeaf", opening.door},
                     {"doorJellyfish", opening.extra == "jellyfish"},
                     {"doorFirework", opening.extra == "firework"},
                     {"leftPromoted", opening.extra == "promotion"},
                     {"rightPromoted", opening.extra == "promotion"}});
  world().sounds->play(opening.sound);
  // Hands on the task of watch without being a coroutine itself, so the door is dressed and heard
  // as soon as openDoor is called.
  return watch("summonDoor", "summonDoorOpens");
}

Task<> SummonShow::showCircle(const Summoned& drawn) {
  const CharacterRow& character = *drawn.character;
  tint(object(), {"circleRays", "circleRing", "circleGlow"}, character.rarity == 5 ? "gold" : "lilac");
  // NextSummoned is hidden again for each circle, until the motion reaches its mark and calls
  // NameAppears.
  present(object(), {{"getCharaImage", picture("stand", character)},
                     {"circleName", character.name},
                     {"circleStars", starsText(character.rarity)},
                     {"circleIsNew", drawn.isNew},
                     {"NextSummoned", false}});
  world().sounds->play("SE_CircleAndKirakira");
  return watch("summonCircle", "summonArrives");
}

// Nobody is tapped away unseen.
void SummonShow::NameAppears() { present(object(), {{"NextSummoned", true}}); }

// Until the motion ends, a tap goes on, or the show is skipped.
Task<> SummonShow::watch(const char* stage, const char* motion) {
  auto& animator = part<Animator>(object(), stage);
  animator.object().show();
  animator.restart(motion);
  // tapped_ is cleared as each stage begins, so the tap that ended the last one does not end this
  // one too.
  for (tapped_ = false; shown() && !tapped_ && animator.playing(motion);) co_await nextStep();
  animator.object().hide();
}

}  // namespace mirewell
