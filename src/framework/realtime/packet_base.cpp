// Frame codec of the real-time connection.
#include "framework/realtime/packet_base.h"

#include <thrift/transport/TTransportException.h>

#include "framework/realtime/async_manager.h"
#include "framework/realtime/common_service.h"

namespace Lyr::Rpc::Container {
namespace {

using apache::thrift::TConfiguration;
using apache::thrift::transport::TTransportException;

/// One for all packets: each transport would make its own. Never destroyed, since a connection's threads may
/// still be ending when the program does.
const std::shared_ptr<TConfiguration>& Configuration() {
  using Shared = std::shared_ptr<TConfiguration>;
  static const Shared& configuration =
      *std::make_unique<Shared>(std::make_shared<TConfiguration>(TAsyncManager::MAX_BUFFER_SIZE)).release();
  return configuration;
}

}  // namespace

PacketBase::PacketBase(std::shared_ptr<TAsyncManager> manager)
    : TVirtualTransport(Configuration()),
      flags(CommonService::TRANSPORT_CALL),
      asyncman(std::move(manager)) {}

uint32_t PacketBase::read(uint8_t* buffer, uint32_t length) {
  const auto count = static_cast<uint32_t>(std::min<size_t>(length, inBuffer.size() - _position));
  std::copy_n(inBuffer.begin() + static_cast<ptrdiff_t>(_position), count, buffer);
  _position += count;
  return count;
}

const uint8_t* PacketBase::borrow(uint8_t*, uint32_t* length) {
  const size_t left = inBuffer.size() - _position;
  if (left < *length) {
    return nullptr;
  }
  *length = static_cast<uint32_t>(left);
  return inBuffer.data() + _position;
}

void PacketBase::write(const uint8_t* buffer, uint32_t length) {
  outBuffer.insert(outBuffer.end(), buffer, buffer + length);
}

void PacketBase::flush() {
  if (!asyncman) {
    return;
  }
  asyncman->Send(Clone());
  cb = nullptr;
  inBuffer.clear();
  outBuffer.clear();
  _position = 0;
  ++seqNum;
}

void PacketBase::EncodePackage() {
  const bool isOneWay = flags == CommonService::TRANSPORT_ONEWAY;
  std::vector<uint8_t> frame;
  frame.reserve(HeaderLength + outBuffer.size());
  const auto put = [&frame](const auto& bytes) { frame.insert(frame.end(), bytes.begin(), bytes.end()); };
  put(CommonService::GetI32Byte(static_cast<int32_t>(outBuffer.size() + HeaderLength - 4)));
  put(CommonService::GetI16Byte(headerMagic));
  put(CommonService::GetI16Byte(isOneWay ? CommonService::TRANSPORT_CALL : flags));
  put(CommonService::GetI32Byte(isOneWay ? -1 : seqNum));
  put(CommonService::GetI16Byte(headerSize));
  put(CommonService::GetI32Byte(0));
  put(outBuffer);
  outBuffer = std::move(frame);
}

void PacketBase::DecodePackage(std::vector<uint8_t> frame) {
  headerMagic = CommonService::ReadI16(frame, 4);
  flags = CommonService::ReadI16(frame, 6);
  seqNum = CommonService::ReadI32(frame, 8);
  headerSize = CommonService::ReadI16(frame, 12);
  if (headerSize < 0) {
    throw TTransportException(TTransportException::CORRUPTED_DATA, "Frame with a negative header size");
  }
  inBuffer = std::move(frame);
  _position = std::min(inBuffer.size(), size_t{14} + 4 * static_cast<size_t>(headerSize));
  updateKnownMessageSize(static_cast<long>(inBuffer.size() - _position));
}

PacketBase PacketBase::Clone() const {
  PacketBase copy;
  copy.CallName = CallName;
  copy.headerMagic = headerMagic;
  copy.flags = flags;
  copy.seqNum = seqNum;
  copy.headerSize = headerSize;
  copy.cb = cb;
  copy.inBuffer.assign(inBuffer.begin() + static_cast<ptrdiff_t>(_position), inBuffer.end());
  copy.outBuffer = outBuffer;
  return copy;
}

void PacketBase::Clear() {
  cb = nullptr;
  asyncman = nullptr;
  inBuffer.clear();
  outBuffer.clear();
  _position = 0;
}

}  // namespace Lyr::Rpc::Container
