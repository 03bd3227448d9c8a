// Looks of rows by their place on the screen: ColorItemComponent gives them two colours in turn,
// DivideLineComponent a line below each but the last. Rows of one list carry one group number.
#pragma once

#include "engine/render/color.h"
#include "engine/scene/component.h"
#include "engine/ui/widgets_fwd.h"

namespace Brimwork {
class TableView;
}

class ColorItemComponent : public engine::Component {
 public:
  int group_id = -1;
  bool useGroup = false;
  engine::Color sprite_state_0{1, 1, 1, 0};
  engine::Color sprite_state_1{1, 1, 1, 0.06f};
  Ref<engine::Graphic> image;  // the one on the same object unless set

  void SetIndex(int index);
  void SetIndexWithoutGroup(int index);

  void OnEnable() override { SetGroup(group_id, *this); }
  void OnDisable() override { RemoveGroup(group_id, *this); }
  static void Describe(engine::ComponentDescription<ColorItemComponent>& type);

  static void SetGroup(int group, ColorItemComponent& item);
  static void RemoveGroup(int group, ColorItemComponent& item);
  /// Colours a group by the height of its rows, now or in the next frame.
  static void ReLayOutGroup(int group);
  static void ReLayOutGroupDelay(int group);
  /// Rows of a table view are coloured by their place in the list.
  static void SetTableView(Brimwork::TableView& view);
};

/// A cell that carries one.
struct IColorItem {
  virtual ~IColorItem() = default;
  virtual ColorItemComponent* GetColorComponent() = 0;
};

class DivideLineComponent : public engine::Component {
 public:
  int group_id = -1;

  void OnEnable() override;
  void OnDisable() override;
  static void Describe(engine::ComponentDescription<DivideLineComponent>& type);
};
