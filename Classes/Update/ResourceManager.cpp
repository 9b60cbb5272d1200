/*
 * Fetches the files that a list names, checks their digests and stores them, on one worker thread
 * that reports to a delegate. A list is fetched first and kept in a member; the worker then leaves
 * out what the resume file holds and fetches the rest one by one over a shared transfer. `stop_`
 * connects the threads: the calling side requests the stop and joins, and the worker checks for it
 * between attempts and before it reports. The members have no lock, so they may be changed from
 * outside only while no worker runs.
 */
#include "Classes/Update/ResourceManager.h"

#include <algorithm>
#include <cctype>
#include <cstdio>
#include <filesystem>
#include <vector>

#include "Classes/Update/CVersion.h"
#include "Classes/Update/DownloadFolder.h"
#include "Classes/Update/HttpTransfer.h"
#include "Classes/Update/ListFile.h"
#include "Classes/Util/MD5.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "net/NetworkManager.h"

namespace game {
namespace {

using engine::log;
using engine::LogLevel;

constexpr char kTag[] = "update";

constexpr char kUpdateResumeFile[] = "savemd5list.dat";
constexpr char kFullListFile[] = "allmd5list.dat";
constexpr char kFullResumeFile[] = "saveallmd5list.dat";

constexpr const char* kFullDownloadFolders[] = {"iphone/buffEffect/", "iphone/building/", "iphone/card/",
                                                "iphone/hero/", "iphone/scene/"};

constexpr int kAttemptsPerFile = 7;
// For bodies whose size nothing announces.
constexpr size_t kLongestBody = 32 << 20;
// Requests share the line with the download, and get longer to be answered.
constexpr uint32_t kRequestTimeoutWhileDownloading = 50000;

CVersion& version() { return *CVersion::GetSingletonPtr(); }

void setRequestTimeout(uint32_t milliseconds) {
  net::NetworkManager::Instance().SetServiceUnreacherableDuration(milliseconds);
}

bool _NeedDownload(const tables::Md5ListRecord& record) {
  // The slash at the end of each folder matters: "iphone/card/" does not match a name such as
  // "iphone/cards/a.png".
  return std::ranges::any_of(kFullDownloadFolders,
                             [&](const char* folder) { return record.name.starts_with(folder); });
}

// An empty body or a page of another kind, such as a network's sign-in form or its words, passes for CSV, but
// has no digests. A list without rows says that nothing has changed, and only its header tells that it is
// one.
bool isReadable(const tables::Md5List& list, std::string_view body) {
  constexpr size_t kDigestLength = 32;
  constexpr std::string_view kDigestColumn = "md5";
  // `tolower` is defined only for the values of an unsigned char and EOF, so the parameter's type
  // keeps bytes from 0x80 up in range.
  const auto lowerCase = [](unsigned char letter) { return std::tolower(letter); };
  const std::string_view header = body.substr(0, body.find('\n'));
  if (list.records().empty())
    return list.errorLine() == 0 && !std::ranges::search(header, kDigestColumn, {}, lowerCase).empty();
  return std::ranges::none_of(list.records(), [](const auto& entry) {
    return entry.second.name.empty() || entry.second.md5.size() != kDigestLength;
  });
}

// How much of a download is done: by size, or by number when all its files are empty.
class Progress {
 public:
  void expect(const tables::Md5ListRecord& record) { total_.add(record); }
  void finish(const tables::Md5ListRecord& record) { done_.add(record); }
  int percent() const {
    // At least one file must be expected, or this divides zero by zero. With 300 of 1200 bytes
    // done the result is 25; with one of three empty files done it is 33.
    const double share = total_.bytes > 0 ? done_.bytes / total_.bytes : done_.files / total_.files;
    // The float product rounds where the double one would fall short: 0.29 * 100 in double is just
    // below 29 and would be cut to 28.
    return static_cast<int>(static_cast<float>(share) * 100);
  }

