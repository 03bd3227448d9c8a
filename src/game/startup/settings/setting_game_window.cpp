// Settings of the device and of the server, behind switches.
#include "game/startup/settings/setting_game_window.h"

#include "data/db/user_info.h"
#include "data/notification_constant.h"
#include "engine/system/application.h"
#include "engine/ui/widgets.h"
#include "framework/core/coroutine_manager.h"
#include "game/base/module_refer.h"
#include "game/features/player/player_module.h"
#include "game/startup/settings/game_settings.h"
#include "game/startup/settings/setting_module.h"
#include "game/ui/widgets/switch_component.h"
#include "util/platform/platform_adaptor.h"
#include "util/scene/delayed_actions.h"

REGISTER_WINDOW(SettingGameUIMediator);

namespace {

constexpr int64_t kDebugTaps = 10;
constexpr float kDebugSeconds = 3;

void ChooseFrameRate(const engine::Toggle& toggle, int rate) {
  IPlatformAdaptor* adaptor = PlatformAdaptor::CurrentAdaptor();
  if (toggle.IsOn() && adaptor != nullptr && engine::Application::TargetFrameRate() != rate) {
    adaptor->SetFrameRate(rate);
  }
}

}  // namespace

void SettingGameUIMediator::Describe(WindowDescription<Self>& window) {
  window.FullScreen();
  window.Child<engine::Text>("p_full_screen_title_text").Label("id_uppercase_game_settings");
  window.Child<engine::Text>("p_text_sound").Label("id_uppercase_audio");
  window.Child<engine::Text>("p_text_music").Label("id_music");
  window.Bind(FIELD(_music), "p_switch_music");
  window.Child<engine::Text>("p_text_sfx").Label("id_sfx");
  window.Bind(FIELD(_sfx), "p_switch_sfx");
  window.Child<engine::Text>("p_text_equipment").Label("id_equipment_display");
  window.Child<engine::Text>("p_text_use_equipment").Label("settings_game_equipment_display_description");
  window.Bind(FIELD(_equipment), "p_switch_use_equipment");
  window.Child<engine::Text>("p_text_graphic").Label("id_graphics");
  window.Child<engine::Text>("p_text_frame").Label("settings_graphics_description");
  window.Child("p_group_frame").Row().Choices();
  window.Bind(FIELD(_frame30), "p_btn_frame_1").In("p_group_frame").ToggleChanged(&Self::OnFrame30CallBack);
  window.Child<engine::Text>("p_value_frame_1").In("p_btn_frame_1").Label("settings_graphics_30_rate");
  window.Bind(FIELD(_frame60), "p_btn_frame_2").In("p_group_frame").ToggleChanged(&Self::OnFrame60CallBack);
  window.Child<engine::Text>("p_value_frame_2").In("p_btn_frame_2").Label("settings_graphics_60_rate");
  window.Child<engine::Button>("p_debug_entry").Click(&Self::OnDebugEntryClick).Invisible();
  window.Bind(FIELD(_debugSlot), "p_slot_debug").Hidden();
  window.Child<engine::Text>("p_text_use_www").In("p_slot_debug").Label("settings_debug_use_www");
  window.Bind(FIELD(_useWWW), "p_switch_use_www").In("p_slot_debug");
  window.Child<engine::Text>("p_text_use_log").In("p_slot_debug").Label("settings_debug_use_log");
  window.Bind(FIELD(_useLog), "p_switch_use_log").In("p_slot_debug");
}

void SettingGameUIMediator::OnOpen(const std::shared_ptr<UIParameter>&) {
  SettingModule* settings = &ModuleRefer::SettingModule();
  const auto feed = [](const Ref<SwitchComponent>& part, bool isOn, Delegate<void(bool)> onSwitch) {
    part->FeedData(std::make_shared<SwitchComponentData>(isOn, std::move(onSwitch)));
  };
  const auto& player = ModuleRefer::PlayerModule().UserInfo();
  feed(_music, GameSettings::MusicOn(), To<&SettingModule::SetMusicOn>(settings));
  feed(_sfx, GameSettings::SfxOn(), To<&SettingModule::SetSfxOn>(settings));
  feed(_equipment, !player || player->GetSettingValue(SettingConstant::Permit_OtherEquipment),
       To<&SettingModule::SetDisplayEquipment>(settings));
  feed(_useWWW, GameSettings::UseWWW(), To<&SettingModule::SetUseWWW>(settings));
  feed(_useLog, GameSettings::EnableLog(), To<&SettingModule::SetEnableLog>(settings));
  _debugTrigger = GameSettings::DebugOn();
  _debugSlot->SetActive(_debugTrigger);
  if (const IPlatformAdaptor* adaptor = PlatformAdaptor::CurrentAdaptor()) {
    _frame30->SetIsOn(adaptor->GetFrameRate() == PlatformAdaptor::FRAME_30);
    _frame60->SetIsOn(adaptor->GetFrameRate() == PlatformAdaptor::FRAME_60);
  }
}

void SettingGameUIMediator::OnClose(const std::shared_ptr<UIParameter>&) {
  StopDebugReset();
}

void SettingGameUIMediator::OnFrame30CallBack() {
  ChooseFrameRate(*_frame30, PlatformAdaptor::FRAME_30);
}

void SettingGameUIMediator::OnFrame60CallBack() {
  ChooseFrameRate(*_frame60, PlatformAdaptor::FRAME_60);
}

void SettingGameUIMediator::OnDebugEntryClick() {
  if (++_debugCounter >= kDebugTaps) {
    StopDebugReset();
    _debugCounter = 0;
    _debugTrigger = !_debugTrigger;
    _debugSlot->SetActive(_debugTrigger);
    GameSettings::SetDebugOn(_debugTrigger);
  }
  if (_debugReset == 0) {
    _debugReset = CoroutineManager::Start(ResetDebugCounter());
  }
}

engine::Routine SettingGameUIMediator::ResetDebugCounter() {
  co_await engine::RealSeconds(kDebugSeconds);
  _debugCounter = 0;
  _debugReset = 0;
}

void SettingGameUIMediator::StopDebugReset() {
  Utils::StopCoroutine(std::exchange(_debugReset, 0));
}
