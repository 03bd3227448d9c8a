// BeastStage: the beast of the detail window, alive and turned by the finger, and the show of a new rank.
#pragma once

#include "framework/assets/visual_effect.h"
#include "game/features/beast/detail/beast_preview.h"
#include "game/ui/kit.h"

class DragModelPreview;

class BeastStage : public BaseComponent {
 public:
  using Self = BeastStage;

  /// A beast that already stands there in that rank stays as the player has turned it.
  void UpdateModel(const BeastRankConfigCell& rank);
  void ShowGatherVFX();
  /// The old rank's parts dissolve while the new one's appear. Nothing happens when it has no new ones.
  void ShowUpgradeAnimation(const BeastRankConfigCell& oldRank, const BeastRankConfigCell& newRank);

  void Release() override;
  void OnFrame() override;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnBound() override;

  Ref<BeastPreview> _modelPreview;
  Ref<DragModelPreview> _dragModelPreview;
  Ref<engine::RectTransform> _vfxRoot;
  Ref<BeastUpgradeAnimation> _upgradeAnimation;
  EffectCreater _gatherEffect;
  const BeastRankConfigCell* _shown = nullptr;
};
