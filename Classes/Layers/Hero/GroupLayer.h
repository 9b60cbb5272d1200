#pragma once

#include <functional>
#include <optional>

#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Layers/Hero/EvolutionPage.h"
#include "Classes/Layers/Hero/LineupPage.h"
#include "Classes/Layers/Hero/StrengtheningPage.h"

namespace game {

class Hero_TableLayer;

// Shows the open hero screen's page anew; nothing happens when none is open.
void refresh_group(bool keepScrollOffset);

// The hero screen: the list of heroes on the right, and on the left the page that `GetPlayer()->heroPage`
// names. Whoever opens it adds it at scene_z::kPage with scene_tag::kHeroes. What the player has chosen is
// kept in `groupState()`.
//
// The screen takes the fingers itself and hands them to its lists, so that a hero can be dragged out of them.
class GroupLayer : public engine::Layer {
 public:
  enum Row {
    kFrame = 428,
    kTitle = 444,
    kListGround = 446,
    kListCaption = 400,
    kTabRule = 445,
    kClose = 427,
    kLineupTab = 404,
    kStrengthenTab = 405,
    kEvolutionTab = 2009,
    kFirstOpenTabFace = 8077,
    kUnsortedButton = 429,
    kFirstSortButton = 1701,
    kUnfilteredButton = 430,
    kFirstFilterButton = 1800,
  };
  // Children that go whenever the page is built anew.
  enum Tag { kFrameTag = 1, kListTag = 2, kBoardTag = 3, kToolTipTag = 4, kDraggedTag = 1000 };
  static constexpr int touchProtity = 0, kButtonPriority = touchProtity - 1;

  // The screen has its own priority, whatever is asked for.
  static engine::Ref<GroupLayer> create(int priority = touchProtity);
  bool init() override;

  void setCloseCallback(std::function<void()> run) { onClose_ = std::move(run); }

  static void zhengrongname(const itemRecord* item, int index, engine::Node* figure, int level) {
    LineupPage::addNamePlate(item, index, figure, level);
  }
  // Gives a layer the scale and place that the screen has.
  static void placeLikeScreen(engine::Layer& layer);

  void Click_zhenrong();
  void Click_qianghua();
  void Click_jinjie();
  void Click_Close();
  void Click_Paixu();
  void Click_Shaixuan();

  void Click_Yulan() { strengthening_.openPreview(); }
  void Click_SelectAll() { strengthening_.selectAll(); }
  void Click_SelectAllSenior() { strengthening_.selectCheap(); }
  void Click_QhHero() { strengthening_.strengthen(); }

  void Click_JinjieYulan() { evolution_.openPreview(); }
  void Click_jinjieBK() { evolution_.removeTarget(); }
  void Click_jinjiecailiaoBK() { evolution_.removeMaterial(); }
  void Click_jinjieGO() { evolution_.evolve(); }

  void OpenToolTip() { lineup_.openToolTip(); }
  void CleanToolTip() { removeChild(kToolTipTag); }

  // What the pages build with.
  const Rows& rows() const { return rows_; }
  engine::Node* frame() const { return frame_; }
  Hero_TableLayer& list() const { return *list_; }
  void addButton(int row, int tag = kNoTag) const;
  // The picture follows the finger, and the page is told where it drops that hero.
  void drag(int64_t heroId, engine::Node* picture, const engine::Touch& touch);
  // Over all that the screen shows.
  void openPopUp(engine::Node* popUp);
  // Shows the page as the model and `groupState()` now have it. What lies over the page stays.
  void build();

  void onExit() override;
  bool onTouchBegan(engine::Touch& touch) override;
  void onTouchMoved(engine::Touch& touch) override;
  void onTouchEnded(engine::Touch& touch) override;
  void onTouchCancelled(engine::Touch& touch) override;

 private:
  void init_zhenrong();
  void init_qianghua();
  void init_jinjie();
  // `kind` is a GamePlayer::HeroPage.
  void buildPage(int kind, GroupPage& page);
  // The same for a state that was read meanwhile; a finger on the screen is let finish first.
  void followModel();
  void addFrame(int kind);
  void addTabs(int kind);
  void addListButtons();

  const Rows rows_{this};
  LineupPage lineup_{*this};
  StrengtheningPage strengthening_{*this};
  EvolutionPage evolution_{*this};
  // The open one.
  GroupPage* page_ = &lineup_;
  engine::Ref<engine::Node> frame_;
  Hero_TableLayer* list_ = nullptr;
  std::function<void()> onClose_;

  // The one finger that the screen follows, and the list that it was handed to.
  std::optional<int> finger_;
  engine::Weak<engine::Node> fingerHolder_;
  // The hero who follows that finger, out of the list or off the board.
  int64_t dragged_ = -1;
  bool isStale_ = false;
};

}  // namespace game
