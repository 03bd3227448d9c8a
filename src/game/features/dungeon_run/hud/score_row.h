// BeastDungeonInGameScoreRenderer: one kind of deed, the points of a single one, and how many there were.
#pragma once

#include "game/ui/kit.h"

class BeastDungeonInGameScoreRenderer : public BaseComponent {
 public:
  using Self = BeastDungeonInGameScoreRenderer;

  /// `type` is the key of its name.
  void SetData(const std::string& type, int64_t score, int64_t num);
  /// Every other row of a list is darker.
  void SetStripe(bool isEven) { SetVisible(_stripe, isEven); }
  static void Describe(WindowDescription<Self>& part);

 private:
  Ref<engine::Image> _stripe;
  Ref<engine::Text> _textScoreTitle;
  Ref<engine::Text> _textScoreBase;
  Ref<engine::Text> _textScoreNum;
  Ref<engine::Text> _textScoreTotal;
};
