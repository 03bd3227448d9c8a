/*
 * Opens the common contact search, set up for finding a leader: it passes the title, the message
 * to search with and the texts for an empty result, and turns use_apply off.
 */
#include "game/features/throne/headquarters/leader_search.h"

#include "game/features/chat/parameters.h"

void OpenLeaderSearch() {
  Open<ContactAddUIMediator>(ContactSearchParameter{.use_apply = false,
                                                    .ui_title = "id_uppercase_search_leader",
                                                    .msg_key = "KingdomWar:SearchUser",
                                                    .ui_haveno_data = "chat_search_title_boss_pack",
                                                    .ui_toast_nofound = "toast_chat_search_not_found",
                                                    .no_results = "chat_search_not_found"});
}
