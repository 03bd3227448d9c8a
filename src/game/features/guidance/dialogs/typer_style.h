// TyperStyle: shows a rich text letter by letter; every partial text has its tags in pairs, and the rest of
// the text in a colour that can't be seen.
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
  bool IsTypingComplete() const { return displayCount >= _source.size(); }
  /// A tap completes the text first, and so does a mouse's double-click. False when the tap leads on.
  bool TakesTap();

 private:
  /// An opening tag and the first closing one after it, by the places of their < and >.
  struct ColorWrap {
    size_t openBeginIndex, openEndIndex, closeBeginIndex, closeEndIndex;
    std::string openStr, closeStr;

    bool InOpenTag(size_t i) const { return openBeginIndex <= i && i <= openEndIndex; }
    bool InCloseTag(size_t i) const { return closeBeginIndex <= i && i <= closeEndIndex; }
    std::string GetWrappedText(const std::string& text) const { return openStr + text + closeStr; }
  };
  /// What has been typed of a stretch of text, inside one pair of tags or outside all of them.
  struct ColorTextWrap {
    const ColorWrap* colorWrap = nullptr;
    std::string text;

    std::string GetWrappedText() const {
      return colorWrap == nullptr ? text : colorWrap->GetWrappedText(text);
    }
  };

  void FindWraps();
  /// Past the tags that begin at a place; each begins a new stretch.
  size_t SkipTags(size_t i);
  /// What is still to come: it keeps its room, so that no word moves to the next line while it is written.
  std::string UnseenFrom(size_t i) const;
  engine::Routine Type();

  std::string _source;
  std::vector<ColorWrap> _colorWraps;
  std::vector<ColorTextWrap> _textWraps;
  Fill _onFill;
  float _interval = 0;
  size_t displayCount = 0;  // 0 while typing, then the text's length
  double _tapTime = 0;      // of the tap that has completed it
  engine::RoutineId _routine = 0;
};
