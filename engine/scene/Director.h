#pragma once

#include <functional>
#include <vector>

#include "engine/scene/Scene.h"

namespace engine {

enum class Key { Back, Menu };

// Keeps the stack of scenes and advances everything, one step at a time.
class Director {
 public:
  Director();

  // In this order: host events, queued functions, schedules, actions, last schedules, the scene switch, the
  // end of the nodes that left, settings, drawing. While stopped, only the host's events are taken.
  void step(double seconds);
  void stop() { stopped_ = true; }
  void start() { stopped_ = false; }
  bool isStopped() const { return stopped_; }
  // Asks the run loop to end.
  void end() { ended_ = true; }
  bool hasEnded() const { return ended_; }

  // These change the stack at once; the running scene follows at the end of the step. Null changes nothing.
  void run(Scene* scene) { replace(scene); }
  void replace(Scene* scene);
  void push(Scene* scene);
  // The only scene stays.
  void pop();
  void popToRoot();

  // All may be null.
  Scene* running() const { return running_; }
  Scene* top() const;
  Scene* below() const;
  Scene* root() const;
  // Called with the new scene after every switch.
  void setSceneChangedHook(Callback<Scene&> hook) { sceneChanged_ = std::move(hook); }

  Timeline& timeline() const { return *timeline_; }

  Point visibleOrigin() const { return {}; }
  Size visibleSize() const { return kDesignSize; }
  // In screen pixels.
  Size frameSize() const { return frameSize_; }

  // The host's side.
  struct HostHooks {
    std::function<void()> pollEvents;
    std::function<void(Scene* running)> draw;
  };
  void setHostHooks(HostHooks hooks) { host_ = std::move(hooks); }
  void setFrameSize(Size pixels) { frameSize_ = pixels; }
  void pressKey(Key key);

  // Takes all scenes off the stage and drops schedules, hooks, handlers, observers and queued functions.
  void reset();

 private:
  friend class Layer;
  friend class Node;

  void switchScene();
  void dropLeavers();

  Ref<Timeline> timeline_;
  std::vector<Ref<Scene>> stack_;
  Ref<Scene> running_;
  // Scenes taken off the stack, to be cleaned up at the switch.
  std::vector<Ref<Scene>> discarded_;
  // Nodes taken out of the tree in this step: a handler may remove its own screen and run to its end.
  std::vector<Ref<Node>> leavers_;
  std::vector<Weak<Layer>> keyListeners_;
  Callback<Scene&> sceneChanged_;
  HostHooks host_;
  Size frameSize_ = kDesignSize;
  bool stopped_ = false, ended_ = false;
};

Director& director();

}  // namespace engine
