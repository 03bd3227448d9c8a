// DiyLotteryRecordHistoryUIMediator: which prize came when; DiyLotteryGetMoreUIMediator: the ways to more
// currency.
#include "data/config/items.h"
#include "data/config/lottery.h"
#include "data/db/user_info_ext.h"
#include "framework/service/send_request.h"
#include "game/base/common_constant.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/features/daily/go_back.h"
#include "game/features/daily/lottery/diy_lottery_module.h"
#include "game/features/daily/lottery/parameters.h"
#include "game/features/daily/tasks/parameters.h"
#include "game/features/player/player_module.h"
#include "game/ui/goods_name.h"
#include "game/ui/icons/icon_of.h"
#include "game/ui/kit.h"
#include "game/ui/shop_links.h"
#include "net/requests/diy_lottery.h"

// Two windows around the lottery and the data of their cells. The history joins the pool with the
// draws into one line per prize, and the other window shows what daily points and top-ups have
// earned, with buttons to claim it. Both keep their state in the parameter they were opened with,
// overwrite parts of it when LOTTERY_INFO_READY comes, and then draw themselves again from it.
// Claims are answered through DiyLotteryModule, so the windows handle no answers themselves.
struct LotteryHistoryLine {
  // Never null in the lines that Show builds, as it leaves out prizes without a row; OnFeed relies
  // on this.
  const DiyLotteryMainConfigCell* prize = nullptr;
  size_t step = 0;  // the draw that has brought it; 0 for one that is still in the pool
};

class DiyLotteryHistoryItemCell : public Part<LotteryHistoryLine> {
 public:
  using Self = DiyLotteryHistoryItemCell;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnFeed(const LotteryHistoryLine& line) override;

  Ref<BaseIcon> _iconRoot;
  Ref<engine::Text> _name;
  Ref<engine::SceneObject> stepObj;
  Ref<engine::Text> stepText;
  Ref<engine::SceneObject> collectObj;
};

class DiyLotteryRecordHistoryUIMediator : public Window<DiyLotteryRecordHistoryParameter> {
 public:
  using Self = DiyLotteryRecordHistoryUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void Show();

  Ref<PartList> _historyItemList;
};

class DiyLotteryGetMoreUIMediator : public Window<DiyLotteryGetMoreParameter> {
 public:
  using Self = DiyLotteryGetMoreUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const DiyLotteryGetMoreParameter& given) override;
  // Whatever was given at opening may be outdated, so each show asks again; the answer reaches
  // OnLotteryInfo through the module's event.
  void OnShow() override { ModuleRefer::DiyLotteryModule().SendDiyLotteryGetInfo(); }
  void OnLotteryInfo();
  void Refresh();
  // The text names the offer to claim, as the matching field of FreeReward is called. On success
  // the module takes the new info, and its event refreshes this window.
  void OnGetDailyRewardClick() { SendRequest(DiyLotteryFreeRewardParameter("daily_reward"), this); }
  void OnGetDiamondRewardClick() { SendRequest(DiyLotteryFreeRewardParameter("buy_diamond"), this); }
  void OnTopUpClick() { Utils::OpenIAPDefaultShop(); }
  void OnGoToDailyRewardsClick() { Open<DailyActivityUIMediator>(); }
  void OnCloseClick() { GoBack(*this); }

  Ref<engine::Button> _closeButton;
  Ref<engine::Image> _itemDailyRewardsImage;
  Ref<engine::Text> _dailyRewardValueText;
  Ref<engine::Text> _dailyPointsText;
  Ref<engine::Button> _dailyGotoBtn;
  Ref<engine::Text> _dailyGotoBtnText;
  Ref<engine::Button> _dailyRewardBtn;
  Ref<engine::Image> _itemTopUpImage;
  Ref<engine::Text> _topUpValueText;
  Ref<engine::Button> _topUpRewardBtn;
};

REGISTER_PART(DiyLotteryHistoryItemCell);
REGISTER_WINDOW(DiyLotteryRecordHistoryUIMediator);
REGISTER_WINDOW(DiyLotteryGetMoreUIMediator);

void DiyLotteryHistoryItemCell::Describe(WindowDescription<Self>& part) {
  Pane card = part.Size(0, 130).CardRow().Grow();
  card.Part(BIND(_iconRoot, "p_item_avatar")).Size(92, 92);
  Pane lines = card.Column().Spacing(2);
  lines.Paragraph(BIND(_name)).Lines(2).Small().Centered();
  Pane step = lines.Row(BIND(stepObj, "p_base_steps")).On("sp_panel_dark").Size(0, 32).Light().Centered();
  step.Text("lucky_draw_draw").Small();
  step.Text(BIND(stepText, "p_value_step")).Bold().Fit();
  Pane collected = lines.Row(BIND(collectObj, "p_base_collected"));
  collected.Text("id_claimed").Small().Centered();
}

