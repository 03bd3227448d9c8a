// The latest messages of one channel, by their time.
#pragma once

#include <algorithm>
#include <functional>
#include <mutex>
#include <vector>

#include "game/features/chat/chat_message.h"

// Keeps up to _cacheSize messages sorted by Timestamp(), with one mutex around each access to the
// list. Add refuses repeats and drops the oldest message on overflow. GetHistory hands out a
// filtered copy, so callers read it without the lock.
class ChatHistoryCache {
 public:
  explicit ChatHistoryCache(size_t cacheSize) : _cacheSize(cacheSize) {}

  /// False for a message that is there already.
  bool Add(const ChatMessageResponse& message) {
    std::lock_guard lock(_locker);
    if (std::ranges::any_of(_history, std::bind_front(&ChatMessageResponse::IsRepeatOf, &message))) {
      return false;
    }
    const auto later = [](const ChatMessageResponse& a, const ChatMessageResponse& b) {
      return a.Timestamp() < b.Timestamp();
    };
    // upper_bound places a message after those with the same time, so equal times keep their order
    // of arrival.
    _history.insert(std::upper_bound(_history.begin(), _history.end(), message, later), message);
    if (_history.size() > _cacheSize) {
      // The front is the oldest, possibly the message just inserted; Add returns true even then.
      _history.erase(_history.begin());
    }
    return true;
  }

  void Clear() {
    std::lock_guard lock(_locker);
    _history.clear();
  }

  /// What this client can show, the oldest first.
  std::vector<ChatMessageResponse> GetHistory() const {
    std::lock_guard lock(_locker);
    std::vector<ChatMessageResponse> shown;
    std::copy_if(_history.begin(), _history.end(), std::back_inserter(shown),
                 [](const ChatMessageResponse& message) { return message.IsSupportType(); });
    return shown;
  }

 private:
  mutable std::mutex _locker;
  std::vector<ChatMessageResponse> _history;
  const size_t _cacheSize;
};
