/*
 * Finds the looks of a level's enemy and puts them on the preview stage. Show makes a key from the
 * chapter and the level's priority, LookOf turns the prefab found there into a folder, a model,
 * equipment and a yaw, and the row's colours are applied by callbacks as the objects are created.
 */
#include "game/features/expedition/levels/enemy_preview.h"

#include "data/config/beast_rank.h"
#include "data/config/city_pve.h"
#include "data/config/troops.h"
#include "game/features/battle/city_pve_data.h"
#include "game/ui/preview/customization_material_utils.h"
#include "game/ui/preview/model_preview.h"

REGISTER_PART(EnemyPreview);

namespace {

struct Look {
  std::string folder;
  std::string model;
  std::vector<std::string> equipment;
  float yaw = -10;
};

float YawOf(const UnitStatsConfigCell& unit) {
  const auto* troopClass = unit.TroopClass2Cell();
  const auto* type = troopClass ? troopClass->ParentType2Cell() : nullptr;
  return type && type->Id == "cavalry"                     ? -20.f
         : troopClass && troopClass->Id == "ranged_sniper" ? 15.f
                                                           : -10.f;
}

// Soldiers are searched first, so an id found in both tables gives the soldier. An id in neither
// gives nullopt, and Show stops with a cleared stage.
std::optional<Look> LookOf(const std::string& prefab) {
  if (const auto* unit = ConfigRefer::UnitStatsConfig().Find(prefab)) {
    return Look{"Prefab/Soldier/", unit->Art_3d, unit->ArtEquipment, YawOf(*unit)};
  }
  if (const auto* beast = ConfigRefer::BeastRankConfig().Find(prefab)) {
    // The yaw is left out here, so a beast keeps the default of -10.
    return Look{"Prefab/Hero/", beast->BeastArt_3d, beast->BeastArtEquipment};
  }
  return std::nullopt;
}

}  // namespace

void EnemyPreview::Describe(WindowDescription<Self>& part) {
  part.Preview(BIND(_preview, "p_preview")).Grow();
}

void EnemyPreview::Show(const CityPveMainConfigCell& level) {
  _preview->Clear();
  const auto* chapter = level.Chapter2Cell();
  // Chapter 2 with priority 5 gives the key 20005. A level without a chapter row counts as chapter
  // 0.
  const auto* enemy =
      CityPVEData::Instance().GetData((chapter ? chapter->ChapterNumber : 0) * 10000 + level.Priority);
  const auto look = enemy ? LookOf(enemy->prefab) : std::nullopt;
  if (!look) {
    return;
  }
  _preview->m_StartOffset = look->yaw;
  CustomizationMaterialUtils::Colors colors{{"_cloth", enemy->cloth.ToColor()},
                                            {"_metal", enemy->metal.ToColor()}};
  // The callback holds its own copy of the colours: it can run after Show has returned, and the
  // entries added below for the equipment don't reach the model's callback.
  const auto recolour = [](const CustomizationMaterialUtils::Colors& colors) -> ModelPreview::Callback {
    return [colors](engine::SceneObject* part) { CustomizationMaterialUtils::ReplaceColor(*part, colors); };
  };
  // A whole soldier keeps his skin: a mount's would change, too.
  _preview->SetModel(look->folder + look->model, enemy->offset, engine::Vector3(enemy->scale),
                     recolour(colors));
  colors.insert({{"_skin", enemy->body.ToColor()},
                 {"dummy_0", enemy->dummy0.ToColor()},
                 {"dummy_1", enemy->dummy1.ToColor()}});
  // Set before the loop adds the parts, so that none is created without its colours.
  _preview->OnCustomizationCreated = recolour(colors);
  for (const std::string& part : look->equipment) {
    _preview->AddCustomization(look->folder + part);
  }
}

void EnemyPreview::Release() {
  _preview->Release();
  BaseComponent::Release();
}
