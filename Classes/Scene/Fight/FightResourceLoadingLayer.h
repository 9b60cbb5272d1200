#pragma once

#include <map>

#include "Classes/Layers/Common/Toolkit/ResourceLoadingLayer.h"

class BuffResult;
class FightResult;
class HeroSkill;

namespace game {

class FightLayer;

// The doors that close before every fight. Behind them the record's pictures are loaded and the battlefield
// is made; they open on its first frame, and then the caller gets the layer for its scene.
class FightResourceLoadingLayer : public ResourceLoadingLayer {
 public:
  // It may give null, which `OnLoaded` then gets.
  using Factory = std::function<engine::Ref<FightLayer>()>;
  using OnLoaded = std::function<void(FightLayer*)>;

  // The records are read here and not kept. The caller adds the layer to a scene.
  static engine::Ref<FightResourceLoadingLayer> createWithFightResult(const FightResult* record,
                                                                      Factory factory, OnLoaded onLoaded);
  static engine::Ref<FightResourceLoadingLayer> createWithFightResults(
      const std::vector<const FightResult*>& records, Factory factory, OnLoaded onLoaded);
  FightResourceLoadingLayer();
  ~FightResourceLoadingLayer() override;

  void onEnter() override;

 private:
  void initWithFightResults(const std::vector<const FightResult*>& records);
  void listFiles(const FightResult& record);
  void listMapPictures(int fightId);
  void _addBuffEffectImage(const BuffResult& entry);
  void _addSkillCardImage(const HeroSkill& cast, const std::map<int, int>& heroIdByIndex);
  void addPicture(std::string_view file);

  void showSnapshot(engine::Node* node);
  // Plays one of the two animations in place of the other, and then calls `done`.
  void playDoors(const char* file, int soundId, std::function<void()> done);
  void onLoadingBegin();
  void playInAnimate();
  void onLoadingEnd();
  void playOutAnimate();

  engine::Ref<engine::Node> snapshot_, doors_;
  engine::Ref<FightLayer> fightLayer_;
  Factory factory_;
  OnLoaded onLoaded_;
  bool begun_ = false;
};

}  // namespace game
