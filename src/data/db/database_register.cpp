// The databases whose classes the generator doesn't know whole.
#include "data/db/benefit.h"
#include "data/db/user_battle_benefit_database.h"
#include "framework/core/time_utils.h"
#include "framework/service/database_manager.h"

void DatabaseRegister::RegisterManual() {
  DatabaseManager& manager = DatabaseManager::Instance();
  // The string names the data set and the type gives the class that holds its rows. The two
  // user_benefit names differ only in their ending, so keep each beside its own class.
  manager.RegisterDatabaseMap("user_benefit", DatabaseType::Of<UserBenefitDatabase>());
  manager.RegisterDatabaseMap("user_benefit_battle", DatabaseType::Of<UserBattleBenefitDatabase>());
  TimeUtils::UpdateRecord("DatabaseRegister RegisterAllDatabase");
}
