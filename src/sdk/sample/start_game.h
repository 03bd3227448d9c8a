// StartGame: the publisher's kit by hand, in a scene of its own with a button for each of its services. The
// game never opens it: `game --scene Scene/PublisherSample`.
#pragma once

#include <cstdint>
#include <string>

#include "engine/scene/component.h"

struct PLUser;

class StartGame : public engine::Component {
 public:
  static constexpr const char* GameObjectName = "EnginePelloranSDKPlugin";

  void OnBegin() override;

  // One for each button. Init comes first.
  void Init();
  void LoggedIn();
  void Pay();
  void BindAccount();
  void SwitchAccount();
  void UnbindAccount();
  void Help();
  void LoggedOut();

 private:
  void DrawButtons();
  void OnApplicationFocus(bool isFocus);
  void plLoginCallback(int32_t code, const std::string& message, const PLUser* user);
};
