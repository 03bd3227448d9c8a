// The registry of client databases: DBRefer::CityDatabase().FindCell(uid). A database's accessor is declared
// beside its class ("data/db/city.h"), so a new database compiles anew only what uses that file.
#pragma once

/// Every accessor creates its database on the first use. Main thread only; keep no reference across a restart.
namespace DBRefer {

/// Forgets the databases, after the database manager has dropped them.
void Reset();

}  // namespace DBRefer

/// Tells the database manager which class holds which of the server's data sets.
class DatabaseRegister {
 public:
  static void RegisterAllDatabase();

 private:
  static void RegisterManual();
};
