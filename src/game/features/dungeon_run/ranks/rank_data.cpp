// Reads the answer to "BeastDungeon:GetRankList".
#include "game/features/dungeon_run/ranks/rank_data.h"

#include <algorithm>

#include "base/unicode.h"
#include "framework/core/data_utils.h"
#include "game/base/module_refer.h"
#include "game/features/dungeon/beast_dungeon_module.h"

namespace {

/// Whether `a` stands before `b`. A missing name comes before any other.
bool ComparerRankItemData(const BeastDungeonRankItemData& a, const BeastDungeonRankItemData& b) {
  // Rank decides first, whatever the scores: rank 2 with 10 points stands before rank 3 with 900.
  if (a.rank != b.rank) {
    return a.rank < b.rank;
  }
  if (a.score != b.score) {
    return a.score > b.score;
  }
  // Two missing names, or two equal ones, give false both ways round, as a sort's comparison must.
  // The names are compared by UTF-16 units, which can order characters beyond the basic plane
  // differently from UTF-8 bytes.
  return b.name && (!a.name || ToUtf16(*a.name) < ToUtf16(*b.name));
}

}  // namespace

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
  // Set only for real text, so that a missing name stays distinct from an empty one; the
  // comparison above relies on it.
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
    ParseRanks(answer["ranks"]);
  }
  if (answer["mine"].IsObject()) {
    mine = BeastDungeonRankItemData(answer["mine"]);
  } else {
    // Only rank and score are filled in here; the other members of `mine` keep their defaults.
    const DungeonEntryInfo& known = ModuleRefer::BeastDungeonModule().entryInfo;
    mine.rank = static_cast<int32_t>(known.rank);
    mine.score = known.score;
  }
}

void BeastDungeonRankData::ParseRanks(const Json& list) {
  // Created before the loop, so an empty array gives an empty list, while an answer without an
  // array leaves `ranks` unset.
  ranks.emplace();
  for (const Json& item : list.Items()) {
    if (item.IsObject()) {
      ranks->emplace_back(item);
    }
  }
}

void BeastDungeonRankData::Sort() {
  if (ranks) {
    // Stable, so full ties keep the order of the answer. The constructor doesn't sort; a caller
    // who wants this order has to ask for it.
    std::ranges::stable_sort(*ranks, &ComparerRankItemData);
  }
}
