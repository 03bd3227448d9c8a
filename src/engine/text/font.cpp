// Drawing glyphs into a font's texture.
#include "engine/text/font.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H

#include "engine/log.h"
#include "engine/render/glyph_texture.h"
#include "engine/text/emoji_picture.h"
#include "engine/text/glyph_picture.h"
#include "engine/text/type_faces.h"

namespace engine {

namespace {

// Measures characters and draws them on demand into one square texture per font. A request finds a
// face for the character, renders it to a GlyphPicture, reserves an area in the texture, copies
// the pixels there and remembers box and texture coordinates under a key of character, size and
// style. Measuring is separate: advances are kept for size 1 and need no texture. When no area is
// left, the texture is replaced by a larger one or, at the largest size, by an empty one, and a
// signal tells the texts to lay themselves out again. Glyphs must therefore be requested before
// they are looked up, and requested again after that signal.
constexpr int FirstSide = 1024;
constexpr int LargestSide = 4096;
constexpr int Gap = 2;  // keeps neighbours out when glyphs are smoothed
constexpr float Slant = 0.2f;
constexpr float ExtraWeight = 0.035f;  // of the font size, for bold glyphs made from a normal face

// Looks at a single bit, because the bits above the lowest two may hold the width of an outline.
bool IsBold(FontStyle style) {
  return (static_cast<int>(style) & 1) != 0;
}
bool IsItalic(FontStyle style) {
  return (static_cast<int>(style) & 2) != 0;
}

/// Joiners, marks of direction, skin tones and the key around a digit only say how their neighbours look.
bool IsNeverSeen(char32_t character) {
  // The lowest range has to stay first: its beginning is the quick way out for plain Latin text.
  constexpr std::pair<char32_t, char32_t> Ranges[] = {
      {0xAD, 0xAD},     {0x61C, 0x61C},   {0x200B, 0x200F}, {0x202A, 0x202E},   {0x2060, 0x206F},
      {0x20E3, 0x20E3}, {0xFE00, 0xFE0F}, {0xFEFF, 0xFEFF}, {0x1F3FB, 0x1F3FF}, {0xE0000, 0xE0FFF}};
  return character >= Ranges[0].first && std::ranges::any_of(Ranges, [character](const auto& range) {
           return character >= range.first && character <= range.second;
         });
}

// The character takes the low 32 bits, the size the next 8 and the style, with its outline width,
// all from bit 40 on. A size above 255 would run into the style, which is why requests are
// clamped.
uint64_t KeyOf(char32_t character, int size, FontStyle style) {
  return uint64_t{character} | static_cast<uint64_t>(size) << 32 | static_cast<uint64_t>(style) << 40;
}

/// Of a blank, and of what can't be drawn: empty.
GlyphPicture Render(TypeFaces& faces, char32_t character, int size, FontStyle style) {
  const TypeFaces::Found found = faces.Find(character, IsBold(style));
  // Emoji take no part in bold or italic; only an outline changes them.
  if (found.face != nullptr && HasPictures(found.face)) {
    const GlyphPicture picture = DrawEmoji(found.face, found.glyph, size);
    return OutlineWidth(style) > 0 ? picture.Outline(OutlineWidth(style)) : picture;
  }
  // Bitmaps inside the face are refused, since weight and slant can only be applied to outlines.
  if (found.face == nullptr || FT_Set_Pixel_Sizes(found.face, 0, static_cast<FT_UInt>(size)) != 0 ||
      FT_Load_Glyph(found.face, found.glyph, FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP) != 0) {
    return {};
  }
  const FT_GlyphSlot slot = found.face->glyph;
  if (slot->format == FT_GLYPH_FORMAT_OUTLINE) {
    // A face that is bold by itself must not be thickened twice. FreeType counts in 64ths of a
    // pixel: at size 32 the strength is 0.035 * 32 * 64, cut to 71, a little more than one pixel.
    if (IsBold(style) && !found.isBold) {
      FT_Outline_Embolden(&slot->outline, static_cast<FT_Pos>(ExtraWeight * static_cast<float>(size) * 64));
    }
    if (IsItalic(style)) {
      // The matrix is in 16.16 fixed point, where 0x10000 is 1. Each point moves right by a fifth
      // of its height, so the base line stays where it is.
      const FT_Matrix slant{0x10000, static_cast<FT_Fixed>(Slant * 0x10000), 0, 0x10000};
      FT_Outline_Transform(&slot->outline, &slant);
    }
  }
  // Only a reference: its fields are filled by the rendering in the next condition, so they must
  // not be read before that.
  const FT_Bitmap& bitmap = slot->bitmap;
  if (FT_Render_Glyph(slot, FT_RENDER_MODE_NORMAL) != 0 || bitmap.buffer == nullptr ||
      bitmap.pixel_mode != FT_PIXEL_MODE_GRAY) {
    return {};
  }
  const int width = static_cast<int>(bitmap.width);
  const int height = static_cast<int>(bitmap.rows);
  GlyphPicture picture{slot->bitmap_left, slot->bitmap_top - height, width, height, {}};
  // Turns the rows over, as a GlyphPicture begins with the lowest. `pitch` may be larger than the
  // width, so each row is found through it.
  for (int y = height; y-- > 0;) {
    const uint8_t* row = bitmap.buffer + static_cast<std::ptrdiff_t>(bitmap.pitch) * y;
    picture.pixels.insert(picture.pixels.end(), row, row + width);
  }
  const float outline = OutlineWidth(style);
  return outline > 0 && width > 0 ? picture.Outline(outline) : picture;
}

}  // namespace

/// The drawn glyphs and the free space in their texture, which fills row by row.
struct Font::Glyphs {
  explicit Glyphs(std::span<const uint8_t> file) : faces(file) {
    // Negative means not measured yet, since 0 is a proper advance for characters that are never
    // seen.
    for (auto& style : latinAdvances) {
      style.fill(-1);
    }
  }

