// IAPStoreUIMediator: the shop for real money.
#pragma once

#include "framework/ui/ui_mediator.h"

class IAPStoreUIMediator : public UIMediator {
 public:
  enum class Page { Package = 0, Diamond = 1 };
  class Parameter : public UIParameter {
   public:
    Page page = Page::Package;
  };
};
