// Where the lines of the log go: to the analytics, to the crash reports, or nowhere.
#include "core/game_logger.h"

#include <fstream>
#include <sstream>
#include <thread>

#include "game_test.h"
#include "records/currency_data.h"
#include "records/shop_data.h"

namespace mirewell {
namespace {

// Remembers what it is told. `broken` names a call that fails.
class RecordedDiagnostics final : public DiagnosticsServices {
 public:
  // Waits one step at a time until `ready` is set, so a test can hold the services back and let
  // them come later.
  Task<std::string> checkAndFixDependencies() override {
    while (!ready) co_await nextStep();
    co_return status;
  }
  void enableAnalytics() override { heard("enable"); }
  void setAnalyticsUserId(const std::string& id) override { heard("analytics user " + id); }
  void logEvent(const std::string& name, const std::vector<EventParameter>& parameters) override {
    // Keeps the value of the first parameter alone, so of a long message that was cut into several
    // parameters only the first 100 characters show up here.
    heard(name + ": " + parameters.front().value);
  }
  void setCrashReportUserId(const std::string& id) override { heard("crash user " + id); }
  void setCrashReportKey(const std::string& key, const std::string& value) override { heard(key + "=" + value); }
  void recordError(const std::string& text) override { heard("error " + text); }

  // Hands over the calls so far and empties the list, so each check sees just what came after the
  // one before.
  std::vector<std::string> news() { return std::exchange(calls, {}); }

  bool ready = true;
  std::string status = available, broken = "nothing";
  std::vector<std::string> calls;

 private:
  void heard(const std::string& call) {
    // Noted before the throw, so a call that fails is still seen by the test. With `broken` set to
    // "error", the call "error one" is listed and then throws.
    calls.push_back(call);
    if (call.starts_with(broken)) throw std::runtime_error("no connection");
  }
};

using News = std::vector<std::string>;

class GameLoggerTest : public GameTest {
 protected:
  void beforeTitle() override { world().root().get<AnalyticsServiceManager>()->services = services; }
  // The short advance lets the dependency check finish. The calls made by the start itself are
  // then thrown away, so that tests see their own lines only.
  void startReady() {
    start();
    advance(0.1);
    services->news();
  }

