// AllianceBuildingUIMediator: the buildings that an alliance can have, where they stand, and the way to place
// a new one.
#include "data/config/alliance_building.h"
#include "data/config/map_block.h"
#include "data/db/alliance.h"
#include "data/db/alliance_hospital.h"
#include "framework/core/game_facade.h"
#include "framework/core/n_logger.h"
#include "framework/ui/widget_utils.h"
#include "game/base/common_constant.h"
#include "game/base/module_refer.h"
#include "game/base/scene_refer.h"
#include "game/features/alliance/parts/members_only.h"
#include "game/features/alliance_territory/buildings/alliance_building_utils.h"
#include "game/features/alliance_territory/parameters.h"
#include "game/features/kingdom/grid/grid_map_system.h"
#include "game/features/kingdom/kingdom_mediator.h"
#include "game/features/kingdom/kingdom_scene.h"
#include "game/features/kingdom/tiles/map_tile.h"
#include "game/features/map_actions/search/coordinate_jumper.h"
#include "game/features/player/player_module.h"
#include "game/shell/goto_utils.h"
#include "game/shell/scene_states.h"
#include "util/ui/ui_utils.h"

// The config must be set, since the cell dereferences it without a test. The callback leads to the
// window's OnPlace.
struct AllianceBuildingCellData {
  AllianceBuildingsConfigCell* config = nullptr;
  Delegate<void(const AllianceBuildingsConfigCell& config)> buildCallback;
};

/// One kind of building: as it stands on the map, or ready to be placed.
class AllianceFortressCell : public Part<AllianceBuildingCellData> {
 public:
  using Self = AllianceFortressCell;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnFeed(const AllianceBuildingCellData& data) override;
  /// The alliance's building of that kind; null before it is placed.
  std::shared_ptr<IAllianceBuildingData> Building() const;
  void ShowMissing(bool isAllowed, const std::string& status);
  void ShowBuilding(const IAllianceBuildingData& building);
  // Doesn't test the rank; OnPlace in the window does that and tells the player why he is refused.
  void OnPlaceClick() { Item().buildCallback(*Item().config); }

  Ref<engine::Image> _base;
  Ref<engine::Image> _image;
  Ref<engine::Text> _name;
  Ref<engine::Text> _status;
  Ref<engine::Text> _durability;
  Ref<CoordinateJumper> _coordinate;
  Ref<engine::Button> _place;
};
REGISTER_PART(AllianceFortressCell);

void AllianceFortressCell::Describe(WindowDescription<Self>& part) {
  Pane card = part.CardRow();
  Pane picture = card.Stack().Size(130, 110);
  picture.Image(BIND(_base, "p_image_base"), "sp_card_dark").Size(130, 110);
  picture.Image(BIND(_image, "p_image_building")).Size(120, 104);
  Pane facts = card.Column().Grow();
  facts.Heading(BIND(_name, "p_text_name"));
  facts.Amount("sp_icon_defense", BIND(_durability, "p_text_durability"));
  facts.Part(BIND(_coordinate, "p_coordinate"));
  Pane state = card.Column().Size(260, 0);
  state.Text(BIND(_status, "p_text_status")).Bold().Centered();
  state.Button(BIND(_place, "p_btn_place"), "id_uppercase_place", &Self::OnPlaceClick).Green();
}

std::shared_ptr<IAllianceBuildingData> AllianceFortressCell::Building() const {
  using enum AllianceBuildingsConfigCell::EnumType;
  const int64_t alliance = ModuleRefer::PlayerModule().AllianceID();
  switch (Item().config->BuildingType()) {
    case Portal:
      return DBRefer::AlliancePortalDatabase().FindCell(alliance);
    case Hospital:
      return DBRefer::AllianceHospitalDatabase().FindCell(alliance);
    default:
      // Any kind other than portal and hospital is found by its own config id too, because an
      // alliance can have several of them side by side.
      return DBRefer::AllianceFortressDatabase().FindCell(alliance, Item().config->InternalId);
  }
}

