// The steps of cut scenes. Rooms are the cut scene's `RoomIndex`; -1 stands for the one in which the squad
// is.
#pragma once

#include "game/features/dungeon/exploration/cut_scene.h"

namespace cut_scene {

/// Waits.
class Delay : public CutSceneBaseNode {
 public:
  using CutSceneBaseNode::CutSceneBaseNode;
  float DeltaTime = 0;

  void Start() override;
  void Update() override;

 private:
  float _startTime = 0;
};

/// Glides to the room, and stays there for a while.
class MoveCamera : public CutSceneBaseNode {
 public:
  using CutSceneBaseNode::CutSceneBaseNode;
  float DeltaTime = 0;
  float KeepTime = 0;

  void Start() override;
  void Update() override;
  void End() override;

 private:
  float _startTime = 0;
  engine::Vector3 _targetPos{0};
  engine::Vector3 _startPos{0};
};

/// A step that is done as soon as it begins.
class Instant : public CutSceneBaseNode {
 public:
  using CutSceneBaseNode::CutSceneBaseNode;
  void Start() final {
    Act();
    _isEnd = true;
  }

 protected:
  virtual void Act() = 0;
};

class ClearFog final : public Instant {
 public:
  using Instant::Instant;

 protected:
  void Act() override;
};

/// Takes the barriers of the room's doors away.
class CutNodeCloseDoor final : public Instant {
 public:
  using Instant::Instant;

 protected:
  void Act() override;
};

/// Shows the room on the map.
class CutNodeOpenRoom final : public Instant {
 public:
  using Instant::Instant;

 protected:
  void Act() override;
};

class DisplayHighLightOnMinimap final : public Instant {
 public:
  using Instant::Instant;

 protected:
  void Act() override;
};

/// Makes the entrance the cut scene's room.
class FindEntranceRoom final : public Instant {
 public:
  using Instant::Instant;

 protected:
  void Act() override;
};

/// Makes the room with the way down the cut scene's room.
class FindNextRoom final : public Instant {
 public:
  using Instant::Instant;

 protected:
  void Act() override;
};

/// Opens or shuts the way between the floors in the room.
class PlayOpenAnim final : public Instant {
 public:
  using Instant::Instant;

 protected:
  void Act() override;
};

/// Waits for the first beast's model.
class WaitBeastCreate final : public CutSceneBaseNode {
 public:
  using CutSceneBaseNode::CutSceneBaseNode;
  void Start() override {}
  bool IsEnd() const override;
};

/// Walks somewhere, for five seconds at most.
class Walk : public CutSceneBaseNode {
 public:
  using CutSceneBaseNode::CutSceneBaseNode;
  void Start() override;
  void Update() override;

 protected:
  int32_t Room() const;
  virtual engine::Vector3 Target() = 0;
  virtual void OnArrived() {}
  /// One cell before a place, seen from the squad.
  engine::Vector3 StopBefore(engine::Vector3 target) const;

 private:
  float _startTime = 0;
};

class BackToDoor final : public Walk {
 public:
  using Walk::Walk;

 protected:
  engine::Vector3 Target() override;
};

class MoveToRoomCenter final : public Walk {
 public:
  using Walk::Walk;

 protected:
  engine::Vector3 Target() override;
};

/// A step towards the room's middle, and a look at it.
class RotateToDoor final : public Walk {
 public:
  using Walk::Walk;

 protected:
  engine::Vector3 Target() override;
  void OnArrived() override;

 private:
  engine::Vector3 _targetPos{0};
};

}  // namespace cut_scene
