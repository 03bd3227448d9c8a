// Loads a beast with its armour, and fades one armour into another.
#include "game/features/beast/detail/beast_preview.h"

#include "data/config/beast_rank.h"
#include "engine/scene/component_type.h"
#include "engine/time.h"
#include "util/skeleton/share_skeleton.h"

// Keeps two sets of parts on one beast model and moves a material property of both along curves.
// BeastPreview creates and clears the second set next to the inherited one; BeastUpgradeAnimation
// reads the lists through pointers, so these must be set before the fade can show.
REGISTER_COMPONENT(BeastPreview);
REGISTER_COMPONENT(BeastUpgradeAnimation);

namespace {

void SetOnParts(const CustomizationList* parts, const std::string& property, float value) {
  // A list that was never set counts as empty, and null entries are skipped.
  for (const auto& part : parts ? std::span(*parts) : std::span<const Ref<CharacterCustomization>>()) {
    if (part) {
      part->SetMaterialFloat(property, value);
    }
  }
}

}  // namespace

void ShowBeastOfRank(CustomizationPreview& preview, const BeastRankConfigCell& rank) {
  preview.SetModel(rank.BeastArt_3d);
  for (const std::string& part : rank.BeastArtEquipment) {
    preview.AddCustomization(part);
  }
}

void BeastPreview::Clear() {
  CustomizationPreview::Clear();
  Clear2();
}

void BeastPreview::OnFrame() {
  CustomizationPreview::OnFrame();
  CreateWaitingParts(_second);
}

void BeastUpgradeAnimation::Play() {
  _playing = true;
  _time = 0;
}

void BeastUpgradeAnimation::Advance(float dt) {
  _time += dt;
  // The values are set on the whole lists at each step, so a part that arrives midway takes on the
  // current state.
  for (const FadeData& fade : _fadeData) {
    SetOnParts(_fadeInParts, fade.propName, fade.fadeInCurve.At(_time).front());
    SetOnParts(_fadeOutParts, fade.propName, fade.fadeOutCurve.At(_time).front());
  }
}

void BeastUpgradeAnimation::OnLateFrame() {
  if (!_playing) {
    return;
  }
  Advance(engine::Time::Delta());
  // With a duration of 1.6, a step from 1.59 to 1.62 still applies the curves, then ends the fade
  // and sets the time back to 1.6.
  if (_duration < _time) {
    _playing = false;
    _time = _duration;
  }
}
