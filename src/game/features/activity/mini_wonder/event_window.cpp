// MiniWonderUIMediator: how the war for the mini wonders goes, and the way to them.
#include "data/config/activity.h"
#include "data/db/row_time.h"
#include "game/base/module_refer.h"
#include "game/base/scene_refer.h"
#include "game/features/activity/center/activity_module.h"
#include "game/features/activity/mini_wonder/mini_wonder_module.h"
#include "game/features/activity/mini_wonder/parameters.h"
#include "game/features/kingdom/kingdom_scene.h"
#include "game/features/kingdom/mini_map/mini_map_module.h"
#include "game/shell/goto_utils.h"
#include "game/ui/kit.h"

// The window keeps no data of its own. UpdateUI reads everything anew from MiniWonderModule, once
// on opening and then every second, so the countdown and the number of fights follow the module
// without further events.
class MiniWonderUIMediator : public Window<> {
 public:
  using Self = MiniWonderUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void UpdateUI();
  void OnGotoClick();

  Ref<engine::Image> _picture;
  Ref<engine::Text> _timeLabel;
  Ref<engine::Text> _hintOngoing;
  Ref<engine::SceneObject> _hintOver;
};

REGISTER_WINDOW(MiniWonderUIMediator);

void MiniWonderUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("event_facility_name");
  auto [picture, facts] = window.Columns(5, 4);
  picture.Stage().Image(BIND(_picture)).Grow();
  Pane state = facts.Card();
  state.Amount("sp_icon_time", BIND(_timeLabel, "p_text_time")).Bold();
  state.Text(BIND(_hintOngoing, "p_text_hint_ongoing")).Bold();
  facts.Card(BIND(_hintOver, "p_hint_text")).Paragraph("event_facility_ongoing_tip");
  facts.Card().Grow().Paragraph("event_facility_description").Name("p_text_discription");
  window.Foot().Button("id_uppercase_go_to", &Self::OnGotoClick).Name("p_btn_go_to");
}

void MiniWonderUIMediator::OnOpen() {
  Listen().EverySecond(&Self::UpdateUI);
  UpdateUI();
}

void MiniWonderUIMediator::UpdateUI() {
  const MiniWonderModule& wonders = ModuleRefer::MiniWonderModule();
  const auto& activity = wonders.ActivityData();
  // Without an activity the window stays as it is, and the next second tries again.
  if (!activity) {
    return;
  }
  if (const auto* row = ConfigRefer::ActivityCenterConfig().Find(activity->i_activity_group)) {
    ShowSprite(_picture, row->Image);
  }
  const int64_t target = MiniWonderModule::TargetTime(*activity);
  const int64_t left = RowTime::Until(target);
  // Missing event data counts as no fights.
  const int32_t fights = wonders.EventData() ? wonders.EventData()->fighting_num : 0;
  _timeLabel->SetText(Utils::I18N("event_facility_finished_tip_num", "0", Utils::FormatSimpleTime(left)));
  _hintOngoing->SetText(Utils::I18N("event_facility_in_progress", "0", fights));
  // Despite its name this hint is shown while at least one fight is going on, and hidden at 0.
  SetVisible(_hintOver, fights > 0);
  // Once the time is up the activity has to be loaded again. UpdateUI keeps running, so this call
  // repeats every second with the same target until the activity's data gives a new one.
  if (left == 0) {
    ModuleRefer::ActivityModule().ReloadAfter(target);
  }
}

void MiniWonderUIMediator::OnGotoClick() {
  // The callback captures nothing of the window, so it does not matter that CloseSelf may have run
  // before the kingdom is reached. The scene's location is read inside it, when the kingdom is
  // there to be asked.
  GotoUtils::GotoKingdom([] {
    ModuleRefer::MiniMapModule().ShowOnly(MiniMapItemType::MiniWonder);
    MiniMapModule::OpenMiniMap(MiniMapParam::BackToKingdom(SceneRefer::KingdomScene()->LookAtLocation()));
  });
  CloseSelf();
}
