// The show for whatever is drawn or won. Give and save first, then show:
//
//   co_await reveal({{.picture = "artifact_Gram", .name = row.name, .text = effect, .rarity = 4, .isNew = true}});
//
// Light gathers, longer for what is rare; the prize comes out of it, and a tap goes on. Several can be skipped.
#pragma once

#include <string>
#include <vector>

#include "engine/animation.h"

namespace mirewell {

struct Prize {
  std::string picture, name, text = {};
  int rarity = 1;  // 1 to 5: the colour of its light
  bool isNew = false;
};

Task<> reveal(std::vector<Prize> prizes);

class RevealShow : public Component {
 public:
  Task<> play(std::vector<Prize> prizes);
  void NextPrize() { tapped_ = true; }
  void SkipPrizes() { object().hide(); }
  ACTIONS(NextPrize, SkipPrizes)

 private:
  Task<> showOne(const Prize& prize);
  Task<> untilTapped(double mostSeconds);

  Wired<Animator> stage_{this, "revealStage"};
  Wired<Particles> stars_{this, "revealStars"};
  Wired<Object> next_{this, "NextPrize"};
  AsyncLock shows_;
  bool tapped_ = false;
};
COMPONENT(RevealShow);

}  // namespace mirewell
