// The menu's eight tabs, without those that have nothing to show. It opens on the one that was open last.
#pragma once

#include "engine/widgets.h"

namespace mirewell {

class Menu_TabDirector : public Component {
 public:
  void awake() override;
  void onEnable() override;

 private:
  Task<> remember(size_t tab);

  Wired<Tabs> tabs{this};
  Wired<Object> strip{this, "menuTabs"};
};
COMPONENT(Menu_TabDirector);

}  // namespace mirewell
