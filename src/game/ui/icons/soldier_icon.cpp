// The parts of the troop icon.
#include "game/ui/icons/soldier_icon.h"

#include "engine/ui/widgets.h"
#include "framework/ui/window_description.h"
#include "game/base/prefab_path_constant.h"
#include "game/ui/required_data.h"
#include "game/ui/sprite_helper.h"
#include "util/localization/text_helpers.h"
#include "util/localization/time_texts.h"

// Draws one kind of troops from a SoldierInfo. The feed hands the icon to the data, and the data
// calls back SetLevel, SetSoldierIcon and SetCount with what the tables say. A row that already
// holds a unit skips the feed and calls the unit's SetIcon directly. The horizontal variant swaps
// the prefab and inherits the rest.
REGISTER_PART(SoldierIcon);

namespace {

/// The same in one line, as the windows of buildings show it.
class HorizontalSoldierIcon : public SoldierIcon {
 public:
  static void Describe(WindowDescription<HorizontalSoldierIcon>& part) {
    part.Base<SoldierIcon>();
    part.Prefab(PrefabPathConstant::CHILD_TROOP_HORIZONTAL);
  }
};
REGISTER_PART(HorizontalSoldierIcon);

}  // namespace

void SoldierIcon::Describe(WindowDescription<Self>& part) {
  part.Size(120, 120).Prefab(Prefab);
  part.Bind(FIELD(soldierAvatar), "p_troop_avatar");
  part.Bind(FIELD(soldierLevel), "p_text_troop_level");
  part.Bind(FIELD(troopCount), "p_troop_count");
  part.Bind(FIELD(troopCountText), "p_text_troop_count");
  part.Bind(FIELD(soldierName), "p_text_troop_name").Optional();
}

void SoldierIcon::OnFeedData(const DataObject& data) {
  const auto& soldiers = Required<SoldierInfo>(data);
  soldiers.SetIcon(*this);
  // Bound as optional, so a prefab without a name text leaves this reference empty.
  if (soldierName) {
    soldierName->SetText(soldiers.GetName());
  }
}

void SoldierIcon::SetLevel(int level) {
  soldierLevel->SetText(Utils::GetRomaNumeralsBelowTen(level));
}

void SoldierIcon::SetSoldierIcon(const std::string& icon) {
  ShowSprite(soldierAvatar, icon);
}

void SoldierIcon::SetCount(int64_t count) {
  // Zero or less hides the whole group, not just its text; the next positive count shows it again
  // through SetTroopCountText.
  if (count > 0) {
    SetTroopCountText(Utils::BigNumberString(count));
  } else {
    troopCount->SetActive(false);
  }
}

void SoldierIcon::SetTroopCountText(const std::string& text) {
  troopCount->SetActive(true);
  troopCountText->SetText(text);
}

void SoldierIcon::Release() {
  BaseComponent::Release();
  ReleaseSprite(soldierAvatar);
}
