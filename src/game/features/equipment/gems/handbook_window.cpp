// EquipmentStoneHandbookUIMediator: the best chips of each group and grade.
#include "game/ui/handbook/handbook_window.h"

#include "data/config/items.h"
#include "data/config/lord_gem.h"
#include "framework/core/n_logger.h"
#include "game/features/equipment/gems/equipment_stone_module.h"
#include "game/features/equipment/gems/parameters.h"
#include "util/localization/i18n.h"

class EquipmentStoneHandbookUIMediator : public HandbookWindow {
 public:
  static void Describe(WindowDescription<EquipmentStoneHandbookUIMediator>& window) {
    window.Base<HandbookWindow>().Title("id_uppercase_microchip_gallery");
  }

 private:
  void OnOpen() override;
  void OnEntryChosen(const HandbookEntry& entry) override {
    NLogger::LogChannel(EquipmentStoneModule::ChanelName,
                        "[EquipmentStoneHandbookUIMediator] stone  is clicked");
    HandbookWindow::OnEntryChosen(entry);
  }
};

REGISTER_WINDOW(EquipmentStoneHandbookUIMediator);

namespace {

constexpr int32_t kActiveGemInternalId = 12700090;  // the chip that is chosen at first

/// All rows of a table, those with the highest priority first.
template <class Config>
auto ByPriority(const Config& config) {
  auto rows = config.All([](const auto&) { return true; });
  std::ranges::stable_sort(rows, std::greater(), [](const auto* row) { return row->Priority; });
  return rows;
}

}  // namespace

void EquipmentStoneHandbookUIMediator::OnOpen() {
  const auto gems = ConfigRefer::LordGemMainConfig().GetLordGemShowInHandbook();
  std::vector<HandbookGroup> groups;
  for (const auto* group : ByPriority(ConfigRefer::LordGemGroupConfig())) {
    HandbookGroup shown{Utils::I18N(group->GroupName), {}};
    for (const auto* grade : ByPriority(ConfigRefer::LordGemGradeConfig())) {
      HandbookShelf shelf{Utils::I18N(grade->GradeName), {}};
      for (const LordGemMainConfigCell* gem : gems) {
        if (gem->Group == group->InternalId && gem->Grade == grade->InternalId) {
          shelf.entries.push_back({gem->GetItemID(), gem->Benefits});
        }
      }
      if (!shelf.entries.empty()) {
        shown.shelves.push_back(std::move(shelf));
      }
    }
    if (!shown.shelves.empty()) {
      groups.push_back(std::move(shown));
    }
  }
  const auto* first = ConfigRefer::LordGemMainConfig().Find(kActiveGemInternalId);
  ShowGroups(groups, first ? first->GetItemID() : 0);
}
