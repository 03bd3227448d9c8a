// AllianceBuildingDetailsUIMediator: the state and the garrison of an alliance's building. Allies join it
// here, and the leader takes it back.
#include "data/config/alliance_building.h"
#include "data/config/map_block.h"
#include "data/db/alliance_hospital.h"
#include "data/db/alliance_roster.h"
#include "data/db/kingdom_map.h"
#include "data/tile_type.h"
#include "framework/core/n_logger.h"
#include "framework/core/scene_contracts.h"
#include "framework/service/quiet_request.h"
#include "game/base/module_refer.h"
#include "game/features/alliance_territory/buildings/alliance_building_utils.h"
#include "game/features/alliance_territory/buildings/building_garrison.h"
#include "game/features/alliance_territory/parameters.h"
#include "game/features/alliance_territory/sample_tile.h"
#include "game/features/march/march_utils.h"
#include "game/features/player/player_module.h"
#include "net/requests/alliance.h"
#include "net/requests/alliance_building.h"

// OnOpen finds the building's row once and keeps it, and Fill draws the whole window from it.
// Database events don't redraw directly: they ask for the capacity again, and the answer calls
// Fill. Between answers, Tick moves the clock and the durability, and closes the window when the
// tile's row has gone.
class AllianceBuildingDetailsUIMediator : public Window<AllianceBuildingDetailsParameter>, public IFocusable {
 public:
  using Self = AllianceBuildingDetailsUIMediator;
  using State = AllianceBuildingState;
  static void Describe(WindowDescription<Self>& window);

  engine::Vector3 ObjInScenePosition() const override { return _objInScenePosition; }
  engine::SceneObject* ObjInUI() const override { return _objInUI.Get(); }

 private:
  void OnOpen(const AllianceBuildingDetailsParameter& given) override;
  /// How many troops the building takes: the answer brings it. Meanwhile the building may be gone.
  void AskForCapacity();
  void OnBuildingInfo(const BaseServiceResponse& response);

  void Fill(std::optional<int64_t> capacity);  // none before the answer
  void FillByState(State state);
  /// Portal and hospital take troops only while they are built.
  bool IsFinishedService() const;
  std::vector<std::shared_ptr<MarchDatabaseCell>> Garrison() const;
  bool HasAlliesInside() const;
  void ShowGarrison(bool canJoin);
  void AddTroop(std::shared_ptr<MarchDatabaseCell> march);
  void Tick();
  void ShowTime();
  void ShowDurability(int64_t durability);
  void OnTakeBackClick();

  // Doesn't test the pointer. OnOpen closes the window on a null tile before it starts any request
  // or listener, so the other methods may rely on it.
  const KingdomMapDatabaseCell& Tile() const { return *Given().mapTileParam; }

  Ref<engine::SceneObject> _objInUI;
  Ref<engine::Text> _title;
  Ref<engine::Text> _status;
  Ref<engine::Text> _durability;
  Ref<engine::SceneObject> _figures;  // hidden when there is neither of the two
  Ref<engine::SceneObject> _troopsBlock;
  Ref<engine::Text> _troops;
  Ref<engine::SceneObject> _timeBlock;
  Ref<engine::Text> _time;
  Ref<engine::Text> _hint;
  Ref<PartList> _garrison;
  Ref<engine::Button> _takeBack;
  engine::Vector3 _objInScenePosition{0};
  // Set in OnOpen and not null in any method that runs after its test. The shared pointer keeps
  // the row alive even if the database lets go of it.
  std::shared_ptr<IAllianceBuildingData> _buildingData;
  // Worked out again by each Fill, before FillByState reads it.
  bool _isSelfAlliance = false;
};
REGISTER_WINDOW(AllianceBuildingDetailsUIMediator);

namespace {

/// What the player's alliance may do next with its building, by AllianceBuildingState.
constexpr const char* BuildingHints[] = {
    "alliance_building_troop_level_tip", "alliance_building_garrison_tip", "alliance_building_build_tip",
    "alliance_building_repair_tip",      "alliance_building_garrison_tip", "alliance_building_hospital_tip",
    "alliance_building_troop_level_tip", "alliance_building_troops_tip",
};

}  // namespace

