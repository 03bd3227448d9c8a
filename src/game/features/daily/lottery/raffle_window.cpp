// DiyLotteryRaffleUIMediator: nine covered slots, which the player opens one by one at rising prices.
#include "data/config/lottery.h"
#include "engine/animation/tween.h"
#include "framework/assets/visual_effect.h"
#include "framework/core/data_utils.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/daily/lottery/diy_lottery_module.h"
#include "game/features/daily/lottery/lottery_parts.h"
#include "game/features/daily/lottery/parameters.h"
#include "game/ui/do_when_free.h"
#include "game/ui/icons/icon_of.h"
#include "game/ui/message_boxes.h"
#include "game/ui/window_effects.h"
#include "game/ui/windows/help_box.h"
#include "net/requests/diy_lottery.h"

// Lets the player uncover the slots of a lottery pool one after another, each draw at the price of
// its round. ShowSlots turns the draws in the window's parameter into RaffleSlotData, and a cell
// shows either its prize or the price. A tap runs from the cell's event to
// OnLotteryRaffleItemClick, which checks state and currency, and on to Draw, which sends the
// request and starts the chest's spin. Two flags cover answer and spin, and TryFinishDraw waits
// for both. The opened slots come through OnLotteryInfo, not from the draw's answer.
struct RaffleSlotData {
  int32_t BlankIndex = 0;                           // from 1
  int32_t price = 0;                                // of the next draw
  const DiyLotteryMainConfigCell* prize = nullptr;  // once it is open
};

/// A tap on a covered slot raises "lottery_raffle_item_click".
class DiyLotteryRaffleItemCell : public Part<RaffleSlotData> {
 public:
  using Self = DiyLotteryRaffleItemCell;
  static void Describe(WindowDescription<Self>& part);

  void PlayLotteryVFX();

 private:
  void OnFeed(const RaffleSlotData& slot) override;
  void OnRaffleItemClick();

  Ref<engine::SceneObject> _undraw;
  Ref<engine::Image> _itemIconImage;
  Ref<engine::Text> spendText;
  Ref<BaseIcon> _iconAvatar;
  Ref<engine::RectTransform> _vfxTrans;
  EffectCreater _effect;
};

class DiyLotteryRaffleUIMediator : public Window<RaffleParament> {
 public:
  using Self = DiyLotteryRaffleUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void OnShow() override { ModuleRefer::DiyLotteryModule().SendDiyLotteryGetInfo(); }

  void OnLotteryInfo();
  void ShowSlots();
  void OnLotteryRaffleItemClick(const GenericEvent& event);
  void Draw(int32_t slot, int32_t price);
  void StartRotIcon();
  void OnGetDiyLotteryOpen(Amounts reward);
  void TryFinishDraw();
  void ShowPlayAgain();
  void PlayAgain();
  void OnOpenRaffleHistoryClick() { ModuleRefer::DiyLotteryModule().OpenRaffleHistoryUI(); }
  void OnExtraRewardClick() { Toast("toast_lucky_draw_bonus_reward"); }
  void OnDiyLotteryEnableChanged();

  Ref<HelpButton> _helpButton;
  Ref<PartList> lotteryItemList;
  Ref<engine::RectTransform> _iconUnknown;
  Ref<engine::RectTransform> _spinRoot;
  Ref<BaseIcon> _extraReward;

  // Price of the next round, set by ShowSlots alone. The covered slots share it, and Draw compares
  // it with the price at the tap.
  int32_t raffleSpend = 0;
  // True from StartRotIcon until the tween ends; taps on slots are ignored meanwhile.
  bool _isPlayeringAnim = false;
  // True from an accepted tap until the server has answered or refused, or Draw has given up; this
  // keeps a second draw from starting.
  bool _isAwaitingDraw = false;
  Amounts _reward;  // what the last draw has given besides its prize: one entry, or none
  int _topMessageBox = -1;
  EffectCreater _spinEffect;
};

REGISTER_PART(DiyLotteryRaffleItemCell);
REGISTER_WINDOW(DiyLotteryRaffleUIMediator);

