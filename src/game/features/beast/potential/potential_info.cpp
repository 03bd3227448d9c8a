// Shows a potential beside its next level, and pays for that with experience or diamonds.
#include "game/features/beast/potential/potential_info.h"

#include "data/config/resources.h"
#include "game/base/module_refer.h"
#include "game/features/beast/beast_looks.h"
#include "game/features/beast/potential/beast_study_module.h"
#include "game/features/beast/potential/open_windows.h"
#include "game/features/beast/potential/parameters.h"
#include "game/features/economy/resources/parameters.h"
#include "game/ui/benefits/benefit_lists.h"
#include "game/ui/costs/requirement_item.h"
#include "game/ui/goods_name.h"
#include "game/ui/icons/icon_of.h"

// Fills the heading of one potential and, below it, a comparison of its present and next level
// with a priced button. SetActiveSkillItem picks the row for an item and sets the whole part from
// it. A click then either upgrades at once or first asks for the lacking experience, and both ways
// meet in Upgrade. What is sent there is up to the subclass's SendUpgrade, and the answer leads to
// OnUpgraded. The click handlers dereference _active, so they rely on the part being hidden while
// no row is found.
REGISTER_PART(BeastPotentialItemInfo);

void BeastPotentialItemInfo::Describe(WindowDescription<Self>& part) {
  Pane top = BeastLooks::DarkCard(part).Row();
  top.Part(BIND(_icon, "p_avatar_item")).Size(96, 96);
  Pane texts = top.Column();
  texts.Heading(BIND(_name, "p_text_item_name_main"));
  texts.Text(BIND(_typeValue, "p_value_type"));
}

void BeastPotentialItemInfo::OnFeed(const BeastStudyMainConfigCell& potential) {
  const BeastStudyTypeConfigCell* type = potential.Type2Cell();
  _icon->FeedData(IconOf::Item(potential.GetItemInternalId()));
  _name->SetText(GoodsName::OfItem(potential.GetItemInternalId()));
  // A row without a type clears the text, so that a part that is fed again doesn't keep the type
  // of the former potential.
  _typeValue->SetText(type ? Utils::I18N("id_type_num", "0", Utils::I18N(type->Name)) : "");
}

// Subclasses call this from their own Describe and differ only in the name, label and handler of
// the red button.
void BeastPotentialItemUpgradeInfo::DescribeWith(Pane part, const char* giveUpName, const char* giveUpKey,
                                                 OwnerMethod<> onGiveUp) {
  part.Part(BIND(_info, "p_beast_potential_item"));
  auto [now, next] = part.Columns(1, 1);
  now.Part(BIND(_benefitsNow, "p_benefit_value_current"));
  next.Part(BIND(_benefitsNext, "p_benefit_value_next"));
  Pane cost = part.Card(BIND(_requirementRoot, "p_requirement_value_root"));
  cost.Heading("id_microchip_requirements");
  cost.Part(BIND(_requirement, "p_requirement_value"));
  Pane foot = part.Foot();
  foot.Button(giveUpKey, onGiveUp).Name(giveUpName).Red();
  foot.Button(BIND(_wakeButton, "p_btn_wake"), "beast_potential_awaken_button",
              &Self::OnPotentialUpgradeClick)
      .Green();
  foot.Button(BIND(_upgradeButton, "p_btn_upgrade"), "beast_potential_upgrade_button",
              &Self::OnPotentialUpgradeClick);
}

void BeastPotentialItemUpgradeInfo::SetActiveSkillItem(int32_t itemId) {
  _active = ConfigRefer::BeastStudyMainConfig().GetCellForItemId(itemId);
  const ResourceMainConfigCell* experience = BeastStudyModule::ExpResource();
  // This also brings the part back when a later item has a row. The early return below leaves the
  // old content in the hidden part.
  Object().SetActive(_active && experience);
  if (!_active || !experience) {
    return;
  }
  _info->Feed(_active);
  ShowBenefitInfo();
  // At the last level the cost card goes and the upgrade button is disabled, so nothing is left to
  // pay for.
  SetVisible(_requirementRoot, _active->HasNextLevel());
  _requirement->FeedData(
      DataObject::Of(RequirementItem::Data{experience->InternalId, _active->GetExpToNextLevel(), true}));
  // Exactly one of the two buttons shows: p_btn_wake before the awakening, p_btn_upgrade after it.
  SetVisible(_wakeButton, !_active->HasWake());
  SetVisible(_upgradeButton, _active->HasWake());
  BrimGUIUtils::ButtonEnable(*_upgradeButton, _active->HasNextLevel());
}

void BeastPotentialItemUpgradeInfo::ShowBenefitInfo() {
  const bool isAwake = _active->HasWake();
  // Null at the last level: the right column then gets the text for a maxed potential and an empty
  // list of benefits.
  const BeastStudyMainConfigCell* next = _active->Next2StudyCell();
  _benefitsNow->Feed(
      {isAwake ? "id_current_level" : "beast_potential_awaken_before_tip", "", _active->Benefits});
  _benefitsNext->Feed({isAwake ? "id_next_level" : "beast_potential_awaken_after_tip",
                       next ? "" : "id_uppercase_maxed", next ? next->Benefits : std::vector<Benefit>()});
}

void BeastPotentialItemUpgradeInfo::OnPotentialUpgradeClick() {
  const BeastStudyModule& study = ModuleRefer::BeastStudyModule();
  const int64_t price = study.GetDiamondReqForUpgrade(_active->InternalId);
  // A price of 0 or less means that no diamonds are needed, and the request goes out at once. With
  // a price of 30 the window opens first, and 30 is sent only if the player agrees.
  if (price <= 0) {
    return Upgrade(*_active, 0);
  }
  const ResourceMainConfigCell& experience = *BeastStudyModule::ExpResource();
  ResourceNotEnoughParameter shortfall;
  shortfall.LocSecondryTitle = Utils::I18N("construction_build_resource_not_enough");
  shortfall.LocDescription = experience.LocDescription();
  shortfall.LocBtnText =
      Utils::I18N(_active->HasWake() ? "beast_potential_upgrade_button" : "beast_potential_awaken_button");
  shortfall.AddLackResource(experience.InternalId, study.GetExpReqForUpgrade(_active->InternalId));
  // The row and the price are copied at the click, so the answer applies to what was offered then,
  // even if _active has changed meanwhile.
  shortfall.callback = Weakly<bool>(this, [this, potential = _active, price](bool isAgreed) {
    if (isAgreed) {
      Upgrade(*potential, price);
    }
  });
  Open<ResourceNotEnoughMediator>(std::move(shortfall));
}

void BeastPotentialItemUpgradeInfo::Upgrade(const BeastStudyMainConfigCell& potential, int64_t diamond) {
  // The button is chosen by the potential that is sent, not by _active. The continuation keeps a
  // reference to that potential, so pass a config row here and no local copy.
  SendUpgrade(potential, diamond, potential.HasWake() ? _upgradeButton : _wakeButton)
      .Then(this, [this, &potential] { OnUpgraded(potential); });
}

void BeastPotentialItemUpgradeInfo::OnUpgraded(const BeastStudyMainConfigCell& former) {
  PotentialWindows::RefreshSquads();
  Open<BeastPotentialUpgradeUIMediator>({.beastStudyInternalId = former.InternalId});
}
