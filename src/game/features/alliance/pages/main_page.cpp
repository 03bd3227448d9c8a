// The first page of the alliance window.
#include "game/features/alliance/pages/main_page.h"

#include "data/config/alliance_level.h"
#include "data/db/city_tile.h"
#include "game/base/city_events.h"
#include "game/base/feature_name_constant.h"
#include "game/features/alliance/alliance_kit.h"
#include "game/features/alliance_economy/gifts/alliance_package_module.h"
#include "game/features/alliance_economy/parameters.h"
#include "game/features/alliance_economy/tech/alliance_tech_module.h"
#include "game/features/alliance_economy/trade/alliance_trade_module.h"
#include "game/features/alliance_territory/ceremony/alliance_ceremony_module.h"
#include "game/features/alliance_territory/parameters.h"
#include "game/features/alliance_territory/vault/alliance_vault_module.h"
#include "game/features/military/wars/war_list_module.h"
#include "game/shell/feature_open_module.h"
#include "game/shell/goto_utils.h"
#include "game/ui/hud_red_point_id.h"
#include "util/ui/ui_utils.h"

namespace {

// The guide points at these two, and waits for their taps.
constexpr const char* TechButton = "p_btn_tech";
// These strings serve twice: DescribeFeatures names the buttons with them, and TellGuideOfTap
// reports them. Sharing the constant keeps the two from drifting apart.
constexpr const char* HelpButtonName = "p_btn_help_member";

// Called first in the tap handlers, before a request is made or a window opens, so the guide hears
// of the tap whatever comes of it.
void TellGuideOfTap(const char* button) {
  RaiseEvent(SpecialButtonClickEvent(UINameConstant::AllianceUIMediator, button));
}

}  // namespace

REGISTER_PART(AllianceMainPage);

// The upper row is split 2 to 4 to 4 between symbol, identity and announcement. The features
// follow below in a grid six tiles wide.
void AllianceMainPage::Describe(WindowDescription<Self>& part) {
  Pane top = part.Row().Grow();
  Pane stage = top.Column().Share(2).Stage().Grow();
  stage.Part(BIND(_allianceSymbol, "p_alliance_symbol")).Size(150, 200).At(Edge::Middle);
  DescribeIdentity(top.Column().Share(4).Spacing(4));
  DescribeAnnouncement(top.Card().Share(4));
  DescribeFeatures(part.Grid(6));
}

void AllianceMainPage::DescribeIdentity(Pane column) {
  column.Heading(BIND(_textAllianceName, "p_text_alliance_name"));
  Pane level = column.Row();
  level.Text("id_alliance_level").Fit();
  level.Text(BIND(_textAllianceLevel, "p_text_alliance_level_value")).Bold().Fit();
  level.Bar(BIND(_sliderExpProgress, "p_progress_bar_player_exp"))
      .Caption(BIND(_textAllianceExp, "p_progress_bar_player_exp_value"));
  column.Part(BIND(_profile)).Grow();
}

void AllianceMainPage::DescribeAnnouncement(Pane card) {
  // The whole card takes taps and opens the reading window. The pencil in its head has a handler
  // of its own and opens the editor instead.
  card.Name("p_input_field").OnClick(&Self::OnAnnouncementViewCallBack);
  Pane head = card.Row();
  head.Heading("alliance_announcement_heading");
  head.Text("id_details").Small().Fit();
  head.IconButton(BIND(_buttonEditAnnouncement, "p_btn_motto"), "sp_icon_edit", &Self::OnAnnouncementCallBack)
      .Size(44, 44);
  card.Paragraph(BIND(_textAnnouncement, "p_text_input")).Size(0, 140);
  card.Space();
  card.Text(BIND(_textEditor, "p_text_editor")).Small().AlignRight();
}

