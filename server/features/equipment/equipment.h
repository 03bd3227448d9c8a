// What a lord owns and wears: a row of user_equipment for each line of pieces, and what is worn by position.
#pragma once

#include "server/db/user_equipment.h"
#include "server/rules/call.h"
#include "server/rules/deeds.h"
#include "server/table/equipment_main.h"

namespace server {

namespace deed {
inline constexpr DeedKind Forged{"forged"};  // the row of equipment_main; 1
}  // namespace deed

/// A piece whose line the player owns already is taken apart at once, and he is told so.
void GainEquipment(Call& call, const table::EquipmentMain& piece);
/// Refuses a piece that the player doesn't own.
const db::UserEquipment& OwnedPiece(Call& call, const table::EquipmentMain& piece);
/// Whether one of the player's groups of equipment holds it.
bool IsWorn(Call& call, const table::EquipmentMain& piece);
/// The second group is a right of VIPs: whoever isn't one any more gets a piece out of it.
void TakeOutOfClosedGroup(Call& call, const table::EquipmentMain& piece);
/// Puts another piece in its place, wherever it is worn. The lord's level has to allow that piece.
void ReplaceWorn(Call& call, const table::EquipmentMain& piece, const table::EquipmentMain& by);
/// Puts it on in the group in force. Refuses while the lord's level is too low.
void Wear(Call& call, const table::EquipmentMain& piece);

/// To be called whenever worn pieces or their chips have changed.
void SumUpEquipment(Call& call);

}  // namespace server
