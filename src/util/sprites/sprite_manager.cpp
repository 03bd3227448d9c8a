// Finding, loading and showing sprites.
#include "util/sprites/sprite_manager.h"

#include <ranges>

#include "engine/assets/asset_path.h"
#include "engine/assets/object_template.h"
#include "engine/render/picture_file.h"
#include "engine/render/sprite_atlas.h"
#include "engine/render/sprite_renderer.h"
#include "engine/scene/transform.h"
#include "engine/time.h"
#include "engine/ui/image.h"
#include "framework/assets/sync/asset_bundle_synchro.h"
#include "framework/core/game_facade.h"
#include "framework/core/n_logger.h"
#include "framework/core/time_utils.h"
#include "util/mesh/u2d_sprite_mesh.h"
#include "util/sprites/sprite_list.h"
#include "util/sprites/sprite_reference.h"

using engine::Sprite;

namespace {

// Finds a sprite by name, loads the atlas or texture that holds it, and shows it on an image,
// renderer or mesh. Names in spriteNameMap lead to an atlas in atlasMap; other names are assets of
// their own, kept in _allSingleSprite. A SpriteReference on each target records the wanted and the
// shown name, which lets late answers be dropped and counts be given back. Tick removes what is no
// longer counted.
constexpr const char* Placeholder = "sp_icon_missing_2";
constexpr const char* NameMap = "SpriteNameMap";

bool IsOnDevice(const std::string& asset) {
  IAssetPathProvider& paths = AssetManager::Instance().AssetPathProvider();
  // One bundle without a path is enough for false; an asset that needs no bundles counts as
  // present.
  return std::ranges::none_of(AssetBundleSynchro::GetSyncList({asset}), [&paths](const std::string& bundle) {
    return paths.GetBundlePath(bundle).empty();
  });
}

template <class T>
void ShowOn(engine::Component& target, const std::shared_ptr<Sprite>& sprite) {
  // The cast is unchecked: it holds because each constructor of SpriteTarget pairs its component
  // with the function for that very type.
  static_cast<T&>(target).SetSprite(sprite);
}

}  // namespace

SpriteTarget::SpriteTarget(engine::Image* image) : _component(image), _show(&ShowOnImage) {}
SpriteTarget::SpriteTarget(engine::SpriteRenderer* renderer)
    : _component(renderer), _show(&ShowOn<engine::SpriteRenderer>) {}
SpriteTarget::SpriteTarget(U2DSpriteMesh* mesh) : _component(mesh), _show(&ShowOn<U2DSpriteMesh>) {}

void SpriteTarget::ShowOnImage(engine::Component& target, const std::shared_ptr<Sprite>& sprite) {
  ShowOn<engine::Image>(target, sprite);
}

engine::SceneObject& SpriteTarget::Object() const {
  return _component->Object();
}

void SpriteTarget::Show(const std::shared_ptr<Sprite>& sprite) const {
  _show(*_component, sprite);
}

bool SpriteTarget::IsLargeImage() const {
  constexpr float Large = 256;
  const engine::RectTransform* rect = IsImage() ? engine::RectOf(Object()) : nullptr;
  // One side above 256 is enough: 300 by 10 is large, 256 by 256 is not. Renderers and meshes
  // never are.
  return rect != nullptr && (rect->SizeDelta().x > Large || rect->SizeDelta().y > Large);
}

void SpriteManager::Initialize(const std::shared_ptr<BrimObject>&) {
  TimeUtils::UpdateRecord("SpriteManager Initialize");
  GameFacade::Instance().AddTicker(this);
  AssetManagerEvent::AddBeforeClearListener(To<&SpriteManager::BeforeClearUnused>(this));
  AssetManagerEvent::AddBeforeUnloadUnusedListener(To<&SpriteManager::ForgetReadAtlases>(this));
}

void SpriteManager::Reset() {
  TimeUtils::UpdateRecord("SpriteManager Reset");
}

