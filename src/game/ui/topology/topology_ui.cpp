// Builds the view of a tree column by column, and lights its lines.
#include "game/ui/topology/topology_ui.h"

#include <algorithm>

#include "data/config/lord.h"
#include "data/config/research.h"
#include "data/topology_data.h"
#include "framework/core/coroutine_manager.h"
#include "framework/core/n_logger.h"
#include "framework/ui/base_component.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/guidance/guide/guide_module.h"
#include "game/ui/ui_component_helper.h"

using engine::SceneObject;
using engine::Vector3;

namespace {

// Builds a tree as a walk from its roots, spread over frames. One coroutine keeps two fronts, the
// nodes that still need cells and the nodes whose outgoing lines are still to be drawn, and moves
// each on by a column at most per frame. What it makes goes into maps by node id or by both ends,
// where refreshes find it again. SetUpContainer and SetUpData must come before Create, and after
// Release nothing is built until SetUpContainer has run again.
constexpr const char* LineTemplate = PrefabPathConstant::CHILD_TREE_LINE_ITEM;
constexpr const char* PointTemplate = PrefabPathConstant::CHILD_TREE_DOT_ITEM;

// The separator keeps pairs apart: 1 and 12 give 1_12, while 11 and 2 give 11_2.
std::string PathKey(int32_t start, int32_t end) {
  return std::to_string(start) + "_" + std::to_string(end);
}

/// An active object from a template in a container; null when there is no such template.
SceneObject* CreateIn(const SceneObject& container, std::string_view asset) {
  SceneObject* object = UIComponentHelper::Create(asset, container.Place(), false);
  if (object) {
    object->SetActive(true);
  }
  return object;
}

/// The node that the running guide leads to; 0 when there is none.
int32_t GuidedNode() {
  const std::string& key = ModuleRefer::GuideModule().TargetType;
  if (key.empty()) {
    return 0;
  }
  if (const int32_t research = ConfigRefer::ResearchMainConfig().GetResearchGroupId(key); research >= 1) {
    return research;
  }
  const auto* talent = ConfigRefer::LordTalentGroupConfig().Find(key);
  return talent ? talent->InternalId : 0;
}

// The order counts: LightHead picks the greatest with std::max, so Passed beats Open and Open
// beats Frozen.
enum class LineLook { Frozen, Open, Passed };

LineLook LookOf(int32_t start, ITopologyNode& end) {
  return end.IsLock(start) ? LineLook::Frozen : end.IsThrough(start) ? LineLook::Passed : LineLook::Open;
}

void SetLook(const std::vector<Ref<SceneObject>>& elements, LineLook look) {
  for (const auto& object : elements) {
    ITopologyElement* element = object ? object->Get<ITopologyElement>() : nullptr;
    auto* line = dynamic_cast<ITopologyLine*>(element);
    if (!element) {
      continue;
    }
    look == LineLook::Frozen ? element->Freeze() : element->Active();
    if (line && look == LineLook::Frozen) {
      line->TakeOff();
    } else if (line && look == LineLook::Passed) {
      line->LightUp();
    }
  }
}

template <class T>
void AddOnce(std::vector<T*>& list, T* item) {
  // A node with two parents in one column would otherwise stand in the next front twice.
  if (std::find(list.begin(), list.end(), item) == list.end()) {
    list.push_back(item);
  }
}

}  // namespace

void TopologyUI::SetUpContainer(const SceneObject& container) {
  Release();
  for (const auto& former : {_lineConatiner, _pointContainer, _elementContainer}) {
    engine::Destroy(former);
  }
  _isRelease = _isCreated = false;
  // Each copy goes one sibling index further than the last. With the container at 4, lines get 5,
  // corners 6 and cells 7, so cells are drawn over the lines.
  int place = container.Place().SiblingIndex();
  const auto copy = [&](const char* name, const char* field) {
    SceneObject& made = engine::Instantiate(container, container.Place().Parent());
    made.SetName(name);
    made.SetLayer(container.Layer());
    made.Place().SetSiblingIndex(++place);
    const Vector3 at = made.Place().LocalPosition();
    NLogger::Log("{0} :({1}, {2}, {3})", field, at.x, at.y, at.z);
    // The same place for all three copies, because CreatePath takes the positions of cells and
    // uses them unchanged in the containers of lines and corners.
    made.Place().SetLocalPosition({-100, 0, 0});
    return Ref<SceneObject>(&made);
  };
  _lineConatiner = copy("p_line_container", "_lineConatiner");
  _pointContainer = copy("p_point_container", "_pointContainer");
  _elementContainer = copy("p_celll_container", "_elementContainer");
}

void TopologyUI::SetSize(int colWidth, int rowHeight) {
  column_witdh = colWidth;
  row_height = rowHeight;
  const auto height = static_cast<float>(rowHeight);
  _rowPositions = {{1, height}, {2, 0.f}, {3, -height}};
}

int TopologyUI::GetWidth() const {
  // Cells stand at Depth times the column width, so the last column needs half a column more:
  // depth 5 at width 200 gives 1000 + 100 = 1100.
  return (_treeData ? _treeData->GetMaxDepth() : 0) * column_witdh + column_witdh / 2;
}

