// SoundManager: the game's sounds by name, from the sound configurations in the text asset "Audio".
//
//   SoundManager::Instance().PlayBGM("bgm_city");
//   SoundManager::Instance().PlayUI("sfx_click");
//   SoundManager::Instance().Create("sfx_fire", &building.Place());  // ends by itself unless it loops
#pragma once

#include <memory>
#include <string>
#include <unordered_map>

#include "framework/core/brim_behaviour.h"
#include "framework/core/event_manager.h"
#include "framework/core/manager.h"
#include "framework/core/scene_contracts.h"
#include "framework/core/singleton.h"

class Json;

namespace engine {
class AudioSource;
}

namespace Brimwork {

class AssetHandle;

struct SfxConfig {
  float delay = 0;
  bool autoPlay = true;
  bool autoDelete = true;
  bool looping = false;
  std::string name;  // also the name of the audio asset
  bool useListener = false;

  void ReadJson(const Json& token);
};

class SfxVolumeEvent : public IEvent {
 public:
  static constexpr const char* NAME = "SfxVolumeEvent";
  std::string GetEventType() const override { return NAME; }
};

class ISoundEffect : public virtual IObject, public IAttachable {
 public:
  virtual const std::string& Name() const = 0;
  virtual void Reset() = 0;
  virtual bool IsAlive() const = 0;
  virtual bool IsPlaying() const = 0;
  virtual void Play() = 0;
  virtual void Stop() = 0;
  virtual float Volume() const = 0;
  virtual void SetVolume(float volume) = 0;
};

/// A sound on an object of its own. Its clip arrives later; a play that was asked for begins then.
class SimpleSoundEffect : public BrimBehaviour, public ISoundEffect {
 public:
  void Initialize(std::shared_ptr<const SfxConfig> config);

  void Release() override;
  const std::string& Name() const override { return _config->name; }
  void Reset() override;
  bool IsAlive() const override { return BrimBehaviour::IsAlive(); }
  bool IsPlaying() const override;
  void Play() override;
  void Stop() override;
  float Volume() const override;
  void SetVolume(float volume) override;
  void Attach(engine::Transform* parent) override;
  engine::SceneObject* AttachedObject() const override { return IsAlive() ? &Object() : nullptr; }

  void OnEnable() override;
  void OnDisable() override;
  void OnFrame() override;
  /// A sound that goes with its parent or its scene gives its clip back, too.
  void OnDestroy() override { Release(); }

 protected:
  virtual void OnVolumeChanged(const IEvent& event);

 private:
  void OnLoaded(bool success, std::shared_ptr<AssetHandle> handle);

  std::shared_ptr<const SfxConfig> _config;
  bool _played = false;
  bool _loaded = false;
  Ref<engine::AudioSource> _audioSource;
  std::shared_ptr<AssetHandle> _assetHandle;
};

/// Music doesn't follow the volume of the effects.
class BgmSoundEffect : public SimpleSoundEffect {
 protected:
  void OnVolumeChanged(const IEvent&) override {}
};

class SoundManager : public Singleton<SoundManager>, public IManager {
 public:
  static constexpr const char* CONFIG_PATH = "Audio";

  void Initialize(const std::shared_ptr<BrimObject>& config) override;
  void Reset() override;
  void Release() override {}

  /// One music and one sound of the interface play at a time; each takes the place of the one before.
  void PlayBGM(const std::string& name);
  void StopBGM() { PlayBGM(""); }
  void PlayUI(const std::string& name);
  void StopUI() { PlayUI(""); }

  /// A sound at a scene object; null for a name without configuration.
  ISoundEffect* Create(const std::string& name, engine::Transform* parent);
  void Destroy(ISoundEffect* sfx);
  std::shared_ptr<const SfxConfig> FindSfxConfig(const std::string& name) const;
  static ISoundEffect* CreateSoundEffect(const std::shared_ptr<const SfxConfig>& config);
  static ISoundEffect* CreateBgmSoundEffect(const std::shared_ptr<const SfxConfig>& config);

  // 0 to 1.
  float BgmVolume() const { return _bgmVolume; }
  void SetBgmVolume(float volume);
  float SfxVolume() const { return _sfxVolume; }
  void SetSfxVolume(float volume);

 private:
  std::unordered_map<std::string, std::shared_ptr<const SfxConfig>> _configDict;
  Ref<ISoundEffect> _bgmSource;
  Ref<ISoundEffect> _uiSource;
  float _bgmVolume = 1;
  float _sfxVolume = 1;
};

}  // namespace Brimwork
