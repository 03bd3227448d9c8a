// Cards and slides of timed events.
#include "game/features/activity/center/slide_parts.h"

#include "game/base/module_refer.h"
#include "game/ui/red_point_module.h"

REGISTER_PART(ActivityItem);
REGISTER_PART(ActivitySliderShowSlot);

namespace {

// Visibility is set both ways on each call, so a line that was hidden for an empty text comes back
// as soon as it has one again.
void ShowLine(const Ref<engine::Text>& line, const std::string& text) {
  SetVisible(line, !text.empty());
  line->SetText(text);
}

}  // namespace

void ActivityItem::Describe(WindowDescription<Self>& part) {
  Pane card = part.CardRow().Name("p_item_slot").OnClick(&Self::OnClick);
  card.Image(BIND(_eventIcon, "p_icon_event_thumbnail")).Size(76, 76);
  Pane texts = card.Column().Spacing(0);
  texts.Text(BIND(_eventName, "p_text_event_name_right")).Bold();
  texts.Text(BIND(_startedText, "p_time_started_right")).Small();
  texts.Text(BIND(_unstartedText, "p_time_unstarted_right")).Small();
  texts.Text(BIND(_stateText, "p_text_event_state")).Small();
  texts.Paragraph(BIND(_desc, "p_text_event_discription_right")).Small();
  card.Part(BIND(_redPoint, "p_notification_node")).Size(32, 32).At(Edge::TopRight, {2, 2});
}

// Sets what stays the same for an event, then leaves the lines that change with time to OnTick, so
// that the card is complete at once and not only after the next second.
void ActivityItem::OnFeed(const ActivityBaseCenterData& event) {
  ShowSprite(_eventIcon, event.GetImage());
  _eventName->SetText(event.GetName());
  // An empty id means that the event has no red point of its own: the badge is hidden and not fed,
  // and no count is asked for.
  const std::string id = event.RedPointId();
  SetVisible(_redPoint, !id.empty());
  if (!id.empty()) {
    _redPoint->FeedData(id, ModuleRefer::RedPointModule().GetRedPointCount(id), true);
  }
  OnTick();
}

// Asks for the status once, so its three lines belong to the same moment. The description is read
// anew as well, because an event's class may override it with a changing text.
void ActivityItem::OnTick() {
  const ActivityStatus status = Item().Status();
  ShowLine(_startedText, status.started);
  ShowLine(_unstartedText, status.unstarted);
  ShowLine(_stateText, status.state);
  ShowLine(_desc, Item().Description());
}

void ActivitySliderShowSlot::Describe(WindowDescription<Self>& part) {
  Pane slide = part.Size(Width, Height).Stack().Name("p_btn_advertising_image").Size(Width, Height);
  slide.OnClick(&Self::OnClick);
  slide.Stage().Image(BIND(_postImage, "p_slidershow_bg")).Grow();
  // The panel is 24 narrower than the slide, 676 of 700, and stands 12 above its lower edge.
  Pane texts = slide.Column().On("sp_panel_dark").Size(Width - 24, 170).At(Edge::Bottom, {0, 12}).Light();
  texts.Heading(BIND(_title, "p_text_event_name_left"));
  texts.Paragraph(BIND(_desc, "p_text_event_discription_left")).Small();
  texts.Text(BIND(_startedText, "p_time_started_left")).Bold();
  texts.Text(BIND(_unstartedText, "p_time_unstarted_left")).Bold();
}

// Takes the large picture and the long description, where the card takes the icon and the short
// one. Both are set only here, not on each tick.
void ActivitySliderShowSlot::OnFeed(const ActivityBaseCenterData& event) {
  ShowSprite(_postImage, event.Picture());
  _title->SetText(event.GetName());
  _desc->SetText(event.LongDescription());
  OnTick();
}

// A slide has no line for `state`, so only the two time lines are used. SlideStatus is the same as
// Status unless an event's class overrides it.
void ActivitySliderShowSlot::OnTick() {
  const ActivityStatus status = Item().SlideStatus();
  ShowLine(_startedText, status.started);
  ShowLine(_unstartedText, status.unstarted);
}
