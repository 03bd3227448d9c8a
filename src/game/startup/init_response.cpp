// Reads the answer to the login init call.
#include "game/startup/init_response.h"

#include "base/json.h"

// Copies the payload field by field into a typed struct once it is known to be an object. The
// nested user_status and feature objects are looked up once and read through references into the
// payload. Single fields are not checked, so a missing one does not make the decoding fail. Only
// alliance_donation keeps absence visible: its optional stays empty unless the key holds an
// object.
std::optional<InitResponse> InitResponse::Decode(const Json& payload) {
  if (!payload.IsObject()) {
    return std::nullopt;
  }
  const Json& status = payload["user_status"];
  const Json& feature = payload["feature"];
  // Designated initializers must keep the order of the fields in InitResponse, so reordering the
  // struct means reordering this list.
  InitResponse init{.token = payload["token"].AsText(),
                    .chat_token = payload["chat_token"].AsText(),
                    .uid = payload["uid"].AsLong(),
                    .consecutive_login_days = payload["consecutive_login_days"].AsLong(),
                    .user_status = {.last_notify_level = status["last_notify_level"].AsInt(),
                                    .beast_last_notify_level = status["beast_last_notify_level"].AsInt(),
                                    .social_like_reward = status["social_like_reward"].AsInt(),
                                    .alliance_join = status["alliance_join"].AsInt(),
                                    .early_free_build_queue = status["early_free_build_queue"].AsInt()},
                    .feature = {.profanity_filter = feature["profanity_filter"].AsBool(),
                                .alliance_ceremony = feature["alliance_ceremony"].AsBool()},
                    .max_kid = payload["max_kid"].AsLong(),
                    .show_user_agreement = payload["show_user_agreement"].AsBool(),
                    .kingdom_war_flag_group = payload["kingdom_war_flag_group"].AsInt(),
                    .mod_questionnaire_url = payload["mod_questionnaire_url"].AsText()};
  if (const Json& donation = payload["alliance_donation"]; donation.IsObject()) {
    init.alliance_donation.emplace().ReadJson(donation);
  }
  return init;
}
