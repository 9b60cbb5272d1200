/*
 * Puts a confirm question over the running scene, and keeps a count on a button by means of a
 * tagged badge.
 */
#include "Classes/Layers/City/ServiceHelpers.h"

#include "Classes/Layers/Common/Toolkit/NumInCircleNode.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Object/Fight/FightRules.h"

namespace game {
namespace {

constexpr int kQuestionZ = 10000;

}  // namespace

void askOnScene(std::string_view question, std::function<void()> onOk) {
  showOnScene(ConfirmDialog::create(question, ConfirmDialog::kLatestPriority, std::move(onOk)), kQuestionZ);
}

void showCountOn(engine::Node* button, int count, int tag, int z) {
  if (!button) return;
  // A badge already under the tag is updated, so repeated calls don't pile up badges. The tag must
  // be free among the button's other children.
  if (auto* badge = button->child<NumInCircleNode>(tag)) return badge->updateNum(count);
  addAt(*button, NumInCircleNode::create(count), {button->size().width, button->size().height}, {1, 1}, z,
        tag);
}

}  // namespace game
