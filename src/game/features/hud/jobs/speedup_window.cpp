// SpeedupUIMediator: shortens a running job with the items that fit it, and with no more of them than it
// takes.
#include <cmath>

#include "data/config/items.h"
#include "data/db/package.h"
#include "data/db/user_job.h"
#include "engine/animation/tween.h"
#include "game/base/common_constant.h"
#include "game/base/economy_events.h"
#include "game/base/job_constant.h"
#include "game/base/job_events.h"
#include "game/base/module_refer.h"
#include "game/base/ui_name_constant.h"
#include "game/features/alliance/parameters.h"
#include "game/features/city/window_parameters.h"
#include "game/features/hud/jobs/job_module.h"
#include "game/features/player/player_module.h"
#include "game/ui/base_icon.h"
#include "game/ui/base_slider_component.h"
#include "game/ui/do_when_free.h"
#include "game/ui/kit.h"
#include "game/ui/recent_change.h"
#include "net/requests/item.h"

// Lets a player shorten one job with items, and keeps choice and amount fitting while job and
// stock change. UpdateItems builds the entries, UpdateView shows them and selects one, and
// OnSelected settles the amount before the slider follows. Changes to goods come in through
// OnGoodsChanged, time through Tick, and answers to the window's requests through OnUsed. Entries
// are made anew at each rebuild, so a choice is carried over by its config cell and not by its
// entry. OnUse goes through Use, which checks need and stock again just before sending.
struct SpeedupItemData : std::enable_shared_from_this<SpeedupItemData> {
  const ItemlistConfigCell* itemConfig = nullptr;
  bool selected = false;
  // Called by the cell with the entry itself, which is why entries must be able to hand out a
  // shared_ptr to themselves.
  Delegate<void(const std::shared_ptr<SpeedupItemData>&)> onSelectAction;

  int64_t GetRealtimeItemAmount() const {
    return DBRefer::PackageDatabase().GetUserItemCount(itemConfig->InternalId);
  }
};

class SpeedupItemCell : public ListCell<SpeedupItemData> {
 public:
  using Self = SpeedupItemCell;
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnFeed(const SpeedupItemData& item) override;
  void OnItemClick();

  Ref<engine::SceneObject> _selectedUI;
  Ref<BaseIcon> _baseIcon;
  Ref<engine::Text> _iconName;
  Ref<engine::SceneObject> _allianceSpeed;
  Ref<engine::SceneObject> _allianceSpeedPlus;
};

class SpeedupUIMediator : public Window<SpeedupParameter> {
 public:
  using Self = SpeedupUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  using ItemData = std::shared_ptr<SpeedupItemData>;

  void OnOpen(const SpeedupParameter& given) override;
  void Tick();
  // Closes by way of a delayed call, not inside the tick, event or opening that found the job
  // over.
  void CloseSoon() {
    engine::DelayedCall(this, 0, [this] { CloseSelf(); });
  }

  void UpdateItems();
  void OnGoodsChanged();
  /// The first item that the player has: the alliance's one is listed without any, too.
  size_t FirstOwned() const;
  /// The nearest item up to this one that still helps, or else the first that the player has.
  size_t NearestTo(const ItemlistConfigCell* item) const;
  /// After a change that may have used up the former one.
  void ChooseAfter(const ItemlistConfigCell* former, size_t selection);
  void UpdateView(size_t selection);
  void OnSelected(const ItemData& item);
  /// By the player, who knows what he uses next.
  void OnChosen(const ItemData& item);
  /// As many of the chosen item as the job takes.
  void ChooseAmount();
  void SetupSlider();
  void OnSliderChanged(int64_t amount);
  void UpdateTotalTime();
  void UpdateProgress();

  float FreeTime() const;
  /// The seconds that items still have to cover.
  float NeededTime() const;
  // Without mustSelect, 0 means that the item doesn't help any more; with it, 0 means that the
  // player has none.
  int64_t GetMaxUseAmount(const ItemData& item, bool mustSelect) const;
  void OnUse();
  /// Those before may have shortened the job: then it takes fewer, or the rest costs nothing.
  void Use(const ItemData& item, int64_t amount);
  void OnUsed(int32_t itemId);

