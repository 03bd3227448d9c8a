// ModuleManager: the game's feature modules by type, made when they are first asked for.
#pragma once

#include <memory>
#include <typeindex>
#include <typeinfo>
#include <unordered_map>
#include <vector>

#include "framework/core/listeners.h"
#include "framework/core/manager.h"
#include "framework/core/singleton.h"

namespace Brimwork {

class IModule : public virtual IObject {
 public:
  /// The module is in the registry: it adds its listeners and tickers.
  virtual void OnRegister() = 0;
  /// The module has left the registry: it takes them away.
  virtual void OnRemove() = 0;
};

class BaseModule : public BrimObject, public IModule {
 public:
  void Release() override {}
  void OnRegister() override {}
  void OnRemove() override {}

  /// What the module listens to until it leaves the registry.
  Listeners& Listen() { return _listeners; }

 private:
  Listeners _listeners{this};
};

class ModuleManager : public Singleton<ModuleManager>, public IManager {
 public:
  template <class T>
  T& RetrieveModule() {
    const auto found = Find(typeid(T));
    return found ? static_cast<T&>(*found) : RegisterModule<T>();
  }

  /// Throws when a module of that type is registered.
  template <class T>
  T& RegisterModule() {
    CheckIsNew(typeid(T));
    const auto module = std::make_shared<T>();
    RegisterModule(module);
    return *module;
  }

  void RegisterModule(std::shared_ptr<BaseModule> module);
  /// The module of exactly that type, or none.
  std::shared_ptr<BaseModule> RetrieveModule(const std::type_info& type) const { return Shared(Find(type)); }
  std::shared_ptr<BaseModule> RemoveModule(std::type_index type);

  void Initialize(const std::shared_ptr<BrimObject>& config) override;
  void Reset() override;
  void Release() override;

 private:
  BaseModule* Find(const std::type_info& type) const {
    const auto found = _moduleDict.find(type);
    return found == _moduleDict.end() ? nullptr : found->second.get();
  }
  void CheckIsNew(const std::type_info& type) const;

  std::unordered_map<std::type_index, std::shared_ptr<BaseModule>> _moduleDict;
  std::vector<std::type_index> _order;  // as registered, which is how they are removed
};

}  // namespace Brimwork
