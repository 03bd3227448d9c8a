// The ring of buttons: its layout, its way in, and the view that makes room for it.
#include "game/ui/scene/touch_circle_window.h"

#include <algorithm>
#include <numbers>

#include "data/config/city_buff.h"
#include "engine/animation/tween.h"
#include "engine/camera/camera.h"
#include "engine/screen.h"
#include "engine/time.h"
#include "engine/ui/widgets.h"
#include "framework/ui/ui_manager.h"
#include "framework/ui/widget_utils.h"
#include "framework/ui/window_description.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/scene_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/city/city_camera.h"
#include "game/features/city/city_scene.h"
#include "game/features/city/overlays/city_timerbar.h"
#include "game/ui/particles_above_window.h"
#include "util/localization/i18n.h"
#include "util/platform/device_utils.h"
#include "util/sprites/sprite_manager.h"
#include "util/ui/brim_gui_utils.h"

REGISTER_PART(SceneUIButtonComponent);
REGISTER_WINDOW(CityTouchCircleUIMediator);

using engine::Ease;

using engine::Vector3;

namespace {

constexpr const char* MissingSprite = "sp_icon_missing";
// Added once to the whole width of the title, whereas CaptionMargin is added on either side of a
// caption.
constexpr float TitleMargin = 20;
constexpr float CaptionMargin = 10;
constexpr float TitleReach = 120;  // half a title's width
constexpr float ButtonReach = 70;  // half a caption's width

/// The buttons that reach further into the screen than the bars: a menu that would lie below one stays clear
/// of it.
struct HudEdge {
  // The side of the free area that the button can push inwards, see GetEdge.
  enum Side { Left, Top, Bottom };
  const char* window;
  const char* part;
  Side side;
};
constexpr HudEdge HudEdges[] = {
    {UINameConstant::HudQuestChapterMediator, "p_btn_chapter", HudEdge::Left},
    {UINameConstant::HudResourceBarMediator, "p_btn_daily_package", HudEdge::Top},
    {UINameConstant::HudActivitiesMediator, "p_btn_pay_activity", HudEdge::Top},
    {UINameConstant::HudActivitiesMediator, "p_btn_diy_lottery", HudEdge::Top},
    {UINameConstant::HudActivitiesMediator, "p_btn_wounded_compensation", HudEdge::Top},
    {UINameConstant::HudLowerRightMediator, "p_btn_level_gift", HudEdge::Bottom},
    {UINameConstant::HudLowerRightInnerMediator, "p_btn_activity_diamonds", HudEdge::Bottom},
};

// Two opposite corners are enough as long as the rectangle is not rotated.
engine::Rect OnScreen(const engine::RectTransform& rect) {
  const engine::Camera& camera = *UIManager::Instance().UICamera();
  const Vector3 min = camera.WorldToScreen(rect.ToWorld(Vector3(rect.GetRect().Min(), 0)));
  const Vector3 max = camera.WorldToScreen(rect.ToWorld(Vector3(rect.GetRect().Max(), 0)));
  return engine::Rect::MinMax(min.x, min.y, max.x, max.y);
}

/// Where a part of an open window is on the screen; nowhere while it is hidden.
std::optional<engine::Rect> ScreenRectOf(const char* window, const char* part) {
  // A window that is not found, a missing part and a hidden one all give the same empty result, so
  // callers can fall back to a default.
  const auto object = UIManager::Instance().FindGameObject(window, part);
  const engine::RectTransform* rect = object ? engine::RectOf(*object) : nullptr;
  return rect && object->ActiveInHierarchy() ? std::optional(OnScreen(*rect)) : std::nullopt;
}

}  // namespace

void TouchCircleUIMediator::TouchCircleUIParameter::Add(const char* button,
                                                       SceneUIButtonComponentData::ClickCallback onClick) {
  buttonDataList.push_back(std::make_shared<SceneUIButtonComponentData>(
      ConfigRefer::CircleMenuButtonConfig().Find(button), std::move(onClick)));
}

SceneUIButtonComponentData::SceneUIButtonComponentData(const CircleMenuButtonConfigCell* cellData,
                                                       ClickCallback clickCallback, std::any throughCargo)
    : throughCargo(std::move(throughCargo)), clickCallback(std::move(clickCallback)) {
  // A null cell is allowed: the fields then keep their defaults and can be set by hand, as the
  // sample window does. With a cell, its Id also becomes the name of the button's object.
  if (cellData != nullptr) {
    imagePath = cellData->Image;
    title = cellData->Name;
    buttonType = cellData->Id;
    priority = cellData->Priority;
    name = cellData->Id;
  }
}

