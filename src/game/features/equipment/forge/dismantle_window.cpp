// EquipmentDismantleMediator: what comes back when a piece is taken apart, or when its forging is cancelled.
#include "data/config/equipment.h"
#include "data/config/items.h"
#include "data/db/city_tile.h"
#include "framework/core/sound_manager.h"
#include "game/base/module_refer.h"
#include "game/features/equipment/equipment_data_extensions.h"
#include "game/features/equipment/equipment_module.h"
#include "game/features/equipment/equipment_samples.h"
#include "game/features/equipment/forge/parameters.h"
#include "game/features/inventory/items/item_header.h"
#include "game/features/inventory/items/yield_component.h"
#include "game/ui/kit.h"
#include "net/requests/player.h"

class EquipmentDismantleMediator : public Window<EquipmentDismantleParameter> {
 public:
  using Self = EquipmentDismantleMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  using Operation = EquipmentDismantleParameter::Operation;

  void OnOpen(const EquipmentDismantleParameter& given) override;
  void OnOperationPressed();
  void OnDismantlePressed();
  void OnCancelForge();

  Ref<engine::Text> tileText;
  Ref<ItemHeader> mainItem;
  Ref<engine::Text> dismantleMaterialText;
  Ref<PartList> contentRoot;
  Ref<engine::Button> dismantleBtn;
  Ref<engine::Text> dismantleText;
};

REGISTER_WINDOW(EquipmentDismantleMediator);

void EquipmentDismantleMediator::Describe(WindowDescription<Self>& window) {
  window.Popup().Title(BIND(tileText, "p_dlg_title_text")).Size(720, 0).Sample([] {
    const EquipmentMainConfigCell& piece = EquipmentSamples::Piece("item_guard_trousers");
    return EquipmentDismantleParameter{.equipmentGroup = piece.EquipmentGroup2Cell(),
                                       .dismantleItem = {{piece.DismantleItem.begin()->first, 1}},
                                       .dismantleResource = piece.DismantleResource};
  });
  window.Part(BIND(mainItem));
  window.Heading(BIND(dismantleMaterialText, "p_panel_title_text")).Small();
  window.Repeat<ItemDecomposeCell>(BIND(contentRoot, "reward_content_root"), 2);
  window.Foot()
      .Button(BIND(dismantleBtn, "p_btn_dismantle"), "", &Self::OnOperationPressed)
      .Red()
      .Caption(BIND(dismantleText, "p_text_dismantle"));
}

void EquipmentDismantleMediator::OnOpen(const EquipmentDismantleParameter& given) {
  const bool isCancel = given.operation == Operation::CancelCrafting;
  tileText->SetText(Utils::I18N(isCancel ? "id_uppercase_cancel_crafting" : "id_uppercase_dismantle"));
  dismantleText->SetText(Utils::I18N(isCancel ? "id_uppercase_cancel" : "id_uppercase_dismantle"));
  dismantleMaterialText->SetText(Utils::I18N(isCancel ? "id_dismantling_gives_you" : "id_gives_you"));

  const EquipmentMainConfigCell& piece = *given.equipmentGroup->DefaultEquipment2Cell();
  const auto* item = EquipmentDataExtensions::GetEquipmentItem(piece);
  mainItem->Show(IconOf::Item(EquipmentDataExtensions::GetItemInternalID(piece)),
                 item ? item->LocColorName() : "",
                 Utils::I18N("id_requires_lord_level_num", "0", piece.EquipLevelReq));
  std::vector<ItemDecomposeCellData> returned;
  for (const Amounts* amounts : {&given.dismantleItem, &given.dismantleResource}) {
    for (const auto& [id, amount] : *amounts) {
      returned.push_back({id, amount});
    }
  }
  contentRoot->SetItems(returned);
}

void EquipmentDismantleMediator::OnOperationPressed() {
  if (Given().operation == Operation::CancelCrafting) {
    OnCancelForge();
  } else if (Given().operation == Operation::Dismantle) {
    OnDismantlePressed();
  }
  CloseSelf();
}

void EquipmentDismantleMediator::OnDismantlePressed() {
  const int32_t piece = Given().equipmentGroup->DefaultEquipment;
  if (ModuleRefer::EquipmentModule().IsDressed(piece)) {
    return Toast("toast_forge_dismantle_unequip_tip");
  }
  const EquipmentDismantleParameter returned = Given();  // the answer lets it fly in
  SendRequest(PlayerDecomposeEquipmentParameter(piece), {}, returned);
  SoundManager::Instance().PlayUI("sfx_armory_equipment_dismantle");
}

void EquipmentDismantleMediator::OnCancelForge() {
  if (const auto forge = ModuleRefer::EquipmentModule().CityTile()) {
    SendRequest(PlayerCancelForgetParameter(forge->i_slot));
  }
}
