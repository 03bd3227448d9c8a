// BeastStarComponent: a beast's class of stars, and a bar with a marker for each star up to the next
// evolution.
#pragma once

#include "game/features/beast/growth/beast_plans.h"
#include "game/ui/kit.h"

class BeastStarComponent : public BaseComponent {
 public:
  using Self = BeastStarComponent;

  void SetData(int64_t uid, int32_t beastInternalId);
  /// For the star window itself, to which the buttons lead.
  void HideButtons() { SetVisible(_buttons, false); }
  void Clear();
  static void Describe(WindowDescription<Self>& part);

 private:
  enum class Case { Unfull, Full, None };

  void AddMarker(const StarProgress::Step& step);
  void OnButtonStarLevelUpClicked();
  void OnViewGeneClick();

  Ref<engine::Text> _textEvolveTime;
  Ref<StateSwitch> _cases;
  Ref<engine::Slider> _sliderProgress;
  Ref<engine::Image> _markerTemplate;
  Ref<StateSwitch> _buttons;
  std::vector<Ref<engine::SceneObject>> _markers;
  int32_t _beastInternalId = 0;
};
