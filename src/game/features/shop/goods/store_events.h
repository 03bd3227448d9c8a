// What the shops' windows tell each other.
#pragma once

#include <string>

#include "game/base/generic_event.h"

/// The open shop window is to show another shop.
class CommonStoreReopenEvent : public NamedEvent<CommonStoreReopenEvent> {
 public:
  static constexpr const char* NAME = "CommonStoreReopenEvent";
  explicit CommonStoreReopenEvent(std::string shopGroup) : ShopGroup(std::move(shopGroup)) {}

  std::string ShopGroup;
};
