// Reads the prize pool's payloads.
#include "game/features/shop/prize_pool/prize_pool_data.h"

#include <cmath>

#include "data/config/activity.h"
#include "data/db/row_time.h"

// Turns server JSON into the prize pool's plain structs and derives the two values that the
// windows don't get ready-made: the time left and the percentage for the present phase. The
// percentage comes from the config row that the payload's group names, so it depends on both the
// status and the table.
void IapPrizePoolGetInfoData::ReadJson(const Json& token) {
  config = {token["config"]["group"].AsInt(), token["config"]["isPause"].AsInt()};
  status = token["status"].AsText();
  endAt = token["endAt"].AsLong();
  contributeInfo = {token["contributeInfo"]["contribution"].AsLong(),
                    token["contributeInfo"]["jackpot"].AsLong()};
  myContribution = token["myContribution"].AsLong();
  myReward = token["myReward"].AsLong();
}

int64_t IapPrizePoolGetInfoData::RemainTime() const {
  return RowTime::Until(endAt);
}

/// Single precision keeps 0.07 from being rounded up to 8.
std::string IapPrizePoolGetInfoData::ExtraRewardPercent() const {
  const auto* rules = ConfigRefer::ActivityCycleDiamondConfig().Find(config.group);
  const double proportion = rules == nullptr        ? 0
                            : status == STATUS_OPEN ? rules->OpenProportionThis
                            : IsEnding()            ? rules->EndingProportion
                                                    : 0;
  // Fractions go up to the next whole percent: a proportion of 0.125 gives 12.5 and then "13". A
  // missing row or another status gives "0".
  return std::to_string(std::lround(std::ceil(static_cast<float>(proportion * 100))));
}

void IapPrizePoolRewardData::ReadJson(const Json& token) {
  const auto& rewards = token["reward"].Members();
  // Only the first entry counts. An empty reward becomes 0, which the module answers with a toast
  // instead of the claim window.
  Diamond = rewards.empty() ? 0 : rewards.begin()->value.AsLong();
}

void IapPrizePoolLogItemData::ReadJson(const Json& token) {
  time = token["time"].AsLong();
  jackpot = token["jackpot"].AsLong();
  contribution = token["contribution"].AsLong();
  myContribution = token["myContribution"].AsLong();
  reward = token["reward"].AsLong();
}