 private:
  struct Amount {
    void add(const tables::Md5ListRecord& record) {
      // A negative size counts as zero, so the share can't run backwards. The sums are doubles
      // because many int sizes together can exceed an int.
      bytes += std::max(record.size, 0);
      ++files;
    }
    double bytes = 0, files = 0;
  };
  Amount total_, done_;
};

}  // namespace

ResourceManager* ResourceManager::instance() {
  static ResourceManager manager;
  return &manager;
}

// Defined here, where `HttpTransfer` is a complete type, as the `unique_ptr` needs to delete it.
ResourceManager::ResourceManager() = default;
// Destroying a thread that is still joinable would terminate the program.
ResourceManager::~ResourceManager() { stopWorker(); }

void ResourceManager::SetResourceURL(const std::string& url) {
  stopWorker();
  const std::string& number = version().GetVersion();
  // Only the major number of the version goes into the address: "3.7.2" becomes "3.0", and a
  // version without a dot just gets ".0" added.
  baseAddress_ = url + "/_res/" + version().GetPlatformName() + "/" + version().GetChannelName() + "/" +
                 number.substr(0, number.find('.')) + ".0";
}

void ResourceManager::setDelegate(ResourceManagerDelegateProtocol* delegate) {
  stopWorker();
  m_pDelegate = delegate;
}

void ResourceManager::Stop() { setDelegate(nullptr); }

// Also joins a worker that has ended by itself, since it stays joinable until then. It must not
// run on the worker, which can't join itself, so neither a report nor `onEnd` may call anything
// that leads here. A stop request can't be taken back, hence the new source for the next worker.
// It is set only after the join, because the old worker still reads `stop_`.
void ResourceManager::stopWorker() {
  if (!worker_.joinable()) return;
  stop_.request_stop();
  worker_.join();
  stop_ = {};
}

bool ResourceManager::CheckUpdate() const {
  return version().CheckGameVersion() != CVersion::kServerLower && !version().CheckResVersion();
}

void ResourceManager::UpdatePrepare() {
  stopWorker();
  // Without a list from a later `UpdateMd5List`, the worker reports an error instead of using an
  // old one.
  m_pMd5List.reset();
  transfer_.reset();
  CreateTempDirectory();
}

bool ResourceManager::UpdateMd5List() {
  if (!CheckUpdate()) return false;
  // The result goes through a local variable, so a failed fetch leaves the earlier list in place.
  std::optional<Md5List> list = fetchList("/Md5List/DiffMd5List", version().GenMd5DiffListFileName());
  if (!list) return false;
  m_pMd5List = std::move(list);
  return true;
}

bool ResourceManager::StartUpdateAll() {
  // The stop must come before the time-out is set: a stopped worker can put the default back on
  // its way out, and would undo the longer one.
  stopWorker();
  setRequestTimeout(kRequestTimeoutWhileDownloading);
  CreatUpdateAllFileThread(kDifferential);
  return true;
}

bool ResourceManager::DownloadAllFileMd5List() {
  CreateTempDirectory();
  // A saved list spares the transfer. It holds only the wanted folders already, so filtering it
  // again changes nothing.
  const std::optional<Md5List> saved = readListFile(kFullListFile);
  const std::optional<Md5List> list =
      saved ? saved : fetchList("/Md5List", version().GenAllFileMd5ListName());
  if (!list) return false;
  m_pPackageMd5List.emplace();
  for (const auto& [id, record] : list->records()) {
    if (_NeedDownload(record)) m_pPackageMd5List->AddMd5Item(id, record.name, record.md5, record.size);
  }
  if (!saved) {
    log(LogLevel::Debug, kTag, "init all md5list ok");
    // The result can be ignored: without the file, the next call fetches the list again.
    writeListFile(kFullListFile, *m_pPackageMd5List);
  }
  return true;
}

bool ResourceManager::StartDownloadAllFiles() {
  stopWorker();
  setRequestTimeout(kRequestTimeoutWhileDownloading);
  CreateDownloadAllFilesThread();
  return true;
}

// Works from the two files on disk alone, so it needs no list in memory. Without a saved list the
// answer is false.
bool ResourceManager::CheckDownloadCompleted() {
  const std::optional<Md5List> wanted = readListFile(kFullListFile);
  const ResumeFile fetched(kFullResumeFile);
  return wanted && std::ranges::all_of(wanted->records(),
                                       [&](const auto& entry) { return fetched.holds(entry.second); });
}

void ResourceManager::fetchListOnWorker(Mode mode, std::function<void(bool)> onEnd) {
  stopWorker();
  // The callback is moved into the thread's own closure, so it outlives this call.
  worker_ = std::thread([this, mode, onEnd = std::move(onEnd)] {
    const bool arrived = mode == kFull ? DownloadAllFileMd5List() : UpdateMd5List();
    if (!stop_.stop_requested()) onEnd(arrived);
  });
}

void ResourceManager::CreatUpdateAllFileThread(int mode) {
  // An unknown mode is turned away before the stop, so a running download is left alone.
  if (mode != kDifferential && mode != kFull) return;
  stopWorker();
  worker_ = std::thread(
      mode == kFull ? &ResourceManager::_DownloadAllFiles : &ResourceManager::_UpdateAllFile, this);
}

void ResourceManager::_UpdateAllFile() {
  if (!m_pMd5List) return _OnError("m_pMd5List is null!");
  if (!fetchMissingFiles(*m_pMd5List, kDifferential)) return;
  // After a failure the resume file stays, and the next run skips what it notes. It goes only when
  // all files are stored.
  std::remove(downloadPath(kUpdateResumeFile).c_str());
  // Every file is in place. If the version can't be saved, the next start only does the work again.
  version().SaveGameVerToTemDir();
  _OnSuccess();
}

// Unlike the update, this keeps its resume file, because `CheckDownloadCompleted` reads it later.
void ResourceManager::_DownloadAllFiles() {
  if (!m_pPackageMd5List) return _OnError("m_pPackageMd5List is null!");
  if (fetchMissingFiles(*m_pPackageMd5List, kFull)) _OnSuccess();
}

// The first loop completes the total before anything is fetched, so that the percentage never
// falls. Take four files of 100 bytes, one of them held already: after the first fetch a full
// download reports 200 of 400, or 50, while an update reports 100 of 300, or 33. A failed file
// ends the run, and what came before it remains noted.
bool ResourceManager::fetchMissingFiles(const Md5List& wanted, Mode mode) {
  ResumeFile fetched(mode == kFull ? kFullResumeFile : kUpdateResumeFile);
  std::vector<Record> missing;
  Progress progress;
  for (const auto& [id, record] : wanted.records()) {
    if (!fetched.holds(record)) {
      missing.push_back(record);
      progress.expect(record);
    } else if (mode == kFull) {
      // Its bar goes on from where it was; that of an update starts again.
      progress.expect(record);
      progress.finish(record);
    }
  }

  const std::string zipUrl = baseAddress_ + "/Resource_Zip";
  for (const Record& record : missing) {
    if (!DownloadOneFile(zipUrl, record)) {
      _OnError("download " + record.name + " failed!");
      return false;
    }
    // Noted only after it is stored. An interruption between the two costs one more fetch, while
    // the opposite order could note content that never arrived.
    fetched.add(record);
    progress.finish(record);
    _OnProgress(progress.percent());
  }
  return true;
}

bool ResourceManager::DownloadOneFile(const std::string& zipUrl, const Record& record) {
  // A refused entry is not tried again, since another attempt would meet the same entry.
  if (!isStorable(record)) {
    log(LogLevel::Warning, kTag, "the list's entry %d is refused: \"%s\", %d bytes", record.id,
        record.name.c_str(), record.size);
    return false;
  }
  // A failed transfer, a wrong digest and a failed store each use up one attempt. The body is new
  // in each round because `fetch` appends to what it is given.
  for (int attempt = 0; attempt < kAttemptsPerFile && !stop_.stop_requested(); ++attempt) {
    std::string body;
    if (!fetch(zipUrl, record.name + ".dat", attempt > 0, longestBodyOf(record), body)) continue;
    // The digest covers the body as it arrived, before it is stored. It is compared as text, so
    // upper and lower case differ.
    if (MD5(body).ToString() != record.md5) {
      log(LogLevel::Warning, kTag, "%s has the wrong digest", record.name.c_str());
    } else if (storeResource(record, body)) {
      return true;
    }
  }
  return false;
}

bool ResourceManager::fetch(const std::string& baseUrl, const std::string& name, bool isRetry,
                            size_t maxBytes, std::string& out) {
  log(LogLevel::Debug, kTag, "%s download %s .......", isRetry ? "retry" : "begin", name.c_str());
  if (!transfer_) transfer_ = std::make_unique<HttpTransfer>();
  transfer_->start(baseUrl + "/" + escapePath(name), maxBytes);
  if (transfer_->finish(stop_.get_token()) != HttpTransfer::State::Done) {
    if (!stop_.stop_requested())
      log(LogLevel::Warning, kTag, "can't fetch %s: %s", name.c_str(), transfer_->error().c_str());
    // The next attempt starts with a new transfer and thus a new connection. The error text
    // belongs to the old one and has to be logged before this.
    transfer_.reset();
    return false;
  }
  log(LogLevel::Debug, kTag, "download %s ok.......", name.c_str());
  // An empty `out` takes the body over without a copy.
  out = out.empty() ? transfer_->takeBody() : out + transfer_->takeBody();
  return true;
}

std::optional<tables::Md5List> ResourceManager::fetchList(const std::string& folder,
                                                          const std::string& name) {
  std::string body;
  // A list gets a single attempt; trying again is up to the caller.
  if (!fetch(baseAddress_ + folder, name, false, kLongestBody, body)) return std::nullopt;
  Md5List list(body.data(), body.size());
  if (isReadable(list, body)) return list;
  log(LogLevel::Warning, kTag, "%s is not a list of files", name.c_str());
  return std::nullopt;
}

bool ResourceManager::DownloadRemoteData(const char* baseUrl, const char* name, std::string& out) {
  // The null checks come first because `fetch` takes strings, and a string can't be built from
  // null.
  return baseUrl && name && fetch(baseUrl, name, false, kLongestBody, out);
}

bool ResourceManager::DownloadRemoteFile(const char* baseUrl, const char* name, const char* localPath) {
  std::string body;
  // The local file is touched only when the whole body is there. Its path is used as given, not
  // placed under the download folder.
  return DownloadRemoteData(baseUrl, name, body) && replaceFile(localPath ? localPath : name, body);
}

// A stop ends here too, because it makes `DownloadOneFile` return false. It is no error for the
// delegate, so only the time-out is restored.
void ResourceManager::_OnError(const std::string& message) {
  if (stop_.stop_requested()) {
    setRequestTimeout(net::NetworkManager::kDefaultRequestTimeout);
  } else if (m_pDelegate) {
    m_pDelegate->onError(message.c_str());
  }
}

void ResourceManager::_OnProgress(int percent) {
  if (m_pDelegate && !stop_.stop_requested()) m_pDelegate->onProgress(percent);
}

// The report comes last, so the worker uses no member after the delegate has heard of the success.
void ResourceManager::_OnSuccess() {
  transfer_.reset();
  setRequestTimeout(net::NetworkManager::kDefaultRequestTimeout);
  if (m_pDelegate && !stop_.stop_requested()) m_pDelegate->onSuccess();
}

bool ResourceManager::RemoveTemRes(const char* path) {
  namespace fs = std::filesystem;
  std::error_code error;
  fs::directory_iterator entry(path, error);
  if (error) return false;
  // Removing goes on past an entry that fails, and the result stays true. If `increment` fails,
  // the iterator becomes the end and the loop stops.
  for (; entry != fs::directory_iterator(); entry.increment(error)) fs::remove_all(entry->path(), error);
  return true;
}

void ResourceManager::CreateTempDirectory() { CreateDirectory(downloadPath()); }

void ResourceManager::CreateDirectory(const std::string& path) { engine::files().makeFolder(path); }

std::string ResourceManager::GetFileMd5(const char* path) {
  const std::string bytes = engine::files().read(path).value_or("");
  return bytes.empty() ? "" : MD5(bytes).ToString();
}

}  // namespace game
