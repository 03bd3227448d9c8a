// The three states of a hero, and the effects of his gesture.
#include "game/features/hero/parts/hero_skeleton.h"

#include <algorithm>

#include "engine/render/scene_renderer.h"
#include "framework/core/n_logger.h"
#include "util/skeleton/share_skeleton.h"

// Drives the model in a preview through three states: idle, click and grey. SetPrefab forgets the
// old animator and asks the preview for a model; OnCreation then finds the new animator, builds
// the state machine if there is none, and applies the grey flag. Each state takes the animator
// from the controller when it is entered and keeps it until it is left. The click state also
// switches the effect of the same name in the HeroSkeletonVfx beside the animator, and goes back
// to idle when its clip ends.
REGISTER_COMPONENT(HeroSkeletonVfx);
REGISTER_COMPONENT(HeroSkeletonController);

namespace {

constexpr const char* IdleClip = "Idle";
constexpr const char* ClickClip = "Click";

/// A state listens to the animator that it has started, also when another model has come meanwhile.
class HeroSkeletonState : public State {
 public:
  explicit HeroSkeletonState(HeroSkeletonController& owner) : _owner(&owner) {}

  void Enter() override {
    _animation = _owner->SkeletonAnimation();
    // Without a model the state is entered all the same, but it neither listens nor plays.
    if (_animation) {
      _animation->onStateEnded.Add(To<&HeroSkeletonState::OnAnimationComplete>(this));
      Start(*_animation);
    }
  }
  void Tick(float) override {}
  void Exit() override {
    if (_animation) {
      // This must be the animator taken in Enter. The controller's own may be null or another one
      // by now, and the old one would keep calling this state.
      _animation->onStateEnded.Remove(To<&HeroSkeletonState::OnAnimationComplete>(this));
    }
  }

 protected:
  virtual void Start(engine::Animator& animation) = 0;
  virtual void OnAnimationComplete(const std::string& /*animation*/) {}

  Ref<engine::Animator> _animation;

 private:
  Ref<HeroSkeletonController> _owner;
};

class HeroSkeletonStateIdle : public HeroSkeletonState {
 public:
  using HeroSkeletonState::HeroSkeletonState;
  void Start(engine::Animator& animation) override {
    animation.Play(IdleClip, 0, 0);
    // The grey state leaves the animator at speed 0, so idle has to set it going again.
    animation.speed = 1;
  }
};

class HeroSkeletonStateGray : public HeroSkeletonState {
 public:
  using HeroSkeletonState::HeroSkeletonState;
  void Start(engine::Animator& animation) override {
    animation.Play(IdleClip, 0, 0);
    // The idle clip is started but held, so the hero stands in its pose.
    animation.speed = 0;
  }
};

class HeroSkeletonStateClick : public HeroSkeletonState {
 public:
  using HeroSkeletonState::HeroSkeletonState;
  // The speed is left alone: PlayClickAnimation refuses a grey hero, so the animator isn't one
  // that the grey state has stopped.
  void Start(engine::Animator& animation) override {
    const auto& controller = animation.GetController();
    if (controller && controller->Find(ClickClip)) {
      animation.Play(ClickClip, 0, 0);
    } else {
      NLogger::Error("[HeroSkeletonStateClick]Enter: Animation not found: {0}", ClickClip);
    }
    if (auto* effects = animation.Object().Get<HeroSkeletonVfx>()) {
      effects->Enable(ClickClip);
    }
  }
  void Exit() override {
    // The base only stops listening and keeps _animation, which the next step needs to find the
    // effects.
    HeroSkeletonState::Exit();
    if (auto* effects = _animation ? _animation->Object().Get<HeroSkeletonVfx>() : nullptr) {
      // Done on every way out, so the effect also ends when grey or a new model breaks off the
      // gesture.
      effects->Disable(ClickClip);
    }
  }
  void OnAnimationComplete(const std::string& animation) override {
    // The end of another clip on the same animator must not break off the gesture.
    if (animation == ClickClip) {
      _stateMachine->ChangeState<HeroSkeletonStateIdle>();
    }
  }
};

}  // namespace

