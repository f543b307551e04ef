// What a player gets for coming and for playing: letters, presents, missions and the beginner's book.
#include "economy/daily_reset.h"
#include "economy/inbox.h"
#include "food/production.h"
#include "habits.h"
#include "mirewell/well.h"
#include "missions/count_missions.h"
#include "missions/limitation.h"
#include "missions/mission_book.h"
#include "missions/welcome_gifts.h"
#include "records/dungeon_attack_data.h"
#include "start/player.h"
#include "total_war/war_attacks.h"

namespace mirewell {
namespace {

OthersData& others() { return saved<OthersData>(); }

void openLetters(Regular& player) {
  // Goes through a copy, since receiving a letter may change the director's own list. The clock
  // moves on after each one so that the launched receipt can proceed before the next.
  for (const WaitingMail& letter : std::vector(InboxDirector::Instance().mails())) {
    launch(InboxDirector::Instance().ExecuteReceiveMailGift(letter.name));
    World::current().advance(1);
    player.tap();
  }
}

// The book's two tasks that nobody does in passing.
void doBookTasks(Regular& player) {
  others().mission(BookMission::LookGameGuide).cleared = true;
  // The guard also makes back() valid below, which needs at least one artifact. The guide's task
  // is set before it and so does not depend on the well.
  if (others().mission(BookMission::RestorationArtifact).cleared || artifactWell().ownedCount() == 0) return;
  others().is_ConsumeDS = true;
  atOnce(artifactWell().restore(artifactWell().owned().back().number));
  player.tap(4);
}

}  // namespace

// Terms, comic and tutorials are marked before the first tap, and the world then gets 5 seconds to
// reach the main scene. Any other scene throws, so no diary is written from a game that never
// started.
void beginGame(Regular& player) {
  others().is_AgreedTerms = others().is_OpeningComicRead = true;
  readTutorials();
  player.turnTo("Gifts");
  purse().earn(Currency::Gold, 100'000);  // the guide's
  Player(World::current()).tap("tapToStart");
  World::current().advance(5);
  if (World::current().scene() != "MainScene") throw std::logic_error("the game does not start");
}

void readTutorials() {
  OthersData& o = others();
  o.is_ReadTutorial_BeginningPart = o.is_ReadTutorial_HomePart = o.is_ReadTutorial_PartyPart = true;
  o.is_ReadTutorial_DungeonAttackPart = true;
  o.is_ReadTutorial_ExpeditionPart = o.is_ReadTutorial_WorldMapPart = o.is_ReadTutorial_TDPart = true;
  // From here on the flags follow the state of the game and are set anew at each call, to false as
  // well. They become true only if this is called again after the part has opened.
  o.is_ReadTutorial_MirewellPart = artifactWell().ownedCount() > 0;
  o.is_ReadTutorialRearMirewellPart = rearWellReached();
  o.is_ReadTutorial_FoodProductionStartingPart = o.is_ReadTutorial_FoodTabPart = foodProductionIsOpen();
  o.is_ReadTutorial_RearPartyPart = o.is_ReadTutorial_RearDungeonPart = rearDungeonIsOpen();
  saved<TotalWarData>().is_TutorialRead = saved<TotalWarData>().totalPurificationRank > 0;
}

void collectGifts(Regular& player) {
  openLetters(player);
  if (!receiveWelcomeGifts(others()).empty()) player.tap(2);
  if (claimDailyBonus()) player.tap(2);
}

void collectMissionRewards(Regular& player) {
  if (countRewardWaits()) player.tap(2);
  // A line can pay several times in a row, so each is asked until it refuses, at a second a
  // reward.
  for (const MissionLine& line : countMissionLines()) {
    while (receiveCountReward(static_cast<CountMission>(line.mission))) player.takeTime(1);
  }
  // Tasks first, then the book's completion, then the rewards, so that what was cleared just now
  // can be claimed in the same visit.
  doBookTasks(player);
  completeBook(others());
  // The cast needs the book's missions to be numbered from 0 without gaps.
  for (size_t task = 0; task < bookMissionCount; ++task) {
    if (receiveBookReward(others(), static_cast<BookMission>(task))) player.tap();
  }
  player.turnTo("Limitation");
  while (receiveLimitationReward(saved<LimitationData>())) player.takeTime(1);
}

}  // namespace mirewell
