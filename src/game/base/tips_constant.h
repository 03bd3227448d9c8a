// Templates of which tips are built.
#pragma once

namespace TipsConstant {
inline constexpr const char* TEMPLATE_HERO_ICON = "template_hero_icon";
inline constexpr const char* TEMPLATE_TEXT = "template_text";
inline constexpr const char* TEMPLATE_BENEFITS = "template_benefits";
inline constexpr const char* TEMPLATE_TEXTS = "template_texts";
}  // namespace TipsConstant
