// The gems' half of the equipment window: three frames that choose a kind, over the pages for fusing, forging and
// wearing it.
#include "core/number_text.h"
#include "engine/animation.h"
#include "engine/world.h"
#include "frame/balance_label.h"
#include "frame/question.h"
#include "mirewell/forge.h"
#include "mirewell/screens/gear_page.h"
#include "mirewell/screens/item_tile.h"

namespace mirewell {
namespace {

// For a gem of rank S this gives "Sランク".
std::string rankText(Gem gem) { return gem.row().rank + "ランク"; }

// Holds the chosen kind for all gem pages. They read it through GemPage::kind() and keep no copy,
// so after a tap changed() is enough to have them redraw for the new kind.
class GemScreenDirector : public GearPage {
 public:
  size_t kind() const { return kind_; }
  void TapFrame() {
    kind_ = frames_->tapped();
    changed();
  }
  void TapFrameTab() { TapFrame(); }
  ACTIONS(TapFrame, TapFrameTab)

  void start() override { pages_->select(forgePage); }

 private:
  static constexpr size_t forgePage = 1;

  void refresh() override {
    frames_->fill(gemKinds.size(), [&](Object& cell, size_t kind) {
      // The empty frame is drawn first and a worn gem over it, so a gem from the previous
      // character does not linger when this one wears none of the kind.
      showItemTile(cell, "frame_gem", "");
      for (const GemRank rank : gemRanksBestFirst) {
        if (const Gem gem{kind, rank}; gem.wornBy(character())) showGemTile(cell, gem);
      }
      showFrameState(cell, Gem{kind}.row().gemType, kind == kind_, false);
    });
  }

  Wired<Rows> frames_{this, "gearFrames"};
  Wired<Tabs> pages_{this, "gemPages"};
  size_t kind_ = 0;
};
COMPONENT(GemScreenDirector);

// For pages that depend on the chosen kind as well as on the character.
class GemPage : public GearPage {
 protected:
  size_t kind() const { return screen_->kind(); }

 private:
  Wired<GemScreenDirector> screen_{this};
};

// --- wearing ---------------------------------------------------------------------------------------------------------

// Opens when every copy is worn. Its swap begins with the opening and ends with the hiding.
class DetachScreenDirector : public GearPage {
 public:
  void open(Gem gem) {
    // The swap must exist before the object is shown, as refresh draws nothing without one.
    swap_.emplace(gem, character());
    object().show();
  }
  void Run_DetachGem() {
    // The candidates are asked for anew, and the tapped row is used as an index into them. This
    // relies on the order being the same as when refresh filled the rows.
    swap_->takeFrom(*swap_->candidates()[list_->tapped()]);
    changed();
  }
  ACTIONS(Run_DetachGem)

  void onDisable() override { swap_.reset(); }

 private:
  void refresh() override {
    if (!swap_) return;
    const Gem gem = swap_->gem();
    showGemTile(object(), gem);
    present(object(), {{"detachGemName", rankText(gem) + "　" + gem.row().gemType},
                       {"possessionCount_TMP", gemCountText(gem.owned())},
                       {"attachedCount_TMP", gemCountText(gem.worn())}});
    const auto candidates = swap_->candidates();
    list_->fill(candidates.size(), [&](Object& row, size_t i) {
      row.standFor(candidates[i]->characterName);
      present(row, {{"gemWearerFace", picture("face", candidates[i]->row())},
                    {"gemWearerName", candidates[i]->characterName},
                    {"detachedImage", candidates[i] == swap_->giver()}});
    });
  }

  Wired<Rows> list_{this, "gemWearers"};
  std::optional<GemSwap> swap_;
};
COMPONENT(DetachScreenDirector);

class AttachScreenDirector : public GemPage {
 public:
  void Button_RunAttachGem() {
    const Gem gem = listed_[list_->tapped()];
    // A false answer from wearGem leads to the list of wearers, where a copy can be taken from
    // somebody. Nothing has changed by then, so the pages are not redrawn in that case.
    wearGem(character(), gem) ? changed() : detach_->open(gem);
  }
  void Button_RunDetach() {
    takeOffGem(character(), kind());
    changed();
  }
  ACTIONS(Button_RunAttachGem, Button_RunDetach)

 private:
  void refresh() override {
    listed_.clear();
    // Rebuilt at each refresh, best rank first and without ranks of which no copy is owned.
    // Button_RunAttachGem reads the tapped row from the same vector.
    for (const GemRank rank : gemRanksBestFirst) {
      if (const Gem gem{kind(), rank}; gem.owned() > 0) listed_.push_back(gem);
    }
    list_->fill(listed_.size(), [&](Object& row, size_t i) { showRow(row, listed_[i]); });
    present(object(), {{"noGems", listed_.empty()}});
  }

