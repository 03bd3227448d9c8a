// The adaptors of the platforms.
#include "util/platform/platform_adaptor.h"

#include "engine/screen.h"
#include "util/format/player_prefs_ex.h"

// Chooses an adaptor for the platform and passes the application's events to it.
// NotifyApplicationStart must come first: before it, and after NotifyApplicationQuit, there is no
// adaptor and the other notices do nothing. The frame rate is kept in the preferences, where 0
// counts as not set and gives FRAME_30.
int DefaultAdaptor::GetFrameRate() const {
  const int stored = PlayerPrefsEx::GetInt(PlatformAdaptor::GMAE_SETTING_FRAME);
  return stored != 0 ? stored : PlatformAdaptor::FRAME_30;
}

// Applies and stores the rate, so the first start also writes the default into the preferences.
void DefaultAdaptor::SetFrameRate(int value) {
  engine::Application::SetTargetFrameRate(value);
  PlayerPrefsEx::SetInt(PlatformAdaptor::GMAE_SETTING_FRAME, value);
}

void DefaultAdaptor::OnApplicationStart() {
  SetFrameRate(GetFrameRate());
  engine::Application::SetRunInBackground(true);
}

void AndroidAdaptor::OnApplicationStart() {
  DefaultAdaptor::OnApplicationStart();
  constexpr int ShortSide = 1080;
  const int width = engine::Screen::Width();
  const int height = engine::Screen::Height();
  const int side = std::min(width, height);
  if (side <= ShortSide) {
    return;
  }
  // Shrinks both sides alike: 1440 by 3200 gives a factor of 0.75 and becomes 1080 by 2400.
  const float factor = static_cast<float>(ShortSide) / static_cast<float>(side);
  const int other = static_cast<int>(static_cast<float>(std::max(width, height)) * factor);
  if (width < height) {
    engine::Screen::SetSize(ShortSide, other);
  } else {
    engine::Screen::SetSize(other, ShortSide);
  }
}

namespace PlatformAdaptor {

namespace {

std::unique_ptr<IPlatformAdaptor> _adaptor;

}  // namespace

std::unique_ptr<IPlatformAdaptor> CreateAdaptor(engine::Platform platform) {
  switch (platform) {
    case engine::Platform::Android:
      return std::make_unique<AndroidAdaptor>();
    case engine::Platform::IPhone:
      return std::make_unique<iOSAdaptor>();
    default:
      return std::make_unique<DefaultAdaptor>();
  }
}

IPlatformAdaptor* CurrentAdaptor() {
  return _adaptor.get();
}

void NotifyApplicationStart() {
  // Set before the call below, so CurrentAdaptor already works during OnApplicationStart.
  _adaptor = CreateAdaptor(engine::Application::CurrentPlatform());
  _adaptor->OnApplicationStart();
}

void NotifyGameStart() {
  if (_adaptor) {
    _adaptor->OnGameStart();
  }
}

void NotifyGameRestart() {
  if (_adaptor) {
    _adaptor->OnGameRestart();
  }
}

void NotifyApplicationQuit() {
  if (_adaptor) {
    _adaptor->OnApplicationQuit();
    _adaptor.reset();
  }
}

}  // namespace PlatformAdaptor
