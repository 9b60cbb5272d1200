#pragma once

#include <string>

namespace game {

// The calls to which the game expects an answer or a visible effect. They go to the Java host, unless a host
// of another kind has derived from this class: the newest living object gets them.
class HostCalls {
 public:
  static HostCalls& current();
  HostCalls(const HostCalls&) = delete;
  HostCalls& operator=(const HostCalls&) = delete;

  virtual void initSDK();
  virtual void loginUC();
  virtual void logoutUC();
  virtual void exitUC();
  virtual void exitGame();
  virtual int getGameId();
  virtual void playVideo(const std::string& path, bool flag);
  // In screen pixels, from the bottom left.
  virtual void showWebView(const std::string& url, float x, float y, float width, float height);
  virtual void removeWebView();
  virtual void startGetLocation();
  // The path is empty for a text without a picture.
  virtual void share(int platform, const std::string& text, const std::string& picturePath);

 protected:
  HostCalls();
  virtual ~HostCalls();

 private:
  HostCalls* replaced_;
};

}  // namespace game
