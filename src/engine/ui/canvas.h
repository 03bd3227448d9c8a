// Canvas: draws the widgets below it in the order of the hierarchy.
//
// A canvas at the top covers the screen. One below another canvas that overrides the sorting is drawn, and
// touched, on its own; without that it is just a part of the canvas around it.
#pragma once

#include <optional>
#include <vector>

#include "engine/rect.h"
#include "engine/render/draw_list.h"
#include "engine/scene/transform.h"

namespace engine {

class Camera;
class CanvasGroup;
class Graphic;
class Mask;

/// What a canvas takes notice of in its hierarchy.
class CanvasPart : public Component {
 public:
  enum class Role { Canvas, Raycaster, Group, Mask, Graphic };
  virtual Role GetRole() const = 0;

  /// The part was added, removed or moved to another place in the hierarchy.
  void MarkStructureChanged();
  /// Grows with every such change.
  static uint32_t StructureRevision();

  void OnEnable() override { MarkStructureChanged(); }
  void OnDisable() override { MarkStructureChanged(); }
  void OnParentChanged() override { MarkStructureChanged(); }
};

class Canvas : public CanvasPart, public Drawable {
 public:
  int SortingOrder() const { return _sortingOrder; }
  void SetSortingOrder(int order) { _sortingOrder = order; }
  bool OverrideSorting() const { return _overrideSorting; }
  void SetOverrideSorting(bool isOverriding);
  int sortingLayer = 0;

  /// Widgets start at whole pixels. A canvas below another one takes that one's setting unless it overrides
  /// it.
  bool pixelPerfect = false;
  bool overridePixelPerfect = false;
  bool IsPixelPerfect() const;

  /// Pixels of the screen for one unit; the canvas at the top holds it for all below.
  float ScaleFactor() const;
  void SetScaleFactor(float factor);

  /// The camera that draws the canvas. A canvas at the top keeps it in front of itself, so that it fills the
  /// screen.
  Ref<Camera> camera;

  /// The outermost canvas around this one; itself when there is none.
  const Canvas& Root() const;
  bool IsRoot() const { return &Root() == this; }
  /// The nearest enabled canvas from an object upwards; null when there is none.
  static Canvas* Around(const SceneObject& object);

  /// A point of the screen on the plane of the canvas at the top, and back.
  Vector3 ScreenToWorld(const Vector2& screen) const;
  Vector2 WorldToScreen(const Vector3& world) const;
  /// A point of the screen in the space of a widget.
  static Vector2 ScreenToLocal(const Transform& place, const Vector2& screen);

  /// The widgets that a touch at a point of the screen hits, the topmost first.
  static std::vector<Graphic*> WidgetsAt(const Vector2& screen);

  Role GetRole() const override { return Role::Canvas; }
  void Draw(DrawList& list) override;
  void OnEnable() override;
  void OnDisable() override;
  static void Describe(ComponentDescription<Canvas>& type);

 private:
  struct Group {
    CanvasGroup* group;
    int parent;
    float alpha = 1;
    bool blocksRaycasts = true;
  };
  struct Clip {
    Mask* mask;
    int parent;
    Rect rect;  // in the world
  };
  struct Entry {
    Graphic* graphic;
    int group;
    int clip;
    bool isTouchable;  // the nearest canvas has a raycaster
  };
  friend struct CanvasList;

  /// Otherwise it is a part of the canvas around it.
  bool DrawsItself();
  void OnRoleChanged();
  void FitToScreen();
  void Refresh();
  void Collect(const Transform& place, int group, int clip, bool isTouchable);
  void AddHits(const Vector2& screen, std::vector<Graphic*>& hits);

  int _sortingOrder = 0;
  bool _overrideSorting = false;
  float _scaleFactor = 1;
  mutable const Canvas* _root = nullptr;
  mutable uint32_t _rootRevision = ~0u;
  bool _isCollected = false;
  std::vector<Entry> _entries;
  std::vector<Group> _groups;
  std::vector<Clip> _clips;
};

/// Sets the scale of the canvas beside it.
class CanvasScaler : public Component {
 public:
  enum class ScaleMode { ConstantPixelSize, ScaleWithScreenSize };
  ScaleMode uiScaleMode = ScaleMode::ConstantPixelSize;
  Vector2 referenceResolution{1280, 720};  // fits into the screen in the second mode

  float ScaleFactor() const { return _scaleFactor; }
  void SetScaleFactor(float factor);

  void OnEnable() override { Apply(); }
  void OnLateFrame() override { Apply(); }
  static void Describe(ComponentDescription<CanvasScaler>& type);

 private:
  void Apply();

  float _scaleFactor = 1;
};

/// Lets touches reach the widgets of the canvas beside it.
class TouchRaycaster : public CanvasPart {
 public:
  Role GetRole() const override { return Role::Raycaster; }
};

/// Fades, switches off or lets touches through everything below it.
class CanvasGroup : public CanvasPart {
 public:
  float alpha = 1;
  bool interactable = true;
  bool blocksRaycasts = true;

  /// Whether all groups around an object let its controls work.
  static bool AllowsInteraction(const SceneObject& object);

  Role GetRole() const override { return Role::Group; }
  static void Describe(ComponentDescription<CanvasGroup>& type);
};

/// Cuts off what lies below it in the hierarchy and outside its rectangle.
class Mask : public CanvasPart {
 public:
  /// Whether the mask's own graphic is seen.
  bool showMaskGraphic = true;

  virtual Rect WorldRect() const;

  Role GetRole() const override { return Role::Mask; }
  static void Describe(ComponentDescription<Mask>& type);
};

}  // namespace engine
