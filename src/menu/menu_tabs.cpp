#include "menu/menu_tabs.h"

#include <algorithm>

#include "menu/menu_data.h"
#include "menu/others_data.h"

namespace mirewell {
namespace {

// In the order of the scene file.
constexpr bool MenuModel::*openTabs[] = {
    &MenuModel::is_EventScreen_Active,           &MenuModel::is_SaveDataProtectionScreen_Active,
    &MenuModel::is_PushNoticeScreen_Active,      &MenuModel::is_GuideScreen_Active,
    &MenuModel::is_CustomerSupportScreen_Active, &MenuModel::is_CreditScreen_Active,
    &MenuModel::is_CollaborationScreen_Active,   &MenuModel::is_StoryScreen_Active};

}  // namespace

void Menu_TabDirector::awake() {
  tabs->onSelect([this](size_t tab) { launch(remember(tab)); });
}

void Menu_TabDirector::onEnable() {
  const MenuModel& menu = saved<MenuData>().menuData;
  const auto last = std::ranges::find_if(openTabs, [&](auto open) { return menu.*open; });
  tabs->select(last == std::end(openTabs) ? 0 : static_cast<size_t>(last - openTabs));
}

Task<> Menu_TabDirector::remember(size_t tab) {
  MenuModel& menu = saved<MenuData>().menuData;
  for (auto open : openTabs) menu.*open = open == openTabs[tab];
  bool& guideSeen = saved<OthersData>().othersData.is_Clear_LookGameGuide;
  if (menu.is_GuideScreen_Active && !std::exchange(guideSeen, true)) co_await save<OthersData>();
  co_await save<MenuData>();
}

}  // namespace mirewell
