// News that matter at one screen only, such as what was forged there.
#pragma once

#include <memory>
#include <string>

#include "framework/ui/ui_mediator.h"

namespace ScreenNews {

/// Whether the player is at that screen: neither another one nor a popup lies above it.
bool IsAt(const std::string& screen);
/// Opens the window `news` as soon as he is there. Once the screen has closed, it is too late.
void Show(std::string screen, std::string news, std::shared_ptr<UIMediator::UIParameter> parameter);

}  // namespace ScreenNews
