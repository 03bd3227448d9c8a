// Judges typed texts.
#include "game/ui/widgets/common_input_processor.h"

#include "engine/ui/widgets.h"
#include "framework/core/game_facade.h"
#include "framework/core/n_logger.h"
#include "framework/ui/ui_events.h"
#include "framework/ui/ui_manager.h"
#include "game/base/ui_name_constant.h"
#include "game/ui/widgets/input_room.h"
#include "util/ui/brim_gui_utils.h"

namespace {

constexpr const char* Channel = "CommonInputProcessor";
constexpr engine::Color Green{0.13f, 0.55f, 0.1f};  // dark enough for paper
constexpr engine::Color Red{1, 0, 0};

}  // namespace

std::shared_ptr<CommonInputProcessor> CommonInputProcessor::Create(Parameter parameter) {
  const auto made = std::make_shared<CommonInputProcessor>();
  made->_parameter = std::move(parameter);
  // Start reads the field, the button and the delegate at once, so the parameter has to be in
  // place. The object must be held by a shared_ptr, as OnConfirmClicked later takes a share of
  // itself.
  made->Start();
  return made;
}

void CommonInputProcessor::Start() {
  engine::InputField& field = *_parameter.inputField;
  field.onValueChanged.Add(To<&CommonInputProcessor::OnTextChanged>(this));
  InputRoom::Limit(field, static_cast<size_t>(_parameter.lenRange.second),
                   [](char16_t added) { return added != u'\n'; });
  _parameter.confirmButton->onClick.Add(To<&CommonInputProcessor::OnConfirmClicked>(this));
  GameFacade::Instance().AddTicker(this);
  // Kept before a verdict can recolour the tip, so that Waiting can bring the original colour
  // back.
  _tipColor = _parameter.inputTip->GetColor();
  // The flag starts as true, so this call does reach the button and disables it until a check
  // passes.
  SwitchButtonState(false);
  if (_parameter.updateStatus) {
    // A text that does not pass yet shows as Waiting here, not as Fail: the player has typed
    // nothing wrong so far.
    ChangeStatus(_parameter.Delegate->OtherCheck() ? Status::Ok : Status::Waiting);
  }
  UpdateCD();
}

void CommonInputProcessor::Release() {
  GameFacade::Instance().RemoveTicker(this);
  // The widgets may be gone before the processor is released, hence the tests.
  if (_parameter.inputField) {
    _parameter.inputField->onValueChanged.Remove(To<&CommonInputProcessor::OnTextChanged>(this));
    _parameter.inputField->onValidateInput = {};
  }
  if (_parameter.confirmButton) {
    _parameter.confirmButton->onClick.Clear();
  }
}

void CommonInputProcessor::SwitchButtonState(bool isEnabled) {
  // UpdateCD comes here with every tick, so an unchanged state must cost nothing.
  if (isEnabled != _isButtonEnabled) {
    _isButtonEnabled = isEnabled;
    BrimGUIUtils::ButtonEnable(*_parameter.confirmButton, isEnabled);
  }
}

void CommonInputProcessor::ShowTip(const std::string& text, engine::Color color) {
  _parameter.inputTip->SetText(text);
  _parameter.inputTip->SetColor(color);
}

void CommonInputProcessor::ShowIcons(bool isWaiting, bool isOk, bool isFailed) {
  BrimUtils::SetVisible(_parameter.waitIcon, isWaiting && _parameter.showIcon);
  BrimUtils::SetVisible(_parameter.OkIcon, isOk && _parameter.showIcon);
  BrimUtils::SetVisible(_parameter.failIcon, isFailed && _parameter.showIcon);
}

void CommonInputProcessor::ChangeStatus(Status status) {
  _status = status;
  // None is just recorded: icons, tip and button stay as they are, and UpdateCD then lets
  // OtherCheck alone decide about the button outside a cooldown.
  if (status == Status::None) {
    return;
  }
  // The wait icon belongs to Validating. Waiting shows no icon, just its tip, while Validating
  // keeps the tip that was there.
  ShowIcons(status == Status::Validating, status == Status::Ok, status == Status::Fail);
  SwitchButtonState(status == Status::Ok);
  if (status == Status::Waiting) {
    ShowTip(_parameter.waitTip, _tipColor);
  } else if (status == Status::Ok) {
    ShowTip(_parameter.okTip, Green);
  } else if (status == Status::Fail) {
    ShowTip(_parameter.failTip, Red);
  }
}

void CommonInputProcessor::OnTextChanged(const std::string& text) {
  NLogger::WarnChannel(Channel, "OnInputValueChanged:{0}", text);
  UpdateCD();
  _parameter.Delegate->OnInputValueChanged(text);
  if (_parameter.updateStatus) {
    ChangeStatus(_parameter.Delegate->OtherCheck() ? Status::Ok : Status::Fail);
  }
}

void CommonInputProcessor::Tick(float) {
  if (_parameter.inputField) {
    UpdateCD();
  }
}

void CommonInputProcessor::UpdateCD() {
  const bool isInCD = _parameter.Delegate->IsInCD();
  BrimUtils::SetVisible(_parameter.cdTipGO, isInCD);
  if (_parameter.cdTip) {
    _parameter.cdTip->SetText(isInCD ? _parameter.Delegate->GetCDStr() : "");
  }
  _parameter.inputField->SetEnabled(!isInCD);
  // True just once, when a cooldown ends: the old flag is true and the new one false. The text is
  // then judged afresh, and one that does not pass goes back to Waiting instead of Fail.
  if (std::exchange(_isInCD, isInCD) && !isInCD && _parameter.updateStatus) {
    ChangeStatus(_parameter.Delegate->OtherCheck() ? Status::Ok : Status::Waiting);
  }
  // A cooldown blocks the button even after Ok. Waiting, Validating and Fail block it too,
  // whatever OtherCheck says.
  const bool mayConfirm = !isInCD && (_status == Status::None || _status == Status::Ok);
  SwitchButtonState(mayConfirm && _parameter.Delegate->OtherCheck());
}

void CommonInputProcessor::OnConfirmClicked() {
  RaiseEvent(UIButtonClickEvent());
  if (!_parameter.Delegate->RequireConfirm()) {
    _parameter.Delegate->OnConfirm(_parameter.inputField->GetText());
    return;
  }
  MessageBoxTwoParameter box = _parameter.Delegate->GetMessageBoxParameter();
  // The callback shares ownership, so the processor outlives the wait for an answer. The text is
  // read when the player confirms, not when the box opens.
  box.confirmCallback = [self = Shared(this)] {
    if (self->_parameter.inputField) {  // the window may have gone meanwhile
      self->_parameter.Delegate->OnConfirm(self->_parameter.inputField->GetText());
    }
  };
  Open<MessageBoxTwoMediator>(std::move(box));
}
