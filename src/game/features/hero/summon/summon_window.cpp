// HeroicSummonMainUIMediator: the pools that heroes can be summoned from now.
#include "data/config/hero.h"
#include "data/config/hero_recruit.h"
#include "game/base/economy_events.h"
#include "game/base/module_refer.h"
#include "game/features/hero/hero_module.h"
#include "game/features/hero/parameters.h"
#include "game/features/hero/summon/extra_reward.h"
#include "game/features/hero/summon/summon_items.h"
#include "game/ui/kit.h"

using HeroicSummonDataUtils::Price;

// Lists the pools that are open now and lets the player summon from them. The window asks the hero
// module for the periods when it opens and when the day changes; when they arrive, it copies them
// into the pools and fills the table again with the valid ones. Each cell shows prices, bonus and
// times, and looks every second whether a free summon has become due or the sale has run out. In
// the latter case it asks for the periods itself, and the window's listener handles what comes.
class HeroicSummonCell : public ListCell<HeroicSummonItemData> {
 public:
  using Self = HeroicSummonCell;
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnFeed(const HeroicSummonItemData& pool) override;
  void ShowPrices();
  void ShowBonus();
  void OnTick() override;
  void UpdateFreeTimer();
  void UpdateSaleTimer();
  void OnSummon1(const Price& data, engine::RectTransform& rect) {
    HeroicSummonDataUtils::Summon(data, rect, false);
  }
  void OnSummon10(const Price& data, engine::RectTransform& rect) {
    HeroicSummonDataUtils::Summon(data, rect, true);
  }
  void OnSummon1Free(const Price& data, engine::RectTransform& rect);
  void OnClick_btn_more();

  Ref<engine::Image> _packageBg;
  Ref<engine::Text> _textName;
  Ref<engine::SceneObject> _timeGO;
  Ref<engine::Text> _textTime;
  Ref<CostButtonComponent> _onceComponent;
  Ref<CostButtonComponent> _tenTimesComponent;
  Ref<CostButtonComponent> _freeComponent;
  Ref<engine::Button> _btnMore;
  Ref<HeroicSummonExtraRewardComponent> _extraRewardComponent;
  Ref<engine::Image> _packageImage;
  Ref<engine::Text> _textSlogan;
  Ref<PartList> _heroIcons;
  Ref<engine::Text> _textFreeCd;
  bool _isFree = false;        // as the prices show it
  int64_t _lastSaleEndAt = 0;  // of the sale whose successor was asked for
};

REGISTER_PART(HeroicSummonCell);

void HeroicSummonCell::Describe(WindowDescription<Self>& cell) {
  Pane card = cell.Size(0, 330).Row().Name("p_pool").Light().Spacing(10);
  card.Cover(BIND(_packageBg), "sp_hero_pool_1");
  card.Image(BIND(_packageImage)).Size(230, 288);

  Pane facts = card.Column().Share(5).AlignLeft().Spacing(8);
  facts.Space();
  Pane head = facts.Row();
  head.Heading(BIND(_textName)).Large();
  Pane time = head.Row(BIND(_timeGO)).Size(190, 34);
  time.Image("sp_icon_time").Size(28, 28);
  time.Text(BIND(_textTime)).Bold();
  facts.Text(BIND(_textSlogan));
  Pane heroes = facts.Row();
  heroes.Repeat<BaseIcon>(BIND(_heroIcons)).Sideways();
  heroes.Button(BIND(_btnMore, "p_btn_more"), "id_more", &Self::OnClick_btn_more).Size(110, 52);
  facts.Part(BIND(_extraRewardComponent)).Size(0, 84);
  facts.Space();

  Pane buttons = card.Column().Share(3).Centered().Spacing(10);
  buttons.Text(BIND(_textFreeCd)).Small();
  // This one and the single price below never show together: ShowPrices gives one of the two a
  // null price, which hides it.
  buttons.Part(BIND(_freeComponent, "p_comp_free"));
  buttons.Part(BIND(_onceComponent, "p_comp_once"));
  buttons.Part(BIND(_tenTimesComponent, "p_comp_ten_times"));
}

void HeroicSummonCell::OnFeed(const HeroicSummonItemData& pool) {
  const HeroRecruitConfigCell& row = pool.ConfigCell;
  // Comes before the first tick, because it sets _isFree for this pool; a cell that is fed anew
  // would otherwise compare with the pool it had before.
  ShowPrices();
  Listen().Event<GoodsChangedEvent>(&Self::ShowPrices);
  _textName->SetText(row.LocName());
  _textSlogan->SetText(row.LocSlogan());
  ShowSprite(_packageBg, row.Image);
  ShowSprite(_packageImage, row.Prefab);
  _heroIcons->SetItems(Item().RewardItems());
  ShowBonus();
  // A summon moves the count towards the bonus, so the number shown has to follow.
  Listen().Event<HeroicSummonEvent_Summon>(&Self::ShowBonus);
  SetVisible(_timeGO, pool.IsPeriod());
  // Called at once, or the times would stay blank or old for the first second.
  OnTick();
  Listen().EverySecond(&Self::OnTick);
}

