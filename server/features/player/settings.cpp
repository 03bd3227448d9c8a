// What the server keeps of a player's settings: language, switches, groups of notifications.
#include "server/db/user_info.h"
#include "server/op/player.h"
#include "server/rules/operation.h"
#include "server/table/language.h"

namespace server {

OPERATION(Player, SetSetting) {
  auto& setting = call.Own<db::UserInfo>().setting;
  for (const auto& [name, value] : in.setting) {
    setting[name] = value;
  }
  RequireSmall(ToJson(setting));
}

OPERATION(Player, SetNotificationConfig) {
  auto& switches = call.Own<db::UserInfo>().notification_config;
  switches[in.type] = in.is_open;
  RequireSmall(ToJson(switches));
}

OPERATION(Player, SetLanguage) {
  call.Own<db::UserInfo>().language = Row<table::Language>(in.language).Id;
}

}  // namespace server