void AllianceBuildingDetailsUIMediator::Describe(WindowDescription<Self>& window) {
  window.Dialog().Title(BIND(_title, "p_dlg_title_text")).Size(810, 640).Scene("KingdomScene").Sample([] {
    return AllianceBuildingDetailsParameter{SampleTileOnMap(TileType::AllianceFortress)};
  });
  // The view shows the building at the left of the window.
  window.Column(BIND(_objInUI, "p_focus")).Size(2, 2).At(Edge::Left, {-200, 0});
  Pane facts = window.Row();
  Pane state = facts.Card();
  state.Text(BIND(_status, "p_text_status")).Bold().Centered();
  state.Figure("id_durability", BIND(_durability, "p_value_durability"), "sp_icon_defense");
  Pane figures = facts.Card(BIND(_figures, "p_figures"));
  figures.Row(BIND(_troopsBlock, "p_troops"))
      .Figure("id_troops", BIND(_troops, "p_value_troops"), "sp_icon_troops");
  figures.Row(BIND(_timeBlock, "p_time"))
      .Figure("id_time_remaining", BIND(_time, "p_value_time"), "sp_icon_time");
  window.Paragraph(BIND(_hint, "p_text_feature_hint")).Small();
  window.Scroll()
      .Repeat<AllianceFortressTroop>(BIND(_garrison, "p_troop_content"))
      .Empty("alliance_building_garrison_hidden");
  window.Foot()
      .Button(BIND(_takeBack, "p_btn_take_back"), "id_uppercase_take_back", &Self::OnTakeBackClick)
      .Red();
}

void AllianceBuildingDetailsUIMediator::OnOpen(const AllianceBuildingDetailsParameter& given) {
  // A missing tile and a tile without a known building both end as null, so the one test below
  // covers both.
  _buildingData = given.mapTileParam ? AllianceBuildingUtils::GetBuildingDatabaseCell(Tile()) : nullptr;
  if (!_buildingData) {
    NLogger::WarnChannel("AllianceBuilding", "open AllianceBuildingDetailsUIMediator with null parameter");
    // Leaves before the first Fill, request and listener, since all of them lead to code that uses
    // _buildingData without a test.
    return CloseSelf();
  }
  _objInScenePosition = MarchUtils::CenterOfThing(
      Tile().Location(), static_cast<TileType>(Tile().resource_type), Tile().resource_id);
  // Draws at once from what the client already has; the troop count stands without its maximum
  // until the answer comes.
  Fill({});
  AskForCapacity();
  const auto ask = [this] { AskForCapacity(); };
  // These four handlers don't look at which row has changed. Each change leads to a new request,
  // and its answer redraws the window.
  Listen().On(DBRefer::AllianceFortressDatabase().OnModify, ask);
  Listen().On(DBRefer::AlliancePortalDatabase().OnModify, ask);
  Listen().On(DBRefer::AllianceHospitalDatabase().OnModify, ask);
  Listen().On(DBRefer::AllianceRosterDatabase().OnBatchChanged, ask);
  // More of a player's troops join his march there, and a fight costs some of them.
  Listen().On(DBRefer::MarchDatabase().OnModify, [this](const auto& march) {
    // Only marches bound for this tile matter. Without the test, each change to any march the
    // client knows would send a request.
    if (march->endLocation == Tile().Location()) AskForCapacity();
  });
  Listen().EveryFrame(&Self::Tick);
  // The rows of the garrison need the ranks of the building's alliance.
  SendQuietly(AllianceGetAllianceMemberInfoParameter(_buildingData->GetAllianceID())).Then(this, ask);
}

void AllianceBuildingDetailsUIMediator::AskForCapacity() {
  SendQuietly(AllianceBuildingGetInfoParameter(Tile().kid, Tile().map_x, Tile().map_y))
      .Then(this, &Self::OnBuildingInfo);
}

// The one caller that gives Fill a capacity. Every event that OnOpen listens to becomes visible
// through here.
void AllianceBuildingDetailsUIMediator::OnBuildingInfo(const BaseServiceResponse& response) {
  const int64_t capacity = response.payload["capacity"].AsLong();
  _buildingData->SetTempCapacity(capacity);
  Fill(capacity);
}

