// HeroMineMainUIMediator: one mine at a time, with its manager and its floors; past the last one the next is
// opened.
#include "data/config/hero.h"
#include "data/db/beast_altar.h"
#include "data/db/city_ext.h"
#include "data/db/research.h"
#include "game/base/city_events.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/base/shop_constant.h"
#include "game/base/ui_name_constant.h"
#include "game/features/beast/military/beast_military_module.h"
#include "game/features/beast/parameters.h"
#include "game/features/hero/mine/mine_floor.h"
#include "game/features/hero/parameters.h"
#include "game/features/hero/parts/hero_icon.h"
#include "game/features/player/player_module.h"
#include "game/features/shop/goods/parameters.h"
#include "game/ui/windows/help_box.h"
#include "net/requests/beast_mine.h"

// Shows one mine page at a time: its manager, its speed and remaining amount, and its floors, or
// an unlock page where the mine is still to be opened. UpdateMainUI is the centre: opening, paging
// and change events lead to it, and it picks the page and passes the mine's data to the Show
// methods. Those leave the manager's state in _mineStatus, which later decides what a click on the
// manager's card does and whether Tick may redraw the amounts. The current page itself is kept by
// HeroMineModule, so the paging buttons first move it there and then redraw.
class HeroMineMainUIMediator : public Window<> {
 public:
  using Self = HeroMineMainUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  // Set by ShowUnlockPage and ShowAdmin, read by Tick and ButtonSlotAdminCallBack. A new way of
  // drawing the card has to set it too, or clicks act on the state of the page before.
  enum class MineStatus { None = 0, Unlock = 1, NotAssign = 2, Assigned = 3, CanAssign = 4, NoAdmin = 5 };
  // In the order in which Describe adds the four columns to the state switch: locked, noSlot,
  // free, held. Change both together.
  enum class AdminCase { Locked, NoSlot, CanAssign, Assigned };

  void OnOpen() override;
  void Tick();
  void UpdateMainUI(bool clearTableView);
  void ShowUnlockPage();
  void ShowMine(const HeroMineData& mine, bool clearTableView);
  void ShowAdmin(const HeroMineData& mine);
  void ShowRemaining(const HeroMineData& mine);
  void ShowFloors(const HeroMineData& mine, bool clearTableView);
  void ShowWayOn();
  // Counted from 1, as GetMine and the windows' parameters take it, while GetCurrentMine counts
  // from 0: page 0 is mine 1.
  int32_t MineIndex() const { return ModuleRefer::HeroMineModule().GetCurrentMine() + 1; }

  void ButtonMinestoreCallBack() { Open<CommonStoreMediator>({.shopGroup = ShopGroupName::BEAST_MINE_SHOP}); }
  void ButtonSlotAdminCallBack();
  void ButtonResetCallBack();
  void ButtonBuildingCallBack() { ModuleRefer::HeroMineModule().ResetMine(_rebuildBtn); }
  void ButtonGotoCallBack() { Open<BeastMilitaryRankUIMediator>(); }
  void ButtonLastCallBack();
  void ButtonNextCallBack();

  Ref<engine::Text> _mineName;
  Ref<engine::Text> _currency;
  Ref<engine::Text> _totalValueTxt;
  Ref<engine::Text> _remainValueTxt;
  Ref<StateSwitch> _adminCases;
  Ref<engine::Text> _adminCase2Txt;
  Ref<engine::Text> _heroName;
  Ref<engine::Text> _admincase5Txt;
  Ref<engine::Button> _resetBtn;
  Ref<engine::Button> _rebuildBtn;
  Ref<engine::Button> _lastBtn;
  Ref<engine::Button> _nextBtn;
  Ref<engine::Button> _gotoBtn;
  Ref<engine::SceneObject> _adminRedPoint;
  Ref<HeroIcon> _heroIcon;
  Ref<TableView> _floorTableView;
  Ref<engine::SceneObject> _empty;
  Ref<engine::SceneObject> _figures;
  Ref<engine::SceneObject> _unlockPage;
  Ref<engine::SceneObject> _nextLock;
  Ref<engine::SceneObject> _nextRedDot;
  MineStatus _mineStatus = MineStatus::None;
  // Summed in ShowMine and reused by Tick each frame, so that the floors' base speeds needn't be
  // looked up again.
  double _usualSpeed = 0;  // of the mine, without boosts
};