void SpriteManager::Release() {
  Singleton::Release();
  TimeUtils::UpdateRecord("SpriteManager Release");
}

void SpriteManager::InitNameMap() {
  // Returning here leaves _initMap false, so the next call tries again.
  if (_initMap || !IsOnDevice(engine::Lower(NameMap))) {  // windows may open before any bundle is there
    return;
  }
  // Set before loading, so a map that fails to load is not asked for again until Clear.
  _initMap = true;
  const auto handle = AssetManager::Instance().LoadSpriteAsset(NameMap);
  const auto map = handle->As<engine::ObjectTemplate>();
  const SpriteNameMap* names = map ? map->Object().Get<SpriteNameMap>() : nullptr;
  if (names == nullptr) {
    return;
  }
  for (const SpriteNameKeyValue& entry : names->allSprites) {
    // Of two entries with one name the first stays, and the second is only reported.
    if (!spriteNameMap.emplace(entry.spriteName, entry.prefabPath).second) {
      NLogger::TraceChannel("SpriteManager", "[SpriteManager]InitNameMap: Sprite[{0}] already exists.",
                            entry.spriteName);
    }
  }
}

const std::string& SpriteManager::AssetOf(const std::string& name) const {
  const auto found = spriteNameMap.find(name);
  // A name outside the map is its own asset name. The result refers either to the map or to the
  // argument, so it must not outlive them.
  return found != spriteNameMap.end() ? found->second : name;
}

// Loads at most one atlas per call, so that the work can be spread out. True means that one was
// read, false that none is left to read.
bool SpriteManager::ReadNextAtlas() {
  InitNameMap();
  if (!_unreadAtlases) {
    const auto atlases = spriteNameMap | std::views::values;
    _unreadAtlases.emplace(atlases.begin(), atlases.end());
  }
  while (!_unreadAtlases->empty()) {
    // Taking the node out allows the string to be moved, which the constant elements of a set
    // would not. Atlases that are loaded already or not on the device are passed over and not
    // tried again from this set.
    const std::string atlas = std::move(_unreadAtlases->extract(_unreadAtlases->begin()).value());
    if (!atlasMap.contains(atlas) && IsOnDevice(atlas)) {
      const engine::PictureFile::Patience patience;
      AssetManager& assets = AssetManager::Instance();
      assets.UnloadAsset(assets.LoadSpriteAsset(atlas));  // a template stays until the scene changes
      return true;
    }
  }
  return false;
}

AtlasContext* SpriteManager::GetAtlas(const std::string& spName) {
  const auto name = spriteNameMap.find(spName);
  const auto atlas = name != spriteNameMap.end() ? atlasMap.find(name->second) : atlasMap.end();
  return atlas != atlasMap.end() ? atlas->second.get() : nullptr;
}

std::shared_ptr<Sprite> SpriteManager::FindLoaded(const std::string& name) {
  if (const auto single = _allSingleSprite.find(name); single != _allSingleSprite.end()) {
    return single->second->Sprite();
  }
  const AtlasContext* atlas = GetAtlas(name);
  return atlas ? atlas->LoadSprite(name) : nullptr;
}

/// A window asks for a hundred icons of one bundle, and each time the storage would be asked for its file.
bool SpriteManager::NeedSync(const std::string& assetName) {
  static int64_t frame = -1;
  static std::set<std::string> complete;  // in this frame
  // exchange stores the present frame and returns the one before, so the set is emptied at the
  // first call of each frame.
  if (std::exchange(frame, engine::Time::FrameCount()) != engine::Time::FrameCount()) {
    complete.clear();
  }
  std::vector<std::string> bundles = AssetBundleSynchro::GetSyncList({assetName});
  std::erase_if(bundles, [](const std::string& bundle) { return complete.contains(bundle); });
  if (bundles.empty()) {
    return false;
  }
  const bool isDownloading = AssetBundleSynchro::Instance().SyncAssetBundles(bundles, true, {}, {});
  // Bundles still downloading are not remembered, so the next request asks for them again.
  if (!isDownloading) {
    complete.insert(bundles.begin(), bundles.end());
  }
  return isDownloading;
}

