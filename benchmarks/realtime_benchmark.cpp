// Messages from the socket to their callback, against a bare loop that only cuts the same frames out of the
// stream.
#include <arpa/inet.h>
#include <benchmark/benchmark.h>
#include <netinet/tcp.h>
#include <sys/socket.h>
#include <thrift/transport/TBufferTransports.h>
#include <unistd.h>

#include <atomic>
#include <thread>

#include "framework/realtime/gate_protocol.h"
#include "framework/realtime/lyr_client.h"
#include "server/realtime/frame.h"

namespace {

using Pusher = Lyr::Connection::lyrGatedPushServiceClient;

constexpr int64_t Messages = 20000;  // in one burst

/// A peer that sends the same burst whenever it is asked to, and reads whatever comes back.
class Peer {
 public:
  // `push` writes one message into memory through the real protocol. It becomes one frame, which
  // is repeated until the burst is complete, so that sending costs no encoding while the clock
  // runs.
  explicit Peer(void (*push)(Pusher&, const std::string&)) {
    const auto payload = std::make_shared<apache::thrift::transport::TMemoryBuffer>();
    Pusher pusher(std::make_shared<Lyr::Rpc::GateProtocol>(payload));
    push(pusher, std::string(200, 'x'));
    const std::string frame = server::Frame{server::Frame::Push, 1, payload->getBufferAsString()}.Bytes();
    for (int64_t i = 0; i < Messages; ++i) {
      _burst += frame;
    }
    // The port is left at zero, so the system picks a free one, and getsockname tells which.
    _listener = ::socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in address = {};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t length = sizeof address;
    ::bind(_listener, reinterpret_cast<sockaddr*>(&address), length);
    ::listen(_listener, 1);
    ::getsockname(_listener, reinterpret_cast<sockaddr*>(&address), &length);
    _port = ntohs(address.sin_port);
  }
  // The order matters: the shutdown makes the reader's recv return, only then can the join end,
  // and the sockets are closed when no thread uses them any more. Accept must have run before,
  // because a thread that never started can't be joined.
  ~Peer() {
    ::shutdown(_socket, SHUT_RDWR);
    _reader.join();
    ::close(_socket);
    ::close(_listener);
  }

  std::string Address() const { return "127.0.0.1:" + std::to_string(_port); }
  int Port() const { return _port; }
  // Call it after the client has connected. The listening socket queues that connection, so one
  // thread can do both in turn.
  void Accept() {
    _socket = ::accept(_listener, nullptr, nullptr);
    // What the client sends back is read and dropped; otherwise it would pile up in the socket
    // buffers until the client could send no more.
    _reader = std::thread([this] {
      char bytes[65536];
      while (::recv(_socket, bytes, sizeof bytes, 0) > 0) {
      }
    });
  }
  void SendBurst() const {
    for (size_t sent = 0; sent < _burst.size();) {
      // A call may take only a part of the burst, and the next goes on from there.
      sent += static_cast<size_t>(::send(_socket, _burst.data() + sent, _burst.size() - sent, MSG_NOSIGNAL));
    }
  }

 private:
  std::string _burst;
  int _listener = -1;
  int _socket = -1;
  int _port = 0;
  std::thread _reader;
};

struct Receiver : Lyr::Rpc::Adapter::LyrClientProcessor {
  void Count() {
    // Only the last message of a burst wakes the waiting benchmark, at 20000, 40000 and so on; a
    // wake-up for each message would be measured too.
    if (++count % Messages == 0) {
      count.notify_one();
    }
  }
  void RecvNotify(uint8_t, int64_t, const std::string&, int32_t) override { Count(); }
  void RecvMessage(int64_t, uint8_t, const std::string&, int64_t, int32_t) override { Count(); }
  std::atomic<int64_t> count = 0;
};

void Note(Pusher& pusher, const std::string& text) {
  pusher.send_push_note(100, 7, text, 1);
}
void Message(Pusher& pusher, const std::string& text) {
  pusher.send_push_msg(7, 100, text, 9, 1);
}

// The count is never set back; the expected total grows by a burst instead, which keeps it a
// multiple of Messages, as the receiver's notification needs.
void Receive(benchmark::State& state, void (*push)(Pusher&, const std::string&)) {
  Peer peer(push);
  const auto receiver = std::make_shared<Receiver>();
  Lyr::Rpc::TLyrClient client(peer.Address(), receiver);
  client.Connect();
  peer.Accept();
  int64_t expected = 0;
  for (auto _ : state) {
    expected += Messages;
    peer.SendBurst();
    for (int64_t count; (count = receiver->count) < expected;) {
      // Sleeps only while the count is still the value just read. If the last message arrives
      // between the check and this line, the value differs and the wait returns at once, so no
      // wake-up is lost.
      receiver->count.wait(count);
    }
  }
  state.SetItemsProcessed(state.iterations() * Messages);
  client.Close();
}

/// Reads into one buffer and counts frames by their length fields.
void BareLoop(benchmark::State& state) {
  Peer peer(&Note);
  const int socket = ::socket(AF_INET, SOCK_STREAM, 0);
  sockaddr_in address = {};
  address.sin_family = AF_INET;
  address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
  address.sin_port = htons(static_cast<uint16_t>(peer.Port()));
  ::connect(socket, reinterpret_cast<sockaddr*>(&address), sizeof address);
  peer.Accept();
  // It has to hold the longest frame whole, or the loop below could never get past it.
  std::vector<char> buffer(16384);
  for (auto _ : state) {
    // This thread reads, so another must send: the burst is over 4 MB, and a send that fills the
    // socket buffers blocks until somebody reads.
    std::thread sender([&peer] { peer.SendBurst(); });
    size_t held = 0;
    for (int64_t frames = 0; frames < Messages;) {
      held += static_cast<size_t>(::recv(socket, buffer.data() + held, buffer.size() - held, 0));
      size_t start = 0;
      while (held - start >= 4) {
        uint32_t length;
        std::memcpy(&length, buffer.data() + start, 4);
        // The length is in network byte order and leaves out its own four bytes: a frame with
        // length 250 that starts at 0 ends at 254.
        const size_t end = start + 4 + ntohl(length);
        if (end > held) {
          break;
        }
        start = end;
        ++frames;
      }
      // The beginning of a cut frame moves to the front, where the next recv adds to it. With 600
      // bytes held and frames of 254, two are counted and 92 bytes stay.
      std::memmove(buffer.data(), buffer.data() + start, held - start);
      held -= start;
    }
    sender.join();
  }
  state.SetItemsProcessed(state.iterations() * Messages);
  ::close(socket);
}

}  // namespace

BENCHMARK(BareLoop)->UseRealTime()->Unit(benchmark::kMillisecond);
// Real time counts here, because the main thread sleeps while messages are handled, and its
// processor time would leave that out.
BENCHMARK_CAPTURE(Receive, Notes, &Note)->UseRealTime()->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Receive, AcknowledgedMessages, &Message)->UseRealTime()->Unit(benchmark::kMillisecond);

BENCHMARK_MAIN();
