// HeroicParliamentAssignUIMediator: gives a seat of the council to a hero, or takes it from him.
#include "data/config/hero.h"
#include "data/config/hero_recruit.h"
#include "data/db/research.h"
#include "framework/core/n_logger.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/hero/council/council_slot.h"
#include "game/features/hero/hero_module.h"
#include "game/features/hero/hero_samples.h"
#include "game/features/hero/parameters.h"
#include "game/features/hero/parts/hero_icon.h"
#include "game/ui/benefits/benefit_lists.h"
#include "game/ui/do_when_free.h"
#include "game/ui/sound_when_done.h"

using AssignCellPointer = std::shared_ptr<HeroicParliamentAssignHeroSlotCellData>;

// Lists the candidates for one seat of the council and turns the chosen one into an order: assign,
// relieve or replace. ShowHeroes sorts the cells, gives them their callback and picks a first
// choice; a click on a cell comes back through onSelectCell to OnSelectCell, which marks it and
// lets UpdateButtons show the button that fits. StatusOfChoice makes that decision from the chosen
// hero and the present holder of the seat. A change of heroes or titles builds the list anew,
// while the choice is carried over by hero id.
class HeroicParliamentAssignHeroSlotCell : public ListCell<HeroicParliamentAssignHeroSlotCellData> {
 public:
  using Self = HeroicParliamentAssignHeroSlotCell;
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnFeed(const HeroicParliamentAssignHeroSlotCellData& item) override;
  void OnCellClick();
  void OnGotoClick() { RaiseEvent(EventConstant::HEROIC_GOTO_SUMMON); }

  Ref<engine::Text> _textHeroName;
  Ref<engine::SceneObject> _selectedGO;
  Ref<engine::Button> _btnGoto;
  Ref<engine::Text> _textParliamentSkill;
  Ref<BenefitListComponent> _benefitsComponent;
  Ref<HeroIcon> _baseIcon;
  Ref<engine::Button> _button;
};

REGISTER_PART(HeroicParliamentAssignHeroSlotCell);

void HeroicParliamentAssignHeroSlotCell::Describe(WindowDescription<Self>& cell) {
  Pane card = cell.Size(0, 168).CardRow(BIND(_button, "p_btn_hero_slot")).OnClick(&Self::OnCellClick);
  card.Cover(BIND(_selectedGO), "sp_card_on");
  card.Part(BIND(_baseIcon)).Size(112, 112);
  Pane texts = card.Column().Share(5).Spacing(2);
  texts.Text(BIND(_textHeroName)).Bold();
  texts.Paragraph(BIND(_textParliamentSkill)).Small().Lines(3);
  card.Part(BIND(_benefitsComponent)).Share(5);
  card.Button(BIND(_btnGoto, "p_btn_goto"), "id_uppercase_go_to", &Self::OnGotoClick).Size(130, 56);
}

void HeroicParliamentAssignHeroSlotCell::OnFeed(const HeroicParliamentAssignHeroSlotCellData& item) {
  _baseIcon->FeedData(DataObject::Of(item));
  // The icon takes a click callback of its own, so it gets the same handler as the card around it.
  _baseIcon->SetClickCallback(Weakly(this, &Self::OnCellClick));
  SetVisible(_selectedGO, item.selected);
  const auto* level = item.data->HeroMainCongfigCell();
  _benefitsComponent->FeedData(DataObject::Of(level ? level->Benefits : std::vector<Benefit>()));
  if (const auto* hero = item.data->HeroConfigCell) {
    _textHeroName->SetText(hero->LocColorName());
    _textParliamentSkill->SetText(hero->LocParliamentSkill());
  }
  // A hero the player does not have stays in the list in grey, with a button to the summons;
  // OnCellClick does not let him be chosen.
  SetVisible(_btnGoto, !item.data->IsGained());
  SetGray(_baseIcon, !item.data->IsGained());
}

