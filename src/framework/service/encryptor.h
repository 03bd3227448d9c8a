// The cipher of request and answer bodies. Its key is a setting of the build that the game servers share.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace Brimwork {

/// AES-128 in ECB mode with PKCS#7 padding. Ready between Initialize and Release.
class AesCoder {
 public:
  static void Initialize();
  static void Release();

  // They throw when the cipher isn't ready, when the input is empty and when it can't be decrypted.
  static std::string Encode(std::string_view plainText);
  static std::string Decode(std::string_view cipherText) { return Decode2Bytes(cipherText); }
  static std::string Decode2Bytes(std::string_view cipherData);

  /// The value of two hexadecimal digits.
  static uint8_t ConvertHex2Byte(std::string_view code, size_t offset);
};

class Encryptor {
 public:
  /// The body for a request's JSON text: encrypted when the switch of the requests is on.
  static std::string Encode(const std::string& json);
  static std::string Decode(const std::string& bytes, bool encrypt);
  /// Decrypts, then unpacks what is packed. Bytes that can't be decrypted stay as they are.
  static std::string Decode(const std::string& bytes);
};

}  // namespace Brimwork
