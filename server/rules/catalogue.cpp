// Walks the generated list of databases.
#include "server/rules/catalogue.h"

#include "base/split.h"
#include "server/world/data_sets.h"

namespace server {
namespace {

struct CataloguedDatabase {
  std::string_view name;
  const char* keyColumns;  // with blanks between them
  bool isServerOnly;
};

#include "server/catalogue.inc"

}  // namespace

void DeclareDatabases() {
  for (const CataloguedDatabase& database : Databases) {
    DataSet::Declare(database.name, Split(database.keyColumns, ' '), database.isServerOnly);
  }
}

}  // namespace server
