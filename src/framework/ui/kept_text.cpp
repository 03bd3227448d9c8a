// A table in which texts take each other's places.
#include "framework/ui/kept_text.h"

#include <bit>

#include "engine/screen.h"

namespace Brimwork {
namespace {

// Gives a text one of 1024 places by its hash, without probing, so a caller must compare text and
// look before it uses what it finds. A rebuilt font texture blanks the places where they stand:
// references to them stay valid but lose their contents.
std::array<KeptText, 1024>& Places() {
  static auto& places = *std::make_unique<std::array<KeptText, 1024>>().release();
  return places;
}

}  // namespace

float PixelsOnScreen(float size) {
  constexpr float ReferenceHeight = 720;
  return size * static_cast<float>(engine::Screen::Height()) / ReferenceHeight;
}

KeptText& KeptText::PlaceOf(std::u16string_view text, const TextLook& look) {
  static const bool isListening =
      (engine::Font::TextureRebuilt().Add([](engine::Font&) { ForgetAll(); }), true);
  (void)isListening;
  size_t hash = std::hash<std::u16string_view>()(text);  // without the colour: a text may fade
  for (const float part : {look.settings.generationExtents.x, look.settings.generationExtents.y,
                           static_cast<float>(look.settings.fontSize)}) {
    hash = (hash ^ std::bit_cast<uint32_t>(part)) * 0x9E3779B97F4A7C15;
  }
  // Takes the upper half of the product, where the multiplication has mixed the bits best.
  return Places()[(hash >> 32) % Places().size()];
}

void KeptText::ForgetAll() {
  Places().fill(KeptText());
}

}  // namespace Brimwork
