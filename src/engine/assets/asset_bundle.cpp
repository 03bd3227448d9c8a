// Reading bundles through libzip.
#include "engine/assets/asset_bundle.h"

#include <zip.h>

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

  zip_t* file = nullptr;
  std::vector<zip_uint64_t> entries;  // parallel to the store's paths: folders have no asset
};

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
  auto archive = std::make_unique<Archive>();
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

AssetBundle::AssetBundle(std::string name, std::unique_ptr<Archive> archive)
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

bool AssetBundle::ReadFile(size_t index, std::string& bytes) {
  if (!_archive) {
    return false;
  }
  const zip_uint64_t entry = _archive->entries[index];
  zip_stat_t stat;
  zip_file_t* file = zip_fopen_index(_archive->file, entry, 0);
  bool isRead = false;
  if (file != nullptr && zip_stat_index(_archive->file, entry, 0, &stat) == 0) {
    // The size comes from the file: it is believed only as far as there is content.
    std::array<char, 65536> block;
    zip_int64_t count = 0;
    while ((count = zip_fread(file, block.data(), block.size())) > 0) {
      bytes.append(block.data(), static_cast<size_t>(count));
    }
    isRead = count == 0 && bytes.size() == stat.size;
  }
  if (file != nullptr) {
    isRead = zip_fclose(file) == 0 && isRead;  // closing checks the sum of the content
  }
  if (!isRead) {
    Log(LogKind::Error, "bundle " + _name + ": " + Paths()[index] + " can't be read");
  }
  return isRead;
}

}  // namespace engine
