// The beast that leads a march. The id 0 is no beast.
#pragma once

#include "server/db/beast.h"
#include "server/record/benefit.h"
#include "server/rules/operation.h"

namespace server::leading_beast {

inline void SendBeastOut(Call& call, int64_t beastId, int64_t marchId) {
  if (beastId != 0) {
    Require(call.Get<db::Beast>(call.uid, beastId).march_id == 0, refusal::Busy);
    call.Own<db::Beast>(beastId).march_id = marchId;
  }
}

inline void BringBeastHome(Call& call, int64_t beastId) {
  if (beastId != 0) {
    call.Own<db::Beast>(beastId).march_id = 0;
  }
}

}  // namespace server::leading_beast
