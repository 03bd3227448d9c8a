// Lists the bag's potentials, and raises or sells the chosen one.
#include "game/features/beast/potential/potential_store.h"

#include "data/config/items.h"
#include "data/db/package.h"
#include "game/base/economy_events.h"
#include "game/base/module_refer.h"
#include "game/features/beast/armory/armory_item_cell.h"
#include "game/features/beast/potential/beast_study_module.h"
#include "game/features/beast/potential/open_windows.h"
#include "game/features/beast/potential/parameters.h"
#include "game/features/beast/potential/potential_info.h"

// Shows the potentials in the bag as a list, with the chosen one and its upgrade beside it. Feeds,
// taps and changes of the bag all go through Choose, which reads the bag again, rebuilds the list
// and sets the left page. _chosen and _place keep the choice between calls, so that it can move on
// when an item has been raised or sold. After an upgrade the left page first shifts the store's
// focus, then lets its base class announce the new level.
class BeastPotentialStoreLeftPageInfo : public BeastPotentialItemUpgradeInfo {
 public:
  using Self = BeastPotentialStoreLeftPageInfo;
  static void Describe(WindowDescription<Self>& part) {
    DescribeWith(part, "p_btn_sell", "beast_potential_armory_breakdown_button", &Self::OnSellPotentialClick);
  }

 private:
  SentRequest SendUpgrade(const BeastStudyMainConfigCell& potential, int64_t diamond,
                          Lockable lockable) override {
    return ModuleRefer::BeastStudyModule().SendBeastStudyUpgrade(potential.GetItemInternalId(), diamond,
                                                                 lockable);
  }
  void OnUpgraded(const BeastStudyMainConfigCell& former) override {
    // Both are pointers to config rows, so equal addresses mean the same level. If the last item
    // of this kind was used up, a change of the bag may already have moved the choice to the next
    // level, and this is false.
    if (_active == &former) {  // the player has gone on to no other, and there are more of its kind
      PotentialWindows::FocusStoreOn(former.Next);
    }
    BeastPotentialItemUpgradeInfo::OnUpgraded(former);
  }
  void OnSellPotentialClick() {
    Open<BeastPotentialSellUIMediator>({.beastStudyInternalId = _active->InternalId});
  }
};

REGISTER_PART(BeastPotentialStoreLeftPageInfo);
REGISTER_PART(BeastPotentialStoreComponent);

void BeastPotentialStoreComponent::Describe(WindowDescription<Self>& part) {
  auto [left, right] = part.Columns(1, 1);
  left.Part(BIND(_leftPage, "p_content_left")).Grow();
  right.List<BeastArmoryItemCell>(BIND(_tableView, "p_item_table"), 5).Empty("beast_potential_none_type_tip");
}

void BeastPotentialStoreComponent::OnBound() {
  Listen().Event<GoodsChangedEvent>([this] {
    // The bag can change before the page has been fed, when there is no choice to keep yet.
    if (HasItem()) {
      Choose(_chosen);
    }
  });
}

void BeastPotentialStoreComponent::OnFeed(const int32_t& activeItemInternalId) {
  // A new feed forgets the old place, so an item that can't be found falls back to the first row.
  _place = 0;
  if (const int place = Choose(activeItemInternalId); place >= 0) {
    _tableView->FocusOnData(_tableView->getChild(place));
  }
}

int BeastPotentialStoreComponent::Choose(int32_t itemId) {
  auto owned = DBRefer::PackageDatabase().GetBeastStudyList();
  // Sorted before the search, because _place is a position in this order.
  SortByItem(owned, &ItemlistConfigCell::Quality);
  auto chosen = std::ranges::find(owned, itemId, &PackageDatabaseCell::i_item);
  // An item that has left the bag but has a config row may have been raised, so its next level is
  // looked for before the place is used.
  if (const auto* gone =
          chosen == owned.end() ? ConfigRefer::BeastStudyMainConfig().GetCellForItemId(itemId) : nullptr) {
    chosen = std::ranges::find(owned, gone->Next, &PackageDatabaseCell::i_item);
  }
  if (chosen == owned.end() && !owned.empty()) {  // the one that stands in its place now
    // With four rows and _place 3, selling the last leaves three rows, and the clamp gives 2, the
    // new last one. The -1 kept from an empty bag becomes 0.
    chosen = owned.begin() + std::clamp<std::ptrdiff_t>(_place, 0, std::ssize(owned) - 1);
  }
  std::vector<BeastArmoryItemData> cells;
  for (const auto& row : owned) {
    // The loop runs only if there are rows, and then chosen points to one of them.
    cells.push_back({row->i_item, row == *chosen, To<&Self::OnBeastPotentialtemClicked>(this)});
  }
  _tableView->SetItems(cells);
  // 0 for an empty bag goes on to the left page, which hides for an item without a row.
  _chosen = owned.empty() ? 0 : (*chosen)->i_item;
  _leftPage->SetActiveSkillItem(_chosen);
  _place = owned.empty() ? -1 : static_cast<int>(chosen - owned.begin());
  return _place;
}
