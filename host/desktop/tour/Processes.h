#pragma once

#include <functional>
#include <string>
#include <vector>

namespace desktop {

// The numbers are the exit codes of a job's process.
enum Outcome { Passed = 0, Failed = 1, LeftOut = 77 };

struct Job {
  std::string name;
  std::function<Outcome()> run;
};

// Runs each job in a process of its own, one on each core or one after the other, and prints what became of
// them. A job that crashes has failed. False if one did. The caller must not have started a thread.
bool runApart(const std::vector<Job>& jobs, bool sideBySide = true);

// Runs the function in a copy of this process and gives the lines that it returns there; nothing that it does
// is felt here. The copy has no other thread, so it must not wait for workers, sockets or the screen.
std::vector<std::string> linesFromCopy(const std::function<std::vector<std::string>()>& look);

}  // namespace desktop
