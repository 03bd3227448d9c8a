// RichText: a text with pictures in it: <quad name=sp_icon_gold size=32 width=1 />
#pragma once

#include <functional>
#include <vector>

#include "engine/render/sprite.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"

namespace Brimwork {

class RichText : public engine::Text {
 public:
  /// Finds the sprite of a picture; the sprite manager does when there is none.
  static inline std::function<std::shared_ptr<engine::Sprite>(engine::Image&, const std::string& name)>
      OnLoadSprite;

  /// The text as it was set; what is drawn may have its letters joined.
  std::string GetText() const override { return text_cache; }
  void SetText(std::string_view text) override;
  /// Whether Arabic letters are joined and put in order.
  void UseAutoArabic(bool isOn) { useAutoArabic = isOn; }

  void SetVerticesDirty() override;
  void OnEnable() override;
  void OnRectChanged() override;
  static void Describe(engine::ComponentDescription<RichText>& type);

 protected:
  void FillMesh(engine::MeshBuilder& mesh) override;

 private:
  void UpdateArabicText();
  void GenerateQuadImage();
  /// The corners of all characters, in the widget's own space.
  std::vector<engine::Vertex> UpdateText();
  void UpdateQuadImages(std::span<const engine::Vertex> vertices);
  engine::Image& ImageFor(size_t index);

  std::string text_cache;
  std::u16string arabic_text_view;
  float _shapedWidth = 0;  // for which its lines were found
  int _shapedLines = 0;
  bool useAutoArabic = true;
  std::vector<Ref<engine::Image>> m_UsedImages;
  std::vector<size_t> m_ImageStartVertexIndices;
  bool _isUpdating = false;
};

}  // namespace Brimwork