void DiyLotteryHistoryItemCell::OnFeed(const LotteryHistoryLine& line) {
  _iconRoot->FeedData(IconOf::Item(line.prize->RewardItem, line.prize->Number));
  _name->SetText(GoodsName::OfItem(line.prize->RewardItem));
  stepText->SetText(std::to_string(line.step));
  // The step number and the claimed mark go together: step 0 means not drawn, and hides both.
  SetVisible(stepObj, line.step > 0);
  SetVisible(collectObj, line.step > 0);
}

void DiyLotteryRecordHistoryUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_rewards_history").Size(820, 0).Sample([] {
    DiyLotteryRecordHistoryParameter sample;
    for (const auto* reward : ConfigRefer::DiyLotteryMainConfig().Rows()) {
      if (sample.main_list.size() < DiyLotteryInfoPayload::PoolSize) {
        sample.main_list.push_back(reward->InternalId);
      }
    }
    // The draws are listed in the order in which they happened, so the eighth prize shows step 1
    // and the third shows step 2. The numbers 4 and 1 are the opened slots and do not matter to
    // this window. The indexes need at least eight rows in the config.
    sample.open_list = {{4, sample.main_list[7]}, {1, sample.main_list[2]}};
    return sample;
  });
  window.Repeat<DiyLotteryHistoryItemCell>(BIND(_historyItemList, "p_history"), 3);
}

void DiyLotteryRecordHistoryUIMediator::OnOpen() {
  Listen().Event(EventConstant::LOTTERY_INFO_READY, [this] {  // a draw may still be under way
    const auto& info = ModuleRefer::DiyLotteryModule().Info();
    // A different pool means that a new one was confirmed meanwhile. Its draws do not belong to
    // the prizes listed here, so the window keeps what it has.
    if (info && info->main_list == Given().main_list) {
      // Only the draws are replaced, as the pool has just been found equal.
      Given().open_list = info->open_list;
      Show();
    }
  });
  Show();
}

void DiyLotteryRecordHistoryUIMediator::Show() {
  const DiyLotteryRecordHistoryParameter& given = Given();
  std::vector<LotteryHistoryLine> lines;
  for (const int32_t id : given.main_list) {
    const auto* prize = ConfigRefer::DiyLotteryMainConfig().Find(id);
    // Looks from the last draw back for the one that brought this prize, and ends with its
    // position counted from 1, or 0 if there is none. With draws of 30 and then 12, prize 12 stops
    // at once at 2, prize 30 goes down to 1, and prize 55 runs to 0. Testing step first keeps the
    // index from going below the first draw.
    size_t step = given.open_list.size();
    while (step > 0 && given.open_list[step - 1].i_main != id) {
      --step;
    }
    // An id without a row in the config gets no line. The others keep the order of the pool, not
    // that of the draws.
    if (prize != nullptr) {
      lines.push_back({prize, step});
    }
  }
  _historyItemList->SetItems(lines);
}

void DiyLotteryGetMoreUIMediator::Describe(WindowDescription<Self>& window) {
  window.Dialog("lucky_draw_items_get_more_title").Size(980, 0).Sample([] {
    const auto* group = ConfigRefer::DiyLotteryGroupConfig().Find("lottery_harvest");
    // Of a worth of 10, 4 are claimed, so the sample shows ×6 and the claim button for top-ups. It
    // has no daily reward, so that side shows the button that leads to the tasks.
    return DiyLotteryGetMoreParameter{.i_group = group->InternalId,
                                      .free_reward = {.buy_diamond = {1200, 10, 4}}};
  });
  window.CloseButton(BIND(_closeButton, "p_comp_btn_close"), &Self::OnCloseClick);
  auto [daily, topUp] = window.Columns(1, 1);
  Pane points = daily.Card().Centered();
  points.Heading("lucky_draw_daily_offer").Centered();
  points.Image(BIND(_itemDailyRewardsImage, "p_icon_item_daily_rewards")).Size(0, 96);
  points.Text(BIND(_dailyRewardValueText, "p_value_item")).Bold();
  auto [label, progress] = points.Columns(5, 3);
  label.Text("id_daily_rewards_points").AlignRight();
  progress.Bold().Text(BIND(_dailyPointsText, "p_text_daily_rewards")).AlignLeft();
  points.Space();
  Pane dailyFoot = points.Foot();
  // The caption is empty here because Refresh sets it. This button and the claim button below
  // share the foot, and Refresh shows just one of them.
  dailyFoot.Button(BIND(_dailyGotoBtn, "p_btn_go_to"), "", &Self::OnGoToDailyRewardsClick)
      .Blue()
      .Caption(BIND(_dailyGotoBtnText, "p_text_go_to"));
  dailyFoot.Button(BIND(_dailyRewardBtn, "p_btn_daily_claim"), "id_uppercase_claim",
                   &Self::OnGetDailyRewardClick);
  Pane shop = topUp.Card().Centered();
  shop.Heading("lucky_draw_top_up_offer").Centered();
  shop.Image(BIND(_itemTopUpImage)).Size(0, 96);
  shop.Text(BIND(_topUpValueText, "p_value_top_up")).Bold();
  shop.Paragraph("lucky_draw_item_iap_topup_tip").Lines(2);
  Pane shopFoot = shop.Foot();
  shopFoot.Button("id_uppercase_topup", &Self::OnTopUpClick).Name("p_btn_top_up").Blue();
  shopFoot.Button(BIND(_topUpRewardBtn, "p_btn_top_up_claim"), "id_uppercase_claim",
                  &Self::OnGetDiamondRewardClick);
}

