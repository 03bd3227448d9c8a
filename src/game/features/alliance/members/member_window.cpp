// AllianceMemberUIMediator: what the player may do to one member or applicant.
#include "data/db/city.h"
#include "data/db/contact.h"
#include "framework/core/n_logger.h"
#include "game/features/alliance/alliance_kit.h"
#include "game/features/alliance/members/member_rights.h"
#include "game/features/chat/contacts/contacts_chat_module.h"
#include "game/features/chat/parameters.h"
#include "game/features/march/march_module.h"
#include "game/ui/do_when_free.h"
#include "game/ui/message_boxes.h"
#include "net/requests/contact.h"
#include "util/ui/ui_utils.h"

// Shows one player of an alliance and offers the actions that the two titles and the player's
// contacts allow. UpdateUI works out the rights and switches the buttons. Changes in the alliance,
// its roster, the applications and the contacts pass through FollowMember, which redraws the
// window, or closes it once the user's row is gone. The button handlers redraw nothing themselves:
// they send requests or open other windows, and the view follows the databases. Deciding on an
// application and changing a rank look at the state once more before sending, as it may have
// changed since the buttons were drawn.
class AllianceMemberUIMediator : public Window<AllianceMemberParameter, MembersOnly> {
 public:
  using Self = AllianceMemberUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  static void DescribeActions(Pane grid);

  void OnOpen() override;
  void FollowMember();
  void UpdateUI();
  void ShowPersonalActions(bool isSomebodyElse);
  void ShowAllianceActions(const MemberRights& rights);

  std::shared_ptr<UserInfoDatabaseCell> Member() const;
  std::string NameOfMember() const { return AllianceTexts::NameOfPlayer(Given().userId); }
  int32_t MemberTitle() const;
  /// Null unless he has applied to the player's alliance.
  static std::shared_ptr<AllianceInviteApplyDatabaseCell> ApplicationOf(int64_t uid);
  bool IsBlocked() const;
  void ChangeRank(int32_t step, const Ref<engine::Button>& button);
  void GoBack();

  void OnButtonViewDetailClicked();
  void OnButtonSendMailClicked();
  void OnAddContactClick();
  void OnChatClick();
  void OnButtonReinforceClicked();
  void OnButtonApplicationMessageClicked();
  using Decision = SentRequest (AllianceModule::*)(int64_t alliance, int64_t applicant, const Lockable&);
  // Accepting and refusing differ only in the module's method, which comes in as a member pointer.
  void Decide(Decision decision, const Ref<engine::Button>& button);
  void OnButtonApproveClicked() { Decide(&AllianceModule::SendAcceptApplyRequest, _buttonApprove); }
  void OnButtonRefuseClicked() { Decide(&AllianceModule::SendRefuseApplyRequest, _buttonRefuse); }
  void OnButtonPromoteClicked() { ChangeRank(1, _buttonPromote); }
  void OnButtonDemoteClicked() { ChangeRank(-1, _buttonDemote); }
  void OnButtonKickoutClicked();
  void OnButtonTransferLeadershipClicked();

  Ref<engine::Image> _portrait;
  Ref<engine::Image> _memberRankImage;
  Ref<engine::Text> _textName;
  Ref<engine::Text> _textAddContact;
  Ref<engine::Text> _textNoActions;
  Ref<engine::Button> _buttonViewDetail;
  Ref<engine::Button> _buttonSendMail;
  Ref<engine::Button> _btnAddContact;
  Ref<engine::Button> _btnChat;
  Ref<engine::Button> _buttonReinforce;
  Ref<engine::Button> _buttonApplicationMessage;
  Ref<engine::Button> _buttonApprove;
  Ref<engine::Button> _buttonRefuse;
  Ref<engine::Button> _buttonPromote;
  Ref<engine::Button> _buttonDemote;
  Ref<engine::Button> _buttonKickout;
  Ref<engine::Button> _buttonTransferLeadership;
  bool _isDecided = false;  // the application, and the player knows
};

