// Groups repeat shelves, and shelves repeat icons.
#include "game/ui/handbook/handbook_window.h"

#include "data/config/items.h"
#include "game/ui/benefits/benefit_rows.h"
#include "game/ui/icons/icon_choice_cell.h"
#include "game/ui/kit.h"

namespace {

using EntryAction = Delegate<void(const HandbookEntry&)>;

// Hides the text object when the title is empty, and shows it again when a later title is not.
void ShowTitle(const Ref<engine::Text>& text, const std::string& title) {
  text->SetText(title);
  SetVisible(text, !title.empty());
}

}  // namespace

// One selectable icon. It keeps its own copy of the entry and of the action, since a tap can come
// long after the lists given to ShowGroups are gone.
class HandbookItemCell : public IconChoiceCell {
 public:
  using Self = HandbookItemCell;
  static void Describe(WindowDescription<Self>& cell) { cell.Base<IconChoiceCell>(); }

  void Show(const HandbookEntry& entry, int32_t chosenItemId, const EntryAction& onChosen) {
    _entry = entry;
    _onChosen = onChosen;
    ShowIcon(IconOf::Item(entry.itemId));
    // Comes last because focusing may switch the toggle on, and the handler then needs _entry and
    // _onChosen.
    SetFocus(entry.itemId == chosenItemId);
  }

 private:
  void OnToggleValueChanged() override {
    // A toggle also reports being switched off. Without this test, the icon that loses the choice
    // would fill the right page too.
    if (toggle->IsOn()) {
      _onChosen(_entry);
    }
  }

  HandbookEntry _entry;
  EntryAction _onChosen;
};

// A titled row of icons; it passes the chosen id and the action through to each of them.
class HandbookShelfCell : public BaseComponent {
 public:
  using Self = HandbookShelfCell;
  static void Describe(WindowDescription<Self>& cell) {
    Pane shelf = cell.Column().Spacing(0);
    shelf.Text(BIND(_title)).Small().Bold();
    shelf.Repeat<HandbookItemCell>(BIND(_icons), 6);
  }

  void Show(const HandbookShelf& shelf, int32_t chosenItemId, const EntryAction& onChosen) {
    ShowTitle(_title, shelf.title);
    // Show adds cells to the list, so what an earlier call left there must go first.
    _icons->Clear();
    for (const HandbookEntry& entry : shelf.entries) {
      _icons->Add<HandbookItemCell>().Show(entry, chosenItemId, onChosen);
    }
  }

 private:
  Ref<engine::Text> _title;
  Ref<PartList> _icons;
};

// A card of shelves, filled in the same way one level higher: clear, then add one cell per shelf.
class HandbookGroupCell : public BaseComponent {
 public:
  using Self = HandbookGroupCell;
  static void Describe(WindowDescription<Self>& cell) {
    Pane card = cell.Card();
    card.Heading(BIND(_groupText, "p_text_title_unit"));
    card.Repeat<HandbookShelfCell>(BIND(_shelves));
  }

  void Show(const HandbookGroup& group, int32_t chosenItemId, const EntryAction& onChosen) {
    ShowTitle(_groupText, group.title);
    _shelves->Clear();
    for (const HandbookShelf& shelf : group.shelves) {
      _shelves->Add<HandbookShelfCell>().Show(shelf, chosenItemId, onChosen);
    }
  }

 private:
  Ref<engine::Text> _groupText;
  Ref<PartList> _shelves;
};

REGISTER_PART(HandbookItemCell);
REGISTER_PART(HandbookShelfCell);
REGISTER_PART(HandbookGroupCell);

void HandbookWindow::Describe(WindowDescription<Self>& window) {
  window.Popup().Size(1160, 660);
  auto [left, right] = window.Columns(7, 4);
  left.Name("p_content_left")
      .Scroll()
      .With<engine::ToggleGroup>()
      .Repeat<HandbookGroupCell>(BIND(_groups, "p_root"));
  Pane page = right.Column(BIND(_page, "p_content_right")).Grow();
  Pane stage = page.Stage().Size(0, 200);
  stage.Part(BIND(_icon)).Size(120, 120).At(Edge::Top, {0, 14});
  stage.Row()
      .On("sp_panel_dark")
      .Size(330, 50)
      .At(Edge::Bottom, {0, 10})
      .Heading(BIND(_titleText, "p_little_title_text"));
  page.List<EnhanceBenefitItem>(BIND(_benefitTable, "p_item_table"));
}

// Empties the right page before the cells are built. It never calls OnEntryChosen itself: the page
// is filled through the icon whose id matches, so clearing afterwards would wipe that choice.
void HandbookWindow::ShowGroups(const std::vector<HandbookGroup>& groups, int32_t chosenItemId) {
  SetVisible(_icon, false);
  _titleText->SetText("");
  _benefitTable->clear();
  _groups->Clear();
  // The icons hold copies of this action. OnEntryChosen is virtual, so a derived window's version
  // is the one called.
  const EntryAction onChosen = Weakly<const HandbookEntry&>(this, &Self::OnEntryChosen);
  for (const HandbookGroup& group : groups) {
    _groups->Add<HandbookGroupCell>().Show(group, chosenItemId, onChosen);
  }
}

// An item without a config row gets an empty title and no icon, but its benefits are still listed.
void HandbookWindow::OnEntryChosen(const HandbookEntry& entry) {
  const auto* item = ConfigRefer::ItemlistConfig().Find(entry.itemId);
  _titleText->SetText(item ? TitleOf(*item) : "");
  SetVisible(_icon, item != nullptr);
  _icon->FeedData(IconOf::Item(entry.itemId));
  std::vector<EnhanceBenefitData> rows;
  for (const Benefit& benefit : entry.benefits) {
    // The index is read before the row is added, so the first benefit gets 0 and the second 1.
    rows.push_back({.oldBft = benefit, .index = static_cast<int32_t>(rows.size()), .isOnlyOne = true});
  }
  _benefitTable->SetItems(rows);
  // The list may have been scrolled down for the entry chosen before.
  _benefitTable->MoveToTop();
}

// Called by OnEntryChosen for items that have a config row; override it to change only the title.
std::string HandbookWindow::TitleOf(const ItemlistConfigCell& item) const {
  return item.LocName();
}
