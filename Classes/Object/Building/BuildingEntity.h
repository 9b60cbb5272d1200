#pragma once

#include <functional>
#include <optional>

#include "Classes/Layers/City/BuildCommonFrameLayerManager.h"
#include "Classes/Object/Building/Bubble.h"
#include "Classes/Object/Building/BuildingFrame.h"
#include "engine/draw/Picture.h"

namespace game {

class BuildingPanel;
class HomeBuildingContainer;
struct BuilderFee;
struct buildingRecord;
struct buildingfuncRecord;

// A cell of the city's grid. Rows count downwards.
struct GridCell {
  int row = -1, col = -1;
  bool operator==(const GridCell&) const = default;
};

// What a building on the grid is made from, and where it stands.
struct BuildingEntityData {
  enum State { kRising = 0, kIdle = 1, kTouched = 2, kSelected = 3, kFollowing = 4 };

  // The row of the building table: one kind at one level.
  int tableId = -1;
  // Also the node's tag.
  int createId = -1;
  // False for the ghost of a building that the player is about to place.
  bool isBuilt = false;
  engine::Weak<HomeBuildingContainer> container;
  State state = kIdle;
  // Where the footprint's top left corner is: as the server knows it, when the drag began, and now.
  GridCell cell, origin, last;
  // The id of the finger that rests on the building.
  std::optional<int> touch;
};

// A building on the player's grid: its picture, how it is selected and moved, its frames and its level-up.
// A kind of building derives from it, fills its frames and registers with the factory:
//
//   const BuildingClass<CampBuilding> kind{BT_CAMP};
//   const Handlers<CampBuilding> handlers{
//       {"CampBuilding::ControlButtonCallBackCampLevelUp", &CampBuilding::levelupBuildUI},
//       {"CampBuilding::ControlButtonCallBackCampLvlUpConfirm", &CampBuilding::buildLevelUp}};
//
//   void CampBuilding::openBuildNodeUI() {
//     const BuildingFrame frame = openInfoFrame();
//     if (!frame) return;
//     frame.addPicture(kPicture);
//     frame.addDescription(kDescription);
//     frame.addText(kLeadership, kTextLeadership, leadershipFrom(function()));
//     frame.addLevelUpButton(kLevelUp);
//   }
class BuildingEntity : public engine::Node {
 public:
  enum ChildTag {
    kFreeGridTag = 0,
    kBlockedGridTag = 1,
    kPictureTag = 2,
    kCancelMenuTag = 3,
    kConfirmMenuTag = 4,
    kNameTag = 7,
    kArrowsTag = 8,
    kHealthTag = 9,
  };
  enum SoundKind { kSoundOpen = 0, kSoundLevelUp = 1, kSoundCollect = 2 };

  BuildingEntity();
  ~BuildingEntity() override;
  static engine::Ref<BuildingEntity> create(const BuildingEntityData& data) {
    return engine::make<BuildingEntity>(data);
  }
  // A kind's own `init` calls this first. `update` runs every frame from here on, also for the ghost.
  bool init(const BuildingEntityData& data);

  static engine::Ref<engine::Picture> getBuildPic(int tableId);
  static void _addEffectOnBuildingImage(engine::Sprite* sprite, int resId);
  // Gives a sprite an item's icon.
  static void modifyItemIcon(engine::Node* node, int itemId);

  const BuildingEntityData& data() const { return data_; }
  int tableId() const { return data_.tableId; }
  int createId() const { return data_.createId; }
  bool isBuilt() const { return data_.isBuilt; }
  // The rows of the present level.
  const buildingRecord& record() const;
  const buildingfuncRecord& function() const;
  // Null at the top level.
  const buildingRecord* nextRecord() const;

