// Chooses the model and the texts of the preview.
#include "game/features/hero/parts/hero_preview.h"

#include "data/config/hero.h"
#include "data/config/hero_recruit.h"
#include "data/config/items.h"
#include "game/features/hero/backpack/hero_items.h"
#include "game/features/hero/parts/hero_skeleton.h"

// Shows a model and, below it, a plate with a name and a level. OnFeedData picks one of three
// paths by the type of the data: an item or a handbook entry fills the plate, while anything else
// hides it and shows the unknown figure. Taps on the stage go to the skeleton controller, and
// UpdateInfo can be called alone to change just the level.
REGISTER_PART(HeroPreviewComponent);

namespace {

std::string LevelText(int32_t level) {
  return Utils::I18N("id_lv_num", "1", level);
}

}  // namespace

void HeroPreviewComponent::Describe(WindowDescription<Self>& part) {
  Pane stage = part.Preview(BIND(_preview), BIND(_heroSkeletonController, "p_hero_view"))
                   .Name("p_hero_preview")
                   .Grow();
  stage.OnClick(&Self::PlayClickAnimation);
  Pane names =
      stage.Row(BIND(_namePanelGroup)).On("sp_price_plate").Light().Bold().Size(0, 44).Fit().Spacing(16);
  names.At(Edge::Bottom, {0, 10});
  names.Text(BIND(_textName)).Fit();
  names.Text(BIND(_textLevel)).Fit();
}

void HeroPreviewComponent::OnFeedData(const DataObject& data) {
  if (const auto* item = data.As<BaseHeroicItemData>()) {
    UpdateUI(*item);
  } else if (const auto* handbook = data.As<HeroicHandbookItemData>()) {
    UpdateHandbookUI(*handbook);
  } else {
    UpdateEmptyUi();
  }
}

void HeroPreviewComponent::UpdateUI(const BaseHeroicItemData& item) {
  constexpr float SizeForTokens = 0.78f;  // "Cipher's token" is wider than the names of heroes
  SetVisible(_namePanelGroup, true);
  // Written at each feeding of an item, so that a hero who follows a chip gets the full size back.
  _namePanelGroup->Place().SetLocalScale(engine::Vector3(item.Type == HeroicItemType::Chip ? SizeForTokens : 1));
  const auto* hero = item.HeroConfigCell;
  _heroSkeletonController->SetPrefab(hero ? hero->Prefab() : ICON_EMPTY);
  // The controller keeps this flag and applies it again when the model has been created, so it may
  // be set before the model is there.
  _heroSkeletonController->SetIsGray(item.Type == HeroicItemType::Chip);
  // A chip takes its name from its item's row, not from the hero's, and its level reads 1.
  if (const auto* chip = dynamic_cast<const HeroicChipItemData*>(&item)) {
    _textName->SetText(chip->ItemConfigCell ? chip->ItemConfigCell->LocName() : "");
    _textLevel->SetText(LevelText(1));
  } else {
    _textName->SetText(hero ? hero->LocName() : "");
    UpdateInfo(item);
  }
}

void HeroPreviewComponent::UpdateInfo(const BaseHeroicItemData& hero) {
  const auto* level = hero.HeroMainCongfigCell();
  // Without a level row the text is emptied, so the level of an earlier hero can't stay.
  _textLevel->SetText(level ? LevelText(level->Level) : "");
}

void HeroPreviewComponent::UpdateHandbookUI(const HeroicHandbookItemData& handbook) {
  SetVisible(_namePanelGroup, true);
  const auto* hero = handbook.HeroConfigCell;
  _heroSkeletonController->SetPrefab(hero ? hero->Prefab() : ICON_EMPTY);
  _textName->SetText(hero ? hero->LocName() : "");
  const auto* level = handbook.MaxMainConfigCell;
  _textLevel->SetText(level ? LevelText(level->Level) : "");
}

void HeroPreviewComponent::UpdateEmptyUi() {
  SetVisible(_namePanelGroup, false);
  _heroSkeletonController->SetPrefab(ICON_EMPTY);
}

void HeroPreviewComponent::PlayClickAnimation() {
  _heroSkeletonController->PlayClickAnimation();
}

void HeroPreviewComponent::Release() {
  // One check serves for both, as Describe binds them in the same call. The controller goes first,
  // while the preview still has the model whose animator the states hold.
  if (_heroSkeletonController) {
    _heroSkeletonController->Release();
    _preview->Release();
  }
  BaseComponent::Release();
}
