// PLAccount: the player's account at the publisher's passport service. A device logs in by itself; an
// identity on a social platform can be bound to the account, and leads back to it from another device.
#pragma once

#include <cstdint>
#include <deque>
#include <optional>
#include <string>

#include "base/delegate.h"
#include "base/json.h"
#include "sdk/pl_user.h"

/// Gets the result code (0: success), a message, and the user unless it failed. Called once.
using PLAccountHandler = Delegate<void(int32_t code, const std::string& message, const PLUser* user)>;

class PLAccount {
 public:
  // Codes of failures that happen on this side; the passport's and the social kits' own come as they are.
  static constexpr int32_t ConnectionFailed = 10000;
  static constexpr int32_t AnswerUnreadable = 10001;
  static constexpr int32_t OtherIdentity = 40001;

  static PLAccount& GetInstance();

  /// Nothing changes when all three are empty.
  void initAccountModule(const std::string& gameId, const std::string& gameSecret,
                         const std::string& accountServerUrl);
  /// Null before the first login.
  const PLUser* getCurrentUser() const { return currentUser ? &*currentUser : nullptr; }

  void login(PLAccountHandler handler);
  /// A fresh account for this device, which gets a new id of its own.
  void createNewAccount(PLAccountHandler handler);
  /// Logs in to the account that the player's identity on the platform is bound to.
  void switchAccount(PLAccountType accountType, PLAccountHandler handler);
  void socialBind(PLAccountType accountType, PLAccountHandler handler);
  void socialUnbind(PLAccountType accountType, PLAccountHandler handler);
  /// Leaves the current user in place: the publisher knows no logout.
  void logout() {}
  void showUserCenter() {}
  void dismissUserCenter() {}
  /// Answers to what has been asked before mean nothing any more, and their handlers aren't called.
  void ForgetRequests();

  /// The user of a successful answer; none when the answer lacks what makes one.
  static std::optional<PLUser> parsePLUserWithResponseJobj(const Json& responseDict);

 private:
  PLAccount() = default;

  Json DeviceBody() const;
  struct Authorisation {
    PLAccountType accountType;
    std::string operation;
    PLAccountHandler handler;
    Delegate<void(const Json& identity)> send;
  };

  /// Runs the platform's login, then `send` with its answer. Asked twice, the same platform answers once.
  void Authorise(PLAccountType accountType, const char* operation, PLAccountHandler handler,
                 Delegate<void(const Json& identity)> send);
  void BeginAuthorisation();
  void OnAuthorised(const std::string& text);
  /// Only the answer was lost, perhaps. Then the device has the other account already.
  void AskWhetherSwitched(int32_t problem, PLAccountHandler handler);
  void Send(const char* operation, const std::string& url, const Json& body, PLAccountHandler handler);
  void OnAnswer(const char* operation, const std::string& content, const PLAccountHandler& handler);

  std::string _gameId;
  std::string _gameSecret;
  std::string _loginUrl;
  std::string _newAccountUrl;
  std::string _socialLoginUrl;
  std::string _bindUrl;
  std::string _unbindUrl;
  std::optional<PLUser> currentUser;
  /// The first is under way. An answer doesn't say whose it is, so the others wait.
  std::deque<Authorisation> _authorisations;
  double _authorisationStart = 0;
  int _round = 0;                  // answers to requests of an earlier one are ignored
  PLAccountHandler _onNewAccount;  // none unless one is being made
};
