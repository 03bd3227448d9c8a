// ReusedComponentPool: copies of one part of a window, used again each time the window shows other data.
// New windows use PartList.
//
//   _pool.Initialize(_rowTemplate);
//   _pool.Reset();
//   for (const auto& row : rows) { _pool.GetItem().FeedData(row); }
#pragma once

#include <vector>

#include "engine/scene/transform.h"
#include "framework/ui/base_component.h"

namespace Brimwork {

template <class T>
class ReusedComponentPool : public BrimObject {
 public:
  /// Takes all such parts around the source as the first items, the source among them.
  void Initialize(Ref<T> sourcePart) {
    if (!sourcePart) {
      return;
    }
    source = sourcePart;
    reusedList.clear();
    const engine::Transform* parent = source->Place().Parent();
    const engine::SceneObject& around = parent ? parent->Object() : source->Object();
    for (T* part : around.template GetAllInChildren<T>(true)) {
      reusedList.emplace_back(part);
    }
    Reset();
  }

  T& GetItem() {
    if (static_cast<size_t>(usedIndex) >= reusedList.size()) {
      engine::SceneObject& copy = engine::Instantiate(source->Object(), source->Place().Parent());
      copy.SetLayer(source->Object().Layer(), true);
      copy.Place().SetLocalRotation(engine::Quaternion(1, 0, 0, 0));
      copy.Place().SetLocalScale(engine::Vector3(1));
      reusedList.emplace_back(copy.template Get<T>());
    }
    T& item = *reusedList[static_cast<size_t>(usedIndex++)];
    item.Object().SetActive(true);
    item.IsActive = true;
    return item;
  }

  void Reset() {
    for (const Ref<T>& item : reusedList) {
      if (item) {
        item->Object().SetActive(false);
        item->IsActive = false;
        item->Release();
      }
    }
    usedIndex = 0;
  }

  void Release() override {
    BrimObject::Release();
    for (const Ref<T>& item : reusedList) {
      if (item) {
        item->Release();
      }
    }
    reusedList.clear();
    usedIndex = 0;
  }

  const std::vector<Ref<T>>& ReusedList() const { return reusedList; }

 private:
  std::vector<Ref<T>> reusedList;
  int usedIndex = 0;  // items handed out since the last reset
  Ref<T> source;
};

}  // namespace Brimwork
