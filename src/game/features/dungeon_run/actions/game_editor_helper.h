// What the records of animations need of the authoring tool. The game has no such tool, so it finds no assets
// there.
#pragma once

#include <array>
#include <string>
#include <string_view>

#include "engine/scene/scene_object.h"

namespace engine {
class AudioClip;
}

namespace GameEditorHelper {

inline constexpr std::array<std::string_view, 4> LoadingPaths = {
    "Assets/__ArtData/_Resources/", "Assets/__UIData/_Resources/", "Assets/__ArtData/Resources/",
    "Assets/__UIData/Resources/"};

/// The path by which the game loads a file of the authoring tool: without the loading path and the extension.
std::string ToRuntimePath(std::string path);
template <class T>
std::shared_ptr<T> ToEditorPath(const std::string& /*path*/, const std::string& /*extension*/) {
  return nullptr;
}
inline engine::SceneObject* CreatePreviewObject(const std::string& /*uri*/) {
  return nullptr;
}
/// Plays a sound once, on an object of its own that goes when it is over.
void PlayClipAtPoint(const std::shared_ptr<engine::AudioClip>& clip, engine::Vector3 position, float volume);
void DestroyAfterSeconds(engine::SceneObject& object, float time);

}  // namespace GameEditorHelper
