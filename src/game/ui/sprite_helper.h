// Shows sprites on images of windows, with the stand-by picture for those that are missing.
#pragma once

#include <string_view>

#include "base/ref.h"
#include "engine/ui/widgets_fwd.h"

/// Nothing happens for a part that the template lacks.
void ShowSprite(const Ref<engine::Image>& image, std::string_view name);
/// To be called when the image goes.
void ReleaseSprite(const Ref<engine::Image>& image);
/// Shows the image with that sprite, or hides it when the name is empty.
void ShowOrHideSprite(const Ref<engine::Image>& image, std::string_view name);
