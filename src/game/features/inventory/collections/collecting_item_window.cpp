// CollectingItemUIMediator: the groups of one type of collection, with a filter. One group at a time unfolds
// its combinations.
#include <algorithm>
#include <array>

#include "data/config/collection.h"
#include "framework/ui/widget_utils.h"
#include "game/base/economy_events.h"
#include "game/base/event_constant.h"
#include "game/base/generic_event.h"
#include "game/base/module_refer.h"
#include "game/features/inventory/collections/collecting_icons.h"
#include "game/features/inventory/collections/collecting_module.h"
#include "game/ui/hud_red_point_id.h"
#include "game/ui/kit.h"
#include "game/ui/red_point_badges.h"

/// The combinations of a group.
class CollectingSuitGroupSlot : public Part<CollectGroupConfigCell> {
 public:
  using Self = CollectingSuitGroupSlot;
  // The rows lie on a dark card of their own, below the group's card.
  static void Describe(WindowDescription<Self>& part) {
    part.Repeat<CollectingSuitGroupItem>(BIND(_rows)).On("sp_card_dark");
  }
  // Folding calls this through CollectingSuitItem::Unfold, so a folded group holds no combination
  // rows. The next feed builds them again.
  void Release() override { _rows->Clear(); }

 private:
  void OnFeed(const CollectGroupConfigCell& group) override {
    auto combinations = ModuleRefer::CollectingModule().GetCombineByGroup(group);
    // Combinations arrive in the order in which the group's pieces name them, and a stable sort
    // keeps that order between equal priorities. Priorities 2, 1, 2 become 1, then the first 2,
    // then the second 2.
    std::ranges::stable_sort(combinations, {}, &CollectCombineConfigCell::Priority);
    // The slot may be fed again while it still has rows, which would otherwise be doubled.
    _rows->Clear();
    for (const auto* combination : combinations) {
      _rows->Add<CollectingSuitGroupItem>().Feed({&group, combination->InternalId});
    }
  }

  Ref<PartList> _rows;
};

/// A group's name and pieces. Its chevron tells the window, which unfolds it.
class CollectingSuitItem : public ListCell<CollectGroupConfigCell> {
 public:
  using Self = CollectingSuitItem;
  // The card and the panel share a column, so the combinations open directly below their own
  // group.
  static void Describe(WindowDescription<Self>& cell) {
    Pane suit = cell.Column().Spacing(0);
    Pane card = suit.CardRow();
    card.Paragraph(BIND(_name)).Bold().Large().Size(240, 0);
    card.Repeat<CollectingBaseIconItem>(BIND(_pieces)).Sideways().AlignLeft();
    Pane chevron =
        card.Stack().Name("p_icon_chevron_collapsed").Size(72, 72).OnClick(&Self::OnChevronClicked);
    chevron.Image(BIND(_chevron), "sp_sign_right").Size(40, 40).At(Edge::Middle);
    chevron.Part(BIND(_point, "p_group_notification")).At(Edge::TopRight, {-2, -2});
    // Hidden from the start. Whether this panel is active is the only record of the group being
    // unfolded, and OnChevronClicked reads it.
    suit.Part(BIND(_panel)).Hidden();
  }

  /// Unfolds if it shows that group, and folds otherwise.
  void Unfold(const CollectGroupConfigCell* group) {
    // Groups are compared by address, so the pointer has to be the one that this cell raised from
    // its own Item(). Null matches no cell and therefore folds it.
    const bool isUnfolded = group == &Item();
    SetVisible(_panel, isUnfolded);
    ShowSprite(_chevron, isUnfolded ? "sp_sign_down" : "sp_sign_right");
    // Rows exist only while they are shown. A cell that is already folded comes here too, and then
    // just clears an empty list.
    isUnfolded ? _panel->Feed(group) : _panel->Release();
  }