void AllianceBuildingDetailsUIMediator::Fill(std::optional<int64_t> capacity) {
  const PlayerModule& player = ModuleRefer::PlayerModule();
  const int64_t troops = _buildingData->GetTroopTotalCount();
  const State state = _buildingData->GetState();
  // Membership is tested first, so the id of a player without an alliance is never compared.
  _isSelfAlliance = player.IsInAllince() && _buildingData->GetAllianceID() == player.AllianceID();
  _title->SetText(_buildingData->GetLocName());
  const auto* kind = _buildingData->GetAllianceBuilding();
  // All of these must hold: the player's own alliance, a known config row, a rank that could place
  // this kind, and a building that can be demolished now. The test of kind has to stand before it
  // is dereferenced.
  SetVisible(_takeBack, _isSelfAlliance && kind && AllianceBuildingUtils::MeCanBuild(*kind) &&
                            _buildingData->CanDemolish());
  ShowDurability(_buildingData->GetDurability());
  // Outsiders see the number of troops only during a demolition, and only if there are any.
  SetVisible(_troopsBlock, _isSelfAlliance || (state == State::demolishing && troops > 0));
  // With 300 troops and a capacity of 500 this reads "300" before the answer and "300/500" after
  // it.
  _troops->SetText(AmountFormat::Whole(troops) + (capacity ? "/" + AmountFormat::Whole(*capacity) : ""));
  _status->SetText(AllianceBuildingUtils::ColoredState(*_buildingData));
  // The number of the state is the index, so BuildingHints needs one entry for each state, in the
  // order of the enum. A new state without an entry would read past the end. Outsiders get the
  // same hint in every state.
  _hint->SetText(Utils::I18N(_isSelfAlliance ? BuildingHints[static_cast<size_t>(state)]
                                             : "alliance_building_sabotage_tip"));
  FillByState(state);
}

/// Those who tear a building down are its garrison then, and only their allies may join them.
void AllianceBuildingDetailsUIMediator::FillByState(State state) {
  // These are the states that run towards an end time. ShowTime goes by the visibility of the time
  // block, which is set from this.
  const bool isTimed = state == State::building || state == State::repairing || state == State::demolishing;
  SetVisible(_timeBlock, isTimed);
  // Demolishing is itself a timed state, so this covers each case in which Fill shows the troops
  // or the line above shows the time.
  SetVisible(_figures, isTimed || _isSelfAlliance);
  AllianceFortressTroop::Refill(*_garrison, [&] {
    _garrison->Clear();
    if (state == State::demolishing) {
      // During a demolition it doesn't matter whose building it is. If the player's allies are
      // tearing down a foreign one, he gets the free row; if strangers are tearing down his own,
      // he doesn't.
      ShowGarrison(HasAlliesInside());
    } else if (_isSelfAlliance && (isTimed || state == State::defending)) {
      ShowGarrison(true);
    } else if (_isSelfAlliance && !IsFinishedService()) {
      // The other states of an own building, such as broken or un_defend, show just the free row
      // and no marches. A complete fortress gets it too, while a complete portal or hospital
      // leaves the list empty.
      AddTroop(nullptr);
    }
  });
  // Has to follow the SetVisible above, because ShowTime returns at once while the block is
  // hidden. In a timed state it replaces the stored durability that Fill wrote with the one
  // reckoned for this moment.
  ShowTime();
}

bool AllianceBuildingDetailsUIMediator::IsFinishedService() const {
  using enum AllianceBuildingsConfigCell::EnumType;
  const auto* kind = _buildingData->GetAllianceBuilding();
  const bool isService = kind && (kind->BuildingType() == Portal || kind->BuildingType() == Hospital);
  // A building without a config row counts as no service, so its free row stays.
  return isService && _buildingData->GetState() == State::complete;
}

// Matches the building's pairs of player and march id with the march rows that the client holds. A
// march without a row is left out, so there may be fewer rows than the building has marches.
std::vector<std::shared_ptr<MarchDatabaseCell>> AllianceBuildingDetailsUIMediator::Garrison() const {
  std::vector<std::shared_ptr<MarchDatabaseCell>> marches;
  for (const auto& [uid, marchId] : _buildingData->GetAllMarches()) {
    if (auto march = DBRefer::MarchDatabase().FindCell(Tile().kid, uid, marchId)) {
      marches.push_back(std::move(march));
    }
  }
  return marches;
}

