// The lines of a tree and the corners between them: drawn bright where the way is open, dull where it isn't.
#pragma once

#include "framework/ui/attribute_helper.h"
#include "game/ui/topology/topology_ui.h"

class TopologyUILine : public AttributeHelper, public ITopologyLine {
 public:
  using Self = TopologyUILine;
  void ResetScaleX(float scale) override;
  void ResetRotate(float degrees) override;
  void LightUp() override;
  void TakeOff() override;
  void Active() override;
  void Freeze() override;
  void SetPosition(engine::Vector3 position) override { Place().SetLocalPosition(position); }
  engine::Vector3 GetPosition() const override { return Place().LocalPosition(); }
  static void Describe(WindowDescription<Self>& part);

 private:
  Ref<engine::Image> _image;
  Ref<engine::Image> _offImage;
  Ref<engine::SceneObject> _effect;
};

class InflectionPoint : public AttributeHelper, public ITopologyPoint {
 public:
  using Self = InflectionPoint;
  void Active() override;
  void Freeze() override;
  void SetPosition(engine::Vector3 position) override { Place().SetLocalPosition(position); }
  engine::Vector3 GetPosition() const override { return Place().LocalPosition(); }
  static void Describe(WindowDescription<Self>& part);

 private:
  Ref<engine::Image> _image;
  Ref<engine::Image> _offImage;
};