void HeroicParliamentAssignHeroSlotCell::OnCellClick() {
  if (Item().data->IsGained() && Item().onSelectCell) {
    Item().onSelectCell(cellData().Shared<HeroicParliamentAssignHeroSlotCellData>());
  }
}

class HeroicParliamentAssignUIMediator : public Window<HeroicParliamentAssignParameter> {
 public:
  using Self = HeroicParliamentAssignUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  enum class Status { Invalid = 0, Assign = 1, Remove = 2, Replace = 3 };

  void OnOpen(const HeroicParliamentAssignParameter& given) override;
  void ShowHeroes(std::vector<AssignCellPointer> heroes);
  void OnHeroesChanged();
  void OnSelectCell(const AssignCellPointer& cell);
  void UpdateButtons();
  Status StatusOfChoice() const;
  void OnAssign();
  void OnRelieved();
  void OnReplace();

  Ref<TableView> _itemTable;
  Ref<engine::Button> _btnAssign;
  Ref<engine::Button> _btnRelieved;
  Ref<engine::Button> _btnReplace;
  // Kept beside the cell pointer because the cells are replaced when the list is built anew; the
  // id finds the hero again. Above 0 means a choice.
  int64_t _heroId = 0;
  AssignCellPointer _selectCellData;
};

REGISTER_WINDOW(HeroicParliamentAssignUIMediator);

void HeroicParliamentAssignUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("hero_council_assign_title").Size(1000, 660).Sample(&HeroSamples::CouncilChoice);
  window.List<HeroicParliamentAssignHeroSlotCell>(BIND(_itemTable));
  Pane foot = window.Foot();
  foot.Button(BIND(_btnRelieved, "p_btn_relieved"), "hero_council_relieve", &Self::OnRelieved).Red();
  foot.Button(BIND(_btnReplace, "p_btn_replace"), "hero_council_replace", &Self::OnReplace).Green();
  foot.Button(BIND(_btnAssign, "p_btn_assign"), "hero_council_assign", &Self::OnAssign).Green();
}

void HeroicParliamentAssignUIMediator::OnOpen(const HeroicParliamentAssignParameter& given) {
  // Subscribed before the check for an empty list, so a window opened without heroes can fill up
  // when some arrive.
  Listen().Event<HeroicEvent_HeroDatabaseChanged>(&Self::OnHeroesChanged);
  Listen().Event<HeroicEvent_TitleChanged>(&Self::OnHeroesChanged);  // also by an order of before it opened
  _heroId = 0;
  if (given.dataList.empty()) {
    NLogger::Error("HeroicParliamentAssignUIMediator: NO HERO");
    return;
  }
  ShowHeroes(given.dataList);
}

/// GO TO leads to the summons, which bring more of them.
void HeroicParliamentAssignUIMediator::OnHeroesChanged() {
  ShowHeroes(ModuleRefer::HeroModule().CandidatesFor(Given().data->ParliamentType));
}

/// First the one who was chosen, or who has the seat, is chosen.
void HeroicParliamentAssignUIMediator::ShowHeroes(std::vector<AssignCellPointer> heroes) {
  // Has to be read before _heroId is reset below. With nothing chosen, the holder of the seat
  // stands in.
  const int64_t chosen = _heroId > 0 ? _heroId : Given().data->HeroId();
  _selectCellData = nullptr;
  _heroId = 0;
  // The given cells may still be marked from an earlier showing. OnSelectCell clears just the mark
  // of _selectCellData, which is null by now.
  for (const auto& hero : heroes) {
    hero->onSelectCell = Weakly<const AssignCellPointer&>(this, &Self::OnSelectCell);
    hero->selected = false;
  }
  // Largest first, compared from left to right: council members, then owned heroes, then quality,
  // then level. Quality 4 at level 10 comes before quality 3 at level 30. Equal ones keep the
  // order in which they came.
  std::ranges::stable_sort(heroes, std::greater(), [](const auto& cell) {
    const auto* level = cell->data->HeroMainCongfigCell();
    const auto* hero = cell->data->HeroConfigCell;
    return std::tuple(cell->data->IsInParliament(), cell->data->IsGained(), hero ? hero->Quality : 0,
                      level ? level->Level : 0);
  });
  _itemTable->SetItems(heroes);
  // A former choice who is no longer owned is passed over for the first owned hero in the sorted
  // list; without one the buttons show that nothing is chosen.
  const auto former = std::ranges::find_if(
      heroes, [&](const auto& cell) { return cell->data->IsGained() && cell->data->HeroId() == chosen; });
  const auto owned = std::ranges::find_if(heroes, [](const auto& cell) { return cell->data->IsGained(); });
  if (const auto first = former != heroes.end() ? former : owned; first != heroes.end()) {
    OnSelectCell(*first);
  } else {
    UpdateButtons();
  }
}