bool AllianceBuildingDetailsUIMediator::HasAlliesInside() const {
  const PlayerModule& player = ModuleRefer::PlayerModule();
  // The player's own march counts even when he has no alliance. An empty garrison gives false, so
  // a demolition with no known march offers no free row.
  return std::ranges::any_of(Garrison(), [&player](const auto& march) {
    return march->uid == player.Uid() ||
           (player.IsInAllince() && march->OwnerAllianceID() == player.AllianceID());
  });
}

void AllianceBuildingDetailsUIMediator::ShowGarrison(bool canJoin) {
  for (auto& march : Garrison()) AddTroop(std::move(march));
  if (canJoin) AddTroop(nullptr);
}

void AllianceBuildingDetailsUIMediator::AddTroop(std::shared_ptr<MarchDatabaseCell> march) {
  // Count is read before the new row is added, so numbers start at 1: after two rows the next is
  // 3. The free row gets a number as well.
  const auto index = static_cast<int32_t>(_garrison->Count()) + 1;
  _garrison->Add<AllianceFortressTroop>().Feed(AllianceTroop{
      .index = index,
      .i_alliance = _buildingData->GetAllianceID(),
      .mapTile = Given().mapTileParam,
      .marchData = std::move(march),
      .alwaysExpandTroops = _buildingData->GetState() == State::demolishing,
  });
}

void AllianceBuildingDetailsUIMediator::Tick() {
  // Looks the tile up each frame, because no listener here tells when its row disappears. The
  // building's own row can't show it, since _buildingData keeps that alive.
  if (DBRefer::KingdomMapDatabase().FindCell(Tile().kid, Tile().map_x, Tile().map_y)) {
    ShowTime();
  } else {
    CloseSelf();
  }
}

/// The server tells the durability only when somebody comes or goes; between, it moves evenly.
void AllianceBuildingDetailsUIMediator::ShowTime() {
  // Without a running time the durability that Fill wrote stays as it is.
  if (!_timeBlock->ActiveSelf()) return;
  const int64_t now = ServerTime::Now();
  const int64_t start = _buildingData->GetStartTime();
  const int64_t end = _buildingData->GetEndTime();
  // Outside the span this shows 0. With start 100 and end 160, a time of 130 leaves 30, and 170
  // gives 0 instead of a negative time.
  _time->SetText(Utils::FormatSimpleTime(start < now && now < end ? end - now : 0));

  const auto* kind = _buildingData->GetAllianceBuilding();
  // A span of no length counts as finished, which also avoids a division by zero. The clamp keeps
  // the durability between its two ends when the clock is outside the span.
  const double progress =
      end > start ? std::clamp(static_cast<double>(now - start) / static_cast<double>(end - start), 0.0, 1.0)
                  : 1;
  const int64_t durability = _buildingData->GetDurability();
  // A demolition runs down to 0, building and repairing up to the maximum. Without a config row
  // there is no maximum to aim at, so the target is 0 too.
  const int64_t target = _buildingData->GetState() == State::demolishing || !kind ? 0 : kind->MaxDurability;
  // Halfway through, with 200 stored and a maximum of 1000, a repair shows 200 + 0.5 * 800 = 600
  // and a demolition 200 - 0.5 * 200 = 100. The result is only shown and never stored, so each
  // frame starts from the stored value and rounding doesn't add up.
  ShowDurability(durability + static_cast<int64_t>(progress * static_cast<double>(target - durability)));
}

void AllianceBuildingDetailsUIMediator::ShowDurability(int64_t durability) {
  const auto* kind = _buildingData->GetAllianceBuilding();
  _durability->SetText(AmountFormat::Whole(durability) + "/" +
                       AmountFormat::Whole(kind ? kind->MaxDurability : 0));
}

void AllianceBuildingDetailsUIMediator::OnTakeBackClick() {
  Ask("id_uppercase_warning", "building_demolish_confirm", 0, _buildingData->GetLocName())
      .Risky()
      .OnYes(this, [this] {
        // The building and its place are copied first, because the window closes before the
        // request goes out and Tile() reads the window's parameter.
        const auto building = _buildingData;
        const int32_t x = Tile().map_x, y = Tile().map_y;
        CloseSelf();
        building->Demolish(x, y);
      });
}
