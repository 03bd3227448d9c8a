// AlliancePortalDonateUIMediator: members give an item to charge their portal. A member who gives too often
// has to wait.
#include <cmath>

#include "data/config/items.h"
#include "data/config/map.h"
#include "data/db/alliance_portal.h"
#include "data/db/package.h"
#include "game/base/module_refer.h"
#include "game/features/alliance/parts/members_only.h"
#include "game/features/alliance_territory/parameters.h"
#include "game/features/alliance_territory/portal/alliance_portal_module.h"
#include "game/features/city/window_parameters.h"
#include "game/features/hud/hud_item_collection_mediator.h"
#include "game/features/player/player_module.h"
#include "game/ui/icons/named_icon.h"
#include "game/ui/icons/reward_icons.h"
#include "game/ui/kit.h"
#include "game/ui/message_boxes.h"
#include "net/requests/alliance_boss.h"
#include "util/ui/ui_utils.h"

// The price and rewards come from the config, the energy from the portal's database row and the
// cool-down from the server. OnOpen shows the first two at once and asks for the third. From then
// on ShowCoolDown runs every frame on the two stored times, and each answer to a donation replaces
// them through TakeCoolDown.
class AlliancePortalDonateUIMediator : public Window<void, MembersOnly> {
 public:
  using Self = AlliancePortalDonateUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void ShowPrice();
  void ShowEnergy();
  void ShowCoolDown();
  void TakeCoolDown(const BaseServiceResponse& response);
  // Static, as it must also work when the window is gone and there is no object to call it on.
  static void ShowGains();
  void OnDonateClick();
  void OfferToClearCoolDown();

  static AlliancePortalModule& Portal() { return ModuleRefer::AlliancePortalModule(); }
  // A cool-down can run without blocking. With the time at 1000, cd at 1300 and can_donation at
  // 900, the line counts down from 300 but the player can still give; with can_donation at 1300
  // the click is stopped.
  bool IsBlocked() const { return ServerTime::Now() < _cdTimeLogic; }

  Ref<engine::Text> ui_discription;
  Ref<engine::Slider> ui_slider;
  Ref<engine::Text> slider_text;
  Ref<engine::Text> cd_time;
  Ref<PartList> base_icon_root;
  Ref<engine::Button> operation_button;
  Ref<PriceTag> button_value_text;

  int32_t i_item = 0;
  int32_t cost_count = 0;
  int64_t _cdTimeValue = -1;  // when the cool-down ends; -1 for none
  int64_t _cdTimeLogic = 0;   // until then the player can't give any more
};
REGISTER_WINDOW(AlliancePortalDonateUIMediator);

void AlliancePortalDonateUIMediator::Describe(WindowDescription<Self>& window) {
  window.Dialog("alliance_portal_open_title");
  Pane portal = window.Row();
  portal.Stage().Size(210, 210).Image("alliance_sites/sp_map_portal");
  Pane charge = portal.Column();
  charge.Paragraph(BIND(ui_discription));
  charge.Bar(BIND(ui_slider)).Caption(BIND(slider_text));
  charge.Text(BIND(cd_time)).Bold();
  Pane rewards = window.Card();
  rewards.Heading("id_rewards").Name("goods_title").Centered();
  rewards.Repeat<NamedIcon>(BIND(base_icon_root)).Sideways();
  window.Foot()
      .Button(BIND(operation_button), "id_uppercase_donate", &Self::OnDonateClick)
      .Price(BIND(button_value_text));
}

void AlliancePortalDonateUIMediator::OnOpen() {
  // Until the answer to SendGetBossInfo arrives, the window acts as if there were no cool-down.
  _cdTimeValue = -1;
  _cdTimeLogic = 0;
  i_item = cost_count = 0;
  base_icon_root->Clear();
  if (const auto* donation = Portal().DonateConfigCell()) {
    for (const auto& [item, count] : donation->ItemCost) {  // only the last one counts
      i_item = item;
      cost_count = count;
    }
    RewardIcons::Icons rewards;
    RewardIcons::AddResources(rewards, donation->Reward);
    base_icon_root->SetItems(rewards);
  }
  // Needs i_item and cost_count from the loop above. Without a donation config both are still 0.
  ShowPrice();
  ShowEnergy();
  // The database reports changes to the portals of other alliances too, so only the row of the
  // player's own alliance redraws the energy.
  Listen().On(DBRefer::AlliancePortalDatabase().OnModify, [this](const auto& portal) {
    if (portal->alliance_id == ModuleRefer::PlayerModule().AllianceID()) ShowEnergy();
  });
  Listen().EveryFrame(&Self::ShowCoolDown);
  Portal().SendGetBossInfo().Then(this, &Self::TakeCoolDown);
}

// When the item isn't found, the description is shown with an empty name and the price tag isn't
// touched.
void AlliancePortalDonateUIMediator::ShowPrice() {
  const auto* item = ConfigRefer::ItemlistConfig().Find(i_item);
  ui_discription->SetText(
      Utils::I18N("alliance_portal_open_description", "0", item ? item->LocColorName() : ""));
  if (item) button_value_text->ShowItem(i_item, cost_count);
}

