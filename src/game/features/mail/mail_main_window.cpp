// MailMainUIMediator: a tab for each category of mails, their list, and what can be done with several at
// once.
#include <map>

#include "data/db/mail.h"
#include "engine/ui/canvas.h"
#include "engine/ui/pointer_event.h"
#include "framework/ui/list_end.h"
#include "game/base/event_constant.h"
#include "game/base/mail_events.h"
#include "game/base/module_refer.h"
#include "game/features/chat/parameters.h"
#include "game/features/guidance/tutorial/newbie_module.h"
#include "game/features/mail/mail_main_cell.h"
#include "game/features/mail/parameters.h"
#include "game/features/player/player_module.h"
#include "net/requests/mail.h"

/// Tells when the finger leaves the list, whose table has listeners of its own for that.
class MailListDragEnd : public engine::Component, public engine::IEndDragHandler {
 public:
  // Has to be set before a drag ends, since OnEndDrag calls it unchecked. It is a single slot:
  // assigning it again replaces the former receiver.
  Delegate<void()> onEndDrag;
  void OnEndDrag(engine::PointerEvent&) override { onEndDrag(); }
};
REGISTER_COMPONENT(MailListDragEnd);

/// A tab with a badge.
class CatalogCell : public AttributeHelper {
 public:
  using Self = CatalogCell;

  // Raised in SetCatalog, and so already during FeedData for the tab that starts out selected.
  Signal<int64_t> OnCurrentCatalogClicked;

  int64_t CurrentCatalogType() const { return _catalogType; }
  void FeedData(const std::string& catalogName, int64_t type, bool selected);
  /// A badge without a number is hidden.
  void SetHotValue(int64_t count);
  void SetCatalog();
  void ResetCatalog();
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnCatalogClicked();

  Ref<engine::Text> _textUnselected;
  Ref<engine::Text> _textSelected;
  Ref<engine::SceneObject> _objTabSelected;
  Ref<engine::SceneObject> _objHotPoint;
  Ref<engine::Text> _textHotPointValue;
  int64_t _catalogType = 0;
  bool _isSelected = false;
};
REGISTER_PART(CatalogCell);

void CatalogCell::Describe(WindowDescription<Self>& tab) {
  Pane looks = tab.Size(0, 62).Stack().Name("p_tab").OnClick(&Self::OnCatalogClicked).Centered().Bold();
  looks.Row().On("sp_btn_wood").Light().Text(BIND(_textUnselected, "p_text_tab_nml"));
  // Lies over the plain look and holds a second label with the same name, so that switching this
  // one part is enough.
  looks.Row(BIND(_objTabSelected, "p_tab_selected"))
      .On("sp_card_on")
      .Text(BIND(_textSelected, "p_text_tab_selected"));
  looks.Badge(BIND(_objHotPoint, "p_comp_notification"))
      .Size(32, 32)
      .Caption(BIND(_textHotPointValue, "p_notification_value"));
}

void CatalogCell::FeedData(const std::string& catalogName, int64_t type, bool selected) {
  // The parts have to be bound before the texts below are set.
  Bind();
  // Comes before the selection, whose signal passes this type on.
  _catalogType = type;
  _textUnselected->SetText(catalogName);
  _textSelected->SetText(catalogName);
  selected ? SetCatalog() : ResetCatalog();
}

void CatalogCell::SetCatalog() {
  _isSelected = true;
  _objTabSelected->SetActive(true);
  OnCurrentCatalogClicked(_catalogType);
}

void CatalogCell::ResetCatalog() {
  _isSelected = false;
  _objTabSelected->SetActive(false);
}

void CatalogCell::OnCatalogClicked() {
  // A second click on the current tab would clear its list and load it again.
  if (_isSelected) {
    return;
  }
  // Puts out the tabs side by side, this one included, without a signal. SetCatalog then raises a
  // single one for the new tab.
  for (CatalogCell* tab : Place().Parent()->Object().GetAllInChildren<CatalogCell>()) {
    tab->ResetCatalog();
  }
  SetCatalog();
}

