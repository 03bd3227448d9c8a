// ScoutConfirmUIMediator: what a scout costs and how long he takes, and the last report from the same place.
#include <cmath>

#include "data/config/game_configs.h"
#include "data/config/resources.h"
#include "data/db/alliance.h"
#include "data/db/alliance_fortress.h"
#include "data/db/city.h"
#include "data/db/kingdom_map.h"
#include "data/db/mail.h"
#include "data/db/super_mine.h"
#include "data/db/user_info.h"
#include "data/db/wonder.h"
#include "data/tile_type.h"
#include "framework/core/server_time.h"
#include "game/base/game_config_name_constant.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/base/resource_constant.h"
#include "game/features/economy/benefits/benefit_module.h"
#include "game/features/economy/resources/parameters.h"
#include "game/features/kingdom/grid/static_map_data.h"
#include "game/features/mail/mail_module.h"
#include "game/features/mail/parameters.h"
#include "game/features/march/march_module.h"
#include "game/features/march/march_utils.h"
#include "game/features/military/radar/parameters.h"
#include "game/features/military/radar/scout_module.h"
#include "game/features/player/player_module.h"
#include "game/ui/do_when_free.h"
#include "game/ui/kit.h"
#include "game/ui/sound_when_done.h"
#include "net/requests/mail.h"

namespace {

/// Whom the player would see there, and what a look at him costs.
struct ScoutTarget {
  // Stays empty when nobody is found, and UpdateUI then shows an empty line.
  std::string name;
  // The tile's resource_id for wonders, fortresses, towers and mines, and the owner's id for the
  // rest. It means something only together with the tile's type, so DoScoutStep2 sends both.
  int64_t id = 0;
  // Counted in gold, which is how UpdateUI hands it to the price tag.
  int64_t cost = 0;
};

int64_t PriceOfBuilding() {
  return ConfigRefer::GameConfigsConfig().GetIntValue(
      GameConfigNameConstant::SCOUT_KINGDOM_BUILDING_COST_GOLD, 0);
}

std::string NameOfOwner(const KingdomMapDatabaseCell& tile) {
  const auto owner = tile.userInfo();
  return owner ? owner->FullNameWithAllianceAcronym() : "";
}

/// The map's row doesn't tell who holds a place that alliances fight for.
std::string NameOfHolder(const KingdomMapDatabaseCell& tile) {
  const auto id = static_cast<int32_t>(tile.resource_id);
  // A place without a row counts as held by uid 0.
  const auto holderOf = [](const auto& site) { return site ? site->owner_uid : 0; };
  const auto type = static_cast<TileType>(tile.resource_type);
  // The last branch takes whatever is neither Wonder nor WonderTower for a MiniWonder. TargetOn
  // calls this for those three types alone, so a further type added there needs its own branch
  // here.
  const int64_t uid = type == TileType::Wonder ? holderOf(DBRefer::WonderDatabase().FindCell(tile.kid))
                      : type == TileType::WonderTower
                          ? holderOf(DBRefer::WonderTowerDatabase().FindCell(tile.kid, id))
                          : holderOf(DBRefer::MiniWonderDatabase().FindCell(tile.kid, id));
  const auto holder = DBRefer::UserInfoDatabase().FindCell(uid);
  return holder ? holder->FullNameWithAllianceAcronym() : NameOfOwner(tile);
}

// A player on the tile goes before the alliance that owns the mine. The alliance is named only
// when nobody stands there and owner_alliance_id is above 0.
std::string NameOfMineOwner(const KingdomMapDatabaseCell& tile, const SuperMineDatabaseCell& mine) {
  if (tile.userInfo() || mine.owner_alliance_id <= 0) {
    return NameOfOwner(tile);
  }
  const auto own = tile.Alliance();
  // The alliance that comes with the tile is preferred, and the database is asked only when the
  // tile has none.
  const auto alliance = own ? own : DBRefer::AllianceDatabase().FindCell(mine.owner_alliance_id);
  return alliance ? alliance->NameWithAcronym() : "";
}

// Decides name, id and price together by the tile's type, so that the three always belong to the
// same target. A new tile type falls into the default branch and is treated like a city.
ScoutTarget TargetOn(const KingdomMapDatabaseCell& tile) {
  switch (static_cast<TileType>(tile.resource_type)) {
    case TileType::Wonder:
    case TileType::WonderTower:
    case TileType::MiniWonder:
      return {NameOfHolder(tile), tile.resource_id, PriceOfBuilding()};
    case TileType::AllianceFortress:
    case TileType::AllianceTower: {
      // A fortress is found by its alliance and its number together. Without a row it keeps its id
      // and price and only lacks a name.
      const auto fortress = DBRefer::AllianceFortressDatabase().FindCell(tile.alliance_id, tile.resource_id);
      return {fortress ? fortress->FullName() : "", tile.resource_id, PriceOfBuilding()};
    }
    case TileType::SuperMine: {
      const auto mine = DBRefer::SuperMineDatabase().FindCell(tile.kid, tile.map_x, tile.map_y);
      if (!mine) {
        NLogger::Warn("SuperMineDatabase not found:{0},{1},{2}", tile.kid, tile.map_x, tile.map_y);
        return {"", tile.resource_id, 0};
      }
      return {NameOfMineOwner(tile, *mine), tile.resource_id, PriceOfBuilding()};
    }
    default:
      // The price grows with the level: if the config says 50, a city of level 12 costs 600.
      // UpdateUI shows it as gold, although the config's name speaks of food.
      return {NameOfOwner(tile), tile.owner_id,
              tile.CityLevel() * ConfigRefer::GameConfigsConfig().GetIntValue(
                                     GameConfigNameConstant::SCOUT_COST_FOOD_C1, 0)};
  }
}

}  // namespace

