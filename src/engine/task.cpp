/*
 * Suspends coroutines in lists and resumes them when their time, a pool result or a lock turn
 * comes. A time or step wait registers itself in the game, real or step list; Tasks::step moves
 * the due ones to due_ and resumes them one by one. Slow work travels to the pool thread through
 * asked and comes back through finished as a callback that collect runs. The pool's mutex guards
 * those two lists; the wait lists and launched tasks have no lock and belong to the main thread.
 */
#include "engine/task.h"

#include <cxxabi.h>

#include <algorithm>
#include <condition_variable>
#include <limits>
#include <typeinfo>

#include "engine/clock.h"
#include "engine/log.h"

namespace mirewell {
namespace {

Tasks* currentTasks = nullptr;

// A wait ends at the first step at or after its time; this much earlier still counts as that time.
constexpr double roundingSlack = 1e-6;

std::string readable(const std::type_info& type) {
  int status = 0;
  const std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(type.name(), nullptr, nullptr, &status),
                                                    std::free);
  return name ? name.get() : type.name();
}

}  // namespace

std::string describe(const std::exception_ptr& failure, bool inFull) {
  try {
    std::rethrow_exception(failure);
  } catch (const std::exception& error) {
    return (inFull ? readable(typeid(error)) + ": " : "") + error.what();
  } catch (...) {
    return "unknown failure";
  }
}

Waiting::~Waiting() {
  if (queue_) queue_->erase(place_);
}

// One thread does the slow work in the order it was asked for: saves of a record never overtake each other.
struct Tasks::Pool {
  struct Job {
    std::function<void()> work, back;
  };
  std::mutex lock;
  std::condition_variable wake, idle;
  std::deque<Job> asked;
  std::deque<std::function<void()>> finished;
  bool busy = false, stopping = false;
  // Declared last because the thread starts as soon as it is built and uses the members above.
  std::thread thread{[this] { run(); }};

  // Returns when all that was asked for is done.
  void stop() {
    {
      const std::lock_guard guard(lock);
      stopping = true;
    }
    wake.notify_one();
    thread.join();
  }

  void run() {
    std::unique_lock guard(lock);
    while (true) {
      wake.wait(guard, [this] { return stopping || !asked.empty(); });
      // With nothing asked, the wait ends only for stopping, so work still queued at that time is
      // done first.
      if (asked.empty()) return;
      Job job = std::move(asked.front());
      asked.pop_front();
      busy = true;
      guard.unlock();
      job.work();
      job.work = nullptr;
      guard.lock();
      busy = false;
      finished.push_back(std::move(job.back));
      if (asked.empty()) idle.notify_all();
    }
  }
};

Tasks::Tasks(Clock& clock) : clock_(clock), pool_(std::make_unique<Pool>()) { currentTasks = this; }

Tasks::~Tasks() {
  // Destroying launched work can release a held lock turn, which calls Tasks::current(), so
  // currentTasks is cleared last.
  stop();
  pool_->stop();
  currentTasks = nullptr;
}

Tasks& Tasks::current() { return *currentTasks; }

namespace {

Task<> watched(Task<> task, std::function<void(const std::exception_ptr&)> onFailure) {
  std::exception_ptr failure;
  try {
    co_await task;
  } catch (...) {
    failure = std::current_exception();
  }
  if (failure) onFailure(failure);
}

}  // namespace

Task<> logged(Task<> task) { return watched(std::move(task), logFailure); }

void logFailure(const std::exception_ptr& failure) { reportFailure("エラー詳細：" + describe(failure, true)); }

void Tasks::launch(Task<> task) { runOn(logged(std::move(task))); }

void Tasks::launch(Task<> task, std::function<void(const std::string&)> onFailure) {
  runOn(watched(std::move(task), [onFailure = std::move(onFailure)](const std::exception_ptr& failure) {
    onFailure(describe(failure));
  }));
}

void Tasks::runOn(Task<> task) {
  // A task starts when it is called, so after stop it has already run to its first wait and is
  // destroyed on return.
  if (!stopped_) launched_.push_back(std::move(task));
}

void Tasks::stop() {
  stopped_ = true;
  launched_.clear();
}

bool Tasks::busy() const { return !std::ranges::all_of(launched_, &Task<>::done); }

void launch(Task<> task) { Tasks::current().launch(std::move(task)); }

void Tasks::end(Task<> task) {
  // A running coroutine must not be destroyed, so the task is parked until resume has unwound.
  // With nothing running, it ends on return.
  if (running_) ended_.push_back(std::move(task));
}

void Tasks::resume(std::coroutine_handle<> work) {
  ++running_;
  work.resume();
  if (--running_ > 0) return;
  // Nested calls count 1, 2, 1, 0, and only the outermost frees the parked tasks. They leave
  // ended_ first, so their destructors find it empty.
  const auto ended = std::exchange(ended_, {});
}

void Tasks::step() {
  collect();
  resumeDue(step_, clock_.realSeconds());
  resumeDue(game_, clock_.gameSeconds());
  resumeDue(real_, clock_.realSeconds());
  launched_.remove_if([](const Task<>& task) { return task.done(); });
}

