// The bar of points in the war for the throne.
#include "game/features/activity/kingdom_war/score_track.h"

#include "game/base/generic_event.h"

/// A threshold and its reward.
class KingdomWarSlotComponent : public Part<KingdomWarSlotData> {
 public:
  using Self = KingdomWarSlotComponent;
  // Shared with the bar, which takes its height from y and uses x to centre the slots on their
  // marks and to judge whether all of them fit.
  static constexpr engine::Vector2 SlotSize{92, 132};

  static void Describe(WindowDescription<Self>& part) {
    Pane slot = part.Size(SlotSize.x, SlotSize.y).Stack().Size(SlotSize.x, SlotSize.y);
    slot.Image(BIND(icon_view, "p_item_icon"))
        .Size(76, 76)
        .At(Edge::Top, {0, 0})
        .OnClick(&Self::OnButtonCallBack);
    // The mark has the same height, 26, and the same offset from the bottom, 28, as the bar in
    // KingdomWarSliderComponent::Describe, so it lies across the bar. Change both together.
    slot.Image("sp_score_mark").Size(6, 26).At(Edge::Bottom, {0, 28});
    slot.Text(BIND(value_text, "p_divider_value"))
        .Small()
        .Bold()
        .Centered()
        .Size(SlotSize.x, 26)
        .At(Edge::Bottom, {0, 0});
  }

 private:
  void OnFeed(const KingdomWarSlotData& slot) override {
    ShowSprite(icon_view, slot.icon);
    value_text->SetText(AmountFormat::Whole(slot.value));
  }
  // Sends the slot's own data as the payload; a listener has to cast it back to
  // KingdomWarSlotData.
  void OnButtonCallBack() { RaiseEvent(KingdomWarSliderComponent::ViewRewards, Item()); }

  Ref<engine::Image> icon_view;
  Ref<engine::Text> value_text;
};

REGISTER_PART(KingdomWarSlotComponent);
REGISTER_PART(KingdomWarSliderComponent);

void KingdomWarSliderComponent::Describe(WindowDescription<Self>& part) {
  constexpr float Height = KingdomWarSlotComponent::SlotSize.y;
  Pane card = part.Card();
  Pane points = card.Row();
  points.Text("id_my_points").Fit();
  points.Text(BIND(progress_value_text, "p_progress_bar_player_exp_value")).Bold();
  Pane view = card.Stack(BIND(_scroll)).Size(0, Height);
  view.With<engine::Mask>().With<engine::ScrollView>();
  // The widths of the content and the bar are only starting values: OnFeed sets both to fit the
  // marks.
  Pane content = view.Stack(BIND(scroll_content, "p_content")).Size(1100, Height).At(Edge::Left, {0, 0});
  content.Bar(BIND(progress_value, "p_comp_progress_bar_b")).Size(1000, 26).At(Edge::BottomLeft, {0, 28});
  Pane slots = content.Stack(BIND(item_mount, "p_slots")).Size(1100, Height).At(Edge::BottomLeft, {0, 0});
  slots.Part({})
      .With<KingdomWarSlotComponent>()
      .Name("p_ponit_slot")
      .Size(KingdomWarSlotComponent::SlotSize.x, Height)
      .At(Edge::BottomLeft, {0, 0})
      .Hidden();
}

// Each gap is 110 plus a tenth of the mark before it, so the marks stand at 110, 231, 364.1 and so
// on. A count of 0 gives an empty list.
std::vector<float> KingdomWarSliderComponent::MarksFor(size_t count) {
  std::vector<float> marks;
  for (float mark = 110; marks.size() < count; mark += 110 + 0.1f * mark) {
    marks.push_back(mark);
  }
  return marks;
}

// Fills in proportion between neighbouring marks, not over the whole range of points. With
// thresholds 100 and 300 the marks are 110 and 231. A score of 200 passes the first and is halfway
// to the second: 110 + 0.5 * 121 = 170.5, and 170.5 / 231 is about 0.74.
float KingdomWarSliderComponent::FillFor(int64_t score, const std::vector<KingdomWarSlotData>& slots) {
  const std::vector<float> marks = MarksFor(slots.size());
  float fill = 0;
  int64_t from = 0;
  // Stops at the first threshold that is not passed. A score of 0 or less never enters the loop
  // and gives 0.
  for (size_t i = 0; i < slots.size() && score > from; ++i) {
    const float start = i == 0 ? 0 : marks[i - 1];
    const int64_t to = slots[i].value;
    // The division is reached only when from < score < to, so the divisor is always positive, even
    // if two thresholds are equal.
    const float share = score >= to ? 1 : static_cast<float>(score - from) / static_cast<float>(to - from);
    fill = start + share * (marks[i] - start);
    from = to;
  }
  return slots.empty() ? 0 : fill / marks.back();
}

void KingdomWarSliderComponent::OnFeed(const KingdomWarSliderData& data) {
  constexpr float BeyondLast = KingdomWarSlotComponent::SlotSize.x / 2;
  _scroll->content = scroll_content;
  _scroll->horizontal = true;
  _scroll->vertical = false;
  // Clears before the check for emptiness, so that feeding no slots also removes the old ones.
  item_mount->Clear();
  if (data.slots.empty()) {
    return;
  }
  std::vector<float> marks = MarksFor(data.slots.size());
  engine::Layout::RebuildMarked();  // a window that is being opened has no sizes yet
  // Half a slot is kept back because the last slot sticks out beyond its mark.
  const float view = engine::RectOf(_scroll->Object())->Size().x - BeyondLast;
  // The marks are drawn together only if they are too wide for the view and each slot still gets
  // its full width. Seven marks end at about 1043.6 and need 7 * 92 = 644: a view of 800 scales
  // them by about 0.77, while one of 600 keeps the spacing and leaves the rest to scrolling.
  if (view < marks.back() && view >= KingdomWarSlotComponent::SlotSize.x * static_cast<float>(marks.size())) {
    const float closer = view / marks.back();  // all are seen at once
    for (float& mark : marks) mark *= closer;
  }
  const auto widen = [](engine::SceneObject& object, float width) {
    auto& wish = *object.Get<engine::LayoutElement>();
    wish.preferredSize.x = width;
    wish.Apply();
  };
  widen(progress_value->Object(), marks.back());
  widen(scroll_content->Object(), marks.back() + BeyondLast);
  for (size_t i = 0; i < marks.size(); ++i) {
    auto& slot = item_mount->Add<KingdomWarSlotComponent>();
    auto& place = *engine::RectOf(slot.Object());
    // Half the slot's width is taken off to centre it on the mark, and 5 more shift it left: the
    // mark at 110 gives 110 - 5 - 46 = 59. The height set in Describe is kept.
    place.SetAnchoredPosition(
        {marks[i] - 5 - KingdomWarSlotComponent::SlotSize.x / 2, place.AnchoredPosition().y});
    slot.Feed(data.slots[i]);
  }
  const bool isFull = data.current >= data.slots.back().value;
  progress_value_text->SetText(isFull ? Utils::I18N("id_uppercase_max") : AmountFormat::Whole(data.current));
  // FillFor works with unscaled marks. Its result is still right for a bar drawn closer, since
  // scaling all marks alike does not change their shares.
  progress_value->SetValue(FillFor(data.current, data.slots));
}
