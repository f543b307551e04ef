/*
 * Splits each price between a back-end wallet and the balance earned in the game, and takes both
 * parts or neither. A payment merges its prices, waits for its turn, reads unknown wallets if they
 * could matter, checks that the offer and the funds still stand, withdraws the wallet part, and
 * only then subtracts the earned part. The wallet balances kept here are copies, which a
 * successful withdrawal or reading replaces. A login starts such a reading, and the same lock
 * keeps it from running during a payment.
 */
#include "economy/purse.h"

#include <algorithm>
#include <optional>
#include <stdexcept>

#include "backend/connection_screens.h"
#include "backend/sign_in.h"
#include "core/catalogue.h"
#include "core/log_sink.h"
#include "core/number_text.h"
#include "economy/notice.h"
#include "economy/spending.h"
#include "engine/log.h"
#include "records/currency_data.h"
#include "records/shop_data.h"

namespace mirewell {
namespace {

constexpr int walletSlot = 0;

// --- the wallets of the back end -------------------------------------------------------------------------------------

// Only this wallet's own free balance belongs to the player; the others have none.
bool countsFree(const CurrencyRow& row) { return row.currency == Currency::RainbowCrystal; }

// EarnedGold hides the wallet of gold alone, Earned hides them all. For the rainbow crystal the
// result is the bought and the back end's free balance together.
int64_t inWallet(const CurrencyRow& row, Funds funds) {
  if (!row.wallet || funds == Funds::Earned) return 0;
  if (funds == Funds::EarnedGold && row.currency == Currency::Gold) return 0;
  return row.bought.read() + (countsFree(row) ? saved<CurrencyExpData>().backendFree_RainbowCrystal : 0);
}

void copyWallet(const CurrencyRow& row, const Wallet& wallet) {
  row.bought.add(wallet.paid - row.bought.read());
  if (countsFree(row)) saved<CurrencyExpData>().backendFree_RainbowCrystal = wallet.free;
}

Deliveries deliveries() { return {saved<ShopData>().installation, saved<ShopData>().deliveredWithdrawal}; }

void report(const BackendError& error) {
  BacktraceLogger::LogWithRCValue(error.message);
  if (error.trouble == Trouble::Offline) showCommunicationError();
}

const bool opensWallets = onLogin(
    LoginTurn::Wallet, [](const Login& login) { launch(purse().openWallets(login.reason == LoginReason::AppStart)); });

// --- prices ----------------------------------------------------------------------------------------------------------

struct Split {
  int64_t wallet, earned;
};
// None when the player cannot pay the price.
std::optional<Split> split(const Amount& price, Funds funds) {
  const CurrencyRow& row = currencyRow(price.kind);
  const int64_t wallet = inWallet(row, funds), earned = row.earned.read();
  // For a price of 100: a wallet of 120 pays it all; 30 with 80 earned gives 30 and 70 if the row
  // mixes, and none if it does not; 30 with 150 earned gives 0 and 100 without mixing.
  if (wallet >= price.amount) return Split{price.amount, 0};
  if (row.mixes && earned >= price.amount - wallet) return Split{wallet, price.amount - wallet};
  if (earned >= price.amount) return Split{0, price.amount};
  return std::nullopt;
}

// Each currency once.
std::vector<Amount> summed(const Bill& bill) {
  // Two prices of 60 and 50 in one currency become 110. Checked apart, each would pass against a
  // balance of 80.
  std::vector<Amount> sums;
  for (const Amount& price : bill.price) {
    if (price.amount < 0) throw std::invalid_argument(bill.label + " has a price below 0");
    Amount* same = lookUp(sums, &Amount::kind, price.kind);
    same ? void(same->amount += price.amount) : sums.push_back(price);
  }
  return sums;
}

// "RCSummonOnce_WithFraction". A name that ends in the screen of the purchase keeps that end.
std::string withFraction(const std::string& label) {
  const size_t end = label.ends_with("_Party") || label.ends_with("_Battle") ? label.rfind('_') : label.size();
  return std::string(label).insert(end, "_WithFraction");
}

// Expects every price to pass split, since the result is dereferenced unchecked; spend makes sure
// of it under the same lock.
std::vector<Draft> draftsFor(const Bill& bill) {
  std::vector<Draft> drafts;
  for (const Amount& price : bill.price) {
    const int64_t share = split(price, bill.funds)->wallet;
    if (share == 0) continue;
    const CurrencyRow& row = currencyRow(price.kind);
    // 40 bought against a price of 100 marks the label; none bought, or enough, leaves it as it
    // is. Free crystals do not count here.
    const bool partly = row.bought.read() > 0 && row.bought.read() < price.amount;
    drafts.push_back({row.wallet, static_cast<int>(share), partly ? withFraction(bill.label) : bill.label});
  }
  return drafts;
}

}  // namespace

Task<> Purse::openWallets(bool anew) {
  const auto turn = co_await turns_.take();
  for (const CurrencyRow& row : currencyTable()) {
    if (!anew || !row.wallet) continue;
    copyWallet(row, {});  // what the file says may be long spent
    // Stays unknown until a reading succeeds, so a payment that lacks this currency tries again
    // first.
    unknown_.insert(row.currency);
  }
  co_await readUnknownWallets();
}

Task<> Purse::readUnknownWallets() {
  if (unknown_.empty()) co_return;
  // Comes before the readings, so that the balances read include what was returned.
  const auto returned = co_await asPlayer([](BackendService& service, GameSession session) {
    return service.returnUndelivered(std::move(session), deliveries());
  });
  if (!returned) co_return report(returned.error());
  // Walks over a copy, because a successful reading erases from the set.
  for (const Currency currency : std::set(unknown_)) {
    const CurrencyRow& row = currencyRow(currency);
    const auto wallet = co_await asPlayer([&row](BackendService& service, GameSession session) {
      return service.readWallet(row.wallet, std::move(session), walletSlot);
    });
    if (!wallet) {
      report(wallet.error());
      continue;
    }
    copyWallet(row, *wallet);
    unknown_.erase(currency);
  }
}

// The withdrawal's number reaches the disk with the goods. Until then the back end would give the money back.
Task<Payment> Purse::withdraw(const Bill& bill) {
  const std::vector<Draft> drafts = draftsFor(bill);
  // Nothing is drawn from a wallet: the earned balance pays alone, without the back end and
  // without a wait.
  if (drafts.empty()) co_return Paid;
  const auto rowOf = [](const Draft& draft) -> const CurrencyRow& {
    return *std::ranges::find_if(
        currencyTable(), [&](const CurrencyRow& row) { return row.wallet && row.wallet == draft.namespaceName; });
  };
  const auto waiting = waitOverlay();
  const auto withdrawal = co_await asPlayer([&](BackendService& service, GameSession session) {
    return service.withdraw(std::move(session), walletSlot, drafts, deliveries());
  });
  if (withdrawal) {
    for (size_t i = 0; i < drafts.size(); ++i) copyWallet(rowOf(drafts[i]), withdrawal->wallets[i]);
    saved<ShopData>().deliveredWithdrawal = withdrawal->number;
    co_return Paid;
  }
  BacktraceLogger::LogWithRCValue(
      fill("有償通貨消費の処理でエラーが発生しました。ユーザーID: {0}, エラー: {1}, 処理タイプ: {2}",
           {saved<ShopData>().gs2AccountUserID, withdrawal.message(), drafts.front().label}));
  if (withdrawal.trouble() == Trouble::Offline) {
    showCommunicationError();
    co_return Offline;
  }
  // A wallet may hold less than was thought, after a purchase on another device.
  if (withdrawal.trouble() == Trouble::Short) {
    for (const Draft& draft : drafts) unknown_.insert(rowOf(draft).currency);
    co_await readUnknownWallets();
  }
  showNotice("お支払いができませんでした。\n何も消費されていません。");
  co_return Refused;
}

Task<Payment> Purse::spend(Bill bill) {
  bill.price = summed(bill);
  // No other payment and no openWallets runs until this one returns. readUnknownWallets and
  // withdraw rely on the caller holding the lock and do not take it themselves.
  const auto turn = co_await turns_.take();
  const auto lacks = [&](const Amount& price) { return !split(price, bill.funds); };
  // Only a currency that is both lacking and unknown is worth a reading; a known short balance is
  // refused without the back end.
  if (std::ranges::any_of(bill.price,
                          [&](const Amount& price) { return lacks(price) && unknown_.contains(price.kind); })) {
    const auto waiting = waitOverlay();
    co_await readUnknownWallets();
  }
  // Asked after both waits, since the offer can end during either.
  if (bill.stillOffered && !bill.stillOffered()) co_return Lapsed;
  if (const auto lacking = std::ranges::find_if(bill.price, lacks); lacking != bill.price.end()) {
    showNotice(fill("{0}が足りません。\n必要 {1}　所持 {2}", {nameOf(lacking->kind), numberText(lacking->amount),
                                                              numberText(balance(lacking->kind, bill.funds))}));
    co_return Short;
  }
  // Fixed before the withdrawal, which changes the wallet copy. With a price of 100, a wallet of
  // 30, 200 earned and mixing, the earned part is 70; a split made after the wallet is emptied
  // would give 100.
  std::vector<Amount> earned;
  for (const Amount& price : bill.price) earned.push_back({price.kind, split(price, bill.funds)->earned});
  if (const Payment payment = co_await withdraw(bill); payment != Paid) co_return payment;
  for (const auto& [kind, amount] : earned) earn(kind, -amount);
  for (const auto& [kind, amount] : bill.price) {
    if (kind == Currency::RainbowCrystal) tellSpent(Spending::RainbowCrystals, static_cast<int>(amount));
  }
  saveSoon();
  co_return Paid;
}

Task<Payment> Purse::spend(Currency currency, int64_t price, std::string label, Funds funds) {
  return spend({.price = {{currency, price}}, .label = std::move(label), .funds = funds});
}

void Purse::earn(Currency currency, int64_t amount) { currencyRow(currency).earned.add(amount); }

// The sum can reach a price that covers refuses: 60 in the wallet and 60 earned give 120, yet
// without mixing neither pays 100.
int64_t Purse::balance(Currency currency, Funds funds) const {
  const CurrencyRow& row = currencyRow(currency);
  return inWallet(row, funds) + row.earned.read();
}

bool Purse::covers(Currency currency, int64_t price, Funds funds) const {
  return split({currency, price}, funds).has_value();
}

// Merges first, as spend does, so it also throws on a negative price.
bool Purse::covers(const Bill& bill) const {
  return std::ranges::all_of(summed(bill), [&](const Amount& price) { return split(price, bill.funds).has_value(); });
}

Purse& purse() {
  static Purse only;
  return only;
}

}  // namespace mirewell
