// Behaviours for development scenes that try one mechanism by hand.
#pragma once

#include <string>
#include <vector>

#include "engine/scene/component.h"
#include "util/pathfinding/way_point_finder.h"
#include "util/skeleton/share_skeleton.h"

/// Searches a way to a target and walks it.
class TestCase1 : public engine::Component {
 public:
  std::string graphTag;
  Ref<WayPointFinder> finder;
  Ref<engine::Transform> target;

  void RunSearch();
  void RunWalk();
  const std::vector<engine::Vector3>& Result() const { return _result; }

  void OnEnable() override;
  static void Describe(engine::ComponentDescription<TestCase1>& type);

 private:
  std::vector<engine::Vector3> _result;
};

/// Puts a part on a figure at the press of a button.
class TestShareSkeleton : public engine::Component {
 public:
  void OnEnable() override;
  static void Describe(engine::ComponentDescription<TestShareSkeleton>& type);

 private:
  Ref<CharacterCustomization> _skinnedMeshPart;
  Ref<engine::Transform> _rootTarget;
};
