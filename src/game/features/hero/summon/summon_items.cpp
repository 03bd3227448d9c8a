// Prices, times and results of summoning.
#include "game/features/hero/summon/summon_items.h"

#include "base/parse_number.h"
#include "data/config/hero_recruit.h"
#include "data/config/items.h"
#include "data/config/resources.h"
#include "data/db/hero_parliament.h"
#include "data/db/package.h"
#include "data/db/row_time.h"
#include "framework/core/n_logger.h"
#include "framework/core/server_time.h"
#include "game/base/item_constant.h"
#include "game/base/module_refer.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/features/hero/backpack/hero_items.h"
#include "game/features/hero/hero_module.h"
#include "game/features/player/player_module.h"
#include "util/localization/i18n.h"

namespace {

// Turns table rows, database rows and the server's answers into what the summon windows show. A
// pool works out from its row, its period and the player's counters whether it is open, when it is
// free and how far off the bonus is. HeroicPayload_Summon::From reads an answer, and
// CreateSummonItemData makes a card's content out of each gain. A price carries its pool as user
// data, so that Summon can get the pool back from the clicked button and check the cost anew.
constexpr int32_t SummonsForBonus = 10;

// Null when the player has no such row; both callers then go on as if nothing had been summoned or
// were free.
std::shared_ptr<HeroParliamentDatabaseCell> OwnCouncil() {
  return DBRefer::HeroParliamentDatabase().FindCell(ModuleRefer::PlayerModule().Uid());
}

// The keys are item ids written as text: {"1001": 5} becomes 5 of item 1001. If an id comes twice,
// the later amount replaces the earlier one.
HeroicPayload_Summon::Gains GainsFrom(const Json& json) {
  HeroicPayload_Summon::Gains gains;
  for (const Json::Member& member : json.Members()) {
    gains[ParseInt(member.Key())] = member.value.AsLong();
  }
  return gains;
}

}  // namespace

std::vector<HeroicSummonItemInfo> HeroicSummonItemInfo::ListFrom(const Json& list) {
  std::vector<HeroicSummonItemInfo> pools;
  for (const Json& pool : list.Items()) {
    pools.push_back({.id = pool["id"].AsInt(),
                     .startAt = pool["startAt"].AsLong(),
                     .endAt = pool["endAt"].AsLong(),
                     .nextStartAt = pool["nextStartAt"].AsLong(),
                     .nextEndAt = pool["nextEndAt"].AsLong()});
  }
  return pools;
}

bool HeroicSummonItemData::IsPeriod() const {
  return ConfigCell.PeriodType != HeroRecruitConfigCell::NORMAL;
}

bool HeroicSummonItemData::IsValid() const {
  const int64_t now = ServerTime::Now();
  // Both ends belong to the period: from 100 to 200 the pool is open at 100 and at 200, and closed
  // at 201. A pool with a period counts as closed until its info has come.
  return !IsPeriod() || (_info && _info->startAt <= now && now <= _info->endAt);
}

int64_t HeroicSummonItemData::RemainTime() const {
  // Only means something once the info is there, since EndAt gives 0 without it.
  return RowTime::Until(EndAt());
}

bool HeroicSummonItemData::CanFree() const {
  // The column holds the wait between two free summons, so a value above 0 also says that there
  // are any.
  return ConfigCell.CanFree > 0;
}

int64_t HeroicSummonItemData::FreeCd() const {
  const auto council = CanFree() ? OwnCouncil() : nullptr;
  if (!council) {
    return NeverFree;
  }
  const auto times = council->FreeSummonTime();
  // Without recorded times the wait counts from 0. The sum is then just the wait itself, a moment
  // long past, and the summon is free.
  const int64_t last = times ? times->Get(ConfigCell.InternalId) : 0;
  return RowTime::Until(last + ConfigCell.CanFree);
}

const std::vector<std::shared_ptr<BaseIcon::HeroIconData>>& HeroicSummonItemData::RewardItems() {
  // Built at the first call and kept; the reference stays good as long as the pool lives.
  if (_rewardItems.empty()) {
    for (const int32_t item : ConfigCell.RewardDisplay) {
      _rewardItems.push_back(std::make_shared<BaseIcon::HeroIconData>(item));
    }
  }
  return _rewardItems;
}

bool HeroicSummonItemData::HasExtraReward() const {
  return !ConfigCell.TenTimesGetItem.empty();
}

int32_t HeroicSummonItemData::RewardNeedTimes() const {
  const auto council = OwnCouncil();
  const auto times = council ? council->SummonTimes() : nullptr;
  // Never 0: after 7 summons 3 are left, and after 10 it is 10 again, as it is for a player
  // without a record.
  return SummonsForBonus - (times ? times->Get(ConfigCell.InternalId) : 0) % SummonsForBonus;
}

std::shared_ptr<const HeroicPayload_Summon> HeroicPayload_Summon::From(const Json& payload) {
  if (!payload.IsObject()) {
    NLogger::Error(payload.IsNull() ? "OnSummonHeroResponse: response invalid:"
                                    : "OnSummonHeroResponse: payload not JObject");
    return nullptr;
  }
  const auto result = std::make_shared<HeroicPayload_Summon>();
  for (const Json& gain : payload["gain_items"].Items()) {
    result->gain_items.push_back(GainsFrom(gain));
  }
  // An answer without gains is refused as a whole, so whoever gets a result can count on at least
  // one entry. An entry may itself be empty, though; CreateSummonItemData gives null for it.
  if (result->gain_items.empty()) {
    NLogger::Error("OnSummonHeroResponse: gain_items IsNullOrEmpty");
    return nullptr;
  }
  // Optional: when it is missing the map stays empty, which the result window reads as no bonus
  // this time.
  if (payload["ten_times_reward"].IsObject()) {
    result->ten_times_reward = GainsFrom(payload["ten_times_reward"]);
  }
  result->next_reward_times = payload["next_reward_times"].AsInt();
  return result;
}

