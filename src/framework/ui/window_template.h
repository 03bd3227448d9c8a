// WindowTemplates: the objects that windows and their parts are copied from.
//
// Each described class has a template that its panes give. A .window file is laid over it: objects of the
// same name take its settings and places, and what it doesn't mention stays as it is. So a file may hold a
// whole window or just the place of one button.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>

#include "base/json.h"
#include "engine/scene/scene_object.h"
#include "framework/ui/ui_mediator_property.h"

namespace Brimwork {

struct ClassDescription;

class WindowTemplates {
 public:
  /// A new window, active, below the root of its layer or at the top of the scene; none when neither a class
  /// nor a file is known for it.
  static Ref<engine::SceneObject> Create(const UIMediatorProperty& property, engine::Transform* root);

  /// What a class's objects are copied from. Made once for each width, which only matters for parts.
  static std::shared_ptr<engine::SceneObject> Of(const ClassDescription& description, float width = 0);
  /// The same as a JSON tree, with what is authored for it: a start for files of one's own.
  static Json Tree(const ClassDescription& description, float width = 0);

  /// Makes the template of the largest window that has none yet, so that the window opens sooner. False when
  /// there is nothing left to do. All of them take 20 MB.
  static bool PrepareNext();
  /// For a part that windows put together at run time.
  static void PrepareAlso(const std::type_info& part);

  /// Forgets all templates, since files or the language may have changed.
  static void Clear();
};

}  // namespace Brimwork
