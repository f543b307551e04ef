// Shows the notices that wait, one after the other.
#pragma once

#include "engine/widgets.h"

namespace mirewell {

class NoticeWindow : public Component {
 public:
  void Close_Notice();
  ACTIONS(Close_Notice)
  void start() override;
  void onDestroy() override;

 private:
  void showFirst();
};
COMPONENT(NoticeWindow);

}  // namespace mirewell
