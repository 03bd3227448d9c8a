// EquipmentHandBookUIMediator: all suits, grade by grade.
#include "game/ui/handbook/handbook_window.h"

#include "data/config/equipment.h"
#include "data/config/equipment_suit.h"
#include "data/config/items.h"
#include "game/features/equipment/equipment_data_extensions.h"
#include "game/features/equipment/forge/equipment_handbook_data.h"
#include "game/features/equipment/forge/parameters.h"
#include "util/localization/i18n.h"
#include "util/localization/quality_color.h"

// Turns the handbook data into the groups, shelves and entries that the base window displays. The
// data is built anew at each opening, as a temporary that lives just until SetSuitGroups returns,
// so no reference to its suits may be kept.
class EquipmentHandBookUIMediator : public HandbookWindow {
 public:
  static void Describe(WindowDescription<EquipmentHandBookUIMediator>& window) {
    window.Base<HandbookWindow>().Title("id_uppercase_equipment_gallery");
  }

 private:
  void OnOpen() override { SetSuitGroups(EquipmentHandbookData()); }
  void SetSuitGroups(const EquipmentHandbookData& handBook);
  std::string TitleOf(const ItemlistConfigCell& item) const override { return item.LocColorName(); }
};

REGISTER_WINDOW(EquipmentHandBookUIMediator);

namespace {

HandbookShelf ShelfOf(const HandBookSuit& suit) {
  const EquipmentSuitConfigCell& tier = suit.SuitConfigCell;
  HandbookShelf shelf{Utils::GetQualityColoredText(tier.Quality, Utils::I18N(tier.QualityDescription)), {}};
  // Pieces are dereferenced without a check, so the caller must pass a suit whose IsShow is true.
  for (const EquipmentMainConfigCell* piece : suit.Suit) {
    shelf.entries.push_back({EquipmentDataExtensions::GetItemInternalID(*piece), piece->Benefit});
  }
  return shelf;
}

}  // namespace

void EquipmentHandBookUIMediator::SetSuitGroups(const EquipmentHandbookData& handBook) {
  std::vector<HandbookGroup> shown;
  for (const HandBookSuitGroup& suits : handBook.suitGroups) {
    // A group without a complete tier is skipped here, before its heading is added, so no heading
    // stands above an empty group.
    if (!suits.IsShow()) {
      continue;
    }
    // The reference points into the vector and holds until the next emplace_back, which comes
    // after this group's shelves are filled.
    HandbookGroup& group = shown.emplace_back(HandbookGroup{suits.GroupConfig.LocName(), {}});
    for (const HandBookSuit& suit : suits.GroupSuits) {
      if (suit.IsShow()) {
        group.shelves.push_back(ShelfOf(suit));
      }
    }
  }
  // This is the first piece of the first shown tier, so it is among the entries built above. With
  // nothing shown it is null, and 0 is passed as the item.
  const EquipmentMainConfigCell* first = handBook.FindDefaultEquipment();
  ShowGroups(shown, first ? EquipmentDataExtensions::GetItemInternalID(*first) : 0);
}