void CatalogCell::SetHotValue(int64_t count) {
  // With a count of 0, the text below is still set but lies within the hidden badge.
  _objHotPoint->SetActive(count > 0);
  _textHotPointValue->SetText(std::to_string(count));
}

namespace {

// The order is that of the tabs on screen, and also the order in which FirstCatalog looks for
// unread mails.
constexpr std::array<std::pair<int64_t, const char*>, 6> Catalogs{{{MailModule::MESSAGE, "id_messages"},
                                                                   {MailModule::WAR, "id_war"},
                                                                   {MailModule::ALLIANCE, "id_alliance"},
                                                                   {MailModule::SYSTEM, "id_system"},
                                                                   {MailModule::REPORT, "id_reports"},
                                                                   {MailModule::FAVORITE, "id_favorites"}}};

}  // namespace

// Keeps three things in step: the displayed list, the table with the same entries at the same
// places, and the ids of the selected mails. Choosing a tab empties them, requests the newest
// mails and shows those already held. Mails that arrive are merged in by UpdateUI, and answers to
// list requests decide in OnMailListLoaded whether to ask for older ones. Work on the selection
// goes to the mail module, and its result comes back through EndOperation or RefreshUIAfterDelete.
class MailMainUIMediator : public Window<std::optional<MailMainParameter>> {
 public:
  using Self = MailMainUIMediator;
  static void Describe(WindowDescription<Self>& window);

  void CancelMailOperation() { OnMailOperationClose(); }

 private:
  static MailModule& Mails() { return ModuleRefer::MailModule(); }
  static int64_t Uid() { return ModuleRefer::PlayerModule().Uid(); }

  void OnOpen(const MailMainParameter& given) override;
  void OnClose() override;
  static int64_t FirstCatalog();
  void UpdateCatalog(int64_t start);
  void UpdateUI();
  void UpdateMailUnreadCount();
  void RequestMail(int64_t lastMailId);
  void LoadOlder();
  void ShowWhyEmpty(bool isKnown);
  // The tick on screen is itself the state. Whoever switches it also decides whether UpdateUI
  // ticks older mails and whether loading goes on by itself.
  bool IsAllSelected() const { return _objSelectAllStatus->ActiveSelf(); }
  void UpdateOperationInfo();
  void UpdateSelectedStatus();
  void RefreshUIAfterRead();
  void RefreshUIAfterDelete(const MailModule::MailIds& mails);
  void EndOperation(const MailModule::MailIds& mails);

  void OnCatalogClicked(int64_t catalogType);
  void OnScrollDragEnd();
  void OnMoreWanted();
  void OnMailsAdded();
  void OnMailSelected(const MailSelectedEvent& selection);
  void OnOperationSelectAll();
  void OnMailOperationClose();
  void OnMailDelete();
  void OnMailRead();
  void OnMailGiftReceive();
  void OnNewChat();
  void OnMailDeleteResponse(const BaseServiceResponse& response);
  void OnMailListLoaded(bool success, const BaseServiceResponse& response);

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
  Ref<engine::Text> _whyEmpty;
  Ref<engine::ScrollView> _scrollRect;
  int64_t _mailCatalogType = MailModule::MESSAGE;
  bool _isRequesting = false;  // older mails than those that are listed
  bool _hasOldest = false;     // the server has had no older ones
  // The last id known when older mails were asked for. If it is the same after a successful
  // answer, there were none.
  int64_t _requestedFrom = 0;
  // Compared with the length after the answer, to notice a page that added no row.
  size_t _countBeforeRequest = 0;
  std::vector<std::shared_ptr<MailUIData>> _displayedMailList;  // the newest first
  MailModule::MailIds _selectedMailList;
};
REGISTER_WINDOW(MailMainUIMediator);

void MailMainUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("id_uppercase_mail");
  window.Header().Button("id_uppercase_chat", &Self::OnNewChat).Name("p_btn_new").Size(170, 48);
  Pane body = window.Row().Grow();
  Pane tabs = body.Column().Size(216, 0);
  tabs.Repeat<CatalogCell>(BIND(_catalogCellList, "p_tab_content"));
  tabs.Space();
  Pane mails = body.Column().Grow();
  mails.List<MailMainCell>(BIND(_tableView, "p_item_table")).Empty(BIND(_whyEmpty), "mail_no_mail_tip");

  Pane work = mails.Row(BIND(_objMailOperation, "p_content_bottom")).On("sp_panel_dark").Centered().Hidden();
  const auto add = [&work](Binding button, const char* caption, OwnerMethod<> onClick) {
    return work.Button(std::move(button), caption, onClick).Size(180, 64);
  };
  add({}, "id_uppercase_all", &Self::OnOperationSelectAll)
      .Name("p_btn_select_all")
      .Image(BIND(_objSelectAllStatus, "p_icon_selected_all"), "sp_toggle_mark")
      .Size(26, 26)
      .At(Edge::Left);
  add(BIND(_buttonDelete, "p_btn_delete"), "id_uppercase_delete", &Self::OnMailDelete)
      .Red()
      .Detail("sp_icon_mail", BIND(_textDeleteCount, "p_value_detele"));
  add(BIND(_buttonRead, "p_btn_read"), "id_uppercase_read", &Self::OnMailRead)
      .Detail("sp_icon_mail", BIND(_textReadCount, "p_value_read"));
  add(BIND(_buttonGiftReceive, "p_btn_receive_gift"), "id_uppercase_claim", &Self::OnMailGiftReceive)
      .Green()
      .Detail("sp_icon_gift", BIND(_textGiftReceiveCount, "p_value_receive_gift"));
  add({}, "id_uppercase_close", &Self::OnMailOperationClose).Name("p_btn_close");
}

void MailMainUIMediator::OnOpen(const MailMainParameter& given) {
  // A player who opens the window by himself, with no tutorial running, needs no lesson about it:
  // the sequence counts as finished.
  if (NewbieModule& tutorial = ModuleRefer::NewbieModule();
      !tutorial.IsRunning() && !tutorial.CheckFinished(NewbieModule::SequenceMail)) {
    tutorial.SetFinished(NewbieModule::SequenceMail);
  }
  // Found first, because the two registrations below depend on it.
  _scrollRect = _tableView->Object().GetInChildren<engine::ScrollView>(true);
  _scrollRect->Object().GetOrAdd<MailListDragEnd>().onEndDrag = Weakly(this, &Self::OnScrollDragEnd);
  Listen().On(ListEnd::Of(*_scrollRect).onMoreWanted, &Self::OnMoreWanted);
  Listen().On(DBRefer::MailDatabase().OnBatchAdd, &Self::OnMailsAdded);
  Listen().On(Mails().OnMailRead, &Self::UpdateMailUnreadCount);
  Listen().Event<MailSelectedEvent>(&Self::OnMailSelected);
  Listen().Event(EventConstant::MAIL_TAG_READ, &Self::RefreshUIAfterRead);
  Listen().Event(EventConstant::MAIL_GAIN_ATTACHMENT, &Self::RefreshUIAfterRead);
  Listen().Success<MailBatchDeleteMailParameter>(&Self::OnMailDeleteResponse);
  Listen().Success<MailTagFavoriteParameter>(&Self::UpdateUI);  // the favourites may be shown by then
  // Hears of failures too, unlike the Success listeners: otherwise a failed request would leave
  // _isRequesting set and block further loading.
  Listen().Answer<MailGetListParameter>(&Self::OnMailListLoaded);
  // Comes last, as selecting the first tab starts a request whose answer needs the listeners
  // above.
  UpdateCatalog(WasGiven() ? given._startType : FirstCatalog());
}

