// Finds a model's parts and hands on what it is told to play.
#include "game/features/dungeon/exploration/dungeon_avatar.h"

#include "game/base/dungeon_events.h"
#include "game/features/dungeon_run/actions/game_event_receiver.h"
#include "util/skeleton/share_skeleton.h"
#include "util/ui/brim_utils.h"

REGISTER_COMPONENT(DungeonAvatar);

void DungeonAvatar::Describe(engine::ComponentDescription<DungeonAvatar>& type) {
  // The message is bound by this text, so it has to stay the same if the method is renamed.
  type.Message("OnRaycastClick", &DungeonAvatar::OnRaycastClick);
}

void DungeonAvatar::OnAwake() {
  _receiver = Object().GetInChildren<GameEventReceiver>(true);
  // A snapshot of the model as it is now. It has to be filled before the lookup of "select" below,
  // which reads it.
  for (const auto& [name, transform] : ShareSkeletonUtils::CollectAllTransformToDictionary(Place())) {
    _nameToTransformCache[name] = transform;
  }
  _select = GetChildByName("select");
}

void DungeonAvatar::MarkSelect(bool select) {
  BrimUtils::SetVisible(_select, select);
}

// Without a receiver in the model the call does nothing, so no animation events follow from it.
void DungeonAvatar::SetSkill(std::shared_ptr<const GameSkill> skill, bool force, const void* userData) {
  if (_receiver) {
    _receiver->SetSkill(std::move(skill), force, userData);
  }
}

void DungeonAvatar::SetAnimatorSpeedFactor(float factor) {
  if (_receiver) {
    _receiver->SetSpeedFactor(factor);
  }
}

engine::Transform* DungeonAvatar::GetChildByName(std::string_view name, bool dynamicFind) const {
  // Walks the whole model anew on each call and leaves the cache as it was, so a later lookup of
  // the same part without `dynamicFind` still misses it. The cached way costs one map lookup.
  if (dynamicFind) {
    const auto all = ShareSkeletonUtils::CollectAllTransformToDictionary(Place());
    const auto found = all.find(std::string(name));
    return found == all.end() ? nullptr : found->second;
  }
  const auto found = _nameToTransformCache.find(std::string(name));
  return found == _nameToTransformCache.end() ? nullptr : found->second.Get();
}

// Sends the LocalId held at the moment of the tap, so it must be set before the model can be
// chosen as a target.
void DungeonAvatar::OnRaycastClick() {
  RaiseEvent(DungeonBattleActorChooseEvent(LocalId));
}
