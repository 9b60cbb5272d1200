#pragma once

#include <map>
#include <set>

namespace game {
struct fubenRecord;
}

namespace desktop {

class Hands;

// The scripted player on the campaign map. He attacks the next stage, after a defeat once more with a guest,
// and then not again until he has grown. Meanwhile he wins missing stars, or fights old stages for their
// spoils.
class Campaigner {
 public:
  explicit Campaigner(Hands& hands) : hands_(hands) {}

  // One fight, sweep or chest; false when there is none to be had now.
  bool goOn();
  // The first that he has not cleared; null after the last.
  static const game::fubenRecord* nextStage();

  int wins() const { return wins_; }
  int defeats() const { return defeats_; }

 private:
  enum Help { kAlone, kWithGuest };

  bool advance();
  bool takeChest();
  bool tryForStar();
  bool gatherSpoils();
  bool isWorthATry(const game::fubenRecord& stage) const;
  void showChapter(int chapter);
  void openPanel(const game::fubenRecord& stage);
  bool fight(const game::fubenRecord& stage, Help help);
  void inviteGuest();

  Hands& hands_;
  // By stage: his might when he last failed there, to win or to get a star.
  std::map<int, int> failedWith_;
  std::map<int, int> starTries_;
  // Cleared stages where he has since been beaten.
  std::set<int> lostAgain_;
  int wins_ = 0, defeats_ = 0;
};

}  // namespace desktop
