#pragma once

#include <map>
#include <memory>

#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Object/Fight/Fight_Base.h"
#include "Classes/Scene/Fight/FightLayer.h"

namespace game {

class HeroItemNode;
class ProgressBarNode;

// A fight that is computed round by round. Between two rounds a panel of heroes comes up, which the player
// drags onto the marked cells for as far as his points go.
class PlacementFightLayer : public FightLayer {
 public:
  enum Row {
    kPanel = 21041,
    kNextRoundButton = 21042,
    kBar = 21043,
    kResourceText = 21044,
    kPriceWithinReach = 21045,
    kPriceTooHigh = 21046
  };

  PlacementFightLayer();
  ~PlacementFightLayer() override;

  // The player has done placing.
  void NextRound_Button();
  bool isPlacing() const { return panel_ != nullptr; }

 protected:
  // A hero of the panel. `slot` is his tag there, which lies below all cell keys.
  struct Candidate {
    int slot;
    DBItem card;
    int level;
    // Whether he brings the skills and equipment of his card.
    bool owned = true;
  };

  // `onEnd` runs when the last round and the outcome have been shown.
  void initWithFight(int stageId, std::shared_ptr<Fight_Base> fight, std::function<void()> onEnd);
  const Fight_Base& fight() const { return *fight_; }
  // The index of the round that was played last.
  int playedRound() const { return playedRound_; }

  // A round is over and the fight goes on: open the panel, or call `NextRound`.
  virtual void showUI() = 0;
  virtual int GetHeroCost(const Candidate& candidate) const = 0;
  virtual void computeRound(std::span<const Reinforcement> placed) = 0;

  void openPanel(std::vector<Candidate> candidates);
  // Null unless the panel is up and has him.
  HeroItemNode* slotNode(int slot) const;
  void CancelUI();
  // Sends in what has been placed, and plays the round.
  void NextRound();

  int resource() const { return resource_; }
  // Keeps the points between 0 and `most`, which fills the bar.
  void SetResCount(int points, int most);
  void showProgress();
  void Cancelprogerss();

  const Rows rows_{this};

 private:
  struct Placement {
    int slot;
    engine::Ref<Hero> view;
  };

  void roundComplete(int round) override;
  int GetModelIndex(engine::Touch& touch) override;
  void TouchBegan(int selection, engine::Touch& touch) override;
  void TouchMoved(engine::Touch& touch) override;
  void TouchEnded(engine::Touch& touch) override;

  const Candidate* candidate(int slot) const;
  void layOutCandidates();
  void markFreeCells();
  void slideProgress(bool up);
  void dropDragged();
  int cellKeyAt(engine::Point world) const;
  void AddHero(const Candidate& hero, int key);
  void UpdateHero(const Candidate& hero, int key);
  void takeBack(int key);
  void CleanHero();
  int GetNeedCost() const;
  void UpdateCost();
  void SetprogerssValue(float fraction);

  std::shared_ptr<Fight_Base> fight_;
  int playedRound_ = 0;
  int resource_ = 0, mostResource_ = 1;
  // Holds the bar and its text, and slides with the panel.
  engine::Ref<engine::Node> progress_;
  engine::Ref<ProgressBarNode> bar_;
  engine::Ref<engine::Label> resourceText_;

  engine::Ref<engine::Node> panel_;
  std::vector<Candidate> candidates_;
  // Both by cell key.
  std::map<int, engine::Ref<engine::Node>> freeCells_;
  std::map<int, Placement> placements_;
  // The cells in the order in which they were taken, which is that of joining.
  std::vector<int> placingOrder_;
  // The slot of the hero under the finger, and what follows the finger.
  int selection_ = kNoSelection;
  engine::Ref<engine::Node> dragged_;
};

}  // namespace game
