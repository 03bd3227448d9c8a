// Blocks and invitations among contacts.
#include "data/db/contact.h"

// True for a block in either direction, whether the status is BLOCK or BE_BLOCKED.
bool ContactDatabaseCell::IsBlocked() const {
  return status == static_cast<int32_t>(ContactStatus::BLOCK) ||
         status == static_cast<int32_t>(ContactStatus::BE_BLOCKED);
}

bool ContactDatabase::HaveStatus(int32_t status, const std::vector<ContactStatus>& statuses) const {
  return std::ranges::find(statuses, static_cast<ContactStatus>(status)) != statuses.end();
}

// The strict comparison keeps the first of several rows with the same mtime, and a row whose mtime
// is 0 is passed over. Null if nothing qualifies.
std::shared_ptr<ContactDatabaseCell> ContactDatabase::GetLatestApply() const {
  std::shared_ptr<ContactDatabaseCell> latest;
  for (const auto& row : GetContactList({ContactStatus::BE_INVITE}))
    if (row->mtime > (latest ? latest->mtime : 0)) latest = row;
  return latest;
}
