// ForgeSuccessfullyMediator: the new piece, which can be worn at once.
#include "data/config/equipment.h"
#include "data/db/user_info.h"
#include "game/base/common_constant.h"
#include "game/base/module_refer.h"
#include "game/features/equipment/equipment_data_extensions.h"
#include "game/features/equipment/equipment_module.h"
#include "game/features/equipment/equipment_samples.h"
#include "game/features/equipment/forge/parameters.h"
#include "game/features/player/player_module.h"
#include "game/ui/icons/icon_of.h"
#include "game/ui/kit.h"
#include "util/ui/ui_utils.h"

// Shows one piece and offers a single button with two roles: it equips a piece that can be worn
// now, and otherwise just closes the window. The parameter's Item is dereferenced without a check,
// so whoever opens the window must set it.
class ForgeSuccessfullyMediator : public Window<ForgeSuccessfullyParameter> {
 public:
  using Self = ForgeSuccessfullyMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const ForgeSuccessfullyParameter& given) override;
  bool IsUsable() const;
  void OnOperationPressed();

  Ref<BaseIcon> baseIcon;
  Ref<engine::Text> _name;
  Ref<engine::Text> requirement;
  Ref<engine::Button> operationBtn;
  Ref<engine::Text> operationText;
};

REGISTER_WINDOW(ForgeSuccessfullyMediator);

void ForgeSuccessfullyMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_craft_success").Sample([] {
    return ForgeSuccessfullyParameter{.Item = &EquipmentSamples::Piece("item_guard_sword")};
  });
  Pane stage = window.Stage().Size(0, 230);
  stage.Part(BIND(baseIcon, "p_avatar_item")).Size(140, 140).At(Edge::Top, {0, 16});
  stage.Row().On("sp_panel_dark").Size(420, 50).At(Edge::Bottom, {0, 10}).Heading(BIND(_name));
  window.Text(BIND(requirement, "p_text_equip_requirement")).Centered();
  window.Foot()
      .Button(BIND(operationBtn, "p_btn_equip"), "", &Self::OnOperationPressed)
      .Green()
      .Caption(BIND(operationText, "p_text_equip"));
}

bool ForgeSuccessfullyMediator::IsUsable() const {
  // The user info can be missing, which counts as not usable. The required level itself is enough:
  // a lord of level 10 may wear a piece that requires 10.
  const auto& lord = ModuleRefer::PlayerModule().UserInfo();
  return lord && lord->level >= Given().Item->EquipLevelReq;
}

void ForgeSuccessfullyMediator::OnOpen(const ForgeSuccessfullyParameter& given) {
  const auto icon = IconOf::Item(EquipmentDataExtensions::GetItemInternalID(*given.Item));
  baseIcon->FeedData(icon);
  _name->SetText(icon->GetName());
  const std::string level = Utils::I18N("id_requires_lord_level_num", "0", given.Item->EquipLevelReq);
  requirement->SetText(IsUsable() ? level : UIUtils::Colorful(level, ColorConstant::TEXT_RED));
  // The gray look is set once at opening. The press handler doesn't rely on it and tests IsUsable
  // itself.
  SetGray(operationBtn, !IsUsable());
  // For a piece that is already worn the caption turns to a confirmation, matching the handler,
  // which then closes without a request.
  const bool isWorn = ModuleRefer::EquipmentModule().IsDressed(given.Item->InternalId);
  operationText->SetText(Utils::I18N(isWorn ? "id_uppercase_confirm" : "id_uppercase_equip"));
}

void ForgeSuccessfullyMediator::OnOperationPressed() {
  const EquipmentModule& module = ModuleRefer::EquipmentModule();
  const auto* line = Given().Item->EquipmentGroup2Cell();
  // Everything is checked again at the press, since the level or the worn pieces may have changed
  // while the window was open. A piece without a row for its group can't be worn either, because
  // the request is made from that row.
  const bool canWear = line != nullptr && IsUsable() && !module.IsDressed(Given().Item->InternalId);
  // The order matters: when the piece can't be worn, the request is never attempted and the window
  // closes. Otherwise it closes as soon as the request is sent, without waiting for the answer,
  // and stays open if sending gave another result, so that the player can press again.
  if (!canWear || module.SendEquipEquipment(*line).Result() == ServiceResult::Sent) {
    CloseSelf();
  }
}
