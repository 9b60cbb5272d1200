#pragma once

#include <functional>

#include "Classes/Layers/Common/ResourceBar/MissionMark.h"
#include "Classes/Layers/Common/Toolkit/ListView.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Layers/Mission/MissionModel.h"
#include "Classes/Layers/Mission/MissionPage.h"

namespace game {

// One mission of the story list: its name, and a portrait on the button that leads to where it is done.
class MissionCell : public engine::Node {
 public:
  static constexpr engine::Size sContentSize{200, 320};

  static engine::Ref<MissionCell> create() { return engine::make<MissionCell>(); }
  bool init() override;

  void setMission(const MissionModel& model);
  void setTouchStatus(bool selected);

 private:
  void showPortrait(engine::Node* portrait);

  engine::Ref<engine::Label> titleLabel_;
  engine::Ref<engine::Sprite> stateIcon_, background_;
  engine::Ref<engine::Node> goToButton_;
};

// The mission screen's first page: the story's missions, and what the chosen one asks for and pays. It also
// hands missions in for the other pages.
class StoryMission : public MissionPage {
 public:
  enum Row { kGoTo = 6508, kPage = 6511, kEmptyHint = 62303 };

  static engine::Ref<StoryMission> create() { return engine::make<StoryMission>(); }
  bool init() override;
  void refresh() override { reloadMission(); }

  // Fetches the missions first when they are stale.
  void reloadMission();
  void updateContent(const MissionModel& model);
  // Leads to where the mission is done that the sender holds as its value.
  static void OnClickGoTo(engine::Node& sender);

  static void attachMissionIcon(engine::Node* node, int markerKind,
                                std::optional<std::string_view> markName) {
    game::attachMissionIcon(node, markerKind, markName);
  }

  // True when the mission's award has room. Otherwise a question is up in front of `layer`, and one of the
  // two functions, which may be empty, will run.
  static bool checkBeforeSubmit(int missionId, const engine::Node* layer,
                                const std::function<void()>& onCancel,
                                const std::function<void()>& onConfirm);
  // Offers to share the award. `done` hears whether the server accepted.
  static void submitMission(int missionId, std::function<void(bool)> done);

 private:
  static constexpr int kNoRow = -1;

  void showMissions();
  // Nothing happens for an index without a mission.
  void select(int index);
  int indexInView() const;
  // Each builds downwards from `top`; the first two give the height at which they end.
  float addTitle(int textId, float top);
  float addParagraph(const std::string& text, float top);
  void addAwards(const MissionModel& model, float top);

  std::vector<MissionModel> models_;
  int selectedIndex_ = kNoRow;
  engine::Ref<ListView> list_;
  engine::Ref<engine::Node> detail_;
};

}  // namespace game
