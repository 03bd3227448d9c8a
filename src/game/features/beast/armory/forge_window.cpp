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

// Forges and equips the piece that suits one slot of a beast. The window shows the piece, and
// beside it a forge panel if, on opening, the slot is empty and the bag holds none. Forging goes
// through BeastModule; the panel then plays its effect and tells of the success. Changes of the
// bag or the beasts bring the window back to ShowSlot, which closes it once the beast's rank asks
// for another piece. Equipping sends a request and closes the window if it went out.
struct BeastForgeMaterialData {
  int32_t itemId = 0;
  int32_t count = 0;  // that is needed
};

// One needed material with its count. A tap opens BeastMaterialUIMediator with the same item and
// the same needed number.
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

namespace {

// Looks the piece up anew by the rank that the beast's row holds now, so the answer can turn false
// while the window is open. No piece for the rank and slot also counts as not fitting.
bool FitsPresentRank(const BeastEquipmentForgeParameter& slot) {
  const auto* piece = Beasts::PieceFor(slot.beast->i_beast, slot.beast->rank, slot.slotIndex);
  return piece && piece->InternalId == slot.beastEquipmentInternalId;
}

// True for whatever piece is in the slot, not just for the one in the parameter; 0 stands for an
// empty slot.
bool IsWorn(const BeastEquipmentForgeParameter& slot) {
  return slot.beast->GetEquipment(slot.slotIndex) != 0;
}

// Needs a piece id that is in the table; OnOpen makes sure of that before its first call.
int64_t CountInBag(const BeastEquipmentForgeParameter& slot) {
  return Beasts::OwnedCount(ConfigRefer::BeastEquipmentConfig().Find(slot.beastEquipmentInternalId)->ItemId);
}

}  // namespace

class BeastEquipmentForgeComponent : public Part<BeastEquipmentForgeParameter> {
 public:
  using Self = BeastEquipmentForgeComponent;
  static void Describe(WindowDescription<Self>& part);
  void Release() override { _forging.Destroy(); }
  bool HasForged() const { return _hasForged; }

 private:
  void OnFeed(const BeastEquipmentForgeParameter& slot) override;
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
  // Set by PlayForgeVFX and not cleared on a new feed, so that ShowSlot leaves the panel with its
  // message in view.
  bool _hasForged = false;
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

void BeastEquipmentForgeComponent::OnFeed(const BeastEquipmentForgeParameter& slot) {
  const auto& piece = *ConfigRefer::BeastEquipmentConfig().Find(slot.beastEquipmentInternalId);
  ShowForged(false);
  _equipment->FeedData(IconOf::Item(piece.ItemId));
  // ShowSlot may feed the panel again as the bag changes; without this the materials would pile
  // up.
  _materials->Clear();
  for (const auto& [item, count] : piece.ComposeReq) {
    _materials->Add<BeastForgeMaterialComponent>().Feed({item, count});
  }
  BrimGUIUtils::ButtonEnable(*_forgeButton, piece.CanForge());
  SetVisible(_forgeHighlight, piece.CanForge());
}

// Swaps the materials for the message and the confirm button. The forge button is not touched
// here: PlayForgeVFX hides it earlier, when the effect starts.
void BeastEquipmentForgeComponent::ShowForged(bool isForged) {
  SetVisible(_materials, !isForged);
  SetVisible(_forgedHintText, isForged);
  SetVisible(_confirmButton, isForged);
}

/// An order under way may bring the same piece, or the next rank, which wears others.
void BeastEquipmentForgeComponent::OnForgeClick() {
  // The call may run later, so it takes copies of the slot and the button instead of this
  // component, and reaches PlayForgeVFX weakly.
  DoWhenFree(_forgeButton,
             [slot = Item(), button = _forgeButton, onForged = Weakly(this, &Self::PlayForgeVFX)] {
               if (FitsPresentRank(slot) && !IsWorn(slot) && CountInBag(slot) == 0) {
                 BeastModule& beasts = ModuleRefer::BeastModule();
                 beasts.Forge(slot.beastEquipmentInternalId, button).Then(&beasts, onForged);
               }
             });
}

// Sets the flag that the window's delayed check reads. The forge button goes at once, while the
// message waits for the effect's callback.
void BeastEquipmentForgeComponent::PlayForgeVFX() {
  _hasForged = true;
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
  void ShowSlot();
  void OnEquipClick();
  void Equip();

  Ref<BeastEquipmentInfoComponent> _pluginInfo;
  Ref<engine::Text> _quantity;
  Ref<engine::Button> _equipButton;
  Ref<engine::SceneObject> _equipHighlight;
  Ref<engine::SceneObject> _equippedHint;
  Ref<BeastEquipmentForgeComponent> _materialInfo;
  // Found in OnOpen, which closes the window if there is none; the other methods rely on it.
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
  // Decided here because ShowSlot can feed or hide the panel but does not show it again.
  SetVisible(_materialInfo, !IsWorn(given) && CountInBag(given) == 0);
  ShowSlot();
  // The bag's changes move the owned count, the beasts' changes the rank and the worn piece;
  // ShowSlot depends on both.
  Listen().On(DBRefer::PackageDatabase().OnChanged, &Self::ShowSlot);
  Listen().On(DBRefer::BeastDatabase().OnModify, &Self::ShowSlot);
}

void BeastEquipmentForgeUIMediator::ShowSlot() {
  if (!FitsPresentRank(Given())) {
    return CloseSelf();
  }
  const bool isWorn = IsWorn(Given());
  const int64_t owned = CountInBag(Given());
  SetVisible(_equipButton, !isWorn);
  SetVisible(_equippedHint, isWorn);
  const std::string count = AmountFormat::Whole(owned);
  _pluginInfo->Feed(_equipment->ItemId);
  _quantity->SetText(Utils::I18N(
      "id_own_num", "1", owned > 0 ? count : BrimGUIUtils::GetColoredText(ColorConstant::TEXT_RED, count)));
  BrimGUIUtils::ButtonEnable(*_equipButton, owned > 0);
  SetVisible(_equipHighlight, owned > 0);
  if (owned == 0 && !isWorn) {
    _materialInfo->Feed(Given());
  } else {
    // Put off, since the change of the bag may get here before PlayForgeVFX has set its flag;
    // hiding the panel at once would then cut off the forged message.
    Listen().After(0, [this] {  // the one that was forged here goes on telling so
      if (!_materialInfo->HasForged()) {
        SetVisible(_materialInfo, false);
      }
    });
  }
}

void BeastEquipmentForgeUIMediator::OnEquipClick() {
  DoWhenFree(*this, _equipButton, Weakly(this, &Self::Equip));
}

void BeastEquipmentForgeUIMediator::Equip() {
  // Looked at again, because DoWhenFree may run this after another order has filled the slot.
  if (IsWorn(Given())) {
    return;
  }
  const SentRequest request =
      ModuleRefer::BeastModule().Equip(Given().beast->i_beast, _equipment->InternalId, Given().slotIndex);
  // If the request was not sent, the window stays open and the button can be tried again.
  if (request.Result() == ServiceResult::Sent) {
    CloseSelf();
  }
}
