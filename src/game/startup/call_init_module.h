// CallInitModule: the login init call. Its answer names the player, brings the player's rows and per-user
// values, and sets off everything that needs them.
#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "base/json.h"
#include "framework/core/event_manager.h"
#include "framework/core/module_manager.h"
#include "framework/service/service_response.h"

class CallInitParameter;

/// Raised after every successful answer, once it has been handled. Modules that keep one of its values listen
/// to it.
class CallInitEvent : public IEvent {
 public:
  static constexpr const char* NAME = "CallInitEvent";
  std::string GetEventType() const override { return NAME; }

  Json payload;                              // Null when it could not be read
  std::shared_ptr<CallInitParameter> param;  // its is_sync_data tells a login from a re-synchronisation
};

class CallInitModule : public BaseModule {
 public:
  using InitCallback = Delegate<void(bool success, const BaseServiceResponse& response)>;

  void OnRegister() override;
  void OnRemove() override;

  /// Where the real-time service is. `direct`: the address is the gate's own, not that of its dispatcher.
  void SetLyrParam(const std::string& host, int port, int projectId, int timeout, bool direct);
  /// Logs in, or brings a running game's data up to date. The callback runs before the answer is handled.
  void CallInit(bool empty_city, bool is_sync_data, InitCallback callback = {});

 private:
  struct CallInitUserData {
    InitCallback callback;
  };

  void OnInitResponse(bool result, const BaseServiceResponse& response);
  /// False when the player's own rows have not come with the answer.
  bool ApplyInit(const Json& init, bool is_sync_data);
  void EnterUser(const Json& init, bool is_sync_data);
  void LoadOtherGameData();

  void OnRestartPush(bool result, const BaseServiceResponse& response);
  void OnAnnouncement(bool result, const BaseServiceResponse& response);
  void OnAnnouncementWithKey(bool result, const BaseServiceResponse& response);

  std::string _lyrHost;
  int _lyrPort = 0;
  int _lyrProjectId = 0;
  int _lyrTimeout = 0;
  bool _direct = false;
};