REGISTER_WINDOW(HeroMineMainUIMediator);

void HeroMineMainUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("id_uppercase_hero_mine");
  Pane header = window.Header();
  Pane bar = header.Row().Name("p_currency_bar").On("sp_price_plate").Light().Spacing(4).Size(190, 44);
  bar.Image("sp_icon_resource_beast_mine").Size(36, 36);
  bar.Text(BIND(_currency)).Bold().Centered();
  header.Button("hero_mine_store", &Self::ButtonMinestoreCallBack).Name("p_btn_mine_store").Size(160, 48);

  Pane columns = window.Row().Grow();
  Pane side = columns.Column().Size(330, 0);
  Pane pages = side.CardRow();
  pages.IconButton(BIND(_lastBtn, "p_btn_last"), "sp_sign_left", &Self::ButtonLastCallBack).Size(52, 52);
  pages.Heading(BIND(_mineName)).Centered();
  Pane next =
      pages.IconButton(BIND(_nextBtn, "p_btn_next"), "sp_sign_right", &Self::ButtonNextCallBack).Size(52, 52);
  next.Image(BIND(_nextLock), "sp_icon_lock").Size(28, 28).At(Edge::BottomRight, {-4, -4});
  next.Badge(BIND(_nextRedDot));

  // The whole card takes the click, whichever case it shows; the handler tells the cases apart by
  // _mineStatus.
  Pane admin = side.Card().Name("p_btn_admin").OnClick(&Self::ButtonSlotAdminCallBack).Centered();
  admin.Heading("hero_mine_manager");
  Pane cases = admin.States(BIND(_adminCases)).Size(0, 214);
  Pane locked = cases.Column();
  locked.Image("sp_icon_lock").Size(80, 80);
  locked.Paragraph("hero_mine_locked").Small();
  Pane noSlot = cases.Column();
  noSlot.Paragraph(BIND(_adminCase2Txt)).Small().Lines(4);
  noSlot.Button(BIND(_gotoBtn, "p_btn_goto"), "id_uppercase_go_to", &Self::ButtonGotoCallBack);
  Pane free = cases.Column();
  Pane plus = free.Image("sp_hero_seat_empty").Size(112, 112);
  plus.Badge(BIND(_adminRedPoint));
  free.Paragraph("hero_mine_no_manager").Small();
  Pane held = cases.Column().Spacing(2);
  held.Part(BIND(_heroIcon)).Size(112, 112);
  held.Text(BIND(_heroName)).Bold();
  held.Paragraph(BIND(_admincase5Txt)).Small().Lines(2);

  Pane figures = side.Card(BIND(_figures));
  figures.Figure("hero_mine_total", BIND(_totalValueTxt), "sp_icon_resource_beast_mine");
  figures.Figure("hero_mine_remaining", BIND(_remainValueTxt), "sp_icon_hero_mine_empty");
  side.Space();

  // A stack, so the table, the unlock page and the exhausted panel share one area. UpdateMainUI
  // shows either the table or the unlock page; the panel lies at the bottom edge, over the table.
  Pane floors = columns.Stack().Grow();
  floors.Column().Grow().List<HeroMineFloor>(BIND(_floorTableView, "p_table_floors"));
  Pane closed = floors.Column(BIND(_unlockPage)).On("sp_hero_mine_floor").Light().Grow().Centered();
  closed.Space();
  closed.Paragraph("hero_mine_unlock_tip");  // above, as a guide's finger comes over the button
  closed.Image("sp_building_hero_mine").Size(340, 260);
  closed.Button(BIND(_resetBtn, "p_btn_reset"), "id_uppercase_unlock", &Self::ButtonResetCallBack).Green();
  closed.Space();
  Pane empty =
      floors.Column(BIND(_empty)).On("sp_hero_panel").Light().Size(520, 210).At(Edge::Bottom).Centered();
  empty.Image("sp_icon_hero_mine_empty").Size(64, 64);
  empty.Text("hero_mine_exhausted");
  empty.Button(BIND(_rebuildBtn, "p_btn_rebuild"), "hero_mine_rebuild", &Self::ButtonBuildingCallBack)
      .Green();
}

