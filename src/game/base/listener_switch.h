// ListenerSwitch: one list of what an object listens to, for taking it up and for letting go.
//
//   void MarchModule::Listen(const ListenerSwitch& turn) {
//     turn.Event(EventConstant::LYR_RECONNECTED, To<&MarchModule::OnReload>(this));
//     turn.Change(DBRefer::MarchDatabase().OnBatchAdd, To<&MarchModule::OnMarchUpdate>(this));
//   }
//   void MarchModule::OnRegister() { Listen(ListenerSwitch::On); }
//   void MarchModule::OnRemove() { Listen(ListenerSwitch::Off); }
#pragma once

#include "framework/core/event_manager.h"
#include "framework/core/game_facade.h"
#include "framework/service/service_manager.h"

class ListenerSwitch {
 public:
  static const ListenerSwitch On;
  static const ListenerSwitch Off;

  void Event(const char* name, const EventListener& listener) const {
    EventManager& events = EventManager::Instance();
    _isOn ? events.AddListener(name, listener) : events.RemoveListener(name, listener);
  }
  /// Answers of the server, and its pushes.
  void Answer(const char* name, const ServiceResponseCallback& callback) const {
    ServiceManager& services = ServiceManager::Instance();
    _isOn ? services.AddResponseCallback(name, callback) : services.RemoveResponseCallback(name, callback);
  }
  /// Time, as often as the ticker's kind asks for.
  void Ticker(ITicker* ticker) const {
    GameFacade& facade = GameFacade::Instance();
    _isOn ? facade.AddTicker(ticker) : facade.RemoveTicker(ticker);
  }
  /// A signal, such as those of the databases.
  template <class S, class L>
  void Change(S& signal, const L& listener) const {
    _isOn ? signal.Add(listener) : signal.Remove(listener);
  }

 private:
  explicit constexpr ListenerSwitch(bool isOn) : _isOn(isOn) {}
  bool _isOn;
};

inline constexpr ListenerSwitch ListenerSwitch::On(true);
inline constexpr ListenerSwitch ListenerSwitch::Off(false);
