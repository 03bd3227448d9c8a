// Settings of the device and of the server, behind switches.
#include "game/startup/setting_windows.h"

#include <array>

#include "data/config/config_refer.h"
#include "data/config/game_configs.h"
#include "data/db/user_info.h"
#include "engine/system/application.h"
#include "engine/ui/widgets.h"
#include "framework/core/coroutine_manager.h"
#include "framework/core/event_manager.h"
#include "framework/ui/ui_manager.h"
#include "game/base/city_events.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/module_refer.h"
#include "game/base/notification_constant.h"
#include "game/base/ui_name_constant.h"
#include "game/features/player/player_module.h"
#include "game/startup/game_settings.h"
#include "game/startup/setting_module.h"
#include "game/ui/switch_component.h"
#include "util/localization/i18n.h"
#include "util/localization/text_helpers.h"
#include "util/platform/platform_adaptor.h"

// Builds the settings screens: a main page of entries, the game settings, the notification list
// with its cells, and a window for long texts. Describe names the widgets and their handlers, and
// OnOpen or OnFeedData then fills them with the present values. Switches of the game settings
// report straight to SettingModule, while a notification's change goes from the cell through its
// data to the window and on to SettingModule. The frame rate goes to the platform adaptor instead.
REGISTER_WINDOW(SettingMainPageUIMediator);
REGISTER_WINDOW(SettingGameUIMediator);
REGISTER_WINDOW(SettingNotificationUIMediator);
REGISTER_PART(NotificationItemCell);
REGISTER_WINDOW(TextUIMediator);

namespace {

constexpr const char* kTitle = "p_full_screen_title_text";
constexpr int64_t kDebugTaps = 10;
constexpr float kDebugSeconds = 3;

void Open(const std::string& window) {
  UIManager::Instance().Open(window);
}

// Takes localization keys, not finished texts: TextUIMediator translates both when it opens.
void OpenText(const char* title, const char* content) {
  UIManager::Instance().Open(UINameConstant::TextUIMediator,
                             std::make_shared<TextUIMediator::Parameter>(title, content));
}

// Only the value 1 shows the entry; with the fallback of 0 it stays hidden.
bool HasMoreGames() {
  return ConfigRefer::GameConfigsConfig().GetIntValue(GameConfigNameConstant::PLAY_MORE_BUTTUON_DISPLAY, 0) ==
         1;
}

void TellGuide(const char* button) {
  EventManager::Instance().TriggerEvent(
      SpecialButtonClickEvent(UINameConstant::SettingMainPageUIMediator, button));
}

}  // namespace

void SettingMainPageUIMediator::Describe(WindowDescription<Self>& window) {
  window.FullScreen();
  window.Child<engine::Text>(kTitle).Label("id_uppercase_settings");
  window.Child("p_group_entries");
  // Makes a button in the group and a text inside that button. The handler is a member of this
  // window, so a new entry needs a method here as well.
  const auto entry = [&window](const char* button, const char* text, const char* label,
                               void (Self::*method)()) {
    window.Child<engine::Button>(button).In("p_group_entries").Click(method).Size(360, 88);
    window.Child<engine::Text>(text).In(button).Label(label);
  };
  entry("p_btn_game_settings", "p_text_game_settings", "id_game_settings", &Self::OnSettingClick);
  entry("p_btn_account", "p_text_account", "id_account", &Self::OnAccountClick);
  entry("p_btn_notifications", "p_text_notifications", "id_notifications", &Self::OnNotificationClick);
  entry("p_btn_language", "p_text_language", "id_language", &Self::OnLanguageClick);
  entry("p_btn_community", "p_text_community", "id_community", &Self::OnCommunityClick);
  entry("p_btn_terms_of_service", "p_text_terms_of_service", "id_terms_of_service", &Self::OnTermOfService);
  entry("p_btn_privacy_policy", "p_text_privacy_policy", "id_privacy_policy", &Self::OnPrivacyPolicy);
  // Bound to a field, unlike the entries above, because OnOpen has to show or hide it.
  window.Bind(FIELD(_moreGames), "p_btn_more_games")
      .In("p_group_entries")
      .Click(&Self::OnMoreGame)
      .Size(360, 88);
  window.Child<engine::Text>("p_text_more_games").In("p_btn_more_games").Label("id_more_games");
}

