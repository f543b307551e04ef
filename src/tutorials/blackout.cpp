// After the first victory on the last floor the screen goes black, and the story begins under the black.
#include "engine/world.h"
#include "tutorials/scripts.h"

namespace mirewell {
namespace {

class BlackoutDirector : public Component {
 public:
  void StartFloor1000Story() {
    if (isDue(floor1000Story()) && !black_->shown()) routine(blackOut());
  }
  ACTIONS(StartFloor1000Story)

 private:
  static constexpr double darkeningSeconds = 2, liftingSeconds = 1.2;

  Task<> blackOut() {
    black_->object().show();
    black_->restart("Blackout");
    co_await realSeconds(darkeningSeconds);
    object().act(floor1000Story().start);
    black_->restart("blackoutLifts");
    co_await realSeconds(liftingSeconds);
    black_->object().hide();
  }

  Wired<Animator> black_{this, "blackoutCanvas"};
};
COMPONENT(BlackoutDirector);

}  // namespace
}  // namespace mirewell
