// The right page of the item view of potentials. Nothing can be done there while the squad has no beast.
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/base/resource_constant.h"
#include "game/features/beast/potential/beast_study_module.h"
#include "game/features/beast/potential/item_view_pages.h"
#include "game/ui/goods_name.h"
#include "game/ui/kit.h"
#include "game/ui/sound_when_done.h"

namespace {

int32_t BeastOfActiveSquad() {
  const PotentialSquad* squad = PotentialSquad::GetActiveLeftData();
  return squad ? squad->beastInSquad() : 0;
}

/// Says so when the squad is empty.
bool RequireBeast() {
  if (BeastOfActiveSquad() <= 0) {
    Toast("toast_beast_appoint_first");
  }
  return BeastOfActiveSquad() > 0;
}

BeastStudyModule& Study() {
  return ModuleRefer::BeastStudyModule();
}

}  // namespace

class BeastPotentialItemViewCase1 : public ItemViewRightPageCase1 {
 public:
  using Self = BeastPotentialItemViewCase1;
  static void Describe(WindowDescription<Self>& page) {
    DescribeWith(page, "beast_potential_uppercase_manufacture");
  }

 private:
  void ShowBtnGroup() override {
    ItemViewRightPageCase1::ShowBtnGroup();
    if (BeastOfActiveSquad() <= 0) {
      SetGray(_buttonWhileShort, true);
      SetGray(_buttonWhileOwned, true);
      SetVisible(_highlightObj, false);
    }
  }
  void OnClickForgeBtn() override {
    if (RequireBeast()) {
      WhenPaid(drawingCell->GetResourceConsumeProduct(), Weakly<int64_t>(this, &Self::Forge));
    }
  }
  void Forge(int64_t diamond) {
    const int32_t item = drawingCell->GetItemInternalId();
    PlayWhenDone(PrefabPathConstant::SFX_BEAST_EQUIPMENT_CONSTRUCT,
                 Study().SendBeastStudyCombine(item, 1, diamond, _buttonWhileOwned, item));
  }
};

class BeastPotentialItemViewCase2 : public ItemViewRightPageCase2 {
 public:
  using Self = BeastPotentialItemViewCase2;
  static void Describe(WindowDescription<Self>& page);

  bool HasItemInLeftActive() const override {
    return Study().GetLearnedPotential(BeastOfActiveSquad()) != nullptr;
  }
  void OnClickEquipBtn() override { Learn(_equipBtn); }
  void OnClickReplaceBtn() override { Learn(_replaceBtn); }

 private:
  std::string ExpResource() const override { return ResourceConstant::BEAST_STUDY_EXP; }
  void ShowBtnGroup() override;
  void ShowHighLightObj() override;
  void OnClickRemoveBtn() override;
  void OnClickEnhanceBtn() override;
  void OnClickDecomposeBtn() override;
  void Learn(Lockable button);
  void Upgrade(int64_t diamond);
  void OnDecompose(int32_t itemId, int64_t num);

  Ref<engine::Text> _typeText;
};

REGISTER_PART(BeastPotentialItemViewCase1);
REGISTER_PART(BeastPotentialItemViewCase2);
REGISTER_PART(BeastPotentialItemViewRightPage);

void BeastPotentialItemViewCase2::Describe(WindowDescription<Self>& page) {
  DescribeWith(page, {.decompose = "beast_potential_breakdown_button",
                      .remove = "beast_potential_uppercase_remove",
                      .equip = "beast_potential_learn_button",
                      .replace = "beast_potential_uppercase_switch",
                      .enhance = "beast_potential_upgrade_button"});
  page.In("p_group_texts").Text(BIND(_typeText, "p_value_type")).Small().Bold();
}

void BeastPotentialItemViewCase2::ShowBtnGroup() {
  ItemViewRightPageCase2::ShowBtnGroup();
  for (const auto& button : {_equipBtn, _removeBtn, _replaceBtn, _enhance1Btn, _enhance2Btn, _decomposeBtn}) {
    SetGray(button, BeastOfActiveSquad() <= 0);
  }
  if (const PotentialSquad* squad = PotentialSquad::GetActiveLeftData()) {
    _typeText->SetText(Utils::I18N("id_type_num", "0", Utils::I18N(squad->type->Name)));
  }
}

void BeastPotentialItemViewCase2::ShowHighLightObj() {
  ShowHighLights(BeastOfActiveSquad() > 0 &&
                 PotentialSquad::GetActiveLeftData()->HasBattlePriceThanInserted(_drawingItem->GetItemId()));
}

void BeastPotentialItemViewCase2::Learn(Lockable button) {
  if (RequireBeast()) {
    PlayWhenDone(PrefabPathConstant::SFX_ARMORY_CHIP_INSERT,
                 Study().SendBeastStudyLearn(_drawingItem->GetItemId(), BeastOfActiveSquad(), button));
  }
}

void BeastPotentialItemViewCase2::OnClickRemoveBtn() {
  if (RequireBeast()) {
    PlayWhenDone(PrefabPathConstant::SFX_ARMORY_CHIP_REMOVE,
                 Study().SendBeastCancelLearn(BeastOfActiveSquad(), _removeBtn));
  }
}

void BeastPotentialItemViewCase2::OnClickEnhanceBtn() {
  if (RequireBeast()) {
    WithExpToNextLevel(Weakly<int64_t>(this, &Self::Upgrade));
  }
}

void BeastPotentialItemViewCase2::Upgrade(int64_t diamond) {
  const int32_t item = _drawingItem->GetItemId();
  PlayWhenDone(PrefabPathConstant::SFX_ARMORY_CHIP_UPGRADE,
               _drawingItem->IsInUsed()
                   ? Study().SendBeastStudyUpgradeByBeast(BeastOfActiveSquad(), diamond, _enhance2Btn, item)
                   : Study().SendBeastStudyUpgrade(item, diamond, _enhance2Btn, item));
}

void BeastPotentialItemViewCase2::OnClickDecomposeBtn() {
  if (RequireBeast()) {
    AskToDecompose(
        "beast_potential_breakdown_title",
        Utils::I18N("beast_potential_breakdown_confirm", "0", GoodsName::OfItem(_drawingItem->GetItemId())),
        "beast_potential_breakdown_material_will_get", Weakly<int32_t, int64_t>(this, &Self::OnDecompose));
  }
}

void BeastPotentialItemViewCase2::OnDecompose(int32_t itemId, int64_t num) {
  if (_drawingItem->IsInUsed()) {
    Study().SendBeastStudyBreakdown(BeastOfActiveSquad(), _decomposeBtn);
  } else {
    Study().SendBeastStudySell(itemId, num, _decomposeBtn);
  }
}

void BeastPotentialItemViewRightPage::Describe(WindowDescription<BeastPotentialItemViewRightPage>& page) {
  DescribeWith<BeastPotentialItemViewCase1, BeastPotentialItemViewCase2>(page);
}

void BeastPotentialItemViewRightPage::SetCenterActiveItem(const DataObject& activeCenterItem) {
  if (auto owned = activeCenterItem.Shared<PotentialData>()) {
    ShowOwnedItem(std::move(owned));
  } else if (const auto* drawing = activeCenterItem.As<BeastStudyMainConfigCell>()) {
    ShowDrawing(*drawing);
  } else {
    ShowOnly(nullptr);
  }
}
