// CommonInputProcessor: checks what the player types, shows the result beside the field, and confirms it.
#pragma once

#include <memory>
#include <string>
#include <utility>

#include "engine/render/color.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/widgets_fwd.h"
#include "framework/core/brim_object.h"
#include "framework/core/ticker.h"
#include "game/ui/message_boxes.h"

class ICommonInputProcessorDelegate {
 public:
  virtual ~ICommonInputProcessorDelegate() = default;
  virtual void OnInputValueChanged(const std::string& text) = 0;
  /// Whether a message box asks before the text is taken.
  virtual bool RequireConfirm() const = 0;
  virtual void OnConfirm(const std::string& text) = 0;
  virtual MessageBoxTwoParameter GetMessageBoxParameter() const = 0;
  // Nothing can be typed for a while.
  virtual bool IsInCD() const = 0;
  virtual std::string GetCDStr() const = 0;
  /// The verdict on the present text.
  virtual bool OtherCheck() const = 0;
};

class CommonInputProcessor : public BrimObject, public ITicker {
 public:
  enum class Status { None = 0, Waiting = 1, Validating = 2, Ok = 3, Fail = 4 };

  struct Parameter {
    Ref<engine::InputField> inputField;
    Ref<engine::Text> inputTip;
    Ref<engine::Button> confirmButton;
    Ref<engine::SceneObject> waitIcon;
    Ref<engine::SceneObject> OkIcon;
    Ref<engine::SceneObject> failIcon;
    Ref<engine::SceneObject> cdTipGO;
    Ref<engine::Text> cdTip;
    std::string waitTip;
    std::string okTip;
    std::string failTip;
    std::pair<int, int> lenRange{0, 5000};  // the second is the most bytes
    bool updateStatus = false;              // the text is judged at once, by OtherCheck
    bool showIcon = false;
    ICommonInputProcessorDelegate* Delegate = nullptr;
  };

  /// Works until it is released.
  static std::shared_ptr<CommonInputProcessor> Create(Parameter parameter);

  void Release() override;
  /// Told by the delegate when it has an answer.
  void ChangeStatus(Status status);
  void SwitchButtonState(bool isEnabled);
  void Tick(float delta) override;

 private:
  void Start();
  void OnTextChanged(const std::string& text);
  void UpdateCD();
  void OnConfirmClicked();
  void ShowTip(const std::string& text, engine::Color color);
  void ShowIcons(bool isWaiting, bool isOk, bool isFailed);

  Parameter _parameter;
  Status _status = Status::None;
  bool _isButtonEnabled = true;
  bool _isInCD = false;
  engine::Color _tipColor;
};
