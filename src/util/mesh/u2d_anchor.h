// U2DAnchor: keeps its object at a side or corner of a widget in the scene.
#pragma once

#include "util/mesh/u2d_widget_mesh.h"

class U2DAnchor : public BrimBehaviour {
 public:
  enum class Side { BottomLeft, Left, TopLeft, Top, TopRight, Right, BottomRight, Bottom, Center };

  Ref<U2DWidgetMesh> m_Source;
  Side m_Side = Side::Center;

  void Release() override {}
  void OnLateFrame() override;
  static void Describe(engine::ComponentDescription<U2DAnchor>& type);
};
