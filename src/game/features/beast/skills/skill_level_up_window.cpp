// BeastSkillLevelUpMediator: raises one skill of a beast by a level.
#include "data/config/items.h"
#include "data/config/resources.h"
#include "game/base/economy_events.h"
#include "game/base/module_refer.h"
#include "game/features/beast/beast_looks.h"
#include "game/features/beast/beast_samples.h"
#include "game/features/beast/parts/beast_skill_widgets.h"
#include "game/features/beast/skills/skill_standing.h"
#include "game/features/buildings/construction/construction_lists.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/ui/base_icon.h"
#include "game/ui/goods_name.h"
#include "net/requests/beast.h"

// Shows a skill's present and next level with the price of raising it, and sends the upgrade.
// ShowSkill does the drawing: it asks SkillStanding for the rows, stores the current one in
// _current, and passes the rest to ShowEffects and ShowRequirements. It runs on opening and again
// on GoodsChangedEvent, so the owned amounts and the button follow the player's goods.
// OnLevelUpClick later reads _current, so that field has to match what is on screen.
class BeastSkillLevelUpMediator : public Window<BeastSkillLevelUpParameter> {
 public:
  using Self = BeastSkillLevelUpMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const BeastSkillLevelUpParameter& given) override;
  void ShowSkill();
  void ShowEffects(const SkillStanding& skill);
  void ShowRequirements(const BeastSkillMainConfigCell& next);
  void AddRequirement(int32_t id, std::shared_ptr<BaseIcon::BaseIconData> thing, std::string image,
                      std::string counts, bool isSatisfied);
  void OnLevelUpClick();

  Ref<engine::Text> _titleText;
  Ref<BeastSkillComponent> _skillSlot;
  Ref<engine::Text> _progressText;
  Ref<engine::Text> _currentBenefitText;
  Ref<engine::Text> _nextBenefitText;
  Ref<engine::Text> _maxLevelHintText;
  Ref<engine::SceneObject> _morePanel;
  Ref<PartList> _requirements;
  Ref<engine::Button> _levelupButton;
  // Null while the skill is locked. ShowSkill sets it before ShowEffects reads it.
  const BeastSkillMainConfigCell* _current = nullptr;
};

REGISTER_WINDOW(BeastSkillLevelUpMediator);

void BeastSkillLevelUpMediator::Describe(WindowDescription<Self>& window) {
  window.Popup().Title(BIND(_titleText)).Size(720, 0).Sample([] {
    const BeastConfigCell& beast = *Beasts::RowOf(BeastSamples::Growing());
    return BeastSkillLevelUpParameter{Beasts::PlayerUid(), beast.InternalId, beast.SkillConfig.front().first};
  });
  Pane card = window.CardRow();
  card.Part(BIND(_skillSlot, "p_skill_avatar")).Size(120, 120);
  Pane texts = card.Column();
  texts.Heading(BIND(_progressText, "p_text_level"));
  texts.Paragraph(BIND(_currentBenefitText, "p_text_skill_benefit_0"));
  texts.Paragraph(BIND(_nextBenefitText, "p_text_skill_benefit_1"));
  window.Paragraph(BIND(_maxLevelHintText, "p_text_max_level_hint")).Centered().Bold();
  Pane more = window.Card(BIND(_morePanel, "p_none_max_level"));
  more.Heading("id_requirements");
  more.Repeat<ConstructionRequireComponent>(BIND(_requirements));
  window.Foot().Button(BIND(_levelupButton, "p_btn_level_up"), "id_uppercase_upgrade", &Self::OnLevelUpClick);
}

void BeastSkillLevelUpMediator::OnOpen(const BeastSkillLevelUpParameter& given) {
  // An unknown beast or skill closes the window before anything is drawn or listened to.
  if (!SkillStanding::Of(given)) {
    return CloseSelf();
  }
  ShowSkill();
  Listen().Event<GoodsChangedEvent>(&Self::ShowSkill);
}