  void showRow(Object& row, Gem gem) {
    showGemTile(row, gem);
    present(row, {{"gemEffect", gemEffectText(gem)},
                  {"possessionCount_TMP", gemCountText(gem.owned())},
                  {"attachedCount_TMP", gemCountText(gem.worn())},
                  {"button_AttachGem", !gem.wornBy(character())},
                  {"button_detachGem", gem.wornBy(character())}});
  }

  Wired<Rows> list_{this, "gemList"};
  Wired<DetachScreenDirector> detach_{this};
  std::vector<Gem> listed_;
};
COMPONENT(AttachScreenDirector);

// --- forging ---------------------------------------------------------------------------------------------------------

// Forges, and lets the gems come off the anvil one by one.
class ForgeLotteryDirector : public GemPage {
 public:
  Task<> forge(int count) {
    // Read before the wait, since the forging itself can raise the level and showResult has to
    // tell whether it did.
    const int levelBefore = forgeLevel();
    std::vector<Gem> gems = co_await forgeGems(kind(), count, world().random);
    if (gems.empty()) co_return;
    // Set before the showing, so that refresh prices the repeat button for the same number. After
    // a forging of ten, another ten are offered.
    count_ = count;
    object().show();
    // If the window was closed during the wait the show is skipped, but the gems are already
    // forged, so changed() runs either way.
    if (shown()) routine(showResult(std::move(gems), forgeLevel() > levelBefore));
    changed();
  }
  Task<> Button_OnMoreForge() { return forge(count_); }
  void Button_CloseForgeResult() {
    // The buttons are hidden while gems appear, so a tap in that time does not close the result.
    if (buttons_->shown()) object().hide();
  }
  ACTIONS(Button_OnMoreForge, Button_CloseForgeResult)

 private:
  static constexpr double strikingSeconds = 0.6, secondsPerGem = 0.15;

  void refresh() override {
    const Amount price = forgePrice(count_);
    part<PriceLabel>(object(), "oneMorePrice").set(price);
    part<Button>(object(), "button_OnMoreForge").setPressable(purse().covers(price.kind, price.amount));
  }

  // Takes the gems by value, because the routine goes on over many steps after forge has returned.
  // One gem lasts 0.6 + 0.15 = 0.75 seconds, ten last 0.6 + 10 × 0.15 = 2.1.
  Task<> showResult(std::vector<Gem> gems, bool levelRose) {
    const bool one = gems.size() == 1;
    Rows& tiles = one ? *single_ : *ten_;
    // Both sets are emptied, not just the one in use: after ten gems a single one would otherwise
    // appear beside the earlier tiles.
    single_->fill(0, {});
    ten_->fill(0, {});
    buttons_->hide();
    present(object(), {{"forgeLevelRose", false}});
    world().sounds->play(one ? "SE_ForgeOnce" : "SE_Forge10Time");
    anvil_->restart("forgeStrikes");
    co_await seconds(strikingSeconds);
    // Each round fills one tile more than the last, so the third shows gems 0 to 2 and throws
    // sparks for gem 2.
    for (size_t count = 1; count <= gems.size(); ++count) {
      tiles.fill(count, [&](Object& tile, size_t i) { showGemTile(tile, gems[i]); });
      sparks_->burst(gems[count - 1].rank <= GemRank::A ? 40 : 5);
      co_await seconds(secondsPerGem);
    }
    // The same part gets its words first and then its visibility, which hides it again if the
    // level did not rise.
    present(object(), {{"forgeLevelRose", "錬成Lv." + std::to_string(forgeLevel()) + " になりました！"},
                       {"forgeLevelRose", levelRose}});
    buttons_->show();
  }

