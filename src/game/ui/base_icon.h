// BaseIcon: the one square icon by which every window shows an item, a resource, a hero or a drawing.
//
//   auto data = BaseIconDataUtils::CreateItemIconData(i_item, count, true, false);
//   icon->FeedData(data);           // or data->SetIcon(*icon, onClick): with an action for clicks
//
// The icon itself only shows: which picture, marks, count and tips belong to a thing is up to its data.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "framework/ui/base_component.h"
#include "framework/ui/tips_event_trigger.h"

class BaseTipComponentData;
class HeroConfigCell;
class ItemlistConfigCell;
class ResourceMainConfigCell;
class TipsParameter;

using TipsFilterDelegate = TipsEventTrigger::TipsFilterDelegate;

class BaseIcon : public BaseComponent {
 public:
  using Self = BaseIcon;
  static constexpr const char* Prefab = "child_item_standard_s";

  class BaseIconData;
  class ItemIconData;
  class ResourceIconData;
  class HeroIconData;
  class DrawingIconData;
  class BeastDungeonItemIconData;

  void FeedData(const DataObject& data) override;
  void Release() override;
  static void Describe(WindowDescription<Self>& part);

  // What the data classes fill.
  Ref<engine::Image> _image;        // the frame
  Ref<engine::Image> _imageCenter;  // the thing itself
  Ref<engine::Image> _imageChip;    // marks in the corners
  Ref<engine::Image> _imagePotential;
  Ref<engine::Image> _imageChip_left;
  Ref<engine::Image> _imageConnerMarkLeft;  // of heroes
  Ref<engine::SceneObject> _itemQuantity;
  Ref<engine::Text> _itemQuantityText;
  Ref<engine::SceneObject> _itemNew;
  Ref<engine::Text> _newText;
  Ref<engine::Text> _itemUseTips;
  Ref<engine::Text> _itemName;
  Ref<engine::SceneObject> _itemLock;
  Ref<engine::SceneObject> _itemMask;
};

/// What an icon shows, and what its tips tell. It must be owned by a shared pointer: the tips keep it.
class BaseIcon::BaseIconData : public BrimObject {
 public:
  enum class UITipsType { None = 0, Click = 1, All = 2 };

  int32_t ItemId = 0;
  int64_t ItemCount = 0;
  bool IsShowCount = false;
  bool IsNew = false;
  bool IsShowName = false;
  std::string UseTips;
  bool UseHave = false;  // whether the frame tells if the player has it
  bool IsHave = false;
  std::string Character;  // a text below the name in tips
  bool CanGray = false;
  bool CanLock = false;
  TipsFilterDelegate TipsFilter;
  Delegate<void()> OnClick;
  bool IsShowCustomCount = false;
  std::string CustomCount;
  UITipsType UiTipsType = UITipsType::All;

  virtual void SetIcon(BaseIcon& icon, const Delegate<void()>& onClick = {},
                       const TipsFilterDelegate& tipsFilter = {});
  virtual std::string GetName() const { return NoName; }
  /// Fills what the tips show; false when there are none.
  virtual bool SetTipParameter(TipsParameter& parameter) const;
  /// Content for the tips that are built of components; empty for most things.
  virtual std::vector<std::shared_ptr<BaseTipComponentData>> GetTipsData() { return {}; }
  /// The same thing without any of the settings; heroes and drawings give themselves.
  virtual std::shared_ptr<BaseIconData> Clone() { return Shared(this); }

  void OpenTips(engine::RectTransform& rect, const Delegate<void()>& onClick,
                const TipsFilterDelegate& tipsFilter);
  std::shared_ptr<TipsParameter> GetTipParameter();
  /// Fills the tips of an item by its type.
  bool AnalyzeItemData(int32_t itemid, TipsParameter& parameter) const;

  static constexpr const char* NoName = " No Name ";

 protected:
  /// Frame and picture without marks. The frame of something that the player lacks is an empty one.
  void ShowPlain(BaseIcon& icon, const std::string& frame, const std::string& picture) const;
  void ShowItem(BaseIcon& icon, const ItemlistConfigCell& item) const;
  void ShowResource(BaseIcon& icon, const ResourceMainConfigCell& resource) const;
};

class BaseIcon::ItemIconData : public BaseIconData {
 public:
  bool Locked() const;

  void SetIcon(BaseIcon& icon, const Delegate<void()>& onClick = {},
               const TipsFilterDelegate& tipsFilter = {}) override;
  std::string GetName() const override;
  bool SetTipParameter(TipsParameter& parameter) const override { return AnalyzeItemData(ItemId, parameter); }
  std::shared_ptr<BaseIconData> Clone() override;
};

class BaseIcon::ResourceIconData : public BaseIconData {
 public:
  void SetIcon(BaseIcon& icon, const Delegate<void()>& onClick = {},
               const TipsFilterDelegate& tipsFilter = {}) override;
  std::string GetName() const override;
  bool SetTipParameter(TipsParameter& parameter) const override;
  std::shared_ptr<BaseIconData> Clone() override;
};

/// A reward of the beast dungeon: one of its own items, an ordinary item or a resource.
class BaseIcon::BeastDungeonItemIconData : public BaseIconData {
 public:
  enum class Type { None = 0, DungeonItem = 1, Item = 2, Resource = 3 };
  Type RealType = Type::None;

  void SetIcon(BaseIcon& icon, const Delegate<void()>& onClick = {},
               const TipsFilterDelegate& tipsFilter = {}) override;
  std::string GetName() const override;
  bool SetTipParameter(TipsParameter& parameter) const override;
  std::shared_ptr<BaseIconData> Clone() override;
};

class BaseIcon::HeroIconData : public ItemIconData {
 public:
  explicit HeroIconData(int32_t i_item);

  const ::HeroConfigCell* HeroConfigCell = nullptr;

  void SetIcon(BaseIcon& icon, const Delegate<void()>& onClick = {},
               const TipsFilterDelegate& tipsFilter = {}) override;
  std::vector<std::shared_ptr<BaseTipComponentData>> GetTipsData() override;
  std::shared_ptr<BaseIconData> Clone() override { return Shared(this); }

 private:
  std::vector<std::shared_ptr<BaseTipComponentData>> _tips;
};

class BaseIcon::DrawingIconData : public ItemIconData {
 public:
  bool IsLocked = false;

  void SetIcon(BaseIcon& icon, const Delegate<void()>& onClick = {},
               const TipsFilterDelegate& tipsFilter = {}) override;
  std::string GetName() const override;
  std::shared_ptr<BaseIconData> Clone() override { return Shared(this); }
};

namespace BaseIconDataUtils {

/// The right data for an item: heroes and their chips have their own. Null for an id without a row.
std::shared_ptr<BaseIcon::ItemIconData> CreateItemIconData(int32_t id, int64_t count, bool showCount,
                                                           bool showName);
/// An item or a resource with nothing but its id.
std::shared_ptr<BaseIcon::BaseIconData> CreateIconData(int32_t id, bool isItem);

}  // namespace BaseIconDataUtils
