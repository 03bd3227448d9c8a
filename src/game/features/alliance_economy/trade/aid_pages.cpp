// Fills the pages of resources among allies.
#include "game/features/alliance_economy/trade/aid_pages.h"

#include <cmath>

#include "data/config/resources.h"
#include "data/db/alliance_roster.h"
#include "data/db/city.h"
#include "data/db/city_ext.h"
#include "data/db/user_info.h"
#include "data/db/user_job.h"
#include "framework/assets/custom_icon_loader.h"
#include "game/base/resource_constant.h"
#include "game/features/alliance_economy/economy_kit.h"
#include "util/ui/ui_utils.h"

namespace {

// Builds the tabs where a player asks allies for ammo, energy, material or gold and answers their
// requests. The player's own page reads the request and its job from the tables and picks the
// form, the running card or the empty state from them; the allies' page lists unfinished requests
// in reusable cells. Both lead to the same confirm window, whose limits are in units, got by
// dividing budgets of weight by the weight of one unit. Changes in the tables and the trade event
// then bring the pages up to date.
constexpr const char* AidResources[] = {ResourceConstant::AMMO, ResourceConstant::ENERGY,
                                        ResourceConstant::MATERIAL, ResourceConstant::GOLD};

const AllianceTradeModule& Trade() {
  return ModuleRefer::AllianceTradeModule();
}

bool IsGold(const ResourceMainConfigCell& resource) {
  return resource.Id == ResourceConstant::GOLD;
}

/// The most of a resource that fits into a request, whatever it is for.
int64_t MostPerRequest(const ResourceMainConfigCell& resource) {
  // A weight below 1 counts as 1, which keeps the division defined. Whole units only: a budget of
  // 1000 with a weight of 3 gives 333.
  const int64_t weight = std::max(resource.Weight, 1);
  return IsGold(resource) ? Trade().GetGoldTodayRequsetLimit() / weight
                          : EconomyConstant(GameConfigNameConstant::TRADING_REQUEST_RESOURCE_MAX) / weight;
}

std::string ReceivedOfAsked(const AllianceTradeDatabaseCell& wish) {
  return UIUtils::GetStandardDisplayText(wish.receive_amount, wish.ask_amount);
}

void ShowPortrait(const Ref<engine::Image>& image, const UserInfoDatabaseCell& user) {
  CustomIconLoader::Instance().RequestCustomIcon(image.Get(), user.ImagePath(), user.icon);
}

void ShowResourceIcon(const Ref<engine::Image>& image, int64_t resource) {
  const auto* row = ConfigRefer::ResourceMainConfig().Find(static_cast<int32_t>(resource));
  ShowSprite(image, row ? row->Icon : "sp_icon_missing");
}

}  // namespace

struct AidResourceChoice {
  const ResourceMainConfigCell* resource = nullptr;
  bool isChosen = false;
  Delegate<void(int32_t i_resource)> callBack;
};

class AllianceAidResourceItem : public Part<AidResourceChoice> {
 public:
  using Self = AllianceAidResourceItem;
  static void Describe(WindowDescription<Self>& part) {
    Pane card = part.Size(0, 220).Card().Name("p_btn_resource").Centered().OnClick(&Self::OnChosen);
    card.Cover(BIND(_chosen), "sp_card_on");
    card.Image(BIND(icon)).Size(140, 140);
    card.Text(BIND(text_Name)).Bold();
  }

 private:
  void OnFeed(const AidResourceChoice& choice) override {
    SetVisible(_chosen, choice.isChosen);
    ShowSprite(icon, choice.resource->Icon);
    text_Name->SetText(choice.resource->LocName());
  }
  // The card doesn't mark itself. It reports its InternalId to the page, whose OnSelectedItem
  // feeds the cards anew, so that the old mark goes as the new one comes.
  void OnChosen() { Item().callBack(Item().resource->InternalId); }

  Ref<engine::SceneObject> _chosen;
  Ref<engine::Image> icon;
  Ref<engine::Text> text_Name;
};

REGISTER_PART(AllianceAidResourceItem);

