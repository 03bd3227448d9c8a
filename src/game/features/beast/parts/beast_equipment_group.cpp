// Fills the row of a beast's pieces.
#include "game/features/beast/parts/beast_equipment_group.h"

#include "game/features/beast/beast_lookups.h"
#include "game/ui/base_icon.h"

// Draws one icon for each slot of a beast's rank, greyed where the piece isn't worn. The group's
// OnFeed reads rank and worn pieces from BeastDatabase, while its SetData4Mail takes them from the
// caller, so a beast that isn't in the database can be shown too. Both empty the row first and
// then add a new cell per slot.
class BeastEquipmentItemComponent : public BaseComponent {
 public:
  using Self = BeastEquipmentItemComponent;
  static void Describe(WindowDescription<Self>& part) {
    part.Size(64, 64).Part(BIND(_baseIcon)).Size(64, 64);
  }

  void SetData4Mail(int32_t i_beast, int32_t rank, int32_t slotIndex, bool equiped) {
    const BeastEquipmentConfigCell* piece = Beasts::PieceFor(i_beast, rank, slotIndex);
    // Without a piece for this rank and slot the icon is hidden, though the group has still added
    // the cell.
    SetVisible(_baseIcon, piece != nullptr);
    if (piece) {
      _baseIcon->FeedData(BaseIconDataUtils::CreateIconData(piece->ItemId, true));
      SetGray(_baseIcon, !equiped);
    }
  }

 private:
  Ref<BaseIcon> _baseIcon;
};

REGISTER_PART(BeastEquipmentItemComponent);
REGISTER_PART(BeastEquipmentGroupComponent);

void BeastEquipmentGroupComponent::Describe(WindowDescription<Self>& part) {
  part.Repeat<BeastEquipmentItemComponent>(BIND(_container)).Sideways().Centered();
}

void BeastEquipmentGroupComponent::OnFeed(const BeastGroupData& group) {
  // Emptied before the lookup, so an unknown beast doesn't leave the former one's pieces standing.
  _container->Clear();
  if (const BeastPointer beast = DBRefer::BeastDatabase().FindCell(group.Uid, group.BeastId)) {
    for (const int32_t slot : Beasts::Slots) {
      _container->Add<BeastEquipmentItemComponent>().SetData4Mail(Beasts::IdOf(*beast), beast->rank, slot,
                                                                  beast->GetEquipment(slot) > 0);
    }
  }
}

void BeastEquipmentGroupComponent::SetData4Mail(int32_t i_beast, int32_t rank,
                                                const OrderedMap<int32_t, int32_t>& equipments) {
  // Callers come here directly rather than through Feed, so the references are bound before
  // _container is touched.
  Bind();
  _container->Clear();
  for (const int32_t slot : Beasts::Slots) {
    _container->Add<BeastEquipmentItemComponent>().SetData4Mail(i_beast, rank, slot,
                                                                equipments.contains(slot));
  }
}
