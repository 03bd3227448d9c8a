// Their registration, and what templates may set.
#include "util/scene/scene_behaviours.h"

#include "engine/animation/timeline.h"
#include "engine/render/lightmaps.h"
#include "engine/scene/component_type.h"

// Registers small scene components and gives the larger ones their work: binding timeline tracks
// to objects, and joining separately baked lightmaps into one scene list. For the latter,
// LoadLightmap gathers the textures of the parts and has each part shift its renderers' indices to
// where its textures begin.
REGISTER_COMPONENT(ScaleSaver);
REGISTER_COMPONENT(AnimationEndEventHandler);
REGISTER_COMPONENT(NullAnimationEventHandler);
REGISTER_COMPONENT(TimelineAssetInformation);
REGISTER_COMPONENT(LightmapSave);

void AnimationEndEventHandler::Describe(engine::ComponentDescription<AnimationEndEventHandler>& type) {
  type.Message("OnAnimationEnd", &AnimationEndEventHandler::OnAnimationEnd);
}

void NullAnimationEventHandler::Describe(engine::ComponentDescription<NullAnimationEventHandler>& type) {
  type.Message("OnAnimationEnd", &NullAnimationEventHandler::OnAnimationEnd);
}

void TimelineAssetInformation::Describe(engine::ComponentDescription<TimelineAssetInformation>& type) {
  type.Field("bindings", &TimelineAssetInformation::bindings);
}

void TimelineAssetInformation::Bind(engine::TimelineDirector* director) const {
  if (director == nullptr || !director->timeline) {
    return;
  }
  // The shorter list decides: with three tracks and two bindings, tracks 0 and 1 are bound.
  for (size_t i = 0; i < std::min(director->timeline->tracks.size(), bindings.size()); ++i) {
    director->Bind(i, bindings[i]);
  }
}

void LightmapSave::Describe(engine::ComponentDescription<LightmapSave>& type) {
  type.Field("textureData", &LightmapSave::textureData);
  type.Field("rendererData", &LightmapSave::rendererData);
}

void LightmapSave::ShowLightmap(int StartIndex) const {
  for (const LightmapRendererData& data : rendererData) {
    if (data.renderer) {
      data.renderer->lightmapIndex = data.lightmapIndex + StartIndex;
      data.renderer->lightmapScaleOffset = data.lightmapScaleOffset;
    }
  }
}

void LightmapLoad::LoadLightmap(const std::vector<LightmapSave*>& Loaders) {
  // The old list goes even if the parts turn out to have no textures.
  ClearLightmap();
  std::vector<engine::Lightmap> lightmaps;
  for (const LightmapSave* saver : Loaders) {
    for (const LightmapSave::LightmapTextureData& data : saver->textureData) {
      lightmaps.push_back({data.lightmapNear, data.lightmapFar});
    }
  }
  if (lightmaps.empty()) {
    return;
  }
  int offset = 0;
  // Must take the parts in the same order as the loop above, or the offsets point to other parts'
  // textures. If the first part has two textures, the second begins at 2, and its index 1 becomes
  // 3.
  for (const LightmapSave* saver : Loaders) {
    saver->ShowLightmap(offset);
    offset += static_cast<int>(saver->textureData.size());
  }
  engine::SceneLightmaps() = std::move(lightmaps);
}

void LightmapLoad::ClearLightmap() {
  engine::SceneLightmaps().clear();
}
