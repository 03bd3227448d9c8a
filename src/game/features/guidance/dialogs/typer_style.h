// TyperStyle: shows a rich text letter by letter; every partial text has its tags in pairs.
//
//   _typer.Initialize(text, [this](const std::string& shown) { _label->SetText(shown); }, 0.03f);
//   _typer.StartTyping();
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/scene/routine.h"
#include "framework/core/coroutine_manager.h"

class TyperStyle {
 public:
  using Fill = std::function<void(const std::string&)>;

  TyperStyle() = default;
  ~TyperStyle() { StopTyping(); }
  TyperStyle(const TyperStyle&) = delete;
  TyperStyle& operator=(const TyperStyle&) = delete;

  void Initialize(std::string source, Fill onFill, float interval);
  /// Once after each Initialize or StopTyping.
  void StartTyping();
  void StopTyping();
  /// Shows the whole text at once.
  void CompleteTyping();
  bool IsTypingComplete() const { return _displayCount >= _source.size(); }

 private:
  /// An opening tag and the first closing one after it.
  struct ColorWrap {
    size_t openBegin, openEnd, closeBegin, closeEnd;  // the places of < and >
  };

  void FindWraps();
  /// The text as it stands when everything before `end` has been typed.
  std::string Shown(size_t end) const;
  engine::Routine Type();

  std::string _source;
  std::vector<ColorWrap> _wraps;
  Fill _onFill;
  float _interval = 0;
  size_t _displayCount = 0;
  engine::RoutineId _routine = 0;
};
