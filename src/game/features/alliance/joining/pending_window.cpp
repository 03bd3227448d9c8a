// AllianceInviteAndApplyUIMediator: the invitations that the player has, and his own applications.
#include "framework/core/n_logger.h"
#include "game/features/alliance/alliance_kit.h"
#include "game/ui/red_point_badges.h"
#include "game/ui/whereabouts.h"

namespace {

using PendingRequest = AllianceInviteApplyDatabaseCell;

// Shows the player's pending requests in two tabs that share one kind of row, parted by status:
// invitations to accept or turn down, and applications to cancel. The buttons in a row send their
// request and leave the lists alone. A change in the database of requests then makes the window
// fill both lists and both badges anew. Accepting is the exception that leads elsewhere, since it
// closes this window by an event and opens the alliance's.
bool HasStatus(const PendingRequest& request, PendingRequest::Status status) {
  return request.status == static_cast<int32_t>(status);
}

}  // namespace

class AllianceInviteApplyItem : public ListCell<AllianceInviteApplyDatabaseCell> {
 public:
  using Self = AllianceInviteApplyItem;
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnFeed(const PendingRequest& request) override;
  void OnButtonRefuseClicked();
  void OnButtonAcceptClicked();
  void OnButtonCancelClicked();

  Ref<AllianceSymbol> _symbol;
  Ref<engine::Text> _textName;
  Ref<engine::Text> _textLevel;
  Ref<engine::Text> _textPower;
  Ref<engine::Text> _textMembers;
  Ref<engine::Button> _buttonRefuse;
  Ref<engine::Button> _buttonAccept;
  Ref<engine::Button> _buttonCancel;
};

REGISTER_PART(AllianceInviteApplyItem);

void AllianceInviteApplyItem::Describe(WindowDescription<Self>& cell) {
  Pane card = cell.Size(0, 108).CardRow();
  card.Part(BIND(_symbol, "p_image_alliance_banner")).Size(63, 84);
  Pane lines = card.Column();
  lines.Heading(BIND(_textName, "p_text_alliance_name"));
  Pane figures = lines.Row();
  figures.Text(BIND(_textLevel, "p_text_level_value"));
  figures.Text(BIND(_textPower, "p_text_power_value"));
  figures.Text(BIND(_textMembers, "p_text_members_value"));
  card.Button(BIND(_buttonCancel, "p_btn_cancel"), "id_uppercase_cancel", &Self::OnButtonCancelClicked).Red();
  card.Button(BIND(_buttonRefuse, "p_btn_refuse"), "id_uppercase_turn_down", &Self::OnButtonRefuseClicked)
      .Red();
  card.Button(BIND(_buttonAccept, "p_btn_accept"), "id_uppercase_join", &Self::OnButtonAcceptClicked).Green();
}

void AllianceInviteApplyItem::OnFeed(const PendingRequest& request) {
  // Anything that is not an application gets the buttons of an invitation. That holds because the
  // window feeds rows of just these two statuses.
  const bool isApplication = HasStatus(request, PendingRequest::Status::ASKING);
  SetVisible(_buttonCancel, isApplication);
  SetVisible(_buttonRefuse, !isApplication);
  SetVisible(_buttonAccept, !isApplication);
  const auto alliance = ModuleRefer::AllianceModule().GetAllianceData(request.alliance_id);
  const auto figures = ModuleRefer::AllianceModule().GetAllianceExtData(request.alliance_id);
  // The request can be there before the data of its alliance. The texts are then blanked, so that
  // a row used before does not keep another alliance's name. The buttons were set above and need
  // just the id, so they work even so.
  if (!alliance || !figures) {
    NLogger::Error("can not find alliance or allianceExt data : {0}", request.alliance_id);
    for (const auto& text : {_textName, _textLevel, _textPower, _textMembers}) {
      text->SetText("");
    }
    return;
  }
  _symbol->SetSymbol(alliance->symbol_code);
  _textName->SetText(alliance->NameWithAcronym());
  _textLevel->SetText(Format("{0} {1}", Utils::I18N("id_level"), alliance->level));
  _textPower->SetText(Utils::I18N("id_power") + " " + AmountFormat::Whole(figures->Power()));
  _textMembers->SetText(
      Utils::I18N("id_members_num", "0", AllianceTexts::Share(alliance->member_count, alliance->member_max)));
}

void AllianceInviteApplyItem::OnButtonRefuseClicked() {
  ModuleRefer::AllianceModule().SendRefuseInviteRequest(Item().alliance_id, this);
}