// The image decides whether the tip is shown: with an empty one FeedData hides the value as well.
void SceneUIButtonComponentData::SetTopInfo(std::string image, std::string value) {
  topTipImage = std::move(image);
  topTipValue = std::move(value);
}

void SceneUIButtonComponent::Describe(WindowDescription<Self>& part) {
  part.Bind(FIELD(_icon), "p_icon_btn").Click(&Self::OnSceneUIBtnClick);
  part.Bind(FIELD(_title), "p_text_btn");
  part.Bind(FIELD(_titlePlate), "label_plate").Optional();
  part.Bind(FIELD(_textTopTip), "p_top_tip");
  part.Bind(FIELD(_imageTopTip), "p_icon_tip");
  part.Bind(FIELD(_textValueTopTip), "p_value_tip");
  part.Bind(FIELD(_redDotTip), "p_vfx").Optional();
  part.Bind(FIELD(_vfxRedDot), "vfx_ui_touch_circle_city_1").Optional();
}

void SceneUIButtonComponent::OnAwake() {
  BaseComponent::OnAwake();
  if (_vfxRedDot) {
    _vfxRedDot->createdCallBack = To<&SceneUIButtonComponent::OnEffectCreated>(this);
  }
}

/// The generator has put the effect in front of the menu; it belongs behind the buttons.
void SceneUIButtonComponent::OnEffectCreated(IVisualEffect*) {
  ParticlesAboveWindow::SetOrder(Object(), 0);
}

void SceneUIButtonComponent::FeedData(const DataObject& data) {
  BaseComponent::FeedData(data);
  const auto button = data.Shared<SceneUIButtonComponentData>();
  // Data of another type changes nothing; the button keeps what it showed before.
  if (!button) {
    return;
  }
  _data = button;
  _title->SetText(Utils::I18N(_data->title));
  if (_titlePlate) {
    // The plate fits the caption but not beyond the text's own rectangle. In a rectangle of 140, a
    // caption of 90 gets a plate of 110, and one of 200 gets 160.
    const float width = std::min(_title->PreferredWidth(), _title->Rectangle().Size().x);
    _titlePlate->SetSizeDelta({width + 2 * CaptionMargin, _titlePlate->Size().y});
  }
  _textTopTip->SetText(Utils::I18N(_data->topTip));
  _textTopTip->Object().SetActive(true);
  const bool hasTopInfo = !_data->topTipImage.empty();
  _textValueTopTip->Object().SetActive(hasTopInfo);
  _imageTopTip->Object().SetActive(hasTopInfo);
  if (hasTopInfo) {
    _textValueTopTip->SetText(_data->topTipValue);
    SpriteManager::Instance().LoadSprite(_data->topTipImage, *_imageTopTip, MissingSprite);
  }
  if (_redDotTip) {
    _redDotTip->SetActive(_data->isShowRedDot);
  }
  // Only GrayDisable takes the button out of use. GrayEnable looks gray but still counts as
  // enabled.
  BrimGUIUtils::ButtonEnable(*_icon, _data->status != SceneUIButtonComponentData::Status::GrayDisable);
  if (_data->status == SceneUIButtonComponentData::Status::GrayEnable) {
    BrimGUIUtils::SetGray(_icon->Object());
  }
  if (auto* image = _icon->Get<engine::Image>()) {
    SpriteManager::Instance().LoadSprite(_data->imagePath, *image, MissingSprite);
  }
}

// Gives back the sprites that FeedData has loaded. It needs the images, so it has to run before
// the button is destroyed.
void SceneUIButtonComponent::Release() {
  if (_icon) {
    if (auto* image = _icon->Get<engine::Image>()) {
      SpriteManager::Instance().UnLoadSprite(*image);
    }
  }
  if (_imageTopTip) {
    SpriteManager::Instance().UnLoadSprite(*_imageTopTip);
  }
}

void SceneUIButtonComponent::OnSceneUIBtnClick() {
  // The local copy keeps the data and its callback alive while the callback runs, even if the
  // button lets go of them.
  if (const auto data = _data) {  // the menu may close meanwhile
    data->clickCallback(data->throughCargo);
  }
  // Every menu that is open listens for this event since OnOpen, so a callback need not close the
  // menu itself.
  RaiseEvent(EventConstant::TOUCH_CIRCLE_CLOSE);
}

void TouchCircleUIMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::SceneUI).Plain();
  window.Bind(FIELD(_closeRegion), "p_close").Click(&Self::OnCloseRegionClick, false);
  window.Bind(FIELD(_template), "p_btn_touch_circle");
  window.Bind(FIELD(_titleText), "p_title_text");
}

void TouchCircleUIMediator::OnOpen(const std::shared_ptr<UIParameter>& parameter) {
  SceneUIMediator::OnOpen(parameter);
  _para = std::dynamic_pointer_cast<TouchCircleUIParameter>(parameter);
  ParseLocalization("p_title_text", Utils::I18N(_para ? _para->title : ""));
  // The buttons have to exist before the layout, which counts them to find the angles and the
  // width.
  GenerateCircleButtons();
  AdjustLayout();
  Listen().Event(EventConstant::TOUCH_CIRCLE_CLOSE, &TouchCircleUIMediator::CloseSelf);
}

void TouchCircleUIMediator::OnClose(const std::shared_ptr<UIParameter>& parameter) {
  SceneUIMediator::OnClose(parameter);
  // The buttons are gone before the event is raised, so its listeners find a menu that is already
  // empty.
  RemoveCircleButtons();
  RaiseEvent(EventConstant::ON_TOUCH_CIRCLE_CLOSE);
}

void TouchCircleUIMediator::GenerateCircleButtons() {
  if (!_para || !_template) {
    return;
  }
  // The list keeps the order of the data, and that order later runs from left to right on the arc.
  // The priority plays no part here.
  for (const auto& data : _para->buttonDataList) {
    engine::SceneObject& copy = engine::Instantiate(_template->Object(), _template->Place().Parent());
    // The copy is switched on by itself, so the template can stay hidden.
    copy.SetActive(true);
    if (!data->name.empty()) {
      copy.SetName(data->name);
    }
    auto* button = copy.Get<SceneUIButtonComponent>();
    button->FeedData(data);
    _buttonList.emplace_back(button);
  }
}

void TouchCircleUIMediator::RemoveCircleButtons() {
  // The member is emptied before the first button goes, so a second call during the loop finds
  // nothing to remove twice.
  for (const auto& button : std::exchange(_buttonList, {})) {
    // A button may have been destroyed along with its parent by now; the list holds references
    // that can be empty.
    if (button) {
      // The sprites go first, while the images still exist. Then the button leaves its group,
      // which no longer counts it whenever the destruction takes effect.
      button->Release();
      button->Place().SetParent(nullptr);
      engine::Destroy(&button->Object());
    }
  }
}

void CityTouchCircleUIMediator::Describe(WindowDescription<Self>& window) {
  window.Base<TouchCircleUIMediator>();
  window.Bind(FIELD(_btnGroup), "p_btn_group");
  window.Bind(FIELD(_titleBG), "p_title_bar");
  window.Bind(FIELD(_btnGroupBkg), "p_base_btn_group");
  // The sample shows the three looks that differ: a tip with a price, a red dot and a disabled
  // button.
  window.Sample([] {
    const auto parameter = std::make_shared<CityTouchCircleUIParameter>();
    parameter->title = "Stronghold";
    for (const char* title : {"Price", "News", "Disabled"}) {
      const auto& button =
          parameter->buttonDataList.emplace_back(std::make_shared<SceneUIButtonComponentData>(nullptr));
      button->SetCustomTitle(title);
      button->SetCustomIcon("sp_icon_upgrade");
    }
    parameter->buttonDataList[0]->SetTopInfo("sp_icon_diamond", "30");
    parameter->buttonDataList[1]->SetShowRedDot(true);
    parameter->buttonDataList[2]->SetEnable(false);
    return parameter;
  });
}

void CityTouchCircleUIMediator::Describe(engine::ComponentDescription<Self>& type) {
  type.Field("dragSmoothEaseFactor", &Self::_dragSmoothEaseFactor);
  type.Field("leftEdgeFactor", &Self::_leftEdgeFactor);
  type.Field("rightEdgeFactor", &Self::_rightEdgeFactor);
  type.Field("topEdgeFactor", &Self::_topEdgeFactor);
  type.Field("bottomEdgeFactor", &Self::_bottomEdgeFactor);
  type.Field("xRadius", &Self::xRadius);
  type.Field("yRadius", &Self::yRadius);
  type.Field("deltaAngle", &Self::deltaAngle);
  type.Field("showTime", &Self::showTime);
  type.Field("gapTime", &Self::gapTime);
  type.Field("yOffset", &Self::yOffset);
  type.Message("OnSortingOrderChanged", &Self::OnSortingOrderChanged);
}

