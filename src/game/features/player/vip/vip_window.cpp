// VipUIMediator: the player's VIP level, points and time, and what each level gives.
#include <algorithm>

#include "data/config/resources.h"
#include "data/db/user_info.h"
#include "data/job.h"
#include "framework/assets/custom_icon_loader.h"
#include "game/base/event_constant.h"
#include "game/base/job_constant.h"
#include "game/base/job_events.h"
#include "game/base/module_refer.h"
#include "game/features/player/player_module.h"
#include "game/features/player/vip/parameters.h"
#include "game/features/player/vip/vip_benefit_item_cell.h"
#include "game/features/player/vip/vip_benefit_pairs.h"
#include "game/features/player/vip/vip_module.h"

// UpdateUI redraws the whole window from VipModule and the configuration; apart from what the
// widgets show, only _curIndex and _hasTurnedPage are kept here. The module is asked anew each
// time, so a handler has nothing to pass on.
class VipUIMediator : public Window<> {
 public:
  using Self = VipUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  // The order is that in which DescribeStatus adds the children of both switches: active first,
  // then inactive.
  enum class Activity { Active, Inactive };
  // Here too the order follows the description: DescribePerks adds the two-column list before the
  // single one.
  enum class Columns { Two, One };

  static void DescribeStatus(Pane column);
  static void DescribePerks(Pane column);

  void OnOpen() override;
  void UpdateUI();
  void UpdateStatus();
  void UpdatePoints();
  void UpdatePerks();
  void UpdateTicker();
  void TurnPage(int32_t step);

  void OnJobChanged(const JobChangedEvent& event);
  void OnPreviousClicked() { TurnPage(-1); }
  void OnNextClicked() { TurnPage(1); }
  void OnTimeClicked() { Open<VipShopUIMediator>({.shopLocation = VipShopParameter::Time}); }
  void OnPointsClicked() { Open<VipShopUIMediator>({.shopLocation = VipShopParameter::Points}); }

  Ref<engine::Image> _portrait;
  Ref<StateSwitch> _levelLabels;
  Ref<engine::Text> _activeLevel;
  Ref<engine::Text> _inactiveLevel;
  Ref<engine::Slider> _pointsBar;
  Ref<engine::Text> _pointsText;
  Ref<engine::Button> _pointsButton;
  Ref<engine::Text> _nextLevelHint;
  Ref<engine::Text> _signInHint;
  Ref<StateSwitch> _activity;
  Ref<engine::Text> _timeLeft;
  Ref<engine::Button> _extendButton;
  Ref<engine::Button> _activateButton;

  Ref<engine::Button> _previousButton;
  Ref<engine::Button> _nextButton;
  Ref<engine::Text> _leftLevel;
  Ref<engine::Text> _rightLevel;
  Ref<StateSwitch> _lists;
  Ref<TableView> _twoColumns;
  Ref<TableView> _oneColumn;
  bool _hasTurnedPage = false;                 // otherwise the player's own level is compared with the next
  int32_t _curIndex = VipModule::MinVipLevel;  // the lower of the two levels that are shown
};

REGISTER_WINDOW(VipUIMediator);

void VipUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("id_vip");
  auto [left, right] = window.Columns(3, 5);
  DescribeStatus(left);
  DescribePerks(right);
}

void VipUIMediator::DescribeStatus(Pane column) {
  Pane stage = column.Stage().On("sp_card");
  stage.Image(BIND(_portrait));
  Pane labels = stage.States(BIND(_levelLabels)).Size(150, 52).At(Edge::Bottom).Light().Large().Centered();
  labels.Row().On("sp_btn_yellow").Text(BIND(_activeLevel));
  labels.Row().On("sp_btn_gray").Text(BIND(_inactiveLevel));
  Pane points = column.Card().Spacing(4);
  Pane bar = points.Row();
  bar.Image("sp_icon_vip").Size(40, 40);
  bar.Bar(BIND(_pointsBar)).On("sp_bar_yellow").Caption(BIND(_pointsText));
  bar.IconButton(BIND(_pointsButton), "sp_btn_plus", &Self::OnPointsClicked).Size(48, 48);
  points.Text(BIND(_nextLevelHint)).Small();
  points.Text(BIND(_signInHint)).Small();
  Pane activity = column.States(BIND(_activity));
  activity.Card().Figure("vip_time_left", BIND(_timeLeft), "sp_icon_time");
  activity.Card().Text("vip_inactive_tip").Small();
  // Extend and activate share one handler, since both lead to the shop's time section.
  // UpdateStatus shows one of them at a time.
  column.Foot().Button(BIND(_extendButton), "id_uppercase_extend", &Self::OnTimeClicked);
  column.Foot().Button(BIND(_activateButton), "id_uppercase_activate", &Self::OnTimeClicked);
}

void VipUIMediator::DescribePerks(Pane column) {
  Pane levels = column.Row().Size(0, 56).Centered();
  levels.Heading(BIND(_leftLevel)).Share(1);
  levels.Heading(BIND(_rightLevel)).Share(1);
  levels.IconButton(BIND(_previousButton), "sp_icon_arrow_left", &Self::OnPreviousClicked)
      .Size(52, 52)
      .At(Edge::Left, {0, 0});
  levels.IconButton(BIND(_nextButton), "sp_icon_arrow_right", &Self::OnNextClicked)
      .Size(52, 52)
      .At(Edge::Right, {0, 0});
  Pane lists = column.States(BIND(_lists)).Grow();
  lists.List<VipBenefitItemCell>(BIND(_twoColumns), 2);
  lists.List<VipBenefitItemCell>(BIND(_oneColumn));
}

