// Prices, needs and the choice of amounts.
#include "data/config/resources.h"
#include "data/config/troops.h"
#include "game/features/shop/currencies.h"
#include "game/ui/base_slider_component.h"
#include "game/ui/costs/cost_button_component.h"
#include "game/ui/costs/currency_bar.h"
#include "game/ui/costs/resource_requirement_item.h"
#include "game/ui/costs/resource_select_cell.h"
#include "game/ui/icons/unit_cell.h"
#include "main/gallery/gallery_window.h"

// Shows price buttons, a currency bar, needed resources, an amount slider and a list of troops,
// each with sample numbers. Describe binds the widgets, and OnOpen feeds them once through the
// helpers AddPrice and AddTroops or directly. Touches come back through small handlers that show a
// toast with Say, so nothing is bought or dismissed.
class CostGallery : public GalleryWindow {
 public:
  using Self = CostGallery;

  static void Describe(WindowDescription<Self>& window) {
    window.FullScreen().Title("COSTS");
    Pane prices = window.Row();
    // A template for AddPrice, which shows a copy for each price.
    prices.Part(BIND(_price)).Hidden();
    prices.Part(BIND(_currency));
    prices.Part(BIND(_need));
    window.Part(BIND(_requirements));
    window.Part(BIND(_count));
    window.List<UnitCell>(BIND(_troops), 2);
  }

  void OnOpen(const std::shared_ptr<UIParameter>&) override {
    AddPrice({.text = "FINISH", .cost = 1200});
    AddPrice({.text = "SUMMON", .cost = 25'000, .lack = true});
    AddPrice({.text = "REFRESH", .isFree = true});
    _currency->FeedData(CurrencyUtils::Diamond());
    _need->FeedData(std::make_shared<ResourceSelectData>(Resource("resource_gold"), 5000));
    _requirements->AddRequirement(Resource("resource_energy"), 184'000, 1500);
    // The only one of the three whose first amount is the smaller: 1200 against 1500.
    _requirements->AddRequirement(Resource("resource_material"), 1200, 1500);
    _requirements->AddRequirement(Resource("resource_reservist"), 5000, 120);
    _count->Setup(150, 2000, 1);
    AddTroops("infantry_t1", 300, 1200);
    AddTroops("ranged_t2", 0, 250'000);
    AddTroops("cavalry_t3", 45, 45);
  }

 private:
  static int32_t Resource(const std::string& id) { return IdOf(ConfigRefer::ResourceMainConfig(), id); }

  // Takes the price by value, because it completes the icon and the handler before it moves the
  // whole into shared data for the button.
  void AddPrice(CostButtonComponent::Data price) {
    price.icon = "sp_icon_diamond";
    // Captures nothing: the text comes from the data that the button passes in, so it is still
    // right after price has been moved away.
    price.onClick = [](const CostButtonComponent::Data& clicked, engine::RectTransform&) {
      Say(clicked.text);
    };
    CopyOf(_price).FeedData(std::make_shared<CostButtonComponent::Data>(std::move(price)));
  }

  void AddTroops(const std::string& id, int64_t chosen, int64_t total) {
    const auto troops = std::make_shared<SoldierInfo>();
    troops->unitId = IdOf(ConfigRefer::UnitStatsConfig(), id);
    troops->selectedCount = chosen;
    troops->totalCount = total;
    troops->needDisplayCount = false;
    // Only troops of which some are left get the handlers and the dismiss button: 300 of 1200
    // does, 45 of 45 stays without.
    if (chosen < total) {
      troops->showDismissButton = true;
      troops->valueHandler = [](const UnitInfo& unit, int64_t count) {
        Say(Format("{0}: {1}", unit.GetName(), count));
      };
      troops->dismissHandler = [](int32_t) { Say("Dismissed"); };
    }
    _troops->addChild(troops);
  }

  Ref<CostButtonComponent> _price;
  Ref<CurrencyBar> _currency;
  Ref<ResourceSelectCell> _need;
  Ref<ResourceRequirementItem> _requirements;
  Ref<BaseSliderComponent> _count;
  Ref<TableView> _troops;
};

REGISTER_WINDOW(CostGallery);
