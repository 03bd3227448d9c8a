// Rows of "user_quest" and "chapter_quest_group". A quest's Param is the number that it asks for.
#include "server/quests.h"

#include <algorithm>
#include <string>
#include <vector>

#include "server/call.h"
#include "server/estate.h"

namespace server {
namespace {

enum Status { Active = 0, Complete = 1, Claimed = 2 };

Quests QuestsOf(Call& call) {
  return Quests(call.kingdom, *call.player);
}

void CollectReward(Call& call) {
  if (!QuestsOf(call).Claim(call.Long("i_quest"))) {
    call.Fail(5, "This quest isn't finished.");
  }
}

void CollectChapterReward(Call& call) {
  if (!QuestsOf(call).ClaimChapter()) {
    call.Fail(5, "This chapter isn't finished.");
  }
}

const Operations kOperations({{"Quest:CollectUserQuestReward", &CollectReward},
                              {"ChapterQuest:CollectQuestReward", &CollectReward},
                              {"ChapterQuest:CollectChapterReward", &CollectChapterReward}});

}  // namespace

const Json& Quests::RowOf(int64_t quest) {
  const Json& main = _kingdom.Row("quest_main", quest);
  return main.IsNull() ? _kingdom.Row("chapter_quest_main", quest) : main;
}

void Quests::Begin() {
  const auto add = [this](const Json& quest, int64_t chain) {
    _player.records.Set("user_quest", Json::Object({{"uid", _player.uid}, {"i_quest", quest["InternalId"]}}),
                        Json::Object({{"chain", chain},
                                      {"type", quest["Type"]},
                                      {"show_complete_num", 0},
                                      {"show_need_total_num", quest["Param"].AsLong(1)},
                                      {"status", static_cast<int>(Active)}}));
  };
  for (const Json& quest : _kingdom.Table("quest_main")) {
    add(quest, quest["Chain"].AsLong());
  }
  for (const Json& quest : _kingdom.Table("chapter_quest_main")) {
    add(quest, 0);
  }
  if (const auto& chapters = _kingdom.Table("chapter_quest_group"); !chapters.empty()) {
    _player.records.Set(
        "chapter_quest_group", Owner(),
        Json::Object(
            {{"i_chapter_quest_group", chapters.front()["InternalId"]}, {"complete_num", 0}, {"status", 0}}));
  }
  LookAtBuildings();
}

void Quests::Progress(const Json& quest, int64_t done) {
  const int64_t needed = quest["show_need_total_num"].AsLong();
  if (quest["status"].AsInt() == Active && done != quest["show_complete_num"].AsLong()) {
    const Json keys = Json::Object({{"uid", _player.uid}, {"i_quest", quest["i_quest"]}});
    _player.records.Set("user_quest", keys,
                        Json::Object({{"show_complete_num", std::min(done, needed)},
                                      {"status", static_cast<int>(done >= needed ? Complete : Active)}}));
  }
}

void Quests::Count(std::string_view type, int64_t amount) {
  for (const Json* row : _player.records.All("user_quest", Json::Object({{"type", type}}))) {
    const Json quest = *row;
    Progress(quest, quest["show_complete_num"].AsLong() + amount);
  }
}

void Quests::LookAtBuildings() {
  Estate estate(_kingdom, _player);
  for (const Json* row : _player.records.All("user_quest", Json::Object({{"type", "building"}}))) {
    const Json quest = *row;
    const Json& way = _kingdom.Row("goto", RowOf(quest["i_quest"].AsLong())["GotoIdNew"].AsLong());
    Progress(quest, estate.Building(estate.SlotOf(way["Param"].Text()))["level"].AsLong());
  }
}

bool Quests::Claim(int64_t quest) {
  const Json keys = Json::Object({{"uid", _player.uid}, {"i_quest", quest}});
  const Json row = _player.records.Find("user_quest", keys);
  if (row["status"].AsInt() != Complete) {
    return false;
  }
  const Json& config = RowOf(quest);
  Estate estate(_kingdom, _player);
  for (const Json::Member& item : config["RewardItem"].Members()) {
    estate.AddItem(std::stoll(std::string(item.Key())), item.value.AsLong());
  }
  for (const Json::Member& resource : config["RewardResource"].Members()) {
    estate.AddResource(std::stoll(std::string(resource.Key())), resource.value.AsLong());
  }
  if (row["chain"].AsInt() != 0) {
    _player.records.Remove("user_quest", keys);
    return true;
  }
  estate.AddResource(_kingdom.Row("resource_main", "resource_gold")["InternalId"].AsLong(),
                     config["RewardGold"].AsLong());
  _player.records.Set("user_quest", keys, Json::Object({{"status", static_cast<int>(Claimed)}}));
  const auto quests = _player.records.All("user_quest", Json::Object({{"chain", 0}}));
  if (std::ranges::all_of(quests, [](const Json* one) { return (*one)["status"].AsInt() == Claimed; })) {
    _player.records.Set("chapter_quest_group", Owner(),
                        Json::Object({{"status", static_cast<int>(Complete)}}));
  }
  return true;
}

bool Quests::ClaimChapter() {
  const Json row = _player.records.Find("chapter_quest_group", Owner());
  if (row["status"].AsInt() != Complete) {
    return false;
  }
  const Json& chapter = _kingdom.Row("chapter_quest_group", row["i_chapter_quest_group"].AsLong());
  Estate estate(_kingdom, _player);
  for (const Json& item : chapter["RewardItem"].Items()) {
    estate.AddItem(item["i_id"].AsLong(), item["num"].AsLong());
  }
  for (const Json& resource : chapter["RewardResource"].Items()) {
    estate.AddResource(resource["i_id"].AsLong(), resource["num"].AsLong());
  }
  _player.records.Set("chapter_quest_group", Owner(), Json::Object({{"status", static_cast<int>(Claimed)}}));
  return true;
}

}  // namespace server
