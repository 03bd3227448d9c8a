// Target: how a step of the driver names what it means.
//
//   p_btn_train                       an active object by its name; a window by the name that opens it
//   TrainingUIMediator/p_btn_close    the same, anywhere below another one
//   [Archers]                         a text by what it says, or by its key; * stands for anything
//   p_btn_use[Small Potion]           the one that bears this text, or lies in one row with it
//   p_toggle_tab#2                    the second of those that are there, in the order of reading
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/ui/widgets_fwd.h"

class Target {
 public:
  /// Throws a DriverFailure when the path can't be read.
  explicit Target(std::string_view path);

  /// All that are meant, whether they can be seen or not.
  std::vector<engine::SceneObject*> Find() const;

  /// Whether a text is the one that a pattern, or a key of the language files, asks for.
  static bool Says(const std::string& text, std::string_view wanted);

 private:
  struct Segment {
    std::string name;
    std::optional<std::string> text;
    size_t number = 0;  // from 1; 0 means all
  };

  static std::vector<engine::SceneObject*> FindIn(const std::vector<engine::SceneObject*>& scopes,
                                                  const Segment& segment);

  std::vector<Segment> _segments;
};
