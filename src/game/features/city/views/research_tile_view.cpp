// The view of the university: one effect while it rests, another while it studies.
#include "data/city_constant.h"
#include "data/job.h"
#include "engine/scene/transform.h"
#include "framework/assets/visual_effect.h"
#include "game/base/common_constant.h"
#include "game/base/job_constant.h"
#include "game/base/job_events.h"
#include "game/base/module_refer.h"
#include "game/features/city/views/building_tile_view.h"
#include "game/features/city/views/tile_view_factory.h"
#include "game/features/economy/research/research_module.h"

namespace {

class ResearchTileView : public BuildingTileView {
 protected:
  void ListenWhileShown(const ListenerSwitch& turn) override {
    turn.Event(JobAddEvent::NAME, To<&ResearchTileView::OnJobChanged<JobAddEvent>>(this));
    turn.Event(JobDeleteEvent::NAME, To<&ResearchTileView::OnJobChanged<JobDeleteEvent>>(this));
  }

  void OnHide() override {
    BuildingTileView::OnHide();
    _idleEffectCreator.Destroy();
    _busyEffectCreator.Destroy();
  }

  void ShowIdleStatus() override {
    BuildingTileView::ShowIdleStatus();
    engine::Transform* animRoot = FindChild("anim_root");
    if (animRoot == nullptr || !IsShown()) {
      return;
    }
    animRoot->Object().SetActive(true);
    const bool isStudying = ModuleRefer::ResearchModule().IsResearching();
    Switch(_idleEffectCreator, "vfx_ui_build_idle", *animRoot, IsIdleState() && !isStudying);
    Switch(_busyEffectCreator, "vfx_scene_citybuilding_university_study", *animRoot, isStudying);
  }

 private:
  static void Switch(EffectCreater& effect, const char* name, engine::Transform& parent, bool isOn) {
    if (!isOn) {
      effect.Destroy();
    } else if (effect.GetCreateState() == EffectCreater::CreateState::none) {
      effect.Create(name, PoolUsage::CITY, &parent, false);
    }
  }

  /// Research is the player's job, so it may come and go without a change of the building's row.
  template <class Event>
  void OnJobChanged(const IEvent& event) {
    const auto& job = static_cast<const Event&>(event).Job;
    if (job && job->JobType() == UserJobConstant::RESEARCH) {
      TryAddTimebar();
      ShowIdleStatus();
    }
  }

  EffectCreater _idleEffectCreator;
  EffectCreater _busyEffectCreator;
};

const TileViewFactory::Entry<ResearchTileView> researchView({CityConstant::UNIVERSITY});

}  // namespace
