// EquipmentDismantleMediator: what comes back when a piece is taken apart, or when its forging is cancelled.
#include "data/config/equipment.h"
#include "data/db/city_tile.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/equipment/equipment_data_extensions.h"
#include "game/features/equipment/equipment_icon_item.h"
#include "game/features/equipment/equipment_module.h"
#include "game/features/equipment/equipment_samples.h"
#include "game/features/equipment/forge/parameters.h"
#include "game/ui/do_when_free.h"
#include "game/ui/kit.h"
#include "game/ui/sound_when_done.h"
#include "net/requests/player.h"

// One window serves several operations. The operation in the given parameter picks the captions,
// the command that the button sends, and whether the window watches the forge. The lists of
// returned items are given by the opener and not worked out here.
class EquipmentDismantleMediator : public Window<EquipmentDismantleParameter> {
 public:
  using Self = EquipmentDismantleMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  using Operation = EquipmentDismantleParameter::Operation;

  void OnOpen(const EquipmentDismantleParameter& given) override;
  void SetMainItem();
  void SetMaterialItems();
  void SetStatic();
  void OnOperationPressed();
  void Operate();
  // False for a command that is ignored because another one is under way.
  bool Dismantle();
  bool CancelForge();
  /// There is nothing left to cancel once the piece is forged.
  void CloseOnceForged();

  Ref<engine::Text> tileText;
  Ref<EquipmentMainIconItem> mainItem;
  Ref<engine::Text> dismantleMaterialText;
  Ref<PartList> contentRoot;
  Ref<engine::Button> dismantleBtn;
  Ref<engine::Text> dismantleText;
};

REGISTER_WINDOW(EquipmentDismantleMediator);

void EquipmentDismantleMediator::Describe(WindowDescription<Self>& window) {
  window.Popup().Title(BIND(tileText, "p_dlg_title_text")).Size(720, 0).Sample([] {
    const EquipmentMainConfigCell& piece = EquipmentSamples::Piece("item_guard_trousers");
    // The sample takes a single unit of the first dismantle item, so the piece chosen for it must
    // have at least one.
    return EquipmentDismantleParameter{.equipmentGroup = piece.EquipmentGroup2Cell(),
                                       .dismantleItem = {{piece.DismantleItem.begin()->first, 1}},
                                       .dismantleResource = piece.DismantleResource};
  });
  window.Part(BIND(mainItem, "content_top_item"));
  window.Heading(BIND(dismantleMaterialText, "p_panel_title_text")).Small();
  window.Repeat<EquipmentIconItem>(BIND(contentRoot, "reward_content_root"), 2);
  window.Foot()
      .Button(BIND(dismantleBtn, "p_btn_dismantle"), "", &Self::OnOperationPressed)
      .Red()
      .Caption(BIND(dismantleText, "p_text_dismantle"));
}

void EquipmentDismantleMediator::OnOpen(const EquipmentDismantleParameter& given) {
  // Only cancelling depends on a running job, which may end while the window is open. The other
  // operations have no job to watch and don't subscribe.
  if (given.operation == Operation::op_cancel) {
    Listen().On(ModuleRefer::EquipmentModule().OnItemStateChange, &Self::CloseOnceForged);
  }
  SetMainItem();
  SetMaterialItems();
  SetStatic();
}

void EquipmentDismantleMediator::SetMainItem() {
  // The line in the parameter and its default piece are dereferenced without a check, so whoever
  // opens the window must give a line that has one.
  const EquipmentMainConfigCell& piece = *Given().equipmentGroup->DefaultEquipment2Cell();
  mainItem->Feed({.ItemID = EquipmentDataExtensions::GetItemInternalID(piece), .ShowRequ = true});
}

void EquipmentDismantleMediator::SetMaterialItems() {
  using IconType = EquipmentIconData::IconType;
  std::vector<EquipmentIconData> returned;
  // Items come first and resources after them, in one list. The icon type is decided for each id
  // and not by the list it came from.
  for (const Amounts* amounts : {&Given().dismantleItem, &Given().dismantleResource}) {
    for (const auto& [id, amount] : *amounts) {
      returned.push_back({.ItemID = id,
                          .ItemCount = amount,
                          .ShowCount = true,
                          .ShowIconType = ConfigRefer::IsResource(id) ? IconType::Resource : IconType::Item});
    }
  }
  contentRoot->SetItems(returned);
}

