// DugoutRecallUIMediator: the troops in hiding, and the button that calls them back.
// DugoutBubbleUIMediator: the note over the dugout while somebody hides there.
#include "data/city_constant.h"
#include "data/config/building_type.h"
#include "data/config/game_configs.h"
#include "data/config/troops.h"
#include "data/db/city_ext.h"
#include "data/db/city_tile.h"
#include "data/db/user_job.h"
#include "framework/core/server_time.h"
#include "game/base/common_constant.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/module_refer.h"
#include "game/features/buildings/dugout/dugout_module.h"
#include "game/features/buildings/dugout/parameters.h"
#include "game/features/march/details/own_troop_parts.h"
#include "game/features/player/player_module.h"
#include "game/ui/kit.h"
#include "net/requests/city.h"

// Shows the hidden troops with their remaining time and a recall button, and, in a second small
// window, a note with the total and the time left. Both windows ask the dugout module every frame
// instead of waiting for events. The recall window rebuilds its troop list only when the total
// differs from the one it shows, while time, cooldown and button are set on each tick. The note
// closes itself once no time is left.
class DugoutRecallUIMediator : public Window<> {
 public:
  using Self = DugoutRecallUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void ShowTroop();
  void Tick();
  void OnRecallClick() {
    ModuleRefer::DugoutModule().SendRecallTroop(_recallBtn).Then(this, &Self::CloseSelf);
  }

  int64_t _troopCount = 0;  // as shown
  Ref<PartList> _troopGroup;
  Ref<engine::Text> _troopCountInfo;
  Ref<engine::Slider> _timeSlider;
  Ref<engine::Text> _timeValueText;
  Ref<engine::Text> _discText;
  Ref<engine::SceneObject> _cdObj;
  Ref<engine::Text> _cdText;
  Ref<engine::Button> _recallBtn;
};
REGISTER_WINDOW(DugoutRecallUIMediator);

void DugoutRecallUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_dugout").Size(820, 640);
  window.Card().Figure("id_troops", BIND(_troopCountInfo, "p_value_troop"), "sp_icon_troop_infantry");
  window.Scroll()
      .Repeat<TroopDetailComponent>(BIND(_troopGroup, "p_troop_group"))
      .Empty("building_dugout_empty");
  Pane time = window.Card().Spacing(4);
  time.Text("building_dugout_hide_troops_remain_time").Bold();
  time.Bar(BIND(_timeSlider, "p_progress_time")).Caption(BIND(_timeValueText, "p_value_time"));
  time.Paragraph(BIND(_discText, "p_text_discription")).Small();
  window.Column(BIND(_cdObj, "p_cd")).Centered().Text(BIND(_cdText, "p_text_cd"));
  window.Foot().Button(BIND(_recallBtn, "p_btn_recall"), "id_uppercase_recall", &Self::OnRecallClick);
}

void DugoutRecallUIMediator::OnOpen() {
  constexpr int32_t SecondsPerMinute = 60;
  ShowTroop();
  // The cooldown is configured in seconds and shown in whole minutes: 600 becomes 10, and 90
  // becomes 1 because the division drops the rest.
  _discText->SetText(Utils::I18N(
      "building_dugout_recall_troops", "0",
      ConfigRefer::GameConfigsConfig().GetIntValue(GameConfigNameConstant::DUGOUT_RECALL_COOLDOWN, 0) /
          SecondsPerMinute));
  // Called once directly so that the texts, the slider and the button are filled before the first
  // frame callback.
  Tick();
  Listen().EveryFrame(&Self::Tick);
}

void DugoutRecallUIMediator::ShowTroop() {
  // Remembered so that Tick can tell when the list is out of date.
  _troopCount = ModuleRefer::DugoutModule().GetTroopInDugout();
  _troopCountInfo->SetText(AmountFormat::Whole(_troopCount));
  // Tick calls this method again while the window is open, so the old groups have to go or they
  // would be shown twice.
  _troopGroup->Clear();
  const auto& city = ModuleRefer::PlayerModule().CityExt();
  for (const UnitTypeConfigCell* type : ConfigRefer::UnitTypeConfig().Rows()) {
    // Only these three types can get a group, and then only if some of them are hiding. The order
    // of the groups is that of the config rows.
    const bool isShown = type->Id == "infantry" || type->Id == "ranged" || type->Id == "cavalry";
    // The city row is tested before it is used. Without it the list stays empty and the total
    // reads 0.
    if (isShown && city && city->GetTroopCountInDugout(type->Id) > 0) {
      _troopGroup->Add<TroopDetailComponent>().SetData(type->Id,
                                                       TroopDetailComponent::TroopFrom::Troop_In_Dugout);
    }
  }
}

