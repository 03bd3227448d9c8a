// The view of a hospital: whether it waits or works, and a bubble for troops in the alliance's hospital.
#include "data/city_constant.h"
#include "data/db/alliance.h"
#include "data/db/alliance_hospital.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/alliance_territory/hospital/alliance_hospital_module.h"
#include "game/features/buildings/heal/heal_module.h"
#include "game/features/city/views/bubble_tile_view.h"
#include "game/features/city/views/tile_view_factory.h"

namespace {

// Shows two separate things at the hospital. Once a second, Tick asks the heal module for the
// building's status and switches the waiting and working effects to match. The bubble is about the
// alliance's hospital instead: CheckBubble picks its icon from the troops there, and a click leads
// to that hospital. Changes in the alliance tables call TryAddHeadIcon.
class HospitalTileView : public BubbleTileView {
 public:
  void OnHealJobChanged() override { OnCityTileModified(); }
  void OnClickBubble(engine::SceneObject&) override { ModuleRefer::AllianceHospitalModule().GotoHospital(); }

 protected:
  CityBubbleView::Parameter BubbleShape() const override { return LargeBubble(); }

  void ListenWhileShown(Listeners& listen) override {
    listen.EverySecond(&HospitalTileView::Tick);
    listen.On(DBRefer::AllianceHospitalDatabase().OnBatchChanged, &HospitalTileView::TryAddHeadIcon);
    listen.On(DBRefer::AllianceDatabase().OnBatchChanged, &HospitalTileView::TryAddHeadIcon);
  }

  /// The bubble stays while the timer bar shows a button.
  void TryRemoveHeadIcon() override {
    BuildingTileView::TryRemoveHeadIcon();
    CheckBubble();
  }

 private:
  static constexpr const char* VFX_STAND = PrefabPathConstant::VFX_SCENE_HOSPITAL_STAND;
  static constexpr const char* VFX_WORK = PrefabPathConstant::VFX_SCENE_HOSPITAL_WORK;

  void Tick() {
    using Status = HealModule::Status;
    // A locked building counts as Empty, which matches neither effect, so both go off. None is
    // different: it leaves the effects as they were.
    const Status status =
        IsBuildingUnlock() ? ModuleRefer::HealModule().TellHealStatus(BuildingType()) : Status::Empty;
    if (status != Status::None) {
      ShowChild(VFX_STAND, status == Status::Waiting);
      ShowChild(VFX_WORK, status == Status::Working);
    }
  }

  void CheckBubble() {
    const AllianceHospitalModule& hospital = ModuleRefer::AllianceHospitalModule();
    // Troops being healed come before injured ones: with both present, the healing icon shows and
    // stands still. The moving bubble is kept for the case where troops wait and none are being
    // healed.
    if (IsShown() && hospital.HasHealingTroops()) {
      ShowBubble("sp_alliance_hospital_healing");
      // The animation is set on each pass, since the same bubble may have been moving for injured
      // troops before.
      _bubbleView->StopAnimation();
    } else if (IsShown() && hospital.HasInjuredTroops()) {
      ShowBubble("sp_alliance_hospital_to_heal");
      _bubbleView->PlayAnimation();
    } else {
      HideBubble();
    }
  }
};

const TileViewFactory::Entry<HospitalTileView> hospitalView({CityConstant::HOSPITAL});

}  // namespace
