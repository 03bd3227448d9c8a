// Playing sounds by name.
#include "framework/core/sound_manager.h"

#include <set>

#include "engine/audio/audio_source.h"
#include "engine/scene/transform.h"
#include "engine/time.h"
#include "framework/assets/asset_manager.h"
#include "framework/core/data_utils.h"
#include "framework/core/n_logger.h"

namespace Brimwork {

// Turns a configured name into a sound on a scene object and sees it through to its end. A play
// asked for before the clip is there is remembered in _played and begun by OnLoaded; OnFrame later
// notices the end and passes the effect to SoundManager::Destroy. Music and interface sounds have
// one slot each, while sounds from Create are left to the caller and to OnFrame.
// SoundManager::Initialize has to come first, since a name without configuration makes no sound.
REGISTER_COMPONENT(SimpleSoundEffect);
REGISTER_COMPONENT(BgmSoundEffect);

namespace {

/// The sounds of the interface that have been played. They stay loaded: taps ask for the same ones again and
/// again, and opening a bundle for each takes longer than a frame.
std::unordered_map<std::string, std::shared_ptr<AssetHandle>>& HeldClips() {
  static std::unordered_map<std::string, std::shared_ptr<AssetHandle>> clips;
  return clips;
}

}  // namespace

void SfxConfig::ReadJson(const Json& token) {
  delay = static_cast<float>(token["delay"].AsDouble(0));
  autoPlay = token["autoPlay"].AsBool(true);
  autoDelete = token["autoDelete"].AsBool(true);
  looping = token["looping"].AsBool(false);
  name = token["name"].AsText();
  useListener = token["useListener"].AsBool(false);
}

void SimpleSoundEffect::Initialize(std::shared_ptr<const SfxConfig> config) {
  _config = std::move(config);
  _audioSource = &Object().GetOrAdd<engine::AudioSource>();
  if (_config->useListener) {
    Object().GetOrAdd<engine::AudioListener>();
  }
  _audioSource->loop = _config->looping;
  SetVolume(SoundManager::Instance().SfxVolume());
  // Comes before the load because it settles _played, which OnLoaded reads to decide whether to
  // start.
  Reset();
  _assetHandle = AssetManager::Instance().LoadAsset(_config->name, To<&SimpleSoundEffect::OnLoaded>(this));
}

void SimpleSoundEffect::OnLoaded(bool success, std::shared_ptr<AssetHandle> handle) {
  _loaded = true;
  _assetHandle = handle;
  const auto clip = handle->As<engine::AudioClip>();
  if (!success || !clip || !_audioSource) {
    // Without a clip the effect could never play or end by itself, so it is destroyed at once,
    // whatever autoDelete says.
    SoundManager::Instance().Destroy(this);
    return;
  }
  _audioSource->SetClip(clip);
  // The configured delay is applied anew from here, so loading time adds to it.
  if (_played) {
    Play();
  }
}

void SimpleSoundEffect::Release() {
  Stop();
  // The exchange empties the member first, so when OnDestroy calls Release again the same handle
  // isn't given back twice.
  AssetManager::Instance().UnloadAsset(std::exchange(_assetHandle, nullptr));
}

void SimpleSoundEffect::Reset() {
  Stop();
  if (_config->autoPlay) {
    Play();
  }
}

bool SimpleSoundEffect::IsPlaying() const {
  return _audioSource && _audioSource->IsPlaying();
}

void SimpleSoundEffect::Play() {
  // Records the wish to play even while there is no clip; only Stop takes it back.
  _played = true;
  if (_audioSource) {
    _audioSource->PlayDelayed(_config->delay);
  }
}

void SimpleSoundEffect::Stop() {
  _played = false;
  if (_audioSource) {
    _audioSource->Stop();
  }
}

float SimpleSoundEffect::Volume() const {
  return _audioSource ? _audioSource->Volume() : 0;
}

void SimpleSoundEffect::SetVolume(float volume) {
  if (_audioSource) {
    _audioSource->SetVolume(volume);
  }
}

void SimpleSoundEffect::Attach(engine::Transform* parent) {
  engine::Transform& place = Object().Place();
  place.SetParent(parent);
  place.SetLocalPosition({0, 0, 0});
  place.SetLocalRotation(engine::noRotation);
  place.SetLocalScale({1, 1, 1});
}

void SimpleSoundEffect::OnEnable() {
  EventManager::Instance().AddListener(SfxVolumeEvent::NAME, To<&SimpleSoundEffect::OnVolumeChanged>(this));
  SetVolume(SoundManager::Instance().SfxVolume());
}

void SimpleSoundEffect::OnDisable() {
  EventManager::Instance().RemoveListener(SfxVolumeEvent::NAME,
                                          To<&SimpleSoundEffect::OnVolumeChanged>(this));
}

void SimpleSoundEffect::OnVolumeChanged(const IEvent&) {
  SetVolume(SoundManager::Instance().SfxVolume());
}

void SimpleSoundEffect::OnFrame() {
  // Until the clip is loaded a wanted sound isn't playing either, and without _loaded it would be
  // taken for finished. Stop clears _played, so an effect that isn't deleted passes here once and
  // can be played again.
  if (_loaded && _played && !IsPlaying()) {
    Stop();
    if (_config->autoDelete) {
      SoundManager::Instance().Destroy(this);
    }
  }
}

void SoundManager::Initialize(const std::shared_ptr<BrimObject>&) {
  std::string problem;
  const Json list = Json::Parse(AssetManager::Instance().LoadText(CONFIG_PATH), &problem);
  std::vector<SfxConfig> configs;
  // On failure the configurations of an earlier call stay, as the dictionary is cleared only after
  // a successful parse.
  if (!DataUtils::TryParse(list, configs)) {
    NLogger::Error("[SoundManager]Initialize: {0}", problem.empty() ? "no list of sounds" : problem);
    return;
  }
  _configDict.clear();
  for (const SfxConfig& config : configs) {
    // Of two entries with one name the later wins. Effects share ownership of their configuration,
    // so those already playing keep theirs when the dictionary is refilled.
    _configDict[config.name] = std::make_shared<const SfxConfig>(config);
  }
}

void SoundManager::Reset() {
  StopBGM();
  StopUI();
  for (const auto& [name, clip] : std::exchange(HeldClips(), {})) {
    AssetManager::Instance().UnloadAsset(clip);
  }
}

std::shared_ptr<const SfxConfig> SoundManager::FindSfxConfig(const std::string& name) const {
  const auto found = _configDict.find(name);
  // An empty name never matches, even if an entry was registered without a name.
  return name.empty() || found == _configDict.end() ? nullptr : found->second;
}

namespace {

template <class T>
ISoundEffect* CreateFrom(const std::shared_ptr<const SfxConfig>& config) {
  if (!config) {
    return nullptr;
  }
  const Ref<T> sound = &engine::SceneObject::Create(config->name).template Add<T>();
  sound->Initialize(config);
  return sound.Get();
}

}  // namespace

ISoundEffect* SoundManager::CreateSoundEffect(const std::shared_ptr<const SfxConfig>& config) {
  return CreateFrom<SimpleSoundEffect>(config);
}

ISoundEffect* SoundManager::CreateBgmSoundEffect(const std::shared_ptr<const SfxConfig>& config) {
  return CreateFrom<BgmSoundEffect>(config);
}

void SoundManager::PlayBGM(const std::string& name) {
  // The old music ends first, and does so even if the new name has no configuration.
  Destroy(_bgmSource.Get());
  _bgmSource = CreateBgmSoundEffect(FindSfxConfig(name));
  if (_bgmSource) {
    // SimpleSoundEffect::Initialize has set the volume of the effects; music needs its own
    // instead.
    _bgmSource->SetVolume(_bgmVolume);
  }
}

void SoundManager::PlayUI(const std::string& name) {
  Destroy(_uiSource.Get());
  _uiSource = CreateSoundEffect(FindSfxConfig(name));
  if (!_uiSource) {
    return;
  }
  _uiSource->SetVolume(_sfxVolume);
  // The effect gives up its own handle when it ends, so a second one is loaded here once per name
  // and kept until Reset.
  if (std::shared_ptr<AssetHandle>& clip = HeldClips()[name]; !clip) {
    clip = AssetManager::Instance().LoadAsset(name, [](bool, const std::shared_ptr<AssetHandle>&) {});
  }
}

namespace {

/// Ten of the same that start at once are one that is too loud.
bool HasJustStarted(const SfxConfig& config) {
  static int64_t frame = -1;
  static std::set<std::string> started;
  // The set holds the names of one frame. If "sfx_fire" is asked for twice in frame 10, the first
  // insert succeeds and the second fails, which returns true; in frame 11 the set is cleared and
  // the name may start again. Looping sounds are never entered.
  if (const int64_t now = engine::Time::FrameCount(); std::exchange(frame, now) != now) {
    started.clear();
  }
  return !config.looping && !started.insert(config.name).second;
}

}  // namespace

ISoundEffect* SoundManager::Create(const std::string& name, engine::Transform* parent) {
  const auto config = FindSfxConfig(name);
  // Null therefore also means that the same sound has already started in this frame, so callers
  // must check the result even for known names.
  ISoundEffect* sound = config && !HasJustStarted(*config) ? CreateSoundEffect(config) : nullptr;
  if (sound != nullptr) {
    sound->Attach(parent);
    // Initialize may have started the sound before it had its parent; this stops it and, with
    // autoPlay, begins again in the right place.
    sound->Reset();
  }
  return sound;
}

void SoundManager::Destroy(ISoundEffect* sfx) {
  if (sfx == nullptr) {
    return;
  }
  // Has to precede the destruction of the object, whose audio source it still stops.
  sfx->Release();
  if (engine::SceneObject* object = sfx->AttachedObject()) {
    engine::Destroy(object);
  }
}

void SoundManager::SetBgmVolume(float volume) {
  _bgmVolume = volume;
  if (_bgmSource) {
    _bgmSource->SetVolume(volume);
  }
}

void SoundManager::SetSfxVolume(float volume) {
  if (_sfxVolume == volume) {
    return;
  }
  // Stored before the event is raised, because the event carries no value and listeners read
  // SfxVolume() back.
  _sfxVolume = volume;
  RaiseEvent(SfxVolumeEvent());
  if (_uiSource) {
    _uiSource->SetVolume(volume);
  }
}

}  // namespace Brimwork
