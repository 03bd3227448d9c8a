// Partial rich texts.
#include "game/features/guidance/dialogs/typer_style.h"

#include <algorithm>

void TyperStyle::Initialize(std::string source, Fill onFill, float interval) {
  StopTyping();
  _source = std::move(source);
  _onFill = std::move(onFill);
  _interval = interval;
  _displayCount = 0;
  FindWraps();
}

void TyperStyle::FindWraps() {
  _wraps.clear();
  for (size_t i = 0; i < _source.size(); ++i) {
    if (_source[i] != '<') {
      continue;
    }
    const size_t openEnd = _source.find('>', i);
    const size_t closeBegin = openEnd == std::string::npos ? openEnd : _source.find("</", openEnd);
    const size_t closeEnd = closeBegin == std::string::npos ? closeBegin : _source.find('>', closeBegin);
    if (closeEnd != std::string::npos) {
      _wraps.push_back({i, openEnd, closeBegin, closeEnd});
      i = closeEnd;
    }
  }
}

std::string TyperStyle::Shown(size_t end) const {
  std::string text;
  size_t from = 0;
  for (const ColorWrap& wrap : _wraps) {
    if (end <= wrap.openEnd) {
      break;
    }
    text += _source.substr(from, std::min(end, wrap.closeBegin) - from);
    text += _source.substr(wrap.closeBegin, wrap.closeEnd + 1 - wrap.closeBegin);
    from = wrap.closeEnd + 1;
  }
  return from < end ? text + _source.substr(from, end - from) : text;
}

engine::Routine TyperStyle::Type() {
  size_t next = 0;
  while (true) {
    for (const ColorWrap& wrap : _wraps) {
      if (next == wrap.openBegin) {
        next = wrap.openEnd + 1;
      }
      if (next == wrap.closeBegin) {
        next = wrap.closeEnd + 1;
      }
    }
    if (next >= _source.size()) {
      break;
    }
    do {  // the bytes of one character
      ++next;
    } while (next < _source.size() && (static_cast<unsigned char>(_source[next]) & 0xC0U) == 0x80U);
    if (_onFill) {
      _onFill(Shown(next));
    }
    co_await engine::Seconds(_interval);
  }
  _displayCount = _source.size();
}

void TyperStyle::StartTyping() {
  if (_routine == 0) {
    _displayCount = 0;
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
  _displayCount = _source.size();
  StopTyping();
}
