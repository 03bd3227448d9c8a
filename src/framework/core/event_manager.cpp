// The event bus walks the live list: listeners may come and go while they are called.
#include "framework/core/event_manager.h"

#include <algorithm>

#include "base/type_name.h"
#include "framework/core/n_logger.h"
#include "framework/core/time_utils.h"

namespace Brimwork {

// Delivers events to listeners by type, and lets them add, remove or trigger again during a call.
// Removing only marks an entry; Unlink erases marked ones once callDepth is back at 0, so the
// iterators of running calls stay valid. Find skips marked entries, so a listener removed during a
// call can be added again and then stands at the end.
std::list<EventManager::Entry>::iterator EventManager::ListenerList::Find(const EventListener& listener) {
  return std::find_if(entries.begin(), entries.end(), [&listener](const Entry& entry) {
    return !entry.isRemoved && entry.listener == listener;
  });
}

void EventManager::ListenerList::Remove(std::list<Entry>::iterator entry) {
  entry->isRemoved = true;
  hasRemovals = true;
  Unlink();
}

void EventManager::ListenerList::Unlink() {
  if (callDepth == 0 && hasRemovals) {
    entries.remove_if([](const Entry& entry) { return entry.isRemoved; });
    hasRemovals = false;
  }
}

void EventManager::AddListener(const std::string& eventType, const EventListener& listener) {
  if (!listener) {
    return;
  }
  auto& list = _eventDict[eventType];
  if (!list) {
    list = std::make_shared<ListenerList>();
  }
  for (Entry& entry : list->entries) {  // listeners whose objects are gone make room for new ones
    entry.isRemoved = entry.isRemoved || !entry.listener.IsAlive();
    list->hasRemovals = list->hasRemovals || entry.isRemoved;
  }
  // Does nothing while this list is being called; the marks then wait for the end of that call.
  list->Unlink();
  if (list->Find(listener) == list->entries.end()) {
    list->entries.push_back({listener});
    list->entries.back().listener.MarkAsListener(eventType);
  }
}

void EventManager::RemoveListener(const std::string& eventType, const EventListener& listener) {
  const auto found = _eventDict.find(eventType);
  if (!listener || found == _eventDict.end()) {
    return;
  }
  if (const auto entry = found->second->Find(listener); entry != found->second->entries.end()) {
    found->second->Remove(entry);
  }
}

void EventManager::TriggerEvent(const IEvent& event) {
  const auto found = _eventDict.find(event.GetEventType());
  if (found == _eventDict.end()) {
    return;
  }
  struct Call {  // also ends when a listener throws
    // Shared, so that the list outlives a Release from inside a listener.
    std::shared_ptr<ListenerList> list;
    // Nested events of the same type raise the depth further, and only the outermost end erases
    // entries.
    explicit Call(std::shared_ptr<ListenerList> l) : list(std::move(l)) { ++list->callDepth; }
    ~Call() {
      --list->callDepth;
      list->Unlink();
    }
  } call(found->second);
  for (auto at = call.list->entries.begin(); at != call.list->entries.end();) {
    // The iterator moves on before the call. Of two listeners, what the first adds is still called
    // in this event; what the second adds is not, as the iterator is already at the end.
    const Entry& entry = *at++;  // what the last listener adds is called from the next event on
    if (!entry.isRemoved) {
      entry.listener(event);
    }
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
  // The dictionary is emptied first. A running call holds its own pointer to the list, finds the
  // remaining entries marked and skips them.
  for (const auto& [type, list] : std::exchange(_eventDict, {})) {
    for (Entry& entry : list->entries) {
      entry.isRemoved = true;  // a running call ends here
    }
  }
}

void EventManager::DumpAllListeners() const {
  for (const auto& [type, list] : _eventDict) {
    std::string text = "event name : " + type + "\r\n";
    for (const Entry& entry : list->entries) {
      // Without an owner to name, only the function is listed.
      if (const auto target = entry.listener.Owner()) {
        text += "target is " + TypeNameOf(*target) + "   " + TypeNameOf(*target);
      }
      text += "function is " + TypeName(*entry.listener.Function()) + "\r\n";
    }
    NLogger::Error(text);
  }
}

}  // namespace Brimwork
