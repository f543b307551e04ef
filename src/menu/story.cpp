// The story tab: the prologue, the sisters' reunion, and every scene that the player has seen, to be seen again.
#include "engine/widgets.h"
#include "frame/dialogue.h"
#include "records/character_data.h"
#include "records/dungeon_attack_data.h"
#include "records/others_data.h"
#include "records/total_war_data.h"

namespace mirewell {
namespace {

// The flag is a template argument so that each case is a plain function, which fits the seen
// pointer; a lambda that captured the flag would not.
template <bool OthersData::*flag>
bool wasRead() {
  return saved<OthersData>().*flag;
}

// The result is used unchecked, so the character data must hold this name.
bool orielIsBack() { return saved<CharacterData>().GetCharacterDataWithName("オリエル")->is_Character_Get; }

// One scene that can be replayed. Its condition is a function rather than a value, because the
// table is constant while the records change as the player goes on.
struct Memory {
  const char *title, *picture;
  const char* replay;  // the operation that plays it
  bool (*seen)();
};
using O = OthersData;
// clang-format off
constexpr Memory memories[] = {
    {"プロローグ", "comic_village", "OpeningComicFromMenu", [] { return true; }},
    {"入口での出会い", "story_gate", "TutorialBeginningPartFromMenu", wasRead<&O::is_ReadTutorial_BeginningPart>},
    {"旅の支度", "home_background", "TutorialHomePartFromMenu", wasRead<&O::is_ReadTutorial_HomePart>},
    {"仲間を並べよう", "party_background", "TutorialPartyPartFromMenu", wasRead<&O::is_ReadTutorial_PartyPart>},
    {"ダンジョンへ", "floor_100", "TutorialDungeonAttackPartFromMenu", wasRead<&O::is_ReadTutorial_DungeonAttackPart>},
    {"総力戦", "totalWar_background", "TutorialTotalWarPartFromMenu", [] { return saved<TotalWarData>().is_TutorialRead; }},
    {"泉の裏側", "rearMirewell_background", "TutorialRearMirewellPartFromMenu", wasRead<&O::is_ReadTutorialRearMirewellPart>},
    {"食料生産のはじまり", "food_background", "TutorialFoodProductionStartingPartFromMenu",
     wasRead<&O::is_ReadTutorial_FoodProductionStartingPart>},
    {"みんなで食事", "camp_background", "TutorialFoodTabPartFromMenu", wasRead<&O::is_ReadTutorial_FoodTabPart>},
    {"1000層の果て", "story_throneOpen", "Floor1000StoryFromMenu", [] { return saved<DungeonAttackData>().is_Floor1000StoryRead; }},
    {"裏ダンジョン", "floor_700", "TutorialRearDungeonPartFromMenu", wasRead<&O::is_ReadTutorial_RearDungeonPart>},
    {"十二人の裏編成", "floor_900", "TutorialRearPartyPartFromMenu", wasRead<&O::is_ReadTutorial_RearPartyPart>},
    {"再会", "reunion_background", "Open_Reunion", orielIsBack},
};
// clang-format on

class StoryScreenDirector : public Component {
 public:
  // The tapped row counts in listed_, not in memories: with only the prologue and the reunion
  // seen, row 1 is the reunion, although it stands thirteenth in the table.
  void Replay() { object().act(listed_[rows_->tapped()]->replay); }
  Task<> Open_Reunion() {
    Dialogue reunion{.lines = reunionLines(), .skippable = true};
    reunionStoryCanvas->show();
    // Waits for the dialogue to end, so that the canvas is hidden only afterwards.
    co_await tell(std::move(reunion));
    reunionStoryCanvas->hide();
  }
  ACTIONS(Replay, Open_Reunion)

  void onEnable() override {
    // Emptied first, as each opening collects the scenes anew and would otherwise list them twice.
    listed_.clear();
    for (const Memory& memory : memories) {
      if (memory.seen()) listed_.push_back(&memory);
    }
    rows_->fill(listed_.size(), [&](Object& card, size_t i) {
      card.standFor(listed_[i]->title);
      present(card, {{"memoryTitle", listed_[i]->title}, {"memoryPicture", listed_[i]->picture}});
    });
    // The first number is at least 1, since the prologue counts as seen from the start: "1 / 13".
    present(object(), {{"memoryCount", std::to_string(listed_.size()) + " / " + std::to_string(std::size(memories))}});
  }

 private:
  Wired<Rows> rows_{this, "memories"};
  Wired<Object> reunionStoryCanvas{this, "reunionStoryCanvas"};
  // Points into the constant table, which outlives the screen, and keeps its order.
  std::vector<const Memory*> listed_;
};
COMPONENT(StoryScreenDirector);

}  // namespace
}  // namespace mirewell
