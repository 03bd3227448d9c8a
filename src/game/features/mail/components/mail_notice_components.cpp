// Notices with a picture: a new leader, an occupied mine, a tired beast.
#include "data/config/beast.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/beast/beast_module.h"
#include "game/features/beast/parts/beast_icon_component.h"
#include "game/features/guidance/guide/guide_module.h"
#include "game/features/mail/components/mail_builder.h"
#include "game/features/mail/components/mail_parts.h"
#include "util/coordinate.h"

/// An alliance's old leader and its new one.
class MailTransferLeadershipComponent : public BaseMailComponent {
 public:
  using Self = MailTransferLeadershipComponent;
  // The old and the new leader get equal shares of the width, which keeps the badge between them
  // in the middle.
  static void Describe(WindowDescription<Self>& part) {
    Pane row = part.CardRow().Centered();
    Pane old = row.Column().Share(1);
    old.Image(BIND(_oldIcon, "p_icon_player_avater_old")).Size(110, 110);
    old.Text(BIND(_oldName, "p_text_player_name_old"));
    row.Image(BIND(_titleImage, "p_title_image")).Size(84, 84);
    Pane next = row.Column().Share(1);
    next.Image(BIND(_newIcon, "p_icon_player_avater_new")).Size(110, 110);
    next.Text(BIND(_newName, "p_text_player_name_new")).Bold();
  }

 protected:
  // The data has the same three fields for both players, told apart by the prefixes "old_" and
  // "new_". The badge is a fixed sprite and doesn't depend on the data.
  void Show(const Json& data) override {
    ShowPortrait(*_oldIcon, data["old_portrait"], data["old_icon"]);
    _oldName->SetText(data["old_name"].AsText());
    ShowPortrait(*_newIcon, data["new_portrait"], data["new_icon"]);
    _newName->SetText(data["new_name"].AsText());
    ShowSprite(_titleImage, "sp_icon_alliance_badge_r5");
  }

 private:
  Ref<engine::Image> _oldIcon;
  Ref<engine::Text> _oldName;
  Ref<engine::Image> _titleImage;
  Ref<engine::Image> _newIcon;
  Ref<engine::Text> _newName;
};
REGISTER_PART(MailTransferLeadershipComponent);
REGISTER_MAIL_COMPONENT(MailTransferLeadershipComponent, "transfer_leadership");

// Tells that a super mine was taken, from whom and where, and leads on to the alliance's vault
// through a guide.
class MailOccupySuperMineComponent : public BaseMailComponent {
 public:
  using Self = MailOccupySuperMineComponent;
  static constexpr const char* MAIL_SUPER_MINE_OCCUPY_SUCCESS_CONTENT =
      "mail_super_mine_occupy_success_content";
  static constexpr const char* GOTO_ALLIANCE_VAULT_ID = "goto_alliance_vault";
  static void Describe(WindowDescription<Self>& part) {
    Pane card = part.Card();
    card.Paragraph(BIND(_description, "p_text_discription"));
    card.Foot().Button({}, "id_uppercase_mail_go_to", &Self::OnClick_btn_go_to).Name("p_btn_go_to");
  }

 protected:
  void Show(const Json& data) override {
    // Data of another shape leaves the paragraph as it is; the warning in the log is the one trace
    // of it.
    if (!data.IsObject()) {
      return NLogger::Warn("[MailSuperMineOccupyComponent]Can't parse RadarResData");
    }
    const Coordinate place(data["k"].AsInt(), data["x"].AsInt(), data["y"].AsInt());
    // The list fills the text by position: the defender is {0}, the place {1} and the points {2}.
    // A change of order here has to be made in the translations as well.
    _description->SetText(Localization::Instance().GetWithMultyContents(
        MAIL_SUPER_MINE_OCCUPY_SUCCESS_CONTENT, {data["defender"].AsText(), place.ToLowerShortString(),
                                                 AmountFormat::Whole(data["points"].AsLong())}));
  }

 private:
  void OnClick_btn_go_to() {
    // The mail is closed before the guide starts, so that its window doesn't lie over what the
    // guide shows.
    UIManager::Instance().Close(UINameConstant::MailDetailUIMediator);
    ModuleRefer::GuideModule().Execute(GOTO_ALLIANCE_VAULT_ID);
  }

  Ref<engine::Text> _description;
};
REGISTER_PART(MailOccupySuperMineComponent);
REGISTER_MAIL_COMPONENT(MailOccupySuperMineComponent, "slot_occupy_super_mine");

// What the beast's icon is given in this notice: which beast it is and how much stamina the battle
// has left it.
struct MailBeastInfo {
  int32_t i_beast = 0;
  // What is left after the battle; Show adds the cost to get what there was before.
  int64_t stamina = 0;
};

/// The stamina that a battle has cost the player's beast.
class MailBeastComponent : public BaseMailComponent {
 public:
  using Self = MailBeastComponent;
  static void Describe(WindowDescription<Self>& part) {
    Pane card = part.CardRow();
    card.Part(BIND(_beastIconComponent, "p_avatar_beast")).Size(96, 96);
    Pane lines = card.Column().Grow();
    lines.Paragraph(BIND(_description, "p_text_discription"));
    lines.Part(BIND(_bar));
  }

 protected:
  void Show(const Json& data) override;

 private:
  Ref<BeastIconComponent> _beastIconComponent;
  Ref<engine::Text> _description;
  Ref<MailLossBar> _bar;
};
REGISTER_PART(MailBeastComponent);
REGISTER_MAIL_COMPONENT(MailBeastComponent, "beast_stats");

// Looks the beast up first, as its name is needed for the text. Without a row in the table the
// whole component is hidden and nothing else is touched.
void MailBeastComponent::Show(const Json& data) {
  const MailBeastInfo tired{data["i_beast"].AsInt(), data["stamina"].AsLong()};
  const auto* beast = ConfigRefer::BeastConfig().Find(tired.i_beast);
  // Set for both outcomes, so that a component hidden for an unknown beast appears again when Show
  // gets a known one.
  SetVisible(*this, beast != nullptr);
  if (beast == nullptr) {
    return;
  }
  const int64_t cost = data["cost_stamina"].AsLong();
  _beastIconComponent->SetDataBestMail(tired);
  // MailBeastInfo carries neither star nor tier, so the icon has nothing true to show for them.
  _beastIconComponent->HideStar();
  _beastIconComponent->HideTier();
  // With 0 stamina left the critical text is chosen, with 1 the ordinary one. Both take the
  // beast's name and the cost, in this order.
  _description->SetText(Localization::Instance().GetWithMultyContents(
      tired.stamina < 1 ? "beast_battle_wounded_critical_result" : "beast_battle_wounded_result",
      {beast->LocName(), AmountFormat::Whole(cost)}));
  // With 30 left, a cost of 20 and a maximum of 100, the bar gets 50 before and 30 after, and the
  // red strip between them is the loss. The maximum is asked of the module now; it isn't part of
  // the mail.
  _bar->Show(tired.stamina + cost, tired.stamina, ModuleRefer::BeastModule().GetMaxStamina());
}
