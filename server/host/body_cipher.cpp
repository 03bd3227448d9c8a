// OpenSSL's cipher and zlib's gzip form.
#include "server/host/body_cipher.h"

#include <openssl/evp.h>
#include <zlib.h>

#include <memory>

#include "build_settings.h"

namespace server {
namespace {

// Two digits make one byte, so "1f" becomes 31, and an odd digit at the end is dropped. AES-128
// takes 16 bytes from the result whatever its length, so the setting has to hold 32 digits.
std::string KeyBytes() {
  const std::string digits = BuildSettings::BodyCipherKey;
  std::string key;
  for (size_t i = 0; i + 1 < digits.size(); i += 2) {
    key += static_cast<char>(std::stoi(digits.substr(i, 2), nullptr, 16));
  }
  return key;
}

std::optional<std::string> Convert(const std::string& input, bool isEncrypting) {
  static const std::string key = KeyBytes();
  const std::unique_ptr<EVP_CIPHER_CTX, void (*)(EVP_CIPHER_CTX*)> context(EVP_CIPHER_CTX_new(),
                                                                           EVP_CIPHER_CTX_free);
  // Padding adds 1 to 16 bytes when encrypting: 16 bytes of input become 32, 20 become 32 as well.
  // Decrypting gives less than it takes.
  std::string output(input.size() + 16, '\0');
  const auto bytes = [&output](int offset) {
    return reinterpret_cast<unsigned char*>(output.data()) + offset;
  };
  int length = 0;
  int tail = 0;
  // The last step writes behind what the update wrote, hence the offset. When decrypting, it's
  // also the one that fails if the input isn't whole blocks of 16 or ends in malformed padding, as
  // with a wrong key.
  const bool isDone =
      EVP_CipherInit_ex(context.get(), EVP_aes_128_ecb(), nullptr,
                        reinterpret_cast<const unsigned char*>(key.data()), nullptr,
                        isEncrypting ? 1 : 0) == 1 &&
      EVP_CipherUpdate(context.get(), bytes(0), &length, reinterpret_cast<const unsigned char*>(input.data()),
                       static_cast<int>(input.size())) == 1 &&
      EVP_CipherFinal_ex(context.get(), bytes(length), &tail) == 1;
  if (!isDone) {
    return std::nullopt;
  }
  output.resize(static_cast<size_t>(length + tail));
  return output;
}

}  // namespace

std::optional<std::string> Decrypt(const std::string& body) {
  return Convert(body, false);
}

std::string Encrypt(const std::string& text) {
  return *Convert(text, true);
}

std::string Gzip(const std::string& text) {
  z_stream stream{};
  // The 16 on top of MAX_WBITS asks zlib for a gzip header and trailer in place of its own.
  deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, MAX_WBITS + 16, 8, Z_DEFAULT_STRATEGY);
  // Room for the worst case, so that a single call with Z_FINISH can write everything.
  std::string packed(deflateBound(&stream, text.size()), '\0');
  stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(text.data()));
  stream.avail_in = static_cast<uInt>(text.size());
  stream.next_out = reinterpret_cast<Bytef*>(packed.data());
  stream.avail_out = static_cast<uInt>(packed.size());
  deflate(&stream, Z_FINISH);
  packed.resize(stream.total_out);
  deflateEnd(&stream);
  return packed;
}

}  // namespace server
