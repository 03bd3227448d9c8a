// The icons of a beast's skills: one icon, a slot for one, and the row of all that a beast has.
#pragma once

#include "game/ui/kit.h"

class BeastSkillMainConfigCell;
class BeastSquadSkillConfigCell;
class DungeonSkillConfigCell;

/// Gets the level of the skill that was tapped. A skill that isn't learned takes no taps.
using BeastSkillCallback = Delegate<void(const BeastSkillMainConfigCell& level)>;

class BeastSkillIcon : public BaseComponent {
 public:
  using Self = BeastSkillIcon;
  static constexpr const char* Prefab = "child_beast_skill";

  void SetData(int64_t uid, int32_t beastInternalId, int32_t skillTypeInternalId,
               BeastSkillCallback callback = {});
  void SetData4Mail(int32_t i_beast, int32_t i_skill_type, int32_t skill_level, bool unlocked);
  void SetSquadSkill(const BeastSquadSkillConfigCell& skill, bool unlocked);
  void SetDungeonSkill(const DungeonSkillConfigCell& skill, bool unlocked);
  void Clear();
  void HideRedPoint() { SetVisible(_rootCanLevelUp, false); }
  void Release() override;
  static void Describe(WindowDescription<Self>& part);

 protected:
  void OnBound() override { _button->SetEnabled(false); }

 private:
  void Show(std::string_view icon, bool isUnlocked, std::optional<int32_t> level = std::nullopt);
  void OnClicked();

  Ref<engine::Button> _button;
  Ref<engine::Image> _imageIcon;
  Ref<engine::SceneObject> _rootLocked;
  Ref<engine::SceneObject> _rootLevel;
  Ref<engine::Text> _textLevel;
  Ref<engine::SceneObject> _rootCanLevelUp;
  const BeastSkillMainConfigCell* _level = nullptr;
  BeastSkillCallback _callback;
};

/// Windows embed the icon itself, so its slot needs no class of its own.
using BeastSkillComponent = BeastSkillIcon;

class BeastSkillContainerComponent : public BaseComponent {
 public:
  using Self = BeastSkillContainerComponent;

  void SetData(int64_t uid, int32_t beastInternalId, const BeastSkillCallback& callback = {});
  /// Holds from the next SetData on.
  void HideRedPoint() { _hidesRedPoints = true; }
  static void Describe(WindowDescription<Self>& part);

 private:
  Ref<PartList> _skills;
  bool _hidesRedPoints = false;
};
