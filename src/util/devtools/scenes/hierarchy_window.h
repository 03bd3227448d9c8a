// HierarchyWindow: a developer's window in the running game that finds a scene object by name and shows what
// is below it, to be opened and switched on and off.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/math/vector.h"
#include "engine/rect.h"
#include "engine/render/color.h"
#include "util/devtools/scenes/tool_panel.h"

namespace SimpleHierarchy {

/// One entry of the tree.
class Node {
 public:
  static constexpr engine::Color RootColor{0.5f, 0.5f, 0.5f};
  static constexpr engine::Color LeafColor{1, 0, 0};
  static constexpr float ColorStep = 1.0f / 15;

  /// Null without an object.
  static std::unique_ptr<Node> Create(engine::SceneObject* gameObject);
  explicit Node(engine::SceneObject& gameObject) : _gameObject(&gameObject) {}

  /// Makes entries for the objects below as they are now, or drops them.
  void Expand(bool isExpand);
  void DrawGUI(int level);
  const std::vector<std::unique_ptr<Node>>& Children() const { return _children; }

  /// The background of entries at a depth: grey at the root, red at the fifteenth level.
  static engine::Color GetStyle(int level);

 private:
  void DrawSwitches();

  Ref<engine::SceneObject> _gameObject;
  bool _isExpanded = false;
  std::vector<std::unique_ptr<Node>> _children;
};

}  // namespace SimpleHierarchy

class HierarchyWindow : public ToolPanel {
 public:
  static constexpr float WindowVirtualHeight = 600;  // of the screen that the window's size is meant for
  static constexpr float AreaGap = 10;

  /// The active object of that name; null, with a message, when there is none.
  std::unique_ptr<SimpleHierarchy::Node> FindNode(const std::string& name);
  void ResizeWindow(float width, float height);
  void Print(std::string message) { _message = std::move(message); }
  const std::string& Message() const { return _message; }

  void OnAwake() override;

 private:
  void DrawGUI() override;
  void DrawWindow();

  engine::Rect _windowRect{50, 50, 100, 500};
  float _windowScale = 1;
  std::string _nodeName;
  std::string _message = "Use this window to change hierarchy in runtime.";
  engine::Vector2 _scrollPosition{0};
  std::unique_ptr<SimpleHierarchy::Node> _root;
};
