// Draws a beast, and leads it from one end of the streets to another.
#include "game/features/city/residents/city_dino_walk.h"

#include <numeric>

#include "engine/animation/animator.h"
#include "engine/math/random.h"
#include "engine/time.h"
#include "game/base/module_refer.h"
#include "game/features/battle/actor_type_data.h"
#include "game/features/beast/beast_lookups.h"
#include "game/features/beast/beast_module.h"
#include "game/features/city/city_utils.h"
#include "game/features/city/residents/city_unit_controller.h"
#include "util/pathfinding/way_point_graph.h"
#include "util/scene/scene_behaviours.h"

REGISTER_COMPONENT(CityDinoWalk);

using engine::Vector3;

namespace {

/// Null for a beast that walks.
const char* FlyingTemplateOf(const std::string& id) {
  return id == "beast_tapejara" ? "Tapejara_city" : id == "beast_pterosaur" ? "Pterosaur_city" : nullptr;
}

/// Turns one direction of the ground by a share of the shorter way to another.
Vector3 TurnedTowards(Vector3 from, Vector3 to, float share) {
  // A beast that was just placed has no direction yet, so it faces its way at once instead of
  // turning.
  if (from == Vector3(0)) {
    return to;
  }
  // The cross and dot products give a signed angle of at most half a turn, which is why the turn
  // takes the shorter way. From (1, 0) to (0, 1) it is 90 degrees, and a share of 0.2 turns by 18.
  // The cap at 1 keeps a long frame from turning past the goal.
  const float between = std::atan2(from.x * to.y - from.y * to.x, glm::dot(from, to));
  return glm::angleAxis(between * std::min(share, 1.f), engine::forward) * from;
}

}  // namespace

void CityDinoWalk::Describe(engine::ComponentDescription<CityDinoWalk>& type) {
  type.Field("graph", &CityDinoWalk::_graph);
  type.Field("pterosaurAnimator", &CityDinoWalk::_pterosaurAnimator);
  type.Field("pterosaurEventHandler", &CityDinoWalk::_pterosaurEventHandler);
  type.Field("startPoint", &CityDinoWalk::_startPoint);
  type.Field("attackPoint1", &CityDinoWalk::_attackPoint1);
  type.Field("attackPoint2", &CityDinoWalk::_attackPoint2);
  type.Field("moveSpeed", &CityDinoWalk::_moveSpeed);
  type.Field("rotateSpeed", &CityDinoWalk::_rotateSpeed);
  type.Field("scale", &CityDinoWalk::_scale);
}

int CityDinoWalk::RandomBeast(const std::vector<int64_t>& powers, float draw) {
  const auto total = static_cast<float>(std::reduce(powers.begin(), powers.end()));
  float border = 1;
  for (int i = static_cast<int>(powers.size()) - 1; i > 0 && total > 0; --i) {
    border -= static_cast<float>(powers[static_cast<size_t>(i)]) / total;
    if (draw > border) {
      return i;
    }
  }
  return powers.empty() ? -1 : 0;
}

// Every round begins here, for it is also what runs at the end of a flight and when a walk ends at
// the start point. The old round is taken down first: its end handler, the carrier's animation,
// then the model.
void CityDinoWalk::Show() {
  _pterosaurEventHandler->onAnimationEnd = {};
  _pterosaurAnimator->StopPlayback();
  DeleteDinoModel();
  const auto beasts = DBRefer::BeastDatabase().GetAvailableBeastsByUid(Beasts::PlayerUid());
  std::vector<int64_t> powers;
  // The powers keep the order of the beasts, so the index drawn from them serves for both lists.
  for (const BeastPointer& beast : beasts) {
    powers.push_back(ModuleRefer::BeastModule().CalculateBattlePower(beast->uid, Beasts::IdOf(*beast)));
  }
  const int drawn = beasts.empty() ? -1 : RandomBeast(powers, engine::SharedRandom().Value());
  // With no beast, or none found in the table, the streets stay empty until the next Show.
  if (const auto* row = drawn < 0 ? nullptr : Beasts::RowOf(beasts[static_cast<size_t>(drawn)]->i_beast)) {
    CreateDinoModel(row->Id);
  }
}

void CityDinoWalk::Hide() {
  _pterosaurEventHandler->onAnimationEnd = {};
  DeleteDinoModel();
}

void CityDinoWalk::CreateDinoModel(const std::string& id) {
  const ActorData* actor = ActorTypeData::Instance().GetActorData(id);
  if (!actor) {
    return;
  }
  const char* flying = FlyingTemplateOf(id);
  // Runs when the model has loaded, so it keeps a copy of the finished scale rather than the
  // actor's data. The template name it holds is a string literal and outlives the wait.
  const auto onLoaded = [this, scale = _scale * actor->scale, flying](engine::SceneObject* model) {
    if (model) {
      OnModelLoaded(*model, scale, flying != nullptr);
    }
  };
  // A flying beast hangs under the carrier, whose animation moves it; a walking one hangs under
  // this object and is moved by Walk.
  _helper.CreateGameObject(ActorResourceUtils::GetActorPath(flying ? flying : actor->prefab),
                           flying ? &_pterosaurAnimator->Place() : &Place(),
                           GameObjectCreateHelper::Callback::While(this, onLoaded));
}

