// What the schemas declare, by name.
#pragma once

#include <span>
#include <string_view>

namespace server {

/// Tells the world the key of every database, and which ones no client sees.
void DeclareDatabases();

/// The names of all requests that the client has, such as "City:TrainTroop".
std::span<const std::string_view> ClientsOperations();

}  // namespace server
