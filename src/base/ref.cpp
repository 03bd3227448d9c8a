// The table behind the checked handles: one generation number for each slot.
#include "base/ref.h"

#include <typeinfo>
#include <vector>

#include "base/type_name.h"

namespace {

struct Slots {
  std::vector<uint32_t> generations{0};  // slot 0 stays free: it means none
  std::vector<uint32_t> free;
};

/// Never destroyed, so that objects of static storage may outlive everything else.
Slots& TheSlots() {
  static Slots& slots = *std::make_unique<Slots>().release();
  return slots;
}

}  // namespace

NoneError::NoneError(const char* type)
    : std::logic_error(std::string("an object that is none or was destroyed has been used: ") + type) {}

Tracked::Tracked() {
  Slots& slots = TheSlots();
  if (slots.free.empty()) {
    _slot = static_cast<uint32_t>(slots.generations.size());
    slots.generations.push_back(1);
  } else {
    _slot = slots.free.back();
    slots.free.pop_back();
  }
  _generation = slots.generations[_slot];
}

Tracked::~Tracked() {
  Expire();
}

void Tracked::Expire() {
  if (!_isExpired) {
    _isExpired = true;
    Slots& slots = TheSlots();
    ++slots.generations[_slot];
    slots.free.push_back(_slot);
  }
}

bool Tracked::IsCurrent(uint32_t slot, uint32_t generation) {
  return TheSlots().generations[slot] == generation;
}
