/*
 * Draws many soldiers as a few meshes. Add takes over each soldier's sprite and sorts his place
 * into a rank of his kind; Draw copies the picture of the kind's first soldier to all places and
 * adds one item for each rank. The meshes are built again only when that picture or the places
 * change. Dismiss gives the soldiers their own drawing back.
 */
#include "game/features/march/units/squad_renderer.h"

#include "engine/scene/component_type.h"
#include "engine/scene/transform.h"

using engine::Vector3;

REGISTER_COMPONENT(SquadRenderer);

void SquadRenderer::Add(std::string_view kind, Brimwork::SpriteActor& soldier) {
  auto* sprite = soldier.Get<engine::SpriteRenderer>();
  if (sprite == nullptr) {
    return;
  }
  auto own = std::ranges::find(_kinds, kind, &Kind::name);
  if (own == _kinds.end()) {
    own = _kinds.insert(own, {.name = std::string(kind), .first = sprite, .item = {}, .ranks = {}});
  } else {
    // Only the first of a kind goes on playing, and the rest show his picture, so they all move in
    // step.
    soldier.SetEnabled(false);
  }
  AddPlace(*own, soldier.Place().Position() - Place().Position());
  sprite->SetEnabled(false);
  _soldiers.emplace_back(&soldier);
}

void SquadRenderer::AddPlace(Kind& kind, Vector3 place) {
  constexpr float FarthestNeighbour = 3;
  // Only the place added last is compared, so the order of the calls matters. Places at 0, 2 and 4
  // on a line form one rank, and one at 9 begins the next.
  if (kind.ranks.empty() || glm::distance(kind.ranks.back().places.back(), place) > FarthestNeighbour) {
    kind.ranks.emplace_back();
  }
  kind.ranks.back().places.push_back(place);
  kind.item = {};  // to be made again
}

void SquadRenderer::Fill(Rank& rank, const engine::DrawItem& soldier) {
  const glm::mat3 turn(soldier.matrix);  // he faces the camera, which looks along his z axis
  // The farthest come first, so that nearer soldiers are painted over them.
  std::ranges::sort(rank.places, std::greater(), [&](Vector3 place) { return glm::dot(place, turn[2]); });
  rank.middle = (rank.places.front() + rank.places.back()) / 2.0F;
  rank.mesh.Clear();
  for (const Vector3& place : rank.places) {
    const int first = rank.mesh.VertexCount();
    for (const engine::Vertex& vertex : soldier.vertices) {
      rank.mesh.AddVertex(turn * vertex.position + place, vertex.color, vertex.uv0);
    }
    for (size_t i = 0; i + 2 < soldier.indices.size(); i += 3) {
      // Each copy's indices start after the vertices before it: with 4 vertices to a soldier,
      // index 2 of the second one becomes 6.
      const auto corner = [&](size_t at) { return first + static_cast<int>(soldier.indices[i + at]); };
      rank.mesh.AddTriangle(corner(0), corner(1), corner(2));
    }
  }
}

void SquadRenderer::Dismiss() {
  _kinds.clear();
  for (const Ref<Brimwork::SpriteActor>& soldier : std::exchange(_soldiers, {})) {
    if (soldier) {
      // They may serve elsewhere afterwards, so both the actor and its sprite are switched on
      // again.
      soldier->SetEnabled(true);
      soldier->Get<engine::SpriteRenderer>()->SetEnabled(true);
    }
  }
}

void SquadRenderer::Draw(engine::DrawList& list) {
  const Vector3 ownPlace = Place().Position();
  for (Kind& kind : _kinds) {
    engine::SpriteRenderer* first = kind.first.Get();
    if (first == nullptr) {
      continue;
    }
    if (kind.item.indices.empty() || first->HasChanged()) {
      static engine::DrawList shown;  // it keeps its memory
      shown.Clear();
      first->Draw(shown);
      kind.item = shown.Items().empty() ? engine::DrawItem() : shown.Items().front();
      for (Rank& rank : kind.ranks) {
        Fill(rank, kind.item);
      }
    }
    engine::DrawItem item = kind.item;
    // The turn is already in the meshes, so the matrix only moves them.
    item.matrix = glm::translate(engine::Matrix(1), ownPlace);
    for (const Rank& rank : kind.ranks) {
      item.sortPoint = ownPlace + rank.middle;
      // A rank is hidden or shown as a whole, by its middle.
      if (wall && wall->DistanceTo(item.sortPoint) < 0) {
        continue;
      }
      item.vertices = rank.mesh.Vertices();
      item.indices = rank.mesh.Indices();
      list.Add(item);
    }
  }
}
