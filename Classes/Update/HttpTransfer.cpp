/*
 * Downloads one address at a time into memory, with a single curl easy handle on a multi handle.
 * After start, the caller either polls repeatedly or blocks in finish, which a stop token can
 * break off. write_data gathers the body while poll drives curl, and end records the outcome and
 * detaches the easy handle for the next start. escapePath stands apart and prepares paths for
 * addresses.
 */
#include "Classes/Update/HttpTransfer.h"

#include <curl/curl.h>

#include <cctype>

namespace game {
namespace {

constexpr long kConnectSeconds = 5;
constexpr long kTransferSeconds = 100;
// A server that has sent nothing for this long has gone away without hanging up.
constexpr long kSilentSeconds = 15;
constexpr long kMostRedirects = 10;
constexpr long kStatusOk = 200;
constexpr int kLongestWaitMilliseconds = 1000;

CURLM* createMultiHandle() {
  // A static local is initialised once even when several threads create transfers, so curl's
  // global setup runs a single time.
  static const bool isReady = curl_global_init(CURL_GLOBAL_DEFAULT) == CURLE_OK;
  return isReady ? curl_multi_init() : nullptr;
}

// Empty text means success, and end relies on that. Any status but 200 is an error: 404 gives
// "status 404".
std::string errorOf(CURL* easy, CURLcode result) {
  if (result != CURLE_OK) return curl_easy_strerror(result);
  long status = 0;
  curl_easy_getinfo(easy, CURLINFO_RESPONSE_CODE, &status);
  return status == kStatusOk ? "" : "status " + std::to_string(status);
}

}  // namespace

HttpTransfer::HttpTransfer() : multi_(createMultiHandle()), easy_(curl_easy_init()) {
  // Addresses come from a server, and must not name a local file or another kind of service.
  curl_easy_setopt(easy_, CURLOPT_PROTOCOLS_STR, "http,https");
  curl_easy_setopt(easy_, CURLOPT_FOLLOWLOCATION, 1L);
  curl_easy_setopt(easy_, CURLOPT_MAXREDIRS, kMostRedirects);
  curl_easy_setopt(easy_, CURLOPT_CONNECTTIMEOUT, kConnectSeconds);
  curl_easy_setopt(easy_, CURLOPT_TIMEOUT, kTransferSeconds);
  // Works with the next option: a transfer slower than 1 byte per second for 15 seconds is ended.
  curl_easy_setopt(easy_, CURLOPT_LOW_SPEED_LIMIT, 1L);
  curl_easy_setopt(easy_, CURLOPT_LOW_SPEED_TIME, kSilentSeconds);
  curl_easy_setopt(easy_, CURLOPT_NOSIGNAL, 1L);
  // Breaking off must not wait for a slow name server.
  curl_easy_setopt(easy_, CURLOPT_QUICK_EXIT, 1L);
  curl_easy_setopt(easy_, CURLOPT_WRITEFUNCTION, &HttpTransfer::write_data);
  // curl keeps this pointer, so the object must stay at its address.
  curl_easy_setopt(easy_, CURLOPT_WRITEDATA, this);
}

HttpTransfer::~HttpTransfer() {
  curl_multi_remove_handle(multi_, easy_);
  curl_easy_cleanup(easy_);
  curl_multi_cleanup(multi_);
}

void HttpTransfer::start(const std::string& url, size_t maxBytes) {
  // Drops a transfer that is still running; for a detached handle it does nothing.
  curl_multi_remove_handle(multi_, easy_);
  body_.clear();
  maxBytes_ = maxBytes;
  state_ = State::Running;
  curl_easy_setopt(easy_, CURLOPT_URL, url.c_str());
  // A proxy of the environment can't reach a server on this machine.
  curl_easy_setopt(easy_, CURLOPT_PROXY, url.starts_with("http://127.0.0.1:") ? "" : nullptr);
  if (const CURLMcode result = curl_multi_add_handle(multi_, easy_)) end(curl_multi_strerror(result));
}

HttpTransfer::State HttpTransfer::poll() {
  if (state_ != State::Running) return state_;
  int count = 0;
  if (const CURLMcode result = curl_multi_perform(multi_, &count)) {
    end(curl_multi_strerror(result));
  } else if (const CURLMsg* message = curl_multi_info_read(multi_, &count)) {
    // The result is read before end detaches the handle, since curl's message does not outlive
    // that.
    end(errorOf(easy_, message->data.result));
  }
  return state_;
}

HttpTransfer::State HttpTransfer::finish(std::stop_token stop) {
  // Cuts the wait below short when a stop is requested; curl allows this call from another thread.
  const std::stop_callback wake(stop, [this] { curl_multi_wakeup(multi_); });
  while (!stop.stop_requested() && poll() == State::Running) {
    curl_multi_poll(multi_, nullptr, 0, kLongestWaitMilliseconds, nullptr);
  }
  // A transfer that has already ended keeps its outcome despite the stop.
  if (state_ == State::Running) end("stopped");
  return state_;
}

size_t HttpTransfer::write_data(char* data, size_t size, size_t count, void* transfer) {
  auto& self = *static_cast<HttpTransfer*>(transfer);
  const size_t length = size * count;
  // Subtracting avoids an overflowing sum, as the body never exceeds the limit. With 90 of 100
  // bytes held, 10 more fit but 11 return 0, which makes curl fail the transfer.
  if (length > self.maxBytes_ - self.body_.size()) return 0;
  self.body_.append(data, length);
  return length;
}

void HttpTransfer::end(std::string error) {
  curl_multi_remove_handle(multi_, easy_);
  state_ = error.empty() ? State::Done : State::Failed;
  error_ = std::move(error);
}

std::string escapePath(std::string_view path) {
  constexpr std::string_view kPlainSigns = "/-._~";
  constexpr char kDigits[] = "0123456789ABCDEF";
  std::string escaped;
  for (const unsigned char byte : path) {
    // The range test keeps isalnum's locale from passing bytes beyond ASCII. A slash stays plain,
    // so folders survive.
    if ((byte < 0x80 && std::isalnum(byte)) || kPlainSigns.find(byte) != kPlainSigns.npos) {
      escaped += byte;
    } else {
      // The high half of the byte comes first: a space, 0x20, becomes "%20".
      escaped += {'%', kDigits[byte / 16], kDigits[byte % 16]};
    }
  }
  return escaped;
}

}  // namespace game
