// Work that waits. A Task runs at once up to its first wait, and goes on from there when the wait is over:
//
//   Task<> ArtifactScreen::draw() {
//     co_await seconds(0.9);
//     const std::string text = co_await onPool([] { return readSlowFile(); });
//     ...
//   }
//
// Whoever holds a Task owns its work: a Task that goes out of scope ends for good, and with it everything it was
// waiting for. To let one run on, give it to `launch`, or to `Component::routine` for as long as a screen is shown.
//
// A lambda that waits must get what it needs as parameters: its captures are gone once it was called, unless something
// keeps the lambda itself.
#pragma once

#include <concepts>
#include <coroutine>
#include <deque>
#include <exception>
#include <functional>
#include <list>
#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <thread>
#include <type_traits>
#include <utility>

#if !defined(__clang__) || __clang_major__ < 16
#error "Mirewell needs clang 16 or later: other compilers free values twice across co_await."
#endif

namespace mirewell {

namespace detail {

struct PromiseBase {
  std::coroutine_handle<> waiter;
  std::exception_ptr failure;

  std::suspend_never initial_suspend() noexcept { return {}; }
  struct Finish {
    bool await_ready() noexcept { return false; }
    template <class Promise>
    std::coroutine_handle<> await_suspend(std::coroutine_handle<Promise> self) noexcept {
      if (self.promise().waiter) return self.promise().waiter;
      return std::noop_coroutine();
    }
    void await_resume() noexcept {}
  };
  Finish final_suspend() noexcept { return {}; }
  void unhandled_exception() { failure = std::current_exception(); }
};

template <class T>
struct Promise : PromiseBase {
  std::optional<T> result;
  void return_value(T value) { result = std::move(value); }
  T take() { return std::move(*result); }
};
template <>
struct Promise<void> : PromiseBase {
  void return_void() {}
  void take() {}
};

}  // namespace detail

template <class T = void>
class [[nodiscard]] Task {
 public:
  struct promise_type : detail::Promise<T> {
    Task get_return_object() { return Task(std::coroutine_handle<promise_type>::from_promise(*this)); }
  };

  Task() = default;
  Task(Task&& other) noexcept : work_(std::exchange(other.work_, nullptr)) {}
  Task& operator=(Task&& other) noexcept {
    std::swap(work_, other.work_);
    return *this;
  }
  ~Task() {
    if (work_) work_.destroy();
  }

  bool done() const { return !work_ || work_.done(); }

  // The result of finished work, or the failure that ended it.
  T take() {
    if constexpr (std::is_void_v<T>) {
      if (!work_) return;  // nothing was ever begun
    }
    if (work_.promise().failure) std::rethrow_exception(work_.promise().failure);
    return work_.promise().take();
  }

  bool await_ready() const { return done(); }
  void await_suspend(std::coroutine_handle<> waiter) { work_.promise().waiter = waiter; }
  T await_resume() { return take(); }

 private:
  explicit Task(std::coroutine_handle<promise_type> work) : work_(work) {}
  std::coroutine_handle<promise_type> work_;
};

// The text of a failure, for the log; `inFull` puts its type in front.
std::string describe(const std::exception_ptr& failure, bool inFull = false);

class Clock;
class Tasks;

// A place in one of the scheduler's queues. It leaves the queue when it is destroyed, so work that is given up is never
// called again.
class Waiting {
 public:
  Waiting() = default;
  Waiting(const Waiting&) = delete;
  ~Waiting();

 protected:
  friend class Tasks;
  std::coroutine_handle<> work_;
  double due_ = 0;
  std::list<Waiting*>* queue_ = nullptr;
  std::list<Waiting*>::iterator place_;
};

// Runs everything that waits. There is one, made by the world.
class Tasks {
 public:
  explicit Tasks(Clock& clock);
  ~Tasks();
  static Tasks& current();

  // Lets work run on by itself. A failure is logged once.
  void launch(Task<> task);
  // The same, with the text of the failure handed on.
  void launch(Task<> task, std::function<void(const std::string&)> onFailure);

  // Whether anything that was launched still waits.
  bool busy() const;

  // Resumes what became due with this step.
  void step();
  // The app came back from the background: waits in real time end now.
  void endRealWaits();

  // Gives up a task, which may be the very one that asks for it: that one runs to its next wait first.
  void end(Task<> task);

  // File work and other slow things. Results come back at the next `collect`, in the order they were asked for.
  void toPool(std::function<void()> work, std::function<void()> back);
  void collect();
  void finishPool();  // waits for all work under way, and collects it

  // Runs something on the main thread: now when it is called there, with the next step from any other thread.
  void onMain(std::function<void()> work);

  // The world is about to end: launched work ends for good, and what is launched from now on ends at its first wait.
  void stop();

