// OpenSSL's AES behind the two coders.
#include "framework/service/encryptor.h"

#include <openssl/crypto.h>
#include <openssl/evp.h>

#include <array>
#include <memory>
#include <mutex>
#include <stdexcept>

#include "build_settings.h"
#include "framework/core/n_logger.h"
#include "framework/service/service_parameter.h"
#include "util/format/gzip_utils.h"

namespace Brimwork {
namespace {

// Puts request and answer bodies through AES with one key that the whole process shares.
// AesCoder::Initialize fills the key from hexadecimal build settings, and encryption and
// decryption both end in RunCipher, which holds the mutex for its whole run, so two threads take
// turns. Before Initialize and after Release it throws. Encryptor sits on top: requests are
// encrypted when the service switch is on, and an answer that fails to decrypt is logged and still
// goes on to unpacking.
constexpr size_t KeyBytes = 16;
constexpr int BlockBytes = 16;

using Context = std::unique_ptr<EVP_CIPHER_CTX, void (*)(EVP_CIPHER_CTX*)>;

/// Answers are decoded on the background worker while requests are encoded on the main thread.
struct Cipher {
  std::mutex lock;
  std::array<uint8_t, KeyBytes> key{};
  std::array<uint8_t, KeyBytes> vector{};  // without effect in this mode
  bool isReady = false;
};

Cipher& TheCipher() {
  static Cipher cipher;
  return cipher;
}

std::string RunCipher(std::string_view input, bool isEncrypting, const char* argument) {
  if (input.empty()) {
    throw std::invalid_argument(argument);
  }
  Cipher& cipher = TheCipher();
  std::lock_guard lock(cipher.lock);
  if (!cipher.isReady) {
    throw std::logic_error("[Encryptor] the cipher is not initialized");
  }
  const Context context(EVP_CIPHER_CTX_new(), &EVP_CIPHER_CTX_free);
  // Padding adds 1 to 16 bytes, so one spare block is enough: 20 bytes encrypt to 32, and 36 are
  // reserved.
  std::string output(input.size() + BlockBytes, '\0');
  auto* bytes = reinterpret_cast<uint8_t*>(output.data());
  int length = 0;
  int tail = 0;
  const bool isDone =
      EVP_CipherInit_ex(context.get(), EVP_aes_128_ecb(), nullptr, cipher.key.data(), cipher.vector.data(),
                        isEncrypting ? 1 : 0) == 1 &&
      EVP_CipherUpdate(context.get(), bytes, &length, reinterpret_cast<const uint8_t*>(input.data()),
                       static_cast<int>(input.size())) == 1 &&
      EVP_CipherFinal_ex(context.get(), bytes + length, &tail) == 1;
  if (!isDone) {
    throw std::runtime_error("the data is not a whole number of blocks or its padding is invalid");
  }
  // Cuts the spare room off. Decrypting those 32 bytes, the update holds back the last block and
  // gives 16, and the final step strips the padding and gives 4, so 20 remain.
  output.resize(static_cast<size_t>(length + tail));
  return output;
}

}  // namespace

void AesCoder::Initialize() {
  Cipher& cipher = TheCipher();
  std::lock_guard lock(cipher.lock);
  const std::string_view key = BuildSettings::BodyCipherKey;
  const std::string_view vector = BuildSettings::BodyCipherVector;
  // Two digits make a byte, hence 32 characters each. A wrong length throws before the stored key
  // is touched.
  if (key.size() != KeyBytes * 2 || vector.size() != KeyBytes * 2) {
    throw std::runtime_error("[Encryptor]Aes Create Fail.");
  }
  for (size_t i = 0; i < KeyBytes; ++i) {
    cipher.key[i] = ConvertHex2Byte(key, i * 2);
    cipher.vector[i] = ConvertHex2Byte(vector, i * 2);
  }
  cipher.isReady = true;
}

void AesCoder::Release() {
  Cipher& cipher = TheCipher();
  std::lock_guard lock(cipher.lock);
  // Unlike a plain fill, this call isn't optimized away.
  OPENSSL_cleanse(cipher.key.data(), cipher.key.size());
  cipher.isReady = false;
}

std::string AesCoder::Encode(std::string_view plainText) {
  return RunCipher(plainText, true, "plainText");
}

std::string AesCoder::Decode2Bytes(std::string_view cipherData) {
  return RunCipher(cipherData, false, "cipherData");
}

uint8_t AesCoder::ConvertHex2Byte(std::string_view code, size_t offset) {
  return static_cast<uint8_t>(std::stoi(std::string(code.substr(offset, 2)), nullptr, 16));
}

std::string Encryptor::Encode(const std::string& json) {
  return ServiceParameter::Encrypt ? AesCoder::Encode(json) : json;
}

std::string Encryptor::Decode(const std::string& bytes, bool encrypt) {
  return encrypt ? Decode(bytes) : bytes;
}

std::string Encryptor::Decode(const std::string& bytes) {
  // Starts as a copy, so that after a failure the untouched bytes reach the unpacking. Empty input
  // takes this way too, since RunCipher throws on it.
  std::string plain = bytes;
  try {
    plain = AesCoder::Decode2Bytes(bytes);
  } catch (const std::exception& error) {
    NLogger::Error("[Encryptor] Decode: {0}", error.what());
  }
  return GzipUtils::DecodeByGzip(plain);
}

}  // namespace Brimwork
