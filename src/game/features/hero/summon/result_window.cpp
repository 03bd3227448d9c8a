// HeroicSummonResultUIMediator: what a summon has brought, card by card. Each hero makes his entry.
#include <deque>
#include <utility>

#include "data/config/hero_recruit.h"
#include "engine/camera/camera.h"
#include "engine/time.h"
#include "framework/core/n_logger.h"
#include "framework/ui/ui_mediator_processor.h"
#include "game/base/economy_events.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/hero/hero_module.h"
#include "game/features/hero/hero_samples.h"
#include "game/features/hero/summon/extra_reward.h"
#include "game/features/hero/summon/result_card.h"
#include "game/shell/start_states.h"
#include "game/ui/notices/game_popup_module.h"
#include "game/ui/ui_component_helper.h"

using HeroicSummonDataUtils::Price;

// Shows what a summon brought, one result after another. The window picks the view for one card or
// for several, feeds it the result and ticks it every frame. A card that has turned reports to its
// view; a hero goes on from there to the window, which plays his entry and returns through
// OnContinue to the view's Continue. That turns the next card, or finishes the view of one.
// Results that arrive meanwhile wait in a queue until the present view has finished and been
// looked at long enough.
class HeroicSummonResultUIMediator;

/// What the views of one and of several results share.
class HeroicSummonResultComponent : public Part<HeroicSummonResultParameter> {
 public:
  using Self = HeroicSummonResultComponent;
  void SetMediator(HeroicSummonResultUIMediator* mediator) { _mediator = mediator; }
  // Has to be set before the view is fed: OnFeed copies it into the data of each card, so a later
  // change wouldn't reach cards that are already there.
  void SetAnimationConfig(const HeroicSummonResultAnimationConfig& config) { _animationConfig = config; }
  /// Goes on after a hero's entry.
  virtual void Continue() = 0;
  /// Seconds for which the player has had all of it before his eyes.
  float SecondsSeen() const { return _status == Status::Finish ? engine::Time::Now() - _finishTime : 0; }
  virtual void OnTick(float delta) = 0;

 protected:
  // Playing lasts from the feeding until the last card and its hero's entry are over. Only at
  // Finish does the price button show, may a new summon be ordered from here and does the time of
  // looking count.
  enum class Status { None = 0, Playing = 1, Finish = 2 };

  /// The foot of both views; gives the place in its middle.
  static Pane DescribeFoot(Pane column);
  void ShowHero(const std::shared_ptr<HeroicItemData>& hero);
  void ShowTip();
  void ShowAgain(HeroicSummonTimesType times);
  void Finish();

  Status _status = Status::None;
  Ref<HeroicSummonResultUIMediator> _mediator;
  HeroicSummonResultAnimationConfig _animationConfig;
  Ref<CostButtonComponent> _btnCost;
  Ref<HeroicSummonExtraRewardComponent> _extraRewardComponent;

 private:
  void ShowPrice();
  void SummonAgain(const Price& data, engine::RectTransform& rect);

  // Set to 0 it makes SecondsSeen return the whole of Now(): 600 seconds into the game that is
  // 600, so the next result needs no further wait.
  float _finishTime = 0;
  HeroicSummonExtraRewardData _extraData;
  HeroicSummonTimesType _times = HeroicSummonTimesType::Once;
};

class HeroicSummonResultOneComponent : public HeroicSummonResultComponent {
 public:
  using Self = HeroicSummonResultOneComponent;
  static void Describe(WindowDescription<Self>& part);

  void Continue() override { Finish(); }
  void OnTick(float) override { _resultItem->OnTick(); }

 private:
  void OnFeed(const HeroicSummonResultParameter& summon) override;
  void OnAnimationEnd(const HeroicSummonResultItemData& item);

  Ref<HeroicSummonResultCell> _resultItem;
};

class HeroicSummonResultTenComponent : public HeroicSummonResultComponent {
 public:
  using Self = HeroicSummonResultTenComponent;
  static void Describe(WindowDescription<Self>& part);

