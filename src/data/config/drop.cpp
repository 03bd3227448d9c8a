// The entries of a drop group.
#include "data/config/drop.h"

std::vector<DropMainConfigCell*> DropMainConfig::GetDropMainCellListByDropGroupId(int32_t groupId) const {
  return All([groupId](const DropMainConfigCell& row) { return row.DropGroup == groupId; });
}
