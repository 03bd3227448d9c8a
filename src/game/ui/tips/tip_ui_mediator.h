// TipUIMediator: tips that are built of components, as heroes have them.
#pragma once

#include <memory>
#include <vector>

#include "framework/ui/ui_mediator.h"
#include "game/ui/tips_module.h"

class TipUIMediator : public UIMediator {
 public:
  using Self = TipUIMediator;
  class Parameter : public UIParameter {
   public:
    Ref<engine::RectTransform> target;
    std::vector<std::shared_ptr<BaseTipComponentData>> tipsData;
  };

  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  /// Destroys the content: the window must not be kept for reuse.
  void OnClose(const std::shared_ptr<UIParameter>& parameter) override;
  static void Describe(WindowDescription<Self>& window);

 private:
  Ref<engine::RectTransform> _content;
  Ref<engine::RectTransform> _root;
  Ref<engine::RectTransform> _backRooTransform;
  Ref<engine::RectTransform> _contentSpace;
  Ref<engine::RectTransform> _scroll;
};
