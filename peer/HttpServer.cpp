/*
 * Serves an announcement page and zlib-packed resources over HTTP on the loopback address, with
 * faults on demand. The library calls onRequest() on its own threads; this gets a copy of the
 * reply from answer() and lets readBody() feed it out in pieces. answer() logs the path, applies
 * absence, delay and fault, and otherwise asks content(). One mutex guards what the control
 * methods change, and the condition variable cuts delays short.
 */
#include "peer/HttpServer.h"

#include <arpa/inet.h>
#include <microhttpd.h>
#include <zlib.h>

#include <fstream>

#include "Classes/Util/MD5.h"

namespace peer {
namespace {

constexpr const char* kListHeader = "Id,Name,Md5,FileSize\n";
constexpr std::string_view kResourceRoot = "/_res/";
constexpr std::string_view kFileFolder = "/Resource_Zip/";
constexpr std::string_view kDiffList = "/Md5List/DiffMd5List/DiffMd5List_";
constexpr std::string_view kFullList = "/Md5List/RetainMd5List_";
constexpr size_t kBlockSize = 32 * 1024;

bool contains(std::string_view text, std::string_view part) { return text.find(part) != text.npos; }

// Enough for text between tags, not for attributes: "a<b&c" becomes "a&lt;b&amp;c".
std::string escaped(const std::string& text) {
  std::string html;
  for (const char letter : text) {
    html += letter == '<' ? "&lt;" : letter == '&' ? "&amp;" : std::string(1, letter);
  }
  return html;
}

std::string readWhole(const std::filesystem::path& path) {
  std::ifstream file(path, std::ios::binary);
  if (!file) throw std::runtime_error("can't read " + path.string());
  return {std::istreambuf_iterator<char>(file), {}};
}

// compressBound() gives the largest size possible, and compress() then writes the true one into
// size.
std::string packed(const std::string& bytes) {
  uLongf size = compressBound(bytes.size());
  std::string stream(size, 0);
  if (compress(reinterpret_cast<Bytef*>(stream.data()), &size, reinterpret_cast<const Bytef*>(bytes.data()),
               bytes.size()) != Z_OK) {
    throw std::bad_alloc();
  }
  stream.resize(size);
  return stream;
}

// The set sorts the names, so the numbering of the list does not hang on the order in which the
// folder is read.
std::set<std::string> namesBelow(const std::filesystem::path& folder) {
  std::set<std::string> names;
  for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
    if (entry.is_regular_file()) names.insert(entry.path().lexically_relative(folder).generic_string());
  }
  return names;
}

}  // namespace

// The callbacks of the HTTP library.
struct HttpGlue {
  using Answer = HttpServer::Answer;

  // A cut body ends at half of the size that was announced: of 1000 bytes 500 are sent, then the
  // error makes the library close the connection.
  static ssize_t readBody(void* source, uint64_t position, char* buffer, size_t room) {
    const Answer& answer = *static_cast<Answer*>(source);
    const size_t end = answer.cut ? answer.body.size() / 2 : answer.body.size();
    if (position >= end) return MHD_CONTENT_READER_END_WITH_ERROR;
    return static_cast<ssize_t>(answer.body.copy(buffer, std::min(room, end - position), position));
  }

  static MHD_Result onRequest(void* server, MHD_Connection* connection, const char* path, const char*,
                              const char*, const char*, size_t*, void**) {
    std::optional<Answer> answer = static_cast<HttpServer*>(server)->answer(path);
    // MHD_NO closes the connection without a reply.
    if (!answer) return MHD_NO;
    // The response owns this copy and frees it through the callback below. Other requests can
    // change the server's strings meanwhile, so the body must not refer to them.
    auto* kept = new Answer(std::move(*answer));
    MHD_Response* response =
        MHD_create_response_from_callback(kept->body.size(), kBlockSize, readBody, kept,
                                          [](void* source) { delete static_cast<Answer*>(source); });
    MHD_add_response_header(response, MHD_HTTP_HEADER_CONTENT_TYPE, kept->contentType);
    const MHD_Result queued = MHD_queue_response(connection, kept->status, response);
    // Gives up our reference; the queued response keeps its own. From here on kept may be gone.
    MHD_destroy_response(response);
    return queued;
  }
};