void SpriteManager::LoadSprite(const std::string& wantedName, const SpriteTarget& target,
                               const std::string& defaultName, Callback callback) {
  const std::string name = wantedName.empty() ? defaultName : wantedName;
  if (!target) {
    return;
  }
  SpriteReference& reference = ReferenceOf(target);
  // Written before anything is loaded: the answer to an older request compares its name with this
  // one and gives up if they differ.
  reference.wantedName = name;
  ++reference.changes;
  if (const std::shared_ptr<Sprite> loaded = FindLoaded(name)) {
    SetSprite(target, loaded, name, callback);
    return;
  }
  InitNameMap();
  // Built-in sprites are looked up only for names that the map lacks, so an atlas sprite has
  // precedence.
  const auto builtIn = spriteNameMap.contains(name) ? nullptr : engine::SpriteAtlas::FindLoaded(name);
  if (builtIn) {  // belongs to the look of windows, which comes with no bundle
    target.Show(builtIn);
    // No name is recorded because a built-in sprite is not counted in either store.
    ReferenceOf(target).SetSpriteName("");
    callback(builtIn);
    return;
  }
  const bool isDownloading = NeedSync(AssetOf(name));
  // Small targets show the caller's default during a download; large ones, and those that need no
  // download, get the general placeholder.
  const std::string placeholder = isDownloading && !target.IsLargeImage() ? defaultName : Placeholder;
  // The callback also hears of the placeholder, so it can run twice for one request. If the
  // placeholder can't be loaded, SetSprite returns without calling it.
  SetSprite(target, LoadSprite(placeholder), placeholder, callback);
  LoadSprite(name, [this, target, name, callback](const std::shared_ptr<Sprite>& sprite) {
    // Meanwhile the target may have been destroyed, or asked for another sprite.
    if (target && ReferenceOf(target).wantedName == name) {
      SetSprite(target, sprite, name, callback);
    }
  });
}

void SpriteManager::UnLoadSprite(const SpriteTarget& target) {
  SpriteReference* reference = target ? target.Object().Get<SpriteReference>() : nullptr;
  if (reference == nullptr) {
    return;
  }
  // Clearing the wanted name keeps a request still under way from showing its sprite on this
  // target later.
  reference->wantedName.clear();
  ++reference->changes;
  if (!reference->SpriteName().empty()) {
    reference->SetSpriteName("");
  }
}

SpriteReference& SpriteManager::ReferenceOf(const SpriteTarget& target) {
  if (SpriteReference* reference = target.Object().Get<SpriteReference>()) {
    return *reference;
  }
  auto& reference = target.Object().Add<SpriteReference>();
  // Gives the count back by name through the singleton, so the callback holds no pointer to the
  // manager or the target.
  reference.SetDestroyCallback([](const std::string& name) { SpriteManager::Instance().UnLoadSprite(name); });
  return reference;
}

void SpriteManager::SetSprite(const SpriteTarget& target, const std::shared_ptr<Sprite>& sprite,
                              const std::string& spName, const Callback& callback) {
  if (!target || !sprite) {
    return;
  }
  SpriteReference& reference = ReferenceOf(target);
  // The new sprite counts before the old one is given back: showing the same one again never drops it.
  if (const auto single = _allSingleSprite.find(spName); single != _allSingleSprite.end()) {
    single->second->IncreaseRef();
  } else if (AtlasContext* atlas = GetAtlas(spName)) {
    atlas->IncreaseRef(spName);
  } else {
    // A sprite found in neither store is still shown, but without being counted.
    NLogger::Warn("can not found atlas sprite name{0}", spName);
  }
  target.Show(sprite);
  reference.SetSpriteName(spName);
  callback(sprite);
}

