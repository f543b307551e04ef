// What the parts of the equipment window have in common: each shows the selected character, and is drawn again at
// every showing and whenever one of them has changed something.
#pragma once

#include "characters/selection.h"
#include "engine/widgets.h"

namespace mirewell {

class GearPage : public Component {
 public:
  void awake() override {
    selected_->follow(*this, [this] { GearPage::onEnable(); });
  }
  void onEnable() override {
    if (selected_->character()) refresh();
  }

 protected:
  virtual void refresh() = 0;
  void changed() { selected_->refresh(); }
  // The window is never open without one.
  CharacterModel& character() const { return *selected_->character(); }

  // Marks one cell of scenes/mirewell/frames.xml.
  static void showFrameState(Object& cell, const std::string& title, bool chosen, bool locked) {
    present(cell, {{"frameTab", title}, {"frameChosen", chosen}, {"frameLock", locked}});
    part<Plate>(cell, "frameTab").setLook(chosen ? "tabOn" : "tab");
  }

 private:
  Wired<SelectedCharacter> selected_{this};
};

}  // namespace mirewell
