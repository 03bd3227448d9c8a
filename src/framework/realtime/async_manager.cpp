// The threads and locks of one connection to the gate.
//
// Locks are taken in this order: opLocker, connCloseLocker; sendLocker, the dictionary's. No handler runs
// under any.
#include "framework/realtime/async_manager.h"

#include <thrift/transport/TTransportException.h>
#include <time.h>

#include "framework/realtime/common_service.h"
#include "framework/realtime/threads.h"

namespace Lyr::Rpc {

using apache::thrift::transport::TTransportException;
using Container::CallbackDictionary;
using Container::PacketBase;

namespace {

/// Milliseconds that go on while the device sleeps and that no change of its clock moves.
int64_t getMillisecond() {
  timespec now;
  clock_gettime(CLOCK_BOOTTIME, &now);
  return int64_t{now.tv_sec} * 1000 + now.tv_nsec / 1000000;
}

}  // namespace

const std::array<uint8_t, 32> TAsyncManager::RAW_PING_BYTES = {
    0x00, 0x00, 0x00, 0x1C, 0x0F, 0xFF, 0x00, 0x01, 0x00, 0x00, 0x00, 0x00, 0x00, 0x01, 0x00, 0x00,
    0x00, 0x00, 0x80, 0x01, 0x00, 0x01, 0x00, 0x00, 0x00, 0x01, 0x70, 0x00, 0x00, 0x00, 0x00, 0x00};

TAsyncManager::TAsyncManager(std::shared_ptr<TSocketClient> client, ServerFunc receiveCallback,
                             int32_t timeout, int32_t pingInterval, int32_t maxReceiveInterval)
    : socketClient(std::move(client)),
      ReceiveCallback(std::move(receiveCallback)),
      aliveTimeout(pingInterval),
      maxReceiveTime(maxReceiveInterval),
      lastReceiveTime(getMillisecond()) {
  socketClient->SetTimeout(timeout);
}

void TAsyncManager::Start(int ticket) {
  std::lock_guard operation(opLocker);
  if (Connected()) {
    return;
  }
  {
    std::unique_lock lock(connCloseLocker);
    // The last connection's threads use stopSignal and the frame state, so they must be gone
    // before these are reset. The receive thread can't wait for its own end, so Start has to run
    // on another one.
    _changed.wait(lock, [this] { return _threads == 0; });
  }
  // A stale ticket skips the connecting; the test below then throws, as _stops only grows.
  if (ticket == _stops) {
    socketClient->Open();
  }
  {
    std::lock_guard lock(connCloseLocker);
    // A Stop during Open is caught here and the socket closed again, since its own Close may have
    // come before the socket was open. One that counts up after this test waits for the lock in
    // StopSignal, so the reset of stopSignal below can't wipe it out.
    if (ticket != _stops) {
      socketClient->Close();
      throw TTransportException(TTransportException::NOT_OPEN, "Connection closed");
    }
    lastReceiveTime = getMillisecond();
    _frameBegin = 0;
    _isAnswered = false;
    stopSignal = false;
    // Counted before they run, so that no waiter sees 0 between the two starts.
    _threads = 2;
  }
  const auto self = shared_from_this();
  int started = 0;
  try {
    RunThread("lyr receive", [self] { self->ReceiveThread(); });
    ++started;
    RunThread("lyr ping", [self] { self->PingThread(); });
    ++started;
  } catch (...) {
    // When only the second start fails, started is 1: one ThreadEnded stands in for the ping
    // thread, and the receive thread counts itself down.
    StopSignal();
    for (; started < 2; ++started) {
      ThreadEnded();
    }
    throw;
  }
}

void TAsyncManager::Stop() {
  // Raised before the signal, so that a Start still in Open finds its ticket stale.
  ++_stops;
  StopSignal();
  if (_receiveThread != std::this_thread::get_id()) {
    std::unique_lock lock(connCloseLocker);
    _changed.wait_for(lock, std::chrono::milliseconds(200), [this] { return _threads == 0; });
  }
}

void TAsyncManager::Abandon() {
  ++_stops;
  if (_receiveThread != std::this_thread::get_id()) {
    StopSignal();
    return;
  }
  // The socket stays open so that the running handler can still write; ReceiveThread sees the flag
  // after it and closes.
  std::lock_guard lock(connCloseLocker);
  stopSignal = true;
  _changed.notify_all();
}

void TAsyncManager::StopSignal() {
  std::lock_guard lock(connCloseLocker);
  stopSignal = true;
  socketClient->Close();
  _changed.notify_all();
}

void TAsyncManager::ThreadEnded() {
  std::lock_guard lock(connCloseLocker);
  --_threads;
  _changed.notify_all();
}

void TAsyncManager::Send(PacketBase pkg) {
  pkg.EncodePackage();
  try {
    std::lock_guard lock(sendLocker);
    if (pkg.cb) {
      cbContainer.Put(pkg.seqNum, pkg.CallName, pkg.cb);  // before the frame leaves: the reply may be quick
    }
    socketClient->Write(pkg.Written());
  } catch (const TTransportException&) {
    // When the entry is gone, the end of the connection has reported it already.
    if (pkg.cb && cbContainer.Get(pkg.seqNum).cb) {
      InvokeException(std::move(pkg));
    }
  }
}

void TAsyncManager::InvokeException(PacketBase pkg) {
  RunThread("lyr failure", [name = pkg.CallName, cb = pkg.cb] {
    CallbackDictionary::ProcPackageWithException(name, cb.get());
  });
}

bool TAsyncManager::CheckAlive() {
  const int64_t now = getMillisecond();
  // With maxReceiveTime 10000, silence may last 30000 ms before the first answer and 10000 after
  // it, and a frame 120000 in all. The frame needs its own limit, as single bytes that trickle in
  // keep lastReceiveTime fresh.
  const int64_t longestSilence = maxReceiveTime * (_isAnswered ? 1 : FIRST_ANSWER_PATIENCE);
  // Read once: the receive thread may set it to 0 between the two uses, and now - 0 would look
  // like an endless frame.
  const int64_t frameBegin = _frameBegin;
  const bool isAlive = now - lastReceiveTime <= longestSilence &&
                       (frameBegin == 0 || now - frameBegin <= maxReceiveTime * FRAME_PATIENCE);
  if (!isAlive) {
    StopSignal();
  }
  return isAlive;
}

PacketBase TAsyncManager::ReadPackage() {
  const auto onArrival = [this] {
    lastReceiveTime = getMillisecond();
    _isAnswered = true;
    if (_frameBegin == 0) {
      _frameBegin = lastReceiveTime.load();
    }
  };
  std::vector<uint8_t> frame(4);
  socketClient->Read(frame, onArrival);
  const int32_t length = CommonService::ReadI32(frame);
  // The length leaves out its own 4 bytes: 28 makes a frame of 32. A negative one fails here too,
  // before it could become a huge size.
  if (length < 10 || length > MAX_BUFFER_SIZE) {
    throw TTransportException(TTransportException::CORRUPTED_DATA,
                              "Frame of " + std::to_string(length) + " bytes");
  }
  frame.resize(4 + static_cast<size_t>(length));
  socketClient->Read(std::span(frame).subspan(4), onArrival);
  _frameBegin = 0;

  PacketBase pkg(shared_from_this());
  pkg.DecodePackage(std::move(frame));
  if (pkg.flags != CommonService::TRANSPORT_PUSH) {  // pushes are numbered by the gate
    Container::aCallback call = cbContainer.Get(pkg.seqNum);
    pkg.CallName = std::move(call.InvokeName);
    pkg.cb = std::move(call.cb);
  }
  return pkg;
}

void TAsyncManager::ReceiveThread() {
  _receiveThread = std::this_thread::get_id();
  const auto isStopped = [this] {
    std::lock_guard lock(connCloseLocker);
    return stopSignal;
  };
  try {
    while (!isStopped()) {
      PacketBase pkg = ReadPackage();
      ReceiveCallback(pkg);
    }
  } catch (const std::exception&) {
    // A failed read, a frame that makes no sense or a handler that failed: each ends the connection.
  }
  // The waiting calls fail first, then the handler hears of the end. _receiveThread is reset after
  // both, so that a Stop from them doesn't wait for this thread, and ThreadEnded comes last, so
  // that a new Start finds them finished.
  StopSignal();
  cbContainer.ExceptionFlush();
  PacketBase closed;
  closed.flags = CommonService::TRANSPORT_EVENT_CLOSED;
  try {
    ReceiveCallback(closed);
  } catch (const std::exception&) {
  }
  _receiveThread = std::thread::id();
  ThreadEnded();
}

void TAsyncManager::PingThread() {
  using Clock = std::chrono::steady_clock;
  const auto pingInterval = std::chrono::milliseconds(aliveTimeout);
  const auto checkInterval = pingInterval / 2;
  auto nextPing = Clock::now() + pingInterval;
  auto nextCheck = Clock::now() + checkInterval;
  std::unique_lock lock(connCloseLocker);
  const auto isStopped = [this] { return stopSignal; };
  if (aliveTimeout <= 0) {
    // No pings and no checks; once stopped, the loop below ends at its first test.
    _changed.wait(lock, isStopped);
  }
  while (!_changed.wait_until(lock, std::min(nextPing, nextCheck), isStopped)) {
    // CheckAlive and StopSignal take this lock themselves, and a slow write must not hold up Stop.
    lock.unlock();
    const auto now = Clock::now();
    if (now >= nextCheck) {
      nextCheck = now + checkInterval;
      CheckAlive();
    }
    if (now >= nextPing) {
      nextPing = now + pingInterval;
      try {
        // Keeps the ping from landing inside a packet that Send is writing.
        std::lock_guard sending(sendLocker);
        socketClient->Write(RAW_PING_BYTES);
      } catch (const TTransportException&) {
        StopSignal();
      }
    }
    lock.lock();
  }
  lock.unlock();
  ThreadEnded();
}

}  // namespace Lyr::Rpc
