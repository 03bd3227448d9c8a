// Accounts of the local publisher.
#include "server/publisher/passport.h"

#include "server/db/passport_account.h"
#include "server/db/passport_device.h"
#include "server/db/passport_identity.h"
#include "server/host/digests.h"

namespace server {
namespace {

constexpr int64_t KvidsBeforeFirst = 1000;

constexpr int NoSession = 30001;
constexpr int NotBound = 30002;
constexpr int BoundElsewhere = 30003;
constexpr int UnknownAction = 30004;
constexpr int WrongToken = 30005;

Json Failure(int code, const char* message) {
  return Json::Object({{"code", code}, {"msg", message}});
}

Json Success(const db::PassportAccount& account) {
  Json identities = Json::Array();
  for (const auto& [platform, info] : account.identities) {
    identities.Add(Json::Object({{"bindType", platform}, {"bindInfo", info}}));
  }
  return Json::Object({{"code", 0},
                       {"msg", ""},
                       {"data", Json::Object({{"kvid", std::to_string(account.kvid)},
                                              {"sessionKey", account.session_key},
                                              {"createTimeMs", account.create_time_ms},
                                              {"bindInfos", identities}})}});
}

const db::PassportAccount& AccountOfDevice(Call& call, const std::string& uuid) {
  db::PassportDevice& device = call.Make<db::PassportDevice>(uuid);
  if (device.kvid == 0) {
    device.kvid = KvidsBeforeFirst + call.NextId("passport_account");
    call.Add(db::PassportAccount{device.kvid, RandomToken(), call.Now() * 1000});
  }
  return call.Get<db::PassportAccount>(device.kvid);
}

const db::PassportAccount* AccountOfSession(Call& call, const std::string& sessionKey) {
  for (const db::PassportAccount* account : call.All<db::PassportAccount>()) {
    if (account->session_key == sessionKey) {
      return account;
    }
  }
  return nullptr;
}

const db::PassportAccount* AccountOfIdentity(Call& call, int64_t platform, const std::string& id) {
  for (const db::PassportAccount* account : call.All<db::PassportAccount>()) {
    for (const auto& [boundPlatform, info] : account->identities) {
      if (boundPlatform == platform && info["id"].AsText() == id) {
        return account;
      }
    }
  }
  return nullptr;
}

/// An id is no secret: players bind theirs, and others may know it.
bool IsProven(Call& call, const Json& request) {
  const auto* identity = call.Find<db::PassportIdentity>(request["bindInfo"]["id"].AsText());
  return identity && identity->token == request["accessToken"].AsText();
}

}  // namespace

std::string TokenOfIdentity(Call& call, const std::string& id, const std::string& who) {
  db::PassportIdentity& identity = call.Make<db::PassportIdentity>(id);
  if (identity.owner.empty()) {
    identity.owner = who;
    identity.token = RandomToken();
  }
  return identity.owner == who ? identity.token : "";
}

Json AnswerPassport(Call& call, const std::string& action, const Json& request) {
  const std::string device = request["deviceUuid"].AsText();
  if (action == "login" || action == "new_account") {
    return Success(AccountOfDevice(call, device));
  }
  if ((action == "social_login" || action == "bind") && !IsProven(call, request)) {
    return Failure(WrongToken, "the platform has not confirmed this identity");
  }
  const int64_t platform = request["bindType"].AsLong();
  const db::PassportAccount* owner = AccountOfIdentity(call, platform, request["bindInfo"]["id"].AsText());
  if (action == "social_login") {
    if (owner == nullptr) {
      return Failure(NotBound, "no account is bound to this identity");
    }
    call.Make<db::PassportDevice>(device).kvid = owner->kvid;
    return Success(*owner);
  }
  if (action != "bind" && action != "unbind") {
    return Failure(UnknownAction, "unknown action");
  }
  const db::PassportAccount* account = AccountOfSession(call, request["sessionKey"].AsText());
  if (account == nullptr) {
    return Failure(NoSession, "no such session");
  }
  if (action == "unbind") {
    call.Edit(*account).identities.erase(platform);
  } else if (owner == nullptr || owner == account) {
    call.Edit(*account).identities[platform] = request["bindInfo"];
  } else {
    return Failure(BoundElsewhere, "this identity is bound to another account");
  }
  return Success(*account);
}

}  // namespace server
