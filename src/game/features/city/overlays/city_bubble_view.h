// Bubbles: small objects in the scene that float over a building to say that something waits there.
//
// The owner makes its bubble once, shows and hides it, and releases it when it goes itself. Whether it is
// shown, its icon and its animation are remembered while the template loads.
#pragma once

#include <any>
#include <string>

#include "engine/camera/camera.h"
#include "engine/render/color.h"
#include "framework/assets/game_object_create_helper.h"
#include "framework/core/scene_contracts.h"

class CityBubbleComponent;

/// The owner of a bubble.
class ICityBubbleView {
 public:
  virtual ~ICityBubbleView() = default;
  virtual void OnClickBubble(engine::SceneObject& go) = 0;
};

class BaseCityBubbleView : public BrimObject, public IInteractiveableReceiver {
 public:
  static constexpr const char* TEMPLATE = "city_bubble";

  void Show();
  void Hide();
  void Release() override;

  /// Of the icon; null while the template loads.
  engine::Transform* Transform() const;
  const std::string& Icon() const { return _icon; }
  void SetIcon(std::string icon);
  void SetText(const std::string& text) { SetText(text, _textColor); }
  void SetText(const std::string& text, engine::Color color);
  void PlayAnimation() { Animate(true); }
  void StopAnimation() { Animate(false); }

  // These do nothing while the template loads.
  void ShowTimer();
  void HideTimer();
  void ShowIcon();
  void HideIcon();
  void ShowLocker();
  void HideLocker();

 protected:
  void Create(const std::string& path, engine::Transform* parent);
  /// The object has arrived; `_bubble` is none when its template is no bubble's.
  virtual void OnCreate() {}
  virtual void OnRelease() {}
  /// Its owner wants to see it, or no longer.
  virtual void OnShown() {}
  virtual void OnHidden() {}
  bool IsShown() const { return _show; }

  Ref<CityBubbleComponent> _bubble;
  engine::Vector3 _originPos{0};  // as the template has it

 private:
  void OnLoaded(engine::SceneObject* object);
  void ApplyWishes();
  void Animate(bool isOn);

  GameObjectCreateHelper _helper;
  Ref<engine::SceneObject> _object;
  std::string _text;
  std::string _icon;
  engine::Color _textColor = engine::Color::White();
  bool _show = true;
  bool _isAnimated = false;
};

/// A bubble with an icon.
class CityBubbleView : public BaseCityBubbleView {
 public:
  struct Parameter {
    Ref<engine::Transform> attach = {};
    std::string icon = {};
    float bubbleScale = 1;
    float iconScale = 1;
    engine::Vector3 offset{0};
    /// The bubble is turned to it; none for one that lies as its template does.
    Ref<engine::Camera> lookAtCamera = {};
    std::string path = TEMPLATE;
    std::any userdata = {};  // the owner's own
    ICityBubbleView* Delegate = nullptr;
  };

  void Create(Parameter parameter);
  const std::any& UserData() const { return _parameter.userdata; }
  void OnClick(engine::SceneObject& go) override;

 protected:
  void OnCreate() override;
  void OnRelease() override { _parameter.Delegate = nullptr; }

 private:
  Parameter _parameter;
};
