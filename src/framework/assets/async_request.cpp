// Polling the loads that are under way.
#include "framework/assets/async_request.h"

#include "framework/core/game_facade.h"

namespace Brimwork {

void AsyncRequestManager::AddTask(std::shared_ptr<AsyncRequestBase> request) {
  // The facade may have lost its tickers; adding twice changes nothing.
  GameFacade::Instance().AddTicker(this);
  _allTask.push_back(std::move(request));
}

void AsyncRequestManager::Tick(float) {
  const size_t count = _allTask.size();  // handlers may add more
  for (size_t i = 0; i < count; ++i) {
    const std::shared_ptr<AsyncRequestBase> task = _allTask[i];
    if (!task->NeedRemove()) {
      task->CheckComplete();
    }
  }
  std::erase_if(_allTask, [](const auto& task) { return task->NeedRemove(); });
}

}  // namespace Brimwork
