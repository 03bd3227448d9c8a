// Lists each main tab, and behind it its sub tabs while it is unfolded.
#include "game/features/shop/trade_post/compound_tab_buttons.h"

#include "engine/ui/event_system.h"

// Flattens a menu of two levels into one list of tabs and keeps track of what is unfolded and
// selected. That state lives in the part's own data: a tap changes the flags there and feeds the
// data again, which rebuilds the whole list. Taps come back with an id and are looked up, so an
// unknown id does nothing. Only a change of sub tab is told to the outside, through
// OnCategorySelect.
struct CompoundTab {
  enum class Kind { Folded, Unfolded, Sub };
  Kind kind = Kind::Sub;
  int32_t id = 0;
  std::string label;
  // For a sub tab: it is the selected one. For a main tab: the selected one belongs to it, which
  // shows even while it is folded.
  bool isMarked = false;
  Delegate<void(int32_t id)> onClick;
};

class CompoundTabButton : public Part<CompoundTab> {
 public:
  using Self = CompoundTabButton;

  static void Describe(WindowDescription<Self>& part) {
    Pane row = part.Size(0, 54).Row().Grow();
    row.Row(BIND(_indent)).Size(20, 0);
    Pane tab = row.CardRow().Name("p_btn_tab").Grow().OnClick(&Self::OnClicked);
    tab.Cover(BIND(_mainLook), "sp_card_dark");
    tab.Cover(BIND(_selected, "p_tab_selected"), "sp_card_on");
    tab.Text(BIND(_label)).Bold();
    tab.Image(BIND(_chevron, "p_icon_chevron"), "sp_sign_right").Size(26, 26);
  }

 private:
  void OnFeed(const CompoundTab& tab) override {
    const bool isSub = tab.kind == CompoundTab::Kind::Sub;
    SetVisible(_indent, isSub);
    SetVisible(_mainLook, !isSub);
    SetVisible(_selected, tab.isMarked);
    _label->SetText(tab.label);
    ShowOrHideSprite(_chevron, isSub                                     ? ""
                               : tab.kind == CompoundTab::Kind::Unfolded ? "sp_sign_down"
                                                                         : "sp_sign_right");
  }
  void OnClicked() {
    const CompoundTab tab = Item();  // a tap feeds all tabs again
    tab.onClick(tab.id);
  }

  Ref<engine::SceneObject> _indent;
  Ref<engine::SceneObject> _mainLook;
  Ref<engine::SceneObject> _selected;
  Ref<engine::Text> _label;
  Ref<engine::Image> _chevron;
};

REGISTER_PART(CompoundTabButton);
REGISTER_PART(CompoundTabButtons);

void CompoundTabButtons::Describe(WindowDescription<Self>& part) {
  part.Scroll().Repeat<CompoundTabButton>(BIND(_root)).Spacing(4);
}

// With main tabs 1 (unfolded) and 2 (folded), and sub tabs 11 and 12 under 1 and 21 under 2, the
// list is 1, 11, 12, 2.
void CompoundTabButtons::OnFeed(const CompoundTabButtonsData& data) {
  using Kind = CompoundTab::Kind;
  const auto selected = std::ranges::find(data.subDataList, true, &SubTabData::selected);
  std::vector<CompoundTab> tabs;
  for (const MainTabData& main : data.mainDataList) {
    // Without a selection the iterator is at the end and must not be read, so that test comes
    // first.
    const bool holdsSelected = selected != data.subDataList.end() && selected->parentId == main.id;
    tabs.push_back({main.expand ? Kind::Unfolded : Kind::Folded, main.id, main.locName, holdsSelected,
                    To<&Self::SelectTab>(this)});
    for (const SubTabData& sub : data.subDataList) {
      if (main.expand && sub.parentId == main.id) {
        tabs.push_back({Kind::Sub, sub.id, sub.locName, sub.selected, To<&Self::SelectSubTab>(this)});
      }
    }
  }
  _root->SetItems(tabs);
}

void CompoundTabButtons::SelectTab(int32_t id) {
  auto& mains = Item().mainDataList;
  const auto main = std::ranges::find(mains, id, &MainTabData::id);
  // The second tap of a double click is ignored, as it would undo the folding of the first.
  if (main != mains.end() && !engine::EventSystem::IsDoubleClick()) {
    OnTabClick(*main);
  }
}

void CompoundTabButtons::OnTabClick(MainTabData& main) {
  // Leaves the other main tabs alone, so several can be unfolded at once.
  main.expand = !main.expand;
  OnFeed(Item());
}

void CompoundTabButtons::SelectSubTab(int32_t subId) {
  auto& subs = Item().subDataList;
  if (const auto sub = std::ranges::find(subs, subId, &SubTabData::id); sub != subs.end()) {
    OnSubTabClick(*sub);
  }
}

void CompoundTabButtons::OnSubTabClick(SubTabData& chosen) {
  // A tap on the selected tab neither rebuilds the list nor reports a category again.
  if (chosen.selected) {
    return;
  }
  for (SubTabData& sub : Item().subDataList) {
    // Compares addresses, so chosen must be an element of this very list and not a copy. It leaves
    // exactly one sub tab selected.
    sub.selected = &sub == &chosen;
  }
  OnFeed(Item());
  OnCategorySelect(chosen.id);
}

void CompoundTabButtons::SelectDefaults() {
  if (!Item().mainDataList.empty()) {
    // Goes past the double-click test in SelectTab. It toggles, so it relies on the first main tab
    // being folded, as expand is by default.
    OnTabClick(Item().mainDataList.front());
  }
  if (!Item().subDataList.empty()) {
    SelectSubTab(Item().subDataList.front().id);
  }
}
