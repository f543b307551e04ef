// One panel for each member of the party: the face, the HP and a log of what the member does and suffers.
#pragma once

#include <vector>

#include "dungeon/run/dungeon_run.h"
#include "dungeon/run/log_texts.h"
#include "engine/text_layout.h"
#include "engine/widgets.h"

namespace mirewell {

// Shows as many lines from the top of a log as there is room for.
class DamageLogText : public Component {
 public:
  void configure(Attributes& attributes) override;
  void draw(Painter& painter) override;
  void set(const std::string& log);

 private:
  std::string text_;
  Writing writing_;
  TextBlock lines_;
  float width_ = 0;  // for which the lines were made; 0 when they are old
};
COMPONENT(DamageLogText);

// On the gauge and the mark of whatever stands for the figure.
void showHealth(const PartyFigure& figure, Gauge& hpBar, Object& fallen);

// Keeps the panels of a party up to date. How they are laid out is the affair of each dungeon's own.
class PartyPanels : public Component {
 public:
  void show(const DungeonRun& run);  // from its start, with empty logs
  void tell(const RunEvent& event);  // of the run's last step
  void follow();                     // once a step, after all events

 protected:
  virtual void layOut() = 0;  // calls `watch` for each member, in the order of the stage's party
  void watch(Object& panel);
  void showLog(size_t member, DamageLogText* place);  // null: nowhere
  const Stage& stage() const { return run_->stage(); }

 private:
  struct Panel {
    Text* hp;
    Gauge* bar;
    Object* fallen;
    Object* canGrow;
    DamageLogText* log = nullptr;
    RecordText text{longestBattleLog};
    bool changed = false;
  };
  const DungeonRun* run_ = nullptr;
  std::vector<Panel> panels_;  // by the place in the stage's party
};

// The front party's: a row for each member, each with its log.
class CharacterPanels_Battle : public PartyPanels {
 private:
  void layOut() override;
  Wired<Rows> rows{this};
};
COMPONENT(CharacterPanels_Battle);

}  // namespace mirewell
