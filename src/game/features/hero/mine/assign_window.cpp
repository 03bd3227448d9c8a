// HeroMineAssignUIMediator: gives the post of a mine's manager or of a floor's supervisor, or takes it away.
#include "data/config/hero.h"
#include "data/config/hero_recruit.h"
#include "data/db/city_ext.h"
#include "data/db/research.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/features/hero/mine/mine_floor.h"
#include "game/features/hero/parameters.h"
#include "game/features/hero/parts/hero_icon.h"
#include "game/ui/do_when_free.h"
#include "game/ui/kit.h"
#include "net/requests/beast_mine.h"

// Lets the player choose a hero for a mine's post and sends the order that fills, changes or
// empties it. Candidates turns hero rows into shared records like this one, ShowHeroes selects one
// and feeds them to the table, and a click on a card returns through the record's callback to
// OnHeroClick. Window and cells share these records, so the `selected` flag and _selectHero have
// to change together. Events about heroes or mines rebuild the list, and the answer to an order
// closes the window.
struct HeroMineAssignCellData {
  bool isAssigned = false;  // he has a post somewhere
  HeroAssignInfo heroAssignInfo;
  bool selectAdmin = false;  // a manager is wanted
  bool selected = false;
  bool isCurrent = false;  // he has this very post
  std::shared_ptr<HeroDatabaseCell> heroDBCell;
  const HeroConfigCell* hero = nullptr;
  Delegate<void(const std::shared_ptr<HeroMineAssignCellData>&)> clickCallback;

  /// Seconds until the supervisor may leave his floor.
  int64_t CoolDown() const {
    // Without a floor there is nothing to wait for, so the result is 0 and callers needn't check
    // first. Zero or less means that he is free to go.
    return heroAssignInfo.floorData ? HeroMineUtils::SecondsUntil(heroAssignInfo.floorData->skill_cd) : 0;
  }
};

using MineCandidate = std::shared_ptr<HeroMineAssignCellData>;

class HeroMineAssignCell : public ListCell<HeroMineAssignCellData> {
 public:
  using Self = HeroMineAssignCell;
  static void Describe(WindowDescription<Self>& cell);
  void OnTick() override;

 private:
  void OnFeed(const HeroMineAssignCellData& item) override;
  // Hands over the shared record itself, because OnHeroClick marks it as selected and keeps it.
  void OnClick() { Item().clickCallback(cellData().Shared<HeroMineAssignCellData>()); }

  Ref<HeroIcon> _heroIcon;
  Ref<engine::Text> _heroNameTxt;
  Ref<engine::Text> _heroPosition;
  Ref<engine::Text> _skillDes;
  Ref<engine::Text> _skillCD;
  Ref<engine::Text> _heroAssigned;
  Ref<engine::Text> _heroIdle;
  Ref<engine::SceneObject> _selected;
  Ref<engine::Button> _clickArea;
  Ref<engine::Image> _heroPosIcon;
};

REGISTER_PART(HeroMineAssignCell);

void HeroMineAssignCell::Describe(WindowDescription<Self>& cell) {
  Pane card = cell.Size(0, 140).CardRow(BIND(_clickArea, "p_btn_hero")).OnClick(&Self::OnClick);
  card.Cover(BIND(_selected), "sp_card_on");
  card.Part(BIND(_heroIcon)).Size(112, 112);
  Pane facts = card.Column().Share(4).Spacing(2);
  Pane name = facts.Row().Spacing(8);
  name.Text(BIND(_heroNameTxt)).Bold();
  name.Image(BIND(_heroPosIcon)).Size(30, 30);
  name.Text(BIND(_heroPosition)).Small();
  facts.Paragraph(BIND(_skillDes)).Small().Lines(3);
  Pane work = card.Column().Share(1).Centered().Small();
  work.Space();
  work.Text(BIND(_heroAssigned));
  work.Text(BIND(_heroIdle), "hero_mine_idle");
  work.Text(BIND(_skillCD)).Bold();
  work.Space();
}

