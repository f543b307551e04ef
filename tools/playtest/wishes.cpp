/*
 * Picks and makes a simulated player's purchases. The wishes of six modes are put in order by
 * their price in gold divided by their worth, and the first that can be paid without touching what
 * a better one is saving for is bought. fulfilWishes then asks all modes again, until nothing is
 * left to buy. Hearts that are missing count as the gold that they cost at the exchange, and buy
 * fetches them before it pays for the wish.
 */
#include "wishes.h"

#include "shop/trade.h"

namespace mirewell {
namespace {

Wishes allWishes(Regular& player) {
  Wishes wishes;
  for (const auto add :
       {wishForGrowth, wishForGoldDraws, wishAtTheWells, wishForBlueStoneGoods, wishForCamp, wishAtTheMarket}) {
    add(player, wishes);
  }
  return wishes;
}

// Currencies that share a bill with gold have to be weighed against it. The others only meet their own kind.
double inGold(Amount price) {
  const int64_t rate = price.kind == Currency::Heart       ? heartRate().given.count
                       : price.kind == Currency::Rokkahoju ? 50'000
                                                           : 1;
  return static_cast<double>(price.amount * rate);
}

double feltPrice(const Wish& wish) {
  double sum = 0;
  for (const Amount& price : wish.price) sum += inGold(price);
  // 9,000 gold at a worth of 2 feels like 4,500.
  return sum / wish.worth;
}

int64_t missingHearts(const Wish& wish) {
  const auto hearts = std::ranges::find(wish.price, Currency::Heart, &Amount::kind);
  return hearts == wish.price.end() ? 0 : std::max<int64_t>(hearts->amount - owned(Currency::Heart), 0);
}

// Hearts that are missing come from the exchange.
std::vector<Amount> billOf(const Wish& wish) {
  // Hearts in hand drop out of the bill. Of 10 hearts with 4 owned, it asks gold for 6.
  std::vector<Amount> bill = wish.price;
  std::erase_if(bill, [](Amount price) { return price.kind == Currency::Heart; });
  if (const int64_t hearts = missingHearts(wish)) bill.push_back({Currency::Gold, hearts * heartRate().given.count});
  return bill;
}

// What is short for a better wish is not spent on a lesser one.
const Wish* nextToBuy(const Wishes& wishes) {
  std::vector<std::pair<double, const Wish*>> order;
  for (const Wish& wish : wishes) order.emplace_back(feltPrice(wish), &wish);
  std::ranges::sort(order);
  std::set<Currency> savedUp;
  for (const auto& [felt, wish] : order) {
    const std::vector<Amount> bill = billOf(*wish);
    // If the best wish costs 500 gold and 300 are there, gold is saved up and later wishes for
    // gold are passed over, but one for stone alone can still be bought.
    if (std::ranges::any_of(bill, [&](Amount price) { return savedUp.contains(price.kind); })) continue;
    const size_t before = savedUp.size();
    for (const Amount& price : bill) {
      if (owned(price.kind) < price.amount) savedUp.insert(price.kind);
    }
    if (savedUp.size() == before) return wish;
  }
  return nullptr;
}

void buy(Regular& player, const Wish& wish) {
  if (const int64_t hearts = missingHearts(wish)) {
    player.turnTo("Exchange");
    atOnce(trade(quote(heartRate(), hearts)));
    player.tap(3);
  }
  player.turnTo(wish.mode);
  // A refusal has to stop the program, since fulfilWishes would pick the same wish again without
  // end.
  if (!wish.buy()) throw std::logic_error(std::string("the rules refused a wish of the mode ") + wish.mode);
  player.tap();
}

}  // namespace

void fulfilWishes(Regular& player) {
  while (true) {
    const Wishes wishes = allWishes(player);
    const Wish* next = nextToBuy(wishes);
    if (!next) return;
    buy(player, *next);
  }
}

std::optional<int64_t> cheapestWish(Regular& player, Currency currency) {
  std::optional<int64_t> cheapest;
  for (const Wish& wish : allWishes(player)) {
    const std::vector<Amount> bill = billOf(wish);
    // Hearts have left the bill by now, so a wish for hearts and gold counts under gold alone.
    if (wish.worth < 1 || bill.size() != 1 || bill.front().kind != currency) continue;
    cheapest = std::min(bill.front().amount, cheapest.value_or(bill.front().amount));
  }
  return cheapest;
}

}  // namespace mirewell
