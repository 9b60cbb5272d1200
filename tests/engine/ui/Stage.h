/*
 * Gives the control tests a running app with one scene, short ways to place controls in it, and a
 * shared list of notes. Handlers made by note() append to that list when they run, and heard()
 * hands it over and leaves it empty, so its order is the order of activation.
 */
#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <ostream>
#include <string>
#include <vector>

#include "engine/scene/Director.h"
#include "engine/test/TestApp.h"
#include "engine/ui/Button.h"
#include "engine/ui/Menu.h"

namespace engine {

inline void PrintTo(Point point, std::ostream* out) { *out << "(" << point.x << ", " << point.y << ")"; }
inline void PrintTo(Size size, std::ostream* out) { *out << size.width << " x " << size.height; }

// A running scene, and a record of what its controls report.
class Stage : public testing::Test {
 protected:
  using Notes = std::vector<std::string>;

  Stage() { app.run(scene); }
  // A hook may hold a pointer to this object, so it must not outlive the test.
  ~Stage() override { setClickSoundHook({}); }

  auto note(std::string text) {
    return [this, text] { notes_.push_back(text); };
  }
  // What was noted since the last call.
  Notes heard() { return std::exchange(notes_, {}); }

  template <class T>
  Ref<T> place(Ref<T> node, Node* parent, Rect box) {
    node->setAnchor({0, 0});
    node->setPosition(box.origin());
    node->setSize(box.size());
    parent->add(node);
    return node;
  }

  // These note their name when they are activated.
  Ref<Button> addButton(Node* parent, Rect box, std::string name) {
    const Ref<Button> button = place(Button::create(), parent, box);
    button->on(Button::Release, note(name));
    return button;
  }
  Ref<PictureItem> addItem(Menu* menu, Rect box, std::string name) {
    return place(PictureItem::create(note(name)), menu, box);
  }
  Ref<Menu> addMenu(Node* parent) { return place(Menu::create(), parent, {{}, kDesignSize}); }

  // Declared before the scene, so it is built first and destroyed last.
  TestApp app;
  Ref<Scene> scene = Scene::create();

 private:
  Notes notes_;
};

}  // namespace engine
