// The menu's tabs that are read: links, support, the guide and the story.
#include "core/game_logger.h"
#include "display/pictures.h"
#include "economy/purse.h"
#include "game_test.h"
#include "menu/link_list.h"
#include "records/character_data.h"
#include "records/shop_data.h"
#include "records/skin_data.h"
#include "start/folders.h"

namespace mirewell {
namespace {

// Enters the game, opens the menu at a named tab and checks what its links, pictures, stories and
// switches do. Links are handed to the screen as test data, and what the game would open or
// announce is read from the phone's own records. Tests that change who is owned or what is linked
// do so before the tab is opened, or open it again, because a tab shows what was true when it came
// up. Some tests call the functions behind the buttons directly, where no button is offered.
class MenuTabs : public GameTest {
 protected:
  void openTab(const std::string& name) {
    startAndEnter();
    openTabHere(name);
  }
  void openTabHere(const std::string& name) {
    tap("menuButton");
    tap("button_" + name + "Tab_Grayout");
    advance(0.3);
  }
  void openCollaboration(std::vector<WebLink> links) {
    startAndEnter();
    // Has to come before the menu opens: a page without a link that can be followed gets no tab to
    // tap.
    world().find("collaborationScreen_Parent")->get<LinkList>()->setLinks(std::move(links));
    openTabHere("Collaboration");
  }
  static int64_t crystals() { return purse().balance(Currency::RainbowCrystal); }
  void readToTheEnd() {
    // The limit of 20 lines ends the loop even if the dialogue never closes; the caller then sees
    // that it is still shown.
    for (int i = 0; i < 20 && shown("dialogue"); ++i) {
      advance(0.3);
      tap("NextLine");
      advance(0.1);
    }
  }
};

TEST_F(MenuTabs, ALinkPaysItsBonusOnce) {
  const WebLink link{.key = "YorraTwitter", .title = "ヨーラ", .address = "https://example.com/yorra"};
  openCollaboration({link});
  EXPECT_TRUE(shown("linkBonus"));
  tap("OpenLink");
  tap("OpenLink");
  EXPECT_EQ(phone().opened, std::vector(2, link.address));
  close();

  openCollaboration({link});
  EXPECT_FALSE(shown("linkBonus"));
  tap("OpenLink");
  // Three visits in two sessions, and 50 crystals in all: the bonus was saved with the first.
  EXPECT_EQ(crystals(), 50);
}

TEST_F(MenuTabs, ALinkWithoutAWebAddressIsNeitherOfferedNorFollowed) {
  std::vector<WebLink> links{{.key = "YorraTwitter", .title = "ヨーラ", .address = "https://example.com/yorra"}};
  // No address, a local file and something that reads like a command line option: none of them is
  // a web address.
  for (const char* address : {"", "file:///etc/passwd", "--help"}) {
    links.push_back({.key = "OfficialTwitter", .title = "公式", .address = address});
  }
  openCollaboration(links);
  // Starts at 1 to leave out the good link. The others have no button to tap, so they are followed
  // directly, which must open nothing and pay nothing.
  for (size_t i = 1; i < links.size(); ++i) followLink(links[i], saved<MenuData>(), phone());
  EXPECT_EQ(world().find("collaborationScreen_Parent")->findComponent<Rows>()->count(), 1u);
  EXPECT_TRUE(phone().opened.empty());
  EXPECT_EQ(crystals(), 0);
}

TEST_F(MenuTabs, APageWithNothingButDeadLinksHasNoTab) {
  startAndEnter();
  // The remembered tab no longer exists, so the menu has to fall back to another one instead of
  // opening on nothing.
  saved<MenuData>().is_EventScreen_Active = true;  // from when it had an address
  tap("menuButton");
  EXPECT_TRUE(shown("saveDataProtectionScreen_Parent"));
  EXPECT_FALSE(shown("button_EventTab_Grayout") || shown("button_CollaborationTab_Grayout"));
  tap("button_CreditTab_Grayout");
  EXPECT_TRUE(shown("linkTitle"));
  EXPECT_FALSE(shown("OpenLink"));
}

TEST_F(MenuTabs, AButtonThatIsALinkIsHiddenUntilItHasAnAddress) {
  openTab("SaveDataProtection");
  EXPECT_THROW(tap("Button_OpenOfficialHP_TakeOverDetails"), NotPossible);
  Object& button = *world().find("Button_OpenOfficialHP_TakeOverDetails");
  button.get<LinkButton>()->setLink({.address = "https://example.com/take-over"});
  tap("Button_OpenOfficialHP_TakeOverDetails");
  EXPECT_EQ(phone().opened, std::vector<std::string>{"https://example.com/take-over"});
}

TEST_F(MenuTabs, TheSupportFormIsFilledInAndEscapedOnce) {
  openTab("CustomerSupport");
  // The address already has a query and a fragment, so the note must be joined with & and put
  // before #top.
  world().root().findComponent<CustomerSupportDirector>()->setLinks(
      {{.key = "InquiryForm", .title = "窓口", .address = "https://example.com/f?a=1#top", .field = "note"}});
  // Holds characters that mean something in an address. The % has to become %25 once, so the %0a
  // typed here arrives as %250a and not as a line break.
  phone().setPreference(cachedUserId, "a&b=%0a #");
  // The levels are written one after the other without separators, zeros included: 1030006.
  saved<SkinData>().levels = {1, 0, 3, 0, 0, 0, 6};
  tap("OpenLink");
  const std::string& address = phone().opened.at(0);
  EXPECT_TRUE(address.starts_with("https://example.com/f?a=1&note=ID%3A" + saved<ShopData>().gs2AccountUserID +
                                  "%0APPID%3Aa%26b%3D%250a%20%23%0AOS%3A"))
      << address;
  EXPECT_TRUE(address.ends_with("%0AOther%3A1030006#top")) << address;
  EXPECT_EQ(address.find(saved<ShopData>().gs2AccountPass), std::string::npos);
}

TEST_F(MenuTabs, BeforeALoginSupportGetsWhatIsKnown) {
  start();
  // One form does not accept an ID of this length and says that none was obtained, while the other
  // passes it on as it is.
  saved<ShopData>().gs2AccountUserID = std::string(31, 'x');
  EXPECT_TRUE(supportNote({"InquiryForm", ""}, {}, phone()).starts_with("IDを取得できませんでした。\nPPID:なし\n"));
  EXPECT_TRUE(supportNote({"RequestForm", ""}, {}, phone()).starts_with("ID:xxx"));
}

TEST_F(MenuTabs, TheGuideGoesRoundThroughItsIndexAndHasItsPictures) {
  openTab("Guide");
  EXPECT_FALSE(shown("button_ArrowRight"));
  tap("OpenGuidePage#1");
  // Left from the first page leads to the index, as right from the last one does after the loop.
  tap("button_ArrowLeft");
  EXPECT_TRUE(shown("gameGuide_Parent"));

  Pictures pictures(gameFolder() + "/art");
  // The lambda calls itself for the children, so it needs a named function type that it can
  // capture by reference.
  const std::function<void(Object&)> look = [&](Object& object) {
    if (const auto* picture = object.get<Picture>())
      EXPECT_TRUE(pictures.draw(picture->name(), 8, 8)) << picture->name();
    for (const auto& child : object.children()) look(*child);
  };
  tap("OpenGuidePage#1");
  for (int page = 1; page <= 25; ++page) {
    EXPECT_EQ(text("guideNumber"), std::to_string(page) + " / 25");
    look(*world().find("guidePage"));
    tap("button_ArrowRight");
  }
  EXPECT_TRUE(shown("gameGuide_Parent"));
  tap("OpenGuidePage#1");
  world().key(World::Key::Back);
  EXPECT_TRUE(shown("gameGuide_Parent"));
}

TEST_F(MenuTabs, TheReunionIsOfferedOnceOrielIsBack) {
  openTab("Story");
  EXPECT_EQ(text("memories").find("再会"), std::string::npos);
  saved<CharacterData>().GetCharacterDataWithName("オリエル")->is_Character_Get = true;
  // Going to another tab and back brings the list up to date with the new character.
  tap("button_GuideTab_Grayout");
  tap("button_StoryTab_Grayout");
  // The reunion is the last entry, so the number of rows is also its number.
  tap("Replay#" + std::to_string(world().find("memories")->get<Rows>()->count()));
  EXPECT_EQ(text("dialogueText"), "ここは…。");
  readToTheEnd();
  EXPECT_FALSE(shown("reunionStoryCanvas"));
  EXPECT_TRUE(shown("storyScreen_Parent"));
}

TEST_F(MenuTabs, TheStaminaReminderFollowsItsSwitchAtOnce) {
  openTab("PushNotice");
  purse().earn(Currency::MaxStamina, 10);
  // A negative amount spends. With the maximum raised and 20 gone, stamina is below full and there
  // is a moment to announce.
  purse().earn(Currency::Stamina, -20);
  tap("StaminaPushNotice");
  ASSERT_EQ(phone().notifications.size(), 1u);
  EXPECT_EQ(phone().notifications.begin()->second.text, "女神の加護が全回復したよ！");
  tap("StaminaPushNotice");
  EXPECT_TRUE(phone().notifications.empty());
}

TEST_F(MenuTabs, TheTrainingReminderIsOnlyForWhoIsAway) {
  openTab("PushNotice");
  tap("ScarecrowPushNotice");
  // Leaving the game sets the reminder for a day later, 86,400 seconds, and coming back withdraws
  // it.
  world().toBackground();
  ASSERT_EQ(phone().notifications.size(), 1u);
  EXPECT_EQ(phone().notifications.begin()->second.text, "皆の訓練が終わったよ！！");
  EXPECT_EQ(phone().notifications.begin()->second.when, world().clock.now() + 86'400 * msPerSecond);
  world().toFront(1);
  EXPECT_TRUE(phone().notifications.empty());
}

}  // namespace
}  // namespace mirewell