  Ref<engine::Slider> _timeSlider;
  Ref<engine::Text> _countdownText;
  Ref<engine::Text> _useHintText;
  Ref<engine::SceneObject> _arrowRoot;
  Ref<TableView> _table;
  Ref<engine::SceneObject> _sliderZone;
  Ref<BaseSliderComponent> _slider;
  Ref<engine::Text> _totalTimeText;
  Ref<engine::Button> _useButton;

  int64_t _jobId = 0;
  std::vector<ItemData> _useableItemsList;
  // Null until the first choice, and again when a rebuild leaves no items.
  ItemData _selectedItem;
  // Marked when the window, not the player, put another item in the place of the chosen one. OnUse
  // doesn't act until the mark counts as seen.
  RecentChange _replacement;
  int64_t _selectedAmount = 0;
  // The most that the job took when the amount was last chosen; Tick looks for a need below it.
  int64_t _maxCanUseAmount = 0;
};

REGISTER_WINDOW(SpeedupUIMediator);
REGISTER_PART(SpeedupItemCell);

namespace {

/// The gallery needs a job that isn't over yet.
SpeedupParameter SampleJob() {
  const int64_t now = ServerTime::Now();
  // Began 1800 seconds ago and ends in 5400: of 7200 seconds in all, a quarter has passed.
  const Json job = Json::Object({{"uid", ModuleRefer::PlayerModule().Uid()},
                                 {"job_id", 1},
                                 {"event_type", UserJobConstant::TRAIN_TROOP},
                                 {"time_start", now - 1800},
                                 {"time_end", now + 5400}});
  DBRefer::UserJobDatabase().ReceiveData(Json::Array({job}),
                                         ServerTime::Instance().ServerTimestampInMilliseconds());
  SpeedupParameter sample;
  // Must equal the job_id above, by which the window looks the job up.
  sample.jobId = 1;
  return sample;
}

}  // namespace

void SpeedupUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_speedup").Size(900, 0).Sample(&SampleJob);
  window.Bar(BIND(_timeSlider, "p_progress_bar_time"))
      .Caption(BIND(_countdownText, "p_progress_bar_time_value"));
  window.Paragraph(BIND(_useHintText, "p_text_use_hint"), "speedup_select_description").Lines(1).Centered();
  Pane choice = window.Stack().Size(0, 204);
  choice.List<SpeedupItemCell>(BIND(_table, "p_item_table")).Sideways().Centered();
  // UpdateView decides whether the arrows are shown.
  Pane arrows = choice.Stack(BIND(_arrowRoot, "p_arrow_display")).Hidden();
  arrows.Image("sp_sign_left").Name("p_arrow_0").Size(28, 28).At(Edge::Left, {10, 0});
  arrows.Image("sp_sign_right").Name("p_arrow_1").Size(28, 28).At(Edge::Right, {10, 0});
  Pane zone = window.Card(BIND(_sliderZone, "p_slider_zone")).Centered();
  zone.Part(BIND(_slider, "p_slider_widget"));
  zone.Text(BIND(_totalTimeText, "p_text_total_time")).Bold();
  window.Foot().Button(BIND(_useButton, "p_btn_use"), "id_uppercase_use", &Self::OnUse);
}

void SpeedupUIMediator::OnOpen(const SpeedupParameter& given) {
  _jobId = given.jobId;
  // Added once for the life of the window and before the first UpdateView; SetupSlider doesn't
  // touch the listener.
  _slider->AddChangedListener(To<&Self::OnSliderChanged>(this));
  UpdateItems();
  UpdateView(FirstOwned());
  UpdateProgress();
  // The listeners come last, when the list and the choice they work on exist.
  Listen().EverySecond(&Self::Tick);
  Listen().Event<GoodsChangedEvent>(&Self::OnGoodsChanged);
  // Needs no check of which job changed, as UpdateProgress reads the window's own job.
  Listen().Event<JobChangedEvent>(&Self::UpdateProgress);
  Listen().Event<JobDeleteEvent>([this](const JobDeleteEvent& event) {
    // This event comes for other jobs too, and may carry none.
    if (event.Job && event.Job->JobId() == _jobId) {
      CloseSelf();
    }
  });
}

