// Digests and random texts, for signatures and tokens.
#pragma once

#include <openssl/evp.h>
#include <openssl/rand.h>

#include <string>
#include <string_view>

namespace server {

inline std::string Hexadecimal(const unsigned char* bytes, size_t count) {
  std::string text;
  for (size_t i = 0; i < count; ++i) {
    // The high half comes first: 0xa7 gives "a7".
    text += "0123456789abcdef"[bytes[i] >> 4];
    text += "0123456789abcdef"[bytes[i] & 15];
  }
  return text;
}

inline std::string Md5(std::string_view text) {
  // Has room for the longest digest OpenSSL knows; MD5 sets the length to 16, which makes 32
  // digits.
  unsigned char digest[EVP_MAX_MD_SIZE];
  unsigned int length = 0;
  EVP_Digest(text.data(), text.size(), digest, &length, EVP_md5(), nullptr);
  return Hexadecimal(digest, length);
}

inline std::string RandomToken() {
  unsigned char bytes[16];
  RAND_bytes(bytes, sizeof bytes);
  // 16 random bytes give 32 digits, so a token can stand in JSON or a form without escaping.
  return Hexadecimal(bytes, sizeof bytes);
}

}  // namespace server
