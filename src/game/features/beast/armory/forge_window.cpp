// BeastEquipmentForgeUIMediator: forges the piece for one of a beast's slots, and puts it on.
#include "data/db/package.h"
#include "framework/core/sound_manager.h"
#include "game/base/common_constant.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/beast/armory/equipment_info.h"
#include "game/features/beast/beast_looks.h"
#include "game/features/beast/beast_module.h"
#include "game/features/beast/beast_samples.h"
#include "game/features/beast/parameters.h"
#include "game/ui/do_when_free.h"
#include "game/ui/icons/icon_of.h"
#include "game/ui/window_effects.h"

struct BeastForgeMaterialData {
  int32_t itemId = 0;
  int32_t count = 0;  // that is needed
};

class BeastForgeMaterialComponent : public Part<BeastForgeMaterialData> {
 public:
  using Self = BeastForgeMaterialComponent;
  static void Describe(WindowDescription<Self>& part) {
    Pane column = part.Size(120, 120).Column().Centered().Spacing(2);
    column.Part(BIND(_baseIcon, "p_btn_material")).Size(84, 84);
    column.Text(BIND(_count, "p_value_material")).Light().Bold();
  }

 private:
  void OnFeed(const BeastForgeMaterialData& material) override {
    IconOf::Item(material.itemId)->SetIcon(*_baseIcon, Weakly(this, &Self::OnClick));
    _count->SetText(BeastLooks::OwnedOfNeeded(Beasts::OwnedCount(material.itemId), material.count));
  }
  void OnClick() { Open<BeastMaterialUIMediator>({Item().itemId, Item().count}); }

  Ref<BaseIcon> _baseIcon;
  Ref<engine::Text> _count;
};

REGISTER_PART(BeastForgeMaterialComponent);

class BeastEquipmentForgeComponent : public Part<BeastEquipmentConfigCell> {
 public:
  using Self = BeastEquipmentForgeComponent;
  static void Describe(WindowDescription<Self>& part);
  void Release() override { _forging.Destroy(); }

 private:
  void OnFeed(const BeastEquipmentConfigCell& piece) override;
  void ShowForged(bool isForged);
  void OnForgeClick();
  void PlayForgeVFX();
  void OnConfirmClick() { Object().SetActive(false); }

  Ref<BaseIcon> _equipment;
  Ref<engine::RectTransform> _vfxRoot;
  Ref<PartList> _materials;
  Ref<engine::Text> _forgedHintText;
  Ref<engine::Button> _forgeButton;
  Ref<engine::SceneObject> _forgeHighlight;
  Ref<engine::Button> _confirmButton;
  EffectCreater _forging;
};

REGISTER_PART(BeastEquipmentForgeComponent);

void BeastEquipmentForgeComponent::Describe(WindowDescription<Self>& part) {
  Pane anvil = part.Column().On("sp_stage").Grow().Centered().Light();
  Pane piece = anvil.Stack().Grow();
  piece.Part(BIND(_equipment)).Size(130, 130).At(Edge::Middle, {0, 0});
  piece.Slot(BIND(_vfxRoot)).At(Edge::Middle, {0, 0});
  anvil.Repeat<BeastForgeMaterialComponent>(BIND(_materials)).Sideways();
  anvil.Heading(BIND(_forgedHintText), "beast_equipment_forged").Size(0, 120);
  Pane buttons = part.Stack().Size(0, 64);
  buttons.Button(BIND(_forgeButton, "p_btn_forge"), "id_uppercase_forge", &Self::OnForgeClick)
      .Yellow()
      .Size(240, 64)
      .At(Edge::Middle, {0, 0})
      .Badge(BIND(_forgeHighlight));
  buttons.Button(BIND(_confirmButton, "p_btn_forged"), "id_uppercase_ok", &Self::OnConfirmClick)
      .Size(240, 64)
      .At(Edge::Middle, {0, 0});
}

void BeastEquipmentForgeComponent::OnFeed(const BeastEquipmentConfigCell& piece) {
  ShowForged(false);
  _equipment->FeedData(IconOf::Item(piece.ItemId));
  _materials->Clear();
  for (const auto& [item, count] : piece.ComposeReq) {
    _materials->Add<BeastForgeMaterialComponent>().Feed({item, count});
  }
  BrimGUIUtils::ButtonEnable(*_forgeButton, piece.CanForge());
  SetVisible(_forgeHighlight, piece.CanForge());
}

