// The right page of the item view of badges.
#include "data/config/building_badge.h"
#include "data/config/resources.h"
#include "data/db/city_tile.h"
#include "framework/core/n_logger.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/buildings/badges/item_view_pages.h"
#include "game/ui/sound_when_done.h"

namespace {

BuildingBadgeModule& Badges() {
  return ModuleRefer::BuildingBadgeModule();
}

// Gives 0 when the window isn't open or no building is chosen in it. Callers read it at the click
// and hand the result to their callbacks, so a later choice of another building doesn't redirect
// the order.
int32_t ActiveBuildingType() {
  const BadgeInfoData* active = BadgeInfoData::GetActiveLeftData();
  return active ? active->buildTypeInternalId : 0;
}

}  // namespace

class BuildingBadgeItemViewCase0 : public ItemViewRightPageCase0 {
 public:
  using Self = BuildingBadgeItemViewCase0;
  static void Describe(WindowDescription<Self>& page) {
    DescribeWith(page, {.gain = "banner_activate_to_gain_ability", .tap = "banner_click_to_check"});
  }

 private:
  void Activate(int32_t drawingId, int64_t diamond) override {
    PlayWhenDone(PrefabPathConstant::SFX_BEAST_EQUIPMENT_ENHANCE,
                 Badges().SendBadgeActivate(drawingId, diamond, _buttonWhileOwned));
  }
};

// The part for a drawing that can be forged.
class BuildingBadgeItemViewCase1 : public ItemViewRightPageCase1 {
 public:
  using Self = BuildingBadgeItemViewCase1;
  static void Describe(WindowDescription<Self>& page) { DescribeWith(page, "banner_uppercase_forge"); }

 private:
  void OnClickForgeBtn() override {
    // Badge, building and button are copied at the click and the callback doesn't touch the page.
    // Only the diamonds are filled in later, when the payment is settled.
    WhenPaid(drawingCell->GetResourceConsumeProduct(),
             [badge = drawingCell->GetInternalId(), building = ActiveBuildingType(),
              button = _buttonWhileOwned](int64_t diamond) {
               PlayWhenDone(PrefabPathConstant::SFX_BEAST_EQUIPMENT_CONSTRUCT,
                            Badges().SendBadgeCompose(badge, diamond, building, button));
             });
  }
};

// The part for a badge that the player owns, in the bag or in a building. Orders for a worn badge
// name only the building's slot, so those callbacks compare what the slot holds now with the badge
// that was clicked before they send anything.
class BuildingBadgeItemViewCase2 : public ItemViewRightPageCase2 {
 public:
  using Self = BuildingBadgeItemViewCase2;
  static void Describe(WindowDescription<Self>& page) {
    DescribeWith(page, {.decompose = "banner_dismantle_subtitle",
                        .remove = "banner_remove_button",
                        .equip = "banner_insert_button",
                        .replace = "beast_potential_uppercase_switch",
                        .enhance = "banner_upgrade_subtitle"});
  }

  // False as well when no building is chosen; any slot state other than Inserted counts as nothing
  // worn.
  bool HasItemInLeftActive() const override {
    const BadgeInfoData* building = BadgeInfoData::GetActiveLeftData();
    return building && building->GetBadgeInfoCellState() == BadgeInfoCellState::Inserted;
  }
  // Equip and replace send the same order and differ only in the button that is locked meanwhile.
  void OnClickEquipBtn() override { Insert(_equipBtn); }
  void OnClickReplaceBtn() override { Insert(_replaceBtn); }

 private:
  void ShowHighLightObj() override;
  /// Into a building that may get or lose one by the order before.
  void Insert(const Lockable& button) {
    // The item and the building are fixed at the click, while InsertBadge runs only once the
    // button is free. The button is captured as a copy although it came in by reference, so the
    // callback doesn't rely on the caller's object.
    WhenFree(button, [badge = _drawingItem->GetItemId(), building = ActiveBuildingType(), button] {
      Badges().InsertBadge(badge, building, button);
    });
  }
  void OnClickRemoveBtn() override;
  void OnClickEnhanceBtn() override;
  void OnClickDecomposeBtn() override;
  void UpgradeWorn(const std::shared_ptr<const BadgeItem>& badge, int64_t diamond);
  /// As it is now: the page may show another one by the time an order goes out.
  std::shared_ptr<const BadgeItem> Badge() const {
    // The cast is unchecked: it relies on SetCenterActiveItem handing only a BadgeItem to
    // ShowOwnedItem. The shared pointer keeps the badge alive in callbacks after the page has
    // moved on.
    return std::static_pointer_cast<const BadgeItem>(_drawingItem);
  }
  // Reads the slot through InCityTitle, so it may be called only for a badge that sits in a
  // building.
  static int32_t WornNow(const BadgeItem& badge) {
    return Badges().GetItemIdByCityTileSlotId(badge.InCityTitle->i_slot);
  }
};

