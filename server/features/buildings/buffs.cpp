// City buffs: items start them, one of each group runs at a time, and the peace shield is one of them.
#include "server/db/city.h"
#include "server/db/city_ext.h"
#include "server/features/buildings/buildings.h"
#include "server/features/daily/month_card.h"
#include "server/features/economy/benefits.h"
#include "server/features/hud/jobs.h"
#include "server/features/inventory/items.h"
#include "server/features/march/marches.h"
#include "server/features/military/rallies.h"
#include "server/features/neighbours/neighbours.h"
#include "server/features/player/vip.h"
#include "server/op/city_buff.h"
#include "server/op/item.h"
#include "server/rules/operation.h"
#include "server/table/city_buff_group.h"
#include "server/table/city_buff_main.h"

namespace server {
namespace {

/// Groups whose job the city's row names too, since others see that row.
struct ShownGroup {
  // Compared with the Id of the buff's row in city_buff_group, so it has to match that text
  // exactly.
  std::string_view group;
  // Holds the id of the group's running job, and goes back to 0 when EndBuff sees that job go.
  int64_t db::City::*job;
};
constexpr ShownGroup PeaceShield{"city_buff_group_peace_shield", &db::City::peace_shield_job_id};
constexpr ShownGroup AntiScout{"city_buff_group_antiscout", &db::City::anti_scout_job_id};

/// A rally's members are on the attack from the moment at which they join it. The client works out the same.
bool IsOnTheAttack(Call& call, const db::March& march) {
  // Outside a rally, a march counts only while it is on its way to something hostile. One in
  // another state, such as going home, doesn't stand in the way of a shield.
  if (march.type != MarchType::rally) {
    return march.state == MarchState::marching && RulesOf(march).isHostile;
  }
  // A march whose rally can't be found doesn't count as an attack.
  const auto* rally = call.Find<db::Rally>(march.kid, march.owner_alliance_id, march.rally_id);
  return rally && IsHostile(*rally) && march.state != MarchState::goHome;
}

void RequirePeace(Call& call) {
  Require(std::ranges::none_of(OwnMarches(call),
                               [&](const db::March* march) { return IsOnTheAttack(call, *march); }),
          "Your troops are on the attack or in a rally.");
  // A cooldown that ends at this very moment has passed.
  Require(call.Get<db::City>(call.uid).peace_shield_cd_time <= call.Now(), refusal::NotReady);
}

// Builds the list anew from city_buff. Entries stay there after their job has gone, so a buff
// counts only while its job can still be found. EndBuff relies on this, as it removes no entry.
void SumUpBuffs(Call& call) {
  std::vector<Benefit> benefits;
  for (const auto& [group, buff] : call.Get<db::CityExt>(call.uid).city_buff) {
    if (call.Find<db::UserJob>(call.uid, buff.job_id)) {
      for (const auto& [benefit, value] : Row<table::CityBuffMain>(buff.i_city_buff).Benefit) {
        benefits.push_back({benefit, value});
      }
    }
  }
  SetBenefits(call, "city_buff", benefits);
}

// The group's old job is cancelled first, because the entry that leads to it is overwritten
// further down.
void StartBuff(Call& call, const table::CityBuffMain& buff, int64_t seconds,
               const Json& trace = Json::Object()) {
  if (const auto* replaced = call.Find<db::UserJob>(
          call.uid, call.Get<db::CityExt>(call.uid).city_buff.Get(buff.Group).job_id)) {
    CancelJob(call, *replaced);
  }
  const int64_t job = StartJob(call, JobKind::CityBuff, seconds, trace);
  call.Own<db::CityExt>().city_buff[buff.Group] = {buff.InternalId, job};
  // Other groups than these two leave the city's row as it is.
  for (const ShownGroup& shown : {PeaceShield, AntiScout}) {
    if (Row<table::CityBuffGroup>(buff.Group).Id == shown.group) {
      call.Own<db::City>().*shown.job = job;
    }
  }
  SumUpBuffs(call);
}

void UseBuffItem(Call& call, const ItemUse& use) {
  const auto& buff = Row<table::CityBuffMain>(use.item.Para1);
  RequireCount(use.in.amount, 1);
  Require(buff.VipLevel <= ActiveVipLevel(call), refusal::Locked);
  // The shield's extra conditions are tested here and not in StartBuff, so a beginner's shield is
  // given without them.
  if (Row<table::CityBuffGroup>(buff.Group).Id == PeaceShield.group) {
    RequirePeace(call);
  }
  StartBuff(call, buff, use.Value());
}

// Jobs of other kinds arrive here too, hence the first test.
void EndBuff(Call& call, const db::UserJob& job) {
  if (KindOf(job) != JobKind::CityBuff) {
    return;
  }
  for (const ShownGroup& shown : {PeaceShield, AntiScout}) {
    // Comparing job ids keeps the end of an older buff from clearing a column that already names a
    // newer job.
    if (call.Get<db::City>(call.uid).*shown.job == job.job_id) {
      call.Own<db::City>().*shown.job = 0;
    }
  }
  SumUpBuffs(call);
}

/// The trace tells the client that the stronghold's growth will end this shield.
void ShieldBeginner(Call& call, Account account) {
  if (account == Account::New && !IsNeighbour(call, call.uid)) {
    StartBuff(call, Row<table::CityBuffMain>("buff_peace_shield_72h"), 3 * Day,
              Json::Object({{"fresher", true}}));
  }
}

void EndBeginnersShield(Call& call, const Deed&) {
  const auto* shield = call.Find<db::UserJob>(call.uid, call.Get<db::City>(call.uid).peace_shield_job_id);
  // A shield from an item starts with an empty trace, so the stronghold's growth doesn't end it.
  if (shield && shield->trace["fresher"].AsBool() &&
      StrongholdLevel(call) > WholeConstant("new_player_protect_max_level")) {
    CancelJob(call, *shield);
  }
}

const OnItemUse useBuffItem("city_buff", &UseBuffItem);
const OnJobGone endBuff(&EndBuff);
const OnNewPlayer shieldBeginner(&ShieldBeginner);
const OnDeed endBeginnersShield(deed::Built, &EndBeginnersShield);

}  // namespace

OPERATION(CityBuff, SetBuff) {
  Require(HasMonthCard(call), refusal::Locked);
  std::set<int64_t> groups;
  for (const int64_t item : in.item_list) {
    const auto& buff = Row<table::CityBuffMain>(Row<table::Itemlist>(item).Para1);
    // The insertion fails for a group that is in the set already, so two items of one group are
    // refused.
    Require(groups.insert(buff.Group).second, refusal::BadArgument);
  }
  call.Own<db::CityExt>().city_buff_setting = in.item_list;
}

OPERATION(CityBuff, UseBuff) {
  Require(HasMonthCard(call), refusal::Locked);
  Require(!in.item_list.empty() || !in.shop_list.empty(), refusal::BadArgument);
  for (const int64_t item : in.item_list) {
    // Items go through the ordinary item operation, one for each entry, instead of starting the
    // buff directly.
    call.Run(op::ItemUseItem{.i_item = item, .amount = 1});
  }
  for (const int64_t offer : in.shop_list) {
    call.Run(op::ItemBuyAndUseGoods{.i_shop = offer, .amount = 1});
  }
}

}  // namespace server
