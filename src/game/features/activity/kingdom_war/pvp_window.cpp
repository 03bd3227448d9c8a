// KingdomWarPVPUIMediator: the war for the throne between players: points, their rewards, and two
// leaderboards.
#include "base/parse_number.h"
#include "data/config/activity.h"
#include "data/config/game_configs.h"
#include "data/config/kingdom_war_score.h"
#include "data/config/lord.h"
#include "data/db/city.h"
#include "data/db/user_info.h"
#include "framework/assets/custom_icon_loader.h"
#include "framework/service/quiet_request.h"
#include "game/base/activity_constant.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/activity/center/center_data.h"
#include "game/features/activity/kingdom_war/parameters.h"
#include "game/features/activity/kingdom_war/score_track.h"
#include "game/features/alliance/symbol/alliance_symbol.h"
#include "game/features/player/player_module.h"
#include "game/features/throne/headquarters/headquater_module.h"
#include "game/features/throne/wonders/wonder_module.h"
#include "game/ui/widgets/ranking_component.h"
#include "game/ui/windows/common_rewards_info_window.h"
#include "net/requests/kingdom_war.h"
#include "util/ui/ui_utils.h"

/// The score and what it brings, and where the points come from.
class KingdomWarPVPLeftPage : public BaseComponent {
 public:
  using Self = KingdomWarPVPLeftPage;
  static void Describe(WindowDescription<Self>& part);
  void Show(const PvpRankData& ranks);

 private:
  void OnBound() override {
    // The slots of the bar raise this event when a reward is tapped, and the page rather than the
    // bar opens the rewards window. That keeps the bar free of the titles of one activity.
    Listen().Event<GenericEvent>(KingdomWarSliderComponent::ViewRewards, &Self::OnKingdomRewardCallBack);
  }
  void OnKingdomRewardCallBack(const GenericEvent& event);
  void UpdateSlider(int32_t score);

  Ref<KingdomWarSliderComponent> slider_component;
  Ref<engine::Text> source_0_value;
  Ref<engine::Text> source_1_value;
  Ref<engine::Text> source_2_value;
};

/// A player or an alliance.
class KingdomWarPVPRankItem : public ListCell<KingdomWarRank> {
 public:
  using Self = KingdomWarPVPRankItem;
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnFeed(const KingdomWarRank& row) override;

  Ref<RankingComponent> _rank;
  Ref<engine::Image> image;
  Ref<AllianceSymbol> allianceSymbol;
  Ref<engine::Text> name_text;
  Ref<engine::Text> score_text;
};

// One class serves both leaderboards. The caller hands over the rows, the viewer's own rank and
// the key of the title, so nothing in here knows whether players or alliances are listed; the
// cells tell that from each row.
class KingdomWarPVPRankPage : public BaseComponent {
 public:
  using Self = KingdomWarPVPRankPage;
  static void Describe(WindowDescription<Self>& part);
  void Show(const std::vector<KingdomWarRank>& ranks, int32_t selfRank, const char* title);

 private:
  Ref<engine::Text> rank_title;
  Ref<TableView> item_table;
};

// On opening, the window draws what WonderModule already holds and asks for fresh ranks. The
// update event then redraws all three pages through OnRankCallBack. Tick runs each second for the
// state text and sends a request of its own once a minute.
class KingdomWarPVPUIMediator : public Window<> {
 public:
  using Self = KingdomWarPVPUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void OnRankCallBack();
  void OnFunctionCallBack();
  void Tick();

  Ref<engine::Text> state_text;
  Ref<engine::Image> banner_image;
  Ref<TabPages> toggle_list;
  Ref<KingdomWarPVPLeftPage> left_page;
  Ref<KingdomWarPVPRankPage> _playerPage;
  Ref<KingdomWarPVPRankPage> _alliancePage;
  // Server time in seconds of the last request. OnOpen must set it before the first Tick, since 0
  // would look like a request long overdue.
  int64_t _askedAt = 0;  // for the points
};

REGISTER_PART(KingdomWarPVPLeftPage);
REGISTER_PART(KingdomWarPVPRankItem);
REGISTER_PART(KingdomWarPVPRankPage);
REGISTER_WINDOW(KingdomWarPVPUIMediator);

void KingdomWarPVPLeftPage::Describe(WindowDescription<Self>& part) {
  part.Part(BIND(slider_component, "p_scroll_view"));
  Pane sources = part.Card();
  sources.Text("event_throne_points_sources").Name("p_text_discription_1").Small();
  sources.Figure("event_throne_points_losses", BIND(source_0_value, "p_value_point_0"));
  sources.Figure("event_throne_points_killing", BIND(source_1_value, "p_value_point_1"));
  sources.Figure("event_throne_points_garrison", BIND(source_2_value, "p_value_point_2"));
}