struct RunningAid {
  AllianceTradeModule::Wish wish;
  int64_t total_time = 0;  // when the request ends, in server seconds
  Delegate<void()> time_over;
};

/// The player's own request with the time that it still runs.
class AllianceAidSelfItem : public Part<RunningAid> {
 public:
  using Self = AllianceAidSelfItem;
  static void Describe(WindowDescription<Self>& part) {
    Pane card = part.CardRow();
    card.Image(BIND(player_icon)).Size(96, 96);
    Pane player = card.Column();
    player.Heading(BIND(player_name));
    player.Figure("id_battle_power", BIND(plyaer_power));
    card.Image(BIND(resource_icon)).Size(80, 80);
    Pane request = card.Column();
    request.Figure("id_received", BIND(resoure_value));
    request.Figure("assistance_time_left", BIND(time_text), "sp_icon_time");
    card.Button(BIND(operation_button, "p_btn_cancel"), "id_uppercase_cancel", &Self::OnCancelButtonCallBack)
        .Red();
  }

 private:
  void OnFeed(const RunningAid& aid) override {
    SetPlayerInfo();
    Tick();
    Listen().EverySecond(&Self::Tick);
    Listen().On(DBRefer::AllianceTradeDatabase().OnBatchChanged, &Self::SetPlayerInfo);
    ShowResourceIcon(resource_icon, aid.wish->i_config);
  }

  void SetPlayerInfo() {
    const PlayerModule& player = ModuleRefer::PlayerModule();
    // When the request is gone from the table, the last one known stays in the item. The text
    // below and the cancel button go on reading it, so it must not become null.
    if (const auto wish = Trade().GetPlayerResourceTradeData()) {
      Item().wish = wish;
    }
    resoure_value->SetText(ReceivedOfAsked(*Item().wish));
    if (player.UserInfo() && player.UserInfoExt()) {
      ShowPortrait(player_icon, *player.UserInfo());
      player_name->SetText(player.UserInfo()->name);
      plyaer_power->SetText(AmountFormat::Whole(player.UserInfoExt()->battle_power));
    }
  }

  // Works from the absolute end time rather than by counting down, so late ticks don't add up to
  // an error. With an end at 1000 and a server time of 940 it shows 60 seconds; past the end it
  // shows 0.
  void Tick() {
    const int64_t left = Item().total_time - ServerTime::Now();
    time_text->SetText(Utils::FormatSimpleTime(std::max<int64_t>(0, left)));
    if (left <= 0) {
      // Listening ends before time_over is called. If ticks went on, each would find left at or
      // below 0 and call time_over again.
      Listen().End();
      Item().time_over();
    }
  }

  void OnCancelButtonCallBack() { Trade().SendCancelAsk(operation_button, Item().wish->job_id); }

  Ref<engine::Image> player_icon;
  Ref<engine::Text> player_name;
  Ref<engine::Text> plyaer_power;
  Ref<engine::Image> resource_icon;
  Ref<engine::Text> resoure_value;
  Ref<engine::Text> time_text;
  Ref<engine::Button> operation_button;
};

REGISTER_PART(AllianceAidSelfItem);

REGISTER_PART(AllianceAidSelfPage);

void AllianceAidSelfPage::Describe(WindowDescription<Self>& part) {
  // The columns below follow the order of Case: the form first, the running request second.
  // Nothing has no column. Keep the enum and these calls in step.
  Pane cases = part.States(BIND(_cases)).Grow();
  Pane form = cases.Column();
  Pane heading = form.Column().Spacing(0);
  heading.Space();  // on a tablet the choice lies in the middle
  heading.Heading("assistance_select_items").Centered();
  form.Repeat<AllianceAidResourceItem>(BIND(res_grid), 4);
  form.Card(BIND(_goldLimit, "p_gold_limit"))
      .Figure("assistance_request_gold_remaining_tip", BIND(before_gold_hit_value), "sp_icon_resource_gold");
  form.Space();
  form.Foot().Button(BIND(request_button, "p_btn_request"), "id_uppercase_request",
                     &Self::OnRequestButtonCallBack);
  Pane running = cases.Column();
  running.Part(BIND(self_item));
  running.Paragraph("assistance_resource_wait_tip").Centered();
}

