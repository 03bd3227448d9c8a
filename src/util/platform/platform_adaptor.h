// PlatformAdaptor: what the game does differently on each kind of device, chosen once when it starts.
#pragma once

#include <memory>

#include "engine/system/application.h"

class IPlatformAdaptor {
 public:
  virtual ~IPlatformAdaptor() = default;
  virtual int GetFrameRate() const = 0;
  virtual void SetFrameRate(int value) = 0;
  virtual void OnApplicationStart() = 0;
  virtual void OnGameStart() = 0;
  virtual void OnGameRestart() = 0;
  virtual void OnApplicationQuit() = 0;
};

class DefaultAdaptor : public IPlatformAdaptor {
 public:
  int GetFrameRate() const override;
  void SetFrameRate(int value) override;
  void OnApplicationStart() override;
  void OnGameStart() override {}
  void OnGameRestart() override {}
  void OnApplicationQuit() override {}
};

/// Keeps the picture at 1080 pixels on its short side: more costs time and can't be seen on a phone.
class AndroidAdaptor : public DefaultAdaptor {
 public:
  void OnApplicationStart() override;
};

class iOSAdaptor : public DefaultAdaptor {};

namespace PlatformAdaptor {

inline constexpr int FRAME_30 = 30;
inline constexpr int FRAME_60 = 60;
inline constexpr const char* GMAE_SETTING_FRAME = "plyaer_game_setting_frame";

std::unique_ptr<IPlatformAdaptor> CreateAdaptor(engine::Platform platform);
/// Null before the start and after the end.
IPlatformAdaptor* CurrentAdaptor();

void NotifyApplicationStart();
void NotifyGameStart();
void NotifyGameRestart();
void NotifyApplicationQuit();

}  // namespace PlatformAdaptor