// Shows one tile as a scout's target and sends him there. OnOpen turns away a missing tile, then
// UpdateUI works out _target and fills the texts, and OnScoutClick and DoScoutStep2 later use that
// same _target and the price tag. So UpdateUI has to run before a click can mean anything. The row
// with the last report is separate: it is shown only while the report is fresh, and its button
// opens the mail.
class ScoutConfirmUIMediator : public Window<ScoutConfirmParameter> {
 public:
  using Self = ScoutConfirmUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const ScoutConfirmParameter& given) override;
  void UpdateUI();
  int64_t ScoutTime() const;
  // Reads scout_info without looking at its kind. The button that leads here is visible only after
  // ShowLastScoutTag has found an object there.
  int64_t LastMailId() const { return Tile().scout_info["mail_id"].AsLong(); }
  void OnScoutClick();
  void DoScoutStep2();
  void OnLastScoutClick();
  bool OpenMail();
  // Relies on OnOpen, which closes the window before anything else reads the tile if mapData is
  // null.
  const KingdomMapDatabaseCell& Tile() const { return *Given().mapData; }

  Ref<engine::Text> _playerName;
  Ref<engine::Text> _coordText;
  Ref<engine::Text> _scoutTime;
  Ref<engine::SceneObject> _lastScoutGo;
  Ref<engine::Text> _lastScoutTime;
  Ref<engine::Button> _lastScoutButton;
  Ref<engine::Button> _scoutButton;
  Ref<PriceTag> _costValue;

  // Kept from UpdateUI so that the order goes to the same id whose name and price the player has
  // seen.
  ScoutTarget _target;
};

REGISTER_WINDOW(ScoutConfirmUIMediator);

void ScoutConfirmUIMediator::Describe(WindowDescription<Self>& window) {
  window.Dialog("id_uppercase_recon").Sample([] {
    const auto city = ModuleRefer::PlayerModule().City();
    auto tile = std::make_shared<KingdomMapDatabaseCell>();
    tile->kid = city->kid;
    tile->map_x = city->map_x + 9;
    tile->map_y = city->map_y + 4;
    tile->resource_type = static_cast<int32_t>(TileType::City);
    tile->owner_id = ModuleRefer::PlayerModule().Uid();
    return ScoutConfirmParameter{.mapData = tile};
  });
  Pane card = window.CardRow();
  card.Image("sp_icon_search").Size(110, 110);
  Pane facts = card.Column();
  facts.Text(BIND(_playerName, "p_text_player_name")).Bold().Large();
  facts.Text(BIND(_coordText, "p_text_coord"));
  facts.Figure("recon_march_time", BIND(_scoutTime, "p_value_time"), "sp_icon_time");
  window.Paragraph("recon_description");
  // The whole row is bound, so that UpdateUI hides the text and its button in one go.
  Pane last = window.CardRow().Also(BIND(_lastScoutGo));
  last.Text(BIND(_lastScoutTime, "p_text_last_scout"));
  last.Button(BIND(_lastScoutButton, "p_btn_last_scout"), "id_uppercase_view", &Self::OnLastScoutClick);
  window.Foot()
      .Button(BIND(_scoutButton, "p_btn_scout"), "id_uppercase_recon", &Self::OnScoutClick)
      .Price(BIND(_costValue, "p_value_cost"));
}

