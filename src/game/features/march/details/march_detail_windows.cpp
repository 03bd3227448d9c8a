// The troops of a march by their types: of a player's march or a whole rally, and of a wave of rebels.
#include "data/config/fallen_knight.h"
#include "data/config/npc.h"
#include "data/config/troops.h"
#include "data/db/json_columns.h"
#include "data/db/rally.h"
#include "data/db/user_info.h"
#include "game/features/march/details/march_detail_content.h"
#include "game/features/march/details/march_samples.h"
#include "game/features/march/details/troop_parts.h"

namespace {

std::string TotalTroopsText(int64_t count) {
  return Utils::I18N("id_total_troops_num", "1", AmountFormat::Whole(count));
}

struct TroopCategory {
  const UnitTypeConfigCell* type;
  std::vector<MarchUnitInfo> units;
};

/// Types and kinds each in the order of their priorities; types without troops are left out.
std::vector<TroopCategory> CategoriesOf(const Troops& troops) {
  std::vector<MarchUnitInfo> units = MarchDetailLayout::UnitsOf(troops);
  // Sorted before the grouping, so each category receives its units already in order; the sort is
  // stable, so units of equal priority keep the order of UnitsOf.
  std::ranges::stable_sort(units, {}, [](const MarchUnitInfo& unit) { return unit.unitCell->Priority; });
  std::vector<TroopCategory> categories;
  for (const MarchUnitInfo& unit : units) {
    const auto* troopClass = unit.unitCell->TroopClass2Cell();
    // A unit without a troop class, or whose class has no parent type, is left out of the lists.
    if (const UnitTypeConfigCell* type = troopClass ? troopClass->ParentType2Cell() : nullptr) {
      // Types are compared by address, one config cell for each type. Both branches give a
      // reference to an element inside the vector, so push_back changes the category itself and
      // not a copy. Units of types A, B, A make two categories, the first with two units.
      const auto known = std::ranges::find(categories, type, &TroopCategory::type);
      (known != categories.end() ? *known : categories.emplace_back(TroopCategory{type, {}}))
          .units.push_back(unit);
    }
  }
  // Has to wait until the grouping is done, since the categories come up in the order of their
  // first units.
  std::ranges::stable_sort(categories, {},
                           [](const TroopCategory& category) { return category.type->Priority; });
  return categories;
}

}  // namespace

class MarchDetailCategory : public Part<TroopCategory> {
 public:
  using Self = MarchDetailCategory;
  static void Describe(WindowDescription<Self>& part) {
    part.Part(BIND(_header, "p_troop_header"));
    part.Part(BIND(_layout));
  }

 private:
  void OnFeed(const TroopCategory& category) override {
    // CategoriesOf never makes a category without a type, so the pointer can be followed
    // unchecked.
    _header->SetData(*category.type);
    _layout->SetData(category.units);
  }

  Ref<MarchDetailHeader> _header;
  Ref<MarchDetailLayout> _layout;
};

REGISTER_PART(MarchDetailCategory);

REGISTER_PART(MarchDetailContent);

void MarchDetailContent::Describe(WindowDescription<Self>& part) {
  Pane card = part.Card();
  card.Part(BIND(_owner, "p_user_header"));
  card.Line();
  card.Part(BIND(_beast));
  card.Line();
  card.Repeat<MarchDetailCategory>(BIND(_categories));
}

void MarchDetailContent::OnFeed(const MarchDatabaseCell& march) {
  // The owner's record may be missing; name and level then stay blank, while the troops still
  // show.
  const auto owner = march.UserInfo();
  _owner->SetData(owner ? owner->FullNameWithAllianceAcronym() : "",
                  owner ? Utils::I18N("id_lv_num", "1", owner->level) : "",
                  TotalTroopsText(march.GetTroopCount()));
  _beast->SetData(march.uid, march.i_beast);
  _categories->SetItems(CategoriesOf(march.CurrentTroops()));
}

class MarchDetailUIMediator : public Window<MarchDetailParameter> {
 public:
  using Self = MarchDetailUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const MarchDetailParameter& given) override;

  Ref<engine::Text> _totalTroops;
  Ref<PartList> _marches;
};

REGISTER_WINDOW(MarchDetailUIMediator);

void MarchDetailUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_march_details").Size(960, 660).Sample([] {
    return MarchDetailParameter{SampleMarch()};
  });
  window.Heading(BIND(_totalTroops, "p_text_total_troops"));
  window.Scroll().Repeat<MarchDetailContent>(BIND(_marches, "p_troop_container"));
}

void MarchDetailUIMediator::OnOpen(const MarchDetailParameter& given) {
  const MarchRow& march = given.marchCell;
  // Everything below follows the pointer, so a missing march ends here.
  if (!march) {
    return CloseSelf();
  }
  _totalTroops->SetText(TotalTroopsText(march->GetTroopCount()));
  const bool isRallyAttack = march->type == MarchDatabaseCell::EnumType::rally_attack;
  // Any other march, and a rally march whose rally can't be found, leaves rally null and is shown
  // alone.
  const auto rally = isRallyAttack ? DBRefer::RallyDatabase().FindCell(march->rally_id) : nullptr;
  if (!rally) {
    return _marches->SetItems(std::array{march});
  }
  // Add appends, so the list is emptied first. Members without a march are skipped: a rally of
  // four with one null gets three cards.
  _marches->Clear();
  for (const auto& [uid, member] : rally->Marches()) {
    if (member) {
      _marches->Add<MarchDetailContent>().Feed(member);
    }
  }
}

class MarchDetailRebelUIMediator : public Window<MarchDetailRebelParameter> {
 public:
  using Self = MarchDetailRebelUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const MarchDetailRebelParameter& given) override;

  Ref<engine::Text> _totalTroops;
  Ref<PartList> _categories;
};

REGISTER_WINDOW(MarchDetailRebelUIMediator);

void MarchDetailRebelUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup("id_uppercase_march_details").Size(960, 600).Sample([] {
    // Static because the parameter carries only a pointer to it, which has to stay valid after the
    // lambda returns.
    static EventFallenKnightMainConfigCell wave;
    wave.NpcId = ConfigRefer::NpcMonsterConfig().s2i("npc_tiger");
    return MarchDetailRebelParameter{.rebelConfig = &wave};
  });
  window.Heading(BIND(_totalTroops, "p_text_total_troops"));
  window.Scroll().Card().Repeat<MarchDetailCategory>(BIND(_categories)).Empty("march_rebels_unknown");
}

void MarchDetailRebelUIMediator::OnOpen(const MarchDetailRebelParameter& given) {
  Troops troops;
  if (given.marchCell) {  // as they came: those who go home may all have fallen
    troops = JsonColumn::Numbered<int32_t, int64_t>(given.marchCell->start_troops);
  }
  const auto* rebels = given.rebelConfig ? given.rebelConfig->NpcId2Cell() : nullptr;
  // The configured troops stand in when there is no march or its start_troops are empty; they are
  // never added to troops that came with the march.
  if (rebels != nullptr && troops.empty()) {
    for (const auto& [unit, count] : rebels->Troops) {
      troops[unit] = count;
    }
  }
  // If neither source has troops, the total is 0 and the list shows its Empty text.
  _totalTroops->SetText(TotalTroopsText(JsonColumn::SumOfCounts(troops)));
  _categories->SetItems(CategoriesOf(troops));
}
