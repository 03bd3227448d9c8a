// MarchDetailContent: one player's march, with its beast and its troops by their types.
#pragma once

#include "game/features/march/details/troop_parts.h"

class MarchDetailContent : public Part<MarchDatabaseCell> {
 public:
  using Self = MarchDetailContent;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnFeed(const MarchDatabaseCell& march) override;

  Ref<MarchDetailUserHeader> _owner;
  Ref<MarchBeastDetailLayout> _beast;
  Ref<PartList> _categories;
};
