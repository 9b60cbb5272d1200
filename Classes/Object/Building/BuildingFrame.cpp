/*
 * Fills an opened frame with rows and pages on its layer's content node, taking the picture,
 * description and level-up test from the frame's own table id, not from the building.
 */
#include "Classes/Object/Building/BuildingFrame.h"

#include "Classes/Data/Table.h"
#include "Classes/Layers/City/HomeLayerHelper.h"
#include "Classes/Layers/Common/Maps/BuildingPicture.h"
#include "Classes/Object/Player/PlayerCity.h"
#include "Classes/Rules/Buildings.h"

namespace game {

using namespace engine;

const buildingRecord& BuildingFrame::record() const { return GetTable().building.row(tableId_); }

const buildingfuncRecord& BuildingFrame::function() const { return functionRow(tableId_); }

Ref<Sprite> BuildingFrame::addPicture(int row) const {
  Ref<Sprite> picture = add<Sprite>(row);
  showBuildingOn(*picture, tableId_);
  return picture;
}

void BuildingFrame::addDescription(int row) const {
  HomeLayerHelper::CreateBuildingDesc(tableId_, row, building_, content());
}

// The last level has a negative nextLevelId, so callers can ask for the button without testing the
// level first.
void BuildingFrame::addLevelUpButton(int row, const RowOptions& options) const {
  if (record().nextLevelId >= 0) add(row, options);
}

void BuildingFrame::addPage(Node* page) const {
  if (!page) return;
  page->setSize(content()->size());
  content()->add(page);
}

}  // namespace game
