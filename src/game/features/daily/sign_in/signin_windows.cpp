// DailySigninUIMediator: the seven days of the cycle; DailySigninBagUIMediator: a day with several rewards.
#include "data/config/daily_reward.h"
#include "data/config/game_configs.h"
#include "data/config/items.h"
#include "framework/service/successor_request.h"
#include "game/base/event_constant.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/daily/sign_in/daily_signin_module.h"
#include "game/features/daily/sign_in/parameters.h"
#include "game/ui/icons/icon_of.h"
#include "game/ui/icons/named_icon.h"
#include "game/ui/kit.h"
#include "game/ui/sound_when_done.h"
#include "net/requests/player.h"

// Shows the sign-in cycle as a row of slots, and the content of a day with several rewards in a
// second window. The main window turns the module's data into one DailySigninSlotData for each
// reward, and each slot looks up its own config row from that. Claiming goes through
// DailySigninModule, whose update event makes the window build its slots again. A slot that holds
// a bag hands its config row to the bag window when it is clicked.
struct DailySigninSlotData {
  int32_t rewardId = 0;
  int32_t day = 0;  // from 1
  bool claimed = false;
  bool isToday = false;
};

class DailySigninSlot : public Part<DailySigninSlotData> {
 public:
  using Self = DailySigninSlot;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnFeed(const DailySigninSlotData& slot) override;
  void ShowBag();
  void OnItemClick() { Open<DailySigninBagUIMediator>({.rewardConfig = _rewardConfig}); }

  Ref<engine::SceneObject> _highlight;
  Ref<engine::Text> _day;
  Ref<BaseIcon> _baseIcon;
  Ref<engine::SceneObject> _clickArea;
  Ref<engine::SceneObject> _checked;

  // Set anew by each feed, and null when the reward id has no row. OnItemClick passes it on as it
  // is, which is why the click area is shown for bags alone.
  const DailySignInMainConfigCell* _rewardConfig = nullptr;
};

class DailySigninUIMediator : public Window<> {
 public:
  using Self = DailySigninUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void OnClose() override { RaiseEvent(EventConstant::SHOW_NEXT_POPUP); }
  void Refresh();
  void ReloadOnAnotherDay();
  void OnClaimClick();

  Ref<engine::Text> _signinRecord;
  Ref<PartList> _slotRoot;
  Ref<engine::Button> _claimButton;

  // Asked with the start of the current day before a reload is sent, since the check behind it
  // runs every second.
  SuccessorRequest _today;
};

class DailySigninBagUIMediator : public Window<DailySigninBagParameter> {
 public:
  using Self = DailySigninBagUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const DailySigninBagParameter& given) override;

  Ref<PartList> _items;
};

REGISTER_PART(DailySigninSlot);
REGISTER_WINDOW(DailySigninUIMediator);
REGISTER_WINDOW(DailySigninBagUIMediator);

void DailySigninSlot::Describe(WindowDescription<Self>& part) {
  Pane card = part.Size(0, 220).Card().Centered().Grow();
  card.Cover(BIND(_highlight, "p_slot_highlighted"), "sp_card_on");
  card.Text(BIND(_day, "p_text_day")).Bold();
  card.Part(BIND(_baseIcon, "p_item_avatar")).Size(92, 92);
  card.Space();  // for the name
  card.Stack(BIND(_clickArea, "p_btn_slot"))
      .OnClick(&Self::OnItemClick)
      .Size(136, 210)
      .At(Edge::Middle, {0, 0});
  card.Image(BIND(_checked, "p_slot_checked"), "sp_icon_daily_done").Size(30, 30).At(Edge::TopRight, {6, 6});
}

// Sets each visibility both ways, so that a slot which is fed again keeps nothing of what it
// showed before.
void DailySigninSlot::OnFeed(const DailySigninSlotData& slot) {
  _day->SetText(Utils::I18N("id_day_num", "0", slot.day));
  SetVisible(_checked, slot.claimed);
  SetVisible(_highlight, slot.isToday && !slot.claimed);
  _rewardConfig = ConfigRefer::DailySignInMainConfig().Find(slot.rewardId);
  // There are three cases: a missing row or an empty list shows no icon, a single item shows
  // itself with its count, and two or more are a bag that can be clicked.
  const bool isEmpty = _rewardConfig == nullptr || _rewardConfig->ItemReward.empty();
  const bool isBag = !isEmpty && _rewardConfig->ItemReward.size() > 1;
  SetVisible(_baseIcon, !isEmpty);
  SetVisible(_clickArea, isBag);
  if (isBag) {
    ShowBag();
  } else if (!isEmpty) {
    const auto& [item, count] = *_rewardConfig->ItemReward.begin();
    _baseIcon->FeedData(IconOf::Named(IconOf::Item(item, count)));
  }
}

/// One item stands for all of them.
void DailySigninSlot::ShowBag() {
  // The item that stands for a bag is named in the game configs, and s2i turns that value into the
  // id the icon needs. If the config row is missing, the icon that OnFeed has just shown is hidden
  // again, but the slot can still be clicked.
  const auto* bag =
      ConfigRefer::GameConfigsConfig().Find(GameConfigNameConstant::DAILY_LOGIN_MULTIPLE_REWARD_DISPLAY_ITEM);
  SetVisible(_baseIcon, bag != nullptr);
  if (bag != nullptr) {
    const auto icon = IconOf::Named(IconOf::Item(ConfigRefer::ItemlistConfig().s2i(bag->Value)));
    // The icon is a mere symbol here, so its own tip would tell of the wrong item. The click area
    // opens the real list.
    icon->UiTipsType = BaseIcon::BaseIconData::UITipsType::None;
    _baseIcon->FeedData(icon);
  }
}

void DailySigninUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_daily_shipment").Size(1120, 0);
  Pane greeting = window.CardRow();
  greeting.Image("buildings/sp_building_boat").Size(110, 110);
  Pane lines = greeting.Column();
  lines.Paragraph("login_reward_tip");
  lines.Text(BIND(_signinRecord, "p_text_sign_in_record")).Bold();
  window.Repeat<DailySigninSlot>(BIND(_slotRoot, "p_grid_slots"), DailySigninData::DAYS);
  window.Foot().Button(BIND(_claimButton, "p_btn_cliam"), "id_uppercase_collect", &Self::OnClaimClick);
}

void DailySigninUIMediator::OnOpen() {
  // The module must have its data before the window is opened. Without it nothing is filled in,
  // and the listeners below are not set either.
  if (!ModuleRefer::DailySigninModule().DailySigninData()) {
    return;
  }
  Refresh();
  Listen().Event(EventConstant::DAILY_SIGN_IN_UPDATE, &Self::Refresh);
  Listen().EverySecond(&Self::ReloadOnAnotherDay);
  // Called once at once, so that old data is not left standing until the first second has passed.
  ReloadOnAnotherDay();
}

/// Midnight may pass while the window is open.
void DailySigninUIMediator::ReloadOnAnotherDay() {
  constexpr int64_t Day = 86400;
  const int64_t now = ServerTime::Now();
  // Rounds down to the start of the day: 172900 % 86400 is 100, which gives 172800. The value
  // stays the same until midnight, while IsAnotherDay remains true until the module has recorded
  // an answer.
  if (ModuleRefer::DailySigninModule().IsAnotherDay() && _today.IsDue(now - now % Day)) {
    // The answer goes to DailySigninModule, which raises DAILY_SIGN_IN_UPDATE, and that brings the
    // new data to Refresh.
    SendQuietly(PlayerGetSignInParameter());
  }
}

void DailySigninUIMediator::Refresh() {
  const auto& data = ModuleRefer::DailySigninModule().DailySigninData();
  // An answer that can't be read empties the data and still raises the event. The window then
  // keeps what it showed.
  if (!data) {
    return;
  }
  // The number of today doesn't move when it is claimed: with 3 days signed in and today open it
  // is 3 + 1 = 4, and after the claim it is 4 + 0 = 4. With 7 days signed in and today open it is
  // 8, so no slot is marked.
  const int32_t today = data->signedInDays + (data->todayClaimed ? 0 : 1);
  std::vector<DailySigninSlotData> slots;
  for (const int32_t reward : data->rewardIds) {
    // The slots gathered so far give the day, so the order of rewardIds is the order of the days,
    // counted from 1.
    const auto day = static_cast<int32_t>(slots.size()) + 1;
    slots.push_back({reward, day, day <= data->signedInDays, day == today});
  }
  _slotRoot->SetItems(slots);
  _signinRecord->SetText(Utils::I18N("login_reward_days_num", "0", data->signedInDays));
  BrimGUIUtils::ButtonEnable(*_claimButton, !data->todayClaimed);
}

void DailySigninUIMediator::OnClaimClick() {
  const auto& data = ModuleRefer::DailySigninModule().DailySigninData();
  // Asked again in spite of the disabled button, because the data can be gone by now, and Refresh
  // leaves the button as it was in that case.
  if (data && !data->todayClaimed) {
    // Closing hangs on the request and not on the click. The button is handed over as what the
    // request may lock.
    PlayWhenDone(PrefabPathConstant::SFX_UI_SIGNIN,
                 ModuleRefer::DailySigninModule().RequestDailySignin(_claimButton))
        .Then(this, &Self::CloseSelf);
  }
}

void DailySigninBagUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_shipment_details").Sample([] {
    // The sample is a day with three rewards, so that all places of the list below are filled.
    const auto* bag = ConfigRefer::DailySignInMainConfig().First(
        [](const DailySignInMainConfigCell& row) { return row.ItemReward.size() == 3; });
    return DailySigninBagParameter{bag};
  });
  window.Paragraph("login_reward_description").Centered();
  window.Card().Centered().Repeat<NamedIcon>(BIND(_items, "p_item_avatar"), 3);
}

void DailySigninBagUIMediator::OnOpen(const DailySigninBagParameter& given) {
  constexpr size_t MostPlaces = 3;
  // A single reward is shown by the slot itself and needs no window. More than three would not fit
  // the places made in Describe, so nothing is listed then; both numbers have to change together.
  if (given.rewardConfig == nullptr || given.rewardConfig->ItemReward.size() < 2 ||
      given.rewardConfig->ItemReward.size() > MostPlaces) {
    return;
  }
  std::vector<std::pair<int32_t, int32_t>> items(given.rewardConfig->ItemReward.begin(),
                                                 given.rewardConfig->ItemReward.end());
  // The lowest Priority comes first, and an item without a row counts as 0. Equal ones keep the
  // order of the config row: priorities 5, 0, 5 give the second, the first and then the third.
  std::ranges::stable_sort(items, {}, [](const auto& entry) {
    const auto* item = ConfigRefer::ItemlistConfig().Find(entry.first);
    return item ? item->Priority : 0;
  });
  for (const auto& [item, count] : items) {
    _items->Add<NamedIcon>().Feed(IconOf::Item(item, count));
  }
}