void SettingMainPageUIMediator::OnOpen(const std::shared_ptr<UIParameter>&) {
  _moreGames->Object().SetActive(HasMoreGames());
}

void SettingMainPageUIMediator::OnSettingClick() {
  Open(UINameConstant::SettingGameUIMediator);
}

void SettingMainPageUIMediator::OnAccountClick() {
  TellGuide("p_btn_account");
  Open(UINameConstant::AccountMainPageUIMediator);
}

void SettingMainPageUIMediator::OnNotificationClick() {
  Open(UINameConstant::SettingNotificationUIMediator);
}

void SettingMainPageUIMediator::OnLanguageClick() {
  Open(UINameConstant::SettingLanguageUIMediator);
}

void SettingMainPageUIMediator::OnCommunityClick() {
  TellGuide("p_btn_community");
  Open(UINameConstant::CommunityUIMediator);
}

void SettingMainPageUIMediator::OnTermOfService() {
  OpenText("id_uppercase_terms_of_service", "settings_terms_of_service_content");
}

void SettingMainPageUIMediator::OnPrivacyPolicy() {
  OpenText("id_uppercase_privacy_policy", "settings_privacy_policy_content");
}

void SettingMainPageUIMediator::OnMoreGame() {
  // Asked again, because the configuration may have changed since OnOpen decided whether to show
  // the button.
  if (HasMoreGames()) {
    Open(UINameConstant::MoreGameUIMediator);
  }
}

void SettingGameUIMediator::Describe(WindowDescription<Self>& window) {
  window.FullScreen();
  window.Child<engine::Text>(kTitle).Label("id_uppercase_game_settings");
  const auto line = [&window](const char* group, const char* text, const char* label) {
    window.Child(group).Row();
    window.Child<engine::Text>(text).In(group).Label(label);
  };
  window.Child<engine::Text>("p_text_sound").Label("id_uppercase_audio");
  line("p_group_music", "p_text_music", "id_music");
  window.Bind(FIELD(_music), "p_switch_music").In("p_group_music");
  line("p_group_sfx", "p_text_sfx", "id_sfx");
  window.Bind(FIELD(_sfx), "p_switch_sfx").In("p_group_sfx");
  window.Child<engine::Text>("p_text_equipment").Label("id_equipment_display");
  line("p_group_equipment", "p_text_use_equipment", "settings_game_equipment_display_description");
  window.Bind(FIELD(_equipment), "p_switch_use_equipment").In("p_group_equipment");
  window.Child<engine::Text>("p_text_graphic").Label("id_graphics");
  window.Child<engine::Text>("p_text_frame").Label("settings_graphics_description");
  window.Child("p_group_frame").Row().Choices();
  window.Bind(FIELD(_frame30), "p_btn_frame_1").In("p_group_frame").ToggleChanged(&Self::OnFrame30CallBack);
  window.Child<engine::Text>("p_value_frame_1").In("p_btn_frame_1").Label("settings_graphics_30_rate");
  window.Bind(FIELD(_frame60), "p_btn_frame_2").In("p_group_frame").ToggleChanged(&Self::OnFrame60CallBack);
  window.Child<engine::Text>("p_value_frame_2").In("p_btn_frame_2").Label("settings_graphics_60_rate");
  window.Child<engine::Button>("p_debug_entry").Click(&Self::OnDebugEntryClick).Invisible();
  // Starts hidden; OnOpen and the tenth tap on p_debug_entry decide whether it shows.
  window.Bind(FIELD(_debugSlot), "p_slot_debug").Hidden();
  window.Bind(FIELD(_useWWW), "p_switch_use_www").In("p_slot_debug");
  window.Bind(FIELD(_useLog), "p_switch_use_log").In("p_slot_debug");
}

