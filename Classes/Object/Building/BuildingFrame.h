#pragma once

#include "Classes/Data/LocalText.h"
#include "Classes/Layers/City/BuildCommonFrameLayer.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "engine/draw/Label.h"
#include "engine/draw/Sprite.h"

namespace game {

struct buildingRecord;
struct buildingfuncRecord;

// A frame that a building has just opened, and the short ways to fill it. The building gets the taps that the
// rows name, and buttons take the frame's priority.
class BuildingFrame {
 public:
  BuildingFrame() = default;
  BuildingFrame(engine::Node* building, BuildCommonFrameLayer* layer, int tableId)
      : rows_(building), building_(building), layer_(layer), tableId_(tableId) {}

  // Whether it has opened; nothing else may be used otherwise.
  explicit operator bool() const { return layer_ != nullptr; }

  BuildCommonFrameLayer& layer() const { return *layer_; }
  engine::Node* content() const { return &layer_->content(); }
  int priority() const { return layer_->touchPriority(); }

  // The level that the frame is about: in a level-up frame the next one.
  int tableId() const { return tableId_; }
  const buildingRecord& record() const;
  const buildingfuncRecord& function() const;

  template <class T = engine::Node>
  engine::Ref<T> add(int row, const RowOptions& options = {}) const {
    return rows_.add<T>(row, content(), options);
  }
  // A label with a dictionary text.
  template <class... Arguments>
  engine::Ref<engine::Label> addText(int row, int textId, const Arguments&... arguments) const {
    return add<engine::Label>(row, {.text = localText(textId, arguments...)});
  }
  // The building with its effects.
  engine::Ref<engine::Sprite> addPicture(int row) const;
  void addDescription(int row) const;
  // Nothing happens without a next level.
  void addLevelUpButton(int row, const RowOptions& options = {}) const;
  // A page of another class, which gets the size of the content. Null is ignored.
  void addPage(engine::Node* page) const;

 private:
  Rows rows_;
  engine::Node* building_ = nullptr;
  engine::Ref<BuildCommonFrameLayer> layer_;
  int tableId_ = -1;
};

}  // namespace game
