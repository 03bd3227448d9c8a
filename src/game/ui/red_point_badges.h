// The badges that any window puts on a button. They follow the counts under their id; see hud_red_point_id.h.
#pragma once

#include <string>

#include "framework/ui/base_component.h"

class PriorityPointEvent;
class RedPointEvent;

/// One red count.
class HudRedPoint : public BaseComponent {
 public:
  using Self = HudRedPoint;
  void FeedData(const std::string& id, int32_t point, bool hideValue = false);
  void Release() override { Listen().End(); }

  void OnAwake() override;
  static void Describe(WindowDescription<Self>& part);

 private:
  using BaseComponent::FeedData;
  void Show(int32_t count);
  void OnPointChanged(const RedPointEvent& change);

  Ref<engine::Text> _number;
  std::string _id;
  bool _hideValue = false;
};

/// A red count, which matters more, or a yellow one.
class HudPriorityPoint : public BaseComponent {
 public:
  using Self = HudPriorityPoint;
  void FeedData(const std::string& id, int32_t red, int32_t yellow, bool hideValue = false);
  void Release() override { Listen().End(); }

  void OnAwake() override;
  static void Describe(WindowDescription<Self>& part);

 private:
  using BaseComponent::FeedData;
  void Show(int32_t red, int32_t yellow);
  void OnPointChanged(const PriorityPointEvent& change);

  Ref<engine::SceneObject> _red;
  Ref<engine::SceneObject> _yellow;
  Ref<engine::Text> _number;
  std::string _id;
  bool _hideValue = false;
};
