// The life of objects and components, from small scenes written here.
#include "engine/world.h"

#include <fstream>
#include <stdexcept>

#include "engine/scene_singleton.h"
#include "game_test.h"
#include "start/folders.h"

namespace mirewell {
namespace {

// What the witnesses of a scene went through, and what they do at that moment.
std::vector<std::string> story;
// Keyed by object and moment, such as "b enable". A deed stays in force and runs each time its
// moment comes, until the test replaces it or the next fixture clears them all.
std::map<std::string, std::function<void(Component&)>> deeds;

// Turns each call it gets into a line of the story. Two witnesses on one object write the same
// words, so their moments can be counted but not told apart.
class Witness : public Component {
 public:
  void awake() override { tell("awake"); }
  void onEnable() override { tell("enable"); }
  void start() override { tell("start"); }
  void update() override { tell("update"); }
  void onDisable() override { tell("disable"); }
  void onDestroy() override { tell("destroy"); }

 private:
  void tell(const std::string& what) {
    const std::string moment = object().id() + " " + what;
    story.push_back(moment);
    // The moment is written down before the deed, so it precedes whatever the deed sets off and
    // remains even when the deed throws.
    if (const auto deed = deeds.find(moment); deed != deeds.end()) deed->second(*this);
  }
};
COMPONENT(Witness);

// Has a world of its own, whose data folder is the test's save folder. The game's data is linked
// into it, so the real theme is read, while the scenes are those that open() writes there.
class WorldTest : public GameTest {
 protected:
  WorldTest() {
    // Both are global and still hold what an earlier test left, including the end of its world.
    story.clear();
    deeds.clear();
    std::filesystem::create_directory_symlink(gameFolder() + "/data", saveFolder() + "/data");
    std::filesystem::create_directory(saveFolder() + "/scenes");
    world_ = std::make_unique<World>(Setting{.dataFolder = saveFolder(),
                                             .saveFolder = saveFolder(),
                                             .clock = Clock(0),
                                             .phone = std::make_unique<LocalPhone>(saveFolder()),
                                             .sounds = std::make_unique<Silence>(gameFolder()),
                                             .fonts = nullptr});
  }
  World& world() { return *world_; }
  void end() { world_.reset(); }

  // Under the same name the file is overwritten, so opening twice replaces one scene by the next.
  void open(const std::string& content, const std::string& name = "Scene") {
    std::ofstream(saveFolder() + "/scenes/" + name + ".xml") << content;
    world().openScene(name);
  }
  // The object has to exist. Where it may be missing, tests call find() and compare with null.
  Object& operator[](const std::string& id) { return *world().find(id); }

  // What happened since the last call, updates left out unless they are asked for.
  std::vector<std::string> seen(bool updates = false) {
    auto moments = std::exchange(story, {});
    if (!updates) std::erase_if(moments, [](const std::string& moment) { return moment.ends_with("update"); });
    return moments;
  }
  using Seen = std::vector<std::string>;

