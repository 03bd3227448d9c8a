// PveCitySweepSelectUIMediator: how often a cleared level is fought again without a battle.
// PveCitySweepResultUIMediator: what each time has brought.
#include "base/parse_number.h"
#include "data/config/city_pve.h"
#include "data/config/items.h"
#include "data/config/resources.h"
#include "data/db/json_columns.h"
#include "data/db/package.h"
#include "data/db/user_info_ext.h"
#include "game/base/economy_events.h"
#include "game/base/module_refer.h"
#include "game/base/resource_constant.h"
#include "game/base/ui_name_constant.h"
#include "game/features/expedition/city_pve_module.h"
#include "game/features/expedition/parameters.h"
#include "game/features/player/player_module.h"
#include "game/startup/missed_results.h"
#include "game/ui/base_slider_component.h"
#include "game/ui/icons/icon_of.h"
#include "game/ui/icons/named_icon.h"
#include "game/ui/kit.h"
#include "game/ui/notices/game_popup_module.h"
#include "net/requests/expedition.h"

// Repeats a cleared level a chosen number of times and then lists what each round has brought. The
// limits rest on a snapshot of the player's orders and tickets, which is taken again when goods
// change or the orders grow, and the slider is set up from it. The response is turned into rewards
// by round number and handed to the result window. There the rewards and drops of a round are
// joined into one row of icons.
class PveCitySweepSelectUIMediator : public Window<PveCitySweepSelectParameter> {
 public:
  using Self = PveCitySweepSelectUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const PveCitySweepSelectParameter& given) override;
  void OnOwnedChanged();
  void ShowLimits();
  void OnCountChanged(int64_t count);
  void OnSweepClick();

  Ref<BaseSliderComponent> _slider;
  Ref<engine::Text> _orders;
  Ref<engine::Text> _tickets;
  Ref<engine::Button> _sweepBtn;
  Ref<engine::Text> _cost;
};
REGISTER_WINDOW(PveCitySweepSelectUIMediator);

void PveCitySweepSelectUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_sweep").Size(720, 0).Sample([] {
    return PveCitySweepSelectParameter::CreateParam(*ConfigRefer::CityPveMainConfig().Rows()[0]);
  });
  Pane card = window.Card();
  card.Figure("id_military_orders", BIND(_orders, "p_value_military_orders"), "sp_icon_military_orders");
  card.Figure("id_plunder_tickets", BIND(_tickets, "p_value_tickets"), "sp_icon_plunder_ticket");
  window.Card().Part(BIND(_slider, "p_group_slider"));
  window.Foot()
      .Button(BIND(_sweepBtn, "p_btn_sweep"), "id_uppercase_sweep", &Self::OnSweepClick)
      .Detail("sp_icon_military_orders", BIND(_cost, "p_value_sweep"));
}

// Takes a snapshot: the numbers don't follow later changes, so OnOwnedChanged replaces the whole
// parameter. Without user data the orders count as 0, which allows no sweep of a level that costs
// orders.
PveCitySweepSelectParameter PveCitySweepSelectParameter::CreateParam(const CityPveMainConfigCell& level) {
  const auto& user = ModuleRefer::PlayerModule().UserInfoExt();
  return {.internalId = level.InternalId,
          .maxVitPower = user ? user->MilitaryOrders() : 0,
          .perVitConsume = level.StaminaCost,
          .costTicketId = level.GetTicketId(),
          .maxTicket = DBRefer::PackageDatabase().GetUserItemCount(level.GetTicketId()),
          .perTicketConsume = level.GetTicketCost()};
}

