#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <stop_token>
#include <string>
#include <thread>

#include "Classes/Data/Md5List.h"

namespace game {

class HttpTransfer;

// Hears how a download goes, on the worker's thread: any number of percentages, then one error or success.
class ResourceManagerDelegateProtocol {
 public:
  virtual void onError(const char* message) = 0;
  virtual void onProgress(int percent) = 0;
  virtual void onSuccess() = 0;

 protected:
  ~ResourceManagerDelegateProtocol() = default;
};

// Brings resources from the resource server into the download folder, where they hide the packaged ones.
// Every finished file is noted, so that an interrupted download goes on where it stopped.
//
// At most one worker runs: whatever sets up or starts a download first stops the one before. The calls that
// block for a transfer must not be made beside it.
class ResourceManager {
 public:
  enum Mode { kDifferential = 0, kFull = 1 };

  static ResourceManager* instance();
  ResourceManager();
  ~ResourceManager();

  // The address of the server list's entry "Resource". The local version must be known.
  void SetResourceURL(const std::string& url);
  // The delegate calls `Stop` before it dies.
  void setDelegate(ResourceManagerDelegateProtocol* delegate);
  // Breaks off a running download at once, without a report, and forgets the delegate. Not from a report.
  void Stop();

  // The differential update, in the order of these calls.
  bool CheckUpdate() const;
  void UpdatePrepare();
  // Blocks for the transfer. False when no update is due or the list did not arrive whole.
  bool UpdateMd5List();
  bool StartUpdateAll();

  // The full download of the art that a small package leaves out. The first call blocks for the transfer.
  bool DownloadAllFileMd5List();
  bool StartDownloadAllFiles();
  bool CheckDownloadCompleted();

  // Runs `UpdateMd5List` or `DownloadAllFileMd5List` on the worker, where `onEnd` hears the result unless it
  // is stopped. A slow server then freezes no screen.
  void fetchListOnWorker(Mode mode, std::function<void(bool arrived)> onEnd);

  // Start a worker and leave the network's time-out as it is.
  void CreatUpdateAllFileThread(int mode);
  void CreateDownloadAllFilesThread() { CreatUpdateAllFileThread(kFull); }
  void _CheckWifi(int mode) { CreatUpdateAllFileThread(mode); }

  // Both block to fetch `baseUrl`/`name`. The first appends to `out`, the second writes the file `localPath`,
  // or `name` when that is null.
  bool DownloadRemoteData(const char* baseUrl, const char* name, std::string& out);
  bool DownloadRemoteFile(const char* baseUrl, const char* name, const char* localPath);

  // Empties the folder and keeps it. False when it cannot be opened.
  static bool RemoveTemRes(const char* path);
  static void CreateTempDirectory();
  static void CreateDirectory(const std::string& path);
  // Empty for an empty or unreadable file.
  static std::string GetFileMd5(const char* path);

 private:
  using Md5List = tables::Md5List;
  using Record = tables::Md5ListRecord;

  void stopWorker();
  bool fetch(const std::string& baseUrl, const std::string& name, bool isRetry, size_t maxBytes,
             std::string& out);
  std::optional<Md5List> fetchList(const std::string& folder, const std::string& name);

  // On the worker.
  void _UpdateAllFile();
  void _DownloadAllFiles();
  bool fetchMissingFiles(const Md5List& wanted, Mode mode);
  bool DownloadOneFile(const std::string& zipUrl, const Record& record);
  void _OnError(const std::string& message);
  void _OnProgress(int percent);
  void _OnSuccess();

  // One for a whole run, so that its connection is reused.
  std::unique_ptr<HttpTransfer> transfer_;
  // All files of the differential update and of the full download, whether fetched already or not.
  std::optional<Md5List> m_pMd5List;
  std::optional<Md5List> m_pPackageMd5List;
  std::string baseAddress_;
  ResourceManagerDelegateProtocol* m_pDelegate = nullptr;
  std::stop_source stop_;
  std::thread worker_;
};

}  // namespace game
