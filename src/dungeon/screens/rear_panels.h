// The rear party in a fight: twelve small frames, and below them the chosen one's name, features and log.
#pragma once

#include "dungeon/screens/character_panels.h"
#include "frame/features.h"

namespace mirewell {

class RearSelectCharaController : public PartyPanels {
 public:
  void SelectCharaDataUpdate() { choose(frames->tapped()); }
  ACTIONS(SelectCharaDataUpdate)

  void update() override { showLevel(); }

 private:
  void layOut() override;
  void choose(size_t frame);
  void showLevel();
  const PartyFigure* figureIn(size_t frame) const;

  Wired<Rows> frames{this, "rearFrames_Battle"};
  Wired<Object> details{this, "rearCharacterPanel_Battle"};
  Wired<DamageLogText> log{this, "rearDamageLogText"};
  Wired<Text> total_Level_TMP{this, "total_Level_TMP"};
  Wired<Feature_Director> features{this};

  size_t activeFrame_ = 0;  // stays from run to run
};
COMPONENT(RearSelectCharaController);

}  // namespace mirewell
