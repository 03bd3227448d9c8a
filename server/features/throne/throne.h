// The throne of a kingdom and its four towers, for which alliances fight, and the king whom the winner
// appoints.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "server/db/rally.h"
#include "server/db/user_info.h"
#include "server/db/wonder.h"
#include "server/db/wonder_tower.h"
#include "server/features/kingdom/map.h"

namespace server {

using ThroneState = db::Wonder::EnumState;

/// The throne or a tower, as it is now.
struct ThroneSite {
  int64_t tower = 0;  // 0 for the throne
  ThroneState state{};
  int64_t alliance = 0;  // that holds it
  Amounts troops;        // the garrison's marches by their owners

  /// Those of the locks, or the guardian who watches the throne in times of peace.
  bool HasMonsters() const {
    return state == ThroneState::monster_occupied || (tower == 0 && state == ThroneState::protecte);
  }
};
/// None for anything else on the map.
std::optional<ThroneSite> ThroneSiteOn(Call& call, const db::KingdomMap* thing);

/// The key of its name, for the alliance's chat.
std::string NameOfThroneSite(Call& call, const db::Rally& rally);

/// Both rows have the same columns: `change` takes either.
template <class Change>
void EditThroneSite(Call& call, const Tile& place, const Change& change) {
  const db::KingdomMap* thing = ThingAt(call, place);
  if (thing != nullptr && thing->resource_type == tile_type::Wonder) {
    change(call.Edit<db::Wonder>(thing->kid));
  } else if (thing != nullptr && thing->resource_type == tile_type::WonderTower) {
    change(call.Edit<db::WonderTower>(thing->kid, thing->resource_id));
  }
}

constexpr size_t LinesOfLog = 50;

/// A new line in the log of a kingdom or of a place there, whose oldest ones go.
template <class Entry, class... Place>
Entry& AddToLog(Call& call, std::string_view counter, const Place&... place) {
  const auto lines = call.All<Entry>(place...);
  for (size_t i = 0; i + LinesOfLog <= lines.size(); ++i) {
    call.Remove(*lines[i]);
  }
  return call.Make<Entry>(place..., call.NextId(counter));
}

/// Answers with the rows of a log of the player's kingdom, the latest first.
template <class Entry>
void TellLog(Call& call) {
  Json list = Json::Array();
  const auto entries = call.All<Entry>(call.Get<db::UserInfo>(call.uid).kid);
  for (auto entry = entries.rbegin(); entry != entries.rend(); ++entry) {
    list.Add(ToJson(**entry));
  }
  call.payload = Json::Object({{"list", std::move(list)}});
}

/// `kind` is one of those that the client has a text for: battle_win, battle_lost, reinforce, hold, leave.
void RecordAtThrone(Call& call, const Tile& place, std::string_view kind, std::vector<std::string> param);

/// Alliances fight for the throne and its towers from now on.
void BeginFights(Call& call, db::Wonder& throne);
/// The strongest alliance of neighbours is about to occupy the throne.
void CallRivalsToThrone(Call& call, int64_t kid);

/// The throne of the player's own kingdom. Refuses everybody but its king.
db::Wonder& RequireKing(Call& call);
/// A player of the throne's kingdom. Refuses anybody else.
const db::UserInfo& SubjectOf(Call& call, const db::Wonder& throne, int64_t uid);
/// Ends the last reign and begins the next. The call's player becomes king.
void Crown(Call& call);
/// The neighbours of a kingdom have fought for its throne, and one of them has become king.
void RememberWar(Call& call, int64_t kid, int64_t winner);
/// The call's player is about to leave his kingdom, and gives back the title that its king gave him. Refuses
/// the king.
void GiveUpTitle(Call& call);
/// Writes to the call's player about a title. The text's placeholder is its name.
void MailTitle(Call& call, int64_t title, const std::string& text);
/// The alliance has won the throne; the last king and his titles are history.
void Dethrone(Call& call, db::Wonder& throne);

}  // namespace server
