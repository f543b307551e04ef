// The large figure of the home screen with its words, the window in which it is chosen, and the view without buttons.
#pragma once

#include "engine/widgets.h"
#include "frame/character_list.h"
#include "frame/skin_view.h"
#include "home/standing.h"
#include "home/training_area.h"

namespace mirewell {

class Standing_Chara_Change : public Component {
 public:
  void selectCharaName(const std::string& name);

  void Button_Chara_Words_Change();  // the next line, aloud
  void Button_SkinChange();          // the skin's next level
  ACTIONS(Button_Chara_Words_Change, Button_SkinChange)
  void onEnable() override;
  void onDisable() override { silence(); }

 private:
  void Sprite_Controll();
  void speak(const std::string& voice, float volume);
  void silence();

  Standing standing_;
  LineWalker walker_;
  std::string voice_;  // the one that spoke last
  double nextLevelChange_ = 0;
  Wired<SkinView> skin_{this, "standing_Skin"};
  Wired<Text> words_{this, "chara_Words_TMP"};
};
COMPONENT(Standing_Chara_Change);

// Four tabs over one list: who stands at home, and who trains at each scarecrow.
class HomeCharaChangeWindowDirector : public Component {
 public:
  void Button_StandingChara() { turnTo(std::nullopt); }
  void Button_TrainingChara_1st() { turnTo(Scarecrow::Left); }
  void Button_TrainingChara_2nd() { turnTo(Scarecrow::Center); }
  void Button_TrainingChara_3rd() { turnTo(Scarecrow::Right); }
  void Button_CharaName_Send();
  void Button_SkinName_Send();
  ACTIONS(Button_StandingChara, Button_TrainingChara_1st, Button_TrainingChara_2nd, Button_TrainingChara_3rd,
          Button_CharaName_Send, Button_SkinName_Send)
  void onEnable() override { turnTo(place_); }

 private:
  void turnTo(std::optional<Scarecrow> place);

  std::optional<Scarecrow> place_;  // none: the standing character
  Wired<Chara_List_Sort_Director> list_{this};
  Wired<Rows> characters_{this, "character_List"}, skins_{this, "homeSkins"};
  Wired<Standing_Chara_Change> standing_{this};
  Wired<TrainingExpDirector> training_{this};
};
COMPONENT(HomeCharaChangeWindowDirector);

class UIVisibilityManager : public Component {
 public:
  void HideAllUI() { showInterface(false); }
  void ShowAllUI() { showInterface(true); }
  void HideCharaWordsFrame() { chooseWords(false); }
  void ShowCharaWordsFrame() { chooseWords(true); }
  ACTIONS(HideAllUI, ShowAllUI, HideCharaWordsFrame, ShowCharaWordsFrame)
  void onEnable() override { showOwnParts(true); }

 private:
  void showInterface(bool on);
  void showOwnParts(bool on);
  void chooseWords(bool on);

  bool wordsWanted_ = true;  // while the interface is hidden
};
COMPONENT(UIVisibilityManager);

}  // namespace mirewell