  void Continue() override { Play(); }
  void OnTick(float) override { _tableView->TickAllData(); }
  void OnLateFrame() override;

 private:
  void OnFeed(const HeroicSummonResultParameter& summon) override;
  void Play();
  void OnAnimationEnd(const HeroicSummonResultItemData& item);
  void OnPlayTrail(engine::Vector3 position);
  void OnPlayTrailEnd();
  void OnClick_btn_skip();

  Ref<TableView> _tableView;
  Ref<engine::Button> _btnSkip;
  // The table is given these same objects, and OnLateFrame looks up the cells by them. A gain that
  // no card could be made from has no entry here.
  std::vector<std::shared_ptr<HeroicSummonResultCellData>> _itemDatas;
  int _currentIndex = 0;  // the card that turns next
};

class HeroicSummonResultUIMediator : public Window<HeroicSummonResultParameter>, public IHeroPreviewPlay {
 public:
  using Self = HeroicSummonResultUIMediator;
  static void Describe(WindowDescription<Self>& window);

  void ShowHero(const std::shared_ptr<HeroicItemData>& hero);
  void OnContinue(const std::shared_ptr<BaseHeroicItemData>& hero) override;
  void PlayTrailAnimation(engine::Vector3 position);
  void StopTrailAnimation() { SetVisible(_trailEffect, false); }
  /// The player knows who has come.
  void NoteSeen() const;

 private:
  void OnOpen(const HeroicSummonResultParameter& given) override;
  void OnClose() override;
  void UpdateUI(const HeroicSummonResultParameter& summon);
  void OnSummonCallback(const HeroicSummonEvent_Summon& event);
  void OnTick(float delta);
  void ShowExits(bool isShown);
  void SetCamera(float z, float far);
  void ResetCamera() { SetCamera(_cameraZ, _cameraFar); }

  Ref<HeroicSummonResultOneComponent> _summon1;
  Ref<HeroicSummonResultTenComponent> _summon10;
  Ref<HeroPreviewPlayComponent> _summonHero;
  Ref<engine::RectTransform> _trailEffect;
  Ref<HeroicSummonResultComponent> _resultComponent;  // the one of the two that is in use
  HeroicSummonResultAnimationConfig _animationConfig;
  std::deque<HeroicSummonResultParameter> _next;  // summoned meanwhile
  // Kept so that OnClose can stop a light that is still on its way.
  engine::Tween _trail;
  // The camera of all windows, as it was before a hero's entry.
  float _cameraZ = 0;
  float _cameraFar = 0;
  // Tells OnClose whether there is anything to put back. Without an entry the two values above are
  // still 0, and resetting would write those zeros into the camera.
  bool _isCameraMoved = false;
};

REGISTER_PART(HeroicSummonResultOneComponent);
REGISTER_PART(HeroicSummonResultTenComponent);
REGISTER_WINDOW(HeroicSummonResultUIMediator);

/// Whoever clicks on after SUMMON, SKIP or the CONTINUE of a hero's entry means to pay for no more cards: the
/// price lies where none of them was, and everything keeps its place when something else comes or goes.
Pane HeroicSummonResultComponent::DescribeFoot(Pane column) {
  // The three places have fixed widths, 220 + 180 + 420 and two gaps of 24, so 868 in all. The
  // middle one is there even in the view that puts no button into it.
  Pane foot = column.Row().Centered().Spacing(24);
  foot.Column().Size(220, 76).Part(BIND(_btnCost, "p_comp_again"));
  Pane middle = foot.Column().Size(180, 64);
  foot.Column().Size(420, 84).Part(BIND(_extraRewardComponent)).Size(420, 84);
  return middle;
}

// The view stands still from here on: it is the window that calls Continue once the entry is over.
void HeroicSummonResultComponent::ShowHero(const std::shared_ptr<HeroicItemData>& hero) {
  if (_mediator && hero) {
    _mediator->ShowHero(hero);
  }
}

