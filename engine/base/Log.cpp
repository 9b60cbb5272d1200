#include "engine/base/Log.h"

#include <algorithm>
#include <cstdarg>
#include <cstdio>
#include <mutex>

namespace engine {
namespace {

struct LogState {
  std::mutex mutex;
  LogLevel lowestPrinted = LogLevel::Info;
  std::vector<LogRecorder*> recorders;
};

LogState& state() {
  static auto* const instance = new LogState;
  return *instance;
}

// A text may come from a server or a player, and a terminal obeys control characters: those of one byte, and
// those that UTF-8 writes as 0xC2 and a second byte.
void disarm(char* text) {
  const auto byte = [](char c) { return static_cast<unsigned char>(c); };
  for (; *text; ++text) {
    const bool isControl = (byte(*text) < ' ' && *text != '\n' && *text != '\t') || *text == '\x7f';
    const bool isLongControl = byte(*text) == 0xC2 && byte(text[1]) >= 0x80 && byte(text[1]) < 0xA0;
    if (isLongControl) *text++ = '?';
    if (isControl || isLongControl) *text = '?';
  }
}

}  // namespace

void log(LogLevel level, const char* tag, const char* format, ...) {
  char text[2048];
  va_list arguments;
  va_start(arguments, format);
  std::vsnprintf(text, sizeof text, format, arguments);
  va_end(arguments);
  disarm(text);

  const std::lock_guard lock(state().mutex);
  for (LogRecorder* recorder : state().recorders) recorder->lines_.push_back({level, tag, text});
  if (level >= state().lowestPrinted)
    std::fprintf(stderr, "%c/%s: %s\n", "DIWE"[static_cast<int>(level)], tag, text);
}

void setLogLevel(LogLevel lowest) {
  const std::lock_guard lock(state().mutex);
  state().lowestPrinted = lowest;
}

LogRecorder::LogRecorder() {
  const std::lock_guard lock(state().mutex);
  state().recorders.push_back(this);
}

LogRecorder::~LogRecorder() {
  const std::lock_guard lock(state().mutex);
  std::erase(state().recorders, this);
}

std::vector<LogLine> LogRecorder::lines(LogLevel lowest) const {
  const std::lock_guard lock(state().mutex);
  std::vector<LogLine> found = lines_;
  std::erase_if(found, [lowest](const LogLine& line) { return line.level < lowest; });
  return found;
}

int LogRecorder::count(std::string_view part) const {
  const std::lock_guard lock(state().mutex);
  return static_cast<int>(std::count_if(lines_.begin(), lines_.end(), [part](const LogLine& line) {
    return line.text.find(part) != std::string::npos;
  }));
}

void LogRecorder::clear() {
  const std::lock_guard lock(state().mutex);
  lines_.clear();
}

}  // namespace engine
