// Selectable: root of the controls that react to touches with a look of their own.
#pragma once

#include "engine/render/color.h"
#include "engine/scene/component.h"
#include "engine/ui/pointer_event.h"

namespace engine {

class Graphic;

/// Colours that the control's graphic is multiplied with.
struct ColorBlock {
  Color normal{1, 1, 1};
  Color highlighted{0.96f, 0.96f, 0.96f};
  Color pressed{0.78f, 0.78f, 0.78f};
  Color disabled{0.78f, 0.78f, 0.78f, 0.5f};
};

class Selectable : public Component,
                   public IPointerDownHandler,
                   public IPointerUpHandler,
                   public IPointerEnterHandler,
                   public IPointerExitHandler,
                   public ISelectHandler,
                   public IDeselectHandler {
 public:
  enum class Transition { None, ColorTint };

  bool Interactable() const { return _interactable; }
  void SetInteractable(bool isInteractable);
  /// Interactable, and no group around it says otherwise.
  bool IsInteractable() const;

  /// What shows the control's state; the first graphic on its object unless set.
  Ref<Graphic> targetGraphic;
  ColorBlock colors;
  Transition transition = Transition::ColorTint;

  void OnAwake() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnPointerDown(PointerEvent& event) override;
  void OnPointerUp(PointerEvent& event) override;
  void OnPointerEnter(PointerEvent& event) override;
  void OnPointerExit(PointerEvent& event) override;
  void OnSelect() override {}
  void OnDeselect() override {}
  static void Describe(ComponentDescription<Selectable>& type);

 protected:
  bool IsPressed() const { return _isPressed; }
  /// Shows the present state.
  virtual void Refresh();

 private:
  bool _interactable = true;
  bool _isPressed = false;
  bool _isInside = false;
};

}  // namespace engine
