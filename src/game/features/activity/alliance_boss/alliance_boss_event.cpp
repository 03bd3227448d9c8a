// The event in which an alliance calls a beast through its portal, and its window.
#include "data/config/activity.h"
#include "data/db/alliance_portal.h"
#include "game/base/activity_constant.h"
#include "game/base/common_constant.h"
#include "game/base/module_refer.h"
#include "game/features/activity/center/center_data.h"
#include "game/features/alliance_territory/parameters.h"
#include "game/features/alliance_territory/portal/alliance_portal_module.h"
#include "game/ui/kit.h"
#include "net/requests/alliance_boss.h"
#include "util/ui/ui_utils.h"

// Presents the alliance's portal event twice: as an entry of the activity center and as a window
// of its own. Both ask the portal module for status, times and donations and share the functions
// that turn these into text. The entry opens the window only when the portal is completely built;
// otherwise the module shows why not. The open window reads the module anew every second and after
// each answer to a donation, and swaps its donation controls for the rally button when a fight
// begins.
DECLARE_WINDOW(AllianceBossEventUIMediator, void);

namespace {

constexpr const char* Green = ColorConstant::TEXT_GREEN;
constexpr const char* Red = ColorConstant::TEXT_RED;

AlliancePortalModule& Portal() {
  return ModuleRefer::AlliancePortalModule();
}

std::string ClosesIn(const AlliancePortalDatabaseCell& portal) {
  return Utils::I18N("id_closes_in_num", "0", Utils::FormatSimpleTime(portal.EndLeftTime()));
}

std::string CoolsDownIn(const AlliancePortalDatabaseCell& portal, AllianceBossStatus status) {
  // The time left only counts in CDWait; in any other status the text is filled with a plain 0.
  return Utils::I18N(
      "id_cooldown_num", "0",
      status == AllianceBossStatus::CDWait ? Utils::FormatSimpleTime(portal.CDLeftTime()) : "0");
}

/// How far the portal is, or how long its beast stays; empty without a portal.
std::string StatusText(AllianceBossStatus status) {
  const auto portal = Portal().GetMyAlliancePortal();
  // The missing portal has to be ruled out first, because both other branches dereference it.
  return !portal                                  ? ""
         : status == AllianceBossStatus::Fighting ? ClosesIn(*portal)
                                                  : CoolsDownIn(*portal, status);
}

std::string DonationText() {
  return AmountFormat::Whole(Portal().CurrentDonation()) + "/" + AmountFormat::Whole(Portal().MaxDonation());
}

}  // namespace

class AllianceBossCenterData : public ActivityBaseCenterData {
 public:
  explicit AllianceBossCenterData(const std::shared_ptr<ActivityData>& data)
      : ActivityBaseCenterData(data, LookOfActivity(*data)) {}

  void OpenEvent() override {
    if (Portal().IsAlliancePortalBuildComplete()) {
      Open<AllianceBossEventUIMediator>();
    } else {
      Portal().ShowAlliancePortalException();
    }
  }

  bool InActivity(int64_t timestamp) const override {
    // CDReady counts as active although no beast is there yet: the alliance can call it now.
    const AllianceBossStatus status = Portal().GetBossStatus(timestamp);
    return status == AllianceBossStatus::CDReady || status == AllianceBossStatus::Fighting;
  }
  // The exact opposite of InActivity, so an alliance without a running event, even with status
  // None, is in the foreshow at any time.
  bool InForeshow(int64_t timestamp) const override { return !InActivity(timestamp); }

  ActivityStatus Status() const override {
    const AllianceBossStatus status = Portal().BossStatus();
    const bool waits = status == AllianceBossStatus::CDWait;
    const bool isFighting = status == AllianceBossStatus::Fighting;
    // The status text is red only while the cooldown runs. The donations are left out during a
    // fight and are otherwise green once full, red before.
    return {.unstarted = UIUtils::Colorful(StatusText(status), waits ? Red : Green),
            .state = isFighting ? "" : UIUtils::Colorful(DonationText(), GetDonationColor())};
  }
  ActivityStatus SlideStatus() const override { return {.unstarted = StatusText(Portal().BossStatus())}; }

  std::string GetStateString(int64_t time, int32_t dayIndex, State& state) const override {
    const auto portal = Portal().GetMyAlliancePortal();
    // Later days show only a beginning, and only on the day in which the portal's cd_time falls;
    // the other days stay blank with State::_None. The status is asked for the current day alone.
    if (dayIndex > 0) {
      const bool isOpeningDay = portal && IsCurDayTime(time, portal->cd_time);
      state = isOpeningDay ? State::OpenSinge : State::_None;
      return isOpeningDay ? BegingString() : "";
    }
    const AllianceBossStatus status = Portal().GetBossStatus(time);
    state = InActivity(time) ? State::OpenSinge : State::Forecast;
    if (status == AllianceBossStatus::Fighting) {
      return UIUtils::Colorful(ClosesIn(*portal), Red);
    }
    // Missing donations go before the cooldown: with 40 of 100 donated, even CDReady shows the
    // progress and not the ready tip. None has to leave here as well, because the countdown below
    // reads the portal.
    if (status == AllianceBossStatus::None || !IsFull()) {
      return Utils::I18N("alliance_boss_tags_num", "0", AmountFormat::Whole(Portal().CurrentDonation()), "1",
                         AmountFormat::Whole(Portal().MaxDonation()));
    }
    return status == AllianceBossStatus::CDReady
               ? Utils::I18N("alliance_portal_ready_tip")
               : Utils::I18N("alliance_boss_open_in", "0", Utils::FormatSimpleTime(portal->CDLeftTime()));
  }

