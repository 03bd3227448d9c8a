// The event in which a kingdom opens its trade posts by beating their guards, and its window.
#include "data/config/activity.h"
#include "data/config/npc.h"
#include "data/config/trading.h"
#include "data/db/trade.h"
#include "game/base/activity_constant.h"
#include "game/base/module_refer.h"
#include "game/features/activity/center/center_data.h"
#include "game/features/kingdom/mini_map/mini_map_module.h"
#include "game/features/shop/trade_post/trade_post_module.h"
#include "game/ui/goods_name.h"
#include "game/ui/kit.h"

// Shows how many trade posts are still locked, both as an entry of the activity center and in a
// window of its own. TradePostCenterData supplies the entry's state and opens the window. On
// opening, the window fills in its picture, the count, the tips and one row for each guard with
// the reward for beating it. Both take the count from LockedPosts, so they agree on its wording
// and source. The button leads to the trade posts on the mini map.
DECLARE_WINDOW(TradePostEventUIMediator, void);

namespace {

// The text gets its values as pairs of placeholder and number. With 3 of 10 posts locked, {0}
// becomes 3 and {1} becomes 10.
std::string LockedPosts(const char* key) {
  const TradeDatabase& posts = DBRefer::TradeDatabase();
  return Utils::I18N(key, "0", posts.LockedTradePostAmount(), "1", posts.TotalTradePostAmount());
}

}  // namespace

class TradePostCenterData : public ActivityBaseCenterData {
 public:
  explicit TradePostCenterData(const std::shared_ptr<ActivityData>& data)
      : ActivityBaseCenterData(data, LookOfActivity(*data)) {}

  void OpenEvent() override { Open<TradePostEventUIMediator>(); }
  // The entry doesn't go by the clock: it counts as running at whatever time is asked about, and
  // never as announced. How far the event has come is told by the number of locked posts instead.
  bool InActivity(int64_t) const override { return true; }
  bool InForeshow(int64_t) const override { return false; }
  ActivityStatus Status() const override {
    return {.unstarted = LockedPosts("event_trade_hub_gathering_status_num")};
  }
  // Only the day with index 0 gets the text with the count. The others get an empty text and the
  // state OpenImage, so the state must be read along with the text.
  std::string GetStateString(int64_t, int32_t dayIndex, State& state) const override {
    state = dayIndex == 0 ? State::OpenSinge : State::OpenImage;
    return dayIndex == 0 ? LockedPosts("event_trade_hub_gathering_status_num") : "";
  }
};

// The npcCell must be set before the row is fed, as OnFeed reads it unchecked; the window adds
// only guards it has found. The reward may be absent.
struct TradePostRewardItemData {
  const NpcMonsterConfigCell* npcCell = nullptr;
  std::optional<Reward> reward;
  int32_t index = 0;
};

/// A guard and what beating him first brings.
class TradePostRewardItem : public Part<TradePostRewardItemData> {
 public:
  using Self = TradePostRewardItem;
  static void Describe(WindowDescription<Self>& part) {
    Pane row = part.Size(0, 46).Row();
    row.Cover(BIND(_bg1, "p_zebra_stripe_1"), "sp_rounded").Tinted({0.45f, 0.3f, 0.1f, 0.12f});
    row.Stack().Size(2, 0);  // both keep the texts off the stripe's ends
    row.Text(BIND(_monsterName, "p_text_name")).Bold();
    row.Text(BIND(_goldName, "p_text_gold")).AlignRight();
    row.Text(BIND(_goldValue, "p_value_gold")).Bold().Fit();
    row.Stack().Size(2, 0);
  }

 private:
  void OnFeed(const TradePostRewardItemData& data) override {
    // Stripes every second row: of three rows, with indexes 0, 1 and 2, only the middle one has
    // it.
    SetVisible(_bg1, data.index % 2 == 1);
    _monsterName->SetText(data.npcCell->LocalizedName());
    // Without a reward both texts are emptied, and the row shows the guard's name alone.
    _goldName->SetText(data.reward ? GoodsName::OfItem(data.reward->i_id) : "");
    _goldValue->SetText(data.reward ? "x " + AmountFormat::Whole(data.reward->num) : "");
  }

  Ref<engine::Image> _bg1;
  Ref<engine::Text> _monsterName;
  Ref<engine::Text> _goldName;
  Ref<engine::Text> _goldValue;
};

REGISTER_PART(TradePostRewardItem);

class TradePostEventUIMediator : public Window<> {
 public:
  using Self = TradePostEventUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void OnGotoClick();

  Ref<engine::Image> _picture;
  Ref<engine::Text> _hint;
  Ref<engine::Text> _desc;
  Ref<PartList> _rewards;
};

REGISTER_WINDOW(TradePostEventUIMediator);

void TradePostEventUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("event_trade_hub_unlock_name");
  auto [picture, facts] = window.Columns(5, 4);
  picture.Stage().Image(BIND(_picture)).Grow();
  Pane state = facts.Card().Grow();
  state.Heading("event_trade_hub_unlock_one_liner").Name("p_text_time");
  state.Text(BIND(_hint, "p_text_hint_unlock")).Bold();
  state.Paragraph(BIND(_desc, "p_text_discription")).Small();
  Pane rewards = facts.Card();
  rewards.Text("event_trade_hub_rewards_description").Name("p_panel_title_text");
  rewards.Repeat<TradePostRewardItem>(BIND(_rewards, "p_rewards"));
  window.Foot().Button("id_uppercase_go_to", &Self::OnGotoClick).Name("p_btn_go_to");
}

// Everything is read once here, so the count is the one at the time of opening.
void TradePostEventUIMediator::OnOpen() {
  ShowSprite(_picture, ActivityLook::Of(ConfigRefer::ActivityCenterConfig().Find("trade_post")).image);
  _hint->SetText(LockedPosts("event_trade_hub_gathering_status_num"));
  std::string tips;
  for (const char* tip :
       {"event_trade_hub_tip_1", "event_trade_hub_tip_2", "event_trade_hub_tip_3", "event_trade_hub_tip_4"}) {
    // Each tip ends its own line, the last one included.
    tips += Utils::I18N(tip) + "\n";
  }
  _desc->SetText(tips);
  std::vector<TradePostRewardItemData> rows;
  for (const char* id : {"trading_post_monster_1", "trading_post_monster_2", "trading_post_monster_3"}) {
    // A guard that the table lacks is left out, and the others still appear.
    if (const auto* guard = ConfigRefer::NpcMonsterConfig().Find(id)) {
      // Numbered by the rows added so far and not by the place among the ids, so that the stripes
      // keep alternating. If the second guard is missing, the third gets index 1.
      rows.push_back({guard, ConfigRefer::TradingPostConfigConfig().GetKillMonsterReward(guard->InternalId),
                      static_cast<int32_t>(rows.size())});
    }
  }
  _rewards->SetItems(rows);
}

void TradePostEventUIMediator::OnGotoClick() {
  // The map is asked for first, then the window closes itself.
  ModuleRefer::TradePostModule().GotoMiniMap(MiniMapItemType::TradePost);
  CloseSelf();
}

namespace {

// Ties the activity to its center data. No code here refers to the object by name: constructing it
// is its whole use.
const ActivityKind<TradePostCenterData> tradePost(ActivityConstant::ACTIVITY_TRADE_POST);

}  // namespace
