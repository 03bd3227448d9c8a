// CustomerSupportUIMediator: the three places where a player finds help.
#include "framework/core/n_logger.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/features/player/account/parameters.h"
#include "game/features/player/moderation/parameters.h"
#include "game/features/player/support/customer_support_module.h"
#include "game/features/player/support/customer_support_service.h"
#include "game/ui/hud_red_point_id.h"
#include "game/ui/kit.h"
#include "game/ui/red_point_badges.h"

// The contact and FAQ buttons lead to the support kit through CustomerSupportService, the third to
// a window of the game. The mark on the contact button follows CustomerSupportModule, which raises
// an event when its state is set.
class CustomerSupportUIMediator : public Window<> {
 public:
  using Self = CustomerSupportUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  // The player isn't told when there is no kit; only the log is.
  static void TraceUnless(bool hasOpened);
  void OnOpen() override;
  void ShowMark();
  void OnContactClicked();
  void OnFaqClicked();
  void OnModClicked();

  Ref<engine::Button> _contactButton;
  Ref<HudPriorityPoint> supportNotification;
  Ref<engine::Button> _faqButton;
  Ref<engine::Button> _modButton;
};

REGISTER_WINDOW(CustomerSupportUIMediator);

void CustomerSupportUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_help_&_support");
  window.Paragraph("account_customer_service_description");
  Pane ways = window.Grid(3);
  Pane contact = ways.IconButton(BIND(_contactButton), "sp_icon_support", &Self::OnContactClicked);
  contact.Caption("id_contact_support");
  contact.Part(BIND(supportNotification)).At(Edge::TopRight, {-8, -8});
  ways.IconButton(BIND(_faqButton), "sp_icon_help", &Self::OnFaqClicked).Caption("id_faq");
  ways.IconButton(BIND(_modButton), "sp_icon_avatar_mod", &Self::OnModClicked).Caption("id_moderators");
}

// The event tells only of what comes after the window has opened. Without the direct call to
// ShowMark, a message that came earlier would have no mark.
void CustomerSupportUIMediator::OnOpen() {
  Listen().Event(EventConstant::CUSTOMER_SUPPORT_RESPONSE_CALLBACK, &Self::ShowMark);
  ShowMark();
}

// The module knows only whether something is unread, not how much, so the count fed here is 1 or
// 0.
void CustomerSupportUIMediator::ShowMark() {
  supportNotification->FeedData(HudPriorityPointId::ID_VELMORA_MSG,
                                ModuleRefer::CustomerSupportModule().HaveMsg() ? 1 : 0, 0, true);
}

void CustomerSupportUIMediator::TraceUnless(bool hasOpened) {
  if (!hasOpened) {
    NLogger::Trace("[CustomerSupportUIMediator] customer support does not work here");
  }
}

// Closing comes before the kit is asked, so the window goes away even where there is no kit. This
// way also marks the message as read.
void CustomerSupportUIMediator::OnContactClicked() {
  CloseSelf();
  TraceUnless(CustomerSupportService::ShowConversationOfPlayer());
}

// Unlike the contact button, this leaves the unread mark as it is.
void CustomerSupportUIMediator::OnFaqClicked() {
  CloseSelf();
  TraceUnless(CustomerSupportService::ShowFAQs());
}

void CustomerSupportUIMediator::OnModClicked() {
  CloseSelf();
  Open<ModMainPageUIMediator>();
}
