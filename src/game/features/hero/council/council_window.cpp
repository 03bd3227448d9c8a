// HeroicParliamentMainUIMediator: the council with its seats, and what the seated heroes give together.
#include "data/config/hero.h"
#include "data/config/hero_council.h"
#include "data/db/research.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/features/hero/council/council_slot.h"
#include "game/features/hero/council/skill_icon.h"
#include "game/features/hero/hero_module.h"
#include "game/features/hero/parameters.h"
#include "game/features/hero/parts/hero_icon.h"
#include "game/ui/benefits/benefit_rows.h"
#include "game/ui/windows/help_box.h"

// Shows the council as a list of seat cards beside the sum of their benefits. The window builds
// one item per slot of HeroModule, made of the shared slot and a callback, and the cards read the
// slot anew whenever they update. A click on a card goes back through that callback to the window,
// which opens the choice of heroes or tells the unlock level. A click on the skill opens its own
// window straight from the card. When titles change, the window feeds the same items again and
// sums the benefits anew.
class HeroicParliamentSlotCell : public ListCell<HeroicParliamentSlotCellData> {
 public:
  using Self = HeroicParliamentSlotCell;
  static void Describe(WindowDescription<Self>& cell);

 private:
  // The order has to match the order in which Describe adds the columns to the state switch:
  // locked, empty, held.
  enum class State { Locked, Empty, Held };

  void OnFeed(const HeroicParliamentSlotCellData& item) override;
  void UpdateUI();
  void ShowHero(const HeroConfigCell* hero);
  void OnTick() override;
  void OnSlotClick() { Item().onSelectCell(Item()); }
  void OnSkillClick() { Open<HeroicParliamentSkillUseUIMediator>({.data = Item().data}); }

  Ref<engine::Text> _textType;
  Ref<StateSwitch> _states;
  Ref<engine::Text> _textLockHint;
  Ref<engine::Button> _btnSlot;
  Ref<engine::SceneObject> _redDot;
  Ref<HeroIcon> _heroIcon;
  Ref<engine::Text> _textAssignHeroName;
  Ref<HeroicSkillIcon> _skillIcon;
};

REGISTER_PART(HeroicParliamentSlotCell);

void HeroicParliamentSlotCell::Describe(WindowDescription<Self>& cell) {
  Pane card =
      cell.Size(0, 250).Card(BIND(_btnSlot, "p_btn_slot")).OnClick(&Self::OnSlotClick).Centered().Spacing(4);
  card.Heading(BIND(_textType));
  Pane row = card.Row().Spacing(8);
  // The columns added to this pane below become its states in order, so moving one means changing
  // State as well.
  Pane states = row.States(BIND(_states)).Size(0, 156).Share(1);
  Pane locked = states.Column();
  locked.Image("sp_icon_lock").Size(80, 80);
  locked.Paragraph(BIND(_textLockHint)).Small();
  Pane empty = states.Column();
  Pane plus = empty.Image("sp_hero_seat_empty").Size(112, 112);
  // The dot sits on the picture of the empty state, which is why UpdateUI sets it in that branch
  // alone.
  plus.Badge(BIND(_redDot));
  empty.Text("hero_council_not_appointed").Small();
  Pane held = states.Column();
  held.Part(BIND(_heroIcon)).Size(112, 112);
  held.Text(BIND(_textAssignHeroName)).Bold();
  row.Part(BIND(_skillIcon)).Size(118, 118);
}

// The item isn't needed here, as UpdateUI fetches it through Item(). That also lets the same
// method serve as the handler of the event.
void HeroicParliamentSlotCell::OnFeed(const HeroicParliamentSlotCellData&) {
  UpdateUI();
  Listen().Event<HeroicParliamentEvent_UseSkill>(&Self::UpdateUI);
}

// Draws the card from the slot's present state. The lock is tested first, so a locked seat shows
// its unlock level whether or not a hero is in it.
void HeroicParliamentSlotCell::UpdateUI() {
  const HeroicParliamentSlotData& slot = *Item().data;
  if (slot.IsLocked()) {
    _states->Show(State::Locked);
    _textLockHint->SetText(Utils::I18N("id_hq_unlock_num", "0", slot.UnlockLevel()));
  } else if (slot.IsAssignedHero()) {
    _states->Show(State::Held);
    ShowHero(slot.HeroConfigCell());
  } else {
    _states->Show(State::Empty);
    // Tells the player that a hero with the Default status would fit this seat.
    SetVisible(_redDot, ModuleRefer::HeroModule().HasAssignableHero(slot.ParliamentType));
  }
  const auto skill = std::make_shared<HeroicSkillIcon::HeroicParliamentSkillIconData>();
  skill->skillId = slot.SkillId();
  // The type belongs to the seat, so the icon has a picture and a name even when skillId is 0
  // because nobody sits here.
  skill->skillType = slot.SkillType();
  skill->cdEndAt = slot.SkillCdEndAt();
  skill->isShowName = true;
  skill->onClick = Weakly(this, &Self::OnSkillClick);
  _skillIcon->FeedData(skill);
  _textType->SetText(slot.HeroParliamentTypeConfigCell.LocName());
  // Feeding the icon hides its countdown. This call shows it again at once and sets the grey
  // state, instead of leaving both to the first tick a second later.
  OnTick();
  // A seat that isn't cooling down has nothing that changes by the second, so it gets no timer
  // here.
  if (slot.IsInCD()) {
    Listen().EverySecond(&Self::OnTick);
  }
}