  // Every waiting piece of work goes on through here.
  void resume(std::coroutine_handle<> work);

 private:
  friend struct TimeWait;
  friend struct StepWait;
  friend struct TurnWait;
  enum class Queue { Game, Real, Step };
  friend class AsyncLock;
  void runOn(Task<> task);
  void wait(Waiting& waiting, std::coroutine_handle<> work, Queue queue, double seconds);
  void soon(Waiting& waiting);
  void resumeDue(std::list<Waiting*>& queue, double now);
  void resumeDue();

  struct Pool;
  Clock& clock_;
  std::list<Waiting*> game_, real_, step_, due_;
  std::list<Task<>> launched_, ended_;
  int running_ = 0;
  bool stopped_ = false;
  const std::thread::id mainThread_ = std::this_thread::get_id();
  std::unique_ptr<Pool> pool_;
};

void launch(Task<> task);

// The same work, with its failure written to the log instead of passed on.
Task<> logged(Task<> task);
void logFailure(const std::exception_ptr& failure);
template <std::invocable Work>
void logged(const Work& work) {
  try {
    work();
  } catch (...) {
    logFailure(std::current_exception());
  }
}

struct TimeWait : Waiting {
  TimeWait(double seconds, bool real) : seconds_(seconds), real_(real) {}
  bool await_ready() const { return false; }
  void await_suspend(std::coroutine_handle<> work);
  void await_resume() const {}

 private:
  double seconds_;
  bool real_;
};
struct StepWait : Waiting {
  bool await_ready() const { return false; }
  void await_suspend(std::coroutine_handle<> work);
  void await_resume() const {}
};

struct TurnWait : Waiting {
  bool await_ready() const { return false; }
  void await_suspend(std::coroutine_handle<> work);
  void await_resume() const {}
};

// Lets whatever runs now come to its end or to its next wait first.
inline TurnWait afterThis() { return {}; }
// Waits end at the first step at or after their time, so even one of 0 seconds lets the game go on.
inline TimeWait seconds(double gameTime) { return {gameTime, false}; }
inline TimeWait realSeconds(double realTime) { return {realTime, true}; }
inline StepWait nextStep() { return {}; }

// Runs `work` on a pool thread and gives back its result here. The work must own all it touches: it goes on even when
// nobody waits for it any more.
template <class Work, class T = std::invoke_result_t<Work>>
class PoolWait {
 public:
  explicit PoolWait(Work work) : state_(std::make_shared<State>(std::move(work))) {}
  PoolWait(const PoolWait&) = delete;
  ~PoolWait() { state_->waiter = nullptr; }

  bool await_ready() const { return false; }
  void await_suspend(std::coroutine_handle<> waiter) {
    state_->waiter = waiter;
    Tasks::current().toPool([state = state_] { state->run(); },
                            [state = state_] {
                              if (state->waiter) Tasks::current().resume(state->waiter);
                            });
  }
  T await_resume() {
    if (state_->failure) std::rethrow_exception(state_->failure);
    if constexpr (!std::is_void_v<T>) return std::move(*state_->result);
  }

 private:
  struct State {
    explicit State(Work w) : work(std::move(w)) {}
    void run() {
      try {
        if constexpr (std::is_void_v<T>) {
          work();
        } else {
          result = work();
        }
      } catch (...) {
        failure = std::current_exception();
      }
    }
    Work work;
    std::optional<std::conditional_t<std::is_void_v<T>, bool, T>> result;
    std::exception_ptr failure;
    std::coroutine_handle<> waiter;
  };
  std::shared_ptr<State> state_;
};
template <class Work>
PoolWait<Work> onPool(Work work) {
  return PoolWait<Work>(std::move(work));
}

// One holder at a time, first come first served, waited for without blocking:
//   const auto turn = co_await lock.take();
class AsyncLock {
 public:
  class Turn {
   public:
    Turn(Turn&& other) noexcept : lock_(std::exchange(other.lock_, nullptr)) {}
    Turn& operator=(Turn&&) = delete;
    ~Turn() {
      if (lock_) lock_->release();
    }

   private:
    friend class AsyncLock;
    explicit Turn(AsyncLock* lock) : lock_(lock) {}
    AsyncLock* lock_;
  };

  struct Wait : Waiting {
    explicit Wait(AsyncLock& lock) : lock_(lock) {}
    ~Wait();
    bool await_ready();
    void await_suspend(std::coroutine_handle<> work);
    Turn await_resume();

   private:
    friend class AsyncLock;
    AsyncLock& lock_;
    bool granted_ = false;
  };
  [[nodiscard]] Wait take() { return Wait(*this); }
  bool taken() const { return taken_; }

 private:
  void release();
  bool taken_ = false;
  std::deque<Wait*> waiting_;
};

}  // namespace mirewell
