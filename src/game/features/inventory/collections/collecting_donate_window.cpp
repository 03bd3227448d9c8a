// CollectingDonateUIMediator: asks before the player hands in a number of one item.
#include "data/config/items.h"
#include "data/db/package.h"
#include "game/base/economy_events.h"
#include "game/features/inventory/collections/collecting_icons.h"
#include "game/features/inventory/items/item_header.h"
#include "game/ui/goods_name.h"
#include "game/ui/kit.h"

// Asks the player to confirm handing in a number of one item, with all texts, the number and both
// callbacks supplied by the caller. OnOpen sets what stays the same, and ShowOwned redraws the
// owned count and the confirm button whenever goods change. The window sends no request itself:
// confirming runs the caller's callback, and either button closes the window.
class CollectingDonateUIMediator : public Window<CollectingDonateParameter> {
 public:
  using Self = CollectingDonateUIMediator;
  static void Describe(WindowDescription<Self>& window);

 private:
  void OnOpen(const CollectingDonateParameter& given) override;
  void ShowOwned();
  void buttonDonateCallBack();
  void buttonCancelCallBack();

  Ref<engine::Text> _title;
  Ref<ItemHeader> _item;
  Ref<engine::Text> _requirement;
  Ref<engine::Text> _requiredCount;
  Ref<engine::Button> _confirm;
  Ref<engine::Text> _confirmText;
};

REGISTER_WINDOW(CollectingDonateUIMediator);

void CollectingDonateUIMediator::Describe(WindowDescription<Self>& window) {
  window.Popup().Title(BIND(_title)).Sample([] {
    return CollectingDonateParameter{.i_item = ConfigRefer::ItemlistConfig().s2i("piece_owl"),
                                     .need_count = 2,
                                     .ui_title = Utils::I18N("treasure_egg_donate_title"),
                                     .confirmText = Utils::I18N("treasure_egg_donate_button"),
                                     .contentText = Utils::I18N("treasure_egg_submit_requirements")};
  });
  window.Part(BIND(_item));
  Pane need = window.CardRow();
  need.Text(BIND(_requirement));
  need.Text(BIND(_requiredCount, "p_value_requirement")).Bold().Fit();
  window.Foot().Button("id_uppercase_cancel", &Self::buttonCancelCallBack).Name("p_btn_cancel");
  window.Foot()
      .Button(BIND(_confirm, "p_btn_confirm"), "", &Self::buttonDonateCallBack)
      .Caption(BIND(_confirmText));
}

void CollectingDonateUIMediator::OnOpen(const CollectingDonateParameter& given) {
  _title->SetText(given.ui_title);
  _confirmText->SetText(given.confirmText);
  _requirement->SetText(given.contentText + ":");
  _requiredCount->SetText(AmountFormat::Whole(given.need_count));
  ShowOwned();
  // The texts above depend on the parameter alone, so only the owned count and the button have to
  // follow the player's goods.
  Listen().Event<GoodsChangedEvent>(&Self::ShowOwned);
}

void CollectingDonateUIMediator::ShowOwned() {
  // Events bring no parameter along, so it is read back from the window.
  const CollectingDonateParameter& given = Given();
  const int64_t owned = DBRefer::PackageDatabase().GetUserItemCount(given.i_item);
  _item->Show(CollectingIcons::Piece(IconOf::Item(given.i_item)), GoodsName::Colored(given.i_item),
              Utils::I18N("id_own") + ": " + AmountFormat::Whole(owned));
  // With 2 needed, owning 1 leaves the button off and owning 2 turns it on. The first test is
  // there for a need of 0, which any stock would meet and which would let the player confirm
  // handing in nothing.
  BrimGUIUtils::ButtonEnable(*_confirm, given.need_count >= 1 && owned >= given.need_count);
}

// The callback is optional; without one, confirming just closes the window. It runs before the
// window closes, so the parameter it is read from is still in use by an open window.
void CollectingDonateUIMediator::buttonDonateCallBack() {
  if (Given().confirmCallBack) {
    Given().confirmCallBack();
  }
  CloseSelf();
}

// The counterpart for refusing, in the same order. In this class, this button is the one place
// that runs cancelCallBack.
void CollectingDonateUIMediator::buttonCancelCallBack() {
  if (Given().cancelCallBack) {
    Given().cancelCallBack();
  }
  CloseSelf();
}
