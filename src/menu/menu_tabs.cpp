/*
 * Offers the tabs that have something to show, opens the one used last and saves the choice. Tab
 * numbers index both the pages and openTabs, so the two must keep the same order. The link lists
 * must have loaded before this is enabled, since an empty one takes its tab away.
 */
#include "menu/menu_tabs.h"

#include <algorithm>

#include "menu/link_list.h"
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
  std::vector<size_t> offered;
  for (size_t i = 0; i < std::size(openTabs); ++i) {
    const auto* links = tabs->page(i).get<LinkList>();
    const bool offers = !links || !links->empty();
    tabs->offer(i, offers);
    if (offers) offered.push_back(i);
  }
  // Rounds up to fit two rows: 7 tabs give 4 columns.
  strip->arrangement.columns = static_cast<int>(offered.size() + 1) / 2;
  const auto last = std::ranges::find_if(offered, [](size_t tab) { return saved<MenuData>().*openTabs[tab]; });
  // A tab that was open last but is no longer offered gives way to the first offered one.
  tabs->select(last == offered.end() ? offered.front() : *last);
}

Task<> Menu_TabDirector::remember(size_t tab) {
  MenuData& menu = saved<MenuData>();
  for (auto open : openTabs) menu.*open = open == openTabs[tab];
  if (menu.is_GuideScreen_Active) saved<OthersData>().mission(BookMission::LookGameGuide).cleared = true;
  co_await save();
}

}  // namespace mirewell
