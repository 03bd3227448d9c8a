// InitResponse: what the answer to the login init call says besides the player's rows.
#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "game/features/alliance_economy/tech/alliance_tech_module.h"
#include "game/shell/feature_open_module.h"

struct UserStatus {
  int32_t last_notify_level = 0;  // the last levels whose popups were shown
  int32_t beast_last_notify_level = 0;
  int32_t social_like_reward = 0;      // 1: taken
  int32_t alliance_join = 0;           // 1: the player has been in an alliance
  int32_t early_free_build_queue = 0;  // 0: the extra builder's free first use is still open
};

struct InitResponse {
  std::string token;       // of the session
  std::string chat_token;  // for the real-time service
  int64_t uid = 0;
  int64_t consecutive_login_days = 0;
  UserStatus user_status;
  UserFeature feature;
  int64_t max_kid = 0;
  std::optional<AllianceTechCD> alliance_donation;
  bool show_user_agreement = false;
  int32_t kingdom_war_flag_group = 0;
  std::string mod_questionnaire_url;

  /// None for a payload that is no object.
  static std::optional<InitResponse> Decode(const Json& payload);
  bool ProfanityFilter() const { return feature.profanity_filter; }
};