void HeroicParliamentAssignUIMediator::OnSelectCell(const AssignCellPointer& cell) {
  // One cell is marked at a time: the old mark goes before the new one is set, which also works
  // when both are the same cell.
  if (_selectCellData) {
    _selectCellData->selected = false;
  }
  cell->selected = true;
  _selectCellData = cell;
  _heroId = cell->data->HeroId();
  _itemTable->UpdateAllData();
  UpdateButtons();
}

auto HeroicParliamentAssignUIMediator::StatusOfChoice() const -> Status {
  const HeroicParliamentSlotData& seat = *Given().data;
  // This test comes first, so a hero who already sits in the council is offered for removal and
  // not for assignment.
  if (_selectCellData && _selectCellData->data->IsInParliament()) return Status::Remove;
  if (_heroId <= 0) return Status::Invalid;
  // With hero 9 chosen, an empty seat gives Assign; a seat held by hero 5 gives Replace.
  return seat.HeroId() <= 0 || seat.HeroId() == _heroId ? Status::Assign : Status::Replace;
}

void HeroicParliamentAssignUIMediator::UpdateButtons() {
  const Status status = StatusOfChoice();
  SetVisible(_btnRelieved, status == Status::Remove);
  SetVisible(_btnReplace, status == Status::Replace);
  SetVisible(_btnAssign, status == Status::Assign || status == Status::Invalid);
  // With no choice the assign button is visible but disabled, so the foot is not empty.
  BrimGUIUtils::ButtonEnable(*_btnAssign, _heroId > 0);
}

void HeroicParliamentAssignUIMediator::OnAssign() {
  if (_heroId > 0) {
    PlayWhenDone(PrefabPathConstant::SFX_ARMORY_CHIP_INSERT,
                 ModuleRefer::HeroModule().SetParliamentSlot(_heroId, _btnAssign))
        .Then(this, &Self::CloseSelf);
  }
}

/// An order under way may give the seat to somebody else, who keeps it.
void HeroicParliamentAssignUIMediator::OnRelieved() {
  // The hero id is copied at the click. The list can be built anew while the question is open or
  // the button is busy, and _heroId may then be another.
  const auto relieve = [this, hero = _heroId] {
    if (Given().data->HeroId() == hero) {
      PlayWhenDone(PrefabPathConstant::SFX_ARMORY_CHIP_REMOVE,
                   ModuleRefer::HeroModule().CancelParliamentSlot(Given().data->ParliamentType, _btnRelieved))
          .Then(this, &Self::CloseSelf);
    }
  };
  Ask("hero_dismiss_title", "hero_dismiss_confirm").OnYes(this, [this, relieve] {
    DoWhenFree(*this, _btnRelieved, relieve);
  });
}

void HeroicParliamentAssignUIMediator::OnReplace() {
  if (_heroId > 0) {
    // Unlike OnAssign, this order names the seat by its type along with the new hero.
    PlayWhenDone(
        PrefabPathConstant::SFX_ARMORY_CHIP_INSERT,
        ModuleRefer::HeroModule().ReplaceParliamentSlot(Given().data->ParliamentType, _heroId, _btnReplace))
        .Then(this, &Self::CloseSelf);
  }
}
