// DailyPackageUIMediator: the packages of the day, and the hot sale beside them.
#include "game/base/economy_events.h"
#include "game/base/event_constant.h"
#include "game/features/daily/packages/daily_package_page.h"
#include "game/features/daily/packages/hot_sale_page.h"
#include "game/features/daily/packages/parameters.h"

// Holds two tabs, the daily packages and the hot sale, and passes events and ticks on to the page
// that needs them. The daily page listens for its own updates, whereas the hot page is driven from
// here: entered when its tab is chosen, then redrawn on shop changes and ticked each second while
// it is the current tab. The window closes itself when the daily offer is reported as not open.
class DailyPackageUIMediator : public Window<DailyPackageParameter> {
 public:
  using Self = DailyPackageUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  using TabType = DailyPackageParameter::TabType;

  void OnOpen(const DailyPackageParameter& given) override;
  void OnToggleValueChanged(int index);
  void OnShopChanged();
  void Tick();

  Ref<TabPages> _toggleButtonList;
  Ref<DailyPackageComponent> _dailyComponent;
  Ref<DailyPackageHotComponent> _hotComponent;
  TabType _tabType = TabType::Daily;
};

REGISTER_WINDOW(DailyPackageUIMediator);

void DailyPackageUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("id_uppercase_iap_packs").Sample([] { return DailyPackageParameter{}; });
  Pane tabs = window.Tabs(BIND(_toggleButtonList, "p_toggle_group"), &Self::OnToggleValueChanged);
  tabs.Page("id_uppercase_daily_deals").Part(BIND(_dailyComponent, "p_content_1")).Grow();
  tabs.Page("iap_hot_sale").Part(BIND(_hotComponent, "p_content_2")).Grow();
}

void DailyPackageUIMediator::OnOpen(const DailyPackageParameter& given) {
  Listen().Event(EventConstant::DAILY_IAP_NOT_OPEN, &Self::CloseSelf);
  Listen().Event<ShopChangedEvent>(&Self::OnShopChanged);
  Listen().EverySecond(&Self::Tick);
  _toggleButtonList->Select(given.tab);
}

void DailyPackageUIMediator::OnToggleValueChanged(int index) {
  // The page index is cast straight to TabType, so Describe must add the pages in the order of
  // that enum's values.
  _tabType = static_cast<TabType>(index);
  if (_tabType == TabType::Hot) {
    _hotComponent->Enter();
  }
}

void DailyPackageUIMediator::OnShopChanged() {
  // A change that comes while the daily tab is shown can be skipped, because Enter reads the
  // shop's goods again when the player switches over.
  if (_tabType == TabType::Hot) {
    _hotComponent->ShowGoods();
  }
}

void DailyPackageUIMediator::Tick() {
  if (_tabType == TabType::Hot) {
    _hotComponent->Tick();
  }
}
