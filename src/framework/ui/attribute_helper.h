// AttributeHelper: root of every UI behaviour whose fields come from its template.
//
// Which object each field is, what its control calls and which text it shows stands in the class's
// description (window_description.h). Bind() carries that out once, when the object awakes or when somebody
// needs it earlier.
#pragma once

#include <string_view>
#include <vector>

#include "engine/scene/scene_object.h"
#include "engine/scene/transform.h"
#include "engine/ui/widgets_fwd.h"
#include "framework/core/brim_behaviour.h"
#include "framework/core/listeners.h"

namespace Brimwork {

class TableView;
struct ClassDescription;
template <class T>
class WindowDescription;

class AttributeHelper : public BrimBehaviour {
 public:
  /// Undoes what the class has attached; windows call it on their parts when they close.
  void Release() override {}
  virtual void Bind();

  /// The object of that name below this one, as it was when Bind ran; null when there is none.
  engine::Transform* GetTransformWithUniqueName(std::string_view name) const;
  template <class T>
  T* GetWithUniqueName(std::string_view name) const {
    const engine::Transform* place = GetTransformWithUniqueName(name);
    return place ? place->Object().Get<T>() : nullptr;
  }

  void OnAwake() override { Bind(); }

  /// What a window listens to until it closes, and a part until it is destroyed.
  Listeners& Listen() { return _listeners; }

 protected:
  /// Once, when the fields are filled: the place for a part to listen to its own widgets.
  virtual void OnBound() {}

  bool initialized = false;

 private:
  struct NamedPlace {
    size_t name;  // its hash: a window has hundreds, and is done with most of them once it is bound
    Ref<engine::Transform> place;
  };
  void IndexNames(engine::Transform& place);
  void IndexInnerParts(const engine::Transform& place);
  void IndexOwnNames(engine::Transform& place);
  void BindFields(const ClassDescription& description);

  std::vector<NamedPlace> _names;  // of several with one name the last counts
  Listeners _listeners{this};
};

}  // namespace Brimwork
