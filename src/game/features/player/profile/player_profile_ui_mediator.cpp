// Fills the profile from the player's rows, and keeps it up to date.
#include "game/features/player/profile/player_profile_ui_mediator.h"

#include "data/config/lord.h"
#include "data/db/alliance.h"
#include "data/db/user_info.h"
#include "data/db/user_info_ext.h"
#include "engine/ui/widgets.h"
#include "framework/core/game_facade.h"
#include "framework/ui/ui_manager.h"
#include "game/base/city_events.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/economy/stamina/stamina_module.h"
#include "game/features/player/player_module.h"
#include "game/ui/toast_module.h"
#include "util/localization/i18n.h"
#include "util/localization/time_texts.h"
#include "util/platform/device_utils.h"
#include "util/sprites/sprite_manager.h"

// Binds the widgets by name and fills them from the player's user row, extended row and alliance.
// UpdateUI redraws everything, and runs at opening and whenever one of the player's two rows
// changes. Stamina also moves with time, so the ticker calls UpdateStamina by itself. The
// listeners and the ticker added in OnOpen are taken off again in OnClose.
REGISTER_WINDOW(PlayerProfileUIMediator);

namespace {

// Used for both experience and stamina. A whole of 0 or less gives a full bar and avoids a
// division by zero; 1500 of 6000 gives 0.25.
void ShowShare(engine::Slider& bar, engine::Text& text, int64_t part, int64_t whole) {
  // The casts keep the fraction: dividing the integers would give 0 for every part smaller than
  // the whole.
  bar.SetValue(whole > 0 ? static_cast<float>(part) / static_cast<float>(whole) : 1);
  text.SetText(Utils::FormatThousands(part) + "/" + Utils::FormatThousands(whole));
}

}  // namespace

void PlayerProfileUIMediator::Describe(WindowDescription<Self>& window) {
  window.FullScreen().Title("id_uppercase_profile");
  // The names given to Bind and Child must match those in the window's layout, for they are the
  // only link between a field and its widget.
  window.Bind(FIELD(_2DPreview), "p_image_portrait");
  window.Child<engine::Text>("p_text_player_tip").Label("id_name");
  window.Bind(FIELD(_playerName), "p_text_player");
  window.Child<engine::Text>("p_text_alliance_tip").Label("id_alliance");
  window.Bind(FIELD(_allianceName), "p_text_alliance");
  window.Child<engine::Text>("p_text_kingdom_tip").Label("id_kingdom");
  window.Bind(FIELD(_kingdomName), "p_text_kingdom");
  window.Child<engine::Text>("p_text_motto_tip").Label("id_motto");
  window.Bind(FIELD(_mottoText), "p_text_motto");
  window.Child<engine::Text>("p_text_exp_tip").Label("id_lord_exp");
  window.Bind(FIELD(_expSlider), "p_progress_bar_exp");
  window.Bind(FIELD(_expText), "p_text_exp");
  window.Child<engine::Text>("p_text_stamina_tip").Label("id_stamina");
  window.Bind(FIELD(_staminaSlider), "p_progress_bar_stamina");
  window.Bind(FIELD(_staminaText), "p_text_stamina");
  window.Bind(FIELD(_staminaRecoveryText), "p_text_stamina_recovery");
  window.Bind(FIELD(_copyNameButton), "p_btn_copy").Click(&Self::OnCopyName);
  window.Child<engine::Text>("p_text_copy").In("p_btn_copy").Label("id_uppercase_copy");
  window.Bind(FIELD(_settingsButton), "p_btn_settings").Click(&Self::OnSettings);
  window.Child<engine::Text>("p_text_settings").In("p_btn_settings").Label("id_uppercase_settings");
}

void PlayerProfileUIMediator::OnOpen(const std::shared_ptr<UIParameter>&) {
  DBRefer::UserInfoExtDatabase().OnModify.Add(To<&Self::OnUserInfoExtChanged>(this));
  DBRefer::UserInfoDatabase().OnModify.Add(To<&Self::OnUserInfoChanged>(this));
  GameFacade::Instance().AddTicker(this);
  // The handlers only run on later changes, so the first filling has to be done here.
  UpdateUI();
}

void PlayerProfileUIMediator::OnClose(const std::shared_ptr<UIParameter>&) {
  // Each Remove builds its delegate from the same method and object as the Add in OnOpen, so that
  // it matches the one registered. A handler left behind would go on calling a closed window.
  DBRefer::UserInfoExtDatabase().OnModify.Remove(To<&Self::OnUserInfoExtChanged>(this));
  DBRefer::UserInfoDatabase().OnModify.Remove(To<&Self::OnUserInfoChanged>(this));
  GameFacade::Instance().RemoveTicker(this);
}

