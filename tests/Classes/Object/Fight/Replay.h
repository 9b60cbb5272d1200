#pragma once

#include <map>

#include "Classes/Object/Fight/Fight_Base.h"

namespace game::test {

// Follows a record as the battlefield does, applying no rule of its own, and fails the test where the record
// contradicts itself or the fight that wrote it.
class Replay {
 public:
  explicit Replay(const FightResult& record);
  explicit Replay(const Fight_Base& fight) : Replay(fight.record) { compareWith(fight); }

  struct Unit {
    int owner = 0;
    int64_t hp = 0;
    GridPos pos;
    bool dead = false;
    int casts = 0;
    int revivals = 0;
  };
  std::map<int, Unit> units;

 private:
  void list(const HeroInfo& info);
  Unit& unit(int index);
  void play(const BuffResults& entries, int depth = 0);
  void play(const HeroAction& action, int owner);
  void playSide(const BuffResults& begin, const google::protobuf::RepeatedPtrField<HeroAction>& actions,
                int owner);
  void compareWith(const Fight_Base& fight);

  int playerDeaths_ = 0;
};

}  // namespace game::test