/// Not an empty tab, while others have unread mails.
int64_t MailMainUIMediator::FirstCatalog() {
  // A single mail under MESSAGE, read or not, keeps that tab. If it is empty, WAR has no unread
  // mails, ALLIANCE has 3 and SYSTEM 5, the window opens with ALLIANCE, the first in order and not
  // the fullest.
  if (Mails().GetMailList(MailModule::MESSAGE).empty()) {
    for (const auto& [category, name] : Catalogs) {
      if (Mails().GetUnreadMailCount(category) > 0) {
        return category;
      }
    }
  }
  return MailModule::MESSAGE;
}

void MailMainUIMediator::OnClose() {
  // The unread counts may have changed while the window was open.
  Mails().UpdateHudRedPoint();
}

// Tabs and the list.

void MailMainUIMediator::UpdateCatalog(int64_t start) {
  for (const auto& [category, name] : Catalogs) {
    auto& tab = _catalogCellList->Add<CatalogCell>();
    // Connected before FeedData, which raises this signal for the starting tab; the other way
    // round, no list would be loaded at first.
    tab.OnCurrentCatalogClicked.AddOnce(To<&Self::OnCatalogClicked>(this));
    tab.FeedData(Utils::I18N(name), category, category == start);
    // Follows FeedData because the badge is bound there.
    tab.SetHotValue(Mails().GetUnreadMailCount(category));
  }
}

void MailMainUIMediator::OnCatalogClicked(int64_t catalogType) {
  _displayedMailList.clear();
  _tableView->clear();
  // The module is told as well. The calls below read the category, so it has to change before
  // them.
  _mailCatalogType = Mails().ShownCatalog = catalogType;
  // A request for the former tab may still be under way. Its answer is dropped by category in
  // OnMailListLoaded, so this tab needn't wait for it.
  _isRequesting = _hasOldest = false;
  ShowWhyEmpty(false);
  // Doesn't set _isRequesting, which is kept for older mails.
  RequestMail(0);  // the newest
  // Clears the ids of the former tab before UpdateUI fills the list with mails that are already
  // here.
  OnMailOperationClose();
  UpdateUI();
}

/// With ALL, older mails are ticked as they come. New ones aren't: nobody has seen them yet.
void MailMainUIMediator::UpdateUI() {
  // Favourites are gathered from several categories and so have a list of their own.
  const auto mails = _mailCatalogType == MailModule::FAVORITE ? Mails().GetFavoriteMailList()
                                                              : Mails().GetMailList(_mailCatalogType);
  const bool isAll = IsAllSelected() && !_displayedMailList.empty();
  // The border between older and new mails. With 9, 7 and 5 listed under ALL, a mail 3 comes
  // ticked and a mail 10 doesn't. Without ALL, the border is 0, and positive ids are never below
  // it.
  const int64_t oldest = isAll ? _displayedMailList.back()->mailData->GetMailId() : 0;
  // Walks both lists once and never goes back, which works because both run from the highest id to
  // the lowest.
  size_t place = 0;
  for (const MailModule::Mail& mail : mails) {
    const int64_t id = mail->GetMailId();
    const auto idAt = [this](size_t i) { return _displayedMailList[i]->mailData->GetMailId(); };
    // With 9 and 7 listed, an incoming 8 passes 9 and stops at place 1, where it is inserted. The
    // 7 that follows then moves on to place 2 and is found there.
    while (place < _displayedMailList.size() && idAt(place) > id) {
      ++place;
    }
    const bool isListed = place < _displayedMailList.size() && idAt(place) == id;
    // Skips what is listed already and mails of another user. Rows are just added here;
    // RefreshUIAfterDelete takes them away.
    if (!isListed && mail->GetUserId() == Uid()) {
      auto data = std::make_shared<MailUIData>(MailUIData{.mailData = mail, .selected = id < oldest});
      // The same entry goes to the same place in the table and in the list, so the order of both
      // stays equal.
      _tableView->addChildAt(data, static_cast<int>(place));
      _displayedMailList.insert(_displayedMailList.begin() + static_cast<std::ptrdiff_t>(place), data);
      if (data->selected) {
        // The flag alone wouldn't do: requests are made from this list of ids.
        _selectedMailList.push_back(id);
      }
    }
  }
  // Without ALL, nothing was added to the selection, and the counts still hold.
  if (isAll) {
    UpdateOperationInfo();
  }
}

