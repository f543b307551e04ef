// The party screen: the player taps a character in the list, then the frame that the character shall take.
#pragma once

#include "characters/formation.h"
#include "characters/selection.h"
#include "engine/animation.h"
#include "engine/widgets.h"
#include "frame/character_list.h"
#include "frame/character_tile.h"
#include "frame/features.h"

namespace mirewell {

// Holds the windows in which a character grows. They stand over the list and leave the frames free, so that the player
// can go from one character to the next. Meanwhile a frame only selects: nobody joins or leaves the party.
class GrowthWindows : public Component {
 public:
  bool open() const;
  void closeAll();
  void close(const char* window);
};
COMPONENT(GrowthWindows);

// In the window of a limit break: the way to the exchange, while hearts are all that is missing.
class HeartShortage : public Component {
 public:
  void update() override;

 private:
  Wired<SelectedCharacter> selected{this};
  Wired<Object> toHeartExchange{this, "toHeartExchange"};
};
COMPONENT(HeartShortage);

class Party_Formation_Director : public Component {
 public:
  void turnTo(Formation::Side side);
  void refresh();  // shows the party and the hand as they are now

  // The player's taps on a frame and on a character of the list.
  void tapFrame(size_t frame);
  void pick(const std::string& character);
  const Formation& formation() const { return formation_; }

  void awake() override;
  void update() override;
  void No1_Formation_Is_True_Button() { usePreset(0); }
  void No2_Formation_Is_True_Button() { usePreset(1); }
  void No3_Formation_Is_True_Button() { usePreset(2); }
  void RemovePartyCharacter();
  ACTIONS(No1_Formation_Is_True_Button, No2_Formation_Is_True_Button, No3_Formation_Is_True_Button,
          RemovePartyCharacter)

 private:
  void usePreset(size_t preset);
  void lookAtFrame();
  void refreshFrames();
  void refreshButtons();

  Formation formation_{saved<PartyMember>(), saved<CharacterData>()};
  Wired<SelectedCharacter> selected{this};
  Wired<Feature_Director> feature_Director{this};
  Wired<Chara_List_Sort_Director> list{this};
  Wired<Rows> frontFrames{this, "charaFrame1stTo6th"}, rearFrames{this, "charaFrame1stTo12th"};
  Wired<Object> formationButtons{this, "formationButtons"}, removeParty{this, "removeParty"};
  Wired<Animator> removePartyText{this, "removePartyText"};
  Wired<GrowthWindows> growthWindows{this};
  Wired<Text> hint{this, "partyHint"};
};
COMPONENT(Party_Formation_Director);

// A frame of the party.
class CharaJoinParty : public Component {
 public:
  void show(size_t frame, const CharacterModel* member, bool focused);
  void update() override;
  void CharaJoinTheParty() { party->tapFrame(frame_); }
  ACTIONS(CharaJoinTheParty)

 private:
  size_t frame_ = 0;
  Wired<Party_Formation_Director> party{this};
  Wired<GrowthWindows> growthWindows{this};
  Wired<Object> frameGrayout{this, "frameGrayout"};
  Wired<Button> button_Unlock{this, "button_Unlock"};
};
COMPONENT(CharaJoinParty);

// A character in the list.
class Chara_Party_Organization : public Component {
 public:
  void update() override;
  void CharacterSelectButton();
  ACTIONS(CharacterSelectButton)

 private:
  const std::string& character() const { return object().get<CharacterTile>()->character(); }

  Wired<Party_Formation_Director> party{this};
  Wired<Object> charaSelected_BlueFrame{this, "charaSelected_BlueFrame"}, inPartyMark{this, "inPartyMark"};
  Wired<Animator> characterCard{this, "characterCard"};
};
COMPONENT(Chara_Party_Organization);

}  // namespace mirewell
