// The screens that draw for themselves, in the midst of play: what they show, and that all of it can be read.
#include "dungeon/screens/dungeon_view.h"
#include "expedition/battle/lane_battle_screen.h"
#include "expedition/battle/lane_test.h"
#include "expedition/journey_screen.h"
#include "expedition/run/journey_test.h"
#include "proofreader.h"
#include "records/dungeon_attack_data.h"
#include "records/stamina_data.h"
#include "records/total_war_data.h"

namespace mirewell {
namespace {

// Notes what is drawn, and hands it on to a small real screen.
class Onlooker : Painter {
 public:
  explicit Onlooker(Game& game)
      : game_(game), screen_(renderer_.get(), *game.artwork().fonts, game.artwork().pictures) {
    screen_.fit(surface_->w, surface_->h);
  }
  // Draws one frame. The glow and the numbers belong to that frame and start anew, while the
  // remarks, the names seen and the widest figure gather over all frames watched.
  void look() {
    glow = 0;
    numbers_.clear();
    // Must be set before drawing, as write compares numbers with the header's box.
    header_ = game_.world().find("wayToTheGoal")->parent();
    screen_.begin();
    // The world paints into this object, whose overrides pass each call on to the screen; hence
    // begin and end around it.
    game_.world().draw(*this);
    screen_.end();
    for (const std::string& remark : Proofreader::remarksOn(game_)) remarks.insert(remark);
  }
  bool saw(const std::string& start) const {
    // Matches beginnings, so "figure_" stands for whichever figure was drawn.
    return std::ranges::any_of(seen_, [&](const std::string& name) { return name.starts_with(start); });
  }

  std::set<std::string> remarks;
  float widestFigure = 0;  // how far from the screen's middle one stood
  int glow = 0;            // how strongly a colour lay over the whole fight

 private:
  void picture(const std::string& name, const Box& box, const PictureStyle& style, float opacity) override {
    // A fully transparent picture is not seen, even though it was asked for.
    if (opacity == 0) return;
    screen_.picture(name, box, style, opacity);
    seen_.insert(name);
    if (name.starts_with("figure_")) widestFigure = std::max(widestFigure, std::abs(box.centre().x - screenWidth / 2));
  }
  void write(std::string_view line, float x, float middle, const Writing& writing, float opacity) override {
    screen_.write(line, x, middle, writing, opacity);
    seen_.emplace(line);
    // Beyond this point come only texts of digits and plus signs with the night outline, such as
    // "+20000"; other writing may overlap freely.
    if (writing.outline != inks::night || line.find_first_not_of("+0123456789") != line.npos) return;
    // The height is given by its middle: size 40 at 100 reaches from 80 to 120 before the inset,
    // which keeps mere touching from counting.
    const Box box = Box{x, middle - writing.size / 2, writtenWidth(line, writing.size), writing.size}.inset(1);
    if (header_->shown() && box.y < header_->box.y + header_->box.h) remarks.insert("a number over the header");
    for (const Box& other : numbers_) {
      // Both sides must be positive, since boxes that share just an edge hide nothing. The number
      // joins the list after this loop, or it would lie on itself.
      if (overlap(box, other).w > 0 && overlap(box, other).h > 0) remarks.insert("a number lies on another");
    }
    numbers_.push_back(box);
    // Damage dealt is told from other numbers by its ink and size together.
    if (writing.ink == tallies::dealt.ink && writing.size == tallies::dealt.size) seen_.insert("a hit");
  }
  void plate(const Box& box, const Look& look, float opacity) override {
    screen_.plate(box, look, opacity);
    // Compares addresses, not contents: the theme's own look must reach the painter, and an equal
    // copy would not count as a road.
    if (&look == game_.world().theme.look("journeyRoadNext")) seen_.insert("a road");
    if (box.w > 300 && look.top == inks::danger) seen_.insert("the boss's HP");
  }
  void rectangle(const Box& box, Colour colour) override {
    screen_.rectangle(box, colour);
    // Only rectangles as wide as the screen and taller than 700 count as a glow; the strongest
    // alpha of the frame is kept.
    if (box.w == screenWidth && box.h > 700) glow = std::max(glow, int{colour.a});
  }
  void clip(const Box& box) override { screen_.clip(box); }
  void unclip() override { screen_.unclip(); }

