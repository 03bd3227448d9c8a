// The list of blocked players.
#include "game/features/chat/contacts/blacklist_info_page.h"

#include "data/db/contact.h"
#include "data/db/db_refer.h"
#include "engine/ui/widgets.h"
#include "framework/service/service_manager.h"
#include "framework/ui/table_view.h"
#include "game/base/module_refer.h"
#include "game/features/chat/contacts/contacts_chat_module.h"
#include "net/requests/contact.h"

REGISTER_PART(BlackInfoItem);
REGISTER_PART(BlacklistInfoPage);

void BlackInfoItem::Describe(WindowDescription<Self>& part) {
  part.Horizontal().Base<ContactRow>();
  part.Child<engine::Button>("p_btn_view").Click(&Self::OnViewButtonPressed);
  part.Child<engine::Text>("p_text_view").Label("id_uppercase_view");
  part.Child<engine::Button>("p_btn_remove").Click(&Self::OnApplyButtonPressed);
  part.Child<engine::Text>("p_text_remove").Label("id_uppercase_unblock");
}

void BlackInfoItem::OnFeedData(const DataObject& data) {
  itemdata = data.Shared<Data>();
  if (!itemdata) {
    return;
  }
  LoadPlayer(itemdata->uid);
  if (!std::exchange(init, true)) {
    ServiceManager::Instance().AddResponseCallback(ContactUnBlockParameter::SERVICE_EVENT_NAME,
                                                   To<&Self::OnApplyCallback>(this));
  }
}

void BlackInfoItem::Release() {
  ContactRow::Release();
  if (std::exchange(init, false)) {
    ServiceManager::Instance().RemoveResponseCallback(ContactUnBlockParameter::SERVICE_EVENT_NAME,
                                                      To<&Self::OnApplyCallback>(this));
  }
}

void BlackInfoItem::OnApplyButtonPressed() {
  ModuleRefer::ContactsChatModule().SendCancelBlockContact(_uid, itemdata);
}

void BlackInfoItem::OnApplyCallback(bool ok, const BaseServiceResponse& response) {
  // Every row hears every answer.
  const auto* unblocked = response.UserDataAs<std::shared_ptr<Data>>();
  if (ok && unblocked && *unblocked == itemdata) {
    const auto kept = itemdata;
    kept->callback(kept);
  }
}

void BlacklistInfoPage::Describe(WindowDescription<Self>& part) {
  part.Plain();
  part.Bind(FIELD(_table), "p_item_table").Cells<BlackInfoItem>();
  part.Bind(FIELD(_empty), "p_no_blacklist");
  part.Child<engine::Text>("p_text_no_blacklist").Label("chat_blacklist_empty_tip").In("p_no_blacklist");
}

void BlacklistInfoPage::FeedData(const DataObject&) {
  Bind();
  if (!std::exchange(init, true)) {
    ServiceManager::Instance().AddResponseCallback(ContactGetContactParameter::SERVICE_EVENT_NAME,
                                                   To<&Self::OnGetListCallBack>(this));
  }
  GenerateFrends();
}

void BlacklistInfoPage::Release() {
  BaseComponent::Release();
  if (std::exchange(init, false)) {
    ServiceManager::Instance().RemoveResponseCallback(ContactGetContactParameter::SERVICE_EVENT_NAME,
                                                      To<&Self::OnGetListCallBack>(this));
  }
}

void BlacklistInfoPage::OnGetListCallBack(bool, const BaseServiceResponse&) {
  GenerateFrends();
}

void BlacklistInfoPage::GenerateFrends() {
  std::vector<DataObject> blocked;
  for (const auto& contact : DBRefer::ContactDatabase().GetContactList({ContactStatus::BLOCK})) {
    auto data = std::make_shared<BlackInfoItem::Data>();
    data->uid = contact->contact_uid;
    data->callback = To<&Self::ItemCallBack>(this);
    blocked.emplace_back(data);
  }
  _table->clear();
  _table->SetDataList(blocked);
  _empty->SetActive(blocked.empty());
}

void BlacklistInfoPage::ItemCallBack(const DataObject& data) {
  _table->remChild(data);
  _empty->SetActive(_table->GetDataCount() == 0);
}
