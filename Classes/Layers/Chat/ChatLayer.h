#pragma once

#include <array>
#include <deque>
#include <string>
#include <vector>

#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "engine/ui/EditBox.h"
#include "engine/ui/TableView.h"

namespace game {

class ChatCell;

// The chat window: the lines of one channel or of all, and a box to write in. Nothing beneath it reacts.
class ChatLayer : public engine::Layer, public engine::TableSource {
 public:
  enum Row {
    kBackground = 285,
    kBox = 286,
    kFirstTab = 287,
    kSend = 291,
    kClose = 292,
    kFirstMarker = 8033,
    kNoPrivateTalk = 62307,
  };
  enum Tab { kAllTab = 10, kWorldTab = 20, kLeagueTab = 30, kPrivateTab = 40 };
  static constexpr int kUsualPriority = -128;

  // `channel` is the ChatChannelType that is written to; `partner` may be empty. The caller adds it to the
  // scene at scene_z::kPage, with scene_tag::kChat.
  static engine::Ref<ChatLayer> create(int channel, int tab, const std::string& partner,
                                       int priority = kUsualPriority);
  // Opens the private talk with that player on the running scene, unless a window is open there.
  static void openPrivateTalk(const std::string& partner);
  ChatLayer();
  ~ChatLayer() override;
  bool init(int channel, int tab, const std::string& partner, int priority);

  int getChatId() const { return channel_; }
  void setChatId(int channel) { channel_ = channel; }

  // The model has a new line. A reader who has scrolled back stays where he is.
  void chatupdate();
  void showNamePopUp(const std::string& name);
  void talkTo(const std::string& partner);

  // Sends what is in the box.
  void shuru();
  void followUp(const std::string& line);
  void closechat();
  void AllCallBack();
  void WordCallBack();
  void GuildCallBack();
  void MiyuCallBack();

  void onEnter() override;
  void onExit() override;
  void update(float seconds) override;

  int rowCount(engine::TableView&) override { return static_cast<int>(shown_.size()); }
  engine::Size rowSize(engine::TableView&, int row) override;
  engine::Ref<engine::TableCell> cellFor(engine::TableView&, int row, engine::TableCell*) override;

 private:
  void turnTo(int channel, int tab);
  void SetChanalBk(int tab);
  // Brings the cells in step with the model's lines, and picks those of the tab.
  void resetChildCell();
  void showEnd();
  void showPartner();
  void showNewLines();

  const Rows rows_{this};
  int channel_ = 0;
  int tab_ = kAllTab;
  std::string speakTo_;
  // One for each of the model's lines, laid out once.
  std::deque<engine::Ref<ChatCell>> cells_;
  std::vector<engine::Ref<ChatCell>> shown_;
  engine::Ref<engine::TableView> table_;
  engine::Ref<engine::EditBox> box_;
  std::array<engine::Ref<engine::Button>, 4> tabs_;
  // Whether the head-up buttons were shown when the window opened.
  bool restoresButtons_ = false;
  engine::Weak<engine::Node> scene_;
};

}  // namespace game
