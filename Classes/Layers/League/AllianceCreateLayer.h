#pragma once

#include "Classes/Layers/Common/Toolkit/TextFieldCtrl.h"
#include "Classes/Layers/League/BeaconContainLayer.h"
#include "engine/ui/EditBox.h"

namespace game {

// The page on which a player without a league founds one.
class AllianceCreateLayer : public BeaconChildLayer {
 public:
  enum Row {
    kDeclaration = 1123,
    kNameBox = 1124,
    kNameHint = 1125,
    kCreate = 1126,
    kNameCaption = 1266,
    kDeclarationCaption = 1267,
    kCostCaption = 1268,
    kCostIconPlace = 1302,
    kCost = 1303,
  };

  bool init(BeaconContainLayer& container) override;

 private:
  void touchCreate();

  engine::Ref<engine::EditBox> nameBox_;
  engine::Ref<TextFieldCtrl> declaration_;
};

// The area in which a declaration is typed, at the point and in the size of that row. It has the priority of
// the layer that it is added to.
engine::Ref<TextFieldCtrl> addDeclarationField(engine::Layer& parent, int row, std::string_view text);
// False, and a toast, for one with a forbidden word.
bool checkDeclarationWords(std::string_view text);

}  // namespace game