 private:
  void OnFeed(const CollectGroupConfigCell& group) override {
    _name->SetText(Utils::I18N(group.Name));
    // Choosing another filter feeds the cells again, so the former group's pieces have to go
    // first.
    _pieces->Clear();
    for (const auto* piece : ModuleRefer::CollectingModule().GetItemsByGroup(group)) {
      const auto icon = CollectingIcons::Piece(IconOf::Item(piece->ItemID()));
      // The click keeps the InternalId by value and looks at neither the cell nor the piece later
      // on.
      icon->OnClick = [id = piece->InternalId] { Open<CollectingDetailsUIMediator>({.i_collecting = id}); };
      _pieces->Add<CollectingBaseIconItem>().Feed(icon);
    }
    // An exchange needs pieces that are both collected and in the bag, so a change of either can
    // switch the point.
    Listen().Event(EventConstant::COLLECTING_USERDB_CHANGED, &Self::ShowPoint);
    Listen().Event<GoodsChangedEvent>(&Self::ShowPoint);
    ShowPoint();
    // A newly fed cell starts folded and doesn't keep the combinations of the group that it showed
    // before.
    Unfold(nullptr);
  }

  void ShowPoint() {
    // The 0 is the red count: a group's chevron only ever gets a yellow point, for an exchange.
    _point->FeedData(HudPriorityPointId::ID_COLLECTING_EXCHANGE_GROUP, 0,
                     ModuleRefer::CollectingModule().HasEnoughExchangeByGroup(Item()), true);
  }

  // The cell doesn't unfold itself. It raises an event, and the window answers by calling Unfold
  // on each cell, which also folds the group that was open.
  void OnChevronClicked() {
    const char* name = _panel->Object().ActiveSelf() ? EventConstant::COLLECTING_GROUP_UNSELECTED
                                                     : EventConstant::COLLECTING_GROUP_SELECTED;
    // The window reads this with std::any_cast, which accepts the exact type only, so the pointer
    // must go out as a pointer to const.
    RaiseEvent(name, static_cast<const CollectGroupConfigCell*>(&Item()));
  }

  Ref<engine::Text> _name;
  Ref<PartList> _pieces;
  Ref<engine::Image> _chevron;
  Ref<HudPriorityPoint> _point;
  Ref<CollectingSuitGroupSlot> _panel;
};

// Choosing a filter fills the list of groups, and the events of the chevrons decide which one is
// unfolded. The count in the head belongs to the whole type, whatever the filter.
class CollectingItemUIMediator : public Window<CollectingItemParameter> {
 public:
  using Self = CollectingItemUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  /// In the order of CollectingModule::Muen.
  static constexpr std::array FilterKeys{
      "id_all", "treasure_egg_not_gathered_category", "treasure_egg_can_unlock_category",
      "treasure_egg_can_collect_category", "treasure_egg_can_exchange_category"};

  void OnOpen(const CollectingItemParameter& given) override;
  void ShowCount();
  // Shared by the filter button, the blocker and the option that is already chosen.
  void OnMenuToggleChanged() { SetVisible(_filterPanel, !_filterPanel->ActiveSelf()); }
  void OnFilterChosen(int option);
  void Unfold(const CollectGroupConfigCell* group);

  Ref<engine::Text> _typeName;
  Ref<engine::Text> _count;
  Ref<engine::Text> _filterResult;
  Ref<engine::SceneObject> _filterPanel;
  Ref<TabPages> _options;
  Ref<engine::ScrollView> _scroll;
  Ref<PartList> _suits;
};

REGISTER_PART(CollectingSuitGroupSlot);
REGISTER_PART(CollectingSuitItem);
REGISTER_WINDOW(CollectingItemUIMediator);