void SettingGameUIMediator::OnOpen(const std::shared_ptr<UIParameter>&) {
  SettingModule* settings = &ModuleRefer::SettingModule();
  const auto feed = [](const Ref<SwitchComponent>& part, bool isOn, Delegate<void(bool)> onSwitch) {
    part->FeedData(std::make_shared<SwitchComponentData>(isOn, std::move(onSwitch)));
  };
  const auto& player = ModuleRefer::PlayerModule().UserInfo();
  // The delegates of these switches point at the module, not at this window, so a change doesn't
  // pass through here.
  feed(_music, GameSettings::MusicOn(), To<&SettingModule::SetMusicOn>(settings));
  feed(_sfx, GameSettings::SfxOn(), To<&SettingModule::SetSfxOn>(settings));
  // Without user data the switch shows on, and the null check comes first so that the setting
  // isn't read through an empty pointer.
  feed(_equipment, !player || player->GetSettingValue(SettingConstant::Permit_OtherEquipment),
       To<&SettingModule::SetDisplayEquipment>(settings));
  feed(_useWWW, GameSettings::UseWWW(), To<&SettingModule::SetUseWWW>(settings));
  feed(_useLog, GameSettings::EnableLog(), To<&SettingModule::SetEnableLog>(settings));
  // A copy of the stored flag, which the taps flip and write back with SetDebugOn.
  _debugTrigger = GameSettings::DebugOn();
  _debugSlot->SetActive(_debugTrigger);
  // Without an adaptor both toggles stay as they are. At a rate other than these two, both are set
  // to off.
  if (const IPlatformAdaptor* adaptor = PlatformAdaptor::CurrentAdaptor()) {
    _frame30->SetIsOn(adaptor->GetFrameRate() == PlatformAdaptor::FRAME_30);
    _frame60->SetIsOn(adaptor->GetFrameRate() == PlatformAdaptor::FRAME_60);
  }
}

void SettingGameUIMediator::OnClose(const std::shared_ptr<UIParameter>&) {
  // The timer writes to this window's fields, so it must not run on after the close.
  StopDebugReset();
}

namespace {

void ChooseFrameRate(const engine::Toggle& toggle, int rate) {
  IPlatformAdaptor* adaptor = PlatformAdaptor::CurrentAdaptor();
  // A toggle that has just gone off must not set its rate. On a change from FRAME_30 to FRAME_60,
  // the first toggle is off and does nothing, while the second is on, finds another target rate
  // and sets its own. The comparison also spares the adaptor a call for the rate that already
  // holds.
  if (toggle.IsOn() && adaptor != nullptr && engine::Application::TargetFrameRate() != rate) {
    adaptor->SetFrameRate(rate);
  }
}

}  // namespace

void SettingGameUIMediator::OnFrame30CallBack() {
  ChooseFrameRate(*_frame30, PlatformAdaptor::FRAME_30);
}

void SettingGameUIMediator::OnFrame60CallBack() {
  ChooseFrameRate(*_frame60, PlatformAdaptor::FRAME_60);
}

void SettingGameUIMediator::OnDebugEntryClick() {
  // The first tap makes the count 1 and starts the timer. If nine more come within its three
  // seconds, the tenth flips the debug slot, stores the choice and clears the count. After only
  // six, the timer sets the count back to 0 and the next tap is the first again.
  if (++_debugCounter >= kDebugTaps) {
    StopDebugReset();
    _debugCounter = 0;
    _debugTrigger = !_debugTrigger;
    _debugSlot->SetActive(_debugTrigger);
    GameSettings::SetDebugOn(_debugTrigger);
  }
  // Zero means that no timer runs, so there is at most one. This also holds just after a flip: the
  // tenth tap starts a new timer here, with the count at 0.
  if (_debugReset == 0) {
    _debugReset = CoroutineManager::Start(ResetDebugCounter());
  }
}

engine::Routine SettingGameUIMediator::ResetDebugCounter() {
  co_await engine::RealSeconds(kDebugSeconds);
  _debugCounter = 0;
  // Lets the next tap start a timer, and keeps StopDebugReset from stopping a routine that has
  // ended.
  _debugReset = 0;
}

void SettingGameUIMediator::StopDebugReset() {
  if (_debugReset != 0) {
    CoroutineManager::Stop(_debugReset);
    _debugReset = 0;
  }
}

void SettingNotificationUIMediator::Describe(WindowDescription<Self>& window) {
  window.FullScreen();
  window.Child<engine::Text>(kTitle).Label("id_uppercase_notifications");
  window.Bind(FIELD(_table), "p_item_table").Cells<NotificationItemCell>();
}

