// CustomerSupportService: the two screens of the support kit. Each call gives false when there is no kit.
#pragma once

#include <string>

namespace CustomerSupportService {

bool ShowConversation(const std::string& userName, const std::string& userId, const std::string& serverId);
/// For the player who is logged in.
bool ShowConversationOfPlayer();
bool ShowFAQs();

}  // namespace CustomerSupportService
