// IapPrizePoolMainUIMediator: the jackpot, what has gone into it, and the player's prize.
#include "data/config/activity.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/shop/prize_pool/parameters.h"
#include "game/features/shop/prize_pool/prize_pool_module.h"
#include "game/ui/kit.h"
#include "game/ui/notices/game_popup_module.h"
#include "game/ui/shop_links.h"

namespace {

// Shows the live pool and closes itself once the pool is no longer open. The opening parameter,
// both module events and the window's own request all end in UpdateData, which either stores the
// state and redraws through UpdateUI or closes the window. Tick then runs every frame to count the
// jackpot up and to refresh the countdown. Buying leads to the diamond shop and marks the state as
// outdated, so OnShow asks for it again on return. SamplePool supplies a made-up state for the
// window's description.
IapPrizePoolMainParameter SamplePool() {
  const IapPrizePoolGetInfoData state{.config = {ConfigRefer::ActivityCycleDiamondConfig().s2i("prize_pool")},
                                      .status = IapPrizePoolGetInfoData::STATUS_END,
                                      .endAt = ServerTime::Now() + 7000,
                                      .contributeInfo = {48200, 14640},
                                      .myContribution = 999,
                                      .myReward = 530};
  return {std::make_shared<IapPrizePoolGetInfoData>(state)};
}

}  // namespace

class IapPrizePoolMainUIMediator : public Window<IapPrizePoolMainParameter> {
 public:
  using Self = IapPrizePoolMainUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  using State = IapPrizePoolModule::State;

  void OnOpen(const IapPrizePoolMainParameter& given) override;
  void OnShow() override;
  void UpdateData(State state);
  void UpdateUI();
  void Tick(float delta);
  void GetInfo();
  void OnClick_btn_records();
  // The window changes nothing itself here. After a successful claim the module asks for the state
  // again, and its event brings the new amounts to UpdateData.
  void OnClick_btn_get() { ModuleRefer::IapPrizePoolModule().TakeReward(_claimButton); }
  void OnClick_btn_buy();

  Ref<engine::SceneObject> _finalPhase;
  Ref<engine::Text> _jackpot;
  Ref<engine::Text> _countdown;
  Ref<engine::Text> _contribution;
  Ref<engine::Text> _myContribution;
  Ref<engine::Text> _myReward;
  Ref<engine::Text> _explanation;
  Ref<engine::Button> _claimButton;
  Ref<engine::Text> _buyCaption;

  // UpdateData stores only a state that is present and opening; UpdateUI and Tick rely on that and
  // don't check for null.
  State _data;
  float _countingTime = 0;  // seconds since the jackpot began to count up
  // Set when the player goes to buy, and used up by the next OnShow.
  bool _needGetInfo = false;
  // True while this window's own request is under way, so that a second one isn't sent.
  bool _isRequesting = false;
};

REGISTER_WINDOW(IapPrizePoolMainUIMediator);

void IapPrizePoolMainUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("prize_pool_title").Sample(&SamplePool);
  auto [left, right] = window.Columns(1, 1);
  Pane stage = left.Stage().Grow();
  stage.Cover(BIND(_finalPhase), "sp_shop_backdrop_gold");
  stage.Image("shop_art/sp_shop_package_treasure");
  Pane pool = left.Card().On("sp_panel_dark").Light().Bold();
  pool.Figure("prize_pool_current_pool", BIND(_jackpot, "p_value_jackpot"), "sp_icon_diamond").Large();
  pool.Figure("prize_pool_countdown", BIND(_countdown), "sp_icon_time");

  Pane speech = right.CardRow();
  speech.Image("sp_icon_prize_pool").Size(110, 110);
  speech.Paragraph("prize_pool_diamond_end_in_stage");
  Pane figures = right.Card();
  figures.Figure("prize_pool_contribution_all", BIND(_contribution));
  figures.Figure("prize_pool_contribution_player", BIND(_myContribution, "p_value_my_contribution"));
  figures.Figure("prize_pool_amount_available", BIND(_myReward, "p_value_my_reward"));
  right.Card().Grow().Paragraph(BIND(_explanation));
  Pane foot = window.Foot();
  foot.Button({}, "prize_pool_history_button", &Self::OnClick_btn_records).Name("p_btn_records");
  foot.Button(BIND(_claimButton, "p_btn_get"), "prize_pool_collect_button", &Self::OnClick_btn_get).Yellow();
  // The caption depends on whether the player has contributed, so UpdateUI fills it in.
  foot.Button({}, "", &Self::OnClick_btn_buy).Name("p_btn_buy").Caption(BIND(_buyCaption));
}

