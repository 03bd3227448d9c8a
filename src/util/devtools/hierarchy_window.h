// HierarchyWindow: a developer's window in the running game that finds a scene object by name and shows what is below
// it, to be opened and switched on and off.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/math/vector.h"
#include "engine/rect.h"
#include "engine/render/color.h"
#include "engine/scene/component.h"

namespace SimpleHierarchy {

/// One entry of the tree.
class Node {
 public:
  explicit Node(engine::SceneObject* gameObject) : _gameObject(gameObject) {}

  /// Makes entries for the objects below as they are now, or drops them.
  void Expand(bool isExpand);
  void DrawGUI(int level);
  const std::vector<std::unique_ptr<Node>>& Children() const { return _children; }

  /// Grey at the root, red at the fifteenth level.
  static engine::Color GetColor(int level);

 private:
  Ref<engine::SceneObject> _gameObject;
  bool _isExpanded = false;
  std::vector<std::unique_ptr<Node>> _children;
};

}  // namespace SimpleHierarchy

class HierarchyWindow : public engine::Component {
 public:
  /// Shows the active object of that name; without one a message says so.
  void FindNode(const std::string& name);
  const std::string& Message() const { return _message; }

  void OnEnable() override;

 private:
  void DrawWindow();

  engine::Rect _windowRect{50, 50, 400, 500};
  std::string _nodeName;
  std::string _message = "Use this window to change hierarchy in runtime.";
  engine::Vector2 _scrollPosition{0};
  std::unique_ptr<SimpleHierarchy::Node> _root;
};