void MailMainUIMediator::UpdateMailUnreadCount() {
  for (size_t i = 0; i < _catalogCellList->Count(); ++i) {
    auto& tab = _catalogCellList->At<CatalogCell>(i);
    tab.SetHotValue(Mails().GetUnreadMailCount(tab.CurrentCatalogType()));
  }
}

void MailMainUIMediator::OnMailsAdded() {
  UpdateUI();
  // The new mails may belong to other tabs than the one shown, so their badges are counted again.
  UpdateMailUnreadCount();
}

// Older mails.

void MailMainUIMediator::RequestMail(int64_t lastMailId) {
  // Becomes the rectangle of the current tab, and stays empty if no tab has that category.
  Ref<engine::RectTransform> lock;
  for (size_t i = 0; i < _catalogCellList->Count(); ++i) {
    if (auto& tab = _catalogCellList->At<CatalogCell>(i); tab.CurrentCatalogType() == _mailCatalogType) {
      lock = engine::RectOf(tab.Object());
    }
  }
  Mails().LoadMailList(lastMailId, _mailCatalogType, lock);
}

/// A tab isn't called empty before the server has said so.
void MailMainUIMediator::ShowWhyEmpty(bool isKnown) {
  // Just the alpha changes; whether the text is active isn't decided here.
  _whyEmpty->Object().GetOrAdd<engine::CanvasGroup>().alpha = isKnown ? 1 : 0;
}

void MailMainUIMediator::OnScrollDragEnd() {
  // Doesn't look at _hasOldest: a deliberate pull asks the server once more, even if it had
  // nothing older before.
  if (ListEnd::IsPulledPast(*_scrollRect) && !_isRequesting) {
    LoadOlder();
  }
}

/// The wheel goes on asking.
void MailMainUIMediator::OnMoreWanted() {
  if (!_isRequesting && !_hasOldest) {
    LoadOlder();
  }
}

void MailMainUIMediator::LoadOlder() {
  // Doesn't check whether a request is running; callers have to. The id and the count below are
  // taken before the request, so that its answer can be measured against them.
  _isRequesting = true;
  _requestedFrom = Mails().GetLastMailId(_mailCatalogType);
  _countBeforeRequest = _displayedMailList.size();
  RequestMail(_requestedFrom);
}

/// A page of mails that are all listed already looks like none: then the next one is wanted, too. After a
/// failure, the next drag asks again.
void MailMainUIMediator::OnMailListLoaded(bool success, const BaseServiceResponse& response) {
  const auto request = response.ParamAs<MailGetListParameter>();
  // A late answer for a tab that the player has left says nothing about this one.
  if (request && request->category != _mailCatalogType) {
    return;
  }
  if (success) {
    ShowWhyEmpty(true);
  }
  // The first page of a tab ends here: it was asked for without the flag, and no older mails
  // follow from it.
  if (!_isRequesting) {
    return;
  }
  // Cleared before LoadOlder may set it again for the next page.
  _isRequesting = false;
  // If 40 was the last id at the request and still is, the oldest mail has been reached; if it is
  // now 20, there may be more. A failure proves neither.
  _hasOldest = success && Mails().GetLastMailId(_mailCatalogType) == _requestedFrom;
  const bool hasMore = success && !_hasOldest;
  // Under ALL, page after page is loaded until the oldest mail, a failure or the end of ALL.
  // Otherwise loading goes on just while nothing new appeared, as when 20 rows before are 20 rows
  // after.
  if (hasMore && (IsAllSelected() || _displayedMailList.size() <= _countBeforeRequest)) {
    LoadOlder();
  }
}

