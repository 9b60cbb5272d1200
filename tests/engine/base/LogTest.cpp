/*
 * Checks that a recorder gathers lines across threads, and that overlong text and control
 * characters are tamed.
 */
#include "engine/base/Log.h"

#include <gtest/gtest.h>

#include <thread>

namespace engine {
namespace {

TEST(Log, RecordsLinesOfAllThreadsAndCutsOverlongOnes) {
  LogRecorder recorder;
  // Joined at once, so the worker's line is always the first.
  std::thread([] { log(LogLevel::Warning, "worker", "row %d", 7); }).join();
  log(LogLevel::Debug, "main", "%s", std::string(100000, 'x').c_str());

  ASSERT_EQ(recorder.lines().size(), 2u);
  EXPECT_LT(recorder.lines()[1].text.size(), 100000u);
  ASSERT_EQ(recorder.lines(LogLevel::Warning).size(), 1u);
  EXPECT_EQ(recorder.lines(LogLevel::Warning)[0].text, "row 7");
}

TEST(Log, NoTextCommandsTheTerminal) {
  LogRecorder recorder;
  // Each control byte becomes one "?", so \r, \xc2 and \x9b give three, while tab, newline and
  // Chinese text stay. The literal is split because "\x9b31" would read as one escape.
  log(LogLevel::Debug, "main", "%s",
      "\x1b[2J主公\r\xc2\x9b"
      "31m\ttab\nline\x7f");
  EXPECT_EQ(recorder.lines()[0].text, "?[2J主公???31m\ttab\nline?");
}

}  // namespace
}  // namespace engine