namespace {

RaffleParament SampleDraws() {
  const auto* group = ConfigRefer::DiyLotteryGroupConfig().Find("lottery_harvest");
  RaffleParament sample{.i_group = group->InternalId};
  for (const auto* reward : ConfigRefer::DiyLotteryMainConfig().Rows()) {
    if (reward->Group == group->InternalId && sample.main_list.size() < DiyLotteryInfoPayload::PoolSize) {
      sample.main_list.push_back(reward->InternalId);
    }
  }
  // Two draws are done, so the covered slots show the price of round 3. Slot 5 holds the first
  // reward and slot 3 the fifth, so the group needs at least five rewards.
  sample.open_list = {{5, sample.main_list[0]}, {3, sample.main_list[4]}};
  return sample;
}

}  // namespace

void DiyLotteryRaffleItemCell::Describe(WindowDescription<Self>& part) {
  Pane slot = part.Size(0, 150).Stack().Name("item_slot_base").On("sp_card_dark").Grow();
  slot.OnClick(&Self::OnRaffleItemClick);
  slot.Part(BIND(_iconAvatar, "p_item_avatar")).Size(108, 108).At(Edge::Middle, {0, 0});
  Pane cover = slot.Stack(BIND(_undraw, "p_item_undrawwed")).Size(150, 146).At(Edge::Middle, {0, 0});
  cover.Image("sp_icon_lottery_cover").Size(96, 96).At(Edge::Top, {0, 4});
  Pane price = cover.Row().Size(130, 34).At(Edge::Bottom, {0, 4}).Centered().Light().Bold();
  price.Image(BIND(_itemIconImage, "p_icon_item")).Size(30, 30);
  price.Text(BIND(spendText, "p_value_item"));
  slot.Slot(BIND(_vfxTrans)).Size(2, 2).At(Edge::Middle, {0, 0});
}

void DiyLotteryRaffleItemCell::OnFeed(const RaffleSlotData& slot) {
  const DiyLotteryModule& lottery = ModuleRefer::DiyLotteryModule();
  SetVisible(_undraw, slot.prize == nullptr);
  SetVisible(_iconAvatar, slot.prize != nullptr);
  if (slot.prize != nullptr) {
    const auto icon = IconOf::Item(slot.prize->RewardItem, slot.prize->Number);
    icon->UiTipsType = BaseIcon::BaseIconData::UITipsType::None;
    _iconAvatar->FeedData(icon);
    return;
  }
  ShowOrHideSprite(_itemIconImage, slot.price > 0 ? lottery.GetCurrencyImage() : "");
  // A round that costs 0 gets a text in place of the amount.
  spendText->SetText(slot.price == 0 ? Utils::I18N("diy_lottery_free_missing")
                                     : AmountFormat::Whole(slot.price));
  // Red when the currency falls short, by the same comparison as in OnLotteryRaffleItemClick: with
  // 20 in hand, a price of 20 is white and one of 30 is red.
  spendText->SetColor(lottery.GetCurrencyValue() < slot.price ? engine::Color(1, 0.35f, 0.3f)
                                                              : engine::Color(1, 1, 1));
}

void DiyLotteryRaffleItemCell::OnRaffleItemClick() {
  // An open slot raises nothing. The index goes out as int32_t, the type the window's any_cast
  // asks for.
  if (Item().prize == nullptr) {
    RaiseEvent(EventConstant::LOTTERY_RAFFLE_ITEM_CLICK, Item().BlankIndex);
  }
}

void DiyLotteryRaffleItemCell::PlayLotteryVFX() {
  PlayWindowEffect(_effect, PrefabPathConstant::VFX_DIY_LOTTERY_PLAY_2, *_vfxTrans);
}

void DiyLotteryRaffleUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("id_uppercase_lucky_draw").Sample(&SampleDraws);
  Pane header = window.Header();
  header.Part({}).With<DiyLotteryCurrency>().Name("p_currency").Size(314, 48);
  header.IconButton({}, "sp_icon_help").Also(BIND(_helpButton, "p_comp_btn_help"));
  auto [left, right] = window.Columns(3, 2);
  left.Space();
  left.Repeat<DiyLotteryRaffleItemCell>(BIND(lotteryItemList, "p_item_slots"), 3);
  left.Space();
  Pane stage = right.Stage().Grow();
  stage.Image(BIND(_iconUnknown, "p_icon_unknown"), "daily_art/sp_lottery_chest");
  stage.Slot(BIND(_spinRoot)).Size(2, 2).At(Edge::Middle, {0, 0});
  Pane extra = right.CardRow().Name("p_extra_rewards").OnClick(&Self::OnExtraRewardClick);
  Pane found = extra.Stack().Size(84, 84);
  found.Image("sp_icon_item_lottery_token").Size(70, 70).At(Edge::Middle, {0, 0}).Tinted({1, 1, 1, 0.4f});
  found.Part(BIND(_extraReward, "p_item_extra")).Size(84, 84).At(Edge::Middle, {0, 0});
  extra.Paragraph("lucky_draw_bonus_tip");
  right.Foot()
      .Button("id_uppercase_rewards_history", &Self::OnOpenRaffleHistoryClick)
      .Name("p_btn_record")
      .Blue();
}

