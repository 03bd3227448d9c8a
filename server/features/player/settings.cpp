// What the server keeps of a player's settings: language, switches, groups of notifications.
#include "server/db/user_info.h"
#include "server/op/player.h"
#include "server/rules/operation.h"

namespace server {

OPERATION(Player, SetSetting) {
  for (const auto& [name, value] : in.setting) {
    call.Own<db::UserInfo>().setting[name] = value;
  }
}

OPERATION(Player, SetNotificationConfig) {
  call.Own<db::UserInfo>().notification_config[in.type] = in.is_open;
}

OPERATION(Player, SetLanguage) {
  Require(!in.language.empty(), refusal::BadArgument);
  call.Own<db::UserInfo>().language = in.language;
}

}  // namespace server