void CityTouchCircleUIMediator::OnAwake() {
  TouchCircleUIMediator::OnAwake();
  // AdjustLayout changes both values each time the menu opens. It starts from these originals, or
  // the background would sink and grow further with every opening below a timer bar.
  _yBtnGroupBkgPosition = _btnGroupBkg ? _btnGroupBkg->LocalPosition().y : 0;
  _btnGroupBkgHeight = _btnGroupBkg ? _btnGroupBkg->Size().y : 0;
}

void CityTouchCircleUIMediator::OnOpen(const std::shared_ptr<UIParameter>& parameter) {
  TouchCircleUIMediator::OnOpen(parameter);
  _cityPara = std::dynamic_pointer_cast<CityTouchCircleUIParameter>(parameter);
  if (_titleBG && _titleText) {
    // The base class has just set the title, so its preferred width is known only from here on.
    _titleBG->SetSize({_titleText->PreferredWidth() + TitleMargin, _titleBG->Size().y});
  }
  // A reused window may still be in the mode in which it was closed; each opening has to look for
  // room again.
  _mode = Mode::Default;
  if (const engine::Canvas* canvas = CachedCanvas()) {
    // Applies the present order once, as the message comes only when the order changes.
    OnSortingOrderChanged(canvas->SortingOrder());
  }
}

/// Effects of the buttons are drawn just behind the window.
void CityTouchCircleUIMediator::OnSortingOrderChanged(int order) {
  ParticlesAboveWindow::SetOrder(Object(), order - 1);
}

void CityTouchCircleUIMediator::AdjustLayout() {
  const float lowered = HasTimebarExist() ? _yOffsetByTimebar : 0;
  // The view makes room for this invisible background, so it stands there at once. It reaches down to the lowered
  // buttons and up to the title, which stays where it is.
  const Vector3 background = _btnGroupBkg->LocalPosition();
  // The position is that of the pivot, and the height grows by the same amount below. With a pivot
  // of 0.5, a height of 300 and a lowering of 40, the middle sinks by 20 and the height becomes
  // 340: the top stays at 150 above the old middle, the bottom goes from 150 to 190 below it.
  const float middle = _yBtnGroupBkgPosition - lowered * (1 - _btnGroupBkg->Pivot().y);
  _btnGroupBkg->SetLocalPosition({background.x, middle, background.z});

  const Vector3 group = _btnGroup->LocalPosition();
  // Rounded to whole units; the offset of the timer bar moves only the buttons, not the title.
  _btnGroup->SetLocalPosition({group.x, std::round(yOffset - lowered), group.z});
  // The group is invisible for the first third of showTime, while the tweens of the buttons are
  // already running. With 0.3 seconds it appears after 0.1.
  _btnGroup->SetLocalScale(Vector3(0));
  engine::DelayedCall(_btnGroup.Get(), showTime / 3,
                      [place = _btnGroup] { place->SetLocalScale(Vector3(1)); });

  const int count = static_cast<int>(_buttonList.size());
  if (count > 0) {
    // The buttons must fit into one turn, or the last would cover the first: ten of them at 45
    // degrees move together to 36. The test for an empty list avoids a division by zero.
    deltaAngle = std::min(deltaAngle, 360.0f / static_cast<float>(count));
  }
  // The view makes room for the buttons that there are, not for a full ring.
  const float widest = std::min(static_cast<float>(count - 1) / 2 * deltaAngle, 90.f);
  // The outermost button decides the width. Three buttons at 45 degrees reach 45 to either side,
  // which at an xRadius of 200 makes about 141, plus 70 for the caption. The angle ends at 90
  // because the sine falls again beyond it.
  const float reach = std::sin(widest * engine::DegreesToRadians) * xRadius + ButtonReach;
  // With few buttons or none the title is the widest part, so its reach is the least that is used.
  _btnGroupBkg->SetSize({2 * std::max(reach, TitleReach), _btnGroupBkgHeight + lowered});
  // Counting starts anew before the first tween is created, since OnFinish compares the count with
  // the number of buttons.
  _finish = 0;
  for (int i = 0; i < count; ++i) {
    PlaceButton(*_buttonList[static_cast<size_t>(i)], i, count);
  }
  // Only x and z start at zero, so the title unfolds sideways at its full height.
  _titleBG->SetLocalScale({0, 1, 0});
  engine::TweenScaleAxis(*_titleBG, 2, 1, showTime).SetEase(Ease::OutBack);
  engine::TweenScaleAxis(*_titleBG, 0, 1, showTime).SetEase(Ease::OutBack);
}

