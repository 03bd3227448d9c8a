// Places and starts an actor's effects.
#include "game/features/battle/effects/effect_instance_manager.h"

#include "engine/animation/animator.h"
#include "engine/render/line_renderer.h"
#include "game/base/common_constant.h"
#include "game/features/battle/actors/actor_renderer.h"
#include "util/scene/object_helpers.h"

namespace {

// Turns rows of the effect table into pooled effects for one actor. The Handle methods choose a
// parent and a placement by the row's type, and Play requests the effect and runs the placement in
// a callback once it is made. Attached effects and lines are recorded through AddInstance, so that
// DeleteInstance and Release can end them later. A pooled effect may serve somebody else by then,
// so each record keeps the use number it began with, and both methods compare it before they touch
// the effect.
constexpr const char* NotForCommonEffects =
    "common effect will not use the function,please config it type with 0";

template <class... A>
void WarnOfEffect(std::string_view message, const A&... arguments) {
  NLogger::WarnChannel(BaseScene::LogChannel, message, arguments...);
}

}  // namespace

void EffectInstanceManager::HandleEffect(int32_t dataId) {
  const EffectData* row = ActorEffectData::Instance().GetData(dataId);
  // An unknown id ends here silently, while a missing attach point has been warned of by
  // FindOwnPoint.
  engine::Transform* point = row ? FindOwnPoint(*row) : nullptr;
  if (point == nullptr) {
    return;
  }
  if (row->type == EffectData::Type::Line || row->type == EffectData::Type::OnTarget) {
    WarnOfEffect("this function can process type 1,need target position or target gameobject");
  } else if (row->type == EffectData::Type::OnActor && row->attach != 0) {
    // The effect is created below the point and so moves with it. It is recorded because its row
    // may be endless, and then only DeleteInstance or Release ends it.
    Play(*row, point,
         [dataId](IVisualEffect& effect, auto& manager) { manager.AddInstance(dataId, effect); });
  } else if (row->type == EffectData::Type::OnActor) {
    // An effect that is left in the world is not recorded, so neither DeleteInstance nor Release
    // reaches it. That is why a life time of -1 gets a warning here, though the effect is still
    // played.
    if (row->IsEndless()) {
      WarnOfEffect("a effect name {0} not bind to a transform but life time is -1", row->effect);
    }
    PlayAt(*row, point->Position());
  }
}

void EffectInstanceManager::HandleEffect(int32_t dataId, engine::Vector3 targetPos) {
  const EffectData* row = ActorEffectData::Instance().GetData(dataId);
  engine::Transform* point = row ? FindOwnPoint(*row) : nullptr;
  if (point == nullptr) {
    return;
  }
  if (row->type == EffectData::Type::Line) {
    PlayLine(*row, *point, targetPos);
  } else if (row->type == EffectData::Type::OnActor) {
    WarnOfEffect(NotForCommonEffects);
  } else if (row->type == EffectData::Type::OnTarget) {
    WarnOfEffect("this function can process type 2,need target gameobject");
  }
}

void EffectInstanceManager::HandleEffect(int32_t dataId, engine::SceneObject& target) {
  const EffectData* row = ActorEffectData::Instance().GetData(dataId);
  // The other types go on to the overload for a position, so a Line row is drawn to where the
  // target stands now and its far end does not follow the target.
  if (row != nullptr && row->type == EffectData::Type::OnTarget) {
    PlayOnTarget(*row, target);
  } else {
    HandleEffect(dataId, target.Place().Position());
  }
}

void EffectInstanceManager::HandleTriggeredEffect(int32_t dataId) {
  const EffectData* row = ActorEffectData::Instance().GetData(dataId);
  // This asks the renderer directly instead of using FindOwnPoint, so a clip that names a missing
  // point is passed over without a warning.
  engine::Transform* point =
      row ? render.GetAttachPoint(ActorRenderer::GetAttachType(row->attachPoint)) : nullptr;
  if (point == nullptr || row->type != EffectData::Type::OnActor) {
    return;
  }
  // The position is read now, at the moment the clip calls for it, because the actor may have
  // moved by the time the effect is made.
  Play(*row, row->attach != 0 ? point : nullptr,
       [row, position = point->Position()](IVisualEffect& effect, EffectInstanceManager& manager) {
         const engine::SceneObject& actor = manager.render.Object();
         Utils::SetParticleScaleAndLayer(*effect.AttachedObject(), actor.Place().LocalScale().x,
                                         actor.Layer());
         if (row->attach != 0) {
           manager.AddInstance(row->id, effect);
         } else {
           effect.AttachedObject()->Place().SetPosition(position);
         }
       });
}

engine::Transform* EffectInstanceManager::FindOwnPoint(const EffectData& row) const {
  const AttachPointType type = ActorRenderer::GetAttachType(row.attachPoint);
  engine::Transform* point = render.GetAttachPoint(type);
  if (point == nullptr) {
    WarnOfEffect("game object {0} can not find attach point {1}", render.Object().Name(), NameOf(type));
  }
  return point;
}

void EffectInstanceManager::PlayAt(const EffectData& row, engine::Vector3 position) {
  Play(row, nullptr,
       [position](IVisualEffect& effect, auto&) { effect.AttachedObject()->Place().SetPosition(position); });
}

