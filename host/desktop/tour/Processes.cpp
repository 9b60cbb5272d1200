/*
 * Forks copies of the process, so that what a job does or breaks stays out of the caller. runApart
 * starts jobs up to its limit, collects them with wait and reads the verdict from the exit code,
 * while linesFromCopy gets text back through a pipe. Both flush the standard streams before fork,
 * as text still buffered would otherwise be printed by parent and child alike.
 */
#include "host/desktop/tour/Processes.h"

#include <sanitizer/lsan_interface.h>
#include <sched.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <ext/stdio_filebuf.h>
#include <istream>
#include <map>
#include <stdexcept>

namespace desktop {
namespace {

constexpr unsigned kCopySeconds = 30;

// Those that this process may use, which `taskset` can limit.
size_t coreCount() {
  cpu_set_t cores;
  return sched_getaffinity(0, sizeof cores, &cores) == 0 ? CPU_COUNT(&cores) : 1;
}

// An ordinary exit takes longer under the sanitizers than most jobs do, as it signs off every global.
[[noreturn]] void end(Outcome outcome) {
  std::fflush(nullptr);
#ifdef __SANITIZE_ADDRESS__
  // _Exit skips the check that an ordinary exit would run. A leak ends the process here, with the
  // sanitizer's own exit code.
  __lsan_do_leak_check();
#endif
  std::_Exit(outcome);
}

pid_t start(const Job& job) {
  std::fflush(nullptr);
  const pid_t process = fork();
  if (process < 0) throw std::runtime_error("cannot start " + job.name);
  if (process == 0) end(job.run());
  return process;
}

}  // namespace

bool runApart(const std::vector<Job>& jobs, bool sideBySide) {
  const size_t atOnce = sideBySide ? coreCount() : 1;
  std::map<pid_t, std::string> running;
  size_t passed = 0, leftOut = 0;
  for (auto next = jobs.begin(); next != jobs.end() || !running.empty();) {
    for (; next != jobs.end() && running.size() < atOnce; ++next) running[start(*next)] = next->name;
    int status = 0;
    const auto ended = running.extract(wait(&status));
    if (!ended) continue;
    // A signal leaves no exit code, so a crash counts as Failed.
    const int outcome = WIFEXITED(status) ? WEXITSTATUS(status) : Failed;
    if (outcome == Passed)
      ++passed;
    else if (outcome == LeftOut)
      ++leftOut;
    else
      std::printf("FAILED: %s\n", ended.mapped().c_str());
  }
  const size_t failed = jobs.size() - passed - leftOut;
  std::printf("Of %zu runs, %zu passed, %zu failed and %zu were left out.\n", jobs.size(), passed, failed,
              leftOut);
  return failed == 0;
}

std::vector<std::string> linesFromCopy(const std::function<std::vector<std::string>()>& look) {
  int ends[2];
  std::fflush(nullptr);
  if (pipe(ends) != 0) throw std::runtime_error("there is no pipe for a copy of the process");
  const pid_t copy = fork();
  if (copy < 0) throw std::runtime_error("cannot copy the process");
  if (copy == 0) {
    // SIGALRM ends a copy that hangs; its raw status, 14, then becomes an extra line for the
    // caller.
    alarm(kCopySeconds);
    std::FILE* const report = fdopen(ends[1], "w");
    for (const std::string& line : look()) std::fprintf(report, "%s\n", line.c_str());
    std::fclose(report);
    std::_Exit(Passed);
  }
  // The reading below ends only when no writer is left, and this process still holds one.
  close(ends[1]);
  std::vector<std::string> lines;
  __gnu_cxx::stdio_filebuf<char> buffer(ends[0], std::ios::in);
  std::istream report(&buffer);
  for (std::string line; std::getline(report, line);) lines.push_back(line);
  int status = 0;
  // Must follow the reading: a copy with more text than the pipe holds would block, and never end.
  waitpid(copy, &status, 0);
  if (status != 0) lines.push_back("the copy of the process ended with " + std::to_string(status));
  return lines;
}

}  // namespace desktop
