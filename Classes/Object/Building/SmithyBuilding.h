#pragma once

#include "Classes/Object/Building/BuildingEntity.h"
#include "Classes/Object/Player/PlayerCityRequests.h"

namespace game {

// Strengthens equipment for silver. Each blow heats the forge; too much heat locks it until it has cooled
// completely, or gold quenches it.
class SmithyBuilding : public BuildingEntity, public EnhanceListener {
 public:
  bool init(const BuildingEntityData& data);

  void openBuildNodeUI() override;
  void levelupBuildUI() override;
  void openSpecialUI() override { ControlButtonCallBackForgeEnhance(); }
  void update(float) override;

  // The forge's page, the picker, and the blow itself.
  void ControlButtonCallBackForgeEnhance();
  void ControlButtonCallBackSelectEnhanceGoods();
  void ControlButtonCallBackForgeEnhance_1();
  void ControlButtonCallBackResetEnhanceTime();
  void enhanceSuccess(int newLevel) override;

  // Lets the forge cool for the time that has passed. False while it is locked.
  bool checkSmithyStrengthenCount();
  int getResetEnhanceTimeMoney();
  // The chances of gaining one to five levels at that row of the building table.
  static std::string _enhanceHitRatingString(int tableId);

 private:
  // The building's slots: the heat is so many seconds from the stamp on.
  struct Forge {
    bool locked = false;
    int64_t stamp = 0, heat = 0;

    int64_t secondsLeft() const;
  };

  Forge forge() const;
  void setForge(const Forge& forge);
  void heatForge();
  void resetEnhanceTimeConfirm();

  // Null when none is picked, or it has left the bag.
  const DBItem* selectedPiece() const;
  void showSelectEnhanceGoods(const DBItem& piece);
  void showPiece(const DBItem& piece);
  void showValues(int holderTag, int itemId, int level, std::optional<engine::Color> color = {});
  void showEnhanceResult(int oldLevel);
  void enhanceCountDown(bool locked);

  engine::Ref<engine::Node> bubble_;
  std::optional<uint64_t> selectedId_;
  int levelBeforeBlow_ = 0;
};

}  // namespace game
