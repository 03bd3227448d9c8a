// WallSelectBeastUIMediator: the player's beasts, of which one may guard the wall.
#include "game/features/beast/garrison/garrison_parts.h"
#include "game/features/buildings/wall/parameters.h"

// Fills a popup with one row per beast of the player, those ready for the wall first. OnOpen reads
// and sorts the beasts once. After that, a change in the beast table only makes the existing rows
// redraw, so the order and number of rows stay as they were at opening.
class WallSelectBeastUIMediator : public Window<> {
 public:
  using Self = WallSelectBeastUIMediator;
  static void Describe(WindowDescription<Self>& window) {
    window.Popup("beast_status_patrol_title").Size(760, 660);
    window.Scroll()
        .Repeat<BeastGarrisonSelectionComponent>(BIND(_items, "p_slot_grid"))
        .Empty("beast_no_beasts_description");
  }

 private:
  void OnOpen() override;
  void OnBeastChanged();

  Ref<PartList> _items;
};

REGISTER_WINDOW(WallSelectBeastUIMediator);

namespace {

/// Those that can go at once come first.
int PlaceAtTheWall(const BeastPointer& beast) {
  // The first reason that applies decides: a marching beast with no stamina gets 5, not 4. A beast
  // already defending gets 2, just behind the free ones.
  if (beast->march_id != 0) return 5;
  if (beast->stamina < 1) return 4;
  if (beast->is_healing >= 1) return 3;
  return beast->is_defend >= 1 ? 2 : 1;
}

}  // namespace

void WallSelectBeastUIMediator::OnOpen() {
  auto beasts = DBRefer::BeastDatabase().GetAllBeastsByUid(Beasts::PlayerUid());
  // A stable sort keeps beasts with the same place in the order the database gave them.
  std::ranges::stable_sort(beasts, {}, &PlaceAtTheWall);
  for (const BeastPointer& beast : beasts) {
    _items->Add<BeastGarrisonSelectionComponent>().SetData(beast);
  }
  Listen().On(DBRefer::BeastDatabase().OnModify, &Self::OnBeastChanged);
}

void WallSelectBeastUIMediator::OnBeastChanged() {
  for (size_t row = 0; row < _items->Count(); ++row) {
    _items->At<BeastGarrisonSelectionComponent>(row).UpdateUI();
  }
}
