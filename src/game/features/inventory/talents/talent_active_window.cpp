// LordTalentActiveMediator: the lord's skills with their timers, and the use of the chosen one.
#include "data/config/lord.h"
#include "game/base/economy_events.h"
#include "game/base/module_refer.h"
#include "game/features/inventory/talents/lord_talent_module.h"
#include "game/features/inventory/talents/parameters.h"
#include "game/features/inventory/talents/talent_cell.h"
#include "game/ui/kit.h"

/// Counts down a skill's effect, then its cool-down. It is fed the talent's id.
class LordTalentCountdown : public Part<int32_t> {
 public:
  using Self = LordTalentCountdown;
  // The four children of the switch stand in the order of Phase; keep the two in step.
  static void Describe(WindowDescription<Self>& part) {
    part.Size(0, 56);
    Pane phases = part.States(BIND(_phases)).Centered().Small();
    Pane running = phases.Column().Name("p_talent_ongoing").Spacing(0);
    running.Text("talent_skill_ongoing").Tinted(ReadyColor);
    running.Text(BIND(_activeTime, "p_value_talent_ongoing")).Bold();
    Pane cooling = phases.Column().Name("p_talent_cd").Spacing(0);
    cooling.Text("talent_skill_cooldown");
    cooling.Text(BIND(_cdTime, "p_value_talent_cd")).Bold();
    phases.Text("talent_skill_ready").Tinted(ReadyColor).Grow();
    phases.Text("talent_skill_not_learned").Grow();
  }

 private:
  enum class Phase { Running, CoolingDown, Ready, NotLearned };
  static constexpr engine::Color ReadyColor{0.16f, 0.47f, 0.08f};

  void OnFeed(const int32_t&) override {
    Listen().EverySecond(&Self::OnProcess);
    // Fills the texts now, as the first tick comes only after a second.
    OnProcess();
  }

  // Time left is looked at before learning, so Ready and NotLearned appear only when neither an
  // effect nor a cool-down is running. Both texts get the same number, since only the one of the
  // current phase is on show. With 90 seconds of effect left the phase is Running at 90; when that
  // ends, GetRemainTime goes over to the cool-down and the next tick changes the phase.
  void OnProcess() {
    const auto& talents = ModuleRefer::TalentModule();
    const int64_t remain = talents.GetRemainTime(Item());
    if (remain > 0) {
      _phases->Show(talents.IsHadDurationTime(Item()) ? Phase::Running : Phase::CoolingDown);
    } else {
      _phases->Show(talents.IsLearn(talents.GetTalentGroupId(Item())) ? Phase::Ready : Phase::NotLearned);
    }
    _activeTime->SetText(Utils::FormatSimpleTime(remain));
    _cdTime->SetText(Utils::FormatSimpleTime(remain));
  }

  Ref<StateSwitch> _phases;
  Ref<engine::Text> _activeTime;
  Ref<engine::Text> _cdTime;
};

/// The slot of one skill; grey while the skill isn't learned.
class LordTalentActiveCell : public Part<int32_t> {
 public:
  using Self = LordTalentActiveCell;
  static void Describe(WindowDescription<Self>& cell) {
    Pane card = cell.Card(BIND(_button, "p_view_detail")).OnClick(&Self::OnTalentSlotClick).Centered();
    card.Cover(BIND(_chosen), "sp_card_on");
    Pane plate = card.Stack().Size(100, 100);
    plate.Cover({}, "sp_talent_active");
    plate.Image(BIND(_talentIcon, "p_talent_icon")).Size(64, 64).At(Edge::Middle);
    card.Text(BIND(_name)).Small().Bold();
    card.Part(BIND(_countdown));
  }

  // The window calls this on every slot with the same id, so marking one slot unmarks the others.
  // An id of 0 unmarks them all.
  void ShowChosen(int32_t talentId) { SetVisible(_chosen, talentId == Item()); }

  Delegate<void(int32_t talentId)> OnTalentItemClick;