// Events redraw with false, which leaves the table where the player scrolled it; only the first
// drawing asks for the top.
void HeroMineMainUIMediator::OnOpen() {
  Listen().EveryFrame(&Self::Tick);
  const auto update = [this] { UpdateMainUI(false); };
  Listen().Event(EventConstant::HERO_MINE_CHANGED, update);
  Listen().Event<HeroicEvent_HeroDatabaseChanged>(update);
  Listen().On(DBRefer::BeastAltarDatabase().OnChanged, update);  // a higher rank allows more mines
  Listen().Success<BeastMineUseSupervisorSkillParameter>([] { Toast("toast_hero_mine_skill_success"); });
  UpdateMainUI(true);
}

// What remains depends on the server's time and changes without an event, so it is redrawn every
// frame. The unlock page is left out, as ShowRemaining could bring up the exhausted panel over it.
void HeroMineMainUIMediator::Tick() {
  _floorTableView->TickAllData();
  _currency->SetText(AmountFormat::Whole(ModuleRefer::HeroMineModule().GetCurrentBeastMineRes()));
  const auto mine = ModuleRefer::HeroMineModule().GetMine(MineIndex());
  if (_mineStatus != MineStatus::Unlock && mine) {
    ShowRemaining(*mine);
  }
}

// Resets what depends on the page before choosing what to show, since the branches below only set
// their own parts. Pass true for clearTableView when another mine comes into view, so that its
// floors start from the top.
void HeroMineMainUIMediator::UpdateMainUI(bool clearTableView) {
  const HeroMineModule& mines = ModuleRefer::HeroMineModule();
  const int32_t page = mines.GetCurrentMine();
  const int64_t count = mines.GetCurrentMineCout(), max = mines.GetMineMaxCount();
  _currency->SetText(AmountFormat::Whole(mines.GetCurrentBeastMineRes()));
  _mineName->SetText(Utils::I18N("hero_mine_num", "0", page + 1));
  SetVisible(_lastBtn, page > 0);
  // Shown again here because ShowWayOn may have hidden it on another page, and the unlock page
  // doesn't call ShowWayOn.
  SetVisible(_nextBtn, true);
  SetVisible(_nextRedDot, false);
  SetVisible(_empty, false);
  // Page counts from 0, so with 2 mines opened out of 3 allowed, pages 0 and 1 show mines and page
  // 2 is the unlock page (2 <= 2 and 2 < 3). The first half covers a player without mines who may
  // open one.
  const bool isUnlockPage = (count == 0 && max > 0) || (count <= page && page < max);
  SetVisible(_unlockPage, isUnlockPage);
  SetVisible(_figures, !isUnlockPage);
  SetVisible(_floorTableView, !isUnlockPage);
  if (isUnlockPage) {
    return ShowUnlockPage();
  }
  if (const auto mine = mines.GetMine(page + 1)) {
    ShowMine(*mine, clearTableView);
    ShowWayOn();
    // Marks that another mine may be opened: with 2 opened and 3 allowed the dot shows, with 3 and
    // 3 it doesn't.
    SetVisible(_nextRedDot, count < max);
  }
}

// The status set here stops Tick from redrawing the amounts and makes a click on the manager's
// card do nothing.
void HeroMineMainUIMediator::ShowUnlockPage() {
  _mineStatus = MineStatus::Unlock;
  _adminCases->Show(AdminCase::Locked);
  SetVisible(_nextLock, true);
}

