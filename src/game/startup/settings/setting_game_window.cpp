// SettingGameUIMediator: sound, what others may see, the frame rate, and hidden options for developers.
#include "data/db/user_info.h"
#include "data/notification_constant.h"
#include "engine/system/application.h"
#include "engine/time.h"
#include "framework/service/if_not_done.h"
#include "game/base/module_refer.h"
#include "game/features/player/player_module.h"
#include "game/startup/settings/game_settings.h"
#include "game/startup/settings/setting_module.h"
#include "game/ui/kit.h"
#include "game/ui/widgets/switch_component.h"
#include "util/platform/platform_adaptor.h"

// Shows the page of the game's settings and passes on what the player switches. Describe lays it
// out and binds the parts to the fields; OnOpen then feeds them the present values and the methods
// to call. Music, effects, transport and log go to SettingModule, which applies and stores them.
// The equipment switch goes to the server, so its true state is the one in the user's record, and
// the switch is set from there again if the request isn't done or the record changes. Taps on an
// area below the cards uncover the debug options.
class SettingGameUIMediator : public Window<> {
 public:
  using Self = SettingGameUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  static bool IsEquipmentShown();
  void ShowEquipmentSwitch();
  void ShowEquipmentChange();
  void OnEquipmentSwitched(bool isOn);
  void OnFrame30CallBack();
  void OnFrame60CallBack();
  /// Ten taps within three seconds show the debug options, or hide them.
  void OnDebugEntryClick();

  Ref<SwitchComponent> _music;
  Ref<SwitchComponent> _sfx;
  Ref<SwitchComponent> _equipment;
  Ref<engine::SceneObject> _debugSlot;
  Ref<SwitchComponent> _useWWW;
  Ref<SwitchComponent> _useLog;
  Ref<engine::Toggle> _frame30;
  Ref<engine::Toggle> _frame60;
  int _debugCounter = 0;
  double _firstDebugTap = 0;
  bool _debugTrigger = false;
  bool _wasEquipmentShown = false;  // for the server, when the switch was last shown
};

REGISTER_WINDOW(SettingGameUIMediator);

namespace {

constexpr int DebugTaps = 10;
constexpr double DebugSeconds = 3;

void FeedSwitch(const Ref<SwitchComponent>& part, bool isOn, Delegate<void(bool)> onSwitch) {
  // Feeding replaces the state and the callback together, so it also serves to put a switch back.
  part->FeedData(std::make_shared<SwitchComponentData>(isOn, std::move(onSwitch)));
}

void ChooseFrameRate(const engine::Toggle& toggle, int rate) {
  IPlatformAdaptor* adaptor = PlatformAdaptor::CurrentAdaptor();
  // Called for either toggle, so one that is off has to be ignored: when the choice moves from 30
  // to 60, only the 60 toggle may set a rate. A rate that is already in force isn't set again.
  if (toggle.IsOn() && adaptor != nullptr && engine::Application::TargetFrameRate() != rate) {
    adaptor->SetFrameRate(rate);
  }
}

void AddSwitch(Pane card, const char* sprite, const char* label, Binding binding) {
  Pane row = card.Row();
  row.Image(sprite).Size(52, 52);
  row.Text(label);
  row.Part(std::move(binding)).Size(130, 56);
}

}  // namespace

void SettingGameUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("id_uppercase_game_settings");
  auto [audio, graphics] = window.Columns(1, 1);
  Pane sound = audio.Card().Size(0, 180);
  sound.Heading("id_uppercase_audio").AlignLeft();
  AddSwitch(sound, "sp_icon_item_horn", "id_music", BIND(_music, "p_switch_music"));
  AddSwitch(sound, "sp_icon_sound_on", "id_sfx", BIND(_sfx, "p_switch_sfx"));
  Pane frames = graphics.Card().Size(0, 180);
  frames.Heading("id_graphics").AlignLeft();
  frames.Paragraph("settings_graphics_description").Lines(2);
  // Makes the two toggles one choice, so that picking a rate drops the other.
  Pane rates = frames.Row().OneChoice();
  rates.Toggle(BIND(_frame30, "p_btn_frame_1"), "settings_graphics_30_rate", &Self::OnFrame30CallBack);
  rates.Toggle(BIND(_frame60, "p_btn_frame_2"), "settings_graphics_60_rate", &Self::OnFrame60CallBack);
  Pane display = window.Card();
  display.Heading("id_equipment_display").AlignLeft();
  AddSwitch(display, "sp_icon_equip_weapon", "settings_game_equipment_display_description",
            BIND(_equipment, "p_switch_use_equipment"));
  Pane below = window.Stack().Grow();
  // The tap area and the debug card are siblings, so the area isn't hidden along with the card.
  below.Column().Name("p_debug_entry").OnClick(&Self::OnDebugEntryClick);
  Pane debug =
      below.CardRow(BIND(_debugSlot, "p_slot_debug")).Hidden().Size(900, 104).At(Edge::TopLeft, {0, 0});
  AddSwitch(debug, "sp_icon_settings", "settings_debug_use_www", BIND(_useWWW, "p_switch_use_www"));
  AddSwitch(debug, "sp_icon_settings", "settings_debug_use_log", BIND(_useLog, "p_switch_use_log"));
}

