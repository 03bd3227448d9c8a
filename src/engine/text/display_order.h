// DisplayOrder: how a text that is being typed stands on the screen, and where its caret is.
#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// Arabic letters are joined, and each line is in display order. Places count UTF-16 units.
class DisplayOrder {
 public:
  DisplayOrder() = default;
  /// `lineStarts`: where the lines of the typed text begin.
  DisplayOrder(std::u16string_view typed, std::span<const int> lineStarts);

  /// The lines that were broken to fit end in line feeds.
  const std::u16string& Text() const { return _text; }
  /// The unit of the shown text before which the caret stands when it is before that typed one.
  int ToShown(int typed) const;
  /// The reverse.
  int ToTyped(int shown) const;
  /// The typed unit that is shown there; -1 for a line feed that nobody has typed.
  int Source(int shown) const { return _sources[static_cast<size_t>(shown)]; }
  /// Whether that typed unit is drawn as one with the next.
  bool IsJoined(int typed) const { return Source(_places[static_cast<size_t>(typed)]) != typed; }

 private:
  /// The end of `typed` from `start` on. `direction`: of the paragraph, found with its first line.
  void AddLine(std::u16string_view typed, int start, uint32_t& direction);
  bool RunsLeft(int typed) const { return _runsLeft[static_cast<size_t>(typed)]; }

  std::u16string _text;
  std::vector<int> _sources;  // for each shown unit
  std::vector<int> _places;   // for each typed unit
  std::vector<bool> _runsLeft;
};

/// Whether the text has letters that are written from right to left.
bool HasLettersToTheLeft(std::u16string_view text);
/// Whether its first letter is one of them, so that the text begins on the right.
bool BeginsOnTheRight(std::u16string_view text);

}  // namespace engine