// Three outcomes: a plain button if the next page can be reached, a locked one if it can't but a
// later rank allows more mines, and no button if no rank will. The locked one stays clickable, as
// ButtonNextCallBack explains what is needed.
void HeroMineMainUIMediator::ShowWayOn() {
  const bool canGo = ModuleRefer::HeroMineModule().CanGoNext();
  const bool isEnd = !canGo && !ModuleRefer::BeastMilitaryModule().IsRaisedLater("beast_mine_num");
  SetVisible(_nextBtn, !isEnd);
  SetVisible(_nextLock, !canGo);
}

// The speed has to be summed before ShowRemaining, which compares the mine's actual speed with it.
// Only unlocked floors count, each with the base speed of its own level.
void HeroMineMainUIMediator::ShowMine(const HeroMineData& mine, bool clearTableView) {
  _usualSpeed = 0;
  for (const auto& [number, floor] : mine.floor_list) {
    if (floor.status == UnlockedFloor) {
      _usualSpeed += ModuleRefer::HeroMineModule().GetMineFloorBaseDigSpeed(number, floor.level).outputSpeed;
    }
  }
  ShowAdmin(mine);
  ShowRemaining(mine);
  ShowFloors(mine, clearTableView);
}

// A manager id of 0 or less means that nobody is assigned. Then the card shows either an empty
// seat or the reason why there is no slot, and the status is set to match, so that the click
// handler agrees with what is seen.
void HeroMineMainUIMediator::ShowAdmin(const HeroMineData& mine) {
  if (mine.manager_hero_id <= 0) {
    std::vector<int64_t> free;
    const bool hasSlot = ModuleRefer::HeroMineModule().HaveAdminCanUse(&free);
    _mineStatus = hasSlot ? MineStatus::CanAssign : MineStatus::NoAdmin;
    _adminCases->Show(hasSlot ? AdminCase::CanAssign : AdminCase::NoSlot);
    // The dot lies inside the CanAssign column. A free slot alone doesn't light it; the list
    // filled by HaveAdminCanUse must hold someone as well.
    SetVisible(_adminRedPoint, !free.empty());
    // If a later rank brings more slots, the text says so and the button leads to the ranks;
    // otherwise the limit is final and the button hides.
    const bool isRaised = ModuleRefer::BeastMilitaryModule().IsRaisedLater("mine_overseer_num");
    _adminCase2Txt->SetText(
        Utils::I18N(isRaised ? "hero_mine_slot_limit_tip" : "hero_mine_slot_limit_reached"));
    SetVisible(_gotoBtn, isRaised);
    return;
  }
  _mineStatus = MineStatus::Assigned;
  _adminCases->Show(AdminCase::Assigned);
  const auto row = DBRefer::HeroDatabase().FindCell(ModuleRefer::PlayerModule().Uid(), mine.manager_hero_id);
  if (row) {
    const auto hero = std::make_shared<HeroicItemData>(row);
    hero->SetShowLeftCornerMark(false);
    _heroIcon->FeedData(hero);
    // Must follow FeedData, which clears the icon's callback and so disables its button. The icon
    // then acts as the card around it does.
    _heroIcon->SetClickCallback(Weakly(this, &Self::ButtonSlotAdminCallBack));
    if (const auto* kind = hero->HeroConfigCell) {
      _heroName->SetText(kind->LocColorName());
      _admincase5Txt->SetText(kind->LocMineSkill());
    }
  }
}

