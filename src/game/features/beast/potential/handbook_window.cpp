// BeastPotentialHandbookUIMediator: the catalogue of potentials, by their groups.
#include "game/ui/handbook/handbook_window.h"
#include "data/config/beast_skill.h"
#include "data/config/items.h"
#include "game/features/beast/potential/beast_study_module.h"
#include "game/features/beast/potential/parameters.h"
#include "game/ui/kit.h"

// Shows the potentials of the beasts as a catalogue of groups, filled from two config tables when
// the window opens. Groups without potentials are left out; groups and the potentials within them
// run from the highest priority down. The base window gets the finished groups in one call,
// together with the item that is chosen at first. A later choice is written to the log and then
// handed on to the base window.
class BeastPotentialHandbookUIMediator : public HandbookWindow {
 public:
  static void Describe(WindowDescription<BeastPotentialHandbookUIMediator>& window) {
    window.Base<HandbookWindow>().Popup("beast_potential_showcase_title");  // the armory below it is one
  }

 private:
  void OnOpen() override;
  void OnEntryChosen(const HandbookEntry& entry) override;
};

REGISTER_WINDOW(BeastPotentialHandbookUIMediator);

namespace {

HandbookShelf ShelfOf(std::vector<BeastStudyMainConfigCell*> potentials) {
  // A potential whose Id2Cell() is null counts as priority 0. The sort is stable, so equal
  // priorities keep the order of the incoming list.
  std::ranges::stable_sort(potentials, std::greater(), [](const BeastStudyMainConfigCell* potential) {
    return potential->Id2Cell() ? potential->Id2Cell()->Priority : 0;
  });
  HandbookShelf shelf;
  for (const BeastStudyMainConfigCell* potential : potentials) {
    shelf.entries.push_back({potential->GetItemInternalId(), potential->Benefits});
  }
  return shelf;
}

}  // namespace

void BeastPotentialHandbookUIMediator::OnEntryChosen(const HandbookEntry& entry) {
  if (const auto* potential = ConfigRefer::BeastStudyMainConfig().GetCellForItemId(entry.itemId)) {
    NLogger::LogChannel(BeastStudyModule::ChannelName,
                        "[BeastPotentialHandbookUIMediator] potential {0}  is clicked",
                        potential->InternalId);
  }
  HandbookWindow::OnEntryChosen(entry);
}

void BeastPotentialHandbookUIMediator::OnOpen() {
  const auto& rows = ConfigRefer::BeastStudyGroupConfig().Rows();
  std::vector<const BeastStudyGroupConfigCell*> groupRows(rows.begin(), rows.end());
  std::ranges::stable_sort(groupRows, std::greater(), &BeastStudyGroupConfigCell::Priority);
  std::vector<HandbookGroup> groups;
  int32_t chosen = 0;  // the last potential of the first group
  for (const BeastStudyGroupConfigCell* group : groupRows) {
    // Fetched anew for each group, because the list is cut down to the group here and then moved
    // into its shelf.
    auto potentials = ConfigRefer::BeastStudyMainConfig().GetBeastPotentialShowInHandbook();
    std::erase_if(potentials,
                  [group](const auto* potential) { return potential->Group != group->InternalId; });
    if (!potentials.empty()) {
      // Must run before the push, while groups is still empty for the first group with potentials.
      // back() is read before ShelfOf sorts, so it is the last in the fetched order, which need
      // not be the last one on the shelf.
      chosen = groups.empty() ? potentials.back()->GetItemInternalId() : chosen;
      groups.push_back({Utils::I18N(group->GroupName), {ShelfOf(std::move(potentials))}});
    }
  }
  // With no potentials at all, this passes an empty list and 0 as the chosen item.
  ShowGroups(groups, chosen);
}