// Replaces the entries by new objects, so code that needs the former choice afterwards has to
// remember its itemConfig, which stays the same.
void SpeedupUIMediator::UpdateItems() {
  _useableItemsList.clear();
  const bool isInAlliance = ModuleRefer::PlayerModule().IsInAllince();
  for (const auto* item :
       ConfigRefer::ItemlistConfig().FilterItems(ModuleRefer::JobModule().GetSpeedupItemType(_jobId))) {
    const auto data = std::make_shared<SpeedupItemData>();
    data->itemConfig = item;
    data->onSelectAction = To<&Self::OnChosen>(this);
    // An alliance item is listed at 0 as well while the player is in an alliance, since its cell
    // then leads to the alliance's window.
    if (data->GetRealtimeItemAmount() > 0 || (isInAlliance && item->IsAllianceSpeedUp())) {
      _useableItemsList.push_back(data);
    }
  }
  // By ascending Priority, an order that NearestTo relies on when it walks from the end. Equal
  // ones keep the config's order.
  std::ranges::stable_sort(_useableItemsList, {},
                           [](const ItemData& item) { return item->itemConfig->Priority; });
}

size_t SpeedupUIMediator::FirstOwned() const {
  const auto owned = std::ranges::find_if(
      _useableItemsList, [](const ItemData& item) { return item->GetRealtimeItemAmount() > 0; });
  // Gives 0 also when nothing is owned or the list is empty; UpdateView deals with the empty list.
  return owned == _useableItemsList.end() ? 0 : static_cast<size_t>(owned - _useableItemsList.begin());
}

size_t SpeedupUIMediator::NearestTo(const ItemlistConfigCell* item) const {
  // The test comes before the decrement, so the unsigned index ends at 0 without wrapping around.
  // Without a former item the loop is skipped.
  for (size_t place = _useableItemsList.size(); item != nullptr && place-- > 0;) {
    const ItemData& before = _useableItemsList[place];
    // Compares Priority instead of places, because the former item may be gone from the new list.
    // With 10, 20 and 30, where 20 was used up, the list is 10 and 30: 30 is passed over and 10 is
    // taken if it still helps.
    if (before->itemConfig->Priority <= item->Priority && GetMaxUseAmount(before, false) > 0) {
      return place;
    }
  }
  return FirstOwned();
}

/// The chosen item stays chosen while there is one left.
void SpeedupUIMediator::OnGoodsChanged() {
  if (!ModuleRefer::JobModule().GetUserJob(_jobId)) {
    return;  // the window is about to close
  }
  // Remembered before UpdateItems, after which no entry is the same object as the chosen one.
  const auto* chosen = _selectedItem ? _selectedItem->itemConfig : nullptr;
  UpdateItems();
  const auto same = std::ranges::find_if(_useableItemsList, [chosen](const ItemData& item) {
    // An alliance item can still be listed with none left, so being in the list isn't enough to
    // stay chosen.
    return item->itemConfig == chosen && item->GetRealtimeItemAmount() > 0;
  });
  ChooseAfter(chosen, same == _useableItemsList.end()
                          ? NearestTo(chosen)
                          : static_cast<size_t>(same - _useableItemsList.begin()));
}

void SpeedupUIMediator::ChooseAfter(const ItemlistConfigCell* former, size_t selection) {
  // Makes OnSelected take its direct way, without turning the slider, although the entry is a new
  // object.
  _selectedItem = nullptr;
  UpdateView(selection);
  // Null here means that no items are left. The same item in a new entry isn't a replacement and
  // leaves the button usable.
  if (_selectedItem && _selectedItem->itemConfig != former) {
    _replacement.Mark();
  }
}

