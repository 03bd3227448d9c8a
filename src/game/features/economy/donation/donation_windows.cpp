// ResistanceDonationUIMediator: the alliances' ranking, and the parcels that the player can give.
#include "data/config/alliance_level.h"
#include "data/config/resources.h"
#include "data/db/rewards.h"
#include "framework/core/data_utils.h"
#include "framework/service/quiet_request.h"
#include "framework/service/successor_request.h"
#include "game/base/common_constant.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/base/resource_constant.h"
#include "game/features/daily/month_card/parameters.h"
#include "game/features/dungeon_run/parameters.h"
#include "game/features/economy/benefits/benefit_module.h"
#include "game/features/economy/donation/parameters.h"
#include "game/features/economy/donation/resistance_donation_module.h"
#include "game/features/economy/resources/parameters.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/features/hud/hud_item_collection_mediator.h"
#include "game/features/player/player_module.h"
#include "game/features/throne/leaderboards/rank_detail_cell.h"
#include "game/ui/costs/requirements.h"
#include "net/requests/resistance_donation.h"
#include "util/ui/ui_utils.h"

namespace {

// Shows the current round in two columns, the alliances' ranking and the parcels, and lets the
// player pay for a parcel with one of three resources. The module's cached record feeds both the
// window and its cells: the window redraws when a new record is announced, the cells redraw their
// limits and costs every second. A payment goes from a cell's button to the server, and the answer
// returns through OnSubsidized, which updates the cache before the views. Until the first record
// has come, the time, ranks and points stay empty and the payment buttons are disabled.
ResistanceDonationModule& Donations() {
  return ModuleRefer::ResistanceDonationModule();
}

// Nothing before the server has told of the round.

std::string TimeLeft() {
  return Donations().IsKnown() ? Utils::FormatSimpleTime(Donations().LeftTime()) : "";
}

/// Who has given nothing has no rank.
std::string RankText(const char* key, int32_t rank) {
  return Donations().IsKnown() ? Utils::I18N(key, "0", rank > 0 ? std::to_string(rank) : "-") : "";
}

std::string PointsText(int64_t points) {
  return Donations().IsKnown() ? Utils::I18N("id_points_num", "0", AmountFormat::Whole(points)) : "";
}

}  // namespace

/// A parcel, which can be paid in any of three resources.
class ResistanceDonationItemCell : public ListCell<SubsidizeDefianceConfigCell> {
 public:
  using Self = ResistanceDonationItemCell;
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnFeed(const SubsidizeDefianceConfigCell& parcel) override;
  void ShowLimit();
  void ShowCost(const Ref<engine::Text>& text, const char* resource);
  void Pay(const Ref<engine::Button>& button, const char* resource);
  void OnAmmoClick() { Pay(_button1, ResourceConstant::AMMO); }
  void OnEnergyClick() { Pay(_button2, ResourceConstant::ENERGY); }
  void OnMaterialClick() { Pay(_button3, ResourceConstant::MATERIAL); }
  int64_t TotalGold() const;

  Ref<engine::Text> _countText;
  Ref<engine::Text> _goldText;
  Ref<engine::Text> _pointsText;
  Ref<engine::SceneObject> _lock;
  Ref<engine::Text> _lockText;
  Ref<engine::SceneObject> _payments;
  Ref<engine::Button> _button1;
  Ref<engine::Button> _button2;
  Ref<engine::Button> _button3;
  Ref<engine::Text> _cost1;
  Ref<engine::Text> _cost2;
  Ref<engine::Text> _cost3;
};

class ResistanceDonationUIMediator : public Window<> {
 public:
  using Self = ResistanceDonationUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void OnShow() override;
  void OnUnCover() override { Refresh(); }
  void Refresh();
  void ShowOwnStanding();
  void OnInfo();
  void Tick();
  void OnSubsidized(const BaseServiceResponse& response);
  void ShowGetSubsidizeDefianceReward(const ResistanceDonationInfo& info);
  // The answer is handled in the module, which closes the reward window, shows the gains and asks
  // for a new record.
  void OnClaimResistanceReward() { SendRequest(ResistanceDonationGainRewardParameter(), Lockable::Screen()); }
  void OnRankingClick() { Open<ResistanceDonationAllianceRankUIMediator>(); }
  void OnRewardsClick() { Open<ResistanceDonationRewardsUIMediator>(); }
  void OnMonthCardClick() { Open<DailyMonthUIMediator>(); }

  Ref<engine::Text> _timeText;
  Ref<engine::Text> _allianceRankText;
  Ref<engine::Text> _alliancePointsText;
  Ref<TableView> _ranking;
  Ref<engine::Text> _rankingText;
  Ref<engine::Text> _pointsText;
  Ref<TableView> _parcels;
  Ref<engine::SceneObject> _monthCardHint;
  int32_t _offeredReward = 0;  // it is offered once each time the window opens
  SuccessorRequest _nextRound;
};

