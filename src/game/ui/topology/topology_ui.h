// TopologyUI: draws a tree of nodes as cells in columns and rows, joined by lines that light up with the
// nodes' state.
//
//   _tree.SetUpContainer(*_container);
//   _tree.SetUpData(config.GetTreeDataByPosition(page));
//   _tree.SetupElement("child_tech");
//   _tree.Create();  // over several frames, one column in each
#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/scene/routine.h"
#include "engine/scene/scene_object.h"
#include "engine/scene/transform.h"

class TopologyNodeData;
class TopologyTreeData;

struct ITopologyElement {
  virtual ~ITopologyElement() = default;
  virtual void Active() = 0;
  virtual void Freeze() = 0;
  // In the container.
  virtual void SetPosition(engine::Vector3 position) = 0;
  virtual engine::Vector3 GetPosition() const = 0;
};

struct ITopologyLine : ITopologyElement {
  virtual void ResetScaleX(float scale) = 0;
  /// Turns it on by that many degrees.
  virtual void ResetRotate(float degrees) = 0;
  virtual void LightUp() = 0;
  virtual void TakeOff() = 0;
};

/// A corner between two lines.
struct ITopologyPoint : ITopologyElement {};

/// A cell; it is also a part of a window and is fed with the id of its node.
struct ITopologyNode : ITopologyElement {
  virtual int32_t Row() const = 0;
  virtual TopologyNodeData* Node() const = 0;
  virtual void SetNode(TopologyNodeData* node) = 0;
  virtual void Refresh() = 0;
  virtual bool IsLock() const = 0;
  // Of the way from that parent.
  virtual bool IsLock(int32_t parent) const = 0;
  virtual bool IsThrough(int32_t parent) const = 0;
};

class TopologyUI {
 public:
  TopologyUI() { SetSize(column_witdh, row_height); }
  ~TopologyUI() { Release(); }
  TopologyUI(const TopologyUI&) = delete;
  TopologyUI& operator=(const TopologyUI&) = delete;

  /// Lines, corners and cells each get a copy of it, one above the other. A tree drawn before is gone.
  void SetUpContainer(const engine::SceneObject& container);
  void SetUpData(TopologyTreeData* data) { _treeData = data; }
  TopologyTreeData* GetData() const { return _treeData; }
  void SetupElement(std::string asset) { _elementTemplate = std::move(asset); }
  void SetSize(int colWidth, int rowHeight);
  /// Only remembered: lines light up by the state of their nodes.
  void SetLineEffectVisable(bool isVisible) { _lineEffect = isVisible; }
  int GetColumnWidth() const { return column_witdh; }
  /// Room for all columns.
  int GetWidth() const;

  /// Starts, or goes on after a pause.
  void Create();
  void StopCreation();
  bool IsCreated() const { return _isCreated; }
  void Refresh();
  void Refresh(int32_t id);
  /// Forgets all cells and lines. Their objects stay in the containers.
  void Release();

 private:
  /// A line and, once needed, its corner.
  using Elements = std::vector<Ref<engine::SceneObject>>;

  engine::Routine Build();
  // One column each.
  void CreateCellsByFrames();
  void CreatePathsByFrames();
  /// Gives its object; null when the template makes no cell.
  engine::SceneObject* CreateCell(TopologyNodeData& node);
  ITopologyNode* CellOf(int32_t id) const;
  void CreatePath(ITopologyNode& start, ITopologyNode& end);
  Ref<engine::SceneObject> AddLine(engine::Vector3 position, float scale, float degrees = 0);
  Ref<engine::SceneObject> AddPoint(engine::Vector3 position);
  void LightHead(int32_t start);
  void Light(int32_t start, ITopologyNode& end);
  void RefreshPaths(int32_t start, int32_t end);

  std::map<int32_t, float> _rowPositions;
  std::map<int32_t, Ref<engine::SceneObject>> _totalCells;
  std::map<std::string, Elements> _totalPaths;  // by both ends
  std::map<int32_t, Elements> _totalHeadPaths;  // by where they start
  std::map<int32_t, Elements> _totalTrails;     // by where they end
  Ref<engine::SceneObject> _elementContainer;
  Ref<engine::SceneObject> _lineConatiner;
  Ref<engine::SceneObject> _pointContainer;
  std::string _elementTemplate;
  TopologyTreeData* _treeData = nullptr;
  int column_witdh = 200;
  int row_height = 200;
  bool _lineEffect = false;
  bool _isRelease = false;
  bool _isCreated = false;
  // What is still to be built.
  std::vector<TopologyNodeData*> _nodes;
  std::vector<TopologyNodeData*> _lineNodes;
  engine::RoutineId _routine = {};
  bool _isBuilding = false;
};
