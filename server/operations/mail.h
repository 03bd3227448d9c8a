// What the login needs to know of mails.
#pragma once

#include "server/kingdom.h"

namespace server {

/// Does nothing for a player who has mails.
void GiveFirstMails(Kingdom& kingdom, Player& player);
/// How many are unread: by category, and in "total".
Json UnreadMails(const Player& player);

}  // namespace server
