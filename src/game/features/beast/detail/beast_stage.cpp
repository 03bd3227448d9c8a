// Changes the beast on the stage, and its armour.
#include "game/features/beast/detail/beast_stage.h"

#include "data/config/beast_rank.h"
#include "framework/core/sound_manager.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/beast/beast_looks.h"
#include "game/ui/preview/drag_model_preview.h"
#include "game/ui/window_effects.h"

// Shows one beast in the armour of its rank and plays the change to the next rank. UpdateModel
// swaps the model at once, while ShowUpgradeAnimation starts from the old rank and fades the new
// parts in. Both record the row in _shown, which tells UpdateModel whether anything is left to do.
REGISTER_PART(BeastStage);

void BeastStage::Describe(WindowDescription<Self>& part) {
  Pane stage =
      part.Preview(BIND(_modelPreview, "p_beast_model"), BIND(_dragModelPreview, "p_beast_view")).Grow();
  stage.Slot(BIND(_vfxRoot)).At(Edge::Middle);
}

void BeastStage::OnBound() {
  constexpr float start = 0.4f, end = 1.6f;  // the light has begun to gather by then
  _upgradeAnimation = &_modelPreview->Object().Add<BeastUpgradeAnimation>();
  // Pointers to the preview's own lists, which are still to be filled when this runs.
  _upgradeAnimation->_fadeInParts = &_modelPreview->GetCustomizations2();
  _upgradeAnimation->_fadeOutParts = &_modelPreview->GetCustomizations();
  _upgradeAnimation->_duration = end;
  // At 0.4 the new parts are fully dissolved and the old ones whole; at 1.6, the duration, it is
  // the reverse.
  _upgradeAnimation->_fadeData = {{.propName = "_DissolveAmount",
                                   .fadeInCurve = {.keys = {{start, {1}}, {end, {0}}}},
                                   .fadeOutCurve = {.keys = {{start, {0}}, {end, {1}}}}}};
}

void BeastStage::UpdateModel(const BeastRankConfigCell& rank) {
  if (std::exchange(_shown, &rank) != &rank) {
    // A fade still running would go on dissolving the first set, which the new model's parts are
    // about to join.
    _upgradeAnimation->Stop();
    ShowBeastOfRank(*_modelPreview, rank);
  }
}

void BeastStage::ShowGatherVFX() {
  SoundManager::Instance().PlayUI(PrefabPathConstant::SFX_BEAST_EQUIPMENT_ENHANCE);
  PlayWindowEffect(_gatherEffect, PrefabPathConstant::VFX_UI_BEAST_DETAILS_GATHER, *_vfxRoot);
}

void BeastStage::ShowUpgradeAnimation(const BeastRankConfigCell& oldRank,
                                      const BeastRankConfigCell& newRank) {
  const auto isNew = [&](const std::string& part) {
    return std::ranges::count(oldRank.BeastArtEquipment, part) == 0;
  };
  if (std::ranges::none_of(newRank.BeastArtEquipment, isNew)) {
    return;
  }
  ShowBeastOfRank(*_modelPreview, oldRank);  // the window may have shown the new rank already
  // Recorded as the new rank although the old model was just loaded, so that an UpdateModel with
  // the new rank doesn't cut the fade short.
  _shown = &newRank;
  for (const std::string& part : newRank.BeastArtEquipment) {
    if (!part.ends_with("_body")) {
      _modelPreview->AddCustomization2(part);
    }
  }
  _upgradeAnimation->Play();
}

void BeastStage::OnFrame() {
  _dragModelPreview->enableDragging =
      UIManager::Instance().GetAllOpenedUIMediatorCount(UIMediatorType::Popup) < 1;
}

void BeastStage::Release() {
  // Forgotten, so that the next UpdateModel loads the model even for the same rank.
  _shown = nullptr;
  _modelPreview->Release();
  _gatherEffect.Destroy();
}
