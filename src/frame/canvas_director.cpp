#include "frame/canvas_director.h"

#include <set>

#include "engine/world.h"
#include "records/others_data.h"

namespace mirewell {

namespace {

std::deque<ScreenSwitch>& switches() {
  static std::deque<ScreenSwitch> all{
      {"ReturnToHome", "HomeCanvas", "homeButton", "stoneFrame"},
      {"Open_PartyOrganization", "PartyCanvas", "partyButton", ""},
      {"Artifact_Canvas_Open", "ArtifactCanvas", "artifactButton", "stoneFrame"},
      {"Open_SummonCanvas", "Summon_Canvas", "summonButton", "stoneFrame"},
      {"Shop_Canvas_Open", "Shop_Canvas", "shopButton", "rokkahojuFrame"},
      {"Open_MenuCanvas", "MenuCanvasParent", "menuButton", "stoneFrame"},
      {"LetsGoToDungeon", "BattleCanvas", "", "stoneFrame", ""},
      {"Open_Camp", "Camp_Parent", "", "rokkahojuFrame"},
      {"ReturnFromCamp", "HomeCanvas", "homeButton", "stoneFrame"},
      {"Button_OpenFoodProductionScreen", "foodProduction_Parent", "", "researchPointFrame", ""},
      {"Button_CloseFoodProductionScreen", "Camp_Parent", "", "rokkahojuFrame", ""},
  };
  return all;
}

// Every screen that gives way when another one opens.
constexpr const char* screens[] = {
    "HomeCanvas",  "PartyCanvas",      "ArtifactCanvas",        "rearMirewell_Parent", "Summon_Canvas",
    "Shop_Canvas", "MenuCanvasParent", "BattleCanvas",          "rearDungeon_Parent",  "ExpeditionMode_Parent",
    "Camp_Parent", "totalWar_Parent",  "foodProduction_Parent", "skinGacha_Parent",
};
constexpr const char* changingFrames[] = {"stoneFrame", "rokkahojuFrame", "blueSpritStoneFrame", "researchPointFrame"};
constexpr const char* underButtons[] = {"homeButton",   "partyButton", "artifactButton",
                                        "summonButton", "shopButton",  "menuButton"};

// A window with this tag closes when the player goes to another screen.
constexpr const char* windowTag = "window";

// Once the rear Mirewell has been opened, it stands where the Mirewell stood.
std::string_view standsFor(std::string_view screen) {
  const bool rear = saved<OthersData>().is_RearMirewellOpened;
  return screen == "ArtifactCanvas" && rear ? "rearMirewell_Parent" : screen;
}

void showOnly(std::deque<Wired<Object>>& objects, std::string_view id) {
  for (auto& object : objects) {
    if (object.id() != id) object->hide();
  }
  for (auto& object : objects) {
    if (object.id() == id) object->show();
  }
}

}  // namespace

bool offerSwitch(const ScreenSwitch& way) {
  switches().push_back(way);
  return true;
}

CanvasDirector::CanvasDirector() {
  std::set<std::string_view> ids(std::begin(screens), std::end(screens));
  for (const ScreenSwitch& way : switches()) ids.insert(way.screen);
  for (const std::string_view id : ids) screens_.emplace_back(this, std::string(id));
  for (const char* id : changingFrames) frames_.emplace_back(this, id);
  for (const char* id : underButtons) underButtons_.emplace_back(this, id);
}

const Actions& CanvasDirector::actions() const {
  static const Actions all = [] {
    Actions list{action<CanvasDirector>("Run_AllUnderButtonDisable", &CanvasDirector::Run_AllUnderButtonDisable),
                 action<CanvasDirector>("Run_AllUnderButtonEnable", &CanvasDirector::Run_AllUnderButtonEnable)};
    for (const ScreenSwitch& way : switches()) {
      list.push_back({way.operation, [&way](Component& self) { static_cast<CanvasDirector&>(self).run(way); }});
    }
    return list;
  }();
  return all;
}

void CanvasDirector::awake() { open(switches().front()); }

void CanvasDirector::run(const ScreenSwitch& way) {
  if (!way.sound.empty()) world().sounds->play(std::string(way.sound));
  open(way);
}

void CanvasDirector::open(const ScreenSwitch& way) {
  while (Object* window = world().findTagged(windowTag)) window->hide();
  showOnly(screens_, standsFor(way.screen));
  showOnly(frames_, way.frame);
  rainbowCrystalFrame->show();
  ItemUICanvas->show(way.header);
  Under_Button_Canvas->show(!way.underButton.empty());
  for (auto& button : underButtons_) {
    button->object().get<Plate>()->setLook(button.id() == way.underButton ? "navigationOn" : "navigation");
  }
}

Button::Lock CanvasDirector::lockUnderButtons() {
  auto locks = std::make_shared<std::vector<Button::Lock>>();
  for (auto& button : underButtons_) locks->push_back(button->lock());
  return locks;
}

void CanvasDirector::setUnderButtonsPressable(bool pressable) {
  for (auto& button : underButtons_) button->setPressable(pressable);
}

// --- pace ------------------------------------------------------------------------------------------------------------

void TimeScaleController::update() {
  if (!outsideBattle()) return;
  // The player may have cleared the home screen of everything but its character.
  if (!hideHomeUICanvas->switchedOn()) underButtonCanvas->show();
  world().clock.setTimeScale(1);
}

bool TimeScaleController::outsideBattle() const {
  return partyCanvas->shown() || shopCanvas->shown() || menuCanvas->shown() ||
         (homeCanvas->shown() && !totalWar_Parent->shown());
}

}  // namespace mirewell