  // What the kinds fill in.
  // The main frame and the level-up frame.
  virtual void openBuildNodeUI() {}
  virtual void levelupBuildUI() {}
  // The page to which other screens jump: the smithy's forge.
  virtual void openSpecialUI() {}
  virtual void removeBuild() {}
  virtual engine::Ref<BuildingPanel> initPanel();
  // A tap on the building selects it.
  virtual void clickNode();
  // Both answer whether it happened. Deselecting commits a move, or takes it back if the place is not free.
  virtual bool activateBuilding(const engine::Touch* touch);
  virtual bool cancelActivateBuilding();
  // A tap on the ground has deselected the building.
  virtual void confirmMoveBuilding() {}
  // A level-up has changed the table id.
  virtual void buildLevelpUpFresh() {}
  // What the player has, or the building, may have changed while this frame is on top.
  virtual void refreshFrame(BuildCommonFrameLayer& frame) { frame.refreshCost(); }

  // Frames.
  BuildCommonFrameLayerManager& frameStack() const { return *frames_; }
  // Closes what the main screen has open, and opens the main frame.
  void clickBuildNode();
  void showPanel();
  void hidePanel();
  // A frame that opens tells the selected building's name itself.
  void showName(bool shown);
  void addBuildingSound(SoundKind kind) const;

  // Levelling up. The check tells the player what he lacks.
  bool buildLevelpUpConditionCheck() const;
  void buildLevelUp();

  // The city was read again, with this record of the building.
  void followModel(const DBBuild& built);

  // The container calls these as it moves the building.
  bool isSelected() const { return data_.state >= BuildingEntityData::kSelected; }
  bool isBouncing() const;
  // On the screen: with its name, or a ghost's buttons, and with room to drag it by a cell.
  engine::Rect selectionBox() const;
  // Its signs are part of it, wherever they hang. So is all that lies behind a ghost's buttons and name.
  bool isTouchedAt(engine::Point place) const;
  void tapAt(engine::Point place);
  void setState(BuildingEntityData::State state) { data_.state = state; }
  // A finger has landed on the building.
  void holdTouch(int finger);
  // Shows the building at a cell that is not yet its own, with a green or a red footprint.
  void dragTo(GridCell cell);
  // The finger has lifted; the next drag starts where this one ended.
  void afterMoveNode();
  void releaseTouch();
  // Whether the building may stay where it is shown.
  bool mayStay() const;
  // Back to its own cell, still selected.
  void snapBack();
  // Deselects it where it is shown, and tells the server if that is another cell.
  void settle();

 protected:
  // All put a frame on the stack and on the running scene. The result is false when there is none.
  // It bears the building's name and opens with its sound.
  BuildingFrame openInfoFrame();
  // It shows the name and the costs of the next level; at the top level the player is told instead.
  BuildingFrame openLevelUpFrame();
  // It is bare but for a back button.
  BuildingFrame openSubFrame(std::vector<int> components = {});
  // It is the pond's or the tavern's, covers the resource bar, and opens with the building's sound.
  BuildingFrame openFullFrame(int frameId);

  // Null without a frame, without such a child of its content, or if that is no `T`.
  template <class T = engine::Node>
  T* topFrameChild(int tag) const {
    const BuildCommonFrameLayer* top = frames_->topFrame();
    return top ? top->content().child<T>(tag) : nullptr;
  }

  // Never null. Its value is the create id.
  engine::Ref<engine::Node> addBubble(const BubbleSpec& spec);
  // The number by which deeds name the building; -1 when it has gone from the city.
  int key() const;
  void refreshTopFrame();

 private:
  bool _createBuildingNode();
  void addFootprint(int iconId, ChildTag tag);
  void addArrows();
  // A ghost's buttons lie between its picture and its name.
  float heightWithName() const;
  void addHealthBar();
  void addGhostButtons();
  void showSelection(bool shown);
  void showFootprint(bool free);
  void standAt(GridCell cell);
  BuildingFrame showFrame(BuildCommonFrameLayer* frame, int tableId, int z);

  void _successLevelUp(const BuilderFee& fee);
  void showLevel(int tableId);
  void _freshBuildEntityImage();
  void _freshBuildEntityName();
  void _freshHpSlip();

  BuildingEntityData data_;
  engine::Ref<BuildCommonFrameLayerManager> frames_;
  engine::Ref<BuildingPanel> panel_;
  std::vector<engine::Ref<engine::Node>> bubbles_;
};

}  // namespace game
