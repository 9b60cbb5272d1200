#pragma once

#include <cstdint>
#include <string>

#include "Classes/Layers/Common/Toolkit/LayoutLayer.h"
#include "Classes/Scene/Fight/FightLayer.h"

namespace game {

class FlunderSelectHeroLayer;

// A raid on its target's own ground: a minute in which to place the heroes, then the server's fight with the
// loot counting up as the buildings fall, then the result. It also plays stored raids.
class PlunderFightLayer : public FightLayer {
 public:
  enum Mode { kRaid = 0, kRevenge = 1 };

  // The caller puts the layer into a new scene and pushes that.
  static engine::Ref<PlunderFightLayer> createWithHomeInfo(const One_PlayerHomeFight* target, Mode mode);
  static engine::Ref<PlunderFightLayer> createWithResult(const CityFightMsg* msg);
  PlunderFightLayer();
  ~PlunderFightLayer() override;
  // With what the defender has.
  bool init(int wood, int stone);

  void onBeginFightClick();
  void onEndFightClick();
  // Shows what has been carried off so far, and what the defender has left.
  void updatePlayerResource(int wood, int stone);

 protected:
  void showRoundInfo(int number) override;

 private:
  void initWithHomeInfo(const One_PlayerHomeFight* target);
  void initWithResult(const CityFightMsg* msg);
  void initFightData(const CityFightMsg* msg);
  void addRaidUnit(HeroInfo info);
  void onComputeLeftTime();
  // Whoever has not been placed takes no part, so the player is asked first.
  void askToBegin();
  bool hasPlacedHero() const;
  void onFightReply(const CityFightMsg& reply);
  // Leaves the player the time to read why.
  void giveUp();
  void goHomeSoon();
  void onBuildingHpChanged(int change);
  void showLoot(const std::string& resource, int taken, int stock);
  // The countdown's two labels, or else the round's.
  void showCountdown(bool counting);

  uint64_t targetId_ = 0;
  Mode mode_ = kRaid;
  int secondsLeft_ = 0;
  bool requested_ = false;
  // Null once the fight is under way.
  engine::Ref<FlunderSelectHeroLayer> placement_;
  engine::Weak<engine::Node> question_;
  engine::Ref<LayoutLayer> layout_;
  std::string countdownFormat_, roundFormat_;
  // What the defender has, and what the whole fight takes of it.
  int canWood_ = 0, canStone_ = 0, nowWood_ = 0, nowStone_ = 0;
  // Done to buildings: so far, and in the whole record.
  int64_t damageSoFar_ = 0, totalDamage_ = 0;
};

// Pushes a scene that loads a stored raid and plays it.
void WatchPlunderFight(const CityFightMsg* msg);

}  // namespace game
