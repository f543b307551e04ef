// The index: all about one character on one screen. A finger held on a character's tile opens it. It changes nothing.
#pragma once

#include "engine/widgets.h"
#include "frame/features.h"
#include "records/character_data.h"

namespace mirewell {

class CharaIndexScreenDirector : public Component {
 public:
  void open(const CharacterModel& character);

  void Button_NextChara() { browse(true); }
  void Button_PrevChara() { browse(false); }
  void Button_StatusInfoChange();
  void Button_UIOff() { showWords(false); }
  void Button_UIOn() { showWords(true); }
  ACTIONS(Button_NextChara, Button_PrevChara, Button_StatusInfoChange, Button_UIOff, Button_UIOn)

 private:
  void browse(bool forward);
  void display(const CharacterModel& character);
  void displayStats();
  void displayOptions();
  void showWords(bool on);

  Wired<Feature_Director> features{this};
  Wired<Rows> stats_{this, "indexStats"}, options_{this, "indexOptions"};
  const CharacterModel* character_ = nullptr;
  bool is_GrowthCurveDisplay = false;
};
COMPONENT(CharaIndexScreenDirector);

// On a button with a CharacterTile and holdSeconds="1". A bar fills while the finger stays.
class CharaDataForIndex : public Component {
 public:
  void awake() override;

 private:
  const CharacterModel* character() const;
  Task<> fillBar();
  void letGo();

  Wired<CharaIndexScreenDirector> index{this, "charaIndex_Parent"};
  Wired<Gauge> longPressBarToIndex{this, "longPressBarToIndex"};
  Task<> pressing_;
};
COMPONENT(CharaDataForIndex);

}  // namespace mirewell