void HeroSkeletonVfx::Describe(engine::ComponentDescription<HeroSkeletonVfx>& type) {
  type.Field("effects", &HeroSkeletonVfx::Effects);
}

engine::SceneObject* HeroSkeletonVfx::Find(std::string_view name) const {
  // The first entry of a name counts. An unknown name gives null, and Enable and Disable then do
  // nothing.
  const auto found = std::ranges::find(Effects, name, &HeroSkeletonVfxInfo::name);
  return found == Effects.end() ? nullptr : found->vfx.Get();
}

void HeroSkeletonVfx::Enable(std::string_view name) {
  if (engine::SceneObject* effect = Find(name)) {
    effect->SetActive(true);
    if (auto* visual = effect->Get<SimpleVisualEffect>()) {
      visual->Reset();
    }
  }
}

void HeroSkeletonVfx::Disable(std::string_view name) {
  if (engine::SceneObject* effect = Find(name)) {
    effect->SetActive(false);
  }
}

void HeroSkeletonController::InitComponents() {
  // Called from OnAwake and again from SetPrefab, which may come first; the preview is looked up
  // only until it is found.
  if (!_preview) {
    _preview = Object().GetInChildren<SkeletonPreview>(true);
  }
}

void HeroSkeletonController::SetPrefab(const std::string& prefabName) {
  InitComponents();
  // OnCreation looks for an animator only when there is none, so without this step the new model
  // would be left standing while the old animator was driven. Taps are ignored until the new one
  // is found.
  Clear();
  _preview->m_StartOffset = 14;
  _preview->SetModel(prefabName, engine::Vector3(0), engine::Vector3(1),
                     To<&HeroSkeletonController::OnCreation>(this));
}

void HeroSkeletonController::OnCreation(engine::SceneObject* model) {
  if (!model) {
    return;
  }
  if (!_animation) {
    _animation = model->GetInChildren<engine::Animator>(true);
  }
  InitStateMachine();
  _stateMachine->ChangeState<HeroSkeletonStateIdle>();
  // SetIsGray may have been called before this model existed, so its renderers haven't had the
  // shader yet.
  UpdateGray();
}

void HeroSkeletonController::InitStateMachine() {
  // One machine serves all models until Release, because the states ask for the animator anew each
  // time they are entered.
  if (!_stateMachine) {
    _stateMachine = std::make_shared<StateMachine>();
    _stateMachine->AddState(std::make_shared<HeroSkeletonStateIdle>(*this));
    _stateMachine->AddState(std::make_shared<HeroSkeletonStateClick>(*this));
    _stateMachine->AddState(std::make_shared<HeroSkeletonStateGray>(*this));
  }
}

void HeroSkeletonController::SetIsGray(bool isGray) {
  _isGray = isGray;
  UpdateGray();
}

void HeroSkeletonController::UpdateGray() {
  for (engine::SceneRenderer* renderer : Object().GetAllInChildren<engine::SceneRenderer>(true)) {
    renderer->OwnMaterial().shader = _isGray ? engine::Shader::Gray : engine::Shader::Default;
  }
  // Before the first model there is no machine; the flag is kept, and OnCreation comes back here.
  if (_stateMachine && _isGray) {
    _stateMachine->ChangeState<HeroSkeletonStateGray>();
  } else if (_stateMachine) {
    _stateMachine->ChangeState<HeroSkeletonStateIdle>();
  }
}

void HeroSkeletonController::PlayClickAnimation() {
  if (_animation && !_isGray && _stateMachine) {
    _stateMachine->ChangeState<HeroSkeletonStateClick>();
  }
}

void HeroSkeletonController::Release() {
  Clear();
  // The member is emptied before the machine is released, so a second call, such as OnDestroy
  // after Release, finds nothing to do.
  if (const auto machine = std::exchange(_stateMachine, nullptr)) {
    machine->Release();
  }
}
