// The banners of an alliance's fortress, towers, hospital and portal.
#include "data/config/alliance_building.h"
#include "data/config/npc.h"
#include "data/db/alliance.h"
#include "data/db/alliance_fortress.h"
#include "data/db/alliance_hospital.h"
#include "data/db/alliance_portal.h"
#include "data/db/kingdom_map.h"
#include "game/features/map_actions/banners/map_banner.h"
#include "game/ui/kit.h"
#include "util/mesh/u2d_slider.h"
#include "util/mesh/u2d_sprite_mesh.h"
#include "util/mesh/u2d_text_mesh.h"
#include "util/sprites/sprite_manager.h"

// Shows alliance buildings on the kingdom map, each banner looking up its building's row by the
// alliance id in the map's row. The fortress and hospital banners write their text once per
// showing. The portal's banner also keeps the row it found and refreshes itself from it every
// frame, until Release ends that. Names take the colour that MapBanner gives for the alliance, and
// a building whose row isn't found gets an empty name, which also wipes the one left by the last
// showing.
class PVPFortressBanner : public MapBanner {
 public:
  static void Describe(engine::ComponentDescription<PVPFortressBanner>& type) {
    type.Field("fortressName", &PVPFortressBanner::_fortressName);
  }

 private:
  void Show(const std::shared_ptr<KingdomMapDatabaseCell>& row) override {
    // The alliance id alone doesn't pick the row here: resource_id is the second half of the key.
    const auto fortress = DBRefer::AllianceFortressDatabase().FindCell(row->alliance_id, row->resource_id);
    _fortressName->SetText(fortress ? fortress->FullName() : "");
    _fortressName->SetColor(AllianceBuildingColor(row->alliance_id));
  }

  Ref<U2DTextMesh> _fortressName;
};
REGISTER_COMPONENT(PVPFortressBanner);

class PVPAllianceHospitalBanner : public MapBanner {
 public:
  static void Describe(engine::ComponentDescription<PVPAllianceHospitalBanner>& type) {
    type.Field("nameStatus", &PVPAllianceHospitalBanner::_nameStatus);
  }

 private:
  void Show(const std::shared_ptr<KingdomMapDatabaseCell>& row) override {
    const auto hospital = DBRefer::AllianceHospitalDatabase().FindCell(row->alliance_id);
    _nameStatus->SetText(hospital ? TextOf(*hospital) : "");
    _nameStatus->SetColor(AllianceBuildingColor(row->alliance_id));
  }

  // Puts the alliance's acronym directly before the name and adds the state until the building is
  // complete: acronym ABC, name Hospital and state Building give "[ABC]Hospital (Building)", and
  // later "[ABC]Hospital". The tag is left out if the alliance's row isn't found.
  static std::string TextOf(const AllianceHospitalDatabaseCell& hospital) {
    const auto alliance = DBRefer::AllianceDatabase().FindCell(hospital.alliance_id);
    const std::string name = (alliance ? "[" + alliance->acronym + "]" : "") + hospital.GetLocName();
    const bool isComplete = hospital.state == AllianceHospitalDatabaseCell::EnumState::complete;
    return isComplete ? name : name + " (" + hospital.LocState() + ")";
  }

  Ref<U2DTextMesh> _nameStatus;
};
REGISTER_COMPONENT(PVPAllianceHospitalBanner);

/// The portal's name; while a boss stands there, its health and the time that is left.
class PVPPortalBanner : public MapBanner {
 public:
  using Self = PVPPortalBanner;
  // Ends the frame updates that Show began, so a banner waiting in the pool doesn't go on
  // refreshing.
  void Release() override { Listen().End(); }
  static void Describe(engine::ComponentDescription<Self>& type);

 private:
  void Show(const std::shared_ptr<KingdomMapDatabaseCell>& row) override;
  void UpdateDynamicUI();
  void ShowBoss(const AllianceBossMainConfigCell& boss);

