// TypedText: shows what is being typed into a field, also in Arabic.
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

}  // namespace engine
