// The base of the processors that carry requests: a queue of what waits, a queue of what was answered, and a
// tick. Everything here runs on the main thread.
#pragma once

#include <deque>
#include <memory>
#include <utility>

#include "framework/core/game_facade.h"
#include "framework/service/request_strategy.h"

namespace Brimwork {

template <class TRequest, class TResponse>
class BaseServiceProcessor : public BrimObject, public ITicker {
 public:
  virtual void Initialize() { GameFacade::Instance().AddTicker(this); }
  virtual void InsertRequest(std::shared_ptr<TRequest> request) {
    _requestQueue.push_back(std::move(request));
  }
  virtual void Reset() {
    _requestQueue.clear();
    _responseQueue.clear();
  }
  void Release() override { GameFacade::Instance().RemoveTicker(this); }

  void InsertResponse(TResponse response) { _responseQueue.push_back(std::move(response)); }
  void SetRequestStrategy(std::shared_ptr<IRequestStrategy> strategy) {
    _requestStrategy = std::move(strategy);
  }

 protected:
  /// Takes the oldest entry out before it is worked on, since its listeners may bring new ones.
  template <class T>
  static T TakeFirst(std::deque<T>& queue) {
    T first = std::move(queue.front());
    queue.pop_front();
    return first;
  }

  std::deque<std::shared_ptr<TRequest>> _requestQueue;
  std::deque<TResponse> _responseQueue;
  std::shared_ptr<IRequestStrategy> _requestStrategy;
};

}  // namespace Brimwork
