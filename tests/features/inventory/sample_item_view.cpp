// The least that a feature adds to the three-page view and to the handbook. It forges nothing, and notes its
// clicks.
#include "sample_item_view.h"

#include "data/config/building_badge.h"
#include "data/config/items.h"
#include "framework/ui/toggle_table_view_cell_base.h"
#include "game/ui/handbook/handbook_window.h"
#include "game/ui/kit.h"
#include "game/ui/red_point_badges.h"

namespace {

// Supplies a small feature that fills the shared three-page view and the handbook with badges. A
// tap on an owner on the left decides which entries the centre page lists, and the chosen entry
// decides which case the right page shows. An entry is either an owned badge, built from the
// window's owned list, or a row of the badge table that serves as a drawing. The actions change no
// stock; they go through Note into the window's clicks, where tests read them. BadgeOf turns an
// item's name into its number and looks up the badge row under that number written as text.
const BuildingBadgeMainConfigCell* BadgeOf(const std::string& item) {
  return ConfigRefer::BuildingBadgeMainConfig().Find(std::to_string(ConfigRefer::ItemlistConfig().s2i(item)));
}

struct SampleOwner : ToggleCellData {
  std::string name;
  ItemViewAction onItemClick;
};

// Copies the state and count of an owned entry, so a later change of the list shows only once the
// page builds new badges. The row belongs to the configuration and must exist, since the getters
// use it unchecked.
struct SampleBadge : IDrawingItem {
  explicit SampleBadge(const SampleItemView::Owned& owned)
      : row(BadgeOf(owned.item)), isInserted(owned.isInserted), count(owned.count) {}
  int32_t GetItemId() const override { return row->GetItemInternalId(); }
  bool IsInUsed() const override { return isInserted; }
  int64_t GetQuantity() const override { return count; }
  const IDrawingItemConfig* GetDrawingCreateConfig() const override { return row; }

  const BuildingBadgeMainConfigCell* row;
  bool isInserted;
  int64_t count;
};

void Note(const std::string& click) {
  // Finds the window anew each time, so the callbacks need no pointer to it. The window must be
  // open when they run.
  FindWindow<SampleItemView>()->clicks.push_back(click);
}

}  // namespace

class SampleOwnerCell : public ListCell<SampleOwner> {
 public:
  using Self = SampleOwnerCell;
  static void Describe(WindowDescription<Self>& cell) {
    Pane card = cell.Card().Name("p_owner").OnClick(&Self::OnClick);
    card.Cover(BIND(_selected), "sp_card_on");
    card.Text(BIND(_name));
  }

 private:
  void OnFeed(const SampleOwner& owner) override {
    _name->SetText(owner.name);
    SetVisible(_selected, owner.isSelected);
  }
  // Hands the view a shared pointer to the row's own data, the form in which the callback takes an
  // entry.
  void OnClick() { Item().onItemClick(Shared(&Item())); }

  Ref<engine::Image> _selected;
  Ref<engine::Text> _name;
};

class SampleLeftPage : public ItemViewLeftPage {
 public:
  static void Describe(WindowDescription<SampleLeftPage>& page) { DescribeWith<SampleOwnerCell>(page); }
  DataObject GetData(int32_t index) override { return _tableView->getChild(index); }

 private:
  void InitTableView() override {
    ItemViewLeftPage::InitTableView();
    for (const char* name : {"Tower", "Mill", "Forge", "Shed"}) {
      const auto owner = std::make_shared<SampleOwner>();
      owner->name = name;
      // Each row gets a copy of the callback, so it must be set before the table is filled.
      owner->onItemClick = _onItemClick;
      _tableView->addChild(owner);
    }
  }
};

class SampleAtlasCell : public ItemViewAtlasCell {
 public:
  static void Describe(WindowDescription<SampleAtlasCell>& cell) { cell.Base<ItemViewAtlasCell>(); }

 private:
  void OnFeedData(const DataObject& entry) override {
    // Gives null for a drawing, which is how the two kinds of entry are told apart. Only an owned
    // badge has a quantity to show.
    const auto* badge = entry.As<SampleBadge>();
    ShowIcon(badge ? IconOf::Item(badge->GetItemId(), badge->GetQuantity())
                   : IconOf::Drawing(entry.As<BuildingBadgeMainConfigCell>()->Drawing));
  }
  void ShowHudPoint() override { _hudPoint->FeedData("", 0, Data().As<SampleBadge>() ? 0 : 1, true); }
};

/// The tower owns badges; the mill and the forge have only the drawing; the shed has nothing.
class SampleCenterPage : public ItemViewCenterPage {
 public:
  static void Describe(WindowDescription<SampleCenterPage>& page) { page.Base<ItemViewCenterPage>(); }

  void OnOpen(ItemViewAction onCenterItemClick) override {
    ItemViewCenterPage::OnOpen(std::move(onCenterItemClick));
    _ownerAtlas->SetText("Owned", "Forge a badge from a drawing below.");
    _baseAtlas->SetText("Drawings", "");
  }
  // The same item can be listed both worn and unworn, so the id alone wouldn't do. The first match
  // wins, and an empty object means there is none.
  DataObject GetData(int32_t itemId, bool isInUsed) override {
    const auto found = std::ranges::find_if(_ownerDataList, [=](const DataObject& entry) {
      return entry.As<SampleBadge>()->GetItemId() == itemId &&
             entry.As<SampleBadge>()->IsInUsed() == isInUsed;
    });
    return found == _ownerDataList.end() ? DataObject() : *found;
  }