void DiyLotteryGetMoreUIMediator::OnOpen(const DiyLotteryGetMoreParameter& given) {
  Listen().Event(EventConstant::LOTTERY_INFO_READY, &Self::OnLotteryInfo);
  // Points are read from the player's data and not from the parameter, so a redraw is enough here.
  Listen().Event(EventConstant::DAILY_ACTIVIEY_CHANGED, &Self::Refresh);
  const auto* group = ConfigRefer::DiyLotteryGroupConfig().Find(given.i_group);
  // The picture and the daily number depend only on the event's row, so they are set once at
  // opening; Refresh handles what can change while the window is open.
  const ItemlistConfigCell* currency = group ? group->ActivityItem2Cell() : nullptr;
  ShowSprite(_itemDailyRewardsImage, currency ? currency->ImageCentral : "");
  ShowSprite(_itemTopUpImage, currency ? currency->ImageCentral : "");
  _dailyRewardValueText->SetText("×" + AmountFormat::Whole(group ? group->GetItemDailyNumber : 0));
  Refresh();
}

/// The player may come back with more points, or more diamonds.
void DiyLotteryGetMoreUIMediator::OnLotteryInfo() {
  // Only the offers are renewed; i_group stays that of the event for which the window was opened.
  Given().free_reward = ModuleRefer::DiyLotteryModule().GetFreeReward();
  Refresh();
}

void DiyLotteryGetMoreUIMediator::Refresh() {
  const FreeReward& offers = Given().free_reward;
  const auto* group = ConfigRefer::DiyLotteryGroupConfig().Find(Given().i_group);
  const auto& player = ModuleRefer::PlayerModule().UserInfoExt();
  const int32_t needed = group ? group->GetItemDailyScore : 0;
  // Points are capped at the goal: 130 of 100 show as 100/100 in green, while 60 show as a red 60
  // before a green /100. Without a row for the event the goal is 0 and the text is a green 0/0.
  const int32_t points = std::min(player ? player->UserDailyPoint() : 0, needed);
  _dailyPointsText->SetText(
      BrimGUIUtils::GetColoredText(points < needed ? ColorConstant::TEXT_RED : ColorConstant::TEXT_GREEN,
                                   AmountFormat::Whole(points)) +
      BrimGUIUtils::GetColoredText(ColorConstant::TEXT_GREEN, "/" + AmountFormat::Whole(needed)));
  // Three cases: a waiting reward shows the claim button alone; a claimed one shows the other
  // button, disabled and captioned as claimed; with no reward yet that button is enabled and leads
  // to the daily tasks.
  SetVisible(_dailyRewardBtn, offers.IsDailyRewardAvailable());
  SetVisible(_dailyGotoBtn, !offers.IsDailyRewardAvailable());
  BrimGUIUtils::ButtonEnable(*_dailyGotoBtn, !offers.IsDailyRewardDone());
  _dailyGotoBtnText->SetText(
      Utils::I18N(offers.IsDailyRewardDone() ? "id_uppercase_claimed" : "id_uppercase_go_to_follow"));
  const int32_t offered = group ? group->GetItemNumber : 0;
  // While something is left to claim its amount is shown, such as ×6 for 10 less 4; otherwise the
  // number that the event's row offers.
  _topUpValueText->SetText(
      "×" + AmountFormat::Whole(offers.HasRemainingDiamond() ? offers.GetRemainingDiamond() : offered));
  SetVisible(_topUpRewardBtn, offers.HasRemainingDiamond());
}