void EffectInstanceManager::PlayLine(const EffectData& row, engine::Transform& start, engine::Vector3 end) {
  Play(row, &start, [id = row.id, from = start.Position(), end](IVisualEffect& effect, auto& manager) {
    engine::SceneObject& object = *effect.AttachedObject();
    for (engine::LineRenderer* line : object.GetAllInChildren<engine::LineRenderer>()) {
      // The line gets exactly two points, the start first. LineEffectUpdater relies on that order:
      // it moves the front point and leaves the end alone.
      line->points = {from, end};
    }
    // A pooled object may still have the updater from an earlier use, and a second one would do
    // the same work twice.
    object.GetOrAdd<LineEffectUpdater>();
    manager.AddInstance(id, effect);
  });
}

void EffectInstanceManager::PlayOnTarget(const EffectData& row, engine::SceneObject& target) {
  if (row.attach == 0) {
    PlayAt(row, target.Place().Position());
    return;
  }
  const AttachPointType type = ActorRenderer::GetAttachType(row.attachPoint);
  const Ref<ActorRenderer> bearer = target.Get<ActorRenderer>();
  engine::Transform* point = bearer ? bearer->GetAttachPoint(type) : nullptr;
  if (point == nullptr) {
    WarnOfEffect("target game object {0} not have point {1}", target.Name(), NameOf(type));
  }
  // Without the point, the effect hangs on the target's own transform. It is recorded with the
  // target's manager and not with this one, so it ends with the target's effects rather than with
  // those of the actor that caused it.
  Play(row, point ? point : &target.Place(), [id = row.id, bearer](IVisualEffect& effect, auto&) {
    if (bearer) {
      bearer->EffectManager().AddInstance(id, effect);
    }
  });
}

void EffectInstanceManager::Play(const EffectData& row, engine::Transform* parent, Placement place) {
  if (row.effect.empty()) {
    return;
  }
  // The callback may run after the actor has gone, so it holds a Ref to the renderer and not this
  // manager. The row is held by reference, so the table must keep it in place until then.
  const auto start = [&row, owner = Ref(&render), place = std::move(place)](bool isMade,
                                                                            IVisualEffect* effect) {
    if (!isMade) {
      return;
    }
    // The actor went or was unbound while the effect was being made, so the effect is given back
    // at once instead of playing for nobody.
    if (!owner || !owner->IsBound()) {
      VisualEffectManager::Instance().Destroy(effect);
      return;
    }
    effect->SetPlaySpeed(owner->Scene().TimeScale());
    // The placement runs before autoplay is switched on, so the position, the scale and the points
    // of a line are set by then.
    place(*effect, owner->EffectManager());
    effect->SetAutoPlay(true);
    // An effect with a life time of 2 gets a duration of 2 seconds and deletes itself. One with -1
    // gets neither setting and plays until somebody ends it.
    if (!row.IsEndless()) {
      effect->SetDuration(row.lifeTime);
      effect->SetAutoDelete(true);
    }
  };
  VisualEffectManager::Instance().Create(ActorResourceUtils::GetBattleEffectPath(row.effect),
                                         PoolUsage::BATTLE, parent, start, true);
}

void EffectInstanceManager::AddInstance(int32_t id, IVisualEffect& effect) {
  // Dropping the dead records at each addition keeps the list from growing with every effect the
  // actor has ever played.
  std::erase_if(allInstance, [](const Instance& instance) { return !instance.IsLive(); });
  // Only a VisualEffect has the use number that IsLive compares, so an effect of another kind is
  // not recorded.
  if (auto* pooled = dynamic_cast<VisualEffect*>(&effect)) {
    allInstance.push_back({id, pooled, pooled->Use()});
  }
}

void EffectInstanceManager::DeleteInstance(int32_t id) {
  const EffectData* row = ActorEffectData::Instance().GetData(id);
  for (const Instance& instance : allInstance) {
    if (row == nullptr || instance.id != id || !instance.IsLive()) {
      continue;
    }
    auto* animator = instance.effect->Object().GetInChildren<engine::Animator>();
    // Such a line is not destroyed here, so that its closing animation can be seen. Its record is
    // still dropped below.
    if (row->type == EffectData::Type::Line && animator != nullptr) {
      animator->CrossFade("destroy", 0.1f);
    } else {
      VisualEffectManager::Instance().Destroy(instance.effect.Get());
    }
  }
  std::erase_if(allInstance, [id](const Instance& instance) { return instance.id == id; });
}

void EffectInstanceManager::Release() {
  // The list is emptied before the first effect is destroyed, so a call back into this manager
  // during the loop can't change what is being walked.
  for (const Instance& instance : std::exchange(allInstance, {})) {
    if (instance.IsLive()) {
      VisualEffectManager::Instance().Destroy(instance.effect.Get());
    }
  }
}

void LineEffectUpdater::OnAwake() {
  // The lines are collected once, so one that is added to the object later does not follow the
  // carrier.
  const auto lines = Object().GetAllInChildren<engine::LineRenderer>();
  allLines.assign(lines.begin(), lines.end());
}

void LineEffectUpdater::OnFrame() {
  const engine::Transform* carrier = Place().Parent();
  for (const auto& line : allLines) {
    if (carrier != nullptr && line && !line->points.empty()) {
      // The parent is asked for anew in each frame, because a pooled effect can come back below
      // another attach point.
      line->points.front() = carrier->Position();
    }
  }
}
