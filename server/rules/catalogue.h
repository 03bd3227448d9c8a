// What the schemas declare, by name.
#pragma once

#include <string_view>

namespace server {

/// Tells the world the key of every database, and which ones no client sees.
void DeclareDatabases();

/// Whether the client has a request of this name, such as "City:TrainTroop".
bool IsClientsOperation(std::string_view name);

}  // namespace server