void CityDinoWalk::OnModelLoaded(engine::SceneObject& model, float scale, bool flies) {
  _dinosaur = &model;
  model.Place().SetLocalScale(Vector3(scale));
  model.Place().SetLocalRotation(engine::noRotation);
  model.Place().SetLocalPosition(Vector3(0));
  model.SetLayer(Object().Layer(), true);
  if (flies) {
    // The way points stay empty for a flier, so OnFrame leaves it alone. The end of the carrier's
    // animation brings the next beast.
    Play("action_run");
    _pterosaurAnimator->Play("action_move", 0, 0);
    _pterosaurEventHandler->onAnimationEnd = To<&CityDinoWalk::Show>(this);
  } else {
    _position = _startPoint->Position();
    // Zero lets the first step of the walk take its direction without a turn.
    _currentDirection = Vector3(0);
    RandomWalk();
  }
}

void CityDinoWalk::DeleteDinoModel() {
  // Pending loads go first, or a model asked for earlier could still arrive after the deletion.
  // Emptying the way points and _cheering keeps OnFrame from reaching for the model that is gone.
  _helper.CancelAllCreate();
  _wayPoints.clear();
  _cheering = nullptr;
  GameObjectCreateHelper::DestoryGameObject(std::exchange(_dinosaur, nullptr).Get());
}

// Needs a model: _dinosaur is not checked here.
void CityDinoWalk::Play(const char* state) const {
  if (auto* animator = _dinosaur->GetInChildren<engine::Animator>(true)) {
    animator->Play(state);
  }
}

/// With no end of the streets away from where it is, the beast stands.
void CityDinoWalk::RandomWalk() {
  _dinosaur->Place().SetPosition(_position);
  // Has to follow SetPosition, which puts the model back at the ground's own depth.
  CityUtils::UpdateZOrder(_dinosaur->Place());
  std::vector<Vector3> ends = _graph->FindEndPoints();
  // The end where the beast stands is left out, since a way there would have no leg to walk.
  std::erase_if(ends, [this](Vector3 end) { return glm::distance(end, _position) < EQUAL_THRESHOLD; });
  if (!ends.empty()) {
    const auto drawn =
        static_cast<size_t>(engine::SharedRandom().Range(0, static_cast<int32_t>(ends.size())));
    StartMoving(GraphManager::Search(_graph.Get(), _position, ends[drawn]));
  }
}

void CityDinoWalk::StartMoving(std::vector<Vector3> wayPoints) {
  _wayPoints = std::move(wayPoints);
  // Index 0 is where the way begins; TakeNextLeg counts up first, so the first target is point 1.
  // A way of no points or one has no leg, and the beast then stands until the next Show.
  _currentTargetIndex = 0;
  if (TakeNextLeg()) {
    Play("action_run");
  } else {
    _wayPoints.clear();
  }
}

// Passes over points that repeat the one before, as they give no direction. After false the index
// lies past the last point, so the way has to be emptied before the next frame.
bool CityDinoWalk::TakeNextLeg() {
  while (++_currentTargetIndex < _wayPoints.size()) {
    _targetDirection =
        engine::Normalized(_wayPoints[_currentTargetIndex] - _wayPoints[_currentTargetIndex - 1]);
    if (_targetDirection != Vector3(0)) {
      return true;
    }
  }
  return false;
}

void CityDinoWalk::OnFrame() {
  if (_dinosaur && !_wayPoints.empty()) {
    // Walking and cheering exclude each other, because OnWayEnded empties the way before a cheer
    // begins. A normalized time above 1 means that the cheer has played through once.
    Walk(engine::Time::Delta());
  } else if (_cheering && _cheering->NormalizedTime() > 1) {
    _cheering = nullptr;
    RandomWalk();
  }
}

void CityDinoWalk::Walk(float seconds) {
  float step = seconds * _moveSpeed;
  // A loop, because one long frame can pass several points: with a step of 10 and the target 4
  // away, 6 are left for the next leg.
  while (step >= glm::distance(_position, _wayPoints[_currentTargetIndex])) {
    step -= glm::distance(_position, _wayPoints[_currentTargetIndex]);  // the rest counts for the next leg
    _position = _wayPoints[_currentTargetIndex];
    if (!TakeNextLeg()) {
      return OnWayEnded();  // it may replace the model
    }
  }
  _position += _targetDirection * step;
  // Each frame turns by a share of the angle that is left, so the turn slows towards its end: at
  // speed 4, a frame of 0.05 seconds closes a fifth of it.
  _currentDirection = TurnedTowards(_currentDirection, _targetDirection, _rotateSpeed * seconds);
  _dinosaur->Place().SetPosition(_position);
  CityUtils::UpdateZOrder(_dinosaur->Place());
  CityUnitController::Rotate3DGameObject(_currentDirection, _dinosaur.Get());
}

void CityDinoWalk::OnWayEnded() {
  const auto isAt = [this](const auto& point) {
    return glm::distance(point->Position(), _position) < EQUAL_THRESHOLD;
  };
  // Emptied before the branches, since Show and RandomWalk may fill it anew. Back at the start
  // point the beast is exchanged, at an attack point it cheers and then walks on, and elsewhere it
  // walks on directly.
  _wayPoints.clear();
  if (isAt(_startPoint)) {
    Show();
  } else if (isAt(_attackPoint1) || isAt(_attackPoint2)) {
    Attack();
  } else {
    RandomWalk();
  }
}

void CityDinoWalk::Attack() {
  Play("action_win");
  _cheering = _dinosaur->GetInChildren<engine::Animator>(true);
  // Without an animator there is no end of a cheer to wait for, so the walk goes on at once.
  if (!_cheering) {
    RandomWalk();
  }
}
