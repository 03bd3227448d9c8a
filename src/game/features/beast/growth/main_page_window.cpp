// BeastMainPageUIMediator: a card for every beast, and the level that they share.
#include "data/db/package.h"
#include "game/base/city_events.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/beast/beast_links.h"
#include "game/features/beast/beast_lookups.h"
#include "game/features/beast/beast_module.h"
#include "game/features/beast/growth/beast_level_bar.h"
#include "game/features/beast/parameters.h"
#include "game/features/beast/parts/beast_skill_widgets.h"
#include "game/features/guidance/guide/guide_module.h"
#include "game/features/hud/jobs/job_module.h"
#include "game/ui/kit.h"
#include "game/ui/notices/game_popup_module.h"

// Shows the beasts as a row of cards together with the level that they share, and lets the player
// summon one or open its details. The window sorts the config rows and hands them to the list,
// which feeds them to cards; a card looks up the player's own row each time and derives its state
// from it. Changes to the beasts, the altar or the bag sort and feed the list again. A summon
// request does not depend on its card, since the answer may come after the list has been sorted
// anew.
class BeastCardComponent : public ListCell<BeastConfigCell> {
 public:
  using Self = BeastCardComponent;
  static void Describe(WindowDescription<Self>& cell);

 private:
  enum class State { Owned, Summonable, Unlocking, Locked };
  static constexpr int32_t HiddenByClouds = 2;  // an UnlockState

  const BeastConfigCell& StaticBeast() const { return Item(); }
  /// The player's own row; null until the beast can be summoned.
  BeastPointer DynamicBeast() const { return Beasts::Own(StaticBeast().InternalId); }

  void OnFeed(const BeastConfigCell& beast) override;
  State StateOf(const BeastPointer& own) const;
  void ShowPortrait(State state, bool hasRow);
  void ShowGrowth(const BeastDatabaseCell& own);
  void OnTick() override;
  void OnCardClick();
  void OnSummonClick();
  /// The ceremony closes all popups: whoever has gone on to something else sees it once he is free.
  static void OnSummonBeastResult(const BeastConfigCell& beast) {
    if (GamePopupModule::IsFreeIn(UINameConstant::BeastMainPageUIMediator)) {
      Open<BeastSummonUIMediator>({.staticBeast = &beast});
    } else {
      ModuleRefer::GamePopupModule().ShowGamePopup(UINameConstant::BeastSummonUIMediator,
                                                   AsParameter(BeastSummonParameter{.staticBeast = &beast}));
    }
  }

  Ref<engine::Button> _cardButton;
  Ref<engine::Image> _portrait;
  Ref<engine::Image> _tierBackground;
  Ref<engine::Text> _tier;
  Ref<engine::SceneObject> _rootStar;
  Ref<engine::Text> _star;
  Ref<engine::Image> _beastTypeIcon;
  Ref<engine::Text> _name;
  Ref<BeastSkillContainerComponent> _skillContainer;
  Ref<StateSwitch> _states;
  Ref<engine::Text> _combatPower;
  Ref<engine::Text> _economyPower;
  Ref<engine::Button> _summonButton;
  Ref<engine::Slider> _unlockingSlider;
  Ref<engine::Text> _unlockingTime;
  Ref<engine::Text> _unlockHintText;
  Ref<engine::SceneObject> _redDot;
};

REGISTER_PART(BeastCardComponent);

void BeastCardComponent::Describe(WindowDescription<Self>& cell) {
  Pane card =
      cell.Size(262, 480).Card(BIND(_cardButton, "p_btn_card")).OnClick(&Self::OnCardClick).Centered();
  Pane stage = card.Stage().Size(0, 240).Light().Bold();
  stage.Image(BIND(_portrait));
  stage.Image(BIND(_tierBackground)).Size(52, 52).At(Edge::TopLeft).Caption(BIND(_tier));
  stage.Image(BIND(_rootStar), "sp_icon_beast_star_class")
      .Size(52, 52)
      .At(Edge::TopRight)
      .Caption(BIND(_star));
  stage.Image(BIND(_beastTypeIcon)).Size(40, 40).At(Edge::BottomLeft);
  card.Heading(BIND(_name));
  card.Part(BIND(_skillContainer));

  // The panes stand in the order of State, from Owned to Locked, because Show picks one by that
  // value.
  Pane states = card.States(BIND(_states)).Grow();
  Pane powers = states.Column().Small().AlignLeft().Spacing(0);
  powers.Figure("beast_battle_power", BIND(_combatPower), "sp_icon_power");
  powers.Figure("beast_economic_power", BIND(_economyPower), "sp_icon_resource_gold");
  states.Column()
      .Button(BIND(_summonButton, "p_btn_summon"), "id_uppercase_summon", &Self::OnSummonClick)
      .Green();
  Pane unlocking = states.Column();
  unlocking.Text("beast_tutorial_unlocking_status").Small();
  unlocking.Bar(BIND(_unlockingSlider)).Caption(BIND(_unlockingTime));
  Pane locked = states.Row();
  locked.Image("sp_icon_lock").Size(36, 36);
  locked.Paragraph(BIND(_unlockHintText)).Small().Lines(3);
  card.Badge(BIND(_redDot));
}