REGISTER_PART(BuildingBadgeItemViewCase0);
REGISTER_PART(BuildingBadgeItemViewCase1);
REGISTER_PART(BuildingBadgeItemViewCase2);
REGISTER_PART(BuildingBadgeItemViewRightPage);

void BuildingBadgeItemViewCase2::ShowHighLightObj() {
  const BadgeInfoData* building = BadgeInfoData::GetActiveLeftData();
  ShowHighLights(building && building->HasBattlePriceThanInserted(_drawingItem->GetItemId()));
}

void BuildingBadgeItemViewCase2::OnClickRemoveBtn() {
  WhenFree(_removeBtn, [badge = Badge(), button = _removeBtn] {
    // Checked inside the callback, since an order before this one may have changed the slot. The
    // test is IsRaisedFrom and not equality as in UpgradeWorn, because a badge that has only been
    // raised since the click is still the one to remove.
    if (IsRaisedFrom(badge->Row(), WornNow(*badge))) {
      PlayWhenDone(PrefabPathConstant::SFX_ARMORY_CHIP_REMOVE,
                   Badges().SendBadgeDisassemble(badge->InCityTitle->i_slot, button));
    }
  });
}

void BuildingBadgeItemViewCase2::OnClickEnhanceBtn() {
  // The callback uses members of this page, hence Weakly; the badge is captured apart from it, so
  // choosing another one meanwhile doesn't change which is raised.
  WithExpToNextLevel(Weakly<int64_t>(this, [this, badge = Badge()](int64_t diamond) {
    if (badge->InCityTitle) {
      return UpgradeWorn(badge, diamond);
    }
    // The item goes along a second time as the user data of the request. When the answer comes,
    // the window finds the level before the upgrade by it.
    PlayWhenDone(PrefabPathConstant::SFX_ARMORY_CHIP_UPGRADE,
                 Badges().SendBadgeUpgrade(badge->ItemId, 1, diamond, _enhance2Btn, badge->ItemId));
  }));
}

void BuildingBadgeItemViewCase2::UpgradeWorn(const std::shared_ptr<const BadgeItem>& badge, int64_t diamond) {
  WhenFree(_enhance2Btn, [badge, diamond, button = _enhance2Btn] {
    // The diamonds were settled for this very item. If the building by now wears another badge, or
    // the same one at another level, nothing is sent.
    if (WornNow(*badge) == badge->ItemId) {
      PlayWhenDone(
          PrefabPathConstant::SFX_ARMORY_CHIP_UPGRADE,
          Badges().SendBadgeUpgradeByBuilding(badge->InCityTitle->i_slot, 1, diamond, button, badge->ItemId));
    }
  });
}

void BuildingBadgeItemViewCase2::OnClickDecomposeBtn() {
  NLogger::LogChannel(BuildingBadgeModule::ChanelName, "OnDismantleClick");
  AskToDecompose("banner_dismantle_title", "banner_dismantle_item_confirm", "banner_dismantle_will_gain",
                 [badge = Badge(), button = _decomposeBtn](int32_t item, int64_t count) {
                   // A badge in the bag is named by item and count. One in a building is named by
                   // slot alone, so the slot must still hold the item that the player confirmed;
                   // otherwise he is told that it was replaced.
                   if (!badge->InCityTitle) {
                     Badges().SendBadgeDecompose({{item, count}}, button);
                   } else if (WornNow(*badge) != item) {
                     Toast("toast_item_replaced_meanwhile");
                   } else if (count > 0) {
                     // The count isn't part of this order: it only decides whether the order is
                     // sent, and 0 sends nothing.
                     Badges().SendBadgeDecomposeOnBuilding(badge->InCityTitle->i_slot, button);
                   }
                 });
}

void BuildingBadgeItemViewRightPage::Describe(WindowDescription<BuildingBadgeItemViewRightPage>& page) {
  // DescribeWith sets up the parts for drawings and for owned badges. The one for locked drawings
  // is added here and starts hidden.
  DescribeWith<BuildingBadgeItemViewCase1, BuildingBadgeItemViewCase2>(page)
      .Part({})
      .Name("p_case_0")
      .With<BuildingBadgeItemViewCase0>()
      .Hidden();
}

void BuildingBadgeItemViewRightPage::SetCenterActiveItem(const DataObject& activeCenterItem) {
  // An owned badge is taken as a shared pointer because the page keeps it and later copies it into
  // callbacks. Drawings are rows of the config tables and are passed by reference.
  if (auto owned = activeCenterItem.Shared<BadgeItem>()) {
    ShowOwnedItem(std::move(owned));
  } else if (const auto* badge = activeCenterItem.As<BuildingBadgeMainConfigCell>()) {
    badge->IsLocked() ? ShowLockedDrawing(*badge) : ShowDrawing(*badge);
  } else {
    // Neither a badge nor a drawing, for example the empty DataObject that GetData of the centre
    // page returns when it finds nothing: no part is shown.
    ShowOnly(nullptr);
  }
}
