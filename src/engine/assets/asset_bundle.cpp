// Reading bundles through libzip.
#include "engine/assets/asset_bundle.h"

#include <zip.h>

#include <mutex>
#include <stdexcept>

#include "engine/assets/asset_path.h"
#include "engine/log.h"

namespace engine {

namespace {

std::vector<AssetBundle*>& Loaded() {
  // Never destroyed: the last bundles go with the program's own static objects.
  static std::vector<AssetBundle*>& loaded = *std::make_unique<std::vector<AssetBundle*>>().release();
  return loaded;
}

}  // namespace

struct AssetBundle::Archive {
  ~Archive() { zip_discard(file); }

  std::optional<std::string> Read(zip_uint64_t entry, size_t most);

  zip_t* file = nullptr;
  std::vector<zip_uint64_t> entries;  // parallel to the store's paths: folders have no asset
  std::mutex isBeingRead;
};

std::optional<std::string> AssetBundle::Archive::Read(zip_uint64_t entry, size_t most) {
  const std::lock_guard lock(isBeingRead);
  zip_stat_t stat;
  zip_file_t* content = zip_fopen_index(file, entry, 0);
  if (content == nullptr) {
    return std::nullopt;
  }
  std::string bytes;
  bool isRead = false;
  if (zip_stat_index(file, entry, 0, &stat) == 0) {
    // The size comes from the file: it is believed only as far as there is content.
    constexpr zip_uint64_t MostPacked = 1032;  // times
    const size_t wanted = std::min<zip_uint64_t>(stat.size, most);
    bytes.reserve(std::min<zip_uint64_t>(wanted, stat.comp_size * MostPacked));
    std::array<char, 65536> block;
    zip_int64_t count = 0;
    while ((count = zip_fread(content, block.data(), std::min(block.size(), most - bytes.size()))) > 0) {
      bytes.append(block.data(), static_cast<size_t>(count));
    }
    isRead = count == 0 && bytes.size() == wanted;
  }
  isRead = zip_fclose(content) == 0 && isRead;  // the end of a file brings the sum of its content
  return isRead ? std::optional(std::move(bytes)) : std::nullopt;
}

std::shared_ptr<AssetBundle> AssetBundle::LoadFromFile(const std::string& path) {
  int code = 0;
  zip_t* file = zip_open(path.c_str(), ZIP_RDONLY, &code);
  if (file == nullptr) {
    zip_error_t error;
    zip_error_init_with_code(&error, code);
    const std::string reason = zip_error_strerror(&error);
    zip_error_fini(&error);
    throw std::runtime_error(reason);
  }
  auto archive = std::make_shared<Archive>();
  archive->file = file;
  std::vector<std::string> paths;
  for (zip_int64_t i = 0; i < zip_get_num_entries(file, 0); ++i) {
    const char* name = zip_get_name(file, static_cast<zip_uint64_t>(i), 0);
    if (name != nullptr && !std::string_view(name).ends_with('/')) {
      paths.emplace_back(name);
      archive->entries.push_back(static_cast<zip_uint64_t>(i));
    }
  }
  const char* comment = zip_get_archive_comment(file, nullptr, 0);
  std::string name = comment != nullptr && *comment != '\0' ? comment : std::string(FileNameOf(path));
  std::shared_ptr<AssetBundle> bundle(new AssetBundle(std::move(name), std::move(archive)));
  bundle->SetPaths(std::move(paths));
  return bundle;
}

AssetBundle::AssetBundle(std::string name, std::shared_ptr<Archive> archive)
    : _name(std::move(name)), _archive(std::move(archive)) {
  Loaded().push_back(this);
}

AssetBundle::~AssetBundle() {
  Unload();
}

std::vector<std::shared_ptr<AssetBundle>> AssetBundle::AllLoaded() {
  std::vector<std::shared_ptr<AssetBundle>> bundles;
  for (AssetBundle* bundle : Loaded()) {
    if (std::shared_ptr<AssetBundle> held = Shared(bundle)) {
      bundles.push_back(std::move(held));
    }
  }
  return bundles;
}

void AssetBundle::Unload() {
  if (_archive) {
    _archive.reset();
    std::erase(Loaded(), this);
    Expire();
  }
}

FileReader AssetBundle::ReaderOf(size_t index) {
  return [archive = _archive, bundle = _name, path = Paths()[index], index](size_t most) {
    std::optional<std::string> content;
    if (archive) {
      content = archive->Read(archive->entries[index], most);
      if (!content) {
        Log(LogKind::Error, "bundle " + bundle + ": " + path + " can't be read");
      }
    }
    return content;
  };
}

}  // namespace engine