// A row alone does not mean ownership: while is_unlock is 0 the beast waits to be summoned.
// Without a row, only the module can tell a running unlock from a locked beast.
auto BeastCardComponent::StateOf(const BeastPointer& own) const -> State {
  if (own) {
    return own->is_unlock != 0 ? State::Owned : State::Summonable;
  }
  return ModuleRefer::BeastModule().IsBeastUnlocking(StaticBeast().InternalId) ? State::Unlocking
                                                                               : State::Locked;
}

// A card is fed again with other beasts as the list changes, so what depends on the beast has to
// be set or hidden on each call.
void BeastCardComponent::OnFeed(const BeastConfigCell& beast) {
  const BeastPointer own = DynamicBeast();
  const State state = StateOf(own);
  _states->Show(state);
  ShowPortrait(state, own != nullptr);
  _name->SetText(beast.LocName());
  _unlockHintText->SetText(Utils::I18N(beast.UnlockDescription));
  _skillContainer->SetData(Beasts::PlayerUid(), beast.InternalId);
  _combatPower->SetText(Beasts::PowerText(beast.InternalId));
  const auto* type = beast.StudyType2Cell();
  ShowOrHideSprite(_beastTypeIcon, type ? type->Icon2 : "");

  // A beast without a row is shown at rank 1.
  const int32_t rank = own ? own->rank : 1;
  _tier->SetText(std::to_string(rank));
  ShowSprite(_tierBackground, ModuleRefer::BeastModule().GetBeastRankBgPath(rank));
  SetVisible(_rootStar, own != nullptr);
  // Only an owned beast gets the dot. A star upgrade is enough by itself, while forging and
  // raising the rank count only once equipment is open.
  SetVisible(_redDot, state == State::Owned &&
                          (own->CanUpgradeStar() ||
                           (Beasts::IsEquipmentOpen() && (own->CanAnyForge() || own->CanUpgradeRank()))));
  // Runs for a summonable beast too, as it has a row. Without one, the star text stays as it was
  // under its hidden root.
  if (own) {
    ShowGrowth(*own);
  } else if (state == State::Unlocking) {
    // Fills the bar at once, without waiting for the first frame.
    OnTick();
    Listen().EveryFrame(&Self::OnTick);
  }
}

void BeastCardComponent::ShowPortrait(State state, bool hasRow) {
  // Clouds cover a beast only while it has no row. The cloud picture keeps its colours; any other
  // portrait is grey until the beast is owned.
  const bool isHidden = !hasRow && StaticBeast().UnlockState == HiddenByClouds;
  ShowSprite(_portrait, isHidden ? "sp_card_hero_cloud" : StaticBeast().ImageBig);
  SetGray(_portrait, state != State::Owned && !isHidden);
}

void BeastCardComponent::ShowGrowth(const BeastDatabaseCell& own) {
  const BeastModule& beasts = ModuleRefer::BeastModule();
  // The text is the row's EvolveTime, not the star number itself, and stays empty when the star
  // has no row.
  const BeastStarConfigCell* star = Beasts::StarRow(own.i_beast, own.star);
  _star->SetText(star ? AmountFormat::Whole(star->EvolveTime) : "");
  _economyPower->SetText(AmountFormat::Whole(beasts.CalculateEconomicPower(own.uid, Beasts::IdOf(own))));
}

void BeastCardComponent::OnTick() {
  const auto job = ModuleRefer::JobModule().GetUserJob(ModuleRefer::BeastModule().GetFirstBeastJobId());
  // Once the job is gone or finished, the bar keeps its last values until a change of the data
  // feeds the card again.
  if (job && !job->IsFinished()) {
    _unlockingSlider->SetValue(job->PastPercent());
    _unlockingTime->SetText(Utils::FormatSimpleTime(job->LeftTime()));
  }
}

