// Where pushes and chat come from: the kingdom and the alliance each have a group for either, which the
// client joins whenever the real-time connection comes up.
#pragma once

#include <cstdint>
#include <memory>

#include "framework/core/module_manager.h"

class AllianceDatabaseCell;
class CallInitEvent;
enum class ChatChannel;

/// The groups of the alliance that the player is in.
class AlliancePushModule : public BaseModule {
 public:
  void OnRegister() override;
  void OnRemove() override;

 private:
  void TryJoinGroup();
  void LeaveGroup();
  void OnJoinAlliance();
  void OnLeaveAlliance();
  void OnLyrConnected() { TryJoinGroup(); }
  void OnJoinChatChannel(bool success);

  std::shared_ptr<AllianceDatabaseCell> _alliance;  // whose groups were asked for last
};

/// The groups of the player's kingdom.
class KingdomPushModule : public BaseModule {
 public:
  void OnRegister() override;
  void OnRemove() override;

 private:
  void TryJoinGroup();
  void LeaveGroup();
  void OnCallInitCallback(const CallInitEvent& event);
  void OnLyrConnected() { TryJoinGroup(); }
  void OnJoinPushChannel(bool success);
  void OnJoinChatChannel(bool success);
};

/// Tells the game of the connection's fate. Without it the game can't go on: it restarts, once.
class PushServerModule : public BaseModule {
 public:
  void OnRegister() override;
  void OnRemove() override;

 private:
  void OnLyrConnected();
  void OnLyrDisconnected() { _wasDisconnected = true; }
  void OnLyrKickOut();
  void OnLyrConnectFailed();

  bool _wasDisconnected = false;
  bool _triggerRestart = false;
};
