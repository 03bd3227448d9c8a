/*
 * Borrows objects from the shared pool and remembers them, so that Release can give them all back.
 * Requests still under way are kept apart from objects that have arrived, and _waiting counts the
 * former.
 */
#include "game/features/march/units/march_pool.h"

#include "game/base/common_constant.h"

using Brimwork::GameObjectPool;

GameObjectPool& MarchPool::Shared() {
  return Brimwork::GameObjectPoolManager::Instance().GetPool(PoolUsage::MARCH);
}

void MarchPool::Borrow(const std::string& name, engine::Transform* parent, Arrival place) {
  const auto onArrival = [this, place, holder = Ref<engine::Transform>(parent)](engine::SceneObject* object,
                                                                                const std::any&) {
    --_waiting;
    // If the parent has gone in the meantime, the object goes straight back and `place` isn't
    // called.
    if (object && holder) {
      _objects.emplace_back(object);
      place(*object);
    } else {
      Shared().Destroy(object);
    }
  };
  // Counted before the request, because the arrival may run inside Create and count down.
  ++_waiting;
  Shared().AddRouteMapping(name, name);
  // Left to its usual pace of one new object a frame, the pool would let an army trickle in.
  constexpr bool AllAtOnce = true;
  if (auto request = Shared().Create(name, parent, onArrival, {}, 0, AllAtOnce)) {
    _requests.push_back(std::move(request));
  }
}

void MarchPool::Release() {
  CancelRequests();
  for (const auto& object : std::exchange(_objects, {})) {
    Shared().Destroy(object.Get());
  }
}

void MarchPool::CancelRequests() {
  for (const auto& request : std::exchange(_requests, {})) {
    request->cancel = true;
  }
  // Cancelled requests don't arrive to count themselves down.
  _waiting = 0;
}
