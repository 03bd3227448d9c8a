// The blacklist page: players whom the local player has blocked.
#pragma once

#include "framework/service/service_response.h"
#include "game/features/chat/contacts/contact_row.h"

namespace Brimwork {
class TableView;
}

class BlackInfoItem : public ContactRow {
 public:
  using Self = BlackInfoItem;

  class Data : public BrimObject {
   public:
    int64_t uid = 0;
    Delegate<void(const DataObject&)> callback;  // once the player is unblocked
  };

  void OnFeedData(const DataObject& data) override;
  void Release() override;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnApplyButtonPressed();
  void OnApplyCallback(bool ok, const BaseServiceResponse& response);

  std::shared_ptr<Data> itemdata;
  bool init = false;  // it listens to answers
};

class BlacklistInfoPage : public BaseComponent {
 public:
  using Self = BlacklistInfoPage;
  void FeedData(const DataObject& data) override;
  void Release() override;
  static void Describe(WindowDescription<Self>& part);

 private:
  void GenerateFrends();
  void OnGetListCallBack(bool ok, const BaseServiceResponse& response);
  void ItemCallBack(const DataObject& data);

  Ref<TableView> _table;
  Ref<engine::SceneObject> _empty;
  bool init = false;
};
