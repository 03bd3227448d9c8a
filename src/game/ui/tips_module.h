// TipsModule: lets any widget open tips, and what those tips are made of.
//
//   ModuleRefer::TipsModule().MakeItemTipsData(*rect, i_item, true, {});  // by a click or a long press
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "data/config/records.h"
#include "framework/core/module_manager.h"
#include "framework/ui/kit/window_parameter.h"
#include "game/ui/base_icon.h"

/// What the tips of a thing show, row by row.
class TipsParameter : public UIMediator::UIParameter {
 public:
  /// A value now and at the highest level.
  struct BenefitTop {
    Benefit Current;
    Benefit Top;
    std::string Condition;  // shown as it is
  };

  Ref<engine::RectTransform> target;  // the widget that was touched; the tips go with it
  std::shared_ptr<BaseIcon::BaseIconData> itemLeft;
  std::shared_ptr<BaseIcon::BaseIconData> itemRight;  // what the first can become
  std::string twoIconArrowKey;
  std::string equipmentRequirement;
  std::string itemDiscription;
  bool isChest = false;
  std::vector<Benefit> benefitList;
  std::vector<BenefitTop> benefitTopList;
  std::vector<std::string> item_getaways;  // keys of texts
};

DECLARE_WINDOW(TipsMediator, TipsParameter);

/// One piece of the tips that are built of components.
class BaseTipComponentData : public BrimObject {
 public:
  /// The component that shows it: a name of TipsConstant.
  virtual const char* Template() const = 0;
};

struct TipUIParameter {
  Ref<engine::RectTransform> target;
  std::vector<std::shared_ptr<BaseTipComponentData>> tipsData;
};
DECLARE_WINDOW(TipUIMediator, TipUIParameter);

/// Opened by the tips of a chest.
struct TipsChestInfoParameter {
  int32_t ItemID = 0;
};
DECLARE_WINDOW(TipsChestInfoMediator, TipsChestInfoParameter);

class TipsModule : public BaseModule {
 public:
  /// Makes a widget open tips, click, or both: with an action for clicks, tips take a long press.
  void MakeTipsEevnt(engine::RectTransform& rectTraget, Delegate<void()> callback,
                     Delegate<void()> clickcllback, TipsFilterDelegate tipsFlter) const;
  void MakeItemTipsData(engine::RectTransform& rectTraget,
                        const std::shared_ptr<BaseIcon::BaseIconData>& data, TipsFilterDelegate tipsFlter,
                        Delegate<void()> clickcllback, bool useTips) const;
  void MakeItemTipsData(engine::RectTransform& rectTraget, int32_t id, bool isItem,
                        Delegate<void()> clickcllback) const;
  /// Opens the tips of a thing now.
  void OpenCustomTips(engine::RectTransform& rectTraget, int32_t i_item, bool isItem) const;
  /// Not while tips are open, nor during the guide or the tutorial.
  bool TipsCanOpen() const;

 private:
  void ShowTips(const std::shared_ptr<TipsParameter>& parameter) const;
};
