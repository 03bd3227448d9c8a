// BookmarkEditUIMediator: names a place of the map and says what it is to the player.
#include "base/trim.h"
#include "data/config/map.h"
#include "data/config/map_block.h"
#include "data/db/alliance.h"
#include "data/db/alliance_fortress.h"
#include "data/db/alliance_hospital.h"
#include "data/db/alliance_portal.h"
#include "data/db/bookmark.h"
#include "data/db/city.h"
#include "data/db/kingdom_map.h"
#include "data/db/user_info.h"
#include "data/db/wonder.h"
#include "engine/ui/typed_letters.h"
#include "game/base/module_refer.h"
#include "game/base/scene_refer.h"
#include "game/features/kingdom/grid/grid_map_system.h"
#include "game/features/kingdom/kingdom_scene.h"
#include "game/features/kingdom/tiles/map_tile.h"
#include "game/features/map_actions/bookmarks/bookmark_module.h"
#include "game/features/map_actions/parameters.h"
#include "game/features/player/player_module.h"
#include "game/ui/do_when_free.h"
#include "game/ui/kit.h"
#include "game/ui/widgets/input_room.h"

namespace {

std::string CityName(const KingdomMapDatabaseCell& row) {
  const auto owner = row.userInfo();
  if (!owner) return "";
  // The player's own city gets a fixed caption; that of anyone else is named after its owner, with
  // the alliance's acronym.
  return owner->uid == ModuleRefer::PlayerModule().Uid() ? Utils::I18N("id_my_base")
                                                         : owner->FullNameWithAllianceAcronym();
}

std::string HospitalName(const KingdomMapDatabaseCell& row) {
  const auto hospital = DBRefer::AllianceHospitalDatabase().FindCell(row.AllianceID());
  const auto alliance = row.Alliance();
  // Two rows are needed, one for the acronym and one for the hospital's name. With the acronym ABC
  // the result is "[ABC]" followed by that name; if either row is missing it is empty.
  return hospital && alliance ? "[" + alliance->acronym + "]" + hospital->GetLocName() : "";
}

/// Of what the server has placed there. Empty when a row is missing that tells it.
std::string NameOf(const KingdomMapDatabaseCell& row) {
  // A number that matches none of the cases falls through to the default and is named as plain
  // land.
  switch (static_cast<TileType>(row.resource_type)) {
    case TileType::City:
      return CityName(row);
    case TileType::Camp:
    case TileType::GveCamp:
      return Utils::I18N("map_gve_name");
    case TileType::Mine: {
      const auto* mine = ConfigRefer::BlockResourceTileConfig().Find(row.resource_id);
      // The name takes two steps, from the resource tile to the config cell for its look, and
      // either may be missing.
      const auto* look = mine ? mine->BlockTileType2Cell() : nullptr;
      return look ? look->LocName() : "";
    }
    case TileType::TradeHub:
      return Utils::I18N("map_trade_name");
    case TileType::Wonder:
      return Utils::I18N("id_uppercase_institute");
    case TileType::WonderTower: {
      const int32_t tower = DBRefer::WonderTowerDatabase().GetWonderTowerIndex(row.kid, row.map_x, row.map_y);
      // Text keys are built for indexes 1 to 4, so 3 gives "throne_tower_3_name". An index outside
      // that range gives an empty name instead of a key made from a wrong number.
      return tower >= 1 && tower <= 4 ? Utils::I18N("throne_tower_" + std::to_string(tower) + "_name") : "";
    }
    case TileType::MiniWonder: {
      const auto* wonder = ConfigRefer::MiniWonderConfigConfig().Find(row.resource_id);
      return wonder ? wonder->LocName() : "";
    }
    case TileType::AllianceFortress:
    case TileType::AllianceTower: {
      // Found by alliance and resource_id together, whereas the portal and the hospital are found
      // by the alliance alone.
      const auto building = DBRefer::AllianceFortressDatabase().FindCell(row.AllianceID(), row.resource_id);
      return building ? building->NameWithAcronym() : "";
    }
    case TileType::AlliancePortal: {
      const auto portal = DBRefer::AlliancePortalDatabase().FindCell(row.AllianceID());
      return portal ? portal->FullNameWithoutState() : "";
    }
    case TileType::AllianceHospital:
      return HospitalName(row);
    case TileType::SuperMine: {
      const auto* mine = ConfigRefer::SuperMineRefreshConfig().Find(row.resource_id);
      return mine ? mine->LocName() : "";
    }
    default:
      return Utils::I18N("map_land_name");
  }
}

std::string NameOf(const MapTile& tile) {
  // What the server has placed on a tile comes before its terrain. Without a row, whatever is
  // neither water nor mountain is called land.
  if (tile.Row()) return NameOf(*tile.Row());
  return Utils::I18N(tile.Type() == TileType::Water      ? "map_water_name"
                     : tile.Type() == TileType::Mountain ? "map_rock_name"
                                                         : "map_land_name");
}

}  // namespace

