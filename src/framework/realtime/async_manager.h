// Runs one connection to the gate: writes frames, reads them on a thread of its own, keeps the connection
// alive and notices when it is dead. Calls that wait for a reply fail all together when the connection ends.
#pragma once

#include <array>
#include <atomic>
#include <condition_variable>
#include <cstdint>
#include <functional>
#include <memory>
#include <mutex>
#include <thread>

#include "framework/realtime/callback_dictionary.h"
#include "framework/realtime/packet_base.h"
#include "framework/realtime/socket_client.h"

namespace Lyr::Rpc {

/// Gets every received frame, and at the end a packet with the flags TRANSPORT_EVENT_CLOSED.
using ServerFunc = std::function<void(Container::PacketBase&)>;

/// Held by a shared_ptr, which its threads share.
class TAsyncManager : public std::enable_shared_from_this<TAsyncManager> {
 public:
  /// The most bytes after the length field that one frame may take.
  static constexpr int32_t MAX_BUFFER_SIZE = 2097152;
  /// The keep-alive frame: a call "p" under the number 0.
  static const std::array<uint8_t, 32> RAW_PING_BYTES;

  /// On a slow line the first answer, which is the login's, and a long frame take more time than the peer may
  /// be silent for: so many times as much.
  static constexpr int64_t FIRST_ANSWER_PATIENCE = 3;
  static constexpr int64_t FRAME_PATIENCE = 12;

  /// Times in milliseconds: how long the peer may stall a read or write, between pings, and without any sign
  /// of life.
  TAsyncManager(std::shared_ptr<TSocketClient> socketClient, ServerFunc receiveCallback, int32_t timeout,
                int32_t pingInterval, int32_t maxReceiveInterval);

  /// Opens the connection and starts its threads. Takes as long as connecting does; fails with the socket's
  /// error.
  void Start() { Start(StartTicket()); }
  /// A ticket taken now makes a Start that runs later fail when Stop was called in between.
  int StartTicket() const { return _stops; }
  void Start(int ticket);
  /// Ends the connection, also one that is still being opened, and waits up to 200 ms for its threads.
  void Stop();
  /// Ends the connection without waiting. On the receive thread the frame in hand is still answered.
  void Abandon();

  /// Writes a packet and remembers its callback. A failure reaches the callback on a thread of its own.
  void Send(Container::PacketBase pkg);
  /// False, and the connection ends, when nothing has arrived for too long.
  bool CheckAlive();
  bool Connected() const { return socketClient->IsOpen(); }

 private:
  void StopSignal();
  void InvokeException(Container::PacketBase pkg);
  Container::PacketBase ReadPackage();
  void ReceiveThread();
  void PingThread();
  void ThreadEnded();

  const std::shared_ptr<TSocketClient> socketClient;
  const ServerFunc ReceiveCallback;
  const int32_t aliveTimeout;
  const int32_t maxReceiveTime;

  std::mutex opLocker;         // one Start at a time
  std::mutex connCloseLocker;  // of stopSignal, _threads and _stops' changes; never held while a handler runs
  std::mutex sendLocker;       // of every write to the socket
  std::condition_variable _changed;
  bool stopSignal = false;
  int _threads = 0;
  std::atomic<int> _stops = 0;
  std::atomic<std::thread::id> _receiveThread;

  std::atomic<int64_t> lastReceiveTime;  // of any byte
  std::atomic<int64_t> _frameBegin = 0;  // of the frame that is arriving; 0 between frames
  std::atomic<bool> _isAnswered = false;
  Container::CallbackDictionary cbContainer;
};

}  // namespace Lyr::Rpc
