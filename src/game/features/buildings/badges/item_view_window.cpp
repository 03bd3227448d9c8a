// BuildingBadgeItemViewUIMediator: building by building, the badges that the player owns and those he can
// forge.
#include "data/city_constant.h"
#include "data/config/building_badge.h"
#include "data/config/building_type.h"
#include "game/base/economy_events.h"
#include "game/base/module_refer.h"
#include "game/features/buildings/badges/item_view_pages.h"
#include "game/features/buildings/badges/parameters.h"
#include "game/features/inventory/item_view/item_view_results.h"
#include "net/requests/building_badge.h"

// Connects the three pages with the answers of the server. The pages send the orders; this window
// hears the results, refreshes the lists and opens the result windows.
class BuildingBadgeItemViewUIMediator : public Window<std::optional<ItemViewParameter>> {
 public:
  using Self = BuildingBadgeItemViewUIMediator;
  static void Describe(WindowDescription<Self>& window);

  // Null while the left page has no chosen entry, so callers have to check.
  const BadgeInfoData* GetActiveLeftData() const { return _itemView->ActiveLeftItem().As<BadgeInfoData>(); }

 private:
  // The parameter is optional. When the window was opened without one the component gets null, so
  // that it can tell this from a default value.
  void OnOpen(const ItemViewParameter& given) override { _itemView->OnOpen(WasGiven() ? &given : nullptr); }
  void OnShow() override;
  void Refresh() { _itemView->Update(); }
  void OnBadgeActivate(bool ret, const BaseServiceResponse& response);
  void OnBadgeCompose(const BaseServiceResponse& response);
  void OnHandBookClick() { Open<BuildingBadgeHandbookUIMediator>(); }

  Ref<ItemViewComponent> _itemView;
};

REGISTER_WINDOW(BuildingBadgeItemViewUIMediator);

namespace {

/// The level that the badge had before; the requests of this window carry its item.
const BuildingBadgeMainConfigCell* FormerLevel(const BaseServiceResponse& response) {
  // Null when the request carried no item or the item is no badge; AnnounceUpgrade then opens
  // nothing.
  const auto* item = response.UserDataAs<int32_t>();
  return item ? ConfigRefer::BuildingBadgeMainConfig().GetBadgeMainConfigCellByItemId(*item) : nullptr;
}

void AnnounceUpgrade(const BaseServiceResponse& response) {
  if (const auto* former = FormerLevel(response)) {
    Open<ItemViewUpgradeUIMediator>(ItemViewResultParameter::Upgraded(*former));
  }
}

}  // namespace

// Defined here because the window class is known only in this file. The pages reach the chosen
// building through it without holding the window.
const BadgeInfoData* BadgeInfoData::GetActiveLeftData() {
  const auto* window = FindWindow<BuildingBadgeItemViewUIMediator>();
  return window ? window->GetActiveLeftData() : nullptr;
}

void BuildingBadgeItemViewUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("banner_title").Sample([] {
    return ItemViewParameter{.activeInternalId =
                                 ConfigRefer::BuildingTypeConfig().s2i(CityConstant::BARRACKS)};
  });
  window.Header()
      .Button("banner_showcase_button", &Self::OnHandBookClick)
      .Name("p_btn_handbook")
      .Size(170, 48);
  ItemViewComponent::DescribeIn<BuildingBadgeItemViewLeftPage, BuildingBadgeItemViewCenterPage,
                                BuildingBadgeItemViewRightPage>(window, BIND(_itemView, "p_content"));
  window.Text("banner_insert_tip").Name("p_text_discription_2").Centered().Small();
}

// An upgrade is heard twice: Success announces it, Answer refreshes the lists even if it failed. A
// refused upgrade thus opens no result window but still brings the lists up to date. Forging is
// heard only on success.
void BuildingBadgeItemViewUIMediator::OnShow() {
  Listeners& listen = ListenWhileShown();
  listen.Answer<BuildingBadgeActivateParameter>(&Self::OnBadgeActivate);
  listen.Success<BuildingBadgeComposeParameter>(&Self::OnBadgeCompose);
  listen.Success<BuildingBadgeUpgradeParameter>(&AnnounceUpgrade);
  listen.Success<BuildingBadgeUpgradeByBuildingParameter>(&AnnounceUpgrade);
  listen.Answer<BuildingBadgeUpgradeParameter>(&Self::Refresh);
  listen.Answer<BuildingBadgeUpgradeByBuildingParameter>(&Self::Refresh);
  listen.Answer<BuildingBadgeDecomposeParameter>(&Self::Refresh);
  listen.Answer<BuildingBadgeDecomposeOnBuildingParameter>(&Self::Refresh);
  listen.Answer<BuildingBadgeDisassembleParameter>(&Self::Refresh);
  listen.Answer<BuildingBadgeInlayParameter>(&Self::Refresh);
  listen.Answer<BuildingBadgeReplaceParameter>(&Self::Refresh);
  // Goods decide which drawings are marked as affordable, so the lists must follow changes that
  // come from elsewhere too.
  listen.Event<GoodsChangedEvent>(&Self::Refresh);
  // The listeners work only while the window is shown, so whatever changed before is caught up
  // with here.
  Refresh();
}

// The user data holds a different id for each request: here the drawing, in OnBadgeCompose the
// internal id of the badge, and in the upgrades the item. The refresh runs on failure as well.
void BuildingBadgeItemViewUIMediator::OnBadgeActivate(bool ret, const BaseServiceResponse& response) {
  const auto* drawing = response.UserDataAs<int32_t>();
  if (ret && drawing) {
    Open<ItemViewUnlockUIMediator>(ItemViewResultParameter::Activated(*drawing));
  }
  Refresh();
}

void BuildingBadgeItemViewUIMediator::OnBadgeCompose(const BaseServiceResponse& response) {
  const auto* badge = response.UserDataAs<int32_t>();
  if (const auto* made = badge ? ConfigRefer::BuildingBadgeMainConfig().Find(*badge) : nullptr) {
    // The refresh comes first so that the lists are filled again before ShowMade looks for the new
    // badge in them.
    Refresh();
    _itemView->ShowMade(*made);
  }
}
