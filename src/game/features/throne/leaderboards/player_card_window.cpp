// LeaderBoardPlayerDetailsUIMediator: the card of a player who has a place on a leaderboard.
#include "data/db/contact.h"
#include "framework/assets/custom_icon_loader.h"
#include "framework/ui/waiting_popups.h"
#include "game/base/module_refer.h"
#include "game/features/alliance/symbol/alliance_symbol.h"
#include "game/features/chat/contacts/contacts_chat_module.h"
#include "game/features/chat/parameters.h"
#include "game/features/mail/parameters.h"
#include "game/features/player/player_module.h"
#include "game/features/player/profile/parameters.h"
#include "game/features/throne/leaderboards/parameters.h"
#include "game/ui/kit.h"
#include "net/requests/contact.h"

// Shows who a ranked player is, his alliance and his score, all taken from the data that the
// window is opened with, so nothing is requested to fill it. The buttons depend on the contacts
// module instead; they are set on opening and again after each answer to an unblock request.
// Viewing the player's own profile opens it at once, while another player's has to be fetched
// first. The handlers that leave the card copy what they need from its parameter before they close
// it.
class LeaderBoardPlayerDetailsUIMediator : public Window<LeaderBoardPlayerDetailsParameter> {
 public:
  using Self = LeaderBoardPlayerDetailsUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  // Refers into the window's own parameter, so what is needed after CloseSelf() has to be copied
  // before.
  const UserBoardData& Player() const { return Given().userData; }

  void OnOpen(const LeaderBoardPlayerDetailsParameter& given) override;
  /// As the ranking shows it.
  void ShowScore();
  void UpdateButtons();
  void OnViewClicked();
  void OnMailClicked();
  void OnChatClicked();
  void OnUnblockClicked() {
    // Nothing changes on the card yet; the listener set up in OnOpen updates the buttons when the
    // answer is there.
    ModuleRefer::ContactsChatModule().SendCancelBlockContact(Player().uid, _unblockButton);
  }

  Ref<engine::SceneObject> _content;
  Ref<engine::Image> _avatar;
  Ref<engine::Text> _name;
  Ref<engine::SceneObject> _alliance;
  Ref<AllianceSymbol> _banner;
  Ref<engine::Text> _allianceName;
  Ref<engine::Text> _scoreName;
  Ref<engine::Text> _power;  // or whatever the board ranks by
  Ref<engine::Button> _mailButton;
  Ref<engine::Button> _chatButton;
  Ref<engine::Button> _unblockButton;
};

REGISTER_WINDOW(LeaderBoardPlayerDetailsUIMediator);

void LeaderBoardPlayerDetailsUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_commander").Sample([] {
    LeaderBoardPlayerDetailsParameter sample;
    sample.userData.uid = 101;
    sample.userData.name = "Merlin";
    sample.userData.portrait = "7";
    sample.userData.tag = "RTB";
    sample.userData.alliance_name = "Round Table";
    sample.userData.symbol_code = 1;
    sample.userData.score = 1234567;
    return sample;
  });
  Pane content = window.Column(BIND(_content, "p_content"));
  Pane card = content.CardRow();
  card.Image(BIND(_avatar, "p_icon_avatar")).Size(140, 140);
  Pane facts = card.Column();
  facts.Heading(BIND(_name, "p_text_name"));
  Pane alliance = facts.Row(BIND(_alliance, "p_alliance"));
  alliance.Part(BIND(_banner, "p_alliance_banner")).Size(42, 56);
  alliance.Text(BIND(_allianceName, "p_text_alliance_name"));
  Pane score = facts.Row().AlignLeft();
  // This caption is only a start: ShowScore replaces it when the category is known.
  score.Text(BIND(_scoreName, "p_text_power"), "id_score");
  score.Text(BIND(_power, "p_value_power")).Bold().AlignRight().Fit();
  Pane foot = window.Foot();
  foot.Button(BIND(_mailButton, "p_btn_mail"), "id_uppercase_send_mail", &Self::OnMailClicked)
      .Blue()
      .Hidden();
  foot.Button(BIND(_unblockButton, "p_btn_unblock"), "id_uppercase_unblock", &Self::OnUnblockClicked).Red();
  foot.Button(BIND(_chatButton, "p_btn_chat"), "id_uppercase_chat", &Self::OnChatClicked).Blue();
  foot.Button("id_uppercase_view", &Self::OnViewClicked).Name("p_btn_view");
}

