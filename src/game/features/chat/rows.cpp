// Members of this feature's table and database rows that need the game's modules.
#include "data/db/contact.h"
#include "game/base/module_refer.h"
#include "game/features/player/player_module.h"

std::shared_ptr<ContactDatabaseCell> ContactDatabase::GetContact(int64_t contact_uid) const {
  return FindCell(ModuleRefer::PlayerModule().Uid(), contact_uid);
}

std::vector<std::shared_ptr<ContactDatabaseCell>> ContactDatabase::GetContactList(
    const std::vector<ContactStatus>& statuses) const {
  const int64_t player = ModuleRefer::PlayerModule().Uid();
  return All(
      [&](const ContactDatabaseCell& row) { return row.uid == player && HaveStatus(row.status, statuses); });
}