void SettingGameUIMediator::OnOpen() {
  SettingModule* settings = &ModuleRefer::SettingModule();
  // The switches call the module and not GameSettings, because storing alone would change nothing
  // at once: SetMusicOn sets the volume as well.
  FeedSwitch(_music, GameSettings::MusicOn(), To<&SettingModule::SetMusicOn>(settings));
  FeedSwitch(_sfx, GameSettings::SfxOn(), To<&SettingModule::SetSfxOn>(settings));
  // Comes before the listener, whose handler compares with the _wasEquipmentShown that is set
  // here.
  ShowEquipmentSwitch();
  Listen().On(DBRefer::UserInfoDatabase().OnModify, &Self::ShowEquipmentChange);
  FeedSwitch(_useWWW, GameSettings::UseWWW(), To<&SettingModule::SetUseWWW>(settings));
  FeedSwitch(_useLog, GameSettings::EnableLog(), To<&SettingModule::SetEnableLog>(settings));
  // The layout starts with the debug card hidden; the stored flag decides whether this opening
  // shows it.
  _debugTrigger = GameSettings::DebugOn();
  _debugCounter = 0;
  SetVisible(_debugSlot, _debugTrigger);
  if (const IPlatformAdaptor* adaptor = PlatformAdaptor::CurrentAdaptor()) {
    // With a rate that is neither of the two, both toggles are off. Without an adaptor they stay
    // as they were laid out.
    _frame30->SetIsOn(adaptor->GetFrameRate() == PlatformAdaptor::FRAME_30);
    _frame60->SetIsOn(adaptor->GetFrameRate() == PlatformAdaptor::FRAME_60);
  }
}

bool SettingGameUIMediator::IsEquipmentShown() {
  const auto& player = ModuleRefer::PlayerModule().UserInfo();
  // Without a user's record the equipment counts as shown.
  return !player || player->GetSettingValue(SettingConstant::Permit_OtherEquipment);
}

void SettingGameUIMediator::ShowEquipmentSwitch() {
  _wasEquipmentShown = IsEquipmentShown();
  FeedSwitch(_equipment, _wasEquipmentShown, Weakly<bool>(this, &Self::OnEquipmentSwitched));
}

/// By an answer to what was switched before the window opened.
void SettingGameUIMediator::ShowEquipmentChange() {
  // The record can change for other reasons too, so the switch is fed again only if this one
  // setting differs. If true was last fed and another field changes, nothing happens; if an answer
  // turns the setting to false, the switch follows.
  if (IsEquipmentShown() != _wasEquipmentShown) {
    ShowEquipmentSwitch();
  }
}

void SettingGameUIMediator::OnEquipmentSwitched(bool isOn) {
  // _wasEquipmentShown isn't touched here, as it stands for the server's state and not the
  // player's wish. If the request isn't done, the switch goes back to what the record says.
  IfNotDone(ModuleRefer::SettingModule().SetDisplayEquipment(isOn, _equipment), this,
            &Self::ShowEquipmentSwitch);
}

void SettingGameUIMediator::OnFrame30CallBack() {
  ChooseFrameRate(*_frame30, PlatformAdaptor::FRAME_30);
}

void SettingGameUIMediator::OnFrame60CallBack() {
  ChooseFrameRate(*_frame60, PlatformAdaptor::FRAME_60);
}

void SettingGameUIMediator::OnDebugEntryClick() {
  const double now = engine::Time::RealSinceStartup();
  // The three seconds run from the first tap of a series and aren't extended by later ones. After
  // nine taps from 10.0 on, a tap at 12.9 is the tenth, but one at 13.0 starts a new series and
  // counts as its first.
  if (_debugCounter == 0 || now >= _firstDebugTap + DebugSeconds) {
    _debugCounter = 0;
    _firstDebugTap = now;
  }
  if (++_debugCounter == DebugTaps) {
    // The next tap then begins a new series, so going back takes ten more.
    _debugCounter = 0;
    _debugTrigger = !_debugTrigger;
    SetVisible(_debugSlot, _debugTrigger);
    // Stored so that the next opening of the window shows the same.
    GameSettings::SetDebugOn(_debugTrigger);
  }
}