REGISTER_WINDOW(AllianceMemberUIMediator);

void AllianceMemberUIMediator::Describe(WindowDescription<Self>& window) {
  window.Dialog("alliance_member_title").Size(860, 480).Sample([] {
    const auto knights =
        ModuleRefer::AllianceModule().GetAllAllianceMembersWithTitle(OwnAllianceId(), AllianceTitle::KNIGHT);
    // front() must not be called on an empty vector, so without a knight the user id is 0.
    return AllianceMemberParameter{.userId = knights.empty() ? 0 : knights.front()->uid,
                                   .allianceId = OwnAllianceId()};
  });
  auto [who, actions] = window.Columns(1, 2);
  who.Stage().On("sp_card").Image(BIND(_portrait, "p_2d_preview"));
  Pane name = who.Row();
  name.Image(BIND(_memberRankImage, "p_icon_alliance_rank_badge")).Size(48, 48);
  name.Heading(BIND(_textName, "p_text_alliance_name"));
  // UpdateUI shows this only for the player himself, for whom the grid beside it offers nothing.
  actions.Paragraph(BIND(_textNoActions), "alliance_member_is_you").Centered().Grow();
  DescribeActions(actions.Grid(3));
}

void AllianceMemberUIMediator::DescribeActions(Pane grid) {
  const auto action = [&grid](Binding button, const char* sprite, void (Self::*onClick)()) {
    return grid.IconButton(std::move(button), sprite, onClick);
  };
  // All the buttons are laid out here once. Which of them are seen is settled anew by each
  // UpdateUI, so a new button also needs its line in ShowPersonalActions or ShowAllianceActions.
  action(BIND(_buttonViewDetail, "p_btn_player_details"), "sp_icon_account", &Self::OnButtonViewDetailClicked)
      .Caption("id_profile");
  action(BIND(_buttonSendMail, "p_btn_send_mail"), "sp_icon_mail", &Self::OnButtonSendMailClicked)
      .Caption("id_send_mail");
  action(BIND(_btnAddContact, "p_btn_add_contact"), "sp_icon_friends", &Self::OnAddContactClick)
      .Caption(BIND(_textAddContact, "p_text_add_contact"), "id_add_contact");
  action(BIND(_btnChat, "p_btn_chat"), "sp_icon_chat", &Self::OnChatClick).Caption("id_chat");
  action(BIND(_buttonReinforce, "p_btn_reinforce"), "sp_icon_defense", &Self::OnButtonReinforceClicked)
      .Caption("id_reinforce");
  action(BIND(_buttonApplicationMessage, "p_btn_application_message"), "sp_icon_alliance_log",
         &Self::OnButtonApplicationMessageClicked)
      .Caption("id_application_message");
  action(BIND(_buttonApprove, "p_btn_approve"), "sp_icon_alliance_application_approve",
         &Self::OnButtonApproveClicked)
      .Caption("id_approve");
  action(BIND(_buttonRefuse, "p_btn_refuse"), "sp_icon_input_refused", &Self::OnButtonRefuseClicked)
      .Caption("id_refuse");
  action(BIND(_buttonPromote, "p_btn_promote"), "sp_icon_alliance_member_promote",
         &Self::OnButtonPromoteClicked)
      .Caption("id_promote");
  action(BIND(_buttonDemote, "p_btn_demote"), "sp_icon_alliance_member_demote", &Self::OnButtonDemoteClicked)
      .Caption("id_demote");
  action(BIND(_buttonKickout, "p_btn_kick_out"), "sp_icon_alliance_member_kick_out",
         &Self::OnButtonKickoutClicked)
      .Caption("id_kick_out");
  action(BIND(_buttonTransferLeadership, "p_btn_transfer_leadership"), "sp_icon_alliance_leader_transfer",
         &Self::OnButtonTransferLeadershipClicked)
      .Caption("id_transfer_leadership");
}

