// The tables of what is seen and heard when skills are used: effects, sounds and projectiles.
#pragma once

#include <cstdint>
#include <string>

#include "engine/render/color.h"
#include "game/features/battle/row_table.h"

/// Channels from 0 to 1.
struct ColorData {
  float R = 0;
  float G = 0;
  float B = 0;

  engine::Color ToColor() const { return {R, G, B}; }
  void ReadJson(const Json& token);
};

struct EffectData {
  enum class Type : int32_t { OnActor = 0, Line = 1, OnTarget = 2 };

  int32_t id = 0;
  std::string desc;
  std::string effect;  // its template
  std::string attachPoint;
  float lifeTime = 0;  // seconds; -1: until it is ended
  Type type = Type::OnActor;
  std::string targetPoint;
  int32_t attach = 0;  // not 0: it follows its attach point

  bool IsEndless() const { return lifeTime == -1; }
  void ReadJson(const Json& token);
};

struct SoundData {
  int32_t dataId = 0;
  std::string sound;
  int32_t max = 0;     // no further one starts while more than so many sound; 0: no limit
  float minDelta = 0;  // the longest of the random gaps between two

  void ReadJson(const Json& token);
};

struct ProjectileData {
  enum class FlyMode : int32_t { Parabola = 0, Line = 1, AutoPlane = 2 };

  int32_t dataId = 0;
  std::string name;
  std::string prefab;
  float radius = 0;
  float flyHeight = 5;
  float flyTime = 0;  // 0 or less: it follows from flySpeed
  FlyMode flyMode = FlyMode::Parabola;
  float flySpeed = 30;
  std::string effect;  // travels with it
  std::string explodeEffect;
  int32_t explodeSound = 0;
  int32_t cameraShakeMode = 0;
  int32_t CameraFocus = 0;
  int32_t CameraPriority = 0;
  float CameraSpeed = 0;
  int32_t AutoTarget = 0;      // 1: it flies to the nearest troop, whatever it was aimed at
  int32_t AutoTargetType = 0;  // 0 of its own side, 1 of the other

  void ReadJson(const Json& token);
};

class ActorEffectData : public RowTable<ActorEffectData, EffectData, &EffectData::id> {
 public:
  ActorEffectData() : RowTable("TextAsset/_Static/Battle/EffectParam", TableLoading::UntilItHasRows) {}
};

class ActorSoundData : public RowTable<ActorSoundData, SoundData, &SoundData::dataId> {
 public:
  ActorSoundData() : RowTable("TextAsset/_Static/Battle/SoundParam", TableLoading::UntilItHasRows) {}
};

class ProjectileTypeData : public RowTable<ProjectileTypeData, ProjectileData, &ProjectileData::dataId> {
 public:
  ProjectileTypeData() : RowTable("TextAsset/_Static/Battle/ProjectileData") {}

  const ProjectileData* GetProjectileData(int32_t id) { return GetData(id); }
};