void HeroicParliamentSlotCell::ShowHero(const HeroConfigCell* hero) {
  // A seat can be held while the hero's config row isn't found; the name is then left blank.
  _textAssignHeroName->SetText(hero ? hero->LocColorName() : "");
  _heroIcon->FeedData(DataObject::Of(Item()));
  // The hero picture gets the same click as the card around it, so a press on either one leads to
  // the choice of heroes.
  _heroIcon->SetClickCallback(Weakly(this, &Self::OnSlotClick));
}

void HeroicParliamentSlotCell::OnTick() {
  const HeroicParliamentSlotData& slot = *Item().data;
  _skillIcon->OnTick();
  // Grey means that the skill can't be used: either nobody sits here or it is cooling down. The
  // tick that finds the cool-down over brings the colour back.
  _skillIcon->SetGray(!slot.IsAssignedHero() || slot.IsInCD());
}

// Switches between a line of text and the list, depending on whether the council gives anything.
class HeroicParliamentBenefitsComponent : public BaseComponent {
 public:
  using Self = HeroicParliamentBenefitsComponent;
  void OnFeedData(const DataObject& data) override;  // a std::vector<Benefit>
  static void Describe(WindowDescription<Self>& part);

 private:
  Ref<StateSwitch> _cases;
  Ref<TableView> _tableView;
};

REGISTER_PART(HeroicParliamentBenefitsComponent);

void HeroicParliamentBenefitsComponent::Describe(WindowDescription<Self>& part) {
  Pane card = part.Card().Grow();
  card.Heading("hero_council_benefits");
  // State 0 is the text for no benefits and state 1 the list; OnFeedData picks them by these
  // numbers.
  Pane cases = card.States(BIND(_cases)).Grow();
  cases.Column().Paragraph("hero_council_no_benefits");
  cases.Column().List<BenefitInfoComponent>(BIND(_tableView));
}

void HeroicParliamentBenefitsComponent::OnFeedData(const DataObject& data) {
  const auto* benefits = data.As<std::vector<Benefit>>();
  // Data of another type and an empty sum are treated alike: both show the text, and the table
  // isn't touched.
  const bool hasAny = benefits && !benefits->empty();
  _cases->Show(hasAny ? 1 : 0);
  if (hasAny) {
    _tableView->SetItems(*benefits);
    _tableView->MoveToTop();
  }
}

class HeroicParliamentMainUIMediator : public Window<> {
 public:
  using Self = HeroicParliamentMainUIMediator;
  static constexpr const char* HELP_ID = "help_hero";
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void OnTitleChanged();
  void OnSelectCell(const HeroicParliamentSlotCellData& cell);
  void UpdateBenefits() {
    _benefitsComponent->FeedData(DataObject::Of(ModuleRefer::HeroModule().GetParliamentBenefits()));
  }

  Ref<HelpButton> _compBtnHelp;
  Ref<HeroicParliamentBenefitsComponent> _benefitsComponent;
  Ref<TableView> _tableView;
  // Kept so that OnTitleChanged can feed the table again without asking the module. The items
  // share the slots with HeroModule and so follow its changes.
  std::vector<HeroicParliamentSlotCellData> _dataList;
};

REGISTER_WINDOW(HeroicParliamentMainUIMediator);

void HeroicParliamentMainUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("id_uppercase_hero_council");
  window.Header().IconButton(BIND(_compBtnHelp, "p_comp_btn_help"), "sp_icon_help");
  auto [seats, sum] = window.Columns(5, 2);
  seats.List<HeroicParliamentSlotCell>(BIND(_tableView), 3);
  sum.Part(BIND(_benefitsComponent)).Grow();
}

void HeroicParliamentMainUIMediator::OnOpen() {
  HeroModule& heroes = ModuleRefer::HeroModule();
  _compBtnHelp->SetHelpId(HELP_ID);
  _dataList.clear();
  for (const auto& [position, slot] : heroes.GetParliamentSlots()) {
    // The callback is bound weakly, since the cells that hold it belong to this window and
    // shouldn't keep it alive.
    _dataList.push_back({slot, Weakly<const HeroicParliamentSlotCellData&>(this, &Self::OnSelectCell)});
  }
  _tableView->SetItems(_dataList);
  UpdateBenefits();
  Listen().Event<HeroicEvent_TitleChanged>(&Self::OnTitleChanged);
  Listen().Event<HeroicEvent_HeroDatabaseChanged>([this] { _tableView->UpdateAllData(); });
  Listen().Event(EventConstant::HEROIC_GOTO_SUMMON, [] { Open<HeroicSummonMainUIMediator>(); });
}

void HeroicParliamentMainUIMediator::OnTitleChanged() {
  // The list needs no rebuilding: the module refills the slots in place, so the same items now
  // show the new heroes.
  _tableView->SetItems(_dataList);
  _tableView->MoveToTop();
  UpdateBenefits();
}

void HeroicParliamentMainUIMediator::OnSelectCell(const HeroicParliamentSlotCellData& cell) {
  // A locked seat ends here with a message that names the level it needs, and no window opens.
  if (cell.data->IsLocked()) {
    return Toast("id_hq_unlock_num", "0", cell.data->UnlockLevel());
  }
  // The candidates are collected at the moment of the click, so they reflect the heroes as they
  // are now.
  Open<HeroicParliamentAssignUIMediator>(
      {.data = cell.data, .dataList = ModuleRefer::HeroModule().CandidatesFor(cell.data->ParliamentType)});
}
