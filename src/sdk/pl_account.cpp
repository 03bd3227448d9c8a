// Requests to the passport service and its answers.
#include "sdk/pl_account.h"

#include <algorithm>
#include <charconv>

#include "engine/log.h"
#include "engine/time.h"
#include "sdk/pl_internal.h"
#include "sdk/pl_object_to_dictionary_helper.h"
#include "sdk/pl_sdk.h"
#include "sdk/pl_social_helper.h"
#include "sdk/pl_utils.h"

namespace {

// Logs the player in and ties the account to social identities. Plain requests go straight to
// Send; the social ones first pass through Authorise, which queues them and shows one platform
// page at a time, and reach Send with the identity it brings. OnAnswer turns a good answer into
// currentUser before telling the handler. Each request remembers the value of _round it was sent
// in, and raising that number silences all answers still on their way. The URLs must have been set
// by initAccountModule before a request is made.
constexpr double LongestAuthorisation = 30;  // seconds

void Error(const std::string& text) {
  engine::Log(engine::LogKind::Error, text);
}

/// The record of device and installation, to which each request adds its own keys.
Json AppDataAsJson() {
  // The app data may not exist yet; the request then starts from an empty object.
  const auto& data = PLSDK::GetInstance().plAppData;
  return data ? PLObjectToDictionaryHelper::ToDictionary(*data) : Json::Object();
}

// The id is kept in two places, and requests read both: the app data through AppDataAsJson and
// PLUtils for "deviceUuid". Changing only one would send two different ids in one body.
void BecomeDevice(const std::string& uuid) {
  PLUtils::setDeviceUuid(uuid);
  if (auto& data = PLSDK::GetInstance().plAppData) {
    data->device_uuid = uuid;
  }
}

/// The identity as the passport stores it.
Json BindInfo(const Json& identity) {
  Json info = Json::Object({{"id", identity["socialId"]}, {"name", identity["socialName"]}});
  // The key is left out altogether when the platform gave no email.
  if (const Json* email = identity.Find("socialEmail")) {
    info.Set("email", *email);
  }
  return info;
}

const char* NoIdentityText(PLAccountType type) {
  switch (type) {
    case PLAccountType::Facebook:
      return "facebook unbind userInfo message not found!";
    case PLAccountType::Wechat:
      return "wechat unbind userInfo message not found!";
    case PLAccountType::VK:
      return "vk unbind userInfo message not found!";
    case PLAccountType::GooglePlus:
      return "google unbind userInfo message not found!";
    case PLAccountType::GameCenter:
      return "gc unbind userInfo message not found!";
  }
  return "[PLAccount] accountType unknown !!!";
}

}  // namespace

PLAccount& PLAccount::GetInstance() {
  static PLAccount instance;
  return instance;
}

void PLAccount::initAccountModule(const std::string& gameId, const std::string& gameSecret,
                                  const std::string& accountServerUrl) {
  // Only when all three are empty is the call ignored, and earlier settings survive it. A single
  // filled value replaces them all.
  if (gameId.empty() && gameSecret.empty() && accountServerUrl.empty()) {
    return;
  }
  _gameId = gameId;
  _gameSecret = gameSecret;
  _loginUrl = accountServerUrl + "/api/?action=login";
  _newAccountUrl = accountServerUrl + "/api/?action=new_account";
  _socialLoginUrl = accountServerUrl + "/api/?action=social_login";
  _bindUrl = accountServerUrl + "/api/?action=bind";
  _unbindUrl = accountServerUrl + "/api/?action=unbind";
}

// Drops everything that is waiting without calling its handler. Answers to requests already sent
// are recognised by their old round and ignored, and with the slot for a new account emptied, the
// next createNewAccount sends a request again.
void PLAccount::ForgetRequests() {
  ++_round;
  _authorisations.clear();
  _onNewAccount = {};
}

Json PLAccount::DeviceBody() const {
  Json body = AppDataAsJson();
  body.Set("gameId", _gameId);
  body.Set("deviceId", PLInternal::getDeviceID());
  body.Set("deviceUuid", PLUtils::getDeviceUuid());
  return body;
}

