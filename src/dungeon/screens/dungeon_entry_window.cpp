/*
 * Lets the player choose goal, skip and party for the offered dungeon and shows whether the party
 * can enter. Every change of the choice ends in show(), which writes it to the widgets and marks
 * it as unsaved; update() saves it when no other save is under way. update() also looks for
 * changes made in other windows, such as the limitation, and corrects a goal that no longer fits
 * them.
 */
#include "dungeon/screens/dungeon_entry_window.h"

#include <algorithm>

#include "characters/formation.h"
#include "dungeon/screens/entry_fee.h"
#include "engine/world.h"
#include "records/character_data.h"

namespace mirewell {
namespace {

constexpr double settlingSeconds = 0.3;

std::span<const PartyFrame> party() { return partyFor(offeredDungeon()); }

const char* textOf(EntryAlert alert) {
  switch (alert) {
    case EntryAlert::fix_Floor_Alert:
      return "制限モードのあいだは、\n目標の階層が決まっています。\n変えるには、制限モードをオフにしてください。";
    case EntryAlert::skipFloorAlert:
      return "スキップで始まる階層より\n手前を目標にすることはできません。";
    case EntryAlert::skipAndLimitationAlert:
      return "階層スキップと制限モードは\n同時に使えません。";
    case EntryAlert::button_SkipAttentionMessage:
      return "階層スキップは、100層に着くと\n使えるようになります。";
    case EntryAlert::None:
      break;
  }
  return "";
}

}  // namespace

DungeonEntry Dungeon_Attack_Window_Controller::entry() {
  // Made anew for each call, so it works on the saved records as they are at that moment.
  return {saved<DungeonAttackData>(), saved<LimitationData>(), saved<OthersData>(), dungeon()};
}

void Dungeon_Attack_Window_Controller::onEnable() {
  const DungeonRules& rules = offeredDungeon();
  entryAlert->hide();
  present(object(), {{"entryTitle", rules.rear ? "迷宮の裏側へ" : "どこまで潜る？"},
                     {"limitationCard", dungeon().limitable},
                     {"button_OpenRearDungeonAttackInfoScreen", rules.rear},
                     {"presetButtons", !rules.rear}});
  // The range depends on the dungeon and has to be set before show() puts the slider on the goal.
  floorSelect_Slider->setRange(1, rules.lastFloor);
  show(entry().refresh());
  showParty();
}

void Dungeon_Attack_Window_Controller::ChangeDungeonSkipFloor() {
  entry().switchSkipFloor();
  changed(EntryAlert::None);
}

void Dungeon_Attack_Window_Controller::changed(EntryAlert alert) {
  // Each change rests the button again for 0.3 seconds. onEnable() calls show() directly, so
  // opening the window does not.
  button_EntryTheDungeon->rest(settlingSeconds);
  show(alert);
}

void Dungeon_Attack_Window_Controller::show(EntryAlert alert) {
  // None leaves an alert that is already open as it is.
  if (alert != EntryAlert::None) {
    entryAlertText->set(textOf(alert));
    entryAlert->show();
  }
  showChoice();
  // Only a mark: update() does the saving.
  unsaved_ = true;
}

void Dungeon_Attack_Window_Controller::showChoice() {
  // Read once, after the entry has made its changes. The picture's floor is the goal rounded up to
  // a hundred: 201 to 300 all give 300.
  const DungeonChoice choice = dungeon();
  floorSelect_Slider->set(choice.goal);
  // The goal's hundred is shown by its boss's floor, so that the picture rests while the slider moves.
  present(object(), {{"theGoalFloor_DungeonAttack_TMP", choice.goal},
                     {"consume_Stamina_Value_TMP", choice.price},
                     {"goalPicture", floorPicture(offeredDungeon(), (choice.goal + 99) / 100 * 100)},
                     {"checkMarkDungeonSkip", choice.skip},
                     {"skipFloorNumber_TMP", std::max(100, entry().lowestGoal())},
                     {"skipFloorMeaning", choice.skip             ? "層から開始"
                                          : choice.highest >= 100 ? "層まで飛べる"
                                                                  : "層から使える"},
                     {"skipChangeButton", entry().canSkipLower()},
                     {"check_Limitation", saved<DungeonAttackData>().is_Limitation_Enable}});
  showHighestFloor();
}

// The arrow points at the floor; its words follow as far as there is room between the two buttons.
void Dungeon_Attack_Window_Controller::showHighestFloor() {
  constexpr float margin = 0.06f;
  present(object(), {{"highest_Reached_Floor_TMP", dungeon().highest}});
  // The cast keeps the fraction: floor 250 of 1000 gives 0.25 of the slider's width.
  const float reached = static_cast<float>(dungeon().highest) / static_cast<float>(dungeon().lastFloor);
  Box &arrow = highestFloorArrow->place.at, &words = highest_Reached_Floor->place.at;
  arrow.x = reached - arrow.w / 2;
  // Words 0.4 wide would start at 0.8 for the last floor and are held at 0.66; near the first
  // floor they are held at -0.06. The limits stay in order only while the words are no wider than
  // 1.12.
  words.x = std::clamp(reached - words.w / 2, -margin, 1 + margin - words.w);
}

void Dungeon_Attack_Window_Controller::usePreset(size_t preset) {
  Formation(saved<PartyMember>(), saved<CharacterData>()).usePreset(preset);
  showParty();
  saveSoon();
}

void Dungeon_Attack_Window_Controller::showParty() {
  const int active = saved<PartyMember>().activePreset;
  const auto& buttons = presetButtons->children();
  for (size_t i = 0; i < buttons.size(); ++i) {
    // Goes over all buttons, so that the preset chosen before loses its look.
    buttons[i]->get<Plate>()->setLook(static_cast<int>(i) == active ? "tabOn" : "tab");
  }
  partyFaces->fill(party().size(), [&](Object& frame, size_t i) {
    // A frame may be empty, and its name may have no row; either leaves the face blank.
    const PartyFrame& name = party()[i];
    const CharacterRow* row = name ? characterRow(*name) : nullptr;
    // Frames past the open ones show the lock, and neither face nor name even if somebody is set
    // there.
    const bool open = i < openFramesFor(offeredDungeon());
    present(frame, {{"face", row && open ? picture("face", *row) : ""},
                    {"characterName", open ? name.value_or("") : ""},
                    {"frameLock", !open}});
  });
}

// The slider changes the choice at every step; one save at a time keeps up with it.
void Dungeon_Attack_Window_Controller::saveChoice() {
  // Clears the mark as it saves, so further updates do not save the same choice again.
  if (std::exchange(unsaved_, false)) saveSoon();
}

void Dungeon_Attack_Window_Controller::update() {
  // The limitation is set in a window above this one.
  present(object(), {{"limitation_Difficulty_TMP", saved<LimitationData>().total_Difficulty_Limitation()}});
  // Goes through changed(), so a goal corrected here rests the button and is saved like one that
  // the player set.
  if (entry().goalIsOutdated()) changed(entry().refresh());
  // While a save runs the mark stays, and the latest choice is saved after it.
  if (!SaveRecords::current().saving()) saveChoice();
  const int price = dungeon().price;
  const bool open = canEnter(price, saved<StaminaNewData>(), party());
  button_EntryTheDungeon->object().show(open);
  entry_Dungeon_Button_Grayout->show(!open);
  // Asks anyoneIn() just as MakeEntryPossible() does, so the words promise what the tap then
  // opens. An empty party comes before missing stamina.
  entryRefusal->set(anyoneIn(party())
                        ? "女神の加護が足りません（必要 " + std::to_string(price) + "）\nタップして回復する"
                        : "仲間がいません\nタップして編成する");
}

void Dungeon_Attack_Window_Controller::MakeEntryPossible() {
  if (anyoneIn(party())) {
    openStaminaRecovery();
  } else {
    Button_Open_Party_Canvas();
  }
}

}  // namespace mirewell