// One window serves for adding and for changing: _bookmarkCell, looked up by place, decides which.
// OnOpen fills the fields from the bookmark or from a suggested name, and ShowBookmark runs again
// whenever the bookmark data changes. _formerName and _formerType hold what the window itself has
// filled in; comparing the fields with them tells what the player has touched. The action button
// then either adds a bookmark or calls Modify.
class BookmarkEditUIMediator : public Window<BookmarkEditParameter> {
 public:
  using Self = BookmarkEditUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  // Counted in bytes, this is 60 plain Latin letters but just 20 characters that take three bytes
  // each.
  static constexpr size_t LongestName = 60;  // in bytes of UTF-8

  void OnOpen(const BookmarkEditParameter& given) override;
  void ShowBookmark();
  void SuggestName();
  void SelectType(BookmarkType type);
  void OnNormalTypeSelect() { SelectType(BookmarkType::Other); }
  void OnFriendTypeSelect() { SelectType(BookmarkType::Friend); }
  void OnEnemyTypeSelect() { SelectType(BookmarkType::Enemy); }
  bool IsBookmarkValid() const;
  // Has to run after each change to the text, the type or the bookmark, since all three enter into
  // IsBookmarkValid.
  void DoValidate() { BrimGUIUtils::ButtonEnable(*_actionButton, IsBookmarkValid()); }
  void OnActionClick();
  void Modify();
  void OnShareClick() { ModuleRefer::BookmarkModule().ShareBookmark(Place(), _shareButton); }
  Coordinate Place() const { return {static_cast<int32_t>(Given().kid), Given().map_x, Given().map_y}; }

  Ref<engine::Text> _title;
  Ref<engine::Text> _place;
  Ref<engine::InputField> _input;
  Ref<engine::SceneObject> _normalSelected;
  Ref<engine::SceneObject> _friendSelected;
  Ref<engine::SceneObject> _enemySelected;
  Ref<engine::Button> _shareButton;
  Ref<engine::Button> _actionButton;
  Ref<engine::Text> _actionText;
  BookmarkType _selecType = BookmarkType::None;
  std::shared_ptr<BookmarkDatabaseCell> _bookmarkCell;  // null for a new one
  std::string _formerName;                              // as the window has shown it first
  BookmarkType _formerType = BookmarkType::None;
};
REGISTER_WINDOW(BookmarkEditUIMediator);

void BookmarkEditUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup().Title(BIND(_title, "p_dlg_title_text")).Scene("KingdomScene").Sample([] {
    const Coordinate city = ModuleRefer::PlayerModule().City()->Location();
    return BookmarkEditParameter{city.K, city.X, city.Y};
  });
  window.Text(BIND(_place, "p_value_coordinate")).Centered().Bold();
  window.Input(BIND(_input, "p_text_input_field"), "bookmark_edit_name_tip", &Self::DoValidate);
  window.Text("id_select_type");
  Pane types = window.Row();
  // Builds one card for a type. Its cover is bound to a field so that SelectType can show it on
  // the chosen card and hide it on the others.
  const auto add = [&types](const char* name, const char* icon, const char* caption, Binding selected,
                            OwnerMethod<> onClick) {
    Pane card = types.Card().Name(name).Centered().OnClick(onClick);
    card.Cover(std::move(selected), "sp_card_on");
    card.Image(icon).Size(64, 64);
    card.Text(caption);
  };
  // The three icons are the same ones that BookmarkModule::GetImagePath returns, so a new icon has
  // to be entered in both places.
  add("p_item_slot_marked", "sp_icon_bookmark_marked", "id_neutral", BIND(_normalSelected),
      &Self::OnNormalTypeSelect);
  add("p_item_slot_friend", "sp_icon_bookmark_friend", "id_friendly", BIND(_friendSelected),
      &Self::OnFriendTypeSelect);
  add("p_item_slot_enemy", "sp_icon_bookmark_enemy", "id_hostile", BIND(_enemySelected),
      &Self::OnEnemyTypeSelect);
  Pane foot = window.Foot();
  foot.Button(BIND(_shareButton, "p_btn_share"), "id_uppercase_share", &Self::OnShareClick);
  // The caption is a starting value; ShowBookmark replaces it with the one for saving when the
  // place already has a bookmark.
  foot.Button(BIND(_actionButton, "p_btn_action"), "id_uppercase_add", &Self::OnActionClick)
      .Caption(BIND(_actionText, "p_text_action"));
}

