// The windows of the king's skills: the cell in the headquarters, a skill's details, and the choice of a
// city.
#include "base/trim.h"
#include "data/config/kingdom_war.h"
#include "data/db/wonder.h"
#include "engine/ui/typed_letters.h"
#include "game/base/module_refer.h"
#include "game/features/kingdom/kingdom_mediator.h"
#include "game/features/player/player_module.h"
#include "game/features/throne/parameters.h"
#include "game/features/throne/skills/kingdom_skill_module.h"
#include "game/features/throne/skills/skill_cell.h"
#include "game/ui/back_key.h"
#include "game/ui/widgets/common_input_processor.h"
#include "util/ui/ui_utils.h"

// Shows the king's skills as a list cell, as a popup with details that casts, and as a bar over
// the map that names the skill and can cancel. The cell hands its kingdom and skill to the popup,
// which reads all figures from KingdomSkillModule. A CommonInputProcessor runs the popup's name
// field and button, asks the popup through its delegate methods whether a cast is possible, and
// gives the confirmed text to OnConfirm. From there CastSkill either sends the request or moves on
// to the map, and the popup closes through the callback.
REGISTER_PART(KingdomKingSkillItemCell);

namespace {

KingdomSkillModule& Skills() {
  return ModuleRefer::KingdomSkillModule();
}

}  // namespace

void KingdomKingSkillItemCell::Describe(WindowDescription<Self>& cell) {
  Pane card = cell.Size(0, 118).CardRow();
  card.Image(BIND(_icon, "p_icon_skill")).Size(80, 80);
  Pane texts = card.Column().Spacing(0);
  texts.Text(BIND(_name, "p_text_skill_name")).Bold();
  texts.Paragraph(BIND(_description, "p_text_skill_desc")).Small();
  card.Button(BIND(_deploy, "p_btn_deploy"), "id_uppercase_deploy", &Self::OnDeployClick).Size(150, 60);
}

// Texts are read only here. The description of an exchange skill contains a rate that falls with
// the day's uses, so it is as fresh as the last feed.
void KingdomKingSkillItemCell::OnFeed(const KingdomKingSkillItemData& data) {
  ShowSprite(_icon, Skills().GetSkillIcon(data.skillInternalId));
  _name->SetText(Skills().GetSkillDisplayName(data.skillInternalId));
  _description->SetText(Skills().GetSkillDisplayDesc(data.skillInternalId));
}

// Casts nothing itself; cost, cooldown and remaining uses are checked in the popup.
void KingdomKingSkillItemCell::OnDeployClick() {
  Open<KingdomSkillDetailUIMediator>({.kid = Item().kid, .skillId = Item().skillInternalId});
}

/// What a skill costs, how often it can still be used, and the button that uses it.
class KingdomSkillDetailUIMediator : public Window<KingdomSkillDetailParameter>,
                                     public ICommonInputProcessorDelegate {
 public:
  using Self = KingdomSkillDetailUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  static constexpr int ShortestName = 3;  // in bytes, as players' names

  void OnOpen(const KingdomSkillDetailParameter& given) override;
  void OnShow() override { UpdateColor(); }
  void OnClose() override;
  void InitUI();
  void UpdateColor();

  // Nothing to store, since HasTarget reads the field itself each time it is asked.
  void OnInputValueChanged(const std::string&) override {}
  // False just for skills on a city, where confirming here only leads to the map.
  bool RequireConfirm() const override { return Skills().CastRequireConfirm(Given().skillId); }
  void OnConfirm(const std::string& text) override;
  MessageBoxTwoParameter GetMessageBoxParameter() const override;
  bool IsInCD() const override { return Skills().IsInCD(Given().kid, Given().skillId); }
  std::string GetCDStr() const override {
    return Utils::FormatSimpleTime(Skills().GetCD(Given().kid, Given().skillId));
  }
  // CanCastSkill covers king, cooldown and coins but not the remaining uses, so these are asked
  // separately, and the name comes last.
  bool OtherCheck() const override {
    return Skills().CanCastSkill(Given().kid, Given().skillId) &&
           Skills().HasEnoughTimes(Given().kid, Given().skillId) && HasTarget();
  }
  /// A skill against a player needs his name.
  bool HasTarget() const {
    // Skills without a named player pass without looking at the field. For the others blanks at
    // the ends don't count: " Al " has 2 bytes left and fails, "Bob" has 3 and passes.
    return !Skills().IsTargetSinglePlayer(Given().skillId) ||
           TrimBlanks(_input->GetText()).size() >= ShortestName;
  }

  // Holds this window as its delegate, so it must be released before the window goes.
  std::shared_ptr<CommonInputProcessor> _processor;
  Ref<engine::Text> _title;
  Ref<engine::Image> _icon;
  Ref<engine::Text> _description;
  Ref<engine::Text> _requirement;
  Ref<engine::Text> _remaining;
  Ref<engine::SceneObject> _cd;
  Ref<engine::Text> _cdValue;
  Ref<engine::SceneObject> _search;
  Ref<engine::InputField> _input;
  Ref<engine::Text> _inputTip;
  Ref<engine::Text> _chiefTip;
  Ref<engine::Button> _deploy;
};
REGISTER_WINDOW(KingdomSkillDetailUIMediator);

void KingdomSkillDetailUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup().Title(BIND(_title, "p_dlg_title_text")).Size(720, 0).Sample([] {
    return KingdomSkillDetailParameter{.kid = ModuleRefer::PlayerModule().Kid(),
                                       .skillId = ConfigRefer::KingdomWarKingSkillConfig().s2i("skill_hunt")};
  });
  Pane skill = window.CardRow();
  skill.Image(BIND(_icon, "p_icon_skill")).Size(120, 120);
  skill.Paragraph(BIND(_description, "p_text_description"));
  Pane facts = window.Card().On("sp_card_dark");
  facts.Figure("throne_skill_coins", BIND(_requirement, "p_value_requirement"), "sp_icon_throne_coin");
  facts.Figure("throne_skill_remaining", BIND(_remaining, "p_value_remaining"));
  // Row and value go to the processor as cdTipGO and cdTip, so this window never fills them
  // itself.
  Pane wait = facts.Row(BIND(_cd, "p_cd"));
  wait.Text("id_cooldown").Name("p_text_cd");
  wait.Text(BIND(_cdValue, "p_value_cd")).AlignRight();
  // OnOpen hides the whole column unless the skill needs a player's name.
  Pane search = window.Column(BIND(_search, "p_search"));
  search.Input(BIND(_input, "p_comp_text_input_field"), "id_name");
  search.Text(BIND(_inputTip, "p_text_input_tip")).Small();
  window.Text(BIND(_chiefTip, "p_text_deploy_tip"), "throne_skill_chief_tip").Centered();
  // Has no click handler here: the processor gets it as confirmButton and comes back through
  // OnConfirm.
  window.Foot().Button(BIND(_deploy, "p_btn_deploy"), "id_uppercase_deploy");
}

void KingdomSkillDetailUIMediator::OnOpen(const KingdomSkillDetailParameter& given) {
  _search->SetActive(Skills().IsTargetSinglePlayer(given.skillId));
  InitUI();
  // Coins come in while the king is looking.
  Listen().On(DBRefer::WonderDatabase().OnChanged, [this] {
    InitUI();
    // During a cooldown the status is left alone, so that new coins don't replace the cooldown
    // with Ok or Waiting. Otherwise the change may have made the cast possible or impossible, and
    // the button has to follow.
    if (!IsInCD())
      _processor->ChangeStatus(OtherCheck() ? CommonInputProcessor::Status::Ok
                                            : CommonInputProcessor::Status::Waiting);
  });
  // The lower end of lenRange is the same constant that HasTarget uses; if they differed, the
  // processor and OtherCheck would disagree about short names.
  _processor = CommonInputProcessor::Create({.inputField = _input,
                                             .inputTip = _inputTip,
                                             .confirmButton = _deploy,
                                             .cdTipGO = _cd,
                                             .cdTip = _cdValue,
                                             .waitTip = Utils::I18N("throne_skill_search_tip"),
                                             .failTip = Utils::I18N("throne_skill_search_tip"),
                                             .lenRange = {ShortestName, 100},
                                             .updateStatus = true,
                                             .Delegate = this});
  engine::OfferTyping(*_input);
}

void KingdomSkillDetailUIMediator::OnClose() {
  // Null if the window closes without having reached Create. Release comes before the pointer is
  // dropped, because other owners of the processor could outlive this window.
  if (_processor) _processor->Release();
  _processor = nullptr;
}

