// Frames of the real-time connection, as the gate writes and reads them. The payload is one Thrift message.
#pragma once

#include <arpa/inet.h>

#include <cstdint>
#include <cstring>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>

namespace server {

struct Frame {
  static constexpr int16_t Call = 1;
  static constexpr int16_t Reply = 2;
  static constexpr int16_t Push = 9;
  static constexpr int16_t Magic = 0x0FFF;
  static constexpr uint32_t LargestLength = 2097152;

  int16_t flags = 0;
  int32_t sequence = 0;
  std::string payload = {};

  std::string Bytes() const {
    std::string bytes;
    const auto put = [&bytes](auto value) {
      bytes.append(reinterpret_cast<const char*>(&value), sizeof value);
    };
    put(htonl(static_cast<uint32_t>(payload.size() + 14)));
    put(htons(Magic));
    put(htons(static_cast<uint16_t>(flags)));
    put(htonl(static_cast<uint32_t>(sequence)));
    put(htons(1));
    put(uint32_t{0});
    return bytes + payload;
  }

  /// Takes the first whole frame from the front of what was received; none when more must come first.
  static std::optional<Frame> Take(std::string& received) {
    if (received.size() < 18) {
      return std::nullopt;
    }
    const auto read = [&received](size_t offset, auto value) {
      std::memcpy(&value, received.data() + offset, sizeof value);
      return value;
    };
    const size_t length = ntohl(read(0, uint32_t{}));
    const size_t start = 14 + size_t{4} * ntohs(read(12, uint16_t{}));
    if (ntohs(read(4, uint16_t{})) != Magic || length > LargestLength || length + 4 < start) {
      throw std::runtime_error("no frame of this service");
    }
    if (received.size() < length + 4) {
      return std::nullopt;
    }
    Frame frame{static_cast<int16_t>(ntohs(read(6, uint16_t{}))),
                static_cast<int32_t>(ntohl(read(8, uint32_t{}))), received.substr(start, length + 4 - start)};
    received.erase(0, length + 4);
    return frame;
  }
};

}  // namespace server
