// The ring of buttons around a tapped object.
#pragma once

#include <any>
#include <memory>
#include <string>
#include <vector>

#include "base/delegate.h"
#include "framework/core/event_manager.h"
#include "framework/ui/base_component.h"
#include "game/ui/back_key.h"
#include "game/ui/scene/scene_ui_mediator.h"
#include "util/devtools/auto_generators.h"

class CircleMenuButtonConfigCell;
class CityCamera;

/// One button of the ring.
class SceneUIButtonComponentData : public BrimObject {
 public:
  enum class Status { Normal = 0, GrayEnable = 1, GrayDisable = 2 };
  using ClickCallback = Delegate<void(const std::any& throughCargo)>;

  explicit SceneUIButtonComponentData(const CircleMenuButtonConfigCell* cellData,
                                      ClickCallback clickCallback = {}, std::any throughCargo = {});

  void SetTopInfo(std::string image, std::string value);
  void SetTopTip(std::string tip) { topTip = std::move(tip); }
  void SetEnable(bool enable) { status = enable ? Status::Normal : Status::GrayDisable; }
  void SetCustomTitle(std::string customTitle) { title = std::move(customTitle); }
  void SetCustomIcon(std::string path) { imagePath = std::move(path); }
  void SetShowRedDot(bool ret) { isShowRedDot = ret; }

  std::string imagePath;
  std::string title;  // a text key, or a finished text; so is topTip
  std::string buttonType;
  std::string topTip;
  std::string topTipImage;  // an icon with a value over the button
  std::string topTipValue;
  std::string name;  // of the button's object
  Status status = Status::Normal;
  bool isShowRedDot = false;
  int32_t priority = 0;
  std::any throughCargo;
  ClickCallback clickCallback;
};

class SceneUIButtonComponent : public BaseComponent {
 public:
  using Self = SceneUIButtonComponent;
  void OnAwake() override;
  void Release() override;
  void FeedData(const DataObject& data) override;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnSceneUIBtnClick();
  void OnEffectCreated(IVisualEffect* effect);

  Ref<engine::Button> _icon;
  Ref<engine::Text> _title;
  Ref<engine::RectTransform> _titlePlate;
  Ref<engine::Text> _textTopTip;
  Ref<engine::Image> _imageTopTip;
  Ref<engine::Text> _textValueTopTip;
  Ref<engine::SceneObject> _redDotTip;
  Ref<UIVfxAutoGenerator> _vfxRedDot;
  std::shared_ptr<SceneUIButtonComponentData> _data;
};

class TouchCircleUIMediator : public SceneUIMediator, public IBackKeyWindow {
 public:
  using Self = TouchCircleUIMediator;
  class TouchCircleUIParameter : public SceneUIParameter {
   public:
    std::vector<std::shared_ptr<SceneUIButtonComponentData>> buttonDataList;  // in the order of display
    std::string title;

    /// Adds the button of that row.
    void Add(const char* button, SceneUIButtonComponentData::ClickCallback onClick);
  };

  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>& parameter) override;
  void OnBackKey() override { CloseSelf(); }
  static void Describe(WindowDescription<Self>& window);

 protected:
  virtual void AdjustLayout() {}

  std::vector<Ref<SceneUIButtonComponent>> _buttonList;
  Ref<engine::Text> _titleText;

 private:
  void GenerateCircleButtons();
  void RemoveCircleButtons();
  void OnCloseRegionClick() { CloseSelf(); }

  Ref<SceneUIButtonComponent> _template;
  Ref<engine::Button> _closeRegion;
  std::shared_ptr<TouchCircleUIParameter> _para;
};

/// The one of the city. It pans the view until the whole ring is on the free part of the screen.
class CityTouchCircleUIMediator : public TouchCircleUIMediator {
 public:
  using Self = CityTouchCircleUIMediator;
  class CityTouchCircleUIParameter : public TouchCircleUIParameter {};
  enum class Mode { Default = 0, Adjust = 1, Normal = 2 };

  void OnAwake() override;
  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnLateFrame() override;
  engine::Camera* GetActiveSceneCamera() override { return _cityCamera.Find(); }
  void OnSortingOrderChanged(int order);
  static void Describe(WindowDescription<Self>& window);
  static void Describe(engine::ComponentDescription<Self>& type);

 protected:
  void AdjustLayout() override;

 private:
  void PlaceButton(SceneUIButtonComponent& button, int index, int count);
  void OnFinish();
  bool HasTimebarExist() const;
  void FocusTarget();
  void UpdatePosAdjust();
  engine::Rect GetEdge() const;

  Ref<engine::RectTransform> _btnGroup;
  Ref<engine::RectTransform> _titleBG;
  Ref<engine::RectTransform> _btnGroupBkg;

  // Settings, which a template may change.
  float _dragSmoothEaseFactor = 0.3f;  // seconds
  float _leftEdgeFactor = 0.07f;       // margins as shares of the screen, where no window tells them
  float _rightEdgeFactor = 0.07f;
  float _topEdgeFactor = 0.08f;
  float _bottomEdgeFactor = 0.16f;
  float xRadius = 5;
  float yRadius = 5;
  float deltaAngle = 40;
  float showTime = 0.3f;
  float gapTime = 0.05f;
  float yOffset = 110;

  float _yBtnGroupBkgPosition = 0;
  float _btnGroupBkgHeight = 0;
  float _yOffsetByTimebar = 70;
  int _finish = 0;
  engine::Vector3 _cameraVelocity{0};
  engine::Vector3 _targetPosition{0};
  Mode _mode = Mode::Default;
  std::shared_ptr<CityTouchCircleUIParameter> _cityPara;
  CityCameraFinder _cityCamera;
};

using CityTouchCircleParameter = CityTouchCircleUIMediator::CityTouchCircleUIParameter;

namespace TouchCircleUtils {

/// Closes the open ring of the city first. Returns the window's runtime id.
int OpenCityTouchCircle(const std::shared_ptr<CityTouchCircleParameter>& parameter);
void CloseCityTouchCircle();
/// Says nothing while no ring is open.
void CloseOpenCityTouchCircle();
/// The same event closes both kinds.
void CloseKingdomTouchCircle();

}  // namespace TouchCircleUtils
