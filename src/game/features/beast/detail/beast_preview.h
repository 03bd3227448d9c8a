// BeastPreview: a beast's model with a second set of parts. BeastUpgradeAnimation fades that set in over the
// first.
#pragma once

#include <string>
#include <vector>

#include "engine/animation/animation_clip.h"
#include "game/ui/preview/model_preview.h"

class BeastRankConfigCell;

/// Replaces the model by the beast of a rank, in that rank's armour.
void ShowBeastOfRank(CustomizationPreview& preview, const BeastRankConfigCell& rank);

using CustomizationList = std::vector<Ref<CharacterCustomization>>;

class BeastPreview : public CustomizationPreview {
 public:
  void AddCustomization2(std::string partPath) { _second.paths.push_back(std::move(partPath)); }
  const CustomizationList& GetCustomizations2() const { return _second.customizations; }
  void Clear() override;
  void Clear2() { ClearParts(_second); }

  void OnFrame() override;

 private:
  PartSet _second;
};

/// It lies on the object of the preview whose lists it is given: they fill up as the parts arrive.
class BeastUpgradeAnimation : public engine::Component {
 public:
  struct FadeData {
    std::string propName;  // of the parts' materials
    engine::AnimationCurve fadeInCurve{.keys = {{0, {0}}, {1, {1}}}};
    engine::AnimationCurve fadeOutCurve{.keys = {{0, {1}}, {1, {0}}}};
  };

  const CustomizationList* _fadeInParts = nullptr;
  const CustomizationList* _fadeOutParts = nullptr;
  std::vector<FadeData> _fadeData;
  float _duration = 1;

  void Play();
  void Stop() { _playing = false; }
  bool Playing() const { return _playing; }
  void Advance(float dt);

  /// Late, so that a part that has just arrived is never drawn whole.
  void OnLateFrame() override;

 private:
  float _time = 0;
  bool _playing = false;
};
