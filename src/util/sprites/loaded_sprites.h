// What the sprite manager has loaded: whole atlases, and textures that are one sprite each. Both count the
// targets that show them.
#pragma once

#include <memory>
#include <string>
#include <unordered_map>

#include "engine/render/sprite.h"
#include "framework/assets/asset_manager.h"

class SpriteList;

class AtlasContext {
 public:
  AtlasContext(std::string name, std::shared_ptr<AssetHandle> handle);

  std::shared_ptr<engine::Sprite> LoadSprite(const std::string& spName) const;
  void IncreaseRef(const std::string& spriteName) { ++reference[spriteName]; }
  void DecreaseRef(const std::string& spriteName);
  void UnLoadSprite(const std::string& spName) { DecreaseRef(spName); }
  int RefCount(const std::string& spriteName) const;

  /// Gives the atlas back when nobody shows a sprite of it.
  void CheckRefCount();
  void DestroySelf();
  bool NeedDestroy() const { return needDestroy; }
  void Release() { DestroySelf(); }

 private:
  std::string _name;
  std::shared_ptr<AssetHandle> _handle;
  std::shared_ptr<engine::Asset> _prefab;
  const SpriteList* spList = nullptr;  // belongs to the template
  std::unordered_map<std::string, int> reference;
  bool needDestroy = false;
};

class SingleSpriteTexture {
 public:
  explicit SingleSpriteTexture(std::shared_ptr<AssetHandle> handle);

  const std::shared_ptr<engine::Sprite>& Sprite() const { return _cachedSprite; }
  void IncreaseRef() { ++_refCount; }
  /// Returns true when the texture was given back, as weak devices do at once.
  bool DecreaseRef();
  /// Gives the texture back when nobody has shown it for a minute; true if so.
  bool CheckDestroy();
  void DestroySelf();

 private:
  std::shared_ptr<engine::Sprite> _cachedSprite;
  std::shared_ptr<engine::Texture> _cachedTexture;
  int _refCount = 0;
  std::shared_ptr<AssetHandle> _handle;
  float _zeroTime = 0;  // game time at which the last target went; 0 for a new texture
};
