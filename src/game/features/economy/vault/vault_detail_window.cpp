// VaultDetailUIMediator: deposits diamonds in one scheme, and takes them out again.
#include <algorithm>
#include <limits>

#include "data/config/resources.h"
#include "framework/core/n_logger.h"
#include "game/base/economy_events.h"
#include "game/base/module_refer.h"
#include "game/features/economy/benefits/benefit_module.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/features/economy/vault/parameters.h"
#include "game/features/economy/vault/vault_texts.h"
#include "game/ui/base_slider_component.h"
#include "game/ui/kit.h"
#include "game/ui/shop_links.h"
#include "net/requests/vault.h"

// Shows one vault scheme in the pane for its state and sends the deposit or withdrawal. ShowInfo
// draws from the shared VaultItemInfo and notes the drawn state; Tick compares the two each frame
// and redraws when they differ. While a deposit is possible, slider moves and changes of goods go
// through CheckCount, which holds the amount to the diamonds owned. OnOpen must find _scheme
// first, since the other methods read it without a check. A successful request closes the window.
class VaultDetailUIMediator : public Window<VaultItemInfo> {
 public:
  using Self = VaultDetailUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void ShowInfo();
  int64_t ReturnOf(int64_t deposit) const;
  void ShowAmounts();
  void SetupDeposit();
  void Tick();
  void OnCountChanged(int64_t count);
  void CheckCount(bool isDialogAllowed);
  void OfferDiamonds();
  void OnDepositClick();
  void OnTopUpClick() { Utils::OpenIAPDefaultShop(); }
  // Serves both a due deposit and an early withdrawal; the request carries no difference between
  // them.
  void OnClaimClick() {
    SendRequest(VaultWithdrawalParameter(), Lockable::Screen()).Then(this, &Self::CloseSelf);
  }
  void OnWithdrawEarlyClick();
  // Worked out from a base of 0 at each call, with the fraction dropped, so a changed benefit
  // shows at the next setup.
  static int64_t MaxInvest() {
    return static_cast<int64_t>(ModuleRefer::BenefitModule().GetValue("calc_bank_max", 0));
  }
  static int64_t Diamonds() { return ModuleRefer::ResourceModule().Diamond(); }

  Ref<engine::Image> _icon;
  Ref<engine::Text> _title;
  Ref<engine::Text> _duration;
  Ref<engine::Text> _interest;
  Ref<engine::Text> _firstLabel;
  Ref<engine::Text> _firstAmount;
  Ref<engine::Text> _secondLabel;
  Ref<engine::Text> _secondAmount;
  Ref<StateSwitch> _states;
  Ref<BaseSliderComponent> _slider;
  Ref<engine::Text> _return;  // of the chosen amount
  Ref<engine::Button> _hint;
  Ref<engine::Button> _deposit;
  Ref<engine::Slider> _progress;
  Ref<engine::Text> _time;
  const VaultConfigCell* _scheme = nullptr;
  // The state last drawn. It can lag behind Given().State until the next Tick.
  VaultItemState _shownState = VaultItemState::VAULT_LOCKED;
  // True while the offer of more diamonds is open, so that further slider moves don't stack a
  // second one.
  bool _isShowGetDiamondDialog = false;
};
REGISTER_WINDOW(VaultDetailUIMediator);

void VaultDetailUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("").Title(BIND(_title, "p_text_title")).Size(820, 0).Sample([] {
    VaultItemInfo info;
    info.VaultConfigId = ConfigRefer::VaultConfig().s2i("treasury_1");
    info.State = VaultItemState::VAULT_ABLE_DEPOSITE;
    return info;
  });
  Pane top = window.Row();
  top.Image(BIND(_icon, "p_icon_vault")).Size(150, 150);
  Pane figures = top.Card();
  figures.Figure("treasury_value_scheme_label", BIND(_duration, "p_value_scheme"));
  figures.Figure("id_interest", BIND(_interest, "p_value_interest"));
  Pane first = figures.Row();
  first.Image("sp_icon_resource_diamond").Size(28, 28);
  first.Text(BIND(_firstLabel, "p_text_first"));
  first.Text(BIND(_firstAmount, "p_value_first")).AlignRight().Bold();
  Pane second = figures.Row();
  second.Image("sp_icon_resource_diamond").Size(28, 28);
  second.Text(BIND(_secondLabel, "p_text_second"));
  second.Text(BIND(_secondAmount, "p_value_second")).AlignRight().Bold();

  Pane states = window.States(BIND(_states, "p_states"));  // in the order of VaultItemState
  // The locked state gets an empty pane, which keeps the later panes at the places of their enum
  // values.
  states.Column();
  Pane deposit = states.Column();
  deposit.Part(BIND(_slider, "p_group_slider"));
  deposit.Card().Figure("id_expected_return", BIND(_return, "p_value_return"), "sp_icon_resource_diamond");
  Pane depositFoot = deposit.Foot();
  depositFoot.Button(BIND(_hint, "p_btn_hint"), "id_uppercase_get_more", &Self::OfferDiamonds);
  depositFoot.Button("id_uppercase_top_up", &Self::OnTopUpClick).Name("p_btn_top_up");
  depositFoot.Button(BIND(_deposit, "p_btn_deposit"), "id_uppercase_deposit", &Self::OnDepositClick);
  Pane running = states.Column();
  running.Bar(BIND(_progress, "p_progress")).Caption(BIND(_time, "p_text_time"));
  running.Space();
  running.Foot()
      .Button("id_uppercase_withdraw_early", &Self::OnWithdrawEarlyClick)
      .Name("p_btn_withdraw_early")
      .Red();
  states.Column().Centered().Paragraph("treasury_other_scheme_tip");
  Pane due = states.Column();
  due.Paragraph("treasury_due_tip").Centered();
  due.Space();
  due.Foot().Button("id_uppercase_claim", &Self::OnClaimClick).Name("p_btn_claim");
}

void VaultDetailUIMediator::OnOpen() {
  _scheme = ConfigRefer::VaultConfig().Find(Given().VaultConfigId);
  // Leaves before any listener is set, so neither Tick nor the slider can reach a null _scheme.
  if (_scheme == nullptr) {
    NLogger::Error("no vault scheme {0}", Given().VaultConfigId);
    CloseSelf();
    return;
  }
  _isShowGetDiamondDialog = false;
  Listen().On(_slider->valueChanged, &Self::OnCountChanged);
  ShowInfo();
  Listen().EveryFrame(&Self::Tick);
  Listen().Event<GoodsChangedEvent>([this] {
    // Only this state shows the slider, whose limits depend on the diamonds owned.
    if (_shownState == VaultItemState::VAULT_ABLE_DEPOSITE) {
      SetupDeposit();
    }
  });
}

void VaultDetailUIMediator::ShowInfo() {
  // Must be set first, since ShowAmounts and the choice of the pane read it.
  _shownState = Given().State;
  _title->SetText(VaultTexts::Title(*_scheme));
  ShowSprite(_icon, VaultTexts::Picture(*_scheme));
  _duration->SetText(Utils::I18N("id_num_days", "0", _scheme->Duration));
  _interest->SetText(VaultTexts::Interest(*_scheme));
  ShowAmounts();
  _states->Show(_shownState);
  if (_shownState == VaultItemState::VAULT_ABLE_DEPOSITE) {
    SetupDeposit();
  }
}

int64_t VaultDetailUIMediator::ReturnOf(int64_t deposit) const {
  constexpr double Hair = 1e-6;  // 0.5% of 1,000 are 5, not a hair less
  // Deposit plus interest, cut to whole diamonds: 1,000 at an interest of 0.05 give 1,050. The
  // hair is added before the cut, because a product that lands just below a whole number would
  // otherwise lose one.
  const double whole = static_cast<double>(deposit) * (1.0 + _scheme->Interests) + Hair;
  // The cap at the largest int32_t is applied while the value is still a double, before the
  // conversion.
  return static_cast<int64_t>(std::min(whole, static_cast<double>(std::numeric_limits<int32_t>::max())));
}

