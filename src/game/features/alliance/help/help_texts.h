// What a call for help is about, in words.
#pragma once

#include <string>

class AllianceHelpDatabaseCell;

/// For the list of calls; empty for a job that isn't known.
std::string GetTaskContent(const AllianceHelpDatabaseCell& help);
