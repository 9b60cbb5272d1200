#pragma once

#include <string>

#include "Classes/Bridge/HostCalls.h"
#include "engine/scene/Node.h"

namespace desktop {

class PageView;

// Stands in for the Java host while it lives. As there, answers arrive in the next step. Its channel platform
// is ready at once and always signs the same player in, films end at once, and the web view shows plain text.
class DesktopPlatform : public game::HostCalls {
 public:
  static constexpr char kChannelSession[] = "desktop-player";
  static constexpr int kGameId = 1;

  // Without a channel platform its sign-in fails, and the game is expected to use accounts.
  explicit DesktopPlatform(bool hasChannel = true);
  ~DesktopPlatform() override;

  // For the tour and tests, whose steps take no real time: blocks until the web view shows its page.
  void waitForPage();

  void initSDK() override;
  void loginUC() override;
  void logoutUC() override;
  void exitUC() override;
  void exitGame() override;
  int getGameId() override;
  void playVideo(const std::string& path, bool flag) override;
  void showWebView(const std::string& url, float x, float y, float width, float height) override;
  void removeWebView() override;
  // The device always stands among the sample's neighbours.
  void startGetLocation() override;
  // Sends nothing anywhere, and reports that done.
  void share(int platform, const std::string& text, const std::string& picturePath) override;

 private:
  bool hasChannel_;
  engine::Weak<PageView> page_;
  engine::Weak<engine::Node> exitDialog_;
};

}  // namespace desktop