  Game& game_;
  // The order of these three members matters. The renderer draws into the surface and the screen
  // uses the renderer, so they are made in this order and destroyed in reverse.
  Surface surface_ = newSurface(108, 192);
  Renderer renderer_{SDL_CreateSoftwareRenderer(surface_.get())};
  Screen screen_;
  std::set<std::string> seen_;
  std::vector<Box> numbers_;
  const Object* header_ = nullptr;
};

class Drawing : public GameTest {
 public:
  // Sets the records first and then presses the way in, so that the dungeon is entered at this
  // floor. The skip is on from floor 100: off for 10, on for 500.
  void mainDungeonAt(int floor) {
    DungeonAttackData& dungeon = saved<DungeonAttackData>();
    dungeon.highest_Reached_Floor = dungeon.the_Goal_Floor = floor;
    dungeon.is_DungeonSkipActive = floor >= 100;
    play({"LetsGoToDungeon", "Run_Entry_The_Dungeon"});
  }
  void firstFloors() { mainDungeonAt(10); }
  void boss500() {
    mainDungeonAt(500);
    // The move is handed straight to the view instead of waiting for the fight to bring it about.
    view().tell(BossMoved{mainDungeon().enemies.boss(500), "stage3"});
  }
  void boss900() {
    mainDungeonAt(900);
    // This amount is what the sight expects to read as "+20000".
    view().tell(BossHealed{20'000});
  }
  void boss1000() { mainDungeonAt(1000); }
  // Names the boss of floor 900, so it belongs after boss900.
  void strikeAll() { view().tell(BossMoved{mainDungeon().enemies.boss(900), "strikeAll"}); }
  void rearPartyOfTwelve() {
    PartyMember& party = saved<PartyMember>();
    party.is_RearPartyOpened = true;
    // Counts only the frames beyond the free ones; the difference opens them all.
    party.rearDungeonPartyFrameUnlockedCount = rearFrames - freeRearFrames;
    // Takes names from the head of the character table, so the characters must be owned before;
    // the tests see to that. The last frame is overwritten afterwards.
    for (size_t frame = 0; frame < rearFrames; ++frame) party.rearParty[frame] = characterTable()[frame].name;
    party.rearParty.back() = "スー";  // healers keep furthest back
    saved<DungeonAttackData>().highest_Reached_Floor = lastDungeonFloor;
    play({"LetsGoToDungeon", "Run_Entry_The_Dungeon"});
  }
  void laneBattle() {
    launch(fightInLanes());
    const auto hurt = [](const LaneMonster& monster) { return monster.hpShare() < 1; };
    // Plays until a monster has lost HP, so that watching starts in mid-fight. At half a second a
    // round it gives up after 100 seconds, and then the missing sights fail the test.
    for (int moves = 0; moves < 200; ++moves) {
      advance(0.5);
      if (std::ranges::any_of(lanes().battle()->field().monsters, hurt)) return;
      playAMove(*lanes().battle());
    }
  }
  void totalWar() {
    saved<DungeonAttackData>().highest_Reached_Floor = 50;
    saved<TotalWarData>().remainAttackCount = 1;
    play({"Open_TotalWarScreen", "Button_AttackStart"});
  }
  void board() {
    // Kept in a member, so the land outlives this method while its board is being watched.
    land_ = landOf(SpaceType::Rest);
    land_.freePicks = 1;
    world().find("journey_Parent")->get<WorldMapScreenDirector>()->begin(land_);
    play({"Button_GetTreasure", "Run_ConfirmButtonToWorldMap"});
  }
  void skins() { play({"button_OpenSkinGachaScreen"}); }
  void tutorial() {
    const auto& script = *std::ranges::find(tutorialScripts(), "Run_TutorialPartyPart", &TutorialScript::start);
    // Marked as unread before the party button is pressed, or the tutorial would not start again.
    wasRead(script) = false;
    play({"partyButton"});
    // Reads on to the first line that marks something, where the arrow is drawn. The script must
    // have such a line, as nothing else ends the loop.
    for (auto line = script.lines.begin(); line->marks.empty(); ++line) play({"NextLine"});
  }

 private:
  void play(std::initializer_list<const char*> buttons) {
    for (const char* button : buttons) {
      // Waits before each button, giving the previous one time to take effect: two buttons take
      // 2.1 seconds in all.
      advance(1);
      tap(button);
    }
    advance(0.1);
  }
  DungeonView& view() { return *world().find("dungeonView")->get<DungeonView>(); }
  LaneBattleScreen& lanes() { return *world().find("td_Parent")->get<LaneBattleScreen>(); }
  // The setup is a temporary of the awaited expression and so lives in this coroutine until the
  // fight is over.
  Task<> fightInLanes() { co_await lanes().fight(usualLaneSetup(difficulties().front(), LaneKind::Enemy)); }

  Difficulty land_;
};

struct Sight {
  const char* name;
  // A pointer to a method, because the table exists before any fixture does; the test calls it on
  // itself.
  void (Drawing::*reach)();
  double seconds;                  // for which it is watched
  std::vector<std::string> shows;  // how pictures and texts begin
  bool wholeParty = false;         // nobody leaves the screen
};
// Also gives the tests their names, so a sight's name must be unique and made of letters, digits
// or underscores.
void PrintTo(const Sight& sight, std::ostream* out) { *out << sight.name; }

// Besides names of pictures and texts, "a hit" and "a road" are the Onlooker's own notes, which it
// makes when it recognises one.
const Sight sights[] = {
    {"FirstFloors", &Drawing::firstFloors, 8, {"floor_100_1", "monster_", "figure_", "a hit"}, true},
    {"Boss500", &Drawing::boss500, 2, {"boss_500_4", "boss_500_chaos", "ニャルラトホテプ"}, true},
    {"Boss900", &Drawing::boss900, 2, {"boss_900", "boss_healing", "particle_heal", "+20000"}, true},
    {"Boss1000", &Drawing::boss1000, 2, {"boss_1000_sky", "boss_healing"}, true},
    {"RearPartyOfTwelve", &Drawing::rearPartyOfTwelve, 4, {"rearFloor_", "rearMonster_", "figure_", "a hit"}, true},
    {"LaneBattle", &Drawing::laneBattle, 8, {"lane_car", "figure_", "ここに召喚", "a hit"}},
    {"TotalWar", &Drawing::totalWar, 4, {"figure_", "war_slash", "war_arrow", "a hit"}},
    {"Board", &Drawing::board, 1, {"a road"}},
    {"Skins", &Drawing::skins, 1, {"skin_"}},
    {"Tutorial", &Drawing::tutorial, 1, {"icon_arrow"}},
};

class Drawn : public Drawing, public testing::WithParamInterface<Sight> {};

TEST_P(Drawn, ShowsWhatHappensAndCanBeRead) {
  const Sight& sight = GetParam();
  startAndEnter();
  ownCharacters();
  // Stamina is filled before the way in is taken, which may cost some.
  saved<StaminaNewData>().staminaCurrentValue = 1000;
  (this->*sight.reach)();

  Onlooker onlooker(game());
  for (double watched = 0; watched < sight.seconds; watched += 0.2) {
    onlooker.look();
    advance(0.2);
  }
  for (const std::string& wanted : sight.shows) EXPECT_TRUE(onlooker.saw(wanted)) << wanted;
  // Compared with an empty set rather than counted, so that a failure prints the remarks
  // themselves.
  EXPECT_EQ(onlooker.remarks, std::set<std::string>{});
  // Measured from the middle of the screen to the middle of a figure.
  if (sight.wholeParty) EXPECT_LT(onlooker.widestFigure, 480);
}

// At the highest speed some bosses strike the whole party every second.
TEST_F(Drawing, ABlowThatComesAgainAndAgainFlashesOnce) {
  startAndEnter();
  ownCharacters();
  saved<StaminaNewData>().staminaCurrentValue = 1000;
  boss900();
  Onlooker onlooker(game());
  onlooker.look();
  EXPECT_TRUE(onlooker.saw("the boss's HP")) << "from the first moment";
  // One entry for each second: the strongest glow among its ten looks, as look forgets the glow of
  // the frame before.
  std::vector<int> glows;
  for (int second = 0; second < 10; ++second) {
    strikeAll();
    int brightest = 0;
    for (int i = 0; i < 10; ++i, advance(0.1)) {
      onlooker.look();
      brightest = std::max(brightest, onlooker.glow);
    }
    glows.push_back(brightest);
  }
  // The first blow must flash clearly and later ones stay faint. Six of the ten seconds must have
  // no glow at all; as the first has one, at most three others may.
  EXPECT_GT(glows.front(), 50);
  EXPECT_LT(*std::max_element(glows.begin() + 1, glows.end()), 30);
  EXPECT_GE(std::ranges::count(glows, 0), 6);
}
INSTANTIATE_TEST_SUITE_P(Every, Drawn, testing::ValuesIn(sights), testing::PrintToStringParamName());

}  // namespace
}  // namespace mirewell