  std::shared_ptr<RecordedDiagnostics> services = std::make_shared<RecordedDiagnostics>();
};

TEST_F(GameLoggerTest, LinesGoWhereTheirFirstCharactersSay) {
  startReady();
  // Nobody has logged in, so the user id comes from this preference, and the lines mark it with
  // "(from_prefs)".
  phone().setPreference("gs2_account_user_id_cache", "U");
  saved<CurrencyExpData>().paid_RainbowCrystal = 70;
  saved<CurrencyExpData>().free_RainbowCrystal = 8;

  BacktraceLogger::LogWithRCValue("[ACTION][Summon] x");
  // Tagged lines become one event named after the first two tags, with the user and both balances
  // added to the text. The device log gets the same facts in other words.
  EXPECT_EQ(services->news(),
            News({"action_summon: [ACTION][Summon] x ユーザーID:U_(from_prefs) 虹結晶有償:70 無償:8"}));
  EXPECT_EQ(logged("[GL]ユーザーIDU_(from_prefs)のログ内容は：[ACTION][Summon] "
                   "x、虹結晶の有償残高は70、無償残高は8です。"),
            1u);

  BacktraceLogger::LogWithRCValue("broken");
  // A line without tags goes to the crash reports. User and balances are set as keys before the
  // error, so that they are attached when it is recorded.
  EXPECT_EQ(services->news(),
            News({"crash user U_(from_prefs)", "paid_rainbow_crystal=70", "free_rainbow_crystal=8", "error broken"}));

  // Lines logged without BacktraceLogger are sorted by the same tags but get no balances. The
  // logger's own lines begin with [GL] and are held back, or it would report on itself; plain
  // information is not sent either.
  logError("[ALERT][BackupFail] directly");
  logError("plain");
  logError("[GL] own");
  logInfo("chat");
  EXPECT_EQ(services->news(), News({"alert_backupfail: [ALERT][BackupFail] directly", "error plain"}));

  // The co_return that is never reached makes this lambda a coroutine. Without it the exception
  // would leave the call itself, before launch() had a task to watch.
  launch([]() -> Task<> {
    throw std::runtime_error("lost");
    co_return;
  }());
  EXPECT_EQ(services->news().back(), "error エラー詳細：std::runtime_error: lost");
  EXPECT_EQ(logged("lost"), 1u);
}

TEST_F(GameLoggerTest, EventsWaitForTheServicesAndErrorsDoNot) {
  services->ready = false;
  start();
  advance(0.1);
  GameLogger::current()->SetUserIdSafely("early");
  // Six more than the queue holds: the first 64 events are kept and 65 to 70 are dropped.
  for (int i = 1; i <= 70; ++i) logError("[ACTION][Tag]" + std::to_string(i));
  // Errors are not queued, so this one is missing from the news below.
  logError("lost");
  EXPECT_TRUE(services->calls.empty());

  services->ready = true;
  advance(0.1);
  const News news = services->news();
  // Three calls for setting up and 64 events. The user id given early is remembered and sent ahead
  // of the events, so that they belong to a known user.
  ASSERT_EQ(news.size(), 3u + 64u);
  EXPECT_EQ(News(news.begin(), news.begin() + 4),
            News({"enable", "crash user early", "analytics user early", "action_tag: [ACTION][Tag]1"}));
  EXPECT_EQ(news.back(), "action_tag: [ACTION][Tag]64");
}

TEST_F(GameLoggerTest, TheFirstFailureEndsAllSending) {
  startReady();
  services->broken = "error";
  logError("one");
  EXPECT_EQ(services->news(), News({"error one"}));
  // The failure is told once, in a [GL] line that is not sent itself. From then on errors, events
  // and user ids are all held back.
  EXPECT_EQ(logged("[GL][GameLogger] エンジンログフックでの送信失敗・以降無効化: no connection"), 1u);
  logError("two");
  BacktraceLogger::LogWithRCValue("[ACTION][Tag] three");
  GameLogger::current()->SetUserIdSafely("U");
  EXPECT_EQ(services->news(), News());
}

TEST_F(GameLoggerTest, NothingIsSentToServicesThatAreMissing) {
  services->status = "Missing";
  startReady();
  logError("one");
  logError("[ACTION][Tag] two");
  EXPECT_EQ(services->news(), News());
  EXPECT_EQ(logged("Missing"), 1u);
}

TEST_F(GameLoggerTest, ANewPlayerIsKnownFromTheFirstLogin) {
  startAndEnter();
  const News news = services->news();
  const std::string id = saved<ShopData>().gs2AccountUserID;
  const auto known = std::ranges::find(news, "analytics user " + id);
  ASSERT_NE(known, news.end());
  // The search begins at the id, so a connection event that came only before it would not count.
  EXPECT_TRUE(std::any_of(known, news.end(), [](auto& call) { return call.starts_with("action_connection"); }));
}

// Events reach the analytics on the main thread, and the records are only read there.
TEST_F(GameLoggerTest, AnyThreadMayLog) {
  startReady();
  phone().setPreference("gs2_account_user_id_cache", "U");
  logIdentity();
  std::thread([] { BacktraceLogger::LogWithRCValue("[ACTION][Tag] far"); }).join();
  // The thread has ended, yet nothing has been sent: the event waits for the next step of the main
  // thread, which also fills in the user.
  EXPECT_EQ(services->news(), News());
  advance(0.1);
  ASSERT_EQ(services->calls.size(), 1u);
  EXPECT_NE(services->calls[0].find("U_(from_prefs)"), std::string::npos);
}

TEST(GameLogger, NamesEventsByTheirFirstTwoTags) {
  // Two filled tags must stand side by side, or the event is "action_unknown". Letters become
  // small, and each other character becomes one underscore, so 召喚 gives two. A name that would
  // begin with a digit gets "a_" in front, and names end after 40 characters: 26 + 1 + 13 in the
  // last case.
  const std::pair<const char*, const char*> cases[] = {
      {"[ACTION][Summon] x", "action_summon"},
      {"[ALERT][SaveCorruption][ExistsData][", "alert_savecorruption"},
      {"[ACTION]", "action_unknown"},
      {"[ACTION][] x]", "action_unknown"},
      {"[ACTION] [Loading]", "action_unknown"},
      {"[][X]", "action_unknown"},
      {"", "action_unknown"},
      {"[1st][Tag] x", "a_1st_tag"},
      {"[Food Production][X]", "food_production_x"},
      {"[A][召喚]", "a___"},
      {"[abcdefghijklmnopqrstuvwxyz][abcdefghijklmnopqr]", "abcdefghijklmnopqrstuvwxyz_abcdefghijklm"},
  };
  for (const auto& [line, name] : cases) EXPECT_EQ(GameLogger::ExtractAnalyticsEventName(line), name) << line;
}

TEST(GameLogger, CutsLongLinesIntoThreeParameters) {
  const auto lengths = [](const std::string& line) {
    std::vector<size_t> all;
    for (const auto& [name, value] : GameLogger::BuildAnalyticsMessageParameters(line)) all.push_back(value.size());
    return all;
  };
  using Lengths = std::vector<size_t>;
  // An empty line still gives one parameter, with an empty value.
  EXPECT_EQ(lengths(""), Lengths({0}));
  EXPECT_EQ(lengths(std::string(250, 'x')), Lengths({100, 100, 50}));
  // The last 50 characters are dropped, as there is no fourth parameter.
  EXPECT_EQ(lengths(std::string(350, 'x')), Lengths({100, 100, 100}));
  std::string japanese;
  for (int i = 0; i < 150; ++i) japanese += "虹";
  // Each 虹 takes three bytes in UTF-8, so 100 characters are 300 bytes and the other 50 are 150.
  EXPECT_EQ(lengths(japanese), Lengths({300, 150})) << "characters, not bytes";
  EXPECT_EQ(GameLogger::BuildAnalyticsMessageParameters(japanese)[1].name, "message_2");
}

// --- the file that stands in for the services ------------------------------------------------------------------------

class DiagnosticsFile : public GameTest {
 protected:
  std::string path() const { return saveFolder() + "/diagnostics.log"; }
  static std::string content(const std::string& file) {
    std::stringstream text;
    text << std::ifstream(file).rdbuf();
    return text.str();
  }
};

TEST_F(DiagnosticsFile, HoldsALineForEachEventAndErrorAndIsPrivate) {
  start();
  advance(0.1);
  BacktraceLogger::LogWithRCValue("two\nlines");
  advance(0.1);
  // The line break in the message is written as a backslash and an n, so that one error stays one
  // line of the file.
  EXPECT_NE(content(path()).find("error free_rainbow_crystal=0 paid_rainbow_crystal=0 user=unknown two\\nlines\n"),
            std::string::npos);
  using std::filesystem::perms;
  EXPECT_EQ(std::filesystem::status(path()).permissions(), perms::owner_read | perms::owner_write);
}

TEST_F(DiagnosticsFile, KeepsOneOlderFile) {
  start();
  advance(0.1);
  // Five errors make 3,000,000 bytes, more than two files below 1,300,000 can hold, so the oldest
  // must have been dropped.
  for (int i = 0; i < 5; ++i) {
    logError(std::string(600'000, 'x'));
    advance(0.1);
  }
  EXPECT_LT(std::filesystem::file_size(path()), 1'300'000u);
  EXPECT_LT(std::filesystem::file_size(path() + ".old"), 1'300'000u);
}

TEST_F(DiagnosticsFile, ThatCannotBeWrittenIsLeftAlone) {
  start();
  advance(0.1);
  std::filesystem::remove(path());
  // A folder at this path makes opening the file for writing fail. Three errors follow, but the
  // log complains once.
  std::filesystem::create_directory(path());
  for (int i = 0; i < 3; ++i) {
    logError("one");
    advance(0.1);
  }
  EXPECT_EQ(logged("[GL][GameLogger]"), 1u);
}

}  // namespace
}  // namespace mirewell
