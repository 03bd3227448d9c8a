// Emoji. Their font has pictures of one size in colours; texts have them in shades of the letters' colour.
#pragma once

#include "engine/text/glyph_picture.h"

typedef struct FT_FaceRec_* FT_Face;

namespace engine {

/// Whether a type face has pictures in place of outlines.
bool HasPictures(FT_Face face);
/// Empty when it can't be read.
GlyphPicture DrawEmoji(FT_Face face, uint32_t glyph, int size);
/// For size 1.
float EmojiAdvance(FT_Face face);

}  // namespace engine
