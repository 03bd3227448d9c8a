// CaretGraphic: draws a text field's caret, and what is selected, behind the text.
#pragma once

#include "engine/ui/graphic.h"

namespace engine {

class InputField;

class CaretGraphic : public Graphic {
 public:
  Ref<InputField> field;

  /// Moves a text that is longer than its field so that the caret is seen.
  void Follow();
  /// By a notch of the wheel, until the caret moves again. False for a text that is seen whole.
  bool Turn(float notches);

 protected:
  void FillMesh(MeshBuilder& mesh) override;

 private:
  /// In the text's space.
  Rect Caret() const;
  /// The text's place, as far as whole lines fill it.
  Rect View() const;
  Vector2 Scrolled() const;
  void MoveText(Vector2 scrolled);

  Vector2 _scrolled{0};  // how far the text stands from its place
};

}  // namespace engine