 private:
  std::unique_ptr<World> world_;
};

TEST_F(WorldTest, AComponentIsShownThenStartedThenUpdated) {
  open(R"(<scene>
            <panel id="a" components="Witness"/>
            <panel id="b" components="Witness" shown="false"/>
            <panel id="c" components="Witness"/>
          </scene>)");
  // Waking reaches hidden objects too, but only shown ones are enabled. Starting waits for the
  // first step.
  EXPECT_EQ(seen(), Seen({"a awake", "b awake", "c awake", "a enable", "c enable"}));
  world().step();
  EXPECT_EQ(seen(true), Seen({"a start", "c start", "a update", "c update"}));
  (*this)["b"].show();
  (*this)["b"].hide();
  (*this)["b"].show();
  EXPECT_EQ(seen(), Seen({"b enable", "b disable", "b enable"}));
  world().step();
  // All that is due to start does so before anyone is updated, so b starts ahead of a's update.
  EXPECT_EQ(seen(true), Seen({"b start", "a update", "b update", "c update"}));
  (*this)["b"].hide();
  (*this)["b"].show();
  world().step();
  EXPECT_EQ(seen(), Seen({"b disable", "b enable"})) << "it starts only once";
}

TEST_F(WorldTest, ShownMeansAllParentsToo) {
  open(R"(<scene><panel id="a" shown="false"><panel id="b" components="Witness"/></panel></scene>)");
  (*this)["b"].hide();
  (*this)["b"].show();
  EXPECT_EQ(seen(), Seen({"b awake"}));
  (*this)["a"].show();
  EXPECT_TRUE((*this)["b"].shown());
  (*this)["a"].hide();
  EXPECT_EQ(seen(), Seen({"b enable", "b disable"}));
}

// Screens open and close others, and bring themselves to the front, in the middle of being shown.
TEST_F(WorldTest, ChangesWhileBeingShownReachEveryoneOnce) {
  open(R"(<scene><panel id="all" shown="false">
            <panel id="a" components="Witness Witness"/>
            <panel id="b" components="Witness"/>
            <panel id="c" components="Witness"/>
          </panel></scene>)");
  seen();
  // Moves b behind c among its siblings while they are being walked through, which must neither
  // skip c nor enable b twice.
  deeds["b enable"] = [](Component& self) { self.object().toFront(); };
  (*this)["all"].show();
  EXPECT_EQ(seen(), Seen({"a enable", "a enable", "b enable", "c enable"}));
  (*this)["all"].hide();
  seen();
  deeds["a enable"] = [](Component& self) { self.object().hide(); };
  (*this)["all"].show();
  // c now comes before b, because b moved to the front in the first round. Hiding a ends its turn
  // at once, so only the witness that was enabled is disabled.
  EXPECT_EQ(seen(), Seen({"a enable", "a disable", "c enable", "b enable"})) << "a's second witness was never shown";
}

TEST_F(WorldTest, AComponentMadeByCodeLivesLikeTheOthers) {
  open(R"(<scene><panel id="a" shown="false"/><panel id="b"/></scene>)");
  (*this)["a"].add<Witness>();
  (*this)["b"].add<Witness>();
  EXPECT_EQ(seen(), Seen({"a awake", "b awake", "b enable"}));
  (*this)["a"].show();
  world().step();
  // b starts first although a stands before it in the scene: the order is that in which they were
  // enabled.
  EXPECT_EQ(seen(), Seen({"a enable", "b start", "a start"}));
}

TEST_F(WorldTest, AFailureStaysWithItsComponent) {
  for (const char* moment : {"enable", "start", "update", "disable", "destroy"}) {
    deeds[std::string("a ") + moment] = [moment](Component&) { throw std::runtime_error(moment); };
  }
  open(R"(<scene><panel id="a" components="Witness"/><panel id="b" components="Witness"/></scene>)");
  world().step();
  open("<scene/>");
  // Waking, enabling, starting, updating, disabling and destroying make six for b, though a failed
  // in five of them.
  EXPECT_EQ(std::ranges::count_if(story, [](const auto& moment) { return moment.starts_with("b "); }), 6);
  EXPECT_EQ(logged("エラー詳細：std::runtime_error: "), 5u);
}

// --- removal ---------------------------------------------------------------------------------------------------------

TEST_F(WorldTest, RemovalWaitsForTheEndOfTheStep) {
  open(R"(<scene><panel id="a" components="Witness">
            <panel id="b" components="Witness"/>
          </panel></scene>)");
  Object& a = (*this)["a"];
  Object& b = (*this)["b"];
  seen();
  b.remove();
  // b has been removed already, so it is neither disabled a second time now nor destroyed twice
  // later.
  a.remove();  // takes b along
  EXPECT_EQ(seen(), Seen({"b disable", "a disable"}));
  // From the root it can no longer be found, although it is destroyed only in the next step.
  EXPECT_EQ(world().root().find("a"), nullptr);
  world().step();
  EXPECT_EQ(seen(), Seen({"a destroy", "b destroy"}));
  EXPECT_EQ(world().find("a"), nullptr);
}

TEST_F(WorldTest, ASceneLeavesWithWhatWasRemovedInIt) {
  open(R"(<scene><panel id="a" components="Witness"/><panel id="b" components="Witness"/></scene>)");
  // The end may still look at everything that ends with it.
  deeds["b destroy"] = [](Component& self) { EXPECT_NE(self.object().parent()->find("a"), nullptr); };
  (*this)["b"].remove();
  (*this)["a"].hide();
  // b is still waiting for its removal here and must end together with the scene, once, and not
  // again in the step that follows.
  open("<scene/>");
  world().step();
  EXPECT_EQ(std::ranges::count(story, "b destroy"), 1);
}

TEST_F(WorldTest, AnObjectMayKeepItsPlaceUnderAnotherParent) {
  open(R"(<scene>
            <panel id="from" at="0.5 0.5 0.5 0.5"><panel id="coin" at="0.5 0 0.5 0.5"/></panel>
            <panel id="to" at="0 0.25 0.5 0.25" pad="30"/>
          </scene>)");
  Object& coin = (*this)["coin"];
  // With a zoom, keeping the place takes more than moving a corner: the size has to come out the
  // same too.
  coin.place.zoom = 1.5f;
  world().layOut();
  const Box before = coin.box;
  // The first move recalculates the place for the new parent. The second takes those numbers as
  // they are back to the old parent, so the coin lands elsewhere.
  for (const bool kept : {true, false}) {
    coin.moveTo((*this)[kept ? "to" : "from"], kept);
    world().layOut();
    EXPECT_EQ(std::abs(coin.box.x - before.x) < 0.1f && std::abs(coin.box.y - before.y) < 0.1f &&
                  std::abs(coin.box.w - before.w) < 0.1f,
              kept);
  }
}

// --- finding ---------------------------------------------------------------------------------------------------------

TEST_F(WorldTest, FindsTheNearestAndTheFirstShown) {
  open(R"(<scene>
            <panel id="left" shown="false"><panel id="name" tag="x"/></panel>
            <panel id="right"><panel id="name" tag="x"/><panel id="inner"/></panel>
          </scene>)");
  Object& left = (*this)["left"];
  Object& right = (*this)["right"];
  // The one on the left comes first in the scene but is hidden, so the shown one wins.
  EXPECT_EQ((*this)["name"].parent(), &right);
  EXPECT_EQ(world().findTagged("x")->parent(), &right);
  // Nearness goes before being shown: the search begins around the given object and climbs from
  // there.
  EXPECT_EQ(nearest(left, "name")->parent(), &left);
  EXPECT_EQ(nearest((*this)["inner"], "name")->parent(), &right);
  right.find("name")->remove();
  EXPECT_EQ(right.find("name"), nullptr);
  EXPECT_EQ((*this)["name"].parent(), &left) << "a hidden one is better than none";
}

// --- routines --------------------------------------------------------------------------------------------------------

Task<> tick(int& ticks, std::function<void()> onThird = {}) {
  while (true) {
    co_await nextStep();
    if (++ticks == 3 && onThird) onThird();
  }
}

TEST_F(WorldTest, ARoutineEndsWhenAParentIsHiddenAndLaunchedWorkGoesOn) {
  open(R"(<scene><panel id="a"><panel id="b" components="Witness"/></panel></scene>)");
  int routine = 0, launched = 0;
  (*this)["b"].get<Witness>()->routine(tick(routine));
  launch(tick(launched));
  world().advance(2.0 / stepsPerSecond);
  (*this)["a"].hide();
  (*this)["a"].show();
  world().advance(2.0 / stepsPerSecond);
  // Hiding the parent ended the routine after two ticks, and showing it again does not bring it
  // back.
  EXPECT_EQ(routine, 2);
  EXPECT_EQ(launched, 4);
}

TEST_F(WorldTest, ARoutineMayHideItsOwnScreen) {
  open(R"(<scene><panel id="a" components="Witness"/></scene>)");
  auto* a = (*this)["a"].get<Witness>();
  int ticks = 0;
  // The object is hidden from inside the running routine, which has to reach its next wait
  // unharmed and then never go on.
  a->routine(tick(ticks, [&] { a->object().hide(); }));
  world().advance(10.0 / stepsPerSecond);
  EXPECT_EQ(ticks, 3);

  // Also before its first wait, and then it still says why it failed.
  a->object().show();
  a->routine([](Component& self) -> Task<> {
    self.object().hide();
    throw std::runtime_error("closed too early");
    // Never reached, but without it the lambda would be no coroutine, and the error would fly out
    // before routine() was even called.
    co_return;
  }(*a));
  EXPECT_EQ(logged("closed too early"), 1u);
}

// --- managers --------------------------------------------------------------------------------------------------------

struct Keeper : SceneSingleton<Keeper> {
  int asked = 0;
};

TEST_F(WorldTest, AManagerIsMadeOnceAndOutlivesTheScenes) {
  for (int asked = 1; asked <= 3; ++asked) {
    open("<scene/>");
    // A manager made anew for each scene would count 1 every time.
    EXPECT_EQ(++Keeper::Instance().asked, asked);
  }
}

// --- what a tap means ------------------------------------------------------------------------------------------------

class Tapping : public WorldTest {
 protected:
  // The close button covers exactly the area of buy, so a tap at onBuy reaches whichever of them
  // is on top. The second at the end lets everything be drawn and seen before a test begins.
  Tapping() {
    open(R"(<scene>
              <button id="buy" at="0 0 1 0.4"/>
              <toggle id="switch" at="0 0.4 1 0.2"/>
              <scroll id="list" at="0 0.6 1 0.4"><button id="tile" size="9000"/></scroll>
              <button id="tale" look="bare" readsOn="true" shown="false"/>
              <panel id="veil" components="Dialog" fill="veil" shown="false">
                <button id="close" careful="true" at="0 0 1 0.4"/>
              </panel>
            </scene>)");
    (*this)["close"].get<Button>()->onTap([this] { (*this)["veil"].hide(); });
    for (const char* id : {"buy", "tile"}) (*this)[id].get<Button>()->onTap([this] { ++taps; });
    world().advance(1);
  }
  void click(Vec at) {
    world().press(at);
    world().release(at);
  }

