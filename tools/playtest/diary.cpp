/*
 * Plays games in child processes and brings what they recorded back to the parent as text. For
 * each writer a temporary file is opened and a child forked; the child writes its pages there and
 * exits, and once all have ended well the parent reads the files back in the order of the writers.
 * What write prints and what read parses must change together. The measuring functions work on
 * finished diaries.
 */
#include "diary.h"

#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <stdexcept>
#include <utility>

namespace mirewell {
namespace {

// A line for each figure and each first, and an empty one after each page.
void write(const Diary& diary, FILE* file) {
  for (const Day& page : diary.pages) {
    for (const auto& [name, value] : page.figures) std::fprintf(file, "%s=%.17g\n", name.c_str(), value);
    for (const auto& [kind, firsts] : page.firsts) {
      for (const std::string& first : firsts) std::fprintf(file, "%s:%s\n", kind.c_str(), first.c_str());
    }
    std::fputs("\n", file);
  }
  // The child leaves by _Exit, which need not flush open streams.
  std::fflush(file);
}

Diary read(FILE* file) {
  Diary diary;
  Day page;
  // Parent and child share one file position, and the child's writing has moved it to the end.
  std::rewind(file);
  for (char text[256]; std::fgets(text, sizeof text, file);) {
    const std::string line(text, std::string_view(text).find('\n'));
    // Split at the first mark, so the name before it may hold neither sign, but the text after it
    // may: "News:a=b" gives "News" and "a=b".
    const size_t mark = line.find_first_of("=:");
    if (line.empty()) {
      diary.pages.push_back(std::exchange(page, {}));
    } else if (line.at(mark) == '=') {
      page.figures[line.substr(0, mark)] = std::stod(line.substr(mark + 1));
    } else {
      page.firsts[line.substr(0, mark)].push_back(line.substr(mark + 1));
    }
  }
  return diary;
}

}  // namespace

double Diary::mean(const std::string& figure, int firstDay, int lastDay) const {
  double sum = 0;
  for (int day = firstDay; day <= lastDay; ++day) sum += on(day).figure(figure);
  return sum / (lastDay - firstDay + 1);
}

int Diary::dayOf(const std::string& figure, double least) const {
  int day = 1;
  while (day <= days() && on(day).figure(figure) < least) ++day;
  return day;
}

int Diary::longest(const std::function<bool(int)>& holds, int firstDay, int lastDay) const {
  int most = 0;
  // A miss starts the count again: yes, yes, no, yes gives 2. Days past the last page are left
  // out.
  for (int day = firstDay, inARow = 0; day <= std::min(lastDay, days()); ++day) {
    inARow = holds(day) ? inARow + 1 : 0;
    most = std::max(most, inARow);
  }
  return most;
}

Spread spread(const Diaries& diaries, const std::function<double(const Diary&)>& measure) {
  Spread values;
  for (const Diary& diary : diaries) values.sorted.push_back(measure(diary));
  std::ranges::sort(values.sorted);
  return values;
}

Diaries writeSideBySide(const std::vector<std::function<Diary()>>& writers) {
  std::vector<FILE*> files;
  // Text still buffered at the fork would be copied into every child.
  std::fflush(stdout);
  for (const auto& writer : writers) {
    files.push_back(std::tmpfile());
    const pid_t child = files.back() ? fork() : -1;
    if (child < 0) throw std::runtime_error("a player cannot be started");
    if (child > 0) continue;
    write(writer(), files.back());
    std::_Exit(0);
  }
  for (int status = 0; wait(&status) > 0;) {
    if (status != 0) throw std::runtime_error("a player's game broke off");
  }
  Diaries diaries;
  for (FILE* file : files) {
    diaries.push_back(read(file));
    std::fclose(file);
  }
  return diaries;
}

}  // namespace mirewell
