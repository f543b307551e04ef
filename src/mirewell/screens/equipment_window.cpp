// The window in which the selected character is dressed, and its half for equipment. The other half is in
// gem_pages.cpp.
#include "characters/battle_status.h"
#include "core/number_text.h"
#include "frame/character_profile.h"
#include "frame/question.h"
#include "mirewell/outfit.h"
#include "mirewell/screens/gear_page.h"
#include "mirewell/screens/item_tile.h"
#include "records/others_data.h"

namespace mirewell {
namespace {

// The position in this array is also the tab number, so the order has to match the tabs. The words
// themselves are written to the save: with one changed, a record that holds the old word would
// match nothing and open the first half.
constexpr std::array<const char*, 2> halves{"装備", "宝玉"};  // as the record remembers them

// On the party screen's button. An empty frame darkens it and closes the window.
class EquipmentButton : public Component {
 public:
  // The button obeys the same check at its own showing and at a change of selection, since the
  // follower simply runs onEnable again.
  void awake() override {
    selected_->follow(*this, [this] { onEnable(); });
  }
  void onEnable() override {
    const bool somebody = selected_->character() != nullptr;
    object().get<Button>()->setPressable(somebody);
    if (!somebody) window_->hide();
  }

 private:
  Wired<SelectedCharacter> selected_{this};
  Wired<Object> window_{this, "equipment_Parent"};
};
COMPONENT(EquipmentButton);

// Draws the wearer's face, name and stats above both halves. Being a GearPage, it runs refresh at
// each showing and again when another page calls changed(), so the numbers follow a piece put on
// or taken off elsewhere.
class EquipmentWindow : public GearPage {
 public:
  // The choice has to reach the record at once, because refresh selects the tab from there: the
  // next changed() would otherwise turn the window back to the earlier half.
  void Button_ChangeCanvas() {
    saved<OthersData>().openedEquipmentCanvasName = halves[halves_->selected()];
    saveSoon();
  }
  void Button_Open_HelpCanvas() { (halves_->selected() == 0 ? equipmentHelp_ : gemHelp_)->show(); }
  ACTIONS(Button_ChangeCanvas, Button_Open_HelpCanvas)

  // Nothing that was opened from here outlives the window.
  void onDisable() override {
    for (const auto& dialog : dialogs_->children()) dialog->hide();
    question_->object().hide();
  }

 private:
  void refresh() override {
    // Whatever is not the second word, an unset record included, opens the first half.
    halves_->select(saved<OthersData>().openedEquipmentCanvasName == halves[1] ? 1 : 0);
    const StatValues status = battleStatus(character());
    // The cast cuts the fraction off and does not round: 1234.9 goes to numberText as 1234.
    const auto whole = [](float value) { return numberText(static_cast<int64_t>(value)); };
    present(object(), {{"wearerFace", picture("face", character().row())},
                       {"wearerName", character().characterName},
                       {"wearerHp", whole(status.maxHp)},
                       {"wearerAttackName", statName(character().row(), StatKind::Attack)},
                       {"wearerAttack", whole(status.attack)},
                       {"wearerDefence", whole(status.defence)}});
  }

  Wired<Tabs> halves_{this, "equipmentHalves"};
  Wired<Object> dialogs_{this, "equipmentDialogs"};
  Wired<Object> equipmentHelp_{this, "helpEquipmentCanvas"}, gemHelp_{this, "gemHelpCanvas"};
  Wired<QuestionWindow> question_{this};
};
COMPONENT(EquipmentWindow);

// Keeps the frames and the list of pieces in step. listed_ holds piece numbers in row order, so a
// tapped row is an index into it. Putting on or taking off redraws without sorting; a new
// character, a new filter or a new showing sorts afresh.
class EquipmentScreenDirector : public GearPage {
 public:
  Task<> TapFrame();
  void TapFrameTab() { toggleFilter(frames_->tapped()); }
  void Button_AttachEquipment() {
    wearPiece(character(), listed_[list_->tapped()]);
    changed();
  }
  // Works on the piece and needs no character: takeOffPiece finds the wearer by the number.
  void Button_RemoveEquipment() {
    takeOffPiece(listed_[list_->tapped()]);
    changed();
  }
  ACTIONS(TapFrame, TapFrameTab, Button_AttachEquipment, Button_RemoveEquipment)

  void onDisable() override { sortedFor_.clear(); }

 private:
  void refresh() override;
  void sort();
  void showFrame(Object& cell, size_t frame, const std::vector<WellItem>& owned);
  void showRow(Object& row, const WellItem& piece);
  void filterBy(std::optional<size_t> frame);
  // With frame 2 chosen, a tap on frame 2 lifts the filter and shows all pieces; a tap on frame 3
  // moves the filter there.
  void toggleFilter(size_t frame) { filterBy(filter_ == frame ? std::nullopt : std::optional(frame)); }

