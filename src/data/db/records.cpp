/*
 * Fills plain records from JSON columns. Each ReadJson names its keys one by one, and for nearly
 * all of them the Read template overwrites the field only when the key is there with a value, so a
 * field keeps what it held otherwise. The mines nest: HeroMineDBData asks for a map of
 * HeroMineData, and that for a map of HeroMineFloorData. Records that keep their day as seconds
 * pass it through ReadDate, which takes text or a number.
 */
#include "data/db/records.h"

#include <chrono>
#include <cstdio>

#include "framework/core/data_utils.h"
#include "framework/core/server_time.h"

namespace {

template <class T>
void Read(const Json& token, const char* name, T& field) {
  // Null counts as missing, so {"total": null} leaves total at 0 in a new record and at its old
  // value in one that is read again.
  if (const Json* value = token.Find(name); value && !value->IsNull()) field = DataUtils::ToObject<T>(*value);
}

/// "2021-03-04T05:06:07" as seconds since 1970; a number stands for itself.
int64_t ReadDate(const Json& value) {
  if (!value.IsText()) return value.AsLong();
  int year = 0, month = 0, day = 0, hour = 0, minute = 0, second = 0;
  const std::string text = value.AsText();
  // The separator, a T or a space, is matched but not counted, so a bare date gives 3 and stands
  // for midnight. Text with fewer numbers, or none, ends as 0.
  if (std::sscanf(text.c_str(), "%d-%d-%d%*1[T ]%d:%d:%d", &year, &month, &day, &hour, &minute, &second) < 3) return 0;
  const std::chrono::year_month_day date{std::chrono::year(year), std::chrono::month(static_cast<unsigned>(month)),
                                         std::chrono::day(static_cast<unsigned>(day))};
  // Turns away days that the calendar lacks, such as month 13 or 30 February, before they are
  // counted.
  if (!date.ok()) return 0;
  const int64_t days = std::chrono::sys_days(date).time_since_epoch().count();
  // No time zone is applied: the text is taken as UTC. Day 1 at 05:06:07 gives 86400 + 18000 + 360
  // + 7 = 104767.
  return days * 86400 + hour * 3600 + minute * 60 + second;
}

}  // namespace

void HealUnits::ReadJson(const Json& token) {
  Read(token, "total", total);
  Read(token, "healing", healing);
}

void BuffData::ReadJson(const Json& token) {
  Read(token, "i_city_buff", i_city_buff);
  Read(token, "job_id", job_id);
}

void AllianceUserTrade::ReadJson(const Json& token) {
  Read(token, "date", date);
  Read(token, "list", list);
  // Has to follow the reading of list, from which it fills the two maps.
  Prase();
}

void AllianceUserTrade::Prase() {
  // Keys go into the maps whole, prefix included. One that matches neither form stays in list
  // alone.
  for (const auto& [key, amount] : list) {
    if (key.find("item_request_weight_") != std::string::npos) userRequestMap[key] = amount;
    if (key.find("item_reponse_weight_") != std::string::npos) userReponseMap[key] = amount;
  }
}

void HeroMineFloorData::ReadJson(const Json& token) {
  Read(token, "level", level);
  Read(token, "status", status);
  Read(token, "supervisor_hero_id", supervisor_hero_id);
  Read(token, "i_hero_mine_skill", i_hero_mine_skill);
  Read(token, "skill_cd", skill_cd);
  Read(token, "skill_end_time", skill_end_time);
  Read(token, "excavate_speed", excavate_speed);
  Read(token, "transport_speed", transport_speed);
  Read(token, "gather_speed", gather_speed);
  Read(token, "unlock_end_time", unlock_end_time);
  Read(token, "benefits", benefits);
}

void HeroMineData::ReadJson(const Json& token) {
  Read(token, "gather_finish_time", gather_finish_time);
  Read(token, "resource_amt", resource_amt);
  Read(token, "gather_speed", gather_speed);
  Read(token, "manager_hero_id", manager_hero_id);
  Read(token, "benefits", benefits);
  Read(token, "floor_list", floor_list);
}

void HeroMineDBData::ReadJson(const Json& token) {
  Read(token, "last_collect_time", last_collect_time);
  Read(token, "mine_list", mine_list);
}

void DungeonActorData::ReadJson(const Json& token) {
  Read(token, "i_beast", i_beast);
  Read(token, "i_monster", i_monster);
  Read(token, "hp", hp);
  Read(token, "max_hp", max_hp);
  Read(token, "attack", attack);
  Read(token, "skill", skill);
  Read(token, "actorId", actorId);
}

void ExploreSkillInfo::ReadJson(const Json& token) {
  Read(token, "skill_id", skill_id);
  Read(token, "charge", charge);
  Read(token, "duration", duration);
  Read(token, "timestamp", timestamp);
}

void WoundedTask::ReadJson(const Json& token) {
  Read(token, "end_time", end_time);
  Read(token, "step", step);
  Read(token, "need_init", need_init);
}

void TimerQuestProperty::ReadJson(const Json& token) {
  Read(token, "start", start);
  Read(token, "end", end);
  Read(token, "i_reward_id", i_reward_id);
  Read(token, "reward_ratio", reward_ratio);
  Read(token, "param", param);
}

void SavingPot::ReadJson(const Json& token) {
  Read(token, "date", date);
  Read(token, "refresh_time", refresh_time);
  Read(token, "score", score);
  Read(token, "claim_num", claim_num);
  Read(token, "is_full", is_full);
  Read(token, "cd_time", cd_time);
}

void DailyPoint::ReadJson(const Json& token) {
  // Assigned on every read, unlike the fields that go through Read: text that is no date sets it
  // to 0.
  date = ReadDate(token["date"]);
  Read(token, "point", point);
  Read(token, "chest", chest);
}

bool DigMonster::IsYesterday() const {
  const int64_t now = ServerTime::Instance().ServerTimestampInSeconds();
  // True for any earlier day, not just the last one. With now at 200000 the day began at 172800,
  // so 172799 is over and 172800 isn't.
  return date < now - now % 86400;
}

void DigMonster::ReadJson(const Json& token) {
  date = ReadDate(token["date"]);
  Read(token, "count", count);
}

void AllianceSpeedUP::ReadJson(const Json& token) {
  Read(token, "date", date);
  Read(token, "score", score);
  Read(token, "charge_id", charge_id);
  Read(token, "settlement_num", settlement_num);
  Read(token, "receive_building", receive_building);
  Read(token, "receive_research", receive_research);
}