void HeroicSummonCell::ShowPrices() {
  // Taken as a shared_ptr because each price keeps the pool as its user data.
  const auto pool = cellData().Shared<HeroicSummonItemData>();
  const auto show = [](const Ref<CostButtonComponent>& button, const std::shared_ptr<Price>& price) {
    SetVisible(button, price != nullptr);
    if (price) {
      button->FeedData(price);
    }
  };
  using Times = HeroicSummonTimesType;
  // The handlers are bound weakly, since a price can outlive the cell.
  const auto by = [this](auto handler) {
    return Weakly<const Price&, engine::RectTransform&>(this, handler);
  };
  // Remembered as well as used, so that UpdateFreeTimer can tell when the buttons no longer match.
  const bool isFree = _isFree = pool->IsFree();
  show(_freeComponent,
       isFree ? HeroicSummonDataUtils::CreateFreeSummonData(pool, by(&Self::OnSummon1Free)) : nullptr);
  show(_onceComponent,
       isFree ? nullptr
              : HeroicSummonDataUtils::CreateSummonCostData(pool, Times::Once, false, by(&Self::OnSummon1)));
  show(_tenTimesComponent,
       HeroicSummonDataUtils::CreateSummonCostData(pool, Times::TenTimes, false, by(&Self::OnSummon10)));
}

void HeroicSummonCell::ShowBonus() {
  SetVisible(_extraRewardComponent, Item().HasExtraReward());
  // Also guards the front() below, which needs a list that isn't empty.
  if (Item().HasExtraReward()) {
    const auto& [item, count] = Item().ConfigCell.TenTimesGetItem.front();
    _extraRewardComponent->Feed(
        HeroicSummonExtraRewardData{.times = Item().RewardNeedTimes(), .itemId = item, .count = count});
  }
}

void HeroicSummonCell::OnTick() {
  UpdateFreeTimer();
  UpdateSaleTimer();
}

void HeroicSummonCell::UpdateFreeTimer() {
  // A summon becomes free by the mere passing of time, and no event says so. Comparing with what
  // is shown rebuilds the buttons only when that changes, not every second.
  if (Item().IsFree() != _isFree) {
    ShowPrices();
  }
  const int64_t left = Item().CanFree() ? Item().FreeCd() : 0;
  // NeverFree has to be left out: it comes back when the player's record is missing and would be
  // shown as an endless countdown. With 90 seconds left the text shows, with 0 it is blank.
  const bool isWaiting = left > 0 && left != HeroicSummonItemData::NeverFree;
  _textFreeCd->SetText(isWaiting ? Utils::I18N("id_cooldown_num", "0", Utils::FormatSimpleTime(left)) : "");
}

void HeroicSummonCell::UpdateSaleTimer() {
  if (!Item().IsPeriod()) {
    return;
  }
  if (Item().IsValid()) {  // also in its last second: the server would still name the same sale
    _textTime->SetText(Utils::FormatSimpleTime(Item().RemainTime()));
  } else if (std::exchange(_lastSaleEndAt, Item().EndAt()) != Item().EndAt()) {
    // Reached once for each sale. When one ends at 200, the stored 0 differs and the periods are
    // asked for; a second later 200 equals 200 and nothing happens. A following sale that ends at
    // 500 is asked about again. A pool without info has 0 on both sides and never asks.
    SetVisible(_timeGO, false);
    ModuleRefer::HeroModule().GetInfo(this);
  }
}

void HeroicSummonCell::OnSummon1Free(const Price& data, engine::RectTransform& rect) {
  // Goes past HeroicSummonDataUtils::Summon on purpose of the check there: it compares the
  // player's goods with the normal price and would turn away someone who can't pay, though this
  // summon costs nothing.
  ModuleRefer::HeroModule().SummonHero(HeroicSummonDataUtils::PoolOf(data), false, &rect);
}

void HeroicSummonCell::OnClick_btn_more() {
  // Without such a row the button does nothing.
  if (const auto* group = Item().ConfigCell.AllRewardDisplay2Cell()) {
    Open<HeroicSummonMoreUIMediator>({.rarity1 = group->HeroRarity_1,
                                      .rarity2 = group->HeroRarity_2,
                                      .rarity3 = group->HeroRarity_3,
                                      .otherDesc = group->LocOthersDescription()});
  }
}

class HeroicSummonMainUIMediator : public Window<> {
 public:
  using Self = HeroicSummonMainUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void OnSummonInfoChanged(const HeroicEvent_SummonInfoChanged& event);
  void ReloadTable();

  Ref<TableView> _tableView;
};

REGISTER_WINDOW(HeroicSummonMainUIMediator);

void HeroicSummonMainUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("id_uppercase_hero_summon").List<HeroicSummonCell>(BIND(_tableView, "p_table_pools"));
}

void HeroicSummonMainUIMediator::OnOpen() {
  // Listening starts before the request below, so that the answer can't slip by, however soon it
  // comes.
  Listen().Event<HeroicEvent_SummonInfoChanged>(&Self::OnSummonInfoChanged);
  Listen().Event<DayChangedEvent>([this] { ModuleRefer::HeroModule().GetInfo(this); });  // for new pools
  ModuleRefer::HeroModule().GetInfo(this);
}

void HeroicSummonMainUIMediator::OnSummonInfoChanged(const HeroicEvent_SummonInfoChanged& event) {
  const auto& pools = ModuleRefer::HeroModule().SummonItems();
  for (const HeroicSummonItemInfo& info : event.Data) {
    const auto pool =
        std::ranges::find(pools, info.id, [](const auto& one) { return one->ConfigCell.InternalId; });
    // Periods of pools that the module doesn't know are ignored, and a pool that isn't named in
    // the event keeps the period it had.
    if (pool != pools.end()) {
      (*pool)->UpdateInfo(info);
    }
  }
  // Only after all periods are copied, as the filter there judges the pools by them.
  ReloadTable();
}

void HeroicSummonMainUIMediator::ReloadTable() {
  _tableView->clear();
  // The filter runs only when the table is filled. A pool that closes later keeps its cell until
  // the next periods arrive, which that cell asks for itself.
  _tableView->SetDataList(ModuleRefer::HeroModule().SummonItems(),
                          [](const auto& pool) { return pool->IsValid(); });
}