void VipUIMediator::OnOpen() {
  UpdateUI();
  Listen().Event<JobChangedEvent>(&Self::OnJobChanged);
  Listen().Event(EventConstant::VIP_INFO_CHANGED, &Self::UpdateUI);
  // The time left runs down without an event to tell of it, so its text is renewed every frame.
  // The rest waits for a job, a VIP event or a turned page.
  Listen().EveryFrame(&Self::UpdateTicker);
}

void VipUIMediator::UpdateUI() {
  UpdateStatus();
  UpdatePoints();
  UpdatePerks();
  UpdateTicker();
}

void VipUIMediator::UpdateStatus() {
  const VipModule& vip = ModuleRefer::VipModule();
  _levelLabels->Show(vip.IsVipActive() ? Activity::Active : Activity::Inactive);
  _activity->Show(vip.IsVipActive() ? Activity::Active : Activity::Inactive);
  SetVisible(_extendButton, vip.IsVipActive());
  SetVisible(_activateButton, !vip.IsVipActive());
  // The same text goes into both labels, whichever is on show, so a switch of state can't bring up
  // an old level.
  _activeLevel->SetText(Utils::I18N("id_vip_num", "0", vip.UserVipLevel()));
  _inactiveLevel->SetText(_activeLevel->GetText());
  // Without user info the portrait stays as it is.
  if (const auto& lord = ModuleRefer::PlayerModule().UserInfo()) {
    CustomIconLoader::Instance().RequestCustomIcon(_portrait.Get(), lord->ImagePath(), lord->icon);
  }
}

void VipUIMediator::UpdatePoints() {
  const VipModule& vip = ModuleRefer::VipModule();
  const VipConfig& levels = ConfigRefer::VipConfig();
  const int32_t level = vip.UserVipLevel();
  // Both numbers count within the current level, not from the first one. With 150 gained of 600
  // needed, the text reads 150/600 and the bar stands at 0.25.
  const int64_t gained = levels.PointsWithLv(vip.UserVipPoints());
  const int64_t needed = levels.PointsBetweenLevel(level);
  _pointsText->SetText(gained < needed ? AmountFormat::Whole(gained) + "/" + AmountFormat::Whole(needed)
                                       : Utils::I18N("id_uppercase_maxed"));
  // The comparison comes before the division, so a level that needs 0 points gives a full bar
  // instead of dividing by zero. Without the casts, the integer division would give 0 all the way
  // up to the next level.
  _pointsBar->SetValue(gained < needed ? static_cast<float>(gained) / static_cast<float>(needed) : 1);
  // At the highest level there is no level + 1 to name, so the hint is emptied.
  _nextLevelHint->SetText(level == vip.MaxVipLevel()
                              ? ""
                              : Utils::I18N("vip_points_needed_tip", "0", level + 1, "1",
                                            AmountFormat::Whole(levels.PointsToNextLv(vip.UserVipPoints()))));
  SetVisible(_pointsButton, level < vip.MaxVipLevel());  // more would count for nothing
  _signInHint->SetText(
      Utils::I18N("vip_signin_tip", "0", AmountFormat::Whole(vip.ConsecutiveLoginRewards())));
}

// Compares two neighbouring levels, or shows the highest one alone. If the highest is 10, index 4
// gives levels 4 and 5 in two columns, while index 10 gives the pair 9 and 10, of which only the
// right half is listed.
void VipUIMediator::UpdatePerks() {
  // Until a page is turned, the view follows the player's level, also when that rises while the
  // window is open. Afterwards it stays on the chosen page.
  if (!_hasTurnedPage) {
    _curIndex = ModuleRefer::VipModule().UserVipLevel();
  }
  const int32_t highest = ModuleRefer::VipModule().MaxVipLevel();
  const bool isTop = _curIndex >= highest;
  const int32_t left = isTop ? highest - 1 : _curIndex;
  // Hiding the arrows at both ends is what keeps _curIndex in range, because TurnPage doesn't
  // clamp it.
  SetVisible(_previousButton, _curIndex > VipModule::MinVipLevel);
  SetVisible(_nextButton, !isTop);
  SetVisible(_leftLevel, !isTop);
  _leftLevel->SetText(Utils::I18N("id_vip_num", "0", left));
  _rightLevel->SetText(Utils::I18N("id_vip_num", "0", left + 1));

  std::vector<VipBenefitItemData> perks;
  for (VipBenefitPair& pair : GetBenefitPairs(left, left + 1)) {
    if (!isTop) {
      perks.push_back(pair.leftData);
    }
    // The flag has to be set before push_back, which copies the data into the list.
    pair.rightData.isMaxOnly = isTop;
    // In two columns left and right alternate: pairs A and B become A left, A right, B left, B
    // right. An entry left out on one side would shift those after it into the wrong column.
    perks.push_back(pair.rightData);
  }
  _lists->Show(isTop ? Columns::One : Columns::Two);
  (isTop ? _oneColumn : _twoColumns)->SetItems(perks);
}

void VipUIMediator::UpdateTicker() {
  _timeLeft->SetText(Utils::FormatSimpleTime(ModuleRefer::VipModule().VipActiveLeftTime()));
}

void VipUIMediator::TurnPage(int32_t step) {
  // Must be set before UpdateUI, or UpdatePerks would put _curIndex back to the player's level and
  // the step would be lost. From level 4, one step forward shows 5 and 6.
  _hasTurnedPage = true;
  _curIndex += step;
  UpdateUI();
}

void VipUIMediator::OnJobChanged(const JobChangedEvent& event) {
  // The event may come without a job, so that is tested first. Jobs of other types don't touch
  // this window.
  if (event.Job && event.Job->JobType() == UserJobConstant::VIP) {
    UpdateUI();
  }
}
