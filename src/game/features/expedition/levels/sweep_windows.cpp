// PveCitySweepSelectUIMediator: how often a cleared level is fought again without a battle.
// PveCitySweepResultUIMediator: what each time has brought.
#include "data/config/city_pve.h"
#include "data/config/items.h"
#include "data/config/resources.h"
#include "data/db/json_columns.h"
#include "data/db/package.h"
#include "data/db/user_info_ext.h"
#include "game/base/module_refer.h"
#include "game/base/resource_constant.h"
#include "game/features/expedition/parameters.h"
#include "game/features/player/player_module.h"
#include "game/ui/base_slider_component.h"
#include "game/ui/icons/icon_of.h"
#include "game/ui/kit.h"
#include "net/requests/expedition.h"

class PveCitySweepSelectUIMediator : public Window<PveCitySweepSelectParameter> {
 public:
  using Self = PveCitySweepSelectUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const PveCitySweepSelectParameter& given) override;
  int64_t MaxSweepTime() const;
  void OnCountChanged(int64_t count);
  void OnSweepClick();
  void OnSwept(const BaseServiceResponse& response);

  int64_t _maxVitPower = 0;
  int64_t _perVitConsume = 0;
  int64_t _maxTicket = 0;
  int64_t _perTicketConsume = 0;
  Ref<BaseSliderComponent> _slider;
  Ref<engine::Text> _orders;
  Ref<engine::Text> _tickets;
  Ref<engine::Button> _sweepBtn;
  Ref<engine::Text> _cost;
};
REGISTER_WINDOW(PveCitySweepSelectUIMediator);

void PveCitySweepSelectUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_sweep").Size(720, 0).Sample([] {
    return PveCitySweepSelectParameter{ConfigRefer::CityPveMainConfig().Rows()[0]->InternalId};
  });
  Pane card = window.Card();
  card.Figure("id_military_orders", BIND(_orders, "p_value_military_orders"), "sp_icon_military_orders");
  card.Figure("id_plunder_tickets", BIND(_tickets, "p_value_tickets"), "sp_icon_plunder_ticket");
  window.Card().Part(BIND(_slider, "p_group_slider"));
  window.Foot()
      .Button(BIND(_sweepBtn, "p_btn_sweep"), "id_uppercase_sweep", &Self::OnSweepClick)
      .Detail("sp_icon_military_orders", BIND(_cost, "p_value_sweep"));
}

void PveCitySweepSelectUIMediator::OnOpen(const PveCitySweepSelectParameter& given) {
  const auto* level = ConfigRefer::CityPveMainConfig().Find(given.internalId);
  const auto& user = ModuleRefer::PlayerModule().UserInfoExt();
  if (level == nullptr || !user) {
    CloseSelf();
    return;
  }
  _perVitConsume = level->StaminaCost;
  _perTicketConsume = level->GetTicketCost();
  _maxVitPower = user->MilitaryOrders();
  _maxTicket = DBRefer::PackageDatabase().GetUserItemCount(level->GetTicketId());
  _slider->Setup(1, MaxSweepTime(), 1);
  OnCountChanged(_slider->CurCount());
  Listen().On(_slider->valueChanged, &Self::OnCountChanged);
  Listen().Success<ExpeditionSweepParameter>(&Self::OnSwept);
}

/// What costs nothing sets no limit.
int64_t PveCitySweepSelectUIMediator::MaxSweepTime() const {
  constexpr int64_t kMost = 99;
  const auto times = [](int64_t owned, int64_t each) { return each > 0 ? owned / each : kMost; };
  return std::min(times(_maxVitPower, _perVitConsume), times(_maxTicket, _perTicketConsume));
}

void PveCitySweepSelectUIMediator::OnCountChanged(int64_t count) {
  _orders->SetText(AmountFormat::Short(count * _perVitConsume) + "/" + AmountFormat::Short(_maxVitPower));
  _tickets->SetText(AmountFormat::Short(count * _perTicketConsume) + "/" + AmountFormat::Short(_maxTicket));
  _cost->SetText(AmountFormat::Short(count * _perVitConsume));
  SetGray(_sweepBtn, count <= 0);
}

void PveCitySweepSelectUIMediator::OnSweepClick() {
  if (_slider->CurCount() > 0) {
    SendRequest(ExpeditionSweepParameter(Given().internalId, _slider->CurCount()));
  }
}

void PveCitySweepSelectUIMediator::OnSwept(const BaseServiceResponse& response) {
  Open<PveCitySweepResultUIMediator>({response.payload});
  CloseSelf();
}

// ---- The result ----

struct SweepRewardItems {
  int32_t Round = 0;
  std::vector<IconOf::Data> icons;
};

class OneSweepResultItem : public Part<SweepRewardItems> {
 public:
  using Self = OneSweepResultItem;
  static void Describe(WindowDescription<Self>& part) {
    Pane row = part.CardRow().Size(0, 164);
    row.Text(BIND(_title, "p_text_round")).Bold().Size(120, 0);
    row.Repeat<BaseIcon>(BIND(_icons, "p_rewards")).Sideways().AlignLeft().Spacing(30).Size(0, 92);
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

class PveCitySweepResultUIMediator : public Window<SweepRewardParameter> {
 public:
  using Self = PveCitySweepResultUIMediator;
  static void Describe(WindowDescription<Self>& window) {
    window.Popup("id_uppercase_rewards").Size(820, 620).Sample([] {
      const auto both = [](int32_t goodsId, int64_t count) {
        const Json goods = Json::Object({{std::to_string(goodsId), count}});
        return Json::Object({{"1", goods}, {"2", goods}});
      };
      return SweepRewardParameter{
          Json::Object({{"reward", both(ConfigRefer::ResourceMainConfig().s2i(ResourceConstant::GOLD), 1400)},
                        {"drop", both(ConfigRefer::ItemlistConfig().s2i("item_plunder_ticket"), 2)}})};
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
  std::vector<SweepRewardItems> rounds;
  for (const Json::Member& reward : given.payload["reward"].Members()) {
    SweepRewardItems& round = rounds.emplace_back();
    round.Round = static_cast<int32_t>(rounds.size());
    for (const Json& goods : {reward.value, given.payload["drop"][reward.Key()]}) {
      for (const auto& [id, count] : JsonColumn::Numbered<int32_t, int64_t>(goods)) {
        round.icons.push_back(IconOf::Named(IconOf::Goods(id, count)));
      }
    }
  }
  _rounds->SetItems(rounds);
}
