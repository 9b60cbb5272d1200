#pragma once

#include <chrono>
#include <condition_variable>
#include <filesystem>
#include <map>
#include <mutex>
#include <optional>
#include <string>
#include <vector>

#include "peer/Script.h"

struct MHD_Daemon;

namespace peer {

// What is to go wrong with one download.
struct HttpFault {
  // It applies to a path that contains this text.
  std::string pathPart;
  // Sent with an empty body in place of the answer.
  unsigned status = 0;
  // One byte differs, so the digest is wrong.
  bool corrupted = false;
  // The connection ends in the middle of the body.
  bool cut = false;
  // Sent with status 200 in place of the right one.
  std::optional<std::string> body;
  // Real time, since that is what a download's limits run on.
  std::chrono::milliseconds delay{};
};

// The announcement page and the updated resources with their lists, served on 127.0.0.1 by threads of their
// own. Everything comes from memory: no request ever names a file.
class HttpServer {
 public:
  static constexpr const char* kAnnouncementPath = "/announcement.html";

  // Port 0 takes a free one. Throws std::runtime_error when it can't listen.
  explicit HttpServer(uint16_t port);
  ~HttpServer();

  // "http://127.0.0.1:port"
  const std::string& address() const { return address_; }

  void addAnnouncement(const std::string& paragraph);
  // The files below the folder, as they are now, become the update from any resource version to any other,
  // and the list for a full download too. Throws std::runtime_error when they can't be read.
  void setResources(const std::filesystem::path& folder);

  void addFault(HttpFault fault, int times);
  // While away it hangs up on every request.
  void setAway(bool away);
  // Ends the absence and every delay, and forgets the faults.
  void mend();

  // The paths asked for so far.
  std::vector<std::string> requests() const;

 private:
  friend struct HttpGlue;

  struct Answer {
    unsigned status;
    const char* contentType;
    std::string body;
    bool cut = false;
  };

  // Nothing: hang up.
  std::optional<Answer> answer(const std::string& path);
  Answer content(std::string_view path) const;

  mutable std::mutex mutex_;
  std::condition_variable awayChanged_;
  bool away_ = false;
  int mendings_ = 0;
  Script<HttpFault> faults_;
  std::vector<std::string> requests_;
  std::string announcement_;
  std::string resourceList_;
  std::map<std::string, std::string, std::less<>> packedFiles_;
  std::string address_;
  MHD_Daemon* daemon_;
};

}  // namespace peer
