// The ways to the missions: the home screen's buttons with their badges, and what other screens may ask for.
#include "frame/notice_icon.h"
#include "missions/count_missions.h"
#include "missions/limitation.h"
#include "missions/mission_book.h"
#include "missions/season_missions.h"
#include "missions/welcome_gifts.h"
#include "records/shop_data.h"

namespace mirewell {
namespace {

bool limitationWaits() { return limitationRewardWaits(saved<LimitationData>()); }

const bool badges[] = {
    noticeWhile("mainMissionNotice", countRewardWaits),
    noticeWhile("limitationNotice", limitationWaits),
    noticeWhile("missionNotice", [] { return countRewardWaits() || limitationWaits(); }),
    noticeWhile("missionBookNotice", [] { return bookRewardWaits(saved<OthersData>()); }),
    noticeWhile("welcomeGiftNotice", [] { return welcomeGiftWaits(saved<OthersData>()); }),
    noticeWhile("seasonNotice", [] { return seasonRewardWaits(saved<ChristmasMissionData>().thisSeason()); }),
};

// Offers the book and the gifts until they are used up, and the season by the date of the last login: that one comes
// from the back end, which the device's clock cannot move.
class MissionHomeButtons : public Component {
 public:
  void onEnable() override { update(); }
  void update() override {
    const OthersData& others = saved<OthersData>();
    book_->show(!bookIsFinished(others));
    gifts_->show(!others.welcomeGiftsReceived.back());
    season_->show(isInSeason(saved<ShopData>().lastLoginDate));
  }

 private:
  Wired<Object> book_{this, "button_OpenTutorialMissionScreen"}, gifts_{this, "button_OpenWelcomeLoginBonus"};
  Wired<Object> season_{this, "button_ChristmasMission"};
};
COMPONENT(MissionHomeButtons);

// Stands at the top of the main scene, where a dungeon's result can reach it.
class Mission_Screen_Director : public Component {
 public:
  void Open_Mission_Screen() {
    if (countRewardWaits() || limitationWaits()) tabs_->select(countRewardWaits() ? 0 : 1);
    mission_Parent->show();
  }
  void Open_Main_Mission_Screen() { tabs_->select(0); }
  void Open_Limitation_Screen() { tabs_->select(1); }
  void RewardCheck() { present(object(), {{"button_ResultToMainMission", countRewardWaits()}}); }
  ACTIONS(Open_Mission_Screen, Open_Main_Mission_Screen, Open_Limitation_Screen, RewardCheck)

 private:
  Wired<Object> mission_Parent{this, "mission_Parent"};
  Wired<Tabs> tabs_{this, "missionTabs"};
};
COMPONENT(Mission_Screen_Director);

}  // namespace
}  // namespace mirewell
