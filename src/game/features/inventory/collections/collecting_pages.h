// The three pages of a piece's details: locked, not yet collected, and collected. Each is fed the piece's
// row.
#pragma once

#include "framework/ui/kit/part_list.h"
#include "framework/ui/kit/window.h"

class CollectMainConfigCell;
class CollectingNamedIconItem;

/// What unlocking needs: other pieces, collected or donated.
class CollectingDetailLockedPage : public ListCell<CollectMainConfigCell> {
 public:
  using Self = CollectingDetailLockedPage;
  static void Describe(WindowDescription<Self>& page);

 private:
  void OnFeed(const CollectMainConfigCell& piece) override;
  void SetButtonState();
  void buttonUnlockCallBack();

  Ref<TableView> _needs;
  Ref<engine::Button> _unlock;
};

/// What to hand in, and what that gives.
class CollectingDetailUncollectedPage : public ListCell<CollectMainConfigCell> {
 public:
  using Self = CollectingDetailUncollectedPage;
  static void Describe(WindowDescription<Self>& page);

 private:
  void OnFeed(const CollectMainConfigCell& piece) override;
  void buttonSubmitCallBack();

  Ref<CollectingNamedIconItem> _cost;
  Ref<PartList> _rewards;
  Ref<engine::Button> _submit;
};

/// The combinations that use the piece.
class CollectingDetailCollectedPage : public ListCell<CollectMainConfigCell> {
 public:
  using Self = CollectingDetailCollectedPage;
  static void Describe(WindowDescription<Self>& page);

 private:
  void OnFeed(const CollectMainConfigCell& piece) override;

  Ref<TableView> _combinations;
};