  TypeFaces faces;
  // There is room for the four letter styles only, so the outline has to be taken off a style
  // before it is used here.
  std::array<std::array<float, 128>, 4> latinAdvances;  // by style: a layout asks for each letter many times
  std::unordered_map<uint64_t, float> otherAdvances;
  std::unordered_map<uint64_t, CharacterInfo> drawn;
  // The next glyph goes to `rowLeft`, `rowLow`; `rowHeight` is that of the tallest glyph in the
  // row so far and decides where the next row begins.
  int rowLeft = Gap;
  int rowLow = Gap;
  int rowHeight = 0;

  /// For size 1; negative until somebody has measured it.
  float& AdvanceOf(char32_t character, FontStyle style) {
    return character < latinAdvances[0].size()
               ? latinAdvances[static_cast<size_t>(style)][character]
               : otherAdvances.try_emplace(KeyOf(character, 0, style), -1.f).first->second;
  }

  /// The lower left corner of a free area, or none when the texture is full.
  std::optional<glm::ivec2> Reserve(int width, int height, int side) {
    // Closes the row when the glyph and its gap don't fit. In a texture 1024 wide, a glyph of 30
    // at 1000 would need 1032, so it begins a new row at 2.
    if (rowLeft + width + Gap > side) {
      rowLeft = Gap;
      rowLow += rowHeight + Gap;
      rowHeight = 0;
    }
    // Checked after the change of rows, so a failure means that a fresh row doesn't help either.
    // The second part catches glyphs that are too wide for any row.
    if (rowLow + height + Gap > side || width + 2 * Gap > side) {
      return std::nullopt;
    }
    const glm::ivec2 place(rowLeft, rowLow);
    rowLeft += width + Gap;
    rowHeight = std::max(rowHeight, height);
    return place;
  }

  // Advances stay, as they don't depend on the texture.
  void Clear() {
    drawn.clear();
    rowLeft = rowLow = Gap;
    rowHeight = 0;
  }

