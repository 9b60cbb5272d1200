#pragma once

#include <map>
#include <vector>

#include "Classes/Layers/Common/Toolkit/Rows.h"

namespace game {

// Offers a new player three heroes, and takes every finger until he has chosen one.
class SelectFirstHeroLayer : public engine::Layer {
 public:
  // Null when its rows are missing.
  static engine::Ref<SelectFirstHeroLayer> create(int priority) {
    return engine::make<SelectFirstHeroLayer>(priority);
  }
  bool init(int priority);

 private:
  struct SHeroNode {
    engine::Point start;
    engine::Ref<engine::Node> container;
    // The first of the two rows that tell of him.
    int verseRow;
  };

  void createBtn(int itemId, int placeRow, int verseRow);
  void touchHero(int itemId);
  void touchOk();

  // One of the figures that tune the slide.
  double tuning(int textId) const;
  void createMoveEffect(const SHeroNode& hero);
  // Leaves a fading picture of the card where it is now.
  void onTail(engine::Node& container);
  // Unrolls a verse, and after it the next one if that is a row.
  void createProgress(int row, int nextRow);

  const Rows rows_{this};
  engine::Ref<engine::Menu> menu_;
  std::map<int, SHeroNode> heroes_;
  int chosen_ = -1;
  bool firstChoice_ = true;
  // The after-images and verses of the present choice.
  std::vector<engine::Weak<engine::Node>> trail_;
};

}  // namespace game
