// Paths of the authoring tool, and sounds that end by themselves.
#include "game/features/dungeon_run/actions/game_editor_helper.h"

#include <boost/algorithm/string.hpp>

#include "engine/animation/tween.h"
#include "engine/audio/audio_source.h"

std::string GameEditorHelper::ToRuntimePath(std::string path) {
  std::ranges::replace(path, '\\', '/');
  const size_t name = path.rfind('/') + 1;  // 0 without a folder
  // A dot before the name belongs to a folder and stays: a.b/c keeps its whole name.
  if (const size_t extension = path.rfind('.'); extension != std::string::npos && extension >= name) {
    path.resize(extension);
  }
  for (const std::string_view folder : LoadingPaths) {
    boost::erase_all(path, folder);
  }
  boost::trim_if(path, [](char letter) { return letter == '/'; });
  return path;
}

void GameEditorHelper::PlayClipAtPoint(const std::shared_ptr<engine::AudioClip>& clip,
                                       engine::Vector3 position, float volume) {
  if (!clip) {
    return;
  }
  engine::SceneObject& object = engine::SceneObject::Create("One shot audio");
  object.Place().SetPosition(position);
  auto& source = object.Add<engine::AudioSource>();
  source.SetClip(clip);
  source.SetVolume(volume);
  source.Play();
  // The object must outlast the sound, so its life is the clip's length.
  DestroyAfterSeconds(object, clip->Seconds());
}

void GameEditorHelper::DestroyAfterSeconds(engine::SceneObject& object, float time) {
  engine::DelayedCall(&object, time, [target = Ref(&object)] { engine::Destroy(target); });
}
