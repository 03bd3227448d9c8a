// Lookups in the inventory by what the item table says.
#include "data/db/package.h"

#include "data/config/beast_skill.h"
#include "data/config/building_badge.h"
#include "data/config/items.h"
#include "framework/core/data_utils.h"

namespace {

/// Accepts rows whose item passes the test; an item that the table lacks never does.
template <class Test>
auto OfItem(Test test) {
  // The test is copied into the predicate, but the tests passed in below refer to their caller's
  // arguments. Use the predicate within that call and don't store it.
  return [test](const PackageDatabaseCell& row) {
    const ItemlistConfigCell* item = row.GetItemConfigCell();
    return item && test(*item);
  };
}

// Adds quantities, not rows: stacks of 3 and 5 make 8.
int64_t SumOf(const std::vector<std::shared_ptr<PackageDatabaseCell>>& rows) {
  int64_t sum = 0;
  for (const auto& row : rows) sum += row->quantity;
  return sum;
}

}  // namespace

ItemlistConfigCell* PackageDatabaseCell::GetItemConfigCell() const {
  return ConfigRefer::ItemlistConfig().Find(i_item);
}

// This table is keyed by text, so item 501 is looked up as "501". Null tells that the item is no
// badge, which the badge lists below use as their test.
BuildingBadgeMainConfigCell* PackageDatabaseCell::GetBuildingBadgeMainConfigCell() const {
  return ConfigRefer::BuildingBadgeMainConfig().Find(std::to_string(i_item));
}

BeastStudyMainConfigCell* PackageDatabaseCell::GetBeastStudyMainConfigCell() const {
  return ConfigRefer::BeastStudyMainConfig().Find(std::to_string(i_item));
}

// The index counts from 0; one that is negative or past the last property gives 0, so callers
// needn't check the count first.
int64_t PackageDatabaseCell::GetProperty(int32_t index) const {
  return index >= 0 && index < PropertyCount() ? _properties[static_cast<size_t>(index)] : 0;
}

// Clearing comes first, as the values are appended and a second update would otherwise pile up
// behind the old ones.
void PackageDatabaseCell::OnPropertyChanged() {
  _properties.clear();
  for (const Json& value : property.Items()) _properties.push_back(DataUtils::ToObject<int64_t>(value));
}

// Maps item ids to the amounts needed. Each item must suffice by itself, and an empty map is
// always satisfied.
bool PackageDatabase::HasItems(const OrderedMap<int32_t, int32_t>& needed) const {
  return std::ranges::all_of(
      needed, [this](const auto& item) { return GetUserItemCount(item.first) >= item.second; });
}

PackageDatabase::RowList PackageDatabase::GetItemListByType(const std::string& type) const {
  return All(OfItem([&](const ItemlistConfigCell& item) { return item.Type == type; }));
}

// Para1 counts only together with the type "resource" here; GetItemListByPara1 accepts it on items
// of every type.
PackageDatabase::RowList PackageDatabase::GetItemListByResource(const std::string& res) const {
  return All(
      OfItem([&](const ItemlistConfigCell& item) { return item.Type == "resource" && item.Para1 == res; }));
}

PackageDatabase::RowList PackageDatabase::GetItemListByPara1(const std::string& para1) const {
  return All(OfItem([&](const ItemlistConfigCell& item) { return item.Para1 == para1; }));
}

// Both the type and the inventory type must match before a row's quantity is added.
int64_t PackageDatabase::GetItemCountByType(const std::string& type, const std::string& inventoryType) const {
  return SumOf(All(OfItem([&](const ItemlistConfigCell& item) {
    return item.Type == type && item.InventoryType == inventoryType;
  })));
}

int64_t PackageDatabase::GetItemCountByPara2(const std::string& type, const std::string& para2) const {
  return SumOf(
      All(OfItem([&](const ItemlistConfigCell& item) { return item.Type == type && item.Para2 == para2; })));
}

// Rows with a quantity of 0 don't count here, although GetItemListByType lists them. The quantity
// is tested first, which saves the table lookup for empty rows.
bool PackageDatabase::HasItemByType(const std::string& type) const {
  const auto isOfType = OfItem([&](const ItemlistConfigCell& item) { return item.Type == type; });
  return Any([&](const PackageDatabaseCell& row) { return row.quantity > 0 && isOfType(row); });
}

// The returned pointer itself is the condition: rows with a badge entry stay, null drops the row.
PackageDatabase::RowList PackageDatabase::GetAllBadgeList() const {
  return All([](const PackageDatabaseCell& row) { return row.GetBuildingBadgeMainConfigCell(); });
}

PackageDatabase::RowList PackageDatabase::GetBadgeListByBuildingType(int32_t badgeTypeInternalId) const {
  return All([=](const PackageDatabaseCell& row) {
    // Most items are no badges, so null must be ruled out before the type is read.
    const BuildingBadgeMainConfigCell* badge = row.GetBuildingBadgeMainConfigCell();
    return badge && badge->Type == badgeTypeInternalId;
  });
}

PackageDatabase::RowList PackageDatabase::GetBeastStudyList() const {
  return All([](const PackageDatabaseCell& row) { return row.GetBeastStudyMainConfigCell(); });
}

// Matches the type in the study table, not the Type of the item table that GetItemListByType uses.
PackageDatabase::RowList PackageDatabase::GetBeastStudyForStudyType(int32_t studyTypeInternalId) const {
  return All([=](const PackageDatabaseCell& row) {
    const BeastStudyMainConfigCell* study = row.GetBeastStudyMainConfigCell();
    return study && study->Type == studyTypeInternalId;
  });
}
