// The rows of the item tips. A row waits in the window's pool and is opened in one of its columns.
#pragma once

#include <memory>
#include <string>

#include "data/config/records.h"
#include "framework/ui/attribute_helper.h"
#include "framework/ui/data_object.h"
#include "game/ui/base_icon.h"

class TipsContentItemBase : public AttributeHelper {
 public:
  using Self = TipsContentItemBase;

  Ref<engine::Transform> poolParent;
  Ref<engine::Transform> runParent;
  // Settings of templates whose rows have a place or a size of their own.
  bool KeepLocPosition = false;
  engine::Vector3 LocPosition{0};
  bool KeepLocScale = false;
  engine::Vector3 LocScale{1};

  void Register(engine::Transform* pool, engine::Transform* run);
  void Open(engine::Transform* pool, engine::Transform* run, const DataObject& data);
  void Close(bool destory);
  bool Opened() const { return opened; }
  void SetOpened(bool isOpened);

  int SiblingIndex() const { return Place().SiblingIndex(); }
  void SetSiblingIndex(int index) { Place().SetSiblingIndex(index); }
  /// How high the row wants to be; 0 when it has no wish.
  float GetElementLayoutHeight() const;

  virtual void OnOpen(const DataObject& /*data*/) {}
  virtual void OnClose() {}
  static void Describe(engine::ComponentDescription<Self>& type);

 private:
  bool opened = false;
};

/// The thing that the tips are about.
class TipsSingeIconItem : public TipsContentItemBase {
 public:
  using Self = TipsSingeIconItem;
  void OnOpen(const DataObject& data) override;
  static std::string GetName(const BaseIcon::BaseIconData& data) { return data.GetName(); }
  using TipsContentItemBase::Describe;
  static void Describe(WindowDescription<Self>& row);

 private:
  Ref<BaseIcon> icon;
  Ref<engine::Text> itemName;
  Ref<engine::Text> des_text;
};

/// The same with what it can become.
class TipsTwoIconItem : public TipsContentItemBase {
 public:
  using Self = TipsTwoIconItem;
  struct Data {
    std::shared_ptr<BaseIcon::BaseIconData> iconDataLeft;
    std::shared_ptr<BaseIcon::BaseIconData> iconDataRight;
    std::string arrowContentKey;
  };
  void OnOpen(const DataObject& data) override;
  using TipsContentItemBase::Describe;
  static void Describe(WindowDescription<Self>& row);

 private:
  Ref<BaseIcon> iconLeft;
  Ref<engine::Text> _nameLeft;
  Ref<BaseIcon> iconRight;
  Ref<engine::Text> _nameRight;
  Ref<engine::Text> arrowText;
};

class TipsSingeTextContentItem : public TipsContentItemBase {
 public:
  using Self = TipsSingeTextContentItem;
  struct Data {
    std::string content;
    bool view_line = false;
  };
  void OnOpen(const DataObject& data) override;
  using TipsContentItemBase::Describe;
  static void Describe(WindowDescription<Self>& row);

  Ref<engine::Text> content;

 private:
  Ref<engine::SceneObject> divide_line;
};

class TipsBenefitContentItem : public TipsContentItemBase {
 public:
  using Self = TipsBenefitContentItem;
  struct Data {
    Benefit benefit;
    bool view_line = false;
  };
  void OnOpen(const DataObject& data) override;
  using TipsContentItemBase::Describe;
  static void Describe(WindowDescription<Self>& row);

 private:
  Ref<engine::Text> benefitName;
  Ref<engine::Text> benefitVlaue;
  Ref<engine::SceneObject> divide_line;
};

/// A value now and at the highest level.
class TipsBenefitTopContentItem : public TipsContentItemBase {
 public:
  using Self = TipsBenefitTopContentItem;
  struct Data {
    std::string name;
    std::string benefit1;
    std::string benefit2;
    bool view_line = false;
  };
  void OnOpen(const DataObject& data) override;
  using TipsContentItemBase::Describe;
  static void Describe(WindowDescription<Self>& row);

 private:
  Ref<engine::Text> benefitName;
  Ref<engine::Text> benefitVlaue1;
  Ref<engine::Text> benefitVlaue2;
  Ref<engine::SceneObject> divide_line;
};
