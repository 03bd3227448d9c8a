// LocalNativeBridge: the publisher's native kit on a computer. Store, social login and pushes are the local
// server's; the rest comes from the operating system. Without an address, or without a server there, it
// reports failures.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "base/json.h"
#include "sdk/device/native_bridge.h"

class LocalNativeBridge : public NativeBridge, public std::enable_shared_from_this<LocalNativeBridge> {
 public:
  /// `address`: of the server's publisher side, with a slash at the end. The latest one is the device's.
  static std::shared_ptr<LocalNativeBridge> Create(std::string address);
  explicit LocalNativeBridge(std::string address) : _address(std::move(address)) {}

  /// Beside the game server that the client uses.
  static std::string DefaultAddress();
  /// By it all social networks know who plays here. As on a phone, it outlives the game's preferences.
  static std::string DeviceId();

  std::string CallStatic(std::string_view method, std::initializer_list<NativeArg> arguments) override;

  /// Shows notifications that are due and asks for pushes now and then. Every frame.
  void Tick();

 private:
  struct Notification {
    double time;  // of the engine's real clock
    std::string title;
    std::string message;
  };
  using OnAnswer = std::function<void(const Json&)>;

  /// Asks the server. An answer that doesn't come or can't be read has "errorCode" and "errorMessage" too.
  void Ask(const std::string& path, Json question, OnAnswer onAnswer);
  void Answer(const std::string& callback, const Json& answer) { deliver(callback, answer.Write()); }

  void StartPayment(const std::string& productIds);
  void Buy(const std::string& path, Json order);
  void RegisterForPushes();
  void AskForPushes();

  const std::string _address;
  std::string _pushToken;
  bool _isAskingForPushes = false;
  double _nextPushes = 0;
  std::vector<Notification> _notifications;
};
