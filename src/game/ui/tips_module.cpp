// Opens tips for widgets.
#include "game/ui/tips_module.h"

#include "engine/ui/widgets.h"
#include "framework/ui/ui_manager.h"
#include "game/base/module_catalogue.h"
#include "game/base/ui_name_constant.h"
#include "game/ui/tip_ui_mediator.h"

REGISTER_MODULE(TipsModule);

namespace {

std::shared_ptr<BaseIcon::BaseIconData> MakeIconData(int32_t id, bool isItem) {
  std::shared_ptr<BaseIcon::BaseIconData> data;
  if (isItem) {
    data = std::make_shared<BaseIcon::ItemIconData>();
  } else {
    data = std::make_shared<BaseIcon::ResourceIconData>();
  }
  data->ItemId = id;
  return data;
}

}  // namespace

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
  Delegate<void()> open;
  if (useTips) {
    const auto parameter = data->GetTipParameter();
    if (!parameter) {
      return;
    }
    parameter->target = &rectTraget;
    open = [this, data, parameter] {
      if (auto components = data->GetTipsData(); !components.empty()) {
        if (TipsCanOpen()) {
          const auto tips = std::make_shared<TipUIMediator::Parameter>();
          tips->target = parameter->target;
          tips->tipsData = std::move(components);
          UIManager::Instance().Open(UINameConstant::TipUIMediator, tips);
        }
      } else if (TipsCanOpen()) {
        UIManager::Instance().Open(UINameConstant::TipsMediator, parameter);
      }
    };
  }
  MakeTipsEevnt(rectTraget, std::move(open), std::move(clickcllback), std::move(tipsFlter));
}

void TipsModule::MakeItemTipsData(engine::RectTransform& rectTraget, int32_t id, bool isItem,
                                  Delegate<void()> clickcllback) const {
  MakeItemTipsData(rectTraget, MakeIconData(id, isItem), {}, std::move(clickcllback), true);
}

void TipsModule::OpenCustomTips(engine::RectTransform& rectTraget, int32_t i_item, bool isItem) const {
  const auto parameter = MakeIconData(i_item, isItem)->GetTipParameter();
  if (parameter && TipsCanOpen()) {
    parameter->target = &rectTraget;
    UIManager::Instance().Open(UINameConstant::TipsMediator, parameter);
  }
}

bool TipsModule::TipsCanOpen() const {
  const auto& windows = UIManager::Instance();
  return !windows.IsOpened(UINameConstant::TipsMediator) &&
         !windows.IsOpened(UINameConstant::GuideUIMediator) &&
         !windows.IsOpened(UINameConstant::TutorialUIMediator);
}