void BeastSkillLevelUpMediator::ShowSkill() {
  const BeastSkillLevelUpParameter& given = Given();
  const auto skill = SkillStanding::Of(given);
  if (!skill) {
    return;
  }
  _current = skill->current;
  _skillSlot->SetData(given.uid, given.beastInternalId, given.beastSkillTypeInternalId);
  ShowEffects(*skill);
  // Available implies that both current and next exist, which is what allows skill->next to be
  // dereferenced below.
  const bool isAvailable = skill->GetState() == SkillStanding::State::Available;
  SetVisible(_morePanel, isAvailable);
  SetVisible(_maxLevelHintText, !isAvailable);
  using enum SkillStanding::State;
  // A locked skill whose first level the beast level already allows gets the unlock hint. With
  // beast level 12 and a next level that needs 15, the player is told to upgrade the beasts
  // instead. The text is also set when the skill is available, but the label is hidden then.
  _maxLevelHintText->SetText(skill->GetState() == Maxed ? Utils::I18N("beast_skill_highest_level_tip")
                             : skill->IsNextOpen()      ? skill->UnlockHint()
                                                        : Utils::I18N("beast_skill_upgrade_beast_tip"));
  // In the other states the panel is hidden, so its old rows may stay until the next time the
  // skill is available.
  if (isAvailable) {
    ShowRequirements(*skill->next);
  }
  // The state is tested first, which keeps skill->next from being read when there is no next
  // level. Resources and items must both suffice.
  BrimGUIUtils::ButtonEnable(*_levelupButton, isAvailable && skill->next->CheckResourceRequirements() &&
                                                  skill->next->CheckItemRequirements());
}

void BeastSkillLevelUpMediator::ShowEffects(const SkillStanding& skill) {
  const BeastSkillTypeConfigCell& type = *skill.type;
  _titleText->SetText(type.LocName());
  // The number after the slash is the count of levels for the present beast level: level 3 with 10
  // of them reads "3/10" after the level label.
  const int32_t open = ConfigRefer::BeastSkillMainConfig().GetLevelCount(type.InternalId, skill.beastLevel);
  _progressText->SetText(
      _current ? Utils::I18N("id_lv") + std::to_string(_current->Level) + "/" + std::to_string(open) : "");
  _currentBenefitText->SetText(Utils::I18N("id_this_level") + ": " +
                               (_current ? type.GetLocDesc(*_current) : "-"));
  // A next level that the beast level does not allow yet is not described here. IsNextOpen also
  // covers a missing next row, so the dereference below is guarded.
  SetVisible(_nextBenefitText, skill.IsNextOpen());
  if (skill.IsNextOpen()) {
    _nextBenefitText->SetText(Utils::I18N("id_next_level") + ": " + type.GetNextLevelDesc(*skill.next));
  }
}

// Lists resources first and items second. Clearing first keeps a refresh from adding the same rows
// twice.
void BeastSkillLevelUpMediator::ShowRequirements(const BeastSkillMainConfigCell& next) {
  _requirements->Clear();
  for (const auto& [id, amount] : next.SkillExpReq) {
    // An id without a row in the resource table gets no line; the item loop below does the same
    // with its own table.
    if (const auto* resource = ConfigRefer::ResourceMainConfig().Find(id)) {
      const int64_t owned = ModuleRefer::ResourceModule().GetResourceAmount(resource->Id);
      // The flag given to CreateIconData is false for a resource and true for an item. A need is
      // met when the owned amount equals it, so 50 of 50 counts as satisfied.
      AddRequirement(id, BaseIconDataUtils::CreateIconData(id, false), resource->IconPath(),
                     BeastLooks::OwnedOfNeeded(owned, amount), owned >= amount);
    }
  }
  for (const auto& [id, count] : next.ItemReq) {
    if (const auto* item = ConfigRefer::ItemlistConfig().Find(id)) {
      const int64_t owned = Beasts::OwnedCount(id);
      AddRequirement(id, BaseIconDataUtils::CreateIconData(id, true), item->ImageCentral,
                     BeastLooks::OwnedOfNeeded(owned, count), owned >= count);
    }
  }
}

// Takes the icon data and strings by value so that they can be moved into the row's data.
void BeastSkillLevelUpMediator::AddRequirement(int32_t id, std::shared_ptr<BaseIcon::BaseIconData> thing,
                                               std::string image, std::string counts, bool isSatisfied) {
  _requirements->Add<ConstructionRequireComponent>().FeedData(
      DataObject::Of(ConstructionRequireComponentData{.image = std::move(image),
                                                      .name = GoodsName::Of(id),
                                                      .description = std::move(counts),
                                                      .isConditionSatisfied = isSatisfied,
                                                      .canGetMore = false,
                                                      .ui_tips = std::move(thing)}));
}

// Needs a non-null _current. ShowSkill enables the button only in the Available state, which a
// skill without a current row never reaches.
void BeastSkillLevelUpMediator::OnLevelUpClick() {
  // The request names the row of the current level, not of the level to be reached. The window
  // closes through Then, once the request has succeeded.
  SendRequest(BeastUpgradeSkillLevelParameter(Given().beastInternalId, _current->InternalId),
              Lockable::Screen())
      .Then(this, &Self::CloseSelf);
}
