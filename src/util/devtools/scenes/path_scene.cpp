// Draws graphs and paths as lines on the ground.
#include "util/devtools/scenes/path_scene.h"

#include <numbers>

#include "engine/log.h"
#include "engine/scene/transform.h"

REGISTER_COMPONENT(WayPointGraphView);
REGISTER_COMPONENT(TestCase1);

namespace {

constexpr engine::Color Red(1, 0, 0);
constexpr engine::Color Green(0, 1, 0);
constexpr engine::Color Blue(0, 0, 1);
constexpr float LineWidth = 0.6f;
constexpr float LonePointExtra = 10;

// Returns a line without points, for the caller to fill. The normal points up, so that it lies
// flat on the ground. The orders in use are 0 for the lines of the graph, 1 for a found path and 2
// for discs, which thus come out on top.
engine::LineRenderer& AddLine(const engine::Component& owner, engine::Color color, float width, int order) {
  engine::SceneObject& object = engine::SceneObject::Create("mark");
  object.Place().SetParent(&owner.Place());
  auto& line = object.Add<engine::LineRenderer>();
  line.startColor = line.endColor = color;
  line.startWidth = line.endWidth = width;
  line.normal = {0, 1, 0};
  line.sortingOrder = order;
  return line;
}

/// A ring as wide as its radius is a disc.
void AddDisc(const WayPoint& point, engine::Color color, float radius) {
  constexpr int Corners = 64;
  engine::LineRenderer& ring = AddLine(point, color, radius, 2);
  // Points 64 and 65 repeat 0 and 1. With a radius of 4 the ring runs at 2 and is 4 wide, so it
  // covers from 0 to 4.
  for (int i = 0; i <= Corners + 1; ++i) {  // the ends overlap
    const float angle = 2 * std::numbers::pi_v<float> * static_cast<float>(i) / Corners;
    ring.points.push_back(point.Place().Position() +
                          engine::Vector3(std::cos(angle), 0, std::sin(angle)) * (radius / 2));
  }
}

}  // namespace

void WayPointGraphView::OnBegin() {
  WayPointGraph& graph = *Get<WayPointGraph>();
  // Comes before the lines and points are read. Their positions are copied once, so the marks do
  // not follow points that move later.
  graph.FixGraph();
  for (const Ref<WayLine>& line : graph.lines) {
    AddLine(*line, Green, LineWidth, 0).points = {line->p1->Place().Position(), line->p2->Place().Position()};
  }
  for (const Ref<WayPoint>& point : graph.points) {
    const bool isAlone = point->lines.empty();
    AddDisc(*point, isAlone ? Red : Blue, graph.wayPointSize + (isAlone ? LonePointExtra : 0));
  }
}

void TestCase1::Describe(engine::ComponentDescription<TestCase1>& type) {
  type.Field("graphTag", &TestCase1::graphTag);
  type.Field("finder", &TestCase1::finder);
  type.Field("target", &TestCase1::target);
  type.Message("RunSearch", &TestCase1::RunSearch);
  type.Message("RunWalk", &TestCase1::RunWalk);
}

void TestCase1::RunSearch() {
  engine::Log(engine::LogKind::Message, "Run test");
  if (!target) {
    engine::Log(engine::LogKind::Error, "No target for path finder.");
    return;
  }
  if (!finder) {
    engine::SceneObject& object = engine::SceneObject::Create("finder");
    object.Place().SetPosition(Place().Position());
    finder = &object.Add<WayPointFinder>();
  }
  // The walk is stopped before the finder gets another graph and path.
  finder->StopWalk();
  // The cast gives null for a graph of another kind.
  finder->graph = dynamic_cast<WayPointGraph*>(GraphManager::FindGraphWithTag(graphTag));
  // Starts from where the finder stands now, which is the place of this object when the finder has
  // just been made.
  _result = finder->Search(finder->Place().Position(), target->Position());
  // The line is made once; later searches replace its points.
  if (!_shownResult) {
    _shownResult = &AddLine(*this, Red, 2 * LineWidth, 1);
  }
  _shownResult->points = _result;
  engine::Log(engine::LogKind::Message, "End test");
}

void TestCase1::RunWalk() {
  if (finder) {
    finder->StartWalk();
  }
}