  Wired<Rows> single_{this, "resultEffectOnce_Parent"}, ten_{this, "resultEffect10Time_Parent"};
  Wired<Object> buttons_{this, "forgeResultButtons"};
  Wired<Animator> anvil_{this, "forgeAnvil"};
  Wired<Particles> sparks_{this, "forgeSparks"};
  int count_ = 1;
};
COMPONENT(ForgeLotteryDirector);

class ForgeOfferRatioScreenDirector : public Component {
 public:
  void onEnable() override {
    levels_->fill(forgeLevels().size(), [&](Object& row, size_t i) {
      // The highlight compares addresses, not contents. It depends on currentForge() returning a
      // reference into the forgeLevels() table; a copy would never match.
      present(row, {{"rateLevel", levelText(static_cast<int>(i) + 1)},
                    {"highlightFrameCurrentForgeLevel", &forgeLevels()[i] == &currentForge()}});
      for (const GemRank rank : gemRanksBestFirst) {
        // Kind 0 serves here just to reach the letter of the rank, which completes the name of the
        // cell: "rateS" for S.
        present(row, {{"rate" + Gem{0, rank}.row().rank, percentText(forgeLevels()[i].chanceOf(rank))}});
      }
    });
  }

 private:
  // Chances are kept in thousandths: 25 becomes 2.5%, and 0 becomes a dash.
  static std::string percentText(int perMille) { return perMille == 0 ? "－" : shortestText(perMille / 10.0) + "%"; }

  Wired<Rows> levels_{this, "forgeRates"};
};
COMPONENT(ForgeOfferRatioScreenDirector);

class ForgeScreenDirector : public GemPage {
 public:
  Task<> Button_OpenConfirmForgeOnce() { return confirm(1); }
  Task<> Button_OpenConfirmForge10Time() { return confirm(10); }
  void Button_SelectRank() {
    // The tapped cell is an index into the same list from which showPreview fills the cells. The
    // preview concerns this page alone, so refresh is enough.
    previewed_ = currentForge().ranks()[ranks_->tapped()];
    refresh();
  }
  ACTIONS(Button_OpenConfirmForgeOnce, Button_OpenConfirmForge10Time, Button_SelectRank)

  void onEnable() override {
    // The level is raised before anything is drawn, and the 0 then makes refresh choose the best
    // rank again. This happens at a showing; a changed() from elsewhere calls GearPage::onEnable
    // directly and so keeps the rank the player has chosen.
    raiseForgeLevel();
    previewedAt_ = 0;
    GemPage::onEnable();
  }

 private:
  void refresh() override {
    // Stores the current level and compares the one it replaced. While both agree the chosen rank
    // stays; after a rise from 3 to 4 the preview jumps to the first rank of level 4.
    if (std::exchange(previewedAt_, forgeLevel()) != forgeLevel()) previewed_ = currentForge().ranks().front();
    showLevel();
    showPreview({kind(), previewed_});
    offer("button_OpenConfirmForgeOnce", 1);
    offer("button_OpenConfirmForge10Time", 10);
  }

  void showLevel() {
    const auto left = forgesToNextLevel();
    present(object(), {{"forgeLevel_TMP", "錬成Lv." + std::to_string(forgeLevel())},
                       {"needForgeCountForLevelUp_TMP",
                        left ? "あと" + std::to_string(*left) + "回で錬成LvUP" : "錬成レベルは最大です"}});
    // The gauge shows the part already done: with 50 forgings to the next level and 20 left it
    // stands at 1 - 20/50 = 0.6. The factor 1.0 keeps the division from being one of integers. At
    // the highest level nothing is left and it is full.
    part<Gauge>(object(), "forgeProgress").set(left ? 1 - 1.0 * *left / currentForge().forgesToNext : 1);
  }

  void showPreview(Gem gem) {
    present(object(), {{"selectGemImage", gemPicture(gem)},
                       {"selectGemRank_TMP", rankText(gem)},
                       {"selectGemType_TMP", gem.row().gemType},
                       {"selectGemEffect_TMP", gemEffectText(gem)}});
    const std::vector<GemRank> ranks = currentForge().ranks();
    ranks_->fill(ranks.size(), [&](Object& cell, size_t i) {
      showGemTile(cell, {gem.kind, ranks[i]});
      present(cell, {{"rankChosen", ranks[i] == gem.rank}});
    });
  }

  // Prices one button for its number of forgings and locks it when the purse does not cover that.
  void offer(const std::string& id, int count) {
    const Amount price = forgePrice(count);
    Button& button = part<Button>(object(), id);
    button.object().findComponent<PriceLabel>()->set(price);
    button.setPressable(purse().covers(price.kind, price.amount));
  }

  // Nothing is paid for the question; the forging begins after a yes, and its result window takes
  // over from there.
  Task<> confirm(int count) {
    const Question question{.title = "宝玉の錬成",
                            .picture = "forge_anvil",
                            .text = gemKinds[kind()].word + ("宝玉を" + std::to_string(count) + "回錬成しますか？"),
                            .price = {forgePrice(count)},
                            .yes = "錬成する"};
    if (co_await ask(question)) co_await lottery_->forge(count);
  }

