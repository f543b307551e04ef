/*
 * Shows or hides an icon's children by a condition registered under its name. Conditions must be
 * registered before the icons are configured, as the name is looked up only then.
 */
#include "frame/notice_icon.h"

#include <map>

namespace mirewell {
namespace {

std::map<std::string, NoticeCondition>& conditions() {
  // Created at first use, so registrations during the program's start need no particular order.
  static std::map<std::string, NoticeCondition> all;
  return all;
}

}  // namespace

bool noticeWhile(const std::string& notice, NoticeCondition condition) {
  // The first condition for a name stays; a second one is dropped and gives false.
  return conditions().emplace(notice, condition).second;
}

void NoticeIcon::configure(Attributes& attributes) {
  const std::string name = attributes.text("notice");
  const auto found = conditions().find(name);
  if (found != conditions().end()) {
    condition_ = found->second;
  } else {
    attributes.fault("nothing says when \"" + name + "\" is to be seen");
  }
}

void NoticeIcon::update() {
  const bool seen = condition_ && condition_();
  for (const auto& child : object().children()) {
    if (child->switchedOn() != seen) child->show(seen);
  }
}

}  // namespace mirewell
