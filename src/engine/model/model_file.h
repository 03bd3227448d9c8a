// Models: a glTF 2.0 binary (.glb) is an object template.
//
// The template's root bears the file's name and an Animator; the nodes are its children, by their names. A
// node with a mesh has a renderer, whose material has the base colour as "_Color". glTF is right-handed, so x
// is mirrored: a model looks the same as in other programs, and still faces +z.
//
// The first clip is the start state. The "extras" of a clip say how it is played:
//   {"loop": false, "next": "idle", "also": ["action_attack"], "events": [{"time": 0.4, "call": "OnHit"}]}
// "also" gives it more state names. The "extras" of a mesh may name others, with fewer triangles, that stand
// in where the model is small in the picture, and where it is tiny: {"far": 1, "farther": 2}. The "extras" of
// the scene refine the model, see object_template.h.
#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/assets/object_template.h"

namespace engine {

/// Whether the scene's "extras" are read. A program without the components that they name ignores them.
enum class ModelExtras { Read, Ignore };

/// A broken file gives one log line and a chequered box. What a sound file holds beyond triangles, base
/// colours, skins and linear or stepped clips is left out, and named in one log line.
std::shared_ptr<ObjectTemplate> ReadModel(const std::string& name, std::string_view bytes,
                                          ModelExtras extras = ModelExtras::Read);

}  // namespace engine