void BeastEquipmentForgeComponent::ShowForged(bool isForged) {
  SetVisible(_materials, !isForged);
  SetVisible(_forgedHintText, isForged);
  SetVisible(_confirmButton, isForged);
}

void BeastEquipmentForgeComponent::OnForgeClick() {
  ModuleRefer::BeastModule().Forge(Item().InternalId, _forgeButton).Then(this, &Self::PlayForgeVFX);
}

void BeastEquipmentForgeComponent::PlayForgeVFX() {
  SoundManager::Instance().PlayUI(PrefabPathConstant::SFX_BEAST_EQUIPMENT_CONSTRUCT);
  SetVisible(_forgeButton, false);
  PlayWindowEffect(_forging, "vfx_ui_beast_forge", *_vfxRoot, Weakly(this, [this] { ShowForged(true); }));
}

class BeastEquipmentForgeUIMediator : public Window<BeastEquipmentForgeParameter> {
 public:
  using Self = BeastEquipmentForgeUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const BeastEquipmentForgeParameter& given) override;
  void OnPackageUpdate();
  void OnEquipClick();
  void Equip();

  Ref<BeastEquipmentInfoComponent> _pluginInfo;
  Ref<engine::Text> _quantity;
  Ref<engine::Button> _equipButton;
  Ref<engine::SceneObject> _equipHighlight;
  Ref<engine::SceneObject> _equippedHint;
  Ref<BeastEquipmentForgeComponent> _materialInfo;
  const BeastEquipmentConfigCell* _equipment = nullptr;
};

REGISTER_WINDOW(BeastEquipmentForgeUIMediator);

void BeastEquipmentForgeUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("beast_forge_title").Size(960, 560).Sample([] {
    const BeastPointer beast = Beasts::Own(BeastSamples::Growing());
    return BeastEquipmentForgeParameter{Beasts::PieceFor(beast->i_beast, beast->rank, 1)->InternalId, 1,
                                        beast};
  });
  Pane row = window.Row().Grow();
  Pane left = row.Column().Share(1).Centered();
  left.Part(BIND(_pluginInfo)).Grow();
  left.Text(BIND(_quantity, "p_value_owned")).Bold();
  left.Text(BIND(_equippedHint), "beast_equipment_worn").Bold().Size(0, 64);
  left.Button(BIND(_equipButton, "p_btn_equip"), "id_uppercase_equip", &Self::OnEquipClick)
      .Green()
      .Size(240, 64)
      .Badge(BIND(_equipHighlight));
  row.Part(BIND(_materialInfo)).Share(1).Grow();
}

void BeastEquipmentForgeUIMediator::OnOpen(const BeastEquipmentForgeParameter& given) {
  _equipment = ConfigRefer::BeastEquipmentConfig().Find(given.beastEquipmentInternalId);
  if (!_equipment || !given.beast) {
    return CloseSelf();
  }
  const bool isEquipped = given.beast->GetEquipment(given.slotIndex) != 0;
  SetVisible(_equipButton, !isEquipped);
  SetVisible(_equippedHint, isEquipped);
  SetVisible(_materialInfo, !isEquipped && Beasts::OwnedCount(_equipment->ItemId) == 0);
  OnPackageUpdate();
  Listen().On(DBRefer::PackageDatabase().OnChanged, &Self::OnPackageUpdate);
}

void BeastEquipmentForgeUIMediator::OnPackageUpdate() {
  const int64_t owned = Beasts::OwnedCount(_equipment->ItemId);
  const std::string count = AmountFormat::Whole(owned);
  _pluginInfo->Feed(_equipment->ItemId);
  _quantity->SetText(Utils::I18N(
      "id_own_num", "1", owned > 0 ? count : BrimGUIUtils::GetColoredText(ColorConstant::TEXT_RED, count)));
  BrimGUIUtils::ButtonEnable(*_equipButton, owned > 0);
  SetVisible(_equipHighlight, owned > 0);
  if (owned == 0) {  // otherwise it goes on telling that the piece is forged
    _materialInfo->Feed(_equipment);
  }
}

void BeastEquipmentForgeUIMediator::OnEquipClick() {
  DoWhenFree(*this, _equipButton, Weakly(this, &Self::Equip));
}

void BeastEquipmentForgeUIMediator::Equip() {
  const SentRequest request =
      ModuleRefer::BeastModule().Equip(Given().beast->i_beast, _equipment->InternalId, Given().slotIndex);
  if (request.Result() == ServiceResult::Sent) {
    CloseSelf();
  }
}
