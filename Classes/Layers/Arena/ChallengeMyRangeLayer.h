#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "Classes/Layers/Common/Toolkit/LayoutLayer.h"

class LadderList;

namespace game {

// The gold for `count` more challenges when `left` of the day's purchases remain; each costs `step` more than
// the one before.
int get_buy_count_gold(int base, int step, int left, int count);

// The ladder screen's first page: the player's rank, the five lords whom he may challenge, his challenges
// left and the cool-down, and the purchases that help with both.
class ChallengeMyRangeLayer : public engine::Layer {
 public:
  static engine::Ref<ChallengeMyRangeLayer> create(int createId, int touchPriority) {
    return engine::make<ChallengeMyRangeLayer>(createId, touchPriority);
  }
  bool init(int createId, int touchPriority);

  // The cool-down, in seconds, at which the arena locks until it has run out or been bought off.
  static int getMaxCD();

  void loadData();
  void reset();
  // Has the ladder screen tell the award of the player's own rank, once that is known.
  void postRanks() const;
  void computeLeftTimeUpdate();
  // Offers to buy the cool-down off. `then` may be empty; it runs at once without a cool-down, else after the
  // server's answer.
  void clearTime(std::function<void()> then);
  void onClearTimeClick() { clearTime({}); }
  void onBuyChallengeCountClick();

  void onEnter() override;

 private:
  struct Opponent {
    int rank;
    std::string name;
    int faceId;
  };
  // A label whose text in the layout stands before its figure.
  struct Caption {
    void show(const std::string& figure) const { label->setText(prefix + figure); }

    engine::Ref<engine::LabelWidget> label;
    std::string prefix;
  };

  Caption caption(std::string_view name) const;
  void showLadder(const LadderList& reply);
  void showOpponent(engine::Widget& panel, const Opponent* opponent);
  void buyCoolDown(int minutes, int price, std::function<void()> then);
  void buyChallenge();
  void onChallengeClick(const Opponent& opponent);
  void challenge(const Opponent& opponent);

  int createId_ = 0;
  bool loaded_ = false;
  // 0 until the ladder has arrived.
  int myRank_ = 0;
  int fightPower_ = 0;
  std::vector<Opponent> opponents_;
  engine::Ref<LayoutLayer> layout_;
  Caption rank_, power_, arena_, coolDown_, challenges_, awardTime_;
  engine::Color coolDownColor_;
};

}  // namespace game
