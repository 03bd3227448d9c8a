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

// Handles the buttons beside a potential or a drawing and turns them into requests of the study
// module. The page picks its case by the type of the chosen entry: a drawing can be made, an owned
// potential can be learned, removed, upgraded or broken down. Every action first needs a beast in
// the active squad. What a delayed request needs is captured at the tap, and where the beast's
// learned potential is touched it is compared again just before sending.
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

/// The item of what the beast has learned; 0 for none. It may have changed since the page was shown.
int32_t LearnedNow(int32_t beast) {
  const auto* learned = Study().GetLearnedPotential(beast);
  return learned ? learned->GetItemInternalId() : 0;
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
    // Comes after the base call, so that the grey look is laid over whatever state the base has
    // given the buttons.
    if (BeastOfActiveSquad() <= 0) {
      SetGray(_buttonWhileShort, true);
      SetGray(_buttonWhileOwned, true);
      SetVisible(_highlightObj, false);
    }
  }
  void OnClickForgeBtn() override {
    if (RequireBeast()) {
      // Item, beast and button are copied at the tap. If another drawing or squad is chosen before
      // the payment is settled, the request still concerns what was tapped.
      WhenPaid(drawingCell->GetResourceConsumeProduct(),
               [item = drawingCell->GetItemInternalId(), beast = BeastOfActiveSquad(),
                button = _buttonWhileOwned](int64_t diamond) {
                 PlayWhenDone(PrefabPathConstant::SFX_BEAST_EQUIPMENT_CONSTRUCT,
                              Study().SendBeastStudyCombine(item, beast, diamond, button));
               });
    }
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
  void UpgradeLearned(int32_t beast, int32_t item, int64_t diamond);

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

// The grey is set in both directions, so the buttons regain their colour as soon as the squad has
// a beast. The type label keeps its former text when there is no active squad.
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
  // The squad may be dereferenced without a check of its own: BeastOfActiveSquad() gives 0 when
  // there is no squad, and && then stops before the second operand.
  ShowHighLights(BeastOfActiveSquad() > 0 &&
                 PotentialSquad::GetActiveLeftData()->HasBattlePriceThanInserted(_drawingItem->GetItemId()));
}

// Serves both equip and replace, which differ just in the button handed over with the request.
void BeastPotentialItemViewCase2::Learn(Lockable button) {
  if (RequireBeast()) {
    PlayWhenDone(PrefabPathConstant::SFX_ARMORY_CHIP_INSERT,
                 Study().SendBeastStudyLearn(_drawingItem->GetItemId(), BeastOfActiveSquad(), button));
  }
}

void BeastPotentialItemViewCase2::OnClickRemoveBtn() {
  if (RequireBeast()) {
    // The beast and the shown row are those of the tap. Once the button is free, the row is
    // compared with what the beast has learned by then, and nothing is sent if IsRaisedFrom
    // rejects the pair.
    WhenFree(_removeBtn, [level = _drawingItemConfigCell, beast = BeastOfActiveSquad(), button = _removeBtn] {
      if (IsRaisedFrom(level, LearnedNow(beast))) {
        PlayWhenDone(PrefabPathConstant::SFX_ARMORY_CHIP_REMOVE, Study().SendBeastCancelLearn(beast, button));
      }
    });
  }
}

void BeastPotentialItemViewCase2::OnClickEnhanceBtn() {
  if (!RequireBeast()) {
    return;
  }
  const int32_t item = _drawingItem->GetItemId();
  // The beast's id if it has learned this potential, 0 if the potential lies in the bag. It
  // decides which of the two upgrade requests is sent.
  const int32_t owner = _drawingItem->IsInUsed() ? BeastOfActiveSquad() : 0;
  // The callback uses this page, which may be gone by the time the experience is there; hence the
  // weak binding. Item and owner are copied, so a change of choice in between does not redirect
  // the upgrade.
  WithExpToNextLevel(Weakly<int64_t>(this, [this, item, owner](int64_t diamond) {
    if (owner > 0) {
      return UpgradeLearned(owner, item, diamond);
    }
    PlayWhenDone(PrefabPathConstant::SFX_ARMORY_CHIP_UPGRADE,
                 Study().SendBeastStudyUpgrade(item, diamond, _enhance2Btn, item));
  }));
}

void BeastPotentialItemViewCase2::UpgradeLearned(int32_t beast, int32_t item, int64_t diamond) {
  // The request names the beast, and the item goes along as its last argument. Without the
  // comparison, a beast that has meanwhile learned something else would get that other potential
  // upgraded.
  WhenFree(_enhance2Btn, [=, button = _enhance2Btn] {
    if (LearnedNow(beast) == item) {
      PlayWhenDone(PrefabPathConstant::SFX_ARMORY_CHIP_UPGRADE,
                   Study().SendBeastStudyUpgradeByBeast(beast, diamond, button, item));
    }
  });
}

void BeastPotentialItemViewCase2::OnClickDecomposeBtn() {
  if (RequireBeast()) {
    const int32_t owner = _drawingItem->IsInUsed() ? BeastOfActiveSquad() : 0;
    AskToDecompose(
        "beast_potential_breakdown_title",
        Utils::I18N("beast_potential_breakdown_confirm", "0", GoodsName::OfItem(_drawingItem->GetItemId())),
        "beast_potential_breakdown_material_will_get",
        [owner, button = _decomposeBtn](int32_t item, int64_t count) {
          // A potential from the bag is sold by item and count. A learned one is broken down
          // through its beast, so count plays no part there. For example, with owner 7 and item 50
          // the breakdown is sent if beast 7 still has item 50; if it now has item 51, a toast
          // appears and nothing is sent.
          if (owner == 0) {
            Study().SendBeastStudySell(item, count, button);
          } else if (LearnedNow(owner) == item) {
            Study().SendBeastStudyBreakdown(owner, button);
          } else {
            Toast("toast_item_replaced_meanwhile");
          }
        });
  }
}

void BeastPotentialItemViewRightPage::Describe(WindowDescription<BeastPotentialItemViewRightPage>& page) {
  DescribeWith<BeastPotentialItemViewCase1, BeastPotentialItemViewCase2>(page);
}

void BeastPotentialItemViewRightPage::SetCenterActiveItem(const DataObject& activeCenterItem) {
  // An owned potential is a shared object and the page takes a share of it, while a drawing is a
  // row of the config table and is passed by reference. An entry that is neither, such as an empty
  // one, leaves no case shown.
  if (auto owned = activeCenterItem.Shared<PotentialData>()) {
    ShowOwnedItem(std::move(owned));
  } else if (const auto* drawing = activeCenterItem.As<BeastStudyMainConfigCell>()) {
    ShowDrawing(*drawing);
  } else {
    ShowOnly(nullptr);
  }
}
