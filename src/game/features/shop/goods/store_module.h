// StoreModule: buying in the shops.
#pragma once

#include <memory>

#include "framework/core/module_manager.h"
#include "framework/service/send_request.h"

class ItemBuyAndUseGoodsParameter;

class StoreModule : public BaseModule {
 public:
  void BuyAndUseItem(std::shared_ptr<ItemBuyAndUseGoodsParameter> request, Lockable lockable);
};