void AllianceMainPage::DescribeFeatures(Pane grid) {
  // Returns the finished tile so that the caller can go on with a name, a badge or an image. An
  // empty binding is for tiles that the page never touches again; those get their name through
  // Name instead. The grid is captured by reference, which holds because the helper is not used
  // beyond this method.
  const auto tile = [&grid](Binding button, const char* caption, const char* sprite,
                            void (Self::*onClick)()) {
    Pane made = grid.IconButton(std::move(button), sprite, onClick);
    made.Caption(caption);
    return made;
  };
  AddCountBadge(tile(BIND(_warList, "p_btn_war_list"), "id_war", "sp_icon_attack", &Self::OnViewWarList),
                BIND(_hudRedPointWarList, "p_notification_warlist"));
  AddCountBadge(
      tile({}, "id_timer_help", "sp_icon_alliance_help", &Self::OnHelpMemberClick).Name(HelpButtonName),
      BIND(_hudRedPointHelpMember, "p_notification_help"));
  AddCountBadge(tile({}, "id_alliance_speedups", "sp_icon_speed_up", &Self::OnAllianceSpeedup)
                    .Name("p_btn_alliance_speed"),
                BIND(_hudRedPointSpeed, "p_notification_speed"));
  AddCountBadge(
      tile(BIND(_techButton, TechButton), "id_tech", "sp_icon_alliance_tech", &Self::OnTechButtonClick),
      BIND(_hudRedPointTech, "p_notification_tech"));
  tile({}, "id_alliance_shop", "sp_icon_alliance_store", &Self::OnStoreClick).Name("p_btn_store");
  tile(BIND(_buttonBuilding, "p_btn_building"), "id_territory", "sp_icon_kingdom_alliance_fortress",
       &Self::OnBuildingClick);
  tile({}, "id_mail", "sp_icon_mail", &Self::OnAllianceMialAll).Name("p_btn_mail_all");
  AddCountBadge(tile({}, "id_assistance", "sp_icon_express_package", &Self::OnAllianceTrade)
                    .Name("p_btn_alliance_trade"),
                BIND(_hudRedPointTrade, "p_notification_trade"));
  AddCountBadge(tile({}, "id_alliance_packages", "sp_icon_gift", &Self::OnAlliancePackage)
                    .Name("p_btn_alliance_package"),
                BIND(_hudRedPackage, "p_notification_package"));
  // Carries a plain dot instead of a count badge, as the vault just answers whether it wants
  // attention. ShowBadges shows or hides this image.
  tile(BIND(_buttonAllianceVault, "p_btn_alliance_vault"), "id_alliance_gold_warehouse",
       "sp_icon_alliance_fund", &Self::OnAllianceVaultClick)
      .Image(BIND(_hudRedPointVault, "p_notification_vault"), "sp_red_point")
      .Size(24, 24)
      .At(Edge::TopRight, {2, 2});
  AddCountBadge(tile(BIND(_buttonCeremony, "p_btn_alliance_ceremony"), "id_alliance_ceremony",
                     "sp_icon_events", &Self::OnAllianceCeremonyClick),
                BIND(_hudRedPointCeremony, "p_notification_ceremony"));
}

void AllianceMainPage::OnOpen() {
  // Names the databases that feed the page, so a change in one of them leads to a redraw. The
  // detail request below is listened to separately and marks the page dirty when it succeeds.
  RedrawWith(DBRefer::AllianceDatabase(), DBRefer::AllianceExtDatabase(), DBRefer::AllianceRosterDatabase());
  Listen().Success<AllianceGetAllianceDetailInfoParameter>(&Self::SetDirty);
  Listen().Event(EventConstant::LOAD_WAR_LIST_FINISH, [this] {
    // Takes the note out whatever the outcome, so one tap opens at most one list. The list opens
    // if the player is still where he tapped. With no note the comparison is false, so a war list
    // loaded for some other purpose opens nothing here.
    if (std::exchange(_askedForWarList, std::nullopt) == Whereabouts()) {
      ModuleRefer::WarListModule().OpenWarList();
    }
  });
  // Decided once per opening. UpdateUI does not look at it again, so a ceremony feature that
  // becomes available meanwhile appears when the page is next opened.
  SetVisible(_buttonCeremony, ModuleRefer::FeatureOpenModule().IsFeatureOpen(
                                  FeatureNameConstant::INIT_FEATURE_ALLIANCE_CEREMONY));
  UpdateUI();
}