  Wired<Rows> ranks_{this, "forgeRanks"};
  Wired<ForgeLotteryDirector> lottery_{this};
  GemRank previewed_ = GemRank::D;
  int previewedAt_ = 0;  // each opening and each new level begin with the best rank
};
COMPONENT(ForgeScreenDirector);

// --- fusing ----------------------------------------------------------------------------------------------------------

class FuseScreenDirector : public GemPage {
 public:
  void TurnLeft() { turn(-1, "gemsSlideRight"); }
  void TurnRight() { turn(1, "gemsSlideLeft"); }
  // melting_ has to be set before changed(), whose refresh would otherwise show the new count
  // while the effect still runs. A failed fusion returns before any of it.
  Task<> Run_FuseGem() {
    if (!co_await fuseGem(target())) co_return;
    world().sounds->play("SE_Fuse");
    melting_ = true;
    effect_->restart("FuseGemEffect");
    changed();
  }
  // Ends what Run_FuseGem began. The flag falls first, or the refresh below would skip the count
  // once more.
  void Run_FusedGemCountUpdate() {
    melting_ = false;
    part<Particles>(object(), "fuseSparks").burst(24);
    refresh();
  }
  ACTIONS(TurnLeft, TurnRight, Run_FuseGem, Run_FusedGemCountUpdate)

  void onDisable() override { melting_ = false; }
  void update() override { showNeeds(target()); }  // gold comes in while it is open

 private:
  // The ranks that can be fused, from the lowest up. D is not offered as a target.
  static constexpr std::array carousel{GemRank::C, GemRank::B, GemRank::A, GemRank::S};

  // Adding the size first lets a step to the left wrap round. From 0 with offset -1 it is (0 + 4 -
  // 1) % 4 = 3, so S stands left of C; from 3 with offset 1 it is 8 % 4 = 0.
  size_t placeAt(int offset) const { return (centre_ + carousel.size() + offset) % carousel.size(); }
  Gem target(int offset = 0) const { return {kind(), carousel[placeAt(offset)]}; }

  // The centre moves one way and the pictures slide the other: turning right brings the right
  // neighbour in, so everything glides left.
  void turn(int by, const char* motion) {
    centre_ = placeAt(by);
    carousel_->restart(motion);
    refresh();
  }

  void refresh() override {
    const Gem gem = target();
    present(object(), {{"leftGem", gemPicture(target(-1))},
                       {"centreGem", gemPicture(gem)},
                       {"rightGem", gemPicture(target(1))},
                       {"fuseGemName", rankText(gem) + "　" + gem.row().gemType}});
    // While the gem melts, the old count is simply left standing.
    if (!melting_) present(object(), {{"fusedGemCount_TMP", "所持 " + std::to_string(gem.owned())}});
    part(object(), "button_RunFuse").standFor(gem.row().key);
    showNeeds(gem);
  }

  void showNeeds(Gem gem) {
    const Gem lower = gem.lower();
    // The first need is gems of the next lower rank, measured by spare(), so worn copies do not
    // count. Material and gold follow, measured by earned funds alone.
    std::vector<Need> needs{{lower.row().name + "（未装着）", gemPicture(lower), gemsPerFusion, lower.spare()}};
    const FusionPrice price = fusionPrice(gem.rank);
    for (const auto& [currency, amount] : {price.material, price.gold}) {
      needs.push_back({nameOf(currency), pictureOf(currency), amount, purse().balance(currency, Funds::Earned)});
    }
    needs_->fill(needs.size(), [&](Object& row, size_t i) {
      present(row, {{"fuseNeedPicture", needs[i].picture},
                    {"fuseNeedName", needs[i].name},
                    {"fuseNeeded", numberText(needs[i].needed)},
                    {"fuseOwned", "所持 " + numberText(needs[i].owned)}});
      part<Text>(row, "fuseOwned").warn(needs[i].lacking());
    });
    // The button asks canFuse and does not go by the rows above, so a change to the needs shown
    // here does not change when fusing is allowed.
    part<Button>(object(), "button_RunFuse").setPressable(canFuse(gem));
  }

  Wired<Animator> carousel_{this, "gemCarousel"}, effect_{this, "fusedGemEffect"};
  Wired<Rows> needs_{this, "fuseNeeds"};
  size_t centre_ = 0;
  bool melting_ = false;  // the new gem is counted when it comes out of the light
};
COMPONENT(FuseScreenDirector);

}  // namespace
}  // namespace mirewell
