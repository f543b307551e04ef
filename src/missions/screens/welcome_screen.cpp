// The seven welcome gifts. Showing the window pays what is due; the stamps then come down one after the other.
#include "engine/animation.h"
#include "engine/widgets.h"
#include "engine/world.h"
#include "missions/welcome_gifts.h"

namespace mirewell {
namespace {

constexpr double secondsBetweenStamps = 0.35;

std::string dayText(size_t day) { return std::to_string(day + 1) + "日目"; }

class WelcomeLoginBonusDirector : public Component {
 public:
  void onEnable() override {
    OthersData& others = saved<OthersData>();
    // Drawn before receiveWelcomeGifts() changes the record, so the gifts about to be paid still
    // appear without their stamp, which stamp() then adds.
    showDays(others);
    const std::vector<size_t> paid = receiveWelcomeGifts(others);
    const size_t reached = welcomeDaysReached(others);
    // Days count from 0 but reached counts from 1: on the third day reached is 3 and today's gift
    // is day 2. The paid days are in rising order, so looking at the last one is enough.
    const bool paidToday = !paid.empty() && paid.back() + 1 == reached;
    present(object(), {{"todayBonus", reached > 0}, {"kirakiraImage_Object", paidToday}});
    // The guard matters because reached is unsigned: 0 - 1 would wrap around to a huge day.
    if (reached > 0) showToday(reached - 1, paidToday);
    routine(stamp(paid));
    if (!paidToday) return;
    world().sounds->play("SE_WelcomeLoginBonus");
    part<Animator>(object(), "todayBonus_Image").restart("WelcomeLoginBonus_TodayBonus");
    if (reached == welcomeDays) world().phone->askForReview();
  }

 private:
  void showDays(const OthersData& others) {
    days_->fill(welcomeDays, [&](Object& slot, size_t day) {
      present(slot, {{"giftDay", dayText(day)},
                     {"giftPicture", pictureOf(welcomeGift(day).kind)},
                     {"giftAmount", welcomeGift(day).amount},
                     {"giftStamp", others.welcomeGiftsReceived[day]}});
      // With 3 days reached, slot 2 is highlighted; with none reached, no slot is.
      slot.get<Plate>()->setLook(day + 1 == welcomeDaysReached(others) ? "missionWaiting" : "card");
    });
  }

  void showToday(size_t day, bool paidNow) {
    const Reward& gift = welcomeGift(day);
    const char* farewell =
        day + 1 < welcomeDays ? "明日も来てよ！　壊さずに待ってる！" : "七日間、ありがと！　さあ、冒険だ！";
    present(object(), {{"todayBonus_Image", pictureOf(gift.kind)},
                       {"todayBonusDay", dayText(day) + (paidNow ? "の贈りもの" : "は受取済み")},
                       {"todayBonusText", nameOf(gift.kind) + ("×" + std::to_string(gift.amount))},
                       {"welcomeWords", farewell}});
  }

  // Takes the days by value so that the coroutine owns them: onEnable() returns, and its own
  // vector ends, while stamps are still waiting. The first stamp waits too, so three gifts are
  // stamped after about 0.35, 0.7 and 1.05 seconds.
  Task<> stamp(std::vector<size_t> days) {
    for (const size_t day : days) {
      co_await realSeconds(secondsBetweenStamps);
      Object& mark = part(days_->row(day), "giftStamp");
      mark.show();
      mark.get<Animator>()->restart("WelcomeLoginBonus_GetEffect");
    }
  }

  Wired<Rows> days_{this, "welcomeDays"};
};
COMPONENT(WelcomeLoginBonusDirector);

}  // namespace
}  // namespace mirewell