/// What costs nothing sets no limit.
int64_t PveCitySweepSelectParameter::maxSweepTime() const {
  constexpr int64_t Most = 99;
  // The division rounds down, as a round that can't be paid in full doesn't count: 25 orders at 6
  // each give 4 rounds. The check for a cost above 0 also prevents a division by zero.
  const auto times = [](int64_t owned, int64_t each) { return each > 0 ? owned / each : Most; };
  // The scarcest of the goods decides. With 100 orders at 10 each and 7 tickets at 2 each, the
  // smallest of 99, 10 and 3 is 3. If both are free, 99 remains.
  return std::min({Most, times(maxVitPower, perVitConsume), times(maxTicket, perTicketConsume)});
}

void PveCitySweepSelectUIMediator::OnOpen(const PveCitySweepSelectParameter&) {
  // ShowLimits calls OnCountChanged itself, so the first texts are right although the slider's
  // listener is added further down.
  ShowLimits();
  Listen().Event<GoodsChangedEvent>(&Self::OnOwnedChanged);
  Listen().EverySecond([this] {  // the orders grow back
    const auto& user = ModuleRefer::PlayerModule().UserInfoExt();
    // The comparison with the snapshot keeps the slider from being set up anew each second while
    // the orders stand still.
    if (user && user->MilitaryOrders() != Given().maxVitPower) OnOwnedChanged();
  });
  Listen().On(_slider->valueChanged, &Self::OnCountChanged);
}

void PveCitySweepSelectUIMediator::OnOwnedChanged() {
  // If the level can't be found, the old snapshot and its limits stay in place.
  if (const auto* level = ConfigRefer::CityPveMainConfig().Find(Given().internalId)) {
    Given() = PveCitySweepSelectParameter::CreateParam(*level);
    ShowLimits();
  }
}

void PveCitySweepSelectUIMediator::ShowLimits() {
  _slider->SetupFor(0, 1, 0, Given().maxSweepTime());
  // The count is read back after the set-up, so the costs belong to what the slider shows now and
  // not to an earlier choice.
  OnCountChanged(_slider->CurCount());
}

void PveCitySweepSelectUIMediator::OnCountChanged(int64_t count) {
  // The texts show the cost of the chosen count against what is owned: 3 rounds at 10 orders with
  // 45 in hand read 30/45.
  const int64_t orders = count * Given().perVitConsume;
  _orders->SetText(AmountFormat::Short(orders) + "/" + AmountFormat::Short(Given().maxVitPower));
  _tickets->SetText(AmountFormat::Short(count * Given().perTicketConsume) + "/" +
                    AmountFormat::Short(Given().maxTicket));
  _cost->SetText(AmountFormat::Short(orders));
  // A limit of 0 leaves nothing to choose, and the button stays gray. OnSweepClick checks the
  // count once more.
  SetGray(_sweepBtn, count <= 0);
}

void PveCitySweepSelectUIMediator::OnSweepClick() {
  if (_slider->CurCount() > 0) {
    // This is noted before the request is sent, so it is in place however soon the response comes.
    // The result window ends it with NoteSeen.
    MissedResults::Await(MissedResults::Sweep);
    // The handler that shows the rewards is tied to the module and uses nothing of this window.
    // Closing is a separate handler, tied to the window itself.
    SendRequest(ExpeditionSweepParameter(Given().internalId, _slider->CurCount()), _sweepBtn)
        .Then(&ModuleRefer::CityPVEModule(),
              [](const BaseServiceResponse& response) {
                ModuleRefer::GamePopupModule().ShowAwaited(
                    UINameConstant::PveCitySweepSelectUIMediator,
                    UINameConstant::PveCitySweepResultUIMediator,
                    AsParameter(SweepRewardParameter::Read(response.payload)));
              })
        .Then(this, &Self::CloseSelf);
  }
}

// Both parts of the response have the same shape: round number, then the id of a good, then its
// count.
SweepRewardParameter SweepRewardParameter::Read(const Json& payload) {
  const auto read = [](const Json& rounds) {
    Rounds goods;
    // JSON keys are text, so the round "2" is parsed to the number 2. The result window matches
    // rewards and drops by that number.
    for (const Json::Member& round : rounds.Members()) {
      goods[ParseInt(round.Key())] = JsonColumn::Numbered<int32_t, int64_t>(round.value);
    }
    return goods;
  };
  // The values go in by position, so their order has to be that of the struct's members: reward,
  // then drop.
  return {read(payload["reward"]), read(payload["drop"])};
}