void PLAccount::login(PLAccountHandler handler) {
  Send("login", _loginUrl, DeviceBody(), std::move(handler));
}

/// A device finds its account by its id, so it keeps the old id until there is a new account. Whoever asks
/// again meanwhile gets the answer in the place of the first one.
void PLAccount::createNewAccount(PLAccountHandler handler) {
  // The exchange stores the new handler and yields the old one. If there was one, a request is
  // already on its way, and a second would create another account under another id.
  if (std::exchange(_onNewAccount, std::move(handler))) {
    return;
  }
  const std::string uuid = PLUtils::getGuid();
  Json body = DeviceBody();
  // DeviceBody has filled in the old id, so both spellings of the key are overwritten with the new
  // one.
  body.Set("device_uuid", uuid);
  body.Set("deviceUuid", uuid);
  Send("createNewAccount", _newAccountUrl, body,
       [this, uuid](int32_t code, const std::string& message, const PLUser* user) {
         // Only a real user makes the device take the new id; after a failure it still finds its
         // old account.
         if (user != nullptr) {
           BecomeDevice(uuid);
         }
         // The slot is emptied before the handler runs, so the handler may itself call
         // createNewAccount and get a request sent.
         std::exchange(_onNewAccount, {})(code, message, user);
       });
}

void PLAccount::switchAccount(PLAccountType accountType, PLAccountHandler handler) {
  Authorise(accountType, "switchAccount", handler, [this, accountType, handler](const Json& identity) {
    Json body = AppDataAsJson();
    body.Set("gameId", _gameId);
    body.Set("deviceId", PLInternal::getDeviceID());
    body.Set("bindType", static_cast<int>(accountType));
    body.Set("accessToken", identity["socialToken"]);
    body.Set("deviceUuid", PLUtils::getDeviceUuid());
    body.Set("bindInfo", BindInfo(identity));
    Send("switchAccount", _socialLoginUrl, body,
         [this, handler](int32_t code, const std::string& message, const PLUser* user) {
           // In these two cases the server may have carried out the switch although its answer was
           // lost, so the outcome is asked for instead of reporting a failure. Any other code is a
           // clear answer and is passed on.
           if (code == ConnectionFailed || code == AnswerUnreadable) {
             AskWhetherSwitched(code, handler);
           } else {
             handler(code, message, user);
           }
         });
  });
}

// Finds out by logging in again: if the device now belongs to another account, the switch has
// worked. With user "7" before, a login as "9" is reported as code 0 with that user; a login as
// "7", or a failed one, gives back the original problem and no user.
void PLAccount::AskWhetherSwitched(int32_t problem, PLAccountHandler handler) {
  // Must be read before the login, because OnAnswer replaces currentUser before it calls the
  // handler.
  const std::string before = currentUser ? currentUser->UserId : "";
  login([problem, handler, before](int32_t, const std::string& message, const PLUser* user) {
    const bool isSwitched = user != nullptr && user->UserId != before;
    handler(isSwitched ? 0 : problem, message, isSwitched ? user : nullptr);
  });
}

void PLAccount::socialBind(PLAccountType accountType, PLAccountHandler handler) {
  // Needs a logged-in user; otherwise the error is only logged and the handler isn't called.
  if (!currentUser) {
    Error("User not login, can't call socialBind interface !");
    return;
  }
  Authorise(accountType, "socialBind", handler, [this, accountType, handler](const Json& identity) {
    Json body = AppDataAsJson();
    // Read when the identity has arrived, not when the game asked, so a key renewed while the
    // platform's page was open is the one sent.
    body.Set("sessionKey", currentUser->SessionKey);
    body.Set("bindType", static_cast<int>(accountType));
    body.Set("accessToken", identity["socialToken"]);
    body.Set("deviceUuid", PLUtils::getDeviceUuid());
    body.Set("bindInfo", BindInfo(identity));
    Send("socialBind", _bindUrl, body, handler);
  });
}