void TopologyUI::Create() {
  if (!_treeData || _isRelease || _isBuilding) {
    return;
  }
  // Only the first call begins at the roots. After StopCreation both fronts still hold what is
  // left, and building goes on from there.
  if (!_isCreated) {
    _isCreated = true;
    _nodes = _lineNodes = _treeData->Roots();
  }
  _isBuilding = true;
  _routine = CoroutineManager::Start(Build());
}

void TopologyUI::StopCreation() {
  if (_isBuilding) {
    _isBuilding = false;
    CoroutineManager::Stop(_routine);
  }
}

engine::Routine TopologyUI::Build() {
  while (_elementContainer && !(_nodes.empty() && _lineNodes.empty())) {
    // Cells go first, since a path is drawn from the positions of the cells at both its ends.
    CreateCellsByFrames();
    CreatePathsByFrames();
    co_await engine::NextFrame();
  }
  _isBuilding = false;
}

void TopologyUI::CreateCellsByFrames() {
  const int32_t guided = GuidedNode();
  std::vector<TopologyNodeData*> next;
  for (TopologyNodeData* node : std::exchange(_nodes, {})) {
    // A node can come up twice. With ways A to B, B to C and A to C, the second frame takes B and
    // C, and B puts C into the next front before C has its cell; the third frame finds C built and
    // skips it.
    if (!_totalCells.contains(node->Id)) {
      // Also one that has failed: it must not hold back the others.
      _totalCells[node->Id] = CreateCell(*node);
      if (guided != 0 && node->Id == guided) {
        ModuleRefer::GuideModule().CacheTarget = _totalCells[guided];
      }
    }
    for (TopologyNodeData* child : node->Children()) {
      if (!_totalCells.contains(child->Id)) {
        AddOnce(next, child);
      }
    }
  }
  _nodes = std::move(next);
}

SceneObject* TopologyUI::CreateCell(TopologyNodeData& node) {
  SceneObject* object = CreateIn(*_elementContainer, _elementTemplate);
  auto* cell = object ? object->Get<ITopologyNode>() : nullptr;
  if (!cell) {
    NLogger::Error("topology ui: {0} makes no cell", _elementTemplate);
    return nullptr;
  }
  cell->SetNode(&node);
  if (auto* part = object->Get<BaseComponent>()) {
    part->FeedData(node.Id);
  }
  const auto row = _rowPositions.find(cell->Row());
  // Depth 2 at width 200 gives x = 400; a row without a position of its own goes to y = 0.
  cell->SetPosition(
      {static_cast<float>(node.Depth * column_witdh), row == _rowPositions.end() ? 0 : row->second, 0});
  return object;
}

// Null for a node without a cell yet and also for one whose cell has failed; only
// _totalCells.contains tells the two apart.
ITopologyNode* TopologyUI::CellOf(int32_t id) const {
  const auto cell = _totalCells.find(id);
  return cell != _totalCells.end() && cell->second ? cell->second->Get<ITopologyNode>() : nullptr;
}

void TopologyUI::CreatePathsByFrames() {
  std::vector<TopologyNodeData*> next;
  for (const TopologyNodeData* node : _lineNodes) {
    for (TopologyNodeData* child : node->Children()) {
      if (!_totalCells.contains(child->Id)) {
        // _lineNodes is left as it was, so the whole column is gone through again. The test of the
        // path's key below keeps the paths already drawn from being made twice.
        return;  // again in the next frame
      }
      ITopologyNode* start = CellOf(node->Id);
      ITopologyNode* end = CellOf(child->Id);
      if (start && end && !_totalPaths.contains(PathKey(node->Id, child->Id))) {
        CreatePath(*start, *end);
      }
      AddOnce(next, child);
    }
  }
  _lineNodes = std::move(next);
}

Ref<SceneObject> TopologyUI::AddLine(Vector3 position, float scale, float degrees) {
  SceneObject* object = CreateIn(*_lineConatiner, LineTemplate);
  if (auto* line = object ? object->Get<ITopologyLine>() : nullptr) {
    line->SetPosition(position);
    line->ResetScaleX(scale);
    line->ResetRotate(degrees);
  }
  return object;
}

Ref<SceneObject> TopologyUI::AddPoint(Vector3 position) {
  SceneObject* object = CreateIn(*_pointContainer, PointTemplate);
  if (auto* point = object ? object->Get<ITopologyPoint>() : nullptr) {
    point->SetPosition(position);
  }
  return object;
}

