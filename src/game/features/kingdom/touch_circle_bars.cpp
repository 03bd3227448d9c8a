// What the bars of the circle menu say.
#include "game/features/kingdom/touch_circle_bars.h"

#include "data/config/map_block.h"
#include "data/config/resources.h"
#include "data/db/bookmark.h"
#include "data/db/kingdom_map.h"
#include "data/db/march.h"
#include "data/db/user_info.h"
#include "data/tile_type.h"
#include "framework/ui/widget_utils.h"
#include "game/base/module_refer.h"
#include "game/features/activity/rebels/rebel_utils.h"
#include "game/features/map_actions/bookmarks/bookmark_module.h"
#include "game/features/map_actions/gathering/gather_module.h"
#include "game/features/map_actions/parameters.h"
#include "game/shell/goto_utils.h"
#include "game/ui/amount_format.h"

// Fills two bars, one for a map tile and one for a march, from the client's databases. The tile
// bar stores only a location and looks its row up afresh at each step, so it shows what the
// database holds at that moment. It also remembers which march stood on the tile, and a later
// update closes the whole menu if that has changed. The march bar keeps the march it was given,
// and reads both its texts and the jump to the destination from it.
REGISTER_PART(KingdomTileBar);
REGISTER_PART(KingdomTroopBar);

namespace {

// Compared with the type stored in a bookmark. The range check in UpdateMarkedIcon relies on these
// values running from 0 to 2 without a gap.
enum { OtherMark = 0, FriendMark = 1, EnemyMark = 2 };

// Rebels are sorted out by their uid first and skip the user table. A player without a row there
// gets an empty name.
std::string OwnerOf(const MarchDatabaseCell& march) {
  if (RebelUtils::IsRebel(march.uid)) return RebelUtils::GetRebelName(march.uid);
  const auto user = DBRefer::UserInfoDatabase().FindCell(march.uid);
  return user ? user->FullNameWithAllianceAcronym() : "";
}

}  // namespace

void KingdomTileBar::Describe(WindowDescription<Self>& part) {
  part.Size(290, 0);
  Pane card = part.Card().On("sp_panel_dark_solid").Light().Bold().Centered().Spacing(2);

  Pane place = card.Row();
  Pane mark = place.Stack().Name("p_bookmark_type").Size(36, 36).OnClick(&Self::OnBookmarkClick);
  // The four icons lie in one stack, at the same size, and this is the one that starts visible.
  // UpdateMarkedIcon switches between them.
  mark.Image(BIND(_iconNotMarked, "p_icon_bookmark"), "sp_icon_map_unmarked").Size(36, 36);
  mark.Image(BIND(_iconMarkedOther, "p_icon_bookmark_marked"), "sp_icon_map_mark_other")
      .Size(36, 36)
      .Hidden();
  mark.Image(BIND(_iconMarkedFriend, "p_icon_bookmark_friend"), "sp_icon_map_mark_friend")
      .Size(36, 36)
      .Hidden();
  mark.Image(BIND(_iconMarkedEnemy, "p_icon_bookmark_enemy"), "sp_icon_map_mark_enemy").Size(36, 36).Hidden();
  place.Text(BIND(_textCoordinate, "p_text_coord"));
  place.IconButton(BIND(_buttonBookmarkAdd, "p_btn_add"), "sp_btn_plus", &Self::OnBookmarkClick).Size(40, 40);
  place.IconButton(BIND(_buttonBookmarkEdit, "p_btn_edit"), "sp_icon_map_edit", &Self::OnBookmarkClick)
      .Size(40, 40);

  card.Row(BIND(_objResource, "p_row_res"))
      .Amount(BIND(_imageResource, "p_icon_res"), BIND(_textResourceValue, "p_value_res"));
  card.Row(BIND(_objPlayer)).Text(BIND(_plyaerName, "p_text_player_name"));
}

// Null when the database has no row for the tile, so each caller checks before reading.
std::shared_ptr<KingdomMapDatabaseCell> KingdomTileBar::Row() const {
  return DBRefer::KingdomMapDatabase().FindCell(_location.K, _location.X, _location.Y);
}

void KingdomTileBar::ShowTileUI(const Coordinate& location, const MarchDatabaseCell* march) {
  // Must come first: MarchId and the steps below find their row through this location.
  _location = location;
  _marchId = MarchId();
  _textCoordinate->SetText(location.ToShortString());
  ShowResource();
  ShowOccupant(march);
  UpdateMarkedIcon();
}

// A tile without a row, or whose resource_id has no config, hides the resource line and leaves its
// texts alone. A config without a resource type still shows the amount, with an empty icon name.
void KingdomTileBar::ShowResource() {
  const auto row = Row();
  const auto* mine = row ? ConfigRefer::BlockResourceTileConfig().Find(row->resource_id) : nullptr;
  _objResource->SetActive(mine != nullptr);
  if (!mine) return;
  const auto* resource = mine->ResourceType2Cell();
  ShowSprite(_imageResource, resource ? resource->Icon : "");
  ShowAmount(*row);
}

