// Groups of the real-time service, and what its end means for the game.
#include "game/startup/push_channel_modules.h"

#include "data/db/alliance.h"
#include "data/db/kingdom_map.h"
#include "engine/animation/tween.h"
#include "framework/service/logging/log_exception.h"
#include "framework/service/quiet_request.h"
#include "framework/service/service_manager.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_catalogue.h"
#include "game/features/chat/chat_module.h"
#include "game/features/player/player_module.h"
#include "game/startup/call_init_module.h"
#include "game/ui/restart_dialogs.h"
#include "net/requests/call.h"
#include "net/requests/player.h"

REGISTER_MODULE_WITHOUT_ACCESSOR(AlliancePushModule, Wake::AtBoot);
REGISTER_MODULE_WITHOUT_ACCESSOR(KingdomPushModule, Wake::AtBoot);
REGISTER_MODULE_WITHOUT_ACCESSOR(PushServerModule, Wake::AtBoot);

namespace {

ServiceManager& Service() {
  return ServiceManager::Instance();
}

/// Without pushes the game can't go on. A join that was cut off with its connection doesn't matter: the next
/// connection joins again. The loss is told just after the joins that it cut off, and long before the next
/// try.
void RequirePushes(bool isJoined, int64_t code, const char* message) {
  constexpr float UntilLossIsKnown = 0.5f;
  if (!isJoined) {
    engine::DelayedCall(nullptr, UntilLossIsKnown, [code, message] {
      if (Service().IsLyrReady()) {
        Utils::RestartForNetError(code, "", message);
      }
    });
  }
}

/// What was said while the player was away takes the place of what is known.
void ReloadHistory(ChatChannel channel, int64_t group) {
  ChatModule& chat = ModuleRefer::ChatModule();
  chat.ClearHistory(channel);
  chat.GetRemoteHistory(group, {});
}

}  // namespace

void AlliancePushModule::OnRegister() {
  Listen().Event(EventConstant::INIT_ALLIANCE, &AlliancePushModule::OnJoinAlliance);
  Listen().Event(EventConstant::JOIN_ALLIANCE, &AlliancePushModule::OnJoinAlliance);
  Listen().Event(EventConstant::LEAVE_ALLIANCE, &AlliancePushModule::OnLeaveAlliance);
  Service().AddLyrConnectCallback(To<&AlliancePushModule::OnLyrConnected>(this));
}

void AlliancePushModule::OnRemove() {
  LeaveGroup();
  Service().RemoveLyrConnectCallback(To<&AlliancePushModule::OnLyrConnected>(this));
  _alliance = nullptr;
}

/// The gate refuses whoever was put out while his connection was down: his rows, which follow, will tell the
/// game so. Any other failure also meets the kingdom's group.
void AlliancePushModule::TryJoinGroup() {
  if (_alliance && Service().IsLyrReady()) {
    Service().JoinGroup(_alliance->push_channel, {});
    Service().JoinGroup(_alliance->chat_channel, To<&AlliancePushModule::OnJoinChatChannel>(this));
  }
}

void AlliancePushModule::LeaveGroup() {
  if (_alliance) {
    Service().LeaveGroup(_alliance->push_channel, {});
    Service().LeaveGroup(_alliance->chat_channel, {});
  }
}

void AlliancePushModule::OnJoinAlliance() {
  _alliance = ModuleRefer::PlayerModule().Alliance();
  TryJoinGroup();
}

void AlliancePushModule::OnLeaveAlliance() {
  LeaveGroup();
  _alliance = nullptr;
}

void AlliancePushModule::OnJoinChatChannel(bool success) {
  if (success) {
    ReloadHistory(ChatChannel::Alliance, ModuleRefer::ChatModule().AllianceChannel());
  }
}

void KingdomPushModule::OnRegister() {
  Listen().Event<CallInitEvent>(&KingdomPushModule::OnCallInitCallback);
  Service().AddLyrConnectCallback(To<&KingdomPushModule::OnLyrConnected>(this));
}

void KingdomPushModule::OnRemove() {
  LeaveGroup();
  Service().RemoveLyrConnectCallback(To<&KingdomPushModule::OnLyrConnected>(this));
}

void KingdomPushModule::TryJoinGroup() {
  const auto& kingdom = ModuleRefer::PlayerModule().Kingdom();
  if (kingdom && Service().IsLyrReady()) {
    Service().JoinGroup(kingdom->push_channel, To<&KingdomPushModule::OnJoinPushChannel>(this));
    Service().JoinGroup(kingdom->chat_channel, To<&KingdomPushModule::OnJoinChatChannel>(this));
  }
}

void KingdomPushModule::LeaveGroup() {
  if (const auto& kingdom = ModuleRefer::PlayerModule().Kingdom()) {
    Service().LeaveGroup(kingdom->push_channel, {});
    Service().LeaveGroup(kingdom->chat_channel, {});
  }
}

void KingdomPushModule::OnCallInitCallback(const CallInitEvent& login) {
  if (login.param && !login.param->is_sync_data) {
    TryJoinGroup();
  }
}

void KingdomPushModule::OnJoinPushChannel(bool success) {
  RequirePushes(success, LogException::ERROR_JOIN_KINGDOM_PUSH_FAILED, "ERROR_JOIN_KINGDOM_PUSH_FAILED");
}

void KingdomPushModule::OnJoinChatChannel(bool success) {
  if (success) {
    ReloadHistory(ChatChannel::Kingdom, ModuleRefer::ChatModule().KingdomChannel());
  }
}

void PushServerModule::OnRegister() {
  Service().AddLyrConnectCallback(To<&PushServerModule::OnLyrConnected>(this));
  Service().AddLyrDisconnectCallback(To<&PushServerModule::OnLyrDisconnected>(this));
  Service().AddLyrKickOutCallback(To<&PushServerModule::OnLyrKickOut>(this));
  Service().AddLyrConnectFailedCallback(To<&PushServerModule::OnLyrConnectFailed>(this));
}

void PushServerModule::OnRemove() {
  Service().RemoveLyrConnectCallback(To<&PushServerModule::OnLyrConnected>(this));
  Service().RemoveLyrDisconnectCallback(To<&PushServerModule::OnLyrDisconnected>(this));
  Service().RemoveLyrKickOutCallback(To<&PushServerModule::OnLyrKickOut>(this));
  Service().RemoveLyrConnectFailedCallback(To<&PushServerModule::OnLyrConnectFailed>(this));
  _wasDisconnected = false;
  _triggerRestart = false;
}

void PushServerModule::OnLyrConnected() {
  RaiseEvent(EventConstant::LYR_CONNECTED);
  if (_wasDisconnected && !_triggerRestart) {
    RaiseEvent(EventConstant::LYR_RECONNECTED);
  }
  _wasDisconnected = false;
}

void PushServerModule::OnLyrKickOut() {
  if (!std::exchange(_triggerRestart, true)) {
    Utils::RestartForOtherDevice();
  }
}

/// The gate also turns away a device that has slept while its player went on elsewhere. The game server says so
/// in its answer to whatever it is asked.
void PushServerModule::OnLyrConnectFailed() {
  if (!std::exchange(_triggerRestart, true)) {
    const auto restart = [] {
      Utils::RestartForNetError(LogException::ERROR_LYR_DISCONNECT, "", "ERROR_LYR_DISCONNECT");
    };
    SendQuietly(PlayerGetBlockParameter()).Then(this, restart).Else(this, restart);
  }
}