  Wired<Rows> frames_{this, "gearFrames"}, list_{this, "equipment_ScrollView"};
  // Empty means pieces of every frame.
  std::optional<size_t> filter_;
  std::vector<int> listed_;  // keeps its order while pieces are put on and off, so that no row jumps from the finger
  // The name of the character for whom listed_ was ordered. Clearing it on hiding makes the next
  // refresh sort.
  std::string sortedFor_;
};
COMPONENT(EquipmentScreenDirector);

void EquipmentScreenDirector::refresh() {
  if (sortedFor_ != character().characterName) sort();
  const std::vector<WellItem> owned = equipmentWell().owned();
  // Numbers that are no longer owned must go before the rows are filled, because the row callback
  // below dereferences the lookup without a check.
  std::erase_if(listed_, [&](int number) { return !lookUp(owned, &WellItem::number, number); });
  frames_->fill(outfitFrames.size(), [&](Object& cell, size_t frame) { showFrame(cell, frame, owned); });
  list_->fill(listed_.size(),
              [&](Object& row, size_t i) { showRow(row, *lookUp(owned, &WellItem::number, listed_[i])); });
  // The two messages exclude each other: the second needs a well that has pieces and a filter that
  // matches none.
  present(object(), {{"noEquipment", owned.empty()}, {"noEquipmentOfType", listed_.empty() && !owned.empty()}});
}

void EquipmentScreenDirector::sort() {
  // Marked first, so that the refresh which follows in filterBy does not sort a second time.
  sortedFor_ = character().characterName;
  listed_ = wardrobe(character(), filter_);
  list_->object().get<Scroll>()->toTop();
}

void EquipmentScreenDirector::showFrame(Object& cell, size_t frame, const std::vector<WellItem>& owned) {
  const EquipmentDataModel* worn = pieceWorn(character(), frame);
  // What is worn is known as a record, while picture and rank come from the well's item; the
  // serial number joins them. Without a piece, the frame's own sign is shown with an empty rank.
  const WellItem* piece = worn ? lookUp(owned, &WellItem::number, worn->serialNumber) : nullptr;
  showItemTile(cell, piece ? piece->picture : outfitFrames[frame].picture, piece ? piece->rank : "");
  showFrameState(cell, outfitFrames[frame].type, filter_ == frame, !character().equipmentFrameUnlocked[frame]);
}

void EquipmentScreenDirector::showRow(Object& row, const WellItem& piece) {
  const bool worn = piece.wearer == character().characterName, fits = canWearPiece(character(), piece.number);
  showWellItem(row, piece);
  // Whoever wears it loses it, so the button names them.
  const std::string from = piece.wearer.empty() ? "" : "<size=22>" + piece.wearer + "から</size>\n";
  // Must come after showWellItem, which fills in the next level that is hidden here. Of the last
  // three entries exactly one is true: remove if this character wears it, attach if it fits,
  // otherwise the grey cover.
  present(row, {{"itemNext", false},
                {"button_AttachEquipment", from + "装着"},
                {"button_RemoveEquipment", worn},
                {"button_AttachEquipment", !worn && fits},
                {"attachGrayout", !worn && !fits}});
}

void EquipmentScreenDirector::filterBy(std::optional<size_t> frame) {
  filter_ = frame;
  sort();
  refresh();
}

Task<> EquipmentScreenDirector::TapFrame() {
  const size_t frame = frames_->tapped();
  // Frame and wearer are fixed before the first wait, so a tap or a change of selection during the
  // question cannot send the unlocking to another frame or character.
  CharacterModel& wearer = character();
  if (wearer.equipmentFrameUnlocked[frame]) co_return toggleFilter(frame);
  // A locked frame sets the filter and never toggles it, so the list behind the question shows the
  // pieces this frame would take.
  filterBy(frame);
  const Question question{.title = "装備枠の開放",
                          .picture = picture("face", wearer.row()),
                          .text = wearer.characterName + "の" + outfitFrames[frame].type + "装備枠を開放します",
                          .price = outfitFramePrice(wearer),
                          .funds = Funds::Earned,
                          .yes = "開放する"};
  // A refused question or a failed unlocking ends here, and the filter stays as set.
  if (!co_await ask(question) || !co_await unlockOutfitFrame(wearer, frame)) co_return;
  object().act("Run_SE_UnlockOption");
  changed();
}

}  // namespace
}  // namespace mirewell
