// MediatorManager: the mediators of open windows by name.
#pragma once

#include <map>
#include <memory>
#include <string>

#include "framework/core/manager.h"
#include "framework/core/singleton.h"

namespace Brimwork {

class IMediator : public virtual IObject {
 public:
  virtual std::string Name() const = 0;
  virtual void OnRegister() = 0;
  virtual void OnRemove() = 0;
};

class MediatorManager : public Singleton<MediatorManager>, public IManager {
 public:
  /// Returns the mediator that holds the name: this one, or the one that was there before.
  std::shared_ptr<IMediator> RegisterMediator(std::shared_ptr<IMediator> mediator);
  std::shared_ptr<IMediator> RemoveMediator(const std::string& mediatorName);
  std::shared_ptr<IMediator> RetrieveMediator(const std::string& mediatorName) const;

  void Initialize(const std::shared_ptr<BrimObject>& config) override;
  void Reset() override;
  void Release() override;

 private:
  std::map<std::string, std::shared_ptr<IMediator>> _mediatorDict;
};

}  // namespace Brimwork
