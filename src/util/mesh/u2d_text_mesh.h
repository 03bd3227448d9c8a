// U2DTextMesh: shows a text in the scene, with an outline or a shadow if wanted.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "base/unicode.h"
#include "engine/text/text_generator.h"
#include "util/mesh/u2d_widget_mesh.h"

// Holds the settings of a scene text and rebuilds its mesh from them after a change. Setters mark
// the widget dirty only when the value differs, so several changes within a frame cost a single
// rebuild. The size kept in the base is both input and output: it limits a text that wraps, and is
// overwritten by one that overflows.
class U2DTextMesh : public U2DWidgetMesh {
 public:
  enum class Effect { None, Outline, Shadow };

  const std::shared_ptr<engine::Font>& font() const { return m_Font; }
  void SetFont(std::shared_ptr<engine::Font> font) { Change(m_Font, std::move(font)); }
  engine::FontStyle fontStyle() const { return m_FontStyle; }
  void SetFontStyle(engine::FontStyle style) { Change(m_FontStyle, style); }
  int fontSize() const { return m_FontSize; }
  void SetFontSize(int size) { Change(m_FontSize, size); }
  float fontScale() const { return m_FontScale; }
  void SetFontScale(float scale) { Change(m_FontScale, scale); }
  float lineSpacing() const { return m_LineSpacing; }
  void SetLineSpacing(float spacing) { Change(m_LineSpacing, spacing); }
  engine::TextAnchor anchor() const { return m_Anchor; }
  void SetAnchor(engine::TextAnchor anchor) { Change(m_Anchor, anchor); }
  engine::HorizontalWrapMode horizontalWrapMode() const { return m_HorizontalWrapMode; }
  void SetHorizontalWrapMode(engine::HorizontalWrapMode mode) { Change(m_HorizontalWrapMode, mode); }
  engine::VerticalWrapMode verticalWrapMode() const { return m_VerticalWrapMode; }
  void SetVerticalWrapMode(engine::VerticalWrapMode mode) { Change(m_VerticalWrapMode, mode); }
  /// An Arabic text reads as its joined letters in display order once it has been shown.
  std::string text() const { return ToUtf8(m_Text); }
  // The comparison is with the stored text, which may already be in its joined form. Setting the
  // same Arabic text again can therefore count as a change and shape it anew.
  void SetText(std::string_view text) { Change(m_Text, ToUtf16(text)); }
  Effect effect() const { return m_Effect; }
  void SetEffect(Effect effect) { Change(m_Effect, effect); }
  engine::Color outlineColor() const { return m_OutlineColor; }
  void SetOutlineColor(engine::Color color) { Change(m_OutlineColor, color); }
  float outlineSize() const { return m_OutlineSize; }
  void SetOutlineSize(float size) { Change(m_OutlineSize, size); }
  engine::Color shadowColor() const { return m_ShadowColor; }
  void SetShadowColor(engine::Color color) { Change(m_ShadowColor, color); }
  engine::Vector2 shadowOffset() const { return m_ShadowOffset; }
  void SetShadowOffset(engine::Vector2 offset);

  /// The own material, or the font's.
  std::shared_ptr<engine::Material> material() const override;
  /// Vertices needed for so many generated ones, copies for the effect included.
  int CalculateVertBufferSize(int vertCount) const;

  void OnGenerateMesh() override;
  void OnEnable() override;
  void OnDisable() override;
  static void Describe(engine::ComponentDescription<U2DTextMesh>& type);

 private:
  // Reads the fields afresh at each call, so settings taken before a change of size must be asked
  // for again.
  engine::TextGenerationSettings GetGenerationSettings(engine::Vector2 extents) const;
  engine::TextGenerator& CachedTextGen();
  // May replace m_Text, so it has to run before the text is measured or laid out.
  void UpdateArabicText(engine::Vector2 extents, const engine::TextGenerationSettings& settings);
  void TakeSizeOfText(const engine::TextGenerationSettings& settings);
  void FillBuffers(std::span<const engine::Vertex> verts);
  // `maxLoop` counts vertices, not quads; a last group of fewer than four would not be written.
  // `offset` is in widget units and already includes the shift for the pivot.
  void ApplyShadow(std::span<const engine::Vertex> verts, float unitPerPixel, size_t maxLoop,
                   engine::Vector3 offset, engine::Color color);
  // Writes at m_QuadIndex; the four buffers must have been sized before.
  void AddUIVertexQuad(const std::array<engine::Vertex, 4>& verts);
  void OnFontTextureRebuilt(engine::Font& font);

  // May be null; the mesh is then emptied.
  std::shared_ptr<engine::Font> m_Font;
  engine::FontStyle m_FontStyle = engine::FontStyle::Normal;
  int m_FontSize = 16;
  float m_FontScale = 1;
  float m_LineSpacing = 1;
  engine::TextAnchor m_Anchor = engine::TextAnchor::MiddleCenter;
  engine::HorizontalWrapMode m_HorizontalWrapMode = engine::HorizontalWrapMode::Overflow;
  engine::VerticalWrapMode m_VerticalWrapMode = engine::VerticalWrapMode::Overflow;
  std::u16string m_Text;
  /// What the letter joining made of an earlier text: it must not be joined again.
  std::u16string m_ShapedText;
  Effect m_Effect = Effect::None;
  engine::Color m_OutlineColor = engine::Color::Black();
  // In widget units, like the shadow offset, so pixelSize scales it together with the letters.
  float m_OutlineSize = 1;
  // One unit to the right and, as y points up, one unit down.
  engine::Vector2 m_ShadowOffset{1, -1};
  engine::Color m_ShadowColor = engine::Color::Black();
  // Scratch space for the quad in progress, passed on when its fourth vertex is in.
  std::array<engine::Vertex, 4> m_Quad;
  std::unique_ptr<engine::TextGenerator> m_TextCache;
  // Quads written so far in this build, effect copies included; FillBuffers starts it at 0.
  size_t m_QuadIndex = 0;
};
