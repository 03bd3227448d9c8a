// The lines of a tree and the corners between them: drawn bright where the way is open, dull where it isn't.
#pragma once

#include "framework/ui/attribute_helper.h"
#include "game/ui/topology/topology_ui.h"
#include "util/ui/brim_utils.h"

/// Its bright look and its dull one.
template <class Element>
class TopologyLook : public AttributeHelper, public Element {
 public:
  void Active() override { Show(true); }
  void Freeze() override { Show(false); }
  void SetPosition(engine::Vector3 position) override { Place().SetLocalPosition(position); }
  engine::Vector3 GetPosition() const override { return Place().LocalPosition(); }

 protected:
  Ref<engine::Image> _image;
  Ref<engine::Image> _offImage;

 private:
  void Show(bool isBright) {
    BrimUtils::SetVisible(_image, isBright);
    BrimUtils::SetVisible(_offImage, !isBright);
  }
};

class TopologyUILine : public TopologyLook<ITopologyLine> {
 public:
  using Self = TopologyUILine;
  void ResetScaleX(float scale) override;
  void ResetRotate(float degrees) override;
  void LightUp() override;
  void TakeOff() override;
  static void Describe(WindowDescription<Self>& part);

 private:
  Ref<engine::SceneObject> _effect;
};

class InflectionPoint : public TopologyLook<ITopologyPoint> {
 public:
  using Self = InflectionPoint;
  static void Describe(WindowDescription<Self>& part);
};