void SpriteManager::LoadSprite(const std::string& name, Callback callback) {
  InitNameMap();
  if (GetAtlas(name) != nullptr || _allSingleSprite.contains(name)) {
    callback(FindLoaded(name));
    return;
  }
  // Worked out now and captured by value, because the name map may have been cleared by the time
  // the answer comes.
  const bool isInAtlas = spriteNameMap.contains(name);
  const std::string asset = AssetOf(name);
  AssetManager::Instance().LoadAsset(
      asset, [this, name, asset, isInAtlas, callback](bool success, std::shared_ptr<AssetHandle> handle) {
        if (!success) {
          AssetManager::Instance().UnloadAsset(handle);
          // The callback is not called after a failure; a target then keeps its placeholder.
          return;
        }
        // Checked again on arrival, since several requests for one asset may be under way
        // together. The first one's object stays, with the counts it already has, and the later
        // handles are returned.
        const bool isKnown = isInAtlas ? atlasMap.contains(asset) : _allSingleSprite.contains(name);
        if (isKnown) {
          AssetManager::Instance().UnloadAsset(handle);  // another request was faster
        } else if (isInAtlas) {
          atlasMap[asset] = std::make_unique<AtlasContext>(asset, handle);
        } else {
          _allSingleSprite[name] = std::make_unique<SingleSpriteTexture>(handle);
        }
        // The sprite is null if the atlas turns out to lack the name; SetSprite ignores that.
        callback(isInAtlas ? atlasMap[asset]->LoadSprite(name) : _allSingleSprite[name]->Sprite());
      });
}

// Loads at once, but only what the map assigns to an atlas; any other name gives null.
std::shared_ptr<Sprite> SpriteManager::LoadSprite(const std::string& name) {
  InitNameMap();
  const auto entry = spriteNameMap.find(name);
  if (entry == spriteNameMap.end()) {
    return nullptr;
  }
  // Makes an empty slot for an unknown atlas. It has to be filled or erased before returning,
  // because Tick and GetAtlas's callers count on a context being there.
  std::unique_ptr<AtlasContext>& atlas = atlasMap[entry->second];
  if (!atlas) {
    const auto handle = AssetManager::Instance().LoadSpriteAsset(entry->second);
    if (!handle->asset()) {
      AssetManager::Instance().UnloadAsset(handle);
      atlasMap.erase(entry->second);
      return nullptr;
    }
    atlas = std::make_unique<AtlasContext>(entry->second, handle);
  }
  return atlas->LoadSprite(name);
}

void SpriteManager::UnLoadSprite(const std::string& spName) {
  // An atlas only has its count lowered here and leaves at a later sweep, whereas a single texture
  // is erased at once if DecreaseRef has already given it back.
  if (spriteNameMap.contains(spName)) {
    if (AtlasContext* atlas = GetAtlas(spName)) {
      atlas->UnLoadSprite(spName);
    }
  } else if (const auto single = _allSingleSprite.find(spName); single != _allSingleSprite.end()) {
    if (single->second->DecreaseRef()) {
      _allSingleSprite.erase(single);
    }
  }
}

void SpriteManager::Tick(float delta) {
  constexpr float BetweenSweeps = 1;
  passTime += delta;
  if (passTime > BetweenSweeps) {
    // Starts again from 0 instead of subtracting, so one long frame causes a single sweep.
    passTime = 0;
    std::erase_if(atlasMap, [](const auto& entry) {
      // Must run before NeedDestroy, which reads the flag that this check may set.
      entry.second->CheckRefCount();
      return entry.second->NeedDestroy();
    });
  }
  std::erase_if(_allSingleSprite, [](const auto& entry) { return entry.second->CheckDestroy(); });
}

void SpriteManager::Clear() {
  // Lets InitNameMap read the map anew at the next request.
  _initMap = false;
  ForgetReadAtlases();
  spriteNameMap.clear();
  for (const auto& [name, atlas] : atlasMap) {
    // Gives the asset back explicitly, as erasing a context does not unload it.
    atlas->Release();
  }
  atlasMap.clear();
}
