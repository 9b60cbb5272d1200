#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace engine {

enum class LogLevel { Debug, Info, Warning, Error };

// Writes one line to standard error. May be called on any thread. The format is always a literal.
void log(LogLevel level, const char* tag, const char* format, ...) __attribute__((format(printf, 3, 4)));

// Lines below this level are not printed; recorders still get them. Info at the start.
void setLogLevel(LogLevel lowest);

struct LogLine {
  LogLevel level;
  std::string tag;
  std::string text;
};

// Keeps every line that is logged while it lives, on any thread.
class LogRecorder {
 public:
  LogRecorder();
  ~LogRecorder();
  LogRecorder(const LogRecorder&) = delete;
  LogRecorder& operator=(const LogRecorder&) = delete;

  std::vector<LogLine> lines(LogLevel lowest = LogLevel::Debug) const;
  // How many lines contain `part`.
  int count(std::string_view part) const;
  void clear();

 private:
  friend void log(LogLevel, const char*, const char*, ...);
  std::vector<LogLine> lines_;
};

}  // namespace engine
