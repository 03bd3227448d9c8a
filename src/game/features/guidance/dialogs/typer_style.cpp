// Partial rich texts.
#include "game/features/guidance/dialogs/typer_style.h"

#include <re2/re2.h>

#include <numeric>

#include "engine/input/input.h"
#include "engine/time.h"
#include "engine/ui/event_system.h"
#include "game/shell/curtain_wait.h"

// Types a rich text by refilling a label with ever longer versions of it. Initialize stops a
// running routine before it replaces the text, because the typed stretches point into the tag
// pairs that FindWraps rebuilds. Type then adds a character at a time to the current stretch and
// sends out the closed stretches plus the unseen rest. CompleteTyping sends the source itself and
// ends the routine.
void TyperStyle::Initialize(std::string source, Fill onFill, float interval) {
  StopTyping();
  _source = std::move(source);
  _onFill = std::move(onFill);
  _interval = interval;
  displayCount = 0;
  FindWraps();
}

void TyperStyle::FindWraps() {
  _colorWraps.clear();
  for (size_t i = 0; i < _source.size(); ++i) {
    if (_source[i] != '<') {
      continue;
    }
    // Pairs go by position, not by tag name: "<b>Hi</b>" gives 0, 2, 5 and 8. A '<' without a
    // complete pair stays ordinary text.
    const size_t openEnd = _source.find('>', i);
    const size_t closeBegin = openEnd == std::string::npos ? openEnd : _source.find("</", openEnd);
    const size_t closeEnd = closeBegin == std::string::npos ? closeBegin : _source.find('>', closeBegin);
    if (closeEnd != std::string::npos) {
      _colorWraps.push_back({i, openEnd, closeBegin, closeEnd, _source.substr(i, openEnd + 1 - i),
                             _source.substr(closeBegin, closeEnd + 1 - closeBegin)});
      i = closeEnd;
    }
  }
}

size_t TyperStyle::SkipTags(size_t i) {
  // The pairs are in text order, so one pass also gets past a closing tag with an opening one
  // right behind it.
  for (const ColorWrap& wrap : _colorWraps) {
    if (wrap.InOpenTag(i)) {
      i = wrap.openEndIndex + 1;
      _textWraps.push_back({&wrap, ""});
    }
    if (wrap.InCloseTag(i)) {
      i = wrap.closeEndIndex + 1;
      _textWraps.emplace_back();
    }
  }
  return i;
}

std::string TyperStyle::UnseenFrom(size_t i) const {
  const ColorWrap* open = _textWraps.back().colorWrap;
  // Cut inside a pair, the rest needs its opening tag again: after the H of "<b>Hi</b>" it is
  // "<b>i</b>". Colour tags go, as they would override the transparent one.
  std::string rest = (open ? open->openStr : "") + _source.substr(i);
  re2::RE2::GlobalReplace(&rest, "</?color[^>]*>", "");
  return rest.empty() ? "" : "<color=#00000000>" + rest + "</color>";
}

engine::Routine TyperStyle::Type() {
  while (IsCurtainClosed()) {
    co_await engine::NextFrame();
  }
  _textWraps.assign(1, {});
  for (size_t i = SkipTags(0); i < _source.size(); i = SkipTags(i)) {
    // Bytes of the form 10xxxxxx continue a UTF-8 character; showing it without them would give
    // broken text.
    do {  // the bytes of one character
      _textWraps.back().text += _source[i++];
    } while (i < _source.size() && (static_cast<unsigned char>(_source[i]) & 0xC0U) == 0x80U);
    if (_onFill) {
      _onFill(std::accumulate(_textWraps.begin(), _textWraps.end(), std::string(),
                              [](std::string shown, const ColorTextWrap& wrap) {
                                return std::move(shown) + wrap.GetWrappedText();
                              }) +
              UnseenFrom(i));
    }
    co_await engine::Seconds(_interval);
  }
  displayCount = _source.size();
}

void TyperStyle::StartTyping() {
  // The id stays set when the routine has run to its end, so StopTyping or Initialize must come
  // before another start.
  if (_routine == 0) {
    displayCount = 0;
    _routine = Brimwork::CoroutineManager::Start(Type());
  }
}

void TyperStyle::StopTyping() {
  if (_routine != 0) {
    Brimwork::CoroutineManager::Stop(_routine);
    _routine = 0;
  }
}

void TyperStyle::CompleteTyping() {
  if (_source.empty()) {
    return;
  }
  if (_onFill) {
    _onFill(_source);
  }
  displayCount = _source.size();
  StopTyping();
}

bool TyperStyle::TakesTap() {
  const double now = engine::Time::RealSinceStartup();
  if (!IsTypingComplete()) {
    CompleteTyping();
    _tapTime = now;
    return true;
  }
  const bool isOfMouse = engine::Input::IsMouse(0) && engine::Input::FindTouch(0) != nullptr;
  // Measured from the tap that completed the text; later taps don't prolong it.
  return isOfMouse && now - _tapTime < engine::EventSystem::DoubleClickTime;
}