  Ref<engine::SceneObject> _inactive;
  Ref<U2DTextMesh> _portalNameText;
  Ref<engine::SceneObject> _active;
  Ref<U2DSpriteMesh> _portraitSprite;
  Ref<U2DSlider> _healthSlider;
  Ref<U2DTextMesh> _bossNameText;
  Ref<U2DTextMesh> _bossHealthText;
  Ref<U2DSlider> _bossTimeSlider;
  Ref<U2DTextMesh> _bossTitleText;
  Ref<U2DTextMesh> _bossTimeText;
  // Null if the alliance has no portal row; UpdateDynamicUI treats that like a portal without a
  // boss.
  std::shared_ptr<AlliancePortalDatabaseCell> _portalDB;
  // The boss that the portrait and name were last set for. Release leaves it alone, so a later
  // showing with the same boss skips the loading. It points into the config and isn't owned.
  const AllianceBossMainConfigCell* _shownBoss = nullptr;
};
REGISTER_COMPONENT(PVPPortalBanner);

void PVPPortalBanner::Describe(engine::ComponentDescription<Self>& type) {
  type.Field("inactive", &Self::_inactive);
  type.Field("portalName", &Self::_portalNameText);
  type.Field("active", &Self::_active);
  type.Field("portrait", &Self::_portraitSprite);
  type.Field("healthSlider", &Self::_healthSlider);
  type.Field("bossName", &Self::_bossNameText);
  type.Field("bossHealth", &Self::_bossHealthText);
  type.Field("timeSlider", &Self::_bossTimeSlider);
  type.Field("bossTitle", &Self::_bossTitleText);
  type.Field("bossTime", &Self::_bossTimeText);
}

void PVPPortalBanner::Show(const std::shared_ptr<KingdomMapDatabaseCell>& row) {
  _bossTitleText->SetText(Utils::I18N("gve_time_remaining"));
  _portalDB = DBRefer::AlliancePortalDatabase().FindCell(row->alliance_id);
  _portalNameText->SetText(_portalDB ? _portalDB->FullName() : "");
  _portalNameText->SetColor(AllianceBuildingColor(row->alliance_id));
  // Called once directly so that the banner is right at once, without waiting for the first
  // frame's update.
  UpdateDynamicUI();
  Listen().EveryFrame(&Self::UpdateDynamicUI);
}

void PVPPortalBanner::UpdateDynamicUI() {
  // A missing portal becomes id 0, which selects the inactive look below.
  const auto bossId = static_cast<int32_t>(_portalDB ? _portalDB->i_alliance_boss : 0);
  _inactive->SetActive(bossId <= 0);
  _active->SetActive(bossId > 0);
  const auto* boss = bossId > 0 ? ConfigRefer::AllianceBossMainConfig().Find(bossId) : nullptr;
  // Past this line _portalDB can't be null, because a boss is looked up only for an id above 0,
  // and that id came from the portal.
  if (!boss) return;
  // The exchange stores the new boss and returns the former one, so the sprite and name are set
  // only when the boss changes and not on every frame.
  if (std::exchange(_shownBoss, boss) != boss) ShowBoss(*boss);

  // Casts before dividing, as whole numbers would give 0 for any part smaller than the whole: 250
  // of 1000 is 0.25. A whole of 0 or less yields 0 instead of a division by zero.
  const auto share = [](int64_t part, int64_t whole) {
    return whole > 0 ? static_cast<float>(part) / static_cast<float>(whole) : 0;
  };
  const int64_t left = _portalDB->EndLeftTime();
  _bossHealthText->SetText(AmountFormat::Whole(_portalDB->boss_hp) + "/" + AmountFormat::Whole(boss->Health));
  _healthSlider->SetProgress(share(_portalDB->boss_hp, boss->Health));
  _bossTimeText->SetText(Utils::FormatSimpleTime(left));
  // This bar fills as time passes, whereas the health bar shrinks with the health: with a LastTime
  // of 600 and 150 left it stands at 450 / 600 = 0.75.
  _bossTimeSlider->SetProgress(share(boss->LastTime - left, boss->LastTime));
}

// Sets the parts that depend only on the boss's config; health and time change during the fight
// and stay in UpdateDynamicUI.
void PVPPortalBanner::ShowBoss(const AllianceBossMainConfigCell& boss) {
  const auto* npc = boss.AllianceBoss2Cell();
  if (!npc) return;
  SpriteManager::Instance().LoadSprite(npc->Image, _portraitSprite, "sp_icon_missing");
  _bossNameText->SetText(Utils::I18N("id_lv") + std::to_string(boss.BossLevel) + " " + npc->LocalizedName());
}