void SpeedupUIMediator::UpdateView(size_t selection) {
  const bool hasItems = !_useableItemsList.empty();
  // Also done for an empty list, so that used-up items disappear from the table.
  _table->SetItems(_useableItemsList);
  _useHintText->SetText(Utils::I18N(hasItems ? "speedup_select_description" : "speedup_no_item"));
  SetVisible(_sliderZone, hasItems);
  // Five cells of 150 take up 750 of the window's width of 900; the arrows appear from the sixth
  // item on.
  constexpr size_t SeenAtOnce = 5;
  SetVisible(_arrowRoot, _useableItemsList.size() > SeenAtOnce);
  BrimGUIUtils::ButtonEnable(*_useButton, hasItems);
  if (!hasItems) {
    return;
  }
  // An index beyond the list falls back to the first entry.
  const ItemData& item = _useableItemsList[selection < _useableItemsList.size() ? selection : 0];
  item->selected = true;
  OnSelected(item);
}

void SpeedupUIMediator::OnSelected(const ItemData& item) {
  if (!item) {
    NLogger::Error("[SpeedupUIMediator] select item is null");
    return;
  }
  // Swapped before ChooseAmount, which reads _selectedItem.
  const ItemData before = std::exchange(_selectedItem, item);
  _table->updateChild(item);
  ChooseAmount();  // at once: the player may use the item while the slider still turns
  if (!before || before == item) {
    SetupSlider();
    return;
  }
  before->selected = false;
  _table->updateChild(before);
  engine::Transform& zone = _sliderZone->Place();
  // SetupSlider hangs on the first of the two tweens, so the slider changes while it is folded
  // flat and then unfolds with the new values. It reads the choice at that moment, so after two
  // quick clicks the later one counts.
  engine::TweenScaleAxis(zone, 1, 0, 0.1f)
      .OnComplete(To<&Self::SetupSlider>(this))
      .Then(engine::TweenScaleAxis(zone, 1, 1, 0.1f));
}

void SpeedupUIMediator::OnChosen(const ItemData& item) {
  // Drops a mark left by ChooseAfter: it guards against items that the player didn't pick himself.
  _replacement.Forget();
  OnSelected(item);
}

// Seconds at the end of the job that need no item, or 0 where the free speedup can't be used.
float SpeedupUIMediator::FreeTime() const {
  const JobModule& jobs = ModuleRefer::JobModule();
  return jobs.CanUseFreeBuildingSpeedup(_jobId) ? jobs.BuildingFreeSppedupTime() : 0;
}

// Falls below zero when less is left than is free: 200 seconds left with 300 free give -100.
// GetMaxUseAmount turns that into 0.
float SpeedupUIMediator::NeededTime() const {
  return static_cast<float>(ModuleRefer::JobModule().GetJobLeftTime(_jobId)) - FreeTime();
}

// Needed time over the time of one item, rounded by the item's rule, then limited by the stock.
// With 3300 seconds needed and items of 900 that is 3.67: 3 when rounding down, otherwise 4; a
// player with 2 gets 2.
int64_t SpeedupUIMediator::GetMaxUseAmount(const ItemData& item, bool mustSelect) const {
  const auto itemTime = static_cast<float>(item->itemConfig->Value);
  // Guards the division; an item without a positive value is never needed.
  const float exact = itemTime > 0 ? NeededTime() / itemTime : 0;
  const bool roundsDown = item->itemConfig->GetSpeedItemRoundOffType() == RoundOffType::TRUNC_MANTISSA;
  auto needed = static_cast<int64_t>(std::max(roundsDown ? std::floor(exact) : std::ceil(exact), 0.f));
  if (mustSelect) {
    // Lets a chosen item be used once even when rounding down or a small rest gave 0.
    needed = std::max<int64_t>(needed, 1);
  }
  const int64_t owned = item->GetRealtimeItemAmount();
  const int64_t amount = std::min(needed, owned);
  const bool isFirst = !_useableItemsList.empty() && item == _useableItemsList.front();
  // The first entry counts as helpful as long as one is owned, which gives NearestTo a place to
  // end.
  return amount == 0 && isFirst ? std::min<int64_t>(owned, 1) : amount;
}

