// TextUIMediator: a long text, such as the terms of service.
#pragma once

#include <string>

#include "framework/ui/window_description.h"

class TextUIMediator : public UIMediator {
 public:
  using Self = TextUIMediator;

  class Parameter : public UIParameter {
   public:
    Parameter(std::string titleKey, std::string contentKey)
        : title(std::move(titleKey)), content(std::move(contentKey)) {}
    std::string title;  // keys of texts
    std::string content;
  };

  void OnOpen(const std::shared_ptr<UIParameter>& parameter) override;
  void OnClose(const std::shared_ptr<UIParameter>&) override {}
  static void Describe(WindowDescription<Self>& window);

 private:
  Ref<engine::Text> _title;
  Ref<engine::Text> _description;
};
