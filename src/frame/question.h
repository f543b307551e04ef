// The one window that asks before something is done or paid:
//
//   const Question question{.title = "編成枠の解放", .text = "枠を増やしますか？", .price = {price}};
//   if (!co_await ask(question)) co_return;
//
// It pays nothing itself, but "yes" is dark while the price or a need is not covered. A question that is asked while
// another one is open comes first, and then the way leads back.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "economy/purse.h"
#include "engine/widgets.h"

namespace mirewell {

struct Change {  // a line "レベル　3 → 4"
  std::string what, now, next;
};

struct Need {
  std::string name, picture;
  int64_t needed = 0, owned = 0;
  bool lacking() const { return owned < needed; }
};

struct Question {
  std::string title = {}, picture = {}, text = {};
  std::vector<Change> changes = {};
  std::vector<Amount> price = {};
  Funds funds = Funds::All;
  std::function<std::vector<Need>()> needs = {};  // goods beside the price; asked again whenever they may have changed
  std::function<Task<>()> buyMissing = {};        // offered while a need is lacking
  std::string yes = "はい", no = "やめる";        // without a `no` it only tells
};

// False also when the window is closed in any other way, and in a scene without it.
Task<bool> ask(Question question);

class QuestionWindow : public Component {
 public:
  void Yes() { answer(true); }
  void No() { answer(false); }
  Task<> BuyMissing();
  ACTIONS(Yes, No, BuyMissing)

  Task<bool> ask(Question question);
  void update() override { showNeeds(); }
  void onDisable() override;

 private:
  struct Asked {
    Question question;
    std::optional<bool> answer;
  };
  void answer(bool yes);
  void showUppermost();
  void showNeeds();

  std::vector<std::shared_ptr<Asked>> asked_;
  Wired<Rows> changes_{this, "questionChanges"}, needs_{this, "questionNeeds"};
  Wired<Button> yes_{this, "questionYes"};
};
COMPONENT(QuestionWindow);

}  // namespace mirewell
