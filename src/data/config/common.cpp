// Lock texts of features; notifications by group.
#include "data/config/common.h"

#include "util/localization/i18n.h"

// Puts a feature's Param into its localized lock text, and lists the notifications whose Type
// equals the given group.
std::string FunctionOpenConfigCell::LocDesc() const {
  return Utils::I18N(Description, "0", Param);
}

std::vector<NotificationConfigCell*> NotificationConfig::GetNotifications(int32_t group) const {
  return All([group](const NotificationConfigCell& row) { return row.Type == group; });
}
