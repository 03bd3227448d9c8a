// Fills the icon of a beast.
#include "game/features/beast/parts/beast_icon_component.h"

#include "game/base/module_refer.h"
#include "game/features/beast/beast_module.h"

// Fills a beast's icon from a database cell, from bare numbers or from a notice of wounds. These
// ways in start with Clear, which removes the previous beast's texts, status and callback; then
// Show or SetWounded draws the new pictures. Because Clear drops the callback too, SetCallback has
// to come after it.
REGISTER_PART(BeastIconComponent);

namespace {

// The first match wins: a healing beast on the wall counts as on the wall, and spent stamina is
// reported only when none of the other states holds.
std::string_view StatusOf(const BeastDatabaseCell& beast) {
  if (beast.is_defend == 1) return "beast_status_on_wall";
  if (beast.march_id != 0) return "beast_status_away";
  if (beast.is_healing != 0) return "beast_status_healing";
  return beast.stamina <= 0 ? "beast_status_exhausted" : "";
}

}  // namespace

void BeastIconComponent::Describe(WindowDescription<Self>& part) {
  part.Prefab(Prefab).Size(100, 100);
  Pane icon =
      part.Stack(BIND(_button, "p_btn_beast")).Grow().OnClick(&Self::OnClick).Light().Bold().Centered();
  icon.Cover(BIND(_imageBeastIcon), "sp_item_frame_0");
  icon.Cover({}, "sp_beast_frame");
  icon.Image(BIND(_imageRankBackground))
      .Size(38, 38)
      .At(Edge::TopLeft, {-4, -4})
      .Caption(BIND(_textRank))
      .Small();
  Pane star =
      icon.Image(BIND(_rootStar), "sp_icon_beast_star_class").Size(38, 38).At(Edge::TopRight, {-4, -6});
  star.Caption(BIND(_textEvolveTime)).Small();
  Pane status =
      icon.Stack(BIND(_rootStatus)).On("sp_panel_dark").Size(92, 26).At(Edge::Bottom, {0, 4}).Hidden();
  status.Text(BIND(_textStatus)).Small().Size(84, 24).At(Edge::Middle, {0, 0});
}

void BeastIconComponent::SetData(const BeastPointer& beastData, Callback callback) {
  Clear();
  _beastData = beastData;
  SetCallback(std::move(callback));
  // Without a beast the texts stay cleared, but Clear doesn't touch the pictures. A given callback
  // remains set and gets a null beast.
  if (beastData) {
    Show(Beasts::IdOf(*beastData), beastData->rank, beastData->star);
    ShowStatus(StatusOf(*beastData));
  }
}

void BeastIconComponent::SetDungeonData(const BeastPointer& beastData, Callback callback) {
  if (!beastData) {
    Clear();
    HideStar();
    HideTier();
    return;
  }
  SetDungeonData(Beasts::IdOf(*beastData), beastData->rank, beastData->star);
  // Comes after the overload, whose Clear would otherwise remove the callback. _beastData stays
  // null, so the callback is called without a beast.
  SetCallback(std::move(callback));
}

void BeastIconComponent::SetDungeonData(int32_t beastId, int32_t rank, int32_t star) {
  Clear();
  Show(beastId, rank, star);
}

void BeastIconComponent::SetWounded(int32_t beastId, bool isExhausted) {
  Clear();
  // No rank is handed in, so the background follows the rank that the player's own beast has now,
  // and the rank's number stays empty.
  if (const BeastPointer own = Beasts::Own(beastId)) {
    ShowSprite(_imageRankBackground, ModuleRefer::BeastModule().GetBeastRankBgPath(own->rank));
  }
  if (const BeastConfigCell* beast = Beasts::RowOf(beastId)) {
    ShowSprite(_imageBeastIcon, beast->ImageSmall);
  }
  ShowStatus(isExhausted ? "beast_status_exhausted" : "");
}

void BeastIconComponent::Show(int32_t beastId, int32_t rank, int32_t star) {
  if (const BeastConfigCell* beast = Beasts::RowOf(beastId)) {
    ShowSprite(_imageBeastIcon, beast->ImageSmall);
    ShowSprite(_imageRankBackground, ModuleRefer::BeastModule().GetBeastRankBgPath(rank));
  }
  // The star's mark carries the EvolveTime of the row, not the star's own number. Without a row
  // the text stays as Clear left it.
  if (const BeastStarConfigCell* row = Beasts::StarRow(beastId, star)) {
    _textEvolveTime->SetText(std::to_string(row->EvolveTime));
  }
  _textRank->SetText(std::to_string(rank));
}

void BeastIconComponent::ShowStatus(std::string_view key) {
  SetVisible(_rootStatus, !key.empty());
  if (!key.empty()) {
    _textStatus->SetText(Utils::I18N(key));
  }
}

/// Without a callback, taps go to the cell that the icon lies on.
void BeastIconComponent::SetCallback(Callback callback) {
  _callback = std::move(callback);
  _button->SetEnabled(static_cast<bool>(_callback));
}

void BeastIconComponent::OnClick() {
  const Callback callback = _callback;  // it may fill this icon again
  // Passes a copy of the pointer: if the callback fills this icon again, Clear nulls _beastData,
  // and a reference to that field would turn null while the callback still uses it.
  callback(BeastPointer(_beastData));
}

void BeastIconComponent::Clear() {
  // The icon may be filled before its references are bound, and the lines below already use them.
  Bind();
  _textEvolveTime->SetText("");
  _textRank->SetText("");
  HideStatus();
  _beastData = nullptr;
  SetCallback({});
}

void BeastIconComponent::Release() {
  BaseComponent::Release();
  ReleaseSprite(_imageBeastIcon);
  ReleaseSprite(_imageRankBackground);
}
