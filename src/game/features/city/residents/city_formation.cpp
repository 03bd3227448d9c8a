// Lines soldiers up and walks them.
#include "game/features/city/residents/city_formation.h"

#include <utility>

#include "engine/scene/component_type.h"
#include "engine/scene/transform.h"
#include "engine/time.h"
#include "framework/core/animation/sprite_actor.h"
#include "game/features/city/city_utils.h"

REGISTER_COMPONENT(CityFormation);

using engine::Vector3;

namespace {

/// The offset of one of `count` things that are spread evenly over `extent`.
float SpreadOver(float extent, int index, int count) {
  // Two things over 50 stand at -25 and 25. A single one has no spacing and stands at minus half
  // the extent, so an extent of 100 moves it to -50; CityIntelligence::Ride uses this to set one
  // row off from another.
  const float spacing = count >= 2 ? extent / static_cast<float>(count - 1) : 0;
  return spacing * static_cast<float>(index) - extent / 2;
}

Vector3 UnitOrZero(Vector3 way) {
  // Normalizing a zero vector would divide by zero and give NaN, so zero stays zero and callers
  // can test for it.
  return way == Vector3(0) ? way : glm::normalize(way);
}

}  // namespace

std::vector<Vector3> FormationGrid::Places(Vector3 columnDirection, Vector3 rowDirection) const {
  std::vector<Vector3> places;
  for (int column = 0; column < maxColumn; ++column) {
    for (int row = 0; row < maxRow; ++row) {
      places.push_back(columnDirection * (SpreadOver(formationWidth, column, maxColumn) + columnPivot) +
                       rowDirection * (SpreadOver(formationHeight, row, maxRow) + rowPivot));
    }
  }
  return places;
}

Vector3 GroundDirection(const engine::Transform& from, const engine::Transform& to) {
  // Dropping z keeps a difference in depth from tilting the direction. Markers that differ in
  // depth alone give zero.
  return UnitOrZero(Vector3(engine::Vector2(to.Position() - from.Position()), 0));
}

void CityFormation::Describe(engine::ComponentDescription<CityFormation>& type) {
  type.Field("moveSpeed", &CityFormation::_moveSpeed);
  type.Field("sortingOrder", &CityFormation::_sortingOrder);
}

void CityFormation::GenerateFormation(const std::string& soldier, float scale,
                                      const std::vector<Vector3>& places, int action) {
  for (const Vector3 place : places) {
    // Scale, place and action are copied, as the template may finish loading long after this loop
    // has ended.
    const auto onLoaded = [=, this](engine::SceneObject* object) {
      if (object != nullptr) {
        AddSoldier(*object, scale, place, action);
      }
    };
    _helper.CreateGameObject(soldier, &Place(), GameObjectCreateHelper::Callback::While(this, onLoaded));
  }
}

void CityFormation::AddSoldier(engine::SceneObject& soldier, float scale, Vector3 place, int action) {
  auto* actor = soldier.Get<SpriteActor>();
  // Whatever comes without an actor is destroyed at once, so the other methods can use _allActors
  // without checks.
  if (actor == nullptr) {
    GameObjectCreateHelper::DestoryGameObject(&soldier);
    return;
  }
  soldier.Place().SetLocalScale(Vector3(scale));
  soldier.Place().SetLocalPosition(place);
  CityUtils::UpdateZOrder(soldier.Place());
  actor->space = SpriteActorSpace::Space2D;
  // Order and direction are those of this moment, not of the request; both may have changed while
  // the soldier loaded.
  actor->SetSortingOrder(_sortingOrder);
  actor->SetDirection(_moveDirection);
  _allActors.emplace_back(actor);
  SetAction(action);  // all fall into step with the newcomer
  PlayMovie();
}

void CityFormation::SetAction(int action) {
  for (const auto& actor : _allActors) {
    actor->SetAction(action);
  }
}

void CityFormation::PlayMovie() {
  for (const auto& actor : _allActors) {
    actor->Play();
  }
}

void CityFormation::SetSortingOrder(int order) {
  _sortingOrder = order;
  for (const auto& actor : _allActors) {
    actor->SetSortingOrder(order);
  }
}

void CityFormation::UpdateTroopDirection() {
  for (const auto& actor : _allActors) {
    actor->SetDirection(_moveDirection);
  }
}

void CityFormation::DeleteFormation() {
  // Loads are cancelled before the list is emptied, or a soldier still on its way would join after
  // the deletion.
  _helper.CancelAllCreate();
  for (const auto& actor : std::exchange(_allActors, {})) {
    GameObjectCreateHelper::DestoryGameObject(&actor->Object());
  }
}

void CityFormation::StopMovie() {
  for (const auto& actor : _allActors) {
    actor->Stop();
  }
}

void CityFormation::SetPosition(Vector3 position) {
  Place().SetPosition(position);
  // The soldiers move along with their parent, so each needs its depth order worked out again for
  // its new position.
  for (const auto& actor : _allActors) {
    CityUtils::UpdateZOrder(actor->Place());
  }
  OnPositionChanged(position);
}

// A callback still waiting from an earlier move is replaced and does not run. The formation jumps
// to the first point; if there is no leg to walk, the callback runs before this returns.
void CityFormation::StartMoving(std::vector<Vector3> wayPoints, Delegate<void()> callback) {
  _wayPoints = std::move(wayPoints);
  _callback = std::move(callback);
  _currentTargetIndex = 0;
  if (!_wayPoints.empty()) {
    SetPosition(_wayPoints.front());
  }
  if (!TakeNextLeg()) {
    OnFireFinishEvent();
  }
}

bool CityFormation::TakeNextLeg() {
  while (++_currentTargetIndex < _wayPoints.size()) {
    _moveDirection = UnitOrZero(_wayPoints[_currentTargetIndex] - _wayPoints[_currentTargetIndex - 1]);
    // Repeated points give no direction and are passed over, so the soldiers are never turned to
    // zero from here.
    if (_moveDirection != Vector3(0)) {
      UpdateTroopDirection();
      return true;
    }
  }
  return false;
}

void CityFormation::OnFrame() {
  const float step = engine::Time::Delta() * _moveSpeed;
  // In a frame without time nothing comes nearer, yet nothing is reached.
  if (_wayPoints.empty() || step <= 0) {
    return;
  }
  const Vector3 target = _wayPoints[_currentTargetIndex];
  const Vector3 next = Place().Position() + _moveDirection * step;
  const float rest = glm::distance(next, target);
  // A point counts as passed once a step no longer brings the formation nearer, so it may run past
  // for a frame. From 3 before the point, a step of 4 leads to 1 beyond it, which is still nearer.
  // The next step would lead to 5 beyond, and those 5 are laid along the next leg.
  if (rest < glm::distance(Place().Position(), target)) {
    SetPosition(next);
  } else if (TakeNextLeg()) {
    SetPosition(target + _moveDirection * rest);  // what goes beyond the point counts for the next leg
  } else {
    // The formation is not set onto the last point here; a caller that needs it exactly there does
    // so in its callback, as CityIntelligence::Ride does.
    OnFireFinishEvent();
  }
}

void CityFormation::OnFireFinishEvent() {
  // The way is emptied and the callback taken out before it runs. It may therefore start a new
  // move, whose points and callback are not wiped afterwards, and disabling later does not run it
  // twice.
  StopMoving();
  std::exchange(_callback, nullptr)();
}