// HasExtraReward also guards the front() below, which needs a list that isn't empty.
void HeroicSummonResultComponent::ShowTip() {
  const auto& pool = Item().Item;
  SetVisible(_extraRewardComponent, pool && pool->HasExtraReward());
  if (!pool || !pool->HasExtraReward()) {
    return;
  }
  // No bonus this time, so the tip names the next one and how many summons are left. Assigning the
  // whole struct also clears a showCollect that an earlier result has left behind.
  if (Item().Result->ten_times_reward.empty()) {
    const auto& [item, count] = pool->ConfigCell.TenTimesGetItem.front();
    _extraData = {.times = Item().Result->next_reward_times, .itemId = item, .count = count};
  }
  // The first entry with a real id and a positive count wins, and the rest are passed over: of 0 x
  // 5, 12 x 0 and 7 x 3, it is 7 x 3 that shows.
  for (const auto& [item, count] : Item().Result->ten_times_reward) {
    if (item >= 1 && count > 0) {
      _extraData.itemId = item;
      _extraData.count = count;
      _extraData.showCollect = true;
      break;
    }
  }
  _extraRewardComponent->Feed(_extraData);
}

// The times must be stored first, because ShowPrice reads them, now and again whenever the
// player's goods change. While cards are turning the button stays hidden; Finish calls ShowPrice
// once more to bring it out.
void HeroicSummonResultComponent::ShowAgain(HeroicSummonTimesType times) {
  _times = times;
  ShowPrice();
  Listen().Event<GoodsChangedEvent>(&HeroicSummonResultComponent::ShowPrice);
}

void HeroicSummonResultComponent::ShowPrice() {
  const auto price = HeroicSummonDataUtils::CreateSummonCostData(
      Item().Item, _times, true,
      Weakly<const Price&, engine::RectTransform&>(this, &HeroicSummonResultComponent::SummonAgain));
  // Whoever taps to get on with the cards doesn't mean to pay for more of them.
  SetVisible(_btnCost, price != nullptr && _status == Status::Finish);
  // Fed even while the button is hidden, so it has its content when Finish shows it.
  if (price) {
    _btnCost->FeedData(price);
  }
}

void HeroicSummonResultComponent::SummonAgain(const Price& data, engine::RectTransform& rect) {
  if (_status == Status::Finish) {
    HeroicSummonDataUtils::Summon(data, rect, _times == HeroicSummonTimesType::TenTimes);
    _finishTime = 0;  // he has seen enough: a button that waits with the new cards would be paid twice
  }
}

// The status has to change before ShowPrice, which shows the button only at Finish. Both ways of
// ending, the last card and SKIP, come through here.
void HeroicSummonResultComponent::Finish() {
  _status = Status::Finish;
  _finishTime = engine::Time::Now();
  ShowPrice();
  _extraRewardComponent->ShowCollect();
  if (_mediator) {
    _mediator->NoteSeen();
  }
}

void HeroicSummonResultOneComponent::Describe(WindowDescription<Self>& part) {
  Pane column = part.Column().Grow().Centered();
  column.Space();
  column.Part(BIND(_resultItem, "p_card")).Size(172, 216);
  column.Space();
  DescribeFoot(column);
}

// The window uses this view for exactly one gain. The error branch is therefore reached when that
// gain can't be made into a card, for instance because the tables don't know its item.
void HeroicSummonResultOneComponent::OnFeed(const HeroicSummonResultParameter& summon) {
  const auto& gains = summon.Result->gain_items;
  const auto item = gains.empty() ? nullptr : HeroicSummonDataUtils::CreateSummonItemData(gains.front());
  SetVisible(_resultItem, item != nullptr);
  if (item) {
    _resultItem->Feed(HeroicSummonResultCellData{
        .data = item,
        .onAnimationEnd = Weakly<const HeroicSummonResultItemData&>(this, &Self::OnAnimationEnd),
        .animationConfig = _animationConfig});
    // Set before the card plays, so that a Finish reached from within Play wouldn't be
    // overwritten.
    _status = Status::Playing;
    _resultItem->Play();
  } else {
    NLogger::Error("gain_items IsNullOrEmpty");
    // There is no card whose end could lead to Finish, so the status is set here; otherwise the
    // price would stay hidden and the queue would never move on.
    _status = Status::Finish;
  }
  ShowTip();
  ShowAgain(HeroicSummonTimesType::Once);
}

