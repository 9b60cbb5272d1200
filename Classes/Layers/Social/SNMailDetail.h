#pragma once

#include <cstdint>

#include "Classes/Layers/Common/Items/FlyItemGroup.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"

class Email;
class MailAttachment;
class ReceiveMailItemsResult;

namespace game {

// An opened mail, in its SNMailLayer: its text, what is attached to it, and what can be done with it.
class SNMailDetail : public engine::Layer {
 public:
  enum Row {
    kText = 1059,
    kGround = 1060,
    kBack = 1061,
    kDelete = 1062,
    kTakeAll = 1063,
    kQuestionPanel = 1065,
    kYes = 1066,
    kNo = 1067,
    kQuestion = 1068,
    kReply = 1086,
    kTitlePlace = 1296,
    kTextView = 1297,
    kGiftView = 1299,
    kQuestionPlace = 1306,
    kGiftPlace = 10126,
    kMoreGifts = 62330,
  };

  static engine::Ref<SNMailDetail> create(const Email& mail, int priority) {
    return engine::make<SNMailDetail>(mail, priority);
  }
  bool init(const Email& mail, int priority);

 private:
  void addText(const std::string& content);
  void initGift();
  void take(int index);
  void showTaken(const MailAttachment& before, const ReceiveMailItemsResult& reply);
  void followModel();
  void touchDelete();
  void confirmDelete();
  void deleteMail();
  void touchBack();
  void touchReply();

  const Rows rows_{this};
  uint64_t mailId_ = 0;
  engine::Ref<engine::Node> gifts_;
  FlyItemGroup icons_;
  // Places in the attachment shift with each reply, and a second tap would book its silver twice.
  bool isTaking_ = false;
};

}  // namespace game