// From depth 1, row 2 to depth 2, row 1, with columns and rows of 200, the cells stand at (200, 0)
// and (400, 200). The head line lies at (250, 0), the trail at (350, 200), the corners at (300, 0)
// and (300, 200), and the upright line between them at (300, 100).
void TopologyUI::CreatePath(ITopologyNode& start, ITopologyNode& end) {
  const TopologyNodeData& from = *start.Node();
  const TopologyNodeData& to = *end.Node();
  const auto width = static_cast<float>(column_witdh);
  const auto height = static_cast<float>(row_height);
  const Vector3 quarter(width * 0.25f, 0, 0);
  const Vector3 headPlace = start.GetPosition() + quarter;
  const Vector3 trailPlace = end.GetPosition() - quarter;
  // The trail belongs to the end node and the head to the start node, so a further path at either
  // finds them there and adds no second line.
  Elements& trail = _totalTrails[to.Id];
  if (trail.empty()) {
    trail.push_back(AddLine(trailPlace, 0.5f));
  }
  Elements& head = _totalHeadPaths[from.Id];
  if (head.empty()) {
    head.push_back(AddLine(headPlace, 0.5f));
  }

  // This makes the entry even when nothing is put into it. Neighbours in one row need only head
  // and trail, and the empty entry still marks their path as drawn.
  Elements& own = _totalPaths[PathKey(from.Id, to.Id)];
  const int32_t climb = start.Row() - end.Row();
  if (climb != 0) {
    if (head.size() == 1) {
      head.push_back(AddPoint(headPlace + quarter));
    }
    if (trail.size() == 1) {
      trail.push_back(AddPoint(trailPlace - quarter));
    }
    const float direction = climb > 0 ? 1 : -1;
    own.push_back(AddLine(headPlace + quarter + Vector3(0, direction * height * 0.5f, 0), 1, direction * 90));
  } else if (to.Depth - from.Depth > 1) {
    own.push_back(AddLine(headPlace + quarter * 3.f, static_cast<float>(to.Depth - from.Depth) * 0.5f));
  }
  Light(from.Id, end);
}

/// All ways from a node begin with the same line, which looks like the best of them.
void TopologyUI::LightHead(int32_t start) {
  LineLook best = LineLook::Frozen;
  // The start must have a cell, as it is used here without a test. Children without one are left
  // out, so the look may change as further paths are built.
  for (const TopologyNodeData* child : CellOf(start)->Node()->Children()) {
    if (ITopologyNode* end = CellOf(child->Id)) {
      best = std::max(best, LookOf(start, *end));
    }
  }
  SetLook(_totalHeadPaths[start], best);
}

void TopologyUI::Light(int32_t start, ITopologyNode& end) {
  const int32_t id = end.Node()->Id;
  const Elements& own = _totalPaths[PathKey(start, id)];
  const Elements& trail = _totalTrails[id];
  const LineLook look = LookOf(start, end);
  LightHead(start);
  SetLook(own, look);
  // The trail is shared by all ways into the node. A locked way may dull it only if the node
  // itself is locked; otherwise it would put out what an open way from another parent has lit.
  if (look != LineLook::Frozen || end.IsLock()) {
    SetLook(trail, look);
  }
}

void TopologyUI::RefreshPaths(int32_t start, int32_t end) {
  const std::string key = PathKey(start, end);
  ITopologyNode* cell = CellOf(end);
  // These tests come before Light because its map lookups add missing entries. An empty entry in
  // _totalPaths would make CreatePathsByFrames take an undrawn path for a drawn one.
  if (!_totalHeadPaths.contains(start)) {
    NLogger::Warn("the err topology ui _totalHeadPaths start {0} end {1}", start, end);
  } else if (!_totalPaths.contains(key)) {
    NLogger::Warn("the err topology _totalPaths key {0}", key);
  } else if (!_totalTrails.contains(end)) {
    NLogger::Warn("the err topology _totalTrails path start {0} end {1}", start, end);
  } else if (!cell) {
    NLogger::Warn("the err topology _totalCells path start {0} end {1}", start, end);
  } else {
    Light(start, *cell);
    if (!cell->IsLock(start)) {
      cell->Refresh();
    }
  }
}

void TopologyUI::Refresh() {
  if (!_isCreated) {
    return;
  }
  for (const auto& [id, object] : _totalCells) {
    if (ITopologyNode* cell = CellOf(id)) {
      for (const TopologyNodeData* child : cell->Node()->Children()) {
        RefreshPaths(id, child->Id);
      }
      cell->Refresh();  // also the last ones, behind locked paths
    }
  }
}

// Reaches only the neighbours: the ways from each parent, the ways to each child and the
// children's cells. Cells further on keep their look.
void TopologyUI::Refresh(int32_t id) {
  ITopologyNode* cell = _isCreated ? CellOf(id) : nullptr;
  if (!cell) {
    return;
  }
  for (const TopologyNodeData* parent : cell->Node()->Parents()) {
    RefreshPaths(parent->Id, id);
  }
  for (const TopologyNodeData* child : cell->Node()->Children()) {
    RefreshPaths(id, child->Id);
    if (ITopologyNode* next = CellOf(child->Id)) {
      next->Refresh();
    }
  }
  cell->Refresh();
}

void TopologyUI::Release() {
  // Stopped before the maps are emptied, as Build would go on filling them.
  StopCreation();
  _isRelease = true;
  for (const auto& [id, object] : _totalCells) {
    if (auto* part = object ? object->Get<AttributeHelper>() : nullptr) {
      part->Release();
    }
  }
  _totalCells.clear();
  _totalHeadPaths.clear();
  _totalPaths.clear();
  _totalTrails.clear();
}