void HeroMineAssignCell::OnFeed(const HeroMineAssignCellData& item) {
  SetVisible(_selected, item.selected);
  SetVisible(_heroAssigned, item.isAssigned);
  SetVisible(_heroIdle, !item.isAssigned);
  // The holder of this very post gets a plain text, a hero with another post one that names his
  // mine. An idle hero gets the text too, but it is hidden then.
  _heroAssigned->SetText(item.isCurrent
                             ? Utils::I18N("hero_mine_dispatched")
                             : Utils::I18N("hero_mine_dispatched_tip", "0", item.heroAssignInfo.mineIndex));
  _heroIcon->FeedData(std::make_shared<HeroicItemData>(item.heroDBCell));
  // The icon takes clicks of its own, so it gets the same handler; a tap on the portrait then
  // selects the hero like a tap on the rest of the card.
  _heroIcon->SetClickCallback(Weakly(this, &Self::OnClick));
  _heroNameTxt->SetText(item.hero->LocColorName());
  // Not checked for null, because Candidates leaves out heroes whose kind has no mine post.
  const auto* post = item.hero->MineType2Cell();
  _heroPosition->SetText(post->LocName());
  ShowSprite(_heroPosIcon, post->Image);
  _skillDes->SetText(item.hero->LocMineSkill());
  // Run at once, so that the countdown fits the new record from the start and not only after the
  // next tick.
  OnTick();
}

void HeroMineAssignCell::OnTick() {
  // The cooldown binds a hero only when a floor is to be filled, as in MayMove, so no countdown is
  // shown while a manager is chosen.
  const int64_t left = Item().selectAdmin ? 0 : Item().CoolDown();
  SetVisible(_skillCD, left > 0);
  if (left > 0) {
    _skillCD->SetText(Utils::FormatSimpleTime(left));
  }
}

class HeroMineAssignUIMediator : public Window<HeroMineAssignParameter> {
 public:
  using Self = HeroMineAssignUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const HeroMineAssignParameter& given) override;
  void ShowHeroes();
  std::vector<MineCandidate> Candidates();
  int64_t Holder() const;
  void OnHeroClick(const MineCandidate& hero);
  void UpdateButtonState();
  bool MayMove() const;
  void OnAssign();
  void OnReplace();
  void OnRemoveClicked();
  void Remove(int64_t hero);
  void CloseAfter(const SentRequest& request);
  void OnGetMore() { Open<HeroicSummonMainUIMediator>(); }

  Ref<TableView> _heroTable;
  Ref<engine::SceneObject> _noContent;
  Ref<engine::Button> _replace;
  Ref<engine::Button> _appointBtn;
  Ref<engine::Button> _removeBtn;
  // Null when nobody is selected; otherwise one of the records in the table, and the only one with
  // `selected` set.
  MineCandidate _selectHero;
  bool _isTaken = false;  // somebody has the post
};

REGISTER_WINDOW(HeroMineAssignUIMediator);

void HeroMineAssignUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("hero_mine_assign_title").Size(960, 660).Sample([] {
    return HeroMineAssignParameter{.mineIndex = 1, .floorIndex = 1, .assignFloor = true};
  });
  Pane layers = window.Stack().Grow();
  layers.Column().Grow().List<HeroMineAssignCell>(BIND(_heroTable));
  Pane none = layers.Column(BIND(_noContent)).Size(420, 170).At(Edge::Middle, {0, 0}).Centered();
  none.Paragraph("hero_mine_nobody");
  none.Button("id_uppercase_get_more", &Self::OnGetMore).Name("p_btn_get_more");
  Pane foot = window.Foot();
  foot.Button(BIND(_removeBtn, "p_btn_remove"), "hero_mine_remove", &Self::OnRemoveClicked).Red();
  foot.Button(BIND(_replace, "p_btn_replace"), "hero_council_replace", &Self::OnReplace).Green();
  foot.Button(BIND(_appointBtn, "p_btn_appoint"), "hero_council_assign", &Self::OnAssign).Green();
}