void BeastCardComponent::OnCardClick() {
  const BeastPointer own = DynamicBeast();
  if (!own) {
    // Returns before the event at the end, so a card without a row raises none.
    return Toast(Utils::I18N(StaticBeast().UnlockTip));
  }
  if (own->is_unlock != 0) {
    Open<BeastDetailUIMediator>({.Uid = own->uid, .BeastInternalId = StaticBeast().InternalId});
  } else {
    OnSummonClick();
  }
  RaiseEvent(SpecialButtonClickEvent("BeastMainPageUIMediator", ""));
}

void BeastCardComponent::OnSummonClick() {
  // The answer sorts the list anew, so this card may show another beast by then. The player may have left.
  BeastModule& beasts = ModuleRefer::BeastModule();
  // Without a request there is no answer to wait for. The handler is tied to the module and holds
  // the config row, so it needs neither this card nor the window.
  if (const auto request = beasts.Unlock(StaticBeast().InternalId, _cardButton)) {
    request->Then(&beasts, [beast = &StaticBeast()] { OnSummonBeastResult(*beast); });
  }
}

class BeastMainPageUIMediator : public Window<> {
 public:
  using Self = BeastMainPageUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void OnBeastAltarChagned();
  void SortList();
  void UpdateBeastLevel();
  void FocusHint();
  void OnEatDrug() { BeastLinks::OpenLevelUp(*this); }

  Ref<TableView> _scrollView;
  Ref<BeastLevelBar> _levelBar;
  Ref<engine::Button> _eatDrug;
  // In the order shown: FocusHint uses a position in it as the position in the list view.
  std::vector<BeastConfigCell*> _beastCardList;
};

REGISTER_WINDOW(BeastMainPageUIMediator);

void BeastMainPageUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("id_uppercase_beasts");
  window.List<BeastCardComponent>(BIND(_scrollView)).Sideways();
  Pane level = window.CardRow();
  level.Part(BIND(_levelBar)).Share(1);
  level.Button(BIND(_eatDrug, "p_btn_level_up"), "id_uppercase_level_up", &Self::OnEatDrug).Green();
}

void BeastMainPageUIMediator::OnOpen() {
  SortList();
  UpdateBeastLevel();
  Listen().On(DBRefer::BeastDatabase().OnBatchChanged, &Self::SortList);
  Listen().On(DBRefer::BeastAltarDatabase().OnBatchChanged, &Self::OnBeastAltarChagned);
  Listen().On(DBRefer::PackageDatabase().OnBatchChanged, &Self::SortList);  // materials decide the red points
  // Runs later rather than at once, to give the list a chance to make its cells.
  Listen().After(0, &Self::FocusHint);
}

void BeastMainPageUIMediator::OnBeastAltarChagned() {
  UpdateBeastLevel();
  SortList();
}

/// Those that the player owns come first.
void BeastMainPageUIMediator::SortList() {
  _beastCardList = ConfigRefer::BeastConfig().All([](const BeastConfigCell&) { return true; });
  // false sorts before true, so an owned beast with Priority 5 stands before one not owned with
  // Priority 1. Within each group the lower Priority comes first, and equal ones keep the order in
  // which the config gave them.
  std::ranges::stable_sort(_beastCardList, {}, [](const BeastConfigCell* beast) {
    return std::pair(!DBRefer::BeastDatabase().IsUserOwnBeast(beast->InternalId), beast->Priority);
  });
  _scrollView->SetItems(_beastCardList);
}

void BeastMainPageUIMediator::UpdateBeastLevel() {
  // Without an altar the bar and the button stay as they are.
  if (const auto altar = Beasts::OwnAltar()) {
    _levelBar->UpdateBeastLevel(*altar);
    SetVisible(_eatDrug, !ModuleRefer::BeastModule().ReachedMaxConfigLevel());
  }
}

void BeastMainPageUIMediator::FocusHint() {
  GuideModule& guide = ModuleRefer::GuideModule();
  // Looked up on each attempt, since the list may have been sorted anew between two of them.
  const auto advised = std::ranges::find(_beastCardList, guide.TargetType, &BeastConfigCell::Id);
  if (advised == _beastCardList.end()) {
    return;
  }
  const DataObject& item = _scrollView->getChild(static_cast<int>(advised - _beastCardList.begin()));
  _scrollView->FocusOnData(item);
  if (const auto* card = _scrollView->GetCell<BeastCardComponent>(item)) {
    // The guide gets the card's own object, which exists only once the cell has been made.
    guide.CacheTarget = &card->Object();
  } else {
    Listen().After(0, &Self::FocusHint);  // the list makes its cells as they come into view
  }
}