// The remaining amount isn't stored but derived from the speed per hour and the time left: at 7200
// an hour with 90 seconds to go, 7200 / 3600 * 90 = 180. Once the finish time has passed the
// product is negative and is held at 0, which brings up the exhausted panel and a speed of 0.
void HeroMineMainUIMediator::ShowRemaining(const HeroMineData& mine) {
  const int64_t seconds = mine.gather_finish_time - ServerTime::Now();
  const double remain =
      std::max(0.0, static_cast<double>(mine.gather_speed) / 3600 * static_cast<double>(seconds));
  SetVisible(_empty, remain <= 0);
  _totalValueTxt->SetText(remain <= 0 ? HeroMineUtils::SpeedText(0)
                                      : HeroMineUtils::SpeedText(mine.gather_speed, _usualSpeed));
  // The cast drops the fraction, so the last part of a unit reads as 0 shortly before the
  // exhausted panel appears.
  _remainValueTxt->SetText(AmountFormat::Whole(static_cast<int64_t>(remain)));
}

// Lists the mine's floors from 1 up and adds at most one more row for the next floor. With 3
// floors, room for 5 in a mine and 4 allowed now, row 4 can be unlocked; with only 3 allowed now
// it is locked. A mine without floors or with all of them gets no extra row.
void HeroMineMainUIMediator::ShowFloors(const HeroMineData& mine, bool clearTableView) {
  std::vector<HeroMineFloorCellData> floors;
  for (int32_t floor = 1; floor <= std::ssize(mine.floor_list); ++floor) {
    floors.push_back({MineIndex(), floor, ModuleRefer::HeroMineModule().GetFloorData(MineIndex(), floor)});
  }
  const int64_t count = std::ssize(floors);
  if (count > 0 && count < ModuleRefer::HeroMineModule().GetMaxMineFloor()) {
    const bool canOpen = count < ModuleRefer::HeroMineModule().GetMaxFloorCout();
    floors.push_back({.mineIndex = MineIndex(),
                      .floor = static_cast<int32_t>(count) + 1,
                      .floorState = canOpen ? MineFloorState::CanUnlock : MineFloorState::Locked});
  }
  _floorTableView->SetItems(floors);
  if (clearTableView) {
    _floorTableView->MoveToTop();
  }
}

// Assigning and replacing a manager open the same window. On the unlock page a click does nothing.
void HeroMineMainUIMediator::ButtonSlotAdminCallBack() {
  if (_mineStatus == MineStatus::NoAdmin) {
    Toast("toast_hero_mine_slot_limit");
  } else if (_mineStatus == MineStatus::CanAssign || _mineStatus == MineStatus::Assigned) {
    Open<HeroMineAssignUIMediator>({.mineIndex = MineIndex()});
  }
}

void HeroMineMainUIMediator::ButtonResetCallBack() {
  RaiseEvent(SpecialButtonClickEvent(UINameConstant::HeroMineMainUIMediator, "p_btn_reset"));
  ModuleRefer::HeroMineModule().UnlockMine(_resetBtn);
}

void HeroMineMainUIMediator::ButtonLastCallBack() {
  if (ModuleRefer::HeroMineModule().GotoLast()) {
    UpdateMainUI(true);
  }
}

// Where GotoNext refuses, the reason is told. If fewer mines are opened than allowed, as on every
// unlock page, the player has to open one first; otherwise the limit itself is in the way, and the
// question offers to go to the ranks.
void HeroMineMainUIMediator::ButtonNextCallBack() {
  if (ModuleRefer::HeroMineModule().GotoNext()) {
    UpdateMainUI(true);
    // Raised after the redraw, so listeners find the new page already shown.
    RaiseEvent(SpecialButtonClickEvent(UINameConstant::HeroMineMainUIMediator, "p_btn_next"));
    return;
  }
  const HeroMineModule& mines = ModuleRefer::HeroMineModule();
  if (mines.GetCurrentMineCout() < mines.GetMineMaxCount()) {
    return Toast("toast_hero_mine_unlock_this_first");
  }
  Ask("hero_mine_unlock_requirements_title", "hero_mine_unlock_requirements_description")
      .Buttons("id_uppercase_go_to", "id_uppercase_ok")
      .OnYes(this, &Self::ButtonGotoCallBack);
}
