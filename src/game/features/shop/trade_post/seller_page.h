// TradePostSellerPage: the player's own stalls at the trade post.
#pragma once

#include "game/ui/kit.h"

class TradePostSellerPage : public BaseComponent {
 public:
  using Self = TradePostSellerPage;
  static void Describe(WindowDescription<Self>& part);

  /// Asks for the stalls, and follows them until it is released.
  void InitOnce();
  void Release() override;

 private:
  void OnSlotsAnswered(const BaseServiceResponse& response);
  void UpdateSlots();

  Ref<engine::Text> _usedSlots;
  Ref<TableView> _slotTable;
  bool inited = false;
};
