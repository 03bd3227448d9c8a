// Numbers of the frame format, byte order, message ids and addresses, shared by the real-time run time.
#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>

namespace Lyr::Rpc::CommonService {

// Kinds of frames.
constexpr int16_t TRANSPORT_CALL = 1;
constexpr int16_t TRANSPORT_REPLAY = 2;
constexpr int16_t TRANSPORT_ONEWAY = 4;  // marks a packet inside the client; travels as a call
constexpr int16_t TRANSPORT_PUSH = 9;
/// Never travels: tells the client that its connection has ended.
constexpr int16_t TRANSPORT_EVENT_CLOSED = 999;

// Big-endian, as all numbers of a frame.
std::array<uint8_t, 2> GetI16Byte(int16_t value);
std::array<uint8_t, 4> GetI32Byte(int32_t value);
/// Fail with std::out_of_range when the bytes end too early.
int16_t ReadI16(std::span<const uint8_t> bytes, size_t offset = 0);
int32_t ReadI32(std::span<const uint8_t> bytes, size_t offset = 0);

/// A fresh message id: the seconds since 1970 followed by eight random digits.
int64_t GenID();
int64_t GenID(int64_t seconds, std::span<const uint8_t, 8> random);

/// The address under which a network without IPv4 reaches a dotted IPv4 address; empty when it isn't one.
std::string ConvertToIpv6(std::string_view ip);

}  // namespace Lyr::Rpc::CommonService
