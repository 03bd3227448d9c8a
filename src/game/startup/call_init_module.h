// CallInitModule: the login init call. Its answer names the player, brings the player's rows and per-user
// values, and sets off everything that needs them.
#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "engine/scene/routine.h"
#include "framework/core/event_manager.h"
#include "framework/core/module_manager.h"
#include "framework/service/service_response.h"
#include "game/startup/init_response.h"

class CallInitParameter;

/// Raised after every successful answer, once it has been handled.
class CallInitEvent : public IEvent {
 public:
  static constexpr const char* NAME = "CallInitEvent";
  std::string GetEventType() const override { return NAME; }

  std::optional<InitResponse> payload;       // none when it could not be read
  std::shared_ptr<CallInitParameter> param;  // its is_sync_data tells a login from a re-synchronisation
};

class CallInitModule : public BaseModule {
 public:
  using InitCallback = Delegate<void(bool success, const BaseServiceResponse& response)>;
  struct CallInitUserData {
    InitCallback callback;
  };

  void OnRegister() override;
  void OnRemove() override;

  /// Where the real-time service is. `direct`: the address is the gate's own, not that of its dispatcher.
  void SetLyrParam(const std::string& host, int port, int projectId, int timeout, bool direct);
  /// Logs in, or brings a running game's data up to date. The callback runs before the answer is handled.
  void CallInit(bool empty_city, bool is_sync_data, InitCallback callback = {});

 private:
  void OnInitResponse(bool result, const BaseServiceResponse& response);
  /// False when the player's own rows have not come with the answer.
  bool ApplyInit(const InitResponse& init, bool is_sync_data);
  void EnterUser(const InitResponse& init, bool is_sync_data);
  void LoadOtherGameData();
  static void OnCodeExchanged(bool result, const BaseServiceResponse& response);

  // The history of private chats needs the contacts, the alliance's members and the real-time service.
  void OnContactsUpdate();
  void OnAllianceMemberInfo();
  void OnReconnected();
  void TryLoadP2PHistory();
  engine::Routine LoadP2PHistoryOnceConnected();

  static void OnAnnouncement(const Json& announcement);
  static void OnAnnouncementWithKey(const Json& announcement);

  std::string _lyrHost;
  int _lyrPort = 0;
  int _lyrProjectId = 0;
  int _lyrTimeout = 0;
  bool _direct = false;
  bool _contactsReady = false;
  bool _allianceMembersReady = false;
  engine::RoutineId _historyWait = 0;
};
