// Reads the rows of effects, sounds and projectiles.
#include "game/features/battle/effects/effect_data.h"

// Fills one row of a battle table from its JSON token, with one READ_MEMBER for each field. A
// field added to a struct in the header keeps its default until it is listed here too. The
// defaults matter for projectiles, whose flyHeight starts at 5 and flySpeed at 30.
void ColorData::ReadJson(const Json& token) {
  READ_MEMBER(R);
  READ_MEMBER(G);
  READ_MEMBER(B);
}

void EffectData::ReadJson(const Json& token) {
  READ_MEMBER(id);
  READ_MEMBER(desc);
  READ_MEMBER(effect);
  READ_MEMBER(attachPoint);
  READ_MEMBER(lifeTime);
  READ_MEMBER(type);
  READ_MEMBER(targetPoint);
  READ_MEMBER(attach);
}

void SoundData::ReadJson(const Json& token) {
  READ_MEMBER(dataId);
  READ_MEMBER(sound);
  READ_MEMBER(max);
  READ_MEMBER(minDelta);
}

void ProjectileData::ReadJson(const Json& token) {
  READ_MEMBER(dataId);
  READ_MEMBER(name);
  READ_MEMBER(prefab);
  READ_MEMBER(radius);
  READ_MEMBER(flyHeight);
  READ_MEMBER(flyTime);
  READ_MEMBER(flyMode);
  READ_MEMBER(flySpeed);
  READ_MEMBER(effect);
  READ_MEMBER(explodeEffect);
  READ_MEMBER(explodeSound);
  READ_MEMBER(cameraShakeMode);
  READ_MEMBER(CameraFocus);
  READ_MEMBER(CameraPriority);
  READ_MEMBER(CameraSpeed);
  READ_MEMBER(AutoTarget);
  READ_MEMBER(AutoTargetType);
}
