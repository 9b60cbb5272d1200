#pragma once

#include <string>
#include <string_view>

#include "Classes/Layers/Common/Toolkit/Rows.h"

class WorldBoss;

namespace game {

// The world boss's panel: who he is, how long he stays and how much he can still bear, who has hurt him most,
// and the attack. Its opener has stored the boss in the model, and adds it under scene_tag::kWorldBoss to the
// activity centre or to the scene.
class WorldBossLayer : public engine::Layer {
 public:
  enum Row {
    kContainer = 6000,
    kFrame = 6001,
    kIntroduction = 6002,
    kName = 6003,
    kTimeCaption = 6004,
    kHealthBar = 6005,
    kHealth = 6006,
    kRankingCaption = 6007,
    kOwnDamage = 6011,
    kCoolDownCaption = 6012,
    kAttackButtons = 6013,
    kCoolDownButtons = 6014,
    kCloseButton = 6015,
    kFirstPlace = 6019,
    kDamage = 6024,
    kAttacker = 6025,
    kDamageGround = 6026,
    kShare = 6027,
    kEncourageButtons = 6512,
    kTimeGround = 8038,
    kHealthGround = 8039,
    kOwnGround = 8045,
    kCoolDownGround = 8046,
    kOwnRank = 8102,
  };

  // Where a text of `GetNoticeText` is shown.
  enum NoticeKind { kBannerNotice = 0, kToastNotice = 1 };

  static engine::Ref<WorldBossLayer> create(int touchPriority) {
    return engine::make<WorldBossLayer>(touchPriority);
  }
  bool init(int touchPriority);

  // Whether a panel stands directly on the running scene.
  static bool IsLayerExit();
  // When he will come next; empty while he is there.
  static std::string GetNoticeText(int kind);
  // Turns each backslash with an "n" behind it into a line break.
  static std::string fun(std::string_view text);
  // The gold that ends a cool-down of so many seconds. Whole hours are not counted.
  static int coolDownPrice(int seconds);

  // Builds the panel anew from the model.
  void resetBK();

  void Enterfight();
  void BuyBossCd();
  void BuyGuwu();
  void Close();

  void onEnter() override;

 private:
  void addPortrait(const WorldBoss& boss);
  void addHealth(const WorldBoss& boss);
  void addRanking(const WorldBoss& boss);
  void addOwnDamage(const WorldBoss& boss);
  void addClocks();
  void updateTime();
  void updateLayer();

  const Rows rows_{this};
  engine::Ref<engine::Node> frame_, container_;
  engine::Ref<engine::Label> timeLeft_, coolDown_;
  engine::Ref<engine::Button> speedUp_;
};

}  // namespace game