void KingdomTileBar::ShowAmount(const KingdomMapDatabaseCell& row) {
  _textResourceValue->SetText(
      AmountFormat::Whole(static_cast<int64_t>(ModuleRefer::GatherModule().GetRemainResource(row))));
}

int64_t KingdomTileBar::MarchId() const {
  const auto row = Row();
  return row ? row->march_id : 0;
}

// A tile without troops counts as march 0. If the menu was opened there and march 7 has arrived
// since, 7 differs from 0 and the menu closes. A bar that is not active in the scene closes
// nothing.
void KingdomTileBar::UpdateBottomInfo() {
  // The menu's buttons are for those who were here before.
  if (Object().ActiveInHierarchy() && MarchId() != _marchId) {
    TouchCircleUtils::CloseKingdomTouchCircle();
    return;
  }
  const auto row = _objResource->ActiveInHierarchy() ? Row() : nullptr;
  // The amount is renewed only while the tile has an owner and a march on it; otherwise the text
  // set by ShowResource stays.
  if (row && row->owner_id > 0 && row->march_id > 0) ShowAmount(*row);
}

void KingdomTileBar::ShowOccupant(const MarchDatabaseCell* march) {
  const auto row = Row();
  const auto type = row ? static_cast<TileType>(row->resource_type) : TileType::None;
  // Without a row the type is None, which fails the first test, so the row is read only when it
  // exists. The march must also belong to the tile's owner.
  const bool isHeld =
      (type == TileType::Camp || type == TileType::Mine) && march && march->uid == row->owner_id;
  _objPlayer->SetActive(isHeld);
  if (isHeld) _plyaerName->SetText(OwnerOf(*march));
}

void KingdomTileBar::UpdateMarkedIcon() {
  const auto mark = DBRefer::BookmarkDatabase().GetBookmarkCell(_location.K, _location.X, _location.Y);
  SetVisible(_buttonBookmarkAdd, mark == nullptr);
  SetVisible(_buttonBookmarkEdit, mark != nullptr);
  if (mark && (mark->type < OtherMark || mark->type > EnemyMark)) return;
  // Past the range check, exactly one of the four icons is active: the first without a bookmark,
  // otherwise the one of its type.
  _iconNotMarked->SetActive(!mark);
  _iconMarkedOther->SetActive(mark && mark->type == OtherMark);
  _iconMarkedFriend->SetActive(mark && mark->type == FriendMark);
  _iconMarkedEnemy->SetActive(mark && mark->type == EnemyMark);
}

// Looks the bookmark up again instead of trusting the buttons, as it may have changed since they
// were drawn. Room is needed only for a new bookmark, so an existing one can be edited when the
// list is full. Without room the menu stays open.
void KingdomTileBar::OnBookmarkClick() {
  const bool isNew = !DBRefer::BookmarkDatabase().GetBookmarkCell(_location.K, _location.X, _location.Y);
  if (isNew && !ModuleRefer::BookmarkModule().HasRoom()) return;
  Open<BookmarkEditUIMediator>({.kid = _location.K, .map_x = _location.X, .map_y = _location.Y});
  TouchCircleUtils::CloseKingdomTouchCircle();
}

void KingdomTroopBar::Describe(WindowDescription<Self>& part) {
  part.Size(290, 0);
  Pane card = part.Card().On("sp_panel_dark_solid").Light().Bold().Centered().Spacing(2);
  card.Text(BIND(_textName, "p_text_name"));
  card.Text(BIND(_textMarchAction, "p_text_action")).Small();
  card.Row()
      .Name("p_btn_destination")
      .OnClick(&Self::OnCoordinateClick)
      .Text(BIND(_textDestination, "p_text_destination"));
}

// Null clears the stored march but leaves the texts, and a click on the destination then only
// closes the menu.
void KingdomTroopBar::ShowTroopUI(std::shared_ptr<MarchDatabaseCell> march) {
  _marchData = std::move(march);
  if (!_marchData) return;
  _textName->SetText(OwnerOf(*_marchData));
  _textMarchAction->SetText(GetMarchAction());
  _textDestination->SetText(Utils::I18N("id_to") + " X:" + std::to_string(_marchData->end_x) +
                            ", Y:" + std::to_string(_marchData->end_y));
  WidgetUtils::AddTextUnderline(_textDestination.Get());
}

// Needs a stored march, which ShowTroopUI has checked. An attacking rally reads as marching, and a
// state not listed here gives an empty text.
std::string KingdomTroopBar::GetMarchAction() const {
  using enum MarchDatabaseCell::EnumState;
  switch (_marchData->state) {
    case marching:
    case rally_attacking:
      return Utils::I18N("id_uppercase_marching");
    case encamping:
      return Utils::I18N("id_uppercase_encamping");
    case goHome:
      return Utils::I18N("id_uppercase_returning");
    default:
      return "";
  }
}

void KingdomTroopBar::OnCoordinateClick() {
  // This copy keeps the march alive, since closing the menu may release the bar. Nothing after the
  // close touches a member.
  const auto march = _marchData;
  TouchCircleUtils::CloseKingdomTouchCircle();
  if (march) GotoUtils::GotoMapLocation(march->endLocation);
}