// Every call redraws the whole page, so it serves both for the first drawing and for each update.
void KingdomWarPVPLeftPage::Show(const PvpRankData& ranks) {
  UpdateSlider(ranks.self_user_score);
  const auto& city = ModuleRefer::PlayerModule().City();
  // The garrison points have a ceiling that depends on the city's level: the "defend" row whose
  // Param equals that level holds it. Without a city or a matching row the ceiling is shown as 0.
  const auto* hold =
      ConfigRefer::KingdomWarPvpScoreConfig().First([&city](const KingdomWarPvpScoreConfigCell& row) {
        return city && row.Type == "defend" && row.Param == city->level;
      });
  source_0_value->SetText(AmountFormat::Shortest(ranks.died_score));
  source_1_value->SetText(AmountFormat::Shortest(ranks.kill_score));
  source_2_value->SetText(AmountFormat::Shortest(ranks.hold_score) + "/" +
                          AmountFormat::Shortest(hold ? hold->Max : 0));
}

// The thresholds and rewards come from the row for the player's city level, so two players with
// the same score can see bars filled to a different share.
void KingdomWarPVPLeftPage::UpdateSlider(int32_t score) {
  const auto& user = ModuleRefer::PlayerModule().UserInfo();
  const auto* steps = ConfigRefer::KingdomWarPvpScoreStepConfig().First(
      [&user](const KingdomWarPvpScoreStepConfigCell& row) { return user && row.Level == user->city_level; });
  // Without a user or a row for his level there are no thresholds to draw, so the bar is not fed
  // and stays as it was.
  if (steps == nullptr) {
    return;
  }
  KingdomWarSliderData data{.current = score};
  // Appends one slot. Its icon key ends in the slot's number, taken from the count before the
  // push: the first call looks up "..._1", the seventh "..._7". Reordering the calls would
  // therefore also swap the icons. An unknown key gives an empty icon name.
  const auto add = [&data](int32_t threshold, const std::vector<Reward>& rewards) {
    const auto* icon = ConfigRefer::GameConfigsConfig().Find("kingdom_pvp_step_reward_display_" +
                                                             std::to_string(data.slots.size() + 1));
    data.slots.push_back({.value = threshold, .icon = icon ? icon->Value : "", .rewards = rewards});
  };
  // The slots must go in from the lowest threshold to the highest. FillFor walks them in this
  // order, and the last one decides when the score counts as full.
  add(steps->Step_1Score, steps->Step_1Reward);
  add(steps->Step_2Score, steps->Step_2Reward);
  add(steps->Step_3Score, steps->Step_3Reward);
  add(steps->Step_4Score, steps->Step_4Reward);
  add(steps->Step_5Score, steps->Step_5Reward);
  add(steps->Step_6Score, steps->Step_6Reward);
  add(steps->Step_7Score, steps->Step_7Reward);
  slider_component->Feed(std::move(data));
}

void KingdomWarPVPLeftPage::OnKingdomRewardCallBack(const GenericEvent& event) {
  // The pointer form of any_cast gives null instead of throwing when the payload has another type,
  // so such an event is ignored.
  if (const auto* slot = std::any_cast<KingdomWarSlotData>(&event.userData)) {
    CommonRewardsInfoParameter rewards;
    rewards.title = Utils::I18N("event_throne_first_rewards_solo");
    rewards.SetReward(slot->rewards, false);
    // Random rewards are handed over separately from the fixed ones. Slots built by UpdateSlider
    // leave randomReward empty, so for them this passes an empty list.
    rewards.SetReward(slot->randomReward);
    Open<CommonRewardsInfoUIMediator>(std::move(rewards));
  }
}

void KingdomWarPVPRankItem::Describe(WindowDescription<Self>& cell) {
  Pane row = cell.Size(0, 84).CardRow();
  row.Part(BIND(_rank)).Size(90, 60);
  // The portrait and the alliance banner share one place in the row; OnFeed shows one of them and
  // hides the other.
  Pane picture = row.Stack().Size(60, 68);
  picture.Image(BIND(image, "p_icon_avater")).Size(60, 60).At(Edge::Middle);
  picture.Part(BIND(allianceSymbol, "p_alliance_banner")).Size(50, 66).At(Edge::Middle);
  row.Text(BIND(name_text, "p_text_player_name")).Bold();
  row.Text(BIND(score_text, "p_value_point")).Size(220, 0).AlignRight();
}

