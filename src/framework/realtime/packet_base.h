// One frame between client and gate, and at the same time the transport that generated code writes a call
// into and reads a reply from.
//
//   length i32, of all that follows | magic 0x0FFF i16 | flags i16 | sequence i32
//   | header words i16 | header | payload
#pragma once

#include <thrift/transport/TVirtualTransport.h>

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <vector>

namespace Lyr::Rpc {
class TAsyncManager;
class _LyrClientCallBack;
}  // namespace Lyr::Rpc

namespace Lyr::Rpc::Container {

class PacketBase : public apache::thrift::transport::TVirtualTransport<PacketBase> {
 public:
  /// Header bytes before the payload, as the client writes them.
  static constexpr size_t HeaderLength = 18;

  /// With a manager, a flush sends what was written.
  explicit PacketBase(std::shared_ptr<TAsyncManager> asyncman = nullptr);

  bool isOpen() const override { return true; }
  void open() override {}
  void close() override {}
  uint32_t read(uint8_t* buffer, uint32_t length);
  void write(const uint8_t* buffer, uint32_t length);
  const uint8_t* borrow(uint8_t* buffer, uint32_t* length);
  void consume(uint32_t length) { _position += length; }
  void flush() override;

  /// Turns what was written into a frame around it.
  void EncodePackage();
  /// Takes a whole frame, length field included, and leaves its payload to be read.
  void DecodePackage(std::vector<uint8_t> frame);
  /// A copy that shares nothing with this packet and does not send by itself.
  PacketBase Clone() const;
  void Clear();

  std::span<const uint8_t> Written() const { return outBuffer; }

  std::string CallName;  // names the handlers of the callback: "Auth" for AuthCallback and AuthException
  int16_t headerMagic = 0x0FFF;
  int16_t flags;
  int32_t seqNum = 1;
  int16_t headerSize = 1;
  std::shared_ptr<_LyrClientCallBack> cb;

 private:
  std::vector<uint8_t> inBuffer;
  std::vector<uint8_t> outBuffer;
  size_t _position = 0;  // in inBuffer
  std::shared_ptr<TAsyncManager> asyncman;
};

}  // namespace Lyr::Rpc::Container