// A hero gets his entry here whatever playHero says; only the view of several cards asks for that
// setting.
void HeroicSummonResultOneComponent::OnAnimationEnd(const HeroicSummonResultItemData& item) {
  if (item.type == HeroicSummonResultItemType::Hero) {
    ShowHero(item.heroData);
  } else {
    Finish();
  }
}

void HeroicSummonResultTenComponent::Describe(WindowDescription<Self>& part) {
  Pane column = part.Column().Grow().Centered();
  column.List<HeroicSummonResultCell>(BIND(_tableView, "p_table_cards"), 5).On("sp_hero_panel");
  // SKIP takes the middle of the foot, away from the price on the left.
  DescribeFoot(column)
      .Button(BIND(_btnSkip, "p_btn_skip"), "id_uppercase_skip", &Self::OnClick_btn_skip)
      .Size(180, 64);
}

void HeroicSummonResultTenComponent::OnFeed(const HeroicSummonResultParameter& summon) {
  _itemDatas.clear();
  int32_t index = 0;
  for (const auto& gain : summon.Result->gain_items) {
    // Counts the gains and not the cards: if the second of three can't be shown, the two cards
    // carry 1 and 3. _currentIndex, in contrast, is a position in _itemDatas.
    ++index;
    if (const auto item = HeroicSummonDataUtils::CreateSummonItemData(gain)) {
      _itemDatas.push_back(std::make_shared<HeroicSummonResultCellData>(HeroicSummonResultCellData{
          .data = item,
          .onAnimationEnd = Weakly<const HeroicSummonResultItemData&>(this, &Self::OnAnimationEnd),
          .onPlayTrailAnimation = Weakly<engine::Vector3>(this, &Self::OnPlayTrail),
          .onPlayTrailAnimationEnd = Weakly<>(this, &Self::OnPlayTrailEnd),
          .animationConfig = _animationConfig,
          .index = index}));
    }
  }
  if (summon.Result->gain_items.empty()) {
    NLogger::Error("gain_items IsNullOrEmpty");
  } else {
    _tableView->clear();
    // Index 0 together with Playing is what OnLateFrame waits for. The first card isn't played
    // here, since the table may not have made its cells yet.
    _currentIndex = 0;
    _status = Status::Playing;
    _tableView->SetDataList(_itemDatas);
  }
  SetVisible(_btnSkip, true);
  ShowTip();
  ShowAgain(HeroicSummonTimesType::TenTimes);
}

/// The cards begin to turn once the table has a cell for each of them.
void HeroicSummonResultTenComponent::OnLateFrame() {
  // Play raises _currentIndex to 1 at once, so this starts the row a single time for each result.
  // With no cards at all, all_of is true, and Play goes straight to Finish.
  if (_status == Status::Playing && _currentIndex == 0 &&
      std::ranges::all_of(_itemDatas, [&](const auto& data) {
        return _tableView->GetCell<HeroicSummonResultCell>(DataObject(data)) != nullptr;
      })) {
    Play();
  }
}

// Turns one card; its end calls this again, directly or after the hero's entry. With ten cards the
// eleventh call finds 10 >= 10 and finishes. The first check stops a call that still comes in
// after SKIP.
void HeroicSummonResultTenComponent::Play() {
  if (_status == Status::Finish) {
    return;
  }
  if (_currentIndex >= static_cast<int>(_itemDatas.size())) {
    SetVisible(_btnSkip, false);
    return Finish();
  }
  // Raised before the card plays, so that a card which ended at once would lead to the next one
  // and not to itself.
  const int index = _currentIndex++;
  if (auto* card = _tableView->GetCell<HeroicSummonResultCell>(index)) {
    card->Play();
  } else {
    NLogger::Error("can't find cell for index:{0}", index);
  }
}

