#pragma once

#include <google/protobuf/text_format.h>
#include <gtest/gtest.h>

#include "Classes/Object/Fight/Fight_PVE.h"
#include "Classes/Object/Fight/NewFight.h"
#include "Classes/Object/Player/GamePlayer.h"
#include "Classes/Scene/Fight/FightLayer.h"
#include "Classes/Scene/Fight/FightScenes.h"
#include "tests/support/PlayerGame.h"

namespace game {

// The scenario's lord, with what the tests of the battlefield share.
struct FightGame : PlayerGame {
  using PlayerGame::PlayerGame;

  // A record in the text form, without the need for required fields.
  static FubenResult recordOf(const std::string& text) {
    FubenResult result;
    google::protobuf::TextFormat::Parser parser;
    parser.AllowPartialMessage(true);
    EXPECT_TRUE(parser.ParseFromString(text, result.mutable_fightreturn()));
    return result;
  }

  static FubenResult computed(int fightId, int seed, int levelBonus = 0) {
    MyRandom::getInstance(seed);
    return fightReply(Fight_PVE(fightId, levelBonus, GetPlayer()->lineup()), kAllStars);
  }

  // Starts the record under its menu, and counts its completions from 0.
  FightLayer& play(const FubenResult& result, FightMenuKind menu = FightMenuKind::SkipAtOnce) {
    completions = 0;
    const auto fight = FightLayer::create(
        FightLayer::kNoStage, &result,
        [this](int, bool win) {
          ++completions;
          won = win;
        },
        false);
    run(createFightScene(fight, menu));
    return *fight;
  }

  // In long steps. Gives the seconds that it took.
  double hurryUntil(const std::function<bool()>& reached) {
    constexpr double kStep = 0.1, kPatience = 3000;
    double waited = 0;
    for (; !reached(); waited += kStep) {
      if (waited > kPatience) fail("the fight does not get there");
      step(kStep);
      // The loading screen waits for its pictures.
      engine::pictures().waitForWorker();
    }
    return waited;
  }
  double playOut() {
    return hurryUntil([this] { return completions > 0; });
  }

  int completions = 0;
  bool won = false;
};

}  // namespace game
