// What the schemas declare, by name.
#pragma once

namespace server {

/// Tells the world the key of every database, and which ones no client sees.
void DeclareDatabases();

}  // namespace server
