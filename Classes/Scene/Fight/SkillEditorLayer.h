#pragma once

#include "Classes/Object/Unit/Hero.h"
#include "Classes/Object/Unit/ScriptedEffect.h"
#include "engine/scene/Scene.h"

namespace engine {
class MenuItem;
}

namespace game {

// For developers: sliders for the numbers of a scripted skill effect, and two units to play it on.
class SkillEditorLayer : public engine::Layer {
 public:
  static engine::Ref<SkillEditorLayer> create() { return engine::make<SkillEditorLayer>(); }
  static engine::Ref<engine::Scene> scene();
  SkillEditorLayer();
  ~SkillEditorLayer() override;
  bool init() override;

 private:
  struct Parameter {
    std::string key;
    float value, least, most;
    bool whole = false;
  };
  struct Tab {
    std::string name;
    SkillEditorType type;
    std::vector<Parameter> parameters;
    std::optional<engine::Color> color;
  };

  void addBattlefield();
  void showTab(Tab& tab);
  // These add their lines from `top` downwards, and answer where the next begins.
  float addParameter(Parameter& parameter, float top);
  float addColorPicker(engine::Color& color, float top);
  void play();

  std::vector<Tab> tabs_;
  Tab* tab_ = nullptr;
  engine::Ref<engine::Node> panel_;
  engine::Ref<Hero> caster_, target_;
  engine::Ref<engine::MenuItem> playItem_;
};

}  // namespace game
