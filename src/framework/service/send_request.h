// SendRequest: one line for a request, its lock and what follows it.
//
//   SendRequest(CityCancelTrainParameter(slotId), _buttonConfirm);
//   SendRequest(CityCancelTrainParameter(slotId), Lockable::Screen()).Then(this, &Self::CloseSelf);
#pragma once

#include <any>
#include <memory>

#include "engine/scene/transform.h"
#include "framework/core/listeners.h"
#include "framework/service/service_manager.h"

namespace Brimwork {

/// What takes no touches while a request is under way: nothing, any widget, or the whole screen.
class Lockable {
 public:
  Lockable() = default;
  Lockable(std::nullptr_t) {}
  Lockable(const engine::Component* widget) : Lockable(widget ? &widget->Object() : nullptr) {}
  Lockable(engine::SceneObject* object) : _rect(object ? engine::RectOf(*object) : nullptr) {}
  template <class T>
  Lockable(const Ref<T>& widget) : Lockable(widget.Get()) {}
  static Lockable Screen();

  /// As the service manager takes them.
  Lockables All() const;

 private:
  Ref<engine::RectTransform> _rect;
  bool _isScreen = false;
};

/// Marks a request that waits for its turn, on its way to the service manager, which hands on only what the
/// mark holds.
struct RequestInTurn {
  std::any userData;
  bool isQuiet = false;
};

class SentRequest {
 public:
  SentRequest(std::shared_ptr<BaseServiceParameter> request, const Lockable& lockable, std::any userData);

  /// Ignored if the same command with the same arguments is under way; no handler is called then.
  ServiceResult Result() const { return _result; }

  /// When the server has agreed to this very request, if the owner still lives: (const BaseServiceResponse&).
  template <class Handler>
  const SentRequest& Then(Managed* owner, Handler handler) const {
    return Await(true, Weakly<const BaseServiceResponse&>(owner, std::move(handler)));
  }
  /// When it has refused. The player is told why in any case.
  template <class Handler>
  const SentRequest& Else(Managed* owner, Handler handler) const {
    return Await(false, Weakly<const BaseServiceResponse&>(owner, std::move(handler)));
  }

 private:
  const SentRequest& Await(bool wanted, Delegate<void(const BaseServiceResponse&)> handler) const;

  std::shared_ptr<BaseServiceParameter> _request;
  ServiceResult _result;
};

/// Commands go out one at a time, in the order of the player's taps, with what he saw then: however slow the
/// connection, none is lost.
template <std::derived_from<BaseServiceParameter> Request>
SentRequest SendRequest(Request request, const Lockable& lockable = {}, std::any userData = {}) {
  return {std::make_shared<Request>(std::move(request)), lockable, std::move(userData)};
}

}  // namespace Brimwork
