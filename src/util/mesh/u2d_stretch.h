// U2DStretch: sizes one widget in the scene so that it covers another one and a margin around it.
#pragma once

#include "util/mesh/u2d_widget_mesh.h"

class U2DStretch : public BrimBehaviour {
 public:
  Ref<U2DWidgetMesh> m_Source;
  // Margins in the source's widget units; positive ones grow outwards.
  float m_Left = 0;
  float m_Right = 0;
  float m_Bottom = 0;
  float m_Top = 0;
  Ref<U2DWidgetMesh> m_Target;  // none: the first widget on this object or below it

  void Release() override {}
  void OnBegin() override;
  void OnLateFrame() override;
  static void Describe(engine::ComponentDescription<U2DStretch>& type);
};