/// The answer takes this row away, so the module awaits it.
void AllianceInviteApplyItem::OnButtonAcceptClicked() {
  AllianceModule& alliances = ModuleRefer::AllianceModule();
  // The callback captures the whereabouts and not the row, which may be gone when the answer
  // arrives. For the same reason it must not call Item() or touch a field.
  alliances.SendAcceptInviteRequest(Item().alliance_id, this).Then(&alliances, [here = Whereabouts()] {
    // If the player has gone elsewhere in the meantime, a toast tells him of it and no window is
    // closed or opened over what he is doing.
    if (!here.IsSame()) {
      return Toast("toast_alliance_join_success");
    }
    // Closes this window and the list of alliances, which both listen for it, before the
    // alliance's own window opens.
    RaiseEvent(EventConstant::ALLIANCE_INVITE_ACCEPTED);
    // The list of alliances also opens that window when the player's user row changes, so it may
    // be there already.
    if (!UIManager::Instance().IsOpened(UINameConstant::AllianceUIMediator)) {
      Open<AllianceUIMediator>();
    }
  });
}

// The row stays until the database reports the change, upon which the window fills its lists
// again.
void AllianceInviteApplyItem::OnButtonCancelClicked() {
  ModuleRefer::AllianceModule().SendCancelApplyRequest(Item().alliance_id, _buttonCancel);
}

class AllianceInviteAndApplyUIMediator : public Window<> {
 public:
  using Self = AllianceInviteAndApplyUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void OnClose() override { CallBaseComponentsRelease(); }
  void UpdateUI();
  void ShowRequests(PendingRequest::Status status, TableView& list, HudRedPoint& badge) const;

  Ref<TableView> _invitations;
  Ref<TableView> _applications;
  Ref<HudRedPoint> _invitationsBadge;
  Ref<HudRedPoint> _applicationsBadge;
};

REGISTER_WINDOW(AllianceInviteAndApplyUIMediator);

void AllianceInviteAndApplyUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("id_uppercase_pending");
  Pane tabs = window.Tabs();
  tabs.Page("id_uppercase_invites", "p_tab_1_nml")
      .List<AllianceInviteApplyItem>(BIND(_invitations))
      .Empty("alliance_join_invites_none");
  tabs.Page("id_uppercase_applications", "p_tab_2_nml")
      .List<AllianceInviteApplyItem>(BIND(_applications))
      .Empty("alliance_join_applications_none");
  AddCountBadge(window, BIND(_invitationsBadge, "p_invites_notification"));
  AddCountBadge(window, BIND(_applicationsBadge, "p_applications_notification"));
}

void AllianceInviteAndApplyUIMediator::OnOpen() {
  // The badges are described on the window itself and hung onto their tabs here. The names have to
  // match those given to the pages in Describe.
  _invitationsBadge->Place().SetParent(GetTransformWithUniqueName("p_tab_1_nml"), false);
  _applicationsBadge->Place().SetParent(GetTransformWithUniqueName("p_tab_2_nml"), false);
  // The rows of a new invitation's alliance may come after the invitation itself.
  Listen().On(DBRefer::AllianceInviteApplyDatabase().OnBatchChanged,
              [this] { Listen().After(0, &Self::UpdateUI); });
  // The event comes from a row of this window, after the server has accepted.
  Listen().Event(EventConstant::ALLIANCE_INVITE_ACCEPTED, &Self::CloseSelf);
  UpdateUI();
}

void AllianceInviteAndApplyUIMediator::UpdateUI() {
  ShowRequests(PendingRequest::Status::INVITED, *_invitations, *_invitationsBadge);
  ShowRequests(PendingRequest::Status::ASKING, *_applications, *_applicationsBadge);
}

// Takes the player's requests of both kinds and drops those of the other status. With three
// invitations and two applications, the call for INVITED lists 3 and the call for ASKING lists 2,
// and the badges show the same numbers. The erasing works on a local copy of the collection, so
// the second call starts from the full set again.
void AllianceInviteAndApplyUIMediator::ShowRequests(PendingRequest::Status status, TableView& list,
                                                    HudRedPoint& badge) const {
  auto requests = ModuleRefer::AllianceModule().GetAllInviteAndApply(ModuleRefer::PlayerModule().Uid());
  std::erase_if(requests, [status](const auto& request) { return !HasStatus(*request, status); });
  list.SetItems(requests);
  // The name of the badge's own object serves as its key, which keeps the two badges apart.
  badge.FeedData(badge.Object().Name(), static_cast<int32_t>(requests.size()));
}
