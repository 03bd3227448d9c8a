// The view of buildings that yield a resource: their produce, its bubble, and the glow of a boost.
#include "data/city_constant.h"
#include "data/db/city_tile.h"
#include "data/job.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/job_constant.h"
#include "game/base/module_refer.h"
#include "game/features/city/views/bubble_tile_view.h"
#include "game/features/city/views/tile_view_factory.h"
#include "game/features/economy/resources/resource_module.h"
#include "game/features/hud/jobs/job_module.h"

namespace {

class BasicResourceTileView : public BubbleTileView {
 public:
  /// One tap collects and opens the menu.
  void OnClick(engine::SceneObject& go) override {
    if (CanCollect()) {
      ModuleRefer::ResourceModule().CollectResources(BuildingType());
    }
    // The base click runs whether or not anything was collected, so a producer with nothing ready
    // still opens its menu.
    BubbleTileView::OnClick(go);
  }

  void OnClickBubble(engine::SceneObject&) override {
    ModuleRefer::ResourceModule().CollectResources(BuildingType());
    // The event reaches each created view of this class, so the bubbles of the other producers go
    // away along with this one.
    RaiseEvent(EventConstant::CLOSE_RESOURCE_BUBBLE);
  }

 protected:
  void ListenWhileCreated(Listeners& listen) override {
    listen.Event(EventConstant::CLOSE_RESOURCE_BUBBLE, &BasicResourceTileView::HideBubble);
  }

  void ListenWhileShown(Listeners& listen) override {
    listen.EverySecond(&BasicResourceTileView::Tick);
    listen.Event(EventConstant::COLLECT_RESOURCES, &BasicResourceTileView::OnResourceCollectHandler);
  }

  void DoAddHeadIcon() override {
    if (CanCollect()) {
      ShowBubble(ModuleRefer::ResourceModule().GetResourceIcon(BuildingType()));
      ShowProductState(true);
    }
  }

  void TryRemoveHeadIcon() override {
    BubbleTileView::TryRemoveHeadIcon();
    // TryAddHeadIcon removes before it adds, so with nothing to collect both the bubble and the
    // product stay off.
    ShowProductState(false);
  }

  void HandleBuildingUnlock() override {
    BubbleTileView::HandleBuildingUnlock();
    // The collect time is updated before the icon is decided, because CanCollect is asked again in
    // DoAddHeadIcon.
    StartToFill();
    TryAddHeadIcon();
  }

  /// A boost has no bar.
  void TryAddTimebar() override {
    const auto job = ModuleRefer::JobModule().GetUserJob(GetJobId());
    // The test is a range, so the boost job types must stay consecutive, with
    // RESOURCE_MATERIAL_BOOST the lowest and RESOURCE_GOLD_BOOST the highest. Another job type
    // numbered between them would lose its bar.
    const bool isBoost = job && job->JobType() >= UserJobConstant::RESOURCE_MATERIAL_BOOST &&
                         job->JobType() <= UserJobConstant::RESOURCE_GOLD_BOOST;
    if (!isBoost) {
      BubbleTileView::TryAddTimebar();
    }
  }

 private:
  void Tick() {
    // Produce becomes ready as time passes, without a change of the row, so the icon is decided
    // anew each second while the building is shown.
    TryAddHeadIcon();
    ShowProductState(CanCollect());
    // With no bar for a boost, this glow is what tells of it; it follows task_job_id, so it goes
    // out on the first tick after that is 0.
    ShowBuffVfx(TileData() && TileData()->task_job_id > 0);
  }

  bool CanCollect() const { return TileData() && TileData()->CanCollectRightnow(); }

  void StartToFill() {
    if (TileData()) {
      TileData()->UpdateClientCollectTime();
    }
  }

  void ShowProductState(bool show) {
    // While the building is locked the child keeps the state it has, whatever is asked for.
    if (IsBuildingUnlock()) {
      ShowChild("product_root", show);
    }
  }

  void ShowBuffVfx(bool show) {
    if (IsBuildingUnlock()) {
      ShowChild("vfx_root", show);
    }
  }

  /// One request empties all producers.
  void OnResourceCollectHandler() {
    // The update comes before the removal: were the old collect time kept, the next Tick could
    // find CanCollect still true and bring the bubble straight back.
    StartToFill();
    TryRemoveHeadIcon();
  }
};

const TileViewFactory::Entry<BasicResourceTileView> basicResourceView({CityConstant::AMMO_PLANT,
                                                                       CityConstant::ENERGY_PLANT,
                                                                       CityConstant::MATERIAL_PLANT,
                                                                       CityConstant::HOUSE});

}  // namespace