// Selection.

void MailMainUIMediator::OnMailSelected(const MailSelectedEvent& selection) {
  if (!selection.MailData) {
    return;
  }
  const int64_t id = selection.MailData->GetMailId();
  // Removed first in either case, so an id can't be in the list twice: {5, 7} with 5 ticked again
  // becomes {7, 5}.
  std::erase(_selectedMailList, id);
  if (selection.Selected) {
    _selectedMailList.push_back(id);
  } else {
    // One mail left out ends ALL, and older mails then come unticked. Ticking the rows one by one
    // doesn't bring ALL back.
    _objSelectAllStatus->SetActive(false);
  }
  if (selection.ShowOperationMenu) {
    _objMailOperation->SetActive(true);
    UpdateOperationInfo();
  }
}

void MailMainUIMediator::UpdateOperationInfo() {
  // The three buttons show the same number, that of the selected mails, even where fewer of them
  // have a gift.
  const std::string count = std::to_string(_selectedMailList.size());
  for (const auto& text : {_textDeleteCount, _textReadCount, _textGiftReceiveCount}) {
    text->SetText(count);
  }
}

void MailMainUIMediator::UpdateSelectedStatus() {
  for (const auto& data : _displayedMailList) {
    // The ids decide and the flags follow, so the list of ids has to be final before this runs.
    data->selected = std::find(_selectedMailList.begin(), _selectedMailList.end(),
                               data->mailData->GetMailId()) != _selectedMailList.end();
    _tableView->updateChild(data);
  }
}

void MailMainUIMediator::OnOperationSelectAll() {
  const bool isAll = !IsAllSelected();
  _objSelectAllStatus->SetActive(isAll);
  // Emptied before it is filled, so mails that were ticked singly aren't counted twice.
  _selectedMailList.clear();
  for (const auto& data : _displayedMailList) {
    if (isAll) {
      _selectedMailList.push_back(data->mailData->GetMailId());
    }
  }
  // Sets the flags in the data; the event below then reaches the rows that listen.
  UpdateSelectedStatus();
  UpdateOperationInfo();
  RaiseEvent(MailSelectedAllEvent(isAll));
  // ALL also means mails that haven't been loaded. This starts the chain that OnMailListLoaded
  // continues.
  if (isAll && !_isRequesting) {
    LoadOlder();
  }
}

void MailMainUIMediator::OnMailOperationClose() {
  _objSelectAllStatus->SetActive(false);
  // Has to precede UpdateSelectedStatus, which unticks the rows because it finds their ids no
  // longer here.
  _selectedMailList.clear();
  _objMailOperation->SetActive(false);
  UpdateSelectedStatus();
  RaiseEvent(MailOperationEvent(true));
}

// Work on the selected mails.

void MailMainUIMediator::OnMailDelete() {
  const Ref<engine::RectTransform> lock(engine::RectOf(_buttonDelete->Object()));
  // In the other tabs the mails are really deleted, and the rows go when OnMailDeleteResponse is
  // called. Under FAVORITE, deleting just takes the stars away, and the mails stay in their own
  // categories.
  if (_mailCatalogType != MailModule::FAVORITE) {
    Mails().DeleteMailList(_mailCatalogType, _selectedMailList, lock);
    return;
  }
  // From id to category, since favourites of different categories can be selected together.
  std::map<int64_t, int64_t> favorites;
  for (const auto& data : _displayedMailList) {
    if (data->selected && data->mailData->IsFavorite()) {
      favorites[data->mailData->GetMailId()] = data->mailData->GetMailCategory();
    }
  }
  const auto request = Mails().BatchUnTagFavoriteMailList(favorites, lock);
  if (request) {
    // Carries a copy of the ids, as the player may change the selection before the answer comes.
    request->Then(this, [this, mails = _selectedMailList] { RefreshUIAfterDelete(mails); });
  } else {  // their stars were put out before
    // A copy is needed here too: EndOperation erases from _selectedMailList while it looks the ids
    // up in its argument, which mustn't be the same list.
    RefreshUIAfterDelete(MailModule::MailIds(_selectedMailList));
  }
}

