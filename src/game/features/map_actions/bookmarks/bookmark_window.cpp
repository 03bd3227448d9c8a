// BookmarkUIMediator: the places that the player has marked, by what they are to him.
#include "data/db/bookmark.h"
#include "framework/ui/toggle_button_list.h"
#include "game/base/module_refer.h"
#include "game/features/map_actions/bookmarks/bookmark_module.h"
#include "game/features/map_actions/parameters.h"
#include "game/shell/goto_utils.h"
#include "game/ui/kit.h"

// One row of the list. The window keeps these objects in _itemDataList and gives the table the
// same shared pointers, so a tick set in a cell is seen by the window's Selected() without being
// copied back.
struct BookmarkItemCellData {
  std::shared_ptr<BookmarkDatabaseCell> dbCell;
  bool isSelect = false;
  // Called by the cell after it has flipped isSelect, so that the window counts the ticked rows
  // again.
  Delegate<void()> onSelectAction;

  // The database keeps kid and the two map coordinates apart; kid is narrowed to 32 bits to fit
  // Coordinate.
  Coordinate Place() const { return {static_cast<int32_t>(dbCell->kid), dbCell->map_x, dbCell->map_y}; }
};

class BookmarkItemCell : public ListCell<BookmarkItemCellData> {
 public:
  using Self = BookmarkItemCell;
  static void Describe(WindowDescription<Self>& cell);

 private:
  void OnFeed(const BookmarkItemCellData& item) override;
  void OnSelectClick();
  void OnDeleteClick();
  void OnEditClick();
  void OnShareClick() { ModuleRefer::BookmarkModule().ShareBookmark(Item().Place(), _shareButton); }
  void OnGoToClick();

  Ref<engine::SceneObject> _selectImage;
  Ref<engine::Image> _typeImage;
  Ref<engine::Text> _name;
  Ref<engine::Text> _place;
  Ref<engine::Button> _deleteButton;
  Ref<engine::Button> _shareButton;
};
REGISTER_PART(BookmarkItemCell);

void BookmarkItemCell::Describe(WindowDescription<Self>& cell) {
  Pane card = cell.Size(0, 96).CardRow();
  Pane box = card.Stack().Name("p_btn_select_single").Size(44, 44).OnClick(&Self::OnSelectClick);
  box.Image("sp_toggle_off").Size(40, 40);
  box.Image(BIND(_selectImage, "p_icon_selected_single"), "sp_toggle_mark").Size(40, 40).Hidden();
  card.Image(BIND(_typeImage, "p_icon_bookmark_type")).Size(56, 56);
  Pane texts = card.Column().Grow();
  texts.Text(BIND(_name, "p_text_bookmark_name")).Bold();
  texts.Text(BIND(_place, "p_value_coordinate")).Small();
  card.IconButton(BIND(_deleteButton, "p_btn_delete"), "sp_icon_delete", &Self::OnDeleteClick).Size(52, 52);
  card.IconButton({}, "sp_icon_edit", &Self::OnEditClick).Name("p_btn_edit").Size(52, 52);
  card.IconButton(BIND(_shareButton, "p_btn_share"), "sp_icon_share", &Self::OnShareClick).Size(52, 52);
  card.Button("id_uppercase_go_to", &Self::OnGoToClick).Name("p_btn_go_to").Size(150, 0);
}

void BookmarkItemCell::OnFeed(const BookmarkItemCellData& item) {
  SetVisible(_selectImage, item.isSelect);
  _name->SetText(item.dbCell->name);
  _place->SetText(item.Place().ToString());
  // The type is stored as a plain number. The cast only gives it the type that GetImagePath takes
  // and checks no range.
  ShowSprite(_typeImage, BookmarkModule::GetImagePath(static_cast<BookmarkType>(item.dbCell->type)));
}

// Changes the data first, then the image, and tells the window last, because the window counts
// from the data. With two other rows ticked, ticking this one makes it count three.
void BookmarkItemCell::OnSelectClick() {
  Item().isSelect = !Item().isSelect;
  SetVisible(_selectImage, Item().isSelect);
  Item().onSelectAction();
}

void BookmarkItemCell::OnDeleteClick() {
  Ask("id_uppercase_confirm", "bookmark_delete_confirm")
      .Buttons("id_uppercase_yes", "id_uppercase_no")
      .Risky()
      .OnYes([mark = Item().dbCell->mark_id, button = _deleteButton] {
        // Nothing is taken out of the list here. The row goes when the database reports the change
        // and UpdatePage reads it anew.
        ModuleRefer::BookmarkModule().RequestRemoveBookmarks({mark}, button);
      });
}

void BookmarkItemCell::OnEditClick() {
  const Coordinate place = Item().Place();
  // Only the coordinates are handed over, not the mark's number, name or type.
  Open<BookmarkEditUIMediator>({place.K, place.X, place.Y});
}

void BookmarkItemCell::OnGoToClick() {
  // Copied before CloseAll, which also closes the dialog that this cell belongs to; Item() should
  // not be relied on after that.
  const Coordinate place = Item().Place();
  UIManager::Instance().CloseAll(UIMediatorType::Dialog | UIMediatorType::Popup);
  GotoUtils::GotoMapLocation(place);
}

class BookmarkUIMediator : public Window<> {
 public:
  using Self = BookmarkUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  using Entry = std::shared_ptr<BookmarkItemCellData>;

  void OnOpen() override;
  void OnToggled(int tab);
  void UpdatePage();
  void UpdateBatchSelect();
  /// Their numbers.
  std::vector<int64_t> Selected() const;
  void OnSelectAllClick();
  void OnBatchDeleteClick();

