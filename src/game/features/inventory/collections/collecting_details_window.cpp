// CollectingDetailsUIMediator: one piece, and beside it the page of its state.
#include "data/config/collection.h"
#include "data/config/items.h"
#include "game/base/economy_events.h"
#include "game/base/event_constant.h"
#include "game/base/module_refer.h"
#include "game/features/inventory/collections/collecting_icons.h"
#include "game/features/inventory/collections/collecting_module.h"
#include "game/features/inventory/collections/collecting_pages.h"
#include "game/ui/kit.h"

// Shows one collection piece, found by the id in the window's parameter, with its icon and texts
// on the left and one of three pages on the right. OnOpen looks the piece up once; after that,
// events call UpdateLeftInfo for the texts and SetStatus for the page. SetStatus asks the
// collecting module for the state each time and feeds just the page that belongs to it. Both
// methods use the piece without a test, so they may run only after it was found.
class CollectingDetailsUIMediator : public Window<CollectingDetailsParameter> {
 public:
  using Self = CollectingDetailsUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const CollectingDetailsParameter& given) override;
  void UpdateLeftInfo();
  void SetStatus();

  Ref<engine::Text> _title;  // the collection's name
  Ref<BaseIcon> _icon;
  Ref<engine::Text> _name;
  Ref<engine::Text> _status;
  Ref<engine::Text> _description;
  Ref<StateSwitch> _pages;
  Ref<CollectingDetailLockedPage> _locked;
  Ref<CollectingDetailUncollectedPage> _uncollected;
  Ref<CollectingDetailCollectedPage> _collected;
  // A row of the config, not owned here. It stays null when the id is unknown.
  const CollectMainConfigCell* _piece = nullptr;
};

REGISTER_WINDOW(CollectingDetailsUIMediator);

void CollectingDetailsUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup().Title(BIND(_title)).Size(1160, 660).Sample([] {
    const int32_t item = ConfigRefer::ItemlistConfig().s2i("piece_peacock");
    return CollectingDetailsParameter{CollectingModule::PieceOfItem(item)->InternalId};
  });
  auto [left, right] = window.Columns(2, 5);
  Pane plate = left.Column().On("sp_panel_dark").Light().Centered().Spacing(8);
  plate.Part(BIND(_icon)).Size(170, 170);
  plate.Heading(BIND(_name, "p_text_name"));
  plate.Text(BIND(_status, "p_text_status")).Bold();
  Pane about = left.Card().Grow();
  about.Heading("id_description");
  about.Paragraph(BIND(_description));
  Pane pages = right.States(BIND(_pages)).Grow();  // in the order of CollectState
  // SetStatus picks a page by the value of the state, so these three lines can't change places
  // without showing a page under the wrong state.
  pages.Part(BIND(_locked, "p_page_locked"));
  pages.Part(BIND(_uncollected, "p_page_uncollected"));
  pages.Part(BIND(_collected, "p_page_collected"));
}

void CollectingDetailsUIMediator::OnOpen(const CollectingDetailsParameter& given) {
  // Comes before the search for the piece, so that a window with an unknown id can still be closed
  // by this event.
  Listen().Event(EventConstant::COLLECTING_CLOSE_ITEM_UI, &Self::CloseSelf);
  _piece = ConfigRefer::CollectMainConfig().Find(given.i_collecting);
  SetVisible(_icon, _piece != nullptr);
  SetVisible(_pages, _piece != nullptr);
  // Leaving here also skips the listeners below. Their methods read through _piece and would crash
  // on null at the first event.
  if (_piece == nullptr) {
    return;
  }
  const auto* group = _piece->CollectGroup2Cell();
  // A piece without a group leaves the title empty.
  _title->SetText(group ? Utils::I18N(group->Name) : "");
  Listen().Event(EventConstant::COLLECTING_UPDATE_ITEM_UI, &Self::SetStatus);
  Listen().Event(EventConstant::COLLECTING_USERDB_CHANGED, &Self::UpdateLeftInfo);
  Listen().Event<GoodsChangedEvent>(&Self::SetStatus);
  UpdateLeftInfo();
  SetStatus();
}

// The icon goes by the item's id alone, while the texts need the item's row and are empty without
// it.
void CollectingDetailsUIMediator::UpdateLeftInfo() {
  const auto* item = ConfigRefer::ItemlistConfig().Find(_piece->ItemID());
  _icon->FeedData(CollectingIcons::Piece(IconOf::Item(_piece->ItemID())));
  _name->SetText(item ? item->LocColorName() : "");
  _description->SetText(item ? item->LocDescription() : "");
}

// The state isn't stored, so when a piece moves on from UnCollect to Collect, the next event
// changes the label and the page together.
void CollectingDetailsUIMediator::SetStatus() {
  const auto state = ModuleRefer::CollectingModule().GetStateByID(_piece);
  _status->SetText(CollectingModule::GetStateString(state));
  _pages->Show(state);
  // Pages of the other states aren't fed and keep what they had, which doesn't show as long as
  // each is fed when its state comes up.
  switch (state) {
    case CollectingModule::CollectState::Lock:
      return _locked->Feed(_piece);
    case CollectingModule::CollectState::UnCollect:
      return _uncollected->Feed(_piece);
    case CollectingModule::CollectState::Collect:
      return _collected->Feed(_piece);
  }
}