namespace HeroicSummonDataUtils {

std::shared_ptr<Price> CreateSummonCostData(const std::shared_ptr<HeroicSummonItemData>& data,
                                            HeroicSummonTimesType timesType, bool isAgain,
                                            const SummonAction& onSummon) {
  if (!data) {
    NLogger::Error("CreateSummonCostData summon item data is null.");
    return nullptr;
  }
  const HeroRecruitConfigCell& pool = data->ConfigCell;
  const bool isResource = pool.CostType() == HeroicSummonCostType::Resource;
  // Resources and items are the two known ways to pay. Anything else gives null, and the windows
  // hide the button.
  if (!isResource && pool.CostType() != HeroicSummonCostType::Item) {
    NLogger::Error("CreateSummonCostData unknown cell.Type:{0}", pool.Type);
    return nullptr;
  }
  const bool isTenTimes = timesType == HeroicSummonTimesType::TenTimes;
  const auto& cost = isResource   ? (isTenTimes ? pool.TenTimeResourceCost : pool.OneTimeResourceCost)
                     : isTenTimes ? pool.TenTimeItemCost
                                  : pool.OneTimeItemCost;
  const auto price = std::make_shared<Price>();
  price->text = Utils::I18N(isAgain      ? "hero_summon_again_button"
                            : isTenTimes ? "hero_summon_ten_button"
                                         : "hero_summon_button");
  // A pool without a cost entry still gets a price with text and action, only without icon and
  // amount. Of several entries just the first is looked at.
  if (!cost.empty()) {
    const auto& [id, amount] = cost.front();
    int64_t owned = 0;
    if (isResource) {
      const auto* resource = ConfigRefer::ResourceMainConfig().Find(id);
      price->icon = resource ? resource->Icon : "";
      owned = ModuleRefer::ResourceModule().GetResourceAmount(id);
    } else {
      const auto* item = ConfigRefer::ItemlistConfig().Find(id);
      price->icon = item ? item->ImageCentral : "";
      owned = DBRefer::PackageDatabase().GetUserItemCount(id);
    }
    price->cost = amount;
    // Exactly enough will do: 5 owned for a cost of 5 isn't a lack, 4 is.
    price->lack = owned < amount;
  }
  // Stored as a shared_ptr to the pool. PoolOf must ask for exactly this type, or its any_cast
  // finds nothing.
  price->userdata = data;
  price->onClick = onSummon;
  return price;
}

std::shared_ptr<Price> CreateFreeSummonData(const std::shared_ptr<HeroicSummonItemData>& data,
                                            const SummonAction& onSummon) {
  // Made like the price of a single summon, so it is null for the same pools.
  const auto price = CreateSummonCostData(data, HeroicSummonTimesType::Once, false, onSummon);
  if (price) {
    price->isFree = true;
  }
  return price;
}

std::shared_ptr<HeroicSummonItemData> PoolOf(const Price& data) {
  // The pointer form of any_cast gives null for a missing or different type where the other form
  // would throw.
  const auto* pool = std::any_cast<std::shared_ptr<HeroicSummonItemData>>(&data.userdata);
  return pool ? *pool : nullptr;
}

std::shared_ptr<HeroicSummonResultItemData> CreateSummonItemData(const HeroicPayload_Summon::Gains& gain) {
  return gain.empty() ? nullptr : CreateSummonItemData(gain.front().first, gain.front().second);
}

// Null when the item, its icon or the hero's row is missing; the views then leave that card out.
std::shared_ptr<HeroicSummonResultItemData> CreateSummonItemData(int32_t id, int64_t count) {
  const auto* item = ConfigRefer::ItemlistConfig().Find(id);
  if (!item) {
    NLogger::Error("ItemlistConfig NOT FOUND for id:{0}", id);
    return nullptr;
  }
  const auto icon = BaseIconDataUtils::CreateItemIconData(id, count, true, true);
  if (!icon) {
    NLogger::Error("CreateIconData is null for id:{0}", id);
    return nullptr;
  }
  const auto result = std::make_shared<HeroicSummonResultItemData>();
  result->IconData = icon;
  if (item->Type == ItemType::HERO_CHIP) {
    result->type = HeroicSummonResultItemType::Chip;
  } else if (item->Type == ItemType::HERO) {
    // For a hero item Para1 is the id of a row in HeroMainConfig, and the hero is the Group of
    // that row.
    const auto* level = ConfigRefer::HeroMainConfig().Find(item->Para1);
    if (!level) {
      NLogger::Error("HeroMainConfig NOT FOUND:{0}", item->Para1);
      return nullptr;
    }
    result->type = HeroicSummonResultItemType::Hero;
    result->heroData = std::make_shared<HeroicItemData>(level->Group);
  }
  return result;
}

void Summon(const Price& data, engine::RectTransform& rect, bool isTenTimes) {
  using Times = HeroicSummonTimesType;
  const auto pool = PoolOf(data);
  // Worked out again because the player's goods may have changed since the button was fed. Only
  // lack is read from it, so the text and the empty action don't matter.
  const auto price =  // as of now
      pool ? CreateSummonCostData(pool, isTenTimes ? Times::TenTimes : Times::Once, false, {}) : nullptr;
  // Only a known lack stops the summon here. A price also proves that pool isn't null, which the
  // dereference needs.
  if (price && price->lack) {
    ModuleRefer::HeroModule().ShowSummonLack(*pool);
  } else {
    ModuleRefer::HeroModule().SummonHero(pool, isTenTimes, &rect);
  }
}

}  // namespace HeroicSummonDataUtils
