// The three cases of the item view's right page: a locked drawing, a drawing to forge from, and an owned
// item.
#pragma once

#include <memory>
#include <string>

#include "framework/ui/kit/part_list.h"
#include "framework/ui/kit/window.h"
#include "game/base/resource_constant.h"
#include "game/features/inventory/item_view/drawing_item.h"
#include "game/ui/costs/requirements.h"

class BaseIcon;
class ItemBenefitIncreaseComponent;
class ItemDrawingConfigCell;
struct ItemBenefitIncreaseData;

struct ItemViewRequirementData {
  Amounts ItemResourceReq;
  Amounts ItemForgeReq;  // what forging will cost later; only for information
  // The keys of the texts over them.
  std::string titleKey = "id_requirements";
  std::string forgeTitleKey = "banner_forge_need_material";
  std::string forgeHintKey = "banner_gallery_not_consume";

  bool ShouldShowReq() const;
};

class ItemViewRequirementComponent : public Part<ItemViewRequirementData> {
 public:
  using Self = ItemViewRequirementComponent;
  using Data = ItemViewRequirementData;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnFeed(const Data& data) override;

  Ref<engine::Text> _requireTitleText;
  Ref<PartList> _rows;
  Ref<engine::SceneObject> _forgeTitle;
  Ref<engine::Text> _forgeRequireTitleText;
  Ref<engine::Text> _forgeHintText;
  Ref<PartList> _forgeRows;
};

/// What all cases have. Their buttons follow what the player owns.
class ItemViewCase : public BaseComponent {
 public:
  using Self = ItemViewCase;
  /// Shows the buttons anew, if the case has been fed.
  virtual void OnShow() = 0;

 protected:
  void OnBound() override;
  /// What the button of the shortfall window says; empty for its usual text.
  virtual std::string ShortfallButton() const { return ""; }
  /// What the buttons show of a cost.
  virtual Affordability StateOf(const Amounts& cost) const { return AffordabilityOf(cost); }
  /// Acts at once when the cost is owned, and after the shortfall window when it can be bought. Otherwise a
  /// toast says that something is lacking.
  void WhenPaid(const Amounts& cost, PaidAction action) const;

  Ref<engine::Text> _titleText;
  Ref<ItemViewRequirementComponent> _badgeRequirement;
};

/// What both cases of a drawing have: two icons with the deed between them, and its button in two looks.
class ItemViewDrawingCase : public ItemViewCase {
 public:
  using Self = ItemViewDrawingCase;

 protected:
  /// `deed` stands in the objects' names: "p_btn_forge_1". Gives the scrolling middle of the page.
  static Pane DescribeFrame(Pane page, const std::string& deed, const std::string& deedKey,
                            const std::string& buttonKey, OwnerMethod<> onClick);
  void ShowButtonsFor(const Amounts& cost);
  virtual std::string NameOf(const ItemDrawingConfigCell& drawing) const;
  virtual ItemViewRequirementData Requirements() const = 0;

  const IDrawingItemConfig* drawingCell = nullptr;

  Ref<BaseIcon> _lockedIcon;
  Ref<BaseIcon> _unLockIcon;
  Ref<engine::Button> _buttonWhileShort;
  Ref<engine::Button> _buttonWhileOwned;
  Ref<engine::SceneObject> _highlightObj;
};

/// A drawing that has to be activated before anything is forged from it. Fed a pointer to an
/// IDrawingItemConfig.
class ItemViewRightPageCase0 : public ItemViewDrawingCase {
 public:
  using Self = ItemViewRightPageCase0;
  /// The keys of the feature's words.
  struct Captions {
    std::string gain;  // what the activated drawing is good for
    std::string tap;   // what a tap on its item shows
    std::string deed = "id_uppercase_activate";
    std::string activate = "banner_activate_gallery";
  };
  static void DescribeWith(Pane page, const Captions& captions);

  void OnFeedData(const DataObject& data) override;
  void OnShow() override;

