// The tree of scene objects in a developer's window.
#include "util/devtools/hierarchy_window.h"

#include "engine/gui/tool_gui.h"
#include "engine/scene/component_type.h"
#include "engine/scene/transform.h"

namespace ToolGui = engine::ToolGui;

REGISTER_COMPONENT(HierarchyWindow);

namespace SimpleHierarchy {

// Entries are rebuilt from the object's present children and start folded. Folding therefore
// forgets what was open further down, and opening again picks up objects added since.
void Node::Expand(bool isExpand) {
  _isExpanded = isExpand;
  _children.clear();
  if (isExpand && _gameObject) {
    for (const auto& child : _gameObject->Place().Children()) {
      _children.push_back(std::make_unique<Node>(child.get()));
    }
  }
}

// Blends in a straight line: level 3 is 3/15 = 0.2 of the way, giving (0.6, 0.4, 0.4). The cast
// matters, as integer division would leave levels 1 to 14 grey.
engine::Color Node::GetColor(int level) {
  constexpr engine::Color kRoot(0.5f, 0.5f, 0.5f);
  constexpr engine::Color kLeaf(1, 0, 0);
  return kRoot + (kLeaf - kRoot) * (static_cast<float>(level) / 15);
}

void Node::DrawGUI(int level) {
  ToolGui::Options look;
  look.color = GetColor(level);
  ToolGui::Column column(look);
  // The reference can be empty although the entry remains, so this is tested before the name or
  // state is read.
  if (!_gameObject) {
    ToolGui::Label("Error Data.");
    return;
  }
  ToolGui::Label(_gameObject->Name());
  {
    ToolGui::Row row;
    if (const bool isExpanded = ToolGui::Toggle(_isExpanded, "Expand:"); isExpanded != _isExpanded) {
      Expand(isExpanded);
    }
    if (const bool isActive = ToolGui::Toggle(_gameObject->ActiveSelf(), "Active:");
        isActive != _gameObject->ActiveSelf()) {
      _gameObject->SetActive(isActive);
    }
  }
  // Drawn after the toggle has been handled, so a change of expansion shows in the same pass.
  for (const auto& child : _children) {
    child->DrawGUI(level + 1);
  }
}

}  // namespace SimpleHierarchy

void HierarchyWindow::OnEnable() { ToolGui::Draw().AddOnce(To<&HierarchyWindow::DrawWindow>(this)); }

void HierarchyWindow::DrawWindow() {
  // The drawing callback is not withdrawn here on disabling, so the window hides itself.
  if (!IsActiveAndEnabled()) {
    return;
  }
  ToolGui::Window window(_windowRect, "Hierarchy");
  ToolGui::Label(_message, {.minHeight = 50});
  {
    ToolGui::Row row({.minHeight = 50});
    ToolGui::Label("Node Name:");
    _nodeName = ToolGui::TextField(_nodeName, {.expandWidth = true});
    if (ToolGui::Button("Search")) {
      FindNode(_nodeName);
    }
  }
  if (_root) {
    ToolGui::Scroll scroll(_scrollPosition, {.expandWidth = true, .expandHeight = true});
    _root->DrawGUI(0);
  }
}

void HierarchyWindow::FindNode(const std::string& name) {
  const Ref<engine::SceneObject> object = engine::FindActive(name);
  // A search without a result also drops the tree of the previous one.
  _root = object ? std::make_unique<SimpleHierarchy::Node>(object.Get()) : nullptr;
  if (!object) {
    _message = "There is no active object named \"" + name + "\".";
  }
}