void Tasks::endRealWaits() { resumeDue(real_, std::numeric_limits<double>::infinity()); }

void Tasks::wait(Waiting& waiting, std::coroutine_handle<> work, Queue queue, double seconds) {
  waiting.work_ = work;
  // Begun at game time 10, a wait of 0.9 seconds is due at 10.899999, so a clock rounded to
  // 10.8999995 already ends it.
  if (queue == Queue::Game) waiting.due_ = clock_.gameSeconds() + seconds - roundingSlack;
  if (queue != Queue::Game) waiting.due_ = clock_.realSeconds() + seconds - roundingSlack;
  waiting.queue_ = queue == Queue::Game ? &game_ : queue == Queue::Real ? &real_ : &step_;
  waiting.place_ = waiting.queue_->insert(waiting.queue_->end(), &waiting);
}

// A resumed task may cancel other waits and start new ones. So the due waits first move to a list of their own, from
// which a cancelled wait removes itself.
void Tasks::resumeDue(std::list<Waiting*>& queue, double now) {
  for (auto waiting = queue.begin(); waiting != queue.end();) {
    const auto next = std::next(waiting);
    if ((*waiting)->due_ <= now) {
      (*waiting)->queue_ = &due_;
      // splice keeps place_ valid, so ~Waiting can still erase the node from due_. Gathering comes
      // before resuming, so a wait that resumed work adds to this queue is left for a later call.
      due_.splice(due_.end(), queue, waiting);
    }
    waiting = next;
  }
  resumeDue();
}

void Tasks::resumeDue() {
  while (!due_.empty()) {
    Waiting* first = due_.front();
    due_.pop_front();
    // The node is already gone; with queue_ still set, ~Waiting would erase it twice.
    first->queue_ = nullptr;
    resume(first->work_);
  }
}

// Goes on right after what runs now, or with the next step.
void Tasks::soon(Waiting& waiting) {
  waiting.queue_ = &due_;
  waiting.place_ = due_.insert(due_.end(), &waiting);
}

void Tasks::toPool(std::function<void()> work, std::function<void()> back) {
  {
    const std::lock_guard guard(pool_->lock);
    pool_->asked.push_back({std::move(work), std::move(back)});
  }
  pool_->wake.notify_one();
}

void Tasks::collect() {
  std::deque<std::function<void()>> finished;
  {
    std::unique_lock guard(pool_->lock);
    // Simulated time must not run ahead of real files, or results would depend on the machine.
    if (clock_.simulated()) pool_->idle.wait(guard, [this] { return pool_->asked.empty() && !pool_->busy; });
    finished.swap(pool_->finished);
  }
  // Runs without the lock, since a callback may call toPool, which takes the same mutex. logged
  // keeps one failure from holding back the rest.
  for (const auto& back : finished) logged(back);
  resumeDue();  // who waited for a lock that this work held
}

void Tasks::onMain(std::function<void()> work) {
  if (std::this_thread::get_id() == mainThread_) return work();
  const std::lock_guard guard(pool_->lock);
  pool_->finished.push_back(std::move(work));
}

void Tasks::finishPool() {
  resumeDue();
  // Callbacks may ask for more pool work, so this repeats until the pool is idle and nothing is
  // left to collect.
  while (true) {
    {
      std::unique_lock guard(pool_->lock);
      pool_->idle.wait(guard, [this] { return pool_->asked.empty() && !pool_->busy; });
      if (pool_->finished.empty()) return;
    }
    collect();
  }
}

void TimeWait::await_suspend(std::coroutine_handle<> work) {
  Tasks::current().wait(*this, work, real_ ? Tasks::Queue::Real : Tasks::Queue::Game, seconds_);
}

void StepWait::await_suspend(std::coroutine_handle<> work) {
  Tasks::current().wait(*this, work, Tasks::Queue::Step, 1.0 / stepsPerSecond);
}

void TurnWait::await_suspend(std::coroutine_handle<> work) {
  work_ = work;
  Tasks::current().soon(*this);
}

// Given up while queued, it leaves the line; given up between grant and resumption, it passes the
// lock on. Once resumed, granted_ is false and the Turn releases instead.
AsyncLock::Wait::~Wait() {
  const auto self = std::find(lock_.waiting_.begin(), lock_.waiting_.end(), this);
  if (self != lock_.waiting_.end()) lock_.waiting_.erase(self);
  if (granted_) lock_.release();
}

bool AsyncLock::Wait::await_ready() {
  if (lock_.taken_) return false;
  return lock_.taken_ = granted_ = true;
}

void AsyncLock::Wait::await_suspend(std::coroutine_handle<> work) {
  work_ = work;
  lock_.waiting_.push_back(this);
}

AsyncLock::Turn AsyncLock::Wait::await_resume() {
  granted_ = false;
  return Turn(&lock_);
}

void AsyncLock::release() {
  if (waiting_.empty()) {
    taken_ = false;
    return;
  }
  // taken_ stays true during the handover, so nobody slips in. If A releases while B and C wait, B
  // is granted, and a D that asks now queues behind C.
  Wait* next = waiting_.front();
  waiting_.pop_front();
  next->granted_ = true;
  Tasks::current().soon(*next);
}

}  // namespace mirewell
