// Finding and reading the files of a store.
#include "engine/assets/asset_store.h"

#include "engine/assets/asset_path.h"
#include "engine/assets/background_work.h"
#include "engine/assets/template_models.h"
#include "engine/log.h"
#include "engine/time.h"

namespace engine {

/// Reads the asset when it is first asked in a later frame, unless this frame has already read enough. What
/// has a decoder is read and decoded beside the main thread, and so are the models that a template names.
class AssetStore::Request : public AssetRequest {
 public:
  Request(AssetStore* store, std::string_view name)
      : _store(store), _name(name), _frame(Time::FrameCount()) {}

  bool IsDone() override {
    if (!_isDone && Time::FrameCount() != _frame && MayRead()) {
      const auto start = std::chrono::steady_clock::now();
      _isDone = Read();
      spent += std::chrono::steady_clock::now() - start;
    }
    return _isDone;
  }

  std::shared_ptr<Asset> Result() const override { return _result; }

  static inline int64_t fullFrame = -1;  // the last one in which a request had to wait

 private:
  /// False as long as something is being decoded.
  bool Read() {
    const size_t* index = _store ? _store->Find(_name) : nullptr;
    if (index == nullptr || !_store->_loaded[*index].expired()) {
      _result = _store ? _store->Load(_name) : nullptr;
      return true;
    }
    if (!_source) {
      _source = _store->SourceOf(*index);
      if (HasDecoder(_source->path)) {
        _decoded = DecodeAsset(*_source);
      } else {
        _models = RequestModels(*_source);
      }
    }
    if (!_decoded.valid()) {
      const bool isReady = std::ranges::all_of(_models, &AssetRequest::IsDone);
      _result = isReady ? _store->Load(*index, *_source) : nullptr;
      return isReady;
    }
    if (_decoded.wait_for(std::chrono::seconds(0)) != std::future_status::ready) {
      return false;
    }
    _result = FinishAsset(*_source, std::move(_decoded));
    _store->_loaded[*index] = _result;
    return true;
  }

  static bool MayRead() {
    constexpr std::chrono::milliseconds PerFrame(8);
    if (spentFrame != Time::FrameCount()) {
      spentFrame = Time::FrameCount();
      spent = {};
    }
    if (spent >= PerFrame) {
      fullFrame = spentFrame;
    }
    return spent < PerFrame;
  }

  static inline int64_t spentFrame = -1;
  static inline std::chrono::steady_clock::duration spent{};

  Ref<AssetStore> _store;  // a bundle may be unloaded meanwhile
  std::string _name;
  int64_t _frame;
  bool _isDone = false;
  std::optional<AssetSource> _source;  // once its reading has begun
  std::future<AssetMaker> _decoded;
  std::vector<std::shared_ptr<AssetRequest>> _models;  // held until the template is read
  std::shared_ptr<Asset> _result;
};

bool AssetStore::IsBehind() {
  return Request::fullFrame == Time::FrameCount() || BackgroundWork::IsUnderWay();
}

void AssetStore::SetPaths(std::vector<std::string> paths) {
  _paths = std::move(paths);
  _loaded.assign(_paths.size(), {});
  _index.clear();
  // Whole paths first: they never collide. Shorter names go to the first file that has them, templates before
  // models and those before all others, since a template, its model and its picture may bear one name.
  for (size_t i = 0; i < _paths.size(); ++i) {
    _index.emplace(Lower(_paths[i]), i);
  }
  for (const std::string_view wanted : {".prefab", ".glb", ""}) {
    for (size_t i = 0; i < _paths.size(); ++i) {
      const std::string path = Lower(_paths[i]);
      if (path.ends_with(wanted)) {
        _index.emplace(WithoutExtension(path), i);
        _index.emplace(FileNameOf(path), i);
        _index.emplace(WithoutExtension(FileNameOf(path)), i);
      }
    }
  }
}

const size_t* AssetStore::Find(std::string_view name) const {
  const auto found = _index.find(Lower(name));
  return found == _index.end() ? nullptr : &found->second;
}

AssetSource AssetStore::SourceOf(size_t index) {
  const std::string& path = _paths[index];
  return {std::string(WithoutExtension(FileNameOf(path))), path, ReaderOf(index)};
}

std::shared_ptr<Asset> AssetStore::Load(std::string_view name) {
  const size_t* index = Find(name);
  if (index == nullptr) {
    return nullptr;
  }
  if (std::shared_ptr<Asset> loaded = _loaded[*index].lock()) {
    return loaded;
  }
  return Load(*index, SourceOf(*index));
}

std::shared_ptr<Asset> AssetStore::Load(size_t index, const AssetSource& source) {
  static std::set<std::pair<const AssetStore*, size_t>> beingRead;
  const std::pair key(this, index);
  if (!beingRead.insert(key).second) {
    Log(LogKind::Error, source.path + " names itself, or an asset that names it");
    return nullptr;
  }
  std::shared_ptr<Asset> asset = OpenAsset(source);
  beingRead.erase(key);
  _loaded[index] = asset;
  return asset;
}

std::shared_ptr<AssetRequest> AssetStore::LoadAsync(std::string_view name) {
  return std::make_shared<Request>(this, name);
}

}  // namespace engine