void SpeedupUIMediator::ChooseAmount() {
  // Starts at the maximum; the slider can then lower _selectedAmount, while _maxCanUseAmount stays
  // as its bound.
  _maxCanUseAmount = _selectedAmount = GetMaxUseAmount(_selectedItem, true);
}

void SpeedupUIMediator::SetupSlider() {
  // The tween may finish after a rebuild that left no item chosen.
  if (_selectedItem) {
    // Counted again because the job went on while the slider turned.
    ChooseAmount();
    _slider->SetupFor(_selectedItem->itemConfig->InternalId, _maxCanUseAmount, 0, _maxCanUseAmount);
    // Takes over the count that the slider really shows, and with it sets the button and the text.
    OnSliderChanged(_slider->CurCount());
  }
}

void SpeedupUIMediator::OnSliderChanged(int64_t amount) {
  _selectedAmount = amount;
  BrimGUIUtils::ButtonEnable(*_useButton, amount > 0);
  UpdateTotalTime();
}

void SpeedupUIMediator::UpdateTotalTime() {
  // Relies on a chosen item, which SetupSlider has checked before it gets here.
  const float gained =
      static_cast<float>(_selectedItem->itemConfig->Value) * static_cast<float>(_selectedAmount);
  // Two items of 900 seconds and 300 free seconds show as 1800 plus 300, each as a formatted time.
  _totalTimeText->SetText(Format("{0}: {1} + {2}", Utils::I18N("speedup_total_speedup_time"),
                                 Utils::FormatSimpleTime(static_cast<int64_t>(gained)),
                                 Utils::FormatSimpleTime(static_cast<int64_t>(FreeTime()))));
}

void SpeedupUIMediator::UpdateProgress() {
  const auto job = ModuleRefer::JobModule().GetUserJob(_jobId);
  // Reached from the tick, from job events and from OnOpen, so a window opened for a job that is
  // already over closes too.
  if (!job) {
    CloseSoon();
    return;
  }
  _countdownText->SetText(Utils::FormatSimpleTime(job->LeftTime()));
  _timeSlider->SetValue(job->PastPercent());
}

void SpeedupUIMediator::Tick() {
  // The rest can be had without cost, so the window stops offering items.
  if (ModuleRefer::JobModule().CanFreeSpeedup(_jobId)) {
    CloseSoon();
    return;
  }
  if (_selectedItem) {
    const auto itemTime = static_cast<float>(_selectedItem->itemConfig->Value);
    // Rounds up for all items, so one that rounds down isn't set up again too early. With items of
    // 300 seconds and a maximum of 3, nothing happens at 700 seconds (3) but the slider shrinks at
    // 600 (2). A smaller stock has the same effect.
    const auto needed = static_cast<int64_t>(itemTime > 0 ? std::ceil(NeededTime() / itemTime) : 0);
    if (std::min(needed, _selectedItem->GetRealtimeItemAmount()) < _maxCanUseAmount) {
      SetupSlider();
    }
  }
  UpdateProgress();
}

void SpeedupUIMediator::OnUse() {
  if (!_selectedItem) {
    NLogger::Error("[SpeedupUIMediator] OnUse, selected item is null");
    return;
  }
  // Ignores a click that may have been meant for the item shown before the window replaced it.
  if (!_replacement.IsSeen()) {
    return;
  }
  // Item and amount are copied at the click. The copy of the pointer keeps the entry alive if the
  // list is rebuilt before Use runs.
  DoWhenFree(*this, _useButton,
             [this, item = _selectedItem, amount = _selectedAmount] { Use(item, amount); });
}

void SpeedupUIMediator::Use(const ItemData& item, int64_t amount) {
  // Checked again here because an earlier use may have brought the job into its free stretch since
  // the click.
  if (ModuleRefer::JobModule().CanFreeSpeedup(_jobId)) {
    return CloseSoon();
  }
  const int32_t id = item->itemConfig->InternalId;
  // Takes the smaller of the amount clicked and what the job takes now: 4 chosen with a need of
  // only 2 left sends 2. If the stock has run out this is 0, and SendSpeedup then sends nothing
  // and returns an empty optional.
  const int64_t needed = std::min(amount, GetMaxUseAmount(item, true));
  if (const auto sent = ModuleRefer::JobModule().SendSpeedup(_jobId, id, needed, _useButton)) {
    sent->Then(this, [this, id] { OnUsed(id); });
  }
}

