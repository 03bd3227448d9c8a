// PVPCityBanner: the owner of a city or a camp, with his alliance, level and title.
#include "data/config/kingdom_war.h"
#include "data/db/alliance.h"
#include "data/db/kingdom_map.h"
#include "data/db/user_info.h"
#include "data/tile_type.h"
#include "framework/core/n_logger.h"
#include "game/base/module_refer.h"
#include "game/features/city/interactive_trigger.h"
#include "game/features/kingdom/kingdom_mediator.h"
#include "game/features/map_actions/banners/alliance_symbol.h"
#include "game/features/map_actions/banners/map_banner.h"
#include "game/features/military/radar/scout_module.h"
#include "game/features/player/player_module.h"
#include "game/features/throne/headquarters/headquater_module.h"
#include "game/features/throne/parameters.h"
#include "game/ui/kit.h"
#include "util/mesh/u2d_sprite_mesh.h"
#include "util/mesh/u2d_text_mesh.h"
#include "util/sprites/sprite_manager.h"

// Presents a player's city or camp: name, level, alliance emblem, scouted tag and throne title.
// Show keeps the map's row, and the helper methods and the later tap all read from it. The title's
// triggers report taps to this object, which then opens the window about that title.
class PVPCityBanner : public MapBanner, public IInteractiveableReceiver {
 public:
  using Self = PVPCityBanner;
  static void Describe(engine::ComponentDescription<Self>& type);

 private:
  void Show(const std::shared_ptr<KingdomMapDatabaseCell>& row) override;
  void ShowName();
  void ShowAllianceTag();
  void ShowThroneTitle();
  int32_t TitleId() const;

  // Taps on the title's icon.
  void OnClick(engine::SceneObject&) override;

  Ref<U2DTextMesh> _userName;
  Ref<U2DTextMesh> _level;
  Ref<PVPAllianceSymbol> _symbol;
  Ref<engine::SceneObject> _scountedTag;
  Ref<engine::SceneObject> _throneTitleObj;
  Ref<engine::SceneObject> _thronePosTitleObj;
  Ref<engine::SceneObject> _throneNegTitleObj;
  Ref<U2DSpriteMesh> _thronePosImage;
  Ref<U2DSpriteMesh> _throneNegImage;
  // Kept beyond Show because OnClick needs the owner and the kingdom when a tap comes later.
  std::shared_ptr<KingdomMapDatabaseCell> _kingdomMapDataCell;
};
REGISTER_COMPONENT(PVPCityBanner);

void PVPCityBanner::Describe(engine::ComponentDescription<Self>& type) {
  type.Field("userName", &Self::_userName);
  type.Field("level", &Self::_level);
  type.Field("symbol", &Self::_symbol);
  type.Field("scoutedTag", &Self::_scountedTag);
  type.Field("throneTitle", &Self::_throneTitleObj);
  type.Field("positiveTitle", &Self::_thronePosTitleObj);
  type.Field("negativeTitle", &Self::_throneNegTitleObj);
  type.Field("positiveImage", &Self::_thronePosImage);
  type.Field("negativeImage", &Self::_throneNegImage);
}

void PVPCityBanner::Show(const std::shared_ptr<KingdomMapDatabaseCell>& row) {
  _kingdomMapDataCell = row;
  // Must come before ShowAllianceTag, which reads this tag's active state to place the emblem.
  _scountedTag->SetActive(ScoutModule::ShowLastScoutTag(*row));
  ShowName();
  ShowAllianceTag();
  _level->SetText(std::to_string(row->CityLevel()));
  ShowThroneTitle();
}

void PVPCityBanner::ShowName() {
  const auto owner = _kingdomMapDataCell->userInfo();
  // Without user info the banner says so in red and logs the location. Only the name is cut short:
  // Show still goes on to the emblem, level and title.
  if (!owner) {
    _userName->SetText("Corrupted");
    _userName->SetColor(engine::Color(1, 0, 0));
    NLogger::Error("{0} has no related user info", _kingdomMapDataCell->Location().ToString());
    return;
  }
  // Both tests are needed: the player's camps have the same owner but aren't his base, so they
  // carry his full name like anyone else's.
  const bool isOwnCity = owner->uid == ModuleRefer::PlayerModule().Uid() &&
                         _kingdomMapDataCell->resource_type == static_cast<int32_t>(TileType::City);
  _userName->SetText(isOwnCity ? Utils::I18N("id_my_base") : owner->FullNameWithAllianceAcronym());
  _userName->SetColor(OwnerNameColor(*_kingdomMapDataCell));
}

void PVPCityBanner::ShowAllianceTag() {
  const auto alliance = _kingdomMapDataCell->Alliance();
  // Set either way, because the last showing may have left the emblem visible for an owner with an
  // alliance.
  _symbol->Object().SetActive(alliance != nullptr);
  if (!alliance) return;
  // The emblem moves 3 units further left, from -1.5 to -4.5, while the scouted tag is shown.
  _symbol->Place().SetLocalPosition({_scountedTag->ActiveSelf() ? -4.5f : -1.5f, 0, -10});
  _symbol->SetSymbol(alliance->symbol_code);
}

// Asks the module anew on each call and stores nothing, so a tap passes on the title that its
// owner holds at that moment.
int32_t PVPCityBanner::TitleId() const {
  return static_cast<int32_t>(ModuleRefer::HeadquaterModule().GetTitleForUid(_kingdomMapDataCell->kid,
                                                                             _kingdomMapDataCell->owner_id));
}

void PVPCityBanner::ShowThroneTitle() {
  // An id of 0 or less means no title and skips the config; an id that the config doesn't know
  // hides the title as well.
  const auto* title = TitleId() > 0 ? ConfigRefer::KingdomWarKingTitleConfig().Find(TitleId()) : nullptr;
  _throneTitleObj->SetActive(title != nullptr);
  if (!title) return;
  // Exactly one of the two groups is on, depending on the kind of title.
  _thronePosTitleObj->SetActive(title->IsPositiveTitle());
  _throneNegTitleObj->SetActive(!title->IsPositiveTitle());
  // Both images get the icon, which saves choosing between them: the groups above decide which one
  // is seen.
  for (const Ref<U2DSpriteMesh>& image : {_thronePosImage, _throneNegImage}) {
    SpriteManager::Instance().LoadSprite(title->Icon, image, "sp_icon_missing");
  }
  // Taps reach OnClick only through this link, which is made again whenever a title is shown.
  for (InteractiveTrigger* trigger : _throneTitleObj->GetAllInChildren<InteractiveTrigger>(true)) {
    trigger->SetReceiver(*this);
  }
}

void PVPCityBanner::OnClick(engine::SceneObject&) {
  // A tap does nothing if there is no kingdom mediator or if it isn't taking selections just now.
  if (const auto map = KingdomMediator::Find(); !map || !map->TakesSelection()) return;
  Open<HeadquarterTitleInfoUIMediator>(
      {.kindowWarTitleInternalId = TitleId(), .uid = _kingdomMapDataCell->owner_id});
}
