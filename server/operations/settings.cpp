// What the server keeps of a player's settings: language, switches, groups of notifications.
#include "server/call.h"

namespace server {
namespace {

Json OwnRow(const Call& call) {
  return Json::Object({{"uid", call.player->uid}});
}

/// Changes some members of a column that holds an object.
void Change(Call& call, const char* column, const Json& changes) {
  Json settings = call.player->records.Find("user_info", OwnRow(call))[column];
  if (!settings.IsObject()) {
    settings = Json::Object();
  }
  for (const Json::Member& change : changes.Members()) {
    settings.Set(change.Key(), change.value);
  }
  call.player->records.Set("user_info", OwnRow(call), Json::Object({{column, settings}}));
}

void SetSetting(Call& call) {
  Change(call, "setting", call.arguments["setting"]);
}

void SetNotificationConfig(Call& call) {
  Change(call, "notification_config",
         Json::Object({{std::to_string(call.Long("type")), call.arguments["is_open"]}}));
}

void SetLanguage(Call& call) {
  call.player->records.Set("user_info", OwnRow(call), Json::Object({{"language", call.Text("language")}}));
}

const Operations kSettings({{"Player:SetSetting", &SetSetting},
                            {"Player:SetNotificationConfig", &SetNotificationConfig},
                            {"Player:SetLanguage", &SetLanguage}});

}  // namespace
}  // namespace server
