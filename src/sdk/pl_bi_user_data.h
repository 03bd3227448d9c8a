// The logged-in user as analytics sees it. The names of the fields travel; a field without a value doesn't.
#pragma once

#include <cstdint>
#include <optional>
#include <string>

struct PLBIUserData {
  using Text = std::optional<std::string>;

  std::string user_id;         // the passport account
  int64_t kvid_create_ts = 0;  // Unix milliseconds
  Text game_uid = "";
  Text game_uid_create_ts = "";
  Text gameserver_id = "";
  Text level = "";
  Text vip_level = "";
  Text lang = "";
};
