#include "Classes/Layers/City/ServiceHelpers.h"

#include "Classes/Layers/Common/Toolkit/NumInCircleNode.h"
#include "Classes/Layers/Common/Toolkit/PopUps.h"
#include "Classes/Layers/Common/Toolkit/Rows.h"
#include "Classes/Object/Fight/FightRules.h"

namespace game {
namespace {

constexpr int kQuestionZ = 10000;

}  // namespace

std::string clockText(int64_t seconds, int textId) {
  const int left = std::max(saturate(seconds), 0);
  return dictionaryText(textId, left / kSecondsInHour, left % kSecondsInHour / kSecondsInMinute,
                        left % kSecondsInMinute);
}

std::string longClockText(int64_t seconds, int clockTextId, int daysTextId) {
  const int left = saturate(seconds);
  if (left < kSecondsInDay) return clockText(left, clockTextId);
  return dictionaryText(daysTextId, left / kSecondsInDay, left % kSecondsInDay / kSecondsInHour);
}

void askOnScene(std::string_view question, std::function<void()> onOk) {
  showOnScene(ConfirmDialog::create(question, ConfirmDialog::kLatestPriority, std::move(onOk)), kQuestionZ);
}

void showCountOn(engine::Node* button, int count, int tag, int z) {
  if (!button) return;
  if (auto* badge = button->child<NumInCircleNode>(tag)) return badge->updateNum(count);
  addAt(*button, NumInCircleNode::create(count), {button->size().width, button->size().height}, {1, 1}, z,
        tag);
}

}  // namespace game