 private:
  // A fresh slot starts unmarked; the window marks the chosen one afterwards through MarkSlot.
  // Learning belongs to the group, so the talent's group is looked up for the picture, the name
  // and the grey look.
  void OnFeed(const int32_t& talentId) override {
    const auto& talents = ModuleRefer::TalentModule();
    const int32_t groupId = talents.GetTalentGroupId(talentId);
    ShowSprite(_talentIcon, talents.GetTalentImage(groupId));
    _name->SetText(talents.GetTalentName(groupId));
    _countdown->Feed(talentId);
    SetVisible(_chosen, false);
    SetGray(_button, !talents.IsLearn(groupId));
  }
  void OnTalentSlotClick() { OnTalentItemClick(Item()); }

  Ref<engine::Button> _button;
  Ref<engine::Image> _chosen;
  Ref<engine::Image> _talentIcon;
  Ref<engine::Text> _name;
  Ref<LordTalentCountdown> _countdown;
};

// The slots are filled once the talents are ready, and a tap on one leads to OnTalentItemClick,
// which fills the detail side. That method also serves as the refresh when the chosen talent or
// the scheme changes. Using a skill goes through the module, which handles the reply itself, so
// this window needn't stay open for it.
class LordTalentActiveMediator : public Window<> {
 public:
  using Self = LordTalentActiveMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  // In the order of the two cards in Describe: the hint, then the chosen skill.
  enum class Detail { None, Chosen };

  void OnOpen() override;
  void OnDataReady();
  void OnTalentItemClick(int32_t talentId);
  void OnTalentChange(const TalentEvent& event);
  void OnSchemeChange();
  void MarkSlot(int32_t talentId);
  void UpdateActiveButton();
  void OnActiveTalent();
  void OnOpenTalentDlg();
  void OnCloseTalentDetail();

  Ref<PartList> _slots;
  Ref<StateSwitch> _detail;
  Ref<LordTalentCell> _cell;
  Ref<engine::Text> _talentName;
  Ref<engine::Text> _talentDesc;
  Ref<engine::Text> _lockGameObject;
  Ref<LordTalentCountdown> _normalGameObject;
  Ref<engine::Button> _activeButton;
  // The skill in the detail card; 0 while the hint is shown.
  int32_t _talentId = 0;
};

REGISTER_PART(LordTalentCountdown);
REGISTER_PART(LordTalentActiveCell);
REGISTER_WINDOW(LordTalentActiveMediator);

void LordTalentActiveMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_talents").Size(1060, 660);
  auto [skills, side] = window.Columns(1, 1);
  skills.Scroll().Repeat<LordTalentActiveCell>(BIND(_slots, "p_cells_container"), 2);
  Pane detail = side.States(BIND(_detail)).Grow();
  Pane hint = detail.Card().Centered();
  hint.Paragraph("talent_active_skill_choose_tip").Grow();
  hint.Foot().Button("id_uppercase_go_to_talents", &Self::OnOpenTalentDlg).Name("p_btn_trees").Blue();
  Pane card = detail.Card().Name("p_detail_container").Centered();
  card.Heading(BIND(_talentName, "p_popup_title_text"));
  card.Part(BIND(_cell, "p_talent_active_slot")).Size(170, 124);
  card.Paragraph(BIND(_talentDesc, "p_text_talent_active_discription")).Lines(3);
  card.Paragraph(BIND(_lockGameObject, "p_case_locked"), "talent_active_skill_not_learned_description")
      .Bold();
  card.Part(BIND(_normalGameObject, "p_case_unlocked"));
  card.Foot()
      .Button("id_uppercase_go_to_talents", &Self::OnOpenTalentDlg)
      .Name("p_btn_go_to_talents")
      .Size(212, 0);
  card.Foot()
      .Button(BIND(_activeButton, "p_btn_activate"), "id_uppercase_use", &Self::OnActiveTalent)
      .Size(212, 0);
  card.IconButton({}, "sp_icon_close", &Self::OnCloseTalentDetail)
      .Name("p_comp_btn_close_1")
      .Size(40, 40)
      .At(Edge::TopRight);
}

void LordTalentActiveMediator::OnOpen() {
  Listen().Event(TalentEvent::TALENT_DATA_READY, &Self::OnDataReady);
  Listen().Event<TalentEvent>(TalentEvent::TALENT_CHANGED, &Self::OnTalentChange);
  Listen().Event(TalentEvent::TALENT_GROUP_CHANGED, &Self::OnSchemeChange);
  // Time runs out without a talent event, so the button is looked at again each second.
  Listen().EverySecond(&Self::UpdateActiveButton);
  // Comes after the listeners: with the data already there, the event is raised inside this call
  // and would be missed.
  ModuleRefer::TalentModule().FetchData(this);
}

