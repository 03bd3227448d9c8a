// HandbookWindow: the base of the catalogues of badges, potentials, gems and equipment. On the left stand
// groups of shelves of item icons, on the right the name and the benefits of the chosen item.
//
//   class GemHandbook : public HandbookWindow {
//     static void Describe(WindowDescription<Self>& window) { window.Base<HandbookWindow>().Title("key"); }
//     void OnOpen() override { ShowGroups(GemsByGrade(), firstItemId); }
//   };
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/config/records.h"
#include "framework/ui/kit/part_list.h"
#include "framework/ui/kit/window.h"

class BaseIcon;
class ItemlistConfigCell;

struct HandbookEntry {
  int32_t itemId = 0;
  std::vector<Benefit> benefits;
};

// Titles are finished texts; an empty one takes no room.
struct HandbookShelf {
  std::string title;
  std::vector<HandbookEntry> entries;
};

struct HandbookGroup {
  std::string title;
  std::vector<HandbookShelf> shelves;
};

class HandbookWindow : public Window<> {
 public:
  using Self = HandbookWindow;
  static void Describe(WindowDescription<Self>& window);

 protected:
  /// When no entry has `chosenItemId`, the right page stays empty until the first tap.
  void ShowGroups(const std::vector<HandbookGroup>& groups, int32_t chosenItemId);
  /// Fills the right page.
  virtual void OnEntryChosen(const HandbookEntry& entry);
  /// The right page's title: the item's plain name.
  virtual std::string TitleOf(const ItemlistConfigCell& item) const;

 private:
  Ref<PartList> _groups;
  Ref<engine::SceneObject> _page;
  Ref<BaseIcon> _icon;
  Ref<engine::Text> _titleText;
  Ref<TableView> _benefitTable;
};
