// The hooks that are filled by the shared dialogs and widgets.
#pragma once

#include <string_view>

#include "Classes/Core/Hook.h"
#include "engine/scene/Scene.h"

class AwardList;

namespace game {
class My_Buy;
}

namespace game::hook {

// The caller adds what is created; `onOk` and `onClose` may be empty.
inline Hook<engine::Ref<engine::Node>(std::string_view text, int priority, std::function<void()> onOk)>
    createConfirmDialog;
inline Hook<engine::Ref<engine::Node>(std::string_view text, int priority, std::function<void()> onClose)>
    createMessageBox;
inline Hook<engine::Ref<engine::Node>()> createWaitingLayer;
inline Hook<engine::Ref<engine::Node>(int priority)> createBlockLayer;
inline Hook<void(std::string_view text)> showToast;
inline Hook<void(int errorCode)> showError;
inline Hook<bool(const engine::Node&)> isToast;
inline Hook<void()> refreshResourceBar;
// Opens a CommonBuyLayer on the running scene, at scene_tag::kBuyDialog.
inline Hook<void(const My_Buy&, std::string_view priceText, std::string_view amountText,
                 std::string_view leftText)>
    showBuyDialog;
// Opens an AwardLayer on the running scene, with a BlockLayer of that priority in it.
inline Hook<void(const AwardList&, int blockPriority, int z)> showAward;
// Sends off all items of one group of the FlyItemLayer.
inline Hook<void(int group)> flyItemGroup;
inline Hook<void()> disposeSkeletons;

}  // namespace game::hook
