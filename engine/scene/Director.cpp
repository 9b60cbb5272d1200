/*
 * Keeps a stack of scenes and moves the program on one step at a time. Stack changes show in `top`
 * at once, while `running_` follows only in `switchScene`, after queued functions and the timeline
 * have run. Scenes taken off wait in `discarded_` until that switch, then join the removed nodes
 * in `leavers_`, which hold them until `dropLeavers`.
 */
#include "engine/scene/Director.h"

#include <algorithm>

#include "engine/base/EngineThread.h"
#include "engine/base/Notices.h"
#include "engine/base/Settings.h"

namespace engine {

Director::Director() : timeline_(new Timeline(Object::Static)) {}

void Director::step(double seconds) {
  // Counted before the host's events, so functions queued by those events are not part of this
  // step's number.
  const size_t queuedEarlier = queuedFunctionCount();
  if (host_.pollEvents) host_.pollEvents();
  if (!stopped_) {
    runQueuedFunctions(queuedEarlier);
    timeline_->advance(seconds);
    switchScene();
    dropLeavers();
  }
  // Also on the way to the background, from which the process may never return.
  settings().flush();
  if (!stopped_ && host_.draw) host_.draw(running_);
}

void Director::replace(Scene* scene) {
  if (!scene) return;
  if (stack_.empty()) return push(scene);
  discarded_.push_back(std::exchange(stack_.back(), scene));
}

void Director::push(Scene* scene) {
  if (scene) stack_.emplace_back(scene);
}

void Director::pop() {
  if (stack_.size() < 2) return;
  discarded_.push_back(stack_.back());
  stack_.pop_back();
}

void Director::popToRoot() {
  while (stack_.size() > 1) pop();
}

Scene* Director::top() const { return stack_.empty() ? nullptr : stack_.back().get(); }
Scene* Director::below() const { return stack_.size() < 2 ? nullptr : stack_[stack_.size() - 2].get(); }
Scene* Director::root() const { return stack_.empty() ? nullptr : stack_.front().get(); }

void Director::switchScene() {
  // What the hooks below ask for is the next step's switch.
  const Ref<Scene> next = top();
  const std::vector<Ref<Scene>> discarded = std::exchange(discarded_, {});
  const bool changes = next != running_;
  if (changes && running_) running_->leaveStage();
  for (const Ref<Scene>& scene : discarded) {
    // A discarded scene may still be on the stack, having been pushed again or more than once, and
    // must then keep its schedules and actions.
    if (scene != next && std::find(stack_.begin(), stack_.end(), scene) == stack_.end()) scene->cleanUp();
    leavers_.emplace_back(scene);
  }
  if (!changes) return;
  running_ = next;
  if (!next) return;
  next->onEnter();
  sceneChanged_(*next);
}

void Director::dropLeavers() {
  // A destructor may take further nodes out.
  while (!leavers_.empty()) {
    // Moved out before the pop, so the destructor runs with the list in order and may add to it.
    const Ref<Node> leaver = std::move(leavers_.back());
    leavers_.pop_back();
  }
}

void Director::pressKey(Key key) {
  // Searched from the back, where `setKeys` puts the latest listener.
  const auto listener = std::find_if(keyListeners_.rbegin(), keyListeners_.rend(),
                                     [](const Weak<Layer>& layer) { return layer && layer->isOnStage(); });
  if (listener == keyListeners_.rend()) return;
  // Holds the layer while its handler runs, as that may remove it.
  const Ref<Layer> layer = listener->lock();
  if (key == Key::Back)
    layer->keyBackClicked();
  else
    layer->keyMenuClicked();
}

void Director::reset() {
  sceneChanged_ = nullptr;
  host_ = {};
  // Repeats because the hooks of a leaving scene may push another.
  while (running_ || !stack_.empty()) {
    discarded_.insert(discarded_.end(), stack_.begin(), stack_.end());
    stack_.clear();
    switchScene();
  }
  dropLeavers();
  dropQueuedFunctions();
  timeline_->clear();
  notices().clear();
  touches().clear();
  keyListeners_.clear();
  dropLeavers();
  frameSize_ = kDesignSize;
  stopped_ = ended_ = false;
}

Director& director() {
  static auto* const instance = new Director;
  return *instance;
}

}  // namespace engine
