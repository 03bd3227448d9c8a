// Collects widgets for drawing and for touches.
#include "engine/ui/canvas.h"

#include <algorithm>
#include <limits>
#include <utility>

#include "engine/camera/camera.h"
#include "engine/frame.h"
#include "engine/scene/component_type.h"
#include "engine/screen.h"
#include "engine/ui/graphic.h"
#include "engine/ui/layout.h"

namespace engine {

// Turns the hierarchy below a canvas into flat lists of widgets, groups and clips, which both
// drawing and the search for touched widgets walk. Refresh has Collect rebuild the lists only
// after a change of structure, but works out fading and clipping anew each time. Entries name
// their group and clip by index, with -1 for none. Enabled canvases stand in CanvasList, whose
// layout pass fits them to the screen before it rebuilds marked layouts. A revision shared by all
// canvases tells when a remembered root has to be looked up again.
REGISTER_COMPONENT(Canvas);
REGISTER_COMPONENT(CanvasScaler);
REGISTER_COMPONENT(TouchRaycaster);
REGISTER_COMPONENT(CanvasGroup);
REGISTER_COMPONENT(Mask);

struct CanvasList {
  static std::vector<Canvas*>& Enabled() {
    static std::vector<Canvas*> canvases;
    return canvases;
  }

  // Canvases get their size first, since the layouts below them may depend on it.
  static void LayOut() {
    for (Canvas* canvas : Enabled()) {
      canvas->FitToScreen();
    }
    Layout::RebuildMarked();
  }
};

namespace {

constexpr float CameraDistance = 100;

/// Whether a mesh lies wholly beyond the clipping rectangle, as most rows of a long list do.
bool IsBeyond(const Rect& clip, const Matrix& place, std::span<const Vertex> vertices) {
  // Both corners start reversed, so that the first vertex sets them. The box is taken after the
  // transformation: a turned mesh may be kept though it lies outside, but none that reaches inside
  // is dropped.
  Vector2 low(std::numeric_limits<float>::max());
  Vector2 high = -low;
  for (const Vertex& vertex : vertices) {
    const Vector2 corner(place * Vector4(vertex.position, 1));
    low = glm::min(low, corner);
    high = glm::max(high, corner);
  }
  return low.x >= clip.XMax() || low.y >= clip.YMax() || high.x <= clip.XMin() || high.y <= clip.YMin();
}

uint32_t structureRevision = 0;
const FrameTask layoutPass(Phase::Layout, &CanvasList::LayOut);

}  // namespace

void CanvasPart::MarkStructureChanged() {
  ++structureRevision;
  Place().MarkStructureChanged();
}

uint32_t CanvasPart::StructureRevision() {
  // A rise in either count changes the sum, so Root needs to compare just one number.
  return structureRevision + Transform::HierarchyRevision();
}

bool Canvas::DrawsItself() {
  const bool drawsItself = _overrideSorting || IsRoot();
  // While a canvas is part of another, that one's Collect takes the marks of new structure. Its
  // own lists may be stale by the time it draws itself again, so they are given up here.
  _isCollected &= drawsItself;
  return drawsItself;
}

/// Its widgets may now belong to the canvas around it, or no longer.
void Canvas::OnRoleChanged() {
  MarkStructureChanged();
  _isCollected = false;
  // The change also concerns the lists of the canvas around, so the mark is set above this one
  // too.
  if (Transform* parent = Place().Parent()) {
    parent->MarkStructureChanged();
  }
}

void Canvas::OnEnable() {
  // Comes before FitToScreen, which asks for the root: the new revision makes the remembered one
  // invalid.
  OnRoleChanged();
  CanvasList::Enabled().push_back(this);
  FitToScreen();
  Show();
}

void Canvas::OnDisable() {
  OnRoleChanged();
  // The list holds plain pointers, so a canvas has to leave it before it goes away.
  std::erase(CanvasList::Enabled(), this);
  Hide();
}

void Canvas::SetOverrideSorting(bool isOverriding) {
  if (_overrideSorting != isOverriding) {
    _overrideSorting = isOverriding;
    // A disabled canvas needs no mark now; OnEnable sets it later.
    if (IsActiveAndEnabled()) {
      OnRoleChanged();
    }
  }
}

bool Canvas::IsPixelPerfect() const {
  const Transform* parent = Place().Parent();
  // The search starts at the parent, because from its own object an enabled canvas would find
  // itself and recurse forever.
  const Canvas* around = overridePixelPerfect || parent == nullptr ? nullptr : Around(parent->Object());
  return around ? around->IsPixelPerfect() : pixelPerfect;
}

float Canvas::ScaleFactor() const {
  return Root()._scaleFactor;
}

void Canvas::SetScaleFactor(float factor) {
  // The factor is a divisor in FitToScreen and ScreenToWorld, so it must stay above zero.
  // CanvasScaler calls this every late frame; without the test for equality, all graphics would
  // become dirty each time.
  if (factor <= 0 || factor == _scaleFactor) {
    return;
  }
  _scaleFactor = factor;
  FitToScreen();
  for (Graphic* graphic : Object().GetAllInChildren<Graphic>(true)) {
    graphic->SetAllDirty();  // texts are drawn in pixels
  }
}

const Canvas& Canvas::Root() const {
  if (_root != nullptr && _rootRevision == StructureRevision()) {
    return *_root;
  }
  const Canvas* root = this;
  for (const Transform* place = Place().Parent(); place != nullptr; place = place->Parent()) {
    const auto* canvas = place->Object().Get<Canvas>();
    // Goes on to the very top instead of stopping at the first find, so the outermost active
    // canvas wins.
    root = canvas && canvas->IsActiveAndEnabled() ? canvas : root;
  }
  _root = root;
  _rootRevision = StructureRevision();
  return *root;
}

Canvas* Canvas::Around(const SceneObject& object) {
  for (const Transform* place = &object.Place(); place != nullptr; place = place->Parent()) {
    auto* canvas = place->Object().Get<Canvas>();
    if (canvas && canvas->IsEnabled()) {
      return canvas;
    }
  }
  return nullptr;
}

/// A canvas at the top is as large as the screen, and its camera sees just that.
void Canvas::FitToScreen() {
  RectTransform* rect = RectOf(Object());
  if (rect == nullptr || !IsRoot()) {
    return;
  }
  // A screen of 1920 x 1080 pixels with a factor of 1.5 gives 1280 x 720 units.
  const Vector2 size = Vector2(Screen::Width(), Screen::Height()) / _scaleFactor;
  if (rect->Size() != size) {
    rect->SetSizeDelta(size);
  }
  if (camera) {
    const float scale = rect->LossyScale().y;
    camera->orthographic = true;
    // An orthographic size is half the height seen: 720 units at scale 1 give 360.
    camera->orthographicSize = size.y * scale / 2;
    // Dividing by the scale undoes what ToWorld multiplies, so the camera keeps its distance in
    // world units if depth is scaled like height.
    camera->Place().SetPosition(rect->ToWorld(Vector3(rect->GetRect().Center(), -CameraDistance / scale)));
  }
}

Vector3 Canvas::ScreenToWorld(const Vector2& screen) const {
  const Canvas& root = Root();
  const auto& rect = static_cast<const RectTransform&>(root.Place());
  // Pixels count from the rectangle's lowest corner: with a factor of 2, pixel 200 lies 100 units
  // from it. The root must have a RectTransform, for the cast doesn't check. WorldToScreen is the
  // exact reverse.
  return rect.ToWorld(Vector3(rect.GetRect().Min() + screen / root._scaleFactor, 0));
}

Vector2 Canvas::WorldToScreen(const Vector3& world) const {
  const Canvas& root = Root();
  const auto& rect = static_cast<const RectTransform&>(root.Place());
  return (Vector2(rect.ToLocal(world)) - rect.GetRect().Min()) * root._scaleFactor;
}

Vector2 Canvas::ScreenToLocal(const Transform& place, const Vector2& screen) {
  const Canvas* canvas = Around(place.Object());
  return canvas ? Vector2(place.ToLocal(canvas->ScreenToWorld(screen))) : screen;
}

/// Brings the list of widgets, and what fades or cuts them off, up to date.
void Canvas::Refresh() {
  if (!_isCollected || Place().HasNewStructure()) {
    _isCollected = true;
    _entries.clear();
    _groups.clear();
    _clips.clear();
    // Starts without group and clip, so groups and masks above a canvas that draws itself have no
    // effect on it.
    Collect(Place(), -1, -1, false);
  }
  // Collect adds parents before their children, so one pass forward finds each parent finished:
  // 0.5 within 0.5 gives 0.25. The clips below rely on the same order.
  for (Group& group : _groups) {
    group.alpha =
        group.group->alpha * (group.parent < 0 ? 1 : _groups[static_cast<size_t>(group.parent)].alpha);
    group.blocksRaycasts = group.group->blocksRaycasts &&
                           (group.parent < 0 || _groups[static_cast<size_t>(group.parent)].blocksRaycasts);
  }
  for (Clip& clip : _clips) {
    const Rect own = clip.mask->WorldRect();
    clip.rect = clip.parent < 0 ? own : own.Intersection(_clips[static_cast<size_t>(clip.parent)].rect);
  }
}

// Walks depth first, so entries stand in drawing order. Group, clip and touchability are passed by
// value: what one object changes reaches its children, but not its siblings.
void Canvas::Collect(const Transform& place, int group, int clip, bool isTouchable) {
  const SceneObject& object = place.Object();
  if (!object.ActiveInHierarchy()) {
    return;
  }
  Graphic* graphic = nullptr;
  Mask* mask = nullptr;
  bool isCanvas = false;
  bool hasRaycaster = false;
  for (const auto& component : object.Components()) {
    auto* part = component->IsActiveAndEnabled() ? As<CanvasPart>(*component) : nullptr;
    if (part == nullptr) {
      continue;
    }
    switch (part->GetRole()) {
      case Role::Canvas:
        // Leaves out everything below as well, and returns before TakeNewStructure, so that the
        // mark remains for that canvas's own Refresh.
        if (part != this && static_cast<Canvas*>(part)->_overrideSorting) {
          return;  // it draws itself
        }
        isCanvas = true;
        break;
      case Role::Raycaster:
        hasRaycaster = true;
        break;
      case Role::Group:
        _groups.push_back({static_cast<CanvasGroup*>(part), group});
        group = static_cast<int>(_groups.size()) - 1;
        break;
      case Role::Mask:
        mask = static_cast<Mask*>(part);
        break;
      case Role::Graphic:
        graphic = static_cast<Graphic*>(part);
        break;
    }
  }
  place.TakeNewStructure();
  if (isCanvas) {
    // A nested canvas decides anew for all below it: without a raycaster of its own, its widgets
    // can't be touched, even if the outer canvas has one.
    isTouchable = hasRaycaster;
  }
  // Waits until all components are seen, so their order on the object doesn't matter. The entry
  // takes the clip from above, before the object's own mask is added: a mask doesn't cut its own
  // graphic.
  if (graphic != nullptr && (mask == nullptr || mask->showMaskGraphic)) {
    _entries.push_back({graphic, group, clip, isTouchable});
  }
  if (mask != nullptr) {
    _clips.push_back({mask, clip, {}});
    clip = static_cast<int>(_clips.size()) - 1;
  }
  for (const auto& child : place.Children()) {
    Collect(child->Place(), group, clip, isTouchable);
  }
}

void Canvas::Draw(DrawList& list) {
  if (!DrawsItself()) {
    return;
  }
  Refresh();
  DrawItem item;
  item.sortingLayer = sortingLayer;
  item.sortingOrder = _sortingOrder;
  item.sortPoint = Root().Place().Position();
  const bool isPixelPerfect = IsPixelPerfect();
  for (const Entry& entry : _entries) {
    Graphic& graphic = *entry.graphic;
    item.alpha = entry.group < 0 ? 1 : _groups[static_cast<size_t>(entry.group)].alpha;
    // Tested before Mesh(), which may have work to do that nobody would see.
    if (item.alpha <= 0) {
      continue;
    }
    const MeshBuilder& mesh = graphic.Mesh();
    if (mesh.Indices().empty()) {
      continue;
    }
    // The item is used again for each entry and would otherwise keep the clip of the one before.
    item.clip.reset();
    if (entry.clip >= 0 && graphic.maskable) {
      const Rect& clip = _clips[static_cast<size_t>(entry.clip)].rect;
      if (clip.width <= 0 || clip.height <= 0) {
        continue;
      }
      item.clip = clip;
    }
    item.name = graphic.Object().Name();
    item.layer = graphic.Object().Layer();
    item.matrix = graphic.Place().LocalToWorld();
    if (isPixelPerfect) {
      // Only the origin is rounded, so the mesh moves as a whole and keeps its shape: an origin at
      // pixel 10.4 goes to 10. The test against the clip follows, so that it uses the final place.
      const Vector2 screen = WorldToScreen(Vector3(item.matrix[3]));
      item.matrix[3] = Vector4(ScreenToWorld(glm::round(screen)), 1);
    }
    if (item.clip && IsBeyond(*item.clip, item.matrix, mesh.Vertices())) {
      continue;
    }
    item.vertices = mesh.Vertices();
    item.extras = mesh.Extras();
    item.indices = mesh.Indices();
    item.material = graphic.GetMaterial().get();
    item.texture = graphic.MainTexture().get();
    list.Add(item);
  }
}

void Canvas::AddHits(const Vector2& screen, std::vector<Graphic*>& hits) {
  Refresh();
  const Vector3 world = ScreenToWorld(screen);
  const Ref<Camera>& seenBy = Root().camera;
  // Without a camera, every layer counts as seen.
  const uint32_t layers = seenBy ? seenBy->layers : ~0u;
  // Runs backwards, since later entries are drawn over earlier ones and the topmost hit must come
  // first.
  for (auto entry = _entries.rbegin(); entry != _entries.rend(); ++entry) {
    Graphic& graphic = *entry->graphic;
    const bool isSeen = layers >> graphic.Object().Layer() & 1;
    if (!entry->isTouchable || !graphic.raycastTarget || !isSeen) {
      continue;
    }
    if (entry->group >= 0 && !_groups[static_cast<size_t>(entry->group)].blocksRaycasts) {
      continue;
    }
    if (entry->clip >= 0 && graphic.maskable &&
        !_clips[static_cast<size_t>(entry->clip)].rect.Contains(Vector2(world))) {
      continue;
    }
    if (graphic.Contains(Vector2(graphic.Place().ToLocal(world)))) {
      hits.push_back(&graphic);
    }
  }
}

std::vector<Graphic*> Canvas::WidgetsAt(const Vector2& screen) {
  std::vector<Canvas*> canvases;
  for (Canvas* canvas : CanvasList::Enabled()) {
    // The widgets of other canvases already stand in the list of the canvas around them and would
    // be hit twice.
    if (canvas->DrawsItself()) {
      canvases.push_back(canvas);
    }
  }
  // Highest first, by layer and then by order: layer 1 with order 0 comes before layer 0 with
  // order 5. Equals keep the order in which they were enabled.
  std::stable_sort(canvases.begin(), canvases.end(), [](const Canvas* a, const Canvas* b) {
    return std::pair(a->sortingLayer, a->_sortingOrder) > std::pair(b->sortingLayer, b->_sortingOrder);
  });
  std::vector<Graphic*> hits;
  for (Canvas* canvas : canvases) {
    canvas->AddHits(screen, hits);
  }
  return hits;
}

void Canvas::Describe(ComponentDescription<Canvas>& type) {
  type.Property("sortingOrder", &Canvas::SortingOrder, &Canvas::SetSortingOrder);
  type.Property("overrideSorting", &Canvas::OverrideSorting, &Canvas::SetOverrideSorting);
  type.Field("sortingLayer", &Canvas::sortingLayer);
  type.Field("pixelPerfect", &Canvas::pixelPerfect);
  type.Field("overridePixelPerfect", &Canvas::overridePixelPerfect);
  type.Field("camera", &Canvas::camera);
}

void CanvasScaler::SetScaleFactor(float factor) {
  _scaleFactor = factor;
  Apply();
}

void CanvasScaler::Apply() {
  if (uiScaleMode == ScaleMode::ScaleWithScreenSize) {
    const Vector2 ratio = Vector2(Screen::Width(), Screen::Height()) / referenceResolution;
    // The smaller ratio lets the whole reference fit: 2400 x 1080 over 1280 x 720 gives 1.875 and
    // 1.5, so 1.5 is taken. In this mode a factor set by hand is overwritten.
    _scaleFactor = std::min(ratio.x, ratio.y);
  }
  if (auto* canvas = Get<Canvas>()) {
    canvas->SetScaleFactor(_scaleFactor);
  }
}

void CanvasScaler::Describe(ComponentDescription<CanvasScaler>& type) {
  type.Field("uiScaleMode", &CanvasScaler::uiScaleMode);
  type.Field("referenceResolution", &CanvasScaler::referenceResolution);
  type.Property("scaleFactor", &CanvasScaler::ScaleFactor, &CanvasScaler::SetScaleFactor);
}

bool CanvasGroup::AllowsInteraction(const SceneObject& object) {
  for (const Transform* place = &object.Place(); place != nullptr; place = place->Parent()) {
    const auto* group = place->Object().Get<CanvasGroup>();
    // One enabled group that forbids is enough, however far up; an inner group can't allow it
    // again.
    if (group && group->IsEnabled() && !group->interactable) {
      return false;
    }
  }
  return true;
}

void CanvasGroup::Describe(ComponentDescription<CanvasGroup>& type) {
  type.Field("alpha", &CanvasGroup::alpha);
  type.Field("interactable", &CanvasGroup::interactable);
  type.Field("blocksRaycasts", &CanvasGroup::blocksRaycasts);
}

Rect Mask::WorldRect() const {
  // Takes two opposite corners as lowest and highest, which fits only a rectangle that isn't
  // turned.
  const auto corners = static_cast<const RectTransform&>(Place()).WorldCorners();
  return Rect::MinMax(corners[0].x, corners[0].y, corners[2].x, corners[2].y);
}

void Mask::Describe(ComponentDescription<Mask>& type) {
  type.Field("showMaskGraphic", &Mask::showMaskGraphic);
}

}  // namespace engine
