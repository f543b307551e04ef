// A list of the player's characters that can be sorted and filtered. The scene file gives the row, with a CharacterTile
// and with the component that answers a tap on it:
//
//   <column components="Chara_List_Sort_Director">
//     <include file="frame/sort_bar.xml"/>
//     <list id="character_List" columns="7" rowSize="170">
//       <button components="CharacterTile ..." tap="..."><include file="frame/tile.xml"/></button>
//     </list>
//   </column>
#pragma once

#include <deque>
#include <functional>

#include "characters/character_order.h"
#include "engine/widgets.h"

namespace mirewell {

class Chara_List_Sort_Director : public Component {
 public:
  Chara_List_Sort_Director();

  // Who can be in the list at all; without this everyone can.
  void setMembers(std::function<bool(const CharacterModel&)> belongs) { belongs_ = std::move(belongs); }
  void refresh();  // reads the characters again; their order stays

  void onEnable() override { Initialize_RemoveAllSort(); }
  void Initialize_RemoveAllSort();
  const Actions& actions() const override;

 private:
  struct ListButton;
  static const std::vector<ListButton>& buttons();
  void press(const ListButton& button);
  void lightButtons();

  CharacterOrder order_{saved<CharacterData>()};
  std::function<bool(const CharacterModel&)> belongs_;
  Wired<Rows> character_List{this, "character_List"};
  std::deque<Wired<Button>> buttons_;
};
COMPONENT(Chara_List_Sort_Director);

}  // namespace mirewell
