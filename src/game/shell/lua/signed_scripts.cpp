// From the signature to the list, from the list to the bundles, from the bundles to their scripts.
#include "game/shell/lua/signed_scripts.h"

#include <openssl/evp.h>
#include <openssl/pem.h>
#include <openssl/sha.h>

#include <array>
#include <memory>
#include <stdexcept>

#include "base/json.h"
#include "engine/assets/asset_bundle.h"
#include "engine/assets/asset_path.h"
#include "engine/assets/resources.h"
#include "engine/assets/text_asset.h"
#include "framework/assets/asset_path_utils.h"
#include "framework/assets/io_utils.h"
#include "framework/assets/sync/asset_bundle_synchro.h"
#include "framework/core/n_logger.h"

namespace SignedScripts {
namespace {

// Reads scripts through a chain of checks: the signature vouches for the list and its digests, a
// digest vouches for a bundle's file, and only then is the bundle opened and its text assets
// copied into the map. A bundle type whose remote listing lacks the list file is passed over. A
// std::runtime_error anywhere in the chain drops what was gathered so far, for all types, so the
// caller gets the whole set or an empty map.
constexpr const char* ListName = "script_bundles.json";
constexpr const char* PublicKey = "TextAsset/ScriptKey.txt";

const unsigned char* Bytes(std::string_view text) {
  return reinterpret_cast<const unsigned char*>(text.data());
}

/// False also when the digits are none, or of another number of bytes.
template <size_t Size>
bool ReadHex(const std::string& digits, std::array<unsigned char, Size>& bytes) {
  // The array's size bounds the write, and the count catches digits that are too few: 62 digits
  // where a SHA-256 is wanted give 31 bytes, not 32, and are refused.
  size_t count = 0;
  return OPENSSL_hexstr2buf_ex(bytes.data(), Size, &count, digits.c_str(), '\0') == 1 && count == Size;
}

bool IsSigned(const Json& list) {
  // These must be the very bytes that were signed. A bundle "a" with digest "0f" gives "script
  // bundles\na 0f\n"; another order or one space more makes the check fail.
  std::string message = "script bundles\n";
  for (const Json::Member& bundle : list["bundles"].Members()) {
    message += std::string(bundle.Key()) + " " + bundle.value.AsText() + "\n";
  }
  // Not through the asset manager, which would take a key out of a downloaded bundle, too.
  const auto file = std::dynamic_pointer_cast<engine::TextAsset>(engine::Resources::Load(PublicKey));
  std::array<unsigned char, 64> signature{};
  if (!file || !ReadHex(list["signature"].AsText(), signature)) {
    return false;
  }
  // BIO_new_mem_buf doesn't copy, so the asset's bytes have to stay alive until the key has been
  // parsed.
  const std::unique_ptr<BIO, decltype(&BIO_free)> source(
      BIO_new_mem_buf(file->Bytes().data(), static_cast<int>(file->Bytes().size())), &BIO_free);
  const std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)> key(
      PEM_read_bio_PUBKEY(source.get(), nullptr, nullptr, nullptr), &EVP_PKEY_free);
  const std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> check(EVP_MD_CTX_new(), &EVP_MD_CTX_free);
  // A key that can't be parsed is null and ends the chain before it is used. Ed25519 hashes the
  // message itself, hence no digest is named and the whole message goes in with one call.
  return key && EVP_PKEY_id(key.get()) == EVP_PKEY_ED25519 &&
         EVP_DigestVerifyInit(check.get(), nullptr, nullptr, nullptr, key.get()) == 1 &&
         EVP_DigestVerify(check.get(), signature.data(), signature.size(), Bytes(message), message.size()) ==
             1;
}

// Compares bytes, not digits, so a digest in capitals matches as well.
bool HasDigest(std::string_view content, const std::string& digits) {
  std::array<unsigned char, SHA256_DIGEST_LENGTH> wanted{};
  std::array<unsigned char, SHA256_DIGEST_LENGTH> actual{};
  SHA256(Bytes(content), content.size(), actual.data());
  return ReadHex(digits, wanted) && actual == wanted;
}

void ReadBundle(const std::string& type, const std::string& name, const std::string& digest, Texts& scripts) {
  const std::string path = AssetPathUtils::GetLocalBundleFilePath(type, name);
  // A file that can't be read is hashed as empty content, so it fails here like a changed one,
  // unless an empty file was signed.
  if (!HasDigest(IOUtils::ReadGameAsset(path).value_or(""), digest)) {
    AssetBundleSynchro::Instance().DeleteLocalBundle(name);  // the next start fetches it anew
    throw std::runtime_error(path + " is not the bundle that was signed");
  }
  const auto bundle = engine::AssetBundle::LoadFromFile(IOUtils::GetFullGameAssetPath(path, false));
  for (const std::string& file : bundle->Paths()) {
    // Assets that aren't text fail the cast and are skipped. As emplace keeps an existing entry,
    // the first script read wins when two paths differ only in capitals.
    if (const auto script = std::dynamic_pointer_cast<engine::TextAsset>(bundle->Load(file))) {
      scripts.emplace(engine::Lower(file), script->Text());
    }
  }
}

void ReadBundleType(const std::string& type, Texts& scripts) {
  const Json list =
      Json::Parse(IOUtils::ReadGameAssetAsText(AssetPathUtils::GetLocalBundleFilePath(type, ListName)));
  if (!IsSigned(list)) {
    throw std::runtime_error("their list has no valid signature");
  }
  for (const Json::Member& bundle : list["bundles"].Members()) {
    ReadBundle(type, std::string(bundle.Key()), bundle.value.AsText(), scripts);
  }
}

}  // namespace

Texts Read() {
  const AssetBundleSynchro& synchro = AssetBundleSynchro::Instance();
  Texts scripts;
  try {
    for (const std::string& type : synchro.AllBundleType()) {
      if (synchro.GetRemoteBundleMd5s(type).contains(ListName)) {
        ReadBundleType(type, scripts);
      }
    }
  } catch (const std::runtime_error& problem) {
    NLogger::Error("[Lua] Downloaded scripts are not run: {0}", problem.what());
    return {};
  }
  return scripts;
}

}  // namespace SignedScripts
