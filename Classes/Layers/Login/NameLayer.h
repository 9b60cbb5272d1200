#pragma once

#include <string>

#include "engine/scene/Layer.h"
#include "engine/ui/EditBox.h"

class UserInfoMsg;

namespace game {

// The screen on which a new player names his character and picks its gender. It stays until the server has
// created the character, and then starts the fetch of his state.
class NameLayer : public engine::Layer {
 public:
  enum Row {
    kBackdrop = 1600,
    kPlaque = 1601,
    kNameCaption = 1602,
    kTitle = 1603,
    kNameHint = 1604,
    kPanel = 1605,
    kRandomButton = 1606,
    kOkButton = 1607,
    kNameBox = 1608,
    kMaleGround = 1609,
    kMaleButton = 1610,
    kMaleMark = 1611,
    kFemaleGround = 1612,
    kFemaleButton = 1613,
    kFemaleMark = 1614,
    kGenderCaptions = 1615,
  };

  static engine::Ref<NameLayer> create(int priority) { return engine::make<NameLayer>(priority); }
  bool init(int priority);

  // Tells the player by a toast what is wrong with the name, if anything.
  static bool IsValidName(const std::string& name);

  void Random_Name();
  void OK();
  void OnClickMale() { setGender(kMale); }
  void OnClickFemale() { setGender(kFemale); }
  void Close() { remove(); }

 private:
  enum Gender { kMale = 0, kFemale = 1 };

  void setGender(Gender gender);
  void onCreateCharacterResult(const UserInfoMsg& reply);
  void enterGame(const UserInfoMsg& reply);

  engine::Ref<engine::EditBox> nameBox_;
  engine::Ref<engine::Node> maleMark_, femaleMark_;
  Gender gender_ = kFemale;
};

}  // namespace game
