// AllianceRecommendUIMediator: the card at the edge of the screen that offers an alliance.
#include "game/features/alliance/alliance_kit.h"
#include "game/features/guidance/guide/guide_module.h"
#include "game/ui/back_key.h"

class AllianceRecommendUIMediator : public Window<AllianceRecommendParameter>, public IBackKeyWindow {
 public:
  using Self = AllianceRecommendUIMediator;
  void OnBackKey() override { OnCloseBtnClick(); }
  static void Describe(WindowDescription<Self>& window);

 private:
  static constexpr float maxLifeTimeSecond = 300;

  void OnOpen(const AllianceRecommendParameter& given) override;
  void MakeWay();
  void OnCloseBtnClick();
  void OnJoinBtnClick();

  Ref<engine::SceneObject> _card;
  Ref<AllianceSymbol> _symbol;
  Ref<engine::Text> _textName;
  Ref<engine::Text> _textLanguage;
  Ref<engine::Text> _textSlogan;
};

REGISTER_WINDOW(AllianceRecommendUIMediator);

void AllianceRecommendUIMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::Hud).Plain().Sample([] {
    return AllianceRecommendParameter{{.alliance_id = 1, .name = "Open Road", .language = "en"}};
  });
  Pane card = window.Card(BIND(_card)).Size(380, 0).At(Edge::Right, {104, 0}).AlignLeft();
  Pane head = card.Row();
  head.Part(BIND(_symbol, "p_alliance_banner")).Size(60, 80);
  Pane names = head.Column();
  names.Heading(BIND(_textName, "p_text_alliance_name"));
  names.Text(BIND(_textLanguage, "p_text_language")).Small();
  head.IconButton({}, "sp_icon_close", &Self::OnCloseBtnClick).Name("p_btn_close").Size(44, 44);
  card.Paragraph(BIND(_textSlogan, "p_text_slogan")).Small();
  card.Row().Centered().Button("id_uppercase_join", &Self::OnJoinBtnClick).Name("p_btn_join").Green();
}

void AllianceRecommendUIMediator::OnOpen(const AllianceRecommendParameter& given) {
  const RecommendAllianceData& offer = given.allianceData;
  _symbol->SetSymbol(offer.symbol_code);
  _textName->SetText(offer.name);
  _textLanguage->SetText(offer.Language());
  _textSlogan->SetText(Utils::I18N("alliance_system_invite_popup", "0", offer.name));
  _card->Get<engine::Image>()->raycastTarget = true;  // a tap on it is none on what lies behind
  Listen().After(maxLifeTimeSecond, &Self::OnCloseBtnClick);
  Listen().EveryOtherFrame(&Self::MakeWay);
}

/// For the menu of a tile or a building, whose buttons may reach below the card, and for whatever a guide
/// points at.
void AllianceRecommendUIMediator::MakeWay() {
  const UIManager& windows = UIManager::Instance();
  SetVisible(_card, !windows.IsOpened(UINameConstant::KingdomTouchCircleUIMediator) &&
                        !windows.IsOpened(UINameConstant::CityTouchCircleUIMediator) &&
                        !ModuleRefer::GuideModule().IsGuiding());
}

void AllianceRecommendUIMediator::OnCloseBtnClick() {
  RaiseEvent(EventConstant::ALLIANCE_RECOMMEND_UI_CLOSED);
  CloseSelf();
}

/// The offer stays current, and comes back with the next scene.
void AllianceRecommendUIMediator::OnJoinBtnClick() {
  const int64_t allianceId = Given().allianceData.alliance_id;
  CloseSelf();
  Open<ViewAllianceUIMediator>({.AllianceId = allianceId});
}
