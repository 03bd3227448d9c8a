// BeastPotentialItemViewUIMediator: squad by squad, the potentials that the player owns and those he can
// make.
#include "game/base/economy_events.h"
#include "game/features/beast/beast_samples.h"
#include "game/features/beast/potential/item_view_pages.h"
#include "game/features/beast/potential/parameters.h"
#include "game/features/inventory/item_view/item_view_results.h"
#include "game/ui/kit.h"
#include "net/requests/beast_study.h"

// Hosts the three pages of the item view and keeps them up to date while the window is shown. The
// pages send the requests; this window listens for the answers, refreshes the view and announces
// what was made or upgraded. It also knows which squad is active, and the pages ask for that
// through PotentialSquad::GetActiveLeftData. The item id that travels with a request is how an
// answer is matched to its potential.
class BeastPotentialItemViewUIMediator : public Window<std::optional<ItemViewParameter>> {
 public:
  using Self = BeastPotentialItemViewUIMediator;
  static void Describe(WindowDescription<Self>& window);

  const PotentialSquad* GetActiveLeftData() const { return _itemView->ActiveLeftItem().As<PotentialSquad>(); }

 private:
  // A null pointer tells the view that the window was opened without a parameter, which a
  // default-made parameter would hide.
  void OnOpen(const ItemViewParameter& given) override { _itemView->OnOpen(WasGiven() ? &given : nullptr); }
  void OnShow() override;
  void Refresh() { _itemView->Update(); }
  void OnBeastStudyCombine(const BaseServiceResponse& response);
  void OnHandbookClick() { Open<BeastPotentialHandbookUIMediator>(); }

  Ref<ItemViewComponent> _itemView;
};

REGISTER_WINDOW(BeastPotentialItemViewUIMediator);

namespace {

/// The requests of this window carry the potential's item.
const BeastStudyMainConfigCell* PotentialOf(const BaseServiceResponse& response) {
  const auto* item = response.UserDataAs<int32_t>();
  return item ? ConfigRefer::BeastStudyMainConfig().GetCellForItemId(*item) : nullptr;
}

void AnnounceUpgrade(const BaseServiceResponse& response) {
  // The id was attached when the request was sent, so it names the potential as it was before the
  // upgrade.
  if (const BeastStudyMainConfigCell* former = PotentialOf(response)) {
    Open<ItemViewUpgradeUIMediator>(ItemViewResultParameter::Upgraded(*former));
  }
}

}  // namespace

// Defined here because the window's class is known in this file alone. The result is null if the
// window is not found, and also if its active entry is not a squad.
const PotentialSquad* PotentialSquad::GetActiveLeftData() {
  const auto* window = FindWindow<BeastPotentialItemViewUIMediator>();
  return window ? window->GetActiveLeftData() : nullptr;
}

void BeastPotentialItemViewUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("id_uppercase_beast_potential").Sample([] {
    return ItemViewParameter{.activeInternalId = Beasts::RowOf(BeastSamples::Studied())->StudyType};
  });
  window.Header()
      .Button("beast_potential_showcase_button", &Self::OnHandbookClick)
      .Name("p_btn_handbook")
      .Size(170, 48);
  ItemViewComponent::DescribeIn<BeastPotentialItemViewLeftPage, BeastPotentialItemViewCenterPage,
                                BeastPotentialItemViewRightPage>(window, BIND(_itemView, "p_content"));
  window.Text("beast_appoint_to_learn_potential").Name("p_text_discription").Centered().Small();
}

// An upgrade is listened to twice: success opens the result window, and the answer refreshes the
// view. Combining has no such second listener, since its handler refreshes by itself.
void BeastPotentialItemViewUIMediator::OnShow() {
  Listeners& listen = ListenWhileShown();
  listen.Success<BeastStudyCombineParameter>(&Self::OnBeastStudyCombine);
  listen.Success<BeastStudyUpgradeParameter>(&AnnounceUpgrade);
  listen.Success<BeastStudyUpgradeByBeastParameter>(&AnnounceUpgrade);
  listen.Answer<BeastStudyUpgradeParameter>(&Self::Refresh);
  listen.Answer<BeastStudyUpgradeByBeastParameter>(&Self::Refresh);
  listen.Answer<BeastStudyLearnParameter>(&Self::Refresh);
  listen.Answer<BeastStudyCancelLearnParameter>(&Self::Refresh);
  listen.Answer<BeastStudySellParameter>(&Self::Refresh);
  listen.Answer<BeastStudyBreakdownParameter>(&Self::Refresh);
  listen.On(DBRefer::BeastAltarDatabase().OnBatchChanged, &Self::Refresh);  // another beast is in the squad
  listen.Event<GoodsChangedEvent>(&Self::Refresh);
  // Catches up with whatever changed while the window was not shown and the listeners were not in
  // place.
  Refresh();
}

void BeastPotentialItemViewUIMediator::OnBeastStudyCombine(const BaseServiceResponse& response) {
  if (const BeastStudyMainConfigCell* made = PotentialOf(response)) {
    // Comes before ShowMade, so that the lists already contain the new potential when the view is
    // told to show it.
    Refresh();
    _itemView->ShowMade(*made);
  }
}
