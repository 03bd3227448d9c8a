// Chooses between two materials.
#include "game/ui/widgets/image_material_etc1_modifier.h"

#include "engine/scene/component_type.h"
#include "engine/ui/image.h"

REGISTER_COMPONENT(ImageMaterialETC1Modifier);

void ImageMaterialETC1Modifier::Describe(engine::ComponentDescription<ImageMaterialETC1Modifier>& type) {
  type.Field("normal", &ImageMaterialETC1Modifier::normal);
  type.Field("etc1", &ImageMaterialETC1Modifier::etc1);
  type.Message("OnSpriteChanged", &ImageMaterialETC1Modifier::OnSpriteChanged);
}

void ImageMaterialETC1Modifier::OnSpriteChanged() {
  // Looks through the children as well, so the component may sit on a parent of the image.
  auto* image = Object().GetInChildren<engine::Image>(true);
  if (image == nullptr) {
    return;
  }
  const auto& sprite = image->GetSprite();
  // An image without a sprite gets the normal material, like one whose sprite has no separate
  // alpha texture.
  const auto& material = sprite && sprite->alphaTexture ? etc1 : normal;
  if (material) {
    // The material has to carry the image's present texture before the image takes it over.
    material->SetTexture("_MainTex", image->MainTexture());
  }
  image->SetMaterial(material);
}