void AllianceAidSelfPage::OnBound() {
  Listen().Event(EventConstant::ALLIANCE_TRADE_UPDATE_ITEM, &Self::Refill);
  Listen().On(DBRefer::CityExtDatabase().OnBatchChanged, &Self::OnLimitsChanged);
}

/// They begin anew at midnight.
void AllianceAidSelfPage::OnLimitsChanged() {
  // Only an open form with a choice is redrawn. SetBeforeData switches to the form, so without the
  // first test a change in the record would cover a running request.
  if (_cases->Shown() == static_cast<int>(Case::Form) && selected_i_resource > 0) {
    SetBeforeData();
  }
}

// Without a request comes the form; with a request and its job, the running card. A request whose
// job isn't found shows Nothing, since the card needs the job's end time to count down.
void AllianceAidSelfPage::Refill() {
  const auto wish = Trade().GetPlayerResourceTradeData();
  if (!wish) {
    SetBeforeData();
    return;
  }
  const auto job = DBRefer::UserJobDatabase().FindCell(wish->uid, wish->job_id);
  _cases->Show(job ? Case::Running : Case::Nothing);
  if (job) {
    // Bound weakly, as the card may report the end after the page has gone. The call goes to
    // SetBeforeData rather than Refill, so the form appears even if the table still holds the
    // request that ran out.
    self_item->Feed(RunningAid{wish, job->time_end, Weakly(this, &Self::SetBeforeData)});
  }
}

void AllianceAidSelfPage::SetBeforeData() {
  _cases->Show(Case::Form);
  ShowGoldLimit();
  const auto& resources = ConfigRefer::ResourceMainConfig();
  // Keeps the player's choice over a refill and begins with the first of AidResources while
  // nothing has been chosen. Selecting the same resource again also renews the cards and the
  // button after the limits have changed.
  OnSelectedItem(selected_i_resource > 0 ? selected_i_resource : resources.s2i(AidResources[0]));
}

void AllianceAidSelfPage::ShowGoldLimit() {
  const auto* gold = ConfigRefer::ResourceMainConfig().Find(ResourceConstant::GOLD);
  if (!gold) {
    return;
  }
  // Both figures are in units. With a day's budget of 1000, a weight of 5 and 400 used, they are
  // 200 and 80, which gives GoodColor; at 200 of 200 it is already BadColor.
  const int64_t limit = MostPerRequest(*gold);
  const int64_t used = Trade().GetUserTodayRequestValue(AllianceTradeModule::goldType, gold->Weight);
  before_gold_hit_value->SetText(BrimGUIUtils::GetColoredText(
      used < limit ? GoodColor : BadColor, AmountFormat::Short(used) + "/" + AmountFormat::Short(limit)));
}

void AllianceAidSelfPage::OnSelectedItem(int32_t i_resource) {
  selected_i_resource = i_resource;
  std::vector<AidResourceChoice> choices;
  for (const char* id : AidResources) {
    if (const auto* resource = ConfigRefer::ResourceMainConfig().Find(id)) {
      choices.push_back({resource, resource->InternalId == i_resource, To<&Self::OnSelectedItem>(this)});
    }
  }
  res_grid->SetItems(choices);
  const auto* chosen = ConfigRefer::ResourceMainConfig().Find(i_resource);
  SetVisible(_goldLimit, chosen && IsGold(*chosen));
  // Gold needs at least one whole unit left today. With a weight of 5 and 4 left in the budget
  // that is 0 units, so the button is off; it is off too while the day's record is missing, as the
  // module then reports 0.
  BrimGUIUtils::ButtonEnable(*request_button,
                             chosen && (!IsGold(*chosen) || Trade().GetUserTodayLeftRequestValue(
                                                                AllianceTradeModule::goldType, chosen->Weight,
                                                                Trade().GetGoldTodayRequsetLimit()) > 0));
}

