// The search with which the chief finds a player to honour.
#pragma once

/// Lists players of the kingdom by name; a tap on one opens his profile.
void OpenLeaderSearch();
