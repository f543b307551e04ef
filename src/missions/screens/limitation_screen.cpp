// The limitation's tab of the mission screen: the handicaps with their total, and the reward of the next step.
#include "engine/animation.h"
#include "engine/widgets.h"
#include "missions/limitation.h"

namespace mirewell {
namespace {

LimitationData& limits() { return saved<LimitationData>(); }

std::string padded(int number, size_t digits) {
  const std::string text = std::to_string(number);
  // Taking the smaller length keeps the unsigned subtraction from wrapping. With 3 digits, 7
  // becomes 007, while 1000 stays as it is.
  return std::string(digits - std::min(digits, text.size()), '0') + text;
}

class LimitationScreen : public Component {
 public:
  void Difficulty_UP() { move(+1); }
  void Difficulty_Down() { move(-1); }
  void Run_All_Release() {
    // The floor setting keeps its 1 point at level 0, so releasing everything does not bring the
    // points down to 0.
    releaseAllLimitations(limits());
    changed();
  }
  void Button_ReceiveRewardRC() {
    // The animation plays only when a step was really paid; the panel is refreshed either way and
    // moves on to the next step.
    if (receiveLimitationReward(limits())) part<Animator>(object(), "limitationCrystal").restart("missionPaid");
    showReward();
  }
  ACTIONS(Difficulty_UP, Difficulty_Down, Run_All_Release, Button_ReceiveRewardRC)

  void onEnable() override {
    // Comes before the display, because level is derived from the stored value while points are
    // read as stored. Without it a row could show level 0 beside the points of another level.
    repairLimitations(limits());
    changed();
    showReward();
  }

 private:
  void move(int levels) {
    // The tapped row's index serves as the setting's index, which holds because changed fills the
    // rows in the order of limitationSettings.
    const LimitationSetting& setting = limitationSettings()[rows_->tapped()];
    setting.setLevel(limits(), setting.level(limits()) + levels);
    changed();
  }

  // Saves and redraws the total and every row after a change of level. The reward panel is left
  // out, since levels affect neither the best difficulty cleared nor the steps paid.
  void changed() {
    saveSoon();
    present(object(), {{"limitation_Total_Difficulty_TMP", padded(limits().total_Difficulty_Limitation(), 3)}});
    rows_->fill(limitationSettings().size(), [](Object& row, size_t i) {
      const LimitationSetting& setting = limitationSettings()[i];
      const int level = setting.level(limits());
      row.standFor(setting.picture);
      present(row, {{"limitationPicture", setting.picture},
                    {"limitation_Details_TMP", setting.text(limits())},
                    {"difficulty_This_Limitation_TMP", padded(setting.points(limits()), 2)},
                    {"Button_Difficulty_Down", level > 0},
                    {"Button_Difficulty_Up", level < setting.highestLevel}});
    });
  }

  // Shows one of three states: a reward waits, the next step is still to be cleared, or all are
  // paid. With 3 paid and 5 cleared it shows step 4 as waiting. Once all are paid, step stays at
  // the last one, so its reward can still be looked up.
  void showReward() {
    const int step = nextLimitationStep(limits());
    const bool waits = limitationRewardWaits(limits());
    const bool allPaid = limits().receivedRewardClearDifficulty >= highestLimitationDifficulty;
    present(object(), {{"limitationClearDifficulty_TMP", padded(step, 3)},
                       {"limitationRewardRCAmount_TMP", limitationReward(step).amount},
                       {"limitationBest", padded(limits().clear_Difficulty_Limitation, 3)},
                       {"button_ReceiveReward", waits},
                       {"limitationInProgress", !waits && !allPaid},
                       {"receivedImage", allPaid}});
    part<Plate>(object(), "limitationReward").setLook(waits ? "missionWaiting" : "card");
  }

  Wired<Rows> rows_{this, "limitationSettings"};
};
COMPONENT(LimitationScreen);

}  // namespace
}  // namespace mirewell
