// PlayerProfileUIMediator: the player's own profile, from which all that is about the lord is reached.
#include "data/config/game_configs.h"
#include "data/db/lord.h"
#include "data/db/user_info.h"
#include "data/db/user_info_ext.h"
#include "framework/service/if_not_done.h"
#include "game/base/city_events.h"
#include "game/base/event_constant.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/economy/stamina/stamina_module.h"
#include "game/features/equipment/parameters.h"
#include "game/features/inventory/talents/lord_talent_module.h"
#include "game/features/player/achievements/achievement_module.h"
#include "game/features/player/player_module.h"
#include "game/features/player/profile/lord_experience.h"
#include "game/features/player/profile/parameters.h"
#include "game/features/player/profile/profile_equipment.h"
#include "game/features/player/profile/profile_window_base.h"
#include "game/features/player/vip/parameters.h"
#include "game/features/player/vip/vip_module.h"
#include "game/features/shop/goods/parameters.h"
#include "game/features/throne/leaderboards/parameters.h"
#include "game/ui/hud_red_point_id.h"
#include "game/ui/message_boxes.h"
#include "game/ui/red_point_badges.h"
#include "game/ui/whereabouts.h"
#include "net/requests/player.h"
#include "util/ui/ui_utils.h"

// Shows the player's own profile and keeps it current while it is open. OnOpen subscribes to
// changes of the lord's data, equipment and VIP state, then fills everything through UpdateUI,
// which delegates to the smaller Update methods; stamina is also refreshed each second. The
// buttons open other windows, some after a level check or a server answer. The two equipment
// toggles send a request when switched, so code that merely displays the current group must set
// them without notifying.
class PlayerProfileUIMediator : public Window<void, ProfileWindowBase> {
 public:
  using Self = PlayerProfileUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  using EquipCover = EquipmentModule::EquipCover;

  // The layout is split by area. These are static because they only describe panes and bind
  // members, before there is a state to show.
  static void DescribeEquipment(Pane column);
  static void DescribeProgress(Pane card);
  static void DescribeMenu(Pane row);

  void OnOpen() override;
  // Windows opened from here can change what this one shows, so it is filled anew when it is
  // uncovered.
  void OnUnCover() override { UpdateUI(); }
  void UpdateUI();
  void UpdateExperience();
  void UpdateStamina();
  void UpdateEquipment();
  void SetEquipCoverDefault();

  void OnChangeNameClicked() { Open<PlayerChangeNameUIMediator>(); }
  void OnChangeMottoClicked();
  void OnMoreInfoClicked();
  void OnTalentsClicked();
  void OnLeaderBoardClicked();
  void OnPlusExpClicked();
  void OnPlusVitClicked();
  void OnSettingsClicked();
  void OnAchievementsClicked() { Open<AchievementUIMediator>(); }
  void OnEquipmentPropertyClicked() { Open<PlayerBenefitDetailsMeditor>(); }
  // Is handed to the slots as their handler, which also lets them show red dots.
  void OnEquipmentPressed(const EquipmentMainConfigCell* worn, EquipmentModule::SlotType slotType);
  void OnSwichEquipCoverCallBack(bool isOn);

  Ref<engine::Text> _tagValue;
  Ref<engine::Button> _changeNameButton;
  Ref<engine::Button> _changeMottoButton;
  Ref<engine::Text> _levelText;
  Ref<engine::Slider> _expSlider;
  Ref<engine::Text> _expText;
  Ref<engine::Button> _plusExpBtn;
  Ref<engine::Slider> _staminaSlider;
  Ref<engine::Text> _staminaText;
  Ref<engine::Text> _staminaRecoveryText;
  Ref<engine::Button> _plusVitBtn;
  Ref<engine::Button> _moreInfoButton;
  Ref<engine::Button> _viewTalenButton;
  Ref<engine::Text> _talenText;
  Ref<engine::Button> _leaderBoardButton;
  Ref<engine::Button> _achievementButton;
  Ref<HudRedPoint> _achievementPoint;
  Ref<engine::Button> _settingsButton;
  Ref<PlayerEquipmentSlots> equipmentRoot;
  Ref<engine::Button> _showEquipmentPorperty;
  // Stands for EquipCover::FIRST, and equipCover_2 for SECOND. SetEquipCoverDefault sets them from
  // the data.
  Ref<engine::Toggle> equipCover_1;
  Ref<engine::Toggle> equipCover_2;
};