void PLAccount::socialUnbind(PLAccountType accountType, PLAccountHandler handler) {
  if (!currentUser) {
    Error("User not login, can't call socialUnbind interface !");
    return;
  }
  Authorise(accountType, "socialUnbind", handler, [this, accountType, handler](const Json& identity) {
    Json body = AppDataAsJson();
    body.Set("sessionKey", currentUser->SessionKey);
    body.Set("bindType", static_cast<int>(accountType));
    body.Set("accessToken", identity["socialToken"]);
    // Two things can be absent: the pointer is null for a type without a place in PLUser, and the
    // optional is empty when nothing is bound. Either is logged, and the request goes out without
    // "bindInfo".
    const auto* bound = currentUser->SocialData(accountType);
    if (!bound || !*bound) {
      Error(NoIdentityText(accountType));
    } else if ((*bound)->id != identity["socialId"].AsText()) {
      // The player has signed in with an identity other than the bound one, say "34" where "12" is
      // bound. Nothing is sent, so the binding stays.
      handler(OtherIdentity, "unbind social account do not match with current social account", nullptr);
      return;
    } else {
      body.Set("bindInfo", PLObjectToDictionaryHelper::ToDictionary(**bound));
    }
    Send("socialUnbind", _unbindUrl, body, handler);
  });
}

// Queues a request until the platform has named the player. `handler` hears of a failed
// authorisation, and `send` gets the identity of a successful one.
void PLAccount::Authorise(PLAccountType accountType, const char* operation, PLAccountHandler handler,
                          Delegate<void(const Json& identity)> send) {
  // The time counts from the last page opened. With a page opened at second 100, a request at 125
  // joins the queue, while one at 131 empties it first and opens its own page. The dropped
  // requests aren't told.
  if (engine::Time::RealSinceStartup() - _authorisationStart > LongestAuthorisation) {
    _authorisations.clear();  // the platform's page was closed without an answer
  }
  Authorisation asked{accountType, operation, std::move(handler), std::move(send)};
  const auto sameAsked = std::ranges::find(_authorisations, accountType, &Authorisation::accountType);
  // A second request for the same platform takes the place of the first, even if its page is
  // already open. The answer then serves the newer request, and the older one's handler isn't
  // called.
  if (sameAsked != _authorisations.end()) {
    *sameAsked = std::move(asked);
    return;
  }
  _authorisations.push_back(std::move(asked));
  // A size of 1 means that no page was open. Otherwise OnAuthorised opens this one when its turn
  // comes.
  if (_authorisations.size() == 1) {
    BeginAuthorisation();
  }
}

void PLAccount::BeginAuthorisation() {
  _authorisationStart = engine::Time::RealSinceStartup();
  const PLAccountType accountType = _authorisations.front().accountType;
  // Captures the type and not the entry, because Authorise may replace the entry while the page is
  // open. The answer goes to whatever request for that platform is then in front.
  const auto onAnswer = [this, accountType](const std::string& text) {
    // One that comes too late is nobody's any more.
    if (!_authorisations.empty() && _authorisations.front().accountType == accountType) {
      OnAuthorised(text);
    }
  };
  if (accountType == PLAccountType::Facebook) {
    PLSocialHelper::GetInstance().socialAuth(onAnswer);
  } else {
    PLInternal::socialAuth(PLAccountTypeExtension::lowercaseToString(accountType), onAnswer);
  }
}

void PLAccount::OnAuthorised(const std::string& text) {
  // Taken out of the queue before anything else runs, because `send` and the handler may call
  // Authorise and change the queue.
  const Authorisation done = std::move(_authorisations.front());
  _authorisations.pop_front();
  if (!_authorisations.empty()) {
    BeginAuthorisation();
  }
  const Json identity = Json::Parse(text);
  if (!identity.IsObject()) {
    return;
  }
  const int32_t code = identity["errorCode"].AsInt();
  if (code == 0) {
    done.send(identity);
    return;
  }
  const std::string message = identity["errorMessage"].AsText();
  done.handler(code, message, nullptr);
  PLSDK::GetInstance().report("Account " + done.operation + " request, social auth error = " + message);
}