void IapPrizePoolMainUIMediator::OnOpen(const IapPrizePoolMainParameter& given) {
  Listen().EveryFrame(&Self::Tick);
  Listen().Event<IapPrizePoolStatusChangedEvent>(
      [this](const IapPrizePoolStatusChangedEvent& event) { UpdateData(event.data); });
  Listen().Event<IapPrizePoolInfoChangedEvent>(
      [this](const IapPrizePoolInfoChangedEvent& event) { UpdateData(event.data); });
  // The opening state takes the same path as later ones, so a pool that is paused or stopped by
  // now closes the window at once.
  UpdateData(given.data);
}

void IapPrizePoolMainUIMediator::OnShow() {
  // Reads and clears the flag in one step, so one trip to the shop causes one request.
  if (std::exchange(_needGetInfo, false)) {
    GetInfo();
  }
}

/// Once the pool is closed only its own window goes: the diamond shop may stand above it.
void IapPrizePoolMainUIMediator::UpdateData(State state) {
  if (state && state->IsOpening()) {
    // The old state is kept for the comparison below. From here on `state` has been moved from, so
    // only _data may be read.
    const State shown = std::exchange(_data, std::move(state));
    // The count starts over for the first state and for a changed jackpot. Other changes, such as
    // a new contribution, leave a running or finished count alone.
    if (!shown || shown->contributeInfo.jackpot != _data->contributeInfo.jackpot) {
      _countingTime = 0;
    }
    UpdateUI();
  } else {
    UIManager::Instance().Close(RuntimeId, nullptr, false);
  }
}

void IapPrizePoolMainUIMediator::UpdateUI() {
  _contribution->SetText(AmountFormat::Whole(_data->contributeInfo.contribution));
  _myContribution->SetText(AmountFormat::Whole(_data->myContribution));
  _myReward->SetText(AmountFormat::Whole(_data->myReward));
  SetVisible(_finalPhase, _data->IsEnding());
  _explanation->SetText(
      Utils::I18N(_data->IsEnding() ? "prize_pool_description_final_stage" : "prize_pool_description_start",
                  "0", _data->ExtraRewardPercent()));
  // With nothing to claim the button is disabled.
  BrimGUIUtils::ButtonEnable(*_claimButton, _data->myReward > 0);
  _buyCaption->SetText(Utils::I18N(_data->myContribution > 0 ? "prize_pool_prize_add_button"
                                                             : "prize_pool_prize_share_button"));
  // Draws the jackpot and the countdown at once instead of a frame later; a delta of 0 doesn't
  // advance the count.
  Tick(0);
}

void IapPrizePoolMainUIMediator::Tick(float delta) {
  constexpr int64_t PLAY_NUMBER_STEP = 10;
  constexpr float SecondsOfAStep = 0.03f;
  constexpr int64_t MINUTE_5 = 300;
  _countingTime += delta;
  const auto steps = static_cast<int64_t>(_countingTime / SecondsOfAStep);
  const int64_t jackpot = _data->contributeInfo.jackpot;
  // Ten steps of 0.03 seconds make a count of about 0.3 seconds. With a jackpot of 14640, step 3
  // shows 1464 * 3 = 4392. The division comes first and drops the remainder, so 9205 reaches 920 *
  // 9 = 8280 and then jumps to the exact value; a jackpot below 10 shows 0 until the count ends.
  _jackpot->SetText(
      AmountFormat::Whole(steps < PLAY_NUMBER_STEP ? jackpot / PLAY_NUMBER_STEP * steps : jackpot));

  // At zero or below, the last text and colour stay until a new state arrives.
  if (const int64_t left = _data->RemainTime(); left > 0) {
    // Red below five minutes: 299 seconds is red, 300 is still green.
    _countdown->SetColor(left < MINUTE_5 ? engine::Color(1, 0, 0) : engine::Color(0, 1, 0));
    _countdown->SetText(Utils::FormatSimpleTime(left));
  }
}

void IapPrizePoolMainUIMediator::GetInfo() {
  if (!std::exchange(_isRequesting, true)) {
    // Attached to both outcomes, since a refusal that left the flag set would block each later
    // request of this window.
    const auto finish = [this] { _isRequesting = false; };
    ModuleRefer::IapPrizePoolModule()
        .GetInfo(this, To<&Self::UpdateData>(this))
        .Then(this, finish)
        .Else(this, finish);
  }
}

void IapPrizePoolMainUIMediator::OnClick_btn_records() {
  // The callback captures nothing from the window, so it doesn't matter whether the window still
  // exists when the answer comes. The history opens only if IsWaitingIn still holds for the pool's
  // window by then.
  ModuleRefer::IapPrizePoolModule().GetLog(Lockable::Screen(), [](IapPrizePoolLogData history) {
    if (GamePopupModule::IsWaitingIn(UINameConstant::IapPrizePoolMainUIMediator)) {
      Open<IapPrizePoolLogUIMediator>({std::move(history)});
    }
  });
}

void IapPrizePoolMainUIMediator::OnClick_btn_buy() {
  _needGetInfo = true;
  Utils::OpenIAPDiamondShop();
}
