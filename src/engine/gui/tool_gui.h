// ToolGui: windows of developers' tools, written as plain calls in each frame; nothing of them is kept.
//
//   ToolGui::Draw().Add([this] {
//     ToolGui::Column column;
//     if (ToolGui::Button("Clear")) { _lines.clear(); }
//     ToolGui::Label(_text);
//   });
//
// A listener runs twice a frame: once to measure, when nothing reacts, and once to draw and react. Sizes are
// pixels, with the origin at the upper left corner.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "base/delegate.h"
#include "engine/math/vector.h"
#include "engine/rect.h"
#include "engine/render/color.h"

namespace engine {
class Sprite;
}

namespace engine::ToolGui {

/// Called while tools are drawn. Nothing is drawn, and nothing costs time, without listeners.
Signal<>& Draw();

struct Options {
  float width = 0;  // 0: as the content needs, or as the group gives
  float height = 0;
  float minHeight = 0;
  float maxHeight = 1e6f;
  bool expandWidth = false;
  bool expandHeight = false;
  Color color = Color(0.25f, 0.27f, 0.32f);
  Color textColor = Color::White();
  std::shared_ptr<Sprite> icon = nullptr;  // stands before the text
  bool richText = false;                   // tags in the text count
  bool wrapText = false;                   // lines of a text with a width break at its end
};

/// Groups: what is called while one lives stands inside it.
class Group {
 public:
  Group(const Group&) = delete;
  Group& operator=(const Group&) = delete;
  ~Group();

 protected:
  Group() = default;
};
class Row : public Group {
 public:
  explicit Row(const Options& options = {});
};
class Column : public Group {
 public:
  explicit Column(const Options& options = {});
};
/// A column on a background in the options' colour.
class Box : public Group {
 public:
  explicit Box(const Options& options = {});
};
/// Shows a part of what stands inside it; `position` moves with wheel and drags.
class Scroll : public Group {
 public:
  explicit Scroll(Vector2& position, const Options& options = {});
};
/// At a fixed place instead of below the last element; its upper edge can be dragged.
class Window : public Group {
 public:
  Window(Rect& place, std::string_view title);
};

void Label(std::string_view text, const Options& options = {});
bool Button(std::string_view text, const Options& options = {});
bool Toggle(bool isOn, std::string_view text, const Options& options = {});
/// Buttons in rows of `columns`, one of them marked. Returns the marked one's place; -1 marks none.
int SelectionGrid(int selected, const std::vector<std::string>& texts, int columns,
                  const Options& options = {});
std::string TextField(const std::string& text, const Options& options = {});
void FlexibleSpace();
/// Where the last element stands, from the upper left corner.
Rect LastRect();
/// True when a point of the screen (from the lower left corner) lies on a tool's element.
bool Covers(const Vector2& point);
}  // namespace engine::ToolGui