void AllianceMemberUIMediator::OnOpen() {
  // Rows of other alliances are passed over here. The two batch listeners below get no row to
  // compare, so they look at the member after every batch.
  const auto onChanged = [this](const auto& row) {
    if (row->alliance_id == Given().allianceId) {
      FollowMember();
    }
  };
  Listen().On(DBRefer::AllianceDatabase().OnChanged, onChanged);
  Listen().On(DBRefer::AllianceRosterDatabase().OnChanged, onChanged);
  Listen().On(DBRefer::AllianceInviteApplyDatabase().OnBatchChanged, [this] { FollowMember(); });
  Listen().On(DBRefer::ContactDatabase().OnBatchChanged, [this] { FollowMember(); });
  // Cleared at each opening, so that a decision about one applicant does not silence the notice
  // about the next.
  _isDecided = false;
  // Drawn directly and not through FollowMember, which reads the state of the approve button that
  // only UpdateUI sets, and which would close the window if the user's row is not there.
  UpdateUI();
}

/// Another officer may have been faster. Who has withdrawn his application is out of sight, and nothing is left
/// to decide about him.
void AllianceMemberUIMediator::FollowMember() {
  // The approve button still has the state of the last drawing: if it is active, there was an
  // application to decide on. This has to be read before UpdateUI hides the button.
  const bool isForOfficer = _buttonApprove->Object().ActiveSelf() && Given().allianceId == OwnAllianceId();
  if (isForOfficer && !_isDecided && !ApplicationOf(Given().userId)) {
    // Keeps the notice to a single one. Decide sets the same flag, so the player's own decision
    // brings no notice.
    _isDecided = true;
    Toast("toast_alliance_application_closed");
  }
  Member() ? UpdateUI() : GoBack();
}

std::shared_ptr<UserInfoDatabaseCell> AllianceMemberUIMediator::Member() const {
  // Looked up afresh at each call, so a caller gets the present row and has to expect null.
  return DBRefer::UserInfoDatabase().FindCell(Given().userId);
}

int32_t AllianceMemberUIMediator::MemberTitle() const {
  // An applicant and somebody who has left both come out as CANDIDATE here. ApplicationOf tells
  // them apart.
  return ModuleRefer::AllianceModule().GetMemberTitle(Given().allianceId, Given().userId);
}

std::shared_ptr<AllianceInviteApplyDatabaseCell> AllianceMemberUIMediator::ApplicationOf(int64_t uid) {
  const auto applications = ModuleRefer::AllianceModule().GetAllApplyMember(OwnAllianceId());
  // The search is by uid among the applicants to the player's own alliance, whatever alliance the
  // window was given. Callers that care about the given one compare it themselves, as FollowMember
  // does.
  const auto found = std::ranges::find(applications, uid, &AllianceInviteApplyDatabaseCell::uid);
  return found == applications.end() ? nullptr : *found;
}

bool AllianceMemberUIMediator::IsBlocked() const {
  // The key is the player's own uid first and then the other's. Without a row there is no contact,
  // and so no block.
  const auto contact = DBRefer::ContactDatabase().FindCell(ModuleRefer::PlayerModule().Uid(), Given().userId);
  return contact && contact->status == static_cast<int32_t>(ContactStatus::BLOCK);
}

void AllianceMemberUIMediator::UpdateUI() {
  const auto member = Member();
  // Also false when the user's row is missing. The text for the player himself therefore asks for
  // the row as well, or it would appear for an unknown user.
  const bool isSomebodyElse = member && member->uid != ModuleRefer::PlayerModule().Uid();
  const bool isInOwnAlliance = isSomebodyElse && Given().allianceId == OwnAllianceId();
  ShowPersonalActions(isSomebodyElse);
  // Outside the player's own alliance he counts as CANDIDATE, whatever his title at home. A DUKE
  // who looks at a member elsewhere thus fails AreAllies and gets no button to reinforce, promote,
  // demote, kick out or transfer.
  ShowAllianceActions(
      {.own = isInOwnAlliance ? OwnAllianceTitle() : AllianceTitle::CANDIDATE, .other = MemberTitle()});
  SetVisible(_textNoActions, member && !isSomebodyElse);
  // Comes after the buttons are set, so that a missing row leaves them hidden and not as they were
  // for the last drawing.
  if (!member) {
    NLogger::Error("cann not find user info: {0}", Given().userId);
    return;
  }
  _textName->SetText(member->name);
  ShowSprite(_memberRankImage, AllianceTexts::BadgeOfTitle(MemberTitle()));
  ShowSprite(_portrait, member->PortraitPath());
}