REGISTER_PART(ResistanceDonationItemCell);
REGISTER_WINDOW(ResistanceDonationUIMediator);

void ResistanceDonationItemCell::Describe(WindowDescription<Self>& cell) {
  Pane card = cell.Size(0, 150).Card();
  Pane gains = card.Row();
  gains.Amount("sp_icon_resource_gold", BIND(_goldText, "p_text_gold"));
  gains.Amount("sp_icon_event_points", BIND(_pointsText, "p_text_points"));
  gains.Text(BIND(_countText, "p_text_count")).AlignRight();
  Pane lock = card.Row(BIND(_lock, "p_lock"));
  lock.Image("sp_icon_lock").Size(36, 36);
  lock.Text(BIND(_lockText, "p_text_lock"));
  Pane payments = card.Row(BIND(_payments, "p_payments"));
  payments.Button(BIND(_button1, "p_btn_ammo"), "event_donations_give", &Self::OnAmmoClick)
      .Detail("sp_icon_resource_ammo", BIND(_cost1))
      .Share(1);
  payments.Button(BIND(_button2, "p_btn_energy"), "event_donations_give", &Self::OnEnergyClick)
      .Detail("sp_icon_resource_energy", BIND(_cost2))
      .Share(1);
  payments.Button(BIND(_button3, "p_btn_material"), "event_donations_give", &Self::OnMaterialClick)
      .Detail("sp_icon_resource_material", BIND(_cost3))
      .Share(1);
}

// The gold after the player's benefits, worked out anew on each call from the base amount of the
// parcel that the cell holds.
int64_t ResistanceDonationItemCell::TotalGold() const {
  return ModuleRefer::BenefitModule().GetValueInt64("calc_subsidize_defiance_get_gold", Item().GetGold);
}

void ResistanceDonationItemCell::OnFeed(const SubsidizeDefianceConfigCell& parcel) {
  // A stronghold of exactly UnlockLevel opens the parcel: with an UnlockLevel of 12, level 11 sees
  // the lock and level 12 the payments.
  const bool isLocked = ModuleRefer::PlayerModule().StrongholdLevel() < parcel.UnlockLevel;
  SetVisible(_lock, isLocked);
  SetVisible(_payments, !isLocked);
  _lockText->SetText(Utils::I18N("id_stronghold_level_unlock", "1", parcel.UnlockLevel));
  // Base and bonus are shown apart. With a base of 1000 and a total of 1200, the text is the base
  // followed by a green +200; with equal amounts the second part is left out.
  const int64_t more = TotalGold() - parcel.GetGold;
  _goldText->SetText(Utils::BigNumberString(parcel.GetGold) +
                     (more == 0 ? "" : UIUtils::Colorful("+" + Utils::BigNumberString(more), "#1F7A1FFF")));
  _pointsText->SetText(Utils::BigNumberString(parcel.GetScore));
  // The player's resources, the countdown and the donations can change while the cell stays on
  // screen, so the limit and costs are redrawn each second. The direct call after it spares the
  // cell a second with old texts.
  Listen().EverySecond(&Self::ShowLimit);
  ShowLimit();
}

void ResistanceDonationItemCell::ShowLimit() {
  const int32_t limit = Item().MaxDonationTime();
  const int32_t left = limit - Donations().DonatedTime(std::to_string(Item().InternalId));
  // A limit of 0 means that the parcel can be given without end, so it must be excluded here: left
  // is then 0 or less and would count as used up. With a limit of 3 and 3 donations, left is 0 and
  // the parcel waits for the next round.
  const bool isUsedUp = limit != 0 && left < 1;
  // The unlimited and unknown cases come first, because neither has a number worth showing. A
  // used-up parcel tells the time until the round ends, any other the donations that remain.
  _countText->SetText(
      limit == 0 || !Donations().IsKnown() ? ""
      : isUsedUp ? UIUtils::Colorful(Utils::I18N("id_refreshes_in_num", "0", TimeLeft()), "#C02020FF")
                 : UIUtils::Colorful(Utils::I18N("id_remaining_num", "0", left), "#1F7A1FFF"));
  ShowCost(_cost1, ResourceConstant::AMMO);
  ShowCost(_cost2, ResourceConstant::ENERGY);
  ShowCost(_cost3, ResourceConstant::MATERIAL);
  // A lack of resources does not disable a button, since Pay then offers to make up for it with
  // diamonds.
  for (const auto& button : {_button1, _button2, _button3}) {
    BrimGUIUtils::ButtonEnable(*button, Donations().IsKnown() && !isUsedUp);
  }
}