// For a hero with an entry the next card waits until the window calls Continue.
void HeroicSummonResultTenComponent::OnAnimationEnd(const HeroicSummonResultItemData& item) {
  if (item.type == HeroicSummonResultItemType::Hero && _animationConfig.playHero) {
    ShowHero(item.heroData);
  } else {
    Play();
  }
}

void HeroicSummonResultTenComponent::OnPlayTrail(engine::Vector3 position) {
  if (_mediator) {
    _mediator->PlayTrailAnimation(position);
  }
}

void HeroicSummonResultTenComponent::OnPlayTrailEnd() {
  if (_mediator) {
    _mediator->StopTrailAnimation();
  }
}

void HeroicSummonResultTenComponent::OnClick_btn_skip() {
  if (_status == Status::Finish) {
    return;
  }
  // Cards that have already turned are included. As PlayNoAnim doesn't report an end, none of this
  // calls Play, and Finish has to be called below.
  for (int index = 0; index < static_cast<int>(_itemDatas.size()); ++index) {
    if (auto* card = _tableView->GetCell<HeroicSummonResultCell>(index)) {
      card->PlayNoAnim();
    }
  }
  SetVisible(_btnSkip, false);
  Finish();
  // The card that sent the light was cut short and won't announce its end, so the light is put out
  // here.
  OnPlayTrailEnd();
}

void HeroicSummonResultUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("id_uppercase_hero_summon").Sample(&HeroSamples::TenSummons);
  Pane layers = window.Stack().Light().Grow();
  Pane cards = layers.Stack().On("sp_hero_reveal_back").Grow();
  cards.Part(BIND(_summon1)).Grow();
  cards.Part(BIND(_summon10)).Grow();
  layers.Slot(BIND(_trailEffect)).At(Edge::Middle, {0, 0});
  layers.Part(BIND(_summonHero)).Grow();
}

void HeroicSummonResultUIMediator::OnOpen(const HeroicSummonResultParameter& given) {
  UIComponentHelper::Create("vfx_p_summon_trail", *_trailEffect, true);
  StopTrailAnimation();
  // Must come before the listening to frames: it sets _resultComponent, which OnTick uses without
  // a check.
  UpdateUI(given);
  Listen().Event<HeroicSummonEvent_Summon>(&Self::OnSummonCallback);
  Listen().EveryFrame(&Self::OnTick);
}

void HeroicSummonResultUIMediator::OnClose() {
  _trail.Stop();
  _summonHero->Release();
  if (_isCameraMoved) {
    ResetCamera();
    _isCameraMoved = false;
  }
  // Whoever is thrown out before all cards have turned sees them at his next login.
  const StateMachine& states = GameFacade::Instance().GameStateMachine();
  // Has to stay ahead of the exchange below. NoteSeen does nothing while results are waiting; with
  // the queue emptied first, it would mark those as seen too.
  if (states.CurrentState() && !states.IsIn<ExitState>()) {
    NoteSeen();
  }
  // Each waiting result becomes a popup of this same window, so closing early loses none of them.
  for (const HeroicSummonResultParameter& unseen : std::exchange(_next, {})) {
    ModuleRefer::GamePopupModule().ShowGamePopup(UINameConstant::HeroicSummonResultUIMediator,
                                                 AsParameter(unseen));
  }
}

// Finishing a view notes nothing as long as another result waits behind it; the last one in the
// queue does it for all.
void HeroicSummonResultUIMediator::NoteSeen() const {
  if (_next.empty()) {
    ModuleRefer::HeroModule().NoteSummonSeen();
  }
}

