// BaseToggleButton: a tab with a label for each of its two looks. RankingComponent: the badge of a rank.
#pragma once

#include "framework/ui/toggle_button_list.h"

class BaseToggleButton : public ToggleButton {
 public:
  using Self = BaseToggleButton;
  void SetButtonLabel(std::string_view label) override;
  void SetSelected(bool selected) override;
  static void Describe(WindowDescription<Self>& part);

 private:
  Ref<engine::SceneObject> select1;
  Ref<engine::Text> select2;
  Ref<engine::Text> normaltext;
};

class RankingComponent : public BaseComponent {
 public:
  using Self = RankingComponent;
  /// The first three ranks have medals, the others their number.
  void SetRank(int rank);
  static void Describe(WindowDescription<Self>& part);

 private:
  Ref<engine::Image> _zebraStripe1;
  Ref<engine::Image> _zebraStripe2;
  Ref<engine::Image> _zebraStripe3;
  Ref<engine::Image> _valueRank0;
  Ref<engine::Text> _valueRank1;
};
