#pragma once

#include "Classes/Layers/Common/Dialogs/AwardLayer.h"
#include "Classes/Layers/Common/Toolkit/LayoutLayer.h"

namespace game {

// Lists what a fight or a sweep gave, under the stage's name and the stars that fly in. It grows with its
// rows.
class FightAwardLayer : public AwardLayer {
 public:
  // `title` is GBK, and may be null. A `note` stands over the awards, or in their place.
  static engine::Ref<FightAwardLayer> create(const char* title, int stars, const AwardList& awards,
                                             int touchPriority, std::string_view note = {}) {
    return engine::make<FightAwardLayer>(title, stars, awards, touchPriority, note);
  }
  bool init(const char* title, int stars, const AwardList& awards, int touchPriority, std::string_view note);

  void setTitleImage(std::string_view path);
  // Where the panel lies on the screen.
  engine::Rect panelRect() const { return panelRect_; }
  void onOkClick() { close(); }

 private:
  // Each gives the height that the panel gains by it.
  float showTitle(const char* title);
  float showStars(int stars, bool titled);
  float showAwards(const AwardList& awards, std::string_view note);
  engine::Ref<engine::Widget> createItemWidget(const ItemPair& item, float width);
  void grow(float height);
  void center();

  engine::Ref<LayoutLayer> layout_;
  engine::Rect panelRect_;
};

}  // namespace game