void SettingNotificationUIMediator::OnOpen(const std::shared_ptr<UIParameter>&) {
  // The table below takes its size from NOTIFICATIONS. A group added there without a pair here
  // would leave null pointers in the last row, which the loop hands to I18N; a pair too many
  // doesn't compile.
  struct Row {
    const char* title;
    const char* description;
  };
  // In the order of SettingConstant::NOTIFICATIONS.
  constexpr std::array<Row, std::size(SettingConstant::NOTIFICATIONS)> kRows{{
      {"id_scout_alert", "settings_notification_scout"},
      {"id_war", "settings_notification_war"},
      {"id_rallies", "settings_notification_rallies"},
      {"id_development", "settings_notification_development"},
      {"id_messages", "settings_notification_messages"},
      {"id_new_dawn_rallies", "settings_notification_new_dawn"},
      {"id_alliance_chat", "settings_notification_alliance_chat"},
      {"id_rewards", "settings_notification_rewards"},
      {"id_misc", "settings_notification_misc"},
      {"id_contacts", "settings_notification_contact_chat"},
      {"id_alliance_events", "settings_notification_alliance_events"},
  }};
  // Without this, a window that is opened again would list its rows twice.
  _table->clear();
  for (size_t i = 0; i < kRows.size(); ++i) {
    const auto item = std::make_shared<NotificationItemData>();
    item->notificationGroup = SettingConstant::NOTIFICATIONS[i];
    item->title = Utils::I18N(kRows[i].title);
    item->description = Utils::I18N(kRows[i].description);
    item->OnSwitch = To<&Self::OnSwitch>(this);
    _table->addChild(item);
  }
}

// The window keeps no record of the change. What a cell shows when it is next fed is the module's
// answer to IsNotificationOn.
void SettingNotificationUIMediator::OnSwitch(bool isOn, int32_t group, Ref<engine::RectTransform> lockable) {
  ModuleRefer::SettingModule().RequestSaveNotificationConfig(group, isOn, lockable);
}

void NotificationItemCell::Describe(WindowDescription<Self>& part) {
  part.Bind(FIELD(_name), "p_text_name");
  part.Bind(FIELD(_description), "p_text_discription");
  part.Bind(FIELD(_switch), "p_switch");
}

void NotificationItemCell::OnFeedData(const DataObject& data) {
  _data = data.Shared<NotificationItemData>();
  // Without an item the widgets keep what they showed, and OnSwitch does nothing, as _data is now
  // null.
  if (!_data) {
    return;
  }
  _name->SetText(_data->title);
  _description->SetText(_data->description);
  // The state comes from the module and not from the item, so a cell that is fed again shows the
  // present setting.
  _switch->FeedData(std::make_shared<SwitchComponentData>(
      ModuleRefer::SettingModule().IsNotificationOn(_data->notificationGroup), To<&Self::OnSwitch>(this)));
}

void NotificationItemCell::OnSwitch(bool isOn) {
  if (_data && _data->OnSwitch) {
    _data->OnSwitch(isOn, _data->notificationGroup, _switch->GetLockableUI());
  }
}

void TextUIMediator::Describe(WindowDescription<Self>& window) {
  window.FullScreen();
  window.Bind(FIELD(_title), kTitle);
  window.Child<engine::ScrollView>("p_scroll");
  // Hidden, as OnOpen uses it as the source for the pieces and not as the text to be read.
  window.Bind(FIELD(_description), "p_text_description").In("p_scroll").Hidden();
  window.Sample([] {
    return std::make_shared<Parameter>("id_uppercase_terms_of_service", "settings_terms_of_service_content");
  });
}

void TextUIMediator::OnOpen(const std::shared_ptr<UIParameter>& parameter) {
  const auto given = std::dynamic_pointer_cast<Parameter>(parameter);
  // Opened without a parameter, or with one of another type, the window leaves its texts alone.
  if (!given) {
    return;
  }
  _title->SetText(Utils::I18N(given->title));
  // A kept window still has the pieces of its last text.
  engine::SceneObject& source = _description->Object();
  // Goes over a copy of the list, as destroying a piece may change the parent's own. Whatever
  // stands beside the source under the same parent is destroyed, so no other widget may be placed
  // there. The source itself has to stay, since SplitText needs it next.
  for (const auto& piece : std::vector(source.Place().Parent()->Children())) {
    if (piece.get() != &source) {
      engine::Destroy(piece.get());
    }
  }
  Utils::SplitText(Utils::I18N(given->content), source);
}
