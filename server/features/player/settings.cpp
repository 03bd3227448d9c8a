// What the server keeps of a player's settings: language, switches, groups of notifications.
#include "server/db/user_info.h"
#include "server/op/player.h"
#include "server/rules/operation.h"
#include "server/table/language.h"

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
  call.Own<db::UserInfo>().language = Row<table::Language>(in.language).Id;
}

}  // namespace server