REGISTER_WINDOW(PlayerProfileUIMediator);

namespace {

// Used both for graying the leaderboard button and for answering its click, so the two agree.
// Falls back to 0, which asks for no level.
int32_t LevelForLeaderBoards() {
  return ConfigRefer::GameConfigsConfig().GetIntValue(
      GameConfigNameConstant::CHECK_RANK_NEED_STRONGHOLD_LEVEL, 0);
}

int32_t VipLevelForEquipCovers() {
  return ConfigRefer::GameConfigsConfig().GetIntValue(
      GameConfigNameConstant::ONE_KEY_CHANGE_EQUIP_NEED_VIP_LEVEL, 0);
}

// Needs both: an active VIP status and a high enough level. With a required level of 4, an active
// level 3 may not switch, nor may an inactive level 6.
bool MaySwitchEquipCover() {
  const VipModule& vip = ModuleRefer::VipModule();
  return vip.IsVipActive() && vip.UserVipLevel() >= VipLevelForEquipCovers();
}

std::string PartOfWhole(int64_t part, int64_t whole) {
  return AmountFormat::Whole(part) + "/" + AmountFormat::Whole(whole);
}

// The name must be that of the button in DescribeMenu, since listeners get nothing else to tell
// the buttons apart.
void TellGuideOfClick(const char* button) {
  RaiseEvent(SpecialButtonClickEvent(UINameConstant::PlayerProfileUIMediator, button));
}

}  // namespace

void PlayerProfileUIMediator::Describe(WindowDescription<Self>& window) {
  // The base comes first: the panes "name", "motto", "facts", "left" and "right" that are filled
  // below are created there.
  window.Base<ProfileWindowBase>();
  window.In("name")
      .IconButton(BIND(_changeNameButton), "sp_icon_edit", &Self::OnChangeNameClicked)
      .Size(48, 48);
  window.In("motto")
      .IconButton(BIND(_changeMottoButton), "sp_icon_edit", &Self::OnChangeMottoClicked)
      .Size(48, 48);
  window.In("facts").Figure("id_server_group", BIND(_tagValue));
  DescribeEquipment(window.In("left"));
  DescribeProgress(window.In("right").Card().Spacing(4).Grow());
  DescribeMenu(window.In("right").Grid(5));
}

void PlayerProfileUIMediator::DescribeEquipment(Pane column) {
  Pane card = column.Card();
  card.Part(BIND(equipmentRoot));
  // One choice: turning one toggle on turns the other off, so a switch can call the handler for
  // both.
  Pane row = card.Row().OneChoice();
  row.Toggle(BIND(equipCover_1), "id_equipment_group_1");
  row.Toggle(BIND(equipCover_2), "id_equipment_group_2");
  row.IconButton(BIND(_showEquipmentPorperty), "sp_icon_info", &Self::OnEquipmentPropertyClicked)
      .Size(48, 48);
}

void PlayerProfileUIMediator::DescribeProgress(Pane card) {
  card.Space();  // on a tablet the card is higher
  Pane experience = card.Row();
  experience.Image("sp_icon_resource_lord_exp").Size(40, 40);
  experience.Text(BIND(_levelText)).Size(100, 0);
  experience.Bar(BIND(_expSlider)).On("sp_bar_yellow").Caption(BIND(_expText));
  experience.IconButton(BIND(_plusExpBtn), "sp_btn_plus", &Self::OnPlusExpClicked).Size(48, 48);
  card.Space();
  Pane stamina = card.Row();
  stamina.Image("sp_icon_resource_lord_stamina").Size(40, 40);
  stamina.Text("id_stamina").Size(100, 0);
  stamina.Bar(BIND(_staminaSlider)).Caption(BIND(_staminaText));
  stamina.IconButton(BIND(_plusVitBtn), "sp_btn_plus", &Self::OnPlusVitClicked).Size(48, 48);
  card.Text(BIND(_staminaRecoveryText)).Small().Centered();
  card.Space();
}

