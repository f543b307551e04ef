// The way into the expedition on the home screen, and the screen on which a difficulty is chosen.
#include "expedition/journey_cards.h"
#include "expedition/journey_screen.h"
#include "expedition/run/journey_rewards.h"
#include "records/menu_data.h"

namespace mirewell {
namespace {

// Shows either the call to the expedition or its lock, depending on how many characters are owned.
class ExpeditionEntry : public Component {
 public:
  void update() override {
    const bool open = ownedCharacterCount() >= charactersForExpedition;
    call_->show(open);
    lock_->show(!open);
  }

  // Counts again instead of relying on what update() last showed. With too few characters it
  // presents the present number and the notice, and returns before the mode screen is opened.
  void OpenModeSelectScreen() {
    if (const int owned = ownedCharacterCount(); owned < charactersForExpedition) {
      return present(object(), {{"expeditionOwned", "いまの仲間 " + std::to_string(owned) + "人"},
                                {"expeditionAttentionCanvas", true}});
    }
    object().act("Open_ExpeditionMode");
    object().act("Run_TutorialExpeditionPart");
  }
  ACTIONS(OpenModeSelectScreen)

 private:
  Wired<Object> call_{this, "expeditionCall"}, lock_{this, "expeditionLock"};
};
COMPONENT(ExpeditionEntry);

// Lists the difficulties in the order of difficulties(). A row's position is the only link back to
// its difficulty, so filling, scrolling and choosing must all use that same order.
class ExpeditionScreenDirector : public Component {
 public:
  // Refilled whenever the screen is enabled, so stars and clear marks earned since then appear.
  // The rows are filled before the scrolling that counts on them.
  void onEnable() override {
    modes_->fill(difficulties().size(), [](Object& row, size_t i) { showMode(row, difficulties()[i]); });
    allRows_->set(saved<MenuData>().is_AllRowScroll_FlagForMenuData);
    scrollToNextLand();
  }
  void update() override { receive_->show(autoExpeditionDue()); }

  void ModeDetails() {
    showModeDetails(*details_, selectedDifficulty());
    details_->show();
  }
  void StartExpeditionMode() {
    object().act("Run_SE_RetreatFromDungeon");
    journey_->begin(selectedDifficulty());
  }
  // The toggle has already changed when this runs, so its state is copied to the save data;
  // onEnable() reads it back.
  void SwitchAllRow() {
    saved<MenuData>().is_AllRowScroll_FlagForMenuData = allRows_->on();
    saveSoon();
  }
  ACTIONS(ModeDetails, StartExpeditionMode, SwitchAllRow)

 private:
  // Brings the first difficulty whose main mission reward has not been received to the top. With
  // the first three received, `next` is 3; cells 200 high with a gap of 20 then give 660. When all
  // are received, `next` equals the number of rows.
  void scrollToNextLand() {
    const auto cleared = [](const Difficulty& one) { return recordOf(one).is_ReceivedMainMissionReward; };
    const auto next = std::ranges::find_if_not(difficulties(), cleared) - difficulties().begin();
    const Arrangement& list = modes_->object().arrangement;
    Scroll& scroll = *modes_->object().get<Scroll>();
    // scrollBy() moves on from the present position, so the list must be at the top first.
    scroll.toTop();
    scroll.scrollBy(static_cast<float>(next) * (list.cellHeight + list.gap));
  }
  // Needs a tapped row within the list, since the index is used unchecked.
  const Difficulty& selectedDifficulty() const { return difficulties()[modes_->tapped()]; }

  static void showMode(Object& row, const Difficulty& difficulty) {
    row.standFor(difficulty.name);
    const ExpeditionModel& record = recordOf(difficulty);
    // The three stars stand for the three sub missions by index, each filled once its reward has
    // been received.
    const auto star = [&](size_t i) { return record.is_ReceivedSubMissionReward[i] ? "icon_star" : "icon_starEmpty"; };
    present(row, {{"modePlace", difficulty.place},
                  {"modeTitle", difficulty.title},
                  {"modeLand", difficulty.land},
                  {"modeFacts", "レベル上限 " + std::to_string(difficulty.levelCap) + "　地図" +
                                    std::to_string(difficulty.maps) + "枚"},
                  {"clear_Image", record.is_ReceivedMainMissionReward},
                  {"subMission1st_Star", star(0)},
                  {"subMission2nd_Star", star(1)},
                  {"subMission3rd_Star", star(2)}});
  }

  Wired<Rows> modes_{this, "modeList"};
  Wired<Toggle> allRows_{this, "allRowToggle"};
  Wired<Object> details_{this, "modeDetailsCanvas"}, receive_{this, "button_ReceivedAutoExpeditionReward"};
  Wired<WorldMapScreenDirector> journey_{this, "journey_Parent"};
};
COMPONENT(ExpeditionScreenDirector);

}  // namespace
}  // namespace mirewell