 private:
  // Donations above the maximum count as full too.
  static bool IsFull() { return Portal().CurrentDonation() >= Portal().MaxDonation(); }
  static const char* GetDonationColor() { return IsFull() ? Green : Red; }
};

class AllianceBossEventUIMediator : public Window<> {
 public:
  using Self = AllianceBossEventUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void UpdateUI();
  void OnRankClick() { Open<AllianceBossRankUIMediator>(); }
  void OnDonateClick() { Open<AlliancePortalDonateUIMediator>(); }
  void OnBossListClick();
  void OnRallyClick() { Portal().OpenBossRally(); }

  Ref<engine::Image> _picture;
  Ref<engine::Text> _title;
  Ref<engine::Text> _timeInfo;
  Ref<engine::Text> _desc;
  Ref<engine::SceneObject> _donationGo;
  Ref<engine::Slider> _slider;
  Ref<engine::Text> _donationValue;
  Ref<engine::Text> _bossFighting;
  Ref<engine::Button> _donateBtn;
  Ref<engine::Button> _listBtn;
  Ref<engine::Button> _rallyBtn;
  // The status that the visible controls were last set for. It starts as None, so the first real
  // status always differs and sets them.
  AllianceBossStatus _savedStatus = AllianceBossStatus::None;
};

REGISTER_WINDOW(AllianceBossEventUIMediator);

// Lays out the window and binds the widgets that later change to their fields. The donation pane
// and three of the buttons are bound because UpdateUI shows and hides them; the ranking button is
// always there and needs only a name.
void AllianceBossEventUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("id_uppercase_alliance_portal").Title(BIND(_title, "p_full_screen_title_text"));
  auto [picture, facts] = window.Columns(5, 4);
  picture.Stage().Image(BIND(_picture)).Grow();
  Pane state = facts.Card();
  state.Amount("sp_icon_time", BIND(_timeInfo, "p_text_time")).Bold();
  state.Text(BIND(_bossFighting, "p_text_attacking"), "id_in_progress").Bold();
  facts.Card().Grow().Paragraph(BIND(_desc, "p_text_discription"));
  Pane donation = facts.Card(BIND(_donationGo, "p_progress_bar"));
  donation.Figure("alliance_boss_energy", BIND(_donationValue, "p_progress_bar_energy_value"));
  donation.Bar(BIND(_slider, "p_progress_bar_energy"));
  Pane foot = window.Foot();
  foot.Button("id_uppercase_view_rankings", &Self::OnRankClick).Name("p_btn_rank").Blue();
  foot.Button(BIND(_donateBtn, "p_btn_donate"), "id_uppercase_donate", &Self::OnDonateClick).Blue();
  foot.Button(BIND(_listBtn, "p_btn_list"), "alliance_portal_open_button", &Self::OnBossListClick).Green();
  foot.Button(BIND(_rallyBtn, "p_btn_rally"), "alliance_portal_enter_button", &Self::OnRallyClick).Green();
}

void AllianceBossEventUIMediator::OnOpen() {
  const auto* row = ConfigRefer::ActivityCenterConfig().Find(ActivityConstant::ACTIVITY_ALLIANCE_BOSS);
  // Without a config row or a portal the window stays as described: no texts are filled in and
  // nothing is listened to, so a portal that appears later doesn't bring it to life.
  if (!row || !Portal().GetMyAlliancePortal()) {
    return;
  }
  ShowSprite(_picture, row->Image);
  _title->SetText(row->LocName());
  _desc->SetText(row->LocDescription());
  // Shows a donation as soon as it is answered and not at the next second. The flag of the answer
  // isn't looked at, as UpdateUI reads the module's state in any case.
  Listen().Answer<AllianceBossDonateParameter>([this](bool, const BaseServiceResponse&) { UpdateUI(); });
  Listen().EverySecond(&Self::UpdateUI);
  UpdateUI();
}

void AllianceBossEventUIMediator::UpdateUI() {
  const AllianceBossStatus status = Portal().BossStatus();
  // With status None the last texts and controls stay as they are, since there is nothing to fill
  // them with.
  if (status != AllianceBossStatus::None) {
    const bool isFighting = status == AllianceBossStatus::Fighting;
    // Visibility only changes with the status, while the texts and the bar below are set on every
    // call because the countdown and the donations move on within one status.
    if (status != _savedStatus) {
      SetVisible(_donationGo, !isFighting);
      SetVisible(_donateBtn, !isFighting);
      SetVisible(_listBtn, !isFighting);
      SetVisible(_bossFighting, isFighting);
      SetVisible(_rallyBtn, isFighting);
    }
    _timeInfo->SetText(StatusText(status));
    _slider->SetValue(Portal().DonationPercent());
    _donationValue->SetText(DonationText());
  }
  // None is saved too. When CDReady goes to None and then to Fighting, the saved None differs from
  // Fighting, and the controls are set again.
  _savedStatus = status;
}

void AllianceBossEventUIMediator::OnBossListClick() {
  // The window may have been open for a while since OpenEvent tested this, so the portal is tested
  // again before the list opens.
  if (Portal().IsAlliancePortalBuildComplete()) {
    Open<AllianceBossListUIMediator>();
  } else {
    Portal().ShowAlliancePortalException();
  }
}

namespace {

// Ties the center data to the same activity constant by which OnOpen finds its config row; the two
// have to stay equal.
const ActivityKind<AllianceBossCenterData> allianceBoss(ActivityConstant::ACTIVITY_ALLIANCE_BOSS);

}  // namespace
