// Alliances: who belongs to which, with what title, and how members come and go.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "server/db/alliance.h"
#include "server/db/alliance_ext.h"
#include "server/db/alliance_roster.h"
#include "server/rules/operation.h"

namespace server {

namespace table {
struct AllianceLevels;
}

/// The ranks R1 to R5. Nobody gets the title 5.
namespace title {
constexpr int64_t None = 0, Vassal = 1, Knight = 2, Baron = 3, Duke = 4, Lord = 6;
}

/// The status of a row of `alliance_invite_apply`.
constexpr int64_t Asking = 1, Invited = 2;

namespace deed {
inline constexpr DeedKind JoinedAlliance{"joined_alliance"};  // the alliance, also one that he has founded; 1
inline constexpr DeedKind LeftAlliance{"left_alliance"};      // the alliance, whatever the reason; 1
/// By whom it is about: the alliance whose application or invitation was refused; 1.
inline constexpr DeedKind StayedOutside{"stayed_outside"};
inline constexpr DeedKind HelpedAllies{"helped_allies"};  // nothing; calls for help that he has answered
/// Reported by the last member, before the alliance's rows go: for what else it owns.
inline constexpr DeedKind Disbanded{"disbanded"};  // the alliance; 1
}  // namespace deed

namespace refusal {
inline constexpr Refusal NotInAlliance("You are not in this alliance.");
inline constexpr Refusal NoAlly("This player is not in your alliance.");
inline constexpr Refusal RankTooLow("Your rank in the alliance doesn't allow this.");
}  // namespace refusal

/// The alliance of the call's player; 0 without one.
int64_t AllianceOf(Call& call);
/// Those of a kingdom, the oldest first.
std::vector<const db::Alliance*> AlliancesIn(Call& call, int64_t kid);
/// title::None without an alliance.
int64_t TitleOf(Call& call);
std::vector<int64_t> MembersOf(Call& call, int64_t allianceId);
/// What a level of alliances brings; null above the highest.
const table::AllianceLevels* AllianceLevel(int64_t level);

/// The player's alliance. Refuses unless he has at least that title.
const db::Alliance& RequireTitle(Call& call, int64_t least);
/// The same for an operation that names the alliance.
const db::Alliance& RequireTitle(Call& call, int64_t least, int64_t allianceId);

/// Whether the call's player has the power and the city that an alliance asks of newcomers.
bool MeetsRequirements(Call& call, const db::Alliance& alliance);
/// Forgets the player's applications and invitations.
void DropRequests(Call& call);
/// Makes the call's player a member, and drops his applications and invitations. Refuses when he has an
/// alliance or this one is full.
void Admit(Call& call, int64_t allianceId, int64_t asTitle = title::Vassal);
/// Takes the call's player out of his alliance.
void Dismiss(Call& call);
/// A mail about an alliance, whose name stands in its text.
void TellByMail(Call& reader, int64_t allianceId, std::string_view kind);
/// The leader until now becomes R4.
void MakeLeader(Call& call, const db::Alliance& alliance, int64_t uid);
/// Whether a player has been away for so long that others may take his place.
bool IsAbsent(Call& call, int64_t uid);
bool IsLeaderAbsent(Call& call, const db::Alliance& alliance);

/// Adds up the members' power anew.
const db::AllianceExt& CountPower(Call& call, int64_t allianceId);
/// Sends the call's player what he needs to look at an alliance from outside. Refuses an unknown one.
void ShowAlliance(Call& call, int64_t allianceId);

/// The tabs of the log, as the client numbers them.
enum class LogCategory { Battle = 1, Member, Building, Tech, Store, Event };

/// `values` fill the placeholders of the type's text. `place` is {"k", "x", "y"} for a line that leads to the
/// map. Nothing is written for the alliance 0, that of players without one.
void WriteLog(Call& call, int64_t allianceId, LogCategory category, std::string_view type,
              std::initializer_list<Json> values, Json place = {});
/// A line about members, with the names of these players.
void LogMembers(Call& call, int64_t allianceId, std::string_view type, std::initializer_list<int64_t> uids);
/// The alliance's chat tells it, too: as "alliance_member" or "alliance_rank", with a way to the last one.
void TellOfMembers(Call& call, int64_t allianceId, const std::string& command, const std::string& type,
                   std::initializer_list<int64_t> uids);

}  // namespace server
