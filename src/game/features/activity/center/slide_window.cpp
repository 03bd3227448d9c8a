// ActivityCenterUIMediator: the event centre as a show of large pictures beside the list of events.
#include "framework/ui/ui_center_on_child.h"
#include "game/base/activity_constant.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/features/activity/center/parameters.h"
#include "game/features/activity/center/slide_parts.h"
#include "game/features/guidance/guide/guide_module.h"
#include "game/ui/hud_red_point_id.h"
#include "game/ui/red_point_module.h"

/// A dot below the pictures; the one of the picture in the middle is filled.
class ActivityIndicatorComponent : public BaseComponent {
 public:
  using Self = ActivityIndicatorComponent;
  // The filled dot lies over the plain one and is larger, 22 against 18, so it covers it;
  // selecting a dot only shows or hides the upper one.
  static void Describe(WindowDescription<Self>& part) {
    Pane dot = part.Size(22, 22).Stack();
    dot.Image("sp_slide_dot").Size(18, 18).At(Edge::Middle, {0, 0});
    dot.Image(BIND(_knob, "p_slider_indicator_1"), "sp_slide_dot_on").Size(22, 22).At(Edge::Middle, {0, 0});
  }
  void SetSelected(bool isSelected) { SetVisible(_knob, isSelected); }

 private:
  Ref<engine::SceneObject> _knob;
};

REGISTER_PART(ActivityIndicatorComponent);

// Each event shown has a card, a slide and a dot, all in the same order, so one index finds the
// slide and its dot. UpdateUI builds the three from the module's list, UICenterOnChild reports
// which slide has come to the middle, and Tick renews the time texts in between.
class ActivityCenterUIMediator : public Window<> {
 public:
  using Self = ActivityCenterUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen() override;
  void OnClose() override;
  void MakeSlideRow();
  void OnListUpdate();
  void UpdateUI();
  void AddSliderShow(int32_t index, const std::shared_ptr<ActivityBaseCenterData>& event);
  void SetHighlight(int32_t index);
  void OnCenter(engine::SceneObject& slide);
  void Tick();

  Ref<engine::ScrollView> _scrollView;
  Ref<ActivitySliderShowSlot> _sliderShowSlot;
  Ref<PartList> _indicators;
  Ref<PartList> _items;
  Ref<UICenterOnChild> _centerOnChild;
  std::vector<Ref<ActivitySliderShowSlot>> _sliderShows;
  int32_t _highlight = 0;  // the slide in the middle
};

REGISTER_WINDOW(ActivityCenterUIMediator);

void ActivityCenterUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("id_uppercase_event_center");
  Pane row = window.Row().Grow();
  Pane show = row.Column().Size(ActivitySliderShowSlot::Width, 0);
  Pane slides = show.Stack(BIND(_scrollView, "p_scrollView"));
  slides.Size(ActivitySliderShowSlot::Width, ActivitySliderShowSlot::Height)
      .With<engine::Mask>()
      .With<engine::ScrollView>();
  slides.Part(BIND(_sliderShowSlot, "p_event_slideshow_slot")).Hidden();
  show.Repeat<ActivityIndicatorComponent>(BIND(_indicators, "p_indicators")).Sideways().Size(0, 26);
  show.Space();
  row.Scroll().Repeat<ActivityItem>(BIND(_items, "p_items")).Empty("event_none_now").Awaited();
}

void ActivityCenterUIMediator::OnOpen() {
  // Must come first: OnListUpdate uses _centerOnChild and the scroll view's content, which exist
  // only after this.
  MakeSlideRow();
  Listen().Event(EventConstant::ACTIVITY_LIST_UPDATE, &Self::OnListUpdate);
  Listen().EverySecond(&Self::Tick);
  ModuleRefer::RedPointModule().ClearRedPoint(HudRedPointId::ID_ACTIVITY);
  // A list that is already there is shown at once, and the load below is asked for in either case.
  // The listener above is set before that, so an update that follows from it redraws the window.
  if (!ModuleRefer::ActivityModule().ActivityList().empty()) {
    OnListUpdate();
  }
  ModuleRefer::ActivityModule().LoadActivityList(true);
}

// OnCenter is bound to this window, so it is emptied here; otherwise the component could still
// call a window that has closed.
void ActivityCenterUIMediator::OnClose() {
  _centerOnChild->Release();
  _centerOnChild->OnCenter = {};
}

/// The pictures stand beside each other around the middle of the view.
void ActivityCenterUIMediator::MakeSlideRow() {
  // The row is built once; a later call finds _centerOnChild set and keeps the viewport, the
  // content and the slides.
  if (_centerOnChild) {
    return;
  }
  // Makes an empty rectangle around its parent's anchor and puts it on the parent's layer, which a
  // newly created object doesn't take over by itself.
  const auto area = [](const char* name, engine::Transform& parent, engine::Vector2 size) {
    engine::RectTransform* rect = engine::RectOf(engine::SceneObject::CreateRect(name, &parent));
    rect->SetSizeDelta(size);
    rect->SetAnchoredPosition({0, 0});
    rect->Object().SetLayer(parent.Object().Layer());
    return rect;
  };
  constexpr engine::Vector2 Slide(ActivitySliderShowSlot::Width, ActivitySliderShowSlot::Height);
  // The viewport is as large as one slide. The content has no size of its own, so its centre is
  // the origin from which AddSliderShow places the slides.
  _scrollView->viewport = area("middle", _scrollView->Place(), Slide);
  _scrollView->content = area("slides", *_scrollView->viewport, {0, 0});
  _scrollView->horizontal = true;
  _scrollView->vertical = false;
  _centerOnChild = &_scrollView->Object().GetOrAdd<UICenterOnChild>();
  _centerOnChild->OnCenter = To<&Self::OnCenter>(this);
  // A third of the width is about 233 units.
  _centerOnChild->DragGainOffset = ActivitySliderShowSlot::Width / 3;  // a short swipe turns the page, too
}

