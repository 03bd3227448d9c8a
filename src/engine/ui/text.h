// Text: shows a text in its rectangle.
#pragma once

#include <string>
#include <string_view>

#include "engine/text/text_generator.h"
#include "engine/ui/graphic.h"
#include "engine/ui/layout.h"

namespace engine {

class Text : public Graphic, public ILayoutElement {
 public:
  virtual std::string GetText() const;
  virtual void SetText(std::string_view text);

  const std::shared_ptr<Font>& GetFont() const { return _settings.font; }
  void SetFont(std::shared_ptr<Font> font) { Change(_settings.font, std::move(font)); }
  int FontSize() const { return _settings.fontSize; }
  void SetFontSize(int size) { Change(_settings.fontSize, size); }
  FontStyle GetFontStyle() const { return _settings.fontStyle; }
  void SetFontStyle(FontStyle style) { Change(_settings.fontStyle, style); }
  float LineSpacing() const { return _settings.lineSpacing; }
  void SetLineSpacing(float spacing) { Change(_settings.lineSpacing, spacing); }
  TextAnchor Alignment() const { return _settings.textAnchor; }
  void SetAlignment(TextAnchor anchor) { Change(_settings.textAnchor, anchor); }
  HorizontalWrapMode HorizontalOverflow() const { return _settings.horizontalOverflow; }
  void SetHorizontalOverflow(HorizontalWrapMode mode) { Change(_settings.horizontalOverflow, mode); }
  VerticalWrapMode VerticalOverflow() const { return _settings.verticalOverflow; }
  void SetVerticalOverflow(VerticalWrapMode mode) { Change(_settings.verticalOverflow, mode); }
  bool SupportsRichText() const { return _settings.richText; }
  void SetSupportsRichText(bool isRich) { Change(_settings.richText, isRich); }
  /// Takes the largest font size between two at which the text fits.
  bool BestFit() const { return _settings.resizeTextForBestFit; }
  void SetBestFit(bool isFitted) { Change(_settings.resizeTextForBestFit, isFitted); }
  int BestFitMinSize() const { return _settings.resizeTextMinSize; }
  void SetBestFitMinSize(int size) { Change(_settings.resizeTextMinSize, size); }
  int BestFitMaxSize() const { return _settings.resizeTextMaxSize; }
  void SetBestFitMaxSize(int size) { Change(_settings.resizeTextMaxSize, size); }

  /// Size that the text would like to have in units of the canvas; right as soon as the text is set.
  float PreferredWidth() const { return PreferredSize(0); }
  float PreferredHeight() const { return PreferredSize(1); }
  float PreferredSize(int axis) const override;

  TextGenerationSettings GetGenerationSettings(const Vector2& extents) const;
  TextGenerator& CachedTextGenerator() { return _generator; }

  std::shared_ptr<Texture> MainTexture() const override;

  void OnAwake() override;
  void OnEnable() override;
  void OnDisable() override;
  static void Describe(ComponentDescription<Text>& type);

 protected:
  void FillMesh(MeshBuilder& mesh) override;

  /// What is drawn; a derived widget may draw something else than it was given.
  const std::u16string& DrawnText() const { return _text; }
  /// Replaces what is drawn without marking anything.
  void ReplaceDrawnText(std::u16string text) { _text = std::move(text); }
  /// The shift that puts a point of the widget on a whole pixel.
  Vector2 PixelOffset(const Vector2& point) const;

  /// While it lives, new glyphs in the font's texture don't mark the widget.
  class FillGuard {
   public:
    explicit FillGuard(Text& text) : _text(text) { _text._isFilling = true; }
    ~FillGuard() { _text._isFilling = false; }
    FillGuard(const FillGuard&) = delete;
    FillGuard& operator=(const FillGuard&) = delete;

   private:
    Text& _text;
  };

 private:
  template <class T>
  void Change(T& setting, T value) {
    if (setting != value) {
      setting = std::move(value);
      SetAllDirty();
    }
  }
  friend struct TextList;

  std::u16string _text;
  TextGenerationSettings _settings;
  TextGenerator _generator;
  bool _isFilling = false;
  int _seenRebuilds = 0;
};

}  // namespace engine
