// The automatic expedition's window, which pays the day's reward when it is opened, and the badge that calls to it.
#include "core/number_text.h"
#include "engine/animation.h"
#include "engine/widgets.h"
#include "engine/world.h"
#include "expedition/run/journey_rewards.h"
#include "frame/notice_icon.h"

namespace mirewell {
namespace {

// Enabling the window is itself the claim: onEnable first tries to collect the reward, then shows
// the totals and fills one table row per difficulty. The badge is tied to autoExpeditionDue, so it
// follows the same reward that this claim pays out.
const bool rewardWaits = noticeWhile("noticeIconAutoExpedition", autoExpeditionDue);

class AutoExpeditionScreenDirector : public Component {
 public:
  void onEnable() override {
    // The claim's result is kept because it picks both the sound and the message. A cleared
    // difficulty with paid false shows receivedToday_Image, while no cleared difficulty at all
    // shows noAutoExpeditionYet.
    const bool paid = claimAutoExpedition(), cleared = anyDifficultyCleared();
    world().sounds->play(paid ? "SE_Exchange" : "SE_Tap");
    const AutoExpeditionReward total = autoExpeditionReward();
    present(object(), {{"totalExpValueReward_TMP", numberText(total.exp)},
                       {"totalGoldValueReward_TMP", numberText(total.gold)},
                       {"totalRokkahojuValueReward_TMP", numberText(total.rokkahoju)},
                       {"receivedReward_Image", paid},
                       {"receivedToday_Image", cleared && !paid},
                       {"noAutoExpeditionYet", !cleared}});
    table_->fill(difficulties().size(), [](Object& row, size_t i) { showRow(row, difficulties()[i]); });
  }

 private:
  static void showRow(Object& row, const Difficulty& difficulty) {
    const bool cleared = recordOf(difficulty).is_ReceivedMainMissionReward;
    // An uncleared difficulty still lists its values, but at three quarters opacity and with an
    // empty icon name instead of the check.
    row.place.opacity = cleared ? 1 : 0.75f;
    present(row, {{"autoCleared", cleared ? "icon_check" : ""},
                  {"autoDifficulty", difficulty.title},
                  {"expValue_TMP", numberText(difficulty.autoExp)},
                  {"goldValue_TMP", numberText(difficulty.autoGold)},
                  {"rokkahojuValue_TMP", numberText(difficulty.autoRokkahoju)}});
  }

  Wired<Rows> table_{this, "autoExpeditionTable"};
};
COMPONENT(AutoExpeditionScreenDirector);

}  // namespace
}  // namespace mirewell
