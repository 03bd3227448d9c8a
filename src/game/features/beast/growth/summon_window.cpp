// BeastSummonUIMediator: light gathers, and a new beast stands there and roars.
#include "engine/animation/animator.h"
#include "framework/core/sound_manager.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/beast/beast_looks.h"
#include "game/features/beast/beast_samples.h"
#include "game/features/beast/detail/beast_preview.h"
#include "game/features/beast/parameters.h"
#include "game/ui/toast_module.h"
#include "game/ui/window_effects.h"

// Presents a new beast in three steps. OnOpen fills the texts and starts the gathering effect
// while the tap area is hidden; when the effect ends, OnAnimationEnd shows a toast and the tap
// area and plays the beast's animation; a tap then leads on to the detail window. The scene's own
// UI is hidden meanwhile and comes back in OnClose.
class BeastSummonUIMediator : public Window<BeastSummonParameter> {
 public:
  using Self = BeastSummonUIMediator;
  static void Describe(WindowDescription<Self>& window);

  void PlayGatherVfx();

 private:
  void OnOpen(const BeastSummonParameter& given) override;
  void OnClose() override;
  void OnAnimationEnd();
  void OnTapContinue();

  Ref<CustomizationPreview> _modelPreview;
  Ref<engine::RectTransform> _vfxRoot;
  Ref<engine::Button> _tapToContitue;
  Ref<engine::Text> _textName;
  Ref<engine::Text> _textDescription;
  EffectCreater _gathering;
};

REGISTER_WINDOW(BeastSummonUIMediator);

void BeastSummonUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("beast_summon_title").Sample([] {
    return BeastSummonParameter{.staticBeast = Beasts::RowOf(BeastSamples::Growing())};
  });
  Pane layers = window.Stack().Grow().Centered();
  // The light gathers on a stage that lies where the beast's will be.
  constexpr float NameHeight = 56, DescriptionHeight = 40, HintHeight = 48;
  Pane gathering = layers.Column().Grow().Spacing(0);
  // The empty stacks repeat the heights of the texts in the other layer, 56 + 40 = 96 above and 48
  // below. Both stages are therefore equally high; a text height changed without its constant
  // would move the light away from the beast.
  gathering.Stack().Size(0, NameHeight + DescriptionHeight);
  gathering.Stage().Grow().Slot(BIND(_vfxRoot)).At(Edge::Middle);
  gathering.Stack().Size(0, HintHeight);
  Pane tap =
      layers.Column(BIND(_tapToContitue, "p_btn_continue")).Grow().OnClick(&Self::OnTapContinue).Spacing(0);
  tap.Heading(BIND(_textName)).Large().Size(0, NameHeight);
  tap.Text(BIND(_textDescription)).Size(0, DescriptionHeight);
  tap.Preview(BIND(_modelPreview)).Grow();
  tap.Text("beast_summon_continue").Size(0, HintHeight);
}

void BeastSummonUIMediator::OnOpen(const BeastSummonParameter& given) {
  if (!given.staticBeast) {
    // The later steps read staticBeast without a check, so a null one has to end here.
    return CloseSelf();
  }
  _textName->SetText(given.staticBeast->LocName());
  _textDescription->SetText(Utils::I18N(given.staticBeast->Description));
  PlayGatherVfx();
}

void BeastSummonUIMediator::OnClose() {
  _gathering.Destroy();
  _modelPreview->Release();
  // Done without a condition, even if PlayGatherVfx found no rank row and hid nothing.
  UIManager::Instance().SetVisibleByType(UIMediatorType::SceneUI, true);
}

void BeastSummonUIMediator::PlayGatherVfx() {
  SoundManager::Instance().Create(PrefabPathConstant::SFX_BEAST_UNLOCK_SPECIAL, nullptr);
  // The model is that of rank 1. Without a row for it the scene's UI stays visible, but the sound
  // and the effect still play.
  if (const BeastRankConfigCell* rank = Beasts::RankRow(Given().staticBeast->InternalId, 1)) {
    ShowBeastOfRank(*_modelPreview, *rank);
    UIManager::Instance().SetVisibleByType(UIMediatorType::SceneUI, false);
  }
  // The tap area holds the name, the description, the model and the hint, so all of them wait for
  // the end of the effect.
  SetVisible(_tapToContitue, false);
  PlayWindowEffect(_gathering, "vfx_ui_beast_summon_gather", *_vfxRoot, Weakly(this, &Self::OnAnimationEnd));
}

void BeastSummonUIMediator::OnAnimationEnd() {
  const BeastConfigCell& beast = *Given().staticBeast;
  // At the edge of the screen: in its middle it would cover the beast.
  ModuleRefer::ToastModule().AddBasicToast(beast.ImageRound, Utils::I18N("beast_summon_title"),
                                           Utils::I18N("toast_beast_tame_success", "0", beast.LocName()));
  // Comes before the animation, since the model lies inside the tap area and would otherwise start
  // out of sight.
  SetVisible(_tapToContitue, true);
  if (auto* animator = _modelPreview->Object().GetInChildren<engine::Animator>(true)) {
    animator->Play("provoke", 0, 0);
    SoundManager::Instance().PlayUI(PrefabPathConstant::SFX_CITY_BEAST_SUMMON);
  }
}

void BeastSummonUIMediator::OnTapContinue() {
  // Read before the window is left, as its parameters are not to be relied on afterwards.
  const int32_t beastId = Given().staticBeast->InternalId;
  UIManager::Instance().BackToPrevious();
  Open<BeastDetailUIMediator>({.Uid = Beasts::PlayerUid(), .BeastInternalId = beastId});
}
