// LayoutNode: what a Pane has recorded, before anything has a place.
#pragma once

#include <list>
#include <optional>
#include <string>
#include <vector>

#include "framework/ui/kit/pane.h"

namespace Brimwork {

enum class PaneShape : int {
  // Containers.
  Column,
  Row,
  Grid,
  Scroll,
  Stack,
  States,
  Stage,
  Foot,
  Header,
  Tabs,
  Repeat,
  ToggleList,
  // Widgets.
  Text,
  Heading,
  Paragraph,
  Caption,
  Image,
  Cover,
  Line,
  Space,
  Button,
  IconButton,
  Toggle,
  Slider,
  Bar,
  Input,
  Part,
  Slot,
  ModelView,
  List,
  // In the title bar.
  Title,
  CloseButton,
};

enum class Alignment { Left, Center, Right };

struct LayoutNode {
  PaneShape shape = PaneShape::Column;
  /// The first one has no member: it carries the object's name, text, callbacks and cells. The root has none.
  std::vector<FieldDescription*> fields;
  std::list<LayoutNode> children;

  engine::Vector2 size{0};
  float share = 0;
  bool fits = false;
  bool grows = false;
  std::optional<Edge> edge;
  engine::Vector2 inset{0};
  std::optional<float> spacing;
  std::optional<engine::Color> color;
  std::string sprite;
  std::string text;  // the key of a page's tab or of an input's hint
  std::string tabName;
  int count = 0;  // of columns, buttons or lines
  bool isHidden = false;
  bool isClickable = false;
  bool isTurned = false;  // a list that runs to the side, tabs that stand upright
  bool hasOneChoice = false;
  bool isAwaited = false;

  std::optional<Alignment> alignment;
  bool isLight = false;
  bool isBold = false;
  int textSize = 0;

  const std::string& Name() const { return fields.front()->value.UniqueName; }
  /// The field that was bound first, else the one without a member.
  const FieldDescription& MainField() const { return *fields[fields.size() > 1 ? 1 : 0]; }
  bool IsContainer() const { return shape < PaneShape::Text; }
  /// Whether it lies over its siblings instead of among them.
  bool IsOverlay() const { return edge || shape == PaneShape::Cover; }
  /// Whether the window's frame has a place for it, beside the content.
  bool IsInFrame() const {
    return shape == PaneShape::Foot || shape == PaneShape::Header || shape == PaneShape::Title ||
           shape == PaneShape::CloseButton;
  }
  const LayoutNode* Find(PaneShape wanted) const {
    const auto found = std::ranges::find(children, wanted, &LayoutNode::shape);
    return found == children.end() ? nullptr : &*found;
  }
  LayoutNode* Find(PaneShape wanted) { return const_cast<LayoutNode*>(std::as_const(*this).Find(wanted)); }
};

}  // namespace Brimwork
