#pragma once

#include <functional>
#include <optional>

#include "Classes/Layers/Common/Toolkit/Rows.h"

namespace game {

class Hero_TableLayer;
struct itemRecord;

// Shows the open hero screen's page anew; nothing happens when none is open.
void refresh_group(bool keepScrollOffset);

// The hero screen: the list of heroes on the right, and on the left the page that `GetPlayer()->heroPage`
// names. Whoever opens it adds it at scene_z::kPage with scene_tag::kHeroes. What the player has chosen is
// kept in `groupState()`.
//
// The screen takes the fingers itself and hands them to its lists, so that a hero can be dragged out of them.
class GroupLayer : public engine::Layer {
 public:
  static constexpr int touchProtity = 0;

  // The screen has its own priority, whatever is asked for.
  static engine::Ref<GroupLayer> create(int priority = touchProtity);
  bool init() override;

  void setCloseCallback(std::function<void()> run) { onClose_ = std::move(run); }

  // Puts name, level and number on a hero's figure; the index -1 marks a friend's hero.
  static void zhengrongname(const itemRecord* item, int index, engine::Node* figure, int level);
  // Gives a layer the scale and place that the screen has.
  static void placeLikeScreen(engine::Layer& layer);

  void Click_zhenrong();
  void Click_qianghua();
  void Click_jinjie();
  void Click_Close();
  void Click_Paixu();
  void Click_Shaixuan();

  void Click_Yulan();
  void Click_SelectAll();
  void Click_SelectAllSenior();
  void Click_QhHero();

  void Click_JinjieYulan();
  void Click_jinjieBK();
  void Click_jinjiecailiaoBK();
  void Click_jinjieGO();

  void onExit() override;
  bool onTouchBegan(engine::Touch& touch) override;
  void onTouchMoved(engine::Touch& touch) override;
  void onTouchEnded(engine::Touch& touch) override;
  void onTouchCancelled(engine::Touch& touch) override;

 private:
  friend void refresh_group(bool keepScrollOffset);

  enum Tag {
    kFrameTag = 1,
    kListTag = 2,
    kBoardTag = 3,
    kToolTipTag = 4,
    kDraggedTag = 1000,
    kPopUpTag = 2004,
    // Children of the frame.
    kTargetTag = 10,
    kMaterialsTag = 10000,
    kSortButtonTag = 10001,
    kFilterButtonTag = 10002,
  };
  static constexpr int kButtonPriority = touchProtity - 1;
  static constexpr int kDraggedZ = 1000, kPopUpZ = 2004;

  // Shows the page as the model and `groupState()` now have it. What lies over the page stays.
  void build();
  // The same for a state that was read meanwhile; a finger on the screen is let finish first.
  void followModel();
  void addFrame();
  void addTabs();
  void addListButtons();
  void addButton(int row, int tag = kNoTag) const;
  void tapInList(int64_t heroId);
  void dragOutOfList(int64_t heroId, const engine::Touch& touch);
  void moveDragged(const engine::Touch& touch);

  void init_zhenrong();
  // Each is true when the finger is taken.
  bool pickUpFigure(const engine::Touch& touch);
  bool OpenToolTip(const engine::Touch& touch);
  void CleanToolTip() { removeChild(kToolTipTag); }
  void tapForLineup(int64_t heroId) const;
  void dropForLineup(int64_t heroId, const engine::Touch& touch) const;
  void dropFigure(const engine::Touch& touch) const;

  void init_qianghua();
  void addTargetCard(const DBItem& target) const;
  void addFeedingTerms(const DBItem& target, int experience) const;
  void tapForStrengthening(int64_t heroId) const;
  void dropForStrengthening(int64_t heroId, const engine::Touch& touch) const;
  void openTargetAt(const engine::Touch& touch) const;
  void Do_QiangHua();
  void feedChosen();

  void init_jinjie();
  void tapForEvolution(int64_t heroId) const;
  void dropForEvolution(int64_t heroId, const engine::Touch& touch) const;
  void evolveChosen();

  const Rows rows_{this};
  // A GamePlayer::HeroPage.
  int page_ = 0;
  engine::Ref<engine::Node> frame_;
  Hero_TableLayer* list_ = nullptr;
  std::function<void()> onClose_;
  // The heroes whose figures stand on the board, in the order of their tags.
  std::vector<int64_t> onBoard_;

  // The one finger that the screen follows, and the list that it was handed to.
  std::optional<int> finger_;
  engine::Weak<engine::Node> fingerHolder_;
  // The hero who follows that finger, out of the list or off the board.
  int64_t dragged_ = -1;
  bool draggedOffBoard_ = false;
  bool isStale_ = false;
};

}  // namespace game