void LordTalentActiveMediator::OnDataReady() {
  // The event comes again whenever anyone fetches the talents, and the slots must not be added
  // twice.
  if (_slots->Count() > 0) {
    return;
  }
  for (const int32_t talentId : ModuleRefer::TalentModule().GetTotalActiveTalents()) {
    auto& slot = _slots->Add<LordTalentActiveCell>();
    slot.OnTalentItemClick = Weakly<int32_t>(this, &Self::OnTalentItemClick);
    slot.Feed(talentId);
  }
}

/// Other skills are learned in it.
void LordTalentActiveMediator::OnSchemeChange() {
  // Without clearing, OnDataReady would see the old slots and return. Building them anew also
  // sorts them again, because the learned skills come first.
  _slots->Clear();
  OnDataReady();
  if (_talentId != 0) {
    // The new slots are unmarked, and the chosen skill may be learned in one scheme and not in the
    // other, so the choice is made again.
    OnTalentItemClick(_talentId);
  }
}

// Shows either the countdown with the use button or the note that the skill isn't learned, never
// both.
void LordTalentActiveMediator::OnTalentItemClick(int32_t talentId) {
  const auto& talents = ModuleRefer::TalentModule();
  const int32_t groupId = talents.GetTalentGroupId(talentId);
  MarkSlot(talentId);
  _detail->Show(Detail::Chosen);
  // Goes before Feed, which reads the flag set here to decide on the tier tag. Feed doesn't bring
  // back the level and the name, so the bare picture remains however often a skill is chosen.
  _cell->StopViewDetail();
  _cell->Feed(groupId);
  _talentName->SetText(talents.GetTalentName(groupId));
  _talentDesc->SetText(talents.GetTalentDesc(groupId));
  const bool isLearned = talents.IsLearn(groupId);
  SetVisible(_activeButton, isLearned);
  SetVisible(_normalGameObject, isLearned);
  SetVisible(_lockGameObject, !isLearned);
  _normalGameObject->Feed(talentId);
  // Sets the button for the new skill at once instead of leaving the last one's state until the
  // next tick.
  UpdateActiveButton();
}

void LordTalentActiveMediator::MarkSlot(int32_t talentId) {
  _talentId = talentId;
  for (size_t i = 0; i < _slots->Count(); ++i) {
    _slots->At<LordTalentActiveCell>(i).ShowChosen(talentId);
  }
}

// Events of other talents are ignored; the check against 0 keeps the hint in place while nothing
// is chosen.
void LordTalentActiveMediator::OnTalentChange(const TalentEvent& event) {
  if (_talentId != 0 && event.TalentId == _talentId) {
    OnTalentItemClick(_talentId);
  }
}

// Off during the effect as well as the cool-down: 45 seconds left of either disables it, 0 enables
// it.
void LordTalentActiveMediator::UpdateActiveButton() {
  BrimGUIUtils::ButtonEnable(*_activeButton, ModuleRefer::TalentModule().GetRemainTime(_talentId) <= 0);
}

void LordTalentActiveMediator::OnActiveTalent() {
  const SentRequest request = ModuleRefer::TalentModule().ActiveSkill(_talentId, _activeButton);
  // With any other result the window stays, so the player can try again.
  if (request.Result() == ServiceResult::Sent) {
    CloseSelf();
  }
}

void LordTalentActiveMediator::OnOpenTalentDlg() {
  auto& talents = ModuleRefer::TalentModule();
  // With no skill chosen, tree 0 asks for the one with more points.
  const int32_t tree = _talentId != 0 ? talents.GetTreeId(talents.GetTalentGroupId(_talentId)) : 0;
  CloseSelf();
  // Nothing is locked during the fetch, as the buttons of this window are closing with it.
  talents.OpenTalent({}, tree);
}

void LordTalentActiveMediator::OnCloseTalentDetail() {
  // Also sets _talentId back to 0, so a later change of that talent or of the scheme doesn't bring
  // the card back.
  MarkSlot(0);
  _detail->Show(Detail::None);
}