// Chooses one of three looks, in this order: alliance level too low, building already placed,
// ready to place. The level is tested before the building is looked up.
void AllianceFortressCell::OnFeed(const AllianceBuildingCellData& data) {
  const AllianceBuildingsConfigCell& kind = *data.config;
  if (const auto* look = kind.KingdomBuildingInfo2Cell()) {
    _name->SetText(look->LocName());
    ShowSprite(_image, look->Image);
  } else {
    NLogger::WarnChannel("AllianceBuilding", "can not find KingdomBuildingInfo2Cell");
  }
  const auto alliance = ModuleRefer::PlayerModule().Alliance();
  // A player without an alliance is treated like one whose alliance level is too low, and the null
  // test has to come before the level is read. At level 3 with 5 required, the cell shows the red
  // text and no button.
  if (!alliance || alliance->level < kind.ReqAllianceLv) {
    ShowMissing(false, UIUtils::Colorful(Utils::I18N("id_requires_alliance_lv_num", "0", kind.ReqAllianceLv),
                                         ColorConstant::TEXT_RED));
  } else if (const auto building = Building()) {
    ShowBuilding(*building);
    // A portal tells how long its next boss has to be waited for.
    if (building->GetState() == AllianceBuildingState::complete) {
      // Looks the building up again each frame instead of holding on to the row found above. If it
      // has gone, the cell keeps its last look until the next refresh of the list.
      Listen().EveryFrame([this] {
        if (const auto now = Building()) ShowBuilding(*now);
      });
      // Has to leave here, or the End below would stop the updates that have just been started.
      return;
    }
  } else {
    ShowMissing(true,
                UIUtils::Colorful(Utils::I18N("building_status_ready_to_build"), ColorConstant::TEXT_GREEN));
  }
  // Ends the updates that an earlier feed may have started when the building was complete.
  Listen().End();
}

// There is no building to ask, so the durability shown is the maximum from the config. A kind that
// is barred by level has a grey picture and no button; one that is allowed has its picture in
// colour.
void AllianceFortressCell::ShowMissing(bool isAllowed, const std::string& status) {
  _status->SetText(status);
  _durability->SetText(AmountFormat::Whole(Item().config->MaxDurability));
  SetGray(_base, true);
  SetGray(_image, !isAllowed);
  SetVisible(_coordinate, false);
  SetVisible(_place, isAllowed);
  // A rank that is too low greys the button but doesn't hide it, and OnPlace gives the reason.
  SetGray(_place, !AllianceBuildingUtils::MeCanBuild(*Item().config));
}

void AllianceFortressCell::ShowBuilding(const IAllianceBuildingData& building) {
  using State = AllianceBuildingState;
  const State state = building.GetState();
  // A building that isn't finished yet keeps the grey base and shows its durability without the
  // maximum. At 300 of 1000 it reads "300" while building and "300/1000" while defending. A broken
  // one reads "300" too, but on a coloured base.
  const bool isRaised = state != State::building && state != State::un_complete;
  std::string durability = AmountFormat::Whole(building.GetDurability());
  if (isRaised && state != State::broken)
    durability += "/" + AmountFormat::Whole(Item().config->MaxDurability);
  const Coordinate place = building.GetLocation();
  _status->SetText(AllianceBuildingUtils::ColoredState(building));
  _durability->SetText(durability);
  SetGray(_base, !isRaised);
  SetGray(_image, false);
  SetVisible(_coordinate, true);
  _coordinate->FeedData(DataObject::Of(place));
  _coordinate->SetText("x : " + std::to_string(place.X) + " , y : " + std::to_string(place.Y));
  SetVisible(_place, false);
}

// Each tab stands for a category from the config, and OnCategoryChosen fills the list with its
// kinds. Database events rebuild the chosen tab the same way. A cell's button comes back to
// OnPlace, which closes the window and hands over to StartPlacing. The parameter may be missing;
// if it was given, its tile is where the new building first appears.
class AllianceBuildingUIMediator : public Window<std::optional<AllianceBuildingParameter>, MembersOnly> {
 public:
  using Self = AllianceBuildingUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void OnCategoryChosen(int index);
  void OnPlace(const AllianceBuildingsConfigCell& kind);

  Ref<TabPages> _toggleList;
  Ref<engine::ScrollView> _scroll;
  Ref<PartList> _buildings;
  // The category shown last, by which OnCategoryChosen tells a refresh from a change of tab.
  int _category = 0;
};
REGISTER_WINDOW(AllianceBuildingUIMediator);

