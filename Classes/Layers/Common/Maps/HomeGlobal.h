#pragma once

#include "engine/draw/Picture.h"

namespace game {

// Keeps the picture of the land loaded on which every city stands: the player's, a friend's and a raided one.
class HomeGlobal {
 public:
  // The component row that names the picture and says where it lies.
  static constexpr int kMapRow = 500;

  static HomeGlobal* getInstance();

  // Null when the picture is missing.
  const engine::Ref<engine::Picture>& mapPicture();
  // The next use loads it again, as an update may have replaced it.
  void release();
  // Has the worker decode it, while the player is busy with signing in.
  void loadAhead();

 private:
  engine::Ref<engine::Picture> mapPicture_;
  bool awaited_ = false;
};

// The number by which the server knows the building whose top left cell this is.
int getBuildPosIndexByRowAndCol(int row, int col);

}  // namespace game
