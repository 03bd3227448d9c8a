// What fills a march's formation: an army that walks or fights, or a single figure.
#pragma once

#include "game/features/march/march_utils.h"
#include "game/features/march/units/formation_generator.h"
#include "game/features/march/units/march_formation.h"

namespace Brimwork {
class SpriteActor;
}

class MoveMarchFormation : public MarchFormation {
 public:
  MoveMarchFormation(const MarchLocalCache& way, bool isReturning, int action)
      : _way(way), _isReturning(isReturning), _action(action) {}
  void Update() override;

 protected:
  void OnMarchFormationRootCreated() override { _formationGenerator.Generate(MakeOrder()); }
  void ReleaseFigures() override { _formationGenerator.Release(); }
  FormationGenerator::Order MakeOrder() const;

  FormationGenerator _formationGenerator;

 private:
  engine::Vector3 Home() const { return _isReturning ? _way.endPosition : _way.startPosition; }

  MarchLocalCache _way;
  bool _isReturning;
  int _action;
};

/// Its figures spread round the target and strike at it.
class AttackMarchFormation : public MoveMarchFormation {
 public:
  AttackMarchFormation(const MarchLocalCache& way, int action) : MoveMarchFormation(way, false, action) {}

 private:
  void OnMarchFormationRootCreated() override;
};

class SoloMarchFormation : public MarchFormation {
 public:
  SoloMarchFormation(std::string name, engine::Vector3 direction)
      : _direction(direction), _name(std::move(name)) {}

 protected:
  virtual void OnAssetLoad(engine::SceneObject& figure) = 0;

  engine::Vector3 _direction;

 private:
  void OnMarchFormationRootCreated() override;
  void ReleaseFigures() override { _figure.Release(); }

  std::string _name;  // of the template
  MarchPool _figure;
};

/// A flip-book: a vehicle or a rebel.
class SoloMarchFormation2D : public SoloMarchFormation {
 public:
  /// With `loop` an action that ends is played again.
  SoloMarchFormation2D(std::string name, engine::Vector3 direction, int action, bool loop)
      : SoloMarchFormation(std::move(name), direction), _action(action), _loop(loop) {}

 private:
  void OnAssetLoad(engine::SceneObject& figure) override;
  void Tick();

  int _action;
  bool _loop;
  Ref<SpriteActor> _actor;
};

/// A model: the scout.
class SoloMarchFormation3D : public SoloMarchFormation {
 public:
  SoloMarchFormation3D(std::string name, engine::Vector3 direction, std::string trigger)
      : SoloMarchFormation(std::move(name), direction), _trigger(std::move(trigger)) {}

 private:
  void OnAssetLoad(engine::SceneObject& figure) override;

  std::string _trigger;
};
