/*
 * Shows one lane battle at a time and drives it. The coroutine fight sets the battle up through
 * enter and then only waits, while update runs the ticks, hands the events to the view and redraws
 * gauges and cards; the buttons act on the same battle. Once there is an outcome, fight closes the
 * windows, reports it and plays the ending. battle_ is filled only while fight runs, so whatever
 * can be called at other times has to test it first.
 */
#include "expedition/battle/lane_battle_screen.h"

#include "core/catalogue.h"
#include "engine/world.h"
#include "records/menu_data.h"

namespace mirewell {
namespace {

// Each is both the clock's time scale and the number of ticks in one update, so they have to be
// whole numbers.
constexpr int speeds[] = {1, 2, 5, 10};
constexpr int fastest = std::size(speeds) - 1;

// By LaneKind.
constexpr const char* music[] = {"Run_TD_Enemy_BGM", "Run_TD_StrongEnemy_BGM", "Run_TD_Boss_BGM"};
constexpr const char* waveTitles[] = {"魔物の群れ", "強敵の群れ", "ボスの群れ"};

// Real seconds: to see the last blow, and to read how it ended.
constexpr double secondsOfSilence = 0.7, secondsOfEnding = 2;
constexpr int confetti = 60;

struct Ending {
  const char *title, *text, *picture;
};
// Both ways to win end as Won, so the circle's HP tells them apart; if the circle breaks in the
// step in which the wave is beaten, the circle's text is shown. Left has no text of its own, and
// fight does not ask for it.
Ending endingOf(LaneEnd end, const LaneField& field) {
  if (end == LaneEnd::CarFallen) return {"敗北…", "魔動車が動かなくなってしまった", "lane_car"};
  if (end == LaneEnd::BossFallen) return {"ボス撃破！", "長い旅路を走り抜いた！", "lane_car"};
  if (field.circle.hp < 1) return {"勝利！", "召喚陣を打ち砕いた！", "lane_circle_broken"};
  return {"勝利！", "魔物の群れを退けた！", "lane_car"};
}

std::string outOf(int part, int whole) { return std::to_string(part) + " / " + std::to_string(whole); }

}  // namespace

Task<LaneOutcome> LaneBattleScreen::fight(LaneSetup setup, std::function<void(const LaneOutcome&)> decided) {
  if (battle_) throw std::logic_error("a lane battle is already being fought");
  // However this ends: a journey can be left while its battle begins.
  const std::shared_ptr<void> ends(nullptr, [this](void*) {
    // A shared_ptr made from a null pointer and a deleter still calls the deleter, which a
    // unique_ptr would not. So this runs after a normal end, after an exception, and when the
    // coroutine is destroyed while it waits.
    object().hide();
    battle_.reset();
  });
  enter(std::move(setup));
  while (!battle_->outcome()) co_await nextStep();

  const LaneOutcome outcome = *battle_->outcome();
  // None of them can be opened again after this, since open refuses once there is an outcome.
  closeWindows();
  if (decided) decided(outcome);
  if (outcome.end != LaneEnd::Left) co_await showEnding(outcome.end);
  co_return outcome;
}

void LaneBattleScreen::enter(LaneSetup setup) {
  // Read before the setup is moved away in the next line.
  const auto kind = static_cast<size_t>(setup.kind);
  battle_.emplace(std::move(setup));
  view_->watch(battle_->field(), saved<MenuData>().is_AllRowScroll_FlagForMenuData);
  object().show();
  setSpeed(0);
  present(object(), {{"laneWaveTitle", waveTitles[kind]}});
  object().act(music[kind]);
  object().act("Run_TutorialTDPart");  // answers with BeginLaneBattle, at once when it has been read
  showStanding();
  showCost();
}

void LaneBattleScreen::BeginLaneBattle() {
  // The call can come when no battle is on, and a second one does no harm, since begin starts the
  // battle only once.
  if (battle_) battle_->begin();
}

void LaneBattleScreen::onDisable() {
  // Gives an undecided battle its outcome, which ends the waiting loop in fight. A battle already
  // decided keeps the outcome it has.
  if (battle_) battle_->leave();
  // Also releases showEnding, which may be waiting for this window to close.
  ending_->hide();
  hold_.reset();
  world().clock.setTimeScale(1);
}

void LaneBattleScreen::update() {
  if (!battle_) return;
  // The outcome holds the clock as well, so game time stands still during the ending.
  const bool held = pause_Canvas->shown() || setting_Parent->shown() || battle_->outcome();
  // Touched only when the answer changes, so one hold is kept for the whole pause instead of a new
  // one for each update.
  if (held != static_cast<bool>(hold_)) hold_ = held ? world().clock.pause() : nullptr;
  const int due = covered() ? 0 : static_cast<int>(world().clock.timeScale());
  // If the third of ten ticks ends the battle, the other seven return at once.
  for (int i = 0; i < due; ++i) battle_->tick();
  for (const LaneEvent& event : battle_->takeEvents()) view_->show(event);
  showStanding();
  showCost();
}

// By anybody's window: an error, a notice, the wait for the back end. The player cannot act then, so nobody does.
bool LaneBattleScreen::covered() const { return world().touchAt({screenWidth / 2, screenHeight / 2}) != &*view_; }

// --- what the player does --------------------------------------------------------------------------------------------

void LaneBattleScreen::Button_SummonHandChara() {
  // The sound belongs to a summon that worked; with too little cost or an empty slot nothing
  // happens.
  if (battle_->summon(hand_->tapped(), view_->chosen())) world().sounds->play("SE_TD_CharaSummon");
}

void LaneBattleScreen::Run_CostRankUp() {
  if (battle_->rankUp()) world().sounds->play("SE_TD_CostRankUP");
}

void LaneBattleScreen::setSpeed(int step) {
  // The buttons pass one step more or less without looking, and the clamp keeps the place within
  // the table.
  speed_ = std::clamp(step, 0, fastest);
  world().clock.setTimeScale(static_cast<float>(speeds[speed_]));
  present(object(), {{"laneSpeed", "×" + std::to_string(speeds[speed_])},
                     {"button_SpeedDown", speed_ > 0},
                     {"button_SpeedUP", speed_ < fastest}});
}

void LaneBattleScreen::open(Object& window) {
  if (!battle_->outcome()) window.show();
}

void LaneBattleScreen::closeWindows() {
  for (Object* window : {&*pause_Canvas, &*setting_Parent, &*confirmImmediateRetreatScreen}) window->hide();
}

// --- what the player sees --------------------------------------------------------------------------------------------

Task<> LaneBattleScreen::showEnding(LaneEnd end) {
  // Whatever is not a fallen car counts as won here, which holds because fight leaves out Left.
  const bool won = end != LaneEnd::CarFallen;
  const Ending ending = endingOf(end, battle_->field());
  world().sounds->play("SE_BreakRocks");
  co_await realSeconds(secondsOfSilence);
  // The screen may have been left during the silence. onDisable has hidden the ending by then, and
  // it must not be shown again.
  if (!shown()) co_return;

  present(*ending_, {{"laneEndingTitle", ending.title},
                     {"laneEndingText", ending.text},
                     {"laneEndingPicture", ending.picture},
                     {"laneGlory", won},
                     {"victoryAfter", false}});
  // The plain style is set on a victory too, since the picture may still look wrecked from an
  // earlier defeat.
  part<Picture>(*ending_, "laneEndingPicture").style = won ? PictureStyle{} : BattlefieldView::wrecked();
  ending_->show();
  world().layOut();
  if (won) {
    object().act("Run_SE_TD_VictoryEffect");
    confetti_->burst(confetti);
  } else {
    world().sounds->play("SE_SkillFailure");
  }
  co_await realSeconds(secondsOfEnding);
  // Other endings close by themselves after this time. A fallen boss waits until the player, or
  // onDisable, hides the window.
  if (end != LaneEnd::BossFallen) co_return;
  present(*ending_, {{"victoryAfter", true}});
  while (ending_->shown()) co_await nextStep();
}

// On the right stands what has to fall: the circle, or the boss once it has come.
void LaneBattleScreen::showStanding() {
  const LaneField& field = battle_->field();
  carGauge_->set(field.car.hpShare());
  present(object(), {{"laneCarHp", outOf(field.car.hp, field.car.maxHp)},
                     {"laneWaveCount", outOf(field.wave.spawned, field.wave.planned)}});

  const auto showFoe = [this](const std::string& name, const std::string& picture, int64_t hp, float share) {
    foeGauge_->set(share);
    // The last blow can take more than was left, so the number shown stops at 0.
    present(object(), {{"laneFoeName", name}, {"laneFoePicture", picture}, {"laneFoeHp", std::max<int64_t>(hp, 0)}});
  };
  // When the fallen boss has vanished neither branch applies, and the display stays as it was
  // instead of going back to the circle.
  if (const LaneMonster* boss = lookUp(field.monsters, &LaneMonster::kind, LaneMonster::Kind::Boss)) {
    showFoe(boss->row->name, boss->row->picture, boss->hp, boss->hpShare());
  } else if (field.tally.bossesKilled == 0) {
    showFoe("召喚陣", "lane_circle", field.circle.hp, field.circle.hpShare());
  }
}

void LaneBattleScreen::showCost() {
  const CostPool& cost = battle_->field().cost;
  costGauge_->set(static_cast<double>(cost.current()) / cost.most());
  rankUp_->setPressable(cost.canRankUp());
  // Without a price there is no further rank, and the label says so.
  present(object(), {{"TD_CurrentCost_TMP", cost.current()},
                     {"TD_MaxCost_TMP", cost.most()},
                     {"costRank_TMP", cost.rank()},
                     {"consumeCostForRankUP_TMP", cost.rankUpPrice() ? std::to_string(*cost.rankUpPrice()) : "MAX"}});
  // All slots are filled anew each time, because the shade and the colour of a card change with
  // the current cost.
  hand_->fill(LaneHand::size, [this](Object& slot, size_t index) { showCard(slot, battle_->hand()[index]); });
}

// A shade lies over as much of the face as the cost still lacks.
void LaneBattleScreen::showCard(Object& slot, const std::optional<LaneCard>& card) const {
  constexpr float faceHeight = 0.74f, leastShade = 0.25f;
  slot.standFor(card ? card->row->name : "nobody");
  present(slot, {{"handCard", card.has_value()}});
  if (!card) return;
  const CharacterRow& row = *card->row;
  // With 30 of a cost of 40 this is 0.25, and the shade becomes 0.74 × (0.25 + 0.75 × 0.25), about
  // 0.32 high. At 0 or below the card can be paid for and the shade is hidden, so its height no
  // longer matters.
  const float lacking = 1 - static_cast<float>(battle_->field().cost.current()) / static_cast<float>(card->cost());
  present(slot, {{"handFace", picture("face", row)},
                 {"handAttribute", pictureOf(row.attribute)},
                 {"handRole", pictureOf(row.role)},
                 {"handName", row.name},
                 {"handCost", card->cost()},
                 {"handLack", lacking > 0}});
  part(slot, "handLack").place.at.h = faceHeight * (leastShade + (1 - leastShade) * lacking);
  part<Text>(slot, "handCost").setColour(*world().theme.colour(lacking > 0 ? "lilac" : "gold"));
  part<Plate>(slot, "handCard").setLook("rarity" + std::to_string(row.rarity));
}

}  // namespace mirewell
