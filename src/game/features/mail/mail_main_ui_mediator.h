// The window of mails: a tab for each category, the list, and what can be done with several mails at once.
#pragma once

#include <optional>
#include <vector>

#include "framework/core/event_manager.h"
#include "framework/service/service_response.h"
#include "framework/ui/kit/part_list.h"
#include "framework/ui/ui_mediator.h"
#include "framework/ui/window_description.h"
#include "game/features/mail/mail_main_cell.h"
#include "game/features/mail/mail_module.h"

namespace Brimwork {
class TableView;
}

/// A tab with a badge.
class CatalogCell : public AttributeHelper {
 public:
  using Self = CatalogCell;

  // Carries the type of the tab that became current, whether by a click or by FeedData.
  Signal<int64_t> OnCurrentCatalogClicked;

  int64_t CurrentCatalogType() const { return _catalogType; }
  // With selected set, this raises the signal at once, so a listener has to be connected before
  // the call.
  void FeedData(const std::string& catalogName, int64_t type, bool selected);
  /// A badge without a number is hidden.
  void SetHotValue(int64_t count);
  void SetCatalog();
  // Silent, unlike SetCatalog: no signal tells that a tab was left.
  void ResetCatalog();
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnCatalogClicked();

  Ref<engine::Text> _textUnselected;
  Ref<engine::Text> _textSelected;
  Ref<engine::SceneObject> _objTabSelected;
  Ref<engine::SceneObject> _objHotPoint;
  Ref<engine::Text> _textHotPointValue;
  // Set by FeedData before the tab can be selected, as the signal passes it on.
  int64_t _catalogType = 0;
  // Lets a click on the current tab be ignored, which would otherwise load its list anew.
  bool _isSelected = false;
};

class MailMainUIMediator : public UIMediator {
 public:
  using Self = MailMainUIMediator;

  class Paramter : public UIParameter {
   public:
    // Applies when an opener passes a parameter without choosing a tab.
    MailModule::MailCatalogType _startType = MailModule::MESSAGE;
  };

  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>& parameter) override;
  // Lets others end the selection in the same way as the close button does, with the ticks, the
  // counts and the bar put back together.
  void CancelMailOperation() { OnMailOperationClose(); }
  static void Describe(WindowDescription<Self>& window);

 private:
  void Listen(bool isOn);
  void UpdateCatalog(int64_t start);
  void UpdateUI();
  void UpdateMailUnreadCount();
  void RequestMail();
  void UpdateOperationInfo();
  void UpdateSelectedStatus();
  void RefreshUIAfterRead();
  // Takes the ids that a request was about, which needn't be those that are selected when the
  // answer arrives.
  void RefreshUIAfterDelete(const MailModule::MailIds& mails);

  void OnCatalogClicked(int64_t catalogType);
  void OnScrollDragEnd();
  void OnMailAdd(const std::shared_ptr<MailDatabaseCell>& row);
  void OnMailSlotRead(int64_t category);
  void OnMailSelected(const IEvent& event);
  void OnOperationSelectAll();
  void OnMailOperationClose();
  void OnMailDelete();
  void OnMailRead();
  void OnMailGiftReceive();
  void OnNewChat();
  void OnMailDeleteResponse(bool success, const BaseServiceResponse& response);
  void OnMailUnTagFavoriteResponse(bool success, const BaseServiceResponse& response);
  void OnMailGainAttachmentResponse(bool success, const BaseServiceResponse& response);
  void OnLoadMailList(bool success, const BaseServiceResponse& response);
  // Whichever mail has changed, the rows are refreshed; the event isn't asked for details.
  void OnMailsChanged(const IEvent&) { RefreshUIAfterRead(); }

  Ref<PartList> _catalogCellList;
  Ref<engine::Button> _buttonDelete;
  Ref<engine::Text> _textDeleteCount;
  Ref<engine::Button> _buttonRead;
  Ref<engine::Text> _textReadCount;
  Ref<engine::Button> _buttonGiftReceive;
  Ref<engine::Text> _textGiftReceiveCount;
  Ref<engine::SceneObject> _objMailOperation;
  Ref<engine::SceneObject> _objSelectAllStatus;
  Ref<TableView> _tableView;
  Ref<engine::ScrollView> _scrollRect;
  int64_t _mailCatalogType = MailModule::MESSAGE;
  // Holds back further requests for older mails while one is under way.
  bool _isRequesting = false;
  // The entries are shared with the table, so a changed tick needs no new entry, just an update of
  // its row.
  std::vector<std::shared_ptr<MailUIData>> _displayedMailList;
  // Ids instead of rows, in step with the selected flags of the list above; code that changes one
  // has to change the other.
  MailModule::MailIds _selectedMailList;
};
