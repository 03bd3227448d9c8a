/*
 * Lists the player's badges on the right and raises the chosen one by one level from the panel on
 * the left. A cell that is switched on reports its badge through OnBuildingBadgeItemClicked, and
 * the page keeps it as _activeEnhanceItem. After an order the list is built anew, so a badge is
 * found again by its item id together with its slot. Raising changes the item id, which is why
 * ShowRaised has to know the new one.
 */
#include "game/features/buildings/badges/enhance_page.h"

#include "data/config/building_badge.h"
#include "data/db/city_tile.h"
#include "data/db/package.h"
#include "framework/core/n_logger.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/ui/do_when_free.h"
#include "game/ui/icons/icon_choice_cell.h"
#include "game/ui/sound_when_done.h"
#include "net/requests/building_badge.h"
#include "util/ui/ui_extension.h"

REGISTER_PART(BuildingBadgeEnhanceRightInfo);
REGISTER_PART(BuildingBadgeEnhanceComponent);

// A cell of the list that holds its badge and tells the page when it is switched on.
class BuildingBadgeEnhanceItemCell : public IconChoiceCell {
 public:
  using Self = BuildingBadgeEnhanceItemCell;
  using Action = Delegate<void(const std::shared_ptr<BadgeItem>&)>;
  static void Describe(WindowDescription<Self>& cell) { cell.Base<IconChoiceCell>(); }

  void Show(std::shared_ptr<BadgeItem> badge, Action onChosen) {
    _badge = std::move(badge);
    _onChosen = std::move(onChosen);
    ShowIcon(_badge->IsInUsed() ? IconOf::Item(_badge->ItemId, Utils::I18N("banner_in_use"))
                                : IconOf::Item(_badge->ItemId, _badge->Quantity));
    ShowFocus(false);
  }

 private:
  void OnToggleValueChanged() override {
    // Going off is ignored: the cell that goes on in its place reports the new choice.
    if (toggle->IsOn()) {
      _onChosen(_badge);
    }
  }

  std::shared_ptr<BadgeItem> _badge;
  Action _onChosen;
};
REGISTER_PART(BuildingBadgeEnhanceItemCell);

namespace {

// 0 stands for the bag. Together with the item id this tells a worn badge from the same badge in
// the bag, such as item 7 in slot 2 from item 7 in slot 0.
int32_t SlotOf(const BadgeItem& badge) {
  return badge.InCityTitle ? badge.InCityTitle->i_slot : 0;
}

}  // namespace

// ---- The list ----

void BuildingBadgeEnhanceRightInfo::Describe(WindowDescription<Self>& info) {
  info.Part(BIND(_badgeGroupToggles));
  info.Scroll(BIND(_scrollView))
      .With<engine::ToggleGroup>()
      .Repeat<BuildingBadgeEnhanceItemCell>(BIND(_badgetable, "p_badge_table"), 6)
      .Empty("banner_inserted_none_tip");
}

void BuildingBadgeEnhanceRightInfo::OnBound() {
  _scrollView->movementType = engine::ScrollView::MovementType::Clamped;  // it stays where it is scrolled to
  Listen().On(_badgeGroupToggles->onChosen, [this] { ShowBadges({}); });
}

void BuildingBadgeEnhanceRightInfo::OnFrame() {
  // Setting isDebug rebuilds the list once in the next frame, and the flag drops back at once.
  if (std::exchange(isDebug, false)) {
    ShowBadges({});
  }
}

void BuildingBadgeEnhanceRightInfo::SetToggleBadgeActive(const Data& wanted) {
  if (GetActiveBadgeTypeEnum() != wanted.type) {
    // Changing the kind makes the filter's handler list it with no wanted badge, so the call below
    // has to come afterwards to set the right focus.
    _badgeGroupToggles->Select(wanted.type);
  }
  ShowBadges(wanted.defaultSelectBadge);
}

void BuildingBadgeEnhanceRightInfo::ShowBadges(const ActiveBadge& wanted) {
  NLogger::LogChannel(BuildingBadgeModule::ChanelName, "the enhance item is refresh");
  _badgetable->Clear();
  BuildingBadgeEnhanceItemCell* chosen = nullptr;
  bool isFound = false;
  for (const auto& row : ModuleRefer::BuildingBadgeModule().AllBadges(GetActiveBadgeTypeEnum(), true)) {
    const auto badge = std::make_shared<BadgeItem>(*row);
    auto& cell = _badgetable->Add<BuildingBadgeEnhanceItemCell>();
    cell.Show(badge, Weakly<const std::shared_ptr<BadgeItem>&>(
                         this, [this](const auto& clicked) { OnBuildingBadgeItemClicked(clicked); }));
    const bool isWanted = badge->ItemId == wanted.activeItem && SlotOf(*badge) == wanted.slot;
    // The first row is the fallback, the first match replaces it, and later matches are ignored.
    // With rows A, B, C and B wanted, chosen goes from A to B and stays there; if the wanted badge
    // is gone, A is kept.
    if (!chosen || (isWanted && !isFound)) {
      chosen = &cell;
    }
    isFound = isFound || isWanted;
  }
  if (chosen) {
    // Focus is given after the loop, so that the page hears of one badge and not of the fallback
    // first. With no rows at all it is told null, and shows the empty notice instead of the panel.
    chosen->SetFocus(true);
    UIExtension::CenterOn(*_scrollView, *engine::RectOf(chosen->Object()), 1);
  } else {
    OnBuildingBadgeItemClicked(nullptr);
  }
}

