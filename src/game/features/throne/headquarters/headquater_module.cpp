// Names of kingdoms and titles of players.
#include "game/features/throne/headquarters/headquater_module.h"

#include "data/db/user_info.h"
#include "data/db/wonder.h"
#include "game/base/module_catalogue.h"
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
