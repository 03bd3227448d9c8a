// The publisher's passport service: an account for each device, and identities on social platforms that lead
// to it.
#pragma once

#include <map>
#include <string>

#include "base/json.h"

namespace server {

class Passport {
 public:
  /// Serves one action ("login", "new_account", "social_login", "bind", "unbind") and gives the whole answer.
  Json Answer(const std::string& action, const Json& request);

 private:
  struct Account {
    int64_t kvid = 0;
    std::string sessionKey;
    int64_t createTimeMs = 0;
    std::map<int, Json> identities;  // by platform
  };

  Account& OfDevice(const std::string& deviceUuid);
  Account* OfSession(const std::string& sessionKey);
  Account* OfIdentity(int platform, const std::string& id);
  static Json Success(const Account& account);

  std::map<int64_t, Account> _accounts;
  std::map<std::string, int64_t> _devices;  // account by installation
  int64_t _lastKvid = 1000;
};

}  // namespace server