// `operation` is kept as a bare pointer until the answer comes, so it must be a string literal or
// live as long.
void PLAccount::Send(const char* operation, const std::string& url, const Json& body,
                     PLAccountHandler handler) {
  engine::Log(engine::LogKind::Message,
              std::string("[PLAccount] ") + operation + " request = " + PLUtils::Masked(body));
  const PLHttpRequestData request{
      .url = url, .headersDict = {{"Content-Type", "application/json"}}, .requestContent = body.Write()};
  // The round is captured by value at sending time. If it has moved on when the answer comes,
  // neither the handler nor currentUser is touched.
  PLSDK::GetInstance().getHttpAPI().Send(
      request, [this, operation, handler, round = _round](bool success, const PLHttpResponseData& response) {
        if (round != _round) {
          return;
        }
        if (success) {
          OnAnswer(operation, response.responseContent, handler);
          return;
        }
        const std::string problem = std::string("Account ") + operation + " request, http connect error !";
        handler(ConnectionFailed, problem, nullptr);
        PLSDK::GetInstance().report(problem);
      });
}

void PLAccount::OnAnswer(const char* operation, const std::string& content, const PLAccountHandler& handler) {
  engine::Log(engine::LogKind::Message,
              std::string("[PLAccount] ") + operation + " response = " + PLUtils::MaskedText(content));
  // Without a handler the answer is only logged, and currentUser stays as it was.
  if (!handler) {
    return;
  }
  const std::string about = std::string("Account ") + operation + " request, ";
  const Json answer = Json::Parse(content);
  // A missing code reads as AnswerUnreadable, which isn't 0, so Has below tells a refusal by the
  // passport from an answer that isn't its own. {"code": 5, "msg": "x"} reaches the handler as 5
  // and "x".
  const int32_t code = answer["code"].AsInt(AnswerUnreadable);
  const std::string message = answer["msg"].AsText();
  if (code != 0 && answer.Has("code")) {
    handler(code, message, nullptr);
    PLSDK::GetInstance().report(about + "passport error = " + message);
    return;
  }
  auto user = code == 0 ? parsePLUserWithResponseJobj(answer) : std::nullopt;
  if (!user) {
    // Such as the login page of a hotel's network. Whoever waits must hear of it, or the game hangs at its
    // start.
    handler(AnswerUnreadable, about + "answer unreadable !", nullptr);
    PLSDK::GetInstance().report(about + "answer unreadable !");
    return;
  }
  // This answer has already passed its own round check, so its handler still runs below.
  if (currentUser && currentUser->UserId != user->UserId) {
    // What was asked for the other account would give this one its login.
    ++_round;
    _authorisations.clear();
  }
  // Stored before the handler runs, so the handler can already make requests as this user. The
  // pointer it gets leads to this member and must not be kept: a later login changes what is
  // behind it.
  currentUser = std::move(user);
  handler(0, message, &*currentUser);
}

// Gives a user only when both keys are there and the creation time is a number to its last
// character: "1500" passes, "15a" stops at the "a" and is refused. An empty time needs its own
// check, because from_chars would stop at once, exactly at the end, and look finished.
std::optional<PLUser> PLAccount::parsePLUserWithResponseJobj(const Json& responseDict) {
  const Json& data = responseDict["data"];
  PLUser user;
  user.UserId = data["kvid"].AsText();
  user.SessionKey = data["sessionKey"].AsText();
  const std::string created = data["createTimeMs"].AsText();
  const char* const end = created.data() + created.size();
  if (!data.Has("kvid") || !data.Has("sessionKey") || created.empty() ||
      std::from_chars(created.data(), end, user.UserIdCreateTs).ptr != end) {
    return std::nullopt;
  }
  for (const Json& entry : data["bindInfos"].Items()) {
    // An unknown type yields no place; it is logged and skipped, and the user is still good. If a
    // type comes twice, the later entry wins.
    if (auto* place = user.SocialData(static_cast<PLAccountType>(entry["bindType"].AsInt()))) {
      const Json& info = entry["bindInfo"];
      *place = PLUserSocialData{info["id"].AsText(), info["name"].AsText(), info["email"].AsText()};
    } else {
      Error("[PLAccount] parsePLUserWithResponseJobj unknow account type !!!");
    }
  }
  return user;
}