void DiyLotteryRaffleUIMediator::OnOpen() {
  _helpButton->SetHelpId("help_lucky_draw");
  SetVisible(_extraReward, false);
  Listen().Event<GenericEvent>(EventConstant::LOTTERY_RAFFLE_ITEM_CLICK, &Self::OnLotteryRaffleItemClick);
  Listen().Event(EventConstant::LOTTERY_GET_FREE_REWARD_DONE, &Self::ShowSlots);
  Listen().Event(EventConstant::LOTTERY_INFO_READY, &Self::OnLotteryInfo);
  Listen().Event(EventConstant::LOTTERY_ENABLE_STATE_CHANGE, &Self::OnDiyLotteryEnableChanged);
  // Shows the draws from the parameter right away, without waiting for the info that OnShow asks
  // for.
  ShowSlots();
}

/// A draw of this pool may be answered while another window of it was open.
void DiyLotteryRaffleUIMediator::OnLotteryInfo() {
  const auto& info = ModuleRefer::DiyLotteryModule().Info();
  // The info may be empty or tell of another pool, whose draws would uncover the wrong slots. The
  // lists must match in order as well as content. The slots are redrawn in either case.
  if (info && info->main_list == Given().main_list) {
    Given().open_list = info->open_list;
  }
  ShowSlots();
}

void DiyLotteryRaffleUIMediator::ShowSlots() {
  const auto* group = ConfigRefer::DiyLotteryGroupConfig().Find(Given().i_group);
  // Rounds count from 1: with two slots open, the next is round 3.
  raffleSpend = group ? group->GetRoundSpend(static_cast<int32_t>(Given().open_list.size()) + 1) : -1;
  std::vector<RaffleSlotData> slots;
  for (size_t index = 1; index <= DiyLotteryInfoPayload::PoolSize; ++index) {
    slots.push_back({.BlankIndex = static_cast<int32_t>(index), .price = raffleSpend});
  }
  for (const RaffleRecord& draw : Given().open_list) {
    // Slots count from 1, the vector from 0. An index of 0 wraps round to the largest size_t, so
    // the single comparison below turns away numbers that are too low as well as too high.
    const size_t place = static_cast<size_t>(draw.index) - 1;
    if (place < slots.size()) {
      slots[place].prize = ConfigRefer::DiyLotteryMainConfig().Find(draw.i_main);
    }
  }
  lotteryItemList->SetItems(slots);
}

void DiyLotteryRaffleUIMediator::OnLotteryRaffleItemClick(const GenericEvent& event) {
  const auto* slot = std::any_cast<int32_t>(&event.userData);
  if (slot == nullptr || _isPlayeringAnim || _isAwaitingDraw) {
    return;
  }
  // Checked before the flag is set, so a player sent off for more currency can tap again
  // afterwards.
  if (ModuleRefer::DiyLotteryModule().GetCurrencyValue() < raffleSpend) {
    ModuleRefer::DiyLotteryModule().OpenDiyLotteryGetMoreUI();
    return;
  }
  _isAwaitingDraw = true;
  // Slot and price are copied: the pointer into the event must not be kept beyond this call, and
  // Draw needs the price the player saw.
  DoWhenFree(*this, lotteryItemList,
             Weakly(this, [this, slot = *slot, price = raffleSpend] { Draw(slot, price); }));
}

