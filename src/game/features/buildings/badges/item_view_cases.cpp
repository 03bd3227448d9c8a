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

/// The slot of the chosen building; 0 while it isn't there.
int32_t ActiveSlot() {
  const BadgeInfoData* active = BadgeInfoData::GetActiveLeftData();
  const auto building = active ? active->Building() : nullptr;
  return building ? building->i_slot : 0;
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

class BuildingBadgeItemViewCase1 : public ItemViewRightPageCase1 {
 public:
  using Self = BuildingBadgeItemViewCase1;
  static void Describe(WindowDescription<Self>& page) { DescribeWith(page, "banner_uppercase_forge"); }

 private:
  void OnClickForgeBtn() override {
    WhenPaid(drawingCell->GetResourceConsumeProduct(),
             Weakly<int64_t>(this, &Self::SendBuildingBadgeComposeByDiamond));
  }
  void SendBuildingBadgeComposeByDiamond(int64_t diamond) {
    PlayWhenDone(PrefabPathConstant::SFX_BEAST_EQUIPMENT_CONSTRUCT,
                 Badges().SendBadgeCompose(drawingCell->GetInternalId(), diamond, _buttonWhileOwned));
  }
};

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

  bool HasItemInLeftActive() const override {
    const BadgeInfoData* building = BadgeInfoData::GetActiveLeftData();
    return building && building->GetBadgeInfoCellState() == BadgeInfoCellState::Inserted;
  }
  void OnClickEquipBtn() override;
  void OnClickReplaceBtn() override;

 private:
  void ShowHighLightObj() override;
  void OnClickRemoveBtn() override;
  void OnClickEnhanceBtn() override {
    WithExpToNextLevel(Weakly<int64_t>(this, &Self::SendBuildingBadgeUpgradeByDiamond));
  }
  void OnClickDecomposeBtn() override;
  void SendBuildingBadgeUpgradeByDiamond(int64_t diamond);
  void OnDecompose(int32_t itemId, int64_t num);
  const BadgeItem& Badge() const { return static_cast<const BadgeItem&>(*_drawingItem); }
};

REGISTER_PART(BuildingBadgeItemViewCase0);
REGISTER_PART(BuildingBadgeItemViewCase1);
REGISTER_PART(BuildingBadgeItemViewCase2);
REGISTER_PART(BuildingBadgeItemViewRightPage);

void BuildingBadgeItemViewCase2::ShowHighLightObj() {
  const BadgeInfoData* building = BadgeInfoData::GetActiveLeftData();
  ShowHighLights(building && building->HasBattlePriceThanInserted(_drawingItem->GetItemId()));
}

void BuildingBadgeItemViewCase2::OnClickEquipBtn() {
  if (const int32_t slot = ActiveSlot()) {
    PlayWhenDone(PrefabPathConstant::SFX_ARMORY_CHIP_INSERT,
                 Badges().SendBadgeInlay(_drawingItem->GetItemId(), slot, _equipBtn));
  }
}

void BuildingBadgeItemViewCase2::OnClickReplaceBtn() {
  if (const int32_t slot = ActiveSlot()) {
    PlayWhenDone(PrefabPathConstant::SFX_ARMORY_CHIP_INSERT,
                 Badges().SendBadgeReplace(_drawingItem->GetItemId(), slot, _replaceBtn));
  }
}

void BuildingBadgeItemViewCase2::OnClickRemoveBtn() {
  if (const int32_t slot = ActiveSlot()) {
    PlayWhenDone(PrefabPathConstant::SFX_ARMORY_CHIP_REMOVE, Badges().SendBadgeDisassemble(slot, _removeBtn));
  }
}

void BuildingBadgeItemViewCase2::SendBuildingBadgeUpgradeByDiamond(int64_t diamond) {
  const int32_t item = _drawingItem->GetItemId();
  const auto& building = Badge().InCityTitle;
  PlayWhenDone(PrefabPathConstant::SFX_ARMORY_CHIP_UPGRADE,
               building
                   ? Badges().SendBadgeUpgradeByBuilding(building->i_slot, 1, diamond, _enhance2Btn, item)
                   : Badges().SendBadgeUpgrade(item, 1, diamond, _enhance2Btn, item));
}

void BuildingBadgeItemViewCase2::OnClickDecomposeBtn() {
  NLogger::LogChannel(BuildingBadgeModule::ChanelName, "OnDismantleClick");
  AskToDecompose("banner_dismantle_title", "banner_dismantle_item_confirm", "banner_dismantle_will_gain",
                 Weakly<int32_t, int64_t>(this, &Self::OnDecompose));
}

void BuildingBadgeItemViewCase2::OnDecompose(int32_t itemId, int64_t num) {
  if (const auto& building = Badge().InCityTitle) {
    if (num > 0) {
      Badges().SendBadgeDecomposeOnBuilding(building->i_slot, _decomposeBtn);
    }
  } else {
    Badges().SendBadgeDecompose({{itemId, num}}, _decomposeBtn);
  }
}

void BuildingBadgeItemViewRightPage::Describe(WindowDescription<BuildingBadgeItemViewRightPage>& page) {
  DescribeWith<BuildingBadgeItemViewCase1, BuildingBadgeItemViewCase2>(page)
      .Part({})
      .Name("p_case_0")
      .With<BuildingBadgeItemViewCase0>()
      .Hidden();
}

void BuildingBadgeItemViewRightPage::SetCenterActiveItem(const DataObject& activeCenterItem) {
  if (auto owned = activeCenterItem.Shared<BadgeItem>()) {
    ShowOwnedItem(std::move(owned));
  } else if (const auto* badge = activeCenterItem.As<BuildingBadgeMainConfigCell>()) {
    badge->IsLocked() ? ShowLockedDrawing(*badge) : ShowDrawing(*badge);
  } else {
    ShowOnly(nullptr);
  }
}
