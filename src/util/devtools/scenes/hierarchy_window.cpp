// The tree of scene objects in a developer's window.
#include "util/devtools/scenes/hierarchy_window.h"

#include "engine/gui/tool_gui.h"
#include "engine/scene/transform.h"
#include "engine/screen.h"

namespace ToolGui = engine::ToolGui;

REGISTER_COMPONENT(HierarchyWindow);

namespace SimpleHierarchy {

std::unique_ptr<Node> Node::Create(engine::SceneObject* gameObject) {
  return gameObject ? std::make_unique<Node>(*gameObject) : nullptr;
}

// Reads one level: new entries start closed and read their own objects when opened. The old ones
// are dropped first, so closing and opening again shows objects added since, with everything below
// closed.
void Node::Expand(bool isExpand) {
  _isExpanded = isExpand;
  _children.clear();
  if (isExpand && _gameObject) {
    for (const auto& child : _gameObject->Place().Children()) {
      _children.push_back(Create(child.get()));
    }
  }
}

// At level 3 the step is 0.2, which gives red 0.6 and green and blue 0.4. Nothing is clamped here:
// past level 15 the parts leave the range from 0 to 1.
engine::Color Node::GetStyle(int level) {
  return RootColor + (LeafColor - RootColor) * (static_cast<float>(level) * ColorStep);
}

void Node::DrawGUI(int level) {
  const ToolGui::Box box({.color = GetStyle(level)});
  if (_gameObject) {
    ToolGui::Label(_gameObject->Name());
    DrawSwitches();
  } else {
    ToolGui::Label("Error Data.");
  }
  if (_children.empty()) {
    return;
  }
  const ToolGui::Row indented;
  ToolGui::Label("", {.width = HierarchyWindow::AreaGap});
  const ToolGui::Column column({.expandWidth = true});
  for (const auto& child : _children) {
    child->DrawGUI(level + 1);
  }
}

void Node::DrawSwitches() {
  const ToolGui::Row row;
  // Only a change calls Expand. Called at each drawing, it would rebuild the entries and so close
  // what is open below them.
  if (const bool isExpanded = ToolGui::Toggle(_isExpanded, "Expand:"); isExpanded != _isExpanded) {
    Expand(isExpanded);
  }
  if (const bool isActive = ToolGui::Toggle(_gameObject->ActiveSelf(), "Active:");
      isActive != _gameObject->ActiveSelf()) {
    _gameObject->SetActive(isActive);
  }
}

}  // namespace SimpleHierarchy

void HierarchyWindow::OnAwake() {
  // On a screen 1200 high the scale is 2 and the window 800 by 1000. Its position is not scaled.
  _windowScale = static_cast<float>(engine::Screen::Height()) / WindowVirtualHeight;
  ResizeWindow(400, 500);
}

void HierarchyWindow::ResizeWindow(float width, float height) {
  _windowRect.width = width * _windowScale;
  _windowRect.height = height * _windowScale;
}

void HierarchyWindow::DrawGUI() {
  const ToolGui::Window window(_windowRect, "Hierarchy");
  DrawWindow();
}

void HierarchyWindow::DrawWindow() {
  constexpr float RowHeight = 50;
  ToolGui::Label(_message, {.minHeight = RowHeight});
  {
    const ToolGui::Row row({.minHeight = RowHeight});
    ToolGui::Label("Node Name:");
    _nodeName = ToolGui::TextField(_nodeName, {.expandWidth = true});
    if (ToolGui::Button("Search")) {
      // A search that finds nothing gives null and so takes the previous tree away.
      _root = FindNode(_nodeName);
    }
  }
  if (_root) {
    // Two rows stand above the tree and the height of a third is set aside: a window 500 high
    // leaves it 350.
    const ToolGui::Scroll scroll(_scrollPosition, {.height = _windowRect.height - 3 * RowHeight});
    _root->DrawGUI(0);
  }
}

std::unique_ptr<SimpleHierarchy::Node> HierarchyWindow::FindNode(const std::string& name) {
  auto node = SimpleHierarchy::Node::Create(engine::FindActive(name).Get());
  if (!node) {
    Print("There is no active object named \"" + name + "\".");
  }
  return node;
}
