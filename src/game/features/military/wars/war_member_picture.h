// WarMemberPicture: the place on the map that is attacked, or the face of a player or monster.
#pragma once

#include "framework/assets/game_object_create_helper.h"
#include "game/features/military/wars/war_data.h"
#include "game/ui/kit.h"

class WarMemberPicture : public Part<WarMember> {
 public:
  using Self = WarMemberPicture;
  static void Describe(WindowDescription<Self>& part);

  void ShowPlaceholder(bool isDefense);
  void Release() override;

 private:
  void OnFeed(const WarMember& member) override;
  void ShowPlace(engine::SceneObject* place);

  Ref<engine::Image> _picture;
  GameObjectCreateHelper _helper;
  Ref<engine::SceneObject> _place;  // keeps the sprite of the place loaded
};
