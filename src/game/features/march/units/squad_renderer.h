// SquadRenderer: draws the soldiers of a march, which keep their places in it and walk in step. So in most
// frames only the squad's own place is new.
#pragma once

#include <vector>

#include "framework/core/animation/sprite_actor.h"

class SquadRenderer final : public engine::Component, public engine::Drawable {
 public:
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
  struct Kind {
    std::string name;
    Ref<engine::SpriteRenderer> first;
    engine::DrawItem item;                // what he shows
    std::vector<engine::Vector3> places;  // of all soldiers of the kind, from the squad's own place
  };

  std::vector<Kind> _kinds;
  std::vector<Ref<Brimwork::SpriteActor>> _soldiers;
};
