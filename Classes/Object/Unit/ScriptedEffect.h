// The scripted effects of skills, which darken, shake or zoom the battlefield. Each is a property list.
#pragma once

#include "Classes/Object/Unit/UnitModels.h"

namespace engine {
class Node;
class Property;
}  // namespace engine

namespace game {

// The "type" of a script.
enum class SkillEditorType { BackMask = 1, Shake = 2, Zoom = 3 };

// Plays the script around the actions `inner`, which may be empty. A zoom goes to the caster; darkness spares
// him and his targets.
Actions createScriptedEffect(const engine::Property& script, engine::Node& battlefield, Hero& caster,
                             const std::vector<Hero*>& targets, Actions inner);

// The zoom for a skill that is announced by its card.
engine::Property cardZoomScript();

}  // namespace game
