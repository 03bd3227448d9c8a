// The player's friends, invitations and blocks.
#include "data/db/contact.h"

#include "game/base/module_refer.h"
#include "game/features/player/player_module.h"

bool ContactDatabaseCell::IsBlocked() const {
  return status == static_cast<int32_t>(ContactStatus::BLOCK) ||
         status == static_cast<int32_t>(ContactStatus::BE_BLOCKED);
}

std::shared_ptr<ContactDatabaseCell> ContactDatabase::GetContact(int64_t contact_uid) const {
  return FindCell(ModuleRefer::PlayerModule().Uid(), contact_uid);
}

bool ContactDatabase::HaveStatus(int32_t status, const std::vector<ContactStatus>& statuses) const {
  return std::ranges::find(statuses, static_cast<ContactStatus>(status)) != statuses.end();
}

std::vector<std::shared_ptr<ContactDatabaseCell>> ContactDatabase::GetContactList(
    const std::vector<ContactStatus>& statuses) const {
  const int64_t player = ModuleRefer::PlayerModule().Uid();
  return All(
      [&](const ContactDatabaseCell& row) { return row.uid == player && HaveStatus(row.status, statuses); });
}

std::shared_ptr<ContactDatabaseCell> ContactDatabase::GetLatestApply() const {
  std::shared_ptr<ContactDatabaseCell> latest;
  for (const auto& row : GetContactList({ContactStatus::BE_INVITE}))
    if (row->mtime > (latest ? latest->mtime : 0)) latest = row;
  return latest;
}
