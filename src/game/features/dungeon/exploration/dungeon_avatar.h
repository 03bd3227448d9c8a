// DungeonAvatar: the handle by which the dungeon moves a beast's or monster's model and has it play
// animations. The fight's rules know no other part of a figure.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>

#include "engine/scene/transform.h"
#include "framework/core/brim_behaviour.h"

class GameEventReceiver;
struct GameSkill;

class DungeonAvatar : public BrimBehaviour {
 public:
  int32_t Tag = 0;      // DungeonBattleConstant::TAG_LEADER marks the squad's first beast
  int32_t LocalId = 0;  // the fighter's id while a fight runs

  /// Shows the mark of the chosen target.
  void MarkSelect(bool select);
  /// `userData` comes back with the events of the animation.
  void SetSkill(std::shared_ptr<const GameSkill> skill, bool force, const void* userData);
  void SetAnimatorSpeedFactor(float factor);
  void ResetAnimatorSpeedFactor() { SetAnimatorSpeedFactor(1); }

  /// An object of the model, such as an attach point; null when there is none. `dynamicFind` also knows what
  /// was added to the model later.
  engine::Transform* GetChildByName(std::string_view name, bool dynamicFind = false) const;

  engine::Vector3 Position() const { return Place().Position(); }
  void SetPosition(engine::Vector3 position) { Place().SetPosition(position); }
  engine::Quaternion Rotation() const { return Place().Rotation(); }
  void SetRotation(engine::Quaternion rotation) { Place().SetRotation(rotation); }
  engine::Vector3 LocalScale() const { return Place().LocalScale(); }
  void SetLocalScale(engine::Vector3 scale) { Place().SetLocalScale(scale); }

  void Release() override { _receiver = nullptr; }
  void OnAwake() override;
  /// A tap has hit the model.
  void OnRaycastClick();
  static void Describe(engine::ComponentDescription<DungeonAvatar>& type);

 private:
  Ref<GameEventReceiver> _receiver;
  std::unordered_map<std::string, Ref<engine::Transform>> _nameToTransformCache;
  Ref<engine::Transform> _select;
};
