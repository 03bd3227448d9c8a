// A squad shows what its soldiers would show by themselves.
#include "game/features/march/units/squad_renderer.h"

#include <gtest/gtest.h>

#include "engine/scene/transform.h"

using Brimwork::SpriteActor;
using engine::SceneObject;
using engine::SpriteRenderer;
using engine::Vector3;

namespace {

/// The first corner of each sprite in the scene, and what it shows of the texture.
template <class... Drawables>
std::vector<std::pair<Vector3, float>> Drawn(Drawables&... drawables) {
  engine::DrawList list;
  (drawables.Draw(list), ...);
  std::vector<std::pair<Vector3, float>> corners;
  for (const engine::DrawItem& item : list.Items()) {
    // A sprite has four vertices, so every fourth one starts the next sprite. The item's matrix
    // brings it into the scene, which makes squads and single renderers comparable whatever they
    // were batched with.
    for (size_t first = 0; first < item.vertices.size(); first += 4) {
      const engine::Vertex& vertex = item.vertices[first];
      corners.emplace_back(item.matrix * engine::Vector4(vertex.position, 1), vertex.uv0.x);
    }
  }
  return corners;
}

}  // namespace

TEST(SquadRenderer, DrawsSoldiersWhereTheyWouldDrawThemselves) {
  const auto texture = std::make_shared<engine::Texture>(4, 4);
  const auto step = std::make_shared<engine::Sprite>(texture, engine::Rect{0, 0, 2, 4});
  const auto nextStep = std::make_shared<engine::Sprite>(texture, engine::Rect{2, 0, 2, 4});
  SceneObject& root = SceneObject::Create("squad");
  auto& squad = root.Add<SquadRenderer>();
  std::vector<SpriteRenderer*> sprites;
  for (const float x : {1.0F, 2.0F, 9.0F}) {
    SceneObject& soldier = SceneObject::Create("soldier");
    soldier.Place().SetParent(&root.Place());
    soldier.Place().SetLocalPosition({x, 0, x});
    sprites.push_back(&soldier.Add<SpriteRenderer>());
    sprites.back()->SetSprite(step);
    squad.Add("sniper", soldier.Add<SpriteActor>());
  }
  const auto before = Drawn(squad);
  // The soldiers at 1 and 2 are drawn with the farther one first, yet the one at 9 comes last, so
  // the order holds among neighbours and not for the whole squad.
  EXPECT_EQ(before, Drawn(*sprites[1], *sprites[0], *sprites[2])) << "of neighbours the farther one first";

  root.Place().SetPosition({5, 0, 3});
  // One soldier changes its sprite, and the squad shows the new step for all that were added under
  // the same name.
  sprites[0]->SetSprite(nextStep);
  const auto after = Drawn(squad);
  EXPECT_NE(after, before);
  sprites[1]->SetSprite(nextStep);  // they walk in step, so they were shown like that already
  sprites[2]->SetSprite(nextStep);
  EXPECT_EQ(after, Drawn(*sprites[1], *sprites[0], *sprites[2]));

  // The root moved by 5, so the soldiers stand at x 6, 7 and 14. The plane at x 10 hides the first
  // two.
  squad.wall = engine::Plane({1, 0, 0}, {10, 0, 0});
  EXPECT_EQ(Drawn(squad), Drawn(*sprites[2])) << "the others are still in their city";

  squad.Dismiss();
  EXPECT_TRUE(Drawn(squad).empty());
  // Once dismissed, the squad draws nothing, so the soldiers' own renderers and actors must be
  // running again or they would vanish.
  EXPECT_TRUE(sprites[1]->IsEnabled());
  EXPECT_TRUE(sprites[1]->Get<SpriteActor>()->IsEnabled());
  engine::UnloadScene();
}
