#pragma once

#include <string_view>

#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "engine/draw/GlyphLabel.h"
#include "engine/media/SkeletonData.h"
#include "engine/scene/Layer.h"

namespace game {

// The bar across the top of the main screens: name, level, experience, money and the city's stores, with
// buttons to buy more and to open a level's gift. A finger that rests on it shows the exact figures.
//
// It lies over the screen's upper fifth, from whose corner its rows count. Its scene adds it at
// scene_z::kResourceBar with scene_tag::kResourceBar. It watches nothing: whoever changes what it shows calls
// `refresh`.
class ValueLayer : public engine::Layer {
 public:
  enum Row {
    kLevelPlate = 330,
    kName = 332,
    kExpFrame = 333,
    kExpTrough = 334,
    kExpFill = 335,
    kExpLabel = 336,
    kGoldFrame = 338,
    kGoldGround = 339,
    kGoldIcon = 340,
    kGoldLabel = 341,
    kSilverFrame = 343,
    kSilverGround = 344,
    kSilverIcon = 345,
    kSilverLabel = 346,
    kSilverBuy = 347,
    kWoodBuy = 354,
    kStoneBuy = 362,
    // Each is followed by one row for every gift.
    kBeforeGiftButtons = 21046,
    kBeforeGiftIcons = 21056,
    kFirstGiftArrow = 21067,
  };
  static constexpr int kNoGift = -1;

  static engine::Ref<ValueLayer> create() { return engine::make<ValueLayer>(); }
  bool init() override;

  // The running scene's bar, if it has one, reads everything but the name again.
  static void refresh();
  // The level gift that can be opened now, from 1 to 6.
  static int GetOpenAwardNow();

  void updateName();
  void updateExp();
  void updateLevel();
  void updateMoney();
  void updateGold();
  void updateLevelAward();
  void updateWood();
  void updateStone();

  void ControlButtonCallBuyMoney();
  void ControlButtonCallBuyWood();
  void ControlButtonCallBuyStone();
  void ControlButtonCallOpenAward(engine::Node& button);

  void OpenToolTip();
  void CleanToolTip();
  void Update_Tooltip();

  void onExit() override;
  bool onTouchBegan(engine::Touch& touch) override;
  void onTouchEnded(engine::Touch&) override { closeToolTip(); }
  void onTouchCancelled(engine::Touch&) override { closeToolTip(); }

 private:
  // A bar that fills, with its figures on it.
  struct Meter {
    void show(std::string_view text, int amount, int limit) const;

    engine::Ref<engine::Node> fill;
    engine::Ref<engine::Label> label;
  };
  struct StoreRows;

  void _updateAll();
  void updateMeter(Meter& meter, const StoreRows& store, int amount, int limit);
  void closeToolTip();

  const Rows rows_{this};
  engine::Ref<engine::Label> name_, silver_, gold_;
  engine::Ref<engine::Node> silverIcon_, goldIcon_;
  engine::Ref<engine::GlyphLabel> level_;
  Meter experience_, wood_, stone_;
  engine::Ref<engine::Node> giftButton_;
  engine::Ref<engine::SkeletonData> giftGlow_;
};

}  // namespace game