  /// All keep their places; new ones go above.
  void MoveTo(Texture& larger, const Texture& full) {
    const int side = full.Width();
    for (int y = 0; y < side; ++y) {
      // Row by row, because the rows of the larger texture are longer.
      std::ranges::copy(full.Pixels().subspan(static_cast<size_t>(y * side), static_cast<size_t>(side)),
                        larger.Pixels().begin() + static_cast<std::ptrdiff_t>(y) * larger.Width());
    }
    // Texture coordinates are parts of the side: from 1024 to 2048 they halve while the pixels
    // stay in place. Box and advance are in pixels and need no change.
    const float scale = static_cast<float>(side) / static_cast<float>(larger.Width());
    for (auto& [key, glyph] : drawn) {
      glyph.uv = {glyph.uv.x * scale, glyph.uv.y * scale, glyph.uv.width * scale, glyph.uv.height * scale};
    }
    rowLeft = Gap;
    // New rows begin above the copied square and use the full new width.
    rowLow = side;
    rowHeight = 0;
  }
};

Font::Font(std::span<const uint8_t> file, const std::string& name)
    : Asset(name), _glyphs(std::make_unique<Glyphs>(file)), _material(std::make_shared<Material>()) {
  _material->SetName("font " + name);
  // Has to be a GlyphTexture here and in Enlarge, because Request casts to that type without a
  // check.
  _material->SetTexture("_MainTex", std::make_shared<GlyphTexture>(FirstSide));
}

Font::~Font() = default;

// Made at the first call and then shared by all callers, including those whose own font file
// couldn't be read.
const std::shared_ptr<Font>& Font::Default() {
  static const auto font = std::make_shared<Font>(std::span<const uint8_t>(), "default");
  return font;
}

std::shared_ptr<Font> Font::Load(std::span<const uint8_t> file, const std::string& name) {
  auto font = std::make_shared<Font>(file, name);
  if (!font->_glyphs->faces.HasOwnFace()) {
    Log(LogKind::Error, "the font \"" + name + "\" cannot be read; the default font stands in for it");
    return Default();
  }
  return font;
}

// One signal serves all fonts; the argument tells listeners whose texture has changed.
Signal<Font&>& Font::TextureRebuilt() {
  static Signal<Font&> rebuilt;
  return rebuilt;
}

float Font::Advance(char32_t character, float size, FontStyle style) const {
  // An outline moves the pen as far as its letter does, so both share one entry.
  float& advance = _glyphs->AdvanceOf(character, WithoutOutline(style));
  if (advance < 0) {
    // Set before the search, so that a character without a usable face counts as 0 from now on and
    // isn't looked up again.
    advance = 0;
    const TypeFaces::Found found =
        IsNeverSeen(character) ? TypeFaces::Found() : _glyphs->faces.Find(character, IsBold(style));
    if (found.face != nullptr && HasPictures(found.face)) {
      advance = EmojiAdvance(found.face);
    } else if (found.face != nullptr && FT_Load_Glyph(found.face, found.glyph, FT_LOAD_NO_SCALE) == 0) {
      // Unscaled metrics are in the face's own units: 1024 of 2048 units per em give 0.5, which is
      // 10 pixels at size 20.
      advance = static_cast<float>(found.face->glyph->metrics.horiAdvance) /
                static_cast<float>(std::max<FT_UShort>(found.face->units_per_EM, 1));
      // Makes room for the weight that Render adds to the same glyphs. Marks without an advance
      // keep 0, or they would push the pen away from their letter.
      if (IsBold(style) && !found.isBold && advance > 0) {
        advance += ExtraWeight;
      }
    }
  }
  return advance * size;
}

void Font::Request(std::u16string_view text, int size, FontStyle style) {
  for (size_t i = 0; i < text.size(); ++i) {
    char32_t character = text[i];
    const bool isPair =
        (character & 0xFC00) == 0xD800 && i + 1 < text.size() && (text[i + 1] & 0xFC00) == 0xDC00;
    // The units D83D and DE00, for example, become 0x10000 + 0xF400 + 0x200 = 0x1F600. Half a pair
    // that stands alone is requested as it is.
    if (isPair) {
      character = 0x10000 + ((character & 0x3FF) << 10) + (text[++i] & 0x3FFu);
    }
    Request(character, size, style);
  }
}

// Never draws anything. It also finds nothing for glyphs that were requested but dropped since,
// when the largest texture began anew.
std::optional<CharacterInfo> Font::GetCharacter(char32_t character, int size, FontStyle style) const {
  const auto found = _glyphs->drawn.find(KeyOf(character, size > 0 ? size : BaseSize(), style));
  return found != _glyphs->drawn.end() ? std::optional(found->second) : std::nullopt;
}

std::optional<glm::ivec2> Font::Reserve(int width, int height) {
  if (const auto place = _glyphs->Reserve(width, height, GetTexture()->Width())) {
    return place;
  }
  // One more try is enough: the texture is now either larger or empty. A glyph that still finds no
  // place gets none.
  Enlarge();
  return _glyphs->Reserve(width, height, GetTexture()->Width());
}

/// In the largest texture the glyphs begin anew: texts ask again for what they still show.
void Font::Enlarge() {
  const int side = GetTexture()->Width();
  const int newSide = std::min(side * 2, LargestSide);
  const auto texture = std::make_shared<GlyphTexture>(newSide);
  if (newSide > side) {
    _glyphs->MoveTo(*texture, *GetTexture());
  } else {
    _glyphs->Clear();
  }
  // The signal comes last, so that listeners who request glyphs at once already meet the new
  // texture and the matching places.
  _material->SetTexture("_MainTex", texture);
  TextureRebuilt()(*this);
}

bool Font::EnlargeAhead() {
  const int side = GetTexture()->Width();
  // With a side of 1024 this is so once the current row reaches above 896. At the largest size
  // nothing is done ahead, since enlarging there would drop all glyphs.
  const bool isNearlyFull = _glyphs->rowLow + _glyphs->rowHeight > side * 7 / 8;
  if (isNearlyFull && side < LargestSide) {
    Enlarge();
    return true;
  }
  return false;
}

void Font::Request(char32_t character, int size, FontStyle style) {
  size = std::clamp(size > 0 ? size : BaseSize(), 1, 255);
  const uint64_t key = KeyOf(character, size, style);
  if (_glyphs->drawn.contains(key)) {
    return;
  }
  CharacterInfo info;
  info.advance = Advance(character, static_cast<float>(size), style);
  if (const GlyphPicture picture = character > U' ' && !IsNeverSeen(character)
                                       ? Render(_glyphs->faces, character, size, style)
                                       : GlyphPicture();
      !picture.pixels.empty()) {
    // Without a place the character is still remembered, with its advance and an empty box.
    if (const auto place = Reserve(picture.width, picture.height)) {
      // Fetched only after Reserve, which may have put another texture into the material.
      auto& texture = static_cast<GlyphTexture&>(*GetTexture());
      for (int y = 0; y < picture.height; ++y) {
        std::copy_n(picture.pixels.data() + y * picture.width, picture.width,
                    texture.Pixels().data() + (place->y + y) * texture.Width() + place->x);
      }
      texture.ApplyGlyph({place->x, place->y, place->x + picture.width, place->y + picture.height});
      // One pixel more on each side, for the smooth edge of a glyph that is drawn between two pixels.
      const auto side = static_cast<float>(texture.Width());
      const glm::vec2 size2(picture.width + 2, picture.height + 2);
      info.box = {static_cast<float>(picture.left - 1), static_cast<float>(picture.low - 1), size2.x,
                  size2.y};
      // The extra pixel lies in the gap. A glyph 10 wide at 2 is shown from 1 to 13, and its
      // neighbour at 14 is shown from 13 on, so the two areas touch but don't overlap.
      info.uv = {static_cast<float>(place->x - 1) / side, static_cast<float>(place->y - 1) / side,
                 size2.x / side, size2.y / side};
    }
  }
  // Blanks are entered too, so they aren't tried again. If a listener has drawn the same glyph
  // during the signal, its entry stays, as `emplace` doesn't replace.
  _glyphs->drawn.emplace(key, info);
}

}  // namespace engine
