#pragma once

#include <functional>
#include <optional>
#include <string>

#include "Classes/Scene/Fight/FightAwardLayer.h"
#include "DataContract.pb.h"

namespace game {

// What lies over the battlefield when a stage's fight is over: the victory banner and then the award, or the
// defeat with its advice. It only shows what has been booked. The caller adds it.
class FightResultLayer : public engine::Layer {
 public:
  using Step = std::function<void()>;

  // `title` is GBK, and may be null like `awards`. Below one star there is no row of stars.
  static engine::Ref<FightResultLayer> create(bool win, const AwardList* awards, const char* title,
                                              int stars) {
    return engine::make<FightResultLayer>(win, awards, title, stars);
  }
  using Layer::init;
  bool init(bool win, const AwardList* awards, const char* title, int stars);

  // What the player gets in the end: awards, or else only words that say why there are none to list.
  struct Outcome {
    const AwardList* awards = nullptr;
    std::string note;
  };
  // For awards that may come after the fight: `ask` gives nothing until it is known what has become of them.
  void awaitAwards(std::function<std::optional<Outcome>()> ask) { lateAwards_ = std::move(ask); }

  // Runs once when the player dismisses the result, which then goes.
  void setCallback(Step run) { onClose_ = std::move(run); }

  bool onTouchBegan(engine::Touch& touch) override;
  void onTouchEnded(engine::Touch& touch) override;

 protected:
  enum Tag { kDefeatTag = 1, kFigureTag = 2, kGuideTag = 3 };

  virtual void showAwardLayer(Step next);
  virtual void showWinIcon(Step next);
  virtual void showFailIcon(Step next);

  void keepAwards(const AwardList* awards);
  // Shows the award, and closes after it.
  Step awardStep();
  void close();

  AwardList awards_;
  std::optional<std::string> title_;
  int stars_ = -1;
  bool win_ = false;
  engine::Ref<FightAwardLayer> awardPanel_;

 private:
  bool haveAwardsCome();

  std::function<std::optional<Outcome>()> lateAwards_;
  // Stands in the award panel.
  std::string note_;
  Step onClose_, onDefeatDismissed_;
};

// The result of a ladder fight, which ends in the award panel either way.
class PkFightResultLayer : public FightResultLayer {
 public:
  static engine::Ref<PkFightResultLayer> create(bool win, const AwardList* awards) {
    return engine::make<PkFightResultLayer>(win, awards);
  }
  bool init(bool win, const AwardList* awards);

 protected:
  void showAwardLayer(Step next) override;
  void showFailIcon(Step next) override;
};

// The award of a swept stage, and the new level if it has brought one.
class PassFightResultLayer : public FightResultLayer {
 public:
  static engine::Ref<PassFightResultLayer> create(const AwardList* awards, bool levelUp = false) {
    return engine::make<PassFightResultLayer>(awards, levelUp);
  }
  bool init(const AwardList* awards, bool levelUp);
};

}  // namespace game
