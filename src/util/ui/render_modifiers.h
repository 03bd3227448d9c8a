// Behaviours with which a template names the layer of its object, or its place in the order of drawing.
#pragma once

#include <string>

#include "engine/scene/component.h"

namespace Brimwork {

/// An unknown name leaves the layer as it is, with a warning.
class LayerModifier : public engine::Component {
 public:
  const std::string& LayerName() const { return m_LayerName; }
  void SetLayerName(std::string name);
  bool Recursive() const { return m_Recursive; }
  void SetRecursive(bool isRecursive);

  void OnEnable() override { Apply(); }
  void OnBegin() override { Apply(); }  // whoever attaches an object hands it its parent's layer
  static void Describe(engine::ComponentDescription<LayerModifier>& type);

 private:
  void Apply();

  std::string m_LayerName = "Default";
  bool m_Recursive = false;
};

class RendererSortingLayerModifier : public engine::Component {
 public:
  const std::string& SortingLayerName() const { return m_SortingLayerName; }
  void SetSortingLayerName(std::string name);

  void OnBegin() override { SetSortingLayerName(m_SortingLayerName); }
  static void Describe(engine::ComponentDescription<RendererSortingLayerModifier>& type);

 private:
  std::string m_SortingLayerName = "Default";
};

class RendererSortingOrderModifier : public engine::Component {
 public:
  int SortingOrder() const { return m_SortingOrder; }
  void SetSortingOrder(int order);

  void OnBegin() override { SetSortingOrder(m_SortingOrder); }
  static void Describe(engine::ComponentDescription<RendererSortingOrderModifier>& type);

 private:
  int m_SortingOrder = 0;
};

}  // namespace Brimwork
