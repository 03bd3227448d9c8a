// Complaints of players about players.
#pragma once

#include <string>

#include "server/rules/call.h"

namespace server {

enum class ReportKind { Chat = 1, Portrait = 2, Moderator = 3 };

/// Refuses a complaint of oneself, or of nobody.
void FileReport(Call& call, int64_t uid, ReportKind kind, const std::string& content = {});

}  // namespace server