  const Vec onBuy{500, 300}, onSwitch{500, 900}, onList{500, 1500};
  int taps = 0;
};

TEST_F(Tapping, CountsOnlyOnWhatThePlayerHasSeen) {
  Object& buy = (*this)["buy"];
  for (int i = 0; i < 10; ++i) click(onBuy);
  EXPECT_EQ(taps, 10) << "a button that stands is as fast as the finger";

  // Shown and hidden again within one moment, with the layout in between so that it has a place to
  // cover. That alone must be enough to make buy new.
  const auto cover = [&](const char* id) {
    (*this)[id].show();
    world().layOut();
    (*this)[id].hide();
  };
  const std::pair<const char*, std::function<void()>> news[] = {
      {"it has just appeared", [&] { buy.hide(), buy.show(); }},
      {"it stands for something else", [&] { buy.standFor(buy.meaning() + "+"); }},
      {"a window has just gone from over it", [&] { cover("veil"); }},
      {"a screen has just gone from over it", [&] { cover("tale"); }},
  };
  for (const auto& [what, happens] : news) {
    world().advance(1);
    happens();
    taps = 0;
    for (int i = 0; i < 5; ++i) {
      click(onBuy);
      world().step();  // the computer is busy and draws nothing
    }
    // The wait begins with the first drawing, not with the change, so the five steps before do not
    // shorten it. After 0.1 s it is too soon, after 0.2 s the tap counts.
    world().advance(0.1);
    click(onBuy);
    EXPECT_EQ(taps, 0) << what;
    world().advance(0.1);
    click(onBuy);
    EXPECT_EQ(taps, 1) << what;
  }

  world().advance(1);
  (*this)["veil"].place.opacity = 0;
  cover("veil");
  click(onBuy);
  EXPECT_EQ(taps, 2) << "nobody has seen that it was covered";
}

// A second tap so near the first may have been the same movement of the finger.
TEST_F(Tapping, TakesLongerWhereTheLastTapWas) {
  Object &buy = (*this)["buy"], &tale = (*this)["tale"];
  // 30 units away still counts as the same place, 60 no longer does.
  const Vec nearby = onBuy + Vec{30, 0}, apart = onBuy + Vec{60, 0};
  const struct {
    bool endsStory;  // else the price changes
    Vec second;
    double tooSoon, inTime;
  } cases[] = {{false, nearby, 0.3, 0.4}, {false, apart, 0.1, 0.2}, {true, nearby, 1.4, 1.6}, {true, apart, 0.1, 0.2}};
  for (const auto& [endsStory, second, tooSoon, inTime] : cases) {
    tale.show(endsStory);
    world().advance(2);
    click(onBuy);
    endsStory ? tale.hide() : buy.standFor(buy.meaning() + "+");
    taps = 0;
    world().advance(tooSoon);
    click(second);
    EXPECT_EQ(taps, 0) << endsStory << tooSoon;
    // Only the rest of the time is added. A lost tap does not begin the wait anew, or the one at
    // 0.4 s would come just 0.1 s after it and be lost as well.
    world().advance(inTime - tooSoon);
    click(second);
    EXPECT_EQ(taps, 1) << endsStory << inTime;
  }
}

// Below it lies something dear, so the second tap there may be one too many. The third never is.
TEST_F(Tapping, IsLostOnceWhereACarefulButtonWas) {
  const Vec nearby = onBuy + Vec{30, 0}, apart = onBuy + Vec{60, 0};
  const struct {
    bool anotherCareful;
    Vec second;
    double after;
    // What the second tap brings. The long guard ends between 1.4 and 1.6 s and holds only near
    // the first tap. If buy is careful too, the short wait is enough, which ends between 0.3 and
    // 0.4 s.
    int counts;
  } cases[] = {{false, nearby, 0.4, 0}, {false, nearby, 1.4, 0}, {false, nearby, 1.6, 1},
               {false, apart, 0.2, 1},  {true, nearby, 0.3, 0},  {true, nearby, 0.4, 1}};
  for (const auto& [anotherCareful, second, after, counts] : cases) {
    (*this)["buy"].get<Button>()->careful = anotherCareful;
    (*this)["veil"].show();
    world().advance(2);
    click(onBuy);
    world().advance(after);
    taps = 0;
    click(second);
    EXPECT_EQ(taps, counts) << anotherCareful << after;
    world().advance(0.1);
    click(second);
    EXPECT_EQ(taps, counts + 1) << anotherCareful << after;
  }
}

TEST_F(Tapping, EndsWithWhatTheFingerWasOn) {
  Object& buy = (*this)["buy"];
  Object& flip = (*this)["switch"];
  const std::pair<Object*, std::function<void()>> losses[] = {
      {&buy, [&] { buy.standFor("another price"); }},
      {&buy, [&] { (*this)["veil"].show(); }},
      {&flip, [&] { flip.hide(); }},
  };
  for (const auto& [held, happens] : losses) {
    const Vec at = held == &buy ? onBuy : onSwitch;
    world().press(at);
    // Happens while the finger is down, so the release meets something other than what was pressed
    // and must not count as a tap.
    happens();
    world().release(at);
    (*this)["veil"].hide();
    world().advance(1);
  }
  EXPECT_EQ(taps, 0);
  EXPECT_FALSE(flip.get<Toggle>()->on());
}

TEST_F(Tapping, StopsAFlyingListOnWhateverTileItLands) {
  world().press(onList);
  world().moveTo(onList - Vec{0, 200});
  world().release(onList - Vec{0, 200});
  world().advance(0.1);
  auto* list = (*this)["list"].get<Scroll>();
  ASSERT_TRUE(list->flies());
  click(onList);
  // The first click stops the list. This one comes at once, when nothing flies any more, and must
  // still not buy the tile it landed on.
  click(onList);
  EXPECT_FALSE(list->flies());
  EXPECT_EQ(taps, 0);
  world().advance(0.4);
  click(onList);
  EXPECT_EQ(taps, 1);
}

// --- buttons that wait -----------------------------------------------------------------------------------------------

TEST_F(WorldTest, ABoundButtonStartsItsWorkAtEveryTap) {
  open(R"(<scene><button id="burst"/></scene>)");
  auto* button = (*this)["burst"].get<Button>();
  size_t sum = 0;
  // The amounts live in the bound function, not in the coroutine, so it must be kept while the
  // work waits. Two runs of 5 each give 10.
  button->bind([&sum, amounts = std::vector<int>(5)]() -> Task<> {
    co_await nextStep();
    sum += amounts.size();
    throw std::runtime_error("no gold");
  });
  Player(world()).tap("burst");
  Player(world()).tap("burst");
  EXPECT_EQ(sum, 0u);
  world().step();
  EXPECT_EQ(sum, 10u);
  EXPECT_EQ(logged("ボタン処理中にエラーが発生：std::runtime_error: no gold"), 2u);
}

TEST_F(WorldTest, WorkMayHoldAButtonLongerThanTheButtonLives) {
  open(R"(<scene><button id="pay"/></scene>)");
  // Outlives the scene, so it is released when the button no longer exists.
  const auto lock = (*this)["pay"].get<Button>()->lock();
  EXPECT_THROW(Player(world()).tap("pay"), NotPossible);
  open("<scene/>");
}

// --- the app ---------------------------------------------------------------------------------------------------------

TEST_F(WorldTest, NothingMovesInTheBackground) {
  open(R"(<scene><panel id="a" components="Witness"/><button id="hold" at="0 0 1 1"/></scene>)");
  int releases = 0;
  (*this)["hold"].get<Button>()->onLeave([&] { ++releases; });
  world().listen(*(*this)["a"].get<Witness>(), {.background = [](bool away) { story.push_back(away ? "out" : "in"); }});
  world().lookAround();
  world().press({500, 500});
  world().toBackground();
  EXPECT_EQ(releases, 1) << "the finger is gone";
  world().advance(1);
  const Moment before = world().clock.now();
  world().toFront(90);
  // The 90 seconds away are added at once, while the second advanced in the background is not
  // noticed by the component.
  EXPECT_EQ(world().clock.now() - before, 90 * msPerSecond);
  // Neither a start nor an update: the step that would have brought them did not run while the app
  // was away.
  EXPECT_EQ(seen(true), Seen({"a awake", "a enable", "out", "in"}));
}

TEST_F(WorldTest, TheDeviceStaysAwakeOnlyWhileThePlayerIsHere) {
  const auto& phone = static_cast<const LocalPhone&>(*world().phone);
  // Ten minutes pass without a touch, and the step lets the world decide about the device.
  const auto sleep = [&] {
    world().clock.away(600);
    world().step();
  };
  for (const auto leave : {&World::loseFocus, &World::toBackground}) {
    world().toFront();
    sleep();
    EXPECT_TRUE(phone.awake);
    (world().*leave)();
    sleep();
    EXPECT_FALSE(phone.awake);
  }
}

}  // namespace
}  // namespace mirewell
