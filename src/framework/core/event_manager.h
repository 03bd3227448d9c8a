// EventManager: the client's local event bus, keyed by texts. Listeners run inside TriggerEvent, in their
// order.
#pragma once

#include <list>
#include <memory>
#include <string>
#include <unordered_map>

#include "base/delegate.h"
#include "framework/core/manager.h"
#include "framework/core/singleton.h"

namespace Brimwork {

class IEvent {
 public:
  virtual ~IEvent() = default;
  virtual std::string GetEventType() const = 0;
};

using EventListener = Delegate<void(const IEvent&)>;

class EventManager : public Singleton<EventManager>, public IManager {
 public:
  /// A listener that is already there isn't added again.
  void AddListener(const std::string& eventType, const EventListener& listener);
  void RemoveListener(const std::string& eventType, const EventListener& listener);
  void TriggerEvent(const IEvent& event);

  void Initialize(const std::shared_ptr<BrimObject>& config) override;
  void Reset() override;
  void Release() override;
  void DumpAllListeners() const;

 private:
  struct Entry {
    EventListener listener;
    bool isRemoved = false;  // it leaves the list once no call runs
  };
  struct ListenerList {
    std::list<Entry> entries;
    int callDepth = 0;
    bool hasRemovals = false;

    std::list<Entry>::iterator Find(const EventListener& listener);
    void Remove(std::list<Entry>::iterator entry);
    void Unlink();
  };

  std::unordered_map<std::string, std::shared_ptr<ListenerList>> _eventDict;
};

/// Tells the event's listeners.
inline void RaiseEvent(const IEvent& event) {
  EventManager::Instance().TriggerEvent(event);
}

}  // namespace Brimwork