void BookmarkEditUIMediator::OnOpen(const BookmarkEditParameter&) {
  _place->SetText(Place().ToString());
  InputRoom::Limit(*_input, LongestName);
  // On a first opening this makes _selecType equal to _formerType, so ShowBookmark takes the type
  // for untouched and fills in the stored one.
  SelectType(BookmarkType::None);
  ShowBookmark();
  // A suggestion is for new bookmarks; a stored name must not be overwritten by that of the tile.
  // ShowBookmark has to run before, as it sets _bookmarkCell.
  if (!_bookmarkCell) SuggestName();
  Listen().On(DBRefer::BookmarkDatabase().OnBatchChanged, [this] { ShowBookmark(); });
  engine::OfferTyping(*_input, _actionButton);
}

/// One that is being saved may arrive while the window is open. What the player has typed or chosen stays.
void BookmarkEditUIMediator::ShowBookmark() {
  // Looked up anew on each call, so the window also turns back to adding if the bookmark has gone
  // in the meantime.
  _bookmarkCell = DBRefer::BookmarkDatabase().GetBookmarkCell(Given().kid, Given().map_x, Given().map_y);
  _title->SetText(Utils::I18N(_bookmarkCell ? "id_uppercase_update_bookmark" : "id_uppercase_add_bookmark"));
  _actionText->SetText(Utils::I18N(_bookmarkCell ? "id_uppercase_save" : "id_uppercase_add"));
  // A text equal to _formerName hasn't been touched. If "Lake" was suggested and the player has
  // typed "Fish", an arriving bookmark leaves "Fish"; if "Lake" still stands there, the stored
  // name replaces it.
  if (_bookmarkCell && _input->GetText() == _formerName) {
    // Field and _formerName change together; otherwise the new text would count as typed by the
    // player at the next change of the data.
    _input->SetText(_formerName = _bookmarkCell->name);
  }
  // Checked apart from the name, so a typed name stays while an untouched type still follows the
  // data.
  if (_bookmarkCell && _selecType == _formerType) {
    SelectType(_formerType = static_cast<BookmarkType>(_bookmarkCell->type));
  }
  // A bookmark that has just arrived changes the rule for the button, even if neither field was
  // altered.
  DoValidate();
}

void BookmarkEditUIMediator::SuggestName() {
  const KingdomScene* map = SceneRefer::KingdomScene();
  const MapTile* tile = map && map->GridMap() ? map->GridMap()->GetTileAt(Place()) : nullptr;
  // Without the map or the tile there is nothing to suggest: the field isn't filled and no type is
  // chosen.
  if (!tile) return;
  // Also kept as _formerName, so that a bookmark arriving later may replace the suggestion.
  _input->SetText(_formerName = NameOf(*tile));
  SelectType(_formerType = BookmarkType::Other);
}

void BookmarkEditUIMediator::SelectType(BookmarkType type) {
  _selecType = type;
  SetVisible(_normalSelected, type == BookmarkType::Other);
  SetVisible(_friendSelected, type == BookmarkType::Friend);
  SetVisible(_enemySelected, type == BookmarkType::Enemy);
  DoValidate();
}

/// An old bookmark must differ from what it was.
bool BookmarkEditUIMediator::IsBookmarkValid() const {
  // Blanks alone don't make a name. For a new bookmark that is the whole test; for an old one
  // either the text or the type must differ too, so choosing Friend for a neutral bookmark is
  // enough with the name unchanged.
  return !TrimBlanks(_input->GetText()).empty() &&
         (!_bookmarkCell || _input->GetText() != _bookmarkCell->name ||
          static_cast<int32_t>(_selecType) != _bookmarkCell->type);
}

void BookmarkEditUIMediator::OnActionClick() {
  _input->DeactivateInputField();  // what is typed now would come too late
  if (_bookmarkCell) {
    return Modify();
  }
  // The window closes through Then on the request and not right after the click.
  ModuleRefer::BookmarkModule()
      .RequestAddBookmark(Place(), _input->GetText(), _selecType, _actionButton)
      .Then(this, &Self::CloseSelf);
}

/// Name and type are sent together, so the one that stays is read when it's their turn: the order before may
/// have changed it.
void BookmarkEditUIMediator::Modify() {
  // An empty optional means that the player hasn't touched this part. The value is then taken from
  // the mark inside the lambda below, not here.
  const auto name = _input->GetText() == _formerName ? std::nullopt : std::optional(_input->GetText());
  const auto type = _selecType == _formerType ? std::nullopt : std::optional(_selecType);
  // The lambda may run after the window has closed, so it holds copies: the texts, a shared
  // pointer to the mark, and a Ref to the window that can be tested.
  DoWhenFree(_actionButton,
             [name, type, mark = _bookmarkCell, window = Ref<Self>(this), button = _actionButton] {
               const SentRequest request = ModuleRefer::BookmarkModule().RequestModifyBookmark(
                   mark->mark_id, name.value_or(mark->name),
                   type.value_or(static_cast<BookmarkType>(mark->type)), button);
               // A closed window doesn't stop the change: the request has been sent above, and
               // only the closing is left out.
               if (window) {
                 request.Then(window.Get(), [window] { window->CloseSelf(); });
               }
             });
}
