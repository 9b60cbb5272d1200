#pragma once

#include <optional>
#include <string>
#include <vector>

#include "Classes/Layers/Common/Toolkit/LayoutLayer.h"
#include "Classes/Layers/Common/Toolkit/ListView.h"

class LadderUserInfo;

namespace game {

// One place of the top list.
struct LadderData {
  // The numbers are those of the layout's marks.
  enum Trend { kRisen = 1, kFallen = 2, kUnchanged = 3, kNew = 4 };

  explicit LadderData(const LadderUserInfo* info);

  int rank;
  std::string name;
  int faceId, level, fightPower;
  Trend trend;
};

// The picture of one place: avatar, rank, name, level, fight power and how it has changed.
class ChallengeAllRangeCell : public engine::Node {
 public:
  static engine::Ref<ChallengeAllRangeCell> create(int touchPriority) {
    return engine::make<ChallengeAllRangeCell>(touchPriority);
  }
  bool init(int touchPriority);

  // Null leaves it empty.
  void setLadderInfo(const LadderData* data);

 private:
  engine::Ref<LayoutLayer> layout_;
};

// The ladder screen's second page: the best places side by side. A tap on one shows its award and its heroes.
class ChallengeAllRangeLayer : public engine::Layer {
 public:
  static engine::Ref<ChallengeAllRangeLayer> create(int touchPriority) {
    return engine::make<ChallengeAllRangeLayer>(touchPriority);
  }
  bool init(int touchPriority);

  void loadData();
  void onEnter() override;

 private:
  int placeCount() const;
  void showLineup(int index);

  // Nothing until the first reply.
  std::optional<std::vector<LadderData>> places_;
  engine::Ref<ListView> list_;
  bool loaded_ = false;
};

}  // namespace game
