// Names of kingdoms and titles of players.
#include "game/features/throne/headquarters/headquater_module.h"

#include <algorithm>
#include <array>

#include "data/db/alliance.h"
#include "data/db/user_info.h"
#include "data/db/wonder.h"
#include "game/base/module_catalogue.h"
#include "game/features/player/player_module.h"
#include "game/shell/goto_utils.h"
#include "util/localization/i18n.h"

REGISTER_MODULE(HeadquaterModule);

std::string HeadquaterModule::GetZoneName(int64_t kid) const {
  const auto wonder = DBRefer::WonderDatabase().FindCell(kid);
  return wonder && !wonder->name.empty() ? wonder->name + "#" + std::to_string(kid)
                                         : Utils::I18N("id_zone_num", "0", kid);
}

int64_t HeadquaterModule::GetTitleForUid(int64_t, int64_t uid) const {
  const auto user = DBRefer::UserInfoDatabase().FindCell(uid);
  return user ? user->title : 0;
}

RoleInHeadquater HeadquaterModule::GetRoleInHeadquater() const {
  const PlayerModule& player = ModuleRefer::PlayerModule();
  const auto wonder = DBRefer::WonderDatabase().FindCell(player.Kid());
  if (!wonder || wonder->king_alliance_id <= 0) {
    return RoleInHeadquater::CITIZEN;
  }
  if (wonder->king_uid > 0) {
    return wonder->king_uid == player.Uid() ? RoleInHeadquater::CHIEF : RoleInHeadquater::CITIZEN;
  }
  const auto alliance = DBRefer::AllianceDatabase().FindCell(wonder->king_alliance_id);
  return alliance && alliance->alliance_creator_id == player.Uid() ? RoleInHeadquater::NO_KING_ALLIANCE_LEADER
                                                                   : RoleInHeadquater::CITIZEN;
}

bool HeadquaterModule::IsInSameHeadquater(int64_t uid) const {
  const auto user = DBRefer::UserInfoDatabase().FindCell(uid);
  return user && user->kid == ModuleRefer::PlayerModule().Kid();
}

void HeadquaterModule::GotoLocation(int64_t kid) const {
  static constexpr std::array<std::array<int32_t, 2>, 5> places{
      {{845, 845}, {854, 845}, {854, 854}, {845, 854}, {849, 849}}};
  if (const auto wonder = DBRefer::WonderDatabase().FindCell(kid)) {
    const auto [x, y] = places[static_cast<size_t>(std::clamp(5 - wonder->lock_num, 0, 4))];
    GotoUtils::GotoMapLocation({static_cast<int32_t>(kid), x, y});
  }
}