void AllianceMainPage::UpdateUI() {
  const auto alliance = ModuleRefer::AllianceModule().GetAllianceData(_allianceId);
  const auto figures = ModuleRefer::AllianceModule().GetAllianceExtData(_allianceId);
  // Both records are needed. If one is missing nothing is drawn, not even the badges, and the page
  // keeps its former content until a later redraw finds both.
  if (!alliance || !figures) {
    return;
  }
  _allianceSymbol->SetSymbol(alliance->symbol_code);
  _textAllianceName->SetText(alliance->NameWithAcronym());
  _profile->Show(*alliance, *figures);
  ShowExperience(alliance->level, figures->xp);
  UpdateAnnouncementInfo(*alliance);
  ShowBadges();
}

void AllianceMainPage::UpdateAnnouncementInfo(const AllianceDatabaseCell& alliance) {
  // Checked at each redraw and not once on opening, because the player's rank can change while the
  // page is open.
  SetVisible(_buttonEditAnnouncement, ModuleRefer::PlayerModule().IsR4orAbove());
  _textAnnouncement->SetText(UIUtils::AsWritten(alliance.announcement));
  _textEditor->SetText(AllianceTexts::EditorLine(alliance));
}

// The experience given is a running total, while the bar shows progress within the level. If level
// 3 begins at 1000 and level 4 at 1500, a total of 1200 gives 200 gained of 500 needed and a bar
// at 0.4.
void AllianceMainPage::ShowExperience(int32_t level, int64_t experience) {
  _textAllianceLevel->SetText(std::to_string(level));
  const auto* current = ConfigRefer::AllianceLevelsConfig().GetByAllianceLevel(level);
  const auto* next = ConfigRefer::AllianceLevelsConfig().GetByAllianceLevel(level + 1);
  // Reads as maxed when there is no next level, but also when the config lacks the present one or
  // the thresholds do not rise. The last case would otherwise divide by zero: 1500 for both levels
  // leaves 0 needed.
  if (!current || !next || next->Experience <= current->Experience) {
    _textAllianceExp->SetText(Utils::I18N("id_uppercase_maxed"));
    _sliderExpProgress->SetValue(1);
    return;
  }
  const int64_t gained = experience - current->Experience;
  const int64_t needed = next->Experience - current->Experience;
  _textAllianceExp->SetText(AmountFormat::Whole(gained) + "/" + AmountFormat::Whole(needed));
  // Divided as floats. As integers, 200 / 500 would be 0 and the bar would stay empty until the
  // level was complete.
  _sliderExpProgress->SetValue(static_cast<float>(gained) / static_cast<float>(needed));
}

// Collects the counts from the feature modules anew at each call and keeps none of them. A change
// in a module alone does not bring this about; the badges are refreshed as part of UpdateUI.
void AllianceMainPage::ShowBadges() {
  namespace Id = HudPriorityPointId;
  const AllianceModule& alliances = ModuleRefer::AllianceModule();
  const AlliancePackageModule& gifts = ModuleRefer::AlliancePackageModule();
  const bool isStoreFull = alliances.HasAllianceSpeedMax();
  // A full store is reported through its own flag, so the count is dropped to 0 beside it. Full
  // with 5 speedups feeds true, 0 and true below; not full with 1 feeds false, 1 and true; not
  // full with 3 feeds false, 3 and false.
  const int32_t speedUps = isStoreFull ? 0 : alliances.GetAllianceSpeedCount();
  _hudRedPointHelpMember->FeedData(Id::ID_ALLIANCE_HELP, 0, alliances.GetValidHelpCount());
  _hudRedPointSpeed->FeedData(Id::ID_ALLIANCE_SPEED, isStoreFull, speedUps, speedUps < 2);
  _hudRedPointWarList->FeedData(HudRedPointId::ID_WAR_LIST, ModuleRefer::WarListModule().RedPoint());
  _hudRedPointTech->FeedData(HudRedPointId::ID_ALLIANCE_TECH,
                             ModuleRefer::AllianceTechModule().AmountCanResearch());
  _hudRedPointCeremony->FeedData(HudRedPointId::ID_ALLIANCE_CEREMONY, 0,
                                 ModuleRefer::AllianceCeremonyModule().GetAllActivityCanClaim());
  _hudRedPointTrade->FeedData(Id::ID_ALLIANCE_TRADE, 0,
                              ModuleRefer::AllianceTradeModule().ShouldDailyRemind(), true);
  _hudRedPackage->FeedData(Id::ID_ALLIANCE_PACKAGE_ENTRY, gifts.GetRedPoint(), gifts.GetYellowPoint());
  SetVisible(_hudRedPointVault, ModuleRefer::AllianceVaultModule().WantsAttention());
}