namespace {

// OnOpen names the tabs from this list and OnCategoryChosen uses the tab's number as an index into
// it, so both must get the rows in the same order.
std::vector<AllianceBuildingsCategoryConfigCell*> Categories() {
  const auto rows = ConfigRefer::AllianceBuildingsCategoryConfig().Rows();
  return {rows.begin(), rows.end()};
}

/// Lets the player drag the new building. It first appears at `place`, or in the middle of the screen.
void StartPlacing(std::optional<WorldCoordinate> place, int32_t building) {
  const auto map = KingdomMediator::Find();
  const KingdomScene* scene = SceneRefer::KingdomScene();
  // Dragging needs the mediator, the scene and its grid map. If one of them is missing, nothing
  // happens and no message appears.
  if (!map || !scene || !scene->GridMap()) return;
  if (!place) {
    // Only needed without a given place: takes the tile that the kingdom's view is looking at.
    // There may be none, and then placing doesn't begin.
    const MapTile* tile = scene->GridMap()->GetReferenceAt(scene->LookAtLocation());
    if (!tile) return NLogger::WarnChannel("AllianceBuilding", "find null tile");
    place = tile->TileCoords();
  }
  map->BeginPlaceAllianceFortress(*place, building);
}

}  // namespace

void AllianceBuildingUIMediator::Describe(WindowDescription<Self>& window) {
  window.Dialog("id_uppercase_alliance_buildings").Size(960, 640);
  window.Tabs(BIND(_toggleList, "p_toggle_list"), &Self::OnCategoryChosen).Tab("id_alliance_fortress");
  window.Scroll(BIND(_scroll))
      .Repeat<AllianceFortressCell>(BIND(_buildings, "p_content"))
      .Empty("alliance_no_buildings_of_this_kind");
  window.Paragraph("alliance_building_hq_tip").Small();
  window.Paragraph("alliance_building_tower_tip").Small();
}

void AllianceBuildingUIMediator::OnOpen() {
  std::vector<std::string> names;
  for (const auto* category : Categories()) names.push_back(Utils::I18N(category->Name));
  _toggleList->SetTabs(names);
  // Asks for the selected tab when the event arrives, not now, so a refresh rebuilds the tab that
  // the player is on by then.
  const auto refresh = [this] { OnCategoryChosen(_toggleList->Selected()); };
  Listen().On(DBRefer::AllianceDatabase().OnBatchChanged, refresh);  // its level allows more
  Listen().On(DBRefer::AllianceFortressDatabase().OnBatchChanged, refresh);
  Listen().On(DBRefer::AlliancePortalDatabase().OnBatchChanged, refresh);
  Listen().On(DBRefer::AllianceHospitalDatabase().OnBatchChanged, refresh);
  // Comes after SetTabs, because the tab has to exist before it can be selected.
  _toggleList->Select(0);
}

void AllianceBuildingUIMediator::OnCategoryChosen(int index) {
  // The exchange stores the new index and returns the old one. Going from tab 0 to tab 2 scrolls
  // to the top, while a refresh passes the same index and leaves the player where he was in the
  // list.
  if (std::exchange(_category, index) != index) WidgetUtils::MoveToTop(_scroll.Get());
  _buildings->Clear();
  const auto categories = Categories();
  // With no categories in the config even index 0 is out of range. The list has been cleared by
  // then and shows its text for an empty list.
  if (index >= std::ssize(categories)) return;
  const int32_t category = categories[static_cast<size_t>(index)]->InternalId;
  for (auto* kind : ConfigRefer::AllianceBuildingsConfig().Rows()) {
    if (kind->Category != category) continue;
    _buildings->Add<AllianceFortressCell>().Feed(
        AllianceBuildingCellData{kind, Weakly<const AllianceBuildingsConfigCell&>(this, &Self::OnPlace)});
  }
}

void AllianceBuildingUIMediator::OnPlace(const AllianceBuildingsConfigCell& kind) {
  // Tests the rank again at the click, since the cell only greys its button. A refusal leaves the
  // window open, so the player can choose another kind.
  if (!AllianceBuildingUtils::MeCanBuild(kind)) {
    return Toast(AllianceBuildingUtils::GetCannotbuildingReason(kind));
  }
  const std::optional<WorldCoordinate> place =
      WasGiven() ? std::optional(Given().mapTileParam) : std::nullopt;
  const int32_t building = kind.InternalId;
  // The place and the id are copied before this, because the callback below may run when the
  // window and its parameter are gone.
  CloseSelf();
  const StateMachine& state = GameFacade::Instance().GameStateMachine();
  if (state.IsIn<CityState>()) {
    // From the city the player has to be taken to the kingdom first, so placing waits in the
    // callback. In the kingdom it starts at once, and in any other state the window just closes.
    GotoUtils::GotoKingdom([place, building] { StartPlacing(place, building); });
  } else if (state.IsIn<KingdomState>()) {
    StartPlacing(place, building);
  }
}
