// The view of the university: one effect while it rests, another while it studies.
#include "data/city_constant.h"
#include "data/job.h"
#include "engine/scene/transform.h"
#include "framework/assets/visual_effect.h"
#include "game/base/city_events.h"
#include "game/base/common_constant.h"
#include "game/base/job_constant.h"
#include "game/base/job_events.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/city/views/building_tile_view.h"
#include "game/features/city/views/tile_view_factory.h"
#include "game/features/economy/research/research_module.h"

namespace {

// Keeps two effects under the template's anim_root and lets at most one of them run.
// CheckResearchBuild creates them when the template has loaded or when a job or a tile changes,
// and ShowIdleStatus switches them by whether research is going on. Creation may end later, so its
// callback calls ShowIdleStatus once more. OnHide turns both off, and OnDestory destroys them.
class ResearchTileView : public BuildingTileView {
 protected:
  void ListenWhileShown(Listeners& listen) override {
    listen.Event<JobAddEvent>(&ResearchTileView::OnJobAdd);
    listen.Event<JobDeleteEvent>(&ResearchTileView::OnJobDelete);
    listen.Event<CityTileAddEvent>(&ResearchTileView::CheckResearchBuild);
    listen.Event<CityTileDeleteEvent>(&ResearchTileView::CheckResearchBuild);
  }

  void OnHide() override {
    // The base goes first; the effects are switched off after it, so nothing it does to the idle
    // state can leave one running.
    BuildingTileView::OnHide();
    Switch(_idleEffectCreator, false);
    Switch(_busyEffectCreator, false);
  }

  void OnDestory() override {
    BuildingTileView::OnDestory();
    _idleEffectCreator.Destroy();
    _busyEffectCreator.Destroy();
  }

  void OnAssetLoaded(engine::SceneObject* go, const std::any& userData) override {
    BuildingTileView::OnAssetLoaded(go, userData);
    // Comes after the base has handled the new object, since anim_root is looked up in the
    // template. Without that child, the call does nothing.
    CheckResearchBuild();
  }

  void ShowIdleStatus() override {
    BuildingTileView::ShowIdleStatus();
    engine::Transform* animRoot = FindChild("anim_root");
    if (animRoot == nullptr || !IsShown()) {
      return;
    }
    animRoot->Object().SetActive(true);
    const bool isStudying = ModuleRefer::ResearchModule().IsResearching();
    // Research outranks idleness: while it runs, the idle effect is off even if the building
    // itself is idle. A building that is neither idle nor studying has both off.
    Switch(_idleEffectCreator, IsIdleState() && !isStudying);
    Switch(_busyEffectCreator, isStudying);
  }

 private:
  /// Makes both effects once, and switches them when they are there.
  void CheckResearchBuild() {
    if (engine::Transform* animRoot = FindChild("anim_root")) {
      Create(_idleEffectCreator, PrefabPathConstant::VFX_UI_BUILD_IDLE, *animRoot);
      Create(_busyEffectCreator, PrefabPathConstant::VFX_SCENE_CITYBUILDING_UNIVERSITY_STUDY, *animRoot);
      ShowIdleStatus();
    }
  }

  void Create(EffectCreater& effect, const char* name, engine::Transform& parent) {
    // Several events can lead here while an effect is still loading; the state is no longer none
    // by then, so no second one is started.
    if (effect.GetCreateState() != EffectCreater::CreateState::none) {
      return;
    }
    // Holds a reference to the effect's creator, which is a member of this view; the delegate is
    // therefore bound to the view's life.
    const auto onCreated = [this, &effect] {
      if (effect.Effect() != nullptr) {
        effect.Effect()->SetAutoPlay(true);
        // Research may have begun or ended while the effect was loading, so the state is judged at
        // arrival and not taken from the time of the request.
        ShowIdleStatus();
      }
    };
    effect.Create(name, PoolUsage::CITY, &parent, Delegate<void()>::While(this, onCreated), false);
  }

  static void Switch(EffectCreater& creator, bool isOn) {
    IVisualEffect* effect = creator.Effect();
    // Acts on a change only. ShowIdleStatus can run many times in a row, and without this test
    // each call would start a running effect afresh.
    if (effect != nullptr && effect->AttachedObject()->ActiveSelf() != isOn) {
      effect->AttachedObject()->SetActive(isOn);
      isOn ? effect->Play() : effect->Stop();
    }
  }

  // Research is the player's job, so it may come and go without a change of the building's row.
  void OnJobAdd(const JobAddEvent& event) {
    if (IsResearch(event.Job)) {
      // The bar is added by hand here because the building's own row need not change when research
      // starts.
      TryAddTimebar();
      CheckResearchBuild();
    }
  }
  void OnJobDelete(const JobDeleteEvent& event) {
    if (IsResearch(event.Job)) {
      TryRemoveTimebar();
      CheckResearchBuild();
    }
  }
  static bool IsResearch(const std::shared_ptr<IJob>& job) {
    // An event may carry no job; that counts as not being research.
    return job && job->JobType() == UserJobConstant::RESEARCH;
  }

  EffectCreater _idleEffectCreator;
  EffectCreater _busyEffectCreator;
};

const TileViewFactory::Entry<ResearchTileView> researchView({CityConstant::UNIVERSITY});

}  // namespace
