/*
 * Shows the picture of one participant: a portrait or custom icon, a sprite taken from a place's
 * prefab, or a placeholder for its side. Each new picture starts with Release, which cancels
 * pending creations and destroys the former place, so that a prefab arriving late can't replace a
 * newer picture.
 */
#include "game/features/military/wars/war_member_picture.h"

#include "engine/render/sprite_renderer.h"
#include "framework/assets/custom_icon_loader.h"

REGISTER_PART(WarMemberPicture);

void WarMemberPicture::Describe(WindowDescription<Self>& part) {
  part.Image(BIND(_picture)).Grow();
}

void WarMemberPicture::Release() {
  _helper.CancelAllCreate();
  GameObjectCreateHelper::DestoryGameObject(_place.Get());
  _place = {};
}

void WarMemberPicture::ShowPlaceholder(bool isDefense) {
  Release();
  ShowSprite(_picture, isDefense ? "sp_icon_placeholder_defender" : "sp_icon_placeholder_attacker");
}

void WarMemberPicture::OnFeed(const WarMember& member) {
  Release();
  if (member.Prefab.empty() && member.Portrait.empty() && member.CustomIcon.empty()) {
    ShowPlaceholder(member.IsDefense);  // it is no longer there
  } else if (member.Prefab.empty()) {
    CustomIconLoader::Instance().RequestCustomIcon(_picture.Get(), member.Portrait, member.CustomIcon);
  } else {
    _helper.CreateGameObject(member.Prefab, To<&Self::ShowPlace>(this));
  }
}

/// Places are drawn for the map's view, so their picture fits here as it is.
void WarMemberPicture::ShowPlace(engine::SceneObject* place) {
  if (place == nullptr) {
    return;
  }
  _place = Ref<engine::SceneObject>(place);
  // The first renderer that has a sprite gives the picture. The place itself is then hidden, but
  // kept until the next Release destroys it.
  for (const engine::SpriteRenderer* sprite : place->GetAllInChildren<engine::SpriteRenderer>()) {
    if (sprite->GetSprite()) {
      _picture->SetSprite(sprite->GetSprite());
      break;
    }
  }
  place->SetActive(false);
}
