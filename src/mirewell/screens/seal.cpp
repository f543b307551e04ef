// Oriel sleeps in a crystal above the Mirewell. It clears with every artifact, and with all of them it can be broken.
#include "economy/reward.h"
#include "engine/world.h"
#include "frame/dialogue.h"
#include "mirewell/screens/well_screen.h"
#include "records/character_data.h"

namespace mirewell {
namespace {

CharacterModel& oriel() { return *saved<CharacterData>().GetCharacterDataWithName("オリエル"); }

// The scene, from the first crack to her joining. Leaving it early loses nothing: the seal is then whole again.
class BreakTheOrielsSealDirector : public Component {
 public:
  void onEnable() override { routine(play()); }
  void onDisable() override { object().act("FadeOut_BGMforOrielAndVavad"); }
  void SealShatters() { stars_->burst(70); }
  ACTIONS(SealShatters)

 private:
  Task<> play() {
    world().sounds->play("SE_BreakTheOrielsSeal");
    co_await perform("BreakTheOrielsSeal");
    object().act("Run_BGMforOrielAndVavad");
    co_await tell({.lines = reunionLines(), .onCue = [this](const std::string& motion) { stage_->restart(motion); }});
    welcome(oriel());
    co_await perform("OrielGetTimeline");
    object().hide();
  }

  Task<> perform(std::string motion) {
    stage_->restart(motion);
    while (stage_->playing(motion)) co_await nextStep();
  }

  Wired<Animator> stage_{this, "sealStage"};
  Wired<Particles> stars_{this, "sealStars"};
};
COMPONENT(BreakTheOrielsSealDirector);

// What stands above the water: the crystal, the seal's button, and at the very end the way to the rear well.
class OrielsSeal : public Component {
 public:
  void Run_BreakTheOrielsSeal() {
    brokenJustNow_ = true;
    scene_->show();
  }
  ACTIONS(Run_BreakTheOrielsSeal)

  void onEnable() override { update(); }
  void update() override {
    const bool sealed = !oriel().is_Character_Get, complete = well_->shareFound() == 1;
    crystal_->show(sealed);
    sleeper_->place.opacity = faintest + (1 - faintest) * well_->shareFound();
    breakButton_->show(complete && sealed);
    centreButton_->show(complete && !sealed && !brokenJustNow_ && rearWellReached());
  }

 private:
  static constexpr float faintest = 0.4f;

  Wired<WellScreen> well_{this};
  Wired<Object> crystal_{this, "sealCrystal"}, sleeper_{this, "sealSleeper"};
  Wired<Object> breakButton_{this, "breakTheOrielsSeal"}, centreButton_{this, "button_InversionCentre"};
  Wired<Object> scene_{this, "breakTheOrielsSeal_Parent"};
  bool brokenJustNow_ = false;
};
COMPONENT(OrielsSeal);

}  // namespace
}  // namespace mirewell