  Ref<TableView> _table;
  Ref<engine::SceneObject> _selectAllGo;
  Ref<engine::SceneObject> _selectAllImage;
  Ref<engine::Button> _batchDelete;
  Ref<engine::Text> _batchDeleteText;
  int _selectTag = -1;  // a BookmarkType; -1 for all
  // The rows of the current page in the order shown. They hold the only record of what is ticked,
  // so clearing the list also drops the selection.
  std::vector<Entry> _itemDataList;
};
REGISTER_WINDOW(BookmarkUIMediator);

void BookmarkUIMediator::Describe(WindowDescription<Self>& window) {
  window.Dialog("id_uppercase_bookmarks").Size(960, 620);
  // The order of the tabs is tied to BookmarkType, as OnToggled subtracts 1 from the index: tab 0
  // gives -1 for all, 1 gives Other, 2 Friend and 3 Enemy. A tab put in between would shift the
  // filter of those after it.
  window.Tabs({}, &Self::OnToggled)
      .Tab("id_all", "p_tab_1_nml")
      .Tab("id_neutral", "p_tab_2_nml")
      .Tab("id_friendly", "p_tab_3_nml")
      .Tab("id_hostile", "p_tab_4_nml");
  window.List<BookmarkItemCell>(BIND(_table, "p_item_table")).Empty("bookmark_no_saved_tip");
  Pane bar = window.CardRow(BIND(_selectAllGo, "p_content_bottom"));
  Pane all = bar.Row().Name("p_btn_select_all").OnClick(&Self::OnSelectAllClick);
  Pane box = all.Stack().Size(44, 44);
  box.Image("sp_toggle_off").Size(40, 40);
  box.Image(BIND(_selectAllImage, "p_icon_selected_all"), "sp_toggle_mark").Size(40, 40).Hidden();
  all.Text("id_all").AlignLeft();
  bar.Button(BIND(_batchDelete, "p_btn_delete_selected"), "id_uppercase_delete", &Self::OnBatchDeleteClick)
      .Red()
      .Detail("sp_icon_delete", BIND(_batchDeleteText, "p_value_detele"));
}

void BookmarkUIMediator::OnOpen() {
  _selectTag = -1;
  // Fills the page with what is already stored; the listener below takes care of later changes.
  UpdatePage();
  Listen().On(DBRefer::BookmarkDatabase().OnChanged, &Self::UpdatePage);
}

void BookmarkUIMediator::OnToggled(int tab) {
  _selectTag = tab - 1;
  _itemDataList.clear();  // nothing is selected on another page
  // UpdatePage carries over the ticks that it finds in the old list, so the list has to be emptied
  // before this call. Otherwise a mark ticked under "all" would still be ticked under its own
  // type.
  UpdatePage();
  _table->MoveToTop();
}

/// The newest stand first. What is selected stays so.
void BookmarkUIMediator::UpdatePage() {
  // Taken as numbers before the list is cleared, because the entries are made anew below. A ticked
  // mark that has since been deleted matches no row and so drops out.
  const std::vector<int64_t> selected = Selected();
  auto marks = DBRefer::BookmarkDatabase().All(
      [this](const BookmarkDatabaseCell& row) { return _selectTag == -1 || row.type == _selectTag; });
  // The largest mtime comes first. The sort is stable, so marks with the same mtime keep the order
  // in which the database gave them.
  std::ranges::stable_sort(marks, std::ranges::greater(), [](const auto& row) { return row->mtime; });
  _itemDataList.clear();
  for (const auto& mark : marks) {
    _itemDataList.push_back(std::make_shared<BookmarkItemCellData>(
        BookmarkItemCellData{.dbCell = mark,
                             .isSelect = std::ranges::count(selected, mark->mark_id) > 0,
                             .onSelectAction = Weakly(this, &Self::UpdateBatchSelect)}));
  }
  _table->SetItems(_itemDataList);
  UpdateBatchSelect();
}

// Runs after a tick, a rebuild and a click on select all. With 0 rows ticked the whole bar is
// hidden, select all included, so the first row has to be ticked by itself. With 2 of 5 the bar
// shows "(2)", and with 5 of 5 the mark beside select all appears as well.
void BookmarkUIMediator::UpdateBatchSelect() {
  const int64_t count = std::ssize(Selected());
  SetVisible(_selectAllGo, count > 0);
  SetVisible(_selectAllImage, count == std::ssize(_itemDataList));
  _batchDeleteText->SetText("(" + std::to_string(count) + ")");
}

/// Also the rows that the list doesn't show at the moment.
void BookmarkUIMediator::OnSelectAllClick() {
  // Anything short of all ticks all: 2 of 5 gives true. Only when 5 of 5 are ticked does the click
  // clear them, which hides the bar again.
  const bool isSelected = Selected().size() < _itemDataList.size();
  for (const Entry& entry : _itemDataList) entry->isSelect = isSelected;
  // Cells draw their tick in OnFeed, so the items are set again to bring the visible ones up to
  // date.
  _table->SetItems(_itemDataList);
  UpdateBatchSelect();
}

void BookmarkUIMediator::OnBatchDeleteClick() {
  // The numbers are copied when the question is asked, so the answer applies to the rows ticked
  // then, even if the list is rebuilt meanwhile.
  Ask("id_uppercase_confirm", "bookmark_delete_confirm").Risky().OnYes(this, [this, marks = Selected()] {
    ModuleRefer::BookmarkModule().RequestRemoveBookmarks(marks, _batchDelete);
  });
}

std::vector<int64_t> BookmarkUIMediator::Selected() const {
  std::vector<int64_t> marks;
  for (const Entry& entry : _itemDataList) {
    if (entry->isSelect) marks.push_back(entry->dbCell->mark_id);
  }
  return marks;
}
