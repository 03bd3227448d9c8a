// CollectingMainUIMediator: the types of collections, each with its banner and how much of it is collected.
#include "data/config/collection.h"
#include "game/base/economy_events.h"
#include "game/base/module_refer.h"
#include "game/features/inventory/collections/collecting_module.h"
#include "game/features/inventory/collections/parameters.h"
#include "game/ui/hud_red_point_id.h"
#include "game/ui/kit.h"
#include "game/ui/red_point_badges.h"

// Shows the collection types as cards side by side, and a tap on a card opens the groups of its
// type. The window hands the config rows to its list whenever it is shown and whenever the
// player's goods change. Each card then asks CollectingModule for its progress and its points
// again, so nothing has to be kept in step between the two.
class CollectingMainSlotItem : public ListCell<CollectTypeConfigCell> {
 public:
  using Self = CollectingMainSlotItem;
  static void Describe(WindowDescription<Self>& cell) {
    cell.Size(392, 570);
    Pane card = cell.Card().Name("p_btn_function").OnClick(&Self::buttonFunctionCallBack).Spacing(10);
    card.Image(BIND(_banner)).Size(0, 430);
    card.Heading(BIND(_name)).Centered();
    card.Figure("treasure_egg_gathered", BIND(_count, "p_value_gathered"));
    card.Part(BIND(_point, "p_notification")).At(Edge::TopRight, {18, 18});
  }

 private:
  void OnFeed(const CollectTypeConfigCell& type) override {
    const auto& collecting = ModuleRefer::CollectingModule();
    _name->SetText(Utils::I18N(type.Name));
    ShowSprite(_banner, type.Banner);
    _count->SetText(collecting.GetGroupColletedByType(type.InternalId).Text());
    // Both numbers count things to do in the type's groups, not pieces: red for unlocking and
    // collecting, yellow for exchanging.
    const auto [red, yellow] = collecting.GetCollectingMainNotification(type.InternalId);
    _point->FeedData(HudPriorityPointId::ID_COLLECTING_MAIN, red, yellow, true);
  }
  void buttonFunctionCallBack() { Open<CollectingItemUIMediator>({.i_type = Item().InternalId}); }
  void Release() override {
    // The banner that OnFeed loaded is given back before the base class releases the cell.
    ReleaseSprite(_banner);
    ListCell::Release();
  }

  Ref<engine::Image> _banner;
  Ref<engine::Text> _name;
  Ref<engine::Text> _count;
  Ref<HudPriorityPoint> _point;
};

class CollectingMainUIMediator : public Window<> {
 public:
  using Self = CollectingMainUIMediator;
  static void Describe(WindowDescription<Self>& window) {
    window.Screen("treasure_egg_title");
    window.List<CollectingMainSlotItem>(BIND(_types)).Sideways();
  }

 private:
  // Only the listener is set up here; the first filling comes from OnShow.
  void OnOpen() override { Listen().Event<GoodsChangedEvent>(&Self::ListTypes); }
  /// Also on the way back from a type's window, where counts and points may have changed.
  void OnShow() override { ListTypes(); }
  // The rows are the same each time. Setting them again is what makes the cards read their counts
  // and points anew.
  void ListTypes() { _types->SetItems(ConfigRefer::CollectTypeConfig().Rows()); }

  Ref<TableView> _types;
};

REGISTER_PART(CollectingMainSlotItem);
REGISTER_WINDOW(CollectingMainUIMediator);