HttpServer::HttpServer(uint16_t port) : resourceList_(kListHeader) {
  const sockaddr_in loopback{
      .sin_family = AF_INET, .sin_port = htons(port), .sin_addr = {htonl(INADDR_LOOPBACK)}};
  // The socket address limits the daemon to loopback. With a thread for each connection, a delayed
  // reply does not hold up the others.
  daemon_ =
      MHD_start_daemon(MHD_USE_POLL_INTERNAL_THREAD | MHD_USE_THREAD_PER_CONNECTION, port, nullptr, nullptr,
                       HttpGlue::onRequest, this, MHD_OPTION_SOCK_ADDR, &loopback, MHD_OPTION_END);
  if (!daemon_) throw std::runtime_error("can't serve HTTP on port " + std::to_string(port));
  // The daemon is asked for its port, since with port 0 the system has chosen one.
  address_ =
      "http://127.0.0.1:" + std::to_string(MHD_get_daemon_info(daemon_, MHD_DAEMON_INFO_BIND_PORT)->port);
}

HttpServer::~HttpServer() {
  // Wakes the requests that sit in a delay, or stopping the daemon would wait for them.
  setAway(true);
  MHD_stop_daemon(daemon_);
}

void HttpServer::addAnnouncement(const std::string& paragraph) {
  const std::lock_guard lock(mutex_);
  announcement_ += "<p>" + escaped(paragraph) + "</p>\n";
}

// Files are read and packed before the lock is taken, so requests go on meanwhile and a failure
// leaves the former update in place.
void HttpServer::setResources(const std::filesystem::path& folder) {
  std::string list = kListHeader;
  decltype(packedFiles_) files;
  for (const std::string& name : namesBelow(folder)) {
    const std::string bytes = readWhole(folder / name);
    const std::string& body = files[name + ".dat"] = packed(bytes);
    // The digest is that of the packed bytes, the size that of the unpacked ones. The file was
    // just inserted, so the first one gets number 1.
    list += std::to_string(files.size()) + "," + name + "," + game::MD5(body).ToString() + "," +
            std::to_string(bytes.size()) + "\n";
  }
  const std::lock_guard lock(mutex_);
  resourceList_ = std::move(list);
  packedFiles_ = std::move(files);
}

void HttpServer::addFault(HttpFault fault, int times) {
  const std::lock_guard lock(mutex_);
  faults_.add(std::move(fault), times);
}

void HttpServer::setAway(bool away) {
  const std::lock_guard lock(mutex_);
  away_ = away;
  awayChanged_.notify_all();
}

void HttpServer::mend() {
  const std::lock_guard lock(mutex_);
  away_ = false;
  faults_.clear();
  // A counter and not a flag: each waiting request compares it with its own earlier copy, and
  // nobody has to reset it.
  ++mendings_;
  awayChanged_.notify_all();
}

std::vector<std::string> HttpServer::requests() const {
  const std::lock_guard lock(mutex_);
  return requests_;
}

std::optional<HttpServer::Answer> HttpServer::answer(const std::string& path) {
  std::unique_lock lock(mutex_);
  requests_.push_back(path);
  if (away_) return std::nullopt;
  const HttpFault fault = faults_.take([&](const HttpFault& next) { return contains(path, next.pathPart); })
                              .value_or(HttpFault{});
  // Waiting releases the mutex, so other requests and mend() get through. After mend() the rest of
  // this fault still applies.
  awayChanged_.wait_for(lock, fault.delay,
                        [this, before = mendings_] { return away_ || mendings_ != before; });
  if (away_) return std::nullopt;
  if (fault.status != 0) return Answer{fault.status, "text/plain"};
  Answer found = fault.body ? Answer{MHD_HTTP_OK, "text/html", *fault.body} : content(path);
  found.cut = fault.cut;
  // The middle byte changes, index 2 of 5, while the length stays right. An empty body has none to
  // change.
  if (fault.corrupted && !found.body.empty()) ++found.body[found.body.size() / 2];
  return found;
}

// The caller holds the mutex.
HttpServer::Answer HttpServer::content(std::string_view path) const {
  if (path == kAnnouncementPath) {
    return {MHD_HTTP_OK, "text/html; charset=utf-8",
            "<!DOCTYPE html>\n<html><body>\n" + announcement_ + "</body></html>\n"};
  }
  // Every platform, channel and version is served the same.
  if (path.starts_with(kResourceRoot)) {
    if (const size_t folder = path.find(kFileFolder); folder != path.npos) {
      // The name is what follows the folder: "/_res/x/Resource_Zip/ui/a.png.dat" looks up
      // "ui/a.png.dat".
      const auto file = packedFiles_.find(path.substr(folder + kFileFolder.size()));
      if (file != packedFiles_.end()) return {MHD_HTTP_OK, "application/octet-stream", file->second};
    } else if (contains(path, kDiffList) || contains(path, kFullList)) {
      return {MHD_HTTP_OK, "text/csv", resourceList_};
    }
  }
  return {MHD_HTTP_NOT_FOUND, "text/plain"};
}

}  // namespace peer
