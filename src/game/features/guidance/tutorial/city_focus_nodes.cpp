// What the tutorial points at in the city: a building, the building that runs a job, a free slot.
#include <limits>

#include "data/db/city_tile.h"
#include "data/db/user_job.h"
#include "engine/scene/transform.h"
#include "framework/core/n_logger.h"
#include "game/base/module_refer.h"
#include "game/base/scene_refer.h"
#include "game/features/city/city_scene.h"
#include "game/features/city/city_tile.h"
#include "game/features/city/interactive_trigger.h"
#include "game/features/city/views/building_tile_view.h"
#include "game/features/guidance/tutorial/focus_node.h"
#include "game/features/guidance/tutorial/newbie_module.h"
#include "game/features/guidance/tutorial/tutorial_param.h"
#include "game/features/hud/jobs/job_module.h"

namespace {

/// Of the children of that name the one next to where it is expected: a player may have built elsewhere.
engine::SceneObject* ChildNear(const Ref<engine::SceneObject>& root, const std::string& name,
                               engine::Vector3 place, engine::Vector3 axes = engine::Vector3(1)) {
  engine::SceneObject* nearest = nullptr;
  float least = std::numeric_limits<float>::max();
  for (size_t i = 0; root && i < root->Place().ChildCount(); ++i) {
    engine::Transform& child = root->Place().Child(i);
    const engine::Vector3 way = (child.Position() - place) * axes;
    // Squared distances are enough to compare: a child that is off by (3, 4, 0) counts 25 and
    // beats one that counts 36. Of two equally near the earlier child stays, because the
    // comparison is strict. An axis with 0 in axes drops out of the sum.
    if (const float distance = glm::dot(way, way); child.Object().Name() == name && distance < least) {
      nearest = &child.Object();
      least = distance;
    }
  }
  return nearest;
}

/// Both kinds of buildings report alike.
class BuildingFocusNode : public CityFocusNode {
  bool TapTarget(engine::SceneObject& target) override {
    const std::string name = target.Name();  // the tap may change the building
    const bool isTapped = CityFocusNode::TapTarget(target);
    if (!isTapped) {
      NLogger::Error("building {0} has no component named InteractiveTrigger", name);
    }
    NewbieModule::TraceExLog("FocusOnBuilding");
    return isTapped;
  }
};

// Looks under three roots in turn: the city itself, the slot groups, then the buildings. Null from
// all of them means that the building isn't there yet, and Update asks again in the next frame.
class FocusOnBuilding : public BuildingFocusNode {
  engine::SceneObject* FindTarget() override {
    const CityScene& city = *SceneRefer::CityScene();
    const std::string& name = Layout().focusName.empty() ? Data->baseData.param1 : Layout().focusName;
    // Here the layout's trigger position is the place in the scene where the building is expected.
    // It only decides between children of the same name, so a building far from it is still found.
    const engine::Vector3 place = Layout().clickTriggerPos2;
    if (engine::SceneObject* found = ChildNear(city.CityRoot, name, place)) {
      // The trigger may sit on a child, and then that child becomes the target, so that camera and
      // hand go to the part that takes the tap.
      const auto* trigger = found->GetInChildren<InteractiveTrigger>(true);
      return trigger ? &trigger->Object() : found;
    }
    engine::SceneObject* area = ChildNear(city.CitySlotGroupsRoot, name, place);
    // Height z is left out here: two buildings that differ only in z count as equally near, and
    // the first of them is taken.
    return area ? area : ChildNear(city.BuildingsRoot, name, place, {1, 1, 0});
  }
};

// Goes from the job to its tile row, from the row's slot to the tile, and from the tile to the
// object in the scene. A gap at any of these steps gives null, which Update treats as a target
// that is still absent.
class FocusOnJobBuilding : public BuildingFocusNode {
  engine::SceneObject* FindTarget() override {
    const int64_t job = TutorialParam::GetLongParam(TutorialParam::PARAM_JOB_ID);
    // The row is looked up only for a job that the player has. A tile matches by its own job or by
    // its task job.
    const auto row = ModuleRefer::JobModule().GetUserJob(job)
                         ? DBRefer::CityTileDatabase().First([job](const auto& tile) {
                             return tile.job_id == job || tile.task_job_id == job;
                           })
                         : nullptr;
    const auto& tiles = SceneRefer::CityScene()->CityTilesDict;
    const auto tile = row ? tiles.find(row->i_slot) : tiles.end();
    const auto view = tile == tiles.end() ? nullptr : tile->second->GetView();
    return view ? view->GetInstance() : nullptr;
  }
  NewbieEvent Look() const override {
    // The same size serves tap area and mask in place of the layout's sizes; the direction of the
    // hand still comes from the layout.
    constexpr engine::Vector3 size(100, 100, 1);
    NewbieEvent look = LayoutLook();
    look.triggerSize = look.maskSzie = size;
    return look;
  }
  engine::Vector3 PlaceOfView() const override { return engine::Vector3(0); }
  // With 0 MoveCamera starts no zoom, so the player's present view size stays.
  float Zoom() const override { return 0; }
};

class FocusOnTile : public CityFocusNode {
  engine::SceneObject* FindTarget() override {
    const auto& root = SceneRefer::CityScene()->TilesRoot;
    // Without a name in the layout, param1 is the tile's number or suffix: "12" leads to
    // "tile_12".
    const std::string name =
        Layout().focusName.empty() ? "tile_" + Data->baseData.param1 : Layout().focusName;
    const engine::Transform* tile = root ? root->Place().Find(name) : nullptr;
    return tile ? &tile->Object() : nullptr;
  }
  // The hand stays on the tile itself, so param2 isn't read as an offset here. The tap area is
  // shifted through triggerLocalPos in Look instead.
  engine::Vector3 PlaceOfHand() const override { return engine::Vector3(0); }
  NewbieEvent Look() const override {
    NewbieEvent look = LayoutLook();
    look.triggerLocalPos = Layout().clickTriggerPos2;
    return look;
  }
  bool TapTarget(engine::SceneObject& target) override {
    // Copied before the tap, since the tap may change the tile and the name is still needed for
    // the warning.
    const std::string name = target.Name();
    const bool isTapped = CityFocusNode::TapTarget(target);
    if (isTapped) {
      NewbieModule::TraceExLog("FocusOnTile");
    } else {
      NLogger::Warn("tile {0} has no component named InteractiveTrigger", name);
    }
    return isTapped;
  }
};

// The chain stops at the first false: if a name were already taken, the kinds after it would not
// be added.
[[maybe_unused]] const bool areCityFocusNodesKnown = BaseNode::AddKind<FocusOnBuilding>("building") &&
                                                     BaseNode::AddKind<FocusOnJobBuilding>("job") &&
                                                     BaseNode::AddKind<FocusOnTile>("tile");

}  // namespace
