// Effects, sounds and events of animations.
#include "game/features/dungeon_run/actions/game_vfx_helper.h"

#include <boost/algorithm/string.hpp>

#include "framework/assets/visual_effect.h"
#include "framework/core/sound_manager.h"
#include "game/base/common_constant.h"
#include "game/features/dungeon_run/actions/game_event_receiver.h"
#include "util/skeleton/share_skeleton.h"

// Carries out a record's actions for a figure: it creates and places an effect, starts a sound or
// raises an event. It also finds objects by path and turns vectors into JSON lists and back.
// GameEventReceiver::OnAnimation runs the Process methods; as an effect may arrive after that call
// has ended, its callback works on copies of the record and of the attach point's place.
void GameVFXHelper::PlayVisualEffect(const std::string& uri, Delegate<void(SimpleVisualEffect&)> onLoad) {
  VisualEffectManager::Instance().Create(
      uri, PoolUsage::DUNGEON, nullptr,
      [onLoad](bool success, IVisualEffect* effect) {
        if (auto* simple = dynamic_cast<SimpleVisualEffect*>(effect); success && simple != nullptr) {
          onLoad(*simple);
        }
      },
      true);
}

engine::Transform* GameVFXHelper::GetChildByXPath(engine::Transform& root, std::string_view xpath) {
  return xpath.empty() ? &root : root.Find(xpath);
}

Json GameVFXHelper::EncodeVector3(engine::Vector3 value) {
  return Json::Array({value.x, value.y, value.z});
}

engine::Vector3 GameVFXHelper::DecodeVector3(const Json& orgData) {
  return {orgData[0].AsDouble(), orgData[1].AsDouble(), orgData[2].AsDouble()};
}

// Climbs from the leaf and puts each name in front. For a hand under an arm under the root, an
// empty `lastPath` grows to "hand/" and "arm/hand/", and the trim leaves "arm/hand". The root's
// own name is left out, as GetChildByXPath starts below it.
std::string GameVFXHelper::GenerateXPath(const engine::Transform* leaf, const engine::Transform* root,
                                         std::string lastPath) {
  constexpr int MostNames = 128;
  for (int names = 0; leaf != nullptr && root != nullptr; ++names) {
    if (leaf == root) {
      boost::trim_if(lastPath, [](char letter) { return letter == '/'; });
      return lastPath;
    }
    // Bounds the climb. The comparison with the root comes first, so a root exactly 128 levels up
    // is still found.
    if (names == MostNames) {
      return "Run out of max loops!";
    }
    lastPath = leaf->Object().Name() + "/" + lastPath;
    leaf = leaf->Parent();
  }
  return "Root may not be ancestor of leaf!";
}

void GameActionVfx::Process(GameEventReceiver& receiver, const void*) const {
  const Ref<engine::Transform> point = GameVFXHelper::GetChildByXPath(receiver.Place(), XPath);
  // Taken when the clip calls, so an effect that loads slowly still starts where the point was at
  // that moment.
  const engine::Vector3 place = point ? point->Position() : engine::Vector3(0);
  const engine::Quaternion facing = point ? point->Rotation() : engine::noRotation;
  GameVFXHelper::PlayVisualEffect(URI, [record = *this, point, place, facing](SimpleVisualEffect& effect) {
    engine::Transform& transform = effect.Place();
    // The parent comes first, because the local values set below are relative to it.
    transform.SetParent(record.UseRootAsParent ? nullptr : point.Get());
    transform.SetLocalScale(record.Scale);
    if (record.UseAttachPointPosition) {
      transform.SetPosition(place);
    } else {
      transform.SetLocalPosition(record.Position);
    }
    if (record.UseAttachPointRotation) {
      transform.SetRotation(facing);
    } else {
      transform.SetLocalEulerAngles(record.Rotation);
    }
  });
}

void GameActionSfx::Process(GameEventReceiver&, const void*) const {
  // Keeps what follows the last slash: "sfx/bite" gives "bite". Without a slash, npos + 1 wraps to
  // 0 and the whole name stays.
  SoundManager::Instance().Create(URI.substr(URI.find_last_of("/\\") + 1), nullptr);
}

void GameActionEvent::Process(GameEventReceiver& receiver, const void* userData) const {
  GameCustomEvent event;
  event.eventType = eventType;
  event.receiver = &receiver;
  event.userData = userData;
  RaiseEvent(event);
}
