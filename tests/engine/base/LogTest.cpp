#include "engine/base/Log.h"

#include <gtest/gtest.h>

#include <thread>

namespace engine {
namespace {

TEST(Log, RecordsLinesOfAllThreadsAndCutsOverlongOnes) {
  LogRecorder recorder;
  std::thread([] { log(LogLevel::Warning, "worker", "row %d", 7); }).join();
  log(LogLevel::Debug, "main", "%s", std::string(100000, 'x').c_str());

  ASSERT_EQ(recorder.lines().size(), 2u);
  EXPECT_LT(recorder.lines()[1].text.size(), 100000u);
  ASSERT_EQ(recorder.lines(LogLevel::Warning).size(), 1u);
  EXPECT_EQ(recorder.lines(LogLevel::Warning)[0].text, "row 7");
}

}  // namespace
}  // namespace engine
