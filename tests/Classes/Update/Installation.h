#pragma once

#include <future>
#include <map>
#include <string>
#include <vector>

#include "Classes/Update/CVersion.h"
#include "Classes/Update/ResourceManager.h"
#include "engine/base/Log.h"
#include "engine/test/TemporaryFolder.h"
#include "peer/HttpServer.h"

namespace game {

// Contents by name.
using FileSet = std::map<std::string, std::string>;

void writeFiles(const std::string& folder, const FileSet& files);
FileSet readFiles(const std::string& folder);
// Bytes that don't compress.
std::string noise(size_t length, unsigned seed);

// What a delegate has heard.
struct Report : ResourceManagerDelegateProtocol {
  static constexpr char kSuccess[] = "success";

  void onError(const char* message) override { ending.set_value(message); }
  void onProgress(int percent) override { percents.push_back(percent); }
  void onSuccess() override { ending.set_value(kSuccess); }

  std::vector<int> percents;
  std::promise<std::string> ending;
};

// A device with a package of resource version 15, and a server that offers version 17.
class Installation : public testing::Test {
 protected:
  static constexpr char kOldVersion[] = "1.0.0.p.c.3;15";
  static constexpr char kNewVersion[] = "1.0.0.p.c.3;17";
  static constexpr char kNoList[] = "no list";

  Installation();

  void serve(const FileSet& files);
  // What a new start of the game does before it updates. Gives the version that it finds installed.
  std::string restart();
  // Each restarts and runs a download to its end: `Report::kSuccess`, the error's message or `kNoList`.
  std::string update();
  std::string downloadAll();
  // Runs what `start` starts to its end.
  std::string outcomeOf(const std::function<void()>& start);

  std::string downloads() const { return home_.path() + "tempData/"; }
  FileSet downloaded() const { return readFiles(downloads()); }
  // How many of the server's requests had this in their path.
  int requestsFor(std::string_view part) const;

  CVersion& version_ = *CVersion::GetSingletonPtr();
  engine::TemporaryFolder package_, home_;
  engine::LogRecorder log_;
  peer::HttpServer server_{0};
  std::string serverVersion_ = kNewVersion;
  std::vector<int> percents_;
  std::unique_ptr<ResourceManager> manager_;
};

}  // namespace game
