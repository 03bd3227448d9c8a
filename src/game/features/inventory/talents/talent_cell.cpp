// A passive talent lies on a square plate and a skill on a round one; a locked group is grey.
#include "game/features/inventory/talents/talent_cell.h"

#include "data/config/lord.h"
#include "game/base/module_refer.h"
#include "game/features/inventory/talents/lord_talent_module.h"
#include "game/features/inventory/talents/parameters.h"
#include "game/ui/kit.h"

// Draws one talent group and opens its information on a tap. Feeding a cell sets what depends on
// the group alone and then calls Refresh for what changes with the player's learning, so an owner
// can call Refresh by itself after a change. An owner that wants another level shown must set it
// after both, since Refresh writes the player's own level again. The questions of the tree view
// are passed on to the talent module with the fed group's id.
REGISTER_PART(LordTalentCell);

namespace {

constexpr float PlateSize = 108;
constexpr engine::Color OpenNameColor{0.29f, 0.17f, 0.09f};
constexpr engine::Color LockedNameColor{0.45f, 0.39f, 0.33f};

}  // namespace

void LordTalentCell::Describe(WindowDescription<Self>& cell) {
  cell.Prefab(Prefab).Size(170, 176);
  Pane place = cell.Stack().Grow().Centered();
  Pane plate =
      place.Stack(BIND(_talentButton, "p_talent_button")).Size(PlateSize, PlateSize).At(Edge::Middle);
  plate.OnClick(&Self::OnViewDetail);
  plate.Cover(BIND(_normalBg, "p_talent_base_passive"), "sp_talent_passive");
  plate.Cover(BIND(_specialBg, "p_talent_base_active"), "sp_talent_active");
  plate.Image(BIND(_talentIcon, "p_talent_icon")).Size(70, 70).At(Edge::Middle);
  plate.Image(BIND(_lock), "sp_lock_mark").Size(34, 34).At(Edge::TopRight, {-6, -6});
  Pane tier = plate.Image(BIND(_talentTierGo, "p_talent_tier"), "sp_talent_tag")
                  .Size(34, 34)
                  .At(Edge::TopLeft, {-6, -6});
  tier.Caption(BIND(_talentTier, "p_talent_tier_value_nml"));
  Pane level = plate.Image(BIND(_talentLevelGo, "p_talent_level"), "sp_talent_plate")
                   .Size(76, 30)
                   .At(Edge::Bottom, {0, -10});
  level.Caption(BIND(_talentLevel, "p_talent_level_value_nml"));
  place.Text(BIND(_talentName, "p_talent_name_value_nml"))
      .Small()
      .Bold()
      .Size(170, 0)
      .At(Edge::Bottom, {0, -4});
}

void LordTalentCell::OnFeed(const int32_t& groupId) {
  const auto& talents = ModuleRefer::TalentModule();
  const bool isPassive = talents.IsPassTalent(groupId);
  // Names the scene object by the group's key in the config.
  Object().SetName(ConfigRefer::LordTalentGroupConfig().i2s(groupId));
  SetVisible(_normalBg, isPassive);
  SetVisible(_specialBg, !isPassive);
  // Only passive talents carry a tier, and a cell cut down by StopViewDetail keeps it hidden when
  // it is fed again.
  SetVisible(_talentTierGo, isPassive && _canViewDetail);
  ShowSprite(_talentIcon, talents.GetTalentImage(groupId));
  _talentName->SetText(talents.GetTalentName(groupId));
  Refresh();
}

void LordTalentCell::Refresh() {
  _talentTier->SetText(ModuleRefer::TalentModule().GetTierDesc(Item()));
  _talentLevel->SetText(ModuleRefer::TalentModule().GetLevelDesc(Item()));
  const bool isLocked = IsLock();
  SetGray(_talentButton, isLocked);
  SetVisible(_lock, isLocked);
  _talentName->SetColor(isLocked ? LockedNameColor : OpenNameColor);
}

// Call it after Feed, whose Refresh would overwrite the text.
void LordTalentCell::OnlyShowLevel(int32_t talentId) {
  _talentLevel->SetText(
      Utils::I18N("id_lv_num", "1", ModuleRefer::TalentModule().GetTalenLevelByTalentId(talentId)));
}

// The level comes from the given talent but the maximum from the fed group: a talent of level 3 in
// a group of five reads 3/5.
void LordTalentCell::SetSpecial(int32_t talentId) {
  const auto& talents = ModuleRefer::TalentModule();
  _talentLevel->SetText(std::to_string(talents.GetTalenLevelByTalentId(talentId)) + "/" +
                        std::to_string(talents.GetMaxLevel(Item())));
}

// Lasts for the life of the cell, as nothing here sets the flag back.
void LordTalentCell::StopViewDetail() {
  _canViewDetail = false;
  SetVisible(_talentTierGo, false);
  SetVisible(_talentLevelGo, false);
  SetVisible(_talentName, false);
  SetInteracable(false);
}

// Stops the taps only; tier, level and name stay, unlike after StopViewDetail.
void LordTalentCell::SetInteracable(bool isInteractable) {
  _talentButton->SetEnabled(isInteractable);
}

void LordTalentCell::OnViewDetail() {
  if (!_canViewDetail) {
    return;
  }
  // Read before the handler runs, because Item() can't be relied on once the cell has been
  // released.
  const int32_t groupId = Item();
  if (const auto handler = OnViewDetailHandler) {  // a copy: it may release this cell
    handler();
  }
  Open<LordTalentInfoMediator>({.GroupId = groupId});
}

void LordTalentCell::Release() {
  // Drops the owner's handler, so that a released cell no longer calls it.
  OnViewDetailHandler = {};
  Part::Release();
}

int32_t LordTalentCell::Row() const {
  return ModuleRefer::TalentModule().GetRowIndex(Item());
}

bool LordTalentCell::IsLock() const {
  return ModuleRefer::TalentModule().IsLock(Item());
}

// The parent is a group's id, and the answer concerns only the way from it; the group may still be
// open through another parent.
bool LordTalentCell::IsLock(int32_t parent) const {
  return ModuleRefer::TalentModule().IsLock(Item(), parent);
}

bool LordTalentCell::IsThrough(int32_t parent) const {
  return ModuleRefer::TalentModule().IsThrough(Item(), parent);
}
