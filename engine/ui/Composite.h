#pragma once

#include <vector>

#include "engine/scene/Node.h"

namespace engine {

// A control whose look is made of other nodes, its parts. They are children that lie under all others, take
// the control's opacity and grey, and stay when it is emptied with `removeAll`. Its anchor is its centre.
class Composite : public Node {
 public:
  Composite();

  void setOpacity(int opacity) override;
  void setGrey(bool grey) override;
  bool isPart(const Node& child) const override;

 protected:
  enum class Depth { Fill, Background, Picture, Text };

  // Null adds and removes nothing.
  void addPart(Node* part, Depth depth);
  void removePart(Node* part);
  template <class T>
  void replacePart(Ref<T>& slot, Ref<T> part, Depth depth) {
    removePart(slot);
    slot = std::move(part);
    addPart(slot, depth);
  }
  const std::vector<Ref<Node>>& parts() const { return parts_; }
  // Puts a part in the middle of the control.
  void center(Node* part) const;

 private:
  std::vector<Ref<Node>> parts_;
};

}  // namespace engine