void LeaderBoardPlayerDetailsUIMediator::OnOpen(const LeaderBoardPlayerDetailsParameter&) {
  CustomIconLoader::Instance().RequestCustomIcon(_avatar.Get(), Player().ImagePath(), Player().icon);
  _name->SetText(Player().DisplayName());
  // A player without an alliance has an empty tag. Name and banner are still set below, but stay
  // out of sight with their row.
  SetVisible(_alliance, !Player().tag.empty());
  _allianceName->SetText(Player().alliance_name);
  _banner->SetSymbol(Player().symbol_code);
  ShowScore();
  // The answer's content is not looked at, since UpdateButtons asks the contacts module anew.
  Listen().Answer<ContactUnBlockParameter>([this] { UpdateButtons(); });
  UpdateButtons();
}

void LeaderBoardPlayerDetailsUIMediator::ShowScore() {
  // Null for an empty or unknown key; the caption then falls back to the general word for a score.
  const LeaderBoardCategory* category = LeaderBoardModule::FindCategory(Given().category);
  // Lord levels come in a field of their own, all other categories in score. For "User_lord_level"
  // a player with lord_level 30 is shown with 30, whatever his score holds; for
  // "User_stronghold_level" the score is shown. The ranking's rows choose in the same way, so both
  // show the same number.
  const bool ranksLords = Given().category == LeaderBoardModule::USER_LORD_LEVEL;
  _scoreName->SetText(Utils::I18N(category ? category->valueKey : "id_score"));
  _power->SetText(AmountFormat::Whole(ranksLords ? Player().lord_level : Player().score));
}

void LeaderBoardPlayerDetailsUIMediator::UpdateButtons() {
  const ContactsChatModule& contacts = ModuleRefer::ContactsChatModule();
  SetVisible(_mailButton, false);
  // A blocked player keeps the chat button as well. OnChatClicked looks at the stored contact and
  // shows a message instead of the chat if that is blocked.
  SetVisible(_chatButton, contacts.CanChat(Player().uid) || contacts.IsBlocked(Player().uid));
  // Decided apart from the chat button, so both may be visible together.
  SetVisible(_unblockButton, contacts.CanCancelBlock(Player().uid));
}

void LeaderBoardPlayerDetailsUIMediator::OnViewClicked() {
  PlayerModule& players = ModuleRefer::PlayerModule();
  // The player's own profile takes no parameter and needs no request, so it is settled before the
  // fetch below.
  if (Player().uid == players.Uid()) {
    CloseSelf();
    ComeBackAfter([] { Open<PlayerProfileUIMediator>(); });
    return;
  }
  // The card stays open until the answer comes. The callback reads the player through this window,
  // hence the Weakly around it.
  players.GetPlayerInfo(
      Player().uid, engine::RectOf(*_content),
      Weakly<const BaseServiceResponse&>(this, [this](const BaseServiceResponse& response) {
        // Copied while the window is still there, as Player() refers into its parameter. The
        // lambda below holds uid and response by reference, so it must run before this callback
        // returns.
        const int64_t uid = Player().uid;
        CloseSelf();
        ComeBackAfter(
            [&] { Open<PlayerProfileOtherUIMediator>(OtherProfileParameter::Of(uid, response.payload)); });
      }));
}

void LeaderBoardPlayerDetailsUIMediator::OnMailClicked() {
  CloseSelf();
  Open<MailComposeUIMediator>({.defaultContactDict = {{Player().uid, Player().name}}});
}

void LeaderBoardPlayerDetailsUIMediator::OnChatClicked() {
  // There may be no stored contact for this player; he then counts as not blocked and the chat
  // opens.
  const auto contact = DBRefer::ContactDatabase().GetContact(Player().uid);
  if (contact && contact->IsBlocked()) {
    Toast("contacts_blocked_by_others");
  } else {
    // Built before CloseSelf() because it reads from the window's parameter. The lambda holds it
    // by reference and so has to run before this method ends.
    const ContactsChatParameter chat{.targetChannel = Player().chat_channel, .targetUid = Player().uid};
    CloseSelf();
    ComeBackAfter([&chat] { Open<ContactsChatUIMediator>(chat); });
  }
}