/// Buttons stand on an arc below the middle, the first at its left end.
void CityTouchCircleUIMediator::PlaceButton(SceneUIButtonComponent& button, int index, int count) {
  // For three buttons the steps are -1, 0 and 1, for four -1.5, -0.5, 0.5 and 1.5, so the arc is
  // symmetric for odd and even counts.
  const float steps = static_cast<float>(2 * index + 1 - count) / 2;  // from the middle of the arc
  // 90 degrees points straight down. With a deltaAngle of 45 the first of three buttons gets 45
  // degrees, and the two minus signs below put it to the lower left.
  const float angle = (steps * deltaAngle + 90) * engine::DegreesToRadians;
  const Vector3 target(-std::cos(angle) * xRadius, -std::sin(angle) * yRadius, 0);
  // The buttons start one after the other, so the last arrives at showTime plus gapTime for each
  // button before it.
  const float delay = static_cast<float>(index) * gapTime;
  engine::TweenLocalPosition(button.Place(), target, showTime)
      .SetEase(Ease::OutBack)
      .SetDelay(delay)
      .OnComplete(To<&CityTouchCircleUIMediator::OnFinish>(this));
  engine::TweenScale(button.Place(), Vector3(1), showTime).SetEase(Ease::OutBack).SetDelay(delay);
}

void CityTouchCircleUIMediator::OnFinish() {
  // The event comes once, when the last button has arrived. A menu without buttons has no tweens
  // that end here and so raises none.
  if (++_finish == static_cast<int>(_buttonList.size())) {
    RaiseEvent(EventConstant::CITY_TOUCH_CIRCLE_READY);
  }
}

bool CityTouchCircleUIMediator::HasTimebarExist() const {
  const engine::Transform* layer = UIManager::Instance().GetRootForType(UIMediatorType::SceneUI);
  if (layer == nullptr) {
    return false;
  }
  const auto bars = layer->Object().GetAllInChildren<CityTimerbarUIMediator>();
  return std::any_of(bars.begin(), bars.end(), [this](const CityTimerbarUIMediator* bar) {
    // A bar and a menu over the same object share their root position. The comparison allows for
    // rounding, as the positions are floats.
    return engine::IsNearlyEqual(bar->RootPosition(), RootPosition());
  });
}

void CityTouchCircleUIMediator::OnLateFrame() {
  const engine::Camera* camera = GetActiveSceneCamera();
  // The layout may already be running before _cityPara is set; until then the window is not moved
  // here.
  if (!_cityPara || camera == nullptr) {
    return;
  }
  const CityCamera* city = SceneRefer::CityScene()->CityCamera();
  // Each opening goes from Default either straight to Normal or through Adjust to it. Normal is
  // the end: afterwards the menu only follows its point and never moves the view again.
  switch (_mode) {
    case Mode::Default:
      FollowPoint(*camera);
      // A view that is still moving would give an offset that is out of date once it stops.
      // Without a city camera there is nothing to wait for.
      if (city == nullptr || (!city->isBusy && city->State() != CityCamera::CameraState::Sliding)) {
        FocusTarget();  // not before the view has come to rest
      }
      break;
    case Mode::Adjust:
      if (city != nullptr && city->IsCameraIdle()) {
        // The camera moves first, so the window is placed for the view of this frame; the other
        // way round it would trail by one frame.
        UpdatePosAdjust();
        FollowPoint(*camera);
      } else {
        _mode = Mode::Normal;  // the player has taken hold of the view
      }
      break;
    case Mode::Normal:
      FollowPoint(*camera);
      break;
  }
}

void CityTouchCircleUIMediator::FocusTarget() {
  const engine::Camera& camera = *GetActiveSceneCamera();
  Vector3 offset(0);
  // The call also fills in the offset by which the camera has to move. If the background already
  // fits into the free area, the view stays and Adjust is skipped.
  if (!WidgetUtils::IsOutScreenRect(*_btnGroupBkg, *UIManager::Instance().UICamera(), camera, GetEdge(),
                                    offset)) {
    _mode = Mode::Normal;
    return;
  }
  _targetPosition = camera.Place().Position() + offset;
  // SmoothDamp carries its speed from frame to frame, and a speed left from an earlier opening
  // would give the view a push at the start.
  _cameraVelocity = Vector3(0);
  _mode = Mode::Adjust;
}