void HeroicSummonResultUIMediator::UpdateUI(const HeroicSummonResultParameter& summon) {
  _summonHero->SetMediator(this);
  _summonHero->SetAnimationConfig(_animationConfig);
  SetVisible(_summonHero, false);
  // Anything but exactly one gain, an empty list too, goes to the view of several cards.
  const bool isOne = summon.Result->gain_items.size() == 1;
  for (HeroicSummonResultComponent* view :
       std::initializer_list<HeroicSummonResultComponent*>{_summon1.Get(), _summon10.Get()}) {
    view->SetMediator(this);
    view->SetAnimationConfig(_animationConfig);
    // For one gain _summon1 gives true == true and is used, while _summon10 gives false == true
    // and is hidden; for ten gains it is the other way round.
    const bool isUsed = (view == _summon1.Get()) == isOne;
    SetVisible(view->Object(), isUsed);
    if (isUsed) {
      _resultComponent = view;
    }
  }
  // Last, because feeding already uses the mediator and the configuration and may start a card.
  _resultComponent->Feed(summon);
}

void HeroicSummonResultUIMediator::OnSummonCallback(const HeroicSummonEvent_Summon& event) {
  // An event without a result brings nothing to show and is dropped.
  if (event.Result) {
    _next.push_back({.Result = event.Result, .Item = event.Item});
  }
}

/// Who has come first is seen first: two summons may have been ordered one right after the other.
void HeroicSummonResultUIMediator::OnTick(float delta) {
  constexpr float SecondsToLook = 1.5f;
  _resultComponent->OnTick(delta);
  // A view that is still turning its cards reports 0 seconds, so it is never replaced halfway.
  if (!_next.empty() && _resultComponent->SecondsSeen() >= SecondsToLook) {
    // Taken out of the queue before it is shown: NoteSeen must find the queue empty when the last
    // result finishes, and a reference to the front wouldn't survive the pop.
    const HeroicSummonResultParameter next = std::move(_next.front());
    _next.pop_front();
    UpdateUI(next);
  }
}

void HeroicSummonResultUIMediator::ShowHero(const std::shared_ptr<HeroicItemData>& hero) {
  constexpr float entryZ = -100, entryFar = 300;  // the windows stay in view
  // Back and close are gone during the entry; OnContinue brings them back.
  ShowExits(false);
  SetVisible(_summonHero, true);
  _summonHero->FeedData(hero);
  SetCamera(entryZ, entryFar);
  _isCameraMoved = true;
}

// The hero isn't needed: the view knows by itself which card comes next.
void HeroicSummonResultUIMediator::OnContinue(const std::shared_ptr<BaseHeroicItemData>&) {
  SetVisible(_summonHero, false);
  ShowExits(true);
  _resultComponent->Continue();
  ResetCamera();
  _isCameraMoved = false;
}

void HeroicSummonResultUIMediator::ShowExits(bool isShown) {
  using Processor = DefaultUIMediatorProcessor;
  for (const char* button : {Processor::BACK_BUTTON_NAME, Processor::CLOSE_BUTTON_FULL_SCREEN_NAME}) {
    // A button that this window doesn't have is simply passed over.
    if (auto* place = GetTransformWithUniqueName(button)) {
      SetVisible(place->Object(), isShown);
    }
  }
}

/// Remembers how the camera was, so a second call with what it remembers undoes the first one.
void HeroicSummonResultUIMediator::SetCamera(float z, float far) {
  if (const Ref<engine::Camera> camera = UIManager::Instance().UICamera()) {
    const engine::Vector3 place = camera->Place().LocalPosition();
    // From z -50 and far 100, an entry stores those two and sets -100 and 300. ResetCamera passes
    // -50 and 100 by value, so they arrive although the fields are overwritten here with -100 and
    // 300. Another reset would bring the entry's camera back, so the calls must alternate.
    _cameraZ = place.z;
    _cameraFar = std::exchange(camera->farDistance, far);
    camera->Place().SetLocalPosition({place.x, place.y, z});
  }
}

void HeroicSummonResultUIMediator::PlayTrailAnimation(engine::Vector3 position) {
  // Placed before it is shown, so it doesn't flash up where the last light ended. From the card it
  // flies to the window's own position within waitTrailDuration.
  _trailEffect->SetPosition(position);
  SetVisible(_trailEffect, true);
  _trail = engine::TweenPosition(*_trailEffect, Place().Position(), _animationConfig.waitTrailDuration);
}
