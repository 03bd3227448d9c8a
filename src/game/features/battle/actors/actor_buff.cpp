// Counts the buffs' delays and lives down.
#include "game/features/battle/actors/actor_buff.h"

#include <cmath>

// Queues buffs on one soldier and takes each through two countdowns: the delay until it reaches
// him, then the life of its prefab. OnUpdate runs both and calls Show between them. Unknown ids
// are ignored.
void ActorBuff::AddBuff(int32_t buffId, engine::Vector3 center) {
  const BattleBuffData* row = ActorBuffData::Instance().GetData(buffId);
  if (row == nullptr) {
    return;
  }
  const float squared = engine::SqrLength(actor().Position() - center);
  // At speed 10 a soldier 5 units away waits 0.5 seconds. Within about 0.32 units, or without a
  // positive speed, the buff shows at the next update.
  const float delay = squared < 0.1f || row->speed <= 0 ? 0 : std::sqrt(squared) / row->speed;
  _allBuffInst.push_back(std::make_shared<BuffInstance>(BuffInstance{.row = row, .delay = delay}));
}

void ActorBuff::OnUpdate() {
  bool hasOneEnded = false;
  for (const auto& buff : _allBuffInst) {
    float& left = buff->executed ? buff->lifeTime : buff->delay;
    left -= Scene().DeltaTime();
    if (left > 0) {
      continue;
    }
    if (buff->executed) {
      GameObjectCreateHelper::DestoryGameObject(buff->buffObj.Get());
      _buffHelper.CancelAllCreate();
      hasOneEnded = true;
    } else {
      Show(buff);
    }
  }
  if (hasOneEnded) {  // it takes those along that are still on their way
    std::erase_if(_allBuffInst, [](const auto& buff) { return buff->lifeTime <= 0; });
  }
}

void ActorBuff::Show(const std::shared_ptr<BuffInstance>& buff) {
  buff->executed = true;
  buff->lifeTime = buff->row->delta;
  // The callback shares ownership, so the instance outlives its removal from the list.
  _buffHelper.CreateGameObject(buff->row->prefab, &Place(),
                               [buff](engine::SceneObject* object) { buff->buffObj = object; });
}
