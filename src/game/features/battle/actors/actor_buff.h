// ActorBuff: shows buffs on a soldier. One reaches him the later, the farther he stands from its source.
#pragma once

#include <memory>
#include <vector>

#include "game/features/battle/actors/base_actor.h"

class ActorBuff : public ActorComponent {
 public:
  void AddBuff(int32_t buffId, engine::Vector3 center);

  void OnInit() override {}
  void OnUpdate() override;
  void Release() override {}

 private:
  struct BuffInstance {
    const BattleBuffData* row = nullptr;
    float delay = 0;
    bool executed = false;
    float lifeTime = 0;  // 0 until it shows
    Ref<engine::SceneObject> buffObj;
  };

  void Show(const std::shared_ptr<BuffInstance>& buff);

  std::vector<std::shared_ptr<BuffInstance>> _allBuffInst;
  GameObjectCreateHelper _buffHelper;
};
