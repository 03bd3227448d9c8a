// The publisher's passport service: an account for each device, and identities on social platforms that lead
// to it.
#pragma once

#include <string>

#include "server/rules/call.h"

namespace server {

/// The token that a social platform gives to the owner of an id, the first who logs in with it. Nobody else
/// gets one.
std::string TokenOfIdentity(Call& call, const std::string& id, const std::string& who);

/// Serves one action ("login", "new_account", "social_login", "bind", "unbind") and gives the whole answer.
Json AnswerPassport(Call& call, const std::string& action, const Json& request);

}  // namespace server