/// A draw of an earlier window may have been answered since the tap: the next one costs more than was shown.
void DiyLotteryRaffleUIMediator::Draw(int32_t slot, int32_t price) {
  // Price alone isn't enough, as two rounds may cost the same. If a tap at 20 meets a raffleSpend
  // of 30, or the slot is open by now, nothing is sent.
  const bool isOpen = std::ranges::count(Given().open_list, slot, &RaffleRecord::index) > 0;
  if (isOpen || price != raffleSpend) {
    // No request goes out, so no answer will clear the flag; left true, it would keep blocking the
    // slots.
    _isAwaitingDraw = false;
    return Toast("toast_offer_changed");
  }
  _reward.clear();
  // A refusal ends in the same handler with no bonus, so the flag is cleared and the player can
  // draw again.
  SendRequest(DiyLotteryOpenParameter(slot), lotteryItemList)
      .Then(this,
            [this](const BaseServiceResponse& response) {
              OnGetDiyLotteryOpen(DataUtils::ToObject<OpenPayload>(response.payload).reward);
            })
      .Else(this, [this] { OnGetDiyLotteryOpen({}); });
  // The list counts from 0: slot 5 is the cell at 4.
  lotteryItemList->At<DiyLotteryRaffleItemCell>(static_cast<size_t>(slot) - 1).PlayLotteryVFX();
  StartRotIcon();
}

void DiyLotteryRaffleUIMediator::StartRotIcon() {
  constexpr float SecondsOfTurn = 0.6f;
  _isPlayeringAnim = true;
  SetVisible(_extraReward, false);
  PlayWindowEffect(_spinEffect, PrefabPathConstant::VFX_DIY_LOTTERY_PLAY_1, *_spinRoot);
  // The turn is relative, so the chest is first set straight. Two loops of 0.6 seconds then keep
  // taps out for about 1.2 seconds.
  _iconUnknown->SetLocalEulerAngles(engine::Vector3(0));
  engine::TweenLocalRotationBy(*_iconUnknown, {0, 360, 0}, SecondsOfTurn)
      .SetLoops(2)
      .OnComplete(Weakly(this, [this] {
        _isPlayeringAnim = false;
        TryFinishDraw();
      }));
}

void DiyLotteryRaffleUIMediator::OnGetDiyLotteryOpen(Amounts reward) {
  _isAwaitingDraw = false;
  _reward = std::move(reward);
  TryFinishDraw();
}

/// A draw is over when the chest stands still and the server has answered, whichever comes last.
void DiyLotteryRaffleUIMediator::TryFinishDraw() {
  // An answer after 0.4 seconds returns here, and the end of the spin finishes the draw; an answer
  // after 2 seconds finishes it itself.
  if (_isPlayeringAnim || _isAwaitingDraw) {
    return;
  }
  SetVisible(_extraReward, !_reward.empty());
  if (!_reward.empty()) {
    const auto& [item, count] = _reward.front();
    _extraReward->FeedData(IconOf::Item(item, count));
  }
  // open_list is refreshed by OnLotteryInfo, so the info with the last draw has to be taken in
  // before this test.
  if (Given().open_list.size() == DiyLotteryInfoPayload::PoolSize) {
    ShowPlayAgain();
  }
}

void DiyLotteryRaffleUIMediator::ShowPlayAgain() {
  _topMessageBox = Open<MessageBoxOneMediator>({.Title = Utils::I18N("id_uppercase_congratulations"),
                                                .Content = Utils::I18N("id_all_rewards_claimed_tip"),
                                                .ButtonText = Utils::I18N("id_uppercase_play_again"),
                                                .CloseCallback = Weakly(this, &Self::PlayAgain)});
}

/// The new pool begins with the rewards of this one.
void DiyLotteryRaffleUIMediator::PlayAgain() {
  DiyLotteryModule& lottery = ModuleRefer::DiyLotteryModule();
  // Filled before the pool window opens, because that window's OnOpen filters and shows this list;
  // if another event has begun, the old ids are dropped there.
  lottery.PreSelectedLotteryItemList() = Given().main_list;
  CloseSelf();
  lottery.OpenCreateLotteryUI();
}

void DiyLotteryRaffleUIMediator::OnDiyLotteryEnableChanged() {
  // _topMessageBox is the play-again box, or -1 if none was opened.
  if (ModuleRefer::DiyLotteryModule().State() != DiyLotteryActivityState::DIY_GOING) {
    ModuleRefer::DiyLotteryModule().TellStop(_topMessageBox);
  }
}
