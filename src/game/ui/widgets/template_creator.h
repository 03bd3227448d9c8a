// TemplateCreator<T>: fills a list with copies of a hidden row.
//
//   _rows.SetTemplate(_row);
//   for (const auto& friend : friends) _rows.Create()->FeedData(friend);
#pragma once

#include <vector>

#include "engine/scene/scene_object.h"
#include "engine/scene/transform.h"

template <class T>
class TemplateCreator {
 public:
  /// The row that is copied; it is hidden from now on.
  void SetTemplate(const Ref<T>& row) {
    _template = row;
    row->Object().SetActive(false);
  }
  /// Where the next rows go; without it, beside the template.
  void SetParent(engine::Transform* parent) { _parent = parent; }

  Ref<T> Create() {
    const engine::SceneObject& source = _template->Object();
    engine::SceneObject& row = engine::Instantiate(source, _parent ? _parent.Get() : source.Place().Parent());
    row.SetName(source.Name());
    row.SetActive(true);
    return _allCreated.emplace_back(row.Get<T>());
  }

  const std::vector<Ref<T>>& AllCreated() const { return _allCreated; }

  void DestoryAll() {
    for (const Ref<T>& row : _allCreated) {
      if (row) {
        row->Object().SetActive(false);  // until the end of the frame it would take room beside the next ones
        engine::Destroy(Ref<engine::SceneObject>(&row->Object()));
      }
    }
    _allCreated.clear();
  }

 private:
  Ref<T> _template;
  Ref<engine::Transform> _parent;
  std::vector<Ref<T>> _allCreated;
};