// ---- The page ----

void BuildingBadgeEnhanceComponent::Describe(WindowDescription<Self>& page) {
  auto [left, right] = page.Columns(5, 7);
  left.Part(BIND(_leftInfo)).Grow();
  left.Card(BIND(_noEmptyObj)).Centered().Paragraph("banner_inserted_none_tip");
  right.Part(BIND(_rightInfo)).Grow();
  right.Text("banner_upgrade_tip").Centered().Small();
}

void BuildingBadgeEnhanceComponent::OnBound() {
  Listen().On(_rightInfo->OnBuildingBadgeItemClicked, &Self::OnBadgeChosen);
  Listen().On(_leftInfo->onEnhanceClick, &Self::OnEnhance);
  // Of orders that were given before the page was opened.
  Listen().Success<BuildingBadgeUpgradeParameter>(&Self::ShowAgain);
  Listen().Success<BuildingBadgeUpgradeByBuildingParameter>(&Self::ShowAgain);
  Listen().Success<BuildingBadgeReplaceParameter>(&Self::ShowAgain);
  Listen().Success<BuildingBadgeDisassembleParameter>(&Self::ShowAgain);
  Listen().Success<BuildingBadgeInlayParameter>(&Self::ShowAgain);
  Listen().Success<BuildingBadgeDecomposeParameter>(&Self::ShowAgain);
  Listen().Success<BuildingBadgeDecomposeOnBuildingParameter>(&Self::ShowAgain);
  Listen().Success<BuildingBadgeComposeParameter>(&Self::ShowAgain);
}

void BuildingBadgeEnhanceComponent::OnBadgeChosen(const std::shared_ptr<BadgeItem>& badge) {
  _activeEnhanceItem = badge;
  SetVisible(_leftInfo, badge != nullptr);
  SetVisible(_noEmptyObj, badge == nullptr);
  if (badge) {
    _leftInfo->Feed(badge);
  }
}

void BuildingBadgeEnhanceComponent::OnEnhance() {
  // Kept apart from _activeEnhanceItem, since the player may choose another badge while this order
  // waits for the button to be free.
  const auto badge = _activeEnhanceItem;
  if (badge == nullptr || badge->Row() == nullptr) {
    return;
  }
  if (badge->IsInUsed()) {
    DoWhenFree(*Object().GetInParents<UIMediator>(true), _leftInfo->EnhanceButton(),
               Weakly(this, [this, badge] { Enhance(badge); }));
  } else {
    Enhance(badge);  // ordered twice, it is raised once
  }
}

void BuildingBadgeEnhanceComponent::Enhance(const std::shared_ptr<BadgeItem>& badge) {
  BuildingBadgeModule& badges = ModuleRefer::BuildingBadgeModule();
  // The wait can outlast a replacement in the building. The upgrade names only the slot, so
  // without this check it would raise whichever badge sits there now.
  if (badge->IsInUsed() && badges.GetItemIdByCityTileSlotId(SlotOf(*badge)) != badge->ItemId) {
    Toast("toast_offer_changed");  // the building has another one by now
    ShowRaised(*badge, badge->ItemId);
    return;
  }
  const auto& button = _leftInfo->EnhanceButton();
  const SentRequest request = badge->IsInUsed()
                                  ? badges.SendBadgeUpgradeByBuilding(SlotOf(*badge), 1, 0, button)
                                  : badges.SendBadgeUpgrade(badge->ItemId, 1, 0, button);
  // Keeps ShowAgain away while the page's own order is under way, as it would look for the old
  // item id. ShowRaised clears the flag on success and on failure.
  _isEnhancing = request.Result() == ServiceResult::Sent;
  // Next is read from the old row now and becomes the item to look for on success; on failure the
  // badge keeps its id.
  PlayWhenDone(PrefabPathConstant::SFX_ARMORY_CHIP_UPGRADE, request)
      .Then(this, [this, badge, next = badge->Row()->Next] { ShowRaised(*badge, next); })
      .Else(this, [this, badge] { ShowRaised(*badge, badge->ItemId); });
}

void BuildingBadgeEnhanceComponent::ShowAgain() {
  // A hidden page doesn't rebuild its list for orders given elsewhere.
  if (_isEnhancing || !Object().ActiveInHierarchy()) {
    return;
  }
  if (_activeEnhanceItem) {
    ShowRaised(*_activeEnhanceItem, _activeEnhanceItem->ItemId);
  } else {
    Show({_rightInfo->GetActiveBadgeTypeEnum(), {}});  // it may be the player's first badge
  }
}

void BuildingBadgeEnhanceComponent::ShowRaised(const BadgeItem& badge, int32_t itemNow) {
  _isEnhancing = false;
  BuildingBadgeEnhanceRightInfo::ActiveBadge chosen;
  // Keeps what the player has chosen by now, and swaps the id only if that is still the raised
  // badge. Item 101 in slot 3 raised to 102 is looked for as 102 in slot 3; if 205 in the bag was
  // chosen meanwhile, the focus stays on 205.
  if (_activeEnhanceItem) {
    chosen = {_activeEnhanceItem->ItemId, SlotOf(*_activeEnhanceItem)};
    if (chosen.activeItem == badge.ItemId && chosen.slot == SlotOf(badge)) {
      chosen.activeItem = itemNow;
    }
  }
  Show({_rightInfo->GetActiveBadgeTypeEnum(), chosen});
}
