// Ends a game as a phone does: at once, with nothing finished and nothing tidied. Destroying a `Game` is too kind for
// that, since it lets the pool's work end.
#pragma once

#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <csignal>
#include <cstdio>
#include <functional>
#include <stdexcept>
#include <string>
#include <thread>

namespace mirewell {

// What a life that will be killed can still do.
class LastWords {
 public:
  explicit LastWords(FILE* pipe) : pipe_(pipe) {}
  void tell(const std::string& words) const {
    std::fwrite(words.data(), 1, words.size(), pipe_);
    std::fflush(pipe_);
  }
  void killIn(double seconds) const {
    std::thread([seconds] {
      std::this_thread::sleep_for(std::chrono::duration<double>(seconds));
      raise(SIGKILL);
    }).detach();
  }

 private:
  FILE* pipe_;
};

// Runs `life` in a process of its own and kills that when it returns, if not before. Gives all that it has told; throws
// when it ended in another way. No game may run in the caller: its threads would not come along.
inline std::string liveUntilKilled(const std::function<void(const LastWords&)>& life) {
  int ends[2];
  std::fflush(nullptr);
  const pid_t child = pipe(ends) == 0 ? fork() : -1;
  if (child < 0) throw std::runtime_error("no process to kill");
  if (child == 0) {
    prctl(PR_SET_PDEATHSIG, SIGKILL);
    [&]() noexcept { life(LastWords(fdopen(ends[1], "w"))); }();  // a failure must not go on in the caller's code
    raise(SIGKILL);
  }
  close(ends[1]);
  std::string told;
  char piece[4096];
  for (ssize_t size = 0; (size = read(ends[0], piece, sizeof piece)) > 0;) told.append(piece, size);
  close(ends[0]);
  int status = 0;
  waitpid(child, &status, 0);
  if (WIFEXITED(status)) throw std::runtime_error("the game failed with " + std::to_string(WEXITSTATUS(status)));
  if (WTERMSIG(status) != SIGKILL)
    throw std::runtime_error("the game died of signal " + std::to_string(WTERMSIG(status)));
  return told;
}

}  // namespace mirewell
