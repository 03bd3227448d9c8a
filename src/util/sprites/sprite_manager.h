// SpriteManager: shows sprites by name.
//
//   SpriteManager::Instance().LoadSprite("sp_icon_gold", *_icon, "sp_icon_missing");
//
// The target shows a placeholder until the sprite's atlas or texture is there. Atlases and textures that no
// target shows any more are given back by themselves; nobody has to release anything.
#pragma once

#include <memory>
#include <optional>
#include <set>
#include <string>
#include <unordered_map>
#include <vector>

#include "base/delegate.h"
#include "engine/render/sprite.h"
#include "framework/core/manager.h"
#include "framework/core/singleton.h"
#include "framework/core/ticker.h"
#include "util/sprites/loaded_sprites.h"

namespace engine {
class Component;
class Image;
class SpriteRenderer;
}  // namespace engine
class SpriteReference;
class U2DSpriteMesh;

/// Whatever can show a sprite: an image of a window, a sprite renderer or a widget in the scene.
class SpriteTarget {
 public:
  SpriteTarget(engine::Image* image);
  SpriteTarget(engine::SpriteRenderer* renderer);
  SpriteTarget(U2DSpriteMesh* mesh);
  template <class T>
  SpriteTarget(T& target) : SpriteTarget(&target) {}
  template <class T>
  SpriteTarget(const Ref<T>& target) : SpriteTarget(target.Get()) {}
  template <class T>
  SpriteTarget(Ref<T>& target) : SpriteTarget(target.Get()) {}

  explicit operator bool() const { return static_cast<bool>(_component); }
  engine::SceneObject& Object() const;
  void Show(const std::shared_ptr<engine::Sprite>& sprite) const;
  /// True for images more than 256 units wide or high, which get a placeholder of their own.
  bool IsLargeImage() const;
  bool IsImage() const { return _show == &ShowOnImage; }

 private:
  static void ShowOnImage(engine::Component& target, const std::shared_ptr<engine::Sprite>& sprite);

  Ref<engine::Component> _component;
  void (*_show)(engine::Component& target, const std::shared_ptr<engine::Sprite>& sprite);
};

class SpriteManager : public Singleton<SpriteManager>, public IManager, public ISecondTicker {
 public:
  using Callback = Delegate<void(std::shared_ptr<engine::Sprite>)>;

  /// Shows a sprite; `defaultName` takes the place of an empty name, and of a sprite that must be downloaded
  /// first. The callback runs for the placeholder and again for the sprite itself.
  void LoadSprite(const std::string& name, const SpriteTarget& target, const std::string& defaultName,
                  Callback callback = {});
  /// The target no longer counts as showing its sprite. Its picture stays.
  void UnLoadSprite(const SpriteTarget& target);

  /// Fetches a sprite without showing or counting it.
  void LoadSprite(const std::string& name, Callback callback);
  /// The same at once, for sprites of atlases only.
  std::shared_ptr<engine::Sprite> LoadSprite(const std::string& name);
  void UnLoadSprite(const std::string& spName);

  /// For a quiet moment: reads an atlas ahead, but not its pictures, so that its sprites are found at once.
  /// False when all that are on the device have been read.
  bool ReadNextAtlas();

  /// The loaded atlas that holds a sprite, or null.
  AtlasContext* GetAtlas(const std::string& spName);
  /// Asks for the bundles that an asset needs; true when some must be downloaded first.
  bool NeedSync(const std::string& assetName);
  std::string GetPrefabPath(const std::string& prefabName) const { return prefabName; }
  /// For a program without bundles: only the sprites of the windows' look are there.
  void DoWithoutAtlases() { _initMap = true; }
  /// Forgets the name map and all atlases. What is on the screen stays there.
  void Clear();

  void Initialize(const std::shared_ptr<BrimObject>& configParam) override;
  void Reset() override;
  void Release() override;
  void Tick(float delta) override;

 private:
  void BeforeClearUnused() { Clear(); }
  void ForgetReadAtlases() { _unreadAtlases.reset(); }
  void InitNameMap();
  /// The atlas template that the map names, or the sprite's own name for a texture of its own.
  const std::string& AssetOf(const std::string& name) const;
  std::shared_ptr<engine::Sprite> FindLoaded(const std::string& name);
  void SetSprite(const SpriteTarget& target, const std::shared_ptr<engine::Sprite>& sprite,
                 const std::string& spName, const Callback& callback);
  SpriteReference& ReferenceOf(const SpriteTarget& target);

  std::unordered_map<std::string, std::string> spriteNameMap;
  std::unordered_map<std::string, std::unique_ptr<AtlasContext>> atlasMap;
  std::unordered_map<std::string, std::unique_ptr<SingleSpriteTexture>> _allSingleSprite;
  std::optional<std::set<std::string>> _unreadAtlases;  // none until somebody asks
  float passTime = 0;
  bool _initMap = false;
};