void ScoutConfirmUIMediator::OnOpen(const ScoutConfirmParameter& given) {
  if (!given.mapData) {
    NLogger::Warn("ScoutConfirmUIMediator.UpdateUI: _mapData is null.");
    // UpdateUI must not run without a tile, since Tile() dereferences the pointer.
    return CloseSelf();
  }
  UpdateUI();
}

void ScoutConfirmUIMediator::UpdateUI() {
  const KingdomMapDatabaseCell& tile = Tile();
  _target = TargetOn(tile);
  _playerName->SetText(_target.name);
  _coordText->SetText(Utils::I18N("id_k_x_y", "0", tile.kid, "1", tile.map_x, "2", tile.map_y));
  _scoutTime->SetText(Utils::FormatSimpleTime(ScoutTime()));
  _costValue->ShowResource(ConfigRefer::ResourceMainConfig().s2i(ResourceConstant::GOLD), _target.cost);
  const bool isFresh = ScoutModule::ShowLastScoutTag(tile);
  SetVisible(_lastScoutGo, isFresh);
  if (isFresh) {
    // The check above has made sure that scout_info is an object and its report at most 600
    // seconds old. Whole minutes are shown, rounded down: 59 seconds give 0 and 599 give 9.
    const int64_t seconds = ServerTime::Now() - tile.scout_info["time"].AsLong();
    _lastScoutTime->SetText(Utils::I18N("recon_latest_report_time_num", "0", seconds / 60));
  }
}

int64_t ScoutConfirmUIMediator::ScoutTime() const {
  const auto& city = ModuleRefer::PlayerModule().City();
  if (!city) {
    return 0;
  }
  const auto base =
      ConfigRefer::GameConfigsConfig().GetIntValue(GameConfigNameConstant::SCOUT_MARCH_SPEED, 0);
  // The configured speed is only the base, and the player's benefits are worked into it before it
  // is rounded down.
  const auto speed = std::floor(ModuleRefer::BenefitModule().GetValue("calc_army_speed", base));
  // Both ends are measured as the centres of cities, whatever stands on the target. Speed and rate
  // lose their fractions before they are multiplied, so a speed of 10.7 at a rate of 2.5 counts as
  // 10 * 2 = 20. The time itself is rounded up to whole seconds.
  return static_cast<int64_t>(std::ceil(MarchUtils::CalculateMarchTime(
      static_cast<int32_t>(Tile().kid), MarchUtils::CenterOfThing(city->Location(), TileType::City, 0),
      MarchUtils::CenterOfThing(Tile().Location(), TileType::City, 0),
      ModuleRefer::StaticMapDataModule().PvPTerrains(),
      static_cast<float>(speed) * std::trunc(Given().speedRate))));
}

void ScoutConfirmUIMediator::OnScoutClick() {
  // Comes before the look at the gold, so that nobody is sent to buy some for a scout who can't
  // leave anyway.
  if (!ModuleRefer::MarchModule().CheckMarchSlots()) {
    return;
  }
  // The order has no room for diamonds. Whoever lacks gold gets some first and then comes back to this
  // window.
  if (_costValue->IsLacking()) {
    Open<ResourceUseOrBuyUIMediator>({.resType = ResourceConstant::GOLD});
  } else {
    // The step is bound weakly because it may come up after the window has gone.
    DoWhenFree(*this, _scoutButton, Weakly(this, &Self::DoScoutStep2));
  }
}

void ScoutConfirmUIMediator::DoScoutStep2() {
  const SentRequest request =
      ModuleRefer::MarchModule().SendScoutRequest(Tile().Location(), Tile().resource_type, _target.id);
  // The window closes only once the order has gone through. After any other result it stays, and
  // the player can try again.
  if (PlayWhenDone(PrefabPathConstant::SFX_KINGDOM_SCOUT_BEGIN, request).Result() == ServiceResult::Sent) {
    CloseSelf();
  }
}

void ScoutConfirmUIMediator::OnLastScoutClick() {
  // A mail that is already in the database opens at once. Otherwise it is requested and looked for
  // a second time when the answer is there; if it is still missing, nothing opens.
  if (!OpenMail()) {
    ModuleRefer::MailModule().SendGetMailRequest(LastMailId(), _lastScoutButton).Then(this, [this] {
      OpenMail();
    });
  }
}

// Returns whether the mail was found, which tells OnLastScoutClick if it has to ask the server.
bool ScoutConfirmUIMediator::OpenMail() {
  const auto mail = DBRefer::MailDatabase().FindCell(ModuleRefer::PlayerModule().Uid(), LastMailId());
  if (mail) {
    Open<MailDetailUIMediator>({.mailData = mail});
  }
  return mail != nullptr;
}