void PlayerProfileUIMediator::DescribeMenu(Pane row) {
  row.IconButton(BIND(_moreInfoButton), "sp_icon_statistics", &Self::OnMoreInfoClicked)
      .Caption("id_uppercase_more_info");
  // Binds under the explicit name "p_btn_talent", the same that OnTalentsClicked reports.
  row.IconButton(BIND(_viewTalenButton, "p_btn_talent"), "sp_icon_lord_talents", &Self::OnTalentsClicked)
      .Caption(BIND(_talenText));
  Pane achievements =
      row.IconButton(BIND(_achievementButton), "sp_icon_achievements", &Self::OnAchievementsClicked);
  achievements.Caption("id_uppercase_awards");
  achievements.Part(BIND(_achievementPoint)).At(Edge::TopRight, {-8, -8});
  row.IconButton(BIND(_leaderBoardButton), "sp_icon_rank", &Self::OnLeaderBoardClicked)
      .Caption("id_uppercase_leaderboards");
  row.IconButton(BIND(_settingsButton, "p_btn_settings"), "sp_icon_settings", &Self::OnSettingsClicked)
      .Caption("id_uppercase_settings");
}

void PlayerProfileUIMediator::OnOpen() {
  // The user tables hold rows of other players too, and changes to those must not redraw this
  // window.
  const auto updateForOwnRow = [this](const auto& row) {
    if (row->uid == ModuleRefer::PlayerModule().Uid()) {
      UpdateUI();
    }
  };
  Listen().On(DBRefer::UserInfoExtDatabase().OnModify, updateForOwnRow);
  Listen().On(DBRefer::UserInfoDatabase().OnModify, updateForOwnRow);
  // The worn pieces are read again on a change here, without redrawing the rest of the window.
  Listen().On(DBRefer::UserEquipmentDatabase().OnChanged, &Self::UpdateEquipment);
  Listen().On(equipCover_1->onValueChanged, &Self::OnSwichEquipCoverCallBack);
  Listen().On(equipCover_2->onValueChanged, &Self::OnSwichEquipCoverCallBack);
  // Gaining or losing VIP changes whether the second group may be chosen, so the toggles are set
  // again.
  Listen().Event(EventConstant::VIP_INFO_CHANGED, &Self::SetEquipCoverDefault);
  // Stamina grows with time and not through a data change, so its bar, number and remaining time
  // need a clock.
  Listen().EverySecond(&Self::UpdateStamina);
  // Filling comes after subscribing. It sets the toggles without notifying, so opening the window
  // sends no request.
  UpdateUI();
}

void PlayerProfileUIMediator::UpdateUI() {
  const PlayerModule& player = ModuleRefer::PlayerModule();
  const auto& lord = player.UserInfo();
  // Without the lord's data the window keeps what it shows. A later change of the own row calls
  // this again.
  if (!lord) {
    return;
  }
  ShowIdentity(*lord, lord->kid);
  _tagValue->SetText(lord->LocPlTag());
  _talenText->SetText(Format("{0}: {1}", Utils::I18N("id_uppercase_talents"), lord->talent_points));
  // Gray is only a look here: the click still arrives, and OnLeaderBoardClicked explains which
  // level is needed.
  SetGray(_leaderBoardButton, player.StrongholdLevel() < LevelForLeaderBoards());
  _levelText->SetText(Utils::I18N("id_level_num", "0", lord->level));
  UpdateExperience();
  UpdateStamina();
  UpdateEquipment();
  SetEquipCoverDefault();
  const AchievementModule& achievements = ModuleRefer::AchievementModule();
  SetVisible(_achievementPoint, true);
  // The badge gets the sum of both numbers: 3 achievements and 1 level make 4.
  _achievementPoint->FeedData(HudRedPointId::ID_ACHIEVEMENT,
                              achievements.GetAchievementCount() + achievements.GetAchievementLevel());
}

