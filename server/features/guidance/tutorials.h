// The first tutorial: until its battle, the client plays it without this server.
#pragma once

#include "server/rules/call.h"

namespace server {

/// Does at once what a new player has done in the tutorial, so that he finds his city as he has left it.
void RepeatTutorial(Call& call);

}  // namespace server