void ResistanceDonationItemCell::ShowCost(const Ref<engine::Text>& text, const char* resource) {
  // Owning exactly the cost is enough and stays white.
  const bool isShort = ModuleRefer::ResourceModule().GetResourceAmount(resource) < Item().CostResource;
  text->SetText(UIUtils::Colorful(AmountFormat::Whole(Item().CostResource),
                                  isShort ? ColorConstant::TEXT_RED : ColorConstant::TEXT_WHITE));
}

/// What is lacking can be bought with diamonds in the same step.
void ResistanceDonationItemCell::Pay(const Ref<engine::Button>& button, const char* resource) {
  const auto* row = ConfigRefer::ResourceMainConfig().Find(resource);
  const int64_t lacking = Item().CostResource - ModuleRefer::ResourceModule().GetResourceAmount(resource);
  // Copies the ids and the gold instead of holding on to the cell, because the offer's callback
  // may run when the cell already shows another parcel. The gold announced after the answer is
  // therefore the amount worked out at the click.
  const auto give = [parcel = Item().InternalId, id = row->InternalId, gold = TotalGold()](int64_t diamonds) {
    SendRequest(ResistanceDonationSubsidizeParameter(parcel, id, diamonds), Lockable::Screen())
        .Then(&Donations(), [gold] {  // also to a player who has left before the answer
          HudItemCollectionParameter gains;
          gains.AddResource(ResourceConstant::GOLD, gold);
          Open<HudItemCollectionMediator>(std::move(gains));
        });
  };
  // With a cost of 500 and 500 owned, lacking is 0 and the parcel is paid at once without
  // diamonds. With 300 owned, the offer below is made for the missing 200.
  if (lacking <= 0) {
    give(0);
    return;
  }
  ResourceNotEnoughParameter offer;
  offer.LocSecondryTitle = Utils::I18N("construction_build_resource_not_enough");
  offer.LocBtnText = Utils::I18N("id_uppercase_get_and_use");
  offer.AddLackResource(row->InternalId, lacking);
  // The donation is sent from here only after a confirmation, with the diamonds that the offer
  // reports. Declining sends nothing.
  offer.callback2 = [give](bool isConfirmed, int64_t diamonds) {
    if (isConfirmed) give(diamonds);
  };
  OfferWhenFree(button, std::move(offer));
}

void ResistanceDonationUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("event_donations_name");
  Pane time = window.Row();
  time.Space();
  time.Text("event_donations_round_ends_in").Fit();
  time.Text(BIND(_timeText, "p_text_time")).Bold().Fit();
  time.Space();
  auto [left, right] = window.Columns(1, 1);
  Pane alliance = left.CardRow();
  alliance.Text(BIND(_allianceRankText, "p_text_alliance_ranking")).Bold();
  alliance.Text(BIND(_alliancePointsText, "p_text_alliance_points")).AlignRight();
  left.List<RankDetailItemComponent>(BIND(_ranking, "p_table_ranking"))
      .Empty("event_donations_no_ranking")
      .Awaited();
  Pane ways = left.Foot();
  ways.Button("id_uppercase_ranking_history", &Self::OnRankingClick).Name("p_btn_ranking").Blue();
  ways.Button("id_uppercase_view_rewards", &Self::OnRewardsClick).Name("p_btn_rewards").Blue();
  Pane own = right.CardRow();
  own.Text(BIND(_rankingText, "p_text_ranking")).Bold();
  own.Text(BIND(_pointsText, "p_text_points")).AlignRight();
  right.List<ResistanceDonationItemCell>(BIND(_parcels, "p_table_parcels"));
  Pane hint = right.CardRow(BIND(_monthCardHint, "p_month_card_hint"));
  hint.Paragraph("event_donations_month_card_tip").Small();
  hint.Button("id_uppercase_view", &Self::OnMonthCardClick).Name("p_btn_month_card").Size(150, 0);
}

void ResistanceDonationUIMediator::OnOpen() {
  // Marks the guide as finished, so that ShouldStartGuide fails at later entries into the city. A
  // tutorial that is already running is left alone.
  Donations().SkipGuide();
  _offeredReward = 0;
  Listen().EverySecond(&Self::Tick);
  // The answer comes back as an event and ends in OnInfo. OnShow draws whatever record is cached
  // without waiting for it.
  Donations().AskForInfo();
}

void ResistanceDonationUIMediator::Tick() {
  _timeText->SetText(TimeLeft());
  const int32_t end = Donations().Info().end_time;
  // LeftTime is 0 both for an unknown round and in the very second of the end, so only a negative
  // value proves that a known round is over. IsDue is given the end of that round and decides
  // whether to ask in this second; without it, a request would go out with every tick until the
  // new record arrives.
  if (Donations().LeftTime() < 0 && _nextRound.IsDue(end)) {
    SendQuietly(ResistanceDonationGetInfoParameter());
  }
}

