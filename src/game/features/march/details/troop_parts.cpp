/*
 * Lays out and fills the widgets from which troop windows are built. Troops pass through
 * MarchDetailLayout in two steps: UnitsOf or StrongestFirst turns raw ids and counts into entries
 * with their config row, then SetData makes one UnitCountComponent for each entry. The two headers
 * only show what they are handed, whereas MarchBeastDetailLayout looks up its beast itself and
 * chooses between two rows.
 */
#include "game/features/march/details/troop_parts.h"

#include "data/config/beast.h"
#include "data/config/troops.h"
#include "data/db/beast.h"
#include "game/base/module_refer.h"
#include "game/features/beast/beast_module.h"
#include "game/features/beast/parts/beast_equipment_group.h"
#include "game/features/beast/parts/beast_icon_component.h"
#include "game/features/beast/parts/beast_skill_widgets.h"
#include "game/ui/icons/soldier_icon.h"

REGISTER_PART(UnitCountComponent);
REGISTER_PART(MarchDetailLayout);
REGISTER_PART(MarchDetailHeader);
REGISTER_PART(MarchDetailUserHeader);
REGISTER_PART(MarchBeastDetailLayout);

void UnitCountComponent::Describe(WindowDescription<Self>& part) {
  Pane row = part.Row();
  row.Spacing(8).Part(BIND(_icon)).Size(72, 72);
  Pane texts = row.Column().Grow().Spacing(0);
  texts.Text(BIND(_name, "p_text_troop_name")).Small();
  texts.Text(BIND(_count, "p_text_troop_count")).Bold();
}

void UnitCountComponent::SetData(int32_t unitInternalId, const std::string& troopCountStr) {
  SoldierInfo soldiers;
  soldiers.unitId = unitInternalId;
  // The count has a text of its own in this widget, so the flag is cleared before the icon is
  // filled.
  soldiers.needDisplayCount = false;
  soldiers.SetIcon(*_icon);
  _name->SetText(soldiers.GetName());
  _count->SetText(troopCountStr);
}

void MarchDetailLayout::Describe(WindowDescription<Self>& part) {
  part.Repeat<UnitCountComponent>(BIND(_slots, "p_troop_layout"), 3);
}

// Ids without a config row are dropped here, so each entry that comes out has a non-null unitCell.
// StrongestFirst and SetData dereference it unchecked, and a list built elsewhere must keep the
// same rule.
std::vector<MarchUnitInfo> MarchDetailLayout::UnitsOf(const Troops& troops) {
  std::vector<MarchUnitInfo> units;
  for (const auto& [unit, count] : troops) {
    if (auto* stats = ConfigRefer::UnitStatsConfig().Find(unit)) {
      units.push_back({stats, count});
    }
  }
  return units;
}

std::vector<MarchUnitInfo> MarchDetailLayout::StrongestFirst(const Troops& troops) {
  std::vector<MarchUnitInfo> units = UnitsOf(troops);
  // The key is the negated tier, then the priority, both ascending. Units with tier and priority
  // (3, 2), (4, 5) and (4, 1) get the keys (-3, 2), (-4, 5) and (-4, 1), and so come out as (4,
  // 1), (4, 5), (3, 2). Equal keys keep the order they had in the troops.
  std::ranges::stable_sort(units, {}, [](const MarchUnitInfo& unit) {
    return std::pair(-unit.unitCell->Tier, unit.unitCell->Priority);
  });
  return units;
}

void MarchDetailLayout::SetData(const std::vector<MarchUnitInfo>& unitInfoList) {
  _slots->Clear();
  for (const MarchUnitInfo& unit : unitInfoList) {
    _slots->Add<UnitCountComponent>().SetData(unit.unitCell->InternalId, AmountFormat::Whole(unit.count));
  }
}

void MarchDetailHeader::Describe(WindowDescription<Self>& part) {
  Pane row = part.Row();
  row.Image(BIND(_icon, "icon_troop_type")).Size(32, 32);
  row.Text(BIND(_name, "p_text_troop_type")).Bold();
}

void MarchDetailHeader::SetData(const UnitTypeConfigCell& typeCell) {
  _name->SetText(typeCell.LocName());
  ShowSprite(_icon, typeCell.IconPath());
}

void MarchDetailUserHeader::Describe(WindowDescription<Self>& part) {
  Pane row = part.Row();
  row.Text(BIND(_name, "p_text_player_name")).Bold().Large().Share(2);
  row.Text(BIND(_level, "p_text_player_level")).Share(1);
  row.Text(BIND(_troops, "p_text_player_troop")).AlignRight().Share(2);
}

void MarchDetailUserHeader::SetData(const std::string& name, const std::string& level,
                                    const std::string& troops) {
  _name->SetText(name);
  _level->SetText(level);
  _troops->SetText(troops);
}

void MarchBeastDetailLayout::Describe(WindowDescription<Self>& part) {
  part.Row(BIND(_noBeast, "p_beast_case_0")).Text("id_no_beast").Name("p_text_no_beasts_hint");
  Pane row = part.Row(BIND(_beast, "p_beast_case_1"));
  row.Part(BIND(_icon, "p_avatar_beast"));
  row.Paragraph(BIND(_name, "p_text_beast_level_and_name")).Small().Bold().Share(3);
  Pane skills = row.Column().Share(5).Spacing(2);
  skills.Text("id_skills").Name("p_text_beast_skills").Small();
  skills.Part(BIND(_skills, "p_beast_skills"));
  Pane equipment = row.Column().Share(4).Spacing(2);
  equipment.Text("id_plugins").Name("p_text_beast_plugs").Small();
  equipment.Part(BIND(_equipment, "p_beast_plugs"));
}

void MarchBeastDetailLayout::SetData(int64_t uid, int32_t beastId) {
  // An id of 0 means no beast, and the lookup is skipped. The config is searched only once the
  // player's own row is found, so a non-null kind proves that both exist.
  const auto beast = beastId != 0 ? DBRefer::BeastDatabase().FindCell(uid, beastId) : nullptr;
  const auto* kind = beast ? ConfigRefer::BeastConfig().Find(beastId) : nullptr;
  // Three outcomes are possible: id 0 shows the hint, a beast found in both places shows its row,
  // and an id that either lookup misses shows neither. Both visibilities are set before the
  // return, so a reused widget keeps nothing from its last beast.
  SetVisible(_noBeast, beastId == 0);
  SetVisible(_beast, kind != nullptr);
  if (kind == nullptr) {
    return;
  }
  // The level shown is that of the player's beast altar, not one read from the beast's row.
  _name->SetText(Utils::I18N("id_lv_num", "1", ModuleRefer::BeastModule().GetBeastAltarLevel(uid)) + " " +
                 kind->LocName());
  _icon->SetData(beast);
  _icon->HideStatus();
  _skills->HideRedPoint();
  _skills->SetData(uid, beastId);
  _equipment->Feed(BeastGroupData{uid, beastId});
}
