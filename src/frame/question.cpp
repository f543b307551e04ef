/*
 * Asks the player yes-or-no questions, which may lie on top of each other. Each call to ask adds
 * an entry and waits, step by step, until that entry has an answer; the window shows the uppermost
 * one and returns to the one below when it is answered. Hiding the window answers those still
 * waiting with no.
 */
#include "frame/question.h"

#include <algorithm>

#include "core/number_text.h"
#include "engine/world.h"

namespace mirewell {

Task<bool> ask(Question question) {
  auto* window = World::current().root().findComponent<QuestionWindow>();
  // Without a window in the scene the answer is no, so nothing is spent unasked.
  co_return window&& co_await window->ask(std::move(question));
}

Task<bool> QuestionWindow::ask(Question question) {
  // Shared between the list and this coroutine: answer takes the entry off the list before the
  // loop here has read the result.
  const auto asked = std::make_shared<Asked>(Asked{std::move(question), {}});
  asked_.push_back(asked);
  showUppermost();
  while (!asked->answer) co_await nextStep();
  co_return *asked->answer;
}

void QuestionWindow::answer(bool yes) {
  asked_.back()->answer = yes;
  asked_.pop_back();
  showUppermost();
}

void QuestionWindow::onDisable() {
  // The list is emptied first, then every question taken from it gets its no, so no caller is left
  // waiting.
  for (const auto& asked : std::exchange(asked_, {})) asked->answer = false;
}

Task<> QuestionWindow::BuyMissing() {
  // This share keeps the question alive if it is answered while the purchase runs.
  const auto asked = asked_.back();
  co_await asked->question.buyMissing();
}

void QuestionWindow::showUppermost() {
  if (asked_.empty()) return object().hide();
  const Question& q = asked_.back()->question;
  object().standFor(std::to_string(asked_.size()));  // the one below has buttons of its own
  present(object(), {{"questionTitle", q.title},
                     {"questionTitle", !q.title.empty()},
                     {"questionPicture", q.picture},
                     {"questionPicture", !q.picture.empty()},
                     {"questionText", q.text},
                     {"questionText", !q.text.empty()},
                     {"questionChanges", !q.changes.empty()},
                     {"questionYes", q.yes},
                     {"questionNo", q.no},
                     {"questionNo", !q.no.empty()}});
  part<Plate>(object(), "questionYes").setLook(q.no.empty() ? "quiet" : "go");
  changes_->fill(q.changes.size(), [&](Object& row, size_t i) {
    present(row, {{"what", q.changes[i].what}, {"now", q.changes[i].now}, {"next", q.changes[i].next}});
  });
  showNeeds();
  object().show();
}

void QuestionWindow::showNeeds() {
  if (asked_.empty()) return;
  const Question& q = asked_.back()->question;
  const std::vector<Need> goods = q.needs ? q.needs() : std::vector<Need>();
  std::vector<Need> all;
  for (const auto& [kind, amount] : q.price)
    all.push_back({nameOf(kind), pictureOf(kind), amount, purse().balance(kind, q.funds)});
  all.insert(all.end(), goods.begin(), goods.end());
  needs_->fill(all.size(), [&](Object& row, size_t i) {
    const Need& need = all[i];
    present(row, {{"needPicture", need.picture},
                  {"needName", need.name},
                  {"needed", numberText(need.needed)},
                  {"owned", need.lacking() ? "あと " + numberText(need.needed - need.owned)
                                           : "所持 " + numberText(need.owned)}});
    for (const char* label : {"needed", "owned"}) part<Text>(row, label).warn(need.lacking());
  });
  // Only goods bring up the button for buying what is missing. A lack of currency just keeps yes
  // from being pressed.
  const bool goodsLack = std::ranges::any_of(goods, &Need::lacking);
  present(object(), {{"questionNeeds", !all.empty()}, {"questionBuyMissing", goodsLack && q.buyMissing}});
  yes_->setPressable(!goodsLack && purse().covers({.price = q.price, .label = q.title, .funds = q.funds}));
}

}  // namespace mirewell
