// The blacklist page: players whom the local player has blocked.
#pragma once

#include "game/ui/kit.h"

class BlacklistInfoPage : public BaseComponent {
 public:
  using Self = BlacklistInfoPage;
  /// From now on the list follows the server's answers, too.
  void Show();
  static void Describe(WindowDescription<Self>& part);

 private:
  void GenerateFrends();

  Ref<TableView> _table;
};
