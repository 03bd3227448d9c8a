// The built-in resources: a folder of files in the application's package.
#include "engine/assets/resources.h"

#include <filesystem>

#include "engine/assets/asset_bundle.h"
#include "engine/log.h"
#include "engine/system/application.h"
#include "engine/system/files.h"

namespace engine {

namespace {

class ResourceFolder : public AssetStore {
 public:
  explicit ResourceFolder(std::string folder) : _folder(std::move(folder)) {
    std::vector<std::string> paths;
    std::error_code problem;
    for (std::filesystem::recursive_directory_iterator entry(_folder, problem), end; !problem && entry != end;
         entry.increment(problem)) {
      if (entry->is_regular_file(problem)) {
        paths.push_back(entry->path().lexically_relative(_folder).generic_string());
      }
    }
    std::sort(paths.begin(), paths.end());
    SetPaths(std::move(paths));
  }

 protected:
  FileReader ReaderOf(size_t index) override {
    return [folder = _folder, name = Paths()[index]](size_t most) {
      std::optional<std::string> content = ReadStartOfFile(folder + "/" + name, most);
      if (!content) {
        Log(LogKind::Error, "resource " + name + " can't be read");
      }
      return content;
    };
  }

 private:
  std::string _folder;
};

std::shared_ptr<ResourceFolder> folder;

ResourceFolder& Folder() {
  if (!folder) {
    folder = std::make_shared<ResourceFolder>(Application::PackagePath() + "/Resources");
  }
  return *folder;
}

}  // namespace

namespace Resources {

Signal<> onUnloadUnusedAssets;

std::shared_ptr<Asset> Load(std::string_view path) {
  return Folder().Load(path);
}

std::shared_ptr<AssetRequest> LoadAsync(std::string_view path) {
  return Folder().LoadAsync(path);
}

void SetFolder(std::string path) {
  folder = std::make_shared<ResourceFolder>(std::move(path));
}

void UnloadUnusedAssets() {
  onUnloadUnusedAssets();
}

}  // namespace Resources

std::shared_ptr<Asset> FindAsset(std::string_view name) {
  for (const std::shared_ptr<AssetBundle>& bundle : AssetBundle::AllLoaded()) {
    if (bundle->Has(name)) {
      return bundle->Load(name);
    }
  }
  return Resources::Load(name);
}

}  // namespace engine