void DugoutRecallUIMediator::Tick() {
  const DugoutModule& dugout = ModuleRefer::DugoutModule();
  // Comparing totals first avoids rebuilding the whole list on every frame.
  if (dugout.GetTroopInDugout() != _troopCount) {
    ShowTroop();  // their time was over
  }
  const int64_t coolDown = dugout.GetLeftTimeForRecall();
  SetVisible(_cdObj, coolDown > 0);
  if (coolDown > 0) {
    _cdText->SetText(Utils::I18N(
        "building_dugout_recall_not_ready", "0",
        BrimGUIUtils::GetColoredText(ColorConstant::TEXT_RED, Utils::FormatSimpleTime(coolDown))));
  }
  // Both conditions count: 500 hidden troops with 30 seconds of cooldown left keep the button
  // disabled, and so does a finished cooldown with nobody in hiding. It comes after the ShowTroop
  // call above so that it uses the current total.
  BrimGUIUtils::ButtonEnable(*_recallBtn, coolDown <= 0 && _troopCount > 0);
  _timeValueText->SetText(Utils::FormatSimpleTime(dugout.GetLeftTimeForDugout()));
  // Both sides are made float because a division of whole numbers would give 0 for anything short
  // of the full time. With 1800 of 7200 seconds left the slider stands at 0.25, and without a job
  // it is 0 / 1, that is 0.
  _timeSlider->SetValue(static_cast<float>(dugout.GetLeftTimeForDugout()) /
                        static_cast<float>(dugout.MaxTimeForDugout()));
}

class DugoutBubbleUIMediator : public Window<CityHeadUIMediator::CityHeadUIParameter, CityHeadUIMediator> {
 public:
  using Self = DugoutBubbleUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void ShowTime();

  Ref<engine::Text> _title;
  Ref<engine::Text> _timeText;
};
REGISTER_WINDOW(DugoutBubbleUIMediator);

namespace {

/// The gallery needs somebody in hiding.
CityHeadUIMediator::CityHeadUIParameter SampleHiding() {
  // The same id goes into the job row and onto the building below. They must agree, as the module
  // finds the job through the building.
  constexpr int64_t Job = 2;
  const int64_t uid = ModuleRefer::PlayerModule().Uid();
  const int64_t now = ServerTime::Now();
  const Json job =
      Json::Object({{"uid", uid}, {"job_id", Job}, {"time_start", now}, {"time_end", now + 7200}});
  // The job's own times are based on ServerTime::Now, whereas the stamp handed over with the batch
  // is in milliseconds.
  DBRefer::UserJobDatabase().ReceiveData(Json::Array({job}),
                                         ServerTime::Instance().ServerTimestampInMilliseconds());
  // Ties the dugout to the sample job. Without this link the time left would be 0 and the note
  // would close as soon as it opened.
  if (const auto building = DBRefer::CityTileDatabase().GetByBuildingType(
          ConfigRefer::BuildingTypeConfig().s2i(CityConstant::DUGOUT))) {
    building->task_job_id = Job;
  }
  return {};
}

}  // namespace

void DugoutBubbleUIMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::SceneUI).Plain().Sample(&SampleHiding);
  Pane dugout = window.Stack().Size(200, 230);
  Pane note = dugout.Column().On("sp_panel_dark").Size(200, 62).At(Edge::Top).Centered().Light().Spacing(0);
  note.Text(BIND(_title, "p_text_title")).Small().Bold();
  note.Text(BIND(_timeText, "p_text_time")).Small();
}

void DugoutBubbleUIMediator::OnOpen() {
  // The title is set once, so the total stays as it was on opening. Only the time below it is
  // refreshed.
  _title->SetText(Format("{0}: {1}", Utils::I18N("id_troops"),
                         AmountFormat::Whole(ModuleRefer::DugoutModule().GetTroopInDugout())));
  ShowTime();
  Listen().EveryFrame(&Self::ShowTime);
}

void DugoutBubbleUIMediator::ShowTime() {
  const int64_t left = ModuleRefer::DugoutModule().GetLeftTimeForDugout();
  // Zero is also the answer when there is no hiding job, so the note closes when the job
  // disappears as well as when its time runs out.
  if (left == 0) {
    CloseSelf();
  } else {
    _timeText->SetText(Utils::FormatSimpleTime(left));
  }
}
