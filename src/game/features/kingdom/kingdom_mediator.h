// KingdomMediator: the player's taps and drags on the kingdom map, and the map's changes.
//
// A tap selects what is under the finger: its kind offers the buttons of the circle menu, and a frame marks
// its tiles. While something is being placed, drags go to its placer; while the king aims a skill, taps
// choose the target.
#pragma once

#include <functional>
#include <memory>

#include "base/ref.h"
#include "engine/math/shapes.h"
#include "engine/render/color.h"
#include "framework/assets/game_object_create_helper.h"
#include "framework/core/event_manager.h"
#include "framework/core/gestures/gesture_manager.h"
#include "framework/core/listeners.h"
#include "framework/core/mediator_manager.h"
#include "game/base/ground_constant.h"
#include "game/features/map_actions/placement/placers.h"

namespace Brimwork {
class UIButtonClickEvent;
}
class AllianceDatabaseCell;
class AllianceFortressDatabaseCell;
class CityDatabaseCell;
class KingdomScene;
class MapTile;
class KingdomDeleteEvent;
class KingdomUpdateEvent;
class NotifyAllianceTeleStart;
class UserInfoDatabaseCell;

class KingdomMediator : public BrimObject, public GestureListener, public IMediator {
 public:
  static constexpr const char* NAME = "KingdomMediator";

  enum class State { Normal = 0, PlaceTile = 1, KingdomSkill = 2 };

  explicit KingdomMediator(KingdomScene& scene) : _scene(scene) {}
  ~KingdomMediator() override;

  std::string Name() const override { return NAME; }
  void OnRegister() override;
  void OnRemove() override;
  void Release() override {}

  void OnClick(const TapGesture& gesture) override;
  void OnDrag(const DragGesture& gesture) override;
  /// Selects a tile; while a circle menu is open, only closes it.
  void OnClick(MapTile* tile);

  void ShowTileHighlight(MapTile& tile, engine::Color color);
  void HideTileHighlight();

  // The player chooses a place, which is first shown at that tile.
  void BeginAdvancedTeleport(const WorldCoordinate& tileCoords) {
    StartPlaceTile(PlaceType::AdvanceTeleport, tileCoords);
  }
  void BeginAllianceTeleport(const WorldCoordinate& tileCoords) {
    StartPlaceTile(PlaceType::AllianceTeleport, tileCoords);
  }
  void BeginPlaceAllianceFortress(const WorldCoordinate& tileCoords, int32_t i_alliance_building) {
    StartPlaceTile(PlaceType::AllianceFortress, tileCoords, i_alliance_building);
  }
  void StopPlaceTile();
  /// The view has been sent to another place: what is being placed stays behind, unless it is still in reach.
  void OnSentElsewhere() {
    if (_basePlacer && !_basePlacer->IsInReach()) StopPlaceTile();
  }
  bool IsPlacing() const { return _state == State::PlaceTile; }
  /// While something is placed or a skill is aimed, taps on the map have another meaning.
  bool TakesSelection() const { return _state == State::Normal; }

  /// A city arrives there: it is seen a second later, in a flash.
  void PlayMoveInAnimation(const Coordinate& place);
  /// A city that leaves is gone at once.
  void PlayMoveOutAnimation(const Coordinate& /*place*/) {}

  void GotoMyCity();

  /// From now on a tap on a city chooses it as the target of that skill of the king.
  void StartKingdomSkill(int32_t skillId);
  void StopKingdomSkill();

  /// Null while the map isn't shown.
  static std::shared_ptr<KingdomMediator> Find();

 private:
  /// The map object whose own trigger lies under the finger, such as a march.
  bool RaycastActors(const engine::Ray& ray);
  bool RaycastMapTiles(const engine::Ray& ray);
  MapTile* TileUnder(const engine::Ray& ray) const;
  void OnKingdomSkillClick(MapTile& tile);
  void PlaceHighlight(engine::Vector3 position, int32_t sizeX, int32_t sizeY, engine::Color color);

  void OnKingdomUpdate(const KingdomUpdateEvent& event);
  void OnKingdomDelete(const KingdomDeleteEvent& event);
  /// A monster that is being fought stays until the fight has been shown and it has died.
  void DelayClearMonsterTile(MapTile& tile);
  void InitMyMarches();
  /// Hands each row of the event to the march system.
  template <class Event, auto Handler>
  void OnMarches(const Event& event);
  void StartPlaceTile(PlaceType type, const WorldCoordinate& tileCoords, int32_t i_alliance_building = 0);
  void OnNotifyAllianceTeleport(const NotifyAllianceTeleStart& event);
  void OnTeleportNotification(const Json& move);
  void DelayShowCity(const Coordinate& place);
  void PlayEffect(const char* name, const Coordinate& place);
  /// Whoever leaves a window by its button has done with the tile's menu, too. What he is placing stays: he may
  /// have fetched diamonds for it.
  void OnUIButtonClick(const UIButtonClickEvent& click);
  void OnCityModified(const std::shared_ptr<CityDatabaseCell>& city);
  void OnFortressAdd(const std::shared_ptr<AllianceFortressDatabaseCell>& fortress);
  void OnFortressDelete(const std::shared_ptr<AllianceFortressDatabaseCell>& fortress);
  void OnDeepLinkUpdate();
  void OnReload();
  void OnUserInfoModified(const std::shared_ptr<UserInfoDatabaseCell>& user);
  void OnAllianceChanged();
  void OnAllianceModified(const std::shared_ptr<AllianceDatabaseCell>& changed);
  /// Those that belong to an alliance of which that is true.
  void RefreshTilesOf(const std::function<bool(int64_t alliance)>& isMeant);
  /// For rows of objects that lie on the map: their tile shows what has changed.
  template <class Row>
  void OnRowChanged(const std::shared_ptr<Row>& row);
  void Listen();

  KingdomScene& _scene;
  Ref<engine::SceneObject> _tileHighlight;
  GameObjectCreateHelper _helper;  // of the highlight
  GameObjectCreateHelper _effects;
  Listeners _listeners{this};
  std::shared_ptr<BasePlacer> _basePlacer;
  State _state = State::Normal;
  int32_t _kingdomSkillId = 0;
};

/// The frame around the selected tiles.
class KingdomSelectionHighlight : public engine::Component {
 public:
  void SetData(int32_t sizeX, int32_t sizeY, engine::Color color);
};
