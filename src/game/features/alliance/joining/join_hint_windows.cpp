// What an alliance is good for: AllianceGuideUIMediator tells it before the first list of alliances,
// AllianceJoinHintMediator in the place of a feature that needs one.
#include "game/features/alliance/alliance_kit.h"
#include "game/ui/windows/help_box.h"

namespace {

// Two windows share the list of benefits that this function builds, a heading and then a row of
// icon and text for each pair in the table. Each window calls it while being described, and its
// OnOpen then fills in what differs from one opening to the next. The guide just closes on its
// button, since the list of alliances is already open behind it, whereas the hint has to open that
// list itself.
void DescribeBenefitsOfJoining(Pane card) {
  constexpr std::pair<const char*, const char*> benefits[] = {
      {"sp_icon_alliance_help", "alliance_join_benefits_1"},
      {"sp_icon_defense", "alliance_join_benefits_2"},
      {"sp_icon_attack", "alliance_join_benefits_3"},
      {"sp_icon_alliance_tech", "alliance_join_benefits_4"},
      {"sp_icon_gift", "alliance_join_benefits_5"}};
  card.Heading("alliance_join_benefits_title");
  for (const auto& [sprite, text] : benefits) {
    Pane row = card.Row();
    row.Image(sprite).Size(48, 48);
    row.Text(text);
  }
}

}  // namespace

class AllianceGuideUIMediator : public Window<> {
 public:
  using Self = AllianceGuideUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void OnClose() override;

  Ref<engine::Image> banner;
  Ref<engine::Text> reward_describe;
};

REGISTER_WINDOW(AllianceGuideUIMediator);

void AllianceGuideUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_alliance_benefits").Size(760, 0);
  Pane top = window.Row();
  top.Image(BIND(banner, "top_banner")).Size(300, 100);
  top.Paragraph(BIND(reward_describe, "p_text_discription")).Bold();
  DescribeBenefitsOfJoining(window.Card());
  // The list of alliances lies behind.
  window.Foot().Button("id_uppercase_join", &Self::CloseSelf).Name("p_btn_join");
}

void AllianceGuideUIMediator::OnOpen() {
  // It goes no further than the sentence below. Changing it alters what the player reads, not what
  // he is given.
  constexpr int32_t DiamondsForJoining = 200;
  reward_describe->SetText(Utils::I18N("alliance_join_benefits_tip", "0", DiamondsForJoining));
  ShowSprite(banner, "sp_banner_alliance_join_guide");
}

// Gives back the sprite that OnOpen showed, so the two calls have to stay paired. The event goes
// out however the window was closed, because it is raised here and not in the button's handler.
void AllianceGuideUIMediator::OnClose() {
  ReleaseSprite(banner);
  RaiseEvent(EventConstant::ALLIANCE_TIP_CLOSE);
}

class AllianceJoinHintMediator : public Window<std::optional<AllianceJoinHintParameter>> {
 public:
  using Self = AllianceJoinHintMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const AllianceJoinHintParameter& given) override;
  // Does not close this window, so the list of alliances opens on top of it.
  void OnAllianceJoinClick() { Open<JoinAllianceUIMediator>(); }

  Ref<engine::Text> _textTitle;
  Ref<HelpButton> _helpButton;
  Ref<AllianceSymbol> _symbol;
};

REGISTER_WINDOW(AllianceJoinHintMediator);

void AllianceJoinHintMediator::Describe(WindowDescription<Self>& window) {
  window.Screen().Title(BIND(_textTitle, "p_full_screen_title_text")).Sample([] {
    return AllianceJoinHintParameter{.titleKey = "embassy_name", .helpButtonId = "help_alliance_reinforce"};
  });
  window.Header().IconButton(BIND(_helpButton, "p_comp_btn_help"), "sp_icon_help");
  auto [picture, words] = window.Columns(2, 3);
  picture.Stage().Grow().Part(BIND(_symbol)).Size(210, 280).At(Edge::Middle);
  words.Paragraph("alliance_join_hint");
  DescribeBenefitsOfJoining(words.Card().Grow());
  window.Foot().Button("id_uppercase_join", &Self::OnAllianceJoinClick).Name("p_btn_join_alliance");
}

void AllianceJoinHintMediator::OnOpen(const AllianceJoinHintParameter& given) {
  // A caller may leave the title out. An empty key then blanks the text instead of being looked up
  // as a translation.
  _textTitle->SetText(given.titleKey.empty() ? "" : Utils::I18N(given.titleKey));
  _helpButton->SetHelpId(given.helpButtonId);
}
