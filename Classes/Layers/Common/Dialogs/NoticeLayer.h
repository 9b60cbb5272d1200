#pragma once

#include <deque>
#include <string>
#include <string_view>

#include "engine/scene/Layer.h"

namespace game {

// The banner near the top of the screen that shows announcements one after another; a long one scrolls
// through it. The queue belongs to the process, so the strip of a new scene goes on where the last one
// stopped.
class NoticeLayer : public engine::Layer {
 public:
  static constexpr int kUsualSeconds = 10;
  // The banner holds the window, and the window the text.
  static constexpr int kTextTag = 1000, kWindowTag = 1001;

  struct Notice {
    // Rich text.
    std::string text;
    // When it was first shown; 0 until then.
    int startTime = 0;
    int lifetime = kUsualSeconds;
    // In points.
    int scrolled = 0;
  };

  // Queues a notice, with or without a strip on the screen.
  static void show(std::string_view text, int seconds = kUsualSeconds);
  static engine::Ref<NoticeLayer> AddTo(engine::Node& scene);
  static engine::Ref<NoticeLayer> create() { return engine::make<NoticeLayer>(); }
  bool init() override;

  void UpdatePosition(engine::Point center) { banner_->setPosition(center); }
  void update(float seconds) override;

  // The first is the one that is shown.
  static std::deque<Notice> m_Notices;
  // A notice is not taken off in the middle of a pass.
  static bool m_TextScrolling;

 private:
  static void TextScrollStartCallBack() { m_TextScrolling = true; }
  static void TextScrollFinishedCallBack() { m_TextScrolling = false; }

  void start(Notice& notice);
  void scroll(int scrolled);
  void follow(Notice& notice);

  engine::Ref<engine::Node> banner_;
  // Null while nothing is shown.
  engine::Ref<engine::Node> text_;
  engine::Size windowSize_;
};

}  // namespace game
