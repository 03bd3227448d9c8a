// Records as JSON objects.
#include "sdk/pl_object_to_dictionary_helper.h"

#include "sdk/pl_app_data.h"
#include "sdk/pl_bi_user_data.h"
#include "sdk/pl_user.h"

namespace {

Json OrNone(const std::optional<std::string>& text) {
  return text ? Json(*text) : Json();
}

/// Leaves members without a value out.
Json WithoutNone(std::initializer_list<std::pair<std::string_view, Json>> members) {
  Json dictionary = Json::Object();
  for (const auto& [name, value] : members) {
    if (!value.IsNull()) {
      dictionary.Set(name, value);
    }
  }
  return dictionary;
}

}  // namespace

Json PLObjectToDictionaryHelper::ToDictionary(const PLAppData& source) {
  return WithoutNone({{"gaid", source.gaid},
                      {"imei", source.imei},
                      {"android_id", source.android_id},
                      {"idfa", source.idfa},
                      {"idfv", source.idfv},
                      {"device_type", source.device_type},
                      {"os", source.os},
                      {"os_version", source.os_version},
                      {"time_zone", source.time_zone},
                      {"device_lang", source.device_lang},
                      {"device_id", source.device_id},
                      {"device_uuid", source.device_uuid},
                      {"app_version", source.app_version},
                      {"pkg_channel", source.pkg_channel},
                      {"app_install_ts", source.app_install_ts},
                      {"sdk_version", source.sdk_version},
                      {"app_id", OrNone(source.app_id)},
                      {"launch_id", source.launch_id}});
}

Json PLObjectToDictionaryHelper::ToDictionary(const PLBIUserData& source) {
  return WithoutNone({{"user_id", source.user_id},
                      {"kvid_create_ts", source.kvid_create_ts},
                      {"game_uid", OrNone(source.game_uid)},
                      {"game_uid_create_ts", OrNone(source.game_uid_create_ts)},
                      {"gameserver_id", OrNone(source.gameserver_id)},
                      {"level", OrNone(source.level)},
                      {"vip_level", OrNone(source.vip_level)},
                      {"lang", OrNone(source.lang)}});
}

Json PLObjectToDictionaryHelper::ToDictionary(const PLUserSocialData& source) {
  return Json::Object({{"id", source.id}, {"name", source.name}, {"email", source.email}});
}

Json PLObjectToDictionaryHelper::MergeDictionary(Json first, const Json& second) {
  if (first.IsNull()) {
    first = Json::Object();
  }
  for (const Json::Member& member : second.Members()) {
    if (!first.Has(member.Key())) {
      first.Set(member.Key(), member.value);
    }
  }
  return first;
}
