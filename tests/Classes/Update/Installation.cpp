/*
 * Sets up a device in temporary folders and runs the real updater on it against a local HTTP
 * server. A test first fills the server with serve(), then calls update() or downloadAll(); both
 * go through restart(), fetch their list and hand the start of the transfer to outcomeOf(), which
 * blocks until the delegate hears an ending. CVersion is a singleton shared by all tests of the
 * process, so restart() initialises it again alongside a new manager.
 */
#include "tests/Classes/Update/Installation.h"

#include <filesystem>
#include <random>

#include "engine/base/Files.h"

namespace game {

void writeFiles(const std::string& folder, const FileSet& files) {
  for (const auto& [name, bytes] : files) {
    engine::files().makeFolder(engine::folderOf(folder + name));
    ASSERT_TRUE(engine::files().write(folder + name, bytes)) << name;
  }
}

FileSet readFiles(const std::string& folder) {
  FileSet files;
  // With an error code, a folder that doesn't exist gives an empty set instead of an exception.
  std::error_code missing;
  for (const auto& entry : std::filesystem::recursive_directory_iterator(folder, missing)) {
    // Names are what follows `folder`, which therefore has to end with a slash.
    const std::string path = entry.path();
    if (entry.is_regular_file()) files[path.substr(folder.size())] = engine::files().read(path).value();
  }
  return files;
}

std::string noise(size_t length, unsigned seed) {
  std::mt19937 random(seed);
  std::string bytes(length, 0);
  for (char& byte : bytes) byte = static_cast<char>(random());
  return bytes;
}

Installation::Installation() {
  engine::setLogLevel(engine::LogLevel::Error);
  engine::files().setPackageRoot(package_.path());
  engine::files().setWritableFolder(home_.path());
  // Downloads come first, so that they hide packaged files of the same name.
  engine::files().setSearchPaths({downloads(), "config"});
  writeFiles(package_.path(), {{"game.ver", "1.0.0.p.c.3"}, {"config/resource.ver", "15"}});
}

void Installation::serve(const FileSet& files) {
  const engine::TemporaryFolder folder;
  writeFiles(folder.path(), files);
  server_.setResources(folder.path());
}

std::string Installation::restart() {
  manager_ = std::make_unique<ResourceManager>();
  version_.initVer();
  version_.GetServerFullVersion() = serverVersion_;
  manager_->SetResourceURL(server_.address());
  return version_.GetLocalFullVersion();
}

std::string Installation::update() {
  restart();
  manager_->UpdatePrepare();
  // Without a list nothing starts, and `percents_` keeps the values of the run before.
  return manager_->UpdateMd5List() ? outcomeOf([&] { manager_->StartUpdateAll(); }) : kNoList;
}

std::string Installation::downloadAll() {
  restart();
  return manager_->DownloadAllFileMd5List() ? outcomeOf([&] { manager_->StartDownloadAllFiles(); }) : kNoList;
}

std::string Installation::outcomeOf(const std::function<void()>& start) {
  Report report;
  std::future<std::string> ending = report.ending.get_future();
  manager_->setDelegate(&report);
  start();
  ending.wait();
  // The report is local, so the manager has to stop before it goes out of scope; its percentages
  // are read only after that.
  manager_->Stop();
  percents_ = report.percents;
  return ending.get();
}

int Installation::requestsFor(std::string_view part) const {
  return std::ranges::count_if(server_.requests(),
                               [&](const std::string& path) { return path.find(part) != path.npos; });
}

}  // namespace game
