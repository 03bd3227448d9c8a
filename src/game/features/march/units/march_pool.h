// MarchPool: what one owner has borrowed from the pool "march", or is still waiting for.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "framework/assets/game_object_pool.h"

class MarchPool {
 public:
  using Arrival = std::function<void(engine::SceneObject& object)>;

  MarchPool() = default;
  MarchPool(const MarchPool&) = delete;
  ~MarchPool() { CancelRequests(); }

  static Brimwork::GameObjectPool& Shared();

  /// `place` may run at once. It never runs after Release, nor when the template or the parent is missing.
  void Borrow(const std::string& name, engine::Transform* parent, Arrival place);
  /// Gives everything back.
  void Release();

  const std::vector<Ref<engine::SceneObject>>& Objects() const { return _objects; }
  bool IsWaitingOrFilled() const { return _waiting > 0 || !_objects.empty(); }

 private:
  void CancelRequests();

  std::vector<std::shared_ptr<Brimwork::GameObjectRequest>> _requests;
  std::vector<Ref<engine::SceneObject>> _objects;
  int _waiting = 0;
};
