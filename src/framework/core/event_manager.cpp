// The event bus walks the live list: listeners may come and go while they are called.
#include "framework/core/event_manager.h"

#include <algorithm>

#include "base/type_name.h"
#include "framework/core/n_logger.h"
#include "framework/core/time_utils.h"

namespace Brimwork {

void EventManager::AddListener(const std::string& eventType, const EventListener& listener) {
  if (!listener) {
    return;
  }
  auto& list = _eventDict[eventType];
  if (!list) {
    list = std::make_shared<ListenerList>();
  }
  if (std::find(list->listeners.begin(), list->listeners.end(), listener) == list->listeners.end()) {
    list->listeners.push_back(listener);
  }
}

void EventManager::RemoveListener(const std::string& eventType, const EventListener& listener) {
  const auto found = _eventDict.find(eventType);
  if (!listener || found == _eventDict.end()) {
    return;
  }
  auto& listeners = found->second->listeners;
  const auto place = std::find(listeners.begin(), listeners.end(), listener);
  if (place == listeners.end()) {
    return;
  }
  if (found->second->callDepth > 0) {
    *place = nullptr;
  } else {
    listeners.erase(place);
  }
}

void EventManager::TriggerEvent(const IEvent& event) {
  const auto found = _eventDict.find(event.GetEventType());
  if (found == _eventDict.end()) {
    return;
  }
  struct Call {  // also ends when a listener throws
    std::shared_ptr<ListenerList> list;
    explicit Call(std::shared_ptr<ListenerList> l) : list(std::move(l)) { ++list->callDepth; }
    ~Call() {
      if (--list->callDepth == 0) {
        list->listeners.remove_if([](const EventListener& listener) { return !listener.IsAlive(); });
      }
    }
  } call(found->second);
  for (auto at = call.list->listeners.begin(); at != call.list->listeners.end();) {
    const auto current = at++;  // what the last listener adds is called from the next event on
    const EventListener listener = *current;
    listener(event);
  }
}

void EventManager::Initialize(const std::shared_ptr<BrimObject>&) {
  TimeUtils::UpdateRecord("EventManager Initialize");
}

void EventManager::Reset() {
  TimeUtils::UpdateRecord("EventManager Reset");
  Release();
}

void EventManager::Release() {
  TimeUtils::UpdateRecord("EventManager Release");
  for (const auto& [type, list] : std::exchange(_eventDict, {})) {
    std::fill(list->listeners.begin(), list->listeners.end(), nullptr);  // a running call ends here
  }
}

void EventManager::DumpAllListeners() const {
  for (const auto& [type, list] : _eventDict) {
    std::string text = "event name : " + type + "\r\n";
    for (const EventListener& listener : list->listeners) {
      if (const auto target = listener.Owner()) {
        text += "target is " + TypeNameOf(*target) + "   " + TypeNameOf(*target) + "\r\n";
      }
    }
    NLogger::Error(text);
  }
}

}  // namespace Brimwork
