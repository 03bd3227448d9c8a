// The look that the main screen's buttons to offers and events share: a picture that may glow, above a line of text.
//
//   Pane button = EntryLook::Button(part, BIND(_button, "p_btn_package"), &Self::OnButtonClick);
//   EntryLook::Picture(button.Image("sp_icon_gift"));
//   EntryLook::Caption(button, BIND(_time, "p_value_time"));
#pragma once

#include "game/ui/kit.h"

namespace EntryLook {

inline constexpr engine::Vector2 Size{104, 92};
inline constexpr engine::Color GoldenGlow{1, 0.85f, 0.3f, 1};

Pane Button(Pane part, Binding button, OwnerMethod<> onClick);
/// To be described before the picture.
Pane Glow(Pane button, Binding glow, engine::Color color = GoldenGlow);
Pane Picture(Pane picture);
Pane Caption(Pane button, Binding text, std::string key = {});

}  // namespace EntryLook
