#pragma once

#include <vector>

#include "Classes/Layers/Common/Toolkit/ListView.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"

class DBItem;

namespace game {

// The page on which the player picks the hero whose face stands for him. The main screen opens it with
// scene_tag::kDefaultHero.
class SelDefaultHeroLayer : public engine::Layer {
 public:
  enum Row {
    kBackground = 1074,
    kTitle = 1277,
    kExplanation = 21037,
    kClose = 1075,
    kDetails = 1076,
    kMakeDefault = 1077,
    kSlotSize = 1278,
    kListPlace = 1279,
  };

  static engine::Ref<SelDefaultHeroLayer> create(int priority);
  bool init(int priority);

 private:
  void initHero();
  void readHero(int bag);
  void fillEntry(engine::Node& entry, int index) const;
  void select(int64_t heroId);

  void touchDetail() const;
  void touchDefault();
  void onCloseClick() const;

  const Rows rows_{this};
  engine::Ref<ListView> list_;
  std::vector<int64_t> heroes_;
  int64_t selected_ = -1;
};

}  // namespace game