void HeroMineAssignUIMediator::OnOpen(const HeroMineAssignParameter&) {
  ShowHeroes();
  Listen().Event<HeroicEvent_HeroDatabaseChanged>(&Self::ShowHeroes);
  Listen().Event(EventConstant::HERO_MINE_CHANGED, &Self::ShowHeroes);
  // Keeps the countdowns running between two rebuilds of the list.
  Listen().EveryFrame([this] { _heroTable->TickAllData(); });
}

void HeroMineAssignUIMediator::ShowHeroes() {
  _isTaken = Holder() > 0;
  const std::vector<MineCandidate> heroes = Candidates();
  // The records are new after each rebuild, so the former selection is recognised by its database
  // row and not by the record. If that hero is gone, the first one without a cooldown is taken,
  // which by the order of Candidates is the holder of the post if he is free. If all are cooling
  // down, nobody is selected.
  const auto same = std::ranges::find_if(heroes, [this](const auto& hero) {
    return _selectHero && hero->heroDBCell == _selectHero->heroDBCell;
  });
  const auto free = std::ranges::find_if(heroes, [](const auto& hero) { return hero->CoolDown() <= 0; });
  const auto chosen = same != heroes.end() ? same : free;
  _selectHero = chosen == heroes.end() ? nullptr : *chosen;
  if (_selectHero) {
    _selectHero->selected = true;
  }
  _heroTable->SetItems(heroes);
  SetVisible(_noContent, heroes.empty());
  UpdateButtonState();
}

/// Who has the post; 0 if nobody has it.
int64_t HeroMineAssignUIMediator::Holder() const {
  // Asks the mine module anew on each call, so that Remove compares with the present holder and
  // not with the one from when the list was built. An unknown mine or floor counts as an empty
  // post.
  const HeroMineModule& mines = ModuleRefer::HeroMineModule();
  if (Given().assignFloor) {
    const auto floor = mines.GetFloorData(Given().mineIndex, Given().floorIndex);
    return floor ? floor->supervisor_hero_id : 0;
  }
  const auto mine = mines.GetMine(Given().mineIndex);
  return mine ? mine->manager_hero_id : 0;
}

/// Who has the post, then those who are free, then those who work elsewhere; the good ones first.
std::vector<MineCandidate> HeroMineAssignUIMediator::Candidates() {
  std::vector<MineCandidate> heroes;
  for (const auto& row : DBRefer::HeroDatabase().All()) {
    const auto* kind = ConfigRefer::HeroConfig().Find(row->i_hero);
    const auto* post = kind ? kind->MineType2Cell() : nullptr;
    // Drops the heroes of the wrong trade: for a floor the managers go, since both sides are true;
    // for a mine's manager all others go, since both sides are false.
    if (!post || (post->Id == "manager") == Given().assignFloor) {
      continue;
    }
    const auto hero = std::make_shared<HeroMineAssignCellData>();
    hero->heroDBCell = row;
    hero->hero = kind;
    hero->selectAdmin = !Given().assignFloor;
    // The call is also given heroAssignInfo, from which CoolDown and the card's text read the
    // floor and the mine.
    hero->isAssigned = ModuleRefer::HeroMineModule().HeroIsAssigned(row->hero_id, hero->heroAssignInfo);
    hero->isCurrent = row->hero_id == Holder();
    hero->clickCallback = Weakly<const MineCandidate&>(this, &Self::OnHeroClick);
    heroes.push_back(hero);
  }
  // False sorts before true, and the negated quality puts high values first. A holder of quality 2
  // gives (false, true, -2), an idle hero of quality 3 (true, false, -3) and one posted elsewhere
  // of quality 5 (true, true, -5), so they appear in just that order. Equals keep the order of
  // their rows.
  std::ranges::stable_sort(heroes, {}, [](const auto& hero) {
    return std::tuple(!hero->isCurrent, hero->isAssigned, -hero->hero->Quality);
  });
  return heroes;
}

