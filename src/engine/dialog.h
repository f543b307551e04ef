// A window: covers the whole screen wherever it stands in the tree, above those that were opened before it. Scene files
// write it as <window>; scenes/blocks/window.xml says what that can be told.
#pragma once

#include <string>

#include "engine/object.h"

namespace mirewell {

class Dialog : public Component {
 public:
  // Hides it, or runs the operation that its `back` names instead.
  void Close();
  ACTIONS(Close)
  // The phone's back button. A window without a way to close it stays.
  void goBack();

  void configure(Attributes& attributes) override;
  void awake() override;
  void onEnable() override;
  void onDisable() override;

 private:
  std::string back_;
  float layer_ = 0;
  bool closable_ = false, closesWhenAway_ = false;
};
COMPONENT(Dialog);

}  // namespace mirewell
