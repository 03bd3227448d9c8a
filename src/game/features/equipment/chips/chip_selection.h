// EQChipSelectData: what the chip window has chosen: a slot of a piece, and a chip or a drawing for it. Its
// pages and cells know of each other only by this.
#pragma once

#include <cstdint>

#include "base/managed.h"

class EQChipSelectData : public Managed {
 public:
  int32_t i_equipment() const { return _equipment; }  // the piece; 0 without one
  int32_t index() const { return _index; }            // of the slot, from 0 on
  int32_t Slot() const { return _index + 1; }         // as the server counts
  int32_t i_oprationID() const { return _operation; }  // the item of a chip, or a drawing
  bool isAtlas() const { return _isAtlas; }            // a drawing is chosen
  bool equipped() const { return _isEquipped; }        // the chosen chip is the one in the slot

  /// Tells nobody.
  void ReSet();
  // Both tell of changes.
  void SetGemTypeOrEquipment(int32_t i_equipment, int32_t index);
  void SetOpration(int32_t i_oprationID, bool isAtlas, bool equipped);

  /// The chip in the chosen slot; 0 when it is empty.
  int32_t InlaidChip() const;
  /// Whether the player has any piece with slots for chips.
  static bool HaveEquipemnt();

 private:
  int32_t _equipment = 0;
  int32_t _index = 0;
  int32_t _operation = 0;
  bool _isAtlas = false;
  bool _isEquipped = false;
};
