#include "menu/menu_tabs.h"

#include <algorithm>

#include "records/menu_data.h"
#include "records/others_data.h"

namespace mirewell {
namespace {

// In the order of the scene file.
constexpr bool MenuData::*openTabs[] = {
    &MenuData::is_EventScreen_Active,           &MenuData::is_SaveDataProtectionScreen_Active,
    &MenuData::is_PushNoticeScreen_Active,      &MenuData::is_GuideScreen_Active,
    &MenuData::is_CustomerSupportScreen_Active, &MenuData::is_CreditScreen_Active,
    &MenuData::is_CollaborationScreen_Active,   &MenuData::is_StoryScreen_Active};

}  // namespace

void Menu_TabDirector::awake() {
  tabs->onSelect([this](size_t tab) { launch(remember(tab)); });
}

void Menu_TabDirector::onEnable() {
  const MenuData& menu = saved<MenuData>();
  const auto last = std::ranges::find_if(openTabs, [&](auto open) { return menu.*open; });
  tabs->select(last == std::end(openTabs) ? 0 : static_cast<size_t>(last - openTabs));
}

Task<> Menu_TabDirector::remember(size_t tab) {
  MenuData& menu = saved<MenuData>();
  for (auto open : openTabs) menu.*open = open == openTabs[tab];
  if (menu.is_GuideScreen_Active) saved<OthersData>().mission(BookMission::LookGameGuide).cleared = true;
  co_await save();
}

}  // namespace mirewell
