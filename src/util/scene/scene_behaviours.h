// Small behaviours that scene content relies on.
#pragma once

#include <memory>
#include <tuple>
#include <vector>

#include "base/delegate.h"
#include "engine/render/scene_renderer.h"
#include "engine/scene/component.h"

namespace engine {
class Texture;
class TimelineDirector;
}  // namespace engine

/// Remembers the size that a particle system was made with, so that it can be scaled again and again.
class ScaleSaver : public engine::Component {
 public:
  float scale = 1;
};

/// Tells whoever listens that an animation of its object has ended.
class AnimationEndEventHandler : public engine::Component {
 public:
  Delegate<void()> onAnimationEnd;

  void OnAnimationEnd() { onAnimationEnd(); }
  static void Describe(engine::ComponentDescription<AnimationEndEventHandler>& type);
};

/// For objects whose animations tell of their end though nobody listens.
class NullAnimationEventHandler : public engine::Component {
 public:
  void OnAnimationEnd() {}
  static void Describe(engine::ComponentDescription<NullAnimationEventHandler>& type);
};

/// Says which objects of the scene the tracks of a cut scene move, in the order of the tracks.
class TimelineAssetInformation : public engine::Component {
 public:
  std::vector<Ref<engine::SceneObject>> bindings;

  /// Tracks beyond the end of the list stay as they are.
  void Bind(engine::TimelineDirector* director) const;
  static void Describe(engine::ComponentDescription<TimelineAssetInformation>& type);
};

/// The baked light of one part of a scene, which was made on its own.
class LightmapSave : public engine::Component {
 public:
  struct LightmapTextureData {
    std::shared_ptr<engine::Texture> lightmapNear;  // direction
    std::shared_ptr<engine::Texture> lightmapFar;   // colour
    static auto Fields() {
      return std::tuple(engine::RecordField("near", &LightmapTextureData::lightmapNear),
                        engine::RecordField("far", &LightmapTextureData::lightmapFar));
    }
  };
  struct LightmapRendererData {
    Ref<engine::SceneRenderer> renderer;
    int lightmapIndex = 0;  // in this part's own textures
    engine::Vector4 lightmapScaleOffset{1, 1, 0, 0};
    static auto Fields() {
      return std::tuple(engine::RecordField("renderer", &LightmapRendererData::renderer),
                        engine::RecordField("index", &LightmapRendererData::lightmapIndex),
                        engine::RecordField("scaleOffset", &LightmapRendererData::lightmapScaleOffset));
    }
  };

  std::vector<LightmapTextureData> textureData;
  std::vector<LightmapRendererData> rendererData;

  /// Points the renderers to their textures, which begin at this place of the scene's list.
  void ShowLightmap(int StartIndex) const;
  static void Describe(engine::ComponentDescription<LightmapSave>& type);
};

/// Joins the baked light of several parts into that of the scene.
namespace LightmapLoad {

void LoadLightmap(const std::vector<LightmapSave*>& Loaders);
void ClearLightmap();

}  // namespace LightmapLoad
