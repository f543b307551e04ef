/*
 * Three threads draw ordered pictures and keep each result until it is asked for again. deliver is
 * meant to be polled with the same key: the first call queues the order, later ones give false
 * until the surface lies in done_, and the call that finds it there takes it away. The key stays
 * in accepted_ from order to pick-up or expiry, so polling never queues it twice.
 */
#include "display/artists.h"

#include "display/pictures.h"
#include "engine/log.h"

namespace mirewell {
namespace {

constexpr int artists = 3;
constexpr std::chrono::seconds longestUnclaimed{3};

}  // namespace

Artists::Artists(std::string folder) : folder_(std::move(folder)) {
  for (int i = 0; i < artists; ++i) threads_.emplace_back([this] { work(); });
}

Artists::~Artists() {
  {
    const std::lock_guard guard(lock_);
    // Set under the lock, so that a thread between testing its condition and falling asleep cannot
    // miss the wake-up.
    closing_ = true;
  }
  wake_.notify_all();
  for (std::thread& thread : threads_) thread.join();
}

bool Artists::deliver(const std::string& key, const Order& order, Surface& drawn) {
  {
    const std::lock_guard guard(lock_);
    if (const auto found = done_.find(key); found != done_.end()) {
      drawn = std::move(found->second.picture);
      done_.erase(found);
      accepted_.erase(key);
      return true;
    }
    if (!accepted_.insert(key).second) return false;
    orders_.emplace_back(key, order);
  }
  wake_.notify_one();
  return false;
}

// An animation may have left the size in which it has ordered a picture.
void Artists::forgetUnclaimed() {
  const auto oldest = Time::now() - longestUnclaimed;
  std::erase_if(done_, [&](const auto& entry) {
    const bool goes = entry.second.since < oldest;
    if (goes) accepted_.erase(entry.first);
    return goes;
  });
}

// Each thread has its own copy of the pictures' sources and its own drawing memory, so they share nothing.
void Artists::work() {
  Pictures pictures(folder_);
  std::unique_lock guard(lock_);
  while (!closing_) {
    // The time limit lets idle threads drop unclaimed pictures even when no order comes.
    wake_.wait_for(guard, longestUnclaimed, [this] { return closing_ || !orders_.empty(); });
    forgetUnclaimed();
    if (closing_ || orders_.empty()) continue;
    const auto [key, order] = std::move(orders_.front());
    orders_.pop_front();
    guard.unlock();
    Surface drawn;
    try {
      drawn = pictures.draw(order.name, order.width, order.height);
    } catch (const std::exception& error) {
      logError(error.what());
    }
    guard.lock();
    // A failed drawing is stored too, as an empty surface; otherwise its key would stay in
    // accepted_ and deliver would give false for good.
    done_[key] = {std::move(drawn), Time::now()};
  }
}

}  // namespace mirewell