void AllianceAidSelfPage::OnRequestButtonCallBack() {
  const auto* resource = ConfigRefer::ResourceMainConfig().Find(selected_i_resource);
  if (!resource) {
    return;
  }
  const int64_t limit = MostPerRequest(*resource);
  // For other resources left equals limit, so nothing counts as used. For gold with a budget of
  // 1000, a weight of 5 and 402 used, limit is 200 and left is 119, so the window gets 81 as used:
  // the unit begun counts in full.
  const int64_t left = IsGold(*resource) ? Trade().GetUserTodayLeftRequestValue(
                                               AllianceTradeModule::goldType, resource->Weight,
                                               Trade().GetGoldTodayRequsetLimit())
                                         : limit;
  Open<AllianceAidConfirmUIMediator>({.title = "id_uppercase_resource_assistance",
                                      .limit_title = "assistance_request_gold_remaining_tip",
                                      .isRequest = true,
                                      .id_use_item = selected_i_resource,
                                      .today_limit = limit,
                                      .today_allready = limit - left,
                                      .callBack = Weakly<bool>(this, [this](bool isDone) {
                                        if (isDone) Refill();
                                      })});
}

/// An ally's request for a resource.
class AllianceAidAllianceItem : public ListCell<AllianceTradeDatabaseCell> {
 public:
  using Self = AllianceAidAllianceItem;
  static void Describe(WindowDescription<Self>& cell) {
    Pane card = cell.Size(0, 120).CardRow();
    card.Image(BIND(player_icon)).Size(92, 92);
    Pane player = card.Column().Spacing(0);
    player.Heading(BIND(player_name));
    Pane facts = player.Row().Small();
    facts.Text(BIND(player_title)).Fit();
    facts.Text(BIND(player_level)).Fit();
    player.Figure("id_battle_power", BIND(user_resource)).Small();
    card.Image(BIND(resource_icon_big)).Size(76, 76);
    Pane request = card.Column();
    request.Text("id_received").Small();
    request.Text(BIND(resource_value)).Bold();
    card.Button(BIND(operation_button, "p_btn_help"), "id_uppercase_help", &Self::OnButtonCallBack).Green();
  }

 private:
  // The request's own data is shown at once, while the player's data is asked for and comes
  // through SetPlayerInfo, possibly later. The weak binding drops the answer if the cell is gone
  // by then.
  void OnFeed(const AllianceTradeDatabaseCell& wish) override {
    ShowResourceIcon(resource_icon_big, wish.i_config);
    resource_value->SetText(ReceivedOfAsked(wish));
    ModuleRefer::PlayerModule().GetPlayerInfo(
        wish.uid, Weakly<const std::shared_ptr<UserInfoDatabaseCell>&>(this, &Self::SetPlayerInfo));
  }

  void SetPlayerInfo(const std::shared_ptr<UserInfoDatabaseCell>& user);
  void OnButtonCallBack();
  int64_t GetLimit(const ResourceMainConfigCell& resource) const;

  Ref<engine::Image> player_icon;
  Ref<engine::Text> player_name;
  Ref<engine::Text> player_title;
  Ref<engine::Text> player_level;
  Ref<engine::Text> user_resource;
  Ref<engine::Image> resource_icon_big;
  Ref<engine::Text> resource_value;
  Ref<engine::Button> operation_button;
};

REGISTER_PART(AllianceAidAllianceItem);

/// The answer may come after the cell has been given to another request.
void AllianceAidAllianceItem::SetPlayerInfo(const std::shared_ptr<UserInfoDatabaseCell>& user) {
  if (!user || user->uid != Item().uid) {
    return;
  }
  const auto figures = DBRefer::UserInfoExtDatabase().FindCell(user->uid);
  const auto member = ModuleRefer::AllianceModule().GetAllianceMemberData(user->alliance_id, user->uid);
  const auto city = DBRefer::CityDatabase().FindCell(user->uid);
  const auto alliance = ModuleRefer::PlayerModule().Alliance();
  ShowPortrait(player_icon, *user);
  player_name->SetText(user->name);
  // Rank, level and power are emptied when their record is missing instead of being skipped,
  // because a reused cell would otherwise show those of its former player.
  player_title->SetText(member && alliance ? alliance->GetTitleName(member->title) : "");
  player_level->SetText(city ? Utils::I18N("id_lv_num", "1", city->level) : "");
  user_resource->SetText(figures ? AmountFormat::Short(figures->battle_power) : "");
}

