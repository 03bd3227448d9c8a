// Places the rewards by their scores, and moves the label with the score.
#include "game/features/activity/center/activity_progress_bar.h"

#include "game/features/daily/tasks/chest_slot.h"

REGISTER_PART(ActivityProgressBar);

namespace {

constexpr float SlotWidth = ActivitySlotSize.x;
constexpr float TrackHeight = ActivitySlotSize.y;
constexpr float BarBottom = 30;  // the scores stand below it
constexpr float BarHeight = 26;
constexpr float LabelWidth = 80;

engine::RectTransform& PlaceOf(const engine::Component& part) {
  return *engine::RectOf(part.Object());
}

}  // namespace

Pane ActivityProgressBar::DescribeTrack(Pane part, float width) {
  // The track is one slot wider than the bar, and the bar starts half a slot in, so a slot placed
  // at x has its centre over x on the bar. With a width of 906 the track is 994 wide and the bar
  // runs from 44 to 950; a slot at 906 is centred on 950.
  Pane track = part.Stack().Size(width + SlotWidth, TrackHeight);
  track.Bar(BIND(_progress, "p_progress_bar_daily_activity_fill"))
      .Size(width, BarHeight)
      .At(Edge::BottomLeft, {SlotWidth / 2, BarBottom});
  Pane slots = track.Stack(BIND(_slots, "p_slots")).Size(0, TrackHeight).At(Edge::BottomLeft, {0, 0});
  track.Text(BIND(_points, "p_value_current_points"))
      .Light()
      .Bold()
      .Centered()
      .Size(LabelWidth, BarHeight)
      .At(Edge::BottomLeft, {0, BarBottom});
  return slots;
}

void ActivityProgressBar::Describe(WindowDescription<Self>& part) {
  DescribeWith<DailyActivityChestSlot>(part);
}

void ActivityProgressBar::OnFeed(const ActivityProgressBarData& data) {
  _steps = data.ScoreStep;
  // MaxScore and the LastUI call rely on the highest score being last.
  std::ranges::stable_sort(_steps, {}, &IActivityProgressItem::GetScore);
  InitSlots();
  // Feeding resets the score, so SetCurPoint has to be called after each Feed.
  SetCurPoint(0);
}

void ActivityProgressBar::InitSlots() {
  _slots->Clear();
  const auto most = static_cast<float>(MaxScore());
  for (const IActivityProgressItem* step : _steps) {
    auto& slot = _slots->Add<BaseComponent>();
    // With steps at 20, 50 and 100 and a width of 906, the first slot stands at 0.2 * 906 = 181.2
    // and the last at 906.
    const float share = static_cast<float>(step->GetScore()) / most;
    auto& place = PlaceOf(slot);
    place.SetAnchoredPosition({share * static_cast<float>(Item().Width), place.AnchoredPosition().y});
    // A slot class that doesn't implement IActivitySlotItem makes this cast throw std::bad_cast.
    auto& item = dynamic_cast<IActivitySlotItem&>(slot);
    item.FeedData(step);
    item.SetClickCallBack(Item().OnCellClick);
    if (step == _steps.back()) {
      item.LastUI();
    }
  }
}

int32_t ActivityProgressBar::MaxScore() const {
  // The floor of 1 keeps the divisions by this value from dividing by zero.
  return _steps.empty() ? 1 : std::max(1, _steps.back()->GetScore());
}

void ActivityProgressBar::SetCurPoint(int32_t point) {
  if (_steps.empty()) {
    return;
  }
  const int32_t most = MaxScore();
  const bool isFull = point >= most;
  _points->SetText(isFull ? Utils::I18N("id_uppercase_maxed") : AmountFormat::Short(point));
  const auto width = static_cast<float>(Item().Width);
  // The text must be set before its width is read. A label 30 wide gives 15 + 6.5 = 21.5, so a
  // score of 1 out of 100 stands at 21.5 instead of 9.06.
  const float margin = _points->PreferredWidth() / 2 + BarHeight / 4;  // a small score stays on the bar
  // A full bar has its label in the middle. The inner max keeps the upper bound from falling below
  // the lower one, which std::clamp requires.
  const float x = isFull ? width / 2
                         : std::clamp(static_cast<float>(point) * width / static_cast<float>(most), margin,
                                      std::max(margin, width - margin));
  auto& label = PlaceOf(*_points);
  // Changes from the bar's coordinates to the track's: half a slot to the bar's start, less half a
  // label, is 44 - 40 = 4.
  label.SetAnchoredPosition({x + (SlotWidth - LabelWidth) / 2, label.AnchoredPosition().y});
  _progress->SetValue(std::min(1.f, static_cast<float>(point) / static_cast<float>(most)));
  for (size_t index = 0; index < _slots->Count(); ++index) {
    dynamic_cast<IActivitySlotItem&>(_slots->At<BaseComponent>(index)).UpdateChest(point);
  }
}
