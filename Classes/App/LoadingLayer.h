#pragma once

#include <atomic>
#include <string>
#include <string_view>
#include <thread>

#include "Classes/Update/ResourceManager.h"
#include "engine/draw/Label.h"
#include "engine/scene/Layer.h"
#include "engine/scene/Scene.h"

class ServerList;

namespace game {

class LoadingProgerssBarThreadSafe;

// The first screen, and the one that every new sign-in returns to. It asks the directory for the version, a
// device number and the servers, shows the announcement, updates the resources, loads the tables and hands
// over to the login screen: one step a frame, by the scene state. A step that starts something sets its
// waiting state first, and what it started moves the state on.
class LoadingLayer : public engine::Layer, public ResourceManagerDelegateProtocol {
 public:
  static constexpr int kBarTag = 2;

  static engine::Ref<engine::Scene> scene();
  static engine::Ref<LoadingLayer> create() { return engine::make<LoadingLayer>(); }
  LoadingLayer();
  ~LoadingLayer() override;

  bool init() override;
  void onEnter() override;
  void onExit() override;
  void update(float seconds) override;

  // Workers call these.
  void onError(const char* message) override;
  void onProgress(int percent) override;
  void onSuccess() override;

 private:
  void connectDirectory();
  void askVersion();
  void askUniqueNumber();
  void askServerList();
  void onVersion(const std::string& version);
  void onUniqueNumber(unsigned long long number);
  void onServerList(const ServerList& list);

  void showAnnouncement();
  void startUpdate();
  void startFullDownload();
  void fetchList(ResourceManager::Mode mode);
  void downloadFiles(ResourceManager::Mode mode);
  void skipDownload(ResourceManager::Mode mode);
  void endDownload();
  void finishFullDownload();
  void CreateLoadTableThread();
  void finishTables();

  void createDownloadProgressBar(int textId);
  void showStatus(int textId);
  void showStatus(std::string_view text, float fontSize);
  // Ends the boot for good and tells the player why.
  void stopWith(std::string_view reason);

  // Workers carry it to the engine thread.
  const engine::Weak<LoadingLayer> self_;
  engine::Ref<engine::Label> status_;
  engine::Ref<LoadingProgerssBarThreadSafe> bar_;
  engine::Ref<engine::Node> announcement_;
  std::atomic<bool> tablesLoaded_ = false;
  // Last, so that it is joined while all that it writes to is still there.
  std::jthread tableLoader_;
};

}  // namespace game