void HeroMineAssignUIMediator::OnHeroClick(const MineCandidate& hero) {
  // A second click on the same hero doesn't clear the selection.
  if (hero->selected) {
    return;
  }
  if (_selectHero) {
    _selectHero->selected = false;
  }
  hero->selected = true;
  _selectHero = hero;
  // Two cards have changed, the one left and the one chosen, so the table is refreshed and not
  // just the clicked cell.
  _heroTable->UpdateAllData();
  UpdateButtonState();
}

void HeroMineAssignUIMediator::UpdateButtonState() {
  // Exactly one button is visible: remove for the holder himself, replace for another hero while
  // the post is taken, and appoint otherwise. With nobody selected, appoint is shown but disabled.
  const bool isHolder = _selectHero && _selectHero->isCurrent;
  SetVisible(_removeBtn, isHolder);
  SetVisible(_replace, !isHolder && _selectHero && _isTaken);
  SetVisible(_appointBtn, !isHolder && !(_selectHero && _isTaken));
  BrimGUIUtils::ButtonEnable(*_appointBtn, _selectHero != nullptr);
}

/// A supervisor stays on his floor while his skill cools down.
bool HeroMineAssignUIMediator::MayMove() const {
  if (!_selectHero) {
    return false;
  }
  // The cooldown belongs to the floor where the hero serves now, so he can't be drawn off to
  // another floor before it ends. For the post of manager it isn't looked at.
  const bool isBound = Given().assignFloor && _selectHero->CoolDown() > 0;
  if (isBound) {
    Toast("toast_hero_mine_skill_in_cooldown");
  }
  return !isBound;
}

void HeroMineAssignUIMediator::OnAssign() {
  // This also rules out an empty selection, which the lines below rely on when they read the
  // hero's id.
  if (!MayMove()) {
    return;
  }
  const int64_t hero = _selectHero->heroDBCell->hero_id;
  if (Given().assignFloor) {
    CloseAfter(SendRequest(BeastMineAssignSupervisorParameter(Given().mineIndex, Given().floorIndex, hero),
                           _appointBtn));
  } else {
    CloseAfter(SendRequest(BeastMineAssignManagerParameter(Given().mineIndex, hero), _appointBtn));
  }
}

// Takes the same steps as OnAssign, but with the orders for a post that somebody else holds.
void HeroMineAssignUIMediator::OnReplace() {
  if (!MayMove()) {
    return;
  }
  const int64_t hero = _selectHero->heroDBCell->hero_id;
  if (Given().assignFloor) {
    CloseAfter(SendRequest(BeastMineReplaceSupervisorParameter(Given().mineIndex, Given().floorIndex, hero),
                           _replace));
  } else {
    CloseAfter(SendRequest(BeastMineReplaceManagerParameter(Given().mineIndex, hero), _replace));
  }
}

void HeroMineAssignUIMediator::OnRemoveClicked() {
  if (_selectHero) {
    // The id is fixed at the click, so a selection that changes before the order runs doesn't
    // alter who is meant.
    DoWhenFree(*this, _removeBtn, [this, hero = _selectHero->heroDBCell->hero_id] { Remove(hero); });
  }
}

/// An order before this one may have given the post to somebody else, who keeps it.
void HeroMineAssignUIMediator::Remove(int64_t hero) {
  // The cancel requests name only the mine and the floor, not the hero, so this comparison is what
  // ties the order to the hero who was clicked.
  if (Holder() != hero) {
    return;
  }
  if (Given().assignFloor) {
    CloseAfter(
        SendRequest(BeastMineCancelSupervisorParameter(Given().mineIndex, Given().floorIndex), _removeBtn));
  } else {
    CloseAfter(SendRequest(BeastMineCancelManagerParameter(Given().mineIndex), _removeBtn));
  }
}

/// Also when the server has refused it: the mine has changed then.
void HeroMineAssignUIMediator::CloseAfter(const SentRequest& request) {
  request.Then(this, &Self::CloseSelf).Else(this, &Self::CloseSelf);
}
