// Byte order, message ids and addresses of the real-time run time.
#include "framework/realtime/common_service.h"

#include <openssl/rand.h>

#include <chrono>
#include <stdexcept>

#include "base/parse_number.h"

namespace Lyr::Rpc::CommonService {
namespace {

// Turns numbers into big-endian bytes and back, makes message ids and rewrites dotted IPv4
// addresses as IPv6 ones. Read serves both widths and checks the range before it touches a byte.
// The functions share no state. GenID is split into a part that fetches the clock and random bytes
// and one that only computes, which gives the same id for the same input.
template <class T>
T Read(std::span<const uint8_t> bytes, size_t offset) {
  // The offset goes first, since the subtraction would wrap round if it lay beyond the end.
  if (offset > bytes.size() || bytes.size() - offset < sizeof(T)) {
    throw std::out_of_range("number beyond the end of a frame");
  }
  std::make_unsigned_t<T> value = 0;
  for (size_t i = 0; i < sizeof(T); ++i) {
    // The bytes FF FE build up 65534, which the cast to int16_t turns into -2.
    value = static_cast<std::make_unsigned_t<T>>(value << 8 | bytes[offset + i]);
  }
  return static_cast<T>(value);
}

}  // namespace

std::array<uint8_t, 2> GetI16Byte(int16_t value) {
  return {static_cast<uint8_t>(value >> 8), static_cast<uint8_t>(value)};
}

std::array<uint8_t, 4> GetI32Byte(int32_t value) {
  return {static_cast<uint8_t>(value >> 24), static_cast<uint8_t>(value >> 16),
          static_cast<uint8_t>(value >> 8), static_cast<uint8_t>(value)};
}

int16_t ReadI16(std::span<const uint8_t> bytes, size_t offset) {
  return Read<int16_t>(bytes, offset);
}
int32_t ReadI32(std::span<const uint8_t> bytes, size_t offset) {
  return Read<int32_t>(bytes, offset);
}

int64_t GenID() {
  std::array<uint8_t, 8> random;
  for (uint8_t& byte : random) {
    do {
      if (RAND_bytes(&byte, 1) != 1) {
        throw std::runtime_error("no random bytes for a message id");
      }
    } while (byte == 0);
  }
  const auto now = std::chrono::system_clock::now().time_since_epoch();
  return GenID(std::chrono::duration_cast<std::chrono::seconds>(now).count(), random);
}

int64_t GenID(int64_t seconds, std::span<const uint8_t, 8> random) {
  int64_t id = seconds;
  for (const uint8_t byte : random) {
    // A byte of 23 picks index 3, the digit 4, so 17 becomes 174.
    id = id * 10 + "1234567890"[byte % 10] - '0';
  }
  return id;
}

std::string ConvertToIpv6(std::string_view ip) {
  std::array<int, 4> parts;
  for (size_t i = 0; i < parts.size(); ++i) {
    const size_t dot = ip.find('.');
    // The first three parts need a dot behind them and the last must have none, so three or five
    // parts give an empty text.
    if ((dot == std::string_view::npos) != (i == parts.size() - 1)) {
      return {};
    }
    parts[i] = ReadNumber<int>(ip.substr(0, dot)).value_or(-1);
    if (parts[i] < 0 || parts[i] > 255) {
      return {};
    }
    ip.remove_prefix(dot == std::string_view::npos ? ip.size() : dot + 1);
  }
  char text[24];
  // Parts 10 and 1 make 2561, printed as a01.
  std::snprintf(text, sizeof text, "64:ff9b::%x:%x", parts[0] * 256 + parts[1], parts[2] * 256 + parts[3]);
  return text;
}

}  // namespace Lyr::Rpc::CommonService
