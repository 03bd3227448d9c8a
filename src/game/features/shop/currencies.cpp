// Resources as means of payment.
#include "game/features/shop/currencies.h"

#include <stdexcept>
#include <string>

#include "data/config/resources.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/base/resource_constant.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/ui/messages.h"
#include "game/ui/shop_links.h"

namespace {

/// A resource; `_eventName` tells of changes of its amount.
class CurrencyBase : public ICurrency {
 public:
  // Keeps the pointers and not the characters, so both strings must outlive the object.
  CurrencyBase(const char* resource, const char* eventName) : _resource(resource), _eventName(eventName) {}

  // A resource that isn't configured has an empty icon name.
  std::string GetIcon() const override {
    const auto* resource = ConfigRefer::ResourceMainConfig().Find(_resource);
    return resource ? resource->Icon : "";
  }
  // Asked anew on each call, so an object that is kept for long doesn't show an old amount.
  int64_t GetValue() const override { return ModuleRefer::ResourceModule().GetResourceAmount(_resource); }
  std::string GetEventName() const override { return _eventName; }

 private:
  const char* _resource;
  const char* _eventName;
};

// The one currency here that can be topped up: a shortage leads to the shop.
class CurrencyDiamond : public CurrencyBase {
 public:
  CurrencyDiamond() : CurrencyBase(ResourceConstant::DIAMOND, EventConstant::DIAMOND_CHANGED) {}
  bool CanSupplements() const override { return true; }
  void OnSupplement() override { Utils::OpenIAPDefaultShop(); }
};

// Can't be topped up, so OnSupplement merely tells the player that there is too little.
class CurrencyDungeonCoin : public CurrencyBase {
 public:
  CurrencyDungeonCoin() : CurrencyBase(ResourceConstant::DUNGEON_COIN, EventConstant::DUNGEONCOIN_CHANGED) {}
  bool CanSupplements() const override { return false; }
  void OnSupplement() override { Toast("toast_dungeon_insufficient_serum"); }
};

// Like the dungeon coin, but it also answers true to IsContiuneChange.
class CurrencyBeastMine : public CurrencyBase {
 public:
  CurrencyBeastMine()
      : CurrencyBase(ResourceConstant::BEAST_MINE_COIN, EventConstant::BEAST_MINE_COIN_CHANGED) {}
  bool CanSupplements() const override { return false; }
  void OnSupplement() override { Toast("toast_hero_mine_insufficient_ore"); }
  bool IsContiuneChange() const override { return true; }
};

}  // namespace

// The id comes from the configuration by the resource's name, so it is known at run time only.
int32_t CurrencyType::Diamond() {
  return ConfigRefer::ResourceMainConfig().s2i(ResourceConstant::DIAMOND);
}

int32_t CurrencyType::DungeonCoin() {
  return ConfigRefer::ResourceMainConfig().s2i(ResourceConstant::DUNGEON_COIN);
}

int32_t CurrencyType::BeastMineCoin() {
  return ConfigRefer::ResourceMainConfig().s2i(ResourceConstant::BEAST_MINE_COIN);
}

// The ids aren't compile-time constants, which rules out a switch. Each call makes a new object. A
// further currency needs its class, its id function and a branch here, or it ends in the throw
// below, whose message is the bare id.
std::shared_ptr<ICurrency> CurrencyUtils::GetCurrency(int32_t currencyType) {
  if (currencyType == CurrencyType::Diamond()) {
    return std::make_shared<CurrencyDiamond>();
  }
  if (currencyType == CurrencyType::DungeonCoin()) {
    return std::make_shared<CurrencyDungeonCoin>();
  }
  if (currencyType == CurrencyType::BeastMineCoin()) {
    return std::make_shared<CurrencyBeastMine>();
  }
  throw std::invalid_argument(std::to_string(currencyType));
}
