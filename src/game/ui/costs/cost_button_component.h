// CostButtonComponent: a button with its price.
#pragma once

#include <any>
#include <memory>
#include <string>

#include "framework/ui/base_component.h"

class CostButtonComponent : public BaseComponent {
 public:
  using Self = CostButtonComponent;
  struct Data {
    std::string text;
    std::string icon;
    int32_t cost = 0;
    bool lack = false;  // the player can't pay
    bool isFree = false;
    std::any userdata;
    Delegate<void(const Data& data, engine::RectTransform& rect)> onClick;
  };

  void OnFeedData(const DataObject& data) override;  // a shared Data, which it keeps
  void Release() override;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnClicked();

  Ref<engine::Image> _iconCost;
  Ref<engine::Text> _textCost;
  Ref<engine::Text> _valueCost;
  std::shared_ptr<Data> _data;
};