void AllianceAidAllianceItem::OnButtonCallBack() {
  const AllianceTradeDatabaseCell& wish = Item();
  const auto city = DBRefer::CityDatabase().FindCell(wish.uid);
  const auto* resource = ConfigRefer::ResourceMainConfig().Find(static_cast<int32_t>(wish.i_config));
  if (!city || !resource) {
    return;
  }
  // isRequest stays false, so the window sends to uid. The march time is a float cut to whole
  // seconds: 95.8 becomes 95.
  Open<AllianceAidConfirmUIMediator>(
      {.title = "id_uppercase_ally_requests",
       .limit_title = "assistance_resources_load",
       .uid = wish.uid,
       .id_use_item = resource->InternalId,
       .today_limit = GetLimit(*resource),
       .today_allready = wish.receive_amount,
       .timer = static_cast<int64_t>(Trade().GetTradeMarchTime(city->map_x, city->map_y))});
}

/// What has come already doesn't lower it: others may be on their way as well, and the caravan brings the
/// rest home.
int64_t AllianceAidAllianceItem::GetLimit(const ResourceMainConfigCell& resource) const {
  // The smallest of three counts in units. With 500 asked, a caravan capacity of 1000 at weight 4
  // and at most 300 per request, the result is 250. A weight of 0 makes the caravan's share 0 and
  // thus the limit too.
  return std::min(
      {Item().ask_amount, Trade().GetTradeMarchWeight(resource.Weight), MostPerRequest(resource)});
}

REGISTER_PART(AllianceAidAlliancePage);

void AllianceAidAlliancePage::Describe(WindowDescription<Self>& part) {
  part.List<AllianceAidAllianceItem>(BIND(tableView)).Empty("assistance_no_resource_requests");
}

void AllianceAidAlliancePage::OnBound() {
  Listen().On(DBRefer::AllianceTradeDatabase().OnBatchChanged, &Self::Refill);
}

void AllianceAidAlliancePage::Refill() {
  // The list is built anew from the table on each change. Requests filled in the meantime drop
  // out, because the module leaves out those with as much received as asked.
  tableView->SetItems(Trade().GetAllianceResourceTradeData());
}

REGISTER_PART(AllianceAidComponent);

void AllianceAidComponent::Describe(WindowDescription<Self>& part) {
  Pane pages = part.Tabs(BIND(toggle_list), &Self::OnToggleChnage);
  pages.Page("id_uppercase_my_requests", "p_tab_my_request").Part(BIND(left_root)).Grow();
  pages.Page("id_uppercase_ally_requests", "p_tab_ally_requests").Part(BIND(right_root)).Grow();
}

// Fills the shown tab alone; the other is filled when it is chosen, since OnToggleChnage leads
// here as well.
void AllianceAidComponent::Refill() {
  if (toggle_list->Selected<AllianceAidPage>() == AllianceAidPage::Left) {
    left_root->Refill();
  } else {
    right_root->Refill();
  }
}

/// The same pages in a window of their own.
class AllianceAidUIMediator : public Window<> {
 public:
  using Self = AllianceAidUIMediator;
  static void Describe(WindowDescription<Self>& window) {
    window.Screen("id_uppercase_resource_assistance");
    window.Header().Button("id_uppercase_log", &Self::OnLogButtonCallBack).Name("p_btn_log");
    window.Part(BIND(_pages)).Grow();
  }

 private:
  void OnOpen() override { _pages->Show(AllianceAidPage::Left); }
  void OnLogButtonCallBack() { Open<AllianceTradeLogUIMediator>(); }

  Ref<AllianceAidComponent> _pages;
};

REGISTER_WINDOW(AllianceAidUIMediator);
