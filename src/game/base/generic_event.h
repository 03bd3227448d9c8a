// GenericEvent: an event that carries its name and, where the raiser likes, one loose value.
// The typed events stand beside it by theme; these are their bases.
#pragma once

#include <any>
#include <string>
#include <utility>

#include "framework/core/event_manager.h"

/// An event whose name its raiser gives.
class GivenNameEvent : public Brimwork::IEvent {
 public:
  explicit GivenNameEvent(std::string type) : _type(std::move(type)) {}
  std::string GetEventType() const override { return _type; }

 private:
  std::string _type;
};

/// An event of a class with one fixed name, its constant NAME.
template <class Event, class Base = Brimwork::IEvent>
class NamedEvent : public Base {
 public:
  using Base::Base;
  std::string GetEventType() const override { return Event::NAME; }
};

/// Its names stand in event_constant.h.
class GenericEvent : public GivenNameEvent {
 public:
  using GivenNameEvent::GivenNameEvent;
  GenericEvent(std::string type, std::any data)
      : GivenNameEvent(std::move(type)), userData(std::move(data)) {}

  std::any userData;
};

/// Tells the listeners of an event that is only a name, and perhaps a value.
inline void RaiseEvent(std::string name, std::any data = {}) {
  Brimwork::EventManager::Instance().TriggerEvent(GenericEvent(std::move(name), std::move(data)));
}
