/*
 * Skill_Director shows the selected character and holds what both skills share: the locks, the
 * cover of an automatic run and the rest after it. Each SkillCard shows one skill, keeps its
 * switches in line with the balances at each update(), and enhances. A tap goes through
 * EnhanceSkill(), which locks both skills and makes one attempt() or a run of them. The shown
 * cover is the signal that a run may go on; hiding it stops the run.
 */
#include "frame/skill_window.h"

#include "core/number_text.h"
#include "economy/notice.h"
#include "economy/purse.h"
#include "engine/world.h"
#include "frame/balance_label.h"

namespace mirewell {
namespace {

constexpr double autoInterval = 0.15;
// Whoever taps twice to stop a run, or just as it ends by itself, has not asked for another.
constexpr double untilNextIsMeant = 1;

// Button, protection switch and automatic run all ask here, so they agree on what can be paid.
bool covers(const Amount& price) { return purse().covers(price.kind, price.amount, Funds::EarnedGold); }

// Can be read only while the protection row is not offered, since showProtection() hides this line
// otherwise.
std::string safetyText(int level) {
  if (level == highestSkillLevel) return "このスキルを極めました！";
  const std::string levels = level == safeLevel ? levelText(level) + "では" : levelText(firstRiskyLevel - 1) + "までは";
  return levels + "、失敗してもレベルは下がりません";
}

// A run goes on to its limit or until the gold is gone, and past the safe level most of them end lower.
std::string runText(int level, int limit) {
  // The limit is tested first: a run with nothing left to do says so whether or not the level is
  // safe, and update() darkens the button in the same case.
  if (level >= limit) return "自動強化は" + levelText(limit) + "までです。\n下のボタンで変えられます";
  if (level <= safeLevel) return levelText(limit) + "になるか、\nゴールドが尽きるまで続けます";
  return "レベル保護なしで続けます。失敗が重なると、\n始めより低いLv.で終わることもあります";
}

}  // namespace

// --- the window ------------------------------------------------------------------------------------------------------

void Skill_Director::awake() {
  selected->follow(*this, [this] { refresh(); });
}

void Skill_Director::refresh() {
  const CharacterModel* c = selected->character();
  present(object(), {{"skillCards", c != nullptr},
                     {"skillNobody", !c},
                     {"skillFace", c ? picture("face", c->row()) : ""},
                     {"skillOwner", c ? c->characterName : ""}});
}

// One lock for each skill, so that the other card cannot start while an attempt is still waiting.
std::vector<Button::Lock> Skill_Director::lockSkills() { return {main_->lock(), sub_->lock()}; }

// Both the stop button and the end of each run come here. Hiding the cover ends the loop in
// enhanceAutomatically() at its next check.
void Skill_Director::Button_StopAutoSkillEnhance() {
  autoCover_->hide();
  main_->rest(untilNextIsMeant);
  sub_->rest(untilNextIsMeant);
}

// --- what a card shows -----------------------------------------------------------------------------------------------

void SkillCard::configure(Attributes& attributes) {
  side_ = attributes.text("side") == "Sub" ? SkillSide::Sub : SkillSide::Main;
}

void SkillCard::awake() {
  selected->follow(*this, [this] { refresh(); });
  present(object(), {{"skillAutoRow", window->host() == "Party"}});
}

void SkillCard::onEnable() {
  // Forgetting the character lets refresh() see a change, so protection starts switched off
  // whenever the card is opened with somebody selected.
  shownFor_ = nullptr;
  refresh();
}

void SkillCard::refresh() {
  const CharacterModel* c = selected->character();
  // Protection is not carried over to another character, but it stays on when the same one is
  // refreshed after an attempt.
  if (std::exchange(shownFor_, c) != c) protectSwitch_->set(false);
  result_->object().hide();  // only the latest attempt of the two skills shows its result
  if (!c) return;
  const SkillRow& skill = skillOf(c->row(), side_);
  const int level = skillLevel(*c, side_);
  const bool mastered = level == highestSkillLevel;
  present(object(), {{"skillTitle", skillTitle(skill, level)},
                     {"skillNow", skillText(skill, level)},
                     {"skillNext", nextSkillText(skill, level)},
                     {"skillNextLevel", !mastered},
                     {"skillChance", mastered ? "-" : std::to_string(skillChance(level)) + "%"},
                     {"skillEnhance", !mastered},
                     {"skillLevelMax", mastered}});
  part<PriceLabel>(object(), "skillGold").set(skillGold(*c, side_));
  // The safety line, the protection and the button depend on balances and switches too, so
  // update() fills them in.
  update();
}

void SkillCard::update() {
  const CharacterModel* c = selected->character();
  if (!c) return;
  // Comes before the switches are read below, because it may turn the protection off.
  showProtection(*c);
  const int level = skillLevel(*c, side_), limit = autoEnhanceLimit(side_);
  const bool runs = autoSwitch_->on(), protects = protectSwitch_->on();
  present(object(), {{"skillSafety", runs ? runText(level, limit) : safetyText(level)},
                     {"skillAutoLimit", levelText(limit) + "まで"}});
  Object& enhance = part(object(), "skillEnhance");
  // Dark without the gold, and also when a run would end at once because the level has reached its
  // limit.
  enhance.findComponent<Button>()->setPressable(covers(skillGold(*c, side_)) && !(runs && level >= limit));
  // Each level that can be lost is another risk.
  enhance.standFor(c->characterName + (failureTakesLevel(level) ? levelText(level) : "safe") + (runs ? "run" : "") +
                   (protects ? nameOf(protectionPrice(*c, side_).kind) : ""));
}

// Offers protection only where a failure takes a level and no run is switched on. Protection that
// no longer applies is switched off: silently at a level without risk, with a notice when its
// price ran out.
void SkillCard::showProtection(const CharacterModel& c) {
  const bool risky = failureTakesLevel(skillLevel(c, side_)), offered = risky && !autoSwitch_->on();
  if (protectSwitch_->on() && !(risky && canPayProtection(c))) {
    protectSwitch_->set(false);
    if (risky)
      showNotice(nameOf(protectionPrice(c, side_).kind) + std::string("が足りないため、\nレベル保護を外しました。"));
  }
  present(object(), {{"skillProtectRow", offered}, {"skillSafety", !offered}});
  const Amount price = protectionPrice(c, side_);
  part<PriceLabel>(object(), "skillProtectPrice").set(price);
  present(object(), {{"skillProtectOwned", "所持 " + numberText(purse().balance(price.kind))}});
}

// Whatever is neither Raised nor Kept is shown as a lost level, so NotTried must not come here;
// attempt() returns before that.
void SkillCard::showOutcome(SkillOutcome outcome) {
  const bool raised = outcome == SkillOutcome::Raised;
  world().sounds->play(raised ? "SE_SkillSuccess" : "SE_SkillFailure");
  present(object(), {{"enhanceResultText", raised                          ? "強化成功！"
                                           : outcome == SkillOutcome::Kept ? "失敗…"
                                                                           : "失敗… Lv.ダウン"}});
  result_->object().get<Plate>()->setLook(raised ? "go" : outcome == SkillOutcome::Kept ? "quiet" : "button");
  result_->object().show();
  result_->restart("appear");
  if (raised && !autoSwitch_->on()) stars_->burst(12);  // in a run they would bury the numbers
}

// --- its switches ----------------------------------------------------------------------------------------------------

bool SkillCard::canPayProtection(const CharacterModel& c) const { return covers(protectionPrice(c, side_)); }

// The switch has already flipped when this runs. Turning it off needs no check; turning it on is
// undone when the price is not covered.
void SkillCard::SwitchProtection() {
  const CharacterModel& c = *selected->character();
  if (!protectSwitch_->on() || canPayProtection(c)) return;
  protectSwitch_->set(false);
  showNotice(nameOf(protectionPrice(c, side_).kind) + std::string("が足りません。"));
}

void SkillCard::ChangePSandRC() {
  protectsWithStone(side_) = !protectsWithStone(side_);
  saveSoon();
}

// Refuses a run while protection is on. The opposite order is covered by showProtection(), which
// takes the protection row away while the automatic switch is on.
void SkillCard::SwitchAutoEnhance() {
  if (!protectSwitch_->on()) return;
  autoSwitch_->set(false);
  showNotice("レベル保護と自動強化は\n同時に使えません。");
}

// --- enhancing -------------------------------------------------------------------------------------------------------

Task<> SkillCard::EnhanceSkill() {
  CharacterModel* character = selected->character();
  if (!character) co_return;
  // Kept until this task ends, so the locks span the saving as well, and in a run every attempt
  // with the pauses between.
  const auto locks = window->lockSkills();
  if (autoSwitch_->on()) {
    co_await enhanceAutomatically(*character);
  } else {
    co_await attempt(*character);
  }
}

// NotTried changes nothing on the screen and saves nothing. Any other outcome is saved before the
// task returns, so a run starts its next attempt only after that.
Task<SkillOutcome> SkillCard::attempt(CharacterModel& character) {
  const SkillAttempt attempt{side_, protectSwitch_->on(), window->host()};
  const SkillOutcome outcome = co_await enhanceSkill(character, attempt, world().random);
  if (outcome == SkillOutcome::NotTried) co_return outcome;
  // Must come before showOutcome(): the refresh of the cards hides their results, and would hide
  // the new one too.
  selected->refresh();
  // The selection may have changed during the wait, and the result belongs only to the character
  // it was tried on.
  if (selected->character() == &character) showOutcome(outcome);
  co_await save();
  co_return outcome;
}

// A stop during the wait still lets that attempt run, and the skills rest from its end on.
Task<> SkillCard::enhanceAutomatically(CharacterModel& character) {
  Object& cover = window->autoCover();
  cover.show();
  // Holds no object; its deleter runs even for a null pointer. So each way out of this task hides
  // the cover and lets the buttons rest, an early co_return included.
  const std::shared_ptr<void> ends(nullptr, [this](void*) { window->Button_StopAutoSkillEnhance(); });
  // The level is read anew each time, since a failure may have lowered it. The cover also
  // disappears when the window is closed.
  while (cover.shown() && skillLevel(character, side_) < autoEnhanceLimit(side_)) {
    co_await realSeconds(autoInterval);
    // Asked after the pause, because the balance may have changed during it.
    if (!covers(skillGold(character, side_))) co_return;
    if (co_await attempt(character) == SkillOutcome::NotTried) co_return;
  }
  // With the cover still shown the loop ended at the limit, and the last result is taken away.
  // After a stop, or when the gold ran out, it stays.
  if (cover.shown()) result_->object().hide();
}

}  // namespace mirewell
