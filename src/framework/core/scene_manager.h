// SceneManager: the game's scenes by type, one of which is shown and ticked at a time.
#pragma once

#include <any>
#include <memory>
#include <string_view>
#include <typeindex>
#include <unordered_map>
#include <vector>

#include "framework/core/event_manager.h"
#include "framework/core/manager.h"
#include "framework/core/singleton.h"
#include "framework/core/ticker.h"

namespace Brimwork {

class IScene : public virtual ITicker {
 public:
  /// `para` is whatever the caller passes on, for instance the place to show.
  virtual void EnterScene(const std::any& para) = 0;
  virtual void ExitScene(const std::any& para) = 0;
  virtual bool Visible() const = 0;
  // Not every scene can be hidden, or has something to do by itself.
  virtual void SetVisible(bool) {}
  virtual void Reset() {}
  void Tick(float) override {}
};

class SceneManagerConfig : public BrimObject {
 public:
  std::vector<std::shared_ptr<IScene>> Scenes;
};

class SceneEnterEvent : public IEvent {
 public:
  explicit SceneEnterEvent(std::type_index sceneType) : SceneType(sceneType) {}
  std::string GetEventType() const override { return "sceneEnterEvent"; }

  std::type_index SceneType;
};

class SceneExitEvent : public IEvent {
 public:
  explicit SceneExitEvent(std::type_index sceneType) : SceneType(sceneType) {}
  std::string GetEventType() const override { return "sceneExitEvent"; }

  std::type_index SceneType;
};

class SceneManager : public Singleton<SceneManager>, public IManager, public ITicker {
 public:
  void Release() override;
  void Initialize(const std::shared_ptr<BrimObject>& configParam) override;
  void Reset() override;
  void Tick(float delta) override;

  /// Makes a scene the current one. The caller has left the old one before; an unknown type changes nothing.
  void EnterScene(std::type_index scene, const std::any& para = {});
  /// Leaves the current scene if it is of that type. It stays the current one, and is ticked, until the next
  /// is entered.
  void ExitScene(std::type_index scene, const std::any& para = {});
  template <class T>
  void EnterScene(const std::any& para = {}) {
    EnterScene(typeid(T), para);
  }
  template <class T>
  void ExitScene(const std::any& para = {}) {
    ExitScene(typeid(T), para);
  }

  /// The scene of exactly that type, or null.
  std::shared_ptr<IScene> GetScene(std::type_index scene) const;
  template <class T>
  std::shared_ptr<T> GetScene() const {
    return std::dynamic_pointer_cast<T>(GetScene(typeid(T)));
  }
  /// A scene by its class's name without namespaces, for callers that don't know the class; null when this
  /// build has no such scene.
  std::shared_ptr<IScene> FindScene(std::string_view name) const;
  std::shared_ptr<IScene> CurrentScene() const { return _currentScene; }

 private:
  std::shared_ptr<SceneManagerConfig> _config;
  std::unordered_map<std::type_index, std::shared_ptr<IScene>> _sceneDict;
  std::vector<std::shared_ptr<IScene>> _scenes;  // as registered
  std::shared_ptr<IScene> _currentScene;
};

}  // namespace Brimwork