void AllianceMemberUIMediator::ShowPersonalActions(bool isSomebodyElse) {
  const auto contact = DBRefer::ContactDatabase().FindCell(ModuleRefer::PlayerModule().Uid(), Given().userId);
  const bool isFriend = contact && contact->IsFriend();
  SetVisible(_buttonViewDetail, isSomebodyElse);
  SetVisible(_buttonSendMail, isSomebodyElse);
  // Adding and chatting exclude each other: somebody else has exactly one of the two buttons,
  // depending on whether he is a friend.
  SetVisible(_btnAddContact, isSomebodyElse && !isFriend);
  SetVisible(_btnChat, isSomebodyElse && isFriend);
  // The same test decides in OnAddContactClick what is sent, so the caption and the request agree.
  _textAddContact->SetText(Utils::I18N(IsBlocked() ? "id_uppercase_unblock" : "id_add_contact"));
}

/// Who has just left the alliance has no title either, but he has not applied.
void AllianceMemberUIMediator::ShowAllianceActions(const MemberRights& rights) {
  const bool mayDecide = rights.MayDecideOnApplication() && ApplicationOf(Given().userId) != nullptr;
  for (const auto& button : {_buttonApplicationMessage, _buttonApprove, _buttonRefuse}) {
    SetVisible(button, mayDecide);
  }
  SetVisible(_buttonReinforce, rights.AreAllies());
  // Promotion needs a gap of two titles. With a gap of 2, one step up leaves 1, and the member
  // still ranks below the player; with a gap of 1 he would draw level, so only demotion can be
  // offered.
  SetVisible(_buttonPromote, rights.MayPromote());
  SetVisible(_buttonDemote, rights.MayDemote());
  SetVisible(_buttonKickout, rights.MayKickOut());
  SetVisible(_buttonTransferLeadership, rights.MayTransferLeadership());
}

/// Leaves the dialogs below open, and the letter that the player has begun above.
void AllianceMemberUIMediator::GoBack() {
  UIManager::Instance().Close(RuntimeId, nullptr, false);
}

void AllianceMemberUIMediator::OnButtonViewDetailClicked() {
  ModuleRefer::PlayerModule().ViewPlayerInfo(Given().userId, engine::RectOf(_buttonViewDetail->Object()));
}

void AllianceMemberUIMediator::OnButtonSendMailClicked() {
  // The row may have gone since the button was drawn. Then the tap does nothing.
  if (const auto member = Member()) {
    ComposeMailTo(member->uid, member->name);
  }
}

void AllianceMemberUIMediator::OnAddContactClick() {
  ContactsChatModule& contacts = ModuleRefer::ContactsChatModule();
  // For a blocked player the tap only lifts the block and sends no contact request.
  if (IsBlocked()) {
    contacts.SendCancelBlockContact(Given().userId);
  } else {
    contacts.SendAddContact(Given().userId);
  }
}

void AllianceMemberUIMediator::OnChatClick() {
  if (const auto member = Member()) {
    Open<ContactsChatUIMediator>({.targetChannel = member->chat_channel, .targetUid = member->uid});
  }
}

void AllianceMemberUIMediator::OnButtonReinforceClicked() {
  // The city is found by the member's user id. Without a row for it there is no place to march to,
  // and the tap does nothing.
  if (const auto city = DBRefer::CityDatabase().FindCell(Given().userId)) {
    ModuleRefer::MarchModule().StartReinforce(city->Location(), TileType::City, city->uid);
  }
}