// Runs on opening and again at each change of a wonder row, so it should only set values and never
// add listeners or widgets.
void KingdomSkillDetailUIMediator::InitUI() {
  // Binds by position: the names fit only while kid comes before skillId in
  // KingdomSkillDetailParameter.
  const auto& [kid, skill] = Given();
  _title->SetText(Skills().GetSkillDisplayName(skill));
  _description->SetText(Skills().GetSkillDisplayDesc(skill));
  ShowSprite(_icon, Skills().GetSkillIcon(skill));
  _requirement->SetText(UIUtils::GetDisplayText(
      Skills().GetCurrentCoin(kid), Skills().GetRequirementCoin(skill), NumRuleType::SHOW_ADVANCED_ABBR));
  _remaining->SetText(
      UIUtils::GetSimpleDisplayText(Skills().GetRemainTimes(kid, skill), Skills().GetTotalTimes(skill)));
  // The popup also opens for players who aren't king; they see this tip, and OtherCheck refuses
  // the cast through CanCastSkill.
  SetVisible(_chiefTip, !Skills().IsKing(kid));
  UpdateColor();
}

// Each figure is judged by itself: with 400 coins for a cost of 500 and 2 uses left, the coins
// turn red and the uses stay white.
void KingdomSkillDetailUIMediator::UpdateColor() {
  const auto& [kid, skill] = Given();
  const auto colorFor = [](bool isEnough) {
    return isEnough ? engine::Color::White() : engine::Color(1, 0.25f, 0.25f);
  };
  _requirement->SetColor(colorFor(Skills().HasEnoughCoin(kid, skill)));
  _remaining->SetColor(colorFor(Skills().HasEnoughTimes(kid, skill)));
}

MessageBoxTwoParameter KingdomSkillDetailUIMediator::GetMessageBoxParameter() const {
  return {.title = Utils::I18N("id_uppercase_confirm"),
          .content =
              Utils::I18N("throne_skill_deploy_confirm", "0", Skills().GetSkillDisplayName(Given().skillId)),
          .confirmText = Utils::I18N("id_uppercase_confirm"),
          .cancelText = Utils::I18N("id_uppercase_cancel"),
          .buttonState = MessageBoxButtonState::lcancelRConfirm};
}

// CastSkill reads the text only for a skill on a named player. The callback is weak because the
// answer may come after the window has closed. A refused cast doesn't call it, so the popup stays
// open and the name can be corrected; for a skill on a city it runs at once.
void KingdomSkillDetailUIMediator::OnConfirm(const std::string& text) {
  Skills().CastSkill(Given().skillId, text, Weakly(this, &Self::CloseSelf));
}

/// Stands over the map while the king chooses a city.
class KingdomSkillChooseCastleUIMediator : public Window<KingdomSkillChooseCastleParameter>,
                                           public IBackKeyWindow {
 public:
  using Self = KingdomSkillChooseCastleUIMediator;
  // The back key does the same as the cancel button, so both ways out end the choice on the map.
  void OnBackKey() override { OnCloseClick(); }
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const KingdomSkillChooseCastleParameter& given) override;
  void OnCloseClick();

  Ref<engine::Image> _icon;
  Ref<engine::Text> _description;
};
REGISTER_WINDOW(KingdomSkillChooseCastleUIMediator);

void KingdomSkillChooseCastleUIMediator::Describe(WindowDescription<Self>& window) {
  window.Layer(UIMediatorType::Hud).Plain().Scene("KingdomScene").Sample([] {
    return KingdomSkillChooseCastleParameter{.skillId =
                                                 ConfigRefer::KingdomWarKingSkillConfig().s2i("skill_fire")};
  });
  Pane bar = window.CardRow().On("sp_panel_dark_solid").Size(820, 104).At(Edge::Top, {0, 12}).Light();
  bar.Image(BIND(_icon, "p_icon_skill")).Size(72, 72);
  bar.Text(BIND(_description, "p_text_description")).Bold();
  bar.Button("id_uppercase_cancel", &Self::OnCloseClick).Name("p_btn_close").Red().Size(170, 64);
}

// Filled once, as neither the icon nor the name depends on the state of the kingdom.
void KingdomSkillChooseCastleUIMediator::OnOpen(const KingdomSkillChooseCastleParameter& given) {
  ShowSprite(_icon, Skills().GetSkillIcon(given.skillId));
  _description->SetText(
      Utils::I18N("throne_skill_deploy_choose_player_tip", "0", Skills().GetSkillDisplayName(given.skillId)));
}

// Ends the choice through the map and doesn't close this window directly. When no map is found,
// the click does nothing.
void KingdomSkillChooseCastleUIMediator::OnCloseClick() {
  if (const auto map = KingdomMediator::Find()) map->StopKingdomSkill();
}
