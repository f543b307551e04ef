// The small badge that says that something is waiting for the player. It comes and goes by itself:
//
//   <panel components="NoticeIcon" notice="noticeIconTotalWar" at="0.8 0 0.2 0.3">
//     <include file="frame/badge.xml"/>
//   </panel>
//
// and whoever knows when it is to be seen says so, at the program's start:
//
//   const bool battleLeft = noticeWhile("noticeIconTotalWar", [] { return saved<TotalWarData>()...; });
#pragma once

#include <string>

#include "engine/widgets.h"

namespace mirewell {

using NoticeCondition = bool (*)();
bool noticeWhile(const std::string& notice, NoticeCondition condition);

class NoticeIcon : public Component {
 public:
  void configure(Attributes& attributes) override;
  void onEnable() override { update(); }
  void update() override;

 private:
  NoticeCondition condition_ = nullptr;
};
COMPONENT(NoticeIcon);

}  // namespace mirewell
