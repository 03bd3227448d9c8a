// The registry of windows' mediators.
#include "framework/core/mediator_manager.h"

#include "framework/core/time_utils.h"

namespace Brimwork {

std::shared_ptr<IMediator> MediatorManager::RegisterMediator(std::shared_ptr<IMediator> mediator) {
  const auto [entry, isNew] = _mediatorDict.try_emplace(mediator->Name(), mediator);
  if (!isNew) {
    return entry->second;
  }
  mediator->OnRegister();
  return mediator;
}

std::shared_ptr<IMediator> MediatorManager::RemoveMediator(const std::string& mediatorName) {
  auto node = _mediatorDict.extract(mediatorName);
  if (node.empty()) {
    return nullptr;
  }
  node.mapped()->OnRemove();
  return node.mapped();
}

std::shared_ptr<IMediator> MediatorManager::RetrieveMediator(const std::string& mediatorName) const {
  const auto found = _mediatorDict.find(mediatorName);
  return found == _mediatorDict.end() ? nullptr : found->second;
}

void MediatorManager::Initialize(const std::shared_ptr<BrimObject>&) {
  TimeUtils::UpdateRecord("MediatorManager Initialize");
  _mediatorDict.clear();
}

void MediatorManager::Reset() {
  TimeUtils::UpdateRecord("MediatorManager Reset");
  Release();
}

void MediatorManager::Release() {
  TimeUtils::UpdateRecord("MediatorManager Release");
  for (const auto& [name, mediator] : std::exchange(_mediatorDict, {})) {
    mediator->Release();
  }
}

}  // namespace Brimwork