void EquipmentDismantleMediator::SetStatic() {
  struct Captions {
    const char* title;
    const char* button;
    const char* material;
  };
  // Indexed by the numeric value of the operation, so the rows must keep the order of the enum,
  // and a new operation needs a row of its own here.
  static constexpr Captions captions[] = {
      // by operation
      {"id_uppercase_dismantle", "id_uppercase_dismantle", "id_gives_you"},
      {"id_uppercase_cancel_crafting", "id_uppercase_cancel", "id_dismantling_gives_you"},
      {"id_uppercase_dismantle", "id_uppercase_dismantle", "id_uppercase_dismantle"}};
  const Captions& shown = captions[static_cast<size_t>(Given().operation)];
  tileText->SetText(Utils::I18N(shown.title));
  dismantleText->SetText(Utils::I18N(shown.button));
  dismantleMaterialText->SetText(Utils::I18N(shown.material));
}

void EquipmentDismantleMediator::OnOperationPressed() {
  // The press doesn't run the command directly, because a command given while another is under way
  // is ignored and would have to be pressed again.
  DoWhenFree(*this, dismantleBtn, Weakly(this, &Self::Operate));
}

void EquipmentDismantleMediator::Operate() {
  const Operation operation = Given().operation;
  // Each bracket lets other operations pass and runs its command only for its own. For
  // op_dismantle the first is true without calling CancelForge, and the second is the result of
  // Dismantle. An operation that is neither sends nothing and just closes. If the command was
  // ignored, the window stays open for another try.
  if ((operation != Operation::op_cancel || CancelForge()) &&
      (operation != Operation::op_dismantle || Dismantle())) {
    CloseSelf();
  }
}

bool EquipmentDismantleMediator::Dismantle() {
  const EquipmentModule& equipment = ModuleRefer::EquipmentModule();
  const int32_t piece = Given().equipmentGroup->DefaultEquipment;
  if (!equipment.IsOwned(Given().equipmentGroup->InternalId)) {
    return true;  // an order of before has done it
  }
  // A piece that is worn or belongs to another set is not sent. The toast names the reason, and
  // being worn comes first when both apply. The result is still true, so the window closes with
  // nothing dismantled.
  if (equipment.IsDressed(piece) || equipment.IsInOtherSet(piece)) {
    Toast(equipment.IsDressed(piece) ? "toast_forge_dismantle_unequip_tip"
                                     : "toast_forge_dismantle_other_set_tip");
    return true;
  }
  // Copied because the window closes as soon as the request is sent, so the answer can't read the
  // lists from it. OnEquipmentDecomposedCallBack looks for exactly this type in the user data.
  const EquipmentDismantleParameter returned = Given();  // the answer lets it fly in
  return PlayWhenDone(PrefabPathConstant::SFX_ARMORY_EQUIPMENT_DISMANTLE,
                      SendRequest(PlayerDecomposeEquipmentParameter(piece), {}, returned))
             .Result() == ServiceResult::Sent;
}

bool EquipmentDismantleMediator::CancelForge() {
  const auto forge = ModuleRefer::EquipmentModule().CityTile();
  // Without a forge tile there is nothing to cancel, which counts as done and lets the window
  // close. The request names the forge's slot and not the piece.
  return !forge || SendRequest(PlayerCancelForgetParameter(forge->i_slot)).Result() == ServiceResult::Sent;
}

void EquipmentDismantleMediator::CloseOnceForged() {
  // Runs on each state change, most of which have nothing to do with the forge, so the job is
  // looked up again each time. No job for this piece means that the forging has ended.
  if (!ModuleRefer::EquipmentModule().GetJobsByID(Given().equipmentGroup->DefaultEquipment)) {
    CloseSelf();
  }
}