/// What has run out has been replaced already.
void SpeedupUIMediator::OnUsed(int32_t itemId) {
  // Acts only if the used item is still the chosen one; otherwise OnGoodsChanged or the player has
  // moved on, and that choice stands.
  if (_selectedItem && _selectedItem->itemConfig->InternalId == itemId &&
      ModuleRefer::JobModule().GetUserJob(_jobId)) {
    const auto* used = _selectedItem->itemConfig;
    UpdateItems();
    // The item may still be owned but no longer help, for instance when it is too long for the
    // rest; then a shorter need moves the choice to an entry of equal or lower Priority.
    ChooseAfter(used, NearestTo(used));
  }
}

void SpeedupItemCell::Describe(WindowDescription<Self>& cell) {
  Pane card = cell.Size(150, 184).Card().Name("p_btn_slot").Spacing(4).Centered().OnClick(&Self::OnItemClick);
  card.Cover(BIND(_selectedUI, "p_slot_selected"), "sp_card_on");
  card.Part(BIND(_baseIcon, "p_item_avatar")).Size(100, 100);
  card.Paragraph(BIND(_iconName, "p_item_name")).Small().Lines(2);
  card.Image(BIND(_allianceSpeed, "p_icon_alliance"), "sp_icon_alliance")
      .Size(32, 32)
      .At(Edge::TopLeft, {4, 4})
      .Hidden();
  card.Image(BIND(_allianceSpeedPlus, "p_icon_plus"), "sp_btn_plus")
      .Size(32, 32)
      .At(Edge::TopRight, {4, 4})
      .Hidden();
}

// Runs again at each updateChild and sets both icons either way, so nothing remains from an
// earlier state of the entry.
void SpeedupItemCell::OnFeed(const SpeedupItemData& item) {
  const int64_t owned = item.GetRealtimeItemAmount();
  const bool isAlliance = item.itemConfig->IsAllianceSpeedUp();
  SetVisible(_selectedUI, item.selected);
  _iconName->SetText(item.itemConfig->LocColorName());
  SetVisible(_allianceSpeed, isAlliance);
  SetVisible(_allianceSpeedPlus, isAlliance && owned == 0);
  const auto icon = std::make_shared<BaseIcon::ItemIconData>();
  icon->ItemId = item.itemConfig->InternalId;
  icon->ItemCount = owned;
  icon->IsShowCount = true;
  // At 0 the red text from CustomCount is shown instead of the count.
  icon->IsShowCustomCount = owned == 0;
  icon->CustomCount = "x " + BrimGUIUtils::GetColoredText(ColorConstant::TEXT_RED, "0");
  // The icon gets the cell's own click handler, so a click on the picture does the same as one on
  // the card around it.
  icon->SetIcon(*_baseIcon, Weakly(this, &Self::OnItemClick));
}

void SpeedupItemCell::OnItemClick() {
  SpeedupItemData& item = Item();
  // Worked out before the callback, which redraws the table's cells.
  const bool leadsToAlliance = item.itemConfig->IsAllianceSpeedUp() && item.GetRealtimeItemAmount() == 0;
  // Sets the flag and returns its former value in one step; an entry already selected isn't chosen
  // again and keeps its amount.
  if (!std::exchange(item.selected, true)) {
    // The cell has only a reference, but the window keeps a shared_ptr. This works because
    // UpdateItems creates entries with make_shared.
    item.onSelectAction(item.shared_from_this());
  }
  // Also reached when the entry was selected before, so a further click on an alliance item that
  // has run out still leads on.
  if (leadsToAlliance) {
    UIManager::Instance().Close(UINameConstant::SpeedupUIMediator);
    Open<AllianceSpeedUIMediator>();
  }
}
