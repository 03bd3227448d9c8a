// Badges listen to the events of their counts.
#include "game/ui/red_point_badges.h"

#include "engine/ui/widgets.h"
#include "framework/ui/window_description.h"
#include "game/base/red_point_events.h"
#include "util/ui/brim_gui_utils.h"

// Shows counts on small badges and keeps them up to date by events. FeedData stores the id, shows
// the first count and then starts to listen; after that an event changes the badge only if it
// carries the same id. A badge without an id is hidden when it awakes.
REGISTER_PART(HudRedPoint);
REGISTER_PART(HudPriorityPoint);

namespace {

/// A badge without its number is a small dot.
void SetDotSize(engine::Transform& badge, bool isDot) {
  badge.SetLocalScale(engine::Vector3(isDot ? 0.8f : 1));
}

}  // namespace

void HudRedPoint::Describe(WindowDescription<Self>& part) {
  part.Size(36, 36).Prefab("child_red_point");
  part.Bind(FIELD(_number), "p_text_red_point").Optional();
}

void HudRedPoint::OnAwake() {
  BaseComponent::OnAwake();
  // If FeedData came first, the id is set, and what it has shown must stay.
  if (_id.empty()) {
    Object().SetActive(false);
  }
}

void HudRedPoint::FeedData(const std::string& id, int32_t point, bool hideValue) {
  _id = id;
  _hideValue = hideValue;
  BaseComponent::FeedData({});
  SetDotSize(Place(), hideValue);
  Show(point);
  Listen().Event<RedPointEvent>(&Self::OnPointChanged);
}

void HudRedPoint::Show(int32_t count) {
  Object().SetActive(count > 0);
  if (_number) {
    _number->Object().SetActive(!_hideValue);
    _number->SetText(std::to_string(count));
  }
}

void HudRedPoint::OnPointChanged(const RedPointEvent& change) {
  if (change.Id == _id) {
    Show(change.Point);
  }
}

void HudPriorityPoint::Describe(WindowDescription<Self>& part) {
  part.Size(36, 36).Prefab("child_priority_point");
  part.Bind(FIELD(_red), "p_red_point").Optional();
  part.Bind(FIELD(_yellow), "p_yellow_point").Optional();
  part.Bind(FIELD(_number), "p_text_point").Optional();
}

void HudPriorityPoint::OnAwake() {
  BaseComponent::OnAwake();
  if (_id.empty()) {
    BrimUtils::SetVisible(_red, false);
    BrimUtils::SetVisible(_yellow, false);
  }
}

void HudPriorityPoint::FeedData(const std::string& id, int32_t red, int32_t yellow, bool hideValue) {
  _id = id;
  _hideValue = hideValue;
  BaseComponent::FeedData({});
  Show(red, yellow);
  Listen().Event<PriorityPointEvent>(&Self::OnPointChanged);
}

void HudPriorityPoint::Show(int32_t red, int32_t yellow) {
  // The three are bound as optional. If one is missing, the badge stays as it is.
  if (!_red || !_yellow || !_number) {
    return;
  }
  // Red goes before yellow: red 3 with yellow 5 shows 3 on the red point, red 0 with yellow 5
  // shows 5 on the yellow one. With both at 0 neither point is shown and the text is empty.
  const int32_t count = red >= 1 ? red : yellow;
  _red->SetActive(red > 0);
  _yellow->SetActive(yellow > 0 && red < 1);
  _number->Object().SetActive(!_hideValue);
  _number->SetText(count < 1 ? "" : std::to_string(count));
  SetDotSize(Place(), _hideValue);
}

void HudPriorityPoint::OnPointChanged(const PriorityPointEvent& change) {
  if (change.Id == _id) {
    // Each event brings its own setting, and Show reads it, so it is stored first.
    _hideValue = change.HideView;
    Show(change.Red, change.Yellow);
  }
}
