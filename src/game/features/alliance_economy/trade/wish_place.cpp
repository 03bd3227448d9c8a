// Shows a place with its item, free or locked.
#include "game/features/alliance_economy/trade/wish_place.h"

#include "game/ui/icons/icon_of.h"

// Builds all six places on each call, however many wishes there are; a place beyond the end of the
// list gets a null wish. With two wishes, places 0 and 1 carry them, 2 and 3 are free, 4 and 5 are
// locked. A seventh wish would get no place.
std::vector<AllianceWishPlaceData> AllianceWishPlaceData::Of(
    const AllianceTradeModule::Wishes& wishes, int64_t chosenItem,
    const Delegate<void(const AllianceTradeDatabaseCell&)>& onTap) {
  constexpr size_t FreePlaces = 4;
  std::vector<AllianceWishPlaceData> places;
  for (size_t i = 0; i < Places; ++i) {
    const auto wish = i < wishes.size() ? wishes[i] : nullptr;
    // The lock goes by position alone, so a wish in place 4 or 5 carries the flag too. OnFeed
    // looks at the wish first and shows it without a lock.
    places.push_back({.wish = wish,
                      .isLocked = i >= FreePlaces,
                      .isChosen = wish && wish->i_config == chosenItem,
                      .onTap = onTap});
  }
  return places;
}

REGISTER_PART(AllianceWishPlace);

void AllianceWishPlace::Describe(WindowDescription<Self>& part) {
  Pane place = part.Size(84, 84).Stack();
  place.Cover(BIND(_chosen), "sp_card_on");
  Pane cases = place.States(BIND(_cases)).Size(76, 76);
  cases.Part(BIND(_icon, "p_item_case_1")).Size(72, 72);
  cases.Image("sp_item_frame_0").Name("p_icon_slot_unlock").Size(72, 72);
  cases.Image("sp_item_frame_0")
      .Name("p_icon_slot_locked")
      .Size(72, 72)
      .Image("sp_icon_lock")
      .Size(36, 36)
      .At(Edge::Middle);
}

void AllianceWishPlace::OnFeed(const AllianceWishPlaceData& place) {
  SetVisible(_chosen, place.isChosen);
  if (!place.wish) {
    _cases->Show(place.isLocked ? Case::Locked : Case::Free);
    return;
  }
  _cases->Show(Case::Wish);
  // The handler holds its own copies of the callback and the wish, so a later tap doesn't depend
  // on the fed data.
  IconOf::Goods(static_cast<int32_t>(place.wish->i_config))
      ->SetIcon(*_icon, [onTap = place.onTap, wish = place.wish] { onTap(*wish); });
}
