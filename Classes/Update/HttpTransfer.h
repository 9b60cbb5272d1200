#pragma once

#include <cstddef>
#include <stop_token>
#include <string>
#include <string_view>

namespace game {

// Fetches one http or https address after another, and keeps its connection open between them.
class HttpTransfer {
 public:
  enum class State { Running, Done, Failed };

  HttpTransfer();
  ~HttpTransfer();
  HttpTransfer(const HttpTransfer&) = delete;
  HttpTransfer& operator=(const HttpTransfer&) = delete;

  // A body longer than `maxBytes` fails.
  void start(const std::string& url, size_t maxBytes);
  // Does what can be done without waiting. Only a whole body with status 200 is `Done`.
  State poll();
  // Blocks until the transfer has ended or another thread asks for the stop.
  State finish(std::stop_token stop = {});

  std::string takeBody() { return std::move(body_); }
  // Why it failed.
  const std::string& error() const { return error_; }

 private:
  static size_t write_data(char* data, size_t size, size_t count, void* transfer);
  void end(std::string error);

  void* multi_;
  void* easy_;
  State state_ = State::Failed;
  size_t maxBytes_ = 0;
  std::string body_;
  std::string error_;
};

// A file's path as part of an address: all but its slashes and plain characters is percent-encoded.
std::string escapePath(std::string_view path);

}  // namespace game