// Four windows wait for an answer. They open only if the player still looks at this page.

void AllianceMainPage::OnTechButtonClick() {
  TellGuideOfTap(TechButton);
  AllianceTechModule& tech = ModuleRefer::AllianceTechModule();
  // The place is noted at the tap and compared when the answer comes. The continuation is tied to
  // the module and captures no page pointer, so it does not depend on the page being there still.
  tech.LoadGetAllianceResearch(_techButton).Then(&tech, [here = Whereabouts()] {
    if (here.IsSame()) {
      Open<AllianceTechUIMediator>();
    }
  });
}

void AllianceMainPage::OnBuildingClick() {
  ModuleRefer::AllianceModule().GetAllianceBuildingList(
      _buttonBuilding, [here = Whereabouts()](bool success, const BaseServiceResponse&) {
        // This callback is told of success by a flag, which has to be checked along with the
        // place. The other requests here use Then and have no such flag.
        if (success && here.IsSame()) {
          Open<AllianceBuildingUIMediator>();
        }
      });
}

void AllianceMainPage::OnAllianceVaultClick() {
  AllianceVaultModule& vault = ModuleRefer::AllianceVaultModule();
  // Here the answer itself is needed: its payload becomes the parameter with which the window
  // opens.
  vault.SendGetAllianceVaultInfo(_buttonAllianceVault)
      .Then(&vault, [here = Whereabouts()](const BaseServiceResponse& response) {
        if (here.IsSame()) {
          Open<AllianceVaultUIMediator>(AllianceVaultParameter::Of(response.payload));
        }
      });
}

void AllianceMainPage::OnViewWarList() {
  if (GotoUtils::IsGotoKingdomActiveWithToast()) {
    // Noted before loading starts, so the finish event finds it even if it is raised during the
    // call. If the check above fails, neither the note nor the request is made. A second tap
    // replaces the note of the first.
    _askedForWarList = Whereabouts();
    ModuleRefer::WarListModule().LoadWarList(_warList);
  }
}

void AllianceMainPage::OnAllianceTrade() {
  const AllianceTradeModule& trade = ModuleRefer::AllianceTradeModule();
  // The tile may be absent altogether, so that is tested before its lock. Either case ends in the
  // same toast.
  if (const auto marketplace = trade.CityTile(); marketplace && !marketplace->IsLocked()) {
    trade.OpenAllianceTrade();
  } else {
    Toast("toast_trade_hub_unlock_tip");
  }
}

void AllianceMainPage::OnHelpMemberClick() {
  // The guide is told before the window opens on top of this page.
  TellGuideOfTap(HelpButtonName);
  Open<AllianceHelpMainUIMediator>();
}

void AllianceMainPage::OnAllianceSpeedup() {
  Open<AllianceSpeedUIMediator>();
}

void AllianceMainPage::OnAllianceMialAll() {
  // Sends nothing by itself; it opens the way to composing a mail with a fixed caption for the
  // recipients.
  ComposeMailTo(-1, Utils::I18N("id_mail_sent_to_all"));
}

void AllianceMainPage::OnStoreClick() {
  Open<AllianceStoreUIMediator>();
}

void AllianceMainPage::OnAlliancePackage() {
  Open<AlliancePackageUIMediator>();
}

void AllianceMainPage::OnAllianceCeremonyClick() {
  Open<AllianceCeremonyUIMediator>();
}

void AllianceMainPage::OnAnnouncementCallBack() {
  Open<AllianceAnnouncementEditUIMediator>();
}

void AllianceMainPage::OnAnnouncementViewCallBack() {
  Open<AllianceAnnouncementUIMediator>();
}
