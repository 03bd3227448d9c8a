// What one camera sees of a draw list, in the order of drawing.
#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "engine/render/draw_look.h"
#include "engine/render/renderer.h"
#include "engine/render/solid_painter.h"

namespace engine {

class DrawOrder {
 public:
  /// Holds all that is compared, or sorting would have to fetch the items again and again.
  struct Entry {
    uint64_t order;  // of the layer, then within it
    float distance;  // endless for an opaque solid, which thereby comes first in its order
    uint32_t mesh;   // of such a solid, which is drawn together with its copies
    const DrawItem* item;
  };

  DrawOrder(KnownLooks& looks, SolidPainter& solids) : _looks(looks), _solids(solids) {}

  void Sort(const CameraView& camera, const DrawList& list);
  std::span<const Entry> Entries() const { return _entries; }
  /// The solid at that place with all that follow and show the same mesh in the same way.
  std::span<const Entry> CopiesAt(size_t first) const;

 private:
  KnownLooks& _looks;
  SolidPainter& _solids;
  std::vector<Entry> _entries;
};

}  // namespace engine
