// SquadRenderer: draws the soldiers of a march, which keep their places in it and walk in step. So in most
// frames only the squad's own place is new, and those who walk side by side are drawn as one.
#pragma once

#include <optional>
#include <vector>

#include "engine/math/shapes.h"
#include "framework/core/animation/sprite_actor.h"

class SquadRenderer final : public engine::Component, public engine::Drawable {
 public:
  std::optional<engine::Plane> wall;  // who is behind it isn't drawn

  /// Draws a soldier in his own stead. All of a kind show what the first of them does. From then on the squad
  /// may move, but neither turn nor grow.
  void Add(std::string_view kind, Brimwork::SpriteActor& soldier);
  /// Lets all soldiers act and draw themselves again.
  void Dismiss();

  void Draw(engine::DrawList& list) override;
  void OnEnable() override { Show(); }
  void OnDisable() override { Hide(); }
  static void Describe(engine::ComponentDescription<SquadRenderer>&) {}

 private:
  /// Soldiers of a kind side by side. Places and triangles are seen from the squad's own place.
  struct Rank {
    std::vector<engine::Vector3> places;
    engine::Vector3 middle{0};
    engine::MeshBuilder mesh;
  };
  struct Kind {
    std::string name;
    Ref<engine::SpriteRenderer> first;
    engine::DrawItem item;  // what he shows
    std::vector<Rank> ranks;
  };

  static void AddPlace(Kind& kind, engine::Vector3 place);
  /// Puts copies of what the first soldier shows in all places of the rank.
  static void Fill(Rank& rank, const engine::DrawItem& soldier);

  std::vector<Kind> _kinds;
  std::vector<Ref<Brimwork::SpriteActor>> _soldiers;
};
