// Authored refinements of templates: files <class name>.window or <template name>.window.
//
// A file is a tree like that of a template, with as much in it as matters:
//   {"children": [{"name": "p_btn_inventory",
//                  "rect": {"anchorMin": [1, 0], "anchorMax": [1, 0], "position": [-60, 60]}}]}
// An object of the description takes the place in the tree, the rectangle and the settings that it has here,
// and keeps the rest. New objects are added. Whatever isn't mentioned stays where it is; with "only": true on
// an object, nothing else stays in it but objects that fields need. "free": true lets the object's children
// lie where they say instead of in rows.
#pragma once

#include "base/json.h"
#include "engine/assets/asset.h"

namespace Brimwork {

struct ClassDescription;

class WindowOverlay : public engine::Asset {
 public:
  explicit WindowOverlay(Json changes) : tree(std::move(changes)) {}
  const Json tree;
};

/// Lays the class's own file, if there is one, over its template.
Json Refined(Json tree, const ClassDescription& description);
/// Files are read again, since they may have changed.
void ForgetOverlays();

/// Lays any changes over a template.
Json Merge(Json tree, const Json& changes);

}  // namespace Brimwork
