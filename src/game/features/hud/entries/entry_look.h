// The look that the main screen's round buttons share: a picture on a disc, which may glow, above a line of
// text.
//
//   Pane button = EntryLook::Button(part, BIND(_button, "p_btn_package"), &Self::OnButtonClick);
//   EntryLook::Picture(button.Image("sp_icon_gift"));
//   EntryLook::Caption(button, BIND(_time, "p_value_time"));
#pragma once

#include "game/ui/kit.h"

namespace EntryLook {

inline constexpr engine::Vector2 Size{96, 92};
inline constexpr engine::Color GoldenGlow{1, 0.85f, 0.3f, 1};

/// Hidden, it leaves no hole in a row of buttons.
Pane Button(Pane parent, Binding button, OwnerMethod<> onClick);
/// To be described before the picture.
Pane Glow(Pane button, Binding glow, engine::Color color = GoldenGlow);
Pane Picture(Pane picture);
/// A place for a picture that comes as a template; that is centred on it.
Pane PictureSlot(Pane button, Binding slot);
Pane Caption(Pane button, Binding text, std::string key = {});
/// Gives a text the letters of these captions.
Pane Named(Pane text);
/// A HudRedPoint or HudPriorityPoint.
Pane Point(Pane button, Binding point);

}  // namespace EntryLook
