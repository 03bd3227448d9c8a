// The event centre's two looks of an event: a card in the list, and a slide with a large picture.
#pragma once

#include "game/features/activity/center/center_data.h"
#include "game/ui/kit.h"
#include "game/ui/red_point_badges.h"

/// A card in the list of events.
class ActivityItem : public Part<ActivityBaseCenterData> {
 public:
  using Self = ActivityItem;
  static void Describe(WindowDescription<Self>& part);

  void OnTick();

 private:
  void OnFeed(const ActivityBaseCenterData& event) override;
  void OnClick() { Item().OpenEvent(); }

  Ref<engine::Image> _eventIcon;
  Ref<engine::Text> _eventName;
  Ref<engine::Text> _desc;
  Ref<engine::Text> _startedText;
  Ref<engine::Text> _unstartedText;
  Ref<engine::Text> _stateText;
  Ref<HudRedPoint> _redPoint;
};

/// One slide of the show.
class ActivitySliderShowSlot : public Part<ActivityBaseCenterData> {
 public:
  using Self = ActivitySliderShowSlot;
  static constexpr float Width = 700;
  static constexpr float Height = 552;
  static void Describe(WindowDescription<Self>& part);

  void OnTick();

  int32_t Index = 0;  // among the slides

 private:
  void OnFeed(const ActivityBaseCenterData& event) override;
  void OnClick() { Item().OpenEvent(); }

  Ref<engine::Image> _postImage;
  Ref<engine::Text> _title;
  Ref<engine::Text> _desc;
  Ref<engine::Text> _startedText;
  Ref<engine::Text> _unstartedText;
};
