// What the level of an alliance gives its members.
#include "server/db/alliance_ext.h"
#include "server/features/alliance/alliances.h"
#include "server/features/alliance_territory/territory.h"
#include "server/table/alliance_levels.h"

namespace server {
namespace {

// A benefit has one value per source. Writing under this key leaves the values from other sources
// as they are.
constexpr const char* Source = "level";

void RefreshAtLogin(Call& call) {
  if (const int64_t alliance = AllianceOf(call); alliance != 0) {
    RefreshLevelBenefits(call, alliance);
  }
}

const OnLogin refreshAtLogin(&RefreshAtLogin);
const OnDeed refreshForNewMember(deed::JoinedAlliance, [](Call& call, const Deed& joined) {
  RefreshLevelBenefits(call, joined.subject);
});

}  // namespace

void RefreshLevelBenefits(Call& call, int64_t allianceId) {
  const auto& alliance = call.Get<db::Alliance>(allianceId);
  const auto* level = AllianceLevel(alliance.level);
  // A level without a row in the table changes nothing, and earlier values stay.
  if (level == nullptr) {
    return;
  }
  for (const Benefit& benefit : level->Benefits) {
    const auto& known = call.Get<db::AllianceExt>(allianceId).benefits.Get(benefit.benefit_id);
    // The row is edited just where a value differs. This runs at each login, and mostly nothing
    // has changed by then.
    if (known.Get(Source) != benefit.benefit_value) {
      call.Edit<db::AllianceExt>(allianceId).benefits[benefit.benefit_id][Source] = benefit.benefit_value;
    }
  }
}

}  // namespace server
