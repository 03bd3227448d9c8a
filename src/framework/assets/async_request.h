// AsyncRequestManager: asks every load that is under way once a frame whether it is done.
#pragma once

#include <memory>
#include <vector>

#include "base/delegate.h"
#include "engine/assets/asset_store.h"
#include "framework/core/singleton.h"
#include "framework/core/ticker.h"

namespace Brimwork {

class AsyncRequestBase {
 public:
  virtual ~AsyncRequestBase() = default;
  /// True once the operation is done; then its handler has run.
  virtual bool CheckComplete() = 0;
  bool NeedRemove() const { return _needRemove; }

 protected:
  bool _needRemove = false;
};

/// `T` is an operation of the engine with IsDone().
template <class T>
class AsyncRequest : public AsyncRequestBase {
 public:
  using Handler = Delegate<void(T& request)>;

  static std::shared_ptr<AsyncRequest> Create(std::shared_ptr<T> request, Handler handler) {
    auto created = std::make_shared<AsyncRequest>();
    created->request = std::move(request);
    created->completeHandler = std::move(handler);
    return created;
  }

  bool CheckComplete() override {
    if (!request->IsDone()) {
      return false;
    }
    _needRemove = true;
    completeHandler(*request);
    return true;
  }

 private:
  std::shared_ptr<T> request;
  Handler completeHandler;
};

class AsyncRequestManager : public Singleton<AsyncRequestManager>, public ITicker {
 public:
  /// A request that a handler adds is first asked in the next frame.
  void AddTask(std::shared_ptr<AsyncRequestBase> request);
  void Tick(float delta) override;

 private:
  std::vector<std::shared_ptr<AsyncRequestBase>> _allTask;
};

}  // namespace Brimwork
