// Parts of mails that show what the player has got.
#pragma once

#include <vector>

#include "game/features/mail/components/mail_builder.h"
#include "game/ui/widgets/template_creator.h"

class BaseIcon;

/// An item or a resource with its name and how much there is of it.
class MailRewardSlot : public AttributeHelper {
 public:
  using Self = MailRewardSlot;
  void ShowItem(int32_t id, int64_t count);
  void ShowResource(int32_t id, int64_t count);
  static void Describe(WindowDescription<Self>& part);

 private:
  void Show(const DataObject& icon, const std::string& name, int64_t count);

  Ref<engine::SceneObject> _iconRoot;
  Ref<engine::Text> _textName;
  Ref<BaseIcon> _icon;
};

/// Resources, then items, each by their priority: {"resource_main": {id: count}, "itemlist": {id: count}}.
class MailMonsterRewardComponent : public BaseMailComponent {
 public:
  using Self = MailMonsterRewardComponent;
  static void Describe(WindowDescription<Self>& part);

 protected:
  void Show(const Json& data) override;
  void ShowRewards(const Json& rewards);

  Ref<engine::Text> _rewardText;

 private:
  Ref<MailRewardSlot> _slot;
  TemplateCreator<MailRewardSlot> _slots;
};

/// With a reason for them.
class MailGveRewardComponent : public MailMonsterRewardComponent {
 public:
  using Self = MailGveRewardComponent;
  static void Describe(WindowDescription<Self>& part);

 protected:
  void Show(const Json& data) override;

 private:
  Ref<engine::Text> _textReason;
};

/// What a battle has brought: {"resources": {id: count}}.
class MailLootComponent : public MailMonsterRewardComponent {
 public:
  using Self = MailLootComponent;
  static void Describe(WindowDescription<Self>& part);

 protected:
  void Show(const Json& data) override;
};

/// Gold for kills and losses.
class MailPensionComponent : public BaseMailComponent {
 public:
  using Self = MailPensionComponent;
  static void Describe(WindowDescription<Self>& part);

 protected:
  void Show(const Json& data) override;

 private:
  Ref<engine::Text> _valueKills;
  Ref<engine::Text> _valueWound;
};

/// A bonus for some time.
class MailTimerBuffRewardComponent : public BaseMailComponent {
 public:
  using Self = MailTimerBuffRewardComponent;
  static void Describe(WindowDescription<Self>& part);

 protected:
  void Show(const Json& data) override;

 private:
  Ref<engine::Image> _icon;
  Ref<engine::Text> _textName;
  Ref<engine::Text> _textDescription;
  Ref<engine::Text> _value;
  Ref<engine::Text> _duration;
};
