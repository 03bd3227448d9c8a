// Counting, and giving assets back.
#include "util/sprites/loaded_sprites.h"

#include "engine/assets/object_template.h"
#include "framework/core/n_logger.h"
#include "framework/core/time_utils.h"
#include "util/platform/performance_utils.h"
#include "util/sprites/sprite_list.h"

// Holds loaded sprite assets with counts of their users, and hands the assets back to AssetManager
// when those are gone. An atlas counts per sprite name and is given back as a whole, while a
// single texture has one count and a grace period. Neither watches itself: the owner has to call
// the checks regularly and drop the object once it reports that it is finished.
AtlasContext::AtlasContext(std::string name, std::shared_ptr<AssetHandle> handle)
    : _name(std::move(name)), _handle(std::move(handle)), _prefab(_handle->asset()) {
  const auto* atlas = dynamic_cast<const engine::ObjectTemplate*>(_prefab.get());
  spList = atlas ? atlas->Object().Get<SpriteList>() : nullptr;
  if (spList == nullptr) {
    NLogger::Error("{0} is no atlas", _name);
    return;
  }
  for (const NameSpritePair& pair : spList->allSprites) {
    if (!reference.emplace(pair.spriteName, 0).second) {
      NLogger::Error("same image name {0} not allowed", pair.spriteName);
    }
  }
}

std::shared_ptr<engine::Sprite> AtlasContext::LoadSprite(const std::string& spName) const {
  return spList ? spList->GetSprite(spName) : nullptr;
}

void AtlasContext::DecreaseRef(const std::string& spriteName) {
  int& count = reference[spriteName];
  // Stops at 0, so a surplus call can't swallow a later increase.
  count = std::max(count - 1, 0);
}

int AtlasContext::RefCount(const std::string& spriteName) const {
  const auto found = reference.find(spriteName);
  return found != reference.end() ? found->second : 0;
}

void AtlasContext::CheckRefCount() {
  // Also true for an atlas that nobody has counted yet, so a new one must get its first user
  // before the next check.
  if (std::ranges::none_of(reference, [](const auto& entry) { return entry.second > 0; })) {
    DestroySelf();
  }
}

void AtlasContext::DestroySelf() {
  AssetManager::Instance().UnloadAsset(_handle);
  // Cleared together with the template that owns the list; LoadSprite then returns null.
  spList = nullptr;
  _prefab.reset();
  needDestroy = true;
}

SingleSpriteTexture::SingleSpriteTexture(std::shared_ptr<AssetHandle> handle) : _handle(std::move(handle)) {
  _cachedTexture = _handle->As<engine::Texture>();
  if (!_cachedTexture) {
    NLogger::Error("load texture failed, {0} is not texture",
                   _handle->asset() ? _handle->asset()->Name() : "");
    return;
  }
  const engine::Rect whole{0, 0, static_cast<float>(_cachedTexture->Width()),
                           static_cast<float>(_cachedTexture->Height())};
  _cachedSprite = std::make_shared<engine::Sprite>(_cachedTexture, whole, glm::vec2(0), 100.f);
}

bool SingleSpriteTexture::DecreaseRef() {
  if (--_refCount > 0) {
    return false;
  }
  // Undoes a count of -1 after a surplus call, since CheckDestroy waits for exactly 0.
  _refCount = 0;
  _zeroTime = TimeUtils::Time();
  if (PerformanceUtils::IsLowMemoryDevice()) {
    DestroySelf();
    return true;
  }
  return false;
}

bool SingleSpriteTexture::CheckDestroy() {
  constexpr float GracePeriod = 60;
  // If the last target went at 100, the texture stays up to and including 160. A new texture that
  // was never counted has a start of 0, so it can go at the first check once the game time is past
  // 60.
  if (_refCount != 0 || TimeUtils::Time() - _zeroTime <= GracePeriod) {
    return false;
  }
  DestroySelf();
  return true;
}

void SingleSpriteTexture::DestroySelf() {
  _cachedSprite.reset();
  _cachedTexture.reset();
  _refCount = 0;
  AssetManager::Instance().UnloadAsset(_handle);
}
