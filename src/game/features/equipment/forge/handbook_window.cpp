// EquipmentHandBookUIMediator: all suits, grade by grade.
#include "game/ui/handbook/handbook_window.h"

#include "data/config/equipment.h"
#include "data/config/equipment_suit.h"
#include "data/config/items.h"
#include "data/config/lookups.h"
#include "game/features/equipment/equipment_data_extensions.h"
#include "game/features/equipment/forge/parameters.h"
#include "game/features/equipment/suits/equipment_selection.h"
#include "util/localization/i18n.h"
#include "util/localization/quality_color.h"

class EquipmentHandBookUIMediator : public HandbookWindow {
 public:
  static void Describe(WindowDescription<EquipmentHandBookUIMediator>& window) {
    window.Base<HandbookWindow>().Title("id_uppercase_equipment_gallery");
  }

 private:
  void OnOpen() override;
  std::string TitleOf(const ItemlistConfigCell& item) const override { return item.LocColorName(); }
};

REGISTER_WINDOW(EquipmentHandBookUIMediator);

namespace {

/// The six pieces of a tier; none when the handbook lacks one of them.
HandbookShelf ShelfOf(const EquipmentSuitConfigCell& tier) {
  HandbookShelf shelf{Utils::GetQualityColoredText(tier.Quality, Utils::I18N(tier.QualityDescription)), {}};
  for (int32_t position = 1; position <= 6; ++position) {
    const auto* line = LogicSuit::GetEquipmentByType(position, tier);
    const auto* piece =
        line ? ConfigRefer::EquipmentMainConfig().First([=](const EquipmentMainConfigCell& one) {
          return one.EquipmentGroup == line->InternalId && one.Handbook == 1;
        })
             : nullptr;
    if (piece == nullptr) {
      return {};
    }
    shelf.entries.push_back({EquipmentDataExtensions::GetItemInternalID(*piece), piece->Benefit});
  }
  return shelf;
}

std::vector<HandbookGroup> AllSuits() {
  auto suits = ConfigRefer::EquipmentSuitGroupConfig().All([](const auto&) { return true; });
  std::ranges::stable_sort(suits, std::greater(), &EquipmentSuitGroupConfigCell::HandbookDisplay);
  std::vector<HandbookGroup> groups;
  for (const EquipmentSuitGroupConfigCell* suit : suits) {
    HandbookGroup group{suit->LocName(), {}};
    const auto tiers = ConfigRefer::EquipmentSuitConfig().All(
        [=](const EquipmentSuitConfigCell& tier) { return tier.SuitGroup == suit->InternalId; });
    for (const EquipmentSuitConfigCell* tier : SortedBy(tiers, &EquipmentSuitConfigCell::GradeWeight)) {
      if (HandbookShelf shelf = ShelfOf(*tier); !shelf.entries.empty()) {
        group.shelves.push_back(std::move(shelf));
      }
    }
    if (!group.shelves.empty()) {
      groups.push_back(std::move(group));
    }
  }
  return groups;
}

}  // namespace

void EquipmentHandBookUIMediator::OnOpen() {
  const std::vector<HandbookGroup> suits = AllSuits();
  ShowGroups(suits, suits.empty() ? 0 : suits.front().shelves.front().entries.front().itemId);
}