// Shows the charge and lets the button follow it. Without a portal it stops after emptying the
// caption, so the button keeps the state it had.
void AlliancePortalDonateUIMediator::ShowEnergy() {
  ui_slider->SetValue(Portal().DonationPercent());
  if (!Portal().GetMyAlliancePortal()) return slider_text->SetText("");
  // Reaching the limit is enough: 100 of 100 disables the button and turns the caption red, 99 of
  // 100 does neither.
  const bool isFull = Portal().CurrentDonation() >= Portal().MaxDonation();
  BrimGUIUtils::ButtonEnable(*operation_button, !isFull);
  const std::string energy =
      UIUtils::GetSimpleDisplayText(Portal().CurrentDonation(), Portal().MaxDonation());
  slider_text->SetText(isFull ? UIUtils::Colorful(energy, engine::Color(1, 0, 0)) : energy);
  // Whether the portal is full also decides the text of the cool-down line, so that is brought up
  // to date along with the energy.
  ShowCoolDown();
}

// Takes the answers to both SendGetBossInfo and SendDonateMsg, so both must carry a cool_down
// object. The two values are points in server time, not durations.
void AlliancePortalDonateUIMediator::TakeCoolDown(const BaseServiceResponse& response) {
  const Json& coolDown = response.payload["cool_down"];
  _cdTimeValue = coolDown["cd"].AsLong();
  _cdTimeLogic = coolDown["can_donation"].AsLong();
}

/// Without a cool-down the line tells that the portal is full.
void AlliancePortalDonateUIMediator::ShowCoolDown() {
  // The stored -1 for no cool-down makes the difference negative, so it needs no check of its own.
  // The remaining time is red only while giving is blocked.
  if (const int64_t left = _cdTimeValue - ServerTime::Now(); left > 0) {
    const std::string text = Utils::I18N("id_cooldown_num", "0", Utils::FormatSimpleTime(left));
    cd_time->SetText(IsBlocked() ? UIUtils::Colorful(text, engine::Color(1, 0, 0)) : text);
    return;
  }
  // Reached when the time has run out or none was set. Only the shown time is put back; IsBlocked
  // goes by _cdTimeLogic, which ends by itself.
  _cdTimeValue = -1;
  const bool isFull = Portal().GetMyAlliancePortal() && Portal().CurrentDonation() >= Portal().MaxDonation();
  cd_time->SetText(isFull ? UIUtils::Colorful(Utils::I18N("id_maxed"), engine::Color(0, 1, 0)) : "");
}

// Lists the rewards from the donation config, the same ones the window promises, and takes nothing
// from the server's answer.
void AlliancePortalDonateUIMediator::ShowGains() {
  HudItemCollectionParameter gains;
  if (const auto* donation = Portal().DonateConfigCell()) {
    for (const Reward& reward : donation->Reward) gains.AddResource(reward.i_id, reward.num);
  }
  Open<HudItemCollectionMediator>(std::move(gains));
}

// The stock is checked before the cool-down, so a player without enough items is told so first and
// isn't asked to pay for ending a wait that wouldn't let them give anyway.
void AlliancePortalDonateUIMediator::OnDonateClick() {
  const auto* item = ConfigRefer::ItemlistConfig().Find(i_item);
  if (!item) return;
  if (DBRefer::PackageDatabase().GetUserItemCount(i_item) < cost_count) {
    Open<MessageBoxOneMediator>(
        {.Title = Utils::I18N("id_uppercase_insufficient_items"),
         .Content = Utils::I18N("alliance_portal_insufficient_items_tip", "0", item->LocColorName()),
         .ButtonText = Utils::I18N("id_uppercase_ok")});
  } else if (IsBlocked()) {
    OfferToClearCoolDown();
  } else {
    // The first handler is tied to the window, since it writes to its members. The second is tied
    // to the module, which outlives the window.
    Portal()
        .SendDonateMsg(operation_button)
        .Then(this, &Self::TakeCoolDown)
        .Then(&Portal(), &ShowGains);  // also to a player who has left before the answer
  }
}

// Asks whether to end the wait for diamonds. The price is the whole remaining cool-down divided by
// the ratio and rounded up, so a started unit costs a full diamond: 100 left at a ratio of 60
// gives 1.67 and costs 2.
void AlliancePortalDonateUIMediator::OfferToClearCoolDown() {
  const auto* donation = Portal().DonateConfigCell();
  // At least 1, because a ratio of 0 in the config would divide by zero.
  const double ratio = donation ? std::max(1, donation->DiamondTimeRatio) : 1;
  DiamondConsumeParameter question;
  question.title = Utils::I18N("id_uppercase_confirm");
  question.content = Utils::I18N("donate_cooldown_clear_confirm");
  question.price =
      static_cast<int64_t>(std::ceil(static_cast<double>(_cdTimeValue - ServerTime::Now()) / ratio));
  question.use_time = true;
  question.time = _cdTimeValue;
  // The question can outlast this window, so the callback holds it only weakly. Once the request
  // is answered, both times are reset here without asking for the boss info again, and the next
  // frame clears the line.
  question.callback = Weakly(this, [this] {
    Portal().SendClearDonateCD().Then(this, [this] {
      _cdTimeValue = -1;
      _cdTimeLogic = 0;
    });
  });
  Open<DiamondConsumeUIMediator>(question);
}