void PlayerProfileUIMediator::UpdateExperience() {
  const auto experience = LordExperience::OfPlayer();
  // At the highest level there is nothing left to gain, so the plus button goes and the caption
  // says so instead of giving amounts.
  SetVisible(_plusExpBtn, !experience.IsMaxed());
  _expSlider->SetValue(experience.Share());
  _expText->SetText(experience.IsMaxed() ? Utils::I18N("id_uppercase_maxed")
                                         : PartOfWhole(experience.gained, experience.needed));
}

void PlayerProfileUIMediator::UpdateStamina() {
  const StaminaModule& stamina = ModuleRefer::StaminaModule();
  const float current = stamina.CalculateCurrentValue();
  const auto most = static_cast<float>(stamina.GetMaxStamina());
  // A maximum of 0 would divide by zero, so the bar is then shown full.
  _staminaSlider->SetValue(most > 0 ? current / most : 1);
  // The cast drops the fraction: 57.9 of 100 is written as 57, so a point counts only once it is
  // complete.
  _staminaText->SetText(PartOfWhole(static_cast<int64_t>(current), stamina.GetMaxStamina()));
  // One point per so many seconds: a RecoverSpeed of 300 gives "1/300".
  const std::string speed = Format("1/{0}", static_cast<int64_t>(stamina.RecoverSpeed()));
  // Below the maximum the text tells the time until full along with the speed. At or above it
  // there is no such time, and the speed stands alone.
  _staminaRecoveryText->SetText(current < most
                                    ? Utils::I18NEX("player_profile_stamina_full_in",
                                                    Utils::FormatSimpleTime(stamina.FullInSeconds()), speed)
                                    : Format("({0} {1})", speed, Utils::I18N("id_sec")));
}

void PlayerProfileUIMediator::UpdateEquipment() {
  if (const auto& lord = ModuleRefer::PlayerModule().UserInfo()) {
    // The handler is bound weakly, because the slots keep it and a press must not reach a window
    // that is gone.
    equipmentRoot->Show(*lord, Weakly<const EquipmentMainConfigCell*, EquipmentModule::SlotType>(
                                   this, &Self::OnEquipmentPressed));
  }
}

/// Only the player's own switching reaches the handler, and so the server.
void PlayerProfileUIMediator::SetEquipCoverDefault() {
  const auto& lord = ModuleRefer::PlayerModule().UserInfo();
  // Three conditions must hold for the second toggle: the right to switch, a known lord, and the
  // second group in the data. If VIP has lapsed, the first is shown even when the data names the
  // second.
  const bool isSecond = MaySwitchEquipCover() && lord &&
                        static_cast<EquipCover>(lord->current_equipment_group) == EquipCover::SECOND;
  // Grayed but not disabled, so that a press can still lead to the offer to activate VIP.
  SetGray(equipCover_2, !MaySwitchEquipCover());
  (isSecond ? equipCover_2 : equipCover_1)->SetIsOnWithoutNotify(true);
}

void PlayerProfileUIMediator::OnSwichEquipCoverCallBack(bool isOn) {
  // A switch reports the toggle going off as well as the one going on, and only the latter counts.
  // While the message box is open, further switching is ignored.
  if (!isOn || UIManager::Instance().IsOpened(UINameConstant::MessageBoxOneMediator)) {
    return;
  }
  // The argument only says that some toggle went on. Which one is read from the first: if it is
  // off, it was the second.
  const bool isFirst = equipCover_1->IsOn();
  if (MaySwitchEquipCover()) {
    const auto cover = static_cast<int32_t>(isFirst ? EquipCover::FIRST : EquipCover::SECOND);
    // The toggle that was pressed goes along with the request as its second argument.
    const SentRequest request =
        SendRequest(PlayerChangeEquipmentGroupParameter(cover), isFirst ? equipCover_1 : equipCover_2);
    // Both outcomes end in SetEquipCoverDefault, so the toggles return to the group in the lord's
    // data and not merely to what was pressed.
    IfNotDone(request, this, &Self::SetEquipCoverDefault).Then(this, &Self::SetEquipCoverDefault);
  } else if (!isFirst) {
    Open<MessageBoxOneMediator>({.Title = Utils::I18N("id_uppercase_activate_vip"),
                                 .Content = Utils::I18N("id_activate_vip_tip", "0", VipLevelForEquipCovers()),
                                 .ButtonText = Utils::I18N("id_uppercase_activate"),
                                 .ConfirmCallback = [] { Open<VipUIMediator>(); }});
    // Puts the choice back at once, whatever is answered in the box. Notifying here would call
    // this handler again.
    equipCover_1->SetIsOnWithoutNotify(true);
  }
}

