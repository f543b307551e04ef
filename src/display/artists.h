// Draws pictures on threads of their own, so that a screen full of new ones opens at once and they follow as they are
// done.
#pragma once

#include <chrono>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <string>
#include <thread>
#include <unordered_map>
#include <unordered_set>
#include <vector>

#include "display/surface.h"

namespace mirewell {

class Artists {
 public:
  explicit Artists(std::string folder);
  ~Artists();

  struct Order {
    std::string name;
    int width = 0, height = 0;
  };
  // Gives the picture ordered under this key once it is done; until then it is being drawn. An empty surface says that
  // it cannot be drawn.
  bool deliver(const std::string& key, const Order& order, Surface& drawn);

 private:
  using Time = std::chrono::steady_clock;
  struct Done {
    Surface picture;
    Time::time_point since;
  };

  void work();
  void forgetUnclaimed();

  std::string folder_;
  std::mutex lock_;
  std::condition_variable wake_;
  std::deque<std::pair<std::string, Order>> orders_;
  std::unordered_set<std::string> accepted_;
  std::unordered_map<std::string, Done> done_;
  bool closing_ = false;
  std::vector<std::thread> threads_;
};

}  // namespace mirewell