 private:
  const std::type_info& CellClass() const override { return typeid(SampleAtlasCell); }
  Entries GetOwnerItemsFor(const DataObject& owner) override {
    Entries entries;
    if (owner.As<SampleOwner>()->name == "Tower") {
      // Reads the window's list on each call, so a change made by a test is found at the next
      // update.
      for (const SampleItemView::Owned& owned : Object().GetInParents<SampleItemView>()->owned) {
        entries.emplace_back(std::make_shared<SampleBadge>(owned));
      }
    }
    return entries;
  }
  Entries GetBaseItemsFor(const DataObject& owner) override {
    // The tower gets the drawing too. It is what the view can fall back on when the chosen badge
    // is gone.
    return owner.As<SampleOwner>()->name == "Shed" ? Entries() : Entries{BadgeOf("item_war_badge_1")};
  }
};

class SampleCase0 : public ItemViewRightPageCase0 {
 public:
  static void Describe(WindowDescription<SampleCase0>& page) {
    DescribeWith(page, {.gain = "banner_activate_to_gain_ability", .tap = "banner_click_to_check"});
  }

 private:
  void Activate(int32_t, int64_t diamond) override { Note("activate for " + std::to_string(diamond)); }
};

class SampleCase1 : public ItemViewRightPageCase1 {
 public:
  static void Describe(WindowDescription<SampleCase1>& page) {
    DescribeWith(page, "id_uppercase_synthesize");
  }

 private:
  void OnClickForgeBtn() override {
    // The callback runs only once the cost is covered. If something is short, the player first has
    // to confirm the purchase, and diamond is what that costs him.
    WhenPaid(drawingCell->GetResourceConsumeProduct(),
             [](int64_t diamond) { Note("forge for " + std::to_string(diamond)); });
  }
};

class SampleCase2 : public ItemViewRightPageCase2 {
 public:
  static void Describe(WindowDescription<SampleCase2>& page) {
    DescribeWith(page, {"id_uppercase_dismantle", "id_uppercase_remove", "id_uppercase_insert",
                        "id_uppercase_replace", "id_uppercase_upgrade"});
  }

 private:
  bool HasItemInLeftActive() const override { return true; }
  void ShowHighLightObj() override {
    // The cast relies on every owned item here being a SampleBadge. The comparison is with a fixed
    // war badge, whatever is inserted, so a great badge gets the highlight.
    ShowHighLights(
        IsBetterThanInserted(static_cast<SampleBadge&>(*_drawingItem).row, BadgeOf("item_war_badge_1")));
  }
  void OnClickEquipBtn() override { Note("equip"); }
  void OnClickReplaceBtn() override { Note("replace"); }
  void OnClickRemoveBtn() override { Note("remove"); }
  void OnClickEnhanceBtn() override {
    // The note is written only if the helper calls back, so a click that it stops leaves no trace
    // in the list.
    WithExpToNextLevel([](int64_t) { Note("enhance"); });
  }
  void OnClickDecomposeBtn() override {
    // The count is what the player typed into the dialog: 2 is recorded as "decompose 2".
    AskToDecompose("id_uppercase_dismantle", "item_dismantle_confirm", "id_gives_you",
                   [](int32_t, int64_t count) { Note("decompose " + std::to_string(count)); });
  }
};

class SampleRightPage : public ItemViewRightPage {
 public:
  static void Describe(WindowDescription<SampleRightPage>& page) {
    // The helper sets up cases 1 and 2. Case 0 is added here as a further part and stays hidden
    // until a locked drawing needs it.
    DescribeWith<SampleCase1, SampleCase2>(page)
        .Part({})
        .Name("p_case_0")
        .With<SampleCase0>()
        .Hidden();
  }

  void SetCenterActiveItem(const DataObject& entry) override {
    const auto* drawing = entry.As<BuildingBadgeMainConfigCell>();
    // An owned badge is tested for first. What is neither badge nor drawing, such as the shed's
    // empty choice, shows no case. Only for a drawing does the owner matter, because the mill's is
    // the locked one.
    if (const auto badge = entry.Shared<IDrawingItem>()) {
      ShowOwnedItem(badge);
    } else if (drawing == nullptr) {
      ShowOnly(nullptr);
    } else if (Object().GetInParents<ItemViewComponent>()->ActiveLeftItem().As<SampleOwner>()->name ==
               "Mill") {
      ShowLockedDrawing(*drawing);
    } else {
      ShowDrawing(*drawing);
    }
  }
};

void SampleItemView::Describe(WindowDescription<Self>& window) {
  window.Screen("id_uppercase_details");
  // Binds the view to a member of the window, through which the tests call Update.
  ItemViewComponent::DescribeIn<SampleLeftPage, SampleCenterPage, SampleRightPage>(window,
                                                                                   BIND(view, "p_content"));
}

class SampleHandbook : public HandbookWindow {
 public:
  static void Describe(WindowDescription<SampleHandbook>& window) {
    window.Base<HandbookWindow>().Title("id_uppercase_details");
  }

 private:
  void OnOpen() override {
    const auto entryOf = [](const char* item) {
      return HandbookEntry{BadgeOf(item)->GetItemInternalId(), BadgeOf(item)->Benefits};
    };
    // One group with two grades of a single badge each. The last argument is the item chosen on
    // opening.
    ShowGroups(
        {{"War", {{"Common", {entryOf("item_war_badge_1")}}, {"Rare", {entryOf("item_war_badge_2")}}}}},
        BadgeOf("item_war_badge_2")->GetItemInternalId());
  }
};

REGISTER_PART(SampleOwnerCell);
REGISTER_PART(SampleLeftPage);
REGISTER_PART(SampleAtlasCell);
REGISTER_PART(SampleCenterPage);
REGISTER_PART(SampleCase0);
REGISTER_PART(SampleCase1);
REGISTER_PART(SampleCase2);
REGISTER_PART(SampleRightPage);
REGISTER_WINDOW(SampleItemView);
REGISTER_WINDOW(SampleHandbook);