void PlayerProfileUIMediator::OnEquipmentPressed(const EquipmentMainConfigCell*,
                                                 EquipmentModule::SlotType slotType) {
  EquipmentModule& equipment = ModuleRefer::EquipmentModule();
  // Equipment waiting to be collected is collected first, whichever slot was pressed, before the
  // window opens.
  if (equipment.HaveCollectionEquipment()) {
    equipment.DoCollectEquipment();
  }
  // Index 2 is used only when there is a usable piece for this slot and CityTile() gives none;
  // otherwise it is 0. The slot type goes along either way.
  const bool hasPieceButNoForge = equipment.HaveCanUseByType(slotType) && !equipment.CityTile();
  Open<EquipmentMediator>({.index = hasPieceButNoForge ? 2 : 0, .slotType = slotType});
}

void PlayerProfileUIMediator::OnChangeMottoClicked() {
  // Shows the new motto right away, through the same AsWritten as ShowIdentity, so it looks no
  // different after the next update.
  const auto show = [this](const std::string& motto) { _mottoText->SetText(UIUtils::AsWritten(motto)); };
  Open<PlayerChangeMottoUIMediator>({.callback = Weakly<const std::string&>(this, show)});
}

void PlayerProfileUIMediator::OnMoreInfoClicked() {
  // The answer comes later. The place is noted at the click, and if the player has moved elsewhere
  // by then, the window does not pop up.
  const auto open = [here = Whereabouts()](const BaseServiceResponse& answer) {
    if (here.IsSame()) {
      Open<PlayerProfileMoreInfoUIMediator>({.data = answer.payload});
    }
  };
  PlayerModule& player = ModuleRefer::PlayerModule();
  // Asks for the own uid, with the button's rectangle as the place the request belongs to.
  player.GetPlayerInfo(player.Uid(), engine::RectOf(_moreInfoButton->Object()),
                       Weakly<const BaseServiceResponse&>(this, open));
}

void PlayerProfileUIMediator::OnTalentsClicked() {
  // Reported before the talents open, so that listeners hear of the click first.
  TellGuideOfClick("p_btn_talent");
  ModuleRefer::TalentModule().OpenTalent(_viewTalenButton);
}

void PlayerProfileUIMediator::OnLeaderBoardClicked() {
  // The same comparison as for the gray look: with a required level of 10, level 9 gets the toast
  // and level 10 the leaderboards.
  if (ModuleRefer::PlayerModule().StrongholdLevel() >= LevelForLeaderBoards()) {
    Open<LeaderBoardKindomUIMediator>();
  } else {
    Toast("id_requires_hq_lv_num", "0", LevelForLeaderBoards());
  }
}

void PlayerProfileUIMediator::OnPlusExpClicked() {
  // Offers the way to the store when there are no items to use, which the stamina button below
  // does not.
  Open<QuickUseUIMediator>({.resType = "resource_lord_exp", .isEmptyShowGoToStore = true});
}

void PlayerProfileUIMediator::OnPlusVitClicked() {
  Open<QuickUseUIMediator>({.resType = "resource_lord_stamina", .isEmptyShowGoToStore = false});
}

void PlayerProfileUIMediator::OnSettingsClicked() {
  TellGuideOfClick("p_btn_settings");
  UIManager::Instance().Open(UINameConstant::SettingMainPageUIMediator);
}
