// MD5 digests of bytes and of files, read in pieces.
#include "util/format/md5_utils.h"

#include <openssl/evp.h>

#include <fstream>

namespace {

// Computes MD5 through OpenSSL in three steps: construction starts the digest, Add may follow many
// times, and Hex finishes it and so comes last, once. GetMd5 adds its bytes in one go, GetFileMd5
// block by block, so a large file never lies in memory whole.
class Digest {
 public:
  Digest() { EVP_DigestInit_ex(_context.get(), EVP_md5(), nullptr); }

  void Add(std::string_view bytes) { EVP_DigestUpdate(_context.get(), bytes.data(), bytes.size()); }

  std::string Hex() {
    std::array<unsigned char, EVP_MAX_MD_SIZE> digest;
    unsigned int size = 0;
    EVP_DigestFinal_ex(_context.get(), digest.data(), &size);
    std::string hex;
    for (unsigned int i = 0; i < size; ++i) {
      // The high half of the byte comes first: 0x1F is written as "1f".
      hex.push_back("0123456789abcdef"[digest[i] >> 4]);
      hex.push_back("0123456789abcdef"[digest[i] & 15]);
    }
    return hex;
  }

 private:
  std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> _context{EVP_MD_CTX_new(), EVP_MD_CTX_free};
};

}  // namespace

namespace Md5Utils {

std::string GetMd5(std::string_view bytes) {
  Digest digest;
  digest.Add(bytes);
  return digest.Hex();
}

std::string GetFileMd5(const std::string& filePath) {
  std::ifstream file(filePath, std::ios::binary);
  if (!file) {
    return "";
  }
  Digest digest;
  std::array<char, 65536> block;
  // The last, short block makes read fail although it delivered bytes, so gcount decides: 70000
  // bytes come as 65536, then 4464, then 0.
  while (file.read(block.data(), block.size()), file.gcount() > 0) {
    digest.Add({block.data(), static_cast<size_t>(file.gcount())});
  }
  return digest.Hex();
}

}  // namespace Md5Utils