void VaultDetailUIMediator::ShowAmounts() {
  // With no deposit in this scheme the two figures are its limits. In the other states they are
  // the deposit and what it returns.
  const bool isEmpty = _shownState == VaultItemState::VAULT_ABLE_DEPOSITE ||
                       _shownState == VaultItemState::VAULT_UNABLE_DEPOSITE;
  _firstLabel->SetText(Utils::I18N(isEmpty ? "id_min_invest" : "id_invested"));
  _firstAmount->SetText(AmountFormat::Whole(isEmpty ? _scheme->DiamondMin : Given().Diamond));
  _secondLabel->SetText(Utils::I18N(isEmpty ? "id_max_invest" : "id_expected_return"));
  _secondAmount->SetText(AmountFormat::Whole(isEmpty ? MaxInvest() : ReturnOf(Given().Diamond)));
}

void VaultDetailUIMediator::SetupDeposit() {
  const int64_t least = _scheme->DiamondMin;
  // Too few diamonds for the smallest deposit. With a minimum of 500 and 200 owned, the slider is
  // set up with 200 and 0 and is locked; with 800 owned, both values are 500.
  const bool isPoor = Diamonds() < least;
  SetVisible(_hint, isPoor);
  // Also locked when the minimum equals the maximum, as there is nothing to choose.
  _slider->EnableInput(!isPoor && least != MaxInvest());
  _slider->SetupFor(0, std::min(least, Diamonds()), isPoor ? 0 : least, MaxInvest());
  // No dialog here, since this also runs on opening and after a change of goods, not just when the
  // player moves the slider.
  CheckCount(false);
}

void VaultDetailUIMediator::Tick() {
  if (Given().State == VaultItemState::VAULT_ONGOING) {
    _time->SetText(Utils::FormatSimpleTime(Given().DepositeLeftTimeInSeconds()));
    _progress->SetValue(Given().Progress());
    if (Given().IsCanWithDraw()) {
      // Written before the comparison below, so the pane for a due deposit appears in the same
      // frame.
      Given().State = VaultItemState::VAULT_WITHDRAW;
    }
  }
  if (Given().State != _shownState) {  // perhaps the list has noticed first
    ShowInfo();
  }
}

void VaultDetailUIMediator::OnCountChanged(int64_t) {
  CheckCount(true);
}

void VaultDetailUIMediator::CheckCount(bool isDialogAllowed) {
  // The slider's maximum comes from MaxInvest and can exceed what the player owns. With 800
  // diamonds, a choice of 1,000 is set back to 800, and the return and button then follow from
  // 800. The flag is taken before this correction, so the dialog is still offered.
  const bool isTooMuch = _slider->CurCount() > Diamonds();
  if (isTooMuch) {
    _slider->SetCurCount(Diamonds());
  }
  _return->SetText(AmountFormat::Whole(ReturnOf(_slider->CurCount())));
  BrimGUIUtils::ButtonEnable(*_deposit, _slider->CurCount() >= _scheme->DiamondMin);
  if (isDialogAllowed && (isTooMuch || Diamonds() < _scheme->DiamondMin)) {
    OfferDiamonds();
  }
}

// Reached from the hint button as well as from CheckCount; the flag serves both.
void VaultDetailUIMediator::OfferDiamonds() {
  if (_isShowGetDiamondDialog) {
    return;
  }
  _isShowGetDiamondDialog = true;
  Utils::ShowGetMoreDiamond(Weakly(this,
                                   [this] {
                                     // Cleared on either answer, or the dialog could not be
                                     // offered again while this window is open.
                                     _isShowGetDiamondDialog = false;
                                     Utils::OpenIAPDefaultShop();
                                   }),
                            Weakly(this, [this] { _isShowGetDiamondDialog = false; }));
}

void VaultDetailUIMediator::OnDepositClick() {
  const int64_t count = _slider->CurCount();
  // Checked again at the click, because the diamonds may have changed since the slider was last
  // checked. A count out of range sends nothing.
  if (count <= Diamonds() && count >= _scheme->DiamondMin) {
    SendRequest(VaultDepositParameter(_scheme->InternalId, count), _deposit).Then(this, &Self::CloseSelf);
  }
}

// Asks first, and only a yes sends the same request as a claim.
void VaultDetailUIMediator::OnWithdrawEarlyClick() {
  Ask("id_uppercase_withdraw_early", "treasury_withdraw_early_warning")
      .Risky()
      .OnYes(this, &Self::OnClaimClick);
}