void CityTouchCircleUIMediator::UpdatePosAdjust() {
  engine::Transform& camera = GetActiveSceneCamera()->Place();
  if (_dragSmoothEaseFactor > 0) {
    camera.SetPosition(engine::SmoothDamp(camera.Position(), _targetPosition, _cameraVelocity,
                                          _dragSmoothEaseFactor, engine::Time::Delta()));
  } else {
    // With a factor of zero or less the view jumps, the rest is zero and the mode becomes Normal
    // in the same call.
    camera.SetPosition(_targetPosition);
  }
  const Vector3 rest = _targetPosition - camera.Position();
  // The distance is squared, so the limit is about 0.022 units. SmoothDamp only creeps up to its
  // target, and without a limit the mode would hardly end.
  if (glm::dot(rest, rest) < 0.0005f) {  // about a pixel
    _mode = Mode::Normal;
  }
}

/// The part of the screen that the windows around the city leave free.
engine::Rect CityTouchCircleUIMediator::GetEdge() const {
  const float width = static_cast<float>(engine::Screen::Width());
  const float height = static_cast<float>(engine::Screen::Height());
  const float notch = DeviceUtils::IsNotchScreen() ? 57 : 0;
  const auto builder = ScreenRectOf(UINameConstant::HudUpperLeftCityMediator, "p_btn_builder_original");
  const auto event = ScreenRectOf(UINameConstant::HudLowerRightMediator, "p_btn_event_center");
  const auto kingdom = ScreenRectOf(UINameConstant::HudLowerRightMediator, "p_btn_kingdom");
  // A visible button gives the exact edge; otherwise a share of the screen stands in for it, and
  // only then is the notch added. At a width of 2000, a factor of 0.1 and a notch of 57, left is
  // 257 and right 1743.
  float left = builder ? builder->XMax() : width * _leftEdgeFactor + notch;
  const float right = event ? event->XMin() : width * (1 - _rightEdgeFactor) - notch;
  // The y axis of the screen points up, so the top is the larger value and a button there pushes
  // it down by its YMin.
  float top = height * (1 - _topEdgeFactor);
  float bottom = kingdom ? kingdom->YMax() : height * _bottomEdgeFactor;
  // Measured where the menu stands now, before the view moves; this decides which of the buttons
  // are in its way.
  const engine::Rect ring = OnScreen(*_btnGroupBkg);
  for (const auto& [window, part, side] : HudEdges) {
    const auto button = ScreenRectOf(window, part);
    if (!button) {
      continue;
    }
    // Ranges that merely touch do not overlap: a button from 100 to 200 is not in the column of a
    // ring from 200 to 500.
    const bool isInColumn = button->XMin() < ring.XMax() && ring.XMin() < button->XMax();
    const bool isInRow = button->YMin() < ring.YMax() && ring.YMin() < button->YMax();
    // A button at the left matters only at the height of the ring, one at the top or bottom only
    // above or below it. Taking the maximum or minimum means that a button can narrow the area but
    // not widen it, so the order of the table does not matter.
    if (side == HudEdge::Left && isInRow) {
      left = std::max(left, button->XMax());
    } else if (side == HudEdge::Top && isInColumn) {
      top = std::min(top, button->YMin());
    } else if (side == HudEdge::Bottom && isInColumn) {
      bottom = std::max(bottom, button->YMax());
    }
  }
  return engine::Rect::MinMax(left, bottom, right, top);
}

int TouchCircleUtils::OpenCityTouchCircle(const std::shared_ptr<CityTouchCircleParameter>& parameter) {
  // An earlier menu is told to close first, because the new one listens for the same event and
  // would close along with it if the event came later.
  CloseOpenCityTouchCircle();
  return UIManager::Instance().Open(UINameConstant::CityTouchCircleUIMediator, parameter);
}

void TouchCircleUtils::CloseOpenCityTouchCircle() {
  // Without an open menu no event is raised, so other listeners are not disturbed.
  if (UIManager::Instance().IsOpened(UINameConstant::CityTouchCircleUIMediator)) {
    CloseCityTouchCircle();
  }
}

void TouchCircleUtils::CloseCityTouchCircle() {
  RaiseEvent(EventConstant::TOUCH_CIRCLE_CLOSE);
}
// The event does not tell city and kingdom apart: both calls close whichever circle menu is
// listening.
void TouchCircleUtils::CloseKingdomTouchCircle() {
  RaiseEvent(EventConstant::TOUCH_CIRCLE_CLOSE);
}