void MailMainUIMediator::OnMailRead() {
  const auto request =
      Mails().ReadMailList(_mailCatalogType, _selectedMailList, engine::RectOf(_buttonRead->Object()));
  // Without a request, the selection and the bar stay as they are.
  if (request) {
    request->Then(this, [this, mails = _selectedMailList] { EndOperation(mails); });
  }
}

void MailMainUIMediator::OnMailGiftReceive() {
  MailModule::MailIds mails;
  for (const int64_t id : _selectedMailList) {
    const auto mail = Mails().GetMail(Uid(), id);
    // Leaves out a mail just when it is stored, its gift counts as disabled and the check by id
    // doesn't allow it either. An id that isn't stored is still sent.
    if (!mail || !Mails().IsGainAttachmentDisable(*mail) || Mails().IsGainAttachmentEnabled(id)) {
      mails.push_back(id);
    }
  }
  const auto request =
      Mails().BatchGiftMailList(_mailCatalogType, mails, engine::RectOf(_buttonGiftReceive->Object()));
  if (request) {
    // Ends the operation for the whole selection, including the mails that were left out of the
    // request.
    request->Then(this, [this, selected = _selectedMailList] { EndOperation(selected); });
  }
}

/// Opened mails are marked as read, too: the player's choice stays.
void MailMainUIMediator::RefreshUIAfterRead() {
  for (const auto& data : _displayedMailList) {
    _tableView->updateChild(data);
  }
}

/// The player may have ticked others while the server was asked.
void MailMainUIMediator::EndOperation(const MailModule::MailIds& mails) {
  // If {5, 7} were sent and 9 was ticked meanwhile, 9 remains and the bar stays open with a count
  // of 1.
  std::erase_if(_selectedMailList,
                [&mails](int64_t id) { return std::ranges::find(mails, id) != mails.end(); });
  if (_selectedMailList.empty()) {
    OnMailOperationClose();
  } else {
    // What remains is a choice of single mails, so ALL no longer holds.
    _objSelectAllStatus->SetActive(false);
    UpdateSelectedStatus();
    UpdateOperationInfo();
  }
}

void MailMainUIMediator::RefreshUIAfterDelete(const MailModule::MailIds& mails) {
  for (const int64_t id : mails) {
    const auto listed = std::find_if(_displayedMailList.begin(), _displayedMailList.end(),
                                     [id](const auto& data) { return data->mailData->GetMailId() == id; });
    const auto mail = Mails().GetMail(Uid(), id);
    // The module is asked again, and a mail that it still has keeps its row. Under FAVORITE, a
    // mail without its star counts as gone although it is stored.
    const bool isGone = !mail || (_mailCatalogType == MailModule::FAVORITE && !mail->IsFavorite());
    if (listed != _displayedMailList.end() && isGone) {
      // The table comes first, because erasing the entry makes the iterator invalid.
      _tableView->remChild(*listed);
      _displayedMailList.erase(listed);
    }
  }
  // Takes the ids out of the selection even where the row has stayed.
  EndOperation(mails);
  // The rows that went may have left room, so older mails are fetched to fill it.
  if (!_isRequesting) {
    LoadOlder();
  }
}

void MailMainUIMediator::OnMailDeleteResponse(const BaseServiceResponse& response) {
  // Also reached by a deletion from the window of a single mail, which sends the same kind of
  // request. Without ids in the answer, the list stays as it is.
  if (const auto* mails = response.UserDataAs<MailModule::MailIds>()) {
    RefreshUIAfterDelete(*mails);
  }
}

void MailMainUIMediator::OnNewChat() {
  Open<ContactsMainUIMediator>({.defaultPage = ContactsMainParameter::Page::Contacts});
}
