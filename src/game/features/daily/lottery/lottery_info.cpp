// Reads the lottery's state.
#include "game/features/daily/lottery/lottery_info.h"

#include "framework/core/data_utils.h"
#include "framework/core/server_time.h"

// Turns the server's JSON into the lottery's structs, and measures its dates against server time.
// An operation's answer holds a whole info payload, which in turn reads its pool, its draws and
// its free rewards.
void RaffleRecord::ReadJson(const Json& token) {
  index = token["index"].AsInt();
  i_main = token["i_main"].AsInt();
}

void FreeReward::ReadJson(const Json& token) {
  const Json& topUp = token["buy_diamond"];
  buy_diamond = {topUp["diamond"].AsInt(), topUp["amount"].AsInt(), topUp["num"].AsInt()};
  // Without the object the pointer is not set, and a null one counts as neither available nor
  // done.
  if (const Json& daily = token["daily_reward"]; daily.IsObject()) {
    daily_reward = std::make_shared<DailyReward>(daily["data"].AsText(), daily["state"].AsInt());
  }
}

void DiyLotteryInfoPayload::ReadJson(const Json& token) {
  i_group = token["i_group"].AsInt();
  start_time = token["start_time"].AsLong();
  end_time = token["end_time"].AsLong();
  // A missing list leaves the pool as it was, which is empty in a fresh payload.
  if (token.Has("main_list")) {
    main_list = DataUtils::ToObject<std::vector<int32_t>>(token["main_list"]);
  }
  if (token.Has("open_list")) {
    open_list = DataUtils::ToObject<std::vector<RaffleRecord>>(token["open_list"]);
  }
  rolling_index = token["rolling_index"].AsInt();
  free_reward.ReadJson(token["free_reward"]);
}

bool DiyLotteryInfoPayload::IsValidTime() const {
  const int64_t now = ServerTime::Now();
  // Both ends are excluded: from 100 to 200, the times 101 to 199 are valid.
  return start_time < now && now < end_time;
}

int64_t DiyLotteryInfoPayload::GetLeftTime() const {
  return end_time - ServerTime::Now();
}

void OpenPayload::ReadJson(const Json& token) {
  reward = token["reward"].IsObject() ? DataUtils::ToObject<Amounts>(token["reward"]) : Amounts();
  info = DataUtils::ToObject<std::shared_ptr<DiyLotteryInfoPayload>>(token["info"]);
}
