// The view of the beast altar: its bubble points to the next useful thing to do for the beasts, each thing
// once.
#include "data/city_constant.h"
#include "data/db/beast.h"
#include "data/db/beast_altar.h"
#include "data/db/package.h"
#include "data/job.h"
#include "game/base/job_constant.h"
#include "game/base/job_events.h"
#include "game/base/module_refer.h"
#include "game/features/city/beast_hints.h"
#include "game/features/city/overlays/city_timerbar.h"
#include "game/features/city/views/bubble_tile_view.h"
#include "game/features/city/views/tile_view_factory.h"
#include "game/features/player/player_module.h"

namespace {

class BeastAltarTileView : public BubbleTileView {
 public:
  void OnClickBubble(engine::SceneObject&) override {
    if (const BeastHint* hint = BeastHints::Now().Next()) {
      hint->Follow();
    }
    TryAddHeadIcon();
  }

 protected:
  void ListenWhileShown(Listeners& listen) override {
    const auto onRowChanged = [this](const auto& row) {
      if (row->uid == ModuleRefer::PlayerModule().Uid()) {
        TryAddHeadIcon();
      }
    };
    listen.On(DBRefer::BeastDatabase().OnChanged, onRowChanged);
    listen.On(DBRefer::PackageDatabase().OnChanged, onRowChanged);
    listen.On(DBRefer::BeastAltarDatabase().OnChanged, onRowChanged);
    listen.Event<JobAddEvent>(&BeastAltarTileView::OnJobAdd);
  }

  void DoAddHeadIcon() override {
    if (const BeastHint* hint = IsBuildingUnlock() ? BeastHints::Now().Next() : nullptr) {
      ShowBubble(hint->icon);
    }
  }

  /// The bubble stays beside the bar's buttons.
  void ShareRoomWithTimebar(CityTimerbarUIParameter&) override {}

 private:
  /// The first beast hatches without a change of the building's row.
  void OnJobAdd(const JobAddEvent& event) {
    if (event.Job && event.Job->JobType() == UserJobConstant::FIRST_BEAST) {
      TryAddTimebar();
    }
  }
};

const TileViewFactory::Entry<BeastAltarTileView> beastAltarView({CityConstant::DINOSAUR_CENTER});

}  // namespace
