// Sets the markers on the bar of stars.
#include "game/features/beast/growth/beast_star_component.h"

#include "game/base/city_events.h"
#include "game/base/module_refer.h"
#include "game/features/beast/beast_module.h"
#include "game/features/beast/parameters.h"

// Shows how far a beast has come in its class of stars, with one marker on the bar for each coming
// or reached step. SetData clears the part, asks StarProgress for the steps and places a copy of
// the hidden template for each. The copies are kept in _markers so that the next Clear can remove
// them. Both buttons lead to the same window for the beast last set.
REGISTER_PART(BeastStarComponent);

void BeastStarComponent::Describe(WindowDescription<Self>& part) {
  Pane card = part.CardRow().Spacing(14);
  Pane star = card.Image("sp_icon_beast_star_class").Size(60, 60);
  star.Caption(BIND(_textEvolveTime, "p_text_star_class")).Light().Bold();
  Pane cases = card.States(BIND(_cases)).Share(1).Size(0, 24);
  cases.Bar(BIND(_sliderProgress, "p_progress_bar_star_class_unfull")).On("sp_bar_yellow");
  cases.Text("beast_star_full").Name("p_case_star_class_full").Centered();
  card.Image(BIND(_markerTemplate), "sp_dino_star_on").Size(34, 34).At(Edge::Left).Hidden();
  card.Column().Size(1, 1);  // the last marker reaches beyond the bar
  // One Case picks the child of both groups, so their order must agree: the bar goes with
  // enhancing, the text for a full class with viewing.
  Pane buttons = card.States(BIND(_buttons)).Size(170, 56);
  buttons.Button("id_uppercase_bioenhance", &Self::OnButtonStarLevelUpClicked).Name("p_btn_enhance").Grow();
  buttons.Button("id_uppercase_view", &Self::OnViewGeneClick).Name("p_btn_view").Grow();
}

void BeastStarComponent::Clear() {
  // The list is emptied as it is walked, so no destroyed marker stays in it. Each is hidden first
  // and so is out of sight even if the engine removes it later.
  for (const auto& marker : std::exchange(_markers, {})) {
    marker->SetActive(false);
    engine::Destroy(marker.Get());
  }
  _textEvolveTime->SetText("");
  _cases->Show(Case::None);
  _buttons->Show(Case::None);
}

void BeastStarComponent::SetData(int64_t uid, int32_t beastInternalId) {
  // Comes first so that a beast which is not found, or whose star the table lacks, leaves an empty
  // part instead of the previous beast's stars.
  Clear();
  _beastInternalId = beastInternalId;
  const BeastPointer beast = DBRefer::BeastDatabase().FindCell(uid, beastInternalId);
  const int64_t genes = ModuleRefer::BeastModule().GetGeneCount();
  const auto progress = beast ? StarProgress::Of(beastInternalId, beast->star, genes) : std::nullopt;
  if (!progress) {
    return;
  }
  const Case shown = progress->steps.empty() ? Case::Full : Case::Unfull;
  _cases->Show(shown);
  _buttons->Show(shown);
  _textEvolveTime->SetText(AmountFormat::Whole(progress->evolveTime));
  _sliderProgress->SetValue(progress->share);
  for (const StarProgress::Step& step : progress->steps) {
    AddMarker(step);
  }
}

void BeastStarComponent::AddMarker(const StarProgress::Step& step) {
  struct Look {
    const char* name;
    const char* sprite;
  };
  // Both tables are indexed by Mark, so their entries must keep the order of that enum.
  constexpr Look stars[] = {{"p_tag_already", "sp_dino_star_on"},
                            {"p_tag_can", "sp_beast_star_can_get"},
                            {"p_tag_cannot", "sp_beast_star_cannot_get"}};
  // The first look stays blank because a next class's first star always lies ahead of the beast's
  // own, so it is never already got.
  constexpr Look dots[] = {{},
                           {"p_icon_progress_dot", "sp_beast_evolve_can"},
                           {"p_icon_progress_dot_cannot", "sp_beast_evolve_cannot"}};
  const Look& look = (step.isEvolution ? dots : stars)[static_cast<int>(step.mark)];
  engine::SceneObject& marker = engine::Instantiate(_markerTemplate->Object(), &_sliderProgress->Place());
  auto& rect = *marker.Get<engine::RectTransform>();
  // Both anchors sit at the step's share of the bar, so a place of 0.4 stays at 40% of its width
  // whatever its size. The centred pivot and zero offset put the marker's middle there.
  rect.SetAnchors({step.place, 0.5f}, {step.place, 0.5f});
  rect.SetPivot({0.5f, 0.5f});
  rect.SetAnchoredPosition({0, 0});
  marker.SetName(look.name);
  // The copy comes from a hidden template and must be switched on itself.
  marker.SetActive(true);
  ShowSprite(marker.Get<engine::Image>(), look.sprite);
  _markers.emplace_back(&marker);
}

// Reports the tap under the window's and the button's names before opening, which the view button
// does not do.
void BeastStarComponent::OnButtonStarLevelUpClicked() {
  NLogger::Log("OnButtonStarLevelUpClicked");
  RaiseEvent(SpecialButtonClickEvent("BeastDetailUIMediator", "p_btn_enhance"));
  OnViewGeneClick();
}

void BeastStarComponent::OnViewGeneClick() {
  Open<BeastStarLevelUpUIMediator>({.BeastId = _beastInternalId});
}
