// What the timer of a march shows, and where a tap on it leads.
#include "data/db/rally.h"
#include "data/db/super_mine.h"
#include "framework/core/mediator_manager.h"
#include "game/base/scene_refer.h"
#include "game/features/kingdom/grid/grid_map_system.h"
#include "game/features/kingdom/kingdom_mediator.h"
#include "game/features/kingdom/kingdom_scene.h"
#include "game/features/march/map/march.h"
#include "game/features/march/map/march_system.h"
#include "game/features/march/march_utils.h"
#include "game/shell/goto_utils.h"
#include "game/ui/scene/touch_circle_window.h"
#include "util/localization/time_texts.h"

using MarchState = MarchDatabaseCell::EnumState;

namespace {

/// Troops that stay where they are.
bool IsStaying(MarchState state) {
  // A state listed here shows a place instead of a clock and has progress 0. Gathering and
  // rallying are absent because CountdownOf() has a running time for them. A new state counts as
  // moving until it is added.
  switch (state) {
    case MarchState::encamping:
    case MarchState::holding_wonder:
    case MarchState::holding_mini_wonder:
    case MarchState::holding_super_mine:
    case MarchState::reinforcing:
    case MarchState::repairing:
    case MarchState::building:
    case MarchState::defending:
    case MarchState::demolishing:
      return true;
    default:
      return false;
  }
}

struct Countdown {
  float progress;
  int64_t remaining;
};

// With 30 elapsed and 90 remaining the progress is 30 / 120 = 0.25. A whole of 0 counts as
// finished, which also avoids dividing by zero.
Countdown CountdownOf(int64_t elapsed, int64_t remaining) {
  const int64_t whole = elapsed + remaining;
  return {whole > 0 ? static_cast<float>(elapsed) / static_cast<float>(whole) : 1, remaining};
}

/// Members of a rally follow the rally's clock, and gatherers stop when their super mine does.
Countdown CountdownOf(const MarchDatabaseCell& march) {
  // Each special case applies only if the row it needs is found; otherwise control drops to the
  // last line and the march's own times are used.
  if (march.state == MarchState::gathering_super_mine) {
    if (const auto mine = DBRefer::SuperMineDatabase().FindCell(march.kid, march.end_x, march.end_y)) {
      // The smaller remaining time also shortens the whole: with 60 elapsed, 100 remaining and 40
      // left at the mine, the progress is 60 / 100 = 0.6 and the clock shows 40.
      return CountdownOf(march.Elapsed(), std::min(march.Remaining(), mine->GetRemainGatherTime()));
    }
  } else if (march.rally_id > 0 && march.state == MarchState::rally_attacking) {
    if (const auto attack = DBRefer::RallyDatabase().GetRallyAttackMarch(march.rally_id)) {
      return CountdownOf(attack->Elapsed(), attack->Remaining());
    }
  } else if (march.rally_id > 0 && march.state == MarchState::rallying) {
    if (const auto rally = DBRefer::RallyDatabase().FindCell(march.rally_id)) {
      return {rally->Progress(), rally->Remaining()};
    }
  }
  return CountdownOf(march.Elapsed(), march.Remaining());
}

// Does nothing if the row, the scene, its march system, the march or its formation is missing, so
// callers may pass a null row.
void SelectFormation(const MarchRow& row) {
  KingdomScene* scene = SceneRefer::KingdomScene();
  March* march =
      row && scene && scene->MarchSystem() ? scene->MarchSystem()->GetMarch(row->march_id) : nullptr;
  if (MarchFormation* formation = march ? march->View().Formation() : nullptr) {
    formation->OnTap();
    // The view glides to an army that is seen, which would not end a placement.
    if (scene->Mediator().IsPlacing() ||
        !scene->EngineCamera()->Sees({formation->GetMiddle(), engine::Vector3(0)})) {
      scene->LookAt(formation->GetMiddle());
    }
  }
}

// The second parameter is unused; it is there to fit the callback that MarchGoto() hands over.
// Without a tile at the place nothing is closed or clicked.
void SelectTileAt(const Coordinate& location, engine::Vector3) {
  const KingdomScene* scene = SceneRefer::KingdomScene();
  if (MapTile* tile = scene && scene->GridMap() ? scene->GridMap()->GetReferenceAt(location) : nullptr) {
    TouchCircleUtils::CloseKingdomTouchCircle();  // that of another place
    scene->Mediator().OnClick(tile);
  }
}

}  // namespace

float MarchUtils::GetTimerProgress(const MarchRow& cell) {
  return !cell || IsStaying(cell->state) ? 0 : CountdownOf(*cell).progress;
}

// IsStaying() decides here as in GetTimerProgress(), so a text with a place goes with an empty
// bar.
std::string MarchUtils::GetTimerClock(const MarchRow& cell) {
  if (!cell) {
    return "";
  }
  return IsStaying(cell->state) ? cell->endLocation.ToShortString()
                                : Utils::FormatSimpleTime(CountdownOf(*cell).remaining);
}

void MarchUtils::MarchGoto(const MarchRow& cell) {
  // This compares the order of the enum: a state declared after demolishing makes a tap do
  // nothing, so the position of a new state in that enum matters.
  if (!cell || cell->state > MarchState::demolishing) {
    return;
  }
  switch (cell->state) {
    case MarchState::marching:
    case MarchState::goHome:
      return SelectFormation(cell);
    case MarchState::rally_attacking:
      // The view goes to the rally's common attack march and not to the row that was tapped, just
      // as the countdown follows that march.
      return SelectFormation(DBRefer::RallyDatabase().GetRallyAttackMarch(cell->rally_id));
    case MarchState::unknown:
    case MarchState::done:
      return;
    default:
      // Gathering, rallying and the staying states have a place rather than a moving army, so the
      // target tile is clicked through the callback.
      GotoUtils::GotoMapLocation(cell->endLocation, &SelectTileAt);
  }
}
