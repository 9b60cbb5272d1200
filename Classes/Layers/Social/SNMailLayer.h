#pragma once

#include <cstdint>

#include "Classes/Layers/Common/Toolkit/ListView.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"

class Email;

namespace game {

// The line by which a mail is known: who it is from, when it came, and whether it has been read.
class SNMailTitle : public engine::Node {
 public:
  static engine::Ref<SNMailTitle> create(const Email& mail) { return engine::make<SNMailTitle>(mail); }
  bool init(const Email& mail);

  void setUnreadTag(bool unread);
};

// The mail tab of the social screen: the box, newest first, or the mail that was opened from it.
class SNMailLayer : public engine::Layer {
 public:
  enum Row {
    kCountCaption = 1053,
    kCount = 1054,
    kTitle = 1055,
    kDate = 1056,
    kTitleGround = 1057,
    kUnreadMark = 1058,
    kGround = 1276,
    kList = 1286,
    kEntry = 1287,
    kDetailPlace = 1295,
    kRule = 10119,
    kEmptyHint = 62300,
  };

  static engine::Ref<SNMailLayer> create(int priority) { return engine::make<SNMailLayer>(priority); }
  bool init(int priority);

  void initMails();
  // The opened mail asks for these; both bring the list back.
  void onMailBack();
  void onMailDel(uint64_t mailId);

 private:
  void openMail(int row);

  const Rows rows_{this};
  engine::Ref<ListView> list_;
  engine::Ref<engine::Label> count_;
  bool isWaiting_ = false;
};

// Null when the box no longer holds it.
const Email* findMail(uint64_t mailId);

}  // namespace game
