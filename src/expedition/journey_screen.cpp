/*
 * Plays a whole journey on the screen: travel() runs the rules and calls back here whenever the
 * player must see or choose something. Such a call fills a page or window, then waits in
 * answerTo() until a button handler passes a choice to answer(). Choices are indexes into the list
 * that was offered. One question is open at a time, and asked_ tells which, so a tap meant for
 * another is dropped. The run in run_ is shared by all of it and must exist before play() starts.
 */
#include "expedition/journey_screen.h"

#include "engine/world.h"
#include "expedition/journey_cards.h"
#include "expedition/run/journey_rewards.h"
#include "frame/character_tile.h"
#include "records/menu_data.h"

namespace mirewell {
namespace {

// showPage() switches only the pages listed here, so a new page must be added or it stays as it
// is.
constexpr const char* pages[] = {"treasure_Parent", "event_Parent", "trader_Parent", "gotoNextStage_Parent"};
constexpr const char* traderLines[] = {"何か買っていくかい？", "便利なアイテムが沢山あるよ",
                                       "あたしが好きなのは\n銀貨を持ってるやつだけさね", "用がないならとっとと行きな"};
// Indexed by Happening::Tone, so the order must match that enum.
constexpr const char* toneColours[] = {"white", "journeyGain", "journeyLoss"};
// Indexed by JourneyLack, in the order of that enum.
constexpr const char* lackWindows[] = {"apLackAttention_Parent", "lackSilverCoin_Image"};
constexpr int fewActionPoints = 2;
constexpr double untilArrivalIsSeen = 0.5, untilSpoilsAreSeen = 1;

// Serves both the choice of a recruit and the list of the team. The tile shows the character as
// saved, found by number.
void showCompanions(Rows& list, const Companions& companions) {
  list.fill(companions.size(), [&](Object& row, size_t i) {
    row.standFor(companions[i]->name);
    row.findComponent<CharacterTile>()->show(saved<CharacterData>().GetCharacterData(companions[i]->number));
    present(row, {{"companionCost", "コスト " + std::to_string(companions[i]->cost)}});
  });
}

}  // namespace

void WorldMapScreenDirector::begin(const Difficulty& difficulty) {
  // A second call while the screen is open would replace run_ under the play() that is still using
  // it.
  if (shown()) return;
  run_.emplace(beginJourney(difficulty, world().random));
  object().act("Open_Journey");
  object().act("Run_WorldMap_BGM");
  routine(play());
}

Task<> WorldMapScreenDirector::play() {
  present(object(),
          {{"journeyLand", run_->difficulty.board}, {"expeditionResultCanvas", false}, {"wolrdMap_Parent", true}});
  const JourneyReport report = co_await travel(*run_, *this);
  // Whoever leaves of their own accord goes home without a result page.
  if (report.end == JourneyEnd::Left) co_return Button_ReturnToHome();
  // Here the player must first confirm giving up; the result follows after that.
  if (report.end == JourneyEnd::Exhausted) co_await answerIn("failedAPLack_Canvas", Asked::GivingUp);
  const bool cleared = report.end == JourneyEnd::Cleared;
  showJourneyResult(*result_, *run_, report);
  // Set before the page is shown, so that it opens with the right effects.
  present(*result_, {{"expeditionResultEffect_Parent", cleared && saved<MenuData>().is_ResultEffect_Active}});
  result_->show();
  if (cleared) celebrate();
}

void WorldMapScreenDirector::celebrate() {
  // Confetti and sound have separate settings, and either can be off without the other.
  const MenuData& menu = saved<MenuData>();
  if (menu.is_ResultEffect_Active) part<Particles>(*result_, "resultConfetti").burst(70);
  if (menu.is_ResultSE_Active) object().act("Run_SE_BattleResult");
}

// --- asking ----------------------------------------------------------------------------------------------------------

Task<size_t> WorldMapScreenDirector::answerTo(Asked question) {
  // Refreshed before each question, so the player decides on the numbers left by the last step.
  showStanding();
  // Opening another question before this one is answered would end the wait below and return an
  // old answer_.
  asked_ = question;
  while (asked_ == question) co_await nextStep();
  co_return answer_;
}

// The window is named again after the wait, so the text behind the pointer must live that long;
// string literals do.
Task<size_t> WorldMapScreenDirector::answerIn(const char* window, Asked question) {
  part(object(), window).show();
  const size_t choice = co_await answerTo(question);
  part(object(), window).hide();
  co_return choice;
}

void WorldMapScreenDirector::answer(Asked question, size_t choice) {
  // Taps that come late, or twice, find another question or Nothing and change nothing.
  if (asked_ != question) return;
  asked_ = Asked::Nothing;
  answer_ = choice;
}

// --- the map ---------------------------------------------------------------------------------------------------------

void WorldMapScreenDirector::showStanding() {
  const ExpeditionRun& run = *run_;
  showCounter("AP_TMP", run.actionPoints);
  showCounter("silverCoin_TMP", run.coins);
  showCounter("passedDays_TMP", run.days);
  part<Text>(object(), "AP_TMP").warn(run.actionPoints <= fewActionPoints);
  // Without the cast, whole numbers would be divided and 450 of 600 HP would show as 0 instead of
  // 0.75.
  part<Gauge>(object(), "journeyCarGauge").set(static_cast<double>(run.car.hp) / run.car.maxHp);
  present(object(), {{"journeyCarHp", std::to_string(run.car.hp) + " / " + std::to_string(run.car.maxHp)},
                     {"journeyTitle", run.difficulty.land + "　" + std::to_string(run.map.number()) + "/" +
                                          std::to_string(run.difficulty.maps)},
                     {"numberOfTeamMember_TMP", run.team().size()},
                     {"numberOfTreasure_TMP", run.held().rows.size()}});
}

// A number that changes makes a little jump.
void WorldMapScreenDirector::showCounter(const char* id, int value) {
  Text& label = part<Text>(object(), id);
  // Compared before the new text is set, or no change would be seen. The Animator sits on the
  // label's parent, so a counter needs such a parent in the scene.
  if (label.text() != std::to_string(value)) label.object().parent()->get<Animator>()->restart("rise");
  label.set(std::to_string(value));
}

// Returns a place in next, not the number of the space. The board is shown afresh first, because
// its copy of the map dates from before the last move.
Task<size_t> WorldMapScreenDirector::chooseSpace(const std::vector<int>& next) {
  page_->hide();
  board_->show(run_->map);
  if (run_->days == 0) object().act("Run_TutorialWorldMapPart");
  const size_t choice = co_await answerTo(Asked::Space);
  {
    // The block ends this cover with the drive, before holdTouches() puts up its own.
    const ShownForNow cover(part(object(), "touchStop_Image"));
    co_await board_->driveTo(next[choice]);
  }
  // Started as a routine and not awaited, so the journey goes on at once beneath the cover.
  routine(holdTouches(untilArrivalIsSeen));
  co_return choice;
}

void WorldMapScreenDirector::SelectSpace() {
  // Only a space that can be reached now gives an answer: with next at 4 and 7, a tap on 7 answers
  // 1 and a tap on 5 does nothing.
  const std::vector<int>& next = run_->map.next();
  const auto found = std::ranges::find(next, board_->tapped());
  if (found != next.end()) answer(Asked::Space, static_cast<size_t>(found - next.begin()));
}

Task<> WorldMapScreenDirector::crossBorder() {
  // Counts the maps still to come: of 3 maps, leaving the second gives 1, and so the text about
  // the last map.
  const int left = run_->difficulty.maps - run_->map.number();
  see({"境の門", "tale_gate",
       left > 1 ? "地図の端まで来た。門の向こうに、まだ知らない道が続いている。"
                : "門の向こうから、地鳴りのような息づかいが聞こえる。\n次が最後の地図だ。"});
  showPage("gotoNextStage_Parent");
  co_await answerTo(Asked::Border);
}

Task<> WorldMapScreenDirector::fight(LaneSetup setup, std::function<void(const LaneOutcome&)> decided) {
  map_->hide();
  const LaneOutcome outcome = co_await laneScreen_->fight(std::move(setup), std::move(decided));
  // After any end but a victory the map stays hidden; play() goes on to whatever the report calls
  // for.
  if (outcome.end != LaneEnd::Won) co_return;
  map_->show();
  routine(holdTouches(untilSpoilsAreSeen));
}

// A finger that is still playing cards or choosing a space must not take what has just come up.
Task<> WorldMapScreenDirector::holdTouches(double forSeconds) {
  // The cover lasts as long as this routine, so it must stay a named variable across the wait.
  const ShownForNow cover(part(object(), "touchStop_Image"));
  co_await realSeconds(forSeconds);
}

// --- the spaces ------------------------------------------------------------------------------------------------------

void WorldMapScreenDirector::see(const Scenery& scenery) {
  // A scene without a place of its own takes the view of the difficulty's land. The victory canvas
  // is switched off here, in case the last scene was a fight.
  present(*page_, {{"sceneryTitle", scenery.title},
                   {"sceneryPlace", scenery.place.empty() ? run_->difficulty.place : scenery.place},
                   {"sceneryPicture", scenery.picture},
                   {"sceneryStory", scenery.story},
                   {"TD_VictoryCanvas", false}});
  // The next trader starts again with the first line.
  conversationCount = 0;
  page_->show();
}

void WorldMapScreenDirector::seeSpoils(const Spoils& spoils) {
  // Must come before the spoils are filled in, as see() hides the canvas that they stand on.
  see({"戦利品", "tale_chest"});
  present(*page_, {{"TD_VictoryCanvas", true},
                   {"getSilverCoinAmount_TMP", "+" + std::to_string(spoils.coins)},
                   {"getAPValue_TMP", "+" + std::to_string(spoils.actionPoints)},
                   {"getTreasure_TMP", "あと" + std::to_string(spoils.picks) + "つ"}});
}

void WorldMapScreenDirector::showPage(std::string_view page) {
  // Exactly one page is left visible, and the others are hidden in the same pass.
  for (const char* id : pages) part(*page_, id).show(id == page);
}

Task<size_t> WorldMapScreenDirector::chooseTreasure(const Treasures& offers) {
  // The rows keep the order of the offers, so the row tapped is the index returned.
  offers_->fill(offers.size(), [&](Object& row, size_t i) { showTreasure(row, *offers[i]); });
  showPage("treasure_Parent");
  part<Animator>(*page_, "treasure_Parent").restart("turnPage");
  const size_t choice = co_await answerTo(Asked::Treasure);
  world().sounds->play(run_->days == 0 ? "SE_Tap" : "SE_TreasureSelect");  // packing, or a find on the way
  co_return choice;
}

Task<size_t> WorldMapScreenDirector::chooseAction(const std::vector<TaleChoice>& choices) {
  choices_->fill(choices.size(), [&](Object& row, size_t i) {
    row.standFor(choices[i].action);
    present(row,
            {{"actionIcon", choices[i].picture}, {"actionText", choices[i].action}, {"consumeAP", choices[i].cost}});
    // An action that costs more points than are left is marked but still listed.
    part<Text>(row, "consumeAP").warn(choices[i].cost > run_->actionPoints);
  });
  showPage("event_Parent");
  return answerTo(Asked::Action);
}

// Returns the index of the ware, or nothing when the player leaves. A sold ware loses its button
// but keeps its row, so the indexes of the others don't shift.
Task<std::optional<size_t>> WorldMapScreenDirector::chooseWare(const std::vector<Ware>& wares) {
  wares_->fill(wares.size(), [&](Object& row, size_t i) {
    const Ware& ware = wares[i];
    row.standFor(ware.treasure->name);
    present(row, {{"Button_BuyDisplayItem", !ware.sold},
                  {"warePicture", ware.treasure->picture},
                  {"wareName", ware.treasure->name},
                  {"wareEffect", ware.treasure->effectText()},
                  {"warePrice", ware.price}});
    part<Text>(row, "warePrice").warn(ware.price > run_->coins);
  });
  // Only the first look at a trader brings a line by itself; coming back after a purchase leaves
  // the talk where it was.
  if (conversationCount == 0) UpdateConversationText();
  showPage("trader_Parent");
  const size_t choice = co_await answerTo(Asked::Ware);
  // One past the last ware stands for leaving: with 3 wares, 0 to 2 choose one and 3 ends the
  // visit.
  if (choice == wares.size()) co_return std::nullopt;
  // The sound is held back when the coins don't suffice, yet the choice is returned all the same,
  // so the caller has to compare the price itself.
  if (wares[choice].price <= run_->coins) world().sounds->play("SE_BuyFromTrader");
  co_return choice;
}

void WorldMapScreenDirector::UpdateConversationText() {
  // Goes round: counts 0 to 3 give the four lines in turn, and 4 gives the first again.
  present(*page_, {{"sceneryStory", traderLines[conversationCount++ % std::size(traderLines)]}});
}

Task<size_t> WorldMapScreenDirector::chooseRecruit(const Companions& candidates) {
  showCompanions(*candidates_, candidates);
  return answerIn("charaChoice_Parent", Asked::Recruit);
}

// Taken by value because the texts are used in a coroutine that waits for the player; a reference
// might not last that long.
Task<> WorldMapScreenDirector::showResult(Happening happening) {
  const auto [treasure, recruit] = std::pair(happening.treasure, happening.recruit);
  Object& window = part(object(), "eventResult_Parent");
  // If there are both a treasure and a recruit, the recruit gets the picture and the treasure's
  // effect is left out.
  present(window, {{"eventResultStory", happening.story},
                   {"eventResultText", happening.line},
                   {"eventResultShow", treasure || recruit},
                   {"eventResultRays", happening.tone == Happening::Tone::Gain},
                   {"eventResultPicture", recruit    ? picture("stand", *recruit)
                                          : treasure ? treasure->picture
                                                     : ""},
                   {"eventResultEffect", treasure && !recruit ? treasure->effectText() : ""}});
  part<Text>(window, "eventResultText")
      .setColour(*world().theme.colour(toneColours[static_cast<size_t>(happening.tone)]));
  co_await answerIn("eventResult_Parent", Asked::Confirmation);
}

Task<> WorldMapScreenDirector::refuse(JourneyLack lack) {
  // Opens the window for what is lacking and ends at once, without waiting for an answer.
  part(object(), lackWindows[static_cast<size_t>(lack)]).show();
  co_return;
}

// --- what can be looked at on the way --------------------------------------------------------------------------------

void WorldMapScreenDirector::OpenTeamMemberScreen() {
  showCompanions(part<Rows>(object(), "teamMemberList"), run_->team());
  present(object(), {{"teamMemberListScreen", true}});
}

void WorldMapScreenDirector::OpenTreasureScreen() {
  // Filled anew at each opening, so treasures found since the last look are there.
  const Treasures& held = run_->held().rows;
  part<Rows>(object(), "treasureList").fill(held.size(), [&](Object& row, size_t i) { showTreasure(row, *held[i]); });
  present(object(), {{"noTreasureYet", held.empty()}, {"treasureListScreen", true}});
}

void WorldMapScreenDirector::OpenModeDetailsScreen() {
  // Comes first, since the details read the carry-over from the record and not from the run.
  keepCarryOver(*run_);
  showModeDetails(*details_, run_->difficulty, &*run_);
  details_->show();
}

void WorldMapScreenDirector::Button_OpenConfirmImmediateRetreat() {
  details_->hide();
  part(object(), "confirmJourneyRetreat").show();
}

}  // namespace mirewell
