// Lists of city buffs.
#include "data/config/city_buff.h"

#include "data/config/lookups.h"

// Filters and sorts each kind of buff group once, and indexes the buffs by group on first use.
// Each type needs a list of its own, since a filled list is returned without another look at the
// type.
const std::vector<CityBuffGroupConfigCell*>& CityBuffGroupConfig::Groups(std::string_view type,
                                                                         GroupList& list) const {
  if (!list) list = SortedBy(All([type](const Row& group) { return group.Type == type; }), &Row::Priority);
  return *list;
}

const std::vector<CityBuffGroupConfigCell*>& CityBuffGroupConfig::GetBuffGroups(
    const std::string& type) const {
  // Every type other than "battle" gets the economic groups.
  return type == "battle" ? Battles() : Economics();
}

const std::vector<CityBuffMainConfigCell*>* CityBuffMainConfig::GetBuffs(int32_t groupId) const {
  if (_group2Buffs.empty())
    for (CityBuffMainConfigCell* buff : Rows()) _group2Buffs[buff->Group].push_back(buff);
  return _group2Buffs.Find(groupId);
}
