// Opens tips for widgets.
#include "game/ui/tips_module.h"

#include "engine/ui/widgets.h"
#include "framework/ui/ui_manager.h"
#include "game/base/module_catalogue.h"
#include "game/base/ui_name_constant.h"

// Connects widgets with the tips window that suits their item. The MakeItemTipsData overloads
// store a callback in the trigger of the widget, OpenCustomTips skips the trigger, and both ways
// end in ShowTips. That method decides at the moment of opening whether tips may appear and which
// of the two windows shows them.
REGISTER_MODULE(TipsModule);

void TipsModule::MakeTipsEevnt(engine::RectTransform& rectTraget, Delegate<void()> callback,
                               Delegate<void()> clickcllback, TipsFilterDelegate tipsFlter) const {
  rectTraget.Object().GetOrAdd<TipsEventTrigger>().RegisterData(
      std::move(callback), clickcllback, std::move(tipsFlter), TipsEventTrigger::PointerType::All);
  if (auto* graphic = rectTraget.Get<engine::Graphic>()) {
    graphic->raycastTarget = true;
  }
}

void TipsModule::MakeItemTipsData(engine::RectTransform& rectTraget,
                                  const std::shared_ptr<BaseIcon::BaseIconData>& data,
                                  TipsFilterDelegate tipsFlter, Delegate<void()> clickcllback,
                                  bool useTips) const {
  if (!useTips) {
    MakeTipsEevnt(rectTraget, {}, std::move(clickcllback), std::move(tipsFlter));
  } else if (const auto parameter = data->GetTipParameter()) {
    parameter->target = &rectTraget;
    const auto show = [parameter] { ModuleRefer::TipsModule().ShowTips(parameter); };
    MakeTipsEevnt(rectTraget, show, std::move(clickcllback), std::move(tipsFlter));
  } else if (rectTraget.Get<TipsEventTrigger>()) {
    MakeTipsEevnt(rectTraget, {}, {}, {});  // a reused cell must not answer for what it showed before
  }
}

void TipsModule::ShowTips(const std::shared_ptr<TipsParameter>& parameter) const {
  if (!TipsCanOpen()) {
    return;
  }
  // An item that brings its own components gets the window built of them, any other the fixed rows
  // of TipsMediator. itemLeft has to be set in both cases.
  auto components = parameter->itemLeft->GetTipsData();
  if (components.empty()) {
    Open<TipsMediator>(parameter);
  } else {
    Open<TipUIMediator>({.target = parameter->target, .tipsData = std::move(components)});
  }
}

void TipsModule::MakeItemTipsData(engine::RectTransform& rectTraget, int32_t id, bool isItem,
                                  Delegate<void()> clickcllback) const {
  MakeItemTipsData(rectTraget, BaseIconDataUtils::CreateIconData(id, isItem), {}, std::move(clickcllback),
                   true);
}

void TipsModule::OpenCustomTips(engine::RectTransform& rectTraget, int32_t i_item, bool isItem) const {
  // Some things have no tips, and then nothing opens.
  if (const auto parameter = BaseIconDataUtils::CreateIconData(i_item, isItem)->GetTipParameter()) {
    parameter->target = &rectTraget;
    ShowTips(parameter);
  }
}

bool TipsModule::TipsCanOpen() const {
  const auto& windows = UIManager::Instance();
  return !windows.IsOpened(UINameConstant::TipsMediator) &&
         !windows.IsOpened(UINameConstant::GuideUIMediator) &&
         !windows.IsOpened(UINameConstant::TutorialUIMediator);
}