// The listeners work only while the window is shown, so Refresh has to catch up on a record that
// arrived in the meantime.
void ResistanceDonationUIMediator::OnShow() {
  ListenWhileShown().Event(EventConstant::RESISTANCE_DONATION_UPDATE, &Self::OnInfo);
  ListenWhileShown().Success<ResistanceDonationSubsidizeParameter>(&Self::OnSubsidized);
  Refresh();
}

void ResistanceDonationUIMediator::Refresh() {
  const ResistanceDonationInfo& info = Donations().Info();
  _timeText->SetText(TimeLeft());
  _allianceRankText->SetText(RankText("id_alliance_rank_num", info.my_alliance_rank));
  _alliancePointsText->SetText(PointsText(info.my_alliance_score));
  std::vector<RankComponentData> ranking;
  for (const AllianceBoardData& place : info.alliance_ranks) {
    // Each place is copied, since tag and rank are set below and the module's cached record must
    // stay as the server told it.
    const auto alliance = std::make_shared<AllianceBoardData>(place);
    const auto order = static_cast<int32_t>(ranking.size());
    alliance->tag = alliance->acronym;
    // The rank follows from the position in the list, which the server sends with the best first:
    // the first entry has order 0 and rank 1.
    alliance->rank = order + 1;
    ranking.push_back({.alliancData = alliance, .order = order});
  }
  // An empty list would say that no alliance is ranked. Before the first record nothing is set, so
  // the list goes on waiting.
  if (Donations().IsKnown()) {
    _ranking->SetItems(ranking);
  }
  // The parcels come from the configuration and can be listed before the server has answered.
  // ShowLimit keeps their buttons disabled until then.
  _parcels->SetItems(ConfigRefer::SubsidizeDefianceConfig().Rows());
  SetVisible(_monthCardHint, !DBRefer::UserMonthCardDatabase().HaveValidMonthCard());
  ShowOwnStanding();
}

// Touches only the player's own two texts, so that OnSubsidized can update them without building
// the ranking anew.
void ResistanceDonationUIMediator::ShowOwnStanding() {
  const ResistanceDonationInfo& info = Donations().Info();
  _rankingText->SetText(RankText("id_internal_ranking_num", info.my_rank));
  _pointsText->SetText(PointsText(info.my_score));
}

void ResistanceDonationUIMediator::OnInfo() {
  Refresh();
  const int32_t reward = Donations().Info().reward_id;
  // std::exchange stores the new id and returns the former one. With 0 stored and reward 7
  // waiting, 0 differs from 7 and the window opens; a second record with 7 finds 7 and opens
  // nothing. An id of 0 ends the test early and leaves the stored id as it is.
  if (reward != 0 && std::exchange(_offeredReward, reward) != reward) {
    ShowGetSubsidizeDefianceReward(Donations().Info());
  }
}

// Rank and score come from the answer, but the parcel's id only from the parameters that were
// sent. If either part is missing, the cached record stays unchanged.
void ResistanceDonationUIMediator::OnSubsidized(const BaseServiceResponse& response) {
  const auto sent = response.ParamAs<ResistanceDonationSubsidizeParameter>();
  if (!response.payload.IsObject() || !sent) {
    return;
  }
  // Has to come before the redrawing below, because ShowOwnStanding and the cells read the
  // module's cache.
  Donations().AddDonation(std::to_string(sent->i_subsidize_id), response.payload["rank"].AsInt(),
                          response.payload["score"].AsLong());
  ShowOwnStanding();
  _parcels->UpdateAllData(true);
  // Must follow AddDonation, which raises the change counter. A request sent before it would carry
  // the old counter, and its answer would be dropped.
  Donations().AskForInfo();  // the alliance has more points now, too
}

/// The reward of the last round.
void ResistanceDonationUIMediator::ShowGetSubsidizeDefianceReward(const ResistanceDonationInfo& info) {
  const auto* row = ConfigRefer::SubsidizeDefianceRankConfig().GetRankConfigCell(info.last_alliance_rank,
                                                                                 info.last_user_rank);
  // A pair of ranks without a row in the table has no rewards to list, so no window opens.
  if (row == nullptr) {
    return;
  }
  Open<BeastDungeonRankRewardUIMediator>(
      {.rank = info.reward_id,
       .desc = Utils::I18N("event_donations_rewards_claim_description", "0",
                           AmountFormat::Whole(info.last_alliance_score), "1", info.last_alliance_rank, "2",
                           info.last_user_rank),
       .rewards = row->Reward,
       .randomRewards = row->RewardCollect,
       .OnClaimClick = Weakly<int64_t>(this, &Self::OnClaimResistanceReward),
       .page = BeastDungeonRankRewardParameter::RewardPage::ResistanceDonation});
}
