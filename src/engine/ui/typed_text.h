// TypedText: shows what is being typed into a field, also in Arabic. TypedView: through which it is seen.
#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/text/display_order.h"
#include "engine/ui/text.h"

namespace engine {

class TypedText : public Text {
 public:
  std::string GetText() const override;
  void SetText(std::string_view text) override;
  /// None while letters stand where they were typed.
  const DisplayOrder* Order() const { return _order ? &*_order : nullptr; }
  static void Describe(ComponentDescription<TypedText>& type);

 protected:
  void FillMesh(MeshBuilder& mesh) override;

 private:
  void Align();

  std::u16string _typed;
  bool _isAlignedRight = false;
  std::optional<DisplayOrder> _order;
};

/// The mask around a typed text, which may be longer: lines at its edges are seen whole or not at all.
class TypedView : public Mask {
 public:
  /// What is seen of its text, in the text's space.
  Rect Seen(Text& text) const;
  Rect WorldRect() const override;
  static void Describe(ComponentDescription<TypedView>& type) { type.Base<Mask>(); }
};

}  // namespace engine
