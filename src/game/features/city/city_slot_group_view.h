// The trees and clouds over an area that isn't open yet, and what a tap on them does.
#pragma once

#include <memory>

#include "base/ref.h"
#include "data/city_constant.h"
#include "framework/assets/game_object_create_helper.h"
#include "framework/assets/visual_effect.h"
#include "framework/core/scene_contracts.h"
#include "game/base/tile.h"

class CitySlotGroup;

class CitySlotGroupView : public BrimObject, public ITileView, public IInteractiveableReceiver {
 public:
  explicit CitySlotGroupView(engine::SceneObject& root);

  void Release() override;
  void SetTile(ITile* tile) override;
  ITile* GetTile() const override;
  virtual void Show();
  virtual void Hide();
  /// Puts up what belongs over the area as it is now.
  void InitView();
  /// The player's city record has changed.
  void UpdateView();
  engine::Transform* GetAttachRoot() const;

  /// The cloud over an area that may be opened now fades away.
  void PlayCloudClearVfx();
  /// The whole cover is cleared away.
  void PlayDestoryAnimation();

  void OnClick(engine::SceneObject& go) override;

 private:
  static constexpr int32_t TUTORIAL_AREA =
      1000004;  // fought for in the first tutorial, whatever its row says
  static constexpr const char* TREE_PREFIX = "Prefab/City/UnlockSlot/tree_unlock_";
  static constexpr const char* CLOUD_LOCKED_PREFIX = "Prefab/City/UnlockSlot/cloud_lock_";
  static constexpr const char* CLOUD_UNLOCK_PREFIX = "Prefab/City/UnlockSlot/cloud_unlock_";

  CityConstant::SlotGroupStats Status() const;
  CityConstant::SlotGroupUnlock UnlockType() const;
  bool IsUnlockConditionSatisfied() const;
  void AddCover(Ref<engine::SceneObject>& cover, const char* prefix);
  static void RemoveCover(Ref<engine::SceneObject>& cover);
  void AddLockTypeEffect(bool isSatisfied);
  void OpenUnlockWindow();
  void ClickLocked();

  EffectCreater _unlockItemEft;
  GameObjectCreateHelper _helper;
  CitySlotGroup* _slotGroup = nullptr;  // owns the view
  Ref<engine::SceneObject> _root;
  Ref<engine::SceneObject> _treeGo;
  Ref<engine::SceneObject> _lockedCloudGo;  // over an area that can't be opened yet
  Ref<engine::SceneObject> _unlockCloudGo;  // over one that can
};