void ActivityCenterUIMediator::OnListUpdate() {
  UpdateUI();
  // With one slide or none there is nothing to turn to. This has to follow UpdateUI, which settles
  // how many slides there are.
  _centerOnChild->SetAutoScroll(_sliderShows.size() > 1);
}

/// Events of the server are shown until they end, those of the client as long as they are listed.
void ActivityCenterUIMediator::UpdateUI() {
  // Cards and dots are made anew, while slides are kept and fed again, since they are copies of a
  // template with a fixed place in the row. All are hidden first; AddSliderShow turns on those
  // that are needed.
  _items->Clear();
  _indicators->Clear();
  for (const auto& slide : _sliderShows) {
    slide->Object().SetActive(false);
  }
  const int64_t now = ServerTime::Now();
  int32_t count = 0;
  for (const auto& activity : ModuleRefer::ActivityModule().ActivityList()) {
    // An event of the server is gone at its very end_time, because the comparison is strict. It
    // must also be of a supported kind; events of the client skip both checks.
    const bool isShown = activity->isLocal || (now < activity->end_time &&
                                               ActivityModule::IsSuppportedActivity(activity->event_name));
    const auto event = isShown ? ActivityBaseCenterData::Create(activity) : nullptr;
    // Skipping before anything is added keeps cards, slides and dots in step: `count` grows only
    // for events that are shown.
    if (!event) {
      continue;
    }
    auto& item = _items->Add<ActivityItem>();
    item.Feed(event);
    // The guide's target is the card itself, and cards are rebuilt on each update, so it has to be
    // set again here.
    if (activity->event_name == ActivityConstant::ACTIVITY_REBEL_EVENT) {
      ModuleRefer::GuideModule().CacheTarget = &item.Object();
    }
    AddSliderShow(count++, event);
    _indicators->Add<ActivityIndicatorComponent>();
  }
  // Removing from the back leaves the other slides at their index and place: with five slides and
  // three events, numbers 4 and 3 go and 0 to 2 stay.
  while (std::ssize(_sliderShows) > count) {  // the row must hold only what it shows
    engine::Destroy(&_sliderShows.back()->Object());
    _sliderShows.pop_back();
  }
  // The slide that stood in the middle may be gone. With number 4 in the middle and three events
  // left, the highlight goes back to 0; a highlight that still exists is kept, so an update
  // doesn't turn the page.
  if (_highlight >= count) {
    _highlight = 0;
    _centerOnChild->CenterToItem(1);
  }
  // Needed even when the index is unchanged, because the dots are new and don't know yet which of
  // them is selected.
  SetHighlight(_highlight);
}

// Indices must come in rising order without gaps, as UpdateUI gives them: a new slide is made only
// when `index` is just past the last one. Its place follows from the index once and for all, so
// slide 2 stands at x = 1400, two widths to the right of the first.
void ActivityCenterUIMediator::AddSliderShow(int32_t index,
                                             const std::shared_ptr<ActivityBaseCenterData>& event) {
  if (index == std::ssize(_sliderShows)) {
    engine::SceneObject& copy = engine::Instantiate(_sliderShowSlot->Object(), _scrollView->content.Get());
    engine::RectTransform& rect = *engine::RectOf(copy);
    rect.SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    rect.SetPivot({0.5f, 0.5f});
    rect.SetSizeDelta({ActivitySliderShowSlot::Width, ActivitySliderShowSlot::Height});
    rect.SetAnchoredPosition({static_cast<float>(index) * ActivitySliderShowSlot::Width, 0});
    _sliderShows.emplace_back(copy.Get<ActivitySliderShowSlot>());
  }
  ActivitySliderShowSlot& slide = *_sliderShows[static_cast<size_t>(index)];
  slide.Object().SetActive(true);
  slide.Index = index;
  slide.Feed(event);
}

// Goes through all dots, so the one that was filled before is emptied in the same pass.
void ActivityCenterUIMediator::SetHighlight(int32_t index) {
  _highlight = index;
  for (size_t dot = 0; dot < _indicators->Count(); ++dot) {
    _indicators->At<ActivityIndicatorComponent>(dot).SetSelected(static_cast<int32_t>(dot) == index);
  }
}

// UICenterOnChild hands over only the scene object; the Index that AddSliderShow stored in the
// slide tells which dot belongs to it.
void ActivityCenterUIMediator::OnCenter(engine::SceneObject& slide) {
  SetHighlight(slide.Get<ActivitySliderShowSlot>()->Index);
}

// Renews texts only. An event that ends between two updates keeps its card and slide until the
// list is updated again.
void ActivityCenterUIMediator::Tick() {
  for (size_t item = 0; item < _items->Count(); ++item) {
    _items->At<ActivityItem>(item).OnTick();
  }
  for (const auto& slide : _sliderShows) {
    slide->OnTick();
  }
}
