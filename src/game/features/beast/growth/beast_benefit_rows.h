// The rows in which the beasts' windows list benefits. They lie on dark cards.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "data/config/records.h"
#include "game/ui/kit.h"

/// "Troop attack +5%"
std::string BenefitLine(const Benefit& benefit, bool needColor = true);
/// The first one of a kind; null without one.
const Benefit* FindBenefit(const std::vector<Benefit>& benefits, int32_t benefitId);

class BeastBenefitValueComponent : public BaseComponent {
 public:
  using Self = BeastBenefitValueComponent;

  void SetData(std::string benefitName, std::string benefitValue);
  void SetDevideLineVisible(bool visible) { SetVisible(_rootDevideLine, visible); }
  static void Describe(WindowDescription<Self>& row);

  /// Fills a list of such rows, with lines between them. Unknown benefits are left out.
  static void ListAll(PartList& rows, const std::vector<Benefit>& benefits);
  /// The same without those whose value is 0.
  static void ListEffective(PartList& rows, std::vector<Benefit> benefits);

 private:
  Ref<engine::Text> _textBenefitName;
  Ref<engine::Text> _textBenefitValue;
  Ref<engine::SceneObject> _rootDevideLine;
};

/// What holds now, an arrow, and what will hold.
class BeastBenefitChangeComponent : public BaseComponent {
 public:
  using Self = BeastBenefitChangeComponent;

  void SetData(const std::optional<Benefit>& current, const std::optional<Benefit>& nextLevel);
  void SetData(std::string current, std::string next);
  void SetColor(engine::Color curCol, engine::Color nxtCol);
  static void Describe(WindowDescription<Self>& row);

 private:
  Ref<engine::Text> _textCurrent;
  Ref<engine::SceneObject> _arrow;
  Ref<engine::Text> _textNextLevel;
};