void PlayerProfileUIMediator::UpdateUI() {
  const PlayerModule& player = ModuleRefer::PlayerModule();
  const auto& user = player.UserInfo();
  // Both rows are needed before anything is drawn. If one is missing, the widgets stay as they are
  // until a later change calls this again.
  if (!user || !player.UserInfoExt()) {
    return;
  }
  const auto alliance = player.Alliance();
  _playerName->SetText(user->name);
  // A player without an alliance gets a blank name, which also wipes the old one after he has
  // left.
  _allianceName->SetText(alliance ? alliance->NameWithAcronym() : "");
  _kingdomName->SetText(std::to_string(user->kid));
  _mottoText->SetText(user->signature);
  // The last argument names the sprite to fall back on when the portrait can't be loaded.
  SpriteManager::Instance().LoadSprite(user->PortraitPath(), _2DPreview.Get(), "sp_icon_missing");
  UpdateExperience(user->level, player.UserInfoExt()->xp);
  UpdateStamina();
}

// The table holds running totals, so both the part and the whole are measured from the start of
// the present level.
void PlayerProfileUIMediator::UpdateExperience(int32_t level, int64_t xp) {
  const LordLevelConfig& levels = ConfigRefer::LordLevelConfig();
  const LordLevelConfigCell* present = levels.FindByLevel(level);
  // At the highest level there is no next row to look for, so the null sends it down the maxed
  // path below.
  const LordLevelConfigCell* next = level < levels.MaxLevel() ? levels.FindByLevel(level + 1) : nullptr;
  // A level missing from the table ends here too, and shows as a full bar with the maxed text.
  if (present == nullptr || next == nullptr) {
    _expSlider->SetValue(1);
    _expText->SetText(Utils::I18N("id_uppercase_maxed"));
    return;
  }
  // With levels beginning at 2000 and 5000, an xp of 2600 gives 600 of 3000 and a bar at 0.2.
  ShowShare(*_expSlider, *_expText, xp - present->TotalExperience,
            next->TotalExperience - present->TotalExperience);
}

void PlayerProfileUIMediator::UpdateStamina() {
  const StaminaModule& stamina = ModuleRefer::StaminaModule();
  // The cast drops the fraction, so 57.8 shows as 57 and a point counts only once it is complete.
  const auto current = static_cast<int64_t>(stamina.CalculateCurrentValue());
  ShowShare(*_staminaSlider, *_staminaText, current, stamina.GetMaxStamina());
  // A RecoverSpeed of 360 reads as 1/360; the full branch below puts the word for seconds after
  // it.
  const std::string speed = Format("1/{0}", static_cast<int64_t>(stamina.RecoverSpeed()));
  // Below the maximum the text gives the time until full along with the speed. At or above it
  // there is nothing to wait for, so only the speed is left.
  _staminaRecoveryText->SetText(current < stamina.GetMaxStamina()
                                    ? Utils::I18NEX("player_profile_stamina_full_in",
                                                    Utils::FormattedSeconds(stamina.FullInSeconds()), speed)
                                    : Format("({0} {1})", speed, Utils::I18N("id_sec")));
}

void PlayerProfileUIMediator::OnUserInfoChanged(const std::shared_ptr<UserInfoDatabaseCell>& row) {
  // The table reports changes to other players' rows as well, and those must not cause a redraw.
  if (row->uid == ModuleRefer::PlayerModule().Uid()) {
    UpdateUI();
  }
}

void PlayerProfileUIMediator::OnUserInfoExtChanged(const std::shared_ptr<UserInfoExtDatabaseCell>& row) {
  // The same test as for the user row, since experience comes from this table.
  if (row->uid == ModuleRefer::PlayerModule().Uid()) {
    UpdateUI();
  }
}

void PlayerProfileUIMediator::OnCopyName() {
  ModuleRefer::ToastModule().AddSimpleToast(Utils::I18N("toast_player_profile_copy_name_success"));
  // Copies the name as the label shows it, so no user row is needed at the click.
  ClipboardBridge::SetValue(_playerName->GetText());
}

void PlayerProfileUIMediator::OnSettings() {
  // Announces the click under the window's and the button's names before the settings open, for
  // listeners that wait for this very button.
  EventManager::Instance().TriggerEvent(
      SpecialButtonClickEvent(UINameConstant::PlayerProfileUIMediator, "p_btn_settings"));
  UIManager::Instance().Open(UINameConstant::SettingMainPageUIMediator);
}
