// PartList: a few copies of one part, as Pane::Repeat describes them. Copies are used again.
//
//   _rewards->SetItems(rewards);                                       // feeds one copy with each
//   _rows->Clear();  _rows->Add<PropertyItem>().SetData(name, value);  // or by hand
#pragma once

#include <vector>

#include "engine/scene/component_type.h"
#include "framework/ui/base_component.h"

namespace Brimwork {

class PartList : public engine::Component {
 public:
  template <class Items>
  void SetItems(const Items& items) {
    Clear();
    _isFilled = true;
    for (const auto& item : items) {
      Add<BaseComponent>().FeedData(DataObject::Of(item));
    }
  }

  /// Releases and hides all copies.
  void Clear();
  template <class T>
  T& Add() {
    return dynamic_cast<T&>(Next());
  }

  size_t Count() const { return _count; }
  /// Whether it has been given its items, if only none.
  bool IsFilled() const { return _isFilled; }
  template <class T>
  T& At(size_t index) const {
    return dynamic_cast<T&>(*_copies.at(index));
  }

 private:
  AttributeHelper& Next();

  std::vector<Ref<AttributeHelper>> _copies;
  size_t _count = 0;  // the first ones are in use
  bool _isFilled = false;
};

/// Shows the hint of the table or part list on its object while that is empty.
class EmptyHint : public engine::Component {
 public:
  void OnLateFrame() override;
  static void Describe(engine::ComponentDescription<EmptyHint>& type);

 private:
  Ref<engine::RectTransform> _hint;
  bool _isAwaited = false;  // nobody knows whether it is empty before it is filled
};

}  // namespace Brimwork
