#include "economy/purse.h"

#include <algorithm>
#include <limits>
#include <optional>
#include <stdexcept>
#include <variant>

#include "backend/connection_screens.h"
#include "backend/sign_in.h"
#include "core/currency.h"
#include "core/log_sink.h"
#include "economy/notice.h"
#include "economy/shop_data.h"
#include "economy/spending.h"
#include "engine/log.h"

namespace mirewell {
namespace {

constexpr int walletSlot = 0;

CurrencyExpModel& balances() { return saved<CurrencyExpData>().currencyExp; }

using Column = std::variant<int CurrencyExpModel::*, int64_t CurrencyExpModel::*>;

int64_t read(Column column) {
  return std::visit([](auto member) -> int64_t { return balances().*member; }, column);
}
void write(Column column, int64_t value) {
  std::visit(
      [value](auto member) {
        auto& balance = balances().*member;
        using Whole = std::remove_reference_t<decltype(balance)>;
        balance = static_cast<Whole>(std::clamp<int64_t>(value, 0, std::numeric_limits<Whole>::max()));
      },
      column);
}

struct CurrencyRow {
  Currency currency;
  const char* name;
  Column earned;
  const char* wallet = nullptr;  // the back end's namespace of what was bought
  Column bought{};
  bool mixes = false;  // a price may be paid with both at once
};
constexpr CurrencyRow currencyRows[] = {
    {Currency::RainbowCrystal, "虹結晶", &CurrencyExpModel::free_RainbowCrystal, "RainbowCrystal",
     &CurrencyExpModel::paid_RainbowCrystal, true},
    {Currency::Gold, "ゴールド", &CurrencyExpModel::freeGold, "Paid_Gold", &CurrencyExpModel::paid_gold, true},
    {Currency::OblivionMushroom, "忘却のキノコ", &CurrencyExpModel::freeOblivionMushroom, "Paid_OblivionMushroom",
     &CurrencyExpModel::paidOblivionMushroom},
    {Currency::DragonSand, "龍の砂", &CurrencyExpModel::freeDragonSand, "Paid_DragonSand",
     &CurrencyExpModel::paidDragonSand},
    {Currency::ProtectionStone, "スキル保護石", &CurrencyExpModel::freeProtectionStone, "Paid_ProtectionStone",
     &CurrencyExpModel::paidProtectionStone},
    {Currency::Stone, "魔石", &CurrencyExpModel::totalStone},
    {Currency::Exp, "経験値", &CurrencyExpModel::totalExp},
    {Currency::Heart, "限界ハート", &CurrencyExpModel::totalHeart},
    {Currency::Rokkahoju, "六花宝珠", &CurrencyExpModel::freeRokkahoju},
    {Currency::BlueSpriteStone, "碧霊石", &CurrencyExpModel::blueSpriteStone},
    {Currency::EvilDragonScale, "邪龍の鱗", &CurrencyExpModel::evilDragonScale},
    {Currency::EvilDragonFang, "邪龍の牙", &CurrencyExpModel::evilDragonFang},
    {Currency::EvilDragonSpiritStone, "邪龍の霊石", &CurrencyExpModel::evilDragonSpiritStone},
    {Currency::Rarity5SelectTicket, "★5選択券", &CurrencyExpModel::rarity5SelectTicket},
};
const CurrencyRow& rowOf(Currency currency) {
  return *std::ranges::find(currencyRows, currency, &CurrencyRow::currency);
}

// --- the wallets of the back end -------------------------------------------------------------------------------------

// Only this wallet's own free balance belongs to the player; the others have none.
bool countsFree(const CurrencyRow& row) { return row.currency == Currency::RainbowCrystal; }

int64_t bought(const CurrencyRow& row) { return row.wallet ? read(row.bought) : 0; }
int64_t inWallet(const CurrencyRow& row) {
  return bought(row) + (countsFree(row) ? balances().backendFree_RainbowCrystal : 0);
}
void copyWallet(const CurrencyRow& row, const Wallet& wallet) {
  write(row.bought, wallet.paid);
  if (countsFree(row)) balances().backendFree_RainbowCrystal = wallet.free;
}

Task<> readWallet(const CurrencyRow& row) {
  const auto wallet = co_await asPlayer([&row](BackendService& service, GameSession session) {
    return service.readWallet(row.wallet, std::move(session), walletSlot);
  });
  if (wallet) {
    copyWallet(row, *wallet);
    co_return;
  }
  BacktraceLogger::LogWithRCValue(wallet.message());
  if (wallet.trouble() == Trouble::Offline) showCommunicationError();
}

const bool readsWallets = onLogin(LoginTurn::Wallet, [](const Login& login) {
  if (login.reason != LoginReason::AppStart) return;
  for (const CurrencyRow& row : currencyRows) {
    if (!row.wallet) continue;
    copyWallet(row, {});  // what the file says may be long spent
    launch(readWallet(row));
  }
});

Task<Payment> withdraw(const CurrencyRow& row, int amount, std::string label) {
  const auto waiting = waitOverlay();
  const auto wallet = co_await asPlayer([&](BackendService& service, GameSession session) {
    return service.withdraw(row.wallet, std::move(session), walletSlot, amount, label);
  });
  if (wallet) {
    copyWallet(row, *wallet);
    co_return Paid;
  }
  BacktraceLogger::LogWithRCValue(
      fill("有償通貨消費の処理でエラーが発生しました。ユーザーID: {0}, エラー: {1}, 処理タイプ: {2}",
           {saved<ShopData>().shopDataModel.gs2AccountUserID, wallet.message(), label}));
  if (wallet.trouble() == Trouble::Offline) {
    showCommunicationError();
    co_return Offline;
  }
  // The wallet may hold less than was thought, after a purchase on another device.
  if (wallet.trouble() == Trouble::Short) co_await readWallet(row);
  showNotice("お支払いができませんでした。\n何も消費されていません。");
  co_return Refused;
}

// --- prices ----------------------------------------------------------------------------------------------------------

struct Split {
  int64_t wallet, earned;
};
// None when the player cannot pay the price.
std::optional<Split> split(const CurrencyRow& row, int64_t price) {
  const int64_t wallet = inWallet(row), earned = read(row.earned);
  if (wallet >= price) return Split{price, 0};
  if (row.mixes && wallet + earned >= price) return Split{wallet, price - wallet};
  if (earned >= price) return Split{0, price};
  return std::nullopt;
}

// "RCSummonOnce_WithFraction". A name that ends in the screen of the purchase keeps that end.
std::string withFraction(const std::string& label) {
  const size_t end = label.ends_with("_Party") || label.ends_with("_Battle") ? label.rfind('_') : label.size();
  return std::string(label).insert(end, "_WithFraction");
}

}  // namespace

const char* nameOf(Currency currency) { return rowOf(currency).name; }

Task<Payment> Purse::spend(Currency currency, int64_t price, std::string label) {
  if (price < 0) throw std::invalid_argument(label + " has a price below 0");
  const auto turn = co_await turns_.take();
  const CurrencyRow& row = rowOf(currency);
  const auto shares = split(row, price);
  if (!shares) {
    showNotice(fill("{0}が足りません。\n必要: {1}　所持: {2}",
                    {row.name, std::to_string(price), std::to_string(balance(currency))}));
    co_return Short;
  }
  if (shares->wallet > 0) {
    const int64_t paid = bought(row);
    const Payment payment = co_await withdraw(row, static_cast<int>(shares->wallet),
                                              paid > 0 && paid < price ? withFraction(label) : label);
    if (payment != Paid) co_return payment;
  }
  write(row.earned, read(row.earned) - shares->earned);
  launch(save<CurrencyExpData>());
  if (currency == Currency::RainbowCrystal) tellSpent(Spending::RainbowCrystals, static_cast<int>(price));
  co_return Paid;
}

void Purse::earn(Currency currency, int64_t amount) {
  const Column column = rowOf(currency).earned;
  write(column, read(column) + amount);
}

int64_t Purse::balance(Currency currency) const {
  const CurrencyRow& row = rowOf(currency);
  return inWallet(row) + read(row.earned);
}

bool Purse::covers(Currency currency, int64_t price) const { return split(rowOf(currency), price).has_value(); }

Purse& purse() {
  static Purse only;
  return only;
}

}  // namespace mirewell
