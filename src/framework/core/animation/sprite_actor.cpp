// Chooses the sequence of a figure and shows its sprites.
#include "framework/core/animation/sprite_actor.h"

#include "engine/scene/component_type.h"
#include "engine/time.h"

namespace Brimwork {

// Shows a figure by picking, from the current action, the sequence that best fits its direction.
// UpdateAnimation hands that sequence to the emulator, which reports sprites back to SetSprite,
// and this writes them to the renderers. Time comes from OnFrame, or from the owner's calls to
// Update when _autoUpdate is off. SpriteActorAnimator sits on top and turns two animated numbers
// into SetDirection and SetAction.
REGISTER_COMPONENT(SpriteAction);
REGISTER_COMPONENT(SpriteActor);
REGISTER_COMPONENT(SpriteActorAnimator);

void SpriteAction::Describe(engine::ComponentDescription<SpriteAction>& type) {
  type.Field("directions", &SpriteAction::_directions);
}

engine::Vector3 SpriteAction::GetDirectionBySpace(float angle, SpriteActorSpace space) {
  const float radians = angle * engine::DegreesToRadians;
  switch (space) {
    case SpriteActorSpace::Space2D:
      return {std::cos(radians), std::sin(radians), 0};
    case SpriteActorSpace::Space3D:
      return {std::cos(radians), 0, std::sin(radians)};
  }
  return engine::Vector3(0);
}

const SpriteActionAnimation* SpriteAction::GetActionAnimation(engine::Vector3 direction,
                                                              SpriteActorSpace space) const {
  const SpriteActionAnimation* best = nullptr;
  // It must be lowest() and not min(), which is the smallest positive number: a sequence facing
  // away has a negative match and could then not be chosen.
  float bestMatch = std::numeric_limits<float>::lowest();
  for (const SpriteActionAnimation& candidate : _directions) {
    // The candidates have length 1, so the largest product means the smallest angle, however long
    // direction is. In Space3D, (0.5, 0, 0.87) gives 0.5 for angle 0 and 0.87 for angle 90, so 90
    // wins. A zero direction matches all alike, and the first in the list stays.
    const float match = glm::dot(GetDirectionBySpace(candidate.angle, space), direction);
    if (match > bestMatch) {
      bestMatch = match;
      best = &candidate;
    }
  }
  return best;
}

void SpriteActor::Describe(engine::ComponentDescription<SpriteActor>& type) {
  type.Field("space", &SpriteActor::space);
  type.Field("actions", &SpriteActor::actions);
  type.Property("actionsOf", &SpriteActor::ActionsOf, &SpriteActor::SetActionsOf);
  type.Field("renderers", &SpriteActor::renderers);
  type.Field("sortingOrder", &SpriteActor::_sortingOrder);
  type.Field("autoUpdate", &SpriteActor::_autoUpdate);
}

void SpriteActor::OnBegin() {
  SetSortingOrder(_sortingOrder);
  // Connected before UpdateAnimation, so that a sprite reported during that call already reaches
  // the renderers.
  _emulator.onSpriteChanged = To<&SpriteActor::SetSprite>(this);
  UpdateAnimation(true);
}

void SpriteActor::OnFrame() {
  if (_autoUpdate) {
    Update(engine::Time::Delta());
  }
}

void SpriteActor::SetActionsOf(std::shared_ptr<engine::ObjectTemplate> figure) {
  _actionsOf = std::move(figure);
  // Without a template, or when it has no SpriteActor, the present actions stay. The sequence on
  // show changes only with the next UpdateAnimation.
  if (const auto* other = _actionsOf ? _actionsOf->Object().Get<SpriteActor>() : nullptr) {
    actions = other->actions;
  }
}

SpriteAction* SpriteActor::GetAction() const {
  const auto index = static_cast<size_t>(_actionIndex);
  return _actionIndex >= 0 && index < actions.size() ? actions[index].Get() : nullptr;
}

void SpriteActor::SetAction(int index) {
  _actionIndex = index;
  UpdateAnimation(true);
}

void SpriteActor::SetAction(std::string_view animName) {
  for (size_t i = 0; i < actions.size(); ++i) {
    if (actions[i] && actions[i]->Object().Name() == animName) {
      SetAction(static_cast<int>(i));
      return;
    }
  }
}

void SpriteActor::SetDirection(engine::Vector3 direction) {
  _direction = direction;
  UpdateAnimation(false);
}

void SpriteActor::SetSortingOrder(int order) {
  _sortingOrder = order;
  for (const auto& renderer : renderers) {
    if (renderer) {
      renderer->sortingOrder = order;
    }
  }
}

void SpriteActor::UpdateAnimation(bool rewind) {
  SpriteAction* action = GetAction();
  const SpriteActionAnimation* chosen = action ? action->GetActionAnimation(_direction, space) : nullptr;
  // With no action or no sequence the former one goes on, though GetActionIndex already gives the
  // new index.
  if (chosen != nullptr) {
    _animationOwner = action;
    _animation = chosen;
    _emulator.SetAnimation(chosen->animation, rewind);
  }
}

void SpriteActor::SetSprite(const std::shared_ptr<engine::Sprite>& sprite) {
  // _animation points into the list of its action, so it may be read only while that action lives.
  if (_animation == nullptr || !_animationOwner) {
    return;
  }
  for (const auto& renderer : renderers) {
    if (renderer) {
      renderer->SetFlipX(_animation->flipX);
      renderer->SetFlipY(_animation->flipY);
      renderer->SetSprite(sprite);
    }
  }
}

void SpriteActorAnimator::Describe(engine::ComponentDescription<SpriteActorAnimator>& type) {
  type.Field("animationIndex", &SpriteActorAnimator::animationIndex);
  type.Field("direction", &SpriteActorAnimator::direction);
}

void SpriteActorAnimator::OnAwake() {
  _spriteActor = Get<SpriteActor>();
}

void SpriteActorAnimator::OnBegin() {
  if (_spriteActor) {
    _spriteActor->Play();
  }
}

void SpriteActorAnimator::OnFrame() {
  if (!_spriteActor) {
    return;
  }
  // The comparison is with the direction last passed on, so small steps add up until they count.
  if (!engine::IsNearlyEqual(direction, _lastDirection)) {
    _lastDirection = direction;
    _spriteActor->SetDirection(direction);
  }
  const int last = static_cast<int>(_spriteActor->actions.size()) - 1;
  // Rounded up and then kept in range: with three actions, 0.2 gives 1 and 2.5 gives 2. Without
  // actions last is -1, and the outer max makes it 0.
  const int index = std::max(0, std::min(static_cast<int>(std::ceil(animationIndex)), last));
  // SetAction rewinds, so calling it every frame would hold the figure at its first sprite.
  if (index != std::exchange(_lastIndex, index)) {
    _spriteActor->SetAction(index);
  }
}

}  // namespace Brimwork
