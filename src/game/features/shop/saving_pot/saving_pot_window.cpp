// SavingPotUIMediator: how full the pot is, and the activities that fill it.
#include "data/config/game_configs.h"
#include "data/config/gifts.h"
#include "data/config/month_card.h"
#include "data/db/rewards.h"
#include "data/db/user_info_ext.h"
#include "game/base/common_constant.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/module_refer.h"
#include "game/features/player/player_module.h"
#include "game/features/shop/iap/iap_module.h"
#include "game/features/shop/saving_pot/saving_pot_module.h"
#include "game/ui/kit.h"
#include "net/requests/saving_pot.h"

namespace {

// Shows how far the saving pot has filled, next to a list of activities with the points each has
// earned. The points are worked out here from the player's stored progress and the activity's
// config, while the pot's own score, limit and wait come from SavingPotModule. On opening, the
// window fills itself from known data, then subscribes, then asks the server; the answer fills it
// again. Config texts and the sorted list go through UpdateStatic, which ends in UpdateUI, which
// ends in Tick, so each level also brings the ones below it up to date.
int64_t PointsOf(const SavingPotAcitivityConfigCell& activity) {
  const auto done =
      DBRefer::SavingPotDatabase().FindCell(ModuleRefer::PlayerModule().Uid(), activity.InternalId);
  // An activity without a stored record has 0 points, and the test of Value keeps a zero out of
  // the divisor. The division comes before the multiplication: in whole numbers, progress 250 with
  // Value 100 and Score 5 gives 2 * 5 = 10, as the unfinished third step does not count.
  return done && activity.Value > 0 ? done->progress / activity.Value * activity.Score : 0;
}

// Takes a pointer because UpdateStatic also uses it as the sort key over a list of pointers.
bool IsDone(const SavingPotAcitivityConfigCell* activity) {
  return PointsOf(*activity) >= activity->MaxScore;
}

}  // namespace

class SavingPotItem : public ListCell<SavingPotAcitivityConfigCell> {
 public:
  using Self = SavingPotItem;

  static void Describe(WindowDescription<Self>& cell) {
    Pane row = cell.Size(0, 84).CardRow().Grow();
    row.Paragraph(BIND(_description)).Lines(2);
    row.Row()
        .On("sp_panel_dark")
        .Size(130, 44)
        .Text(BIND(_value, "p_value_points"))
        .Light()
        .Bold()
        .Centered();
  }

 private:
  void OnFeed(const SavingPotAcitivityConfigCell& activity) override {
    _description->SetText(Utils::I18N(activity.Description, "0", AmountFormat::Whole(activity.Value), "1",
                                      AmountFormat::Whole(activity.Score), "2",
                                      AmountFormat::Whole(activity.MaxScore)));
    const std::string points =
        Format("{0}/{1}", AmountFormat::Whole(PointsOf(activity)), AmountFormat::Whole(activity.MaxScore));
    // The points turn green under the same test that sorts finished activities to the end of the
    // list.
    _value->SetText(IsDone(&activity) ? BrimGUIUtils::GetColoredText(ColorConstant::TEXT_GREEN, points)
                                      : points);
  }

  Ref<engine::Text> _description;
  Ref<engine::Text> _value;
};

REGISTER_PART(SavingPotItem);

class SavingPotUIMediator : public Window<> {
 public:
  using Self = SavingPotUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  // Runs on opening and again on the answer to SavingPotGetInfoParameter, so it must stay
  // repeatable: it sets texts and items and adds no listeners.
  void UpdateStatic();
  void UpdateUI();
  void Tick();
  void OnCollectClick() { Open<SavingPotRewardUIMediator>(); }
  void OnMoneyClick() { ModuleRefer::IAPModule().RequestSavingPotSubmitOrder(); }

  Ref<engine::Slider> _progressBar;
  Ref<engine::Text> _progressText;
  Ref<engine::Text> _rules;
  Ref<TableView> _activityTable;
  Ref<engine::Text> _targetText;
  Ref<engine::Text> _coolDownText;
  Ref<engine::Text> _tips;
  Ref<engine::Button> _collectButton;
  Ref<engine::Text> _moneyText;
};

REGISTER_WINDOW(SavingPotUIMediator);

void SavingPotUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("id_uppercase_activity_diamonds");
  auto [left, right] = window.Columns(1, 1);
  left.Heading("activity_diamonds_welcome_tip").Centered();
  left.Stage().Grow().Image("shop_art/sp_shop_saving_pot");
  left.Bar(BIND(_progressBar)).Caption(BIND(_progressText, "p_value_progress"));
  left.Card().Paragraph(BIND(_rules)).Lines(3);
  left.Text(BIND(_targetText, "p_text_target")).Centered().Bold();
  left.Text(BIND(_coolDownText, "p_text_cool_down")).Centered().Bold();
  left.Foot().Button(BIND(_collectButton, "p_btn_collect"), "id_uppercase_collect", &Self::OnCollectClick);
  right.Heading("id_earn_points").Centered();
  right.List<SavingPotItem>(BIND(_activityTable));
  right.Text(BIND(_tips)).Centered();
  // The button has no label of its own; its caption is the price that UpdateStatic writes into
  // _moneyText.
  right.Foot().Button({}, "", &Self::OnMoneyClick).Name("p_btn_buy_money").Yellow().Caption(BIND(_moneyText));
}

void SavingPotUIMediator::OnOpen() {
  UpdateStatic();
  Listen().EverySecond(&Self::Tick);
  Listen().On(DBRefer::UserInfoExtDatabase().OnChanged, &Self::UpdateUI);
  // Feeds the cells again without sorting here, so an activity that is finished while the window
  // is open keeps its place until UpdateStatic next runs.
  Listen().On(DBRefer::SavingPotDatabase().OnChanged, [this] { _activityTable->UpdateAllData(); });
  Listen().Answer<SavingPotGetInfoParameter>(&Self::UpdateStatic);
  // Sent last, when the listener for its answer is already in place.
  SendRequest(SavingPotGetInfoParameter());
}

void SavingPotUIMediator::UpdateStatic() {
  constexpr int32_t HoursOfADay = 24;
  const int64_t limit = SavingPotModule::ScoreLimit();
  // The setting is in hours and the text speaks of whole days: 72 gives 3, and 60 gives 2. A
  // missing setting counts as 0.
  const int32_t days =
      ConfigRefer::GameConfigsConfig().GetIntValue(GameConfigNameConstant::PIGGY_BANK_INTERNAL, 0) /
      HoursOfADay;
  _rules->SetText(Utils::I18N("activity_diamonds_tip_1") + "\n" +
                  Utils::I18N("activity_diamonds_tip_2", "0", AmountFormat::Whole(limit)) + "\n" +
                  Utils::I18N("activity_diamonds_tip_3", "0", days));

  auto activities = ConfigRefer::SavingPotAcitivityConfig().All([](const auto&) { return true; });
  // The key is a bool and false sorts before true, so open activities come first. Being stable,
  // the sort keeps the config order within both groups: A (done), B (open), C (done) becomes B, A,
  // C.
  std::ranges::stable_sort(activities, {}, &IsDone);
  _activityTable->SetItems(activities);

  const IapPiggyPackageConfigCell* package = SavingPotModule::Package();
  // Without a package both amounts read 0, so the window can still open.
  _tips->SetText(Utils::I18N("activity_diamonds_extra_instant_tip", "0",
                             AmountFormat::Whole(package ? package->ExDiamond : 0), "1",
                             AmountFormat::Whole(package ? package->Diamond : 0)));
  _moneyText->SetText(SavingPotModule::PriceText());
  _targetText->SetText(BrimGUIUtils::GetColoredText(
      ColorConstant::TEXT_RED,
      Utils::I18N("activity_diamonds_points_target_tip", "0", AmountFormat::Whole(limit))));
  UpdateUI();
}

void SavingPotUIMediator::UpdateUI() {
  const int64_t score = SavingPotModule::CurrentScore();
  const int64_t limit = SavingPotModule::ScoreLimit();
  const bool isFull = SavingPotModule::IsFull();
  _progressText->SetText(Format("{0}/{1}", AmountFormat::Whole(score), AmountFormat::Whole(limit)));
  // A full pot shows a full bar whatever the score says. Otherwise the casts keep the fraction, so
  // 300 of 1200 gives 0.25, and a limit of 0 gives an empty bar instead of a division by zero.
  _progressBar->SetValue(isFull ? 1 : limit > 0 ? static_cast<float>(score) / static_cast<float>(limit) : 0);
  // The target text gives way to the countdown and the collect button when the pot is full, so the
  // two states are never shown together.
  SetVisible(_targetText, !isFull);
  SetVisible(_coolDownText, isFull);
  SetVisible(_collectButton, isFull);
  // Sets the countdown and the button at once; otherwise they could be stale until the next
  // second's tick.
  Tick();
}

void SavingPotUIMediator::Tick() {
  std::string time;
  // The return value says whether the player must still wait; the text for the remaining time
  // comes back through the argument.
  const bool mustWait = SavingPotModule::GetCDTime(time);
  _coolDownText->SetText(mustWait
                             ? BrimGUIUtils::GetColoredText(ColorConstant::TEXT_RED,
                                                            Utils::I18N("id_available_in_num", "0", time))
                             : "");
  // Runs even while the button is hidden, so its state is already right when UpdateUI shows it.
  BrimGUIUtils::ButtonEnable(*_collectButton, !mustWait);
}
