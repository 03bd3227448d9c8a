// Numbers that rise from a fighter. Those that follow each other quickly stand above one another.
#pragma once

#include <string>

#include "game/features/dungeon_run/hud/round_player_hud.h"

class NumberController : public engine::Component {
 public:
  static constexpr int64_t STAGGER_FRAMES = 10;

  engine::SceneObject* GetPrefabGo(NumberStyle style) const {
    return (style == NumberStyle::Skill ? SkillStylePrefab : NormalStylePrefab).Get();
  }
  void SetAttachPoint(engine::Transform* point) { _attachPoint = point; }
  void Play(const std::string& text, engine::Color color, NumberStyle style);
  static void Describe(engine::ComponentDescription<NumberController>& type);

 private:
  Ref<engine::SceneObject> NormalStylePrefab;
  Ref<engine::SceneObject> SkillStylePrefab;
  int64_t _updateFrame = 0;
  int32_t _overlapCount = 0;
  Ref<engine::Transform> _attachPoint;
};

/// One such number. Its animation ends it.
class NumberAnimation : public engine::Component {
 public:
  void OnAnimationEnd() { engine::Destroy(Ref(&Object())); }
  static void Describe(engine::ComponentDescription<NumberAnimation>& type);
};
