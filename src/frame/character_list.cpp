/*
 * Turns presses on the sort and filter buttons into a new order, and fills the rows from it. One
 * table ties each operation to its button and its choice; the actions, the wired buttons and their
 * lights are all made from it. Each press changes order_, scrolls to the top and ends in
 * refresh(), which drops those who do not belong, fills the list and lights the buttons.
 */
#include "frame/character_list.h"

#include <variant>

#include "frame/character_tile.h"

namespace mirewell {

// The variant lets std::visit pick the overload of order_ for a sort or for a filter, so one table
// serves both.
struct Chara_List_Sort_Director::ListButton {
  std::string_view operation;
  const char* id;
  std::variant<CharacterOrder::Sort, CharacterOrder::Filter> choice;
};

const std::vector<Chara_List_Sort_Director::ListButton>& Chara_List_Sort_Director::buttons() {
  using Sort = CharacterOrder::Sort;
  using Filter = CharacterOrder::Filter;
  // Static, because the actions keep references to these entries.
  static const std::vector<ListButton> all{
      {"Sort_Rarity", "sort_Rarity", Sort::Rarity},
      {"Sort_Total_Level", "sort_Level", Sort::TotalLevel},
      {"Filter_Physics_Character", "filter_Physics", Filter::Physics},
      {"Filter_Magic_Character", "filter_Magic", Filter::Magic},
      {"Filter_Heal_Character", "filter_Heal", Filter::Heal},
      {"Filter_Avant_Garde_Character", "filter_Avantgarde", Filter::AvantGarde},
      {"Filter_Rearguard_Character", "filter_Rearguard", Filter::Rearguard},
  };
  return all;
}

Chara_List_Sort_Director::Chara_List_Sort_Director() {
  // The same order as the table: lightButtons() pairs both by index.
  for (const ListButton& button : buttons()) buttons_.emplace_back(this, button.id);
}

const Actions& Chara_List_Sort_Director::actions() const {
  // One list serves every instance, so an action takes the component it is called with and
  // captures no instance.
  static const Actions all = [] {
    Actions list;
    for (const ListButton& button : buttons()) {
      list.push_back({button.operation,
                      [&button](Component& self) { static_cast<Chara_List_Sort_Director&>(self).press(button); }});
    }
    return list;
  }();
  return all;
}

void Chara_List_Sort_Director::Initialize_RemoveAllSort() {
  order_.reset();
  character_List->object().get<Scroll>()->toTop();
  refresh();
}

void Chara_List_Sort_Director::press(const ListButton& button) {
  std::visit([&](auto choice) { order_.press(choice); }, button.choice);
  character_List->object().get<Scroll>()->toTop();
  refresh();
}

void Chara_List_Sort_Director::refresh() {
  auto characters = order_.characters();
  // Calling an empty std::function would throw, hence the test.
  if (belongs_) std::erase_if(characters, [&](const CharacterModel* character) { return !belongs_(*character); });
  character_List->fill(characters.size(),
                       [&](Object& row, size_t i) { row.get<CharacterTile>()->show(characters[i]); });
  lightButtons();
}

void Chara_List_Sort_Director::lightButtons() {
  for (size_t i = 0; i < buttons_.size(); ++i) {
    Object& button = buttons_[i]->object();
    const bool on = std::visit([&](auto choice) { return order_.on(choice); }, buttons()[i].choice);
    button.get<Plate>()->setLook(on ? "tabOn" : "tab");
    // Only a button with a "direction" part shows an arrow; when its choice is off, the text is
    // emptied so that no old arrow stays.
    if (Object* direction = button.find("direction")) {
      direction->get<Text>()->set(!on ? "" : order_.ascending() ? "▲" : "▼");
    }
  }
}

}  // namespace mirewell
