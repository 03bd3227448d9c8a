// Lists a beast's skills for the dungeon.
#include "game/features/dungeon_run/skills/beast_dungeon_skills.h"

#include "data/config/dungeon_monster.h"
#include "data/config/squad.h"
#include "game/features/beast/beast_samples.h"
#include "game/features/beast/detail/beast_detail_pages.h"
#include "game/features/beast/parts/beast_skill_widgets.h"

// Draws a beast's dungeon skills as rows and opens them in a scrolling popup. Each row takes its
// skill from one of two config tables, chosen by the setter that is called, and both setters share
// ShowTexts. The beast's rank against the skill's limit decides whether the row looks locked. The
// window itself only passes the player's beast and its list to BeastExploreComponent.
REGISTER_PART(BeastDungeonSkillRenderer);

void BeastDungeonSkillRenderer::Describe(WindowDescription<Self>& row) {
  Pane card = row.CardRow().Grow();
  card.Part(BIND(_skillIcon, "p_icon_skill"));
  Pane texts = card.Column().Spacing(0);
  texts.Text(BIND(_skillNameText, "p_text_skill_name")).Bold();
  texts.Paragraph(BIND(_skillDescText, "p_text_skill_discription")).Small();
  texts.Text(BIND(_lockHint, "p_text_locked_hint")).Small().Bold();
}

// Takes either table's row, as long as it has Name, Info and Param.
void BeastDungeonSkillRenderer::ShowTexts(const auto& skill, int32_t rank, int32_t limit) {
  _skillNameText->SetText(Utils::I18N(skill.Name));
  _skillDescText->SetText(BeastDungeonSkillUtils::GetSquadSkillDescription(skill.Info, skill.Param));
  _lockHint->SetText(Utils::I18N("beast_skill_unlock_tip", "0", limit));
  // Rank 2 with limit 3 shows the hint, rank 3 hides it.
  SetVisible(_lockHint, rank < limit);
}

void BeastDungeonSkillRenderer::SetSquadSkill(int32_t squadSkillId, int32_t rank, int32_t limit) {
  // An id the table doesn't know leaves the row's icon and texts as they were.
  if (const auto* skill = ConfigRefer::BeastSquadSkillConfig().Find(squadSkillId)) {
    // The exact opposite of the hint's condition, so icon and hint agree; change both together.
    _skillIcon->SetSquadSkill(*skill, rank >= limit);
    ShowTexts(*skill, rank, limit);
  }
}

void BeastDungeonSkillRenderer::SetDungeonSkill(int32_t dungeonSkillId, int32_t rank, int32_t limit) {
  // Same steps as for a squad skill, but the id belongs to another table, so the two kinds of id
  // can't be swapped.
  if (const auto* skill = ConfigRefer::DungeonSkillConfig().Find(dungeonSkillId)) {
    _skillIcon->SetDungeonSkill(*skill, rank >= limit);
    ShowTexts(*skill, rank, limit);
  }
}

class BeastDungeonSkillUIMediator : public Window<BeastDungeonSkillParameter> {
 public:
  using Self = BeastDungeonSkillUIMediator;
  static void Describe(WindowDescription<Self>& window) {
    window.Popup("beast_battle_multi_skills_title").Size(720, 480).Sample([] {
      return BeastDungeonSkillParameter{.beastInternalId = BeastSamples::Growing()};
    });
    window.Scroll().Repeat<BeastDungeonSkillRenderer>(BIND(_items, "p_skill_grid"));
  }

 private:
  void OnOpen(const BeastDungeonSkillParameter& given) override {
    BeastExploreComponent::UpdateSkills(Beasts::Own(given.beastInternalId), *_items);
  }

  Ref<PartList> _items;
};

REGISTER_WINDOW(BeastDungeonSkillUIMediator);
