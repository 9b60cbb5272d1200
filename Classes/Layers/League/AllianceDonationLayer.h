#pragma once

#include <functional>

#include "Classes/Layers/League/NumAdjustCtrl.h"

namespace game {

class AllianceDonationHelper {
 public:
  AllianceDonationHelper() = delete;

  // The league score that a donation earns.
  static int calDonation(int silver, int gold);
};

// The pop-up in which a member chooses how much silver and gold to give, within what his post may give a day.
class AllianceDonationLayer : public engine::Layer {
 public:
  enum Row {
    kPanel = 1164,
    kClose = 1166,
    kPost = 1168,
    kDailyLimit = 1169,
    kLeftToday = 1170,
    kContributionCaption = 1171,
    kDonate = 1173,
    kContribution = 1174,
    kSilverIconPlace = 1175,
    kGoldIconPlace = 1176,
    kSilverChooserPlace = 1182,
    kGoldChooserPlace = 1183,
    kTitle = 1246,
    kChooserGround = 1247,
  };

  using Donate = std::function<void(int silver, int gold)>;

  // `donate` gets amounts that the player has and may give; both may be 0.
  bool init(int post, int priority, Donate donate);

 private:
  struct Currency;

  void showLeftToday();
  // Negative for one who had a higher post when he gave.
  int leftToday(const Currency& currency) const;
  int mostUnits(const Currency& currency) const;
  engine::Ref<NumAdjustCtrl> addChooser(const Currency& currency, int firstCount);
  int getMoneyNum() const;
  int getGoldNum() const;
  void calContribution();
  // False, and a toast, for an amount that he may not or cannot give.
  bool check(const Currency& currency, int amount) const;
  void touchDonation();
  bool cutToUnits();

  static const Currency kSilver, kGold;

  int post_ = 0;
  Donate donate_;
  engine::Ref<NumAdjustCtrl> silver_, gold_;
  engine::Ref<engine::Label> contribution_;
};

}  // namespace game
