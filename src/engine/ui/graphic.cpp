// Keeps the triangles of widgets up to date.
#include "engine/ui/graphic.h"

#include <algorithm>
#include <utility>

#include "engine/frame.h"
#include "engine/log.h"
#include "engine/scene/component_type.h"
#include "engine/scene/transform.h"
#include "engine/ui/canvas.h"
#include "engine/ui/layout.h"

namespace engine {

// Widgets that change are marked and put into a queue once, and before drawing the queue has their
// triangles made. Mesh does the work: it fills the triangles anew if they are marked or the size
// has changed, lets the effects on the object alter them, and applies the tint. Whoever calls Mesh
// earlier gets the same result, and the queue then finds nothing left to do.
REGISTER_COMPONENT(Graphic);

/// Widgets whose triangles are out of date. They are made in one go before the frame is drawn.
struct GraphicQueue {
  static std::vector<Ref<Graphic>>& Waiting() {
    static std::vector<Ref<Graphic>> waiting;
    return waiting;
  }

  static void Fill() {
    // Making a text can move the glyphs of others, which then have to be made again.
    for (int round = 0; round < 8 && !Waiting().empty(); ++round) {
      // The list is taken out whole, so widgets that are queued meanwhile wait for the next round.
      // After eight rounds the rest stays for the next frame.
      for (const Ref<Graphic>& graphic : std::exchange(Waiting(), {})) {
        if (!graphic) {
          continue;
        }
        // Cleared before the mesh is made, or the widget couldn't be queued again by what happens
        // meanwhile.
        graphic->_isQueued = false;
        if (graphic->IsActiveAndEnabled()) {
          Guarded("Graphic.FillMesh", [&] { graphic->Mesh(); });
        }
      }
    }
  }
};

namespace {
const FrameTask fillMeshes(Phase::Meshes, &GraphicQueue::Fill);
}

void Graphic::SetColor(Color color) {
  if (!(_color == color)) {
    _color = color;
    SetVerticesDirty();
  }
}

void Graphic::SetTint(Color tint) {
  if (!(_tint == tint)) {
    _tint = tint;
    // Only marked and not queued: the next call of Mesh applies the tint.
    _isMeshDirty = true;
  }
}

void Graphic::SetMaterial(std::shared_ptr<Material> material) {
  if (_material != material) {
    _material = std::move(material);
    SetMaterialDirty();
  }
}

std::shared_ptr<Texture> Graphic::MainTexture() const {
  return nullptr;
}

void Graphic::SetAllDirty() {
  SetLayoutDirty();
  SetVerticesDirty();
  SetMaterialDirty();
}

void Graphic::SetVerticesDirty() {
  _isMeshDirty = true;
  Enqueue();
}

void Graphic::Enqueue() {
  if (!_isQueued && IsActiveAndEnabled()) {
    _isQueued = true;
    GraphicQueue::Waiting().emplace_back(this);
  }
}

void Graphic::SetLayoutDirty() {
  if (IsActiveAndEnabled()) {
    Layout::MarkForRebuild(Rectangle());
  }
}

RectTransform& Graphic::Rectangle() const {
  return static_cast<RectTransform&>(Place());
}

Canvas* Graphic::GetCanvas() const {
  // The search upwards is repeated only after the structure has changed, which is why enabling,
  // disabling and a new parent all mark it.
  if (_canvasRevision != StructureRevision()) {
    _canvasRevision = StructureRevision();
    _canvas = Canvas::Around(Object());
  }
  return _canvas;
}

float Graphic::PixelsPerUnit() const {
  const Canvas* canvas = GetCanvas();
  return canvas ? canvas->ScaleFactor() : 1;
}

bool Graphic::Contains(const Vector2& point) const {
  return Rectangle().GetRect().Contains(point);
}

const MeshBuilder& Graphic::Mesh() {
  const Vector2 size = Rectangle().Size();
  if (_isMeshDirty || _filledSize != size) {
    // Cleared before filling, so that a mark set during FillMesh isn't lost.
    _isMeshDirty = false;
    _filledSize = size;
    _mesh.Clear();
    FillMesh(_mesh);
    for (const auto& component : Object().Components()) {
      if (auto* effect = component->IsActiveAndEnabled() ? As<MeshEffect>(*component) : nullptr) {
        effect->ModifyMesh(_mesh);
      }
    }
    // Comes after the effects, so the vertices that they add are tinted too. White is a factor of
    // one and is skipped.
    if (!(_tint == Color::White())) {
      for (Vertex& vertex : _mesh.Vertices()) {
        vertex.color = Color(vertex.color) * _tint;
      }
    }
  }
  return _mesh;
}

void Graphic::FillMesh(MeshBuilder& mesh) {
  const Rect rect = Rectangle().GetRect();
  mesh.AddQuad(rect.Min(), rect.Max(), _color, {0, 0}, {1, 1});
}

void Graphic::OnEnable() {
  MarkStructureChanged();
  SetLayoutDirty();
  Enqueue();  // it may still have the triangles from before
}

void Graphic::OnDisable() {
  MarkStructureChanged();
  Layout::MarkForRebuild(Rectangle());
}

void Graphic::OnRectChanged() {
  // Nothing is marked here: Mesh compares the size itself, so a widget that merely moved keeps its
  // triangles.
  Enqueue();
}

void Graphic::OnParentChanged() {
  MarkStructureChanged();
  SetLayoutDirty();
}

void Graphic::Describe(ComponentDescription<Graphic>& type) {
  type.Property("color", &Graphic::GetColor, &Graphic::SetColor);
  type.Property("material", &Graphic::GetMaterial, &Graphic::SetMaterial);
  type.Field("raycastTarget", &Graphic::raycastTarget);
  type.Field("maskable", &Graphic::maskable);
}

void MeshEffect::OnEnable() {
  if (auto* graphic = Get<Graphic>()) {
    graphic->SetVerticesDirty();
  }
}

void MeshEffect::OnDisable() {
  // The same step serves both ways: the triangles have to be made again without the effect.
  OnEnable();
}

}  // namespace engine
