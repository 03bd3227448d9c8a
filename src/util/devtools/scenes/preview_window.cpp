// A window to try previews with: a beast turns under the finger, and fades in the armour of its next rank.
#include "engine/animation/animator.h"
#include "engine/animation/tween.h"
#include "game/ui/kit.h"
#include "game/ui/preview/drag_model_preview.h"
#include "util/skeleton/share_skeleton.h"

namespace {

// Drives a window with two model previews, of which the beast's reacts to the buttons. The kind
// and the rank together name what is shown: stepping to the next kind starts again at rank 0, and
// each upgrade adds the armour of the following rank. Adding armour does not fade it here; the
// preview reports the created part through OnCustomizationCreated, and FadeIn then blends it with
// the one worn before.
constexpr std::array SampleBeasts{"beast_tyrannosaurus", "beast_triceratops", "beast_stegosaurus",
                                  "beast_brachiosaurus", "beast_pterosaur",   "beast_tapejara"};
// The highest armour number that can be added; the upgrade button is switched off on reaching it.
constexpr int SampleRanks = 3;
constexpr float FadeSeconds = 1.2f;

}  // namespace

class PreviewSampleUIMediator : public Window<> {
 public:
  using Self = PreviewSampleUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void OnClose() override;
  void ShowBeast();
  void OnNextClicked();
  void OnRankUpClicked();
  void FadeIn(engine::SceneObject* part);

  Ref<CustomizationPreview> _beast;
  Ref<DragModelPreview> _drag;
  Ref<ModelPreview> _hero;
  Ref<engine::Button> _buttonRankUp;
  size_t _kind = 0;
  // Number of the armour added last; 0 while the beast wears none from this window.
  int _rank = 0;
};
REGISTER_WINDOW(PreviewSampleUIMediator);

void PreviewSampleUIMediator::Describe(WindowDescription<Self>& window) {
  window.Dialog("id_uppercase_preview").Size(1040, 640);
  auto [left, right] = window.Columns(2, 1);
  left.Preview(BIND(_beast), BIND(_drag)).Grow();
  right.Preview(BIND(_hero)).Grow();
  Pane foot = window.Foot();
  foot.Button("id_uppercase_next", &Self::OnNextClicked);
  foot.Button(BIND(_buttonRankUp), "id_uppercase_upgrade", &Self::OnRankUpClicked);
}

void PreviewSampleUIMediator::OnOpen() {
  // Set before ShowBeast, so that no part can be created without FadeIn hearing of it.
  _beast->OnCustomizationCreated = To<&Self::FadeIn>(this);
  _hero->SetModel("character_hero_female_mira");
  ShowBeast();
}

void PreviewSampleUIMediator::OnClose() {
  _beast->Release();
  _hero->Release();
}

void PreviewSampleUIMediator::ShowBeast() {
  _rank = 0;
  _buttonRankUp->SetInteractable(true);
  _beast->SetModel(SampleBeasts[_kind]);
}

void PreviewSampleUIMediator::OnNextClicked() {
  // Wraps around: after the last index, 5, comes 0.
  _kind = (_kind + 1) % SampleBeasts.size();
  ShowBeast();
}

void PreviewSampleUIMediator::OnRankUpClicked() {
  // The rank is raised before it is used, so the first press on the first beast asks for
  // "beast_tyrannosaurus_armor_1".
  _beast->AddCustomization(std::string(SampleBeasts[_kind]) + "_armor_" + std::to_string(++_rank));
  _buttonRankUp->SetInteractable(_rank < SampleRanks);
}

/// The part before it fades out meanwhile.
void PreviewSampleUIMediator::FadeIn(engine::SceneObject* part) {
  const auto& worn = _beast->GetCustomizations();
  // The new part is the last in the list, so the one to fade out is second to last; the first
  // armour has none before it.
  const Ref<CharacterCustomization> old = worn.size() > 1 ? worn[worn.size() - 2] : nullptr;
  // Captures the handles by value, because the tween goes on calling this after FadeIn has
  // returned.
  const auto show = [old, fresh = worn.back()](float share) {
    fresh->SetMaterialFloat("_DissolveAmount", 1 - share);
    if (old) {
      old->SetMaterialFloat("_DissolveAmount", share);
    }
  };
  // Applies the start values at once, so that the new part is not seen whole before the tween's
  // first step.
  show(0);
  engine::TweenValue(part, 0, 1, FadeSeconds, show).SetEase(engine::Ease::Linear);
  _beast->GetRoot()->Get<engine::Animator>()->Play("provoke", 0, 0);
}
