// Accounts of the local publisher.
#include "server/publisher/passport.h"

#include "server/kingdom.h"
#include "server/publisher/digests.h"

namespace server {
namespace {

Json Failure(int code, const char* message) {
  return Json::Object({{"code", code}, {"msg", message}});
}

constexpr int NoSession = 30001;
constexpr int NotBound = 30002;
constexpr int BoundElsewhere = 30003;
constexpr int UnknownAction = 30004;

}  // namespace

Passport::Account& Passport::OfDevice(const std::string& deviceUuid) {
  int64_t& kvid = _devices[deviceUuid];
  if (kvid == 0) {
    kvid = ++_lastKvid;
    _accounts[kvid] = {kvid, RandomToken(), Now(), {}};
  }
  return _accounts[kvid];
}

Passport::Account* Passport::OfSession(const std::string& sessionKey) {
  for (auto& [kvid, account] : _accounts) {
    if (account.sessionKey == sessionKey) {
      return &account;
    }
  }
  return nullptr;
}

Passport::Account* Passport::OfIdentity(int platform, const std::string& id) {
  for (auto& [kvid, account] : _accounts) {
    const auto identity = account.identities.find(platform);
    if (identity != account.identities.end() && identity->second["id"].AsText() == id) {
      return &account;
    }
  }
  return nullptr;
}

Json Passport::Success(const Account& account) {
  Json identities = Json::Array();
  for (const auto& [platform, info] : account.identities) {
    identities.Add(Json::Object({{"bindType", platform}, {"bindInfo", info}}));
  }
  return Json::Object({{"code", 0},
                       {"msg", ""},
                       {"data", Json::Object({{"kvid", std::to_string(account.kvid)},
                                              {"sessionKey", account.sessionKey},
                                              {"createTimeMs", account.createTimeMs},
                                              {"bindInfos", identities}})}});
}

Json Passport::Answer(const std::string& action, const Json& request) {
  const std::string device = request["deviceUuid"].AsText();
  const int platform = request["bindType"].AsInt();
  const std::string identity = request["bindInfo"]["id"].AsText();
  if (action == "login" || action == "new_account") {
    return Success(OfDevice(device));
  }
  if (action == "social_login") {
    const Account* account = OfIdentity(platform, identity);
    if (account == nullptr) {
      return Failure(NotBound, "no account is bound to this identity");
    }
    _devices[device] = account->kvid;
    return Success(*account);
  }
  if (action != "bind" && action != "unbind") {
    return Failure(UnknownAction, "unknown action");
  }
  Account* account = OfSession(request["sessionKey"].AsText());
  if (account == nullptr) {
    return Failure(NoSession, "no such session");
  }
  if (action == "unbind") {
    account->identities.erase(platform);
    return Success(*account);
  }
  const Account* owner = OfIdentity(platform, identity);
  if (owner != nullptr && owner != account) {
    return Failure(BoundElsewhere, "this identity is bound to another account");
  }
  account->identities[platform] = request["bindInfo"];
  return Success(*account);
}

}  // namespace server
