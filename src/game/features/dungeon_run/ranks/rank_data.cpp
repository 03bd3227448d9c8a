// Reads the answer to "BeastDungeon:GetRankList".
#include "game/features/dungeon_run/ranks/rank_data.h"

#include <algorithm>
#include <tuple>

#include "base/unicode.h"
#include "framework/core/data_utils.h"
#include "game/base/module_refer.h"
#include "game/features/dungeon/beast_dungeon_module.h"

void BeastDungeonRankItemBeastData::ReadJson(const Json& token) {
  uid = token["uid"].AsLong();
  i_beast = token["i_beast"].AsInt();
  rank = token["rank"].AsInt();
  star = token["star"].AsInt();
}

BeastDungeonRankItemData::BeastDungeonRankItemData(const Json& item)
    : uid(item["uid"].AsLong()),
      kid(item["kid"].AsLong()),
      tag(item["tag"].AsText()),
      portrait(item["portrait"].AsText()),
      icon(item["icon"].AsText()),
      rank(item["rank"].AsInt()),
      score(item["score"].AsLong()) {
  if (item["name"].IsText()) {
    name = item["name"].AsText();
  }
  for (const Json& id : item["squad"].Items()) {
    squad.push_back(id.AsInt());
  }
  if (item["beast"].IsObject()) {
    beast = DataUtils::ToObject<decltype(beast)>(item["beast"]);
  }
}

BeastDungeonRankData::BeastDungeonRankData(const Json& answer) {
  if (answer["ranks"].IsArray()) {
    ranks.emplace();
    for (const Json& item : answer["ranks"].Items()) {
      if (item.IsObject()) {
        ranks->emplace_back(item);
      }
    }
  }
  if (answer["mine"].IsObject()) {
    mine = BeastDungeonRankItemData(answer["mine"]);
  } else {
    const DungeonEntryInfo& known = ModuleRefer::BeastDungeonModule().entryInfo;
    mine.rank = static_cast<int32_t>(known.rank);
    mine.score = known.score;
  }
}

void BeastDungeonRankData::Sort() {
  if (!ranks) {
    return;
  }
  std::ranges::stable_sort(*ranks, [](const BeastDungeonRankItemData& a, const BeastDungeonRankItemData& b) {
    return std::tuple(a.rank, -a.score, a.name.has_value()) <
               std::tuple(b.rank, -b.score, b.name.has_value()) ||
           (std::tuple(a.rank, a.score) == std::tuple(b.rank, b.score) && a.name && b.name &&
            ToUtf16(*a.name) < ToUtf16(*b.name));
  });
}
