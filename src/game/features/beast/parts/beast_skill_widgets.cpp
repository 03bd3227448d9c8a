// Fills the icons of skills.
#include "game/features/beast/parts/beast_skill_widgets.h"

#include "data/config/dungeon_monster.h"
#include "data/config/squad.h"
#include "game/features/beast/beast_lookups.h"

// Turns a skill of a beast, a squad or a dungeon into an icon with a sprite, a lock, a level plate
// and a red dot. The four setters start with Clear and pass what they found to Show, which sets
// lock, grey tint and plate together. Only SetData keeps a level and a callback, and only it can
// light the dot or enable the button. The row adds one such icon for each entry of a beast's
// SkillConfig.
REGISTER_PART(BeastSkillIcon);
REGISTER_PART(BeastSkillContainerComponent);

namespace {

// The row of the next level decides: a skill at level 4 is held against the needs of level 5. At
// the top level there is no such row, so the answer is no. The beast level compared is the
// altar's, not a value of the beast.
bool CanRaiseSkill(int64_t uid, const BeastSkillMainConfigCell& level) {
  const auto* next =
      ConfigRefer::BeastSkillMainConfig().GetSkillMainByTypeAndLevel(level.SkillType, level.Level + 1);
  const auto altar = DBRefer::BeastAltarDatabase().FindCell(uid);
  return next && altar && altar->beast_level >= next->BeastLevelReq && next->CheckItemRequirements() &&
         next->CheckResourceRequirements();
}

}  // namespace

void BeastSkillIcon::Describe(WindowDescription<Self>& part) {
  part.Prefab(Prefab).Size(64, 64);
  Pane icon = part.Stack(BIND(_button, "p_btn_skill")).Grow().OnClick(&Self::OnClicked);
  icon.Cover(BIND(_imageIcon, "p_skill_icon"), "sp_round");
  icon.Image(BIND(_rootLocked, "p_skill_locked"), "sp_icon_lock").Size(28, 28).At(Edge::BottomRight, {0, 0});
  Pane level = icon.Image(BIND(_rootLevel, "p_skill_lv"), "sp_price_plate").Size(32, 24);
  level.At(Edge::BottomRight, {0, 0}).Caption(BIND(_textLevel, "p_value_lv")).Light().Bold().Small();
  icon.Badge(BIND(_rootCanLevelUp, "p_skill_red_dot"));
}

void BeastSkillIcon::SetData(int64_t uid, int32_t beastInternalId, int32_t skillTypeInternalId,
                             BeastSkillCallback callback) {
  Clear();
  _callback = std::move(callback);
  const auto* type = ConfigRefer::BeastSkillTypeConfig().Find(skillTypeInternalId);
  if (!type || !Beasts::RowOf(beastInternalId)) {
    return;
  }
  const BeastPointer beast = DBRefer::BeastDatabase().FindCell(uid, beastInternalId);
  _level = beast ? beast->GetSkillByType(skillTypeInternalId) : nullptr;
  // Without the beast, or without this skill on it, _level is null: the icon is then grey and
  // locked and has no plate.
  Show(type->Icon, _level != nullptr, _level ? std::optional(_level->Level) : std::nullopt);
  SetVisible(_rootCanLevelUp, _level && CanRaiseSkill(uid, *_level));
  _button->SetEnabled(_level && _callback);  // other taps go to what the icon lies on
}

void BeastSkillIcon::SetData4Mail(int32_t i_beast, int32_t i_skill_type, int32_t skill_level, bool unlocked) {
  Clear();
  const auto* type = ConfigRefer::BeastSkillTypeConfig().Find(i_skill_type);
  if (type && Beasts::RowOf(i_beast)) {
    // The values come from the caller, not from the player's database. Level 3 unlocked shows a
    // plate with 3, level 3 locked shows none.
    Show(type->Icon, unlocked, unlocked ? std::optional(skill_level) : std::nullopt);
  }
}

void BeastSkillIcon::SetSquadSkill(const BeastSquadSkillConfigCell& skill, bool unlocked) {
  Clear();
  Show(skill.Icon, unlocked);
}

void BeastSkillIcon::SetDungeonSkill(const DungeonSkillConfigCell& skill, bool unlocked) {
  Clear();
  Show(skill.Icon, unlocked);
}

void BeastSkillIcon::Show(std::string_view icon, bool isUnlocked, std::optional<int32_t> level) {
  ShowSprite(_imageIcon, icon);
  SetGray(_imageIcon, !isUnlocked);
  SetVisible(_rootLocked, !isUnlocked);
  SetVisible(_rootLevel, level.has_value());
  // Without a level this writes 0, which stays unseen because the plate around it is hidden.
  _textLevel->SetText(std::to_string(level.value_or(0)));
}

void BeastSkillIcon::Clear() {
  Bind();
  SetVisible(_rootLocked, false);
  HideRedPoint();
}

void BeastSkillIcon::OnClicked() {
  if (_level) {
    _callback(*_level);
  }
}

void BeastSkillIcon::Release() {
  BaseComponent::Release();
  ReleaseSprite(_imageIcon);
}

void BeastSkillContainerComponent::Describe(WindowDescription<Self>& part) {
  part.Repeat<BeastSkillIcon>(BIND(_skills)).Sideways().Centered();
}

void BeastSkillContainerComponent::SetData(int64_t uid, int32_t beastInternalId,
                                           const BeastSkillCallback& callback) {
  Bind();
  // The old icons go before the beast is looked up, so an unknown id leaves an empty row.
  _skills->Clear();
  const BeastConfigCell* beast = Beasts::RowOf(beastInternalId);
  if (!beast) {
    return;
  }
  for (const auto& [type, rank] : beast->SkillConfig) {
    auto& icon = _skills->Add<BeastSkillIcon>();
    icon.SetData(uid, beastInternalId, type, callback);
    // Has to follow SetData, which may just have lit the dot.
    if (_hidesRedPoints) {
      icon.HideRedPoint();
    }
  }
}
