// Resources as means of payment.
#include "game/features/shop/currencies.h"

#include <array>
#include <stdexcept>
#include <string>

#include "data/config/resources.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/base/resource_constant.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/ui/shop_links.h"
#include "game/ui/toast_module.h"
#include "util/localization/i18n.h"

namespace {

struct Kind {
  const char* resource;
  const char* event;      // tells of changes
  const char* lackToast;  // none: more can be bought
  bool growsByItself = false;
};

constexpr std::array<Kind, 3> kKinds{{
    {ResourceConstant::DIAMOND, EventConstant::DIAMOND_CHANGED, nullptr},
    {ResourceConstant::DUNGEON_COIN, "dungeoncoin_changed", "toast_dungeon_insufficient_serum"},
    {ResourceConstant::BEAST_MINE_COIN, EventConstant::BEAST_MINE_COIN_CHANGED,
     "toast_hero_mine_insufficient_ore", true},
}};

class ResourceCurrency : public ICurrency {
 public:
  explicit ResourceCurrency(const Kind& kind) : _kind(kind) {}

  std::string GetIcon() const override {
    const auto* resource = ConfigRefer::ResourceMainConfig().Find(_kind.resource);
    return resource ? resource->Icon : "";
  }
  int64_t GetValue() const override {
    return ModuleRefer::ResourceModule().GetResourceAmount(_kind.resource);
  }
  std::string GetEventName() const override { return _kind.event; }
  bool CanSupplements() const override { return _kind.lackToast == nullptr; }
  bool IsContiuneChange() const override { return _kind.growsByItself; }
  void OnSupplement() override {
    if (CanSupplements()) {
      Utils::OpenIAPDefaultShop();
    } else {
      ModuleRefer::ToastModule().AddSimpleToast(Utils::I18N(_kind.lackToast));
    }
  }

 private:
  const Kind& _kind;
};

}  // namespace

int32_t CurrencyType::Diamond() {
  return ConfigRefer::ResourceMainConfig().s2i(ResourceConstant::DIAMOND);
}

int32_t CurrencyType::DungeonCoin() {
  return ConfigRefer::ResourceMainConfig().s2i(ResourceConstant::DUNGEON_COIN);
}

int32_t CurrencyType::BeastMineCoin() {
  return ConfigRefer::ResourceMainConfig().s2i(ResourceConstant::BEAST_MINE_COIN);
}

std::shared_ptr<ICurrency> CurrencyUtils::GetCurrency(int32_t currencyType) {
  const std::string resource = ConfigRefer::ResourceMainConfig().i2s(currencyType);
  for (const Kind& kind : kKinds) {
    if (resource == kind.resource) {
      return std::make_shared<ResourceCurrency>(kind);
    }
  }
  throw std::invalid_argument(std::to_string(currencyType));
}
