// The player card: what one can do with another player. Its opener chooses the buttons.
#pragma once

#include <string>

#include "base/delegate.h"
#include "framework/service/service_response.h"
#include "framework/ui/data_object.h"
#include "framework/ui/ui_mediator.h"
#include "framework/ui/window_description.h"

// Declares the window for acting on another player, and the parameter that opens it. The opener
// passes a mask of BtnType flags beside the player's id and texts, and may add a delegate together
// with the data it wants back. The methods ending in CallBack take the success flag and the
// response of a request, one for each change to the contacts: add, block, delete and cancel block.
class ChatAvatarUIMediator : public UIMediator {
 public:
  using Self = ChatAvatarUIMediator;

  /// Flags.
  enum BtnType : int {
    // The values are powers of two, so one int can hold a set of them: View | Chat | Mail is 7,
    // and 7 & AddContact is 0. A new flag needs the next free bit, 8192.
    View = 1,
    Chat = 2,
    Mail = 4,
    AddContact = 8,
    ReportPortrait = 16,
    ReportChat = 32,
    RemoveContact = 64,
    Block = 128,
    CancelBlock = 256,
    Mute = 512,
    ReportMod = 1024,
    ChatAsMod = 2048,
    ChatToMod = 4096,
  };

  class Parameter : public UIParameter {
   public:
    int64_t u_id = 0;
    std::string name;
    std::string title;
    // An int because joining flags with | gives an int, not a BtnType; 0 names no button.
    int butttonType = 0;  // BtnType
    /// With the callback: what the opener wants to have back after a successful action.
    DataObject itemData;
    Delegate<void(const DataObject&, BtnType)> callBack;
  };

  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>& parameter) override;
  static void Describe(WindowDescription<Self>& window);

 private:
  using OnPlayer = Delegate<void(const class UserInfoDatabaseCell&)>;

  void ListenToAnswers(bool isOn);
  void DispatchCallback(BtnType type);
  void WithPlayer(OnPlayer action);
  void OpenChat(const UserInfoDatabaseCell& player, int modType);

  void OnViewClick();
  void OnChatClick();
  void OnSendMailClick();
  void OnAddContact();
  void OnReportPortraitClick();
  void OnReportChatClick() {}
  void OnDeleteContactClick();
  void OnBlockClick();
  void OnCancelBlockClick();
  void OnClick_btn_mute();
  void OnClick_btn_report_mod();
  void OnChatAsModClick();
  void OnChatToModClick();
  void OnAddContactCallBack(bool success, const BaseServiceResponse& response);
  void OnBlockCallBack(bool success, const BaseServiceResponse& response);
  void OnDeleteContactCallBack(bool success, const BaseServiceResponse& response);
  void OnCancelBlockCallBack(bool success, const BaseServiceResponse& response);

  Ref<engine::Text> _textTitle;
  Ref<engine::Button> _btnView;
  std::shared_ptr<Parameter> _param;
};

/// What the moderators' windows ModMuteUIMediator and ModReportUIMediator are opened with.
class ModTargetParameter : public Brimwork::UIMediator::UIParameter {
 public:
  int64_t uid = 0;
};
