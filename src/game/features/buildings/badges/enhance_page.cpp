#include "game/features/buildings/badges/enhance_page.h"

#include "data/config/building_badge.h"
#include "data/db/city_tile.h"
#include "data/db/package.h"
#include "framework/core/sound_manager.h"
#include "game/base/module_refer.h"
#include "game/ui/icons/icon_choice_cell.h"

REGISTER_PART(BuildingBadgeEnhanceComponent);

class BuildingBadgeEnhanceItemCell : public IconChoiceCell {
 public:
  using Self = BuildingBadgeEnhanceItemCell;
  using Action = Delegate<void(const std::shared_ptr<BadgeItem>&)>;
  static void Describe(WindowDescription<Self>& cell) { cell.Base<IconChoiceCell>(); }

  void Show(std::shared_ptr<BadgeItem> badge, Action onChosen) {
    _badge = std::move(badge);
    _onChosen = std::move(onChosen);
    ShowIcon(_badge->IsInUsed() ? IconOf::Item(_badge->ItemId, Utils::I18N("banner_in_use"))
                                : IconOf::Item(_badge->ItemId, _badge->Quantity));
  }

 private:
  void OnToggleValueChanged() override {
    if (toggle->IsOn()) {
      _onChosen(_badge);
    }
  }

  std::shared_ptr<BadgeItem> _badge;
  Action _onChosen;
};
REGISTER_PART(BuildingBadgeEnhanceItemCell);

void BuildingBadgeEnhanceComponent::Describe(WindowDescription<Self>& page) {
  auto [left, right] = page.Columns(5, 7);
  left.Part(BIND(_leftInfo)).Grow();
  left.Card(BIND(_emptyInfo)).Centered().Paragraph("banner_inserted_none_tip");
  right.Part(BIND(_filter));
  right.Scroll()
      .With<engine::ToggleGroup>()
      .Repeat<BuildingBadgeEnhanceItemCell>(BIND(_badges, "p_badge_table"), 6)
      .Empty("banner_inserted_none_tip");
  right.Text("banner_upgrade_tip").Centered().Small();
}

void BuildingBadgeEnhanceComponent::OnBound() {
  Listen().On(_filter->onChosen, &Self::OnTypeChosen);
  Listen().On(_leftInfo->onEnhanceClick, &Self::OnEnhance);
}

void BuildingBadgeEnhanceComponent::Show(BuildingBadgeType type, ActiveBadge wanted) {
  if (_filter->Selected() != type) {
    _filter->Select(type);
  }
  ShowBadges(wanted);
}

void BuildingBadgeEnhanceComponent::ShowBadges(ActiveBadge wanted) {
  _badges->Clear();
  _chosen = nullptr;
  BuildingBadgeEnhanceItemCell* first = nullptr;
  for (const auto& row : ModuleRefer::BuildingBadgeModule().AllBadges(_filter->Selected(), true)) {
    const auto badge = std::make_shared<BadgeItem>(*row);
    auto& cell = _badges->Add<BuildingBadgeEnhanceItemCell>();
    cell.Show(badge, Weakly<const std::shared_ptr<BadgeItem>&>(this, &Self::OnBadgeChosen));
    first = first ? first : &cell;
    if (!_chosen && badge->ItemId == wanted.activeItem && badge->IsInUsed() == wanted.isInUsed) {
      cell.SetFocus(true);
    }
  }
  if (!_chosen && first) {
    first->SetFocus(true);
  }
  SetVisible(_leftInfo, _chosen != nullptr);
  SetVisible(_emptyInfo, _chosen == nullptr);
}

void BuildingBadgeEnhanceComponent::OnBadgeChosen(const std::shared_ptr<BadgeItem>& badge) {
  _chosen = badge;
  _leftInfo->Feed(badge);
}

void BuildingBadgeEnhanceComponent::OnEnhance() {
  const auto* row = _chosen ? _chosen->Row() : nullptr;
  if (row == nullptr) {
    return;
  }
  SoundManager::Instance().PlayUI("sfx_armory_chip_upgrade");
  BuildingBadgeModule& badges = ModuleRefer::BuildingBadgeModule();
  const auto& button = _leftInfo->EnhanceButton();
  const SentRequest request =
      _chosen->IsInUsed() ? badges.SendBadgeUpgradeByBuilding(_chosen->InCityTitle->i_slot, 1, 0, button)
                          : badges.SendBadgeUpgrade(_chosen->ItemId, 1, 0, button);
  const auto showRaised = [this, raised = ActiveBadge{row->Next, _chosen->IsInUsed()}] { ShowBadges(raised); };
  request.Then(this, showRaised).Else(this, showRaised);
}
