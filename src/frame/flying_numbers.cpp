/*
 * Keeps a list of rising numbers and words, oldest first, and moves older ones up out of the way
 * of newer ones. A number's box is worked out from its age and push whenever it is needed, so text
 * and width must be set before it joins the list. New entries, grown sums and steps of time end in
 * makeRoom, which settles the places; drawing only reads them.
 */
#include "frame/flying_numbers.h"

#include <algorithm>

#include "core/number_text.h"

namespace mirewell {
namespace {

constexpr size_t mostNumbers = 24;  // more would hide the fight
constexpr float fadesFrom = 0.75f;  // of a number's time
constexpr float gap = 12, highestPush = 130;

bool meet(const Box& a, const Box& b) {
  return a.x < b.x + b.w && b.x < a.x + a.w && a.y < b.y + b.h && b.y < a.y + a.h;
}

}  // namespace

void FlyingNumbers::count(const Tally& kind, int64_t amount, Vec at, Summing summing) {
  // Age is a share of the flight, so it is turned back into seconds. Adding does not reset it, so
  // the time counts from a sum's first hit: with a flight of 0.8 s and 0.4 s for summing, an entry
  // of age 0.5 takes no more.
  const auto same = std::ranges::find_if(numbers_, [&](const Number& number) {
    return number.kind == kind && number.target == summing.target && number.age * flight_.seconds < summing.within;
  });
  if (same != numbers_.end()) {
    same->amount += amount;
    write(*same);
    return makeRoom();
  }
  Number number{kind, at, summing.target, amount};
  write(number);
  add(std::move(number));
}

void FlyingNumbers::say(const Tally& kind, std::string words, Vec at) {
  const float width = writtenWidth(words, kind.size);
  add({.kind = kind, .from = at, .text = std::move(words), .width = width});
}

void FlyingNumbers::add(Number number) {
  if (numbers_.size() >= mostNumbers) numbers_.erase(numbers_.begin());
  numbers_.push_back(std::move(number));
  makeRoom();
}

void FlyingNumbers::write(Number& number) const {
  number.text = number.kind.sign;
  number.text += number.amount <= flight_.longestInDigits ? std::to_string(number.amount) : numberText(number.amount);
  number.width = writtenWidth(number.text, number.kind.size);
}

bool FlyingNumbers::hasRoom(const Tally& kind, int64_t amount, Vec at) const {
  Number number{kind, at, 0, amount};
  write(number);
  // The whole strip the number would rise through, tested against where the others are now.
  const Box start = boxOf(number), way{start.x, start.y - flight_.rise, start.w, start.h + flight_.rise};
  return std::ranges::none_of(numbers_, [&](const Number& other) { return meet(way, boxOf(other)); });
}

void FlyingNumbers::fadeAll() {
  for (Number& number : numbers_) number.age = std::max(number.age, fadesFrom);
}

Box FlyingNumbers::boxOf(const Number& number) const {
  // Fast at first, then slowing: at age 0.5 a number has risen 0.875 of the way, 61.25 of 70.
  const float left = 1 - number.age, risen = flight_.rise * (1 - left * left * left);
  return around(number.from - Vec{0, risen + number.pushed}, {number.width + gap, number.kind.size});
}

void FlyingNumbers::move(float seconds) {
  for (Number& number : numbers_) number.age += seconds / flight_.seconds;
  std::erase_if(numbers_, [](const Number& number) { return number.age >= 1; });
  makeRoom();
}

// The older of two gives way upward, and goes when it has been pushed too far.
void FlyingNumbers::makeRoom() {
  constexpr float nudge = 6;
  // From the newest to the oldest, so each is compared with newer ones whose places are settled.
  // In steps of 6, a push of 126 still stays, while 132 is beyond 130 and removes the number.
  for (auto number = numbers_.rbegin(); number != numbers_.rend(); ++number) {
    const auto covers = [&](const Number& newer) {
      return newer.pushed <= highestPush && meet(boxOf(newer), boxOf(*number));
    };
    while (number->pushed <= highestPush && std::any_of(numbers_.rbegin(), number, covers)) number->pushed += nudge;
  }
  std::erase_if(numbers_, [](const Number& number) { return number.pushed > highestPush; });
}

void FlyingNumbers::draw(Painter& painter, Vec origin, float top) const {
  for (const Number& number : numbers_) {
    const Box box = boxOf(number);
    if (origin.y + box.y < top) continue;
    writeCentred(painter, number.text, origin + box.centre(), number.kind.size, number.kind.ink,
                 std::min(1.0f, (1 - number.age) / (1 - fadesFrom)));
  }
}

}  // namespace mirewell
