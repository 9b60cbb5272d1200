#pragma once

#include "Classes/Layers/Hero/GroupPage.h"

namespace game {

// The hero screen's strengthening page: choosing a target and the cards that he is fed.
class StrengtheningPage : public GroupPage {
 public:
  enum Row {
    kPage = 406,
    kEmptySlot = 408,
    kEmptySlotHint = 2103,
    kPreview = 434,
    kStrengthen = 412,
    kPriceCaption = 410,
    kTermsGround = 418,
    kPrice = 409,
    kPriceGround = 2101,
    kGainedCaption = 411,
    kWastedCaption = 10411,
    kExperience = 419,
    kExperienceGround = 2102,
    kSelectAllWhite = 2150,
    kSelectAllGreen = 2180,
    kSelectAutomatically = 2181,
  };

  enum Text {
    kTextStrengthened = 1418,
    kTextFeedsValuables = 1741,
    kTextMaterialOnField = 1767,
    kTextMaterialIsDefault = 1768,
    kTextMaterialOnGuard = 1769,
    kTextNeedsNoMore = 1838,
    kTextTargetAtHighestLevel = 1848,
    kTextTargetIsExperience = 1849,
    kTextTargetAbovePlayer = 2136,
  };

  using GroupPage::GroupPage;

  void build() override;
  void tapHero(int64_t heroId) override;
  void dropHero(int64_t heroId, const engine::Touch& touch) override;
  engine::Node* listUnder(const engine::Touch& touch) const override;
  // Opens the target's card.
  void tapBesideLists(const engine::Touch& touch) override;

  void openPreview();
  // Chooses all listed cards that may be fed, or takes them all back.
  void selectAll();
  // Chooses cheap cards up to what the target still needs, or takes them all back.
  void selectCheap();
  // Feeds the chosen cards. The player is asked first when one of them is valuable.
  void strengthen();

 private:
  void addTargetCard(const DBItem& target) const;
  void addFeedingTerms(const DBItem& target, int experience) const;
  void Do_QiangHua();
  void feedChosen();
};

}  // namespace game
