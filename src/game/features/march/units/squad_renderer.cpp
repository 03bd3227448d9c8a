#include "game/features/march/units/squad_renderer.h"

#include "engine/scene/component_type.h"
#include "engine/scene/transform.h"

REGISTER_COMPONENT(SquadRenderer);

void SquadRenderer::Add(std::string_view kind, Brimwork::SpriteActor& soldier) {
  auto* sprite = soldier.Get<engine::SpriteRenderer>();
  if (sprite == nullptr) {
    return;
  }
  auto own = std::ranges::find(_kinds, kind, &Kind::name);
  if (own == _kinds.end()) {
    own = _kinds.insert(own, {.name = std::string(kind), .first = sprite, .item = {}, .places = {}});
  } else {
    soldier.SetEnabled(false);
  }
  own->places.push_back(soldier.Place().Position() - Place().Position());
  sprite->SetEnabled(false);
  _soldiers.emplace_back(&soldier);
}

void SquadRenderer::Dismiss() {
  _kinds.clear();
  for (const Ref<Brimwork::SpriteActor>& soldier : std::exchange(_soldiers, {})) {
    if (soldier) {
      soldier->SetEnabled(true);
      soldier->Get<engine::SpriteRenderer>()->SetEnabled(true);
    }
  }
}

void SquadRenderer::Draw(engine::DrawList& list) {
  const engine::Vector3 ownPlace = Place().Position();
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
    }
    for (const engine::Vector3& place : kind.places) {
      kind.item.sortPoint = ownPlace + place;
      kind.item.matrix[3] = engine::Vector4(kind.item.sortPoint, 1);
      list.Add(kind.item);
    }
  }
}