void KingdomWarPVPRankItem::OnFeed(const KingdomWarRank& row) {
  // A positive alliance_id marks the row as an alliance's. Both pictures are switched on every
  // feed, so a cell that showed an alliance before shows a player correctly.
  const bool isAlliance = row.alliance_id > 0;
  SetVisible(image, !isAlliance);
  SetVisible(allianceSymbol, isAlliance);
  if (isAlliance) {
    // The icon field has two meanings: for an alliance it is the symbol code written as text, for
    // a player it goes to the icon loader together with the image of his portrait's profile.
    allianceSymbol->SetSymbol(ParseInt(row.icon));
  } else if (const auto* profile = ConfigRefer::LordProfileConfig().Find(row.portrait)) {
    CustomIconLoader::Instance().RequestCustomIcon(image.Get(), profile->Image, row.icon);
  }
  _rank->SetRank(row.rank);
  name_text->SetText(UIUtils::GetPlayerDisplayName(row.acronym, row.name));
  score_text->SetText(Utils::I18N("id_points") + ": " + AmountFormat::Whole(row.score));
}

void KingdomWarPVPRankPage::Describe(WindowDescription<Self>& part) {
  part.Heading(BIND(rank_title, "p_value_rank_function")).Centered();
  part.List<KingdomWarPVPRankItem>(BIND(item_table, "p_item_table"))
      .Empty("id_no_rankings_yet_tip")
      .Awaited();
}

void KingdomWarPVPRankPage::Show(const std::vector<KingdomWarRank>& ranks, int32_t selfRank,
                                 const char* title) {
  // The viewer's rank counts only if the list has rows and the rank is positive. With rank 12 the
  // heading is the title followed by "12"; with rank 0, or with an empty list, it says that he is
  // not ranked.
  const bool isRanked = !ranks.empty() && selfRank > 0;
  rank_title->SetText(isRanked ? Utils::I18N(title) + " " + std::to_string(selfRank)
                               : Utils::I18N("id_not_ranked"));
  item_table->SetItems(ranks);
}

void KingdomWarPVPUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("event_throne_name");
  auto [picture, facts] = window.Columns(1, 2);
  picture.Stage().Size(0, 304).Image(BIND(banner_image, "p_banner_image")).Grow();
  picture.Card().Centered().Text(BIND(state_text, "p_text_time")).Bold();
  picture.Space();
  picture.Foot()
      .Button("id_uppercase_go_to_institute", &Self::OnFunctionCallBack)
      .Name("p_btn_go_to_institute");
  Pane tabs = facts.Tabs(BIND(toggle_list, "top_toggle"));
  tabs.Page("event_throne_first_rewards_solo").Part(BIND(left_page, "p_page_1")).Grow();
  tabs.Page("event_throne_points_solo_leaderboard").Part(BIND(_playerPage, "p_page_2")).Grow();
  tabs.Page("event_throne_points_alliance_leaderboard").Part(BIND(_alliancePage, "p_page_3")).Grow();
}

void KingdomWarPVPUIMediator::OnOpen() {
  ShowSprite(banner_image,
             ActivityLook::Of(ConfigRefer::ActivityCenterConfig().Find(ActivityConstant::ACTIVITY_WONDER_PVP))
                 .image);
  // Listening starts before the request at the end of this method, so its answer cannot slip by
  // unheard.
  Listen().Event(EventConstant::ACTIVITY_WONDER_RANK_PVP_UPDATE, &Self::OnRankCallBack);
  Listen().EverySecond(&Self::Tick);
  // Draws ranks kept from an earlier request at once, if there are any, instead of leaving the
  // pages blank until the answer comes.
  OnRankCallBack();
  // Must come before Tick. With _askedAt still 0, Tick would find its minute long past and send a
  // second request beside SendPvpRank.
  _askedAt = ServerTime::Now();
  Tick();
  ModuleRefer::WonderModule().SendPvpRank();
}

void KingdomWarPVPUIMediator::OnRankCallBack() {
  // Until the first answer there may be no data; the pages are then left alone and filled by a
  // later event.
  if (const auto& ranks = ModuleRefer::WonderModule().RankDataPvp()) {
    left_page->Show(*ranks);
    _playerPage->Show(ranks->UserList, ranks->self_user_rank, "id_my_ranking");
    _alliancePage->Show(ranks->AllianceList, ranks->self_alliance_rank, "id_my_alliance_ranking");
  }
}

// Leaves for the player's own kingdom. Nothing of the window itself is used after CloseSelf.
void KingdomWarPVPUIMediator::OnFunctionCallBack() {
  CloseSelf();
  ModuleRefer::HeadquaterModule().GotoLocation(ModuleRefer::PlayerModule().Kid());
}

/// Whoever holds the throne gains points every minute.
void KingdomWarPVPUIMediator::Tick() {
  constexpr int64_t Minute = 60;
  state_text->SetText(ModuleRefer::WonderModule().GetPvpStateString());
  // Asked at 1000, the next request goes out with the first tick at 1060 or later. If that tick
  // comes at 1063, the following one is due at 1123, because the minute is counted from the actual
  // request.
  if (ServerTime::Now() >= _askedAt + Minute) {
    // Set when the request is sent and not when it is answered, so a slow or failed answer does
    // not lead to a new request every second.
    _askedAt = ServerTime::Now();
    SendQuietly(KingdomWarGetPvpRankParameter());
  }
}
