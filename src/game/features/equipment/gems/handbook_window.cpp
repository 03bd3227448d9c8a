// EquipmentStoneHandbookUIMediator: the best chips of each group and grade.
#include "game/ui/handbook/handbook_window.h"

#include "data/config/items.h"
#include "data/config/lord_gem.h"
#include "framework/core/n_logger.h"
#include "game/features/equipment/gems/equipment_stone_module.h"
#include "game/features/equipment/gems/parameters.h"
#include "util/localization/i18n.h"
#include "util/localization/quality_color.h"

// Sorts the chips meant for the handbook into groups, and within each group into one shelf per
// grade, then hands the result to the HandbookWindow base to show. Both levels are walked by
// priority, and a group or shelf without chips is left out.
class EquipmentStoneHandbookUIMediator : public HandbookWindow {
 public:
  static void Describe(WindowDescription<EquipmentStoneHandbookUIMediator>& window) {
    window.Base<HandbookWindow>().Title("id_uppercase_microchip_gallery");
  }

 private:
  using Gems = std::vector<LordGemMainConfigCell*>;
  static constexpr int32_t _activeGemInternalId = 12700090;  // the chip that is chosen at first

  void OnOpen() override;
  static void AddGroupGems(std::vector<HandbookGroup>& groups, const LordGemGroupConfigCell& row,
                           const Gems& gems);
  static void AddGradeGem(HandbookGroup& group, const LordGemGradeConfigCell& row, const Gems& gems);
  std::string TitleOf(const ItemlistConfigCell& item) const override { return item.LocColorName(); }
  // Adds a log line to the choice; the base call has to stay, as it does the actual choosing.
  void OnEntryChosen(const HandbookEntry& entry) override {
    NLogger::LogChannel(EquipmentStoneModule::ChanelName,
                        "[EquipmentStoneHandbookUIMediator] stone  is clicked");
    HandbookWindow::OnEntryChosen(entry);
  }
};

REGISTER_WINDOW(EquipmentStoneHandbookUIMediator);

namespace {

/// All rows of a table, those with the highest priority first.
template <class Config>
auto ByPriority(const Config& config) {
  auto rows = config.All([](const auto&) { return true; });
  // Stable, so rows of equal priority keep the order of the table: priorities 1, 3, 3 become 3, 3,
  // 1 with the two threes in their old order.
  std::ranges::stable_sort(rows, std::greater(), [](const auto* row) { return row->Priority; });
  return rows;
}

}  // namespace

void EquipmentStoneHandbookUIMediator::OnOpen() {
  // Fetched once and passed down; each group takes its own chips out of this list, in the order it
  // has here.
  const Gems gems = ConfigRefer::LordGemMainConfig().GetLordGemShowInHandbook();
  std::vector<HandbookGroup> groups;
  for (const auto* group : ByPriority(ConfigRefer::LordGemGroupConfig())) {
    AddGroupGems(groups, *group, gems);
  }
  const auto* first = ConfigRefer::LordGemMainConfig().Find(_activeGemInternalId);
  // Falls back to item 0 when the table has no row for the first chip.
  ShowGroups(groups, first ? first->GetItemID() : 0);
}

void EquipmentStoneHandbookUIMediator::AddGroupGems(std::vector<HandbookGroup>& groups,
                                                    const LordGemGroupConfigCell& row, const Gems& gems) {
  Gems own;
  // Narrows the chips to this group first, so that AddGradeGem has only the grade left to compare.
  std::ranges::copy_if(gems, std::back_inserter(own),
                       [&](const auto* gem) { return gem->Group == row.InternalId; });
  HandbookGroup group{Utils::I18N(row.GroupName), {}};
  // The same sorted grades are used for every group, so shelves come in the same order throughout
  // the handbook.
  for (const auto* grade : ByPriority(ConfigRefer::LordGemGradeConfig())) {
    AddGradeGem(group, *grade, own);
  }
  // Checked only after all grades have been tried, since a group has shelves only if one of them
  // found a chip.
  if (!group.shelves.empty()) {
    groups.push_back(std::move(group));
  }
}

void EquipmentStoneHandbookUIMediator::AddGradeGem(HandbookGroup& group, const LordGemGradeConfigCell& row,
                                                   const Gems& gems) {
  HandbookShelf shelf{Utils::I18N(row.GradeName), {}};
  int32_t quality = 0;
  for (const LordGemMainConfigCell* gem : gems) {
    if (gem->Grade == row.InternalId) {
      shelf.entries.push_back({gem->GetItemID(), gem->Benefits});
      // The last chip of the shelf that has an item decides the colour. Qualities 3 and then 4
      // give 4; a chip without an item keeps the quality found before it.
      quality = gem->GetItem() ? gem->GetItem()->Quality : quality;
    }
  }
  // The title can be coloured only after the loop, when the quality is known. It stays 0 for a
  // shelf without chips, which is dropped right below.
  shelf.title = Utils::GetQualityColoredText(quality, shelf.title);
  if (!shelf.entries.empty()) {
    group.shelves.push_back(std::move(shelf));
  }
}
