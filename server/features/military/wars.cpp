// The war list of an alliance. Its marches reach the members by themselves; its rallies are sent on request.
#include "server/db/rally.h"
#include "server/features/alliance/alliances.h"
#include "server/op/alliance.h"

namespace server {

OPERATION(Alliance, GetWarList) {
  const int64_t allianceId = RequireTitle(call, title::Vassal).alliance_id;
  for (const db::Rally* rally : call.All<db::Rally>()) {
    if (rally->alliance_id == allianceId || rally->opp_alliance_id == allianceId) {
      call.Show(*rally);
    }
  }
}

}  // namespace server
