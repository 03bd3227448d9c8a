// RallyPrepareMediator: how long a rally waits for members. Then its leader chooses his troops.
#include "data/tile_type.h"
#include "game/base/module_refer.h"
#include "game/features/march/march_module.h"
#include "game/features/march/selection/march_ui_params.h"
#include "game/features/military/rally/parameters.h"
#include "game/features/military/rally/rally_module.h"
#include "game/ui/kit.h"
#include "game/ui/widgets/selected_items_group.h"

// Offers the waiting times that RallyModule's GetTimeData returns and joins the chosen one with
// the target it was opened for. No request goes out from here: the result is a
// RallyMarchParameter, handed to the march panel.
class RallyPrepareMediator : public Window<RallyPrepareParameter> {
 public:
  using Self = RallyPrepareMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const RallyPrepareParameter& given) override;
  void OnClose() override { _selectedGroup->Release(); }
  void UpdateButton();
  void OnSelectedTimeFinish();

  Ref<SelectedItemsGroup> _selectedGroup;
  Ref<engine::Button> _setButton;
};

REGISTER_WINDOW(RallyPrepareMediator);

void RallyPrepareMediator::Describe(WindowDescription<Self>& window) {
  window.Dialog("id_uppercase_launch_rally").Sample([] { return RallyPrepareParameter{}; });
  window.Paragraph("rally_set_time_tip");
  window.Part(BIND(_selectedGroup, "p_content"));
  window.Foot().Button(BIND(_setButton, "p_btn_set"), "id_uppercase_launch", &Self::OnSelectedTimeFinish);
}

void RallyPrepareMediator::OnOpen(const RallyPrepareParameter& given) {
  _selectedGroup->Feed(ModuleRefer::RallyModule().GetTimeData(given.time_view_max));
  // The callback is set only after the rows are fed, so UpdateButton is also called once by hand
  // to match the button to the first selection.
  _selectedGroup->OnItemChanged = To<&Self::UpdateButton>(this);
  UpdateButton();
}

void RallyPrepareMediator::UpdateButton() {
  BrimGUIUtils::ButtonEnable(*_setButton, _selectedGroup->GetSelectedData().has_value());
}

void RallyPrepareMediator::OnSelectedTimeFinish() {
  const std::any chosen = _selectedGroup->GetSelectedData();
  // The pointer form of any_cast gives null both for an empty selection and for a value of another
  // type. The rows must therefore carry exactly an int32_t; an int64_t would end here too.
  const auto* seconds = std::any_cast<int32_t>(&chosen);
  if (seconds == nullptr) {
    return;
  }
  const RallyPrepareParameter& target = Given();
  auto march = std::make_shared<RallyMarchParameter>();
  march->SetLocation({static_cast<int32_t>(target.K), target.X, target.Y});
  march->opType = MarchDatabaseCell::EnumType::rally;
  march->subType = target.subType;
  march->time = *seconds;
  march->bossIndex = target.BossIndex;
  march->oppId = target.Opponent;
  march->isAgainstMonsters = target.isAgainstMonsters;
  march->tile_type = target.TileType;
  march->isAllanceBoss = target.isAllanceBoss;
  march->speedRate = target.speedRate;
  // `target` refers to this window's own parameter, so everything needed is copied into `march`
  // before the window closes.
  CloseSelf();
  ModuleRefer::MarchModule().OpenMarchPanel(march);
}
