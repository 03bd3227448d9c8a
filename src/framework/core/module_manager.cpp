// The registry of feature modules.
#include "framework/core/module_manager.h"

#include <stdexcept>

#include "base/type_name.h"
#include "framework/core/n_logger.h"
#include "framework/core/time_utils.h"

namespace Brimwork {

void ModuleManager::CheckIsNew(const std::type_info& type) const {
  if (Find(type) != nullptr) {
    throw std::logic_error(TypeName(type) + " has been registered.");
  }
}

void ModuleManager::RegisterModule(std::shared_ptr<BaseModule> module) {
  const std::type_info& type = typeid(*module);
  if (!_moduleDict.try_emplace(type, module).second) {
    NLogger::Error("already exist module with name {0}", TypeName(type));
    return;
  }
  _order.emplace_back(type);
  module->OnRegister();
}

std::shared_ptr<BaseModule> ModuleManager::RemoveModule(std::type_index type) {
  const auto found = _moduleDict.find(type);
  if (found == _moduleDict.end()) {
    return nullptr;
  }
  const std::shared_ptr<BaseModule> module = found->second;
  _moduleDict.erase(found);
  std::erase(_order, type);
  module->Listen().End();
  module->OnRemove();
  return module;
}

void ModuleManager::Initialize(const std::shared_ptr<BrimObject>&) {
  TimeUtils::UpdateRecord("ModuleManager Initialize");
}

void ModuleManager::Reset() {
  TimeUtils::UpdateRecord("ModuleManager Reset");
  Release();
}

void ModuleManager::Release() {
  TimeUtils::UpdateRecord("ModuleManager Release");
  for (const std::type_index type : std::vector(_order)) {
    RemoveModule(type);
  }
  _moduleDict.clear();
  _order.clear();
}

}  // namespace Brimwork