 protected:
  /// The feature sends its request.
  virtual void Activate(int32_t drawingId, int64_t diamond) = 0;
  virtual void OnClickActivateBtn();
  ItemViewRequirementData Requirements() const override;

 private:
  const Amounts& ActivationCost() const;

  Ref<BaseIcon> _unLockBigIcon;
};

/// It is fed a pointer to an IDrawingItemConfig.
class ItemViewRightPageCase1 : public ItemViewDrawingCase {
 public:
  using Self = ItemViewRightPageCase1;
  /// `forgeKey` is the feature's word for forging.
  static void DescribeWith(Pane page, const std::string& forgeKey);

  void OnFeedData(const DataObject& data) override;
  void OnShow() override;

 protected:
  virtual void ShowBtnGroup();
  /// The feature sends its request: `WhenPaid(drawingCell->GetResourceConsumeProduct(), ...)`.
  virtual void OnClickForgeBtn() = 0;
  ItemViewRequirementData Requirements() const override;

 private:
  Ref<ItemBenefitIncreaseComponent> _benefieInc;
};

/// It is fed an IDrawingItem.
class ItemViewRightPageCase2 : public ItemViewCase {
 public:
  using Self = ItemViewRightPageCase2;
  /// The keys of the feature's words on the buttons.
  struct Captions {
    std::string decompose;
    std::string remove;
    std::string equip;
    std::string replace;
    std::string enhance;
  };
  /// A further line below the item's name goes into `page.In("p_group_texts")`.
  static void DescribeWith(Pane page, const Captions& captions);

  void OnFeedData(const DataObject& data) override;
  void OnShow() override;
  bool HasItem() const { return _drawingItemConfigCell != nullptr; }

  /// Whether the active owner's slot holds an item.
  virtual bool HasItemInLeftActive() const = 0;
  virtual void OnClickEquipBtn() = 0;
  virtual void OnClickReplaceBtn() = 0;

 protected:
  /// The Id of the resource that levels the item.
  virtual std::string ExpResource() const { return ResourceConstant::BUILDING_BADGE_EXP; }
  virtual ItemBenefitIncreaseData Benefits() const;
  virtual void ShowBtnGroup();
  virtual void ShowHighLightObj() {}
  virtual void OnClickDecomposeBtn() = 0;
  virtual void OnClickRemoveBtn() = 0;
  virtual void OnClickEnhanceBtn() = 0;

  /// Marks inserting for a better item, and enhancing for the inserted one when its experience is there.
  void ShowHighLights(bool isBetterThanInserted);
  /// The cost of the next level.
  Amounts ExpToNextLevel() const;
  /// Acts at once when the experience for the next level is there, else after the shortfall window.
  void WithExpToNextLevel(PaidAction upgrade) const;
  /// For orders about the owner's slot, by whose turn another item may lie in it: `order` has to compare.
  void WhenFree(const Lockable& button, Delegate<void()> order) const;
  /// Opens the decompose dialog for the item, which yields experience. The texts are keys or finished.
  void AskToDecompose(std::string title, std::string inquiry, std::string reward,
                      Delegate<void(int32_t itemId, int64_t count)> onConfirm) const;

  std::shared_ptr<IDrawingItem> _drawingItem;
  const IDrawingItemConfig* _drawingItemConfigCell = nullptr;

  Ref<engine::Button> _decomposeBtn;
  Ref<engine::Button> _removeBtn;
  Ref<engine::Button> _equipBtn;
  Ref<engine::Button> _replaceBtn;
  Ref<engine::Button> _enhance1Btn;  // while experience is lacking
  Ref<engine::Button> _enhance2Btn;
  Ref<engine::SceneObject> _highlightEquipObj;
  Ref<engine::SceneObject> _highlightEnhanceObj;

 private:
  Amounts Experience(int64_t amount) const;

  Ref<BaseIcon> _baseIcon;
  Ref<engine::Text> _hintText;
  Ref<ItemBenefitIncreaseComponent> _benefieInc;
  Ref<engine::Text> _maxLevelText;
};