// ---- The result ----

struct SweepRewardItems {
  // This comes from the key in the response and not from the row's position, so a gap in the
  // numbers would show in the titles.
  int32_t Round = 0;
  std::vector<IconOf::Data> icons;
};

// One row of the result. OnFeed sets both title and icons from the round it is given, so nothing
// remains of an earlier one.
class OneSweepResultItem : public Part<SweepRewardItems> {
 public:
  using Self = OneSweepResultItem;
  static void Describe(WindowDescription<Self>& part) {
    Pane row = part.CardRow();
    row.Text(BIND(_title, "p_text_round")).Bold().Size(120, 0);
    row.Repeat<NamedIcon>(BIND(_icons, "p_rewards"), 5);
  }

 private:
  void OnFeed(const SweepRewardItems& round) override {
    _title->SetText(Utils::I18N("trial_battle_num", "0", round.Round));
    _icons->SetItems(round.icons);
  }

  Ref<engine::Text> _title;
  Ref<PartList> _icons;
};
REGISTER_PART(OneSweepResultItem);

// Turns the rewards by round into rows and feeds them to OneSweepResultItem. It sends nothing
// itself; whoever opens it supplies the finished parameter.
class PveCitySweepResultUIMediator : public Window<SweepRewardParameter> {
 public:
  using Self = PveCitySweepResultUIMediator;
  static void Describe(WindowDescription<Self>& window) {
    window.Popup("id_uppercase_rewards").Size(820, 620).Sample([] {
      SweepRewardParameter::Goods goods;
      for (const char* resource : {ResourceConstant::GOLD, ResourceConstant::AMMO, ResourceConstant::ENERGY,
                                   ResourceConstant::MATERIAL, ResourceConstant::HERO_EXP}) {
        goods[ConfigRefer::ResourceMainConfig().s2i(resource)] = 1400;
      }
      const SweepRewardParameter::Goods tickets{
          {ConfigRefer::ItemlistConfig().s2i("item_plunder_ticket"), 2}};
      // Just the second round has a drop, so the sample shows a row with one and a row without.
      return SweepRewardParameter{.reward = {{1, goods}, {2, goods}}, .drop = {{2, tickets}}};
    });
    window.Scroll().Repeat<OneSweepResultItem>(BIND(_rounds, "p_rounds"));
    window.Foot().Button("id_uppercase_confirm", &Self::CloseSelf).Name("p_btn_confirm");
  }

 private:
  void OnOpen(const SweepRewardParameter& given) override;

  Ref<PartList> _rounds;
};
REGISTER_WINDOW(PveCitySweepResultUIMediator);

void PveCitySweepResultUIMediator::OnOpen(const SweepRewardParameter& given) {
  MissedResults::NoteSeen(MissedResults::Sweep);
  std::vector<SweepRewardItems> rounds;
  for (const auto& [round, rewards] : given.reward) {
    // The reference holds for this pass of the loop, as the vector doesn't grow again before the
    // next one.
    SweepRewardItems& items = rounds.emplace_back();
    items.Round = round;
    // Shared by rewards and drops, so that both end up in the same row, the drops last.
    const auto add = [&items](const SweepRewardParameter::Goods& goods) {
      for (const auto& [id, count] : goods) {
        items.icons.push_back(IconOf::Goods(id, count));
      }
    };
    add(rewards);
    // A round needn't have drops. In the sample, round 1 finds none and keeps its resources, while
    // round 2 gets the tickets added behind them.
    if (const auto drop = given.drop.find(round); drop != given.drop.end()) {
      add(drop->second);
    }
  }
  _rounds->SetItems(rounds);
}
