#pragma once

#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Layers/Guide/GuideChain.h"
#include "engine/scene/Layer.h"

namespace game {

struct storyRecord;

// A scripted dialogue over the scene: its lines type themselves out, and a tap finishes one or brings the
// next. It may lead on to another story or to the guide.
class StoryLayer : public engine::Layer {
 public:
  enum Row { kRowIndicator = 451, kRowSkip = 470, kFirstIndicatorPiece = 21004, kLastIndicatorPiece = 21009 };
  enum Tag { kLeftPortrait = 100, kLeftText = 101, kRightPortrait = 200, kRightText = 201, kIndicator = 500 };

  static engine::Ref<StoryLayer> create(int id) { return engine::make<StoryLayer>(id); }
  bool init(int id);
  // Puts a story on the top scene in place of the one that is there. Null, and `chain` stays the caller's,
  // when no scene runs.
  static StoryLayer* open(int id, GuideChain& chain);

  int storyId() const { return id_; }
  // Runs when the last story or guide step of the chain ends.
  void setCallback(std::function<void()> run) { chain_.setCallback(std::move(run)); }
  void SkipClick() { close_story(); }

  void update(float seconds) override;
  bool onTouchBegan(engine::Touch&) override { return true; }
  void onTouchEnded(engine::Touch&) override;

 private:
  enum story_state { kTyping, kFinishing, kWaiting, kEnded };
  struct Seat;

  const storyRecord& story() const;
  bool hasLine(int line) const;
  const Seat& seat() const;
  void start_story(int line);
  void showSpeaker();
  engine::Ref<engine::Node> createPortrait() const;
  engine::Label& textLabel();
  void type();
  void scroll();
  void setState(story_state state);
  void addIndicator();
  void close_story();

  const Rows rows_{this};
  int id_ = -1;
  int line_ = 0;
  std::string text_;
  // In characters.
  float typed_ = 0;
  story_state state_ = kTyping;
  GuideChain chain_;
};

// Shows a story on the top scene; `onEnd` runs when its chain ends. Null, without a call of `onEnd`, when no
// scene runs.
StoryLayer* create_story(int id, std::function<void()> onEnd = {});

}  // namespace game