void AllianceMemberUIMediator::OnButtonApplicationMessageClicked() {
  if (const auto application = ApplicationOf(Given().userId)) {
    // A reference is enough, as the shared pointer of the if statement keeps the row alive to the
    // end of the block.
    const std::string& words = application->comment;
    Open<MessageBoxOneMediator>({.Title = Utils::I18N("alliance_application_message_title"),
                                 .Content = words.empty() ? Utils::I18N("alliance_application_message_none")
                                                          : UIUtils::AsWritten(words),
                                 .ButtonText = Utils::I18N("id_uppercase_confirm")});
  }
}

/// Whoever taps both has decided with the first tap. It counts although he leaves right after it.
void AllianceMemberUIMediator::Decide(Decision decision, const Ref<engine::Button>& button) {
  // This may run after the window has closed. So it holds copies of the button and the given ids
  // and a Ref that can be tested, and ApplicationOf is static because there may be no window to
  // call it on.
  DoWhenFree(button, [decision, button, window = Ref<Self>(this), given = Given()] {
    // An earlier tap or another officer may have settled the application by now. Then nothing more
    // is sent.
    if (!ApplicationOf(given.userId)) {
      return;
    }
    // Set before sending, or FollowMember would take the vanished application for another
    // officer's work and say so.
    if (window) window->_isDecided = true;
    const SentRequest request =
        (ModuleRefer::AllianceModule().*decision)(given.allianceId, given.userId, button);
    // The request has gone out either way. Only going back depends on the window still being
    // there.
    if (window) {
      request.Then(window.Get(), &Self::GoBack);
    }
  });
}

/// Another officer may change the rank while the player is asked about it.
void AllianceMemberUIMediator::ChangeRank(int32_t step, const Ref<engine::Button>& button) {
  // The step is 1 to promote and -1 to demote. Both titles are fixed before the question is asked,
  // so a yes sends the change that the player has read.
  const int32_t seen = MemberTitle();
  const int32_t title = seen + step;
  Ask("id_uppercase_change_rank", "alliance_rank_change_confirm", 0, NameOfMember(), 1,
      AllianceTitle::TitleToRank(title))
      .Risky()
      .OnYes(this, [this, seen, title, button] {
        // Say the title seen was 2 and the new one is 3. If it is still 2, the request goes out.
        // If it is 3 already, the wish is fulfilled and nothing happens. With any other title the
        // request would rest on an outdated one, so the player gets a notice instead.
        if (const int32_t now = MemberTitle(); now == seen) {
          ModuleRefer::AllianceModule().SendAllianceSetMemberRank(Given().allianceId, Given().userId, seen,
                                                                  title, button);
        } else if (now != title) {
          // CANDIDATE means that the member has no title any more, which gets its own words.
          const bool hasLeft = now == AllianceTitle::CANDIDATE;
          Toast(hasLeft ? "alliance_log_member_leave" : "toast_alliance_rank_has_changed", "0",
                NameOfMember());
        }
      });
}

void AllianceMemberUIMediator::OnButtonKickoutClicked() {
  // Going back is tied to the request and not to the yes, so the window stays while the request is
  // under way.
  Ask("id_uppercase_warning", "alliance_kick_confirm", 0, NameOfMember()).Risky().OnYes(this, [this] {
    ModuleRefer::AllianceModule()
        .SendAllianceKickoutRequest(Given().allianceId, Given().userId, this)
        .Then(this, &Self::GoBack);
  });
}

void AllianceMemberUIMediator::OnButtonTransferLeadershipClicked() {
  // Nothing closes the window here. It stays on the member, and the listeners from OnOpen redraw
  // it with the new rights when the rows change.
  Ask("id_uppercase_confirm", "alliance_leader_transfer_confirm", 0, NameOfMember())
      .Risky()
      .OnYes(this, [this] { SendRequest(AllianceTransferHighlordParameter(Given().userId), this); });
}