void CollectingItemUIMediator::Describe(WindowDescription<Self>& window) {
  window.Screen("treasure_egg_title").Sample([] {
    return CollectingItemParameter{ConfigRefer::CollectTypeConfig().s2i("collection_wild")};
  });
  Pane page = window.Column().Grow();
  Pane top = page.Row().Spacing(24);
  top.Heading(BIND(_typeName)).Large();
  top.Figure("treasure_egg_gathered", BIND(_count, "p_value_gathered")).Size(210, 0);
  Pane filter = top.Button({}, "", &Self::OnMenuToggleChanged).Name("p_toggle_filter").Size(238, 56);
  filter.Caption(BIND(_filterResult, "p_text_filter_result"), FilterKeys[0]);
  filter.Image("sp_sign_down").Size(22, 22).At(Edge::Right, {14, 0}).Tinted(engine::Color::White());
  page.Scroll(BIND(_scroll)).Repeat<CollectingSuitItem>(BIND(_suits)).Empty("treasure_egg_no_groups_tip");

  // A clear cover over the page that takes taps beside the menu and closes it. The menu is its
  // child, so showing or hiding the cover does the same to both.
  Pane blocker = page.Cover(BIND(_filterPanel, "p_btn_blocker"), "sp_white").Tinted(engine::Color::Clear());
  blocker.OnClick(&Self::OnMenuToggleChanged).Hidden();
  Pane menu = blocker.Card().Size(238, 380).At(Edge::TopRight, {0, 60});
  Pane options = menu.Tabs(BIND(_options), &Self::OnFilterChosen).Upright();
  // A tab's index becomes the Muen value in OnFilterChosen, so the tabs have to follow the order
  // of the keys.
  for (const char* key : FilterKeys) {
    options.Tab(key);
  }
}

void CollectingItemUIMediator::OnOpen(const CollectingItemParameter& given) {
  const auto* type = ConfigRefer::CollectTypeConfig().Find(given.i_type);
  // An unknown type leaves the heading empty.
  _typeName->SetText(type ? Utils::I18N(type->Name) : "");
  // Groups are listed only in OnFilterChosen, so opening the window chooses the first tab instead
  // of filling the list here.
  _options->Select(CollectingModule::Muen::All);
  ShowCount();
  Listen().Event(EventConstant::COLLECTING_USERDB_CHANGED, &Self::ShowCount);
  Listen().Event<GenericEvent>(EventConstant::COLLECTING_GROUP_SELECTED, [this](const GenericEvent& event) {
    Unfold(std::any_cast<const CollectGroupConfigCell*>(event.userData));
  });
  // The event carries its group too, but at most one is unfolded, so folding all of them comes to
  // the same.
  Listen().Event(EventConstant::COLLECTING_GROUP_UNSELECTED, [this] { Unfold(nullptr); });
}

void CollectingItemUIMediator::ShowCount() {
  _count->SetText(ModuleRefer::CollectingModule().GetGroupColletedByType(Given().i_type).Text());
}

void CollectingItemUIMediator::OnFilterChosen(int option) {
  for (int other = 0; other < std::ssize(FilterKeys); ++other) {  // the chosen option only closes the menu
    // The chosen option is locked with the menu's toggle as its action, so a second tap doesn't
    // list the groups again. The others get an empty delegate.
    _options->Lock(other, other == option ? Weakly(this, &Self::OnMenuToggleChanged) : Delegate<void()>());
  }
  // FilterKeys.at throws for an option outside the keys.
  _filterResult->SetText(Utils::I18N(FilterKeys.at(option)));
  // The new list may be shorter, so it starts from its top.
  WidgetUtils::MoveToTop(_scroll.Get());
  _suits->SetItems(ModuleRefer::CollectingModule().GetGroupByMuen(
      Given().i_type, static_cast<CollectingModule::Muen>(option)));
  SetVisible(_filterPanel, false);
}

// One pass folds the former group and unfolds the new one, as each cell compares the group with
// its own.
void CollectingItemUIMediator::Unfold(const CollectGroupConfigCell* group) {
  for (size_t i = 0; i < _suits->Count(); ++i) {
    _suits->At<CollectingSuitItem>(i).Unfold(group);
  }
}
